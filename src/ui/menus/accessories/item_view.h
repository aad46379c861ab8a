// The magpie's window: trinkets are put on, unlocked and improved here, each on a tab of its own.
#pragma once
#include "ui/menus/accessories/accessory_cells.h"

// The tabs share the list, the tip and the selection, and each adds widgets of its own.
// selectIndex decides what is listed and what a selection shows; accessoryVo is the row that the
// three button operations work on, and they return at once while it is null.
class ItemView : public MenuView {
 public:
  void OnCreated() override;
  void OnShown() override;
  void SetParameters(const Parameters& args) override;

  void SelectItem(const AccessoryVo& row);
  void SelectBlackMask(uint32_t accessoryId);  // only tells what it is
  void CancelPreSwitchEquip();
  void EquipItem();
  void UnlockingItem();
  void UpgradeItem();
  // Names the widgets to be connected from outside. itemList, selectIndex and accessoryVo are left
  // out, because the code fills them itself.
  MORE_FIELDS(BaseView, title, help, tabs, itemPrefab, itemGrid, selected, itemTip, tipRed, equipTxt, roleName,
              roleIcon, equipBtn, itemEquipList, unlockTime, unlockNum, unlockBtn, itemUnlockList, itemName,
              upgradeDesc, itemIcon, itemStars, maxDesc, costGrid, itemUpgradeCostItems, costIcon, costNum,
              upgradePanel, upgradeContent)
  MORE_OPERATIONS(BaseView, CancelPreSwitchEquip, EquipItem, UnlockingItem, UpgradeItem)

 private:
  // The values are compared with tabs->Current(), so their order has to match the order of the
  // tabs.
  enum Tab : size_t { equipTab, unlockTab, upgradeTab };

  void OnTabOpened();
  void OpenEquipView();
  void OpenUnlockView();
  void OpenUpgradeView();
  bool IsListed(const AccessoryVo& row) const;
  void UpdateData();
  void Describe(uint32_t accessoryId, const std::string& desc);

  void UpdateEquip();
  void ShowEquipCaption();
  void OnEquipItemSuccess();

  void UpdateUnlocking();
  void UpdateRedDot();
  void OnUnlockingItemSuccess();
  void OnBought();

  // With showStar false the stars keep their old state, for the caller to light later.
  void UpdateUpgradeAccessory(bool showStar);
  void OnUpgradeAccessory();

  Handle<Text> title;
  Handle<HelpPanel> help;
  Handle<Tabs> tabs;
  Handle<Node> itemPrefab, selected, tipRed;
  Handle<Grid> itemGrid;
  // May hold more cells than there are rows; the spare ones are inactive.
  std::vector<Handle<ItemViewItem>> itemList;
  Handle<ItemTip> itemTip;
  // Written only by OnTabOpened, from the tab that is open.
  size_t selectIndex = equipTab;
  const AccessoryVo* accessoryVo = nullptr;  // the level row of the selected one

  Handle<Text> equipTxt, roleName;
  Handle<Image> roleIcon;
  Handle<Node> equipBtn;
  std::vector<Handle<ItemEquipItem>> itemEquipList;  // by slot

  Handle<Text> unlockTime, unlockNum;
  Handle<Node> unlockBtn;
  std::vector<Handle<ItemUnlockItem>> itemUnlockList;  // by slot

  Handle<Text> itemName, upgradeDesc, costNum;
  Handle<Image> itemIcon, costIcon;
  Handle<StarRow> itemStars;
  Handle<Grid> costGrid;
  std::vector<Handle<ItemUpgradeCostItem>> itemUpgradeCostItems;
  Handle<Node> maxDesc, upgradePanel, upgradeContent;
};
