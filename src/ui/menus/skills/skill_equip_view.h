// The recipe book's first page: for every three elements, which of their recipes is in use.
#pragma once
#include "ui/menus/skills/recipes.h"

// Declared ahead because the cells hold handles to the view, and the view holds lists of those
// cells.
class SkillEquipView;
class SkillView;

std::vector<uint32_t> HeroElements();  // of his weapon
// True when each number of the command is among the ids, whatever their order. Further ids do no
// harm, and a number that occurs twice needs to be there just once.
bool IsMadeOf(const std::string& command, const std::vector<uint32_t>& elementIds);

// A combination of three elements.
class SkillEquipElementItem : public Component {
 public:
  // Also redraws a cell in place: called again with its own elements_, it picks up a new recipe in
  // use and new marks without touching the selection.
  void SetData(const std::string& command);
  void SelectElement();
  FIELDS(icon, newTip, elementIcons, skillName, selected, skillEquipView)
  OPERATIONS(SelectElement)

  std::string elements_;

 private:
  Handle<Image> icon, newTip;
  Handle<ElementRow> elementIcons;
  Handle<Text> skillName;
  Handle<Node> selected;
  Handle<SkillEquipView> skillEquipView;
};

// A recipe of the selected combination.
class SKillItem : public Component {
 public:
  void SetData(const SkillRecipeVo& row);
  void OnClick();
  FIELDS(board, icon, canCompose, select, skillEquipView)
  OPERATIONS(OnClick)

  const SkillRecipeVo* recipe = nullptr;

 private:
  Handle<Node> board, select;
  Handle<Image> icon, canCompose;
  Handle<SkillEquipView> skillEquipView;
};

// Stands between the two lists: the cells report their clicks here, and this view fills and
// redraws them in return.
class SkillEquipView : public Hearing<> {
 public:
  void OnShown() override;

  void SelectElementNew(const std::string& elements);
  void OnSkillItemClick(const SkillRecipeVo& recipe);
  void GoTo(const SkillRecipeVo& recipe);  // selects its combination, scrolls there, and selects it
  // Sends the request for the current recipe, which must have been chosen; the page changes with
  // the event that OnEquipRepice hears.
  void EquipRepice();
  void ComposeRepice() { Recipes::Compose(*curSkillRecipeVo, Recipes::PriceOnEquipTab); }
  FIELDS(skillView, help, selectIcon2, itemElementPrefab, itemElementGrid, skills, skillItemPrefab, skillContent,
         skillName, skillDes, elementIcons1, elementsStars2, skillType, costMp, costTipContent, costGrid, recipeIcon,
         learnRecipeNum, costItem, learnCostIcon, learnCostNum, outPut, equipBtn, equippedTxt, composeBtn, diamondTip,
         diamondCost)
  OPERATIONS(EquipRepice, ComposeRepice)

 private:
  SkillEquipElementItem& CellOf(const std::string& command) const;
  SKillItem* CellOf(const SkillRecipeVo& recipe) const;
  void ScrollTo(SkillEquipElementItem& cell);
  void ShowCosts(const SkillRecipeVo& recipe, bool isHeld);
  void OnEquipRepice(const EventData& event);
  void OnComposeSuccess(const EventData& event);
  void OnPurseChanged();

  Handle<SkillView> skillView;
  Handle<HelpPanel> help;
  Handle<Node> selectIcon2, itemElementPrefab, skillItemPrefab;
  Handle<Grid> itemElementGrid, skills, costGrid;
  std::vector<Handle<SkillEquipElementItem>> itemElementList;
  std::vector<Handle<SKillItem>> skillItems;

  Handle<Node> skillContent, costTipContent, costItem, equipBtn, equippedTxt, composeBtn, diamondTip;
  Handle<Text> skillName, skillDes, outPut;
  Handle<NeedAmount> learnRecipeNum, learnCostNum, diamondCost;
  Handle<ElementRow> elementIcons1;
  Handle<StarRow> elementsStars2, costMp;
  Handle<Image> skillType, recipeIcon, learnCostIcon;
  // Points to the table row of the recipe clicked last, by the player or by the filling of the
  // list; null before the first click.
  const SkillRecipeVo* curSkillRecipeVo = nullptr;
};
