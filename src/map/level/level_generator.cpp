/*
 * Lays out a level as a chain of rooms and joins them with doors. Build repeats LayOut until there
 * is a way out or the tries are used up, then has CreateRoguelikeLevel finish the result. LayOut
 * puts down the birth room, hangs each further room onto the last one, lets OpenDoor link it to
 * others that it happens to touch, and adds the exit room at the end. The steps share MapManager's
 * room and door lists and draw from one generator in call order, so an added, dropped or reordered
 * draw changes the level.
 */
#include "map/level/level_generator.h"

#include "core/math/lrandom.h"
#include "core/simulation/draws.h"
#include "core/simulation/game_data.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/world_tables.h"
#include "engine/log.h"
#include "map/doors/map_room_door.h"
#include "map/level/map_manager.h"

namespace {
using enum Side;
constexpr int mostAttempts = 20, triesPerRoom = 4, mostLayouts = 50;
constexpr int exitMargin = 2, borderWidth = 5;  // cells

Side Opposite(Side side) { return side == Up ? Down : side == Down ? Up : side == Left ? Right : Left; }
Side Clockwise(Side side) { return side == Up ? Right : side == Right ? Down : side == Down ? Left : Up; }
int OffsetAlong(const MapRoom& room, Side side) { return IsUpOrDown(side) ? room.offsetX : room.offsetY; }

List<std::string> EntriesOf(std::string_view text, char separator) {
  List<std::string> entries;
  if (!text.empty()) entries.AddRange(Split(text, separator));
  return entries;
}

// What the sub-level's row says of one kind of level.
struct LevelPlan {
  const std::string &count, &kinds, &groups, &cages;
};
// Puzzle and bonus levels borrow the battle's monsters; None and the remaining types count as a
// battle.
LevelPlan PlanOf(const WorldLevelVo& row, LevelType type) {
  if (type == LevelType::Elite) return {row.EliteNum, row.EliteLevel, row.EliteRoom, row.EliteCage};
  if (type == LevelType::Puzzle) return {row.PuzzleNum, row.PuzzleLevel, row.BattleRoom, row.BattleCage};
  if (type == LevelType::Bonus) return {row.BonusNum, row.BonusLevel, row.BattleRoom, row.BattleCage};
  return {row.BattleNum, row.BattleLevel, row.BattleRoom, row.BattleCage};
}

// A kind of room in the pool that further rooms are drawn from.
struct RandomLevel {
  RoomType type;
  int num, weight;
};

std::optional<RoomType> DrawFromPool(List<RandomLevel>& pool) {
  int sum = 0;
  for (const RandomLevel& entry : pool) sum += entry.weight;
  if (sum <= 0) return std::nullopt;
  size_t i = 0;
  // With weights 3 and 1 the sum is 4: rolls 0 to 2 take the first entry, while roll 3 loses 3,
  // becomes 0 and takes the second.
  for (int roll = LRandom::Range(0, sum); roll >= pool[i].weight; i++) roll -= pool[i].weight;
  RoomType type = pool[i].type;
  // A kind that has been drawn num times leaves the pool, and its weight goes with it.
  if (--pool[i].num == 0) pool.RemoveAt(i);
  return type;
}

void LoadRoom(MapRoom& room, const std::string& name) {
  room.mapResName = name;
  room.LoadAsset(MapSceneAsset::Load(name), true);
}

// Moves the room along a side of its neighbour until two door slots meet and it lies on no other room.
bool FitBeside(MapRoom& neighbour, Side side, MapRoom& room) {
  List<int> ownSlots = room.GetAvaliable(Opposite(side));
  for (int slot : neighbour.GetAvaliable(side))
    for (int own : ownSlots) {
      // Lines up the two slots: slot 7 of a neighbour at 100 and own slot 3 give shift 4, so the
      // room lies at 104 and both slots at 107. On the other axis the rooms lie edge to edge.
      int shift = slot - own;
      room.offsetX = neighbour.offsetX + (side == Right ? neighbour.mapSizeX : side == Left ? -room.mapSizeX : shift);
      room.offsetY = neighbour.offsetY + (side == Up ? neighbour.mapSizeY : side == Down ? -room.mapSizeY : shift);
      if (LevelGenerator::CanUseMap(room, Opposite(side))) return true;
    }
  return false;
}

// The level's columns or rows at which both have a free slot, ascending.
List<int> SharedSlots(MapRoom& room, Side side, MapRoom& other) {
  List<int> shared, others = other.GetAvaliable(Opposite(side));
  for (int slot : room.GetAvaliable(side))
    if (int place = slot + OffsetAlong(room, side); others.Contains(place - OffsetAlong(other, side)))
      shared.Add(place);
  return shared;
}

void JoinRooms(Ptr<MapRoom> room, Side side, Ptr<MapRoom> other, int place) {
  room->SetPos(side, place - OffsetAlong(*room, side), other);
  other->SetPos(Opposite(side), place - OffsetAlong(*other, side), room);
  LevelGenerator::SetDoor(side, place - OffsetAlong(*room, side), room, other);
}

// 0 new to the players, 1 shown in an earlier level, 2 part of this one.
int HowKnown(const std::string& room) {
  for (Ptr<MapRoom> here : MapManager::allRoomList)
    if (here->mapResName == room) return 2;
  return MapManager::shownRooms.Contains(room);
}

// Compares edges alone, so rooms far apart along the same line also get a side. SharedSlots then
// finds nothing in common, and no door comes of it.
Side TouchingSide(const MapRoom& room, const MapRoom& other) {
  if (room.offsetX == other.offsetX + other.mapSizeX) return Left;
  if (room.offsetX + room.mapSizeX == other.offsetX) return Right;
  if (room.offsetY == other.offsetY + other.mapSizeY) return Down;
  if (room.offsetY + room.mapSizeY == other.offsetY) return Up;
  return Side::None;
}

// The chain of rooms keeps turning clockwise. An exit room never lies below its neighbour: its gates look upwards.
Side FindSideFor(MapRoom& room, MapRoom& neighbour) {
  bool isExit = room.roomType == RoomType::Door;
  if (isExit) neighbour.directs.Remove(Down);
  // Beside a neighbour that was itself placed upwards, a room tries Right, Down, Left and then Up.
  // An exit, or a room whose neighbour has no direction, draws from the neighbour's unused sides
  // instead and may draw the same one twice.
  Side side = neighbour.mapDirect;
  for (int i = 0; i < triesPerRoom; i++) {
    if (!isExit && neighbour.mapDirect != Side::None) side = Clockwise(side);
    else if (neighbour.directs.IsEmpty()) break;
    else side = AnyOf(neighbour.directs);
    if (FitBeside(neighbour, side, room)) return side;
  }
  return Side::None;
}

bool AddExitRoom() {
  List<std::string> noMonsters;
  // Backwards, so that the exit lies as near the end of the chain as it can. The first room that
  // takes it decides: if the exit then has no free slot upwards, the whole layout fails.
  for (int i = MapManager::allRoomList.Count() - 1; i >= 0; i--) {
    Ptr<MapRoom> room = MapManager::allRoomList[size_t(i)];
    if (room->roomType == RoomType::Hide || room->roomType == RoomType::Door) continue;
    if (Ptr<MapRoom> exit = LevelGenerator::RandRoguelikeRoom(room, {RoomType::Door}, noMonsters, noMonsters))
      return !exit->GetAvaliable(Up).IsEmpty();
  }
  return false;
}
}  // namespace

void LevelGenerator::Build(LevelType levelType) {
  MapManager::currLevelType = levelType == LevelType::None ? LevelType::Battle : levelType;
  // A failed layout is cleared before the next try. The fiftieth isn't, so the level is finished
  // from it even without a way out.
  for (int layouts = 1; !LayOut(levelType) && layouts < mostLayouts; layouts++) MapManager::RemoveAllRooms();
  CreateRoguelikeLevel(MapManager::currLevelType);
}

bool LevelGenerator::LayOut(LevelType levelType) {
  LevelPlan plan = PlanOf(*MapManager::currWorldLevelVo, levelType);
  List<std::string> groups = EntriesOf(plan.groups, ','), cages = EntriesOf(plan.cages, '|');
  List<std::string> bounds = EntriesOf(plan.count, ',');
  // Range leaves out its upper bound, hence the 1: "2,4" draws 2, 3 or 4.
  int levelNum = LRandom::Range(ToInt(bounds[0]), ToInt(bounds[1]) + 1);

  Ptr<MapRoom> current = Make<MapRoom>(RoomType::Birth, 100, 100);
  LoadRoom(*current, DrawRoomName(RoomType::Birth));
  MapManager::allRoomList.Add(current);

  List<RoomType> types = RandomRoom(plan.kinds, levelNum);
  bool isNewPlayer = !GameData::isMultPlayer && LocalData::userData->usedworldkeys().empty();
  if (isNewPlayer && !types.Contains(RoomType::Altar)) types.Add(RoomType::Altar);
  // Rooms that find no place use up attempts too. Kinds still left after the last attempt are
  // dropped without failing the layout.
  for (int i = 0; i < mostAttempts && !types.IsEmpty(); i++) {
    Ptr<MapRoom> room = RandRoguelikeRoom(current, types, groups, cages);
    if (!room) continue;
    OpenDoor(room);
    types.Remove(room->roomType);
    current = room;
  }
  return AddExitRoom();
}

// With "1_2,3_1|4_1_5" and levelNum 5, the fixed kinds 1, 1 and 3 come first, then kind 4 twice,
// as the emptied pool is filled again. Fixed kinds stay even when they exceed levelNum.
List<RoomType> LevelGenerator::RandomRoom(const std::string& levelType, int levelNum) {
  List<std::string> parts = EntriesOf(levelType, '|');
  List<RoomType> types;
  for (const std::string& entry : EntriesOf(parts[0], ',')) {
    List<std::string> values = EntriesOf(entry, '_');
    for (int i = 0; i < ToInt(values[1]); i++) types.Add(RoomType(ToInt(values[0])));
  }
  List<RandomLevel> full, pool;
  for (const std::string& entry : EntriesOf(parts[1], ',')) {
    List<std::string> values = EntriesOf(entry, '_');
    full.Add({RoomType(ToInt(values[0])), ToInt(values[1]), ToInt(values[2])});
  }
  while (types.Count() < levelNum) {
    if (pool.IsEmpty()) pool = full;
    std::optional<RoomType> type = DrawFromPool(pool);
    // Without a kind to draw, the list would never grow and the loop never end.
    if (!type) {
      LogError("no room can be drawn from " + levelType);
      break;
    }
    types.Add(*type);
  }
  return types;
}

const std::string& LevelGenerator::DrawRoomName(RoomType type) {
  bool isAnyLevel = type == RoomType::Birth || type == RoomType::Boss;
  List<const WorldMapResVo*> rows;
  for (const WorldMapResVo& row : WorldMapResCFG::items)
    if (row.World == MapManager::currWorld && row.Type == uint32_t(type) && (isAnyLevel || row.Level == 1))
      rows.Add(&row);
  // Needs at least one matching row. The draw picks where to start, then the walk goes round: with
  // 4 rows and 2 drawn it looks at 3, 0 and 1. Among equally known rooms the first one met wins.
  int drawn = LRandom::Range(0, rows.Count());
  const WorldMapResVo* newest = rows[size_t(drawn)];
  for (int i = 1; i < rows.Count(); i++) {
    const WorldMapResVo* next = rows[size_t((drawn + i) % rows.Count())];
    if (HowKnown(next->ResName) < HowKnown(newest->ResName)) newest = next;
  }
  return newest->ResName;
}

Ptr<MapRoom> LevelGenerator::RandRoguelikeRoom(Ptr<MapRoom> currRoom, const List<RoomType>& types,
                                               List<std::string>& normalMonster, List<std::string>& cageMonster) {
  RoomType type = AnyOf(types);
  const std::string& name = DrawRoomName(type);
  Ptr<MapRoom> room = Make<MapRoom>(type, 100, 100);
  LoadRoom(*room, name);
  Side side = FindSideFor(*room, *currRoom);
  if (side == Side::None) {
    MapRoom::roomDic.Remove(room->roomId);
    return nullptr;
  }
  currRoom->directs.Remove(side);
  room->directs.Remove(Opposite(side));
  room->mapDirect = side;
  // Not sooner: CanUseMap tests against this list, and the room would collide with itself.
  MapManager::allRoomList.Add(room);
  if (type == RoomType::Cage && !cageMonster.IsEmpty()) room->cageMonsterGroup = EntriesOf(TakeAnyOf(cageMonster), ',');
  if (type == RoomType::Normal && !normalMonster.IsEmpty()) room->normalMonsterGroup = ToUInt(TakeAnyOf(normalMonster));
  // There is a last one, as FitBeside has just lined up two free slots.
  JoinRooms(currRoom, side, room, SharedSlots(*currRoom, side, *room).Last());
  return room;
}

bool LevelGenerator::CanUseMap(const MapRoom& mapRoom, Side direct) {
  auto margin = [&](Side side) { return mapRoom.roomType == RoomType::Door && side != direct ? exitMargin : 0; };
  // An exit of 10 by 8 cells at 100, 100 with its neighbour below claims 98 to 112 across and 100
  // to 110 upwards. The joining side gets no margin, or the neighbour itself would be in the way.
  int left = mapRoom.offsetX - margin(Left), right = mapRoom.offsetX + mapRoom.mapSizeX + margin(Right);
  int bottom = mapRoom.offsetY - margin(Down), top = mapRoom.offsetY + mapRoom.mapSizeY + margin(Up);
  if (!IsOnMap(left - borderWidth, bottom - borderWidth) || !IsOnMap(right + borderWidth, top + borderWidth))
    return false;
  // The comparisons are strict, so rooms may share an edge, which is what joining them needs.
  for (Ptr<MapRoom> other : MapManager::allRoomList)
    if (left < other->offsetX + other->mapSizeX && other->offsetX < right &&
        bottom < other->offsetY + other->mapSizeY && other->offsetY < top)
      return false;
  return true;
}

void LevelGenerator::OpenDoor(Ptr<MapRoom> currRoom) {
  for (Ptr<MapRoom> other : MapManager::allRoomList) {
    Side side = TouchingSide(*currRoom, *other);
    // Passes over the room itself, which touches none of its own sides, and the rooms it is
    // already joined to.
    if (side == Side::None || currRoom->ContainRoom(other)) continue;
    List<int> shared = SharedSlots(*currRoom, side, *other);
    if (!shared.IsEmpty()) JoinRooms(currRoom, side, other, AnyOf(shared));
  }
}

// One door serves both rooms; direct and pos are seen from room1.
void LevelGenerator::SetDoor(Side direct, int pos, Ptr<MapRoom> room1, Ptr<MapRoom> room2) {
  MapManager::mapRoomDoorList.Add(Make<MapRoomDoor>(direct, MapRoomDoor::CellOf(*room1, direct, pos), room1, room2));
}
