// A player with small tables of his own, whose profile stands in a folder of its own.
#pragma once
#include <filesystem>

#include "actors/hero/actor_player.h"
#include "core/math/lrandom.h"
#include "core/simulation/game_data.h"
#include "core/simulation/lifetimes.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/tables/tables.h"
#include "map/level/map_manager.h"
#include "net/services/remote_data.h"
#include "tests/data/tables/fill_table.h"
#include "tests/folder.h"

using namespace GameOldProto;

// Both names begin with the AccountId that Saves sets, so they have to change together with it.
constexpr const char *profileFile = "Account_1_test_u", *runFile = "Account_1_test_b";

inline void FillTables() {
  FillTable<ActorCFG>(R"(
    Id    Type  MaxHp  MaxMp  RecoverMp  MoveSpeed  Skills
    1     1     1000   900    50         1000       -
    2     1     800    900    50         1000       -
    5001  5     100    0      0          500        -
    9001  2     5000   0      0          500        -)");
  FillTable<DressCFG>("Id ActorId\n 1001 1\n 2001 2\n 2002 2");
  // 40101 has a level 1 and can be upgraded once; 40201 ends at level 0, so upgrading it has to
  // change nothing.
  FillTable<AccessoryCFG>(R"(
    Id     Level  Type  Parameter1  TimeCost
    40101  0      3     100         600
    40101  1      3     150         600
    40201  0      20    100         600
    40404  0      10    2           600
    40405  0      10    2           600
    40401  0      10    2           600
    40402  0      10    2           600
    40403  0      10    2           600
    40406  0      10    2           600
    42201  0      10    2           600)");
  FillTable<PlayerCFG>("Id\n 1\n 2");
  FillTable<WeaponCFG>("Id Weight Elements\n 90004 1 1,2\n 90005 1 1,2,3");
  FillTable<WeaponAttrCFG>("Type AttrType AttrValue Weight\n 1 1 50 1\n 2 2 100 1\n 2 3 100 1\n 3 4 10 1");
  // 8001 and 8002 share the elements 1,2,3 and push each other out of use; 8003 ends in 4 and
  // stays untouched by them.
  FillTable<SkillRecipeCFG>(R"(
    Id    Command  Type
    8001  1,2,3    1
    8002  1,2,3    2
    8003  1,2,4    1)");
  FillTable<ItemCFG>(R"(
    Id     Type  ParamValue  ParamValue2
    1      1     -           -
    8      18    6           -
    11     24    -           -
    12     24    -           -
    40406  4     -           -
    70001  17    4           1|2|3
    2002   9     -           -
    90005  21    -           -)");
  FillTable<ItemUseCFG>("Id\n 2002");
  // Row 2 has a rate of 0, so it gives nothing in a draw from 1, 2 and 3, though it still takes
  // its roll.
  FillTable<ChestConfigCFG>("Id Type Rate ItemID Count\n 1 1 1000 1 1_3\n 2 1 0 1 1_3\n 3 2 1000 40406 -");
  FillTable<ChestSlotCFG>("Id ParaValue\n 0 0\n 1 0\n 2 0\n 3 1\n 4 1");
  FillTable<ShopCFG>("ShopId Type Num Parameter\n 5 1 40 1");
  FillTable<TalentNodeCFG>("Id MaxLevel\n 1 2\n 2 1");
  FillTable<TalentPointCFG>("Id Cost\n 1 10\n 2 10\n 3 10");
  FillTable<TalentTreeCFG>("Id TalentLevel Value\n 2 1 250");
  FillTable<WorldCFG>("Id\n 1\n 2\n 3\n 4\n 99");
  FillTable<LevelCFG>("Level LevelNum\n 1 4\n 2 4\n 3 4\n 4 1");
  FillTable<ParameterCFG>("Id Value\n 71 500\n 88 40404\n 236 30\n 237 600\n 246 20\n 254 20");
}

// The player quits and starts the game again.
inline void Restart() {
  // The new ActorPlayer is linked last, as it has to share the ActorData that is current after the
  // start, not one from the battle before.
  BeginAnew(Lifetime::Battle);
  LocalData::Init();
  ClientData::actorPlayer = Make<ActorPlayer>(nullptr);
  ClientData::actorPlayer->actorData = ClientData::actorData;
}

inline UserData Saved() {
  UserData profile;
  // Parses the file anew at each call, so a comparison with the profile in memory shows what has
  // really been written.
  EXPECT_TRUE(profile.ParseFromString(FileUtils::LoadData(profileFile).value()));
  return profile;
}

// Gives each test a folder, filled tables and a freshly started game. The tables and the account
// have to be there before Restart, which loads the player with them.
struct Saves : testing::Test {
  TestFolder folder;

  Saves() {
    FillTables();
    RemoteData::AccountId = "Account_1_test";
    // A fixed seed gives a test the same random draws in every run.
    LRandom::SetSeed(7);
    Restart();
  }
  ~Saves() {
    // These lists are static and outlive the fixture, so without clearing them the next test would
    // begin with the objects of this one.
    GameData::baseObjects.Clear();
    GameData::actorDatas.Clear();
    ClientData::actorData = nullptr;  // freed with its battle
    ClientData::actorPlayer = nullptr;
  }

  // Both accessors look up the current object at each call; a reference kept across Restart may
  // belong to the player before it.
  UserData& profile() { return *LocalData::userData; }
  ActorData& hero() { return *ClientData::actorData; }

  size_t FilesAside() {
    size_t count = 0;
    // Each match adds 1, as a bool counts as 0 or 1. The whole path is searched, not just the file
    // name.
    for (auto& file : std::filesystem::directory_iterator(folder.path))
      count += file.path().string().find(".damaged") != std::string::npos;
    return count;
  }
};
