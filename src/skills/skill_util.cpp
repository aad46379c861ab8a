/*
 * Turns a skill row into a running skill. SkillType and SkillSubType pick a line of one constant
 * table, whose function pointer makes the object and whose traits describe the skill without
 * making it. UseSkill settles which skill is the caster's current one and starts the new one
 * through SetData; TriggerSkill takes the same way from an id. A new skill class needs its header
 * here and a line in the table, or its rows do nothing.
 */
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
// Gives each class a plain function of the same signature, whose address fits into the constant
// table. Skill must derive from SkillBase and be constructible from a room alone; the rest comes
// with SetData.
template <class Skill>
Ptr<SkillBase> make(Ptr<MapRoom> room) {
  return Make<Skill>(room);
}

// Traits that a line doesn't name keep their defaults, so even a line without any, like that of
// type 34, has a traits object.
struct SkillClass {
  uint32_t type, subType;
  Ptr<SkillBase> (*create)(Ptr<MapRoom>);
  SkillTraits traits;
};
// Stands in the table as a subType that fits every row: type 5 gets Skill_Line with a SkillSubType
// of 0 or 7 alike. A 0 in a row is no such wildcard: type 3 with 0 finds nothing.
constexpr uint32_t any = UINT32_MAX;

// Which class runs a skill, by the row's SkillType and SkillSubType, and what is to be known of it.
constexpr SkillClass skillClasses[] = {
    // Of heroes; monsters cast many of them too.
    {1, any, make<Skill_Cast_Capacity>, {.aims = true, .launches = true, .showsDuration = true}},
    {2, any, make<Skill_Cast_Series>, {.aims = true, .launches = true, .showsDuration = true}},
    {3, 1, make<Skill_Blow>, {.aims = true, .showsDuration = true}},
    {3, 2, make<Skill_Blow_Anger>, {.aims = true, .showsDuration = true}},
    {4, 1, make<Skill_Electric>, {.aims = true, .showsDuration = true}},
    {4, 2, make<Skill_Electric_Mult>, {.aims = true, .showsDuration = true}},
    {4, 3, make<Skill_Electric_Anger>, {.aims = true, .showsDuration = true}},
    {5, any, make<Skill_Line>, {.aims = true, .showsDuration = true, .kinds = 2}},
    {6, any, make<Skill_Shield>, {.kinds = 3}},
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
    {9, any, make<Skill_Range>, {.isInstant = true, .kinds = 4}},
    {10, any, make<Skill_Slash_Series>},
    {11, any, make<Skill_Slash_Capacity>, {.showsDuration = true}},
    {12, any, make<Skill_Assault>, {.aims = true, .showsDuration = true}},
    {13, 1, make<Skill_Explosion>},
    {13, 2, make<Skill_Explosion_Mult>},
    {14, 1, make<Skill_Roll>},
    {14, 2, make<Skill_Roll_Explosion>},
    {15, any, make<Skill_Slash_Trans>},
    {16, any, make<Skill_Cast_Capacity_Angle>, {.aims = true, .launches = true, .showsDuration = true}},
    {17, any, make<Skill_Bomb>, {.isInstant = true, .kinds = 2}},
    {18, any, make<Skill_Fly_Bird>, {.isInstant = true}},
    {19, any, make<Skill_Appoint_Jump_Bomb>},
    {20, any, make<Skill_Transformers>, {.isInstant = true}},
    {21, any, make<Skill_ThunderStorm>},
    {22, any, make<Skill_Buff>, {.isInstant = true, .kinds = 2}},
    {31, any, make<Skill_Cast_Random>, {.launches = true}},
    {42, any, make<Skill_Cast_RandomOriginPos>, {.launches = true}},

    // Of monsters, dresses and items.
    {23, any, make<Skill_Death_Explosion>, {.kinds = 2}},
    {24, any, make<Skill_Attack>, {.kinds = 2}},
    {25, any, make<Skill_Call>, {.kinds = 5}},
    {26, 1, make<Skill_Bump>, {.aims = true}},
    {26, 2, make<Skill_Bump>, {.aims = true}},
    {26, 3, make<Skill_Bump3>, {.aims = true}},
    {26, 4, make<Skill_Bump3>, {.aims = true}},
    {27, any, make<Skill_Death_Pond>},
    {28, any, make<Skill_Self_Range>, {.kinds = 8}},
    {29, any, make<Skill_Room_Range>, {.kinds = 6}},
    {30, any, make<Skill_Scrifice>},
    {32, 1, make<Skill_Immediate_Burst>, {.isInstant = true}},
    {32, 2, make<Skill_Immediate_Petrified>, {.isInstant = true}},
    {32, 3, make<Skill_Immediate_Cast_Line>, {.isInstant = true}},
    {32, 4, make<Skill_Immediate_Cast_Bouncy>, {.isInstant = true}},
    {32, 5, make<Skill_Immediate_WaterExplosion>, {.isInstant = true}},
    {32, 6, make<Skill_Immediate_Cast_Line_Rand>, {.isInstant = true}},
    {32, 7, make<Skill_Immediate_ElectricChain>, {.isInstant = true}},
    {32, 8, make<Skill_Immediate_RotateBall>, {.isInstant = true}},
    {32, 9, make<Skill_Immediate_Mine>, {.isInstant = true}},
    {32, 10, make<Skill_Immediate_RangeLighting>, {.isInstant = true}},
    {32, 11, make<Skill_Immediate_PlantShooter>, {.isInstant = true}},
    {32, 12, make<Skill_Immediate_Range_Health>, {.isInstant = true}},
    {32, 13, make<Skill_Immediate_HeavyRain>, {.isInstant = true}},
    {32, 14, make<Skill_Immediate_Meteo>, {.isInstant = true}},
    {33, any, make<Skill_Repeated_Chase>, {.aims = true}},
    {34, any, make<Skill_Trigger>},
    {35, any, make<Skill_Repeat_Bump>},
    {36, any, make<Skill_Chase_RangeDMG>, {.aims = true}},
    {37, any, make<Skill_Burst>},
    {38, any, make<Skill_Death_RoomRange>},
    {39, any, make<Skill_Death_Create>},
    {40, any, make<Skill_KillSelf>, {.kinds = 2}},
    {41, any, make<Skill_Call_Walk>},
    {43, any, make<Skill_Immediate_ThunderStorm>, {.isInstant = true}},
    {44, any, make<Skill_Create_Circle>},
    {45, any, make<Skill_Avoid>},
    {46, any, make<Skill_Hammor_Bump>},
    {47, any, make<Skill_Place_Item>, {.kinds = 4}},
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

// The first fit wins, so a line with any would hide more exact ones of its type below it; at
// present no type has both. The pointer leads into the constant table: it stays valid for the
// whole run, and nobody frees it.
const SkillClass* ClassOf(uint32_t type, uint32_t subType) {
  for (const SkillClass& line : skillClasses)
    if (line.type == type && (line.subType == any || line.subType == subType)) return &line;
  return nullptr;
}
}  // namespace

void SkillUtil::UseSkill(Ptr<ActorBase> caster, Ptr<SkillData> skillData, bool instant) {
  const SkillClass* line = ClassOf(skillData->SkillType, skillData->SkillSubType);
  // A row that no line fits does nothing, and the current cast goes on undisturbed.
  if (!line) return;
  Ptr<SkillBase> skill = line->create(caster->actorData->mapRoom);
  // The caller's argument decides, not the isInstant trait. An instant skill runs beside the
  // current cast without becoming skillBase, so its HandBack leaves the caster alone.
  if (!instant) {
    // The old cast is told while it is still the current one: a held one ends here, one that acts
    // at the release starts its last Duration. When it is removed later, skillBase is no longer
    // its own and the new skill stays.
    if (caster->skillBase) caster->skillBase->CastOver();
    caster->skillBase = skill;
  }
  // Last, because SetData may already end the skill: a charging one kills itself there when its AI
  // caster is dead. HandBack then has to find it in skillBase, or the caster gets no CastOver.
  skill->SetData(caster, skillData);
}

void SkillUtil::TriggerSkill(Ptr<ActorBase> caster, uint32_t skillId) {
  // Each call makes its own SkillData, so the mark set below stays with this one use.
  Ptr<SkillData> trick = Make<SkillData>(SkillCFG::items[skillId]);
  trick->actsByItself = true;
  UseSkill(caster, trick, instantly);
}

// The same search as in UseSkill, so the traits belong to the class that would run. Null means
// that no class runs the row, which differs from a line with default traits; callers must check
// for it.
const SkillTraits* SkillUtil::TraitsOf(const SkillVo& row) {
  const SkillClass* line = ClassOf(row.SkillType, row.SkillSubType);
  return line ? &line->traits : nullptr;
}
