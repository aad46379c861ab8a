// No content uses this yet.
// Whom the second skill system hurts: actors and scene objects alike, over all that a room holds.
#pragma once
#include "core/math/lvector.h"
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"

class ActorBase;
class BaseObject;
class MapRoom;
class SkillData;

struct Damage {
  static Ptr<MapRoom> RoomOf(Ptr<BaseObject> object);
  static bool CanDamage(Ptr<BaseObject> caster, Ptr<BaseObject> target, int targetType);
  static List<Ptr<BaseObject>> DamageList(Ptr<BaseObject> caster, Ptr<SkillData> skill);  // the last of the room first
  static List<Ptr<BaseObject>> DamageList(Ptr<BaseObject> caster, Ptr<SkillData> skill, LVector2 pos, LFloat range);
  static void DamageRange(Ptr<BaseObject> caster, Ptr<SkillData> skill, LVector2 pos, LFloat range, LFloat addDamage,
                          Ptr<BaseObject> exActorBase);
  static void DamageRangeAttr(Ptr<BaseObject> caster, Ptr<SkillData> skill, LVector2 pos, LFloat range,
                              LFloat damageValue);
  static Ptr<ActorBase> FindEnemy(Ptr<BaseObject> caster, Ptr<SkillData> skill, LVector2 pos, LFloat range);
};
