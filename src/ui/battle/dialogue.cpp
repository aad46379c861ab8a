/*
 * Takes spoken lines from ShowDialogue events into a queue and shows them from its front. ShowNext
 * moves on to the next line, or closes the box when none waits. It is called when a line's time
 * runs out in Update, or by QuickShow.
 */
#include "ui/battle/dialogue.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/scene_event_type.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "engine/time.h"
#include "ui/widgets/icons.h"

COMPONENT(Dialogue);

void Dialogue::OnShown() {
  showList.clear();
  // With the list just emptied, this closes the box.
  ShowNext();
  events.Add(EventType::ShowDialogue, {this, &Dialogue::OnShowDialogue});
}

void Dialogue::OnHidden() {
  isShowing = false;
  events.Clear();
}

void Dialogue::OnShowDialogue(const EventData& event) {
  // An event without a line empties the queue and closes the box. An unqueued line replaces all
  // that was there; a queued one waits its turn, or starts at once if nobody speaks.
  bool isQueued = !event.data.IsEmpty() && event.data.Get<DialogueLine>().isQueued;
  if (!isQueued) showList.clear();
  if (!event.data.IsEmpty()) showList.push_back(event.data.Get<DialogueLine>());
  if (!isQueued || !isShowing) ShowNext();
}

void Dialogue::ShowNext() {
  isShowing = !showList.empty();
  // Otherwise the old line's time would call ShowNext again in each picture.
  showHasTime = false;
  main->SetActive(isShowing);
  if (!isShowing) return;
  DialogueLine line = std::move(showList.front());
  showList.pop_front();
  ShowLine(line);
}

void Dialogue::ShowLine(const DialogueLine& line) {
  dialogueTxt->color = "<color=#" + line.color + ">";
  dialogueTxt->SetText(line.text);
  // Hidden until the new portrait is there, so the last speaker's face doesn't stand beside this
  // line.
  headIcon->node->SetActive(false);
  if (!line.portrait.empty())
    ResourceManager::Instance()->LoadBigIcon(line.portrait, [this](const Sprite* sprite) {
      headIcon->sprite = sprite;
      headIcon->node->SetActive(sprite != nullptr);
    });
  LoadIconInto(*dialogIcon, "MainTexture", line.box);
  showHasTime = line.seconds.has_value();
  if (showHasTime) showTime = Time::now + *line.seconds;
}

void Dialogue::Update() {
  if (showHasTime && Time::now > showTime) ShowNext();
  closeBg->SetActive(MustListen());
  useKey->SetActive(TakesUseKey());
}

// In the tutorial. Who may walk on meanwhile keeps his sticks.
bool Dialogue::MustListen() { return isShowing && GameData::isGuide && ClientData::actorData->isForbid; }

bool Dialogue::TakesUseKey() {
  return MustListen() || (isShowing && ClientData::actorData->sceneEventType == SceneEventType::None);
}

void Dialogue::QuickShow() {
  // While show is set, a press brings out the whole text and stays on this line.
  if (!dialogueTxt->show) return ShowNext();
  BattleFeedback::SoundOfKey(Sounds::Press);
  dialogueTxt->ShowAll();
}
