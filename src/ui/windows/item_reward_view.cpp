/*
 * Collects gains and lays them out in a grid that can grow while the window is open. SetParameters
 * appends the new entries through Add, fills the cells from the whole list and has Arrange fit
 * paper and grid to the count.
 */
#include "ui/windows/item_reward_view.h"

#include "data/tables/cells.h"
#include "data/tables/text_keys.h"
#include "ui/menus/menu.h"

COMPONENT(ItemRewardView);

void ItemRewardView::SetParameters(const Parameters& args) {
  title->ShowKey(Texts::RewardTitle);
  description->ShowKey(Texts::TapToGoOn);
  close->Rest();
  size_t known = rewards.size();
  std::string added = args.Get<std::string>(0);
  for (std::string_view entry : Split(added, '|'))
    if (!entry.empty()) Add(Menu::AmountOf(entry));
  Menu::Fill(itemRewardItems, itemRewardPrefab, rewards, [&](ItemRewardItem& cell, const Menu::Amount& reward) {
    // The reward is an element of the list itself, so its address tells whether it lies behind
    // those known before; only the new ones get the effect.
    bool isNew = &reward >= rewards.data() + known;
    cell.SetData(reward.itemId, reward.count, true, isNew);
  });
  Arrange(int(rewards.size()));
}

void ItemRewardView::Add(Menu::Amount reward) {
  std::vector<Menu::Amount> inside = Menu::InsideOf(reward.itemId);
  // Nothing inside means that it is no gift and stands for itself.
  if (inside.empty()) rewards.push_back(reward);
  else rewards.insert(rewards.end(), inside.begin(), inside.end());
}

// One row as long as it fits on the paper, then more rows of smaller cells.
void ItemRewardView::Arrange(int count) {
  constexpr int fullSizeCells = 5;
  constexpr float narrowest = 600, margin = 80;
  int rows = 1;
  while (count > rows * rows * fullSizeCells) rows++;
  // Twelve cells take 2 rows of 6, and the scale is the least of 1.35, 0.8 and 5 / 6, so 0.8.
  int perRow = (count + rows - 1) / rows;
  float scale = std::min({1.35f, 1.6f / float(rows), float(fullSizeCells) / float(std::max(perRow, 1))});
  paper->SetSize({std::max(narrowest, grid->height * scale * float(perRow) + margin), paper->Size().y});
  grid->lineCount = perRow;
  grid->ResetPosition();
  grid->node->scale = {scale, scale, 1};
  // Half the distance from the first cell to the last, to the left, which centres the row.
  grid->node->position.x = -grid->height * scale * float(perRow - 1) / 2;
}
