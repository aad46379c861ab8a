/*
 * Waits on the ground and acts on those who come near. The traps and machines share the circle,
 * view and lifetime of HuntingTrap::Start and differ in what a touch does; some end with it,
 * others stay for more. Snapper has no circle: it searches once a second, then runs through bite,
 * digestion and spitting as a chain of delayed calls, and Rest makes it ready to search again.
 */
#include "skills/objects/placed_traps.h"

#include "actors/body/battle_util.h"
#include "core/services/animation_name.h"
#include "map/grid/map_grid.h"

void HuntingTrap::Start() {
  AddCircle(DamageRadius());
  LoadAssets(skillData->MainEffect);
  KillAfter(skillData->Duration);
}

void HuntingTrap::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> victim = Struck(touched);
  if (!victim) return;
  victim->AddBuff(caster, skillData);
  ShowSubEffect(logicPosition);
  Kill();
}

void SpiderTrap::ColliderEnter(Ptr<Collider2DBase> touched) {
  if (!VictimOf(touched)) return;
  ShowSubEffect(logicPosition);
  uint32_t hatchling = skillData->SkillValue1, count = skillData->SkillValue2;
  for (uint32_t i = 0; i < count; i++)
    Summon(hatchling, MapManager::FindPosByRange(logicPosition, Cells(2), logicPosition), skillData->Duration);
  Kill();
}

void ThornsSeeds::Start() {
  HuntingTrap::Start();
  ArmAfter(Milli(skillData->SkillValue2));
}

void ThornsSeeds::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> victim = Struck(touched);
  if (!victim) return;
  ShowSubEffect(logicPosition);
  victim->AddBuff(caster, skillData);
  Hurt(victim, Towards(logicPosition, victim->logicPosition));
}

void PureMachine::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> actor = As<ActorBase>(touched->owner);
  if (!actor || !BattleUtil::IsFriend(caster, actor)) return;
  actor->RemoveAllBuff(RemoveBuffType::Die);
  actor->RemoveAllBuff(RemoveBuffType::DieAndPass);
}

void WaterMachine::ColliderEnter(Ptr<Collider2DBase> touched) {
  if (Ptr<ActorBase> actor = As<ActorBase>(touched->owner)) actor->AddBuff(caster, skillData);
}

void Snapper::Start() {
  LoadAssets("Snapper");
  Play(AnimationName::Grow);
  maxKillCount = skillData->SkillValue3;
  KillAfter(skillData->Duration);
}

void Snapper::UpdateLogic() {
  SkillSubBase::UpdateLogic();
  if (isAttack) return;
  if (findTime < Now()) FindPrey();
  if (!targetActorBase) return;
  isAttack = true;
  Play(AnimationName::AttackReady);
  // With a ReadyTime of 0.5 the bite comes 0.7 seconds after the ready pose. isAttack keeps
  // UpdateLogic from starting a second one meanwhile.
  DelayDo(skillData->ReadyTime, [this] { DelayDo(0.2_lf, [this] { ExecuteAttack(); }); });
}

void Snapper::FindPrey() {
  findTime = Now() + 1;
  Actors prey = Prey(logicPosition, Cells(skillData->Distance));
  prey.RemoveAll([](Ptr<ActorBase> actor) {
    constexpr uint32_t inedible = 5002;
    const ActorData& record = *actor->actorData;
    return record.actorType != ActorType::None || record.cfgId == inedible;
  });
  if (!prey.IsEmpty()) targetActorBase = AnyOf(prey);
}

void Snapper::ExecuteAttack() {
  // The prey has had time to walk off, so the distance is measured anew. A miss does not use up
  // maxKillCount.
  if (LVector2::Distance(logicPosition, targetActorBase->logicPosition) > ShotRadius()) return Rest();
  maxKillCount--;
  Play("Digestion");
  // At most 10000 is asked for: 800 from one with 800 left, 10000 from one with 25000.
  targetActorBase->ReduceHpValue(caster, std::min(targetActorBase->actorData->currHp, 10000u));
  LFloat digestion = Milli(skillData->SkillValue2);
  DelayDo(digestion, [this] { Spit(); });
}

void Snapper::Spit() {
  Play("Spit");
  // The count went down at the bite, so the last meal is still digested and spat out before the
  // plant ends.
  DelayDo(0.5_lf, [this] { maxKillCount == 0 ? Kill() : Rest(); });
}

void Snapper::Rest() {
  isAttack = false;
  // A target left here would be attacked again without a new search.
  targetActorBase = nullptr;
  Play(AnimationName::Idle);
}

void Snapper::Play(const std::string& state) const {
  if (auto* animator = view ? view->GetInChildren<Animator>() : nullptr) animator->Play(state);
}
