/*
 * Follows a run from level to level and to its end. BattleUtil decides which exits are offered,
 * moves the heroes on through DoorEnterNext, settles the outcome in CheckGameResult and books it
 * into the profile with ShowResult. With friends, roomMode 1 lets them go on together and 2 lets
 * them fight until one is left. The tests set flags such as isDead or isMultPlayer directly and
 * then call the step that has to react to them. The last tests cover changes to the hero himself:
 * elements, the life of a ghost and teleports.
 */
#include "actors/body/battle_util.h"
#include "data/player/client_data_util.h"
#include "data/player/profile_lists.h"
#include "map/level/map_manager.h"
#include "tests/actors/run/run_fixture.h"

namespace {
using RunFlow = RunTest;
constexpr LevelType battle = LevelType::Battle, elite = LevelType::Elite, puzzle = LevelType::Puzzle,
                    bonus = LevelType::Bonus;
}  // namespace

TEST_F(RunFlow, ExitsFollowWhatWasPlayed) {
  struct Case {
    List<LevelType> played;  // newest last
    size_t choices;
    // Whether a puzzle or a bonus leads the choices. It does at the start and after fights, but
    // not right after a calm level, and a boss in between doesn't change that.
    bool isCalmFirst;
  };
  for (const Case& c : std::vector<Case>{{{}, 2, true},
                                         {{battle, battle, battle}, 1, true},
                                         {{elite}, 1, true},
                                         {{elite, battle}, 2, true},
                                         {{puzzle}, 1, false},
                                         {{puzzle, battle}, 2, true},
                                         {{bonus, LevelType::Boss}, 1, false}}) {
    List<LevelType> choices;
    int draws = Draws([&] { choices = BattleUtil::GetLeveType(c.played); });
    EXPECT_EQ(choices.Count(), int(c.choices));
    // One draw for each exit offered, so the lists that give one choice must not roll for a
    // second.
    EXPECT_EQ(draws, choices.Count());
    EXPECT_EQ(choices[0] == puzzle || choices[0] == bonus, c.isCalmFirst);
  }
  EXPECT_EQ(BattleUtil::GetBonusRate({bonus, puzzle, battle, puzzle}), 4000);
}

TEST_F(RunFlow, ARunPassesItsLevelsAndIsSavedAtEach) {
  MapManager::sceneType = SceneType::Level;
  List<uint32_t> places;
  while (!GameData::isGameOver) {
    // A run that never ends would hang the loop; the right one has 13 places.
    ASSERT_LT(places.Count(), 20);
    // Level 2, sublevel 3 is noted as 203. World 99 closes the run and is noted as 99 alone.
    places.Add(MapManager::currWorld == 99 ? 99 : MapManager::currLevel * 100 + MapManager::currSubLevel);
    BattleUtil::DoorEnterNext(player, battle);
    // The saved place keeps step with the map after each door. Once the run is over it points to
    // the start of the next one.
    EXPECT_EQ(LocalData::battleData->sublevel(), GameData::isGameOver ? 1 : MapManager::currSubLevel);
  }
  EXPECT_EQ(places, (List<uint32_t>{101, 102, 103, 104, 201, 202, 203, 204, 301, 302, 303, 304, 99}));
  EXPECT_EQ(Saved().levelrecord(), 40199999u);
  EXPECT_EQ(Saved().victoryrecord(), 40299999u);
  EXPECT_EQ(LocalData::battleData->level(), 1u) << "the next run waits";
}

TEST_F(RunFlow, AResultIsBookedOnce) {
  hero().blueCoin = 30;
  hero().lockAccessorys = {40404, 40406};
  hero().packages = {70001, 70001, 70001, 70001};
  hero().skillRecipes = {8002};
  // Twenty equal weapons: the round brackets matter, as braces would make a list of two numbers.
  // Nine are in the profile afterwards.
  hero().rewardWeapons = List<uint32_t>(std::vector<uint32_t>(20, 90005));
  BattleUtil::ShowResult(LevelResultEnum::Fail, 2, 1);
  // The same result again. Booked twice, the 30 coins would be 60.
  BattleUtil::ShowResult(LevelResultEnum::Fail, 2, 1);
  UserData saved = Saved();
  EXPECT_EQ(saved.elementenergy(), 30u);
  EXPECT_EQ(saved.lockitems_size(), 3) << "one of the two was known";
  EXPECT_EQ(saved.packagelist(2).itemid(), 70001u);
  EXPECT_EQ(saved.packagelist(3).itemid(), 0u) << "closed: the fourth is lost";
  EXPECT_EQ(saved.weapons_size(), 9);
  EXPECT_TRUE(Find(saved.skillrecipes(), &SkillRecipe::id, 8002)->isnew());
}

TEST_F(RunFlow, FriendsGoOnTogether) {
  Ptr<ActorData> other = AddFriend(2);
  GameData::isMultPlayer = true;
  Room::roomMode = 1;
  MapManager::sceneType = SceneType::Level;
  // Set before the door is tried, so that one hero alone asks to go on.
  other->isDead = true;
  BattleUtil::DoorEnterNext(player, elite);
  EXPECT_EQ(MapManager::currSubLevel, 1u) << "the dead one isn't ready";
  GameData::isMultPlayer = false;  // frames need no relay here
  // Some 2.6 seconds in short steps, during which waiting for a friend must not end the game.
  for (int i = 0; i < 80; i++) Run(0.033_lf);
  GameData::isMultPlayer = true;
  Run(0);
  EXPECT_FALSE(GameData::isGameOver);
  // Now both are ready and the level changes; the wish for the next one is cleared so it can't
  // take effect twice.
  other->isReadyToNext = hero().isReadyToNext = true;
  BattleUtil::CheckGameResult();
  EXPECT_EQ(MapManager::currSubLevel, 2u);
  EXPECT_EQ(GameData::gotoNextLevelType, LevelType::None);

  hero().isDead = true;
  BattleUtil::CheckGameResult();
  EXPECT_TRUE(GameData::isGameOver) << "nobody is left";
}

TEST_F(RunFlow, TheLastSurvivorWins) {
  Ptr<ActorData> other = AddFriend(2);
  GameData::isMultPlayer = true;
  Room::roomMode = 2;
  BattleUtil::CheckGameResult();
  EXPECT_FALSE(GameData::isGameOver);
  other->isDead = true;
  // The rank is given by hand because isDead was set without a real death. The survivor gets 1,
  // and the loser's 2 must stay.
  other->multChikenRank = 2;
  BattleUtil::CheckGameResult();
  EXPECT_TRUE(GameData::isGameOver);
  EXPECT_EQ(hero().multChikenRank, 1u);
  EXPECT_EQ(other->multChikenRank, 2u);
}

TEST_F(RunFlow, ElementsRiseToTheirHighestLevel) {
  // Five upgrades, but the table ends at level 3. Its row alone applies, 1000 x 1.3 = 1300; the
  // rates of the lower levels aren't added to it.
  for (int i = 0; i < 5; i++) BattleUtil::UpgradeElementLevel(player, 1);
  EXPECT_EQ(hero().ElementLevel, 3u);
  EXPECT_EQ(hero().maxHp, 1300u);
  EXPECT_EQ(hero().AddAttackByPercent, 150u);
}

TEST_F(RunFlow, AGhostBorrowsABodyUntilHeIsRevived) {
  // Parameter 70 names actor 5002, whose skill 901 the ghost borrows. Reviving must take it away
  // again along with the immunity.
  FillTable<ParameterCFG>("Id Value\n 36 3\n 70 5002");
  FillTable<ActorCFG>("Id Type MaxHp Skills ParameterValue\n 1 1 1000 - -\n 5002 4 100 901 bite|210001");
  BattleUtil::ChangeActorToGhost(player);
  EXPECT_TRUE(player->isGhost && hero().isImmune);
  EXPECT_EQ(player->avatarSkillData->Id, 901u);
  BattleUtil::ChangeGhostToActor(player);
  EXPECT_FALSE(player->isGhost || hero().isImmune || player->avatarSkillData);
}

TEST_F(RunFlow, ATeleportArrivesAMomentLater) {
  Ptr<MapRoom> other = Make<MapRoom>(RoomType::Normal, 0, 0);
  BattleUtil::MoveTeleport2(player, {5, 5}, {8, 8}, other);
  // He can't be hurt on the way, but he still stands at the old place. The change of position and
  // room comes between 0.2 and 0.4 seconds.
  Run(0.2_lf);
  EXPECT_TRUE(hero().isImmune);
  EXPECT_EQ(player->logicPosition, LVector2(5, 5));
  Run(0.2_lf);
  EXPECT_FALSE(hero().isImmune);
  EXPECT_EQ(player->logicPosition, LVector2(8, 8));
  EXPECT_EQ(hero().mapRoom, other);
}
