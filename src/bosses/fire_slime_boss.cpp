/*
 * Steers a boss through fixed rounds of skills and the leap that is one of his attacks. Decide
 * acts by currStatus: Play walks skillIndex through the round, and its end may begin a stay.
 * During a stay ReduceHpValue uses up curBearHp, Bear changes his look accordingly, and BoilOver
 * answers once nothing is left. Timers lead back from the stay and from the change of stage.
 */
#include "bosses/fire_slime_boss.h"

#include "actors/body/battle_util.h"
#include "actors/hits/damage_math.h"
#include "core/math/bezier.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"

namespace {
constexpr std::array stage1SkillOrder = {0, 0, 0, 1, 4, 0, 0, 0, 1, 5, 0, 0, 0, 1, 6};
constexpr std::array stage2SkillOrder = {2, 2, 2, 3, 4, 2, 2, 2, 3, 5, 2, 2, 2, 3, 7};
}  // namespace

void FireSlimeBoss::Init() {
  Enter("FireSlimeBoss");
  for (std::string_view part : Split(ParameterText(Tuning::LadleStayHealth), '|')) {
    // Each part is in thousandths of his full health. Their sum, maxBearHp, is what a whole stay
    // bears; Bear needs at least two parts.
    bearHpStatus.Add(Scaled(actorData->maxHp, Milli(ToUInt(part))));
    maxBearHp += bearHpStatus.Last();
  }
}

bool FireSlimeBoss::IsWounded() const { return CurrHp(0, Milli(ParameterUInt(Tuning::LadleSecondStage))); }

void FireSlimeBoss::Decide() {
  using enum FireSlimeBossStatus;
  if (!startAI) return;
  switch (currStatus) {
    case Stage1:
      return IsWounded() ? GetAngry() : Play(stage1SkillOrder);
    // Nothing to decide here: the timer set in GetAngry moves him on to Stage2.
    case Stage1ToStage2:
      break;
    case Stage2:
      return Play(stage2SkillOrder);
    case Stay1:
    case Stay2:
      return Bear();
    case Stay3:
      if (curBearHp == 0) BoilOver();
  }
}

void FireSlimeBoss::Show(FireSlimeBossStatus status, const char* gesture) {
  currStatus = status;
  movement->Stop();
  PlayAnimation(gesture);
}

void FireSlimeBoss::GetAngry() {
  isAngry = true;
  Show(FireSlimeBossStatus::Stage1ToStage2, AnimationName::Anger);
  DelayDo(2, [this] {
    currStatus = FireSlimeBossStatus::Stage2;
    skillIndex = 0;
  });
}

// The last entry is kept for a stay.
void FireSlimeBoss::Play(const Order& order) {
  if (!FindTarget()) return Idle();
  if (skillIndex == order.size() - 1) {
    // Blows during a stay cost real health as well. With no more than maxBearHp left he would die
    // before boiling over, so he starts the round again.
    if (actorData->currHp > maxBearHp) BeginStay();
    else skillIndex = 0;
    return;
  }
  // A skill that can't be selected keeps its place: skillIndex moves only on success, so no entry
  // is skipped.
  if (!SelectSkill(order[skillIndex])) return Idle();
  skillIndex++;
  Attack();
}

void FireSlimeBoss::BeginStay() {
  // The stage is captured before Show overwrites currStatus. If he is wounded during a stay of the
  // first stage, he comes back to Stage1 and gets angry from there.
  DelayDo(Milli(ParameterUInt(Tuning::LadleStay)), [this, stage = currStatus] {
    currStatus = stage;
    skillIndex = 0;
  });
  Show(FireSlimeBossStatus::Stay1, AnimationName::Stay1);
  curBearHp = maxBearHp;
}

void FireSlimeBoss::Bear() {
  using enum FireSlimeBossStatus;
  // With parts of 500, 500 and 1000, 500 borne leads to Stay2 and 1000 to Stay3; all 2000 must be
  // gone before he boils over.
  uint32_t borne = maxBearHp - curBearHp, first = bearHpStatus[0], second = first + bearHpStatus[1];
  if (currStatus == Stay1 ? borne > second : borne >= second) Show(Stay3, AnimationName::Stay3);
  else if (currStatus == Stay1 && borne >= first) Show(Stay2, AnimationName::Stay2);
}

void FireSlimeBoss::BoilOver() {
  const Order& order = IsWounded() ? stage1SkillOrder : stage2SkillOrder;
  if (!FindTarget() || !SelectSkill(order[skillIndex])) return Idle();
  skillIndex = 0;
  Attack();
}

void FireSlimeBoss::ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) {
  // Relies on the three stays being last in the enum. The minimum keeps the unsigned rest from
  // wrapping below 0.
  if (currStatus >= FireSlimeBossStatus::Stay1) curBearHp -= std::min(curBearHp, damageValue);
  ActorBoss::ReduceHpValue(caster, damageValue);
}

void Skill_FireSlimeBoss_Jump::StartMagic() {
  Pose(AnimationName::JumpReady, skillData->ReadyTime, [this] { Fly(); });
}

void Skill_FireSlimeBoss_Jump::Fly() {
  if (!target) target = BattleUtil::FindEnemy(caster, caster->logicPosition, MapManager::textSize * 10);
  if (!target) return Kill();
  SetCasterImmune(true);
  caster->PlayAnimation(AnimationName::Flying);
  // The landing place is fixed at the start, so the warning stays true and the target can still
  // walk away.
  LVector2 from = caster->logicPosition, to = FigureDownPos();
  LFloat seconds = Milli(skillData->SkillValue1);
  ShowWarning(skillData->PreEffect, to, seconds);
  auto fly = [=, this](LFloat share) {
    // Skill and caster move together, because Land strikes around the skill's own position.
    logicPosition = caster->logicPosition = throwArc.At(LMath::Clamp01(share), from, to);
  };
  ContinueDo(seconds, fly, [this] { Land(); });
}

// The target's place, or where the line to it leaves the square of his reach.
LVector2 Skill_FireSlimeBoss_Jump::FigureDownPos() const {
  LVector2 way = target->logicPosition - caster->logicPosition;
  LFloat longer = LMath::Max(LMath::Abs(way.x), LMath::Abs(way.y));
  // With a reach of 4 and a way of (8, 2), the longer side is 8, so the way is halved to (4, 1).
  return longer <= ShotRadius() ? target->logicPosition : caster->logicPosition + way * (ShotRadius() / longer);
}

void Skill_FireSlimeBoss_Jump::Land() {
  constexpr uint32_t andMore = 2;
  caster->PlayAnimation(AnimationName::Fall);
  HurtAround(logicPosition, DamageRadius());
  ShowEffect(logicPosition, skillData->MainEffect);
  TouchGround(caster->logicPosition);
  if (skillData->SkillSubType == andMore) GoOnWith(skillData->SkillValue2);
  caster->PlayAnimation(AnimationName::Idle);
  Kill();
}
