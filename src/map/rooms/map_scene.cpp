#include "map/rooms/map_scene.h"

#include "core/services/resource_manager.h"
#include "core/simulation/draws.h"
#include "engine/graphics/sprite_renderer.h"
#include "map/level/map_manager.h"
#include "map/rooms/ground_life.h"
#include "map/rooms/map_room.h"
#include "map/rooms/outskirts.h"
#include "map/rooms/room_light.h"
#include "scene/items/scene_terrain_water_frezon.h"
#include "scene/scene_item_base.h"

namespace {
constexpr int above = 1, below = -1, right = cellsPerColumn, left = -cellsPerColumn;
constexpr float cellSize = 0.2f;
constexpr int aboveAllInLayer = 100;

Vec2 CellCenter(int x, int y) { return {(float(x) + 0.5f) * cellSize, (float(y) + 0.5f) * cellSize}; }

bool IsWall(const Ptr<MapResourceItem>& tile) { return tile && tile->itemType == MapEditorItemType::Wall; }

CellTable<Ptr<MapResourceItem>> GridOf(const MapLayerItem& layer, int offset) {
  CellTable<Ptr<MapResourceItem>> grid;
  for (int i = 0; i < layer.posList.Count(); ++i) grid.Set(layer.posList[size_t(i)] + offset, layer.items[size_t(i)]);
  return grid;
}

// The edge that an open cell gets from the walls around it.
Ptr<MapResourceItem> EdgeFor(Ptr<MapResourceItem> up, Ptr<MapResourceItem> toLeft, Ptr<MapResourceItem> toRight) {
  if (IsWall(up)) {
    if (IsWall(toLeft) && IsWall(toRight)) return up->replaceEdgeSingleUp;
    if (IsWall(toLeft)) return up->replaceEdgeLeftUp;
    return IsWall(toRight) ? up->replaceEdgeRightUp : up->replaceEdgeUp;
  }
  if (IsWall(toLeft)) return IsWall(toRight) ? toLeft->replaceEdgeVer : toLeft->replaceEdgeLeft;
  return IsWall(toRight) ? toRight->replaceEdgeRight : nullptr;
}

bool Continues(const MapResourceItem& tile, Ptr<MapResourceItem> neighbour) {
  if (!neighbour) return tile.itemType == MapEditorItemType::Wall;
  if (neighbour->itemType == tile.itemType) return true;
  bool isPond = tile.itemType == MapEditorItemType::Water || tile.itemType == MapEditorItemType::PoisonWater;
  return isPond && neighbour->itemType == MapEditorItemType::DeepWater;
}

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
}  // namespace

void MapScene::FlagDoor(const List<LVector2>& posList, Ptr<MapResourceItem> mapResourceItem) {
  MapLayerItem* floor = Layer(MapEditorSortLayer::Floor1);
  for (LVector2 cell : posList) {
    int index = floor->posList.IndexOf(CellKey(cell.x.ToInt() - offsetX, cell.y.ToInt() - offsetY));
    if (index >= 0) floor->items[size_t(index)] = mapResourceItem;
  }
}

void MapScene::GenerateStoneWallAndEdge() {
  if (MapManager::sceneType == SceneType::Home) return;
  if (!Layer(MapEditorSortLayer::Floor2)) {
    layers.Add(MapEditorSortLayer::Floor2);
    layerItems.Add({});
  }
  const MapLayerItem& floor = *Layer(MapEditorSortLayer::Floor1);
  MapLayerItem& upper = *Layer(MapEditorSortLayer::Floor2);
  Grid grid = GridOf(floor, 0);
  for (int i = 0; i < floor.posList.Count(); ++i) {
    int key = floor.posList[size_t(i)];
    if (!IsWall(floor.items[size_t(i)]) || key % cellsPerColumn == 0) continue;
    Ptr<MapResourceItem> under = grid.Get(key + below);
    if (!under || IsWall(under)) continue;
    upper.posList.Add(key);
    upper.items.Add(floor.items[size_t(i)]->replaceItem);
  }
  CellTable<int> taken;  // place in the upper layer, from 1
  for (int i = 0; i < upper.posList.Count(); ++i) taken.Set(upper.posList[size_t(i)], i + 1);
  for (int i = 0; i < floor.posList.Count(); ++i) {
    int key = floor.posList[size_t(i)];
    if (IsWall(floor.items[size_t(i)])) continue;
    Ptr<MapResourceItem> edge = EdgeFor(grid.Get(key + above), grid.Get(key + left), grid.Get(key + right));
    if (!edge) continue;
    if (int place = taken.Get(key)) {
      upper.items[size_t(place - 1)] = edge;
    } else {
      upper.posList.Add(key);
      upper.items.Add(edge);
    }
  }
}

void MapScene::RegisterTerrain() {
  for (const MapLayerItem& layer : layerItems)
    for (int i = 0; i < layer.posList.Count(); ++i) {
      int key = LevelKey(layer.posList[size_t(i)]);
      switch (layer.items[size_t(i)]->itemType) {
        case MapEditorItemType::DeepWater:
          MapManager::mapDeepWater.Add(key), MapManager::mapWater.Add(key);
          break;
        case MapEditorItemType::PoisonWater:
          MapManager::mapPoisonWater.Add(key), MapManager::mapWater.Add(key);
          break;
        case MapEditorItemType::Water:
          MapManager::mapWater.Add(key);
          break;
        case MapEditorItemType::Lava:
          MapManager::mapLava.Add(key);
          break;
        case MapEditorItemType::Mud:
          MapManager::mapMud.Add(key);
          break;
        case MapEditorItemType::Hole:
          MapManager::mapHole.Add(key);
          break;
        case MapEditorItemType::Wall:
        case MapEditorItemType::WallStone:
        case MapEditorItemType::SceneItemStone:
          MapManager::mapObstacles.Add(key);
          break;
        default:
          break;
      }
    }
  MapManager::mapObstacles.RemoveEnclosed();
}

void MapScene::CreateScene(const Grid* mapAllGird, const List<LVector2>* addBorderListPos) {
  Clear();
  RegisterTerrain();
  Grid own;
  if (!mapAllGird) own = GridOf(*Layer(MapEditorSortLayer::Floor1), CellKey(offsetX, offsetY));
  const Grid& level = mapAllGird ? *mapAllGird : own;
  for (int value = 0; value < 10; ++value)
    if (MapLayerItem* layer = Layer(MapEditorSortLayer(value)))
      BuildLayer(*layer, value == 0 ? level : GridOf(*layer, CellKey(offsetX, offsetY)));
  if (MapManager::sceneType == SceneType::Home) return;
  CombineMaskMesh();
  if (!Prefab::HasViews()) return;
  LayGroundBelow(level);
  if (addBorderListPos && topTile) FillBorder(*addBorderListPos);
  CombineMesh(level);
  HangAir();
  StirGround();
  // One for the whole level. An arena is listed only when it stands.
  if (MapManager::allRoomList.IndexOf(mapRoom) == 0 || MapManager::sceneType == SceneType::MultBattle)
    sceneMeshObjs.push_back(Outskirts::Create(outskirts, daylight.night));
}

void MapScene::BuildLayer(const MapLayerItem& layer, const Grid& neighbours) {
  for (int i = 0; i < layer.posList.Count(); ++i) {
    int key = LevelKey(layer.posList[size_t(i)]), x = key / cellsPerColumn, y = key % cellsPerColumn;
    Ptr<MapResourceItem> tile = layer.items[size_t(i)];
    if (tile->isObjectTile) PlaceObject(x, y, tile);
    else if (MapManager::sceneType != SceneType::Home) AddSpriteTile(x, y, tile, neighbours);
  }
}

const List<MapSprite>& MapScene::GetSpriteList(int x, int y, const Grid& girdInfo) {
  const MapResourceItem& tile = *girdInfo.Get(x, y);
  if (!tile.isNine) return tile.normalList;
  constexpr std::pair<TileNeighbour, int> around[] = {{leftOfIt, left},
                                                      {rightOfIt, right},
                                                      {belowIt, below},
                                                      {aboveIt, above},
                                                      {aboveLeftOfIt, left + above},
                                                      {aboveRightOfIt, right + above},
                                                      {belowLeftOfIt, left + below},
                                                      {belowRightOfIt, right + below}};
  uint8_t same = 0;
  for (auto [neighbour, step] : around)
    if (Continues(tile, girdInfo.Get(CellKey(x, y) + step))) same |= neighbour;
  return tile.nineLists[size_t(TileShapeFor(same))];
}

void MapScene::AddSpriteTile(int x, int y, Ptr<MapResourceItem> tile, const Grid& neighbours) {
  MeshData& mesh = meshData.GetOrAdd(tile->sortLayer);
  if (tile->sortLayer == SortLayer::Top && !topTile) topTile = tile;
  const List<MapSprite>& sprites = GetSpriteList(x, y, neighbours);
  int draw = DrawChance();
  for (const MapSprite& sprite : sprites.Entries()) {
    if (draw >= sprite.sRate) continue;
    MeshData::Tile quad{
        sprite.sprite, CellCenter(x, y), {sprite.offsetX * worldUnitsPerPixel, sprite.offsetY * worldUnitsPerPixel}};
    mesh.tiles.push_back(quad);
    maskMeshData.tiles.push_back(quad);
    return;
  }
}

void MapScene::LayIce(int x, int y) {
  Ptr<SceneTerrainWaterFrezon> sheet = Make<SceneTerrainWaterFrezon>(mapRoom);
  sheet->maxFrezonTime = sheet->addFrezonTime = 100000;  // until fire melts it
  sheet->SetData({x, y}, true);
}

void MapScene::PlaceObject(int x, int y, Ptr<MapResourceItem> tile) {
  if (tile->itemType < MapEditorItemType::SceneItemStone) {
    LogError("no object can be made of the tile " + tile->name);
    return;
  }
  if (tile->itemType == MapEditorItemType::SceneItemIceGround) return LayIce(x, y);
  LVector2 pos = MapManager::GetPos({x, y});
  Ptr<SceneItemBase> item = CreateSceneItem(tile->itemType, mapRoom);
  if (!tile->view.empty())
    ResourceManager::Instance()->LoadMapItem(tile->view, [&](const Prefab* prefab) {
      if (!prefab) return;
      item->view = prefab->Instantiate(nullptr);
      item->view->position = {pos.x.ToFloat(), pos.y.ToFloat(), 0};
      generatedObjectViews.push_back(item->view);
    });
  item->SetItemData(mapRoom, tile->sceneItemValue, pos);
}

void MapScene::CombineMaskMesh() {
  if (MapManager::sceneType == SceneType::MultBattle) return;
  Rect drawn = std::exchange(maskMeshData, {}).Bounds();
  roomMask = Node::Create("SceneMeshMask")->Add<RoomMask>();
  roomMask->color = daylight.night;
  roomMask->SetSize(mapRoom->isBossDoor, mapRoom->nextDoorDirect, offsetX, offsetY, {drawn.width, drawn.height});
}

// Hedges, drifts and shores have soft outlines: the room's floor shows beside them.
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
  for (int i = 0; i < floor.posList.Count(); ++i) {
    int key = LevelKey(floor.posList[size_t(i)]), x = key / cellsPerColumn, y = key % cellsPerColumn;
    if (floor.items[size_t(i)]->isNine && isNearOpen(x, y)) below.push_back({ground, CellCenter(x, y), {}});
  }
  auto& tiles = meshData.GetOrAdd(SortLayer::Ground).tiles;
  tiles.insert(tiles.begin(), below.begin(), below.end());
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
  const MapLayerItem& floor = *Layer(MapEditorSortLayer::Floor1);
  for (int i = 0; i < floor.posList.Count(); ++i) {
    int key = LevelKey(floor.posList[size_t(i)]);
    life->Add(floor.items[size_t(i)]->itemType, CellCenter(key / cellsPerColumn, key % cellsPerColumn));
  }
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

void MapScene::UpdateCollider() {
  wallOutlines.clear();
  const MapLayerItem& floor = *Layer(MapEditorSortLayer::Floor1);
  CellTable<bool> rest;
  for (int i = 0; i < floor.posList.Count(); ++i) {
    MapEditorItemType code = floor.items[size_t(i)]->itemType;
    if (code == MapEditorItemType::Wall || code == MapEditorItemType::WallStone)
      rest.Set(floor.posList[size_t(i)], true);
  }
  for (int first : floor.posList.Entries()) {
    if (!rest.Contains(first)) continue;
    std::vector<int> group = {first};
    rest.Set(first, false);
    CellTable<bool> inGroup;
    for (size_t i = 0; i < group.size(); ++i) {
      inGroup.Set(group[i], true);
      for (int step : {left, right, below, above})
        if (rest.Contains(group[i] + step)) {
          rest.Set(group[i] + step, false);
          group.push_back(group[i] + step);
        }
    }
    std::vector<Collider2DEdge> edges;
    for (int key : group) {
      float x = float(key / cellsPerColumn), y = float(key % cellsPerColumn);
      Vec2 a{x, y}, b{x + 1, y}, c{x + 1, y + 1}, d{x, y + 1};
      if (!inGroup.Contains(key + above)) AddEdge(edges, c, d);
      if (!inGroup.Contains(key + below)) AddEdge(edges, a, b);
      if (!inGroup.Contains(key + left)) AddEdge(edges, d, a);
      if (!inGroup.Contains(key + right)) AddEdge(edges, b, c);
    }
    PolygoniseEdges(wallOutlines, edges, offsetX, offsetY);
  }
}

void MapScene::Clear() {
  for (auto* views : {&sceneMeshObjs, &generatedObjectViews}) {
    for (Handle<Node>& view : *views)
      if (view) view->Destroy();
    views->clear();
  }
  meshData.Clear();
}
