// The trick that a dress brings, as the hero's window and the wardrobe show it.
#pragma once
#include "data/tables/actor_tables.h"
#include "data/tables/gear_tables.h"
#include "data/tables/language_manager.h"
#include "ui/menus/menu.h"

class DressTip : public Component {
 public:
  void Show(const DressVo& dress) {
    node->SetActive(dress.Element != 0);
    if (dress.Element == 0) return;
    const SkillVo& trick = SkillCFG::items[dress.TriggerSkillId];
    tipNameTxt->text = Say(trick.Name);
    tipDescTxt->text = Say(trick.Description);
    Menu::ShowIcon(tipImage, "Icon_ElementUp_" + std::to_string(dress.Element));
  }
  FIELDS(tipNameTxt, tipDescTxt, tipImage)

 private:
  Handle<Text> tipNameTxt, tipDescTxt;
  Handle<Image> tipImage;
};
