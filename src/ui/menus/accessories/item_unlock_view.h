// Asks before a slot or a trinket is unlocked. It checks nothing: the callback pays and unlocks.
#pragma once
#include "ui/menus/menu.h"

class ItemUnlockView : public MenuView {
 public:
  using CallBack = std::function<void()>;
  // A price in essence is told in the lines, not beside a dewdrop. The first line is red if he lacks what it names.
  static void Open(const std::string& title, const std::string& str1, const std::string& str2, uint32_t cost,
                   bool showCancle, CallBack callBack_, bool isCostEnergy = false, bool isLacking = false);

  void SetParameters(const Parameters& args) override;
  void Sure();
  MORE_FIELDS(BaseView, title, desc, desc2, cost, costIcon, cancelBtn, grid, ground)
  MORE_OPERATIONS(BaseView, Sure)

 private:
  static inline CallBack callBack;  // of the latest question

  Handle<Text> title, desc, desc2, cost;
  Handle<Node> costIcon, cancelBtn;
  Handle<Image> ground;  // of the first line
  Handle<Grid> grid;
};
