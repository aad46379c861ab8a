/*
 * Runs a box from the offer to open it until it disappears. UpdateLogic offers it while it is
 * closed; Use plays the sound and calls Generate, which scatters the loot and removes the box
 * later.
 */
#include "actors/body/actor_base.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/scene_event_type.h"
#include "actors/body/view_factory.h"
#include "actors/commands/process_action_util.h"
#include "actors/run/drop_util.h"
#include "engine/animation/animator.h"
#include "map/drops/drops.h"

void DropBox::SetData(uint32_t id, uint32_t num, LVector2 pos) {
  SetPosition(pos);
  // The base SetData is not called, so itemVo stays unset and num plays no part; the box works
  // from its drop row alone.
  dropVo = &DropCFG::items[id];
  ViewFactory::CreateDropItem(this, dropVo->ResName, pos, "");
}

void DropBox::UpdateLogic() {
  DropBase::UpdateLogic();
  if (!isGenerate) ProcessActionUtil::CheckAction(this, SceneEventType::PickUp);
}

void DropBox::Generate() {
  // A second call must not drop the loot twice, as the opened box stays for two more seconds.
  if (isGenerate) return;
  isGenerate = true;
  DelayDo(2, [this] { Kill(); });
  ProcessActionUtil::CancelAction(this);
  DropUtil::RandomDrop(dropVo->Id, logicPosition, true, mapRoom);
  BattleFeedback::Effect(logicPosition, dropVo->BoxOpenEffect);
  if (Animator* animator = view ? view->GetInChildren<Animator>() : nullptr) animator->Play("Open");
}

void DropBox::OnRemoved() { ProcessActionUtil::CancelAction(this); }

void DropBox::Use(ActorBase& hero) {
  BattleFeedback::SoundOfKeyInSight(hero.logicPosition, Sounds::Chest);
  Generate();
  ProcessActionUtil::ChoiceEnded(*hero.actorData);
}
