/*
 * Carries one player's profile from run to run. ResumeLife loads it from a file or starts a new
 * one; after the run VisitCamp moves the clock on, enters the home scene, lets SpendGains buy and
 * improve, and writes the profile back. The steps of SpendGains all work on the same global
 * profile, so their order decides which of them gets the diamonds first.
 */
#include "tests/pilot/life.h"

#include <fstream>

#include "actors/body/actor_data.h"
#include "actors/run/game_util.h"
#include "core/simulation/draws.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/net_send.h"
#include "data/player/profile_checks.h"
#include "data/player/profile_lists.h"
#include "data/tables/cells.h"
#include "data/tables/hero_tables.h"
#include "data/tables/shop_tables.h"
#include "net/services/network_time.h"
#include "tests/pilot/profiles.h"
#include "tests/real_game.h"
#include "ui/menus/accessories/item_view.h"
#include "ui/menus/skills/recipes.h"
#include "ui/menus/weapons/weapon_item.h"
#include "ui/widgets/item_reward_item.h"

using Menu::Amount;

namespace {
constexpr uint32_t surprise = 2008, syrups = 2014;  // goods of the shop

uint32_t HisHero() { return Profile().actorid(); }
GameOldProto::Actor& Hero() { return *ClientData::GetActor(HisHero()); }

// Looks at the balance before it pays, so a price he cannot meet takes nothing and gives false.
// The callback does nothing; after true the caller itself hands over what was bought.
bool Pays(Currency currency, uint32_t price) {
  if (Menu::Balance(currency) < price) return false;
  Menu::Pay(currency, price, [] {});
  return true;
}

// The price is taken in diamonds whatever the row's CostType says. Goods that cost found items go
// through ExchangeFinds instead.
bool Buys(uint32_t shopId) {
  const ShopVo& good = ShopCFG::items[shopId];
  if (!Pays(Currency::Diamond, good.Price)) return false;
  NetSend::BuyItem(good);
  return true;
}

// The loop ends only when the list of keys is empty, so UseKey has to take the key that it is
// given off the list.
void OpenParcelsAndCorks() {
  while (!Profile().worldkeys().empty()) NetSend::UseKey(Profile().worldkeys(0));
  NetSend::GetPackagePoint();
  for (GameOldProto::PackageSlot& slot : *Profile().mutable_packagelist()) NetSend::OpenPackage(slot);
}

// He has three elements if he can, of those the weapon that adds most, and sells the others.
void ChooseWeapon() {
  // An element counts 1000, so the number of elements decides as long as the attributes add up to
  // less: three elements with 120 make 3120, two with 900 make 2900.
  auto worth = [](const GameOldProto::Weapon& weapon) {
    uint32_t sum = uint32_t(weapon.elements_size()) * 1000;
    for (const auto& attr : weapon.attrs()) sum += attr.value();
    return sum;
  };
  // Comes before the comparison, so that the weapon of the first draw competes with the others in
  // the bag.
  if (!IsFirstDrawOver()) {
    List<uint32_t> kinds;
    for (const WeaponVo& row : WeaponCFG::items)
      if (row.ElementCount == 3) kinds.Add(row.Id);
    *WeaponBag().Add() = ClientDataUtil::GetRandomWeapon(AnyOf(kinds));
    Profile().set_randomweaponcount(firstPicked);
  }
  for (GameOldProto::Weapon& weapon : WeaponBag()) {
    GameOldProto::Weapon& carried = *ClientData::GetWeapon(HisHero());
    if (!IsFree(weapon) || worth(weapon) <= worth(carried)) continue;
    // Swap exchanges the whole messages, the actor ids too. So both ids are set again: the better
    // weapon is now his, and the old one has 0 and can be sold below.
    carried.Swap(&weapon);
    carried.set_actorid(HisHero());
    weapon.set_actorid(0);
  }
  // Goes backwards because a deletion moves the later entries down, and those have been dealt with
  // already.
  for (int i = WeaponBag().size() - 1; i >= 0; i--) {
    if (!IsFree(WeaponBag()[i])) continue;
    LocalData::SetDiamond(LocalData::Diamond() + SalePriceOf(WeaponBag()[i]));
    WeaponBag().DeleteSubrange(i, 1);
  }
}

// The second test reads the slot again, so a slot that UnlockedItem has cleared takes the next
// locked item in the same pass.
void UnlockTrinkets() {
  for (GameOldProto::UnlockItem& slot : *Profile().mutable_unlockingitems()) {
    if (slot.itemid() && UnpackTime(slot.deadlinetime()) <= NetworkTime::Now())
      NetSend::UnlockedItem(slot, slot.itemid());
    if (!slot.itemid() && !Profile().lockitems().empty()) NetSend::UnlockingItem(slot, Profile().lockitems(0));
  }
}

// False while one is left that he saves for.
bool UnlockSlots() {
  bool areAllOpen = true;
  const EquipSlotVo& row = EquipSlotCFG::items[HisHero()];
  // The two lists run side by side: the third need belongs to the third type, and that to slot 2.
  std::vector<uint32_t> types = Menu::NumbersOf(row.Type, '|'), needs = Menu::NumbersOf(row.Param1, '|');
  for (uint32_t slot = 0; slot < types.size(); slot++) {
    if (ClientDataUtil::HasUnlockEquipSlot(slot)) continue;
    using Type = ItemEquipItem::UnlockType;
    auto type = Type(types[slot]);
    // Kills and used keys are only compared. In the last two cases the test itself pays, so it
    // must run once for a slot and be followed by the unlocking. A type that is none of the three
    // named costs diamonds.
    bool isMet = type == Type::MonsterNum      ? ClientDataUtil::GetMonsterDieCount() >= needs[slot]
                 : type == Type::UseKeyNum     ? uint32_t(Profile().usedworldkeys_size()) >= needs[slot]
                 : type == Type::ElementEnergy ? Pays(Currency::ElementEnergy, needs[slot])
                                               : Pays(Currency::Diamond, needs[slot]);
    // A slot that he can't open yet doesn't end the loop, so a cheaper one behind it is still
    // opened.
    isMet ? NetSend::UnlockEquipSlot(slot) : void(areAllOpen = false);
  }
  return areAllOpen;
}

// Those that help whatever he casts, the best first.
void WearTrinkets() {
  std::vector<uint32_t> owned;
  for (uint32_t id : {40301, 40101, 48101, 43901, 43801, 45601, 43301, 42101, 45501, 41401, 43601, 45701,
                      48001, 40901, 42401, 42001, 41301, 45101, 40201, 40401, 40404, 40405, 40403, 40402})
    if (Contains(Profile().unlockitems(), id)) owned.push_back(id);
  // Keeps the order of the list above. When the owned ones run out the remaining slots get 0: with
  // two owned and three open slots, the third is given 0.
  auto next = owned.begin();
  for (const GameOldProto::EquipSlot& slot : Hero().equipslot())
    if (slot.locktype() == GameOldProto::Unlocked) NetSend::EquipItem(next == owned.end() ? 0 : *next++, slot.slot());
}

void ImproveTrinkets() {
  for (const GameOldProto::EquipSlot& slot : Hero().equipslot()) {
    if (slot.itemid() == 0 || LevelRow(slot.itemid()).IsUpgradable != 1) continue;
    const AccessoryVo& row = LevelRow(slot.itemid());
    Amount material = Menu::AmountOf(row.UpgradeMaterial), price = Menu::AmountOf(row.UpgradePrice);
    // The material is checked before the price, because Pays takes the money at once. Each slot
    // rises by one step at most in a visit.
    if (ClientDataUtil::GetItemNum(material.itemId) < material.count) continue;
    if (!Pays(Currency(price.itemId), price.count)) continue;
    ClientDataUtil::ReduceItmeNum(material.itemId, material.count);
    NetSend::UpgradeAccessory(row.Id);
  }
}

// What he finds in the worlds becomes the dust that improves trinkets.
void ExchangeFinds() {
  for (const ShopVo& good : ShopCFG::items) {
    if (ShopTag(good.ShopTag) != ShopTag::ExChange) continue;
    // Whole exchanges only: 17 finds at a price of 5 give 3, take 15 and leave 2.
    uint32_t count = ClientDataUtil::GetItemNum(good.CostType) / good.Price;
    ClientDataUtil::ReduceItmeNum(good.CostType, count * good.Price);
    ClientDataUtil::AddItmeNum(ToUInt(good.Parameter), count);
  }
}

void ComposeRecipes() {
  for (const SkillRecipeVo* recipe : Recipes::Listed()) {
    if (!Recipes::CanComposeNow(*recipe)) continue;
    Recipes::Compose(*recipe, Recipes::PriceInList);
    NetSend::EquipSkillRepice(recipe->Id);
  }
}

// Every level of his hero gives a point, and he buys more. Health and damage come first.
void LearnTalents() {
  constexpr uint32_t favourites[] = {2, 1, 3, 13, 4, 5, 6, 7, 8, 9, 10, 11, 12};
  GameOldProto::ActorTalent& talents = *Hero().mutable_actortalent();
  talents.set_actorid(HisHero());
  // Each pass looks for the row after the points bought so far, so AddTalentPoint has to raise
  // that total, or the same row would be paid for again.
  while (const TalentPointVo* next = TalentPointCFG::items.Find(talents.totaltalentpoint() + 1)) {
    if (!Pays(Currency::Diamond, next->Cost)) break;
    NetSend::AddTalentPoint(talents);
  }
  // What is left is level plus bought points less the levels learned: level 12 with 3 bought and
  // talents at 5 and 4 leaves 6.
  uint32_t points = Hero().level() + talents.totaltalentpoint();
  for (const GameOldProto::Talent& talent : talents.talents()) points -= talent.talentlevel();
  // Fills one talent to its highest level before it goes on to the next. A full one breaks out
  // before the count goes down, so it costs no point.
  for (uint32_t id : favourites)
    for (const GameOldProto::Talent* known; points > 0; points--) {
      known = Find(talents.talents(), &GameOldProto::Talent::talentid, id);
      if (known && known->talentlevel() == TalentNodeCFG::items[id - 1].MaxLevel) break;
      NetSend::AddTalentTree(talents, id);
    }
}

void SpendGains() {
  OpenParcelsAndCorks();
  ChooseWeapon();
  UnlockTrinkets();
  // Improvements and recipes wait until all slots are open, so that they don't eat up what a slot
  // costs. Syrups and talents are bought either way.
  bool mayImprove = UnlockSlots();
  WearTrinkets();
  while (ClientDataUtil::GetItemNum(ItemId::HeartSyrup) < GameUtil::mostSyrups && Buys(syrups)) {
  }
  LearnTalents();
  ExchangeFinds();
  if (mayImprove) {
    ImproveTrinkets();
    ComposeRecipes();
  }
  if (ClientDataUtil::ShopRandomAccessory()) Buys(surprise);
}
}  // namespace

void ResumeLife(const std::string& file, uint32_t heroId) {
  std::ifstream saved(file, std::ios::binary);
  // Only a file that can't be opened starts a new life. One that opens but can't be read as a
  // profile throws, so that VisitCamp doesn't later write a new life over it.
  if (!saved) return PrepareProfile(ProfileKind::New, heroId, 0, 0);
  GameOldProto::UserData profile;
  if (!profile.ParseFromIstream(&saved) || !AdmitProfile(profile)) throw std::runtime_error("no profile in " + file);
  LocalData::SetUserData(profile);
}

void VisitCamp(RealGame& game, const std::string& file) {
  using namespace std::chrono_literals;
  // The clock has to move before the spending, since UnlockTrinkets holds its deadlines against
  // it.
  NetworkTime::Sync(UnpackTime(Profile().packagepointtime()) + 12h);
  game.EnterHome(false);
  SpendGains();
  // Opened only after the spending, because opening it empties the old file.
  std::ofstream saved(file, std::ios::binary);
  if (!Profile().SerializeToOstream(&saved)) throw std::runtime_error("cannot write " + file);
}
