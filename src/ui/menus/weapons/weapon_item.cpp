/*
 * Draws a weapon's icon, elements, name and attribute lines, and sorts, counts and prices the bag.
 * A list cell calls Show for the weapon itself and then adds the selection mark and the carrier's
 * head. SetData knows just the kind and takes the elements from its table row, while Show takes
 * them from the weapon in hand.
 */
#include "ui/menus/weapons/weapon_item.h"

#include "data/player/client_data.h"
#include "data/tables/cells.h"
#include "data/tables/tables.h"
#include "data/tables/tuning.h"

using namespace Menu;

COMPONENT(WeaponItem);

void SortWeapons() {
  // A weapon goes before another only if that other is free, so carried ones tie and the stable
  // sort keeps their order. Carried 5, free 3, carried 8, free 9 becomes 5, 8, 9, 3.
  std::stable_sort(WeaponBag().pointer_begin(), WeaponBag().pointer_end(),
                   [](auto* a, auto* b) { return IsFree(*b) && (!IsFree(*a) || a->weaponid() > b->weaponid()); });
}

std::string BagFilling() { return std::to_string(WeaponBag().size()) + "/" + ParameterText(Tuning::WeaponDrawerSize); }

uint32_t SalePriceOf(const GameOldProto::Weapon& weapon) {
  return ParameterUInt(weapon.elements_size() == 2 ? Tuning::TwoElementWeaponValue : Tuning::WeaponValue);
}

void WeaponItem::SetData(uint32_t weaponId) {
  ShowItemIcon(weaponIcon, weaponId);
  elements->Show(WeaponCFG::items[weaponId].Elements);
}

namespace {
// Attributes with an even number are shares, in permille.
std::string ValueOf(uint32_t attribute, uint32_t value) {
  constexpr uint32_t energy = 3, recovery = 7;
  if (attribute % 2 == 0) return Percent(value);
  return attribute == energy ? Energy(value) : attribute == recovery ? EnergyRecovery(value) : std::to_string(value);
}

std::string AttributesOf(const GameOldProto::Weapon& weapon) {
  std::string lines;
  for (const auto& attr : weapon.attrs())
    if (auto* name = AttrNameCFG::items.Find(attr.key()))  // or it comes from another version, and rests
      lines += (lines.empty() ? "" : "\n") + Say(name->Desc) + " + " + ValueOf(attr.key(), attr.value());
  return lines;
}
}  // namespace

void WeaponItem::Show(const GameOldProto::Weapon& weapon) {
  ShowItemIcon(weaponIcon, weapon.weaponid());
  elements->Show(std::vector<uint32_t>(weapon.elements().begin(), weapon.elements().end()));
  if (weaponName) weaponName->text = ItemName(weapon.weaponid());
  if (attrDesc) attrDesc->text = AttributesOf(weapon);
}

void WeaponCell::ShowWithCarrier(const GameOldProto::Weapon& weapon, bool isSelected) {
  Show(weapon);
  selectedObj->SetActive(isSelected);
  headObject->SetActive(!IsFree(weapon));
  // A free weapon's actor id is 0, which names no hero, so no dress is looked up for it.
  if (!IsFree(weapon)) ShowBigIcon(headIcon, ClientData::DressOf(weapon.actorid()).BigIcon);
}
