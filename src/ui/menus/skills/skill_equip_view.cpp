/*
 * Runs the page where the player picks a combination of elements, then one of its recipes, and
 * composes or equips that recipe. Selecting a combination refills the recipe cells; a recipe in
 * use clicks itself during that fill and so brings up its details. Clicking a recipe stores it as
 * the current one, on which the buttons and the later events work. The buttons do not redraw the
 * page themselves: it follows when a success event or a change of the purse arrives.
 */
#include "ui/menus/skills/skill_equip_view.h"

#include "actors/body/actor_data.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/player/net_send.h"
#include "data/tables/text_keys.h"
#include "engine/ui/scroll_rect.h"
#include "ui/menus/skills/skill_view.h"

using namespace Menu;

COMPONENT(SkillEquipElementItem);
COMPONENT(SKillItem);
COMPONENT(SkillEquipView);

namespace {
std::vector<const SkillRecipeVo*> RecipesFor(const std::string& command) {
  std::vector<const SkillRecipeVo*> recipes = Recipes::Listed();
  std::erase_if(recipes, [&](const SkillRecipeVo* recipe) { return recipe->Command != command; });
  return recipes;
}

// Something new goes before something that can be composed.
void ShowNews(Image* mark, const std::vector<const SkillRecipeVo*>& recipes) {
  auto any = [&](auto test) {
    return std::any_of(recipes.begin(), recipes.end(), [&](const SkillRecipeVo* recipe) { return test(*recipe); });
  };
  if (any(Recipes::IsNew)) ShowIcon(mark, "UI_NewSpellPop", "MainTexture2");
  else if (any(Recipes::CanComposeNow)) ShowIcon(mark, "btn_DailySupRed", "MainTexture");
  else mark->node->SetActive(false);
}
}  // namespace

std::vector<uint32_t> HeroElements() {
  std::vector<uint32_t> elements;
  for (uint32_t element : ClientData::actorData->elements) elements.push_back(element);
  return elements;
}

bool IsMadeOf(const std::string& command, const std::vector<uint32_t>& elementIds) {
  for (uint32_t element : NumbersOf(command))
    if (std::find(elementIds.begin(), elementIds.end(), element) == elementIds.end()) return false;
  return true;
}

void SkillEquipElementItem::SetData(const std::string& command) {
  elements_ = command;
  ShowNews(newTip, RecipesFor(command));
  elementIcons->Show(command);
  const SkillRecipeVo* equipped = Recipes::EquippedFor(command);
  skillName->text = Tinted("#fff4cc", equipped ? Recipes::SkillName(*equipped) : Say(Texts::NoSpellHere));
  // Hidden first, so that a combination without a recipe in use shows no icon from an earlier
  // filling.
  icon->node->SetActive(false);
  if (equipped) ShowItemIcon(icon, equipped->Id);
}

void SkillEquipElementItem::SelectElement() {
  skillEquipView->SelectElementNew(elements_);
  Mark(selected, node);
}

void SKillItem::SetData(const SkillRecipeVo& row) {
  // The address is kept, and CellOf compares by it, so the row has to be the one in the table and
  // not a copy.
  recipe = &row;
  RecipeStatus status = Recipes::StatusOf(row);
  ShowNews(canCompose, {&row});
  ShowItemIcon(icon, row.Id);
  // Relies on the order of the enum: composed and equipped recipes are opaque, the two earlier
  // states get about 0.47.
  icon->color.a = status >= RecipeStatus::ComposeNotEquip ? 1 : 120 / 255.f;
  board->SetActive(status == RecipeStatus::Equiped);
}

void SKillItem::OnClick() {
  skillEquipView->OnSkillItemClick(*recipe);
  Mark(select, node);
  Recipes::MarkSeen(*recipe);
}

// It begins with the elements of his weapon, if that has three.
void SkillEquipView::OnShown() {
  skillContent->SetActive(false);
  help->SetPage(
      {Texts::RecipesExplained, Texts::ElementsThenRecipe, Texts::BlueDotsExplained, Texts::BossesKeepRecipes},
      GameOldProto::GuideSkillEquip);
  help->OpenIfUnread();
  Fill(itemElementList, itemElementPrefab, ElementSortCFG::items,
       [](SkillEquipElementItem& cell, const ElementSortVo& row) { cell.SetData(row.Command); });
  FitList(itemElementGrid);
  // The first row stands in when no combination fits; if several fit, the last one wins. An empty
  // list makes at(0) throw.
  SkillEquipElementItem* first = itemElementList.at(0);
  for (SkillEquipElementItem* cell : itemElementList)
    if (IsMadeOf(cell->elements_, HeroElements())) first = cell;
  ScrollTo(*first);
  heard.Add(EventType::RepiceComposeSuccess, {this, &SkillEquipView::OnComposeSuccess});
  heard.Add(EventType::EquipSkillRepiceSuccess, {this, &SkillEquipView::OnEquipRepice});
  HearPurse(&SkillEquipView::OnPurseChanged);
}

SkillEquipElementItem& SkillEquipView::CellOf(const std::string& command) const {
  for (SkillEquipElementItem* cell : itemElementList)
    if (cell->elements_ == command) return *cell;
  throw std::out_of_range("ElementSort has no row " + command);
}

SKillItem* SkillEquipView::CellOf(const SkillRecipeVo& recipe) const {
  // Inactive cells are passed over, since one may still point at a recipe of an earlier list.
  for (SKillItem* cell : skillItems)
    if (cell->node->IsActiveSelf() && cell->recipe == &recipe) return cell;
  return nullptr;
}

void SkillEquipView::ScrollTo(SkillEquipElementItem& cell) {
  // The place is measured from the end of the list: the first of 5 cells has 4 after it and gets
  // 1, the third 0.5, the last 0. The max keeps a single cell from dividing by zero.
  auto after = itemElementList.end() - std::find(itemElementList.begin(), itemElementList.end(), &cell) - 1;
  float place = float(after) / std::max(float(itemElementList.size() - 1), 1.f);
  cell.node->GetInParents<ScrollRect>()->SetVerticalPosition(place);
  cell.SelectElement();
}

void SkillEquipView::GoTo(const SkillRecipeVo& recipe) {
  // Comes first, because selecting the combination refills skillItems; before that, the recipe may
  // have no cell. A recipe that is not listed leaves just the combination selected.
  ScrollTo(CellOf(recipe.Command));
  if (SKillItem* cell = CellOf(recipe)) cell->OnClick();
}

void SkillEquipView::SelectElementNew(const std::string& elements) {
  selectIcon2->SetActive(false);
  Fill(skillItems, skillItemPrefab, RecipesFor(elements), [](SKillItem& cell, const SkillRecipeVo* recipe) {
    // Comes before the click, because OnClick reads the recipe that this stores.
    cell.SetData(*recipe);
    if (Recipes::StatusOf(*recipe) == RecipeStatus::Equiped) cell.OnClick();
  });
  skills->ResetPosition();
  skillView->UpdateCurSkillItemWithEleIds(NumbersOf(elements));
}

void SkillEquipView::OnSkillItemClick(const SkillRecipeVo& recipe) {
  curSkillRecipeVo = &recipe;
  const SkillVo& skill = SkillCFG::items[recipe.SkillId];
  skillName->text = Say(skill.Name);
  skillDes->text = Say(skill.Description);
  costMp->Show(skill.SpCost);
  elementIcons1->Show(recipe.Command);
  Recipes::ShowLevel(recipe, elementsStars2, skillType);
  RecipeStatus status = Recipes::StatusOf(recipe);
  outPut->text = status == RecipeStatus::WithoutRecipe ? Say(recipe.Loot2) : "";
  composeBtn->SetActive(status == RecipeStatus::HaveRecipeNoCompose);
  equipBtn->SetActive(status == RecipeStatus::ComposeNotEquip);
  equippedTxt->SetActive(status == RecipeStatus::Equiped);
  // Both states before composing show the costs, so he sees them without the recipe too; the
  // recipe then counts as lacking.
  costTipContent->SetActive(status < RecipeStatus::ComposeNotEquip);
  if (status < RecipeStatus::ComposeNotEquip) ShowCosts(recipe, status != RecipeStatus::WithoutRecipe);
  skillContent->SetActive(true);
}

// Composing takes the recipe itself and essence.
void SkillEquipView::ShowCosts(const SkillRecipeVo& recipe, bool isHeld) {
  Amount cost = AmountOf(recipe.Cost);
  uint32_t missing = Recipes::MissingEnergy(recipe);
  ShowIcon(recipeIcon, ItemCFG::items[recipe.Id].DropIcon);
  learnRecipeNum->Show("x1", isHeld);
  ShowItemIcon(learnCostIcon, cost.itemId);
  learnCostNum->Show("x" + std::to_string(cost.count), missing == 0);
  costItem->SetActive(cost.count != 0);
  costGrid->ResetPosition();
  // Dewdrops replace essence but not the recipe, so the offer needs both a held recipe and a
  // shortage.
  diamondTip->SetActive(isHeld && missing != 0);
  // ComposeRepice passes the same rule, so the price shown here is worked out like the one he is
  // asked for.
  diamondCost->ShowDewdrops(Recipes::PriceOnEquipTab(missing));
}

void SkillEquipView::EquipRepice() { NetSend::EquipSkillRepice(curSkillRecipeVo->Id); }

void SkillEquipView::OnEquipRepice(const EventData& event) {
  const SkillRecipeVo& recipe = SkillRecipeCFG::items[event.data[0].Get<uint32_t>()];
  SkillEquipElementItem& cell = CellOf(recipe.Command);
  // The cell is refilled before it is selected; selecting then refills the recipes with their new
  // states and clicks the one now in use.
  cell.SetData(recipe.Command);
  cell.SelectElement();
  skillView->UpdateCurSkillItem();
  ShowEffect("UI_ChangeSpell", 2, cell.node);
  Sound(Sounds::Appears);
}

void SkillEquipView::OnComposeSuccess(const EventData& event) {
  // A success that concerns another recipe than the current one changes nothing here.
  if (!curSkillRecipeVo || event.data.Get<uint32_t>() != curSkillRecipeVo->Id) return;
  OnSkillItemClick(*curSkillRecipeVo);
  if (SKillItem* cell = CellOf(*curSkillRecipeVo)) ShowEffect("UI_ChangeSpell", 2, cell->node);
}

void SkillEquipView::OnPurseChanged() {
  for (SkillEquipElementItem* cell : itemElementList) cell->SetData(cell->elements_);
  for (SKillItem* cell : skillItems) cell->SetData(*cell->recipe);
  // Visible details imply a current recipe, because OnShown hides them and OnSkillItemClick sets
  // the pointer before it shows them.
  if (skillContent->IsActiveSelf()) OnSkillItemClick(*curSkillRecipeVo);
}
