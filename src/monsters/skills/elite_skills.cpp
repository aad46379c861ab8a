/*
 * Scripts special attacks as chains of timed steps: StartMagic sets the pose and the marks, and
 * the callback handed to Pose, Announce or DelayDo carries on when the wait is over. The world
 * moves on between two steps, so callbacks ask again whether the caster has died before they hit
 * anything. What a skill has laid on others, such as danger marks or a stun, is taken back in
 * OnRemoved. Where something must follow on each way out, Kill itself is overridden.
 */
#include "monsters/skills/elite_skills.h"

#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "core/math/lrandom.h"
#include "core/simulation/action_manager.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "monsters/kinds/chickens.h"
#include "monsters/kinds/elites.h"
#include "skills/objects/areas.h"
#include "skills/projectiles/straight.h"

void Skill_Appoint_Change::StartMagic() {
  if (!target) return Kill();
  // The circle stays where the target stood at the cast, so he can walk out of it. With
  // SkillValue2 = 1500 he has 1.5 s before SwordAttack.
  SetPosition(target->logicPosition);
  KeepEffect(skillData->AimEffect, logicPosition);
  AddCircle(DamageRadius());
  LoadPreEffect(caster->logicPosition);
  LFloat warning = Milli(skillData->SkillValue2);
  Pose(AnimationName::Skill_Attack2_Ready, warning, [this] { SwordAttack(); });
}

void Skill_Appoint_Change::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> victim = VictimOf(touched);
  // Looking up a newcomer makes an empty entry, so he gets a mark, while one who already carries a
  // mark gets no second.
  if (victim && !playersDangerFx[victim])
    playersDangerFx[victim] = BattleFeedback::HeldEffect(victim->dizzyPos, skillData->SubEffect);
}

void Skill_Appoint_Change::ColliderExit(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> unit = As<ActorBase>(touched->owner);
  // An exit that arrives while the skill is being removed must not set off GunAttack.
  if (!unit || isRemove) return;
  DestroyView(playersDangerFx[unit]);
  if (!hasSlash) GunAttack(unit);
}

void Skill_Appoint_Change::GunAttack(Ptr<ActorBase> unit) {
  caster->UpdateDirect(unit->logicPosition - caster->logicPosition);
  GoOnWith(skillData->SkillValue1);
  Kill();
}

void Skill_Appoint_Change::SwordAttack() {
  DestroyView(preEffect);
  if (IsCasterDead()) return Kill();
  // Set before the wait for ReadyTime: from here on, ColliderExit still takes the mark off a
  // fleeing victim but no longer answers with GunAttack.
  hasSlash = true;
  caster->logicPosition = logicPosition;
  Pose(AnimationName::Skill_Attack2_Ready, skillData->ReadyTime, [this] {
    if (!IsCasterDead()) SwordDamage();
    Kill();
  });
}

void Skill_Appoint_Change::SwordDamage() {
  caster->PlayAnimation(AnimationName::Skill_Attack2);
  ShowEffect(caster->logicPosition, skillData->MainEffect);
  // The caster has been put at the middle of the circle by SwordAttack, so the blow covers the
  // marked ground and drives outwards from him.
  for (Ptr<ActorBase> victim : Backwards(Struck(caster->logicPosition, DamageRadius()))) {
    ShowEffect(victim->logicPosition, skillData->HitEffect, 1.5_lf);
    Hurt(victim, Towards(caster->logicPosition, victim->logicPosition));
  }
}

void Skill_Appoint_Change::OnRemoved() {
  MonsterSkill::OnRemoved();
  for (auto& [unit, mark] : playersDangerFx) DestroyView(mark);
}

void Skill_Immune::StartMagic() {
  Pose(AnimationName::Skill_Loop_Attack1_Ready, skillData->ReadyTime, [this] {
    caster->SetStay(true, this);
    SetCasterImmune(true);
    caster->PlayAnimation(AnimationName::Skill_Loop_Attack1);
    ShowEffect(caster->logicPosition, skillData->MainEffect);
  });
  // This timer starts together with the pose, so Duration includes ReadyTime: with 1 s and 5 s he
  // is immune for 4 s. Duration has to be the longer of the two.
  KillAfter(skillData->Duration);
}

void Skill_Immune::OnRemoved() {
  MonsterSkill::OnRemoved();
  if (!IsCasterDead()) caster->PlayAnimation(AnimationName::Idle);
}

void Cast_Line_ShadowFire::StartMagic() {
  constexpr uint32_t quick = 1, prepared = 2;
  uint32_t kind = skillData->SkillSubType;
  if (kind != quick && kind != prepared) return Kill();
  // With EventTime 0.5 and ReadyTime 1, sub-type 1 waits 0.5 s and sub-type 2 waits 1.5 s.
  LFloat windUp = skillData->EventTime + (kind == prepared ? skillData->ReadyTime : 0);
  Pose(AnimationName::Skill_Loop_Attack1_Ready, windUp, [this] { Attack(); });
}

void Cast_Line_ShadowFire::Attack() {
  if (IsCasterDead()) return Kill();
  SetCasterPace(Milli(skillData->SkillValue2).ToFloat());
  caster->PlayAnimation(AnimationName::Skill_Loop_Attack1);
  ExecuteAttack(skillData->SkillValue1);
}

// Fires one shot per call and then calls itself with one less. Starting from 3, shots leave after
// 0.1, 0.2 and 0.3 s, and the call with 0 ends the skill. Losing the target ends the volley early.
void Cast_Line_ShadowFire::ExecuteAttack(uint32_t bulletNum) {
  if (bulletNum == 0 || !target) {
    caster->PlayAnimation(AnimationName::Idle);
    return Kill();
  }
  // Taken anew for each shot, 0.1 s before it leaves, so the volley follows a moving target with a
  // small lag.
  attackDirect = endDirect = target->logicPosition - caster->attackPos();
  DelayDo(0.1_lf, [this, bulletNum] {
    // The bounds come from the full number of shots, not from those left: 5 gives -2 and 3, and a
    // draw of -2 turns the shot by minus twice Angle. Each draw stands alone, so two shots may
    // take the same line.
    int all = int(skillData->SkillValue1), turns = LRandom::Range(-(all / 2), (all + 1) / 2);
    Release<Cast_Base>(caster->attackPos(), Turned(Aim(), skillData->Angle * turns));
    ExecuteAttack(bulletNum - 1);
  });
}

void Cast_Line_ShadowFire::Kill() {
  // A second Kill would teleport the caster once more.
  if (isRemove) return;
  BattleUtil::MoveTeleport2(caster, caster->logicPosition, MapManager::GetPos(CasterRoom()->RandPos()), CasterRoom());
  MonsterSkill::Kill();
}

// Another spirit is no host: it may be off the field itself.
void Skill_Spirit_Possession::AutoLockTarget() {
  Actors friends = BattleUtil::GetFriends(caster);
  friends.Remove(caster);
  Ptr<ActorBase> drawn = AnyOrNone(friends);
  // There is a single draw. If it falls on somebody unfit, target stays as it was, and StartMagic
  // gives up when that is nobody.
  if (!drawn || drawn->actorData->isDead || As<MonsterEightClaws>(drawn)) return;
  target = drawn;
  endDirect = target->logicPosition - caster->attackPos();
  actorDirect = target->logicPosition - caster->logicPosition;
}

void Skill_Spirit_Possession::StartMagic() {
  if (!target) return Kill();
  target->CancleSkill();
  // The stun is set in the name of this skill, and OnRemoved lifts it under the same name, so both
  // must pass the same key.
  target->actorData->isDizzy.Set(true, this);
  Pose(AnimationName::Skill_Loop_Attack1_Ready, skillData->ReadyTime, [this] { Attack(); });
}

void Skill_Spirit_Possession::Attack() {
  if (IsCasterDead() || target->actorData->isDead) return Kill();
  caster->PlayAnimation(AnimationName::Skill_Loop_Attack1);
  SetCasterImmune(true);
  LVector2 endPos = target->logicPosition - Towards(caster->logicPosition, target->logicPosition) * 0.15_lf;
  // Each step starts from where the last one left him, not from where the glide began: two steps
  // with t = 0.5 cover three quarters of the way. A step with t = 1 lands on endPos.
  auto glide = [this, endPos](LFloat t) { caster->logicPosition = LVector2::Lerp(caster->logicPosition, endPos, t); };
  ContinueDo(1, glide, [this] { Enter(); });
}

void Skill_Spirit_Possession::Enter() {
  // Target and caster are still read after this call, so Kill must neither free the skill nor
  // clear them at once.
  Kill();
  caster->PlayAnimation(AnimationName::Idle);
  Hurt(target);
  Ptr<MonsterEightClaws> spirit = As<MonsterEightClaws>(caster);
  // Asked after Hurt, because that blow may have killed the host, and because only a host who now
  // carries the buff can be entered.
  bool hasTaken = !target->actorData->isDead && !target->isRemove && target->HasBuffType(BuffType::EightClawsSpirit);
  // The glide pays no heed to walls. A caster who is not taken in and has ended on unwalkable
  // ground is moved to the host's spot.
  if (spirit && hasTaken) spirit->EnterHost(target);
  else if (!MapManager::CanPath(caster->logicPosition)) caster->SetPosition(target->logicPosition);
}

void Skill_Spirit_Possession::OnRemoved() {
  MonsterSkill::OnRemoved();
  if (target) target->actorData->isDizzy.Set(false, this);
}

void Skill_Appoint_Abyss::StartMagic() {
  // The victim is sought when the announcement is over, so only those in range at that moment
  // count. With nobody there the skill just ends.
  Announce(AnimationName::Skill_Attack2_Ready, AnimationName::Skill_Attack2, [this] {
    if (!IsCasterDead())
      if (Ptr<ActorBase> victim = AnyOrNone(Victims(caster->logicPosition, ShotRadius())))
        Release<Abyss>(victim->logicPosition);
    Kill();
  });
}

void Skill_Cucco_Command::StartMagic() {
  Pose(AnimationName::Anger, skillData->ReadyTime, [this] {
    ShowEffect(caster->logicPosition, skillData->MainEffect);
    caster->PlayAnimation(AnimationName::Skill_Loop_Attack2);
    for (Ptr<ActorBase> pet : caster->pets) ShowEffect(*pet, skillData->HitEffect);
    Kill();
  });
}

// The change sits here and not in the timed step, so a command broken off during ReadyTime still
// brings it about. Pets of other kinds are passed over.
void Skill_Cucco_Command::Kill() {
  for (Ptr<ActorBase> pet : Backwards(caster->pets))
    if (Ptr<MonsterSmallChicken> minion = As<MonsterSmallChicken>(pet)) minion->ChangeToStage2();
  MonsterSkill::Kill();
}

// On global timers: whoever has vanished comes back, whatever becomes of the skill.
void Skill_Trans::StartMagic() {
  // A target locked earlier would otherwise be the one to beat in the search below, even if he is
  // out of range.
  target = nullptr;
  auto distance = [this](Ptr<ActorBase> actor) { return LVector2::Distance(actor->logicPosition, logicPosition); };
  for (Ptr<ActorBase> actor : Backwards(Victims(logicPosition, ShotRadius())))
    if (!target || distance(actor) > distance(target)) target = actor;
  // The lambda keeps the moved actor himself, while target stays empty if it is the caster;
  // Reappear tells the two cases apart by that.
  Ptr<ActorBase> moved = target ? target : caster;
  moved->SetVisible(false, this);
  ShowEffect(moved->logicPosition, skillData->MainEffect);
  ActionManager::Instance().DelayDo(0.2_lf, [this, moved] { Reappear(moved); });
}

void Skill_Trans::Reappear(Ptr<ActorBase> actor) {
  actor->SetVisible(true, this);
  // Shown before SetPosition, so the effect marks the place he leaves. The new place lies within
  // two cells of the caster, or is the caster's own spot if none is found.
  ShowEffect(actor->logicPosition, skillData->SubEffect);
  actor->SetPosition(MapManager::FindPosByRange(caster->logicPosition, Cells(2), caster->logicPosition));
  if (!target) return Kill();
  FaceTowards(actor->logicPosition - caster->logicPosition);
  ActionManager::Instance().DelayDo(0.2_lf, [this] {
    Strike(target);
    Kill();
  });
}
