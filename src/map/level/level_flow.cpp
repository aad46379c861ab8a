/*
 * Moves a run from map to map and keeps its record. Each way into a map first calls PrepareMap,
 * which empties the old one and sets the place and its table rows, then LoadScene, whose callback
 * builds the rooms later and opens the battle screen. EnterRoguelikeNextLevel is the step through
 * an exit: it books what the old map leaves behind while its rooms still exist, and only then
 * moves the place on. After that a run played alone in mode Pass saves its record and battle data,
 * while other runs go to SaveGivenUp.
 */
#include "map/level/map_manager.h"

#include "actors/body/accessory_type.h"
#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/windows.h"
#include "core/simulation/game_data.h"
#include "core/simulation/measures.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "data/tables/world_tables.h"
#include "map/level/level_generator.h"
#include "map/level/level_state.h"
#include "net/services/platform_services_manager.h"
#include "net/services/rank_manager.h"

namespace {
// Boss rooms read this row of WorldLevelCFG, where a level reads the row of its sub-level.
constexpr uint32_t bossRow = 99;

// Friends play the whole run together, whatever each of them has last played alone.
bool IsAloneIn(GameOldProto::GameMode mode) {
  return !GameData::isMultPlayer && LocalData::battleData->gamemode() == mode;
}
// Level 3, sub-level 2 gives 302, so places sort by level first as long as sub-levels stay below
// 100.
uint32_t Place() { return MapManager::currLevel * 100 + MapManager::currSubLevel; }

// Deeper is better, and at the same depth faster.
uint32_t RecordAt(uint32_t place) {
  uint32_t seconds = uint32_t(ClientData::actorData->surviveTotalTime.ToLong());
  // Place 302 after 1500 seconds gives 30298499. The cap on the seconds keeps a very long run from
  // sinking into the range of the place before.
  return place * 100000 + 99999 - std::min(seconds, 99999u);
}

// Must run before the next map is prepared, which empties allRoomList and sets sceneType anew.
void LeaveMap() {
  for (Ptr<MapRoom> room : MapManager::allRoomList)
    if (room->isEnter) MapManager::shownRooms.Add(room->mapResName);
  if (MapManager::sceneType == SceneType::Level) {
    // Each level counts twice, here and when it is built: a second fight is followed by something calm.
    MapManager::levelTypes.Add(MapManager::currLevelType);
    if (GameData::isAppearBoss) GameData::worldBossAppearRate = 0;
    else GameData::worldBossAppearRate += ParameterInt(Tuning::WanderingBossChance);
  } else if (MapManager::sceneType == SceneType::Boss) {
    MapManager::levelTypes.Clear();
    GameData::worldBossAppearRate = 0;
    MapManager::currLevelType = LevelType::Battle;
    BattleFeedback::SoundOfKey(Sounds::Exit);
  }
}

void EndRun() {
  auto [level, sublevel] = std::pair(MapManager::currLevel, MapManager::currSubLevel);
  if (GameData::isMultPlayer) return BattleUtil::EndTogether(LevelResultEnum::Victory, level, sublevel);
  ClientDataUtil::SynKillMonster(ClientData::actorData->monsterKillsLevel);
  BattleUtil::CountSurviveTime();
  // If the final boss stands at level 5, Place() is 501 there and the victory counts as 502.
  if (IsAloneIn(GameOldProto::Pass))  // who has won is one place further than the last one
    Profile().set_victoryrecord(std::max(Profile().victoryrecord(), RecordAt(Place() + 1)));
  BattleUtil::ShowResult(LevelResultEnum::Victory, level, sublevel);
}

void EnterNextSubLevel() {
  MapManager::currSubLevel++;
  PlatformServicesManager::LogEvent("Battle", std::to_string(Place()));
  auto [world, level, step] = std::tuple(MapManager::currWorld, MapManager::currLevel, MapManager::currSubLevel);
  if (step < MapManager::SubLevelCount())
    MapManager::EnterRoguelikeLevel(world, level, step, MapManager::currLevelType);
  else MapManager::EnterRoguelikeBoss(world, level, step);
}

void EnterNextLevel() {
  uint32_t level = ++MapManager::currLevel;
  MapManager::currSubLevel = 1;
  PlatformServicesManager::LogEvent("Battle", std::to_string(Place()));
  // With 5 rows in LevelCFG, levels 2 to 4 take worlds[1] to worlds[3], and level 5 goes to
  // lastWorld without a look into the list.
  if (level == LevelCFG::items.size()) return MapManager::EnterRoguelikeBoss(lastWorld, level, 1);
  MapManager::EnterRoguelikeLevel(MapManager::worlds[level - 1], level, 1, MapManager::currLevelType);
}

void PrepareMap(SceneType sceneType, uint32_t world, uint32_t level, uint32_t levelStep, uint32_t row) {
  // Comes first because it starts the per-map values anew, and sceneType and the three table rows
  // are among them.
  MapManager::Clear();
  MapManager::sceneType = sceneType;
  MapManager::currWorld = world;
  MapManager::currLevel = level;
  MapManager::currSubLevel = levelStep;
  MapManager::currWorldVo = &WorldCFG::items[world];
  MapManager::currLevelVo = &LevelCFG::items[level];
  MapManager::currWorldLevelVo = &WorldLevelCFG::items[TableKey(world, row)];
  for (Ptr<ActorData> record : GameData::actorDatas) record->surviveStartTime = Now();
}

// The battle screen first: its banner hears of the level only while it is shown.
void OpenLevel(const std::string& startMusic, const std::string& loopMusic) {
  Windows::FadeLoading([=] {
    Windows::Open(WindowKey::MainUI);
    EventSystem::DispatchEvent(EventType::EnterLevel);
    BattleFeedback::Music(startMusic, loopMusic);
  });
}

void EatBeforeBoss(ActorData& player) {
  player.GetUp();
  // Several such accessories add up, as each one heals for itself.
  for (Ptr<const AccessoryVo> worn : player.accessorys)
    if (worn->Type == AccessroyType::EnterBossRoomAddHP) player.AddHp(ToUInt(worn->Parameter1));
}
}  // namespace

void MapManager::EnterRoguelike(bool UpdateNew) {
  BattleFeedback::SoundOfKey(Sounds::Press);
  ClientData::Init(UpdateNew);
  // None means that no exit has chosen a type: Build turns it into a battle.
  EnterRoguelikeLevel(currWorld, currLevel, currSubLevel, LevelType::None);
}

void MapManager::EnterRoguelikeLevel(uint32_t world, uint32_t level, uint32_t levelStep, LevelType levelType) {
  PrepareMap(SceneType::Level, world, level, levelStep, levelStep);
  // Runs only once the scene is loaded, so the type travels by value.
  LoadScene("Map", [levelType] {
    LevelGenerator::Build(levelType);
    if (levelType == LevelType::Puzzle || levelType == LevelType::Bonus) OpenLevel("", currWorldVo->LoopPuzzle);
    else OpenLevel(currWorldVo->StartMusic, currWorldVo->LoopMusic);
  });
}

void MapManager::EnterRoguelikeBoss(uint32_t world, uint32_t level, uint32_t levelStep) {
  PrepareMap(SceneType::Boss, world, level, levelStep, bossRow);
  LoadScene("Map", [] {
    for (Ptr<ActorData> player : GameData::actorDatas)
      if (!player->isLeave) EatBeforeBoss(*player);
    Ptr<MapRoom> room = Make<MapRoom>(RoomType::Boss, 100, 100);
    allRoomList.Add(room);
    room->mapResName = LevelGenerator::DrawRoomName(RoomType::Boss);
    CreateScene(room, MapSceneAsset::Load(room->mapResName));
    OpenLevel(currWorldVo->BossStartMusic, currWorldVo->BossLoopMusic);
  });
}

void MapManager::EnterRoguelikeNextLevel() {
  BattleUtil::CountSurviveTime();
  LocalData::SaveActorLevel();
  LeaveMap();
  if (currSubLevel < SubLevelCount()) {
    // Reached only from a level's last sub-level. A run alone in mode Challenge ends there, others
    // go on to the last row of LevelCFG. Returning with EndRun skips the saving below.
    EnterNextSubLevel();
  } else if (IsAloneIn(GameOldProto::Challenge) || currLevel >= LevelCFG::items.size()) {
    return EndRun();
  } else {
    EnterNextLevel();
  }
  if (!IsAloneIn(GameOldProto::Pass)) return LocalData::SaveGivenUp();
  // The place has moved on by now although the new map is still loading, so the record names the
  // sub-level being entered, not the one just left.
  SaveRecord();
  LocalData::SynBattleData();
}

void MapManager::PutAway() {
  if (IsBetweenGates() && !IsAloneIn(GameOldProto::Pass)) LocalData::SaveGivenUp();
  else LocalData::SaveAgain();
}

void MapManager::SaveRecord() {
  uint32_t record = RecordAt(Place());
  RankManager::SaveLevelRecord(record);
  PlatformServicesManager::LogEvent("LevelRecordToday", std::to_string(record));
  // The ranking is told either way, but the player's own best changes only for a higher record.
  if (record > LocalData::userData->levelrecord()) {
    LocalData::userData->set_levelrecord(record);
    PlatformServicesManager::LogEvent("LevelRecord", std::to_string(Place()));
  }
  LocalData::SaveUserData();
}
