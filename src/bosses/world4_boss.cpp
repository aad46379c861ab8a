/*
 * Runs a boss in rounds: a hop, a strike, and after enough strikes one big skill with a rest
 * behind it. Decide takes the phase from her health and starts each step. The delayed Strike
 * raises releaseNum, and CastBigSkill sets it back and leads through Rest to the next round.
 * Between the steps only delayed calls carry her on, and the status Weak keeps Decide out from the
 * big skill to the end of the rest. The bubble skill counts its bubbles up, waits, and counts as
 * many down.
 */
#include "bosses/world4_boss.h"

#include "actors/body/battle_util.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "skills/objects/areas.h"

namespace {
constexpr LFloat hopPeriod = 6, hopTime = 2;  // seconds
constexpr int bigSkill = 2;
}  // namespace

World4Boss::Band World4Boss::BandOf(BossStatus status) const {
  return status == BossStatus::HPUp
             ? Band{Tuning::BrackleStrikes, Tuning::BrackleRestBuff, Tuning::BrackleRest}
             : Band{Tuning::BrackleHurtStrikes, Tuning::BrackleHurtRestBuff, Tuning::BrackleHurtRest};
}

World4Boss::Band World4BossCut::BandOf(BossStatus status) const {
  return status == BossStatus::HPUp
             ? Band{Tuning::ApprenticeStrikes, Tuning::ApprenticeRestBuff, Tuning::ApprenticeRest}
             : Band{Tuning::ApprenticeHurtStrikes, Tuning::ApprenticeHurtRestBuff, Tuning::ApprenticeHurtRest};
}

std::string World4Boss::AwakeBuff() const { return ParameterText(Tuning::BrackleAwakeBuff); }

void World4Boss::Init() {
  ShowBossAppear("4", [this] {
    startAI = true;
    AddBuff(this, AwakeBuff(), "0");
  });
}

void World4Boss::Decide() {
  if (!startAI || currStatus == BossStatus::Weak) return;
  currStatus = StatusByHp();
  if (!FindTarget()) return;
  Band band = BandOf(currStatus);
  // The limit belongs to the phase of this moment, so a change of phase can bring the big skill
  // sooner or later on the same count.
  if (releaseNum >= ParameterInt(band.strikes)) return CastBigSkill(band);
  MayAttack() ? Attack() : Idle();
}

void World4Boss::Attack() {
  if (actorData->isDead) return;
  // The period runs from the start of the hop: with 6 and 2 the strike falls after 2 seconds, 4
  // before this mark.
  attackInterval = Now() + hopPeriod;
  movement->MoveTo(MapManager::FindPosByRange(logicPosition, MapManager::textSize * 6, logicPosition));
  After(hopTime, [this] { Strike(); });
}

void World4Boss::Strike() {
  // The status is read when the hop is over, so a phase that changed on the way already counts.
  int skill = AnyOf(currStatus == BossStatus::HPUp ? List<int>{0, 3} : List<int>{0, 1, 4});
  actorData->currSkillData = actorData->skills[skill];
  movement->Stop();
  Cast(skill);
  releaseNum++;
}

void World4Boss::CastBigSkill(Band band) {
  releaseNum = 0;
  movement->Stop();
  Cast(bigSkill);
  // BandOf would take Weak for the hurt phase, so the band chosen before is handed on to Rest.
  currStatus = BossStatus::Weak;
  After(actorData->skills[bigSkill]->Duration + 1, [this, band] { Rest(band); });
}

void World4Boss::Rest(Band band) {
  PlayAnimation("Weak");
  ShowMood("Fx_boss_nap", Milli(ParameterUInt(band.restTime)), view);
  if (!AwakeBuff().empty()) DeleteBuff(ToUInt(AwakeBuff()));
  AddBuff(this, ParameterText(band.restBuff));
  After(Milli(ParameterUInt(band.restTime)), [this] {
    PlayAnimation(AnimationName::Idle);
    AddBuff(this, AwakeBuff());
    currStatus = StatusByHp();
  });
}

void World4Boss::DamageDie() {
  SteadfastBoss::DamageDie();
  DeathBlast();
}

void Skill_W4Boss_Bubble::StartMagic() {
  splitPos = caster->attackPos() + LVector2(0.087_lf, 0.379_lf);
  if (IsCasterDead()) return Kill();
  Pose(AnimationName::Skill_Attack2_Ready, skillData->ReadyTime, [this] { BubbleUp(); });
}

void Skill_W4Boss_Bubble::BubbleUp() {
  // The count is compared before it grows: for 3 bubbles, 0, 1 and 2 each show one, and the fourth
  // call starts the wait.
  if (splitCount++ >= BubbleCount()) return DelayDo(Milli(skillData->SkillValue4), [this] { Down(); });
  ShowEffect(splitPos, skillData->CastEffect);
  Pose(AnimationName::Skill_Attack2, skillData->EventTime, [this] { BubbleUp(); });
}

void Skill_W4Boss_Bubble::Down() {
  if (downNum++ >= BubbleCount() || caster->isRemove || IsCasterDead()) return Kill();
  // Looked for only while none is held, so the later bubbles follow the first one's target.
  if (!target) target = BattleUtil::FindEnemy(caster, caster->logicPosition, MapManager::textSize * 30);
  if (!target) return Kill();
  Release<W4BossBubble>(MapManager::FindPosByRange(target->logicPosition, DamageRadius(), target->logicPosition));
  DelayDo(skillData->Interval, [this] { Down(); });
}
