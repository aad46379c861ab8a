// How a room looks: its tiles as lit meshes, the rims of its walls, its air. Nothing of it is read by a rule.
#include "core/services/resource_manager.h"
#include "engine/graphics/atlas.h"
#include "engine/graphics/sprite_renderer.h"
#include "map/level/map_manager.h"
#include "map/rooms/ground_life.h"
#include "map/rooms/map_editor_item_type.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "map/rooms/outskirts.h"
#include "map/rooms/room_light.h"

namespace {
constexpr int aboveAllInLayer = 100;

// Loose quads, not a mesh: the rims of all rows are then painted together wherever no figure comes between.
class WallRim : public Drawable {
 public:
  std::vector<Vertex> corners;  // in the world
  const Texture* texture = nullptr;

  void Draw(Batcher& batcher, const Affine&, float) override {
    for (size_t i = 0; i < corners.size(); i += 4)
      batcher.Quad({corners[i], corners[i + 1], corners[i + 2], corners[i + 3]}, *texture);
  }
};

// The tiles of a room's ground, with their cells of the level.
template <class Visit>
void EachCell(const MapLayerItem& ground, int roomKey, Visit visit) {
  for (int i = 0; i < ground.posList.Count(); ++i) {
    int key = roomKey + ground.posList[size_t(i)];
    visit(key / cellsPerColumn, key % cellsPerColumn, ground.items[size_t(i)]);
  }
}
}  // namespace

void MapScene::BuildLook(const Grid& level, const List<LVector2>* border) {
  LayGroundBelow(level);
  RunFacesOn(level);
  RoundShadeCorners(level);
  if (border && topTile) FillBorder(*border);
  CombineMesh(level);
  HangAir();
  StirGround();
  // One for the whole level. An arena is listed only when it stands.
  if (MapManager::allRoomList.IndexOf(mapRoom) == 0 || MapManager::sceneType == SceneType::MultBattle)
    sceneMeshObjs.push_back(Outskirts::Create(outskirts, daylight.night));
}

// Hedges, drifts and shores have soft outlines: the room's floor shows beside them, and the shade on it where it lies
// beside a wall.
void MapScene::LayGroundBelow(const Grid& level) {
  const MapLayerItem& floor = *Layer(MapEditorSortLayer::Floor1);
  const Sprite* ground = nullptr;
  for (Ptr<MapResourceItem> tile : floor.items)
    if (!ground && tile->itemType == MapEditorItemType::Floor && !tile->normalList.IsEmpty())
      ground = tile->normalList[0].sprite;
  if (!ground) return;
  auto isNearOpen = [&](int x, int y) {
    for (int i = x - 1; i <= x + 1; ++i)
      for (int j = y - 2; j <= y + 1; ++j)
        if (Ptr<MapResourceItem> tile = level.Get(i, j); tile && !IsWall(tile)) return true;
    return false;
  };
  std::vector<MeshData::Tile> below;
  std::vector<MeshData::Tile>& shades = meshData.GetOrAdd(SortLayer::Bottom).tiles;
  const Sprite* shade = FindSprite("Shade/under");
  EachCell(floor, LevelKey(0), [&](int x, int y, Ptr<MapResourceItem> tile) {
    if (!tile->isNine || !isNearOpen(x, y)) return;
    below.push_back({ground, CellCenter(x, y), {}});
    if (IsWall(tile)) shades.push_back({shade, CellCenter(x, y), {}});
  });
  auto& tiles = meshData.GetOrAdd(SortLayer::Ground).tiles;
  tiles.insert(tiles.begin(), below.begin(), below.end());
}

// Where a wall steps forward, its top has a soft outline beside the face of the part behind: the face goes on below it.
void MapScene::RunFacesOn(const Grid& level) {
  constexpr float seam = 4 * worldUnitsPerPixel;
  std::vector<MeshData::Tile> below;
  EachCell(*Layer(MapEditorSortLayer::Floor1), LevelKey(0), [&](int x, int y, Ptr<MapResourceItem> wall) {
    Ptr<MapResourceItem> under = level.Get(x, y - 1);
    if (!IsWall(wall) || !under || IsWall(under)) return;
    for (int side : {-1, 1})
      if (IsWall(level.Get(x + side, y)) && IsWall(level.Get(x + side, y - 1)))
        below.push_back({wall->replaceItem->normalList[0].sprite, CellCenter(x, y), {float(side) * seam, 0}});
  });
  auto& tiles = meshData.GetOrAdd(SortLayer::Middle).tiles;
  tiles.insert(tiles.begin(), below.begin(), below.end());
}

// The shade below a wall and that beside it run round the wall's corner into each other.
void MapScene::RoundShadeCorners(const Grid& level) {
  auto& tiles = meshData.GetOrAdd(SortLayer::Bottom).tiles;
  EachCell(*Layer(MapEditorSortLayer::Floor1), LevelKey(0), [&](int x, int y, Ptr<MapResourceItem> tile) {
    if (IsWall(tile) || IsWall(level.Get(x, y + 1))) return;
    for (auto [side, sprite] : {std::pair(-1, "Shade/endLeft"), {1, "Shade/endRight"}})
      if (!IsWall(level.Get(x + side, y)) && IsWall(level.Get(x + side, y + 1)))
        tiles.push_back({FindSprite(sprite), CellCenter(x, y), {}});
  });
}

void MapScene::FillBorder(const List<LVector2>& border) {
  MeshData& mesh = meshData[SortLayer::Top];
  const Sprite* sprite = topTile->center()[0].sprite;
  for (LVector2 cell : border)
    mesh.tiles.push_back({sprite, CellCenter(cell.x.ToInt() + offsetX, cell.y.ToInt() + offsetY), {}});
}

void MapScene::CombineMesh(const Grid& level) {
  constexpr int around = 12;  // cells whose shade still reaches the room
  RoomLight light(offsetX - around, offsetY - around, mapSizeX + 2 * around, mapSizeY + 2 * around, [&](int x, int y) {
    Ptr<MapResourceItem> tile = level.Get(x, y);
    return !tile || IsWall(tile);
  });
  light.daylight = daylight;
  LightLamps(light);
  StandWallRims(level, light);
  constexpr Color (RoomLight::*lightOf[])(Vec2)
      const = {&RoomLight::OnGround, &RoomLight::OnGround, &RoomLight::OnFace, &RoomLight::OnTop};
  constexpr SortingLayer layerOf[] = {SortingLayer::FarScene1, SortingLayer::TerrainSurface, SortingLayer::TerrainUp,
                                      SortingLayer::TerrainUp};
  for (auto& [sortLayer, mesh] : std::exchange(meshData, {})) {  // the scene is kept for a whole battle more
    if (mesh.tiles.empty()) continue;
    auto* renderer = Node::Create("SceneMeshCombine")->Add<MeshRenderer>();
    renderer->mesh = std::make_shared<Mesh>(mesh.Corners(std::bind_front(lightOf[int(sortLayer)], &light)));
    renderer->texture = mesh.tiles[0].sprite->texture;
    renderer->layer = layerOf[int(sortLayer)];
    if (sortLayer == SortLayer::Top) renderer->node->position.y = cellSize, renderer->order = aboveAllInLayer;
    sceneMeshObjs.push_back(renderer->node);
  }
}

// A wall's top is drawn one cell up. Where it reaches over open ground it stands among the figures, so that it hides
// who is behind it; all else of it lies below them, or a tall one would lose his head to the wall at his back.
void MapScene::StandWallRims(const Grid& level, const RoomLight& light) {
  std::map<int, MeshData> rows;
  std::erase_if(meshData.GetOrAdd(SortLayer::Top).tiles, [&](const MeshData::Tile& tile) {
    int y = int(tile.pos.y / cellSize);
    Ptr<MapResourceItem> behind = level.Get(int(tile.pos.x / cellSize), y + 1);
    if (!behind || IsWall(behind)) return false;
    rows[y].tiles.push_back(tile);
    return true;
  });
  for (auto& [y, row] : rows) {
    auto* rim = Node::Create("WallRim", {0, CellCenter(0, y).y, 0})->Add<WallRim>();
    rim->order = OrderAt(*rim->node, 0);
    rim->corners = row.Corners(std::bind_front(&RoomLight::OnTop, &light));
    for (Vertex& corner : rim->corners) corner.position.y += cellSize;
    rim->texture = row.tiles[0].sprite->texture;
    sceneMeshObjs.push_back(rim->node);
  }
}

// Whatever glows lights the floor, though no further than to the room's edge: the next room knows nothing of it.
void MapScene::LightLamps(RoomLight& light) const {
  Vec2 low = CellCenter(offsetX, offsetY), high = CellCenter(offsetX + mapSizeX - 1, offsetY + mapSizeY - 1);
  for (Node* view : generatedObjectViews)
    for (SpriteRenderer* lamp : view ? view->GetAll<SpriteRenderer>() : std::vector<SpriteRenderer*>{}) {
      if (!lamp->glow || !lamp->IsShown()) continue;
      Vec2 at = view->position.XY();
      float reach = std::min({0.35f * lamp->node->scale.x, at.x - low.x, at.y - low.y, high.x - at.x, high.y - at.y});
      auto pale = [](float part) { return 0.7f + 0.3f * part; };
      if (reach > 0) light.AddLamp(at, reach, {pale(lamp->color.r), pale(lamp->color.g), pale(lamp->color.b), 1});
    }
}

void MapScene::StirGround() {
  auto* life = Node::Create("GroundLife")->Add<GroundLife>();
  life->layer = SortingLayer::TerrainShadow;
  EachCell(*Layer(MapEditorSortLayer::Floor1), LevelKey(0),
           [&](int x, int y, Ptr<MapResourceItem> tile) { life->Add(tile->itemType, CellCenter(x, y)); });
  sceneMeshObjs.push_back(life->node);
}

void MapScene::HangAir() {
  if (air.empty()) return;
  Node* effect = ResourceManager::Instance()->LoadEffectInstance(air, nullptr);
  if (!effect) return;
  effect->position = {(float(offsetX) + float(mapSizeX) / 2) * cellSize,
                      (float(offsetY) + float(mapSizeY) / 2) * cellSize, 0};
  generatedObjectViews.push_back(effect);
}
