/*
 * Fills a slot with an item's icon, name and count, and shows its description in a tip when it is
 * tapped. SetData points itemVo at the item's table row and OnClick reads the texts from there;
 * Clear sets it to null, which makes an empty slot ignore taps.
 */
#include "ui/widgets/item_reward_item.h"

#include "actors/hero/skill_manager.h"
#include "data/tables/gear_tables.h"
#include "data/tables/item_tables.h"
#include "data/tables/language_manager.h"

COMPONENT(ItemTip);
COMPONENT(ItemRewardItem);

void ItemTip::Show(const std::string& name, const std::string& desc, Vec3 position) {
  itemName->text = name;
  itemDesc->text = desc;
  ShowAt(position);
}

namespace {
std::string IconOf(const ItemVo& item, const std::vector<uint32_t>* allLockAccessorys) {
  switch (item.Type) {
    case ItemType::Accessory:
      // An accessory that is absent from the given list shows its treasure map icon. One that is
      // listed, or a call without a list, goes on to the ordinary icon at the end.
      if (allLockAccessorys && std::count(allLockAccessorys->begin(), allLockAccessorys->end(), item.Id) == 0)
        return "ItemIcon/" + AccessoryCFG::items[TableKey(item.Id, 0)].TreasureMapIcon;
      break;
    case ItemType::SkillRecipe:
      return "ItemIcon/" + item.DropIcon;
    case ItemType::Dress:
    case ItemType::Actor:
      return "HeadIcon/" + item.ItemIcon;
    case ItemType::Hp_Energy:
      return "Icons/" + item.ItemIcon;
  }
  return "ItemIcon/" + item.ItemIcon;
}
}  // namespace

void ItemRewardItem::SetData(uint32_t itemId, uint32_t num, bool showName, bool showEffect,
                             const std::vector<uint32_t>* allLockAccessorys, bool showOneNum) {
  itemVo = &ItemCFG::items[itemId];
  itemIcon->node->SetActive(true);
  if (itemName) itemName->text = showName ? LanguageManager::GetText(itemVo->Name) : "";
  // A single item has no number unless showOneNum asks for it; five give "x5".
  itemNum->text = showOneNum || num > 1 ? "x" + std::to_string(num) : "";
  // When no picture is found, the slot keeps the one it had.
  if (const Sprite* icon = FindSprite(IconOf(*itemVo, allLockAccessorys))) itemIcon->sprite = icon;
  if (showEffect) SkillManager::ShowEffect(node, "UI_rewardShowUp", 2);
}

void ItemRewardItem::Clear() {
  itemVo = nullptr;
  itemIcon->node->SetActive(false);
  itemNum->text = "";
}

void ItemRewardItem::OnClick() {
  if (!itemTip || !itemVo) return;
  itemTip->Show(LanguageManager::GetText(itemVo->Name), LanguageManager::GetText(itemVo->Description),
                itemIcon->node->WorldPosition());
}
