// Shows what the player has gained. Its parameter: "item_count|item_count". What comes while it is open is added.
#pragma once
#include "engine/ui/button.h"
#include "ui/menus/menu.h"
#include "ui/widgets/grid.h"
#include "ui/widgets/item_reward_item.h"

class ItemRewardView : public BaseView {
 public:
  Handle<Text> title, description;
  Handle<Node> paper;
  Handle<Grid> grid;
  Handle<Node> itemRewardPrefab;
  std::vector<Handle<ItemRewardItem>> itemRewardItems;

  void OnShown() override { rewards.clear(); }
  void SetParameters(const Parameters& args) override;
  void Close() override { Windows::Close(WindowKey::ItemRewardView); }

  MORE_FIELDS(BaseView, paper, title, description, grid, itemRewardPrefab, close)

 private:
  void Add(Menu::Amount reward);  // a gift is unwrapped
  void Arrange(int count);

  Handle<Button> close;  // the whole screen
  std::vector<Menu::Amount> rewards;
};
