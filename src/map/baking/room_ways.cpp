/*
 * Checks whether heroes can get through a room: from where they start or enter to exits, foes and
 * gifts, without being hurt on arrival or stranded. A first pass over the tiles notes the ground,
 * a second sorts cells into firm, solid, deadly and carried ones. Check then cuts the doors as a
 * level would, gathers the goals and floods the room from the first of them. Cells are handled as
 * single numbers throughout, and turned back into coordinates when a fault is noted.
 */
#include "map/baking/room_ways.h"

#include <sstream>

#include "data/tables/world_tables.h"
#include "engine/graphics/sprite_renderer.h"
#include "map/grid/cell_table.h"
#include "map/level/level_state.h"
#include "map/rooms/map_editor_item_type.h"
#include "map/rooms/mesh_data.h"
#include "scene/room_things.h"

namespace {
constexpr int longestCorridor = 4;  // cells
constexpr int safeRun = 6;          // cells: a second and more at a run, while the fog lifts and the eye follows

// A step of 1 is one cell up and a step of cellsPerColumn one column to the right, so moving is
// plain addition.
int KeyOfCell(LVector2 cell) { return CellKey(cell.x.ToInt(), cell.y.ToInt()); }
int Inwards(Side side) { return -KeyOfCell(Outwards(side)); }  // a step, from a door on that side

// A point of a picture's texture, in cells from the lower left corner of the cell that the picture stands on.
Vec2 PlaceIn(const SpriteRenderer& picture, float x, float y) {
  Rect whole = picture.sprite->Local();
  Vec2 point{whole.x + x * worldUnitsPerPixel, whole.y + y * worldUnitsPerPixel};
  // A node at the middle of its cell would give 0, and the half moves that to 0.5; rounding down
  // then yields the cell.
  return picture.node->WorldPlace().Apply(point) * (1 / cellSize) + Vec2{0.5f, 0.5f};
}

// Made for one check: goals and faults pile up in it. It refers to the asset and its tiles, which
// must outlive it.
class WayChecker {
 public:
  explicit WayChecker(const MapSceneAsset& asset) : asset(asset) {
    for (LVector2 cell : asset.walkableList) firm.insert(KeyOfCell(cell));
    // Must be finished before Survey starts, which asks for walls in other cells. An entry already
    // there is not replaced, so the first layer's tile stays.
    ForTiles([&](int key, const MapResourceItem& tile) { ground.try_emplace(key, &tile); });
    ForTiles([&](int key, const MapResourceItem& tile) { Survey(key, tile); });
  }

  std::vector<RoomFault> Check(bool hasDoors) {
    // Heroes come first because both searches set out from goals[0].
    for (LVector2 cell : asset.birthPos) Arrive(KeyOfCell(cell), "a hero starts");
    for (LVector2 cell : asset.transPos) Arrive(KeyOfCell(cell), "the exit opens");
    // Doors before foes: CutDoor fills besideDoors, which the foes are compared with.
    if (hasDoors)
      for (Side direct : allSides)
        for (int slot : asset.DoorSlots(direct)) CutDoor(direct, slot);
    for (LVector2 cell : asset.monsterPos) {
      goals.emplace_back(KeyOfCell(cell), "a foe appears");
      if (besideDoors.contains(KeyOfCell(cell)))
        Refuse(KeyOfCell(cell), "a foe appears less than three cells from a door");
    }
    for (const AppointItem& foe : asset.appointMonsters) goals.emplace_back(KeyOfCell(foe.pos), "a foe waits");
    CheckGoals();
    for (const AppointItem& gift : asset.appointGifts) {
      int key = KeyOfCell(gift.pos);
      if (IsBehindWall(key)) Refuse(key, "a wall hides this gift, or will when the room is turned");
      if (gift.id == GiftType::Big && !IsOpenToAll(key))
        Refuse(key, "a rare gift lies where everybody gets, whatever elements he carries");
    }
    return faults;
  }

 private:
  void ForTiles(const std::function<void(int key, const MapResourceItem&)>& visit) const {
    for (const MapLayerItem& layer : asset.layerItems)
      for (size_t i = 0; i < size_t(layer.posList.Count()); ++i) visit(layer.posList[i], *layer.items[i]);
  }
  void Refuse(int key, const std::string& text) {
    faults.push_back({{key / cellsPerColumn, key % cellsPerColumn}, text});
  }
  bool IsWall(int key) const {
    // A cell without a tile counts as wall, which also ends rays at the room's edge.
    if (!ground.contains(key)) return true;
    MapEditorItemType code = ground.at(key)->itemType;
    return code == MapEditorItemType::Wall || code == MapEditorItemType::WallStone;
  }

  // Walls are drawn one cell higher than they lie.
  bool IsBehindWall(int key) const {
    return IsWall(key - 1) || (asset.mirror && (IsWall(key + 1) || IsWall(key + cellsPerColumn)));
  }

  void Survey(int key, const MapResourceItem& tile) {
    if (tile.isObjectTile) objects.insert(key);
    if (tile.isObjectTile && IsWall(key)) HangUp(key, tile.view);
    if (!tile.isPath) solid.insert(key);
    static const SceneItemParameterVo none;
    const SceneItemParameterVo* found = SceneItemParameterCFG::items.Find(tile.sceneItemValue);
    // A tile without a row reads an empty one instead of a null pointer.
    const SceneItemParameterVo& row = found ? *found : none;
    auto threaten = [&](int cell) { threats[cell] = tile.name; };
    auto carry = [&](int cell) { carried.insert(cell); };
    // Cases that break also threaten their own cell in the last line, so nobody may arrive on an
    // abyss or a floe. Those that return do not.
    switch (RoomThingOf(tile.itemType)->inTheWay) {
      case InTheWay::Harmless:
        return;
      case InTheWay::Counter:
        return counters.push_back(key);
      case InTheWay::Abyss:
        abysses.insert(key);
        [[fallthrough]];
      case InTheWay::BadGround:
        firm.erase(key);
        break;
      case InTheWay::Frail:
        // Lower layers come first, so an abyss below has already taken its cell out of firm.
        if (firm.contains(key)) return;  // nobody misses it there
        frail.push_back(key);
        [[fallthrough]];
      case InTheWay::Floe:
        carry(key);
        firm.erase(key);
        break;
      case InTheWay::Platform:
        ForWay(key, row.ParamValue3, carry);
        break;
      case InTheWay::Trap:
        break;
      case InTheWay::ReachingTrap:
        for (int x : {-1, 0, 1})
          for (int y : {-1, 0, 1}) threaten(key + CellKey(x, y));
        break;
      case InTheWay::MovingTrap:
        ForWay(key, row.ParamValue1, threaten);
        break;
      case InTheWay::Ray:
        ForLine(key, Side(std::atoi(row.ParamValue2.c_str())), threaten);
        break;
    }
    threaten(key);
  }

  // An ornament's picture is much larger than its cell.
  void HangUp(int key, const std::string& ornament) {
    // The ornament is built just to measure its pictures, and destroyed again at the end.
    Node* view = Prefab::Instantiate("Prefabs/Map/" + ornament, nullptr);
    if (!view) return;
    for (SpriteRenderer* picture : view->GetAll<SpriteRenderer>()) {
      if (picture->glow || !picture->sprite) continue;
      const Rect& drawn = picture->sprite->drawn;
      Vec2 from = PlaceIn(*picture, drawn.x, drawn.y);
      Vec2 to = PlaceIn(*picture, drawn.x + drawn.width, drawn.y + drawn.height);
      // Counts each cell that the picture overlaps, however little: from -0.4 to 1.2 these are -1,
      // 0 and 1.
      for (int x = int(std::floor(from.x)); float(x) < to.x; ++x)
        for (int y = int(std::floor(from.y)); float(y) < to.y; ++y) Hide(key, x, y);
    }
    view->Destroy();
  }

  // Pictures stay upright: in a turned or mirrored room this one lies over other cells.
  void Hide(int key, int x, int y) {
    objects.insert(key + CellKey(x, y));
    if (!asset.mirror) return;
    // A picture over (2, 1) also takes (-2, 1), (2, -1) and (-1, 2).
    for (int step : {CellKey(-x, y), CellKey(x, -y), CellKey(-y, x)}) objects.insert(key + step);
  }

  // `waypoints`: "0_0|3_0|3_3"; from the last one a mover returns to the first.
  static void ForWay(int origin, const std::string& waypoints, const std::function<void(int key)>& visit) {
    // Written twice, the list closes the round by itself: for the example the second pass adds the
    // way from 3_3 back to 0_0. Cells visited twice do no harm, as the callers fill sets and maps.
    std::istringstream in(waypoints + "|" + waypoints);
    int x = 0, y = 0, toX = 0, toY = 0;
    for (char mark; in >> toX >> mark >> toY; in >> mark)
      while (x != toX || y != toY) {
        // One cell along both axes at once, so from 3_3 to 0_0 it passes 2_2 and 1_1.
        x += (toX > x) - (toX < x), y += (toY > y) - (toY < y);
        visit(origin + CellKey(x, y));
      }
  }

  void ForLine(int origin, Side direct, const std::function<void(int key)>& visit) const {
    int step = KeyOfCell(Outwards(direct));
    // A side that gives no step would never end, hence the test of step.
    for (int key = origin + step; step && !IsWall(key); key += step) visit(key);
  }

  // A place under threat gets this one fault and does not become a goal, so it is not reported as
  // unreachable too.
  void Arrive(int key, const std::string& what) {
    if (auto threat = threats.find(key); threat != threats.end())
      Refuse(key, what + " within reach of " + threat->second);
    else goals.emplace_back(key, what);
  }

  // As a level carves it: inward, until both cells have ground.
  void CutDoor(Side direct, int slot) {
    int edge = direct == Side::Up ? asset.mapSizeY - 1 : direct == Side::Right ? asset.mapSizeX - 1 : 0;
    int key = IsUpOrDown(direct) ? CellKey(slot, edge) : CellKey(edge, slot),
        beside = IsUpOrDown(direct) ? cellsPerColumn : 1;
    auto hasGround = [&](int at) { return ground.contains(at) && ground.at(at)->isPath; };
    // Up to four cells may be carved; if ground is still missing at the fifth, or an object or
    // threat is in the way, the door is refused. The fault is moved back to the room's edge, where
    // the door begins.
    for (int depth = 0; !hasGround(key) || !hasGround(key + beside); ++depth, key += Inwards(direct))
      for (int at : {key, key + beside})
        if (depth == longestCorridor || objects.contains(at) || threats.contains(at))
          return Refuse(at - depth * Inwards(direct),
                        "a door would be cut through here: mark its place in the wall with +");
    for (int at : {key, key + beside}) {
      Arrive(at, "a door opens");
      RunIn(at, direct);
      for (int x = -2; x <= 2; ++x)
        for (int y = -2; y <= 2; ++y) besideDoors.insert(at - Inwards(direct) + CellKey(x, y));
    }
  }

  // With the key still held, until something solid stops him.
  void RunIn(int key, Side direct) {
    // An abyss on the sixth cell is refused, one on the seventh is not.
    for (int step = 0; step < safeRun; ++step, key += Inwards(direct)) {
      if (abysses.contains(key))
        return Refuse(key, "one who runs in by a door falls here: it needs " + std::to_string(safeRun) +
                               " cells of floor before it, or + in the wall");
      if (solid.contains(key)) return;
    }
  }

  // A flood through neighbouring cells. Nothing is reached if the start itself is not open.
  static std::set<int> ReachedFrom(int start, const std::set<int>& open) {
    std::set<int> reached;
    for (std::vector<int> next = {start}; !next.empty();) {
      int key = next.back();
      next.pop_back();
      // A failed insert means the cell was visited, which keeps the flood from going round
      // forever.
      if (!open.contains(key) || !reached.insert(key).second) continue;
      for (Side direct : allSides) next.push_back(key + Inwards(direct));
    }
    return reached;
  }

  // Over floes and past traps, but with nothing burnt, broken or frozen.
  bool IsOpenToAll(int goal) const {
    std::set<int> open;
    for (auto& [key, tile] : ground)
      if (abysses.contains(key) ? carried.contains(key) : !solid.contains(key)) open.insert(key);
    return goals.empty() || ReachedFrom(goals[0].first, open).contains(goal);
  }

  void CheckGoals() {
    if (goals.empty()) return;
    std::set<int> reached = ReachedFrom(goals[0].first, firm);
    for (auto& [key, what] : goals)
      if (!reached.contains(key)) Refuse(key, what + " where one cannot get on foot");
    for (int key : counters)
      if (!reached.contains(key - 1)) Refuse(key, "one cannot step in front of this on foot");
    // Frail floors are not firm, so the flood does not cross them. Firm ground beside one that the
    // flood missed may have been entered over that floor, with no way back on foot.
    for (int key : frail)
      for (Side direct : allSides)
        if (int shore = key + Inwards(direct); firm.contains(shore) && !reached.contains(shore))
          Refuse(shore, "a hero is left here when the floor beside it is gone");
  }

  const MapSceneAsset& asset;
  std::map<int, const MapResourceItem*> ground;  // the lowest tile of each cell
  // firm is what one can walk on without help; solid is any cell with a tile that is no path,
  // whatever lies below it.
  std::set<int> firm, besideDoors, abysses, solid;
  std::set<int> carried;               // where something bears him over an abyss
  std::set<int> objects;               // also where an ornament's picture hangs
  std::map<int, std::string> threats;  // the name of a tile that can hurt there
  std::vector<int> counters;           // of altars and shops
  std::vector<int> frail;              // floors over holes that go for good
  // A cell and the words that begin its fault.
  std::vector<std::pair<int, std::string>> goals;
  std::vector<RoomFault> faults;
};
}  // namespace

std::vector<RoomFault> CheckWays(const MapSceneAsset& asset, bool hasDoors) {
  return WayChecker(asset).Check(hasDoors);
}
