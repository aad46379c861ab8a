// What the smith's three windows share: how a weapon is shown, and the order of the bag.
#pragma once
#include "ui/menus/menu_parts.h"

using Weapons = google::protobuf::RepeatedPtrField<GameOldProto::Weapon>;

inline Weapons& WeaponBag() { return *Profile().mutable_weapons(); }
inline bool IsFree(const GameOldProto::Weapon& weapon) { return weapon.actorid() == 0; }
void SortWeapons();        // carried ones first, then by falling id
std::string BagFilling();  // "12/60"
uint32_t SalePriceOf(const GameOldProto::Weapon& weapon);

// Profile's RandomWeaponCount.
enum FirstDraw : uint32_t { notDrawn, offersWait, firstPicked };
inline bool IsFirstDrawOver() { return Profile().randomweaponcount() == firstPicked; }

class WeaponItem : public Component {
 public:
  void SetData(uint32_t weaponId);  // any weapon of that kind
  void Show(const GameOldProto::Weapon& weapon);
  FIELDS(weaponIcon, elements, weaponName, attrDesc)

  Handle<Image> weaponIcon;
  Handle<ElementRow> elements;

 private:
  Maybe<Text> weaponName, attrDesc;
};

// A weapon in a list.
class WeaponCell : public WeaponItem {
  MORE_FIELDS(WeaponItem, selectedObj, headObject, headIcon)

 protected:
  void ShowWithCarrier(const GameOldProto::Weapon& weapon, bool isSelected);

  Handle<Node> selectedObj, headObject;
  Handle<Image> headIcon;
};

class WeaponWindow : public MenuView {
 public:
  void OpenWeaponCardView() { GoTo(WindowKey::WeaponCardView); }
  void OpenWeaponEquipView() { GoTo(WindowKey::WeaponEquipView); }
  void OpenEquipBagView() { GoTo(WindowKey::WeaponBagView); }
  MORE_OPERATIONS(BaseView, OpenWeaponCardView, OpenWeaponEquipView, OpenEquipBagView)

 private:
  void GoTo(const char* key) {
    Windows::Open(key);
    Close();
  }
};
