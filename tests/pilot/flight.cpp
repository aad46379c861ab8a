/*
 * Plays one run as a plan describes it and gathers what happened into a report. The Flight
 * constructor starts the battle, seats the players and gives each of them a Pilot; Fly then draws
 * pictures for as long as Goes allows, and PrepareFrame runs once for each new logic frame, before
 * the picture that carries it out. Pilots act only by filing commands into the frame's input, as a
 * relay would. Nearly everything is read from the game's global state, so flights must follow one
 * another. Amounts are measured against the frame before, and Progress tells when nothing moves on
 * any more.
 */
#include "tests/pilot/flight.h"

#include <sstream>

#include "actors/body/actor_data.h"
#include "actors/body/battle_util.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/tables/hero_tables.h"
#include "data/tables/string_util.h"
#include "data/tables/world_tables.h"
#include "engine/log.h"
#include "map/level/level_state.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "net/room.h"
#include "skills/skill_base.h"
#include "tests/pilot/other_phone.h"
#include "tests/pilot/pilot.h"

namespace {
constexpr int deadEndSeconds = 300;  // the clock twins may get up again and again for over three minutes
// Spells are checked once in 30 logic frames and so counted in seconds. A pause must be counted in
// pictures, because PrepareFrame does not run while it lasts.
constexpr int longestSpellSeconds = 40, longestPause = 1200;  // the pause in pictures
constexpr uint32_t heroCount = 7, moreDamage = 1500, seedsBetweenSeats = 9;

// Seats take the heroes in a circle: with first hero 6, seats 0, 1 and 2 get heroes 6, 7 and 1.
// Their profiles are drawn with seeds 9 apart, so friends don't own the same things.
void TakeSeat(const FlightPlan& plan, uint32_t seat) {
  uint32_t first = plan.hero ? plan.hero : HeroOfSeed(plan.seed);
  PrepareProfile(plan.profile, (first - 1 + seat) % heroCount + 1, plan.weapon, plan.seed + seat * seedsBetweenSeats);
}

// The saved run is put in place first and its world changed afterwards, since loading it would
// overwrite the choice. Levels count from 1 and the list of worlds from 0: a gate at level 3
// writes entry 2.
void StartAtGate(const Gate& gate, uint32_t world) {
  LocalData::SetUserData(gate.profile);
  LocalData::SetBattleData(gate.run);
  LocalData::battleData->set_world(world);
  LocalData::battleData->set_worlds(int(gate.run.level()) - 1, world);
  MapManager::levelTypes.Clear();
  MapManager::EnterRoguelike(false);
}

// A gate goes before all other wishes. The last world leads straight to its boss even without
// isBossOnly, with the level set to the number of rows in LevelCFG.
void StartAlone(const FlightPlan& plan) {
  if (plan.gate) return StartAtGate(*plan.gate, plan.world);
  TakeSeat(plan, 0);
  LocalData::NewBattleData(plan.world ? GameOldProto::Challenge : GameOldProto::Pass);
  if (plan.world) LocalData::battleData->set_world(plan.world);
  if (plan.world == lastWorld) LocalData::battleData->set_level(uint32_t(LevelCFG::items.size()));
  if (plan.world != lastWorld && !plan.isBossOnly) return MapManager::EnterRoguelike(true);
  ClientData::Init(true);
  MapManager::EnterRoguelikeBoss(MapManager::currWorld, MapManager::currLevel, MapManager::SubLevelCount());
}

void StartTogether(RealGame& game, const FlightPlan& plan) {
  GameOldProto::RoomInfo& room = Room::roomInfo.emplace();
  room.set_room_mode(plan.isArena ? RoomMode::Chicken : plan.isHunt ? RoomMode::BattleBoss : RoomMode::Story);
  room.set_random_seed(plan.seed);
  // Each seat overwrites the one local profile, which is then copied into the room. Going from the
  // last seat down to 0 leaves the first player's profile in place: with three players the order
  // is 2, 1, 0.
  for (int i = plan.players - 1; i >= 0; i--) {
    TakeSeat(plan, uint32_t(i));
    *room.add_player_infos() = ClientData::GetPlayerInfo();
    room.mutable_player_infos()->rbegin()->set_player_id(Room::uid + uint64_t(i));
  }
  if (plan.seat) {
    BecomeOtherPhone(game, uint32_t(plan.seat) + 1);
    game.EnterHome();
  }
  // Only now, because the ids in the room were counted from the uid of seat 0.
  Room::uid += uint64_t(plan.seat);
  Room::StartBattle();
  Room::roomInfo.reset();
}

// In the place of a relay.
void FileCommand(InputInfo command) {
  *GameData::frameInfos.GetOrAdd(GameLogic::gameLogicFrame).add_input_infos() = std::move(command);
}

std::string PlaceInRun() {
  Ptr<MapRoom> room = ClientData::actorData->mapRoom;
  return std::to_string(MapManager::currLevel) + "-" + std::to_string(MapManager::currSubLevel) +
         (room ? " " + room->mapResName : "");
}

// Heroes and foes, each with his cell of the room as it lies in this level.
std::string WhoIsWhere() {
  std::string lines;
  for (Ptr<MapRoom> room : MapManager::allRoomList) {
    if (!room->isEnter) lines += "\n  " + room->mapResName + " was not entered";
    for (auto& [camp, units] : room->allUnits)
      for (Ptr<ActorBase> unit : units) {
        const ActorData& record = *unit->actorData;
        Cell cell = Cell::Under(PlaceOf(*unit));
        if (record.isDead) continue;
        lines += StringUtil::replace(
            "\n  {0} with {1} HP in {2} (turned {3}) at {4},{5}{6}{7}",
            {record.cfgId, record.currHp, room->mapResName, int(room->mirrorType), cell.x - room->offsetX,
             cell.y - room->offsetY, cell.IsFirm() ? "" : ", off the ground", record.isImmune ? ", immune" : ""});
      }
  }
  return lines;
}

// A new room, or a foe who has less health than ever. Those who were summoned don't count: more of them may always
// come.
class Progress {
 public:
  // Call it regularly: time is only renewed by what is seen during a call. An entered room is
  // noted with 0 and a foe with his health, so Note can treat both alike.
  bool IsStuck() {
    for (Ptr<MapRoom> room : MapManager::allRoomList) {
      if (room->isEnter) Note(room.get(), 0);
      for (auto& [camp, units] : room->allUnits)
        for (Ptr<ActorBase> unit : units)
          if (unit->isAI && !unit->actorData->isCallActor) Note(unit.get(), unit->actorData->currHp);
    }
    return GameData::gameLogicRunTime > lastTime + deadEndSeconds;
  }

 private:
  // A new entry counts as progress only with the value 0, which is what a room brings. A foe first
  // seen with 500 HP renews nothing; falling to 480 does, while healing to 500 and falling to 480
  // again does not. Thus a foe who keeps healing can't put off the dead end for ever.
  void Note(const void* thing, uint32_t value) {
    auto [known, isNew] = least.try_emplace(thing, value);
    if (isNew ? value != 0 : value >= known->second) return;
    known->second = value;
    lastTime = GameData::gameLogicRunTime;
  }

  // The addresses are only compared, never followed, so an entry may outlive its room or foe.
  std::unordered_map<const void*, uint32_t> least;
  LFloat lastTime;
};

class Flight {
 public:
  Flight(RealGame& game, const FlightPlan& plan) : game(game), plan(plan) {
    GameLogic::StartBattle(plan.seed);
    for (const WorldVo& world : WorldCFG::items)
      if (plan.hasCorks && world.DropKey) LocalData::userData->add_worldkeys(world.DropKey);
    // A hunt needs a room even for one player, because its mode is set only there.
    if (plan.players == 1 && !plan.isHunt) StartAlone(plan);
    else StartTogether(game, plan);
    for (Ptr<ActorData> player : GameData::actorDatas) {
      // Four seeds are set aside for each plan: seed 2 gives its pilots 8 to 11, and seed 3 begins
      // at 12.
      pilots.emplace_back(player->uid, plan.seed * 4 + uint32_t(pilots.size()), FileCommand);
      if (plan.isMortal) pilots.back().revives = 0;
      pilots.back().isRestless = plan.isRestless;
      // The pilot is already in the list, so its size counts from 1. The seed moves the healers
      // around: of three players with one healer, seed 1 picks the second, as (2 + 1) % 3 is 0,
      // and seed 2 the first.
      pilots.back().onlyHeals = int((pilots.size() + plan.seed) % size_t(plan.players)) < plan.healers;
    }
    if (plan.isArena)
      for (Ptr<ActorData> player : GameData::actorDatas) {
        InputInfo seen;
        seen.set_player_id(player->uid);
        seen.set_type(InputCode::ReadyToNext);
        FileCommand(seen);
      }
    // Cleared after the start, so that the reported hash takes in only what is added during the
    // flight.
    game.hash = 0;
    report.hero = ClientData::actorData->cfgId;
    report.elements = ClientData::actorData->elements;
  }

  FlightReport Fly() {
    while (Goes()) {
      // Several pictures may show the same logic frame, and the pilots must not play it twice.
      if (!GameLogic::isPause && frame != GameLogic::gameLogicFrame) PrepareFrame();
      if (plan.beforePicture) plan.beforePicture();
      game.Picture();
      // When a picture takes the logic from frame 7 to 8, the list grows to 7 entries and the last
      // holds the state after frame 7. A picture without a logic step adds nothing. The frame
      // number must be at least 1 here.
      report.hashes.resize(size_t(GameLogic::gameLogicFrame - 1), SharedState());
      // An error that comes again and again is reported once, with the place where it was first
      // seen.
      for (const std::string& error : TakeLoggedErrors())
        if (errors.insert(error).second) report.faults.push_back(PlaceInRun() + ": " + error);
    }
    report.minutes = GameData::gameLogicRunTime.ToFloat() / 60;
    if (report.end == FlightReport::End::Defeat) NoteDefeat();
    if (GameData::isMultPlayer) NoteShares();
    report.hash = game.hash;
    report.memory = BattleMemory::UsedBytes();
    return report;
  }

 private:
  // Takes stock before the pilots add their commands, so that the notes describe the state they
  // decide upon.
  void PrepareFrame() {
    frame = GameLogic::gameLogicFrame;
    GameData::frameInfos.GetOrAdd(frame);
    if (!report.worlds.Contains(MapManager::currWorld)) report.worlds.Add(MapManager::currWorld);
    report.place = PlaceInRun();
    NoteStage();
    isAnyAlive = false;
    for (Ptr<ActorData> player : GameData::actorDatas) {
      // A death counts when the uid first enters the set, so 90 frames on the ground are one
      // death. Standing up takes it out again, and the next fall counts anew.
      if (!player->isDead) dead.erase(player->uid);
      else report.deaths += dead.insert(player->uid).second;
      isAnyAlive |= !player->isDead;
      NoteUse(*player);
      if (!plan.isMortal) Favour(*player, moreDamage);
    }
    for (Pilot& pilot : pilots) pilot.Play();
    if (frame % 30 != 0) return;
    isStuck = progress.IsStuck();
    for (Ptr<ActorData> player : GameData::actorDatas) WatchSpells(*player);
    // Counted in steps of 30, so the third check in a row with nobody alive, at 90, shows the
    // result of a lone mortal run.
    framesDown = isAnyAlive ? 0 : framesDown + 30;
    if (plan.isMortal && !GameData::isMultPlayer && framesDown > 60)
      BattleUtil::ShowResult(LevelResultEnum::Fail, MapManager::currLevel, MapManager::currSubLevel);
  }

  // Once a second. Friends or the next level would get the run going again and hide that something never let go of him.
  void WatchSpells(const ActorData& player) {
    bool isExcused = player.isDead || GameData::gotoNextLevelType != LevelType::None;
    for (auto [name, holds] : {std::pair("held", player.isForbid),
                               {"rooted", player.isStay},
                               {"frozen", player.isFrozen},
                               {"dizzy", player.isDizzy},
                               {"immune", player.isImmune}}) {
      // One second of freedom sets the count back to 0. The test is for equality, so a spell that
      // lasts 60 seconds is logged once, at 40. Fly then picks the logged error up as a fault.
      int& seconds = spellSeconds[{player.uid, name}];
      seconds = holds && !isExcused ? seconds + 1 : 0;
      if (seconds == longestSpellSeconds) LogError("hero " + std::to_string(player.cfgId) + " stays " + name);
    }
  }

  // Must run exactly once for each logic frame, since every call adds one frame's time and
  // compares with the values of the last call.
  void NoteStage() {
    const ActorData& hero = *ClientData::actorData;
    std::vector<Stage>& stages = report.stages;
    uint32_t level = MapManager::currLevel, subLevel = MapManager::currSubLevel;
    if (stages.empty() || stages.back().level != level || stages.back().subLevel != subLevel) {
      stages.push_back({MapManager::currWorld, level, subLevel});
      // Both are copied, because the run goes on changing its own. Taken on the first frame of a
      // level, before the pilots act in it.
      if (!plan.gate && !GameData::isMultPlayer && level > 1 && subLevel == 1 && MapManager::currWorld != lastWorld)
        report.gates.push_back({Profile(), *LocalData::battleData});
    }
    Stage& stage = stages.back();
    // The amounts are unsigned, so a fall would wrap round to a huge number without this test.
    auto rise = [](uint32_t from, uint32_t to) { return to > from ? to - from : 0; };
    // There are 30 logic frames in a second, so one frame is 1/1800 of a minute.
    stage.minutes += 1.f / (30 * 60);
    // Old and new change places here, so that a loss counts as a rise. From 300 to 240 HP of 400
    // adds 0.15, and healing adds nothing. On the first frame the old value is 0, which adds
    // nothing either.
    float hurt = float(rise(hero.currHp, std::exchange(hpBefore, hero.currHp))) / float(hero.maxHp);
    stage.hurt += hurt;
    if (Ptr<MapRoom> room = hero.mapRoom) {
      bool isContest = room->roomType >= RoomType::Normal && room->roomType <= RoomType::Puzzle;
      // Coming back to a room within the same stage goes on with its first visit, as the room's id
      // is already known.
      Visit& visit = stage.visits.try_emplace(room->roomId, Visit{room->mapResName, isContest}).first->second;
      visit.minutes += 1.f / (30 * 60);
      visit.hurt += hurt;
    }
    // Spending is not taken off: going from 50 to 80, then 20, then 30 adds 30 and 10.
    stage.gold += rise(std::exchange(goldBefore, hero.goldCoin), hero.goldCoin);
    stage.essence += rise(std::exchange(essenceBefore, hero.blueCoin), hero.blueCoin);
    stage.elementLevel = hero.ElementLevel;
    // Once a boss is found the search ends for this stage, so his death doesn't clear the note.
    if (stage.boss || MapManager::sceneType != SceneType::Boss || !hero.mapRoom) return;
    for (Ptr<ActorBase> unit : BattleUtil::GetAllUnits(hero.mapRoom))
      if (unit->actorData->actorType == ActorType::Boss) stage.boss = unit->actorData->cfgId;
  }

  void NoteUse(const ActorData& player) {
    if (frame % 30 == 0) {
      report.used.insert({player.weapon->weaponid(), player.dressId});
      for (uint32_t trinket : player.unlockAccessorys) report.used.insert(trinket);
    }
    // Looked at in every frame, unlike what he wears, because a cast may be over within a second.
    Ptr<SkillBase> cast = player.actorBase ? player.actorBase->skillBase : nullptr;
    if (!cast) return;
    for (Ptr<const SkillRecipeVo> recipe : player.equippedRecipes)
      if (recipe->SkillId == cast->skillData->Id) report.used.insert(recipe->Id);
  }

  // Needs at least one stage. In the arena the hero of rank 2 takes the place of the local one.
  // Who died by his own hand, or with no deadTarget, leaves the killer at 0.
  void NoteDefeat() {
    report.stages.back().isFatal = true;
    Ptr<ActorBase> hero = ClientData::actorData->actorBase;
    for (Ptr<ActorData> player : GameData::actorDatas)
      if (player->multChikenRank == 2) hero = player->actorBase;
    if (hero && hero->deadTarget && hero->deadTarget != hero) report.killer = hero->deadTarget->actorData->cfgId;
  }

  void NoteShares() {
    for (Ptr<ActorData> player : GameData::actorDatas) {
      // A living friend with 120 gold and 30 essence gives " 120+30", a fallen one " (120+30)".
      // The arena uses only the rank.
      const char* form = plan.isArena ? " {0}." : player->isDead ? " ({1}+{2})" : " {1}+{2}";
      report.shares += StringUtil::replace(form, {player->multChikenRank, player->goldCoin, player->blueCoin});
    }
  }

  // The order decides: a finished game comes before a passed gate, and both before a dead end.
  // While the end is still Stopped, afterPicture may break off the run, which leaves it at
  // Stopped.
  bool Goes() {
    using End = FlightReport::End;
    paused = GameLogic::isPause ? paused + 1 : 0;
    if (GameData::isGameOver) {
      // A level that is over is no victory if nobody was alive at the last PrepareFrame.
      report.end = MapManager::levelOver && isAnyAlive ? End::Victory : End::Defeat;
    } else if (plan.gate && MapManager::currLevel > plan.gate->run.level()) {
      report.end = End::Victory;
    } else if (isStuck || paused > longestPause) {
      report.end = End::DeadEnd;
      for (Pilot& pilot : pilots) report.place += ", " + (isStuck ? pilot.Doing() : "waiting for the next map");
      report.standings = WhoIsWhere();
    }
    return report.end == End::Stopped && (!plan.afterPicture || plan.afterPicture());
  }

  // Neither is copied, so both must outlive the flight.
  RealGame& game;
  const FlightPlan& plan;
  std::vector<Pilot> pilots;
  Progress progress;
  FlightReport report;
  std::set<std::string> errors;
  std::set<uint64_t> dead;
  std::map<std::pair<uint64_t, std::string>, int> spellSeconds;
  int frame = 0, paused = 0, framesDown = 0;
  uint32_t hpBefore = 0, goldBefore = 0, essenceBefore = 0;
  bool isStuck = false, isAnyAlive = true;
};
}  // namespace

FlightReport Fly(RealGame& game, const FlightPlan& plan) { return Flight(game, plan).Fly(); }

uint64_t SharedState() { return GameData::isGameOver ? 0 : GameLogic::stateHash; }

int FirstDifference(const FlightReport& one, const FlightReport& other) {
  if (one.hashes == other.hashes) return 0;
  // Entry 0 belongs to frame 1, hence the 1 added: 5, 8, 9 against 5, 7, 9 gives 2. If one list is
  // merely shorter, the first frame that it lacks is returned.
  return int(std::ranges::mismatch(one.hashes, other.hashes).in1 - one.hashes.begin()) + 1;
}

std::string Stage::Line() const {
  std::ostringstream line;
  line.precision(2);
  line << level << "-" << subLevel << " world " << world << " boss " << boss << std::fixed << " minutes " << minutes
       << " hurt " << hurt << " gold " << gold << " essence " << essence << " element level " << elementLevel;
  for (auto& [id, visit] : visits)
    line << "\n    " << visit.room << " minutes " << visit.minutes << " hurt " << visit.hurt;
  return line.str();
}

std::string FlightReport::Line() const {
  // In the order of FlightReport::End, whose value is the index.
  constexpr const char* ends[] = {"victory", "defeat", "DEAD END", "stopped"};
  std::ostringstream line;
  line.precision(2);
  line << "hero " << hero << ", elements ";
  for (uint32_t element : elements) line << element;
  line << ", worlds";
  for (uint32_t world : worlds) line << " " << world;
  line << ", " << ends[int(end)] << " at " << place;
  if (killer) line << " by " << killer;
  if (!shares.empty()) line << ", shares" << shares;
  // Hex stays switched on for later whole numbers, so these have to be written before the hash.
  // The memory is a double and not touched by it: 3145728 bytes give 3.00 MB.
  line << ", " << std::fixed << minutes << " min, " << deaths << " deaths, " << faults.size() << " faults, hash "
       << std::hex << hash << ", " << double(memory) / (1 << 20) << " MB";
  for (const std::string& fault : faults) line << "\n  fault at " << fault;
  return line.str() + standings;
}
