/*
 * Makes fighters and puts them into rooms. A record is filled first, then a body is made and bound
 * to it by Embody, and the view, Init and room entry follow. The delayed CreateActor leads to the
 * immediate one through ActionManager, and meanwhile keeps the room's comingMonsters in step.
 * CreateMonsterGroup pairs random entries with random cells and hands each pair to the delayed
 * form.
 */
#include "actors/body/actor_factory.h"

#include "actors/body/battle_codes.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "actors/body/view_factory.h"
#include "actors/hero/actor_player.h"
#include "core/math/lrandom.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/action_manager.h"
#include "core/simulation/game_data.h"
#include "core/simulation/measures.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "data/tables/world_tables.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"

namespace {

// How much stronger foes are than their rows say, here and now.
struct Boost {
  LFloat hp = 1, damage = 1;
  // Boosts multiply instead of adding up: a factor of 1.5 from the level and 1.2 from the world
  // make 1.8.
  void Add(uint32_t hpBoost, uint32_t damageBoost) {
    hp *= Milli(hpBoost);
    damage *= Milli(damageBoost);
  }
};

// Either row may be none, and its factors then stay at 1.
Boost CurrentBoost() {
  Boost boost;
  if (Ptr<const LevelVo> level = MapManager::currLevelVo) boost.Add(level->MonsterHpBoost, level->MonsterDmgBoost);
  if (Ptr<const WorldLevelVo> world = MapManager::currWorldLevelVo) boost.Add(world->HpBoost, world->DmgBoost);
  return boost;
}

// Must run after SetData, for it reads cfgVo and replaces the HP set there. Current and maximum
// get the same value, so a foe starts unhurt.
void Strengthen(ActorData& foe) {
  Boost boost = CurrentBoost();
  LFloat hp = foe.cfgVo->MaxHp * boost.hp;
  // The count is multiplied by the share and added to 1: two records at a share of 0.5 double the
  // health.
  if (GameData::isMultPlayer) hp *= 1 + GameData::actorDatas.Count() * Milli(ParameterUInt(Tuning::FoeHealthPerPlayer));
  foe.currHp = foe.maxHp = uint32_t(hp.ToLong());
  foe.damageAdd = boost.damage;
}

// Binds a body to its record and puts it on its place.
void Embody(Ptr<ActorBase> actor, Ptr<ActorData> record, LVector2 pos) {
  actor->SetData(record);
  actor->SetPosition(pos);
  actor->originPos = pos;
  record->actorBase = actor;
}
}  // namespace

// The record is bound, not refilled, so HP carry over. Room entry comes before Init here, but
// after it in CreateActor.
Ptr<ActorPlayer> ActorFactory::CreatePlayer(Ptr<ActorData> actorData, LVector2 pos, int32_t campType,
                                            Ptr<MapRoom> mapRoom, const std::function<void(Node*)>& actionCallback) {
  Ptr<ActorPlayer> player = Make<ActorPlayer>(mapRoom);
  actorData->campType = campType;
  Embody(player, actorData, pos);
  player->diePos = pos;  // he may fall or change before his first step
  BattleUtil::EnterRoom(player, mapRoom);
  player->Init();
  ViewFactory::CreateAcotr(player, pos.x.ToFloat(), pos.y.ToFloat(), actionCallback);
  return player;
}

Ptr<ActorBase> ActorFactory::CreateActor(uint32_t cfgId, LVector2 pos, int32_t campType, Ptr<MapRoom> mapRoom,
                                         Ptr<ActorBase> master, LFloat durationTime) {
  Ptr<ActorData> record = Make<ActorData>();
  record->SetData(cfgId, 1, 0);
  record->campType = campType;
  if (record->actorType != ActorType::Player) Strengthen(*record);
  Ptr<ActorBase> actor = GetActorBase(*record->cfgVo, mapRoom);
  // Set before Embody and Init, so the master is already known when they run.
  actor->master = master;
  Embody(actor, record, pos);
  if (master) {
    master->pets.Add(actor);
    record->isCallActor = true;
  }
  ViewFactory::CreateAcotr(actor, pos.x.ToFloat(), pos.y.ToFloat(), {});
  actor->Init();
  BattleUtil::EnterRoom(actor, mapRoom);
  if (durationTime != 0) actor->DelayDie(durationTime);
  return actor;
}

void ActorFactory::CreateActor(uint32_t cfgId, LVector2 pos, int32_t campType, Ptr<MapRoom> mapRoom,
                               Ptr<ActorBase> master, LFloat delayTime, bool showBirthEffect) {
  int foes = campType == CampType::Monster;
  mapRoom->comingMonsters += foes;
  // The number of fallen bosses is copied now and compared at the arrival. If a boss of this room
  // falls in between, the newcomer is dropped, whatever his camp.
  auto create = [=, fallenBosses = mapRoom->fallenBosses] {
    // Taken back on both paths, and before the event, so that its listeners find the lowered
    // count. For other camps foes is 0 and nothing changes.
    mapRoom->comingMonsters -= foes;
    if (fallenBosses == mapRoom->fallenBosses) CreateActor(cfgId, pos, campType, mapRoom, master);
    else EventSystem::DispatchEvent(EventType::KillRoomMonster);  // a gate may have waited for him alone
  };
  // With a delayTime of 2 and the mark wanted, the mark appears at 2 and the fighter at 3; without
  // it he comes at 2.
  ActionManager::Instance().DelayDo(delayTime, [=] {
    if (!showBirthEffect) return create();
    BattleFeedback::Effect(pos, "Env_MonsterPoint", 3);
    ActionManager::Instance().DelayDo(1, create);
  });
}

List<LVector2> ActorFactory::CreateMonsterGroup(uint32_t groupId, List<LVector2> monsterGridPos, Ptr<MapRoom> mapRoom,
                                                uint32_t worldBossId, LFloat delayTime, bool showBirthEffect) {
  if (groupId == 0) return monsterGridPos;
  const std::string& monsters = MonsterGroupCFG::items[groupId].Monsters;
  if (monsters.empty()) return monsterGridPos;
  List<std::string_view> entries(Split(monsters, ','));
  // The shorter list ends the loop: five entries on three cells give three foes and no cell back,
  // two entries on five cells give three cells back.
  while (!monsterGridPos.IsEmpty() && !entries.IsEmpty()) {
    size_t entry = size_t(LRandom::Range(0, entries.Count()));
    size_t cell = size_t(LRandom::Range(0, monsterGridPos.Count()));
    // The exchange clears worldBossId, so the boss comes once. He uses up the drawn entry, and the
    // number of foes stays the same.
    uint32_t drawn = ToUInt(entries[entry]), boss = std::exchange(worldBossId, 0);
    // Cells are counted from the room's corner, so its offset is added before the change to a map
    // position.
    LVector2 pos = MapManager::GetPos(monsterGridPos[cell] + LVector2(mapRoom->offsetX, mapRoom->offsetY));
    CreateActor(boss ? boss : drawn, pos, CampType::Monster, mapRoom, nullptr, delayTime, showBirthEffect);
    entries.RemoveAt(entry);
    monsterGridPos.RemoveAt(cell);
  }
  return monsterGridPos;
}
