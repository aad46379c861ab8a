// One room of the loaded map: its place on the level's grid, its doors, its scene, and what happens in it.
#pragma once
#include "core/contacts/qtree.h"
#include "core/simulation/containers.h"
#include "core/simulation/lifetimes.h"
#include "core/simulation/memory.h"
#include "map/grid/cell_table.h"
#include "map/level/level_state.h"
#include "map/rooms/map_scene_asset.h"

class ActorBase;
class ActorData;
class BaseObject;
class MapRoomDoor;
class MapScene;

enum class RoomType {
  None,
  Birth,
  Normal,
  Cage,
  Puzzle,
  Shop,
  Altar,
  Talent,
  Hide,
  MiniBoss,
  Package,
  Door = 98,  // holds the exits of the level
  Boss,
  Chicken = 10001,
  Score,
  Test = 99999
};

class MapRoom {
 public:
  using Gird = CellTable<Ptr<MapResourceItem>>;  // what lies on the level's cells

  MapRoom(RoomType roomType, int offsetX, int offsetY);

  static inline auto& roomDic = PerMap<OrderedMap<int, Ptr<MapRoom>>>();  // by roomId
  int roomId = 0;
  RoomType roomType;
  int offsetX, offsetY;  // the level's cell under the room's cell (0, 0)
  int mapSizeX = 0, mapSizeY = 0;
  MirrorType mirrorType = MirrorType::None;  // what MapSceneAsset::MirrorMap did to it
  std::string mapResName;
  MapSceneAsset mapSceneAsset;
  Ptr<MapScene> mapScene;
  OrderedMap<int, List<Ptr<ActorBase>>> allUnits;  // by camp
  List<Ptr<BaseObject>> baseObjects;               // what BaseObject::SetRoom put here
  Ptr<QTree> qTree;
  std::unordered_map<Ptr<Collider>, Ptr<QTree>> findTree;  // where each moving collider is filed

  // Where level generation attached it, and where it may still attach others.
  Side mapDirect = Side::None;
  List<Side> directs{Side::Up, Side::Down, Side::Left, Side::Right};

  // Doors. A slot is the first of two free cells along a side.
  List<int> upPos, downPos, leftPos, rightPos;
  List<Ptr<MapRoomDoor>> mapRoomDoor;  // each with this room as its room1
  bool isBossDoor = false;             // its exit leads to a boss
  List<Side> nextDoorDirect;           // its sides with an exit of the level
  List<int> GetAvaliable(Side direct) { return mapSceneAsset.DoorSlots(direct, UsedSlots(direct)); }
  void SetPos(Side direct, int pos, Ptr<MapRoom> room);
  bool ContainRoom(Ptr<MapRoom> room) const;

  // Building, in this order. OpenNextDoor is for the room with the level's exits: one gate for each kind of level.
  void LoadAsset(const MapSceneAsset& asset, bool mirror);
  void OpenDoor(Ptr<MapResourceItem> mapResourceItem, Gird& mapGird);
  void OpenNextDoor(Ptr<MapResourceItem> mapResourceItem, Gird& mapGird, const List<LevelType>& levelTypes);
  void AddBoder(Ptr<MapResourceItem> mapResourceItem, Gird& mapGird);
  void CreateScene();
  Gird* mapRoomGird = nullptr;

  // What waits in it. The actor is the player who reached its inside; only the first one finds something new.
  uint32_t worldBossId = 0;            // takes the place of one monster of the group
  uint32_t normalMonsterGroup = 0;     // 0: none
  List<std::string> cageMonsterGroup;  // the waves that are still to come
  bool isEnter = false, isCreate = false;
  void EnterCreate(Ptr<ActorBase> actor);
  void CreateAppoint();
  void CageStart();
  void CageOver();
  bool IsShut() const;  // the bars of a cage are down
  static bool IsAnyShut();
  void ChickenStart();
  int comingMonsters = 0;          // announced, and not there yet
  int fallenBosses = 0;            // whoever was announced before the last one fell doesn't come
  bool HasLivingMonsters() const;  // or coming ones

  // The players' view of it: its fog opens and closes from a place at the door.
  void Enter(LVector2 pos);
  void Leave(LVector2 pos);
  void Forsake(LVector2 pos);                           // the same without a door: he was called away, or is gone
  bool IsWatched() const;                               // by a player who is in it and in the battle
  bool isLit = roomType == RoomType::None;              // the camp always is
  static void ShowUnit(ActorBase& unit, bool isShown);  // whoever isn't a hero is hidden while his room is dark

  LVector2 RandPos() const;                    // a walkable cell of the level
  LVector2 NearestGround(LVector2 pos) const;  // the centre of a walkable cell; pos itself if there is none
  LVector2 LevelCell(LVector2 cell) const { return cell + LVector2(offsetX, offsetY); }
  bool Covers(LVector2 pos) const;
  static Ptr<MapRoom> At(LVector2 pos);  // none outside of all

 private:
  List<int>& UsedSlots(Side direct);
  void PlacePlayers();
  void PlacePlayer(Ptr<ActorData> player, LVector2 pos);
  void CreateContent(Ptr<ActorBase> actor);
  void LockCage(Ptr<ActorBase> actor);
  void SetLit(bool isLit);
  void Carve(Side direct, int slot, Gird& mapGird);

  Ptr<MapResourceItem> openResourceItem;  // lies in the corridors
  List<LVector2> openList;                // cells of the level cut open for them
  List<LVector2> borderList;              // walled cells around the room, counted from it
};
