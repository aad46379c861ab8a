#include "map/rooms/room_mask.h"

#include "engine/graphics/batcher.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"

COMPONENT(RoomMask);

namespace {
constexpr float cell = 0.2f;
constexpr int pixelsPerUnit = 50;
constexpr int openStep = 5, closeStep = 8;  // pixels a picture
constexpr uint8_t clear = 0, rim = 60, outerRim = 120, seenBefore = 180, covered = 255;
constexpr int rimWidth = 10;
constexpr int skirtStep = 5, skirtWidth = 14;  // pixels of the fog in one of the skirt; pixels of the skirt
constexpr float featherWidth = 0.36f;          // how far it reaches into another room

float DistanceToRect(const Rect& rect, Vec2 p) {
  return Length(
      {p.x - std::clamp(p.x, rect.x, rect.x + rect.width), p.y - std::clamp(p.y, rect.y, rect.y + rect.height)});
}
}  // namespace

void RoomMask::SetSize(bool isBoss, const List<int>& nextDoorDirect, int offsetX, int offsetY, Vec2 size) {
  bool up = nextDoorDirect.Contains(1), down = nextDoorDirect.Contains(2);
  bool left = nextDoorDirect.Contains(3), right = nextDoorDirect.Contains(4);
  float gate = isBoss ? 0.4f : 0.2f;  // height of an exit above or below the room
  Vec2 extra{left && right ? 0.4f : left || right ? 0.2f : 0, up && down ? 0.4f : up || down ? gate : 0};
  Vec2 shift{left == right ? 0 : left ? -0.1f : 0.1f, up == down ? 0 : up ? gate / 2 : -gate / 2};
  layer = SortingLayer::SceneUp;
  order = 4;  // above the landmarks on the walls, and their glow
  node->SetSize(size + extra);
  node->position = {size.x / 2 + shift.x + cell * float(offsetX), size.y / 2 + shift.y + cell * float(offsetY + 1), 0};
  width = std::max(1, int(size.x + extra.x)) * pixelsPerUnit;
  height = std::max(1, int(size.y + extra.y)) * pixelsPerUnit;
}

Rect RoomMask::Bounds() const {
  Rect local = node->LocalRect();
  Vec2 at = node->WorldPosition().XY();
  return {at.x + local.x, at.y + local.y, local.width, local.height};
}

void RoomMask::ChangeStatus(bool open, Vec2 p) {
  if (open && isOpen) return;
  Vec2 way = p - pos;
  if (init && open == isOpen && way.x * way.x + way.y * way.y < 1e-10f) return;
  init = true;
  pos = p;
  isOpen = open;
  showCompelete = false;
  Rect bounds = Bounds();
  showX = std::clamp(int((p.x - bounds.x) / bounds.width * float(width)), 0, width - 1);
  showY = std::clamp(int((p.y - bounds.y) / bounds.height * float(height)), 0, height - 1);
  maxRadius = int(Length({float(std::max(showX, width - showX)), float(std::max(showY, height - showY))}));
}

void RoomMask::Update() {
  if (showCompelete) return;
  if (isOpen) {
    if (radius < maxRadius) radius += openStep;
    else showCompelete = true;
  } else {
    if (radius < 1) showCompelete = true;
    else radius = std::max(0, radius - closeStep);
  }
  if (seen.empty()) seen.assign(size_t(width) * size_t(height), covered);
  FillCircle(seen, radius + 2 * rimWidth, seenBefore);
  isPainted = false;
}

void RoomMask::FillCircle(std::vector<uint8_t>& alpha, int circleRadius, uint8_t value) const {
  for (int y = std::max(0, showY - circleRadius + 1); y < std::min(height, showY + circleRadius); ++y) {
    int reach = int(std::sqrt(circleRadius * circleRadius - (y - showY) * (y - showY) - 1));
    auto row = alpha.begin() + y * width;
    std::fill(row + std::max(0, showX - reach), row + std::min(width, showX + reach + 1), value);
  }
}

std::vector<uint8_t> RoomMask::PaintCircle() const {
  std::vector<uint8_t> alpha = seen;
  FillCircle(alpha, radius + 2 * rimWidth, outerRim);
  FillCircle(alpha, radius + rimWidth, rim);
  FillCircle(alpha, radius, clear);
  return alpha;
}

// The steps of the circle's rim run into each other on the screen.
std::vector<uint8_t> RoomMask::Softened() const {
  constexpr int reach = 5;
  auto soften = [](const std::vector<uint8_t>& from, int lines, int length, int nextLine, int next) {
    std::vector<uint8_t> to(from.size());
    for (int line = 0; line < lines; ++line) {
      auto at = [&](int i) { return size_t(line * nextLine + std::clamp(i, 0, length - 1) * next); };
      int sum = 0;
      for (int i = -reach; i <= reach; ++i) sum += from[at(i)];
      for (int i = 0; i < length; ++i) {
        to[at(i)] = uint8_t(sum / (2 * reach + 1));
        sum += from[at(i + reach + 1)] - from[at(i - reach)];
      }
    }
    return to;
  };
  return soften(soften(PaintCircle(), height, width, width, 1), width, height, 1, width);
}

void RoomMask::WeighSkirt() {
  Rect own = Bounds();
  std::vector<Rect> others;
  for (Ptr<MapRoom> room : MapManager::allRoomList)
    if (room->mapScene && room->mapScene->roomMask && room->mapScene->roomMask != this)
      others.push_back(room->mapScene->roomMask->Bounds());
  int columns = width / skirtStep, rows = height / skirtStep;
  float pixel = std::max(own.width / float(columns), own.height / float(rows)) / 2;  // from its middle to its edge
  for (int y = -skirtWidth; y < rows + skirtWidth; ++y)
    for (int x = -skirtWidth; x < columns + skirtWidth; ++x) {
      Vec2 at{own.x + own.width * (float(x) + 0.5f) / float(columns),
              own.y + own.height * (float(y) + 0.5f) / float(rows)};
      float toOther = 100;
      for (const Rect& other : others) toOther = std::min(toOther, DistanceToRect(other, at));
      float away = std::max(0.f, DistanceToRect(own, at) - pixel);  // the first ring is as dense as the fog: no seam
      float t = std::clamp(1 - (away - toOther) / (featherWidth + toOther), 0.f, 1.f);
      skirtWeights.push_back(t * t * (3 - 2 * t));
    }
}

void RoomMask::PaintSkirt(const std::vector<uint8_t>& fog) {
  if (skirtWeights.empty()) WeighSkirt();
  Pixels pixels(width / skirtStep + 2 * skirtWidth, height / skirtStep + 2 * skirtWidth);
  for (int y = 0; y < pixels.height; ++y)
    for (int x = 0; x < pixels.width; ++x) {
      int column = std::clamp((x - skirtWidth) * skirtStep, 0, width - 1);
      int row = std::clamp((y - skirtWidth) * skirtStep, 0, height - 1);
      float atEdge = fog.empty() ? covered : fog[size_t(column + row * width)];
      pixels.At(x, pixels.height - 1 - y) = uint32_t(atEdge * skirtWeights[size_t(x + y * pixels.width)]) * 0x01010101u;
    }
  if (skirt) skirt->Update(0, 0, pixels);
  else skirt = std::make_unique<Texture>(pixels);
}

// Four strips around the room's own fog.
void RoomMask::DrawSkirt(Batcher& batcher, const Affine& world, Color shown) const {
  Rect inner = node->LocalRect();
  int columns = width / skirtStep, rows = height / skirtStep, all = skirt->Width();
  Vec2 step{inner.width / float(columns), inner.height / float(rows)};
  auto strip = [&](int x, int y, int across, int up) {
    Rect place{inner.x + step.x * float(x - skirtWidth), inner.y + step.y * float(y - skirtWidth),
               step.x * float(across), step.y * float(up)};
    batcher.Draw(world, place, SpriteOf(*skirt, x, skirt->Height() - y - up, across, up), shown);
  };
  strip(0, 0, all, skirtWidth);
  strip(0, skirtWidth + rows, all, skirtWidth);
  strip(0, skirtWidth, skirtWidth, rows);
  strip(skirtWidth + columns, skirtWidth, skirtWidth, rows);
}

void RoomMask::Draw(Batcher& batcher, const Affine& world, float nodeAlpha) {
  Color shown{color.r, color.g, color.b, color.a * nodeAlpha};
  if (showCompelete && isOpen) return;
  if (seen.empty()) {
    if (!skirt) PaintSkirt({});
    DrawSkirt(batcher, world, shown);
    return batcher.Fill(world, node->LocalRect(), shown);
  }
  if (!std::exchange(isPainted, true)) {
    Pixels pixels(width, height);
    std::vector<uint8_t> soft = Softened();
    for (int y = 0; y < height; ++y)
      for (int x = 0; x < width; ++x) pixels.At(x, height - 1 - y) = soft[size_t(x + y * width)] * 0x01010101u;
    if (texture) texture->Update(0, 0, pixels);
    else texture = std::make_unique<Texture>(pixels);
    sprite = SpriteOf(*texture);
    PaintSkirt(soft);
  }
  DrawSkirt(batcher, world, shown);
  batcher.Draw(world, node->LocalRect(), sprite, shown);
}
