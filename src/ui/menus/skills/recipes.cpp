/*
 * Answers what the panels ask about a row of the recipe table, and composes a recipe for essence
 * or, when that is short, for dewdrops. StatusOf and Held look the recipe up again on each call,
 * so no result is kept here. Compose pays at once when the essence suffices; otherwise it opens
 * ComposeRepiceDiamondView, whose callback carries the payment on when the player agrees.
 */
#include "ui/menus/skills/recipes.h"

#include "data/player/client_data_util.h"
#include "data/player/net_send.h"
#include "data/player/profile_lists.h"
#include "data/tables/cells.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"

using namespace Menu;

COMPONENT(ComposeRepiceDiamondView);

namespace Recipes {
RecipeStatus StatusOf(const SkillRecipeVo& recipe) { return RecipeStatus(ClientDataUtil::RecipeCondition(recipe.Id)); }

GameOldProto::SkillRecipe* Held(const SkillRecipeVo& recipe) {
  return Find(Profile().mutable_skillrecipes(), &GameOldProto::SkillRecipe::id, recipe.Id);
}

const SkillRecipeVo* EquippedFor(const std::string& command) {
  for (const SkillRecipeVo& recipe : SkillRecipeCFG::items)
    if (recipe.Command == command && StatusOf(recipe) == RecipeStatus::Equiped) return &recipe;
  return nullptr;
}

std::vector<const SkillRecipeVo*> Listed() {
  std::vector<const SkillRecipeVo*> recipes;
  for (const SkillRecipeVo& recipe : SkillRecipeCFG::items)
    if (recipe.IsShow) recipes.push_back(&recipe);
  return recipes;
}

bool IsNew(const SkillRecipeVo& recipe) { return Held(recipe) && Held(recipe)->isnew(); }

void MarkSeen(const SkillRecipeVo& recipe) {
  if (!IsNew(recipe)) return;
  Held(recipe)->set_isnew(false);
  LocalData::SaveUserData();
}

std::string SkillName(const SkillRecipeVo& recipe) { return Say(SkillCFG::items[recipe.SkillId].Name); }

void ShowType(const SkillRecipeVo& recipe, Image* skillType) {
  constexpr const char* signs[] = {"Icon_Attpower", "Icon_ControlPower", "Icon_HealPower", "Icon_AssitPower"};
  // Types count from 1. The comparison is unsigned, so a type of 0 becomes a huge number and fails
  // the test just as 5 does; the image then keeps its former picture.
  if (recipe.SkillType - 1 < std::size(signs)) ShowIcon(skillType, signs[recipe.SkillType - 1], "MainTexture2");
  skillType->node->SetActive(true);
}

void ShowLevel(const SkillRecipeVo& recipe, StarRow* stars, Image* skillType) {
  ShowType(recipe, skillType);
  stars->Show(recipe.SkillStar);
}

uint32_t MissingEnergy(const SkillRecipeVo& recipe) {
  uint32_t cost = AmountOf(recipe.Cost).count;
  // The min keeps the unsigned subtraction from wrapping: a cost of 50 with 80 in hand gives 0,
  // with 30 in hand 20.
  return cost - std::min(cost, LocalData::ElementEnergy());
}

bool CanComposeNow(const SkillRecipeVo& recipe) {
  return StatusOf(recipe) == RecipeStatus::HaveRecipeNoCompose && MissingEnergy(recipe) == 0;
}

uint32_t PriceOnEquipTab(uint32_t missing) {
  // Counts in hundredths and drops the last digit before rounding up: 1209 becomes 120 and costs
  // 12, while 1210 becomes 121 and costs 13.
  auto hundredths = uint32_t(std::nearbyint(std::stod(ParameterText(Tuning::DewdropsPerEssence)) * missing * 100));
  return (hundredths / 10 + 9) / 10;
}

uint32_t PriceInList(uint32_t missing) {
  auto hundredths = uint32_t(std::round(std::stof(ParameterText(Tuning::DewdropsPerEssence)) * float(missing) * 100));
  // Here a single hundredth counts: 1201 costs 13, 1200 costs 12.
  return (hundredths + 99) / 100;
}

void Compose(const SkillRecipeVo& recipe, PriceRule priceOf) {
  auto composeFor = [&recipe](Currency currency, uint32_t price) {
    // Checked when the payment starts, which for dewdrops is after the question, so a recipe
    // composed meanwhile is not paid for again.
    if (StatusOf(recipe) != RecipeStatus::HaveRecipeNoCompose) return;
    Pay(currency, price, [&recipe] {
      NetSend::ComposeSkillRepice(recipe.Id);
      LocalData::SaveUserData();
      Sound(Sounds::Done);
    });
  };
  uint32_t missing = MissingEnergy(recipe);
  if (missing == 0) return composeFor(Currency::ElementEnergy, AmountOf(recipe.Cost).count);
  uint32_t price = priceOf(missing);
  ComposeRepiceDiamondView::Open(int(missing), int(price), Say(Texts::Pay),
                                 [=] { composeFor(Currency::Diamond, price); });
}
}  // namespace Recipes

void ComposeRepiceDiamondView::Open(int energyNum, int diamondNum, const std::string& confirmTxt, CallBack callBack_) {
  callBack = std::move(callBack_);
  Windows::Open(WindowKey::ComposeRepiceDiamondView, {energyNum, diamondNum, confirmTxt});
}

void ComposeRepiceDiamondView::SetParameters(const Parameters& args) {
  energyCostNum->text = std::to_string(args.Get<int>(0));
  cost->ShowDewdrops(uint32_t(args.Get<int>(1)));
  confirm->text = args.Get<std::string>(2);
}

void ComposeRepiceDiamondView::Sure() {
  // A copy is called because the answer may open another question, which would replace the static
  // callback while it runs.
  if (CallBack answer = callBack) answer();
  Close();
}
