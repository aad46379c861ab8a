#include "data/player/profile_checks.h"

#include "actors/run/game_util.h"
#include "actors/run/run_flow.h"
#include "data/player/local_data.h"
#include "data/player/new_profile.h"
#include "data/player/nick_name.h"
#include "data/player/profile_lists.h"
#include "data/tables/cells.h"
#include "data/tables/tables.h"
#include "data/tables/tuning.h"
#include "engine/extension.h"

namespace {
using GameOldProto::BattleData;
using GameOldProto::UserData;
using HeroEntry = UserData::ActorsEntry;

constexpr int equipSlotCount = 5, unlockSlotCount = 2, mostAttributes = 2;

template <class List, class Test>
void RemoveWhere(List* list, Test test) {
  list->erase(std::remove_if(list->begin(), list->end(), test), list->end());
}

// Keeps the first of each id that is known.
template <class List, class IdOf, class IsKnown>
void KeepKnown(List* list, IdOf idOf, IsKnown isKnown) {
  std::set<uint32_t> seen;
  RemoveWhere(list, [&](const auto& entry) {
    uint32_t id = std::invoke(idOf, entry);
    return !isKnown(id) || !seen.insert(id).second;
  });
}

template <class List, class IdOf>
void KeepFirst(List* list, IdOf idOf) {
  KeepKnown(list, idOf, [](uint32_t) { return true; });
}

template <class CFG>
bool HasRow(uint32_t id) {
  return CFG::items.ContainsKey(id);
}
// Of things in several stacks all count.
template <class CFG, class List, class IdOf = std::identity>
void DropOthers(List* list, IdOf idOf = {}) {
  RemoveWhere(list, [&](const auto& entry) { return !HasRow<CFG>(std::invoke(idOf, entry)); });
}
bool IsAccessory(uint32_t id) { return AccessoryCFG::items.ContainsKey(TableKey(id, 0)); }
template <uint32_t type>
bool IsItemOfType(uint32_t id) {
  return HasRow<ItemCFG>(id) && ItemCFG::items[id].Type == type;
}

// As in any map, a repeated key keeps its first place and its last value.
void MergeRepeatedHeroes(UserData& profile) {
  for (const HeroEntry& entry : profile.actors())
    if (HeroEntry* first = Find(profile.mutable_actors(), &HeroEntry::key, entry.key()); first != &entry)
      *first = entry;
  KeepFirst(profile.mutable_actors(), &HeroEntry::key);
}

bool IsWholeHero(const UserData& profile, const HeroEntry& entry) {
  auto weapon = Find(profile.weapons(), &GameOldProto::Weapon::actorid, entry.key());
  return entry.value().actorid() == entry.key() && entry.value().equipslot_size() >= equipSlotCount && weapon &&
         !weapon->elements().empty();
}

// The time of the parcel points is the last field that every profile has: where it is missing, the end is. A later
// version may have more slots.
bool IsWhole(const UserData& profile) {
  bool hasEnd = profile.packagepointtime() != 0 || !profile.packagegetpointtime().empty();
  return hasEnd && profile.unlockingitems_size() >= unlockSlotCount &&
         std::ranges::all_of(profile.actors(), [&](auto& entry) { return IsWholeHero(profile, entry); });
}

bool ChooseKnownHero(UserData& profile) {
  if (Find(profile.actors(), &HeroEntry::key, profile.actorid()) && HasRow<ActorCFG>(profile.actorid())) return true;
  auto known = std::ranges::find_if(profile.actors(), HasRow<ActorCFG>, &HeroEntry::key);
  if (known != profile.actors().end()) profile.set_actorid(known->key());
  return known != profile.actors().end();
}

void DropUnknownOfHero(GameOldProto::Actor& hero) {
  const DressVo* dress = DressCFG::items.Find(hero.dressid());
  if (!dress || dress->ActorId != hero.actorid()) hero.set_dressid(LocalData::FirstDress(hero.actorid()));
  while (hero.equipslot_size() > equipSlotCount) hero.mutable_equipslot()->RemoveLast();
  for (int i = 0; i < hero.equipslot_size(); i++) {
    GameOldProto::EquipSlot& slot = *hero.mutable_equipslot(i);
    slot.set_slot(uint32_t(i));
    if (!IsAccessory(slot.itemid())) slot.set_itemid(0);
  }
  if (!hero.has_actortalent()) return;
  RemoveWhere(hero.mutable_actortalent()->mutable_talents(), [](const GameOldProto::Talent& talent) {
    return !RowAtLevel<TalentTreeCFG>(talent.talentid(), talent.talentlevel());
  });
}

bool IsElement(uint32_t element) { return element >= 1 && element <= 6; }

bool IsUnknownWeapon(const GameOldProto::Weapon& weapon) {
  return !HasRow<WeaponCFG>(weapon.weaponid()) || weapon.elements_size() > GameUtil::mostElements ||
         !std::ranges::all_of(weapon.elements(), IsElement);
}

void DropExtraAttributes(GameOldProto::Weapon& weapon) {
  while (weapon.attrs_size() > mostAttributes) weapon.mutable_attrs()->RemoveLast();
}

uint32_t StrongestAttribute(uint32_t type) {
  uint32_t most = 0;
  for (const WeaponAttrVo& row : WeaponAttrCFG::items)
    if (row.AttrType == type) most = std::max(most, row.AttrValue);
  return most;
}

void WeakenAttributes(GameOldProto::Weapon& weapon) {
  for (auto& attribute : *weapon.mutable_attrs())
    attribute.set_value(std::min(attribute.value(), StrongestAttribute(attribute.key())));
}

// No hero stands there with empty hands.
void DropUnknownWeapons(UserData& profile) {
  for (GameOldProto::Weapon& weapon : *profile.mutable_weapons())
    if (weapon.actorid() != 0 && IsUnknownWeapon(weapon)) weapon = LocalData::FirstWeapon(weapon.actorid());
  RemoveWhere(profile.mutable_weapons(), IsUnknownWeapon);
  for (auto* weapons : {profile.mutable_weapons(), profile.mutable_randomweapons()})
    Extension::Foreach(*weapons, DropExtraAttributes);
  // Draws, parcels and the shop fill a bag beyond its size.
  int placesInBag = ParameterInt(Tuning::WeaponDrawerSize) * 10;
  std::set<uint32_t> armed;
  for (GameOldProto::Weapon& weapon : *profile.mutable_weapons())
    if (!Find(profile.actors(), &HeroEntry::key, weapon.actorid()) || !armed.insert(weapon.actorid()).second)
      weapon.set_actorid(0);
  RemoveWhere(profile.mutable_weapons(), [&](auto& weapon) { return weapon.actorid() == 0 && placesInBag-- <= 0; });
  if (profile.randomweapons_size() != 3 || std::ranges::any_of(profile.randomweapons(), IsUnknownWeapon))
    profile.clear_randomweapons();
}

void DropUnknownAccessories(UserData& profile) {
  while (profile.unlockingitems_size() > unlockSlotCount) {
    profile.add_lockitems(profile.unlockingitems().rbegin()->itemid());
    profile.mutable_unlockingitems()->RemoveLast();
  }
  KeepKnown(profile.mutable_lockitems(), std::identity(), IsAccessory);
  KeepKnown(profile.mutable_unlockitems(), std::identity(), IsAccessory);
  for (int i = 0; i < profile.unlockingitems_size(); i++) {
    GameOldProto::UnlockItem& slot = *profile.mutable_unlockingitems(i);
    slot.set_slot(uint32_t(i));
    if (!IsAccessory(slot.itemid())) slot.set_itemid(0);
  }
  auto& levels = *profile.mutable_accessorylevelinfo();
  for (auto level = levels.begin(); level != levels.end();)
    level = IsAccessory(level->first) ? ++level : levels.erase(level);
}

void DropUnknownItems(UserData& profile) {
  KeepKnown(profile.mutable_worldkeys(), std::identity(), IsItemOfType<ItemType::Key>);
  KeepKnown(profile.mutable_usedworldkeys(), std::identity(), IsItemOfType<ItemType::Key>);
  KeepKnown(profile.mutable_dresses(), std::identity(), HasRow<DressCFG>);
  KeepKnown(profile.mutable_skillrecipes(), &GameOldProto::SkillRecipe::id, HasRow<SkillRecipeCFG>);
  DropOthers<ItemCFG>(profile.mutable_iteminfos(), &GameOldProto::ItemInfo::itemid);
  for (auto& stack : *profile.mutable_iteminfos()) stack.set_itemnum(std::min(stack.itemnum(), mostOfAnything));
  KeepFirst(profile.mutable_packagelist(), &GameOldProto::PackageSlot::slot);
  // An open place stays his, and with it the parcel there.
  RemoveWhere(profile.mutable_packagelist(),
              [](auto& place) { return !place.isopen() && !HasRow<ChestSlotCFG>(place.slot()); });
  for (auto& slot : *profile.mutable_packagelist())
    if (!IsItemOfType<ItemType::Package>(slot.itemid()) && !IsItemOfType<ItemType::Package2>(slot.itemid()))
      slot.set_itemid(0);
  if (!HasRow<RewardOfferCFG>(profile.rewardoffertaskid())) profile.set_rewardoffertaskid(0);
}

void DropUnknown(UserData& profile) {
  for (HeroEntry& entry : *profile.mutable_actors()) DropUnknownOfHero(*entry.mutable_value());
  DropUnknownWeapons(profile);
  DropUnknownAccessories(profile);
  DropUnknownItems(profile);
  profile.set_nickname(CleanNickName(profile.nickname()));
  profile.set_diamond(std::min(profile.diamond(), mostOfAnything));
  profile.set_elementenergy(std::min(profile.elementenergy(), mostOfAnything));
  profile.set_reviveticket(std::min(profile.reviveticket(), mostOfAnything));
  profile.set_packagepoint(std::min(profile.packagepoint(), ParameterUInt(Tuning::MostParcelPoints)));
}

void DropUnknown(BattleData& run) {
  DropOthers<WeaponCFG>(run.mutable_rewardweapons());
  DropOthers<ItemCFG>(run.mutable_packages());
  DropOthers<SkillRecipeCFG>(run.mutable_skillrecipes());
  DropOthers<ItemCFG>(run.mutable_keepsakes(), &GameOldProto::ItemInfo::itemid);
  for (auto* trinkets : {run.mutable_lockitems(), run.mutable_accessorys()})
    RemoveWhere(trinkets, std::not_fn(IsAccessory));
  KeepKnown(run.mutable_elements(), std::identity(), IsElement);
  while (run.elements_size() > GameUtil::mostElements) run.mutable_elements()->RemoveLast();
  if (!HasRow<ItemUseCFG>(run.itemid())) run.set_itemid(0);
}

// Each level but the last one lies in a world of its own.
void CompleteWorlds(BattleData& run) {
  std::set<uint32_t> taken;
  auto isWanted = [&](uint32_t world) {
    return world != lastWorld && HasRow<WorldCFG>(world) && taken.insert(world).second;
  };
  std::vector<uint32_t> order(LevelCFG::items.size() - 1);
  for (size_t i = 0; i < order.size() && i < size_t(run.worlds_size()); i++)
    if (isWanted(run.worlds(int(i)))) order[i] = run.worlds(int(i));
  List<uint32_t> drawn = std::ranges::count(order, 0u) ? BattleUtil::GetRandWorlds() : List<uint32_t>();
  for (uint32_t world : drawn)
    if (auto gap = std::ranges::find(order, 0u); gap != order.end() && isWanted(world)) *gap = world;
  run.mutable_worlds()->Assign(order.begin(), order.end());
}
}  // namespace

bool AdmitProfile(UserData& profile) {
  MergeRepeatedHeroes(profile);
  RemoveWhere(profile.mutable_actors(), [](const HeroEntry& entry) { return !HasRow<PlayerCFG>(entry.key()); });
  if (!IsWhole(profile) || !ChooseKnownHero(profile)) return false;
  DropUnknown(profile);
  return true;
}

// A file without worlds is that of a run never begun.
bool AdmitRun(BattleData& run) {
  if (run.worlds().empty()) return true;
  if (run.level() == 0 || run.sublevel() == 0) return false;
  DropUnknown(run);
  CompleteWorlds(run);
  uint32_t levels = uint32_t(LevelCFG::items.size());
  // A challenge lies in a world of its own choice.
  bool isPlaceKnown = run.level() <= levels && HasRow<WorldCFG>(run.world());
  run.set_level(std::min(run.level(), levels));
  if (!isPlaceKnown) run.set_world(run.level() == levels ? lastWorld : run.worlds(int(run.level()) - 1));
  return true;
}

void HoldToTables(GameOldProto::PlayerInfo& member) {
  DropUnknownOfHero(*member.mutable_actor());
  uint32_t highest = std::max(1u, uint32_t(PlayerLevelCFG::items.size()));
  member.mutable_actor()->set_level(std::clamp(member.actor().level(), 1u, highest));
  GameOldProto::Weapon& weapon = *member.mutable_weapon();
  RemoveWhere(weapon.mutable_elements(), std::not_fn(IsElement));
  while (weapon.elements_size() > GameUtil::mostElements) weapon.mutable_elements()->RemoveLast();
  DropExtraAttributes(weapon);
  WeakenAttributes(weapon);
}
