#include "ui/tutorial/guide_view.h"

#include "actors/body/actor_data.h"
#include "core/commands/player_control.h"
#include "data/player/client_data.h"
#include "engine/time.h"
#include "ui/battle/main_ui.h"
#include "ui/widgets/icons.h"

COMPONENT(GuideView);

bool GuideView::IsChosen(ElementType element) { return ClientData::elements.Contains(uint32_t(element)); }

void GuideView::OnCreated() {
  BaseView::OnCreated();
  Instance = this;
}

void GuideView::OnShown() {
  BaseView::OnShown();
  HideHints();
  OnSelectElement();
  pressStatus = false;
  fireTxt->ShowKey("170045");
  moveTxt->ShowKey("210523");
  pickupTxt->ShowKey("210524");
  holdTxt->ShowKey("210513");
  events.Add(EventType::ActionEvent, {this, &GuideView::OnActionEvent});
  events.Add(EventType::SelectElement, {this, &GuideView::OnSelectElement});
  MainUI* screen = MainUI::Instance;
  if (!screen) return;
  screen->attackJoystick->TouchStateEvent.Add(this, [this](bool value) { AttackState(value); });
  screen->moveJoystick->TouchStateEvent.Add(this, [this](bool) { ShowMove(false); });
}

void GuideView::OnHidden() {
  BaseView::OnHidden();
  events.Clear();
  MainUI* screen = MainUI::Instance;
  if (!screen || !screen->attackJoystick || !screen->moveJoystick) return;
  screen->attackJoystick->TouchStateEvent.Remove(this);
  screen->moveJoystick->TouchStateEvent.Remove(this);
}

void GuideView::Update() {
  constexpr double secondsToHold = 0.5;
  if (IsChosen(ElementType::Fire)) select1Obj->SetActive(false);
  if (IsChosen(ElementType::Earth)) select2Obj->SetActive(false);
  if (IsChosen(ElementType::Water)) select3Obj->SetActive(false);
  if (ClientData::actorData && ClientData::actorData->moveState) ShowMove(false);  // also with the keys
  if (pressStatus && Time::now > pressTime + secondsToHold && holdObj->IsActiveSelf()) {
    ShowHold(false);
    PlayerControl::Attack(true);
  }
  bool isPointedAt = holdObj->IsActiveSelf() || dragObj->IsActiveSelf() || dragObj2->IsActiveSelf();
  attackJoystick->SetActive(isPointedAt && MainUI::Instance->attackJoystick->IsShown());
  if (attackJoystick->IsActive()) AttackDirect();  // a cast moves the knob too, not only the finger
}

void GuideView::HideHints() {
  for (auto& hint : {move, pickup, dragObj, dragObj2, holdObj, fireObj, select1Obj, select2Obj, select3Obj})
    hint->SetActive(false);
}

void GuideView::ShowDrag(bool bol, const std::string& txt) {
  dragTxt->text = txt;
  dragObj->SetActive(bol);
}

void GuideView::ShowDrag2(bool bol, const std::string& txt) {
  dragTxt2->text = txt;
  dragObj2->SetActive(bol);
}

void GuideView::ShowSelect(Node& hint, Text& label, ElementType element, const std::string& txt) {
  label.text = txt;
  hint.SetActive(!IsChosen(element));
}

Routine GuideView::ShowFire_() {
  fireObj->SetActive(true);
  co_await Wait(2);
  fireObj->SetActive(false);
}

void GuideView::PickUp() {
  ShowAction(false);
  MainUI::Instance->ProcessEvent();
}

void GuideView::AttackDirect() { joystickPoint->position = MainUI::Instance->attackJoystick->joystickPoint->position; }

void GuideView::AttackState(bool value) {
  pressStatus = value;
  if (!holdObj->IsActiveSelf()) PlayerControl::Attack(value);
  if (value) pressTime = Time::now;
  else EventSystem::DispatchEvent(EventType::CancelAttack);
}

// With Fire chosen he needs no hint any more; one that is up still goes, or it would lie over the attack stick.
void GuideView::OnActionEvent() {
  SceneEventType offered = ClientData::actorData->sceneEventType;
  if (offered == SceneEventType::None) ShowAction(false);
  else if (offered == SceneEventType::PickUp && !IsChosen(ElementType::Fire)) ShowAction(true);
}

void GuideView::OnSelectElement() {
  constexpr int firstSlot[] = {0, 0, 1, 3};
  const List<uint32_t>& chosen = ClientData::elements;
  for (auto& icon : elements) icon->node->SetActive(false);
  if (chosen.Count() > 3) return;
  for (int i = 0; i < chosen.Count(); i++) {
    Image& icon = *elements[size_t(firstSlot[chosen.Count()] + i)];
    LoadIconInto(icon, "MainTexture", "Icon_elSelect_" + std::to_string(chosen[i]));
    icon.node->SetActive(true);
  }
}
