#include "skills/skill_util.h"

#include "skills/direct/launchers.h"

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
    {1, any, make<Skill_Cast_Capacity>},         {2, any, make<Skill_Cast_Series>},
    {16, any, make<Skill_Cast_Capacity_Angle>},  {31, any, make<Skill_Cast_Random>},
    {42, any, make<Skill_Cast_RandomOriginPos>},

    // Of monsters, dresses and items.

    // Of bosses.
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
