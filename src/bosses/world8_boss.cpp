/*
 * Drives a boss whose defence hangs on the number of her pets. CallBone casts the last skill and
 * puts up the shield view; DelayCallBone takes the view down and calls again after that skill's
 * CD. ReduceHp decides how she answers a hit, and ReduceHpValue then lessens its damage by a fixed
 * amount for each pet.
 */
#include "bosses/world8_boss.h"

#include "actors/body/battle_feedback.h"
#include "actors/hits/damage_math.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "skills/skill_views.h"

namespace {
constexpr int groupSize = 3;

// Reads the second field of the first entry: "1_250|2_0" gives 250 and counts as damage,
// "1_0|2_50" does not.
bool DoesDamage(const SkillData& skill) {
  return !skill.BaseDamage.empty() && ToUInt(Split(Split(skill.BaseDamage, '|')[0], '_').at(1)) != 0;
}
}  // namespace

void World8Boss::Init() {
  Enter("8");
  DelayDo(0.5_lf, [this] { CallBone(); });  // with the banner
}

void World8Boss::Decide() {
  if (startAI) Hunt();
}

void World8Boss::CallBone() {
  CancleSkill();
  if (actorData->isDead) return;
  Cast(actorData->skills.Count() - 1);
  if (!shieldFx) shieldFx = BattleFeedback::HeldEffect(view, "Buff_Passive_HolyShield");
  if (shieldFx) shieldFx->scale = {3, 3, 1};  // it is cut for heroes
}

void World8Boss::DelayCallBone() {
  DestroyView(shieldFx);
  DelayDo(actorData->skills.Last()->CD, [this] { CallBone(); });
}

bool World8Boss::IsRaging() const {
  return !pets.IsEmpty() && HpShare() < Milli(ParameterUInt(Tuning::ThornwickStrikesBack));
}

void World8Boss::ReduceHp(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 direct, LFloat addPower) {
  if (DoesDamage(*skillData) && !actorData->isDead) {
    // Without pets she takes on a buff, with the one who hit her as its caster. With pets she
    // strikes back only when her health is low.
    if (pets.IsEmpty()) AddBuff(caster, actorData->cfgVo->ParameterValue);
    else if (IsRaging()) Cast(LRandom::Range(0, groupSize));
  }
  ActorBoss::ReduceHp(caster, skillData, direct, addPower);
}

void World8Boss::ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) {
  uint32_t warded = Scaled(uint32_t(pets.Count()), Milli(ParameterUInt(Tuning::ThornwickArmourPerSapling)));
  // The minimum keeps the unsigned result from wrapping: with 6 warded, 10 damage becomes 4, and 5
  // becomes 0.
  ActorBoss::ReduceHpValue(caster, damageValue - std::min(damageValue, warded));
}

bool World8Boss::IsGroupReady(int first) const {
  // A skill that is cast only when asked for does not hold its group back.
  for (int i = first; i < first + groupSize; i++)
    if (Ptr<SkillData> skill = actorData->skills[i];
        skill->ComboType != ComboType::OnlyWhenAskedFor && skill->cdTime > Now())
      return false;
  return true;
}

// One cast keeps its whole group out until it has cooled down.
bool World8Boss::FindSkill() {
  if (Now() < attackInterval) return false;
  List<Ptr<SkillData>> pool;
  // The groups start at 3 and 6, so they cover skills 3 to 5 and 6 to 8.
  for (int first : {groupSize, 2 * groupSize})
    if (IsGroupReady(first))
      for (int i = first; i < first + groupSize; i++) pool.Add(actorData->skills[i]);
  return ChooseAnyOf(pool);
}

void World8Boss::DamageDie() {
  ActorBoss::DamageDie();
  DestroyView(shieldFx);
  DeathBlast(10000);
}
