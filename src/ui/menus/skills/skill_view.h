// The book-louse's window: the spells that the hero's weapon yields, and beside them the pages of the recipe book.
#pragma once
#include "ui/menus/skills/recipes.h"
#include "ui/widgets/pop_up.h"

class SkillEquipView;
class SkillView;

class CurrSkillItem : public Component {
 public:
  void SetData(const SkillComboVo& combo);
  void SetData(const SkillRecipeVo& equipped);
  void OnClick();
  FIELDS(skillName, elements)
  OPERATIONS(OnClick)

 private:
  Handle<Text> skillName;
  Handle<ElementRow> elements;
  uint32_t _skillId = 0, _recipeId = 0;  // with a recipe the tip leads to it
};

class SkillView : public MenuView {
 public:
  void OnCreated() override;
  void OnShown() override;
  void SetParameters(const Parameters& args) override;

  void UpdateCurSkillItem();  // for the elements of his weapon
  void UpdateCurSkillItemWithEleIds(const std::vector<uint32_t>& elementIds);
  void ShowSkillTip(uint32_t id, bool isRecipeId, Vec3 pos);
  void CloseTip() { skillTipLayer->SetActive(false); }
  void TransToEquip();
  MORE_FIELDS(BaseView, title, tabs, actorName, actorIcon, currSkillPrefab, currSkillGrid, skillTipLayer, skillTip,
              skillName, cdTxt, cdTimeTxt, skillDes, elementIcons1, elementsStars2, costMp, skillType, output,
              dmgAttributeTxt, attsTxt, transToBtn, skillEquipView, composeTip)
  MORE_OPERATIONS(BaseView, CloseTip, TransToEquip)

 private:
  static constexpr size_t equipTab = 0;

  void ShowComposeTip();
  void ShowEnergyLine(const SkillVo& skill);
  void ShowDamageElements(const SkillVo& skill);
  void ShowElementIcon(const SkillVo& skill);

  Handle<Text> title, actorName;
  Handle<Image> actorIcon;
  Handle<Tabs> tabs;
  Handle<Node> composeTip;  // on the tab with the recipes
  Handle<Node> currSkillPrefab;
  Handle<Grid> currSkillGrid;
  std::vector<Handle<CurrSkillItem>> currSkillItems;
  Handle<SkillEquipView> skillEquipView;

  Handle<Node> skillTipLayer, skillTip, dmgAttributeTxt, transToBtn;
  Handle<Text> skillName, cdTxt, cdTimeTxt, skillDes, output, attsTxt;
  Handle<ElementRow> elementIcons1;
  Handle<StarRow> elementsStars2, costMp;
  Handle<Image> skillType;
  uint32_t showId = 0;  // the recipe or the skill of the latest tip
};
