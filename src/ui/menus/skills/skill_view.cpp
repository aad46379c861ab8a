/*
 * Fills a window with the spells that a set of elements yields and describes a chosen spell or
 * recipe in a tip. SetParameters and the event of an equipped recipe lead to
 * UpdateCurSkillItemWithEleIds, which rebuilds the row of cells. Those cells, like the cells of
 * the recipe list, pass an id to ShowSkillTip together with a flag, because skills and recipes are
 * looked up in separate tables and the number alone does not tell which is meant. ShowSkillTip
 * keeps the id in showId, and TransToEquip later reads it as a recipe id, so the latest tip must
 * then be that of a recipe.
 */
#include "ui/menus/skills/skill_view.h"

#include "actors/body/actor_data.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/player/net_send.h"
#include "data/tables/cells.h"
#include "data/tables/text_keys.h"
#include "ui/menus/skills/skill_equip_view.h"

using namespace Menu;

namespace {
// Runs through the whole table without stopping, so of several recipes for one skill the last row
// wins. Null if there is none.
const SkillRecipeVo* RecipeOfSkill(uint32_t skillId) {
  const SkillRecipeVo* last = nullptr;
  for (const SkillRecipeVo& recipe : SkillRecipeCFG::items)
    if (recipe.SkillId == skillId) last = &recipe;
  return last;
}

// The first matching combination goes before any recipe; a skill found in neither table gives an
// empty string.
std::string CommandOf(const SkillVo& skill) {
  for (const SkillComboVo& combo : SkillComboCFG::items)
    if (combo.SkillId == skill.Id) return combo.Command;
  const SkillRecipeVo* recipe = RecipeOfSkill(skill.Id);
  return recipe ? recipe->Command : "";
}

std::string AttColor(uint32_t element) {
  constexpr const char* colors[] = {"#ff4203", "#0fa3ff", "#a5ff39", "#ffcb01", "#b5f5ff", "#eb57ff"};
  std::string name = ItemName(ElementItem(element));
  // The subtraction is unsigned, so element 0 wraps to a huge number and fails the test just as 7
  // does; both get the plain name. Element 1 takes the first color and 6 the last.
  return element - 1 < std::size(colors) ? Tinted(colors[element - 1], " " + name + " ") : name;
}

// An entry in the list of all three-element spells.
class SkillEquipRepiceItem : public Component {
 public:
  void SetData(const SkillRecipeVo& recipe) {
    // Keeps the address and not a copy: the row must outlive the cell, and SetData must run before
    // SelectRepice.
    skillRecipeVo = &recipe;
    skillName->text = Recipes::SkillName(recipe);
    mask->SetActive(!Recipes::Held(recipe));
    newSkill->SetActive(Recipes::IsNew(recipe));
    ShowItemIcon(icon, recipe.Id);
  }
  void SelectRepice() {
    Recipes::MarkSeen(*skillRecipeVo);
    skillView->ShowSkillTip(skillRecipeVo->Id, true, node->WorldPosition());
    Mark(selected, node);
  }
  FIELDS(icon, skillName, mask, newSkill, selected, skillView)
  OPERATIONS(SelectRepice)

 private:
  Handle<Image> icon;
  Handle<Text> skillName;
  Handle<Node> mask, newSkill, selected;
  Handle<SkillView> skillView;
  const SkillRecipeVo* skillRecipeVo = nullptr;
};

class AllThreeSkill : public Component {
 public:
  void OnShown() override {
    auto& held = *Profile().mutable_skillrecipes();
    // Sorts the profile's own list by id, not a copy of it; the pointer iterators swap pointers
    // instead of whole messages.
    std::sort(held.pointer_begin(), held.pointer_end(), [](auto* a, auto* b) { return a->id() < b->id(); });
    Fill(itemRepiceList, itemRepicePrefab, Recipes::Listed(),
         [](SkillEquipRepiceItem& cell, const SkillRecipeVo* recipe) { cell.SetData(*recipe); });
    FitList(contentTran);
    help->SetPage({Texts::RecipesExplained});
  }
  FIELDS(itemRepicePrefab, contentTran, help)

 private:
  Handle<Node> itemRepicePrefab;
  Handle<Grid> contentTran;
  Handle<HelpPanel> help;
  std::vector<Handle<SkillEquipRepiceItem>> itemRepiceList;
};
}  // namespace

COMPONENT(CurrSkillItem);
COMPONENT(SkillEquipRepiceItem);
COMPONENT(AllThreeSkill);
COMPONENT(SkillView);

void CurrSkillItem::SetData(const SkillComboVo& combo) {
  const SkillRecipeVo* recipe = combo.ComboType == ComboType::ThreeElements ? RecipeOfSkill(combo.SkillId) : nullptr;
  _skillId = combo.SkillId;
  // Zero stands for "no recipe" here, and OnClick chooses the kind of tip by it.
  _recipeId = recipe ? recipe->Id : 0;
  skillName->text = Say(SkillCFG::items[_skillId].Name);
  elements->Show(combo.Command);
}

void CurrSkillItem::SetData(const SkillRecipeVo& equipped) {
  _skillId = equipped.SkillId;
  // The recipe is in use already, so its id is left out: a click then opens the tip of the skill,
  // without the button that leads to the recipe.
  _recipeId = 0;
  skillName->text = Recipes::SkillName(equipped);
  elements->Show(equipped.Command);
}

void CurrSkillItem::OnClick() {
  if (auto* parentView = node->GetInParents<SkillView>())
    parentView->ShowSkillTip(_recipeId ? _recipeId : _skillId, _recipeId != 0, node->WorldPosition());
}

void SkillView::OnCreated() {
  // The number of the current tab is the index into the titles, so their order must follow that of
  // the tabs, and a fourth tab would need a fourth title.
  tabs->onOpen = [this] {
    constexpr const char* titles[] = {Texts::Compose, Texts::ThreeElements, Texts::Recipes};
    title->ShowKey(titles[tabs->Current()]);
    CloseTip();
  };
}

void SkillView::OnShown() {
  actorName->text = Say(ActorCFG::items[Profile().actorid()].Name);
  ShowBigIcon(actorIcon, ClientData::DressOf(Profile().actorid()).BigIcon);
  tabs->Open(equipTab);
  NetSend::AddFlag(GameOldProto::GuideSkill);
  // An equipped recipe replaces a spell in the row, so the row is built again.
  heard.Add(EventType::EquipSkillRepiceSuccess, {this, &SkillView::UpdateCurSkillItem});
  heard.Add(EventType::RepiceComposeSuccess, {this, &SkillView::ShowComposeTip});
  HearPurse(&SkillView::ShowComposeTip);
  ShowComposeTip();
}

void SkillView::ShowComposeTip() {
  // A single recipe that can be composed is enough to light the sign.
  composeTip->SetActive(
      std::any_of(SkillRecipeCFG::items.begin(), SkillRecipeCFG::items.end(), Recipes::CanComposeNow));
}

// Only now the first page is shown, and has listed the spells of the combination that it begins with.
void SkillView::SetParameters(const Parameters&) { UpdateCurSkillItem(); }

void SkillView::UpdateCurSkillItem() { UpdateCurSkillItemWithEleIds(HeroElements()); }

// The three-element spell comes last; a recipe in use takes its place.
void SkillView::UpdateCurSkillItemWithEleIds(const std::vector<uint32_t>& elementIds) {
  std::vector<const SkillComboVo*> combos;
  // Nothing is sorted here: the cells follow the order of the table rows.
  for (const SkillComboVo& combo : SkillComboCFG::items)
    if (combo.Switch && combo.ComboType && combo.Career == ClientData::actorData->cfgId &&
        IsMadeOf(combo.Command, elementIds))
      combos.push_back(&combo);
  Fill(currSkillItems, currSkillPrefab, combos, [](CurrSkillItem& cell, const SkillComboVo* combo) {
    const SkillRecipeVo* equipped =
        combo->ComboType == ComboType::ThreeElements ? Recipes::EquippedFor(combo->Command) : nullptr;
    equipped ? cell.SetData(*equipped) : cell.SetData(*combo);
  });
  currSkillGrid->ResetPosition();
}

void SkillView::ShowSkillTip(uint32_t id, bool isRecipeId, Vec3 pos) {
  showId = id;
  const SkillRecipeVo* recipe = isRecipeId ? &SkillRecipeCFG::items[id] : nullptr;
  const SkillVo& skill = SkillCFG::items[recipe ? recipe->SkillId : id];
  skillName->text = Say(skill.Name);
  skillDes->text = Say(skill.Description);
  ShowEnergyLine(skill);
  ShowDamageElements(skill);
  ShowElementIcon(skill);
  // The pointer serves as a yes or no: button, type and stars show for a recipe and hide for a
  // plain skill.
  for (Node* part : {transToBtn.Get(), skillType->node, elementsStars2->node}) part->SetActive(recipe);
  if (recipe) Recipes::ShowLevel(*recipe, elementsStars2, skillType);
  skillTipLayer->SetActive(true);
  PlaceOnScreen(skillTip, pos);
}

// Single elements give energy, the others take it.
void SkillView::ShowEnergyLine(const SkillVo& skill) {
  // The test on both ends relies on OneElement having the lowest value and ThreeElements the
  // highest of the types with an energy line.
  if (skill.ComboType < ComboType::OneElement || skill.ComboType > ComboType::ThreeElements) return;
  bool gives = skill.ComboType == ComboType::OneElement;
  cdTxt->ShowKey(gives ? Texts::Gives : Texts::Costs);
  cdTimeTxt->text = gives ? Say(Texts::EnergyAHit, {Energy(skill.SpGet)}) : "";
  costMp->Show(gives ? 0 : skill.SpCost);
}

void SkillView::ShowDamageElements(const SkillVo& skill) {
  // Emptied first because the loop appends. Amounts with item id 0 are skipped, a slash goes
  // before each name but the first, and with no names at all the whole line is hidden.
  attsTxt->text = "";
  for (Amount damage : AmountsOf(skill.BaseDamage))
    if (uint32_t element = damage.itemId) attsTxt->text += (attsTxt->text.empty() ? "" : "/") + AttColor(element);
  dmgAttributeTxt->SetActive(!attsTxt->text.empty());
}

void SkillView::ShowElementIcon(const SkillVo& skill) {
  std::vector<uint32_t> elements = NumbersOf(CommandOf(skill));
  elementIcons1->Show(elements);
  // Looked up by the skill, so the output can also appear in a tip that was opened without a
  // recipe id.
  const SkillRecipeVo* recipe = elements.size() == 3 ? RecipeOfSkill(skill.Id) : nullptr;
  output->text = recipe ? Say(recipe->Loot2) : "";
  output->node->SetActive(!output->text.empty());
}

void SkillView::TransToEquip() {
  tabs->Open(equipTab);
  // Takes showId for a recipe id; ShowSkillTip shows transToBtn for recipes only.
  skillEquipView->GoTo(SkillRecipeCFG::items[showId]);
}
