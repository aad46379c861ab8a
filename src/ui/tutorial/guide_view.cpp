/*
 * Decides in each frame which hint the player sees. The tutorial sets the lesson in wanted and
 * onStick; Update has PointOut compare it with the elements in ClientData and show a flask or a
 * stick hint. Touches on the attack stick come in through AttackState, which shares pressStatus
 * and pressTime with Update to tell a press from a hold. Events keep the pick-up hint and the
 * icons on the knob up to date.
 */
#include "ui/tutorial/guide_view.h"

#include "actors/body/actor_data.h"
#include "actors/body/scene_event_type.h"
#include "actors/commands/player_control.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/tables/text_keys.h"
#include "engine/time.h"
#include "ui/battle/main_ui.h"
#include "ui/widgets/icons.h"
#include "ui/world/camera_util.h"

COMPONENT(GuideView);

bool GuideView::IsChosen(ElementType element) { return ClientData::elements.Contains(uint32_t(element)); }

void GuideView::OnCreated() {
  BaseView::OnCreated();
  Instance = this;
}

void GuideView::OnShown() {
  BaseView::OnShown();
  HideHints();
  // Called by hand once, because the subscription below only tells of later changes and elements
  // may be chosen already.
  OnSelectElement();
  pressStatus = false;
  select1Txt->ShowKey(Texts::ChooseFire);
  select3Txt->ShowKey(Texts::ChooseWater);
  fireTxt->ShowKey(Texts::LightIt);
  moveTxt->ShowKey(Texts::Move);
  pickupTxt->ShowKey(Texts::PickUp);
  holdTxt->ShowKey(Texts::Hold);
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
  // The battle screen or its sticks may be gone before this view. Otherwise both handlers have to
  // be taken off, as they hold a pointer to this view.
  if (!screen || !screen->attackJoystick || !screen->moveJoystick) return;
  screen->attackJoystick->TouchStateEvent.Remove(this);
  screen->moveJoystick->TouchStateEvent.Remove(this);
}

void GuideView::Update() {
  constexpr double secondsToHold = 0.5;
  if (ClientData::actorData && ClientData::actorData->moveState) ShowMove(false);  // also with the keys
  move->SetWorldPosition(MainUI::Instance->moveJoystick->joystick->WorldPosition());
  // Under the hold hint the attack starts here and not at the press: pressed at 4.0, it begins in
  // the first frame after 4.5. Clearing onStick lets PointOut hide the hint in the same frame, so
  // this happens once for each ShowHold.
  if (pressStatus && Time::now > pressTime + secondsToHold && holdObj->IsActiveSelf()) {
    onStick = nullptr;
    PlayerControl::Attack(true);
  }
  PointOut();
  // Must follow PointOut, which has just settled whether the two hints are up.
  attackJoystick->SetActive(holdObj->IsActiveSelf() || dragObj->IsActiveSelf());
  if (attackJoystick->IsActive()) AttackDirect();  // a cast moves the knob too, not only the finger
}

void GuideView::HideHints() {
  wanted.clear();
  onStick = nullptr;
  for (auto& hint : {move, pickup, dragObj, holdObj, fireObj, select1Obj, select2Obj, select3Obj})
    hint->SetActive(false);
}

void GuideView::ShowHold(bool isAtFoes) {
  holdAtFoes->SetActive(isAtFoes);
  justHold->SetActive(!isAtFoes);
  onStick = holdObj;
}

void GuideView::ShowDrag(const std::string& txt) {
  dragTxt->text = txt;
  onStick = dragObj;
}

// A cast keeps its elements on the stick; the first flask tapped after it begins anew. None while something else is
// chosen: that must be cast away first.
std::optional<ElementType> GuideView::NextElement() const {
  auto isWanted = [this](uint32_t element) { return std::ranges::count(wanted, ElementType(element)) > 0; };
  const auto &ready = ClientData::lastUseElement.Entries(), &chosen = ClientData::elements.Entries();
  // Sizes and membership are compared, not the order, so Earth and Fire fulfil a wish for Fire and
  // Earth.
  if (ready.size() == wanted.size() && std::ranges::all_of(ready, isWanted)) return {};
  if (!std::ranges::all_of(chosen, isWanted)) return {};
  // The order in wanted is the order of pointing: for Fire and Earth with Fire chosen, the answer
  // is Earth. When both are chosen there is none, and PointOut turns to the stick.
  for (ElementType element : wanted)
    if (!IsChosen(element)) return element;
  return {};
}

// Nowhere while he can't follow it: somebody speaks, or he stands at something that he can take.
void GuideView::PointOut() {
  const Joystick& stick = *MainUI::Instance->attackJoystick;
  // An empty wanted keeps the stick hints down as well, so ShowHold and ShowDrag have no visible
  // effect without a ShowSelect that names something.
  bool isFree = !wanted.empty() && stick.IsShown() && !ClientData::actorData->isForbid;
  std::optional<ElementType> next = NextElement();
  select1Obj->SetActive(isFree && next == ElementType::Fire);
  select2Obj->SetActive(isFree && next == ElementType::Earth);
  select3Obj->SetActive(isFree && next == ElementType::Water);
  select2Txt->ShowKey(ClientData::elements.IsEmpty() ? Texts::ChooseEarth : Texts::ChooseEarthToo);
  holdObj->SetActive(isFree && !next && onStick == holdObj);
  // The drag hint gives way as soon as a finger is on the stick. The hold hint must stay up under
  // the finger, because Update measures the hold only while it is active.
  dragObj->SetActive(isFree && !next && onStick == dragObj && !stick.touchPresent);
}

Routine GuideView::ShowFire_(Vec2 place) {
  fireObj->SetActive(true);
  for (double end = Time::now + 2; Time::now < end;) {
    // Worked out anew in each frame of the two seconds, so the arrow keeps to its place in the
    // world when the camera moves.
    fireObj->SetWorldPosition(CameraUtil::WorldToScreenPoint({place.x, place.y, 0}));
    co_await NextFrame();
  }
  fireObj->SetActive(false);
}

void GuideView::PickUp() {
  ShowAction(false);
  MainUI::Instance->ProcessEvent();
}

void GuideView::AttackDirect() { joystickPoint->position = MainUI::Instance->attackJoystick->joystickPoint->position; }

void GuideView::AttackState(bool value) {
  pressStatus = value;
  // Under the hold hint neither press nor release is passed on. Once Update has begun the attack
  // the hint is gone, so the release gets through and ends it.
  if (!holdObj->IsActiveSelf()) PlayerControl::Attack(value);
  if (value) pressTime = Time::now;
  else EventSystem::DispatchEvent(EventType::CancelAttack);
}

// With Fire chosen he needs no hint any more; one that is up still goes, or it would lie over the attack stick.
void GuideView::OnActionEvent() {
  SceneEventType offered = ClientData::actorData->sceneEventType;
  // An offer of another kind leaves the hint as it is.
  if (offered == SceneEventType::None) ShowAction(false);
  else if (offered == SceneEventType::PickUp && !IsChosen(ElementType::Fire)) ShowAction(true);
}

void GuideView::OnSelectElement() {
  constexpr int firstSlot[] = {0, 0, 1, 3};
  const List<uint32_t>& chosen = ClientData::elements;
  for (auto& icon : elements) icon->node->SetActive(false);
  // The table above ends at three; with more chosen, the icons stay hidden.
  if (chosen.Count() > 3) return;
  for (int i = 0; i < chosen.Count(); i++) {
    // The second of two gets firstSlot[2] + 1, which is slot 2.
    Image& icon = *elements[size_t(firstSlot[chosen.Count()] + i)];
    LoadIconInto(icon, "MainTexture", "Icon_elSelect_" + std::to_string(chosen[i]));
    icon.node->SetActive(true);
  }
}
