/*
 * Runs what casts have in common. SetData binds caster and row, finds an aim, turns the caster and
 * leaves the rest to StartMagic. UpdateLogic then renews sound, aim and muzzle, and RecordLastPos
 * keeps the old values from which PlaceAimEffect interpolates. The caster's skillBase may already
 * belong to a newer cast, so CastOver and HandBack clear it just where it still points to this
 * one. Kill sounds the end; OnRemoved stops the sound and frees the caster.
 */
#include "skills/skill_base.h"

#include "actors/body/accessory_walk.h"
#include "actors/body/actor_data.h"
#include "actors/body/battle_util.h"
#include "actors/body/heroes.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "engine/log.h"

namespace {
// Four heroes cast four times as much, and everybody wants to hear himself and the music.
float VolumeOf(const ActorBase& caster) { return IsHero(caster) && !caster.IsLocalPlayer() ? 0.4f : 1; }
}  // namespace

void SkillBase::SetData(Ptr<ActorBase> caster_, Ptr<SkillData> skillData_) {
  caster = caster_;
  skillData = skillData_;
  destroyTime = skillData->Duration;
  SetPosition(caster->logicPosition);
  caster->AddBuff(caster, skillData->SelfBuff);
  PlayAudio();
  AutoLockTarget();
  // The found aim is taken over whole, so it starts without a lag. SlowCasterDown below already
  // sends it to the joystick.
  attackDirect = endDirect;
  FaceTowards(actorDirect);
  if (skillData->Type == SkillRole::Main || skillData->Type == SkillRole::Slow) SlowCasterDown();
  if (!IsHero(*caster)) WarnLocalPlayer();
  StartMagic();
}

void SkillBase::SlowCasterDown() const {
  LFloat& speed = caster->actorData->attackMoveSpeed;
  speed = skillData->DeSpeed;
  ForAccessorys(*caster, [&](const AccessoryVo& worn) {
    // It is the loss that shrinks: a DeSpeed of 0.6 with a Parameter1 of 500 gives 1 - 0.4 * 0.5 =
    // 0.8, and a second such piece makes it 0.9.
    if (worn.Type == AccessroyType::ReduceSkillDeSpeed) speed = 1 - (1 - speed) * Milli(ToUInt(worn.Parameter1));
  });
  if (caster->IsLocalPlayer()) EventSystem::DispatchEvent(EventType::ResetAttackJoystickPos, attackDirect.ToVector2());
}

void SkillBase::WarnLocalPlayer() const {
  if (!ClientData::actorData || ClientData::actorData->campType == caster->actorData->campType) return;
  for (Ptr<const AccessoryVo> worn : ClientData::actorData->accessorys)
    if (worn->Type == AccessroyType::ShowSkillFx) ShowEffect(caster->logicPosition, worn->FxRes);
}

void SkillBase::AutoLockTarget() {
  constexpr auto neverAims = ActorType(99);
  if (caster->actorData->actorType == neverAims) return;
  FindNearEnemy();
  // The difference keeps its length: from (2, 1) to (5, 5) the aim is (3, 4), 5 units long.
  if (target) actorDirect = target->logicPosition - caster->logicPosition;
  else actorDirect = caster->logicEulerAngles.y == 0 ? LVector2::right : LVector2::left;
  endDirect = actorDirect;
}

void SkillBase::FindNearEnemy() {
  if (Ptr<ActorBase> nearest = BattleUtil::FindEnemy(caster, caster->logicPosition, ShotRadius())) target = nearest;
}

void SkillBase::FaceTowards(LVector2 direct) const {
  // An aim straight up or down leaves him facing as he was.
  if (direct.x != 0) caster->logicEulerAngles.y = direct.x > 0 ? 0 : 180;
}

// What acts after its end starts no loop: nothing would stop it.
void SkillBase::PlayAudio() {
  audioPlayer.Start(caster->logicPosition, skillData->MusicStart, isRemove ? "" : skillData->MusicLoop,
                    VolumeOf(*caster));
}

void SkillBase::UpdateLogic() {
  SkillAgent::UpdateLogic();
  audioPlayer.MoveTo(caster->logicPosition);
  // Before the next two lines, as both read the new aim.
  UpdateAttackDirect();
  aimEffectPos = Muzzle();
  aimEffectAngle = AnglesAlong(attackDirect);
}

void SkillBase::RecordLastPos() {
  SkillAgent::RecordLastPos();
  aimEffectLastPos = aimEffectPos;
  aimEffectLastAngle = aimEffectAngle;
  preEffectLastPos = preEffectPos;
}

void SkillBase::CastOver() {
  if (caster->skillBase == this) caster->skillBase = nullptr;
  DestroyView(aimEffect);
  DestroyView(castEffect);
}

void SkillBase::Kill() {
  // Before the base Kill, while isRemove still tells whether this is the first one. It has a
  // SkillSound of its own because OnRemoved stops audioPlayer.
  if (!isRemove && caster) SkillSound().Start(caster->logicPosition, skillData->MusicOver, "", VolumeOf(*caster));
  SkillAgent::Kill();
}

void SkillBase::OnRemoved() {
  SkillAgent::OnRemoved();
  audioPlayer.Stop();
  HandBack();
  if (caster) caster->FreeFrom(this);
}

void SkillBase::HandBack() {
  if (!caster || caster->skillBase != this) return;
  // Cleared first, so that the caster's CastOver finds no current skill.
  caster->skillBase = nullptr;
  caster->CastOver();
}

void SkillBase::HoldCaster() {
  if (!isRemove) caster->SetForbid(true, this);
}

void SkillBase::FreeCaster() { caster->SetForbid(false, this); }

void SkillBase::Announce(const std::string& readyState, const std::string& attackState, std::function<void()> act) {
  caster->PlayAnimation(readyState);
  // The waits add up: a ReadyTime of 0.5 and an EventTime of 0.2 let him act 0.7 seconds after the
  // call.
  DelayDo(skillData->ReadyTime, [this, attackState, act = std::move(act)] {
    caster->PlayAnimation(attackState);
    DelayDo(skillData->EventTime, act);
  });
}

void SkillBase::LogWrongSubType() const { LogError("技能子类型错误:Id:" + std::to_string(skillData->Id)); }

void SkillBase::LoadAimEffect() {
  // Old and new values start alike, or the first frames would draw the mark sliding in from
  // elsewhere.
  aimEffectPos = aimEffectLastPos = Muzzle();
  aimEffectAngle = aimEffectLastAngle = AnglesAlong(attackDirect);
  aimEffect = KeepEffect(skillData->AimEffect, aimEffectPos, AimedRadius());
}

void SkillBase::LoadPreEffect(LVector2 pos) {
  preEffectPos = preEffectLastPos = pos;
  preEffect = KeepEffect(skillData->PreEffect, pos);
}

void SkillBase::LoadCastEffect(LVector2 pos, LFloat destoryTime) {
  castEffect = KeepEffect(skillData->CastEffect, pos);
  if (castEffect && destoryTime != 0) castEffect->DestroyAfter(destoryTime.ToFloat());
}

void SkillBase::PlaceAimEffect(float interpolation) const {
  PlaceView(aimEffect, aimEffectLastPos, aimEffectPos, interpolation);
  TurnView(aimEffect, aimEffectLastAngle, aimEffectAngle, interpolation);
}
