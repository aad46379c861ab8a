#include "data/player/profile_migrations.h"

#include "data/player/client_data_util.h"
#include "data/player/profile_lists.h"
#include "data/tables/actor_tables.h"
#include "data/tables/hero_tables.h"
#include "data/tables/item_tables.h"

using GameOldProto::UserData;

namespace {
// Also what a later release teaches everybody, but never in the place of what he casts.
void AddFirstRecipes(UserData& profile) {
  std::set<std::string> inUse;
  for (const GameOldProto::SkillRecipe& known : profile.skillrecipes())
    if (const SkillRecipeVo* row = SkillRecipeCFG::items.Find(known.id()); row && known.isequip())
      inUse.insert(row->Command);
  for (const SkillRecipeVo& row : SkillRecipeCFG::items) {
    if (row.Type != RecipeType::KnownFromTheStart ||
        Find(profile.skillrecipes(), &GameOldProto::SkillRecipe::id, row.Id))
      continue;
    GameOldProto::SkillRecipe* recipe = profile.add_skillrecipes();
    recipe->set_id(row.Id);
    recipe->set_iscompose(true);
    recipe->set_isequip(inUse.insert(row.Command).second);
  }
}

// Found in a run that ended in a version that doesn't know them.
void DrawBareWeapons(UserData& profile) {
  for (GameOldProto::Weapon& weapon : *profile.mutable_weapons())
    if (weapon.elements().empty()) weapon = ClientDataUtil::GetRandomWeapon(weapon.weaponid());
}

// Profiles made before heroes carried healing items get theirs, in stacks of their own.
void AddHealingItems(UserData& profile) {
  if (Contains(profile.flags(), GameOldProto::RewardHPItem)) return;
  AddItem(profile.mutable_iteminfos(), 11, 3);
  AddItem(profile.mutable_iteminfos(), 12, 3);
  profile.add_flags(GameOldProto::RewardHPItem);
}

// Using a cork opens the next place. One that came later opens here, for corks that he had used before.
void AddParcelPlaces(UserData& profile) {
  for (const ChestSlotVo& row : ChestSlotCFG::items) {
    if (Find(profile.resting().packagelist(), &GameOldProto::PackageSlot::slot, row.Id)) continue;
    GameOldProto::PackageSlot* slot = Find(profile.mutable_packagelist(), &GameOldProto::PackageSlot::slot, row.Id);
    if (!slot) (slot = profile.add_packagelist())->set_slot(row.Id);
    if (row.Id < 3 || uint32_t(profile.usedworldkeys_size()) >= row.ParaValue) slot->set_isopen(true);
  }
}
}  // namespace

UserData BroughtUpToDate(UserData profile) {
  DrawBareWeapons(profile);
  AddFirstRecipes(profile);
  AddHealingItems(profile);
  AddParcelPlaces(profile);
  for (auto& entry : *profile.mutable_actors())
    if (entry.value().level() == 0) entry.mutable_value()->set_level(1);
  return profile;
}
