/*
 * Checks that a player's profile and his current run survive being written to disk and read back.
 * Most tests change the shared static state through NetSend or directly, save it, call Restart and
 * compare what was loaded with what was there before. SynBattleData stores the run as it stands at
 * a gate, so whatever happens after it is gone at the next Restart. Other tests write bytes into
 * the files themselves, or block a path with a directory, a looping link or a size limit, and then
 * look at the copies put beside the file as ".before" and ".damaged".
 */
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "actors/body/battle_util.h"
#include "data/player/client_data_util.h"
#include "data/player/local_data.h"
#include "data/player/net_send.h"
#include "data/player/profile_lists.h"
#include "engine/storage/preferences.h"
#include "map/level/map_manager.h"
#include "net/services/network_time.h"
#include "tests/data/player/player.h"
#include "tests/expect_error.h"

TEST_F(Saves, AFirstStartMakesAProfileThatIsSavedWithItsName) {
  EXPECT_TRUE(std::filesystem::is_empty(folder.path));
  NetSend::SendNickName("Mara");
  UserData saved = Saved();
  EXPECT_EQ(saved.actorid(), 1u);
  EXPECT_EQ(saved.diamond(), 100u);
  EXPECT_EQ(saved.skillrecipes_size(), 2) << "the recipes that everybody knows";
  EXPECT_TRUE(saved.skillrecipes(1).isequip());
  EXPECT_EQ(ClientDataUtil::GetItemNum(11), 2u);
  EXPECT_EQ(saved.iteminfos_size(), 2);
  EXPECT_EQ(saved.packagelist_size(), 5);
  EXPECT_FALSE(saved.packagelist(3).isopen());
  EXPECT_TRUE(GameData::isGuide);
  // Naming the player writes the profile but no run; the run file appears only with SaveBattleData
  // below.
  EXPECT_EQ(FileUtils::LoadData(runFile), std::nullopt);
  EXPECT_EQ(hero().currHp, 1000u);

  LocalData::SaveBattleData();
  BattleData run;
  ASSERT_TRUE(run.ParseFromString(FileUtils::LoadData(runFile).value()));
  EXPECT_EQ(run.worlds_size(), 3);
  EXPECT_EQ(run.world(), 1u);
  EXPECT_EQ(MapManager::worlds.Count(), 3);
}

TEST_F(Saves, WhatThePlayerDidIsThereAfterARestart) {
  NetSend::SendNickName("Mara");
  NetSend::AddFlag(GuideOver);
  NetSend::BuyItem(ShopCFG::items[5]);
  // The package is put into the slot by hand because only its opening is tested. After the restart
  // the slot must be empty again, with item id 0, and what it gave must be among the unlocked
  // items.
  profile().mutable_packagelist(0)->set_itemid(70001);
  NetSend::OpenPackage(*profile().mutable_packagelist(0));
  NetSend::UnlockingItem(*profile().mutable_unlockingitems(0), 40405);
  NetSend::UnlockedItem(*profile().mutable_unlockingitems(0), 40405);
  NetSend::UpgradeAccessory(40101);
  NetSend::EquipItem(40101, 0);
  NetSend::UnlockRole(2);
  ActorTalent& talents = *ClientData::GetActor(1)->mutable_actortalent();
  NetSend::AddTalentPoint(talents);
  NetSend::AddTalentTree(talents, 2);
  NetSend::ComposeSkillRepice(8002);
  NetSend::EquipSkillRepice(8002);
  // The twin differs from the spare only in its time, so a search that compared weapon ids alone
  // would take one for the other.
  Weapon spare = ClientDataUtil::GetRandomWeapon(90005), twin = spare;
  twin.set_time(spare.time() + 1);
  *profile().add_weapons() = spare;
  *profile().add_weapons() = twin;
  // Heroes 1 and 2 each have a weapon by now, at 0 and 1, so the spare stood at 2 and the twin at
  // 3. Once the spare is deleted the twin moves to 2, where it is looked for after the restart.
  profile().mutable_weapons()->DeleteSubrange(IndexOf(profile().weapons(), spare), 1);  // sold
  LocalData::SaveUserData();

  Restart();
  EXPECT_EQ(profile().nickname(), "Mara");
  EXPECT_FALSE(GameData::isGuide);
  EXPECT_GE(profile().diamond(), 141u);
  EXPECT_EQ(profile().packagepoint(), 6u);
  EXPECT_EQ(profile().packagelist(0).itemid(), 0u);
  EXPECT_TRUE(Contains(profile().unlockitems(), 40406)) << "out of the chest";
  EXPECT_TRUE(Contains(profile().unlockitems(), 40405));
  EXPECT_FALSE(Contains(profile().lockitems(), 40405));
  EXPECT_EQ(profile().actors(1).value().dressid(), 2001u);
  EXPECT_EQ(ClientData::GetWeapon(2)->actorid(), 2u);
  // 8002 was composed and equipped above and reads 4, while 8001, which lost out to it, reads 3.
  EXPECT_EQ(ClientDataUtil::RecipeCondition(8002), 4);
  EXPECT_EQ(ClientDataUtil::RecipeCondition(8001), 3);
  EXPECT_EQ(IndexOf(profile().weapons(), spare), -1);
  EXPECT_EQ(IndexOf(profile().weapons(), twin), 2);
  EXPECT_EQ(hero().maxHp, 150u + 1000 + 250) << "accessory at its level and talent";
}

TEST_F(Saves, ARunGoesOnAfterARestart) {
  MapManager::currSubLevel = 3;
  MapManager::currLevelType = LevelType::Elite;
  MapManager::levelTypes = {LevelType::Battle, LevelType::Puzzle};
  hero().goldCoin = 77;
  hero().blueCoin = 12;
  hero().currHp = 500;
  hero().surviveTotalTime = 59.9_lf;
  hero().AddAccessory(40101);  // raises his highest health, not what he has left
  hero().skillRecipes.Add(8002);
  hero().lockAccessorys.Add(40406);
  hero().elements = {2, 5, 6};  // of the weapon's two, one was changed for others
  ClientDataUtil::KillMonster(5001);
  ClientDataUtil::KillMonster(5001);
  LocalData::SynBattleData();
  // Copied before the restart, because the static list is loaded anew and would otherwise be
  // compared with itself.
  List<uint32_t> worlds = MapManager::worlds;
  // Killed after the gate, so this one must be forgotten. Had it been saved, the total below would
  // be 3 and not 2.
  ClientDataUtil::KillMonster(9001);

  Restart();
  EXPECT_EQ(MapManager::currSubLevel, 3u);
  EXPECT_EQ(MapManager::worlds, worlds);
  EXPECT_EQ(MapManager::currLevelType, LevelType::Elite);
  EXPECT_EQ(MapManager::levelTypes, (List<LevelType>{LevelType::Battle, LevelType::Puzzle}));
  EXPECT_EQ(hero().goldCoin, 77u);
  EXPECT_EQ(hero().blueCoin, 12u);
  EXPECT_EQ(hero().currHp, 500u);
  EXPECT_EQ(hero().currMp, hero().maxMp);
  // The run keeps whole seconds: 59.9 comes back as 59, cut and not rounded to 60.
  EXPECT_EQ(hero().surviveTotalTime, LFloat(59));
  EXPECT_EQ(hero().unlockAccessorys, (List<uint32_t>{40101}));
  EXPECT_EQ(hero().skillRecipes, (List<uint32_t>{8002}));
  EXPECT_TRUE(hero().allSkillRecipes.Contains(8002) && hero().allLockAccessorys.Contains(40406)) << "no second drops";
  EXPECT_EQ(hero().elements, (List<uint32_t>{2, 5, 6}));
  EXPECT_EQ(hero().monsterKills[0].killnum(), 2u);
  // Saves the restored run once more. If its two kills were taken for new ones, the count would
  // become 4.
  LocalData::SynBattleData();
  EXPECT_EQ(ClientDataUtil::GetMonsterDieCount(), 2u) << "no level's kills count twice";

  ClientData::Init(true);
  EXPECT_EQ(hero().goldCoin, 0u) << "a new run starts with nothing";

  // Marks the hero as dead while a run still lies in its file. The next start has to close that
  // run and turn its 12 blue coins into 12 element energy; the start after it must not pay them
  // again, which would give 24.
  profile().set_isdead(true);
  LocalData::SaveUserData();
  Restart();
  EXPECT_EQ(MapManager::currSubLevel, 1u) << "a dead hero's run is over";
  EXPECT_EQ(LocalData::ElementEnergy(), 12u) << "and what it gave is his";
  LocalData::SaveUserData();
  Restart();
  EXPECT_EQ(LocalData::ElementEnergy(), 12u) << "once";
}

// Each thing that a run holds has a mark of its own here, so that one that is lost on either way shows.
TEST_F(Saves, AWholeRunIsTheSameAfterARestart) {
  MapManager::currWorld = 3;
  MapManager::currLevel = 2;
  MapManager::currSubLevel = 4;
  MapManager::worlds = {1, 3, 2};
  MapManager::currLevelType = LevelType::Elite;
  MapManager::levelTypes = {LevelType::Puzzle, LevelType::Bonus};
  MapManager::shownRooms = {"W3_puzzle1"};
  ActorData& hero = this->hero();
  // The loop hands out 101 to 113, from goldCoin to recordToBeat. As no two are equal, a number
  // that is read back into the wrong place shows as well as one that is lost.
  uint32_t mark = 100;
  for (uint32_t* number : {&hero.goldCoin, &hero.currHp, &hero.reviveCount, &hero.reviveByAds, &hero.itemNum,
                           &hero.itemHpUseNum, &hero.itemMpUseNum, &hero.blackShopCount, &hero.AddAttackByPercent,
                           &hero.AddMaxHpByPercent, &hero.ElementLevel, &hero.blueCoin, &ClientData::recordToBeat})
    *number = ++mark;
  // A whole number of seconds, since a fraction would not come back and the comparison would fail.
  hero.surviveTotalTime = 61;
  hero.itemId = 2002;
  hero.unlockAccessorys = {40101, 40201};
  hero.lockAccessorys = {40406};
  hero.skillRecipes = {8002};
  // The same id twice on purpose: both packages have to come back, not one of each kind.
  hero.packages = {70001, 70001};
  hero.rewardWeapons = {90005};
  hero.elements = {2, 5, 6};
  hero.keepsakes.Set(8, 3);
  ClientDataUtil::KillMonster(5001);
  LocalData::battleData->mutable_resting()->add_skillrecipes(8999);  // found in a newer version
  LocalData::SynBattleData();

  // ListFields returns only fields that are set. A part left empty would be equal before and after
  // without proving anything, so the count makes sure that each one is filled. Whoever adds a
  // field to the run has to give it a mark above and raise this number.
  constexpr size_t partsOfARun = 31;
  const BattleData before = LocalData::RunningBattle();
  std::vector<const google::protobuf::FieldDescriptor*> parts;
  before.GetReflection()->ListFields(before, &parts);
  EXPECT_EQ(parts.size(), partsOfARun) << before.DebugString();
  Restart();
  // Compares the text form of both messages, so a failure names the field that differs.
  EXPECT_EQ(LocalData::RunningBattle().DebugString(), before.DebugString());
}

TEST_F(Saves, EachGateCountsOnlyTheKillsSinceTheLastOne) {
  for (uint32_t gate = 1; gate <= 3; gate++) {
    // One more kill before each gate. If a gate added all kills of the run again, the totals would
    // be 1, 3 and 6 in place of 1, 2 and 3.
    ClientDataUtil::KillMonster(5001);
    LocalData::SynBattleData();
    EXPECT_EQ(ClientDataUtil::GetMonsterDieCount(), gate);
  }
}

TEST_F(Saves, ARunGoesOnWithThreeElementsEachOnce) {
  // A new run begins at sublevel 1, so a 2 after the restart proves that the old run was
  // continued.
  MapManager::currSubLevel = 2;
  // Repeated elements are dropped before the list is cut to three. The other way round, 1, 1, 2
  // would be left and end as only 1, 2.
  hero().elements = {1, 1, 2, 3, 4, 5, 6};
  LocalData::SynBattleData();
  Restart();
  EXPECT_EQ(hero().elements, (List<uint32_t>{1, 2, 3}));
}

TEST_F(Saves, ProfileAndRunAreSavedTogetherOrNotAtAll) {
  ExpectError("Can't replace");
  MapManager::currSubLevel = 2;
  hero().blueCoin = 12;
  LocalData::SynBattleData();
  // The profile as it was before the run was booked. It serves twice: to put the older state back,
  // and to show that a failed save left the file alone.
  std::string profileAtGate = FileUtils::LoadData(profileFile).value();
  std::string runPath = folder.path + "/" + runFile;

  // Books the run's gains into the profile and saves, which changes both files. They have to
  // agree: a booked profile beside a run that still goes on would pay twice, and an ended run
  // beside an unbooked profile would pay nothing.
  auto endRun = [] {
    BattleUtil::BookRun(LocalData::RunningBattle());
    LocalData::SaveBattleData();
  };
  endRun();
  // The run file is already the new one and the profile is the old one again. The start must
  // notice that they don't belong together and go back to the run as it was at the gate, with
  // nothing paid out yet.
  FileUtils::SaveData(profileAtGate, profileFile);  // killed between the two files
  Restart();
  EXPECT_TRUE(MapManager::currSubLevel == 2 && hero().blueCoin == 12 && LocalData::ElementEnergy() == 0);

  std::filesystem::rename(runPath, runPath + ".before");
  // A file can't be renamed over a directory, so the run can't be written. The profile, whose own
  // path is free, must then stay as it was too.
  std::filesystem::create_directory(runPath);  // as if the disk were full
  endRun();
  EXPECT_EQ(FileUtils::LoadData(profileFile), profileAtGate);
  // The directory must go first, or the saved run file could not be renamed back to its place.
  std::filesystem::remove(runPath);
  std::filesystem::rename(runPath + ".before", runPath);
  // Asking for the profile alone is enough to bring both files up to date after the failure.
  LocalData::SaveUserData();  // and now there is room again
  // The second start shows that the booked run is not booked again, which would make the energy
  // 24.
  for (int start = 1; start <= 2; start++) {
    Restart();
    EXPECT_TRUE(MapManager::currSubLevel == 1 && LocalData::ElementEnergy() == 12) << "start " << start;
  }
}

TEST_F(Saves, ProfilesOfOtherVersionsLoadAndKeepWhatIsUnknown) {
  // From here on the profile gets values that this version can't use as they stand: a level below
  // 1, unknown ids, more places than there are and an amount above the limit. Loading has to give
  // playable values, while the file keeps the originals for a version that knows them.
  profile().mutable_actors(0)->mutable_value()->set_level(0);
  profile().mutable_actors(0)->mutable_value()->mutable_actortalent()->set_totaltalentpoint(9);
  profile().mutable_actors(0)->mutable_value()->mutable_actortalent()->set_remaintalentpoint(9);
  profile().mutable_actors(0)->mutable_value()->mutable_equipslot(0)->set_itemid(49999);
  profile().mutable_actors(0)->mutable_value()->set_dressid(1999);
  profile().mutable_actors(0)->mutable_value()->add_equipslot()->set_itemid(40101);  // a sixth slot
  profile().add_unlockingitems()->set_itemid(40406);                                 // and a third place to unlock one
  profile().mutable_unlockingitems(0)->set_itemid(49998);
  profile().mutable_unlockingitems(0)->set_deadlinetime(123);
  // One above the limit is cut on loading. That loses something, which is why a copy named
  // ".before1" is expected below.
  profile().set_diamond(mostOfAnything + 1);
  for (uint32_t type : {1, 2, 3}) profile().mutable_weapons(0)->add_attrs()->set_key(type);
  MonsterKill& gone = *profile().add_monsterkills();
  gone.set_actorid(4999);
  gone.set_killnum(290);
  profile().clear_flags();
  // In protobuf's wire format the tag is 1000 * 8 + 2 = 8002, which takes the bytes c2 3e. Then
  // come the length 3 and the text. A parser that doesn't know the field keeps it and writes it
  // out again.
  std::string unknown = "\xc2\x3e\x03new";  // field 1000
  ASSERT_TRUE(FileUtils::SaveData(profile().SerializeAsString() + unknown, profileFile));

  Restart();
  // Loading alone doesn't write, so this call makes the game save. The checks on Saved() below
  // thus see a file written by this version.
  NetSend::AddFlag(GuideOver);
  EXPECT_TRUE(FileUtils::LoadData(profileFile)->ends_with(unknown));
  const Actor& actor = profile().actors(0).value();
  EXPECT_EQ(actor.level(), 1u);
  EXPECT_EQ(actor.actortalent().totaltalentpoint(), 9u) << "bought in a version that sells more";
  EXPECT_EQ(actor.actortalent().remaintalentpoint(), 9u);
  EXPECT_EQ(actor.equipslot(0).itemid(), 0u);
  EXPECT_EQ(actor.equipslot_size(), 5);
  EXPECT_EQ(actor.dressid(), 1001u);
  // Only one place is left in memory, but the saved list still has the others at their old
  // positions, as the checks on index 0 and 2 show.
  EXPECT_EQ(profile().unlockingitems_size(), 1);
  EXPECT_EQ(Saved().unlockingitems(0).itemid(), 49998u);
  EXPECT_EQ(Saved().unlockingitems(0).deadlinetime(), 123) << "he has waited long for it";
  EXPECT_EQ(Saved().unlockingitems(2).itemid(), 40406u);
  EXPECT_EQ(Saved().actors(0).value().equipslot(0).itemid(), 49999u) << "he wears it again where it is known";
  EXPECT_EQ(Saved().actors(0).value().equipslot(5).itemid(), 40101u);
  EXPECT_EQ(Saved().actors(0).value().dressid(), 1999u);
  EXPECT_EQ(ClientDataUtil::GetMonsterDieCount(), 290u) << "they open a slot, whoever they were";
  EXPECT_EQ(profile().iteminfos_size(), 4) << "two more stacks of the healing items";
  EXPECT_EQ(FilesAside(), 0u);
  UserData kept;
  ASSERT_TRUE(kept.ParseFromString(FileUtils::LoadData(std::string(profileFile) + ".before1").value()));
  EXPECT_EQ(kept.diamond(), mostOfAnything + 1) << "what this version cuts is kept beside";
  // The file on disk is now one that this version wrote, so a further start has nothing to cut and
  // must not make a second copy.
  Restart();
  EXPECT_FALSE(FileUtils::LoadData(std::string(profileFile) + ".before2")) << "once";
}

// The disk takes what this version makes of a file, but no copy of all that stood there.
TEST_F(Saves, ANewerSaveWithoutRoomForItsCopyIsNotReplaced) {
  ExpectError("Can't write");
  // The many repeated entries make the file far larger than what this version writes back, so a
  // size limit can lie between the two.
  for (int i = 0; i < 500; i++) profile().add_dresses(1001);
  std::string newer = profile().SerializeAsString();
  FileUtils::SaveData(newer, profileFile);
  // Writing past RLIMIT_FSIZE sends SIGXFSZ, which ends the process by default. With the signal
  // ignored the write fails with an error instead.
  signal(SIGXFSZ, SIG_IGN);
  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  // One byte too small for the full copy. The hard limit stays as it was, so the soft one can be
  // raised again further down.
  rlimit tight{newer.size() - 1, before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &tight);
  Restart();
  NetSend::SendNickName("Mara");
  // The new name could have been written, but without the copy the newer file would have been
  // lost, so the save has to wait.
  EXPECT_EQ(FileUtils::LoadData(profileFile), newer);
  EXPECT_FALSE(FileUtils::LoadData(std::string(profileFile) + ".before1"));

  setrlimit(RLIMIT_FSIZE, &before);
  // With the old limit back, the same save first puts the newer file aside and then replaces it.
  LocalData::SaveUserData();
  EXPECT_EQ(FileUtils::LoadData(std::string(profileFile) + ".before1"), newer);
  EXPECT_EQ(Saved().nickname(), "Mara");
}

TEST_F(Saves, WhatHeTakesInThePlaceOfSomethingUnknownStays) {
  NetSend::UnlockRole(2);
  profile().mutable_weapons(0)->set_weaponid(90999);
  profile().mutable_weapons(1)->set_weaponid(90998);
  profile().mutable_actors(0)->mutable_value()->mutable_equipslot(0)->set_itemid(49999);
  profile().set_rewardoffertaskid(999);
  profile().set_rewardoffertasknum(2);
  *profile().add_weapons() = ClientDataUtil::GetRandomWeapon(90005);
  LocalData::SaveUserData();

  Restart();
  EXPECT_EQ(hero().weapon->weaponid(), 90004u) << "no hero stands there with empty hands";
  EXPECT_FALSE(FileUtils::LoadData(std::string(profileFile) + ".before1")) << "nothing is lost";
  NetSend::EquipItem(40101, 0);
  profile().set_rewardoffertasknum(0);  // of another order, which is done
  ClientData::GetWeapon(1)->set_actorid(0);
  Find(profile().mutable_weapons(), &Weapon::weaponid, 90005)->set_actorid(1);
  LocalData::SaveUserData();
  const UserData saved = Saved();
  auto carrierOf = [&](uint32_t weaponId) { return Find(saved.weapons(), &Weapon::weaponid, weaponId)->actorid(); };
  EXPECT_EQ(saved.actors(0).value().equipslot(0).itemid(), 40101u);
  EXPECT_EQ(saved.rewardoffertaskid(), 999u);
  EXPECT_EQ(saved.rewardoffertasknum(), 2u);
  EXPECT_EQ(saved.weapons_size(), 3) << "a stand-in that nobody carries is gone";
  EXPECT_EQ(carrierOf(90005), 1u);
  EXPECT_EQ(carrierOf(90999), 0u);
  EXPECT_EQ(carrierOf(90998), 2u) << "which he has left alone";
}

TEST_F(Saves, WhatOnlyANewerVersionKnowsOutlastsGatesAndTheRun) {
  MapManager::currSubLevel = 2;
  // Ids that the tables here don't have. Loading must hide them, so the item reads 0 and the
  // elements 7, 2, 1 read 2, 1, yet they must be in the file again after the next save.
  hero().itemId = 2999;
  hero().itemNum = 2;
  hero().elements = {7, 2, 1};
  hero().rewardWeapons = {90999};
  hero().packages = {70999};
  BattleData& resting = *LocalData::battleData->mutable_resting();
  // Puts an unknown field inside the nested message, which has to be carried along separately from
  // those at the top level.
  resting.GetReflection()->MutableUnknownFields(&resting)->AddVarint(1000, 5);
  LocalData::SynBattleData();
  auto savedRun = [this] {
    BattleData run;
    EXPECT_TRUE(run.ParseFromString(FileUtils::LoadData(runFile).value()));
    // The save number and the earlier state may change with each save, so they are left out of the
    // comparison. The gold coins change on purpose and are checked against the hero before they
    // are cleared.
    run.clear_savenumber();
    run.clear_before();
    EXPECT_EQ(run.goldcoin(), hero().goldCoin);
    run.clear_goldcoin();
    return run.DebugString();
  };
  const std::string before = savedRun();
  // Twice, because the first start reads the file made above, while the second reads one that has
  // already gone through loading and saving here.
  for (int visit = 0; visit < 2; visit++) {
    Restart();
    EXPECT_TRUE(hero().itemId == 0 && hero().elements == (List<uint32_t>{2, 1}));
    hero().goldCoin += 7;
    LocalData::SynBattleData();
    EXPECT_EQ(savedRun(), before);
  }
  EXPECT_FALSE(FileUtils::LoadData(std::string(runFile) + ".before1"));

  // A known choice replaces the hidden one. If the unknown item or element came back now, it would
  // undo what the player has just picked.
  hero().itemId = 2002;
  hero().elements = {2, 3, 1};
  LocalData::SynBattleData();
  Restart();
  EXPECT_TRUE(hero().itemId == 2002 && hero().elements == (List<uint32_t>{2, 3, 1})) << "what he has taken instead";
  BattleUtil::BookRun(LocalData::RunningBattle());
  LocalData::SaveBattleData();
  Restart();
  // The run is booked and its unknown weapon and package are still hidden, so only the hero's own
  // weapon shows.
  EXPECT_EQ(profile().weapons_size(), 1);

  // Plays the part of the newer version by making the ids known. FillTable clears a table first,
  // so the rows that are still needed, such as 90004, 11 and 12, have to be listed again.
  FillTable<WeaponCFG>("Id Weight Elements\n 90004 1 1,2\n 90999 1 1,2,3");
  FillTable<ItemCFG>("Id Type\n 11 24\n 12 24\n 70999 17");
  Restart();
  EXPECT_EQ(Find(profile().weapons(), &Weapon::weaponid, 90999)->elements_size(), 3);
  EXPECT_EQ(Find(profile().packagelist(), &PackageSlot::itemid, 70999)->slot(), 0u);
  EXPECT_EQ(profile().packagelist_size(), 5);
}

// He stands before the last boss when a release puts a level before it, or takes one away.
TEST_F(Saves, ARunGoesOnWithMoreLevelsAndWithFewer) {
  // Level 4 is the last one here, and the boss's world 99 is not taken from the list of worlds.
  MapManager::currLevel = 4;
  MapManager::currWorld = 99;
  LocalData::SynBattleData();
  FillTable<LevelCFG>("Level LevelNum\n 1 4\n 2 4\n 3 4\n 4 4\n 5 1");
  Restart();
  EXPECT_EQ(MapManager::currLevel, 4u);
  // Level 4 is no longer the last, so it gets an ordinary world. Levels count from 1 and the list
  // from 0, hence index 3.
  EXPECT_EQ(MapManager::currWorld, MapManager::worlds[3]);
  EXPECT_NE(MapManager::currWorld, 99u);
  MapManager::currSubLevel = 3;
  LocalData::SynBattleData();
  List<uint32_t> worlds = MapManager::worlds;

  // Level 4 is the last again and has a single sublevel, so the saved 3 no longer exists and is
  // brought down to 1. Level and sublevel together then read 4 * 10 + 1 = 41.
  FillTable<LevelCFG>("Level LevelNum\n 1 4\n 2 4\n 3 4\n 4 1");
  Restart();
  EXPECT_EQ(MapManager::currWorld, 99u);
  EXPECT_EQ(MapManager::currLevel * 10 + MapManager::currSubLevel, 41u);
  EXPECT_EQ(MapManager::worlds, worlds) << "for the way back";
}

TEST_F(Saves, ARunOfAnOlderVersionGoesOnWithoutItsNumber) {
  MapManager::currSubLevel = 2;
  hero().goldCoin = 77;
  LocalData::SynBattleData();
  BattleData run = LocalData::RunningBattle();
  // RunningBattle gives a run without a save number, just like an older file, while the profile
  // already has a run number. The start must accept such a pair and not take it for two files that
  // don't belong together.
  ASSERT_TRUE(Saved().runnumber() != 0 && run.savenumber() == 0);
  FileUtils::SaveData(run.SerializeAsString(), runFile);
  for (int start = 1; start <= 2; start++) {
    Restart();
    EXPECT_TRUE(MapManager::currSubLevel == 2 && hero().goldCoin == 77) << "start " << start;
    EXPECT_EQ(SaveFiles::notice, SaveNotice::None);
    // Saves the profile between the two starts, so the second one meets files that have been
    // written since.
    NetSend::SendNickName("Mara");
  }
}

TEST_F(Saves, AChallengeInAnotherWorldIsNoOtherVersion) {
  LocalData::NewBattleData(Challenge);
  // Outside a challenge, a world that doesn't fit the level hints at other level tables. Here it
  // is normal, so no copy may be put aside.
  MapManager::currWorld = 99;
  LocalData::SaveGivenUp();
  Restart();
  EXPECT_FALSE(FileUtils::LoadData(std::string(runFile) + ".before1"));
}

TEST_F(Saves, AFirstRecipeOfALaterReleaseReachesWhoPlaysAlready) {
  NetSend::ComposeSkillRepice(8002);
  NetSend::EquipSkillRepice(8002);
  // Takes away the two recipes that a new profile has from the start, so it looks like one made
  // before they existed. Loading has to add them without pushing out the equipped 8002.
  profile().mutable_skillrecipes()->DeleteSubrange(0, 2);
  LocalData::SaveUserData();
  Restart();
  EXPECT_EQ(ClientDataUtil::RecipeCondition(8002), 4) << "he still casts what he has chosen";
  EXPECT_EQ(ClientDataUtil::RecipeCondition(8001), 3);
  EXPECT_EQ(ClientDataUtil::RecipeCondition(8003), 4);
}

TEST_F(Saves, ADamagedFileIsKeptBesideWhatTakesItsPlace) {
  ExpectError("can't be used");
  NetSend::SendNickName("Mara");
  std::string whole = FileUtils::LoadData(profileFile).value();
  // An empty file, the first half of a real one and text that was never a profile: all three must
  // count as damaged, not as a first start.
  for (std::string damaged : {std::string(), whole.substr(0, whole.size() / 2), std::string("no profile")}) {
    size_t before = FilesAside();
    FileUtils::SaveData(damaged, profileFile);
    Restart();
    EXPECT_EQ(SaveFiles::notice, SaveNotice::DamagedProfile);
    EXPECT_EQ(profile().nickname(), "");
    EXPECT_EQ(FileUtils::LoadData(profileFile), damaged) << "a start alone changes nothing";
    NetSend::SendNickName("Mara");
    EXPECT_EQ(FilesAside(), before + 1);
    EXPECT_EQ(Saved().actorid(), 1u);
  }
  // The numbers follow the order of the loop, so the second file put aside is the half.
  EXPECT_EQ(FileUtils::LoadData(std::string(profileFile) + ".damaged2"), whole.substr(0, whole.size() / 2));

  // A broken run must not cost the player his profile, so the name is still there afterwards.
  FileUtils::SaveData("no run", runFile);
  Restart();
  EXPECT_EQ(SaveFiles::notice, SaveNotice::DamagedRun);
  EXPECT_EQ(profile().nickname(), "Mara");
}

TEST_F(Saves, NoCutOffProfilePassesAsWhole) {
  ExpectError("can't be used");
  NetSend::UnlockRole(2);
  std::string whole = FileUtils::LoadData(profileFile).value();
  // Protobuf accepts a message that ends between two fields, so a cut file may well parse. Trying
  // each length shows that parsing alone is not what decides whether a profile is whole.
  for (size_t length = 0; length < whole.size(); length++) {
    FileUtils::SaveData(whole.substr(0, length), profileFile);
    Restart();
    LocalData::SaveUserData();
    // Remove returns true only if the file was there, so this checks that the cut file was put
    // aside and also frees the name for the next length.
    ASSERT_TRUE(std::filesystem::remove(folder.path + "/" + profileFile + ".damaged1")) << length;
  }
}

TEST_F(Saves, AProfileThatCannotBeReadNowIsNeitherDamagedNorSavedOver) {
  ExpectError("Can't open");
  NetSend::SendNickName("Mara");
  std::string path = folder.path + "/" + profileFile;
  std::filesystem::rename(path, path + ".away");
  // Opening a looping link gives an error other than "not found", so the start can't mistake this
  // for a player who has no profile yet.
  std::filesystem::create_symlink(path, path);  // opening it fails, for root too
  Restart();
  // Renaming a new file onto the path would succeed, as it replaces the link itself. The save must
  // therefore be held back because reading failed, not because writing would.
  NetSend::SendNickName("Somebody");
  EXPECT_TRUE(std::filesystem::is_symlink(path));
  EXPECT_EQ(FilesAside(), 0u);
  std::filesystem::rename(path + ".away", path);
  Restart();
  EXPECT_EQ(profile().nickname(), "Mara");
}

TEST_F(Saves, WhoseRunCannotBeReadHearsItAtOnce) {
  ExpectError("Can't open");
  LocalData::SaveBattleData();
  std::string path = folder.path + "/" + runFile;
  std::filesystem::remove(path);
  std::filesystem::create_symlink(path, path);
  // Nothing is saved after this start; the notice has to come from loading alone.
  Restart();
  EXPECT_EQ(LocalData::Trouble(), SaveNotice::CannotRead);
}

// The folder as a link that leads to itself: even a look at what lies there fails, for root too.
TEST_F(Saves, AFolderThatIsLostMeanwhileIsTriedAgain) {
  for (const char* words : {"Can't make", "Can't open", "saves: "}) ExpectError(words);
  std::filesystem::rename(folder.path, folder.path + ".away");
  std::filesystem::create_symlink(folder.path, folder.path);
  NetSend::SendNickName("Mara");
  EXPECT_EQ(LocalData::Trouble(), SaveNotice::CannotWrite);
  // Deletes while the folder is out of reach, and then a new name is given. When the folder is
  // back, the deletion must not take away what was entered after it.
  LocalData::DeleteAll();
  NetSend::SendNickName("Mara");
  std::filesystem::remove(folder.path);
  std::filesystem::rename(folder.path + ".away", folder.path);
  LocalData::SaveAgain();
  EXPECT_EQ(LocalData::Trouble(), SaveNotice::None);
  EXPECT_EQ(Saved().nickname(), "Mara");
}

TEST_F(Saves, WhatTheDiskRefusesIsWrittenAgain) {
  ExpectError("Can't replace");
  std::string path = folder.path + "/" + profileFile;
  std::filesystem::remove(path);
  std::filesystem::create_directory(path);  // no file can take its place, for root too
  NetSend::SendNickName("Mara");
  Preferences::SetString("AccountId", "Account_1_test");
  // The path is still blocked, so another try has to fail and keep the trouble standing.
  LocalData::SaveAgain();
  EXPECT_EQ(LocalData::Trouble(), SaveNotice::CannotWrite);
  std::filesystem::remove(path);
  // Putting the game away also tries again what could not be written, without a further change by
  // the player.
  MapManager::PutAway();
  EXPECT_EQ(LocalData::Trouble(), SaveNotice::None);
  EXPECT_EQ(Saved().nickname(), "Mara");
  EXPECT_TRUE(FileUtils::LoadData("preferences")) << "by which he is known at the next start";

  std::filesystem::remove(path);
  std::filesystem::create_directory(path);
  NetSend::SendNickName("Zoë");
  // Drops the name that is still waiting to be written. A later try must not bring a deleted
  // profile back.
  LocalData::DeleteAll();
  MapManager::PutAway();
  EXPECT_FALSE(FileUtils::LoadData(profileFile)) << "what he has deleted";
}

TEST_F(Saves, OnlyOwnedAndKnownHeroesAndRecipesArePlayed) {
  NetSend::ChangeRole(2);
  EXPECT_EQ(profile().actorid(), 1u) << "not his";

  LocalData::AddActor(profile(), 77);
  // The assignment returns the new entry, so the reference is to the copy in the list and the
  // first weapon keeps its carrier.
  Weapon& weapon = *profile().add_weapons() = profile().weapons(0);
  weapon.set_actorid(77);
  profile().set_actorid(77);
  // A second entry for hero 1. After loading only this one is left, with level 9, and the unknown
  // hero 77 is not listed.
  LocalData::AddActor(profile(), 1).set_level(9);
  SkillRecipe& recipe = *profile().add_skillrecipes() = profile().skillrecipes(0);
  recipe.set_id(8999);
  LocalData::SaveUserData();
  Restart();
  EXPECT_EQ(FilesAside(), 0u);
  EXPECT_EQ(hero().cfgId, 1u);
  EXPECT_EQ(hero().level, 9u) << "of a repeated key the last one counts";
  EXPECT_EQ(profile().actors_size(), 1);
  EXPECT_EQ(hero().SkillOfElements({4, 5, 6}), 0u);
}

// Whatever a file holds, the game starts with a hero, and what it couldn't use is still there.
TEST_F(Saves, NoBytesStopTheGame) {
  ExpectError("can't be used");
  NetSend::EquipItem(40101, 0);
  NetSend::AddTalentPoint(*ClientData::GetActor(1)->mutable_actortalent());
  NetSend::AddTalentTree(*ClientData::GetActor(1)->mutable_actortalent(), 2);
  MapManager::currSubLevel = 2;
  LocalData::SynBattleData();
  const std::string profile = FileUtils::LoadData(profileFile).value();
  for (const char* file : {profileFile, runFile}) {
    const std::string whole = FileUtils::LoadData(file).value();
    for (size_t at = 0; at < whole.size(); at++)
      for (int flip : {0, 1, 0x80, 0xff}) {  // 0 cuts
        std::string damaged = flip ? whole : whole.substr(0, at);
        if (flip) damaged[at] = char(damaged[at] ^ flip);
        // The good profile is written first, so the damaged bytes win when the profile is the file
        // under test, and a damaged run always meets a whole profile.
        FileUtils::SaveData(profile, profileFile);
        FileUtils::SaveData(damaged, file);
        Restart();
        LocalData::SaveUserData();
        ASSERT_TRUE(ClientData::actorData->cfgVo) << file << " at " << at;
        ASSERT_FALSE(Saved().actors().empty()) << file << " at " << at;
        // Damage to the run must not reach the profile: the accessory put on above is still worn.
        if (file == runFile) {
          ASSERT_EQ(Saved().actors(0).value().equipslot(0).itemid(), 40101u) << "at " << at;
        }
        // Some changes still give a usable file and put nothing aside. If there is a copy, it has
        // to equal the damaged bytes exactly.
        if (auto kept = FileUtils::LoadData(std::string(file) + ".damaged1")) {
          ASSERT_EQ(*kept, damaged);
        }
        for (const char* aside : {profileFile, runFile})
          std::filesystem::remove(folder.path + "/" + aside + ".damaged1");
      }
  }
}

TEST_F(Saves, KilledAtAnyMomentTheLastProfileLoads) {
  for (int round = 0; round < 20; round++) {
    int firstSave[2];  // he closes his end after it: on a busy machine it may take long
    ASSERT_EQ(pipe(firstSave), 0);
    pid_t child = fork();
    if (child == 0)
      for (;;) {  // buys for ever: a diamond and its count always change together
        profile().set_diamond(profile().diamond() + 1);
        // Both values are set before the save, so a file that mixed two saves would show them
        // unequal.
        profile().set_costdiamondtotal(profile().diamond());
        LocalData::SaveUserData();
        // The first round closes the pipe; after that the value is -1 and close does nothing.
        // Closing the old number again could hit a file that has been opened under it since.
        close(std::exchange(firstSave[1], -1));
      }
    // The parent has to close its own copy of the writing end, or the read below would never see
    // the end of the pipe.
    close(firstSave[1]);
    char nothing;
    // Returns 0 once the child has closed its end, so at least one save is complete before the
    // kill.
    ASSERT_EQ(read(firstSave[0], &nothing, 1), 0);
    close(firstSave[0]);
    // Waits from 0 to 19 * 431 = 8189 microseconds, so the kill falls on a different moment of the
    // saving in each round.
    usleep(useconds_t(round * 431));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    // The child works on its own copy of the memory, so the parent still has the old amount and
    // the loaded one must be greater.
    uint32_t before = profile().diamond();
    Restart();
    ASSERT_GT(profile().diamond(), before);
    ASSERT_EQ(profile().costdiamondtotal(), profile().diamond());
    ASSERT_EQ(FilesAside(), 0u);
  }
}

TEST_F(Saves, TheAccountIdNeverLeavesTheFolder) {
  RemoteData::AccountId = "../Account/1";
  LocalData::SaveUserData();
  // Dots and slashes become underscores: "../" gives three and the second slash one more, so the
  // name can't lead to another folder.
  EXPECT_TRUE(FileUtils::LoadData("___Account_1_u"));
}

TEST_F(Saves, ANewDayComesOnceAtHome) {
  NetSend::AddFlag(GuideOver);
  Restart();
  profile().set_adscount(3);
  // A stored day in the future, as after a clock that was set wrong. It has to be replaced by
  // today, or no new day would come until then.
  profile().set_loginlasttime(PackTime(NetworkTime::Now() + std::chrono::days(2)));
  EXPECT_FALSE(LocalData::CheckNewDay());
  MapManager::sceneType = SceneType::Home;
  NetworkTime::isGetServerTime = true;
  EXPECT_TRUE(LocalData::CheckNewDay()) << "also when the stored day lies ahead";
  EXPECT_EQ(profile().adscount(), 0u);
  // The call before has stored today, so the same day doesn't count again.
  EXPECT_FALSE(LocalData::CheckNewDay());
  // Static state outlives the test, so the flag is taken back for those that follow.
  NetworkTime::isGetServerTime = false;
}

TEST_F(Saves, OnlyHeroesThatThisGameKnowsMayJoin) {
  PlayerInfo info = ClientData::GetPlayerInfo();
  EXPECT_TRUE(ClientData::IsPlayable(info));
  EXPECT_EQ(ClientData::CreateActorData(9, info)->maxHp, 1000u);
  // Each function spoils one thing in a fresh copy, so a refusal can only come from that one.
  // Dress 2001 does exist, but it belongs to hero 2.
  for (auto damage : std::vector<std::function<void(PlayerInfo&)>>{
           [](auto& p) { p.clear_actor(); }, [](auto& p) { p.clear_weapon(); }, [](auto& p) { p.set_actor_id(9001); },
           [](auto& p) { p.mutable_actor()->set_dressid(2001); },
           [](auto& p) { p.mutable_weapon()->set_weaponid(3); }}) {
    PlayerInfo damaged = info;
    damage(damaged);
    EXPECT_FALSE(ClientData::IsPlayable(damaged));
  }
}
