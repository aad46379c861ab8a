// Tells of one thing that the player has been given.
#pragma once
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "ui/framework/base_view.h"
#include "ui/widgets/item_reward_item.h"

class TipShowView : public BaseView {
 public:
  void OnShown() override;
  void SetParameters(const Parameters& args) override;
  void Close() override;

  MORE_FIELDS(BaseView, text, desc, continueTxt, itemRewardItem, close)

 private:
  Handle<Text> text, desc, continueTxt;
  Handle<ItemRewardItem> itemRewardItem;
  Handle<Button> close;  // the whole screen
};
