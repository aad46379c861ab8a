#include "skills/skill_util.h"

#include "bosses/fire_slime_boss.h"
#include "bosses/ice_queen_boss.h"
#include "bosses/world1_boss.h"
#include "bosses/world3_skills.h"
#include "bosses/world4_boss.h"
#include "bosses/world9_boss.h"
#include "monsters/skills/charges.h"
#include "monsters/skills/elite_skills.h"
#include "monsters/skills/lasting.h"
#include "monsters/skills/life_and_death.h"
#include "monsters/skills/one_shots.h"
#include "monsters/skills/strikes.h"
#include "skills/aimed/areas_at_point.h"
#include "skills/aimed/bombs_at_point.h"
#include "skills/aimed/summons_at_point.h"
#include "skills/direct/around_caster.h"
#include "skills/direct/charged.h"
#include "skills/direct/dashes.h"
#include "skills/direct/launchers.h"
#include "skills/direct/rows.h"
#include "skills/direct/slashes.h"
#include "skills/direct/streams.h"

namespace {
template <class Skill>
Ptr<SkillBase> make(Ptr<MapRoom> room) {
  return Make<Skill>(room);
}

struct SkillClass {
  uint32_t type, subType;
  Ptr<SkillBase> (*create)(Ptr<MapRoom>);
};
constexpr uint32_t any = UINT32_MAX;

// Which class runs a skill, by the row's SkillType and SkillSubType.
constexpr SkillClass skillClasses[] = {
    // Of heroes; monsters cast many of them too.
    {1, any, make<Skill_Cast_Capacity>},
    {2, any, make<Skill_Cast_Series>},
    {3, 1, make<Skill_Blow>},
    {3, 2, make<Skill_Blow_Anger>},
    {4, 1, make<Skill_Electric>},
    {4, 2, make<Skill_Electric_Mult>},
    {4, 3, make<Skill_Electric_Anger>},
    {5, any, make<Skill_Line>},
    {6, any, make<Skill_Shield>},
    {7, 1, make<Skill_Appoint_RangeDamage>},
    {7, 2, make<Skill_Appoint_Bomb>},
    {7, 3, make<Skill_Appoint_MineFire>},
    {7, 4, make<Skill_Appoint_Jump_MultBomb>},
    {7, 5, make<Skill_Appoint_Jump_TimerBomb>},
    {7, 6, make<Skill_Appoint_BombSplit>},
    {7, 7, make<Skill_Appoint_RangeTrigger>},
    {7, 8, make<Skill_Appoint_ShieldPrison>},
    {7, 9, make<Skill_Appoint_Gravity>},
    {7, 10, make<Skill_Appoint_IcePrison>},
    {7, 11, make<Skill_Appoint_GravityVortex>},
    {7, 12, make<Skill_Appoint_Call>},
    {7, 13, make<Skill_Appoint_ThunderStorm>},
    {7, 14, make<Skill_Appoint_CastBullet>},
    {7, 15, make<Skill_Appoint_HitGround>},
    {7, 16, make<Skill_Appoint_CastBulletSerious>},
    {7, 17, make<Skill_Appoint_CastBulletSerious>},
    {8, 1, make<Skill_Wave>},
    {8, 2, make<Skill_Wave>},
    {8, 3, make<Skill_Wave_Follow_Target>},
    {9, any, make<Skill_Range>},
    {10, any, make<Skill_Slash_Series>},
    {11, any, make<Skill_Slash_Capacity>},
    {12, any, make<Skill_Assault>},
    {13, 1, make<Skill_Explosion>},
    {13, 2, make<Skill_Explosion_Mult>},
    {14, 1, make<Skill_Roll>},
    {14, 2, make<Skill_Roll_Explosion>},
    {15, any, make<Skill_Slash_Trans>},
    {16, any, make<Skill_Cast_Capacity_Angle>},
    {17, any, make<Skill_Bomb>},
    {18, any, make<Skill_Fly_Bird>},
    {19, any, make<Skill_Appoint_Jump_Bomb>},
    {20, any, make<Skill_Transformers>},
    {21, any, make<Skill_ThunderStorm>},
    {22, any, make<Skill_Buff>},
    {31, any, make<Skill_Cast_Random>},
    {42, any, make<Skill_Cast_RandomOriginPos>},

    // Of monsters, dresses and items.
    {23, any, make<Skill_Death_Explosion>},
    {24, any, make<Skill_Attack>},
    {25, any, make<Skill_Call>},
    {26, 1, make<Skill_Bump>},
    {26, 2, make<Skill_Bump>},
    {26, 3, make<Skill_Bump3>},
    {26, 4, make<Skill_Bump3>},
    {27, any, make<Skill_Death_Pond>},
    {28, any, make<Skill_Self_Range>},
    {29, any, make<Skill_Room_Range>},
    {30, any, make<Skill_Scrifice>},
    {32, 1, make<Skill_Immediate_Burst>},
    {32, 2, make<Skill_Immediate_Petrified>},
    {32, 3, make<Skill_Immediate_Cast_Line>},
    {32, 4, make<Skill_Immediate_Cast_Bouncy>},
    {32, 5, make<Skill_Immediate_WaterExplosion>},
    {32, 6, make<Skill_Immediate_Cast_Line_Rand>},
    {32, 7, make<Skill_Immediate_ElectricChain>},
    {32, 8, make<Skill_Immediate_RotateBall>},
    {32, 9, make<Skill_Immediate_Mine>},
    {32, 10, make<Skill_Immediate_RangeLighting>},
    {32, 11, make<Skill_Immediate_PlantShooter>},
    {32, 12, make<Skill_Immediate_Range_Health>},
    {32, 13, make<Skill_Immediate_HeavyRain>},
    {32, 14, make<Skill_Immediate_Meteo>},
    {33, any, make<Skill_Repeated_Chase>},
    {34, any, make<Skill_Trigger>},
    {35, any, make<Skill_Repeat_Bump>},
    {36, any, make<Skill_Chase_RangeDMG>},
    {37, any, make<Skill_Burst>},
    {38, any, make<Skill_Death_RoomRange>},
    {39, any, make<Skill_Death_Create>},
    {40, any, make<Skill_KillSelf>},
    {41, any, make<Skill_Call_Walk>},
    {43, any, make<Skill_Immediate_ThunderStorm>},
    {44, any, make<Skill_Create_Circle>},
    {45, any, make<Skill_Avoid>},
    {46, any, make<Skill_Hammor_Bump>},
    {47, any, make<Skill_Place_Item>},
    {20201, any, make<Skill_Cucco_Command>},
    {20202, any, make<Skill_Bump_Chicken>},
    {30301, any, make<Skill_Appoint_Change>},
    {30302, any, make<Skill_Immune>},
    {30401, any, make<Cast_Line_ShadowFire>},
    {30501, any, make<Skill_Spirit_Possession>},
    {30601, any, make<Skill_Appoint_Abyss>},

    // Of bosses.
    {101, any, make<Skill_W1Boss_Bump>},
    {301, any, make<Skill_W3Boss_Wind>},
    {302, any, make<Skill_W3Boss_Attack1>},
    {303, any, make<Skill_W3Boss_Attack2>},
    {304, any, make<Skill_W3Boss_Bomb>},
    {305, any, make<Skill_W3Boss_Cast>},
    {401, any, make<Skill_W4Boss_Bubble>},
    {901, any, make<Skill_W9Boss_AddHp>},
    {20301, any, make<Skill_FireSlimeBoss_Jump>},
    {20401, any, make<Skill_IceQueen_DelayBomb>},
    {20402, any, make<Skill_IceQueen_Ice>},
};

const SkillClass* ClassOf(uint32_t type, uint32_t subType) {
  for (const SkillClass& line : skillClasses)
    if (line.type == type && (line.subType == any || line.subType == subType)) return &line;
  return nullptr;
}
}  // namespace

void SkillUtil::UseSkill(Ptr<ActorBase> caster, Ptr<SkillData> skillData, bool instant) {
  const SkillClass* line = ClassOf(skillData->SkillType, skillData->SkillSubType);
  if (!line) return;
  Ptr<SkillBase> skill = line->create(caster->actorData->mapRoom);
  if (!instant) {
    if (caster->skillBase) caster->skillBase->CastOver();
    caster->skillBase = skill;
  }
  skill->SetData(caster, skillData);
}

void SkillUtil::TriggerSkill(Ptr<ActorBase> caster, uint32_t skillId) {
  UseSkill(caster, Make<SkillData>(SkillCFG::items[skillId]), true);
}

bool SkillUtil::HasClass(const SkillVo& row) { return ClassOf(row.SkillType, row.SkillSubType); }
