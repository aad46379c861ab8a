// A window that is opened in fights too: alone, the game stands still while it is shown.
#pragma once
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "ui/menus/menu.h"

class PausingView : public MenuView {
 public:
  void OnShown() override {
    if (!GameData::isMultPlayer) GameLogic::isPause.Set(true, this);
  }
  void OnHidden() override {
    MenuView::OnHidden();
    GameLogic::isPause.Set(false, this);
  }
};
