/*
 * Works skills at the caster's own position. Skill_Range and Skill_Transformers stay alive and act
 * from UpdateLogic whenever a pulse is due; the buff, bomb and bird skills do their work in one
 * go. Two flags gate the lasting ones: isAIOk holds a monster's area back until his wind-up is
 * over, and isReady lets the return from the second form happen once.
 */
#include "skills/direct/around_caster.h"

#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "engine/graphics/sprite_renderer.h"
#include "skills/bombs/bombs.h"
#include "skills/objects/areas.h"
#include "skills/objects/orbiters.h"

void Skill_Range::StartMagic() {
  if (caster->isAI)
    return Announce(AnimationName::Skill_Attack1_Ready, AnimationName::Skill_Attack1, [this] { AIAttack(); });
  isAIOk = true;
  LoadMainEffect(logicPosition);
  if (skillData->SkillSubType == Pulling) AddCircle(DamageRadius());
}

void Skill_Range::AIAttack() {
  // Set only after the wind-up, so UpdateLogic stops early until then. A Halo is the exception: it
  // hands over to a DarkHalo and ends itself.
  isAIOk = skillData->SkillSubType != Halo;
  if (isAIOk) return;
  Release<DarkHalo>(caster->logicPosition);
  Kill();
}

void Skill_Range::UpdateLogic() {
  SkillBaseDown::UpdateLogic();
  if (!isAIOk) return;
  uint32_t kind = skillData->SkillSubType;
  if (kind < Staying || kind > Pulling) return LogWrongSubType();
  if (kind != Staying) logicPosition = caster->logicPosition;
  if (!isRemove) pull.DrawTowards(logicPosition, Milli(skillData->SkillValue1));
  if (IsPulseDue()) DoDamage();
}

// AddHp is HP for each victim where it pulls, and otherwise thousandths of what it takes.
void Skill_Range::DoDamage() {
  bool pulls = skillData->SkillSubType == Pulling;
  // Sums up what Drain returns, so the caster is healed once after the loop: 250 taken at an AddHp
  // of 200 gives 250 * 200 / 1000 = 50. A pulling area heals inside the loop instead, so 3 victims
  // at an AddHp of 20 give 3 times 20.
  uint32_t taken = 0;
  for (Ptr<ActorBase> victim : Backwards(Struck(logicPosition, DamageRadius()))) {
    ShowEffect(victim->logicPosition, skillData->HitEffect);
    taken += Drain(victim, Towards(caster->logicPosition, victim->logicPosition));
    if (pulls) caster->AddHp(skillData->AddHp);
  }
  if (!pulls) caster->AddHp(taken * skillData->AddHp / 1000);
}

void Skill_Buff::StartMagic() {
  constexpr uint32_t forCaster = 1, forAll = 2;
  ShowEffect(logicPosition, skillData->MainEffect);
  if (caster->isAI) caster->PlayAnimation(AnimationName::Skill_Attack1);
  if (skillData->SkillSubType == forCaster) caster->AddBuff(caster, skillData);
  if (skillData->SkillSubType == forAll)
    for (Ptr<ActorBase> actor : Backwards(Struck(logicPosition, DamageRadius()))) actor->AddBuff(caster, skillData);
  DelayDo(0.5_lf, [this] { Kill(); });
}

void Skill_Bomb::StartMagic() {
  constexpr uint32_t round = 1, cross = 2;
  for (Ptr<ActorBase> actor : Backwards(Struck(logicPosition, DamageRadius())))
    actor->AddBuff(caster, skillData->SkillValue1, plainBuffFigure);
  if (skillData->SkillSubType == round) Release<Bomb>(logicPosition);
  if (skillData->SkillSubType == cross) Release<Bomb_Cross>(logicPosition);
  // The bomb is an object of its own, so the skill can end at once.
  Kill();
}

void Skill_Fly_Bird::StartMagic() {
  if (!caster->isAI) return ExecuteAttack();
  Announce(AnimationName::Skill_Loop_Attack1_Ready, AnimationName::Skill_Loop_Attack1, [this] { ExecuteAttack(); });
}

void Skill_Fly_Bird::ExecuteAttack() {
  constexpr uint32_t circling = 1;
  int step = skillData->Angle.ToInt();
  LFloat distance = skillData->SkillSubType == circling ? ShotRadius() : Cells(1);
  for (int i = 0, birds = int(skillData->SkillValue1); i < birds; i++) {
    // The random step is multiplied by i, so the first bird follows the aim exactly and the
    // scatter grows: with an Angle of 30 the third bird is turned by 50 to 70 degrees.
    LVector2 direct = Turned(Aim(), i * LRandom::Range(step - 5, step + 5));
    Ptr<RotateBird> bird = Release<RotateBird>(caster->logicPosition + direct * distance, direct);
    bird->targetPos = caster->logicPosition;
    bird->offset = RandomOffset(0.2_lf);
  }
}

void Skill_Transformers::StartMagic() {
  isReady = true;
  LoadMainEffect(logicPosition);
  caster->AddBuff(caster, skillData->SkillValue2, plainBuffFigure);
  ShowForm(true);
  if (caster->IsLocalPlayer()) EventSystem::DispatchEvent(EventType::SwitchSkillBtn, OtherSkill{3});
}

void Skill_Transformers::UpdateLogic() {
  SkillBaseDown::UpdateLogic();
  logicPosition = caster->logicPosition;
  ShowForm(!isRemove);  // a figure that was hidden comes back without its second look
  // Only the healing waits for a pulse; the position and the figure above are renewed at every
  // update.
  if (!IsPulseDue()) return;
  for (Ptr<ActorBase> actor : Backwards(Victims(logicPosition, DamageRadius()))) HealShare(actor, skillData->AddHp);
}

void Skill_Transformers::OnRemoved() {
  SkillBaseDown::OnRemoved();
  // Clearing the flag as it is read lets the steps below run once for a StartMagic, even if
  // OnRemoved is called again.
  if (!std::exchange(isReady, false)) return;
  ShowForm(false);
  // The events are for the local player's own buttons, so another player's change of form sends
  // none.
  if (!caster->IsLocalPlayer()) return;
  EventSystem::DispatchEvent(EventType::UseMagicSuccess);
  EventSystem::DispatchEvent(EventType::SwitchSkillBtn);
}

// Who has no second figure keeps his first.
void Skill_Transformers::ShowForm(bool isSecond) const {
  if (!caster->view) return;
  Node *first = caster->view->Child("Sprite"), *second = caster->view->Child("Cat_Sprite");
  if (!first || !second) return;
  for (auto* look : first->GetAll<SpriteRenderer>()) look->isEnabled = !isSecond;
  for (auto* look : second->GetAll<SpriteRenderer>()) look->isEnabled = isSecond;
}
