// No content uses this yet.
#include "skills/second/damage.h"

#include "actors/body/actor_base.h"
#include "core/simulation/game_data.h"
#include "scene/states/scene_base.h"

namespace {
// Objects are walked in the order in which they were made: a room's own list would have the clock update them twice.
bool IsStruck(Ptr<BaseObject> caster, Ptr<BaseObject> object, Ptr<SkillData> skill) {
  return Damage::RoomOf(object) == Damage::RoomOf(caster) && Damage::CanDamage(caster, object, skill->TargetType);
}

// Calls strike with each struck object and its offset from pos. The bound is strict: an object
// exactly at range is left out, whereas the DamageList with a range keeps it.
template <class Strike>
void ForStruck(Ptr<BaseObject> caster, Ptr<SkillData> skill, LVector2 pos, LFloat range, Strike strike) {
  for (Ptr<BaseObject> object : GameData::baseObjects) {
    LVector2 offset = object->logicPosition - pos;
    if (IsStruck(caster, object, skill) && offset.Magnitude() < range) strike(object, offset);
  }
}

// Who may be meant: 1 foes, 2 friends, 3 other friends, 4 all, 5 all others.
bool IsMeant(Ptr<ActorBase> caster, Ptr<ActorBase> target, int targetType) {
  bool isSelf = caster == target, isFriend = caster->actorData->campType == target->actorData->campType;
  switch (targetType) {
    case 1:
      // A fighter in chaos takes his own camp for foes as well, though never himself.
      return caster->actorData->second.IsChaos ? !isSelf : !isFriend;
    case 2:
      return isFriend;
    case 3:
      return isFriend && !isSelf;
    case 4:
      return true;
    case 5:
      return !isSelf;
    default:
      return false;
  }
}
}  // namespace

// A fighter's room is the one in his actorData; his own mapRoom field is not asked.
Ptr<MapRoom> Damage::RoomOf(Ptr<BaseObject> object) {
  Ptr<ActorBase> actor = As<ActorBase>(object);
  return actor ? actor->actorData->mapRoom : object->mapRoom;
}

bool Damage::CanDamage(Ptr<BaseObject> caster, Ptr<BaseObject> target, int targetType) {
  // Needed up front, because the pairs below only rule out single types: a 0 would otherwise let a
  // scene object hurt any fighter.
  if (targetType < 1 || targetType > 5) return false;
  // A cast to the wrong kind gives null, so these four pointers tell which pair of kinds has met.
  Ptr<ActorBase> fighter = As<ActorBase>(caster), struck = As<ActorBase>(target);
  Ptr<SceneBase> thing = As<SceneBase>(caster), item = As<SceneBase>(target);
  if (struck && struck->actorData->isDead) return false;
  bool meansFriends = targetType == 2 || targetType == 3;
  if (fighter && struck) return IsMeant(fighter, struck, targetType);
  if (fighter && item) return item->canAttack && !meansFriends;
  // Scene objects are not compared by camp: types 1, 4 and 5 reach every living fighter.
  if (thing && struck) return !meansFriends;
  // Between scene objects type 1 hurts none, 2 and 4 include the caster itself, and 3 and 5 leave
  // it out.
  if (thing && item)
    return item->canAttack && targetType != 1 && ((targetType != 3 && targetType != 5) || item != thing);
  return false;
}

List<Ptr<BaseObject>> Damage::DamageList(Ptr<BaseObject> caster, Ptr<SkillData> skill) {
  List<Ptr<BaseObject>> struck;
  const List<Ptr<BaseObject>>& objects = GameData::baseObjects;
  // The index is signed so that the loop can end below zero; an empty list starts at -1 and is
  // skipped.
  for (int i = objects.Count() - 1; i >= 0; i--)
    if (IsStruck(caster, objects[size_t(i)], skill)) struck.Add(objects[size_t(i)]);
  return struck;
}

List<Ptr<BaseObject>> Damage::DamageList(Ptr<BaseObject> caster, Ptr<SkillData> skill, LVector2 pos, LFloat range) {
  List<Ptr<BaseObject>> struck = DamageList(caster, skill);
  struck.RemoveAll([&](Ptr<BaseObject> object) { return LVector2::Distance(object->logicPosition, pos) > range; });
  return struck;
}

void Damage::DamageRange(Ptr<BaseObject> caster, Ptr<SkillData> skill, LVector2 pos, LFloat range, LFloat addDamage,
                         Ptr<BaseObject> exActorBase) {
  ForStruck(caster, skill, pos, range, [&](Ptr<BaseObject> object, LVector2 offset) {
    // A null exActorBase spares nobody.
    if (!exActorBase || object != exActorBase) object->ReduceHpBySkill(caster, skill, offset, addDamage);
  });
}

void Damage::DamageRangeAttr(Ptr<BaseObject> caster, Ptr<SkillData> skill, LVector2 pos, LFloat range,
                             LFloat damageValue) {
  DamageRange(caster, skill, pos, range, damageValue, nullptr);
}

// Gives the nearest fighter whom the skill's TargetType allows, so with type 2 it finds friends. A
// blind caster, or one that is no fighter, finds none.
Ptr<ActorBase> Damage::FindEnemy(Ptr<BaseObject> caster, Ptr<SkillData> skill, LVector2 pos, LFloat range) {
  Ptr<ActorBase> seeker = As<ActorBase>(caster), nearest;
  if (!seeker || seeker->actorData->second.IsBlind) return nullptr;
  ForStruck(caster, skill, pos, range, [&](Ptr<BaseObject> object, LVector2 offset) {
    Ptr<ActorBase> found = As<ActorBase>(object);
    // ForStruck works with its own copy of range, so the narrowed one must be tested here. From a
    // range of 5, finds at 4, 3 and 4.5 leave the one at 3. At equal distance the earlier one
    // stays.
    if (!found || offset.Magnitude() >= range) return;
    range = offset.Magnitude();
    nearest = found;
  });
  return nearest;
}
