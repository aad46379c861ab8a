// The tutorial's hints, which lie over the battle screen. While they are shown, this window attacks in its place, so
// that a hint can teach holding the stick before anything is cast.
#pragma once
#include "actors/hero/skill_manager.h"
#include "core/services/event_system.h"
#include "engine/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/base_view.h"

class GuideView : public BaseView {
 public:
  static inline Handle<GuideView> Instance;

  Handle<Node> move, pickup, dragObj, dragObj2, holdObj, fireObj;
  Handle<Node> select1Obj, select2Obj, select3Obj;  // fire, earth, water; each goes when its element is chosen

  void ShowMove(bool bol) { move->SetActive(bol); }
  void ShowAction(bool bol) { pickup->SetActive(bol); }
  void ShowHold(bool isShows) { holdObj->SetActive(isShows); }
  void ShowDrag(bool bol, const std::string& txt);
  void ShowDrag2(bool bol, const std::string& txt);
  void ShowSelectFire(const std::string& txt) { ShowSelect(*select1Obj, *select1Txt, ElementType::Fire, txt); }
  void ShowSelectEarth(const std::string& txt) { ShowSelect(*select2Obj, *select2Txt, ElementType::Earth, txt); }
  void ShowSelectWater(const std::string& txt) { ShowSelect(*select3Obj, *select3Txt, ElementType::Water, txt); }
  void ShowFire() { StartRoutine(this, ShowFire_()); }
  void HideHints();
  void PickUp();

  static bool IsChosen(ElementType element);

  void OnCreated() override;
  void OnShown() override;
  void OnHidden() override;
  void Update() override;

  MORE_FIELDS(BaseView, dragTxt, dragTxt2, holdTxt, select1Txt, select2Txt, select3Txt, fireTxt, moveTxt, pickupTxt,
              move, pickup, dragObj, dragObj2, holdObj, select1Obj, select2Obj, select3Obj, fireObj, attackJoystick,
              joystickPoint, elements)
  MORE_OPERATIONS(BaseView, PickUp)

 private:
  void ShowSelect(Node& hint, Text& label, ElementType element, const std::string& txt);
  Routine ShowFire_();
  void AttackDirect();
  void AttackState(bool value);
  void OnActionEvent();
  void OnSelectElement();

  Handle<Text> dragTxt, dragTxt2, holdTxt, select1Txt, select2Txt, select3Txt, fireTxt, moveTxt, pickupTxt;
  Handle<Node> attackJoystick, joystickPoint;  // a likeness of the attack stick, lit up while a hint points at it
  std::vector<Handle<Image>> elements;         // on its knob: 0 for one, 1 and 2 for two, 3 to 5 for three
  double pressTime = 0;
  bool pressStatus = false;
  EventSubscriptions events;
};
