/*
 * Runs skills that act on an area for a while. One group pulses: StartMagic opens the area and
 * sets its end, and UpdateLogic calls Pulse whenever the interval is due, which subclasses replace
 * with healing, shots or scattered strikes. The other works by touch: ColliderEnter lays a slow, a
 * hold or a buff on an actor and lists him. OnRemoved frees exactly those listed, so whoever is
 * affected must be on the list.
 */
#include "monsters/skills/lasting.h"

#include "actors/body/battle_util.h"
#include "data/tables/cells.h"
#include "skills/projectiles/straight.h"

namespace {
constexpr uint32_t slowedByDark = 90003;  // the name of that cut among an actor's speeds
}

void LastingSkill::StartMagic() {
  ShowCasting();
  isActive = true;
  LoadMainEffect(logicPosition);
  KillAfter(skillData->Duration);
}

void LastingSkill::UpdateLogic() {
  MonsterSkill::UpdateLogic();
  // The flag is still false while a monster winds up its ThunderStorm, and Meteo leaves it so,
  // which keeps the regular pulses away from both.
  if (!isActive || !IsPulseDue()) return;
  TouchGroundAround(logicPosition, DamageRadius());
  Pulse();
}

void LastingSkill::StrikeArea(LVector2 centre) const {
  for (Ptr<ActorBase> victim : Backwards(Struck(centre, DamageRadius()))) Strike(victim);
}

void Skill_Immediate_Range_Health::Pulse() {
  // Measured by the caster's maxHp, not the ally's: AddHp 250 and maxHp 400 give each ally 100.
  auto amount = uint32_t((Milli(skillData->AddHp) * caster->actorData->maxHp).ToLong());
  for (Ptr<ActorBase> ally : Backwards(Victims(logicPosition, DamageRadius()))) ally->AddHp(amount);
}

void Skill_Immediate_PlantShooter::StartMagic() {
  // The base StartMagic is not called here, so the flag has to be set by hand or the plant would
  // not shoot.
  isActive = true;
  LoadView("PlantShooter", logicPosition);
  KillAfter(skillData->Duration);
}

void Skill_Immediate_PlantShooter::Pulse() {
  Ptr<ActorBase> enemy = BattleUtil::FindEnemy(caster, logicPosition, ShotRadius());
  if (!enemy) return;
  if (Animator* animator = view ? view->GetInChildren<Animator>() : nullptr)
    animator->Play(AnimationName::Normal_Attack1);
  // An enemy straight above or below counts as left. The muzzle is mirrored with the plant: at (3,
  // 2) and facing right it is (3.12, 2.13), and the shot is aimed from there.
  bool facesRight = enemy->logicPosition.x > logicPosition.x;
  lastEulerAngles.y = logicEulerAngles.y = facesRight ? 0 : 180;
  LVector2 muzzle = logicPosition + LVector2(facesRight ? 0.12_lf : -0.12_lf, 0.13_lf);
  Release<Cast_Base>(muzzle, enemy->logicPosition - muzzle);
}

void Skill_Immediate_ThunderStorm::StartMagic() {
  if (!caster->isAI) return LastingSkill::StartMagic();
  ShowMark(skillData->PreEffect);
  // The base start waits for the wind-up, so Duration is counted from the end of it and not from
  // the cast.
  Announce(AnimationName::Skill_Attack1_Ready, AnimationName::Skill_Attack1, [this] { LastingSkill::StartMagic(); });
}

void Skill_Immediate_ThunderStorm::Pulse() {
  for (uint32_t i = 0, strikes = skillData->SkillValue1; i < strikes; i++) {
    // Each place is drawn by itself, so the areas may overlap and one victim can be struck several
    // times in a pulse.
    LVector2 place = PlaceNear(logicPosition);
    ShowEffect(place, skillData->SubEffect);
    StrikeArea(place);
  }
}

void Skill_Immediate_Meteo::StartMagic() {
  ShowCasting();
  LoadMainEffect(logicPosition);
  // Fixed times, whatever Duration says: the strike falls at 5 s, and the effect has 2 s left to
  // play out.
  KillAfter(7);
  DelayDo(5, [this] { Pulse(); });
}

void Skill_Immediate_Dark::StartMagic() {
  LastingSkill::StartMagic();
  AddCircle(DamageRadius());
}

void Skill_Immediate_Dark::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> actor = As<ActorBase>(touched->owner);
  if (!actor) return;
  actor->ReduceSpeed(slowedByDark, Milli(skillData->SkillValue1));
  if (!actorList.Contains(actor)) actorList.Add(actor);
}

void Skill_Immediate_Dark::ColliderExit(Ptr<Collider2DBase> touched) {
  // Remove also tells whether he was listed, so an actor this skill has not slowed is left alone.
  if (Ptr<ActorBase> actor = As<ActorBase>(touched->owner); actorList.Remove(actor))
    actor->RemoveReduceSpeed(slowedByDark);
}

void Skill_Immediate_Dark::OnRemoved() {
  LastingSkill::OnRemoved();
  // The list is emptied before anyone is freed, so an exit reported during the loop finds nobody
  // to free twice.
  for (Ptr<ActorBase> actor : std::exchange(actorList, {})) actor->RemoveReduceSpeed(slowedByDark);
}

void Skill_Immediate_DarkHalo::UpdateLogic() {
  // Moved before the base update, so a pulse due now strikes around the caster's present place.
  logicPosition = caster->logicPosition;
  Skill_Immediate_Dark::UpdateLogic();
}

void Skill_Immediate_ItemGrivaty::StartMagic() {
  ShowEffect(logicPosition, skillData->MainEffect);
  AddCircle(DamageRadius());
  KillAfter(skillData->Duration);
}

void Skill_Immediate_ItemGrivaty::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> victim = Struck(touched);
  // No exit is handled, so a victim once caught stays held until OnRemoved. Touching him again
  // changes nothing.
  if (!victim || actors.Contains(victim)) return;
  victim->SetForbid(true, this);
  actors.Add(victim);
}

void Skill_Immediate_ItemGrivaty::UpdateLogic() {
  MonsterSkill::UpdateLogic();
  // A pull of 0.004 per update, so 50 updates draw him in by about 0.2. The dead are no longer
  // dragged, but OnRemoved still frees them.
  for (Ptr<ActorBase> actor : actors)
    if (!actor->actorData->isDead) actor->UpdatePosition(Towards(actor->logicPosition, logicPosition) * 0.004_lf);
}

void Skill_Immediate_ItemGrivaty::OnRemoved() {
  MonsterSkill::OnRemoved();
  for (Ptr<ActorBase> actor : std::exchange(actors, {})) actor->FreeFrom(this);
}

void Skill_Halo::StartMagic() {
  LoadMainEffect(logicPosition);
  AddCircle(DamageRadius());
}

void Skill_Halo::UpdateLogic() {
  MonsterSkill::UpdateLogic();
  // No timer is set in StartMagic; this test is what ends the halo.
  if (IsCasterDead()) return Kill();
  logicPosition = caster->logicPosition;
}

void Skill_Halo::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> actor = Struck(touched);
  if (!actor) return;
  actor->AddBuff(caster, skillData);
  actorList.Add(actor);
}

void Skill_Halo::ColliderExit(Ptr<Collider2DBase> touched) {
  if (Ptr<ActorBase> actor = As<ActorBase>(touched->owner); actorList.Remove(actor))
    actor->DeleteBuff(ToUInt(skillData->Buff));
}

void Skill_Halo::OnRemoved() {
  MonsterSkill::OnRemoved();
  for (Ptr<ActorBase> actor : std::exchange(actorList, {})) actor->DeleteBuff(ToUInt(skillData->Buff));
}
