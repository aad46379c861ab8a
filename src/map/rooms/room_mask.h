// The fog over a room: it opens in a circle from where a player comes in, and closes to a dim state when all have left.
#pragma once
#include "core/simulation/containers.h"
#include "engine/drawable.h"
#include "engine/prefab.h"
#include "map/rooms/side.h"

class Mesh;

class RoomMask : public Drawable {
 public:
  int radius = 0, maxRadius = 0;  // of the clear circle, in the fog's pixels
  bool isOpen = false;
  bool showCompelete = true;
  int width = 0, height = 0;
  Color color{0.06f, 0.08f, 0.14f, 1};

  // Once, when the room's scene stands; size: of the drawn tiles, world units.
  void SetSize(bool isBoss, const List<Side>& nextDoorDirect, int offsetX, int offsetY, Vec2 size);
  // A player comes in at p, or the last one leaves there.
  void ChangeStatus(bool open, Vec2 p);

  bool WasOpened() const { return firstOpened >= 0; }
  double SecondsOpen() const;        // since it first opened; 0 before
  bool IsClearAt(Vec2 place) const;  // the circle has reached it
  Rect Bounds() const;
  int AlphaAt(int x, int y) const { return seen.empty() ? 255 : PaintCircle()[size_t(x + y * width)]; }

  void Update() override;
  void Draw(Batcher& batcher, const Affine& world, float alpha) override;

  FIELDS(color, layer, order)

 private:
  void FillCircle(std::vector<uint8_t>& alpha, int circleRadius, uint8_t value) const;
  std::vector<uint8_t> PaintCircle() const;
  std::vector<int> Softened() const;
  Vec2 CornerIn(const Rect& room, int x, int y) const;
  void WeighSkirt();
  std::shared_ptr<const Mesh> BuildMesh() const;

  std::vector<uint8_t> seen;         // the fog without its circle: dim where that has ever been; rows from below
  std::shared_ptr<const Mesh> mesh;  // none from a change until it is next drawn
  // The fog at the room's edge runs on over the walls around it, and thins out towards other rooms.
  std::vector<float> skirtWeights;
  int showX = 0, showY = 0;
  Vec2 pos;
  bool init = false;
  double firstOpened = -1;  // engine time
};
