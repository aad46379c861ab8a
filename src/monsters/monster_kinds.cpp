/*
 * Turns the MonsterType of a row into an actor of the matching class, and tells what that class
 * needs from the row. One constant map pairs each number with a maker function and its needs, and
 * the factory and both queries read it, so a new kind takes a single entry. A number without an
 * entry falls back to MonsterCommon without needs, and HasMonsterKind alone lets a caller notice
 * that.
 */
#include "monsters/monster_kinds.h"

#include "actors/body/actor_factory.h"
#include "bosses/fire_slime_boss.h"
#include "bosses/ice_queen_boss.h"
#include "bosses/world1_boss.h"
#include "bosses/world2_boss.h"
#include "bosses/world3_boss.h"
#include "bosses/world4_boss.h"
#include "bosses/world5_boss.h"
#include "bosses/world6_boss.h"
#include "bosses/world7_boss.h"
#include "bosses/world8_boss.h"
#include "bosses/world9_boss.h"
#include "monsters/kinds/changelings.h"
#include "monsters/kinds/chickens.h"
#include "monsters/kinds/elites.h"
#include "monsters/kinds/hunters.h"
#include "monsters/kinds/mage.h"
#include "monsters/kinds/merchant.h"
#include "monsters/kinds/miners.h"
#include "monsters/kinds/sprites.h"

namespace {
// Gives every class a maker of the same signature, so that one pointer type fits them all. Kind
// has to derive from ActorBase and be built from a room alone.
template <class Kind>
Ptr<ActorBase> makeKind(Ptr<MapRoom> mapRoom) {
  return Make<Kind>(mapRoom);
}

// The defaults make an empty entry a MonsterCommon without needs, as for types 0 and 1. Several
// numbers may share a class, as 10 and 28 do, so the class doesn't lead back to the number. A
// number entered twice would compile, but the map would keep just one of the two.
struct MonsterKind {
  Ptr<ActorBase> (*make)(Ptr<MapRoom>) = makeKind<MonsterCommon>;
  KindNeeds needs;
};

// By the row's MonsterType.
const std::map<uint32_t, MonsterKind> monsterKinds = {
    {0, {}},
    {1, {}},
    {2, {makeKind<MonsterFlyGoblin>}},
    {3, {makeKind<MonsterGoblinArcher>}},
    {4, {makeKind<MonsterGoblinShield>}},
    {5, {makeKind<MonsterBattery>}},
    {6, {makeKind<MonsterGiant>}},
    {7, {makeKind<MonsterSmallYeti>}},
    {8, {makeKind<MonsterBigYeti>, {.parameter = "buffs"}}},
    {9, {makeKind<MonsterMadYeti>, {.skills = 2}}},
    {10, {makeKind<MonsterLavalBall>}},
    {11, {makeKind<MonsterLittleSprite>, {.parameter = "buff", .oneWeakness = true}}},
    {12, {makeKind<MonsterOldSprite>, {.skills = 1, .parameter = "buff", .oneWeakness = true}}},
    {13, {makeKind<MonsterTreeMage>, {.parameter = "buffs"}}},
    {14, {makeKind<MonsterTreeWarrior>, {.parameter = "buff", .oneWeakness = true}}},
    {15, {makeKind<MonsterLittleMouse>}},
    {16, {makeKind<MonsterHamsterBall>}},
    {17, {makeKind<MonsterLittleStud>, {.parameter = "number"}}},
    {19, {makeKind<MonsterLighting>}},
    {20, {makeKind<MonsterShadowDemon>}},
    {21, {makeKind<MonsterLittleDemon>, {.skills = 2}}},
    {22, {makeKind<MonsterBurstBomb>, {.skills = 2}}},
    {23, {makeKind<MonsterDelayKillSelf>, {.skills = 1, .parameter = "number"}}},
    {24, {makeKind<MonsterC4Bomber>, {.skills = 2}}},
    {25, {makeKind<MonsterChaseBomb>, {.parameter = "number"}}},
    {26, {makeKind<MonsterMinerForeman>, {.parameter = "buff"}}},
    {27, {makeKind<MonsterPrisonerMiner>, {.parameter = "buff"}}},
    {28, {makeKind<MonsterLavalBall>}},
    {29, {makeKind<MonsterMoveAway>}},
    {1010, {makeKind<World1Boss>, {.skills = 3, .parameter = "number"}}},
    {1011, {makeKind<World1BossCut>, {.skills = 2, .parameter = "number"}}},
    {1020, {makeKind<World2Boss>, {.skills = 3}}},
    {1021, {makeKind<World2BossCut>, {.skills = 3}}},
    {1030, {makeKind<World3Boss>, {.skills = 3, .parameter = "number"}}},
    {1031, {makeKind<World3BossBomb>, {.skills = 1}}},
    {1032, {makeKind<World3BossCut>, {.skills = 3, .parameter = "number"}}},
    {1040, {makeKind<World4Boss>, {.skills = 5}}},
    {1041, {makeKind<World4BossCut>, {.skills = 5}}},
    {1050, {makeKind<World5Boss>}},
    {1060, {makeKind<World6Boss>}},
    {1070, {makeKind<World7Boss>, {.skills = 2}}},
    {1080, {makeKind<World8Boss>, {.skills = 10, .parameter = "buffs"}}},
    {1081, {makeKind<MonsterDefenceTree>, {.skills = 1}}},
    {1090, {makeKind<World9Boss>, {.skills = 2, .parameter = "number"}}},
    {2010, {makeKind<MonsterMageBoss>, {.skills = 15}}},
    {2020, {makeKind<MonsterCoccoChicken>, {.skills = 2}}},
    {2021, {makeKind<MonsterSmallChicken>, {.skills = 2}}},
    {2022, {makeKind<MonsterSmallChickenPerformer>}},
    {3010, {makeKind<MonsterOnion>, {.skills = 2}}},
    {3020, {makeKind<MonsterPurplePotato>}},
    {3030, {makeKind<MonsterElementKiller>, {.skills = 2}}},
    {3040, {makeKind<MonsterShadowFire>, {.skills = 2}}},
    {3050, {makeKind<MonsterEightClaws>}},
    {3060, {makeKind<MonsterAbyessLoard>}},
    {9001, {makeKind<MonsterBlackMarketMan>, {.parameter = "number"}}},
    {9010, {makeKind<FireSlimeBoss>, {.skills = 8}}},
    {9020, {makeKind<IceQueenBoss>, {.skills = 4}}},
};

// Hands out references, so the fallback is static and outlives the call. It has no initializer,
// which a const object may only do while every field of MonsterKind and KindNeeds has a default.
// The map is filled during static initialization, so don't call this from the initializer of a
// global in another file.
const MonsterKind& KindOf(uint32_t monsterType) {
  static const MonsterKind common;
  auto kind = monsterKinds.find(monsterType);
  return kind == monsterKinds.end() ? common : kind->second;
}
}  // namespace

// Asks the map itself and not KindOf: for 18 this is false, though the factory would still build a
// MonsterCommon.
bool HasMonsterKind(uint32_t monsterType) { return monsterKinds.contains(monsterType); }
// For an unknown number the needs are 0 skills, a null parameter and no weakness, so check
// parameter before reading it.
const KindNeeds& NeedsOfKind(uint32_t monsterType) { return KindOf(monsterType).needs; }

Ptr<ActorBase> ActorFactory::GetActorBase(const ActorVo& actorVo, Ptr<MapRoom> mapRoom) {
  // Of the row only MonsterType is used here. The maker gets nothing but the room, so a
  // constructor can't depend on the row, nor on isAI, which is set afterwards.
  Ptr<ActorBase> actor = KindOf(actorVo.MonsterType).make(mapRoom);
  actor->isAI = true;
  return actor;
}
