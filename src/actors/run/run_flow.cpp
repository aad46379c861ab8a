/*
 * Carries a run from its first world to the door behind a boss. Reset draws the worlds, and the
 * kinds of the next levels are drawn from the history of those already played. DoorEnterNext acts
 * at once for somebody alone; together, the first choice is kept in GameData::gotoNextLevelType
 * and a timer ends the waiting. CheckLevelResult closes a boss level once and puts up the door
 * that leads out.
 */
#include "actors/body/battle_util.h"

#include "actors/body/actor_base.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/action_manager.h"
#include "core/simulation/constants.h"
#include "core/simulation/draws.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data_util.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "data/tables/world_tables.h"
#include "map/doors/next_world_door.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "net/room.h"

namespace {
// How often a type was played since the last one of its rarer kind.
int PlayedSince(const List<LevelType>& history, LevelType rare, LevelType common) {
  // Counts entries, not levels: a Puzzle level that stands twice in the history adds 2. Without
  // any rare entry the whole history is counted, and an empty one gives 0.
  int count = 0;
  for (int i = history.Count() - 1; i >= 0 && history[i] != rare; i--) count += history[i] == common;
  return count;
}

LevelType DrawCalm(const List<LevelType>& history) {
  return Happens(BattleUtil::GetBonusRate(history)) ? LevelType::Bonus : LevelType::Puzzle;
}
LevelType DrawFight(const List<LevelType>& history) {
  return Happens(BattleUtil::GetEliteRate(history)) ? LevelType::Elite : LevelType::Battle;
}
List<LevelType> DrawBoth(const List<LevelType>& history) {
  LevelType calm = DrawCalm(history), fight = DrawFight(history);
  return {calm, fight};
}

// The first friend who takes an exit decides for all; soon nobody is waited for.
void ChooseNextLevel(LevelType levelType) {
  // The choice must be stored before the timer starts, for the timer reads it again. If it is None
  // when the wait ends, nobody is marked ready.
  GameData::gotoNextLevelType = levelType;
  EventSystem::DispatchEvent(EventType::ChooseNextDoor, levelType);
  ActionManager::Instance().DelayDo(LFloat::Thousandths(ParameterUInt(Tuning::ExitWait)), [] {
    if (GameData::gotoNextLevelType == LevelType::None) return;
    for (Ptr<ActorData> record : GameData::actorDatas) record->isReadyToNext = true;
    BattleUtil::CheckGameResult();
  });
}

// Looks through every camp and counts both boss types, so a level with two bosses goes on until
// the second is dead.
bool HasLivingBoss(MapRoom& room) {
  for (auto& [camp, units] : room.allUnits)
    for (Ptr<ActorBase> unit : units) {
      ActorType type = unit->actorData->actorType;
      if ((type == ActorType::Boss || type == ActorType::Boss2) && !unit->actorData->isDead) return true;
    }
  return false;
}
}  // namespace

void BattleUtil::Reset(GameOldProto::GameMode gameMode) {
  MapManager::worlds = GetRandWorlds();
  MapManager::currWorld = MapManager::worlds[0];
}

List<uint32_t> BattleUtil::GetRandWorlds() {
  List<uint32_t> worlds{1}, others;
  for (uint32_t world = 2; world < WorldCFG::items.size(); world++) others.Add(world);
  // Stops early when the other worlds run out. With WorldCFG::items of size 4 and LevelCFG::items
  // of size 6, others holds 2 and 3, so the list gets three worlds instead of five.
  for (size_t level = 2; level < LevelCFG::items.size() && !others.IsEmpty(); level++) worlds.Add(TakeAnyOf(others));
  return worlds;
}

// The chance grows until a Bonus comes. With a base of 1000 and 500 per puzzle, two Puzzle levels
// are four entries and give 1000 + 4 * 500 = 3000.
int BattleUtil::GetBonusRate(const List<LevelType>& levelTypes) {
  return ParameterInt(Tuning::BonusChance) +
         ParameterInt(Tuning::BonusChancePerPuzzle) * PlayedSince(levelTypes, LevelType::Bonus, LevelType::Puzzle);
}

int BattleUtil::GetEliteRate(const List<LevelType>& levelTypes) {
  return ParameterInt(Tuning::EliteChance) +
         ParameterInt(Tuning::EliteChancePerBattle) * PlayedSince(levelTypes, LevelType::Elite, LevelType::Battle);
}

// After one fight a choice, after two or an elite something calm, after something calm a fight. Each level stands in
// the list twice.
List<LevelType> BattleUtil::GetLeveType(const List<LevelType>& levelTypes) {
  // Counts entries from the newest backwards. While it is 0, no fight has been met yet, so an
  // elite or calm level found then decides alone. An empty history offers both kinds.
  int battles = 0;
  for (int i = levelTypes.Count() - 1; i >= 0; i--) {
    LevelType played = levelTypes[i];
    bool wasCalm = played == LevelType::Puzzle || played == LevelType::Bonus;
    if (battles == 0 && played == LevelType::Elite) return {DrawCalm(levelTypes)};
    if (battles == 0 && wasCalm) return {DrawFight(levelTypes)};
    if (wasCalm || played == LevelType::Elite) break;
    if (played == LevelType::Battle) battles++;
    // One fight leaves 2 entries and two leave 4, so the third entry is the first proof of a
    // second fight.
    if (battles >= 3) return {DrawCalm(levelTypes)};
  }
  return DrawBoth(levelTypes);
}

void BattleUtil::DoorEnterNext(Ptr<ActorBase> actor, LevelType levelType) {
  if (!GameData::isMultPlayer) {
    if (GameData::isWorldBoss) return ShowResult(LevelResultEnum::Victory, 1, 1);
    MapManager::currLevelType = levelType;
    return MapManager::EnterRoguelikeNextLevel();
  }
  if (Room::roomMode == RoomMode::BattleBoss) return EndTogether(LevelResultEnum::Victory, 1, 1);
  actor->actorData->isReadyToNext = true;
  // Only the first to enter gets here with None. Those who follow are marked ready, but their own
  // levelType is ignored and no second timer starts.
  if (GameData::gotoNextLevelType == LevelType::None) ChooseNextLevel(levelType);
  CheckGameResult();
}

void BattleUtil::CheckLevelResult(Ptr<ActorBase> actor) {
  if (MapManager::sceneType != SceneType::Boss || MapManager::levelOver) return;
  MapRoom& room = *actor->actorData->mapRoom;
  if (HasLivingBoss(room)) return;
  // Set only after the last boss is dead, and before key and door, so that a later call gives
  // neither a second time.
  MapManager::levelOver = true;
  bool isBossBattle = Room::roomMode == RoomMode::BattleBoss;
  if (!isBossBattle && !GameData::isWorldBoss)
    GuardRule("world key", [] { ClientDataUtil::GetKey(MapManager::currWorldVo->DropKey); });
  // transPos counts from the room's own corner; the offset makes it a cell of the whole map.
  LVector2 exit = room.mapScene->transPos[0] + LVector2(room.offsetX, room.offsetY);
  Make<NextWorldDoor>(actor->mapRoom)->SetData(MapManager::GetPos(exit));
}
