/*
 * Runs the player's commands and the rules for rewards, keys, recipes and weapons on a small
 * profile, and checks what they change, tell and save. The fixture saves the profile once, so file
 * and memory begin equal, and a listener compares the two at the very moment an event arrives.
 * That shows whether a command saves before it tells, after it or not at all. The expected numbers
 * rest on the rows that FillTables sets, so a change there can move them.
 */
#include <google/protobuf/util/message_differencer.h>

#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/player/client_data_util.h"
#include "data/player/net_send.h"
#include "data/player/profile_lists.h"
#include "data/tables/cells.h"
#include "net/services/network_time.h"
#include "tests/data/player/player.h"

using google::protobuf::util::MessageDifferencer;
using std::chrono::seconds;

namespace {
struct ProfileCommands : Saves {
  std::string told;

  // Without this first save there would be no current file for Note to parse when the first event
  // comes.
  ProfileCommands() { LocalData::SaveUserData(); }

  // Notes an event and whether the file held the whole change by then.
  void Note(const EventData& event) {
    told += event.type + (MessageDifferencer::Equals(Saved(), profile()) ? " saved, " : " not yet saved, ");
  }
  void Listen(const char* event) { EventSystem::AddEvent(event, {this, &ProfileCommands::Note}); }
  // The listeners hold a pointer to this fixture, and the list is static, so they have to go
  // before the fixture does.
  ~ProfileCommands() { EventSystem::listeners.clear(); }

  // Sets the points and the moment they were last counted, then lets GetPackagePoint add what has
  // come since. A negative secondsAgo puts that moment into the future.
  uint32_t PointsAfter(uint32_t points, int secondsAgo) {
    profile().set_packagepoint(points);
    profile().set_packagepointtime(PackTime(NetworkTime::Now() - seconds(secondsAgo)));
    NetSend::GetPackagePoint();
    return profile().packagepoint();
  }
  int SecondsCounted() {
    Ticks counted = NetworkTime::Now() - UnpackTime(profile().packagepointtime());
    // Rounded, because a little time passes between the command and this check.
    return int(std::chrono::round<seconds>(counted).count());
  }
};
}  // namespace

TEST_F(ProfileCommands, SaveAndTellInTheirOwnOrder) {
  for (const char* event :
       {"UpgradeAccessory", "UnlockRoleSuccess", "ChangeRoleSuccess", "UnlockingItemSuccess", "UnlockedItemSuccess",
        "UnlockSlotSuccess", "EquipItemSuccess", "UpdateWorldKey", "FreshShop", "UpdatePackageSlot",
        "ShowPackageEffect", "RepiceComposeSuccess", "EquipSkillRepiceSuccess", "UpdateTalentTree"})
    Listen(event);
  // The parcel for OpenPackage and the talent point for AddTalentTree are given by hand, as no
  // command before them in the list brings them.
  profile().mutable_packagelist(0)->set_itemid(70001);
  ActorTalent& talents = *ClientData::GetActor(1)->mutable_actortalent();
  talents.set_remaintalentpoint(1);
  UnlockItem& slot = *profile().mutable_unlockingitems(0);

  // The text in told is the state at the time of each event, isSaved the state once the command
  // has returned. "Not yet saved" with true means that the command tells first and saves
  // afterwards; with false the change stays in memory.
  struct Case {
    std::function<void()> command;
    const char* told;
    bool isSaved = true;
  };
  // The cases build on each other and can't be reordered: role 2 is unlocked before it is chosen,
  // 40404 starts unlocking before it is finished, the key is found before it is used, and 8002 is
  // composed before it is equipped.
  for (const Case& c : std::vector<Case>{
           {[] { NetSend::UpgradeAccessory(40101); }, "UpgradeAccessory saved, "},
           {[] { NetSend::UnlockRole(2); }, "UnlockRoleSuccess saved, "},
           {[] { NetSend::ChangeRole(2); }, "ChangeRoleSuccess saved, "},
           {[] { NetSend::ChangeRole(1); }, "ChangeRoleSuccess saved, "},
           {[&] { NetSend::UnlockingItem(slot, 40404); }, "UnlockingItemSuccess saved, "},
           {[&] { NetSend::UnlockedItem(slot, 40404); }, "UnlockedItemSuccess saved, "},
           {[] { NetSend::UnlockEquipSlot(1); }, "UnlockSlotSuccess not yet saved, "},
           {[] { NetSend::EquipItem(40201, 1); }, "EquipItemSuccess not yet saved, "},
           {[] { NetSend::GetKey(50001); }, "UpdateWorldKey not yet saved, ", false},
           {[] { NetSend::UseKey(50001); }, "UpdateWorldKey not yet saved, "},
           {[] { NetSend::BuyItem(ShopCFG::items[5]); }, "FreshShop saved, "},
           {[&] { NetSend::OpenPackage(*profile().mutable_packagelist(0)); },
            "UpdatePackageSlot not yet saved, ShowPackageEffect not yet saved, "},
           {[] { NetSend::ComposeSkillRepice(8002); }, "RepiceComposeSuccess not yet saved, ", false},
           {[] { NetSend::EquipSkillRepice(8002); }, "EquipSkillRepiceSuccess saved, "},
           {[&] { NetSend::AddTalentTree(talents, 1); }, "UpdateTalentTree saved, "},
       }) {
    told.clear();
    c.command();
    EXPECT_EQ(told, c.told);
    EXPECT_EQ(MessageDifferencer::Equals(Saved(), profile()), c.isSaved) << c.told;
  }
  // Equipping 40201 has to reach the hero in play, not just the profile.
  EXPECT_EQ(hero().accessorys.Count(), 1);
  // After two changes of role, the player's object still has to share the ActorData that
  // everything else uses.
  EXPECT_EQ(ClientData::actorPlayer->actorData, ClientData::actorData);
}

TEST_F(ProfileCommands, DoNothingWithoutWhatTheyNeed) {
  PackageSlot& slot = *profile().mutable_packagelist(0);
  slot.set_itemid(70001);
  profile().set_packagepoint(3);  // it costs 4
  // A copy, not a reference, so it keeps the state that the refused commands are measured against.
  UserData before = profile();
  NetSend::OpenPackage(slot);
  NetSend::OpenPackage(*profile().mutable_packagelist(1));
  NetSend::UpgradeAccessory(40201);  // knows no level 1
  // Role 1 is owned from the start, and the player has no item 8 to use.
  NetSend::UnlockRole(1);
  NetSend::UseBottle(8);
  NetSend::AddFlag(RewardHPItem);
  EXPECT_TRUE(MessageDifferencer::Equals(profile(), before));
}

TEST_F(ProfileCommands, PackagePointsComeWithTime) {
  EXPECT_EQ(PointsAfter(3, 599), 3u);
  // A point takes 600 seconds: 1500 give two, from 3 to 5, and the remaining 300 stay counted
  // towards the next one.
  EXPECT_EQ(PointsAfter(3, 1500), 5u);
  EXPECT_EQ(SecondsCounted(), 300);
  // This would be 66666 points, but they stop at 30.
  EXPECT_EQ(PointsAfter(3, 40'000'000), 30u);
  EXPECT_EQ(PointsAfter(3, -86400), 3u);
  EXPECT_EQ(SecondsCounted(), 0) << "a clock that was ahead stops nothing";
  ClientDataUtil::AddItmeNum(8, 1);
  // The bottle is worth 6, so 28 would become 34 without the limit of 30.
  profile().set_packagepoint(28);
  NetSend::UseBottle(8);
  EXPECT_EQ(profile().packagepoint(), 30u);
}

TEST_F(ProfileCommands, OneRecipeForTheSameElementsIsInUse) {
  // Static, because the handler below is a plain function pointer, made with the plus sign, and so
  // can't capture a local variable.
  static std::pair<uint32_t, uint32_t> swapped;
  EventSystem::AddEvent(
      EventType::EquipSkillRepiceSuccess, +[](const EventData& event) {
        // The second value is the recipe that gave way, or null if there was none, which is noted
        // here as 0.
        const SkillRecipe* unequipped = event.data[1].Get<const SkillRecipe*>();
        swapped = {event.data[0].Get<uint32_t>(), unequipped ? unequipped->id() : 0};
      });
  NetSend::ComposeSkillRepice(8002);
  NetSend::EquipSkillRepice(8002);
  EXPECT_EQ(swapped, std::pair(8002u, 8001u));
  // 3 is the answer for a recipe that is owned but idle, 4 for one in use. 8003 keeps its 4, since
  // its elements differ.
  EXPECT_EQ(ClientDataUtil::RecipeCondition(8001), 3);
  EXPECT_EQ(ClientDataUtil::RecipeCondition(8002), 4);
  EXPECT_EQ(ClientDataUtil::RecipeCondition(8003), 4);
  profile().mutable_skillrecipes()->DeleteSubrange(0, 1);
  NetSend::EquipSkillRepice(8001);
  EXPECT_EQ(ClientDataUtil::RecipeCondition(8002), 3) << "also by one not owned";
  // The first value is 0, as no owned recipe came into use, yet 8002 has still given way.
  EXPECT_EQ(swapped, std::pair(0u, 8002u));
}

TEST_F(ProfileCommands, AKeyOpensAWorldOnceAndAtMostOneSlot) {
  ClientDataUtil::GetKey(50001);
  ClientDataUtil::GetKey(50001);
  EXPECT_EQ(profile().worldkeys_size(), 1);
  NetSend::UseKey(50001);
  // The key is already spent here, and the GetKey that follows must not bring a used key back.
  NetSend::UseKey(50001);
  ClientDataUtil::GetKey(50001);
  EXPECT_TRUE(profile().worldkeys().empty());
  // The player starts with 100 diamonds, so all these calls together bring 20, however often the
  // key is used.
  EXPECT_EQ(profile().diamond(), 120u);
  EXPECT_TRUE(profile().packagelist(3).isopen());
  EXPECT_TRUE(profile().packagelist(4).isopen()) << "the second use opened the next";
}

TEST_F(ProfileCommands, RewardsGoWhereTheyBelong) {
  Listen("DressSuccess");
  // Entries are an item and its count, parted by bars. The second 2002 is owned by then and tells
  // nothing, and 777, which is in no table, must not stop the rest.
  ClientDataUtil::GetReward("1_5|2002_1|2002_1|8_2|90005_1|777_1");
  EXPECT_EQ(told, "DressSuccess not yet saved, ");
  EXPECT_EQ(profile().diamond(), 105u);
  EXPECT_EQ(ClientDataUtil::GetItemNum(8), 2u);
  // Taking 5 from 2 has to end at 0; unsigned numbers would otherwise wrap round to billions.
  ClientDataUtil::ReduceItmeNum(8, 5);
  EXPECT_EQ(ClientDataUtil::GetItemNum(8), 0u);
  EXPECT_EQ(profile().iteminfos_size(), 3) << "an empty stack stays";
  EXPECT_EQ(profile().weapons(1).weaponid(), 90005u);
  // 4294967295 is the largest 32-bit number, so a plain sum with the 105 diamonds would wrap to
  // 104. Both ways of counting have to stop at mostOfAnything.
  ClientDataUtil::GetReward("1_4294967295|1_60|8_4294967295|8_60");
  EXPECT_EQ(profile().diamond(), mostOfAnything);
  EXPECT_EQ(ClientDataUtil::GetItemNum(8), mostOfAnything);

  // 40406 is being unlocked in this slot when the player gains it elsewhere, so the slot has to
  // become free again.
  profile().mutable_unlockingitems(1)->set_itemid(40406);
  ClientDataUtil::GainItem(40406, 1);
  EXPECT_EQ(profile().unlockingitems(1).itemid(), 0u);
  EXPECT_TRUE(hero().allUnlockAccessorys.Contains(40406u));
  EXPECT_TRUE(ClientDataUtil::GetChestReward("3").IsEmpty()) << "owned already";
  // Row 2 has no chance and 40406 of row 3 is owned, which leaves the single reward of row 1.
  EXPECT_EQ(ClientDataUtil::GetChestReward("1|2|3").Count(), 1);
  EXPECT_FALSE(ClientDataUtil::ShopRandomAccessory());
}

TEST_F(ProfileCommands, WeaponsDrawAttributesThatFitThem) {
  for (int i = 0; i < 300; i++) {
    Weapon weapon = ClientDataUtil::GetRandomWeapon(0);
    std::set<uint32_t> kinds;
    for (auto& attr : weapon.attrs()) kinds.insert(attr.key());
    ASSERT_EQ(int(kinds.size()), weapon.attrs_size()) << "no kind twice";
    ASSERT_GE(weapon.attrs_size(), 1);
    // 90004 with two elements has exactly one attribute, 90005 with three has one or two.
    ASSERT_LE(weapon.attrs_size(), weapon.elements_size() - 1);
    // Kind 1 is only for weapons with two elements, kind 4 only for those with three; kinds 2 and
    // 3 fit both.
    ASSERT_FALSE(kinds.count(weapon.elements_size() == 2 ? 4 : 1));
  }
}

TEST_F(ProfileCommands, ADrawnWeaponAndChestTakeTheirTurnsOfTheGenerator) {
  // Counts the draws of an action: it notes the generator's state after it, then steps from the
  // same seed until that state returns. The result is -1 if 19 steps don't reach it. One draw more
  // or less would shift all later results of a seed.
  auto draws = [](auto action) {
    LRandom::SetSeed(1);
    action();
    uint64_t after = LRandom::_i.randSeed;
    LRandom::SetSeed(1);
    for (int count = 0; count < 20; count++, LRandom::Next())
      if (LRandom::_i.randSeed == after) return count;
    return -1;
  };
  EXPECT_EQ(draws([] { ClientDataUtil::GetRandomWeapon(90004); }), 2) << "time and one attribute";
  EXPECT_EQ(draws([] { ClientDataUtil::GetChestReward("1|2|3"); }), 5) << "three rolls, a count, a choice";
}
