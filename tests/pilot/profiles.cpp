/*
 * Fills the profile in LocalData::userData with what a pilot's hero owns. PrepareProfile first
 * sees to it that the hero exists and has a weapon; recipes, trinkets and level build on that, and
 * how far it goes depends on the kind. Choices follow from the seed, by turn or by a seeded
 * shuffle. Favour stands apart: it works on the living hero during play and not on the profile.
 */
#include "tests/pilot/profiles.h"

#include <random>

#include "actors/body/actor_base.h"
#include "actors/run/game_util.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/local_data.h"
#include "data/tables/hero_tables.h"
#include "data/tables/world_tables.h"

namespace {
template <class Table, class Keep>
std::vector<uint32_t> IdsOf(const Table& table, Keep keep) {
  std::vector<uint32_t> ids;
  for (const auto& row : table)
    if (keep(row)) ids.push_back(row.Id);
  return ids;
}

std::vector<uint32_t> ItemsOfType(uint32_t type) {
  return IdsOf(ItemCFG::items, [type](const ItemVo& row) { return row.Type == type; });
}

std::vector<uint32_t> WeaponsOfThree() {
  return IdsOf(WeaponCFG::items, [](const WeaponVo& row) { return row.ElementCount == 3; });
}

// Starts over at the end of the list: of 7 ids, turn 9 takes ids[2]. The list must not be empty,
// or the remainder divides by zero.
uint32_t InTurn(const std::vector<uint32_t>& ids, size_t turn) { return ids[turn % ids.size()]; }
// Goes up by one when the seeds have gone once through the weapon table. With 35 weapons, seeds 0
// to 34 are round 0 and 35 to 69 round 1.
uint32_t RoundOfWeapons(uint32_t seed) { return seed / uint32_t(WeaponCFG::items.size()); }

void EquipAlternativeRecipes(GameOldProto::UserData& profile, uint32_t turn) {
  for (const SkillRecipeVo& row : SkillRecipeCFG::items) {
    // An even turn takes the odd ids and an odd turn the even ones, so two rounds in a row cover
    // both halves.
    if (row.Type == 1 || (row.Id + turn) % 2 == 0 || ClientDataUtil::RecipeCondition(row.Id) != 1) continue;
    // Whatever is known for the same command is put away before the new recipe is added, so the
    // last one added for a command is the one equipped.
    for (GameOldProto::SkillRecipe& known : *profile.mutable_skillrecipes())
      if (SkillRecipeCFG::items[known.id()].Command == row.Command) known.set_isequip(false);
    GameOldProto::SkillRecipe& recipe = *profile.add_skillrecipes();
    recipe.set_id(row.Id);
    recipe.set_iscompose(true);
    recipe.set_isequip(true);
  }
}

// He may find all of these, and wears the first ones.
void OwnTrinkets(GameOldProto::Actor& hero, const std::vector<uint32_t>& trinkets, int worn, uint32_t stars) {
  GameOldProto::UserData& profile = *LocalData::userData;
  profile.clear_lockitems();
  profile.mutable_unlockitems()->Assign(trinkets.begin(), trinkets.end());
  for (int slot = 0; slot < worn; slot++) {
    uint32_t id = trinkets[size_t(slot)];
    hero.mutable_equipslot(slot)->set_locktype(GameOldProto::Unlocked);
    hero.mutable_equipslot(slot)->set_itemid(id);
    // Stars are noted only where the table has a row for this trinket at that level; otherwise its
    // entry stays as it was.
    if (AccessoryCFG::items.ContainsKey(TableKey(id, stars))) (*profile.mutable_accessorylevelinfo())[id] = stars;
  }
}

// What lives of ten hours have in common; `pilot --life` leads them.
void Grow(GameOldProto::Actor& hero, uint32_t seed) {
  constexpr uint32_t level = 21, stars = 3;
  constexpr std::pair<uint32_t, uint32_t> talents[] = {{1, 10}, {2, 10}, {3, 5}, {4, 3}, {13, 4}};  // with their points
  hero.set_level(level);
  ClientDataUtil::AddItmeNum(ItemId::HeartSyrup, 1);
  hero.clear_actortalent();
  for (auto [id, points] : talents) {
    GameOldProto::Talent& talent = *hero.mutable_actortalent()->add_talents();
    talent.set_talentid(id);
    talent.set_talentlevel(points);
  }
  // The first three are a new player's, two are worn by chance, and he has unlocked about a quarter of the others.
  std::vector<uint32_t> trinkets = {40101, 40201, 40401}, others = ItemsOfType(ItemType::Accessory);
  std::mt19937 chance(seed);
  std::ranges::shuffle(others, chance);
  // Rounded down: of 50 trinkets 12 remain. The shuffle before it hangs on the seed alone, so a
  // seed gives the same ones again.
  others.resize(others.size() / 4);
  for (uint32_t id : others)
    if (std::ranges::find(trinkets, id) == trinkets.end()) trinkets.push_back(id);
  OwnTrinkets(hero, trinkets, 5, stars);
}

void OwnEverything(GameOldProto::Actor& hero, uint32_t seed) {
  std::vector<uint32_t> trinkets = ItemsOfType(ItemType::Accessory);
  // Moves on by three, as many as are worn: seed 0 wears the first three of the table, seed 1 the
  // next three, and so on round the list.
  std::rotate(trinkets.begin(), trinkets.begin() + seed * 3 % trinkets.size(), trinkets.end());
  OwnTrinkets(hero, trinkets, 3, seed % 6);
  auto isHis = [&](const DressVo& row) { return row.ActorId == hero.actorid(); };
  hero.set_dressid(InTurn(IdsOf(DressCFG::items, isHis), seed));
}
}  // namespace

void PrepareProfile(ProfileKind kind, uint32_t heroId, uint32_t weaponId, uint32_t seed) {
  if (kind == ProfileKind::Lived) return;
  GameOldProto::UserData& profile = *LocalData::userData;
  // Must come first, for the hero's record is fetched and dereferenced further down.
  if (!ClientData::GetActor(heroId)) LocalData::AddActor(profile, heroId);
  profile.set_actorid(heroId);
  if (!weaponId && kind == ProfileKind::Drawn) weaponId = InTurn(ItemsOfType(ItemType::Weapon), seed);
  if (!weaponId && kind == ProfileKind::Grown) weaponId = InTurn(WeaponsOfThree(), seed);
  Ptr<GameOldProto::Weapon> weapon = ClientData::GetWeapon(heroId);
  if (!weapon) *(weapon = profile.add_weapons()) = profile.weapons(0);  // the first hero keeps his own
  if (weaponId) *weapon = ClientDataUtil::GetRandomWeapon(weaponId);
  // Comes after both assignments above, since each overwrites the whole weapon, its owner
  // included.
  weapon->set_actorid(heroId);
  if (kind == ProfileKind::New) return;
  EquipAlternativeRecipes(profile, RoundOfWeapons(seed));
  if (kind == ProfileKind::Drawn) return OwnEverything(*ClientData::GetActor(heroId), seed);
  Grow(*ClientData::GetActor(heroId), seed);
  if (profile.usedworldkeys().empty()) profile.add_usedworldkeys(WorldCFG::items[1].DropKey);
}

// The round shifts the heroes by one. With 5 heroes and 35 weapons, seeds 0 and 35 draw the same
// weapon but heroes 1 and 2; without the shift it would be hero 1 both times.
uint32_t HeroOfSeed(uint32_t seed) { return (seed + RoundOfWeapons(seed)) % uint32_t(PlayerCFG::items.size()) + 1; }

void Favour(ActorData& hero, uint32_t moreDamage) {
  constexpr uint32_t damageTalent = 1;
  hero.talentData.Set(damageTalent, moreDamage);
  // He is healed only below half his health, and a dead hero stays dead.
  if (!hero.isDead && hero.currHp < hero.maxHp / 2) hero.actorBase->AddHp(hero.maxHp);
}
