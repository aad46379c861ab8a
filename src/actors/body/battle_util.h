// Rules of a battle that belong to no single actor: who is whose enemy, who stands where, how a run goes on.
// Lists of actors are ordered by camp, then by when they entered the room. Rules rely on that order.
#pragma once
#include "core/math/lvector.h"
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"
#include "map/level/level_state.h"
#include "proto/game.pb.h"

class ActorBase;
class ActorData;
class ActorPlayer;
class MapRoom;
class SkillData;
struct ActorVo;

enum class LevelResultEnum { Victory, Fail };

struct BattleUtil {
  static void EnterRoom(Ptr<ActorBase> actor, Ptr<MapRoom> room);

  static bool IsFriend(Ptr<ActorBase> a, Ptr<ActorBase> b);
  // Whether a skill may hurt him: he is alive, not immune, within its reach, and of the right side.
  static bool CanDamage(Ptr<ActorBase> caster, Ptr<ActorBase> target, Ptr<SkillData> skill);
  static bool CanDamageByGravity(Ptr<ActorBase> actor);  // bosses and fixtures stay where they are

  static List<Ptr<ActorBase>> GetAllUnits(Ptr<MapRoom> room);
  static List<Ptr<ActorBase>> GetEnemys(Ptr<ActorBase> actor);   // everybody, to a confused one
  static List<Ptr<ActorBase>> GetFriends(Ptr<ActorBase> actor);  // himself and the dead too
  // What lies or strikes somewhere acts on the room there, wherever its caster has gone since.
  static List<Ptr<ActorBase>> GetEnemys(Ptr<ActorBase> actor, LVector2 pos);
  static List<Ptr<ActorBase>> FindFriends(Ptr<ActorBase> caster, LFloat range);
  // The nearest one, closer than range and 100 units.
  static Ptr<ActorBase> FindEnemy(Ptr<ActorBase> caster, LVector2 pos, LFloat range, Ptr<ActorBase> exActor = nullptr);
  static List<Ptr<ActorBase>> DamageList(Ptr<ActorBase> caster, Ptr<SkillData> skill);
  static List<Ptr<ActorBase>> DamageList(Ptr<ActorBase> caster, Ptr<SkillData> skill, LVector2 pos, LFloat range);

  // Draws from "element_minimum_maximum|…".
  static int GetDamage(const std::string& baseDamage, LFloat addPower);
  static Ptr<MapRoom> GetRoom(const List<Ptr<MapRoom>>& rooms, int roomType);
  static List<int> RandomNoRepeated(int inputCount, int outCount);
  static void KillRoomMonster(Ptr<MapRoom> room);

  // A run: its worlds, what kinds of levels the exits of the next one lead to, and the way on.
  static void Reset(GameOldProto::GameMode gameMode);
  static List<uint32_t> GetRandWorlds();  // one for each level but the last: world 1, then others by chance
  static List<LevelType> GetLeveType(const List<LevelType>& levelTypes);
  static int GetBonusRate(const List<LevelType>& levelTypes);  // of 10,000
  static int GetEliteRate(const List<LevelType>& levelTypes);
  static void DoorEnterNext(Ptr<ActorBase> actor, LevelType levelType);
  static void CheckLevelResult(Ptr<ActorBase> actor);  // a boss has fallen

  // The end of a battle. ShowResult counts once, and books the run.
  static void CheckGameResult();  // of friends and rivals
  static void ShowResult(LevelResultEnum result, uint32_t level, uint32_t sublevel);
  // Puts what was gathered into the profile and ends the run. Returns the cutlery and parcels without a free place
  // there.
  static List<uint32_t> BookRun(const GameOldProto::BattleData& run);
  // Out of a shared battle before its end. What he has found is his, but in the arena nothing is.
  static void LeaveTogether();
  static void EndTogether(LevelResultEnum result, uint32_t level, uint32_t sublevel);
  static void CountSurviveTime();

  static void AddGoldCoin(Ptr<ActorBase> actor, uint32_t num);
  static void AddBlueCoin(Ptr<ActorBase> actor, uint32_t num);
  static uint32_t GetMonsterKillCount(const ActorData& actorData);

  // A dead player who gives up goes on as a ghost in a borrowed body.
  static void ChangeActorToGhost(Ptr<ActorPlayer> player);
  static void ChangeActorToAvatar(Ptr<ActorPlayer> player, const ActorVo& actorVo);
  static void ChangeGhostToActor(Ptr<ActorPlayer> player);
  static void ChangeAvatarToActor(Ptr<ActorPlayer> player);

  static void UpgradeElementLevel(Ptr<ActorBase> actor, uint32_t element);
  // Away at once, there 0.3 s later; the second one can't be hurt meanwhile.
  static void MoveTeleport(Ptr<ActorBase> actor, LVector2 startPos, LVector2 endPos, Ptr<MapRoom> room, bool isShow);
  static void MoveTeleport2(Ptr<ActorBase> actor, LVector2 startPos, LVector2 endPos, Ptr<MapRoom> room, bool isShow);

  // What the move stick points at, turned to one of the directions in which heroes run. Only for the hand that steers.
  static Vec2 GetDirect(Vec2 direct);
};
