// A picture whose parts move by themselves: a drawing of the atlas, posed by the Animator beside it.
#pragma once
#include "engine/animation/rig.h"
#include "engine/graphics/sprite_renderer.h"

enum class Shader : uint8_t;

class Figure : public SpriteRenderer {
 public:
  std::string drawing;               // "Figures/Hero1001"
  std::string rig;                   // "Biped"
  Color glowColor{1, 0.44f, 0.38f};  // of the rim that warns of a strike

  void OnCreated() override;
  void Show(const std::string& newDrawing);
  const Rig* Moves() const { return moves; }
  void Pose(const Rig::Gesture* gesture, float time);

  Vec2 ToNode(Vec2 point) const;        // from the drawing's canvas
  float Top() const;                    // of its body and head, above the node's place
  void SetColor(Color value) override;  // glows in it, in its own shape; white: as drawn
  void Flinch();                        // under a blow: it flashes white and is squashed for a moment
  void Draw(Batcher& batcher, const Affine& world, float alpha) override;

  MORE_FIELDS(SpriteRenderer, drawing, rig, glowColor)

 private:
  struct Part {
    const Sprite* sprite;
    int inRig;  // -1: none, it keeps its place
    Rig::Placed placed;
  };
  void PlaceMarks();
  void DrawHalo(Batcher& batcher, const Affine& world, float alpha);
  void DrawPart(Batcher& batcher, const Affine& world, const Part& part, Color shown, Shader shader);
  float Smallness() const;
  float Unit() const { return picture->size.x / picture->view.width * worldUnitsPerPixel; }

  const PartedDrawing* picture = nullptr;
  static inline const Rig still;  // where the rig is missing
  const Rig* moves = &still;
  double flinchedAt = -1;
  std::vector<Part> parts;
  std::vector<Vec2> middles;  // of what is drawn, for each part of the rig
};
