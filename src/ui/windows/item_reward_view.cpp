#include "ui/windows/item_reward_view.h"

#include "data/tables/cells.h"
#include "ui/widgets/icons.h"

COMPONENT(ItemRewardView);

void ItemRewardView::OnShown() {
  BaseView::OnShown();
  title->ShowKey("210515");
  description->ShowKey("210109");
}

void ItemRewardView::SetParameters(const Parameters& args) {
  HideEach(itemRewardItems);
  std::string rewards = args.Get<std::string>(0);
  size_t count = 0;
  for (std::string_view entry : Split(rewards, '|')) {
    if (entry.empty()) continue;
    std::vector<std::string_view> parts = Split(entry, '_');
    if (count == itemRewardItems.size())
      itemRewardItems.push_back(Prefab::Copy(itemRewardPrefab)->Get<ItemRewardItem>());
    ItemRewardItem& cell = *itemRewardItems[count++];
    cell.node->SetActive(true);
    cell.SetData(ToUInt(parts.at(0)), ToUInt(parts.at(1)));
  }
  Arrange(int(count));
}

// One row as long as it fits on the paper, then more rows of smaller cells.
void ItemRewardView::Arrange(int count) {
  constexpr int fullSizeCells = 4;
  int rows = 1;
  while (count > rows * rows * fullSizeCells) rows++;
  int perRow = (count + rows - 1) / rows;
  float scale = std::min({1.f, 1.6f / float(rows), float(fullSizeCells) / float(std::max(perRow, 1))});
  grid->lineCount = perRow;
  grid->ResetPosition();
  grid->node->scale = {scale, scale, 1};
  grid->node->position.x = -grid->height * scale * float(perRow - 1) / 2;
}
