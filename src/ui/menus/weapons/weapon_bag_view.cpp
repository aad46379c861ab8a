// The cutlery drawer: every weapon he owns. Those that nobody carries can be sold.
#include "core/services/event_type.h"
#include "data/player/profile_lists.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/ui/button.h"
#include "net/services/platform_services_manager.h"
#include "ui/menus/weapons/weapon_item.h"
#include "ui/widgets/scroll_list.h"

using namespace Menu;
using GameOldProto::Weapon;

namespace {
bool IsFreePair(const Weapon& weapon) { return IsFree(weapon) && weapon.elements_size() == 2; }

// Returns copies, so selling or sorting in the drawer does not change the result.
Weapons AllInBag(bool (*test)(const Weapon&)) {
  Weapons found;
  for (const Weapon& weapon : WeaponBag())
    if (test(weapon)) *found.Add() = weapon;
  return found;
}

// Removes one entry at most and tells whether it was there; SelectWeapon uses that answer to
// switch between picked and not picked.
bool TakeOut(Weapons& weapons, const Weapon& weapon) {
  int index = IndexOf(weapons, weapon);
  if (index >= 0) weapons.DeleteSubrange(index, 1);
  return index >= 0;
}

class WeaponBagItem : public WeaponCell {
 public:
  void SetData(const Weapon& weapon, bool isPicked) {
    // A copy, because sorting and selling move the entries of the drawer while the cell lives on.
    currWeapon = weapon;
    ShowWithCarrier(weapon, isPicked);
  }
  // Defined below WeaponBagView, since it calls a method of that class.
  void SelectItem();
  OPERATIONS(SelectItem)

 private:
  Weapon currWeapon;
};

class WeaponBagView : public WeaponWindow {
 public:
  void OnCreated() override {
    scrollList->Init();
    scrollList->onItemRender = [this](int index, Node* cell) {
      // The index fits because UpdateWeapons sets the number of cells from the size of the same
      // drawer.
      const Weapon& weapon = WeaponBag().at(index);
      cell->Get<WeaponBagItem>()->SetData(weapon, IndexOf(weaponsToSale, weapon) >= 0);
    };
    PickWith(toggleAll, IsFree);
    PickWith(toggle2Elements, IsFreePair);
  }
  void OnShown() override {
    weaponCardBtn->SetActive(IsFirstDrawOver());
    UpdateWeapons();
  }

  // Returns the new state: true if the weapon is picked now, false if it was picked before and has
  // been taken out.
  bool SelectWeapon(const Weapon& weapon) {
    if (TakeOut(weaponsToSale, weapon)) return false;
    *weaponsToSale.Add() = weapon;
    return true;
  }
  void SaleWeapons() { weaponsToSale.empty() ? ShowToastOfKey(Texts::ChooseFirst) : Offer(weaponsToSale); }
  void SaleAll2ElementWeapons() { Offer(AllInBag(IsFreePair)); }
  MORE_FIELDS(BaseView, weaponCardBtn, weaponNum, toggleAll, toggle2Elements, scrollList, salePairsBtn)
  MORE_OPERATIONS(WeaponWindow, SaleWeapons, SaleAll2ElementWeapons)

 private:
  static uint32_t PriceOf(const Weapons& weapons) {
    uint32_t total = 0;
    for (const Weapon& weapon : weapons) total += SalePriceOf(weapon);
    return total;
  }

  // Either switch begins the selection anew, also when it is switched off.
  void PickWith(Toggle* toggle, bool (*test)(const Weapon&)) {
    toggle->onChange = [this, test](bool isOn) {
      weaponsToSale = isOn ? AllInBag(test) : Weapons();
      scrollList->ReBuild(false);
    };
  }

  void Offer(const Weapons& weapons) {
    // The list is captured by value: it may be a temporary, as in SaleAll2ElementWeapons, or
    // weaponsToSale itself. Sell therefore works on its own copy, which stays whole when
    // UpdateWeapons clears the selection.
    Ask(Say(Texts::SellForDewdrops, {PriceOf(weapons)}), [this, weapons] { Sell(weapons); });
  }
  void Sell(const Weapons& weapons) {
    uint32_t total = PriceOf(weapons);
    // Dewdrops and drawer are both changed before the save, so that one save holds the whole sale,
    // and the events go out after it.
    LocalData::SetDiamond(Gained(LocalData::Diamond(), total));
    for (const Weapon& weapon : weapons) TakeOut(WeaponBag(), weapon);
    LocalData::SaveUserData();
    ShowReward(ItemId::Diamond, total);
    EventSystem::DispatchEvent(EventType::UpdateMoney);
    PlatformServicesManager::LogEvent("SaleWeapons");
    EventSystem::DispatchEvent(EventType::SaleWeaponsSuccess);
    UpdateWeapons();
  }

  // Nothing is picked afterwards.
  void UpdateWeapons() {
    weaponsToSale.Clear();
    // Set silently, as onChange would make a new selection and rebuild the list in the middle of
    // this update.
    toggleAll->SetOnSilently(false);
    toggle2Elements->SetOnSilently(false);
    // Sorted before the list is rebuilt, because cells fetch their weapons by position.
    SortWeapons();
    weaponNum->text = BagFilling();
    // Without a free pair the sum is 0 and the button is disabled.
    salePairsBtn->interactable = PriceOf(AllInBag(IsFreePair)) != 0;
    scrollList->SetChildCount(WeaponBag().size());
    scrollList->ReBuild(true);
  }

  Handle<Node> weaponCardBtn;
  Handle<Text> weaponNum;
  Handle<Toggle> toggleAll, toggle2Elements;
  Handle<ScrollList> scrollList;
  Handle<Button> salePairsBtn;
  Weapons weaponsToSale;
};

void WeaponBagItem::SelectItem() {
  // A weapon in use ignores the click. The cell must sit inside a WeaponBagView, since the parent
  // is used without a test.
  if (IsFree(currWeapon)) selectedObj->SetActive(node->GetInParents<WeaponBagView>()->SelectWeapon(currWeapon));
}
}  // namespace

COMPONENT(WeaponBagItem);
COMPONENT(WeaponBagView);
