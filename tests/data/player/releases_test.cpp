// What players own outlives the tables of its release: a rich profile and a run under way are carried into releases
// with other tables, and back.
#include <fstream>

#include "actors/body/battle_util.h"
#include "data/baking/tables_bake.h"
#include "engine/storage/resources.h"
#include "map/level/map_manager.h"
#include "tests/restarts.h"
#include "tests/ui/window_examples.h"

namespace fs = std::filesystem;
using namespace GameOldProto;

namespace {
// The rows of a table's files that stay: all but those that begin with one of these cells.
void RemoveRows(const fs::path& assets, const std::string& table, const std::vector<std::string>& beginnings) {
  // A table is either one file or a folder of files, and in a folder the rows are looked for in
  // all of them.
  std::vector<fs::path> files = {assets / "Config" / (table + ".tsv")};
  if (!fs::exists(files[0])) files = {fs::directory_iterator(assets / "Config" / table), {}};
  size_t removed = 0;
  for (const fs::path& file : files) {
    std::string text = ReadFile(file).value(), kept;
    for (std::string_view line : Split(text, '\n')) {
      // The tab after the cells makes them match whole, so that 5 doesn't also take out 50.
      bool stays = std::ranges::none_of(beginnings, [&](auto& cells) { return line.starts_with(cells + "\t"); });
      if (stays) kept += std::string(line) + "\n";
      else removed++;
    }
    std::ofstream(file, std::ios::binary) << kept;
  }
  // Each beginning has to take out one row on the whole. If the real tables change, this fails
  // here instead of leaving a release that lacks nothing.
  ASSERT_EQ(removed, beginnings.size()) << table;
}

void ReplaceIn(const fs::path& file, const std::string& old, const std::string& fresh) {
  std::string text = ReadFile(file).value();
  // Without a match the release would silently keep its old value.
  ASSERT_NE(text.find(old), text.npos) << file;
  // The search goes on behind the new text, so a replacement that contains the old text isn't
  // replaced again.
  for (size_t at = 0; (at = text.find(old, at)) != text.npos; at += fresh.size()) text.replace(at, old.size(), fresh);
  std::ofstream(file, std::ios::binary) << text;
}

void AddRow(const fs::path& assets, const std::string& table, const std::string& row) {
  // The row is appended as it is, so the table has to be a single file that ends with a line
  // break.
  std::ofstream(assets / "Config" / (table + ".tsv"), std::ios::app | std::ios::binary) << row << "\n";
}

// Lets one player move between releases: Install ends the game and puts other tables in its place,
// and the Start that follows has to load the same saves with them.
class Releases : public Restarts {
 protected:
  // The resource folder is a global setting, so it is put back before other tests run and before
  // the folder of this one goes.
  ~Releases() override { SetResourceFolder(ownResources); }

  // Everything of this release, but for the tables.
  void Install(void (*change)(const fs::path& assets)) {
    // The running game ends first, so that nothing still uses the tables while they are exchanged.
    game.reset();
    SetResourceFolder(ownResources);
    // Null stands for this release itself, whose resources have just been set again.
    if (!change) return;
    fs::path root = fs::path(other.path), assets = root / "assets", resources = root / "resources";
    // Both folders are built from nothing, so the newer release doesn't inherit the rows that the
    // older one took out.
    fs::remove_all(assets);
    fs::remove_all(resources);
    fs::create_directories(assets);
    fs::create_directories(resources);
    // Copied, not linked, because change writes into these files.
    for (const char* part : {"Config", "Texts"})
      fs::copy(fs::path("assets") / part, assets / part, fs::copy_options::recursive);
    change(assets);
    // Config is left out, so that it is baked here and the baker doesn't write through a link into
    // this release's own tables. The targets are absolute, as a relative one would be looked up
    // from the link's folder.
    for (const fs::directory_entry& entry : fs::directory_iterator(ownResources))
      if (entry.path().filename() != "Config")
        fs::create_symlink(fs::absolute(entry.path()), resources / entry.path().filename());
    Baker baker(assets, resources);
    BakeTexts(baker);
    BakeTables(baker);
    SetResourceFolder(resources);
  }

  // The end of a run, however it went, and the way home.
  void FinishRun() {
    BattleUtil::ShowResult(LevelResultEnum::Fail, MapManager::currLevel, MapManager::currSubLevel);
    ASSERT_TRUE(Eventually([] { return ShownNode("closeBtn") != nullptr; }));
    Wait(1);
    TapOn(*game, "closeBtn");
    ASSERT_TRUE(Eventually([] { return MapManager::sceneType == SceneType::Home && IsHeroFree(); }));
  }

  void SeeAllMenus() {
    // Each window is opened with its example parameters, so that it has to show a profile whose
    // ids may be absent from the current tables.
    for (const char* window : {"ActorView", "DressView", "ItemView", "PackageView", "RewardOrderView", "SkillTreeView",
                               "TalentTreeView", "SkillView", "StoryLevelView", "WeaponBagView", "WeaponEquipView"}) {
      SCOPED_TRACE(window);
      Windows::Open(window, ExampleOf(window).parameters());
      Wait(0.3f);
      EXPECT_TRUE(IsOpen(window));
      Windows::Close(window);
    }
  }

  // The recipe has to be in the profile, as the result of Find is used without a check.
  static bool IsInUse(uint32_t recipe) { return Find(Profile().skillrecipes(), &SkillRecipe::id, recipe)->isequip(); }

  // A run that has passed its first gate.
  void BeginRun() {
    // Whatever is set between the two calls is in the saved run once the gate is passed: the next
    // start finds the 12 coins again, at level 1, part 2.
    MapManager::EnterRoguelike(false);
    ASSERT_TRUE(Eventually(IsHeroFree));
    ActorData& hero = *ClientData::actorData;
    hero.blueCoin = 12;
    hero.rewardWeapons = {90005, goneWeapon};
    hero.skillRecipes = {goneRecipe};
    hero.lockAccessorys = {goneTrinket};
    MapManager::EnterRoguelikeNextLevel();
    ASSERT_TRUE(Eventually(IsHeroFree));
  }

  // The gone ids are the ones that OlderRelease takes out, written there once more as text, so
  // both places change together. otherRecipe and knownParcel stay in all releases.
  static constexpr uint32_t goneWeapon = 90040, goneRecipe = 31220, otherRecipe = 30456, goneTrinket = 48101,
                            goneDress = 7003, goneParcel = 403, goneCork = 50009, goneOrder = 209, goneAttribute = 12,
                            goneItem = 212, knownParcel = 401;
  TestFolder other;
  // Read while the fixture is built, before an Install can point ResourceFolder elsewhere.
  std::string ownResources = ResourceFolder();
};

// A release that lacks things the player already owns. Each is taken out of its own table as well
// as of Item, and what referred to it is adjusted, so that the tables still agree with each other.
void OlderRelease(const fs::path& assets) {
  RemoveRows(assets, "Item", {"90040", "31220", "48101", "7003", "309", "403", "50009", "212"});
  RemoveRows(assets, "ItemUse", {"212"});
  // The separators on both sides keep longer numbers that contain 212 untouched; the first one is
  // a comma or the start of a cell.
  for (std::string before : {",", "\t"})
    ReplaceIn(assets / "Config/Drop/3_Markets.tsv", before + "212,", before + "201,");
  RemoveRows(assets, "Weapon", {"90040"});
  RemoveRows(assets, "SkillRecipe", {"31220"});
  RemoveRows(assets, "Dress", {"7003"});
  RemoveRows(assets, "Accessory", {"48101\t0", "48101\t1", "48101\t2", "48101\t3", "48101\t4", "48101\t5"});
  RemoveRows(assets, "RewardOffer", {"209"});
  RemoveRows(assets, "ChestSlot", {"5"});
  RemoveRows(assets, "AttrName", {"12"});
  RemoveRows(assets, "TalentPoint", {"25"});
  RemoveRows(assets, "Accessory", {"40101\t5"});  // a star less, a talent level less
  RemoveRows(assets, "TalentTree", {"1\t10"});
  // The node's highest level falls from 10 to 9 together with the row of level 10.
  ReplaceIn(assets / "Config/TalentNode.tsv", "Icon_Talent1_off\t10", "Icon_Talent1_off\t9");
  RemoveRows(assets, "Level", {"5"});
  // Level 4 is now the last one, so its row ends in 1, as that of level 5 does in this release.
  ReplaceIn(assets / "Config/Level.tsv", "4\t3500\t1620\t5", "4\t3500\t1620\t1");
}

// The other way round: level 5 becomes an ordinary level with 5 at its end, and a new level 6 is
// the last.
void NewerRelease(const fs::path& assets) {
  ReplaceIn(assets / "Config/Level.tsv", "5\t3150\t1690\t1", "5\t3150\t1690\t5");
  AddRow(assets, "Level", "6\t2700\t1080\t1");
  AddRow(assets, "ChestSlot", "6\t7");
}

template <class List>
auto Sorted(const List& list) {
  // A multiset ignores the order but keeps duplicates, so a lost entry shows as well as a doubled
  // one.
  return std::multiset(list.begin(), list.end());
}
}  // namespace

TEST_F(Releases, WhoPlaysAnotherOneMeanwhileLosesNothing) {
  // An ASSERT inside a helper only leaves that helper; this wrapper makes the test stop too.
  ASSERT_NO_FATAL_FAILURE(Start());
  OwnEverything();
  {
    // These references live in a block of their own, as they end with the game that Install
    // closes.
    Actor& hero = *ClientData::GetActor(1);
    ClientData::GetWeapon(1)->set_weaponid(goneWeapon);
    ClientData::GetActor(7)->set_dressid(goneDress);
    hero.mutable_equipslot(0)->set_itemid(goneTrinket);
    hero.mutable_equipslot(1)->set_itemid(40101);
    (*Profile().mutable_accessorylevelinfo())[40101] = 5;
    Talent& talent = *hero.mutable_actortalent()->add_talents();
    talent.set_talentid(1);
    talent.set_talentlevel(10);
    hero.mutable_actortalent()->set_totaltalentpoint(25);
    Profile().mutable_packagelist(4)->set_itemid(goneParcel);
    Profile().mutable_packagelist(5)->set_itemid(knownParcel);
    for (Weapon& weapon : *Profile().mutable_weapons()) weapon.mutable_attrs(0)->set_key(goneAttribute);
    Profile().set_rewardoffertaskid(goneOrder);
    Profile().add_worldkeys(goneCork);
    NetSend::EquipSkillRepice(goneRecipe);
  }
  ASSERT_NO_FATAL_FAILURE(BeginRun());
  // A copy, since each start loads the profile anew. Both rounds are compared with this one state.
  const UserData before = Profile();

  // The player goes to the older release and back, then to the newer one and back, so the second
  // round starts from what the first has left.
  for (auto release : {OlderRelease, NewerRelease}) {
    SCOPED_TRACE(release == OlderRelease ? "the older release" : "the newer release");
    Install(release);
    ASSERT_NO_FATAL_FAILURE(Start());
    // Level 1, part 2 reads as 1 * 10 + 2 = 12, the place behind the first gate.
    EXPECT_EQ(MapManager::currLevel * 10 + MapManager::currSubLevel, 12u);
    EXPECT_EQ(ClientData::actorData->blueCoin, 12u);
    // The profile says level 10, while the older tables end at 9; the talent still has to work,
    // and the 10 has to be there on the return.
    EXPECT_GT(ClientData::actorData->GetTalentValue(1), 0) << "of the highest level that there is";
    EXPECT_TRUE(ClientData::actorData->unlockAccessorys.Contains(40101));
    EXPECT_TRUE(std::ranges::all_of(Profile().packagelist(), &PackageSlot::isopen)) << "his corks have earned them all";
    ASSERT_NO_FATAL_FAILURE(FinishRun());
    SeeAllMenus();
    // A choice made in the other release counts: it replaces the recipe that this release had in
    // use, even though the older one doesn't know that recipe.
    NetSend::EquipSkillRepice(otherRecipe);
    ASSERT_NO_FATAL_FAILURE(BeginRun());

    Install(nullptr);
    ASSERT_NO_FATAL_FAILURE(Start());
    EXPECT_EQ(MapManager::currLevel * 10 + MapManager::currSubLevel, 12u);
    EXPECT_TRUE(IsInUse(otherRecipe) && !IsInUse(goneRecipe)) << "he has chosen there";
    // Puts the first recipe back in use, which the next round needs as its starting point.
    NetSend::EquipSkillRepice(goneRecipe);
    EXPECT_TRUE(IsInUse(goneRecipe) && !IsInUse(otherRecipe));
    const UserData& after = Profile();
    EXPECT_EQ(Sorted(after.unlockitems()), Sorted(before.unlockitems()));
    EXPECT_EQ(Sorted(after.dresses()), Sorted(before.dresses()));
    EXPECT_EQ(Sorted(after.worldkeys()), Sorted(before.worldkeys()));
    EXPECT_EQ(Sorted(after.usedworldkeys()), Sorted(before.usedworldkeys()));
    EXPECT_EQ(after.skillrecipes_size(), before.skillrecipes_size());
    EXPECT_EQ(ClientData::GetWeapon(1)->weaponid(), goneWeapon);
    EXPECT_EQ(ClientData::GetActor(7)->dressid(), goneDress);
    EXPECT_EQ(ClientData::GetActor(1)->equipslot(0).itemid(), goneTrinket);
    // Looked up by its slot, since the position in the list may differ after the journey.
    EXPECT_EQ(Find(after.packagelist(), &PackageSlot::slot, 4)->itemid(), goneParcel);
    EXPECT_EQ(after.rewardoffertaskid(), goneOrder);
    EXPECT_EQ(after.accessorylevelinfo().at(40101), 5u);
    EXPECT_EQ(after.actors(0).value().actortalent().talents(0).talentlevel(), 10u);
    EXPECT_EQ(after.actors(0).value().actortalent().totaltalentpoint(), 25u);
    EXPECT_EQ(after.diamond(), before.diamond());
    // The finished run may have added weapons, so there can be more than before, but not fewer.
    EXPECT_GE(after.weapons_size(), before.weapons_size());
    EXPECT_GE(after.packagelist_size(), 6);
    EXPECT_EQ(Find(after.packagelist(), &PackageSlot::slot, 5)->itemid(), knownParcel) << "in a place of this release";
    SeeAllMenus();
  }
}

TEST_F(Releases, WhoStandsBeforeTheLastBossGoesOnInEachOfThem) {
  ASSERT_NO_FATAL_FAILURE(Start());
  NetSend::UnlockingItem(*Profile().mutable_unlockingitems(1), goneTrinket);
  // Kept to see that the unlocking neither starts over nor loses time while a release doesn't know
  // the item.
  const int64_t deadline = Profile().unlockingitems(1).deadlinetime();
  auto countWeapons = [] { return std::ranges::count(Profile().weapons(), goneWeapon, &Weapon::weaponid); };
  ASSERT_NO_FATAL_FAILURE(BeginRun());
  ActorData& hero = *ClientData::actorData;
  // These belong to the run, not yet to the profile, so they have to survive in the saved run
  // itself.
  hero.packages = {goneParcel};
  hero.itemId = goneItem;
  hero.itemNum = 2;
  auto passGate = [this] {
    MapManager::EnterRoguelikeNextLevel();
    return Eventually(IsHeroFree);
  };
  // With five levels this is the last part of level 4, so the next gate leads to the last boss.
  MapManager::currLevel = uint32_t(LevelCFG::items.size()) - 1;
  MapManager::currSubLevel = MapManager::SubLevelCount();
  ASSERT_TRUE(passGate());
  EXPECT_EQ(MapManager::currWorld, lastWorld);

  Install(NewerRelease);
  ASSERT_NO_FATAL_FAILURE(Start());
  // Here level 5 is no longer the last, so the same saved place is an ordinary level, and its gate
  // has to lead on.
  EXPECT_TRUE(MapManager::sceneType == SceneType::Level && MapManager::currWorld != lastWorld);
  EXPECT_EQ(ClientData::actorData->itemId, goneItem);
  EXPECT_TRUE(passGate());

  Install(OlderRelease);
  ASSERT_NO_FATAL_FAILURE(Start());
  // The older release ends at level 4, so a run from beyond it is put before the last boss there.
  EXPECT_TRUE(MapManager::sceneType == SceneType::Boss && MapManager::currWorld == lastWorld);
  // Item 212 isn't in these tables, so the hero holds nothing.
  EXPECT_EQ(ClientData::actorData->itemId, 0u);
  ASSERT_NO_FATAL_FAILURE(FinishRun());
  SeeAllMenus();
  // The run has ended where its reward weapon is unknown: it doesn't show in the profile there,
  // but has to appear exactly once on the return.
  EXPECT_EQ(countWeapons(), 0);

  Install(nullptr);
  ASSERT_NO_FATAL_FAILURE(Start());
  EXPECT_EQ(countWeapons(), 1);
  // The parcel from the run was handed over in the older release too, and is found here whatever
  // slot it went to.
  EXPECT_TRUE(Find(Profile().packagelist(), &PackageSlot::itemid, goneParcel));
  EXPECT_EQ(Profile().unlockingitems(1).itemid(), goneTrinket);
  EXPECT_EQ(Profile().unlockingitems(1).deadlinetime(), deadline);
}
