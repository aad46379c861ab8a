#include "ui/battle/dialogue.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "engine/time.h"
#include "ui/widgets/icons.h"

COMPONENT(Dialogue);

void Dialogue::OnShown() {
  showList.clear();
  ShowNext();
  events.Add(EventType::ShowDialogue, {this, &Dialogue::OnShowDialogue});
}

void Dialogue::OnHidden() {
  isShowing = false;
  events.Clear();
}

void Dialogue::OnShowDialogue(const EventData& event) {
  bool isQueued = event.data[0].Get<bool>();
  if (!isQueued) showList.clear();
  if (event.data.Count() > 1) showList.push_back(event.data);
  if (!isQueued || !isShowing) ShowNext();
}

void Dialogue::ShowNext() {
  isShowing = !showList.empty();
  showHasTime = false;
  main->SetActive(isShowing);
  if (!isShowing) return;
  Value line = std::move(showList.front());
  showList.pop_front();
  ShowLine(line);
}

void Dialogue::ShowLine(const Value& datas) {
  dialogueTxt->color = "<color=#" + datas[2].Get<std::string>() + ">";
  dialogueTxt->SetText(datas[1].Get<std::string>());
  headIcon->node->SetActive(false);
  if (std::string portrait = datas[3].Get<std::string>(); !portrait.empty())
    ResourceManager::Instance()->LoadBigIcon(portrait, [this](const Sprite* sprite) {
      headIcon->sprite = sprite;
      headIcon->node->SetActive(sprite != nullptr);
    });
  LoadIconInto(*dialogIcon, "MainTexture", datas[4].Get<std::string>());
  showHasTime = datas.Count() == 6;
  if (showHasTime) showTime = Time::now + datas[5].Get<double>();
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
  if (!dialogueTxt->show) return ShowNext();
  BattleFeedback::SoundOfKey(Sounds::Press);
  dialogueTxt->ShowAll();
}
