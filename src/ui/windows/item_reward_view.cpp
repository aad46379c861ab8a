#include "ui/windows/item_reward_view.h"

#include "data/tables/cells.h"
#include "data/tables/text_keys.h"
#include "ui/menus/menu.h"

COMPONENT(ItemRewardView);

void ItemRewardView::OnShown() {
  BaseView::OnShown();
  title->ShowKey("210515");
  description->ShowKey(Texts::TapToGoOn);
}

void ItemRewardView::SetParameters(const Parameters& args) {
  std::string rewards = args.Get<std::string>(0);
  std::vector<std::string_view> entries = Split(rewards, '|');
  std::erase(entries, "");
  Menu::Fill(itemRewardItems, itemRewardPrefab, entries, [](ItemRewardItem& cell, std::string_view entry) {
    Menu::Amount reward = Menu::AmountOf(entry);
    cell.SetData(reward.itemId, reward.count);
  });
  Arrange(int(entries.size()));
}

// One row as long as it fits on the paper, then more rows of smaller cells.
void ItemRewardView::Arrange(int count) {
  constexpr int fullSizeCells = 5;
  constexpr float narrowest = 600, margin = 80;
  int rows = 1;
  while (count > rows * rows * fullSizeCells) rows++;
  int perRow = (count + rows - 1) / rows;
  float scale = std::min({1.35f, 1.6f / float(rows), float(fullSizeCells) / float(std::max(perRow, 1))});
  paper->SetSize({std::max(narrowest, grid->height * scale * float(perRow) + margin), paper->Size().y});
  grid->lineCount = perRow;
  grid->ResetPosition();
  grid->node->scale = {scale, scale, 1};
  grid->node->position.x = -grid->height * scale * float(perRow - 1) / 2;
}
