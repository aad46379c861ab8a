// A trinket in a cell: in the magpie's list, in a hero's slot, in the bag of a run.
#pragma once
#include "data/tables/gear_tables.h"
#include "ui/menus/menu_parts.h"

class ItemTip;
class ItemView;

// The row that describes a trinket at the level it has now.
const AccessoryVo& LevelRow(uint32_t accessoryId);

class AccessoryCell : public Hearing<> {
 public:
  const AccessoryVo* accessoryVo = nullptr;  // its level row
  FIELDS(itemIcon, itemType, upgradeObj, stars)

 protected:
  void ShowAccessory(uint32_t accessoryId);
  bool HasLevels() const { return accessoryVo->Level > 0 || accessoryVo->IsUpgradable == 1; }
  void ShowLevel();
  void ShowNothing();
  bool Holds(const EventData& selection) const;

  Handle<Image> itemIcon, itemType;
  Handle<Node> upgradeObj;
  Handle<StarRow> stars;
};

class ItemViewItem : public AccessoryCell {
 public:
  void OnShown() override;
  // isEquip: he has unlocked it. Else it shows as the map that leads to it, or as a gap in the collection.
  void SetData(const AccessoryVo& row, bool isEquip);
  void UpdateAccessory();
  void SelectItem();
  void SelectBlackMask();
  MORE_FIELDS(AccessoryCell, nullObj, equiped, selected, itemView)
  OPERATIONS(SelectItem, SelectBlackMask)

 private:
  void UpdateData();
  void OnSelectEquip(const EventData& event);

  Handle<Node> nullObj, equiped, selected;
  Handle<ItemView> itemView;
  bool unlockNotHas = false;
};

// One of the five slots of the hero in play.
class ItemEquipItem : public AccessoryCell {
 public:
  enum class UnlockType {
    Free,
    MonsterNum,
    Diamond,
    UseKeyNum,
    HonorLevel,
    StoryPieceNum,
    Ads,
    ElementEnergy,
    StoryLevel
  };

  void OnShown() override;
  void UpdateData();
  void CancelPreSwitchEquip();
  void Unlock();  // any touch on it
  MORE_FIELDS(AccessoryCell, itemSlot, itemName, itemOn, itemOff, freeObj, switchObj, locked1, locked2, selected,
              adsObj, itemView)
  OPERATIONS(Unlock)

 private:
  void ReadTerms();
  std::optional<uint32_t> Progress() const;  // towards unlockParam1; none: it can't be unlocked here
  bool CanUnlockTip() const;
  void ShowUnlockTip();
  void AskToUnlock();
  void Unlock_(uint32_t cost, Currency currency);
  void PreSwitchEquip(const EventData& event);
  void SelectEquip(const EventData& event);
  void OnUnlockSlotSuccess(const EventData& event);

  uint32_t itemSlot = 0;
  Handle<Text> itemName;
  Handle<Node> itemOn, itemOff, freeObj, switchObj, locked1, locked2, adsObj, canUnlockTipObj;
  Maybe<Node> selected;  // these two belong to the window that the slot is put into
  Maybe<ItemView> itemView;
  const AccessoryVo* preSwitchAccessoryVo = nullptr;  // offered in place of the worn one
  UnlockType unlockType = UnlockType::Free;
  uint32_t unlockParam1 = 0, unlockParam2 = 0;
};

// A place where a trinket is unlocked over time.
class ItemUnlockItem : public Component {
 public:
  void OnCreated() override { besidePrice = unlockTxt->node->position.x; }
  void SetData(uint32_t slotNumber);
  void Update() override;
  void Unlock();
  void UnlockByAds();
  FIELDS(mainObj, itemIcon, itemFill, itemName, itemDesc, itemCD, selectTxt, unlockTxt, unlockCost, costIcon,
         canGetEffects, adsObj, adsBtn)
  OPERATIONS(Unlock, UnlockByAds)

 private:
  uint32_t SkipPrice() const;

  Handle<Node> mainObj, selectTxt, costIcon, canGetEffects, adsObj;
  Handle<Image> itemIcon, itemFill, adsBtn;
  Handle<Text> itemName, itemDesc, itemCD, unlockTxt, unlockCost;
  uint32_t slot = 0;
  const AccessoryVo* baseRow = nullptr;  // none while the place is free
  bool canUnlock = false;                // the time is over
  float besidePrice = 0;                 // where the button's caption stands while it has a price
};

// A material of an upgrade: how much he has of what it takes.
class ItemUpgradeCostItem : public Hearing<> {
 public:
  void OnShown() override { HearPurse(&ItemUpgradeCostItem::OnUpDataItem); }
  void SetData(Menu::Amount material);
  FIELDS(itemName, itemNum, itemIcon)

 private:
  void OnUpDataItem();

  Handle<Text> itemName;
  Handle<NeedAmount> itemNum;
  Handle<Image> itemIcon;
  Menu::Amount cost;
};
