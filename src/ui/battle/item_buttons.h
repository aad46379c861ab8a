// The buttons of things that the hero uses up: the item he carries, and the two syrups from the profile.
#pragma once
#include "core/math/lfloat.h"
#include "core/services/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

// An item's picture, pale while there is none left or it cools down.
class ItemButton : public Component {
 public:
  Handle<Image> carryItem, carryItemCd;
  Handle<Text> itemCount;
  bool itemCd = false;

  void Update() override;

  FIELDS(carryItem, carryItemCd, itemCount)

 protected:
  void ShowCoolDown(LFloat end, LFloat seconds);  // in logic time

  bool isAnyLeft = true;
  EventSubscriptions events;

 private:
  void ShowState();

  LFloat cdTimevalue, cdTotalTime;  // the logic time when it ends, and its length
};

class MainCarryItem : public ItemButton {
 public:
  Handle<Node> itemNumObj;

  void UpdateCarryItem();
  void OnUpdateUseItemCD();

  MORE_FIELDS(ItemButton, itemNumObj)
};

class MainUseItem : public ItemButton {
 public:
  uint32_t itemId = 0;  // 11 gives HP, 12 MP
  int itemNum = 0;      // as shown

  void OnClick();
  void UpdateItem();
  void OnShown() override;
  void OnHidden() override { events.Clear(); }

  MORE_FIELDS(ItemButton, itemId)
  OPERATIONS(OnClick)

 private:
  uint32_t& Uses() const;
};
