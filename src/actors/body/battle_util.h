// Rules of a battle that belong to no single actor: who is whose enemy, and who stands where. Lists of actors are
// ordered by camp, then by when they entered the room. Rules rely on that order. More of BattleUtil stands in
// actors/hero/ghost_forms.h, actors/hero/stick_direction.h, actors/run/run_flow.h and actors/run/battle_result.h.
#pragma once
#include "core/math/lvector.h"
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"

class ActorBase;
class MapRoom;
class SkillData;

namespace BattleUtil {
void EnterRoom(Ptr<ActorBase> actor, Ptr<MapRoom> room);

bool IsFriend(Ptr<ActorBase> a, Ptr<ActorBase> b);
// Whether a skill may hurt him: he is alive, not immune, within its reach, and of the right side.
bool CanDamage(Ptr<ActorBase> caster, Ptr<ActorBase> target, Ptr<SkillData> skill);
bool CanDamageByGravity(Ptr<ActorBase> actor);  // bosses and fixtures stay where they are

// Who shares a room, or meets through a doorway, can strike each other.
bool DoMeet(const ActorBase& a, const ActorBase& b);

List<Ptr<ActorBase>> GetAllUnits(Ptr<MapRoom> room);
List<Ptr<ActorBase>> GetAllUnits(Ptr<MapRoom> room, LVector2 pos);  // whom one meets at a place in it
List<Ptr<ActorBase>> GetEnemys(Ptr<ActorBase> actor);               // everybody, to a confused one
List<Ptr<ActorBase>> GetFriends(Ptr<ActorBase> actor);              // himself and the dead too
// What lies or strikes somewhere acts on the room there, wherever its caster has gone since.
List<Ptr<ActorBase>> GetEnemys(Ptr<ActorBase> actor, LVector2 pos);
List<Ptr<ActorBase>> FindFriends(Ptr<ActorBase> caster, LFloat range);
// The nearest one, closer than range and 100 units.
Ptr<ActorBase> FindEnemy(Ptr<ActorBase> caster, LVector2 pos, LFloat range, Ptr<ActorBase> exActor = nullptr);
List<Ptr<ActorBase>> DamageList(Ptr<ActorBase> caster, Ptr<SkillData> skill);
List<Ptr<ActorBase>> DamageList(Ptr<ActorBase> caster, Ptr<SkillData> skill, LVector2 pos, LFloat range);

// Draws from "element_minimum_maximum|…".
int GetDamage(const std::string& baseDamage, LFloat addPower);
Ptr<MapRoom> GetRoom(const List<Ptr<MapRoom>>& rooms, int roomType);
List<int> RandomNoRepeated(int inputCount, int outCount);
void KillRoomMonster(Ptr<MapRoom> room);
}  // namespace BattleUtil
