// The recipe book's last page: all that is still to be composed, what he holds first.
#include "core/services/event_type.h"
#include "data/player/net_send.h"
#include "data/tables/text_keys.h"
#include "ui/menus/skills/recipes.h"
#include "ui/widgets/pop_up.h"

using namespace Menu;

namespace {
// A cell of the list, for one recipe. It keeps the table row that it shows and hands it to the
// view when clicked.
class SkillRepiceItem : public Component {
 public:
  void SetData(const SkillRecipeVo& recipe) {
    skillRecipeVo = &recipe;
    skillName->text = ItemName(recipe.Id);
    ShowItemIcon(icon, recipe.Id);
    elementImages->Show(recipe.Command);
    ShowReady();
    mask->SetActive(!Recipes::Held(recipe));
  }
  // Compares addresses, which works because the recipes come from the table by pointer. A hidden
  // cell shows nothing, even if it still points at a row.
  bool Shows(const SkillRecipeVo& recipe) const { return node->IsActiveSelf() && skillRecipeVo == &recipe; }
  void ShowReady() { learnBg->SetActive(Recipes::CanComposeNow(*skillRecipeVo)); }
  void SelectRepice();
  FIELDS(icon, skillName, mask, learnBg, elementImages)
  OPERATIONS(SelectRepice)

 private:
  Handle<Image> icon;
  Handle<Text> skillName;
  Handle<Node> mask, learnBg;
  Handle<ElementRow> elementImages;
  const SkillRecipeVo* skillRecipeVo = nullptr;
};

// Switches between the list with its details and the result of composing. A purchase or a
// composition rebuilds the list, while a change of the purse just refreshes the marks and the
// price.
class SkillRepiceView : public Hearing<> {
 public:
  void OnShown() override {
    help->SetPage({Texts::WhereRecipesComeFrom, Texts::ComposingCostsEssence, Texts::DewdropsHelpOut},
                  GameOldProto::GuideSkillRepice);
    help->OpenIfUnread();
    ShowResult(false);
    UpdateRepice();
    heard.Add(EventType::RepiceComposeSuccess, {this, &SkillRepiceView::OnComposeSuccess});
    heard.Add(EventType::FreshShop, {this, &SkillRepiceView::OnBought});
    HearPurse(&SkillRepiceView::ShowReady);
  }

  void ShowRepice(const SkillRecipeVo& recipe, Node* cell) {
    // Set before ShowDiamondPrice, which reads it, and kept for the buttons.
    curSkillRecipeVo = &recipe;
    Mark(selectIcon, cell);
    Recipes::ShowLevel(recipe, starts, skillType);
    bool isHeld = Recipes::Held(recipe);
    Amount cost = AmountOf(recipe.Cost);
    // Holding the recipe is enough for the button: when essence is short, Compose asks for
    // dewdrops instead.
    composeBtn->SetActive(isHeld);
    composeBtnTxt->text = std::to_string(cost.count);
    ShowItemIcon(energyIcon, cost.itemId);
    ShowDiamondPrice();
    outputTxt->text = isHeld ? "" : Say(recipe.Loot2);
    repiceName->text = Recipes::SkillName(recipe);
    repiceDesc->text = ItemDescription(recipe.Id);
    ShowItemIcon(skillIcon, recipe.Id);
    subView1->SetActive(true);
    noselected->SetActive(false);
  }
  void SkillTypeTip() {
    Recipes::ShowType(*curSkillRecipeVo, tipImage);
    constexpr const char* kinds[] = {Texts::RecipeAttacks, Texts::RecipeControls, Texts::RecipeHeals,
                                     Texts::RecipeSupports};
    // A type of 0 wraps to 4294967295 and fails the test as 5 does, so the text stays as it was.
    if (uint32_t kind = curSkillRecipeVo->SkillType - 1; kind < std::size(kinds)) tipText->ShowKey(kinds[kind]);
    skillTypeTip->ShowAt(skillType->node->WorldPosition() + Vec3{0, -66, 0});
  }
  void ComposeRepice() { Recipes::Compose(*curSkillRecipeVo, Recipes::PriceInList); }
  void EquipRepice() {
    // curSkillRecipeVo still points to the recipe just composed, since rebuilding the list does
    // not clear it. If that one is already in use no request goes out, but the result closes
    // either way.
    if (Recipes::StatusOf(*curSkillRecipeVo) == RecipeStatus::ComposeNotEquip)
      NetSend::EquipSkillRepice(curSkillRecipeVo->Id);
    ReturnBack();
  }
  void ReturnBack() { ShowResult(false); }
  FIELDS(subView1, subView2, help, noselected, selectIcon, itemPrefab, itemGrid, skillIcon, repiceName, repiceDesc,
         composeBtnTxt, energyIcon, outputTxt, diamondCost, composeBtn, diamondTip, skillType, starts, skillTypeTip,
         tipImage, tipText, composeNewName, composeNewIcon, composeNewSkillName, composeNewSkillDesc, composeResultTxt,
         composeElements)
  OPERATIONS(SkillTypeTip, ComposeRepice, EquipRepice, ReturnBack)

 private:
  // What can be composed now, and at which price the chosen one.
  void ShowReady() {
    for (SkillRepiceItem* cell : itemList) cell->ShowReady();
    if (curSkillRecipeVo) ShowDiamondPrice();
  }
  void ShowDiamondPrice() {
    uint32_t missing = Recipes::MissingEnergy(*curSkillRecipeVo);
    diamondTip->SetActive(Recipes::Held(*curSkillRecipeVo) && missing != 0);
    // The same rule as in ComposeRepice, so the price shown is worked out like the one he is asked
    // for.
    diamondCost->ShowDewdrops(Recipes::PriceInList(missing));
  }

  void ShowResult(bool isShown) {
    subView2->SetActive(isShown);
    help->node->SetActive(!isShown);
  }

  // Nothing is selected afterwards.
  void UpdateRepice() {
    std::vector<const SkillRecipeVo*> recipes = Recipes::Listed();
    // Drops both later states, composed and equipped, which relies on the order of the enum.
    std::erase_if(recipes, [](auto* recipe) { return Recipes::StatusOf(*recipe) >= RecipeStatus::ComposeNotEquip; });
    std::stable_sort(recipes.begin(), recipes.end(), [](auto* a, auto* b) {
      // false sorts before true, so held recipes lead: a held one with SkillSort 9 gives (false,
      // 9) and precedes a lacking one with (true, 1). Equal pairs stay in the order of the table.
      return std::pair(!Recipes::Held(*a), a->SkillSort) < std::pair(!Recipes::Held(*b), b->SkillSort);
    });
    Fill(itemList, itemPrefab, recipes, [](SkillRepiceItem& cell, auto* recipe) { cell.SetData(*recipe); });
    FitList(itemGrid);
    ShowReady();
    noselected->SetActive(true);
    subView1->SetActive(false);
    selectIcon->SetActive(false);
  }

  // The shop, opened over this window, may have sold him a recipe. What he had chosen stays so.
  void OnBought() {
    // Read before UpdateRepice, which hides subView1 and with it the sign that something is
    // chosen. curSkillRecipeVo alone does not tell, as it outlives the selection.
    const SkillRecipeVo* chosen = subView1->IsActiveSelf() ? curSkillRecipeVo : nullptr;
    UpdateRepice();
    // Selecting again redraws the details, so the compose button appears for a recipe that he now
    // holds.
    for (SkillRepiceItem* cell : itemList)
      if (chosen && cell->Shows(*chosen)) cell->SelectRepice();
  }

  void OnComposeSuccess() {
    if (!curSkillRecipeVo) return;
    // The row belongs to the table and not to a cell, so the reference stays valid while the list
    // is rebuilt.
    const SkillRecipeVo& recipe = *curSkillRecipeVo;
    UpdateRepice();
    ShowResult(true);
    ShowEffect("UI_NewSpellPop", 2, composeNewName, {0, 30});
    ShowItemIcon(composeNewIcon, recipe.Id);
    composeNewSkillName->text = ItemName(recipe.Id);
    composeNewSkillDesc->text = ItemDescription(recipe.Id);
    composeElements->Show(recipe.Command);
    // Looked up by the elements, so this may name another recipe of the same combination; with
    // none in use the text is empty.
    const SkillRecipeVo* equipped = Recipes::EquippedFor(recipe.Command);
    composeResultTxt->text = equipped ? Say(Texts::NowInUse) + " " + ItemName(equipped->Id) : "";
  }

  Handle<HelpPanel> help;
  Handle<Node> noselected, selectIcon, itemPrefab;
  Handle<Grid> itemGrid;
  std::vector<Handle<SkillRepiceItem>> itemList;
  const SkillRecipeVo* curSkillRecipeVo = nullptr;

  Handle<Node> subView1, composeBtn, diamondTip;  // the details
  Handle<Image> skillIcon, energyIcon, skillType, tipImage;
  Handle<Text> repiceName, repiceDesc, composeBtnTxt, outputTxt, tipText;
  Handle<NeedAmount> diamondCost;
  Handle<StarRow> starts;
  Handle<PopUp> skillTypeTip;

  Handle<Node> subView2, composeNewName;  // what has just been composed
  Handle<Image> composeNewIcon;
  Handle<Text> composeNewSkillName, composeNewSkillDesc, composeResultTxt;
  Handle<ElementRow> composeElements;
};

// The cell finds its view among its parents, so it has to sit inside it. Defined down here because
// the view's complete type is needed.
void SkillRepiceItem::SelectRepice() { node->GetInParents<SkillRepiceView>()->ShowRepice(*skillRecipeVo, node); }
}  // namespace

COMPONENT(SkillRepiceItem);
COMPONENT(SkillRepiceView);
