/*
 * Splits a loaded profile into a part in play and a part that rests in its own resting field, and
 * joins the two again for writing. AdmitProfile first settles repeated heroes and weapon carriers,
 * then refuses an incomplete profile, then checks the lists against the tables. AsSaved works on a
 * copy: resting dresses, accessories and weapons go back to a hero where he has not chosen others,
 * and what is left is merged in. So whatever a step lays to rest needs its way back in AsSaved.
 * HoldToTables uses the same hero check for a room member, but drops what it takes out.
 */
#include "data/player/profile_checks.h"

#include "actors/run/game_util.h"
#include "data/player/local_data.h"
#include "data/player/nick_name.h"
#include "data/player/other_versions.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"

namespace {
using namespace GameOldProto;
using HeroEntry = UserData::ActorsEntry;

constexpr int equipSlotCount = 5, unlockSlotCount = 2, mostAttributes = 2;

// As in any map, a repeated key keeps its first place and its last value.
void MergeRepeatedHeroes(UserData& profile) {
  // A later entry overwrites the first of its key: heroes 1a, 2, 1b become 1b, 2, 1b, and
  // KeepFirst then takes out the last.
  for (const HeroEntry& entry : profile.actors())
    if (HeroEntry* first = Find(profile.mutable_actors(), &HeroEntry::key, entry.key()); first != &entry)
      *first = entry;
  KeepFirst(profile.mutable_actors(), &HeroEntry::key);
}

bool IsWholeHero(const UserData& profile, const HeroEntry& entry) {
  auto weapon = Find(profile.weapons(), &Weapon::actorid, entry.key());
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

// The chosen hero stays if he is in play and has a row. Otherwise the first one with a row takes
// his place, and without one the profile is refused.
bool ChooseKnownHero(UserData& profile) {
  if (Find(profile.actors(), &HeroEntry::key, profile.actorid()) && HasRow<ActorCFG>(profile.actorid())) return true;
  auto known = std::ranges::find_if(profile.actors(), HasRow<ActorCFG>, &HeroEntry::key);
  if (known != profile.actors().end()) profile.set_actorid(known->key());
  return known != profile.actors().end();
}

void LetUnknownRest(Actor& hero, Actor& resting) {
  const DressVo* dress = DressCFG::items.Find(hero.dressid());
  if (!dress || dress->ActorId != hero.actorid()) {
    resting.set_dressid(hero.dressid());
    hero.set_dressid(LocalData::FirstDress(hero.actorid()));
  }
  for (int i = 0; i < hero.equipslot_size(); i++) {
    EquipSlot& slot = *hero.mutable_equipslot(i);
    // The number comes from the place in the list, and is set before the slot is copied, because
    // WearAgain finds the way back by it.
    slot.set_slot(uint32_t(i));
    if (i >= equipSlotCount || slot.itemid() == 0 || IsAccessory(slot.itemid())) continue;
    *resting.add_equipslot() = slot;
    slot.set_itemid(0);
  }
  LetOthersRest(hero.mutable_equipslot(), resting.mutable_equipslot(),
                [](const EquipSlot& slot) { return slot.slot() < equipSlotCount; });
}

// What he has put on since then stays.
void WearAgain(Actor& hero, const Actor& resting) {
  // The first dress is taken as a sign that he has not changed since, so the resting one replaces
  // it.
  if (resting.dressid() != 0 && hero.dressid() == LocalData::FirstDress(hero.actorid()))
    hero.set_dressid(resting.dressid());
  for (EquipSlot slot : resting.equipslot()) {
    if (Find(hero.equipslot(), &EquipSlot::itemid, slot.itemid())) slot.set_itemid(0);
    EquipSlot* here = Find(hero.mutable_equipslot(), &EquipSlot::slot, slot.slot());
    // A slot numbered 5 or more was taken out whole and goes back whole, with its lock.
    if (!here) *hero.add_equipslot() = slot;
    else if (here->itemid() == 0) here->set_itemid(slot.itemid());
  }
}

bool IsKnownWeapon(const Weapon& weapon) {
  return HasRow<WeaponCFG>(weapon.weaponid()) && weapon.elements_size() <= GameUtil::mostElements &&
         std::ranges::all_of(weapon.elements(), IsElement);
}

uint32_t StrongestAttribute(uint32_t type) {
  // Stays 0 for a type without a row, so WeakenAttributes brings such an attribute down to 0. With
  // a best row of 30, a value of 50 becomes 30.
  uint32_t most = 0;
  for (const WeaponAttrVo& row : WeaponAttrCFG::items)
    if (row.AttrType == type) most = std::max(most, row.AttrValue);
  return most;
}

void WeakenAttributes(Weapon& weapon) {
  for (auto& attribute : *weapon.mutable_attrs())
    attribute.set_value(std::min(attribute.value(), StrongestAttribute(attribute.key())));
}

// Each hero carries one at most.
void PutDownOtherWeapons(UserData& profile) {
  // The first in the list wins, and the others go to the bag, which is actor id 0.
  std::set<uint32_t> armed;
  for (Weapon& weapon : *profile.mutable_weapons()) {
    bool hasCarrier = Find(profile.actors(), &HeroEntry::key, weapon.actorid());
    if (!hasCarrier || !armed.insert(weapon.actorid()).second) weapon.set_actorid(0);
  }
}

// No hero stands there with empty hands. Its time tells it from the first weapon of a new player.
Weapon StandInFor(uint32_t actorId) {
  Weapon weapon = LocalData::FirstWeapon(actorId);
  weapon.set_time(1);
  return weapon;
}

bool IsStandIn(const Weapon& weapon) {
  return weapon.SerializeAsString() == StandInFor(weapon.actorid()).SerializeAsString();
}

void LetUnknownWeaponsRest(UserData& profile, UserData& resting) {
  // Draws, parcels and the shop fill a bag beyond its size.
  int placesInBag = ParameterInt(Tuning::WeaponDrawerSize) * 10;
  // Known weapons in the bag use up places in list order, and carried ones use none. With a drawer
  // size of 3, the 31st in the bag rests like an unknown one.
  LetOthersRest(profile.mutable_weapons(), resting.mutable_weapons(), [&](const Weapon& weapon) {
    if (weapon.actorid() == 0) return IsKnownWeapon(weapon) && placesInBag-- > 0;
    return IsKnownWeapon(weapon) && Find(profile.actors(), &HeroEntry::key, weapon.actorid());
  });
  for (const HeroEntry& hero : profile.actors())
    if (!Find(profile.weapons(), &Weapon::actorid, hero.key())) *profile.add_weapons() = StandInFor(hero.key());
  if (profile.randomweapons_size() != 3 || !std::ranges::all_of(profile.randomweapons(), IsKnownWeapon))
    profile.clear_randomweapons();
}

// He takes it up again, unless he has chosen another one since then.
bool TakesUpAgain(UserData& profile, Weapon& resting) {
  // Null also when the hero himself rests: the weapon then keeps its carrier and goes back with
  // him.
  Weapon* carried = resting.actorid() ? Find(profile.mutable_weapons(), &Weapon::actorid, resting.actorid()) : nullptr;
  if (!carried) return false;
  // If his hand isn't free, the weapon loses its carrier and joins the bag, or the save would hold
  // two for one hero.
  bool isHandFree = IsStandIn(*carried);
  if (isHandFree) *carried = resting;
  else resting.set_actorid(0);
  return isHandFree;
}

// Where one is being unlocked, the whole place rests, with its time.
void LetUnknownAccessoriesRest(UserData& profile, UserData& resting) {
  // AsSaved sorts by this number. If place 0 rests, place 1 is alone in play, the merge gives 1, 0
  // and the sort makes it 0, 1 again.
  for (int i = 0; i < profile.unlockingitems_size(); i++) profile.mutable_unlockingitems(i)->set_slot(uint32_t(i));
  LetOthersRest(profile.mutable_unlockingitems(), resting.mutable_unlockingitems(), [](const UnlockItem& place) {
    return place.slot() < unlockSlotCount && (place.itemid() == 0 || IsAccessory(place.itemid()));
  });
  LetOthersRest(profile.mutable_lockitems(), resting.mutable_lockitems(), IsAccessory);
  LetOthersRest(profile.mutable_unlockitems(), resting.mutable_unlockitems(), IsAccessory);
}

template <uint32_t... types>
bool IsItemOfType(uint32_t id) {
  const ItemVo* item = ItemCFG::items.Find(id);
  return item && ((item->Type == types) || ...);
}

// An open place stays his, and with it the parcel there.
bool IsKnownPlace(const PackageSlot& place) {
  bool isParcelKnown = place.itemid() == 0 || IsItemOfType<ItemType::Package, ItemType::Package2>(place.itemid());
  return isParcelKnown && (place.isopen() || HasRow<ChestSlotCFG>(place.slot()));
}

void ForgetOrder(UserData& profile) {
  profile.clear_rewardoffertaskid();
  profile.clear_rewardoffertasknum();
  profile.clear_rewardoffertaskrate();
}

void LetUnknownOrderRest(UserData& profile, UserData& resting) {
  if (profile.rewardoffertaskid() == 0 || HasRow<RewardOfferCFG>(profile.rewardoffertaskid())) return;
  resting.set_rewardoffertaskid(profile.rewardoffertaskid());
  resting.set_rewardoffertasknum(profile.rewardoffertasknum());
  resting.set_rewardoffertaskrate(profile.rewardoffertaskrate());
  ForgetOrder(profile);
}

void LetUnknownItemsRest(UserData& profile, UserData& resting) {
  LetOthersRest(profile.mutable_worldkeys(), resting.mutable_worldkeys(), IsItemOfType<ItemType::Key>);
  LetOthersRest(profile.mutable_usedworldkeys(), resting.mutable_usedworldkeys(), IsItemOfType<ItemType::Key>);
  LetOthersRest(profile.mutable_dresses(), resting.mutable_dresses(), HasRow<DressCFG>);
  LetOthersRest(profile.mutable_skillrecipes(), resting.mutable_skillrecipes(),
                [](const SkillRecipe& recipe) { return HasRow<SkillRecipeCFG>(recipe.id()); });
  LetOthersRest(profile.mutable_iteminfos(), resting.mutable_iteminfos(), HasItem);
  LetUnknownParcelsRest(profile);
  LetUnknownOrderRest(profile, resting);
}

void KeepFirstOfEach(UserData& profile) {
  for (auto* ids : {profile.mutable_lockitems(), profile.mutable_unlockitems(), profile.mutable_worldkeys(),
                    profile.mutable_usedworldkeys(), profile.mutable_dresses()})
    KeepFirst(ids);
  KeepFirst(profile.mutable_skillrecipes(), &SkillRecipe::id);
  KeepFirst(profile.mutable_packagelist(), &PackageSlot::slot);
}

// What he chose in a version that doesn't know his first choice stands before it, and stays.
void UseOneRecipeForEachCommand(UserData& profile) {
  // Unknown recipes must be at rest by now, since each equipped one is looked up in the table by
  // its id.
  std::set<std::string> inUse;
  for (SkillRecipe& recipe : *profile.mutable_skillrecipes())
    if (recipe.isequip() && !inUse.insert(SkillRecipeCFG::items[recipe.id()].Command).second) recipe.set_isequip(false);
}

void HoldCounts(UserData& profile) {
  for (ItemInfo& stack : *profile.mutable_iteminfos()) stack.set_itemnum(std::min(stack.itemnum(), mostOfAnything));
  profile.set_diamond(std::min(profile.diamond(), mostOfAnything));
  profile.set_elementenergy(std::min(profile.elementenergy(), mostOfAnything));
  profile.set_reviveticket(std::min(profile.reviveticket(), mostOfAnything));
  profile.set_packagepoint(std::min(profile.packagepoint(), ParameterUInt(Tuning::MostParcelPoints)));
}
}  // namespace

void LetUnknownParcelsRest(UserData& profile) {
  LetOthersRest(profile.mutable_packagelist(), profile.mutable_resting()->mutable_packagelist(), IsKnownPlace);
}

bool AdmitProfile(UserData& profile) {
  MergeRepeatedHeroes(profile);
  // Comes before unknown heroes are taken out, or their weapons would lose their carriers and be
  // saved as lying in the bag.
  PutDownOtherWeapons(profile);
  UserData& resting = *profile.mutable_resting();
  LetOthersRest(profile.mutable_actors(), resting.mutable_actors(),
                [](const HeroEntry& hero) { return HasRow<PlayerCFG>(hero.key()); });
  // Heroes at rest aren't tested. On false, the profile has already been changed in part.
  if (!IsWhole(profile) || !ChooseKnownHero(profile)) return false;
  KeepFirstOfEach(profile);
  LetUnknownWeaponsRest(profile, resting);
  LetUnknownAccessoriesRest(profile, resting);
  LetUnknownItemsRest(profile, resting);
  UseOneRecipeForEachCommand(profile);
  for (HeroEntry& hero : *profile.mutable_actors()) {
    // Each hero in play gets a part under his own key, empty if nothing of his rests. By that key
    // AsSaved tells it from a whole hero at rest.
    HeroEntry& part = *resting.add_actors();
    part.set_key(hero.key());
    LetUnknownRest(*hero.mutable_value(), *part.mutable_value());
  }
  profile.set_nickname(CleanNickName(profile.nickname()));
  HoldCounts(profile);
  return true;
}

UserData AsSaved(UserData profile) {
  UserData resting;
  // Taken out first, so that the written copy has no resting field and the merge below reads from
  // a message apart from its target.
  resting.Swap(profile.mutable_resting());
  profile.clear_resting();
  // Parts are used up here, or the merge would add a second entry for the same hero. Whole unknown
  // heroes stay for the merge.
  RemoveWhere(resting.mutable_actors(), [&](const HeroEntry& part) {
    HeroEntry* hero = Find(profile.mutable_actors(), &HeroEntry::key, part.key());
    if (hero) WearAgain(*hero->mutable_value(), part.value());
    return hero != nullptr;
  });
  RemoveWhere(resting.mutable_weapons(), [&](Weapon& weapon) { return TakesUpAgain(profile, weapon); });
  RemoveWhere(profile.mutable_weapons(), [](auto& weapon) { return weapon.actorid() == 0 && IsStandIn(weapon); });
  // A merge overwrites single fields, so the resting order must go if he has taken a new one
  // since.
  if (profile.rewardoffertaskid() != 0) ForgetOrder(resting);
  // Resting entries land behind those in play, and UseOneRecipeForEachCommand counts on that at
  // the next load.
  profile.MergeFrom(resting);
  auto& unlocking = *profile.mutable_unlockingitems();  // their order numbers them
  std::sort(unlocking.begin(), unlocking.end(), [](auto& a, auto& b) { return a.slot() < b.slot(); });
  return profile;
}

void HoldToTables(PlayerInfo& member) {
  Actor unknown;
  LetUnknownRest(*member.mutable_actor(), unknown);
  // At least 1, because clamp needs an upper bound that isn't below the lower. With 60 rows, level
  // 0 becomes 1 and level 99 becomes 60.
  uint32_t highest = std::max(1u, uint32_t(PlayerLevelCFG::items.size()));
  member.mutable_actor()->set_level(std::clamp(member.actor().level(), 1u, highest));
  Weapon& weapon = *member.mutable_weapon();
  // Unknown elements go before the count is cut, so they don't push out known ones.
  RemoveWhere(weapon.mutable_elements(), std::not_fn(IsElement));
  while (weapon.elements_size() > GameUtil::mostElements) weapon.mutable_elements()->RemoveLast();
  while (weapon.attrs_size() > mostAttributes) weapon.mutable_attrs()->RemoveLast();
  WeakenAttributes(weapon);
}
