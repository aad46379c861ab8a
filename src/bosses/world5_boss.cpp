/*
 * Keeps a boss standing as an immune figure until the event TalkBoss makes a fighter of him. Use
 * merely sends that event. OnTalkBoss, registered in Init and taken back in OnRemoved, moves the
 * status on and starts the entrance, whose callback turns on the AI. In the first stage
 * ReduceHpValue watches his health for the step to the second.
 */
#include "bosses/world5_boss.h"

#include "actors/body/battle_feedback.h"
#include "actors/body/scene_event_type.h"
#include "actors/commands/process_action_util.h"
#include "core/services/animation_name.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "skills/skill_math.h"

void World5Boss::Init() {
  SetStay(true, this);
  actorData->isImmune.Set(true, this);
  actionSize = 0.5_lf;  // he is large
  PlayAnimation(AnimationName::Stand);
  EventSystem::AddEvent(EventType::TalkBoss, {this, &World5Boss::OnTalkBoss});
}

void World5Boss::LoadAssetsComplete() {
  if (view) talkMark = BattleFeedback::HeldEffect(view->FindDeep("HeadPos"), "Fx_talk_mark");
}

void World5Boss::UpdateLogic() {
  SteadfastBoss::UpdateLogic();
  // Repeated each frame, because CheckAction both offers him to players who come near and
  // withdraws him from those who leave.
  if (currStatus == BossStatus::Npc && !actorData->isDead)
    ProcessActionUtil::CheckAction(this, SceneEventType::TalkBoss);
}

void World5Boss::Use(ActorBase&) { EventSystem::DispatchEvent(EventType::TalkBoss); }

void World5Boss::OnTalkBoss() {
  if (currStatus != BossStatus::Npc) return;  // two may speak in one frame
  // With the status changed, UpdateLogic no longer calls CheckAction, so a choice that still
  // points at him has to be ended here.
  ProcessActionUtil::CancelAction(this);
  if (talkMark) talkMark->Destroy();
  currStatus = BossStatus::Boss_Stage1;
  After(0.5_lf, [this] { OpenTheShow(); });
}

void World5Boss::OpenTheShow() {
  PlayAnimation(AnimationName::Npc2Boss);
  auto start = [this] {
    startAI = true;
    FreeFrom(this);
  };
  ShowBossAppear("5", start, 2);
}

void World5Boss::Decide() {
  if (!actorData->isStay) Hunt();
}

void World5Boss::ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) {
  SteadfastBoss::ReduceHpValue(caster, damageValue);
  // The health is read after the damage. Leaving Boss_Stage1 below makes the buff come once.
  if (actorData->isDead || currStatus != BossStatus::Boss_Stage1 ||
      !CurrHp(0, Milli(ParameterUInt(Tuning::QuillSecondWind))))
    return;
  currStatus = BossStatus::Boss_Stage2;
  AddBuff(this, ParameterText(Tuning::QuillBuff), "0");
}

void World5Boss::DamageDie() {
  SteadfastBoss::DamageDie();
  DeathBlast();
}

void World5Boss::Die() {
  SteadfastBoss::Die();
  // The list is emptied first, so nothing that a pet's death does to pets can disturb this loop.
  for (Ptr<ActorBase> pet : Backwards(std::exchange(pets, {}))) pet->ReduceHp(nullptr, 1000, 0, "", "");
}

void World5Boss::OnRemoved() {
  SteadfastBoss::OnRemoved();
  ProcessActionUtil::CancelAction(this);
  EventSystem::RemoveEvent(EventType::TalkBoss, {this, &World5Boss::OnTalkBoss});
}
