/*
 * Opens a yes-or-no window and, on yes, runs the callback kept in a static field, so a new
 * question replaces the answer to the one before.
 */
#include "ui/menus/accessories/item_unlock_view.h"

COMPONENT(ItemUnlockView);

void ItemUnlockView::Open(const Question& question, CallBack callBack_) {
  callBack = std::move(callBack_);
  // SetParameters reads these by position, so both orders must agree.
  auto& [title, str1, str2, cost, showCancle, isCostEnergy, isLacking] = question;
  Windows::Open(WindowKey::ItemUnlockView, {title, str1, str2, cost, showCancle, isCostEnergy, isLacking});
}

void ItemUnlockView::SetParameters(const Parameters& args) {
  auto price = args.Get<uint32_t>(3);
  bool showCancle = args.Get<bool>(4), isCostEnergy = args.Get<bool>(5);
  title->text = args.Get<std::string>(0);
  desc->text = args.Get<std::string>(1);
  ground->sprite = FindSprite(args.Get(6, false) ? "MainTexture/row" : "MainTexture/note");
  desc2->text = args.Get<std::string>(2);
  cost->text = std::to_string(price);
  costIcon->SetActive(showCancle && price != 0 && !isCostEnergy);
  cancelBtn->SetActive(showCancle || isCostEnergy);
  grid->ResetPosition();
}

void ItemUnlockView::Sure() {
  // Runs a copy, since the answer may open another question and overwrite callBack.
  if (CallBack answer = callBack) answer();
  Close();
}
