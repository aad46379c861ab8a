// What the panels of the recipe book share: the state of a recipe, how it is shown, and composing it.
#pragma once
#include "data/tables/tables.h"
#include "ui/menus/menu_parts.h"

enum class RecipeStatus { WithoutRecipe = 1, HaveRecipeNoCompose, ComposeNotEquip, Equiped };

namespace Recipes {
RecipeStatus StatusOf(const SkillRecipeVo& recipe);
GameOldProto::SkillRecipe* Held(const SkillRecipeVo& recipe);  // none while he lacks it
const SkillRecipeVo* EquippedFor(const std::string& command);  // none when nothing is
std::vector<const SkillRecipeVo*> Listed();                    // in the order of the table
bool IsNew(const SkillRecipeVo& recipe);
void MarkSeen(const SkillRecipeVo& recipe);
std::string SkillName(const SkillRecipeVo& recipe);

// Its stars and the sign of its kind.
void ShowLevel(const SkillRecipeVo& recipe, StarRow* stars, Image* skillType);
void ShowType(const SkillRecipeVo& recipe, Image* skillType);

uint32_t MissingEnergy(const SkillRecipeVo& recipe);
bool CanComposeNow(const SkillRecipeVo& recipe);
// Dewdrops for missing essence. Both round up, but the first one overlooks less than a tenth.
using PriceRule = uint32_t (*)(uint32_t missing);
uint32_t PriceOnEquipTab(uint32_t missing);
uint32_t PriceInList(uint32_t missing);
// For essence; when that is short he is asked to pay dewdrops instead, and keeps the essence.
void Compose(const SkillRecipeVo& recipe, PriceRule priceOf);
}  // namespace Recipes

class ComposeRepiceDiamondView : public MenuView {
 public:
  using CallBack = std::function<void()>;
  static void Open(int energyNum, int diamondNum, const std::string& confirmTxt, CallBack callBack_);

  void SetParameters(const Parameters& args) override;
  void Sure();
  MORE_FIELDS(BaseView, cost, confirm, energyCostNum)
  MORE_OPERATIONS(BaseView, Sure)

 private:
  static inline CallBack callBack;  // of the latest question
  Handle<Text> confirm, energyCostNum;
  Handle<NeedAmount> cost;
};
