// One of the three element buttons: a tap chooses its element for the next cast, a hold casts that element at once.
#pragma once
#include "core/math/lfloat.h"
#include "core/services/event_system.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"

class MainUI;

class MainUISkillItem : public Component {
 public:
  Handle<Image> elementNormal, elementPress, elementCd;  // as it is, chosen, cooling down
  Handle<Image> cdImage;                                 // fills up again over elementCd
  Handle<Button> button;
  Handle<Node> replaceObj;  // the element can be exchanged now
  Maybe<Node> itemTip;
  Maybe<MainUI> mainUI;
  Key keyCode = Key::None;
  uint32_t element = 0;

  void SetData(uint32_t element);
  void Clear();
  void PressDown();
  void PressUp();

  void OnCreated() override;
  void OnShown() override;
  void OnHidden() override;
  void Update() override;

  FIELDS(elementNormal, elementPress, elementCd, cdImage, button, replaceObj, itemTip, mainUI, keyCode)
  OPERATIONS(PressDown, PressUp)

 private:
  void UpdateData();
  void ShowState();
  void ShowCoolDown();
  void CastHeldElement();
  void EndCoolDown();
  void ShowEffect(const std::string& name);

  void OnKeyDown(const EventData& key);
  void OnKeyUp(const EventData& key);
  void UseMagicSuccess();
  void UseMagicFail();
  void CancelAttack();
  void ElementUpgrade(const EventData& upgraded);
  void CancelSelectElement(const EventData& cancelled);
  void ReplaceElement(const EventData& offered);

  bool isPress = false, isRelease = false;  // pressed; the hold has been answered
  LFloat pressTime;                         // logic time, like all times here
  bool isCD = false;
  LFloat cdTime, maxCdTime;
  bool isReplaceElement = false;
  EventSubscriptions events;
};
