// Asks before a slot or a trinket is unlocked. It checks nothing: the callback pays and unlocks.
#pragma once
#include "ui/menus/menu.h"

class ItemUnlockView : public MenuView {
 public:
  using CallBack = std::function<void()>;
  struct Question {
    std::string title, str1, str2;
    uint32_t cost = 0;  // in dewdrops; shown only beside a cancel button
    bool showCancle = false;
    bool isCostEnergy = false;  // he pays in essence: the lines say how much
    bool isLacking = false;     // he has too little of what the first line names
  };
  static void Open(const Question& question, CallBack callBack_);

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
