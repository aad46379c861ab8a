// Rules that rows keep among each other. A breach would stop a start, a run or a battle. Those of actors and of skills
// stand in files of their own.
#include "actors/body/accessory_type.h"
#include "core/simulation/constants.h"
#include "data/baking/cell_forms.h"
#include "data/baking/rule_checks.h"
#include "data/baking/tables_bake.h"
#include "data/tables/tuning.h"
#include "map/rooms/map_room.h"
#include "scene/npc_event_type.h"

namespace {
// --- things

// Item types of which the player keeps a count.
const std::set<uint32_t> stacked = {ItemType::HuoDong, ItemType::UpAccessory, ItemType::Moli, ItemType::RewardOfferItem,
                                    ItemType::Hp_Energy};

// Kinds that share their id with a row of another table.
void CheckItemTypes(Baker& baker) {
  // The table is passed as an empty std::type_identity, so that one lambda can serve several
  // tables and get each as a type.
  auto check = [&]<class CFG>(std::type_identity<CFG>, uint32_t type) {
    EachRow<CFG>(baker, [&](const auto& row, auto refuse) {
      // A dress 3001 needs an item 3001 of type Dress. As CheckHeroes asks for the dress 3001 of
      // hero 3, that hero needs the item as well.
      const ItemVo* item = ItemCFG::items.Find(row.Id);
      if (!item || item->Type != type) refuse("Id", "Item needs a row of this id with type " + Number(type));
    });
  };
  check(std::type_identity<SkillRecipeCFG>(), ItemType::SkillRecipe);
  check(std::type_identity<DressCFG>(), ItemType::Dress);
  check(std::type_identity<GiftCFG>(), ItemType::Gift);
  check(std::type_identity<WeaponCFG>(), ItemType::Weapon);
  check(std::type_identity<AccessoryCFG>(), ItemType::Accessory);
  EachRow<ItemUseCFG>(baker, [](const ItemUseVo& item, auto refuse) {
    // A row with neither a price nor a number is fine, as it offers no charge at all.
    if (item.ChargePrice && !item.ChargeNum) refuse("ChargePrice", "the machine would take it for nothing");
  });
  EachRow<ItemCFG>(baker, [&](const ItemVo& item, auto refuse) {
    // Rules know these two items by id and count them, so their type can't be changed to one that
    // isn't stacked.
    if ((item.Id == ItemId::Bottle || item.Id == ItemId::OrderToken) && !stacked.contains(item.Type))
      refuse("Type", "only stacked kinds are counted");
    if (item.Type == ItemType::Element) {
      // A missing row in ItemUse and one without prices get the same refusal. The element 3
      // belongs to item 20003.
      const ItemUseVo* price = ItemUseCFG::items.Find(item.Id);
      if (item.Id != ElementItem(item.SubType)) refuse("SubType", "an element item's id is 20000 + its element");
      if (!price || !price->Price || price->RandPrice.empty())
        refuse("Id", "altars need its Price and RandPrice in ItemUse");
    }
    if (item.Type == ItemType::Package || item.Type == ItemType::Package2) {
      // The form is tested first, so that only a number is compared with the most points that a
      // player can hold.
      if (!Fits(item.ParamValue, "number")) refuse("ParamValue", "the points that opening it costs");
      else if (ToUInt(item.ParamValue) > ParameterUInt(Tuning::MostParcelPoints))
        refuse("ParamValue", "nobody can hold so many points: Parameter 236");
      if (!Fits(item.ParamValue2, "chests")) refuse("ParamValue2", "what it holds: rows of ChestConfig");
    }
  });
  EachRow<ChestConfigCFG>(baker, [](const ChestConfigVo& entry, auto refuse) {
    // The second number is one more than the most that the box gives. "3_3" fits the form "range"
    // but is refused here; a fixed count of 3 is written "3_4".
    std::vector<std::string_view> ends = Split(entry.Count, '_');
    if (entry.HoldsOneKind() && (ends.size() != 2 || ToUInt(ends[0]) >= ToUInt(ends[1])))
      refuse("Count", "least_most + 1");
    // From here on the entry is a choice between several items. Ids without a row are left to
    // CheckReferences, and the first item of a wrong type ends the check.
    if (entry.HoldsOneKind()) return;
    for (std::string_view id : Split(entry.ItemID, '|'))
      if (auto* item = ItemCFG::items.Find(ToUInt(id));
          item && item->Type != ItemType::Dress && item->Type != ItemType::Accessory)
        return refuse("ItemID", "a choice gives only dresses and trinkets; any other item needs a row of Type 1");
  });
}

// Rows that a trinket of this type names.
constexpr struct {
  uint32_t type;
  // A pointer to the member lets one loop read a different column for each type. It must name the
  // same column as the text beside it, which is what the report shows.
  std::string AccessoryVo::*cell;
  const char *column, *form;
} namedByTrinkets[] = {
    {AccessroyType::BeHitAddCold, &AccessoryVo::Parameter2, "Parameter2", "buff"},
    {AccessroyType::KillTargetAddSpeed, &AccessoryVo::Parameter1, "Parameter1", "buff"},
    {AccessroyType::KillTargetAddWater, &AccessoryVo::Parameter2, "Parameter2", "buff"},
    {AccessroyType::BeHitByFriendAddBuffToSelf, &AccessoryVo::Parameter1, "Parameter1", "buff"},
    {AccessroyType::HitFriendAddBuff, &AccessoryVo::Parameter1, "Parameter1", "buff"},
    {AccessroyType::EnterCageRoomAddBuff, &AccessoryVo::Parameter1, "Parameter1", "buff"},
    {AccessroyType::BeAddBuffDoAddBuff, &AccessoryVo::Parameter2, "Parameter2", "buff"},
    {AccessroyType::KillMonsterDrop, &AccessoryVo::Parameter1, "Parameter1", "drop"},
    {AccessroyType::ImmobilizeAroudEnemy, &AccessoryVo::Parameter2, "Parameter2", "buff"},
    {AccessroyType::AddBuff, &AccessoryVo::Parameter1, "Parameter1", "buff"},
    {AccessroyType::BeAddBuffToCasterAddBuff, &AccessoryVo::Parameter2, "Parameter2", "buff"},
    {AccessroyType::BuffEffectAddMp, &AccessoryVo::Parameter1, "Parameter1", "buff"},
};

void CheckTrinkets(Baker& baker) {
  std::set<std::string> found;  // in boxes that give what he doesn't know yet
  // Gathers the rewards of drops with a DropMap as text, since the ids in Reward are text too.
  for (const DropVo& drop : DropCFG::items)
    if (drop.DropMap != 0)
      for (std::string_view id : Split(drop.Reward, ',')) found.emplace(id);
  const std::string owned = baker.Read("Config/OwnedRows.txt");  // a release may stop giving those of an earlier one
  EachRow<AccessoryCFG>(baker, [&](const AccessoryVo& trinket, auto refuse) {
    std::string id = Number(trinket.Id);
    // The tabs on both sides keep an id from being found inside a longer one: 401 isn't taken for
    // 40101. The text must match the lines that NoteOwnedRows writes.
    if (!found.contains(id) && owned.find("Accessory\t" + id + "\t") == owned.npos)
      refuse("Id", "nobody can find it: no Drop with a DropMap of 1 or 2 holds it");
    // The next level is the row with the same id and a level one higher; null means that this is
    // the last.
    const AccessoryVo* next = AccessoryCFG::items.Find(TableKey(trinket.Id, trinket.Level + 1));
    // Works both ways: a 1 without a next level is refused, and so is a next level behind any
    // other value.
    if (bool(next) != (trinket.IsUpgradable == 1))
      refuse("IsUpgradable", "1 exactly where a row of the next level follows");
    // Only type and parameters count as work. A level that differs from the one before in price or
    // text alone counts as unchanged.
    auto work = [](const AccessoryVo& row) {
      return std::tie(row.Type, row.Parameter1, row.Parameter2, row.Parameter3);
    };
    if (next && work(*next) == work(trinket)) refuse("Level", "the next star is paid for and changes nothing");
    // Both levels must fill the same parameters, whatever the values: an empty Parameter2 at level
    // 0 and "900" at level 1 is refused.
    for (auto parameter : {&AccessoryVo::Parameter1, &AccessoryVo::Parameter2, &AccessoryVo::Parameter3})
      if (next && (next->*parameter).empty() != (trinket.*parameter).empty())
        refuse("Level", "the next star fills other parameters, but the same rule reads them");
    // Asked of the rows of all levels, because the form "trinkets" and other lookups know a
    // trinket by its level 0.
    if (!AccessoryCFG::items.ContainsKey(TableKey(trinket.Id, 0))) refuse("Level", "level 0 is missing");
    if (!AccessroyType::IsKnown(trinket.Type)) refuse("Type", "no rule knows this type of trinket");
    // A group of 0 means that the rule asks for none.
    uint32_t group = AccessoryGroup::AskedFor(trinket.Type);
    if (group && trinket.Group != group) refuse("Group", "its rule asks for the group " + Number(group));
    // An empty cell fails too, since no id is empty. CheckForms lets these parameters be empty, as
    // trinkets of other types have no use for them.
    for (auto& named : namedByTrinkets)
      if (named.type == trinket.Type && !Fits(trinket.*named.cell, named.form))
        refuse(named.column, std::string("must be the row of a ") + named.form);
    // What stands before the first "_" is the item that pays: "4_20" is paid with item 4. The
    // price of a row that can't be upgraded is not looked at.
    std::string_view currency = Split(trinket.UpgradePrice, '_')[0];
    if (trinket.IsUpgradable && currency != "1" && currency != "4")
      refuse("UpgradePrice", "only items 1 and 4 can pay");
  });
}

void CheckDrops(Baker& baker) {
  EachRow<DropCFG>(baker, [](const DropVo& drop, auto refuse) {
    // Reward, Num and Weights belong together by position, so three rewards need three counts and
    // three weights.
    size_t count = Split(drop.Reward, ',').size();
    if (Split(drop.Num, ',').size() != count) refuse("Num", "a count for every reward");
    if (Split(drop.Weights, ',').size() != count) refuse("Weights", "a weight for every reward");
    if (!drop.FallsAtOnce() && drop.ResName.empty()) refuse("ResName", "a box needs a look");
  });
}

// A market draws three different things; one is worn or carried already, one is on sale.
void CheckMarketGoods(const DropVo& goods, auto refuse) {
  size_t carried = 0;
  for (std::string_view id : Split(goods.Reward, ',')) {
    const ItemVo* item = ItemCFG::items.Find(ToUInt(id));
    // An id without a row in Item is reported by CheckReferences, so it is only passed over here.
    if (!item) continue;
    if (item->Type != ItemType::Item && item->Type != ItemType::Accessory)
      refuse("GoodsDrop",
             "item " + std::string(id) + " would be paid for and give nothing: markets sell types 3 and 4");
    if (!ItemUseCFG::items.ContainsKey(item->Id))
      refuse("GoodsDrop", "item " + std::string(id) + " has no price in ItemUse");
    carried += item->Type == ItemType::Item;
  }
  // Three are drawn, one may already be worn or carried and one may be on sale: 3 + 1 + 1 = 5.
  // Trinkets on the list don't count towards the five.
  if (carried < 5) refuse("GoodsDrop", "drop " + Number(goods.Id) + " needs five things of type 3");
}

void CheckMarkets(Baker& baker) {
  EachRow<BlackShopCFG>(baker, [](const BlackShopVo& market, auto refuse) {
    // The code below reads numbers from both cells, so it needs them to have their form.
    if (!Fits(market.Rate, "numbers") || !Fits(market.GoodsDrop, "numbers")) return;  // said with the other forms
    std::vector<std::string_view> rates = Split(market.Rate, ','), goods = Split(market.GoodsDrop, ',');
    // Thresholds and drops belong together by position. "6000,10000" passes with two drops;
    // "6000,6000" is refused twice, because it doesn't rise and because it ends below 10000.
    if (rates.size() != goods.size()) refuse("Rate", "a threshold for every drop");
    for (size_t i = 1; i < rates.size(); i++)
      if (ToUInt(rates[i]) <= ToUInt(rates[i - 1])) refuse("Rate", "thresholds must rise");
    if (ToUInt(rates.back()) < 10000) refuse("Rate", "the last threshold must reach 10000");
    for (std::string_view id : goods)
      if (const DropVo* drop = DropCFG::items.Find(ToUInt(id))) CheckMarketGoods(*drop, refuse);
  });
}

void CheckShop(Baker& baker) {
  // Types for which buying a good gives the player nothing. Only goods of type Item that are paid
  // with diamonds are held against this list.
  const std::set<uint32_t> notGiven = {
      ItemType::NoDefind, ItemType::Element, ItemType::Item,    ItemType::AutoPickUp, ItemType::Key,
      ItemType::Actor,    ItemType::Emoji,   ItemType::Package, ItemType::Package2,   ItemType::RewardOfferTask};
  EachRow<ShopCFG>(baker, [&](const ShopVo& good, auto refuse) {
    if (good.Type < GoodType::Item || good.Type > GoodType::Exchange) refuse("Type", "1 to 4 say what is sold");
    // Returns, since the lines below turn Parameter into an id.
    if ((good.Type == GoodType::Item || good.Type == GoodType::Exchange) && !Fits(good.Parameter, "number"))
      return refuse("Parameter", "must be number");
    // For an exchange CostType is the id of an item, not a way of paying. It must be done with
    // before the test for diamonds and adverts, which would refuse most such ids.
    if (good.Type == GoodType::Exchange) {
      const ItemVo* item = ItemCFG::items.Find(ToUInt(good.Parameter));
      if (!item || !stacked.contains(item->Type)) refuse("Parameter", "an exchange gives only stacked kinds");
      if (!ItemCFG::items.ContainsKey(good.CostType)) refuse("CostType", "an exchange is paid with an item");
      return;
    }
    if (good.CostType != PaidBy::Diamonds && good.CostType != PaidBy::Advert)
      refuse("CostType", "2 dewdrops or 3 an advert");
    if (good.Type == GoodType::Item && good.CostType == PaidBy::Diamonds) {
      // A missing item and one that gives nothing get the same refusal.
      const ItemVo* item = ItemCFG::items.Find(ToUInt(good.Parameter));
      if (!item || notGiven.contains(item->Type)) refuse("Parameter", "buying this would give nothing");
    }
    if (ShopTag(good.ShopTag) == ShopTag::Element && good.Num == 1 &&
        !GiftCFG::items.ContainsKey(ToUInt(good.Parameter)))
      refuse("Parameter", "a single thing on this shelf is a gift");
  });
}

void CheckWeapons(Baker& baker) {
  size_t ofThree = 0;
  EachRow<WeaponCFG>(baker, [&](const WeaponVo& weapon, auto refuse) {
    // Counts weapons over all rows, so the demand for three of them can only be made after the
    // loop.
    ofThree += weapon.ElementCount == 3;
    // The count must match the list: "1,2" goes with an ElementCount of 2.
    if (Split(weapon.Elements, ',').size() != weapon.ElementCount) refuse("ElementCount", "it has other elements");
  });
  if (ofThree < 3) RefuseTable(baker, "Weapon", "three weapons must hold three elements");
  const std::set<uint32_t> attributes = {1, 2, 3, 4, 5, 7, 8, 10, 12};
  EachRow<WeaponAttrCFG>(baker, [&](const WeaponAttrVo& row, auto refuse) {
    if (!attributes.contains(row.AttrType)) refuse("AttrType", "nothing comes of this one, or far too much speed");
  });
  // The elements are compared as text, so even "2,1" would be refused.
  const WeaponVo* first = WeaponCFG::items.Find(90004);
  if (!first || first->Elements != "1,2")
    RefuseTable(baker, "Weapon", "new players start with weapon 90004, elements 1,2");
}

// --- worlds

void CheckWorldOrder(Baker& baker) {
  size_t worlds = WorldCFG::items.size(), levels = LevelCFG::items.size();
  // World 99 is one of the rows but not of the sequence, hence the "<": six rows must be the
  // worlds 1 to 5 and 99.
  for (uint32_t world = 1; world < worlds; world++)
    if (!WorldCFG::items.ContainsKey(world)) RefuseTable(baker, "World", "world " + Number(world) + " is missing");
  if (!WorldCFG::items.ContainsKey(99)) RefuseTable(baker, "World", "world 99 ends every run");
  if (worlds < levels) RefuseTable(baker, "World", "a run needs at least as many worlds as levels");
  for (uint32_t level = 1; level <= levels; level++)
    if (!LevelCFG::items.ContainsKey(level)) RefuseTable(baker, "Level", "level " + Number(level) + " is missing");
  // A missing last level has been reported by the loop above, so it is passed over here.
  if (const LevelVo* last = LevelCFG::items.Find(uint32_t(levels)); last && last->LevelNum != 1)
    RefuseTable(baker, "Level", "the last level is only its boss");
}

uint32_t MostSubLevels() {
  // Starts at 4 because a new player's first world has four sub-levels in any case; CheckNamed
  // holds level 1 to the same number. A table with higher numbers raises it.
  uint32_t most = 4;
  for (const LevelVo& level : LevelCFG::items) most = std::max(most, level.LevelNum);
  return most;
}

// What the map asks for by name.
void CheckMapPictures(Baker& baker) {
  // No cell names this picture, so its absence is put down to the file itself instead of a row.
  if (!baker.Has("Sprite", "Shade/under")) baker.Await("Atlas/Shade/under.svg", 1, 1, "walls cast this shade");
  const Sheet& worlds = SheetOf("World");
  for (size_t row = 0; row < worlds.rows.size(); row++) {
    const std::string& id = worlds.Cell(row, "Id");
    auto await = [&](const std::string& kind, const std::string& name) {
      if (!baker.Has(kind, name)) Await(baker, "World", row, "Id", "there is no " + kind + " " + name);
    };
    // Doors are prefabs named by world: world 3 needs MapDoorH3 and MapDoorV3. World 99 needs them
    // as well, which is why it is left out only after this loop.
    for (const char* door : {"MapDoorH", "MapDoorV"}) await("Prefab", "Prefabs/Map/Door/" + (door + id));
    if (id == "99") continue;  // one room, whose exit ends the run
    // Four kinds of gate with four parts make 16 pictures for a world. The part follows the kind
    // without a mark, as in "Common/LevelGate-W2-Gate_Normal-W2_Gate_NormalUpF_F".
    for (const char* kind : {"Normal", "Elite", "Puzzle", "Bonus"})
      for (const char* part : {"UpF_F", "UpF_B", "UpC_R", "Up_B"})
        await("Sprite", "Common/LevelGate-W" + id + "-Gate_" + kind + "-W" + id + "_Gate_" + kind + part);
  }
}

// The window in which a world is chosen names the trinkets that are worth looking for there.
void CheckRareBox(const WorldLevelVo& level, auto refuse) {
  const WorldVo* world = WorldCFG::items.Find(level.WorldId);
  const DropVo* box = DropCFG::items.Find(level.ChestRare);
  // Worlds without a DropKey have no such demand. Rows that are missing are the business of
  // CheckReferences.
  if (!world || !world->DropKey || !box) return;
  // Sorted by weight, so the last entry holds the items that weigh most, however many share that
  // weight.
  std::map<uint32_t, std::set<std::string_view>> itemsByWeight;
  std::vector<std::string_view> items = Split(box->Reward, ','), weights = Split(box->Weights, ',');
  // The lists may differ in length, which CheckDrops reports; only full pairs are used here.
  for (size_t i = 0; i < std::min(items.size(), weights.size()); i++)
    itemsByWeight[ToUInt(weights[i])].insert(items[i]);
  std::vector<std::string_view> named = Split(world->ShowDrop, '|');
  // Sets are compared, so order doesn't matter. With rewards "40101,40201,13" and weights
  // "50,50,10", a ShowDrop of "40201|40101" passes, while naming only one of the two is refused.
  if (itemsByWeight.rbegin()->second != std::set(named.begin(), named.end()))
    refuse("ChestRare", "what the world's ShowDrop names must weigh most in this box");
}

void CheckWorldLevels(Baker& baker) {
  uint32_t most = MostSubLevels();
  EachRow<WorldCFG>(baker, [&](const WorldVo& world, auto refuse) {
    // Row 99 stands for the last sub-level, so with at most 4 of them a world needs 99, 1, 2 and
    // 3. The last world needs only 99.
    std::vector<uint32_t> needed = {99};
    for (uint32_t level = 1; level < most && world.Id != lastWorld; level++) needed.push_back(level);
    for (uint32_t level : needed)
      if (!WorldLevelCFG::items.ContainsKey(TableKey(world.Id, level)))
        refuse("Id", "WorldLevel lacks " + std::string(TableKey(world.Id, level)));
  });
  // CheckRareBox takes refuse as auto and so is a template; the lambda is needed to hand it on.
  EachRow<WorldLevelCFG>(baker, [](const WorldLevelVo& level, auto refuse) { CheckRareBox(level, refuse); });
}

struct RoomPlan {
  const char *numColumn, *planColumn, *cageColumn;
  // Pointers to the cells whose columns are named above, in the same order: number, plan and
  // cages. The names serve the reports only, so each must match its pointer.
  std::string WorldLevelVo::*num, WorldLevelVo::*plan, WorldLevelVo::*cages;
};
// Puzzle and bonus plans have no column of cages, so cages that they draw take their waves from
// BattleCage.
const RoomPlan roomPlans[] = {{"BattleNum", "BattleLevel", "BattleCage", &WorldLevelVo::BattleNum,
                               &WorldLevelVo::BattleLevel, &WorldLevelVo::BattleCage},
                              {"EliteNum", "EliteLevel", "EliteCage", &WorldLevelVo::EliteNum,
                               &WorldLevelVo::EliteLevel, &WorldLevelVo::EliteCage},
                              {"PuzzleNum", "PuzzleLevel", "BattleCage", &WorldLevelVo::PuzzleNum,
                               &WorldLevelVo::PuzzleLevel, &WorldLevelVo::BattleCage},
                              {"BonusNum", "BonusLevel", "BattleCage", &WorldLevelVo::BonusNum,
                               &WorldLevelVo::BonusLevel, &WorldLevelVo::BattleCage}};

bool HasRoom(uint32_t world, RoomType type) {
  // Birth and boss rooms count whatever their Level is; a room of another type counts only with
  // Level 1.
  bool isAlwaysThere = type == RoomType::Birth || type == RoomType::Boss;
  for (const WorldMapResVo& room : WorldMapResCFG::items)
    if (room.World == world && RoomType(room.Type) == type && (room.Level == 1 || isAlwaysThere)) return true;
  return false;
}

// How many cages a level may get, from the halves of its plan and the most rooms that it has.
size_t MostCages(std::string_view always, std::string_view drawn, size_t mostRooms) {
  auto isCage = [](std::string_view type) { return RoomType(ToUInt(type)) == RoomType::Cage; };
  size_t rooms = 0, cages = 0, more = 0;
  for (std::string_view room : Split(always, ',')) {
    std::vector<std::string_view> parts = Split(room, '_');
    rooms += ToUInt(parts[1]);
    if (isCage(parts[0])) cages += ToUInt(parts[1]);
  }
  for (std::string_view room : Split(drawn, ','))
    if (std::vector<std::string_view> parts = Split(room, '_'); isCage(parts[0])) more += ToUInt(parts[1]);
  // The inner min keeps the unsigned difference from going below zero: with 6 fixed rooms and at
  // most 5, it is 5 - 5 = 0.
  return cages + std::min(more, mostRooms - std::min(mostRooms, rooms));
}

// "type_count,…|type_most_weight,…": rooms always there, then rooms drawn by weight.
void CheckRoomPlan(const WorldLevelVo& level, const RoomPlan& plan, auto refuse) {
  // Goes from the outside in: halves, entries, number of rooms, and at last the cages. A broken
  // shape returns at once, because the later steps read the parts by position.
  std::vector<std::string_view> halves = Split(level.*plan.plan, '|');
  if (halves.size() != 2 || halves[0].empty() || halves[1].empty())
    return refuse(plan.planColumn, "rooms always there | rooms that may come");
  for (size_t half : {0, 1})
    for (std::string_view room : Split(halves[half], ',')) {
      std::vector<std::string_view> parts = Split(room, '_');
      // The index of the half is also the number of extra parts: two parts on the left, three on
      // the right, of which the weight must not be 0.
      if (parts.size() != 2 + half || (half && ToUInt(parts[2]) == 0))
        return refuse(plan.planColumn,
                      "\"" + std::string(room) + "\" must be " + (half ? "type_most_weight" : "type_count"));
      // Doesn't return, since the entry can still be read; several missing types are told in one
      // go.
      if (!HasRoom(level.WorldId, RoomType(ToUInt(parts[0]))))
        refuse(plan.planColumn, "WorldMapRes has no room of type " + std::string(parts[0]) + " in this world");
    }
  std::vector<std::string_view> count = Split(level.*plan.num, ',');
  if (count.size() != 2 || ToUInt(count[0]) > ToUInt(count[1])) return refuse(plan.numColumn, "least,most");
  const std::string& waves = level.*plan.cages;
  size_t cages = MostCages(halves[0], halves[1], ToUInt(count[1]));
  // Each entry between "|" is the waves of one cage: "7,8|9" is enough for two. An empty cell must
  // count as none.
  if (cages > (waves.empty() ? 0 : Split(waves, '|').size()))
    refuse(plan.cageColumn, plan.planColumn + std::string(" may draw ") + Number(cages) + " cages, each needs waves");
}

void CheckRooms(Baker& baker) {
  EachRow<WorldLevelCFG>(baker, [](const WorldLevelVo& level, auto refuse) {
    // Row 99 isn't held to the plans of rooms.
    if (level.Level == 99) return;
    for (const RoomPlan& plan : roomPlans) CheckRoomPlan(level, plan, refuse);
  });
  EachRow<WorldCFG>(baker, [](const WorldVo& world, auto refuse) {
    std::vector<RoomType> needed = {RoomType::Boss};
    // The last world needs only its boss room; the others also need a start, a door and an altar.
    if (world.Id != lastWorld) needed = {RoomType::Birth, RoomType::Boss, RoomType::Door, RoomType::Altar};
    for (RoomType type : needed)
      if (!HasRoom(world.Id, type))
        refuse("Id", "WorldMapRes has no room of type " + Number(uint32_t(type)) + " for it");
  });
  EachRow<MonsterGroupCFG>(baker, [](const MonsterGroupVo& group, auto refuse) {
    // CheckReferences takes "0" for "no name" and passes it over, so a group without monsters has
    // to be caught here.
    if (group.Monsters.empty() || group.Monsters == "0") refuse("Monsters", "nobody would come");
  });
  size_t arenas = 0;
  for (const SceneVo& scene : SceneCFG::items) arenas += scene.Type == SceneConfigType::Challenge;
  if (arenas == 0) RefuseTable(baker, "Scene", "there must be an arena (type 1)");
  for (uint32_t group : {90003, 90004}) {
    const MonsterGroupVo* wave = MonsterGroupCFG::items.Find(group);
    if (!wave || wave->Monsters.empty() || Split(wave->Monsters, ',').size() != 1)
      RefuseTable(baker, "MonsterGroup", "group " + Number(group) + " of the tutorial needs exactly one monster");
  }
}

void CheckFolk(Baker& baker) {
  EachRow<NpcCFG>(baker, [&](const NpcVo& npc, auto refuse) {
    if (npc.EventType > uint32_t(NpcEventType::RewardTrans)) refuse("EventType", "nothing comes of speaking to him");
    // The prefab is asked for only if somebody opens it; without such a row in Npc it may be
    // absent.
    if (NpcEventType(npc.EventType) == NpcEventType::OptionalBoxView &&
        !baker.Has("Prefab", "Prefabs/GUI/OptionalBoxView"))
      refuse("EventType", "he opens OptionalBoxView, which has no prefab");
  });
}

// --- rewards and tuning values

void CheckRewards(Baker& baker) {
  EachRow<LevelRewardCFG>(baker, [](const LevelRewardVo& reward, auto refuse) {
    if (reward.Type < RewardType::Gold || reward.Type > RewardType::MostHealth) refuse("Type", "1 to 9 say what it is");
  });
  std::set<uint32_t> groups;
  // A group counts only through rewards that can come at any time. Those that depend on elements,
  // and those with a weight of 0, don't help: a group with nothing else is left out.
  for (const LevelRewardVo& reward : LevelRewardCFG::items)
    if (reward.Type != RewardType::NewElement && reward.Type != RewardType::RaisedElement && reward.Weight)
      groups.insert(reward.Group);
  if (groups.size() < 3) RefuseTable(baker, "LevelReward", "three groups must always have something to offer");
  EachRow<RankRewardCFG>(baker, [](const RankRewardVo& band, auto refuse) {
    // Places count downwards: the band from 1st to 10th has RankMax 1 and RankMin 10. A band of a
    // single place has both equal.
    if (band.RankMax > band.RankMin) refuse("RankMax", "this is the best place, so the smaller number");
  });
  EachRow<RewardOfferCFG>(baker, [](const RewardOfferVo& order, auto refuse) {
    // The kind of order decides in which table the id is sought, so the same number can be right
    // for one and wrong for the other.
    bool found = order.IsForWorld() ? WorldCFG::items.ContainsKey(order.TaskValueId)
                                    : ActorCFG::items.ContainsKey(order.TaskValueId);
    if (!found) refuse("TaskValueId", "there is no such world or actor");
    // Works both ways: a world order with id 200 is refused, and so is a boss order with id 199.
    if ((order.Id < 200) != order.IsForWorld())
      refuse("Type", "orders below 200 are for worlds, the others for bosses");
  });
}

struct ParameterRange {
  const char* key;
  // Both ends are allowed values; UINT32_MAX stands for no upper limit.
  uint32_t least, most;
  const char* otherwise;
};
const ParameterRange parameterRanges[] = {
    {"31", 1, UINT32_MAX, "the health bar would get endless ticks"},
    {"71", 1, 1000, "it is also the permille taken off friendly hits"},
    {"72", 0, 1000, "it is a permille"},
    {"190", 1, 1000, "elements must be able to rise"},
    {"237", 1, UINT32_MAX, "points would come without end"},
};

void CheckParameters(Baker& baker) {
  EachRow<ParameterCFG>(baker, [](const ParameterVo& parameter, auto refuse) {
    for (const ParameterRange& range : parameterRanges) {
      // Parameters are known by text, so ids are compared as strings here and below.
      if (parameter.Id != range.key) continue;
      uint32_t value = ToUInt(parameter.Value);
      if (value < range.least || value > range.most)
        refuse("Value", "must be " + Number(range.least) + " to " + Number(range.most) + ": " + range.otherwise);
    }
    if ((parameter.Id == "192" || parameter.Id == "193") && Split(parameter.Value, '|')[0] != "1")
      refuse("Value", "the first threshold must be 1, or small finds are invisible");
    if (parameter.Id == "233" && Split(parameter.Value, '|').size() < 2) refuse("Value", "at least two parts");
    if (parameter.Id == "250" && Split(parameter.Value, ',').size() != 8) refuse("Value", "the wheel has eight fields");
    // One list of prices serves both modes, so it must be long enough for the one with more
    // revivals: with 3 in a run and 5 in a challenge, five prices are needed. More do no harm.
    if (parameter.Id == "2" &&
        Split(parameter.Value, ',').size() <
            std::max(ParameterUInt(Tuning::RevivalsInRun), ParameterUInt(Tuning::RevivalsInChallenge)))
      refuse("Value", "a price for every revival");
    // Prices here are parted by "|", those of revivals above by ",".
    if (parameter.Id == "82" && Split(parameter.Value, '|').size() < ParameterUInt(Tuning::PeddlerOffers))
      refuse("Value", "a price for every time");
  });
}
}  // namespace

void CheckRules(Baker& baker) {
  // The name is used only to tell which check stopped.
  const std::pair<const char*, void (*)(Baker&)> rules[] = {{"actors", CheckActors},
                                                            {"bosses", CheckBosses},
                                                            {"skills", CheckSkills},
                                                            {"elements", CheckElements},
                                                            {"heroes", CheckHeroes},
                                                            {"dresses", CheckDresses},
                                                            {"talents", CheckTalents},
                                                            {"items", CheckItemTypes},
                                                            {"trinkets", CheckTrinkets},
                                                            {"drops", CheckDrops},
                                                            {"markets", CheckMarkets},
                                                            {"shop", CheckShop},
                                                            {"weapons", CheckWeapons},
                                                            {"world order", CheckWorldOrder},
                                                            {"sub-levels", CheckWorldLevels},
                                                            {"rooms", CheckRooms},
                                                            {"map pictures", CheckMapPictures},
                                                            {"folk", CheckFolk},
                                                            {"rewards", CheckRewards},
                                                            {"parameters", CheckParameters}};
  // The try stands inside the loop, so an exception ends one check and the next still runs. This
  // also catches what Fits throws for a form that it doesn't know.
  for (auto [name, rule] : rules) try {
      rule(baker);
    } catch (const std::exception& error) {
      // An exception doesn't tell which row caused it, so the report names the folder of the
      // tables as a whole.
      baker.Report("Config", 1, 1, std::string("the check of ") + name + " stopped: " + error.what());
    }
}
