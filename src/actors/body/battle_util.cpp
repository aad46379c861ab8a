/*
 * Decides who meets, notices or may strike whom within a room and through its doorways, keeps the
 * rooms' lists of units, and draws random numbers for damage. The queries share one path:
 * ThroughDoors gathers those from neighbouring rooms whom a doorway test lets in, ForUnits merges
 * them camp by camp with the room's own units, and the public functions filter what they are
 * handed. All of it needs the allUnits of a room to agree with the mapRoom of its actors, which
 * EnterRoom brings about.
 */
#include "actors/body/battle_util.h"

#include "actors/body/actor_base.h"
#include "actors/body/battle_codes.h"
#include "actors/hero/actor_player.h"
#include "core/math/lrandom.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/tables/cells.h"
#include "map/doors/map_room_door.h"
#include "map/rooms/map_room.h"

namespace {
using Actors = List<Ptr<ActorBase>>;

// Through a doorway, one notices from a place whoever shares its sill, and reaches whoever stands in line with it.
auto Noticed(LVector2 pos) {
  return [pos](const MapRoomDoor& door, const ActorBase& other) { return door.SharesSill(pos, other.logicPosition); };
}
auto Reached(LVector2 pos) {
  return [pos](const MapRoomDoor& door, const ActorBase& other) { return door.Joins(pos, other.logicPosition); };
}

// Looks only one door far. The dead and the hidden are let through unless counts refuses them, so
// whoever uses the result has to sort them out.
template <class Counts>
Actors ThroughDoors(const MapRoom& room, Counts counts) {
  Actors met;
  for (Ptr<MapRoomDoor> door : room.mapRoomDoor)
    for (const auto& [camp, units] : door->room2->allUnits)
      for (const Ptr<ActorBase>& actor : units.Entries())
        if (counts(*door, *actor)) met.Add(actor);
  return met;
}

// The camps of both groups are merged and sorted before anybody is visited, so the order of camps
// doesn't depend on who stands beyond a door. With camps 1 and 3 in the room and a visitor of camp
// 2, the visits go 1, 2, 3. Within a camp the room's own units come before the visitors.
template <class Visit>
void ForUnits(const MapRoom& room, const Actors& visitors, Visit visit) {
  List<int> camps;
  for (const auto& [camp, units] : room.allUnits) camps.Add(camp);
  for (Ptr<ActorBase> visitor : visitors)
    if (int camp = visitor->actorData->campType; !camps.Contains(camp)) camps.Add(camp);
  camps.Sort(std::less<int>());
  for (int camp : camps) {
    // A camp that came only with the visitors may have no list in this room.
    if (const Actors* units = room.allUnits.Find(camp))
      for (Ptr<ActorBase> actor : *units) visit(actor);
    for (Ptr<ActorBase> visitor : visitors)
      if (visitor->actorData->campType == camp) visit(visitor);
  }
}

template <class Counts, class Visit>
void ForMet(const MapRoom& room, Counts counts, Visit visit) {
  ForUnits(room, ThroughDoors(room, counts), visit);
}

// On a sill a fighter still belongs to the room that he leaves.
Ptr<MapRoom> RoomAround(const ActorBase& caster, LVector2 pos) {
  // His own room wins wherever it covers pos. A place that belongs to no room falls back on his
  // own too, so callers can use the result unchecked as long as he has entered a room.
  Ptr<MapRoom> his = caster.actorData->mapRoom;
  if (pos == caster.logicPosition || his->Covers(pos)) return his;
  Ptr<MapRoom> there = MapRoom::At(pos);
  return there ? there : his;
}

// A confused actor gets himself as well, since he stands in his room's list, and the dead are in
// it for everybody. Callers leave out whom they don't want, as FindEnemy does.
template <class Counts>
Actors EnemysOf(Ptr<ActorBase> actor, LVector2 pos, Counts counts) {
  bool isConfused = actor->HasBuffType(BuffType::Chaos);
  Actors enemys;
  ForMet(*RoomAround(*actor, pos), counts, [&](Ptr<ActorBase> other) {
    if (isConfused || !BattleUtil::IsFriend(other, actor)) enemys.Add(other);
  });
  return enemys;
}

// Confusion turns foes against each other, never heroes.
bool StrikesHisOwn(const ActorBase& caster) {
  return caster.actorData->isChaos && caster.actorData->campType == CampType::Monster;
}
}  // namespace

void BattleUtil::EnterRoom(Ptr<ActorBase> actor, Ptr<MapRoom> room) {
  ActorData& record = *actor->actorData;
  // This has to come before record.mapRoom changes, because a player's step is recognized by
  // comparing the old room with the new one.
  if (!As<ActorPlayer>(actor)) MapRoom::ShowUnit(*actor, room->isLit);
  else if (record.mapRoom != room && !room->isLit) room->Enter(actor->logicPosition);  // called, or by a leap
  // Leaving comes before joining, so entering the same room again moves him to the end of his list
  // instead of listing him twice. He is looked for under his present campType, which must
  // therefore still be the one he was added under.
  if (record.mapRoom)
    if (Actors* left = record.mapRoom->allUnits.Find(record.campType)) left->Remove(actor);
  room->allUnits.GetOrAdd(record.campType).Add(actor);
  record.mapRoom = room;
  if (!actor->IsLocalPlayer()) return;
  // Both events go out on each entry and carry true or false, so walking from an altar into
  // another kind of room also reports that the altar is left.
  EventSystem::DispatchEvent(EventType::ShowAltarTitle, room->roomType == RoomType::Altar);
  EventSystem::DispatchEvent(EventType::ShowBlackTitle, room->roomType == RoomType::Shop);
}

bool BattleUtil::IsFriend(Ptr<ActorBase> a, Ptr<ActorBase> b) {
  return a->actorData->campType == b->actorData->campType;
}

bool BattleUtil::CanDamage(Ptr<ActorBase> caster, Ptr<ActorBase> target, Ptr<SkillData> skill) {
  const ActorData& record = *target->actorData;
  bool isHelp = skill->DamageType == DamageType::Friends;  // what protects him from blows lets it in
  // Immunity doesn't count against a target that ShrugsBlowsOff: he is still hit as far as this
  // rule goes. A flyer is out of reach for a skill whose IsDamageFly is 0.
  if (record.isDead || (record.isImmune && !isHelp && !target->ShrugsBlowsOff()) ||
      (record.cfgVo->Fly == 1 && skill->IsDamageFly == 0) || !target->TakesAmiss(caster, *skill))
    return false;
  // Foes takes in the caster's own camp, though not himself, when StrikesHisOwn holds. A value
  // without a case strikes nobody.
  switch (skill->DamageType) {
    case DamageType::All:
      return true;
    case DamageType::AllButCaster:
      return target != caster;
    case DamageType::Foes:
      return !IsFriend(caster, target) || (StrikesHisOwn(*caster) && target != caster);
    case DamageType::Friends:
      return IsFriend(caster, target);
    case DamageType::FriendsButCaster:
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
  ForUnits(*room, {}, [&](Ptr<ActorBase> actor) { all.Add(actor); });
  return all;
}

Actors BattleUtil::GetAllUnits(Ptr<MapRoom> room, LVector2 pos) {
  Actors all;
  ForMet(*room, Reached(pos), [&](Ptr<ActorBase> actor) { all.Add(actor); });
  return all;
}

bool BattleUtil::DoMeet(const ActorBase& a, const ActorBase& b) {
  Ptr<MapRoom> room = a.actorData->mapRoom, other = b.actorData->mapRoom;
  // Inside one room distance doesn't matter. Otherwise only the doors of a's room are tried, and
  // one of them must lead to b's room and join both places.
  return room == other || std::ranges::any_of(room->mapRoomDoor.Entries(), [&](Ptr<MapRoomDoor> door) {
           return door->room2 == other && door->Joins(a.logicPosition, b.logicPosition);
         });
}

Actors BattleUtil::GetEnemys(Ptr<ActorBase> actor) {
  // From where he stands he notices across a sill. The overload with a place asks who stands in
  // line instead, even if that place is his own.
  return EnemysOf(actor, actor->logicPosition, Noticed(actor->logicPosition));
}

Actors BattleUtil::GetEnemys(Ptr<ActorBase> actor, LVector2 pos) { return EnemysOf(actor, pos, Reached(pos)); }

Actors BattleUtil::GetFriends(Ptr<ActorBase> actor) {
  return actor->actorData->mapRoom->allUnits.Get(actor->actorData->campType);
}

Actors BattleUtil::FindFriends(Ptr<ActorBase> caster, LFloat range) {
  Actors friends = GetFriends(caster);
  friends.RemoveAll([&](Ptr<ActorBase> actor) {
    // The limit itself is outside: a friend exactly at range is dropped, and a range of 0 drops
    // even the caster, who is at distance 0.
    return actor->actorData->isDead || LVector2::Distance(actor->logicPosition, caster->logicPosition) >= range;
  });
  return friends;
}

Ptr<ActorBase> BattleUtil::FindEnemy(Ptr<ActorBase> caster, LVector2 pos, LFloat range, Ptr<ActorBase> exActor) {
  constexpr LFloat farthest = 100;
  // Into the next room a foe aims only at whom he hunts, and a hero at whom he sees.
  auto isAimedAt = [&](const MapRoomDoor& door, const ActorBase& other) {
    bool isTarget = caster->isAI ? caster->targetObject.get() == &other : !other.actorData->isHidden;
    // Whoever isn't aimed at still gets in if he shares the sill with pos.
    return isTarget ? Reached(pos)(door, other) : Noticed(pos)(door, other);
  };
  Ptr<ActorBase> nearest;
  LFloat best = farthest;
  for (Ptr<ActorBase> enemy : EnemysOf(caster, pos, isAimedAt)) {
    if (enemy->actorData->isDead || enemy->actorData->isImmune || enemy->IsAtPeace() || enemy == exActor ||
        enemy == caster)
      continue;
    LFloat distance = LVector2::Distance(enemy->logicPosition, pos);
    // Only a strictly nearer one replaces the choice, so of two at equal distance the earlier in
    // the list stays. As best starts at 100, a range of 150 doesn't find a foe at 120.
    if (distance >= range || distance >= best) continue;
    best = distance;
    nearest = enemy;
  }
  return nearest;
}

Actors BattleUtil::DamageList(Ptr<ActorBase> caster, Ptr<SkillData> skill) {
  Actors victims;
  ForMet(*caster->actorData->mapRoom, Noticed(caster->logicPosition), [&](Ptr<ActorBase> actor) {
    if (CanDamage(caster, actor, skill)) victims.Add(actor);
  });
  return victims;
}

Actors BattleUtil::DamageList(Ptr<ActorBase> caster, Ptr<SkillData> skill, LVector2 pos, LFloat range) {
  Actors victims;
  // Without this a range of 0 would still strike whoever stands exactly at pos, since (0 + 1)
  // squared is more than 0.
  if (range <= 0) return victims;
  // Compares squares of raw values, so no root is needed. With a raw range of 10 the limit is 11 *
  // 11 = 121: a squared distance of 120, whose root 10.95 rounds down to 10, is struck, and 121 is
  // not. Unlike in FindFriends, the range itself is inside.
  int64_t beyond = (range._val + 1) * (range._val + 1);  // what Distance rounds down to more than the range
  ForMet(*RoomAround(*caster, pos), Reached(pos), [&](Ptr<ActorBase> actor) {
    if ((actor->logicPosition - pos).RawSqrMagnitude() < beyond && CanDamage(caster, actor, skill)) victims.Add(actor);
  });
  return victims;
}

int BattleUtil::GetDamage(const std::string& baseDamage, LFloat addPower) {
  int sum = 0;
  for (std::string_view entry : Split(baseDamage, '|')) {
    auto parts = Split(entry, '_');
    if (parts.size() < 3) throw RuleFault("no element, minimum and maximum in \"" + std::string(entry) + "\"");
    // Each entry is drawn, raised and made whole by itself before it is added: draws of 10 and 6
    // with an addPower of 0.5 give 15 + 9 = 24. The element in parts[0] plays no role in the sum.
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
  // The last open number fills the gap of the drawn one, and the open part shrinks by one. From 0
  // 1 2 3, drawing at 1 yields 1 and leaves 0 3 2 for the next round. outCount must not exceed
  // inputCount, or the open part runs empty before enough are drawn.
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
