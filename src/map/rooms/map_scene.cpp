/*
 * Turns a room's layered tile map into its standing form. Door cells are written into Floor1
 * first, the wall faces and edges derived from Floor1 go into Floor2, and then the layers are
 * registered as terrain and built into objects and sprite quads. The quads collect in meshData for
 * the look and in maskMeshData for the size of the fog. Layers hold cell keys counted from the
 * room, while terrain sets and building count from the level, so the room's offset must be added
 * exactly once on the way.
 */
#include "map/rooms/map_scene.h"

#include "core/services/resource_manager.h"
#include "core/simulation/draws.h"
#include "map/grid/cell_table.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_editor_item_type.h"
#include "map/rooms/map_room.h"
#include "scene/items/scene_terrain_water_frezon.h"
#include "scene/scene_item_base.h"

bool IsWall(Ptr<MapResourceItem> tile) { return tile && tile->itemType == MapEditorItemType::Wall; }

namespace {
// A key is x * cellsPerColumn + y, so a step up or down changes it by 1 and a step sideways by a
// whole column.
constexpr int above = 1, below = -1, right = cellsPerColumn, left = -cellsPerColumn;

CellTable<Ptr<MapResourceItem>> GridOf(const MapLayerItem& layer, int offset) {
  CellTable<Ptr<MapResourceItem>> grid;
  for (int i = 0; i < layer.posList.Count(); ++i) grid.Set(layer.posList[size_t(i)] + offset, layer.items[size_t(i)]);
  return grid;
}

// The edge that an open cell gets from the walls around it.
Ptr<MapResourceItem> EdgeFor(Ptr<MapResourceItem> up, Ptr<MapResourceItem> toLeft, Ptr<MapResourceItem> toRight) {
  // The wall above decides first and its own tile supplies the edge: walls above and on the left
  // give its replaceEdgeLeftUp. Missing neighbours count as open.
  if (IsWall(up)) {
    if (IsWall(toLeft) && IsWall(toRight)) return up->replaceEdgeSingleUp;
    if (IsWall(toLeft)) return up->replaceEdgeLeftUp;
    return IsWall(toRight) ? up->replaceEdgeRightUp : up->replaceEdgeUp;
  }
  if (IsWall(toLeft)) return IsWall(toRight) ? toLeft->replaceEdgeVer : toLeft->replaceEdgeLeft;
  return IsWall(toRight) ? toRight->replaceEdgeRight : nullptr;
}

bool Continues(const MapResourceItem& tile, Ptr<MapResourceItem> neighbour) {
  // Where the grid has no neighbour, a wall is taken to go on while other tiles end.
  if (!neighbour) return tile.itemType == MapEditorItemType::Wall;
  if (neighbour->itemType == tile.itemType) return true;
  // One-way: water runs on into DeepWater, but a DeepWater tile beside Water does not count as
  // continued, so only the deep tile shapes itself to that border.
  bool isPond = tile.itemType == MapEditorItemType::Water || tile.itemType == MapEditorItemType::PoisonWater;
  return isPond && neighbour->itemType == MapEditorItemType::DeepWater;
}

}  // namespace

void MapScene::FlagDoor(const List<LVector2>& posList, Ptr<MapResourceItem> mapResourceItem) {
  MapLayerItem* floor = Layer(MapEditorSortLayer::Floor1);
  for (LVector2 cell : posList) {
    // In a room at offset (10, 20), level cell (12, 23) is looked up as (2, 3). Cells that the
    // floor does not list are passed over.
    int index = floor->posList.IndexOf(CellKey(cell.x.ToInt() - offsetX, cell.y.ToInt() - offsetY));
    if (index >= 0) floor->items[size_t(index)] = mapResourceItem;
  }
}

void MapScene::GenerateStoneWallAndEdge() {
  if (MapManager::sceneType == SceneType::Home) return;
  // layers and layerItems run in parallel, so both grow together. This comes before the two
  // references below are taken, as adding an entry may move the others.
  if (!Layer(MapEditorSortLayer::Floor2)) {
    layers.Add(MapEditorSortLayer::Floor2);
    layerItems.Add({});
  }
  const MapLayerItem& floor = *Layer(MapEditorSortLayer::Floor1);
  MapLayerItem& upper = *Layer(MapEditorSortLayer::Floor2);
  Grid grid = GridOf(floor, 0);
  for (int i = 0; i < floor.posList.Count(); ++i) {
    int key = floor.posList[size_t(i)];
    // In row 0 the key minus 1 would be the last cell of the column to the left, not a cell below.
    if (!IsWall(floor.items[size_t(i)]) || key % cellsPerColumn == 0) continue;
    Ptr<MapResourceItem> under = grid.Get(key + below);
    if (!under || IsWall(under)) continue;
    upper.posList.Add(key);
    upper.items.Add(floor.items[size_t(i)]->replaceItem);
  }
  // Counting places from 1 leaves 0 to mean that the cell has nothing in the upper layer yet.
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
  // The ascending order is part of the result: sprite tiles take random draws as they are built,
  // so another order would deal them differently. Only the first layer can look across the room's
  // borders.
  for (int value = 0; value < 10; ++value)
    if (MapLayerItem* layer = Layer(MapEditorSortLayer(value)))
      BuildLayer(*layer, value == 0 ? level : GridOf(*layer, CellKey(offsetX, offsetY)));
  if (MapManager::sceneType == SceneType::Home) return;
  CombineMaskMesh();
  if (Prefab::HasViews()) BuildLook(level, addBorderListPos);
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
  // The cell itself must be in the grid, since its tile is read without a check; only neighbours
  // may be missing.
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
  // Drawn before the list is looked at, so a tile uses up one number even if no sprite comes of
  // it.
  int draw = DrawChance();
  for (const MapSprite& sprite : sprites.Entries()) {
    // sRate is an upper limit, not a share: with limits 7000 and 10000, a draw of 8200 passes the
    // first sprite and takes the second. Limits must rise along the list, or later sprites are out
    // of reach.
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
  constexpr bool isIceGround = true;
  sheet->SetData({x, y}, isIceGround);
}

void MapScene::PlaceObject(int x, int y, Ptr<MapResourceItem> tile) {
  // Relies on the order of the enum: object types start at SceneItemStone, and a new terrain type
  // has to come before it.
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
  // Taking the quads out leaves the collection empty for the next build. Only width and height are
  // used; the mask's place comes from the room's offset.
  Rect drawn = std::exchange(maskMeshData, {}).Bounds();
  roomMask = Node::Create("SceneMeshMask")->Add<RoomMask>();
  roomMask->color = daylight.night;
  roomMask->SetSize(mapRoom->isBossDoor, mapRoom->nextDoorDirect, offsetX, offsetY, {drawn.width, drawn.height});
}

// Finds connected groups of wall cells by flood fill, then keeps just the cell sides that face out
// of their group and has them joined into outlines.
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
    // A cell leaves rest as soon as it is queued, so it joins one group once. The search ends only
    // because Contains takes a cell set to false as absent.
    rest.Set(first, false);
    CellTable<bool> inGroup;
    // group is also the queue and grows during the loop, so it is walked by index. Walls that
    // touch only at a corner form separate groups.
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
      // The sides run counterclockwise, with the wall on their left. A lone wall gives four; two
      // side by side give six, as the shared side is dropped from both.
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
