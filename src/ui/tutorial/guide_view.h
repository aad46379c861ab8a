// The tutorial's hints, which lie over the battle screen. The attack stick is theirs: before they are shown and after,
// nobody attacks. So a hint can teach to hold the stick before anything is cast.
#pragma once
#include <optional>

#include "actors/hero/skill_manager.h"
#include "core/services/event_system.h"
#include "engine/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/base_view.h"

class GuideView : public BaseView {
 public:
  static inline Handle<GuideView> Instance;

  Handle<Node> move, pickup, dragObj, holdObj, fireObj;
  Handle<Node> select1Obj, select2Obj, select3Obj;  // fire, earth, water

  void ShowMove(bool bol) { move->SetActive(bol); }
  void ShowAction(bool bol) { pickup->SetActive(bol); }
  // What to cast next. One hand points at the next flask that is missing, then at the stick.
  void ShowSelect(const std::vector<ElementType>& elements) { wanted = elements; }
  static constexpr bool atFoes = true;
  void ShowHold(bool isAtFoes = false);  // until the stick has been held once
  void ShowDrag(const std::string& txt);
  bool MustHold() const { return onStick == holdObj; }
  void ShowFire(Vec2 place) { StartRoutine(this, ShowFire_(place)); }  // an arrow at a place of the world
  void HideHints();
  void PickUp();

  static bool IsChosen(ElementType element);

  void OnCreated() override;
  void OnShown() override;
  void OnHidden() override;
  void Update() override;

  MORE_FIELDS(BaseView, dragTxt, holdTxt, select1Txt, select2Txt, select3Txt, fireTxt, moveTxt, pickupTxt, move, pickup,
              dragObj, holdObj, holdAtFoes, justHold, select1Obj, select2Obj, select3Obj, fireObj, attackJoystick,
              joystickPoint, elements)
  MORE_OPERATIONS(BaseView, PickUp)

 private:
  std::optional<ElementType> NextElement() const;
  void PointOut();
  Routine ShowFire_(Vec2 place);
  void AttackDirect();
  void AttackState(bool value);
  void OnActionEvent();
  void OnSelectElement();

  std::vector<ElementType> wanted;
  Handle<Node> onStick;  // the hint that shows once all of them are chosen

  Handle<Text> dragTxt, holdTxt, select1Txt, select2Txt, select3Txt, fireTxt, moveTxt, pickupTxt;
  Handle<Node> holdAtFoes, justHold;           // what holdObj says: with foes about, without
  Handle<Node> attackJoystick, joystickPoint;  // a likeness of the attack stick, lit up while a hint points at it
  std::vector<Handle<Image>> elements;         // on its knob: 0 for one, 1 and 2 for two, 3 to 5 for three
  double pressTime = 0;
  bool pressStatus = false;
  EventSubscriptions events;
};
