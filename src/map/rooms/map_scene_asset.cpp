/*
 * Loads rooms by name, finds where doors fit on their sides, and turns or mirrors them. Load
 * parses a room once and then hands out the same shared object, so turning is meant for a copy.
 * Each turn or mirroring is a single mapping of cells that MoveCells applies to marked cells and
 * tile keys alike.
 */
#include "map/rooms/map_scene_asset.h"

#include "core/simulation/draws.h"
#include "engine/storage/resources.h"
#include "map/grid/cell_table.h"
#include "map/rooms/room_file.h"

MapLayerItem* MapSceneAsset::Layer(MapEditorSortLayer layer) {
  int index = layers.IndexOf(layer);
  return index < 0 ? nullptr : &layerItems[size_t(index)];
}

List<int> MapSceneAsset::DoorSlots(Side direct, const List<int>& used) const {
  bool isAcross = IsUpOrDown(direct);
  int edge = direct == Side::Up ? mapSizeY - 1 : direct == Side::Right ? mapSizeX - 1 : 0;
  // The extra last entry is never free, so a pair cannot run past the corner. On a side of 5 cells
  // with cell 2 forbidden, the slots are 0 and 3.
  std::vector<bool> isFree(size_t(isAcross ? mapSizeX : mapSizeY) + 1, true);
  isFree.back() = false;
  for (LVector2 cell : forbidDoorPos)
    if ((isAcross ? cell.y : cell.x).ToInt() == edge) isFree[size_t((isAcross ? cell.x : cell.y).ToInt())] = false;
  for (int slot : used) isFree[size_t(slot)] = isFree[size_t(slot) + 1] = false;
  List<int> slots;
  for (size_t i = 0; i + 1 < isFree.size(); ++i)
    if (isFree[i] && isFree[i + 1]) slots.Add(int(i));
  return slots;
}

// A new list of positions must be added here too, or it would keep its old place when the room is
// turned.
template <class Move>
void MapSceneAsset::MoveCells(Move move) {
  auto moveCell = [&](LVector2& cell) {
    auto [x, y] = move(cell.x.ToInt(), cell.y.ToInt());
    cell = {x, y};
  };
  for (List<LVector2>* cells : {&walkableList, &forbidDoorPos, &birthPos, &transPos, &monsterPos})
    for (LVector2& cell : *cells) moveCell(cell);
  for (List<AppointItem>* items : {&appointMonsters, &appointGifts})
    for (AppointItem& item : *items) moveCell(item.pos);
  for (MapLayerItem& layer : layerItems)
    for (int& key : layer.posList) {
      auto [x, y] = move(key / cellsPerColumn, key % cellsPerColumn);
      key = CellKey(x, y);
    }
}

void MapSceneAsset::RotateMap() {
  // In a room 4 wide and 3 high, (0, 0) goes to (0, 3), the upper left of the new 3 by 4 room. The
  // sizes are swapped only after the cells have moved.
  MoveCells([width = mapSizeX](int x, int y) { return std::pair(y, width - 1 - x); });
  std::swap(mapSizeX, mapSizeY);
}
void MapSceneAsset::MirrorMap1() {
  MoveCells([this](int x, int y) { return std::pair(mapSizeX - 1 - x, y); });
}
void MapSceneAsset::MirrorMap2() {
  MoveCells([this](int x, int y) { return std::pair(x, mapSizeY - 1 - y); });
}

MirrorType MapSceneAsset::MirrorMap() {
  if (!mirror) return MirrorType::None;
  int draw = DrawChance();
  // The limits are cumulative: a draw of 4500 mirrors top to bottom, and from 6000 on the room
  // stays as it is.
  if (draw < 2000) return RotateMap(), MirrorType::Turned;
  if (draw < 4000) return MirrorMap1(), MirrorType::LeftRight;
  if (draw < 6000) return MirrorMap2(), MirrorType::TopBottom;
  return MirrorType::None;
}

const MapSceneAsset& MapSceneAsset::Load(const std::string& name) {
  // A std::map keeps its entries in place, so references handed out earlier survive later loads.
  static std::map<std::string, MapSceneAsset> rooms;
  auto found = rooms.find(name);
  if (found != rooms.end()) return found->second;
  auto text = ReadResource("MapConfig/" + name);
  if (!text) throw std::runtime_error("there is no room " + name);
  RoomFile file = ReadRoom(*text, &TileSet::Get, [&](int line, int, const std::string& fault) {
    throw std::runtime_error("MapConfig/" + name + ", line " + std::to_string(line) + ": " + fault);
  });
  return rooms[name] = std::move(file.asset);
}
