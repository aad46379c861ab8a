/*
 * Keeps the fog of one room as a grid of pixels and draws it as a coarse mesh. ChangeStatus sets
 * the centre and direction of a circle, Update moves its radius and notes in seen where it has
 * been, and Draw rebuilds the mesh if a change has dropped it. SetSize has to come first, as the
 * pixel grid and the bounds depend on it. A skirt around the room, weighed once against the other
 * rooms, carries the fog over the walls.
 */
#include "map/rooms/room_mask.h"

#include <numeric>

#include "engine/graphics/batcher.h"
#include "engine/time.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"

COMPONENT(RoomMask);

namespace {
constexpr int pixelsPerUnit = 50;
constexpr int openStep = 5, closeStep = 8;  // pixels a picture
constexpr uint8_t clear = 0, rim = 60, outerRim = 120, seenBefore = 180, covered = 255;
constexpr int rimWidth = 10;
// gridStep must divide pixelsPerUnit, so that width and height hold whole cells; Softened would
// otherwise run past its sums.
constexpr int gridStep = 5, skirtWidth = 14;  // pixels in a cell of the grid that is drawn; cells of the skirt
constexpr float featherWidth = 0.36f;         // how far it reaches into another room

float DistanceToRect(const Rect& rect, Vec2 p) {
  return Length(
      {p.x - std::clamp(p.x, rect.x, rect.x + rect.width), p.y - std::clamp(p.y, rect.y, rect.y + rect.height)});
}
}  // namespace

void RoomMask::SetSize(bool isBoss, const List<Side>& nextDoorDirect, int offsetX, int offsetY, Vec2 size) {
  bool up = nextDoorDirect.Contains(Side::Up), down = nextDoorDirect.Contains(Side::Down);
  bool left = nextDoorDirect.Contains(Side::Left), right = nextDoorDirect.Contains(Side::Right);
  float gate = isBoss ? 0.4f : 0.2f;  // height of an exit above or below the room
  // The fog grows on the sides with exits, and half of the extra as shift keeps the other side in
  // place: with an exit on the left alone it is 0.2 wider and its centre moves by -0.1.
  Vec2 extra{left && right ? 0.4f : left || right ? 0.2f : 0, up && down ? 0.4f : up || down ? gate : 0};
  Vec2 shift{left == right ? 0 : left ? -0.1f : 0.1f, up == down ? 0 : up ? gate / 2 : -gate / 2};
  layer = SortingLayer::SceneUp;
  order = 4;  // above the glow of the landmarks on the walls
  node->SetSize(size + extra);
  node->position = {size.x / 2 + shift.x + cellSize * float(offsetX),
                    size.y / 2 + shift.y + cellSize * float(offsetY + 1), 0};
  // The size is cut to whole units first, so a room 20.2 wide has 1000 pixels, stretched over its
  // full width.
  width = std::max(1, int(size.x + extra.x)) * pixelsPerUnit;
  height = std::max(1, int(size.y + extra.y)) * pixelsPerUnit;
}

Rect RoomMask::Bounds() const {
  Rect local = node->LocalRect();
  Vec2 at = node->WorldPosition().XY();
  return {at.x + local.x, at.y + local.y, local.width, local.height};
}

double RoomMask::SecondsOpen() const { return WasOpened() ? Time::now - firstOpened : 0; }

bool RoomMask::IsClearAt(Vec2 place) const {
  return isOpen && (showCompelete || Length(place - pos) * pixelsPerUnit < float(radius));
}

void RoomMask::ChangeStatus(bool open, Vec2 p) {
  // Someone else coming into an open room does not start the circle anew.
  if (open && isOpen) return;
  Vec2 way = p - pos;
  // A repeated closing at the same place changes nothing. init lets the very first call through,
  // when pos has no meaning yet.
  if (init && open == isOpen && way.x * way.x + way.y * way.y < 1e-10f) return;
  init = true;
  pos = p;
  isOpen = open;
  if (open && !WasOpened()) firstOpened = Time::now;
  // The radius is kept, so a room reopened while it closes goes on from the size it has, around
  // the new centre.
  showCompelete = false;
  Rect bounds = Bounds();
  showX = std::clamp(int((p.x - bounds.x) / bounds.width * float(width)), 0, width - 1);
  showY = std::clamp(int((p.y - bounds.y) / bounds.height * float(height)), 0, height - 1);
  // The distance to the farthest corner: in 1000 by 500 pixels, from (200, 250), it is the length
  // of (800, 250), that is 838.
  maxRadius = int(Length({float(std::max(showX, width - showX)), float(std::max(showY, height - showY))}));
}

void RoomMask::Update() {
  if (showCompelete) return;
  if (isOpen) {
    if (radius < maxRadius) radius += openStep;
    else showCompelete = true;
  } else {
    // The circle shrinks to nothing, but its two rims stay as a fainter spot where the last player
    // left.
    if (radius < 1) showCompelete = true;
    else radius = std::max(0, radius - closeStep);
  }
  // Until the first change there is no picture, and AlphaAt and BuildMesh take the room as wholly
  // covered.
  if (seen.empty()) seen.assign(size_t(width) * size_t(height), covered);
  FillCircle(seen, radius + 2 * rimWidth, seenBefore);
  mesh = nullptr;
}

// Fills the pixels nearer than circleRadius, cut at the borders. With radius 5, four rows off the
// centre, the root of 25 - 16 - 1 gives a reach of 2. Radius 0 fills nothing, and the root never
// gets a negative number.
void RoomMask::FillCircle(std::vector<uint8_t>& alpha, int circleRadius, uint8_t value) const {
  for (int y = std::max(0, showY - circleRadius + 1); y < std::min(height, showY + circleRadius); ++y) {
    int reach = int(std::sqrt(circleRadius * circleRadius - (y - showY) * (y - showY) - 1));
    auto row = alpha.begin() + y * width;
    std::fill(row + std::max(0, showX - reach), row + std::min(width, showX + reach + 1), value);
  }
}

std::vector<uint8_t> RoomMask::PaintCircle() const {
  // On a copy, from the widest circle to the smallest, since each paints over the middle of the
  // one before.
  std::vector<uint8_t> alpha = seen;
  FillCircle(alpha, radius + 2 * rimWidth, outerRim);
  FillCircle(alpha, radius + rimWidth, rim);
  FillCircle(alpha, radius, clear);
  return alpha;
}

// The fog at each corner of the grid, as the mean of the pixels around it: the steps of the circle's rim run into each
// other on the screen.
std::vector<int> RoomMask::Softened() const {
  int columns = width / gridStep, rows = height / gridStep;
  std::vector<uint8_t> alpha = PaintCircle();
  std::vector<int> sums(size_t(columns * rows)), corners;
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < columns; ++x) {
      const uint8_t* first = &alpha[size_t(y * width + x * gridStep)];
      sums[size_t(y / gridStep * columns + x)] += std::accumulate(first, first + gridStep, 0);
    }
  // Beyond the border the outermost cells are repeated, so corners there have four neighbours too.
  auto sum = [&](int x, int y) {
    return sums[size_t(std::clamp(y, 0, rows - 1) * columns + std::clamp(x, 0, columns - 1))];
  };
  for (int y = 0; y <= rows; ++y)
    for (int x = 0; x <= columns; ++x)
      corners.push_back((sum(x - 1, y - 1) + sum(x, y - 1) + sum(x - 1, y) + sum(x, y)) / (4 * gridStep * gridStep));
  return corners;
}

Vec2 RoomMask::CornerIn(const Rect& room, int x, int y) const {
  return {room.x + room.width * float(x * gridStep) / float(width),
          room.y + room.height * float(y * gridStep) / float(height)};
}

// Runs at the first drawing, when the other masks must already have their final bounds, because
// the weights are not worked out again.
void RoomMask::WeighSkirt() {
  Rect own = Bounds();
  std::vector<Rect> others;
  for (Ptr<MapRoom> room : MapManager::allRoomList)
    if (room->mapScene && room->mapScene->roomMask && room->mapScene->roomMask != this)
      others.push_back(room->mapScene->roomMask->Bounds());
  for (int y = -skirtWidth; y <= height / gridStep + skirtWidth; ++y)
    for (int x = -skirtWidth; x <= width / gridStep + skirtWidth; ++x) {
      Vec2 at = CornerIn(own, x, y);
      float away = DistanceToRect(own, at), toOther = 100;
      if (away > 0)
        for (const Rect& other : others) toOther = std::min(toOther, DistanceToRect(other, at));
      // Full weight inside the room and up to halfway to the nearest other one. At the other's
      // edge, 0.18 away from this room, it is one half, and from 0.36 on nothing.
      skirtWeights.push_back(SmoothStep(1 - (away - toOther) / (featherWidth + toOther)));
    }
}

// Plain quads are painted several times faster than a picture. Like ones in a row are joined, clear ones left out.
std::shared_ptr<const Mesh> RoomMask::BuildMesh() const {
  int columns = width / gridStep, rows = height / gridStep;
  std::vector<int> fog = seen.empty() ? std::vector<int>(size_t((columns + 1) * (rows + 1)), covered) : Softened();
  auto density = [&](int x, int y) {
    float weight = skirtWeights[size_t((y + skirtWidth) * (columns + 2 * skirtWidth + 1) + x + skirtWidth)];
    // In the skirt the clamped indices take the fog of the nearest corner on the room's edge,
    // thinned by the weight.
    return uint8_t(weight * float(fog[size_t(std::clamp(y, 0, rows) * (columns + 1) + std::clamp(x, 0, columns))]));
  };
  Rect room = node->LocalRect();
  std::vector<Vertex> corners;
  for (int y = -skirtWidth; y < rows + skirtWidth; ++y) {
    auto side = [&](int x) { return std::pair(density(x, y), density(x, y + 1)); };
    for (int x = -skirtWidth, end; x < columns + skirtWidth; x = end) {
      auto left = side(x);
      // A quad grows to the right as long as both its lower and upper corners keep the same fog.
      // Where the fog changes, it stays one cell wide and blends across.
      bool isEven = side(end = x + 1) == left;
      while (isEven && end < columns + skirtWidth && side(end + 1) == left) ++end;
      if (isEven && left.first == clear && left.second == clear) continue;
      for (auto [i, j] : {std::pair(x, y), {end, y}, {end, y + 1}, {x, y + 1}}) {
        uint8_t d = density(i, j);
        corners.push_back({CornerIn(room, i, j), {}, {d, d, d, d}});
      }
    }
  }
  return std::make_shared<Mesh>(std::move(corners));
}

void RoomMask::Draw(Batcher& batcher, const Affine& world, float nodeAlpha) {
  // A room opened to its last corner has no fog left to draw.
  if (showCompelete && isOpen) return;
  // BuildMesh reads these weights, so they come first.
  if (skirtWeights.empty()) WeighSkirt();
  if (!mesh) mesh = BuildMesh();
  batcher.Draw(world, *mesh, batcher.White(), {color.r, color.g, color.b, color.a * nodeAlpha});
}
