// Which class a monster or boss is of.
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
template <class Kind>
Ptr<ActorBase> makeKind(Ptr<MapRoom> mapRoom) {
  return Make<Kind>(mapRoom);
}

// By the row's MonsterType. All others are of the class MonsterCommon.
const std::map<uint32_t, Ptr<ActorBase> (*)(Ptr<MapRoom>)> monsterKinds = {
    {2, makeKind<MonsterFlyGoblin>},
    {3, makeKind<MonsterGoblinArcher>},
    {4, makeKind<MonsterGoblinShield>},
    {5, makeKind<MonsterBattery>},
    {6, makeKind<MonsterGiant>},
    {7, makeKind<MonsterSmallYeti>},
    {8, makeKind<MonsterBigYeti>},
    {9, makeKind<MonsterMadYeti>},
    {10, makeKind<MonsterLavalBall>},
    {11, makeKind<MonsterLittleSprite>},
    {12, makeKind<MonsterOldSprite>},
    {13, makeKind<MonsterTreeMage>},
    {14, makeKind<MonsterTreeWarrior>},
    {15, makeKind<MonsterLittleMouse>},
    {16, makeKind<MonsterHamsterBall>},
    {17, makeKind<MonsterLittleStud>},
    {19, makeKind<MonsterLighting>},
    {20, makeKind<MonsterShadowDemon>},
    {21, makeKind<MonsterLittleDemon>},
    {22, makeKind<MonsterBurstBomb>},
    {23, makeKind<MonsterDelayKillSelf>},
    {24, makeKind<MonsterC4Bomber>},
    {25, makeKind<MonsterChaseBomb>},
    {26, makeKind<MonsterMinerForeman>},
    {27, makeKind<MonsterPrisonerMiner>},
    {28, makeKind<MonsterLavalBall>},
    {29, makeKind<MonsterMoveAway>},
    {1010, makeKind<World1Boss>},
    {1011, makeKind<World1BossCut>},
    {1020, makeKind<World2Boss>},
    {1021, makeKind<World2BossCut>},
    {1030, makeKind<World3Boss>},
    {1031, makeKind<World3BossBomb>},
    {1032, makeKind<World3BossCut>},
    {1040, makeKind<World4Boss>},
    {1041, makeKind<World4BossCut>},
    {1050, makeKind<World5Boss>},
    {1060, makeKind<World6Boss>},
    {1070, makeKind<World7Boss>},
    {1080, makeKind<World8Boss>},
    {1081, makeKind<MonsterDefenceTree>},
    {1090, makeKind<World9Boss>},
    {2010, makeKind<MonsterMageBoss>},
    {2020, makeKind<MonsterCoccoChicken>},
    {2021, makeKind<MonsterSmallChicken>},
    {2022, makeKind<MonsterSmallChickenPerformer>},
    {3010, makeKind<MonsterOnion>},
    {3020, makeKind<MonsterPurplePotato>},
    {3030, makeKind<MonsterElementKiller>},
    {3040, makeKind<MonsterShadowFire>},
    {3050, makeKind<MonsterEightClaws>},
    {3060, makeKind<MonsterAbyessLoard>},
    {9001, makeKind<MonsterBlackMarketMan>},
    {9010, makeKind<FireSlimeBoss>},
    {9020, makeKind<IceQueenBoss>},
};
}  // namespace

Ptr<ActorBase> ActorFactory::GetActorBase(const ActorVo& actorVo, Ptr<MapRoom> mapRoom) {
  auto kind = monsterKinds.find(actorVo.MonsterType);
  Ptr<ActorBase> actor = kind == monsterKinds.end() ? makeKind<MonsterCommon>(mapRoom) : kind->second(mapRoom);
  actor->isAI = true;
  return actor;
}
