#include "actors/body/battle_util.h"

#include "actors/body/actor_base.h"
#include "actors/body/battle_codes.h"
#include "core/math/lrandom.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/tables/cells.h"
#include "map/rooms/map_room.h"

namespace {
using Actors = List<Ptr<ActorBase>>;

template <class Visit>
void ForCamps(MapRoom& room, Visit visit) {
  List<int> camps;
  for (const auto& [camp, units] : room.allUnits) camps.Add(camp);
  camps.Sort(std::less<int>());
  for (int camp : camps) visit(camp, room.allUnits[camp]);
}

// In a doorway a fighter still belongs to the room that he leaves.
Ptr<MapRoom> RoomAround(const ActorBase& caster, LVector2 pos) {
  Ptr<MapRoom> his = caster.actorData->mapRoom;
  if (pos == caster.logicPosition || his->Covers(pos)) return his;
  Ptr<MapRoom> there = MapRoom::At(pos);
  return there ? there : his;
}

template <class Keep>
Actors Chosen(const Actors& actors, Keep keep) {
  Actors chosen;
  for (Ptr<ActorBase> actor : actors)
    if (keep(actor)) chosen.Add(actor);
  return chosen;
}
}  // namespace

void BattleUtil::EnterRoom(Ptr<ActorBase> actor, Ptr<MapRoom> room) {
  ActorData& record = *actor->actorData;
  if (record.mapRoom)
    if (Actors* left = record.mapRoom->allUnits.Find(record.campType)) left->Remove(actor);
  room->allUnits.GetOrAdd(record.campType).Add(actor);
  record.mapRoom = room;
  if (!actor->IsLocalPlayer()) return;
  EventSystem::DispatchEvent(EventType::ShowAltarTitle, room->roomType == RoomType::Altar);
  EventSystem::DispatchEvent(EventType::ShowBlackTitle, room->roomType == RoomType::Shop);
}

bool BattleUtil::IsFriend(Ptr<ActorBase> a, Ptr<ActorBase> b) {
  return a->actorData->campType == b->actorData->campType;
}

bool BattleUtil::CanDamage(Ptr<ActorBase> caster, Ptr<ActorBase> target, Ptr<SkillData> skill) {
  const ActorData& record = *target->actorData;
  bool isHelp = skill->DamageType == 4;  // what protects him from blows lets it in
  if (record.isDead || (record.isImmune && !isHelp && !target->ShrugsBlowsOff()) ||
      (record.cfgVo->Fly == 1 && skill->IsDamageFly == 0))
    return false;
  switch (skill->DamageType) {
    case 1:
      return true;
    case 2:
      return target != caster;
    case 3:
      return !IsFriend(caster, target);
    case 4:
      return IsFriend(caster, target);
    case 5:
      return IsFriend(caster, target) && target != caster;
    default:
      return false;
  }
}

bool BattleUtil::CanDamageByGravity(Ptr<ActorBase> actor) {
  ActorType type = actor->actorData->actorType;
  return type != ActorType::Boss && type != ActorType::Stand && type != ActorType::Boss2;
}

Actors BattleUtil::GetAllUnits(Ptr<MapRoom> room) {
  Actors all;
  ForCamps(*room, [&](int, const Actors& units) { all.AddRange(units); });
  return all;
}

Actors BattleUtil::GetEnemys(Ptr<ActorBase> actor) { return GetEnemys(actor, actor->logicPosition); }

Actors BattleUtil::GetEnemys(Ptr<ActorBase> actor, LVector2 pos) {
  bool isConfused = actor->HasBuffType(BuffType::Chaos);
  Actors enemys;
  ForCamps(*RoomAround(*actor, pos), [&](int camp, const Actors& units) {
    if (isConfused || camp != actor->actorData->campType) enemys.AddRange(units);
  });
  return enemys;
}

Actors BattleUtil::GetFriends(Ptr<ActorBase> actor) {
  return actor->actorData->mapRoom->allUnits.Get(actor->actorData->campType);
}

Actors BattleUtil::FindFriends(Ptr<ActorBase> caster, LFloat range) {
  return Chosen(GetFriends(caster), [&](Ptr<ActorBase> actor) {
    return !actor->actorData->isDead && LVector2::Distance(actor->logicPosition, caster->logicPosition) < range;
  });
}

Ptr<ActorBase> BattleUtil::FindEnemy(Ptr<ActorBase> caster, LVector2 pos, LFloat range, Ptr<ActorBase> exActor) {
  constexpr LFloat farthest = 100;
  Ptr<ActorBase> nearest;
  LFloat best = farthest;
  for (Ptr<ActorBase> enemy : GetEnemys(caster, pos)) {
    if (enemy->actorData->isDead || enemy->actorData->isImmune || (exActor && enemy == exActor)) continue;
    LFloat distance = LVector2::Distance(enemy->logicPosition, pos);
    if (distance >= range || distance >= best) continue;
    best = distance;
    nearest = enemy;
  }
  return nearest;
}

Actors BattleUtil::DamageList(Ptr<ActorBase> caster, Ptr<SkillData> skill) {
  return Chosen(GetAllUnits(caster->actorData->mapRoom),
                [&](Ptr<ActorBase> actor) { return CanDamage(caster, actor, skill); });
}

Actors BattleUtil::DamageList(Ptr<ActorBase> caster, Ptr<SkillData> skill, LVector2 pos, LFloat range) {
  Actors victims;
  if (range <= 0) return victims;
  int64_t beyond = (range._val + 1) * (range._val + 1);  // what Distance rounds down to more than the range
  ForCamps(*RoomAround(*caster, pos), [&](int, const Actors& units) {
    for (Ptr<ActorBase> actor : units)
      if ((actor->logicPosition - pos).RawSqrMagnitude() < beyond && CanDamage(caster, actor, skill))
        victims.Add(actor);
  });
  return victims;
}

int BattleUtil::GetDamage(const std::string& baseDamage, LFloat addPower) {
  int sum = 0;
  for (std::string_view entry : Split(baseDamage, '|')) {
    auto parts = Split(entry, '_');
    if (parts.size() < 3) throw RuleFault("no element, minimum and maximum in \"" + std::string(entry) + "\"");
    sum += (LRandom::Range(ToInt(parts[1]), ToInt(parts[2])) * (1 + addPower)).ToInt();
  }
  return sum;
}

Ptr<MapRoom> BattleUtil::GetRoom(const List<Ptr<MapRoom>>& rooms, int roomType) {
  for (Ptr<MapRoom> room : rooms)
    if (int(room->roomType) == roomType) return room;
  return nullptr;
}

List<int> BattleUtil::RandomNoRepeated(int inputCount, int outCount) {
  List<int> left, drawn;
  for (int i = 0; i < inputCount; i++) left.Add(i);
  for (int last = inputCount - 1; drawn.Count() < outCount; last--) {
    size_t at = size_t(LRandom::Range(0, last + 1));
    drawn.Add(left[at]);
    left[at] = left[size_t(last)];
  }
  return drawn;
}

void BattleUtil::KillRoomMonster(Ptr<MapRoom> room) {
  Actors monsters = room->allUnits.Get(CampType::Monster);
  for (int i = monsters.Count() - 1; i >= 0; i--) monsters[size_t(i)]->Kill();
}
