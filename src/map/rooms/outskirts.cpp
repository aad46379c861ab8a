/*
 * Strews random sprites over the dark around the rooms. Draw walks the grid places in view and has
 * Strew fill each one the first time it is seen; the result stays in pieces, so nothing jumps when
 * the camera returns. Strew measures the distance to each room's open ground and notes the
 * unopened fogs that a piece depends on. Draw then fades the piece out once such a fog opens.
 */
#include "map/rooms/outskirts.h"

#include "engine/graphics/batcher.h"
#include "engine/graphics/world_camera.h"
#include "engine/random.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"

namespace {
constexpr Vec2 pieceSpacing{0.78f, 0.56f};               // world units
constexpr float pieceClearance = 5.5f, pieceGloom = 11;  // cells from open ground: none is nearer; it gets no dimmer
constexpr float clearanceInFog = 4;                      // which comes closer than the dark
constexpr float dimmestPiece = 0.6f, pieceFadeSeconds = 0.25f;

// In cells, and no more than the gloom.
float DistanceToFloor(const MapRoom& room, Vec2 place) {
  constexpr int gates = 2, reach = int(pieceGloom);                             // gates lie outside their room
  Vec2 cell = place * (1 / MapManager::textSize.ToFloat()) - Vec2{0.5f, 1.5f};  // walls are drawn a cell higher
  // Cuts the search to cells within reach of the place. For a room from 10 with 20 cells and a
  // place at 5, it covers 8 to 15; a room too far off gives an empty span and so the full gloom.
  auto span = [](float around, int first, int count) {
    return std::pair(std::max(int(around) - reach, first - gates),
                     std::min(int(around) + reach, first + count + gates));
  };
  auto [left, right] = span(cell.x, room.offsetX, room.mapSizeX);
  auto [bottom, top] = span(cell.y, room.offsetY, room.mapSizeY);
  float least = pieceGloom;
  for (int x = left; x < right; ++x)
    for (int y = bottom; y < top; ++y)
      if (Ptr<MapResourceItem> tile = MapManager::mapGird.Get(x, y); tile && !IsWall(tile))
        least = std::min(least, Length(cell - Vec2{float(x), float(y)}));
  return least;
}

// By the clock: many stand beyond the picture's edge while their room is opened.
float SecondsInLight(const std::vector<Handle<RoomMask>>& fogs) {
  // With no fogs this stays 0 and the piece never fades; a fog that is gone counts as open for the
  // whole fade.
  double longest = 0;
  for (const Handle<RoomMask>& fog : fogs) longest = std::max(longest, fog ? fog->SecondsOpen() : pieceFadeSeconds);
  return float(longest);
}
}  // namespace

Node* Outskirts::Create(const List<MapSprite>& sprites, Color night) {
  if (WorldCamera* camera = WorldCamera::Current()) camera->background = night;
  auto* outskirts = Node::Create("Outskirts")->Add<Outskirts>();
  outskirts->sprites = sprites;
  // Above the fog of other rooms; where there are none, on the tops of the walls and behind all that stands.
  bool hasFog = MapManager::allRoomList.Count() > 1;
  outskirts->layer = hasFog ? SortingLayer::SceneUp : SortingLayer::Scene;
  outskirts->order = hasFog ? 5 : std::numeric_limits<int>::min();
  return outskirts->node;
}

Outskirts::Piece Outskirts::Strew(int column, int row) const {
  Piece piece;
  int draw = RandomInt(0, 10000);
  for (const MapSprite& sprite : sprites.Entries())
    if (!piece.sprite && draw < sprite.sRate) piece.sprite = sprite.sprite;
  // Odd rows are shifted by half a column and each piece is jittered by up to a quarter, which
  // hides the grid.
  Vec2 at =
      Vec2{float(column) + (row % 2 ? 0.5f : 0) + RandomFloat(-0.25f, 0.25f), float(row) + RandomFloat(-0.25f, 0.25f)} *
      pieceSpacing;
  float size = RandomFloat(0.7f, 1.15f);
  piece.place = {RandomInt(0, 2) ? size : -size, 0, 0, size, at.x, at.y};

  float toLight = pieceGloom;
  bool isInFog = false;
  for (Ptr<MapRoom> room : MapManager::allRoomList) {
    float distance = DistanceToFloor(*room, at);
    Handle<RoomMask> fog = room->mapScene->roomMask;
    // A room still in fog does not forbid the piece, but will make it fade on opening. Other rooms
    // count towards the nearest light.
    if (distance < pieceClearance && fog && !fog->WasOpened()) {
      piece.hidden.push_back(fog);
      isInFog |= fog->Bounds().Contains(at);
    } else {
      toLight = std::min(toLight, distance);
    }
  }
  // The empty piece is stored as well, so a place that is too near is tested only once.
  if (toLight < (isInFog ? clearanceInFog : pieceClearance)) return {};
  // At 8.25 cells the gloom is 0.5 and alpha 0.8. Without hidden fogs toLight is at least
  // pieceClearance here, so gloom stays within 0 and 1.
  float gloom = piece.hidden.empty() ? (toLight - pieceClearance) / (pieceGloom - pieceClearance) : 1;
  piece.alpha = std::lerp(1.f, dimmestPiece, gloom);
  return piece;
}

void Outskirts::Draw(Batcher& batcher, const Affine& world, float alpha) {
  Rect seen = WorldCamera::Current()->Visible();
  int left = int(seen.x / pieceSpacing.x) - 1, right = int((seen.x + seen.width) / pieceSpacing.x) + 1;
  int bottom = int(seen.y / pieceSpacing.y), top = int((seen.y + seen.height) / pieceSpacing.y) + 1;
  // From the top row down, so that lower pieces are drawn after those behind them.
  for (int row = top; row >= bottom; --row)
    for (int column = left; column <= right; ++column) {
      auto [entry, isNew] = pieces.try_emplace({column, row});
      Piece& piece = entry->second;
      if (isNew) piece = Strew(column, row);
      if (piece.alpha <= 0 || !piece.sprite) continue;
      // A piece at alpha 0.6 is down to 0.2 after 0.1 seconds of light and gone after 0.15.
      float left = piece.alpha - SecondsInLight(piece.hidden) / pieceFadeSeconds;
      if (left > 0) batcher.Draw(world * piece.place, piece.sprite->Local(), *piece.sprite, {1, 1, 1, left * alpha});
    }
}
