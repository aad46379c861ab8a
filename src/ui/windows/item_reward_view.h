// Shows what the player has gained. Its parameter: "item_count|item_count".
#pragma once
#include "ui/framework/base_view.h"
#include "ui/widgets/grid.h"
#include "ui/widgets/item_reward_item.h"

class ItemRewardView : public BaseView {
 public:
  Handle<Text> title, description;
  Handle<Node> paper;
  Handle<Grid> grid;
  Handle<Node> itemRewardPrefab;
  std::vector<Handle<ItemRewardItem>> itemRewardItems;

  void OnShown() override;
  void SetParameters(const Parameters& args) override;
  void Close() override { Windows::Close(WindowKey::ItemRewardView); }

  MORE_FIELDS(BaseView, paper, title, description, grid, itemRewardPrefab)

 private:
  void Arrange(int count);
};
