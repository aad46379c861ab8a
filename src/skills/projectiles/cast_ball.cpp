#include "skills/projectiles/cast_base.h"
#include "skills/skill_util.h"

void SkillUtil::CastBall(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 pos, LVector2 direct, LFloat power) {
  Make<Cast_Base>(caster->actorData->mapRoom)->SetData(caster, skillData, pos, direct, power);
}
