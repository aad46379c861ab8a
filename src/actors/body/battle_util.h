// Rules of a battle that belong to no single actor: who is whose enemy, who stands where, how a run goes on and ends.
// Lists of actors are ordered by camp, then by when they entered the room. Rules rely on that order.
#pragma once
#include "core/math/lvector.h"
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"
#include "engine/geometry.h"
#include "map/level/level_state.h"
#include "proto/game.pb.h"

class ActorBase;
class ActorData;
class ActorPlayer;
class MapRoom;
class SkillData;
struct ActorVo;

enum class LevelResultEnum { Victory, Fail };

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

// What the move stick points at, turned to one of the directions in which heroes run. Only for the hand that steers.
Vec2 GetDirect(Vec2 direct);
// The same, or up to 60 degrees beside it where it only grazes a hole or catches on the corner of a wall. Who runs
// straight into a hole falls.
Vec2 PastEdges(const ActorBase& hero, Vec2 direct);

// Heroes in other bodies: a dead player who gives up goes on as a ghost in a borrowed one.
void ChangeActorToGhost(Ptr<ActorPlayer> player);
void ChangeActorToAvatar(Ptr<ActorPlayer> player, const ActorVo& actorVo);
void ChangeGhostToActor(Ptr<ActorPlayer> player);
void ChangeAvatarToActor(Ptr<ActorPlayer> player);

void UpgradeElementLevel(Ptr<ActorBase> actor, uint32_t element);
// Away at once, there 0.3 s later; the second one can't be hurt meanwhile.
void MoveTeleport(Ptr<ActorBase> actor, LVector2 startPos, LVector2 endPos, Ptr<MapRoom> room);
void MoveTeleport2(Ptr<ActorBase> actor, LVector2 startPos, LVector2 endPos, Ptr<MapRoom> room);

// How a run goes on from level to level.
void Reset(GameOldProto::GameMode gameMode);  // draws the worlds of a run that has just begun
List<uint32_t> GetRandWorlds();               // one for each level but the last: world 1, then others by chance
List<LevelType> GetLeveType(const List<LevelType>& levelTypes);
int GetBonusRate(const List<LevelType>& levelTypes);  // of 10,000
int GetEliteRate(const List<LevelType>& levelTypes);
void DoorEnterNext(Ptr<ActorBase> actor, LevelType levelType);
void CheckLevelResult(Ptr<ActorBase> actor);  // a boss has fallen

// The end of a battle, and what it brings home.
void CheckGameResult();  // of friends and rivals
// Counts once, and books the run.
void ShowResult(LevelResultEnum result, uint32_t level, uint32_t sublevel);
// Puts what was gathered into the profile and ends the run, but doesn't save. Returns the cutlery and parcels without a
// free place there.
List<uint32_t> BookRun(const GameOldProto::BattleData& run);
// Out of a shared battle before its end. What he has found is his, but in the arena nothing is.
void LeaveTogether();
void EndTogether(LevelResultEnum result, uint32_t level, uint32_t sublevel);
void CountSurviveTime();
void AddGoldCoin(Ptr<ActorBase> actor, uint32_t num);
void AddBlueCoin(Ptr<ActorBase> actor, uint32_t num);
uint32_t GetMonsterKillCount(const ActorData& actorData);
}  // namespace BattleUtil
