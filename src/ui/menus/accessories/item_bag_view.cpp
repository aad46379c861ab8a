// The bag of a run: the trinkets that the hero carries, and all else that he has found.
#include "actors/body/actor_data.h"
#include "data/player/client_data.h"
#include "data/tables/language_manager.h"
#include "ui/menus/accessories/accessory_cells.h"
#include "ui/menus/accessories/item_view.h"
#include "ui/menus/pausing_view.h"
#include "ui/widgets/item_reward_item.h"

using namespace Menu;

namespace {
// accessoryVo also tells whether the cell is full: Clear leaves it null, and a click then shows no
// tip.
class ItemBagItem : public AccessoryCell {
 public:
  void SetData(uint32_t accessoryId) {
    ShowAccessory(accessoryId);
    // ShowAccessory also turns this on for a trinket that merely has a level above 0; here only
    // IsUpgradable counts, so the order matters.
    upgradeObj->SetActive(accessoryVo->IsUpgradable == 1);
    emptyObj->SetActive(false);
  }
  void Clear() {
    ShowNothing();
    emptyObj->SetActive(true);
  }
  void OnClick() {
    if (accessoryVo) itemTip->Show(ItemName(accessoryVo->Id), Say(accessoryVo->Desc), node->WorldPosition());
  }
  MORE_FIELDS(AccessoryCell, emptyObj, itemTip)
  OPERATIONS(OnClick)

 private:
  Handle<Node> emptyObj;
  Handle<ItemTip> itemTip;
};

// Coins come first, each kind as one entry with its sum, or none at 0. The other things follow one
// by one with a count of 1, so two alike take two cells.
std::vector<Amount> GainsOf(const ActorData& hero) {
  std::vector<Amount> gains;
  for (Amount coins : {Amount{4, hero.blueCoin}, Amount{2, hero.goldCoin}})
    if (coins.count != 0) gains.push_back(coins);
  for (const List<uint32_t>* things : {&hero.rewardWeapons, &hero.packages, &hero.lockAccessorys, &hero.skillRecipes})
    for (uint32_t itemId : *things) gains.push_back({itemId, 1});
  return gains;
}

class ItemBagView : public PausingView {
 public:
  void OnShown() override {
    PausingView::OnShown();
    const ActorData& hero = *ClientData::actorData;
    int carried = 0;
    // The list of chars only sets the number of cells. With 3 trinkets and 8 cells, the last 5 are
    // cleared.
    Fill(accessorys, accessoryPrefab, std::vector<char>(accessoryCells), [&](ItemBagItem& cell, char) {
      carried < hero.accessorys.Count() ? cell.SetData(hero.accessorys[carried++]->Id) : cell.Clear();
    });
    std::vector<Amount> gains = GainsOf(hero);
    // Cuts or pads to the number of cells. Padding has a count of 0, which clears the cell: 3
    // gains in 5 cells leave 2 empty.
    gains.resize(rewardCells);
    std::vector<uint32_t> held;
    for (uint32_t itemId : hero.allLockAccessorys) held.push_back(itemId);
    Fill(itemRewardItems, rewardPrefab, gains, [&](ItemRewardItem& cell, Amount gain) {
      gain.count ? cell.SetData(gain.itemId, gain.count, cell.noName, cell.noEffect, &held) : cell.Clear();
    });
    Sound(Sounds::Bag);
  }
  MORE_FIELDS(BaseView, accessoryPrefab, accessoryCells, rewardPrefab, rewardCells)

 private:
  Handle<Node> accessoryPrefab, rewardPrefab;
  uint32_t accessoryCells = 0, rewardCells = 0;  // what does not fit is not shown
  std::vector<Handle<ItemBagItem>> accessorys;
  std::vector<Handle<ItemRewardItem>> itemRewardItems;
};
}  // namespace

COMPONENT(ItemBagItem);
COMPONENT(ItemBagView);
