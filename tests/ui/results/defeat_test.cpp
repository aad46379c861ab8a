/*
 * Plays a whole game through the hero's death: the offer of a revival with its countdown of about
 * ten seconds, the results that follow, and what the profile keeps. The fixture enters a room and
 * kills its monsters; a test then brings him down with Fall or ends the run with GiveUp, moves
 * time on with Wait, Run or Picture, and looks at windows, shown nodes and stored numbers.
 * Profile, run data and tables are set by hand before the step that reads them. LoadData plays the
 * part of a restart.
 */
#include <gtest/gtest.h>

#include "actors/body/battle_util.h"
#include "actors/run/game_util.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/local_data.h"
#include "map/level/map_manager.h"
#include "net/services/ads_manager.h"
#include "net/services/network_time.h"
#include "tests/expect_error.h"
#include "tests/ui/menu_play.h"
#include "ui/framework/window_manager.h"
#include "ui/results/level_result_view.h"
#include "ui/results/level_reward_view.h"

namespace {

class Defeat : public testing::Test {
 protected:
  void SetUp() override {
    game.EnterRoom();
    game.Run(2);
    BattleUtil::KillRoomMonster(game.CurrentRoom());
  }
  // Needs a state in which his death opens the offer, because the view is handed out as a
  // reference. A test that expects no such window calls Die itself. The half second spent here
  // already belongs to the countdown.
  LevelResultView& Fall() {
    game.Hero()->Die();
    game.Wait(0.5f);
    return *SceneTree::Find<LevelResultView>();
  }
  void Tap(const char* name) { TapOn(game, name); }
  // Takes the player's own way, through the settings and their question, and so works in a cleared
  // room as well as over the open offer. The check at its end assures the tests that go on to read
  // the results.
  void GiveUp() {
    Windows::Open(WindowKey::SettingView);
    Tap("backBtn");
    Tap("okTxt");
    EXPECT_TRUE(GameData::isGameOver && IsOpen(WindowKey::LevelResultDetailView));
  }

  RealGame game{Views::Unseen};
};
}  // namespace

// The price grows with the revivals already had: the first costs one ticket or 10 diamonds, the
// fifth two tickets or 60 diamonds. One ticket towards a price of two stays untouched, and the
// diamonds pay all: 100 - 60 = 40.
TEST_F(Defeat, TicketsComeFirstAndEachRevivalIsPaidOnce) {
  struct Case {
    uint32_t revives, tickets, ticketsLeft, diamondsLeft;
  };
  // Parameter 12 is the number of revivals after which none is offered, so it must lie above the 4
  // used below.
  const_cast<ParameterVo&>(ParameterCFG::items["12"]).Value = "6";
  for (Case c : {Case{0, 1, 0, 100}, {0, 0, 0, 90}, {4, 1, 1, 40}, {4, 2, 0, 100}}) {
    game.Hero()->actorData->reviveCount = c.revives;
    Profile().set_reviveticket(c.tickets);
    LocalData::SetDiamond(100);
    LevelResultView& view = Fall();
    // While the game is paused the first call has paid but he is still dead, which is when a
    // second call could charge him again. The twelve seconds would also outlast the countdown if
    // it still ran.
    GameLogic::isPause.Set(true, this);  // the frame with his revival is late
    view.RevieByDiamond();
    view.RevieByDiamond();
    game.Wait(12);
    EXPECT_FALSE(GameData::isGameOver) << "the countdown has stopped";
    GameLogic::isPause.Set(false, this);
    game.Run(2);
    EXPECT_FALSE(game.Hero()->actorData->isDead || IsOpen(WindowKey::LevelResultView) || Profile().isdead());
    EXPECT_EQ(game.Hero()->actorData->reviveCount, c.revives + 1);
    EXPECT_EQ(Profile().reviveticket(), c.ticketsLeft);
    EXPECT_EQ(LocalData::Diamond(), c.diamondsLeft);
  }
}

// Half a second in Fall and nine more leave about half a second of the ten when the advert starts.
// The back key, pressed twice meanwhile, must not cost him the revival, and the diamonds stay as
// they were.
TEST_F(Defeat, AnAdvertBegunInTheLastSecondStillRevives) {
  Fall();
  game.Wait(9);
  Tap("adsBtn");
  for (const char* press : {"down", "up", "down", "up"}) game.Picture(std::string("1 key Escape ") + press);
  game.Wait(RewardedAd::seconds + 1);
  game.Wait(1);
  EXPECT_FALSE(game.Hero()->actorData->isDead || GameData::isGameOver);
  EXPECT_EQ(LocalData::Diamond(), 100u);
}

TEST_F(Defeat, HisTimeWaitsForAFingerOnAButton) {
  Fall();
  game.Wait(1);
  // The place is noted while the button is shown, and serves for the second fall too, as the
  // window opens in the same way.
  const Vec2 goOn = ShownNode("revieBtn")->WorldPosition().XY();
  while (Label("ticDown") != "1") game.Picture();
  // The finger comes down 0.9 seconds after the label turned to 1 and stays for 0.3, so it is
  // lifted 1.2 seconds after, when the time would have been up. Lifting it still counts as a
  // press.
  game.Wait(0.9f);
  game.Picture("1 down 1 " + std::to_string(goOn.x) + " " + std::to_string(goOn.y));
  game.Wait(0.3f);
  EXPECT_FALSE(GameData::isGameOver);
  game.Picture("1 up 1");
  game.Run(2);
  EXPECT_FALSE(game.Hero()->actorData->isDead || GameData::isGameOver);

  Fall();
  game.Wait(1);
  game.Picture("1 down 1 " + std::to_string(goOn.x) + " " + std::to_string(goOn.y));
  // A held finger only puts the end off: with the 1.5 seconds before the press this makes 15.5,
  // well past the ten.
  game.Wait(14);
  EXPECT_TRUE(GameData::isGameOver) << "not for ever";
  game.Picture("1 up 1");
}

TEST_F(Defeat, WhatHeOpensInTheLastMomentIsStillOfUse) {
  // At 0.95 the finger is down across the very end of the countdown; at 0.3 it is lifted before
  // the end, and what it opened has to stop the clock.
  for (float pressed : {0.95f, 0.3f}) {  // after the countdown has come to one
    for (const char* button : {"revieBtn", "adsBtn"}) {
      SCOPED_TRACE(std::string(button) + " at " + std::to_string(pressed));
      LocalData::SetDiamond(0);
      // Each of the four rounds ends in a revival, so the count goes back to 0 to keep the offer
      // and its first price.
      game.Hero()->actorData->reviveCount = 0;
      Fall();
      game.Wait(1);
      const Vec2 place = ShownNode(button)->WorldPosition().XY();
      while (Label("ticDown") != "1") game.Picture();
      game.Wait(pressed);
      game.Picture("1 down 1 " + std::to_string(place.x) + " " + std::to_string(place.y));
      game.Wait(0.1f);
      game.Picture("1 up 1");
      game.Wait(3);
      EXPECT_FALSE(GameData::isGameOver);
      // Without diamonds the revival button asks whether to go to the shop, while the advert
      // simply plays. The two ways need different steps before he is alive again.
      if (IsOpen(WindowKey::MakeSureView)) {
        Tap("okTxt");
        LocalData::SetDiamond(100);  // he finds some in the shop
        game.Wait(0.5f);
        Windows::Close(WindowKey::ShopView);
        game.Wait(2.5f);  // his first tap has missed
        Tap(button);
      } else {
        game.Wait(RewardedAd::seconds);
      }
      game.Run(2);
      ASSERT_FALSE(game.Hero()->actorData->isDead || GameData::isGameOver);
    }
  }
  // The other side of the same rule: back from a window with the time nearly gone, he still has a
  // chance after 2.5 seconds, as above, but after 3.1 the run is over.
  Fall();
  while (Label("ticDown") != "1") game.Picture();
  game.Wait(0.5f);
  Windows::Open(WindowKey::SettingView);
  game.Wait(3);
  Windows::Close(WindowKey::SettingView);
  game.Wait(3.1f);
  EXPECT_TRUE(GameData::isGameOver) << "and no more than that";
}

TEST_F(Defeat, ThumbsThatFightOnAnswerNothing) {
  Profile().set_reviveticket(1);
  Fall();
  game.Wait(0.5f);
  // Both places come from a first fall, since after the second the taps have to start at once,
  // with no time to look for the buttons. Revive is called directly and so costs no ticket.
  Vec2 retreat = ShownNode("retreatTxt")->WorldPosition().XY(), goOn = ShownNode("revieBtn")->WorldPosition().XY();
  game.Hero()->Revive();
  game.Run(2);
  game.Hero()->Die();
  for (int i = 0; i < 10; i++) {
    TapAt(game, retreat);
    TapAt(game, goOn);
  }
  EXPECT_TRUE(IsOpen(WindowKey::LevelResultView) && game.Hero()->actorData->isDead);
  // The ticket is still there, so none of the early taps was taken. After another 0.3 seconds the
  // same tap on the same place works.
  EXPECT_EQ(Profile().reviveticket(), 1u);
  game.Wait(0.3f);
  TapAt(game, goOn);
  game.Run(2);
  EXPECT_FALSE(game.Hero()->actorData->isDead);
}

TEST_F(Defeat, HisTimeWaitsWhileHeIsInTheShopOrTheSettings) {
  LocalData::SetDiamond(0);
  Fall();
  game.Wait(0.5f);
  Tap("revieBtn");
  Tap("okTxt");
  ASSERT_TRUE(IsOpen(WindowKey::ShopView));
  // Twelve seconds are more than the whole countdown, here in the shop and below in the settings.
  // Either wait alone would end the run if the clock went on.
  game.Wait(12);
  // Two presses of the back key: the shop has to close, and the settings have to open over the
  // offer.
  for (const char* press : {"down", "up", "down", "up"}) game.Picture(std::string("1 key Escape ") + press);
  ASSERT_TRUE(IsOpen(WindowKey::SettingView) && !IsOpen(WindowKey::ShopView));
  game.Wait(12);
  Windows::Close(WindowKey::SettingView);
  EXPECT_FALSE(GameData::isGameOver);
  game.Wait(10);
  EXPECT_TRUE(GameData::isGameOver);
}

// Follows the whole purchase by taps. With one revival behind him the price is 20; he has 15,
// gains 10 in the shop and pays, which leaves 15 + 10 - 20 = 5.
TEST_F(Defeat, WhatTheShopStillHasRevivesHim) {
  game.Hero()->actorData->reviveCount = 1;
  LocalData::SetDiamond(15);  // of 20, and the parcel is gone
  Profile().set_shopadrewardtime(PackTime(NetworkTime::Now() + std::chrono::hours(1)));
  Fall();
  for (const char* press : {"revieBtn", "okTxt", "toggles2", "shopItemPrefab", "okTxt", "close", "close", "revieBtn"}) {
    game.Wait(0.6f);  // what he has gained takes no tap for a moment
    Tap(press);
  }
  game.Run(2);
  EXPECT_FALSE(game.Hero()->actorData->isDead);
  EXPECT_EQ(LocalData::Diamond(), 5u);
}

TEST_F(Defeat, WithoutARevivalHeComesHomeWithHisGains) {
  game.Hero()->actorData->blueCoin = 17;
  // Reads the limit from the table, so the test holds for whatever number stands there. The window
  // still opens at the limit, but without its two ways back to life.
  game.Hero()->actorData->reviveCount = ParameterUInt("12");
  Fall();
  EXPECT_FALSE(ShownNode("revieBtn") || ShownNode("adsBtn"));
  // With the half second in Fall this makes 9.5 seconds, just short of the end; one more second
  // passes it.
  game.Wait(9);
  EXPECT_FALSE(GameData::isGameOver);
  game.Wait(1);
  ASSERT_TRUE(IsOpen(WindowKey::LevelResultDetailView));
  EXPECT_TRUE(ShownNode("killObj"));
  game.Wait(0.5f);
  Tap("rewardItem");
  EXPECT_EQ(ShownNode("itemTip")->GetInChildren<Text>()->text, "Essence");
  Tap("closeBtn");
  game.Wait(3);
  EXPECT_EQ(MapManager::sceneType, SceneType::Home);
  // Loading again shows that the 17 reached the stored profile and not just the memory of this
  // run.
  LocalData::LoadData();
  EXPECT_EQ(LocalData::ElementEnergy(), 17u);
}

TEST_F(Defeat, WhatBeatHimIsShown) {
  ActorPlayer& hero = *game.Hero();
  Ptr<ActorBase> foe = game.Spawn(1001, hero.logicPosition);
  // A blow may come from nobody: a null attacker must give the same picture as a fall, and not
  // stop the results from opening.
  auto strike = [&](Ptr<ActorBase> by, uint32_t element) { hero.ReduceHp(by, "0_99999", element, {}, 0, "", ""); };
  auto fall = [&] { hero.DropDie({1, 0}); };
  struct Case {
    std::function<void()> die;
    const char* picture;
  };
  for (const Case& c : {Case{[&] { strike(foe, 1); }, "HeadIcon/Head_Mon1001"},
                        {fall, "HeadIcon/Icon_NoKiller"},
                        {[&] { strike(nullptr, 1); }, "HeadIcon/Icon_NoKiller"}}) {
    c.die();
    game.Wait(1.1f);
    // Clears the offer away and opens the results directly, so that no case has to sit through the
    // countdown.
    Windows::CloseAll();
    Windows::Open(WindowKey::LevelResultDetailView, {LevelResultEnum::Fail, 1u, 1u, GameOldProto::Pass});
    EXPECT_EQ(ShownNode("killHeadIcon")->Get<Image>()->sprite, FindSprite(c.picture)) << c.picture;
    Windows::Close(WindowKey::LevelResultDetailView);
    hero.Revive();
    game.Wait(4);  // for a while nothing can hurt him
  }
}

TEST_F(Defeat, ClosingTheGameAtTheOfferIsARetreat) {
  game.Hero()->actorData->blueCoin = 17;
  Fall();
  // The first start books the 17 he had gathered. The second must find them booked already, or he
  // would have 34.
  for (int start = 1; start <= 2; start++) {
    LocalData::LoadData();
    EXPECT_EQ(LocalData::ElementEnergy(), 17u) << "start " << start;
  }
}

TEST_F(Defeat, ItsWindowOpensAlsoWhenNothingCanBeSaved) {
  ExpectError("saves: ");
  // The folder's name ends in a separator, which has to go before it can be renamed or have a
  // suffix added.
  std::string folder = PersistentFolder().substr(0, PersistentFolder().size() - 1);
  std::filesystem::rename(folder, folder + ".away");
  // A link that points to itself makes every path through it fail, for root too, whom mere
  // permissions would not stop.
  std::filesystem::create_symlink(folder, folder);
  Fall();
  EXPECT_TRUE(IsOpen(WindowKey::LevelResultView));
  // The link has to go first, as the folder can't be renamed onto it. The check above is an
  // EXPECT, so even when it fails the folder is put back.
  std::filesystem::remove(folder);
  std::filesystem::rename(folder + ".away", folder);
}

TEST_F(Defeat, OnceRevivedHisRunIsNotBookedAtARestart) {
  game.Hero()->actorData->blueCoin = 17;
  Profile().set_reviveticket(1);
  // The counterpart of closing the game at the offer: his death has marked the run for booking,
  // and the revival has to take that mark back, or a restart would pay out a run that still goes
  // on.
  Fall().RevieByDiamond();
  game.Run(2);
  LocalData::LoadData();
  EXPECT_EQ(LocalData::ElementEnergy(), 0u);
}

TEST_F(Defeat, ParcelsWithoutAFreePlaceArePale) {
  game.Hero()->actorData->packages = {401, 402, 401, 401, 403};
  GiveUp();
  int pale = 0;
  // Walks the cells until there is no further icon. Five parcels and three open places leave 5 - 3
  // = 2 pale ones.
  for (int cell = 0; Node* icon = ShownNode("itemIcon", cell); cell++) pale += icon->Get<Image>()->color.a < 1;
  EXPECT_EQ(pale, 2) << "three places are open";
  EXPECT_TRUE(ShownNode("leftBehindTxt"));
}

TEST_F(Defeat, ManyFindsLieSideBySide) {
  // The round brackets make fourteen times 401; braces would make a list of the two numbers 14 and
  // 401.
  game.Hero()->actorData->packages = List<uint32_t>(std::vector<uint32_t>(14, 401));
  GiveUp();
  Node &first = *ShownNode("rewardItem"), &second = *ShownNode("rewardItem", 1);
  // The second must begin at least one drawn width to the right of the first, or the two would
  // overlap.
  EXPECT_GE(second.WorldPosition().x - first.WorldPosition().x, first.Size().x * first.WorldPlace().a);
}

TEST_F(Defeat, AWaxSealCountsAsAFind) {
  constexpr uint32_t seal = 321;
  // He has no parcels here, so the icon found below can come from nothing but the seals.
  GameUtil::GetItem(game.Hero(), seal, 2);
  GiveUp();
  EXPECT_TRUE(ShownNode("itemIcon") && !ShownNode("noRewardTxt"));
  LocalData::LoadData();
  EXPECT_EQ(ClientDataUtil::GetItemNum(seal), 2u);
}

TEST_F(Defeat, WhoHasGivenUpIsOfferedNoRevival) {
  GiveUp();
  // Not Fall, which would look for the very window that must stay shut.
  game.Hero()->Die();  // the foes are still there
  EXPECT_FALSE(IsOpen(WindowKey::LevelResultView) || Profile().isdead());
}

TEST_F(Defeat, TheFallenMayGiveUpInTheSettings) {
  Fall();
  GiveUp();
  EXPECT_FALSE(IsOpen(WindowKey::LevelResultView));
}

TEST_F(Defeat, OnceTheRunIsOverTheSettingsLeadStraightHome) {
  for (bool areResultsSeen : {true, false}) {
    Fall();
    // With the half second in Fall this passes the ten seconds, so the results are open before the
    // settings are.
    if (areResultsSeen) game.Wait(11);
    game.Picture("1 key Escape down");
    game.Picture("1 key Escape up");
    if (!areResultsSeen) {  // they wait behind the settings
      Windows::Close(WindowKey::LevelResultView);
      BattleUtil::ShowResult(LevelResultEnum::Fail, 1, 1);
    }
    EXPECT_EQ(IsOpen(WindowKey::LevelResultDetailView), areResultsSeen);
    // One tap without the question that GiveUp has to answer, since there is no run left to lose.
    Tap("backBtn");
    game.Wait(3);
    EXPECT_EQ(MapManager::sceneType, SceneType::Home);
    // Opening and closing some window at home would bring up results still waiting from the run;
    // none may be left.
    Windows::Open(WindowKey::ShopView);
    Windows::Close(WindowKey::ShopView);
    EXPECT_FALSE(Windows::IsAnyOpen());
    game.EnterRoom();
  }
}

TEST_F(Defeat, OnlyABetterRunIsMarkedAsARecord) {
  struct Case {
    uint32_t subLevel, seconds;
    GameOldProto::GameMode mode;
    bool isFurther, isFaster;
  };
  using namespace GameOldProto;
  // A record is one number: the place times 100000, plus 99999 less the seconds. A further place
  // outweighs any time, and at the same place a quicker run is greater: 500 seconds at 302 give
  // 30299499, and 499 give 30299500.
  Profile().set_levelrecord(302 * 100000 + 99999 - 500);
  // The run is measured against the record that stood when he entered. The one set after this line
  // must not count, or his own progress would hide that he got further.
  game.EnterRoom();
  Profile().set_levelrecord(303 * 100000 + 99999 - 800);  // as far as this run has come
  for (Case c : {Case{2, 499, Pass, false, true},
                 {2, 500, Pass, false, false},
                 {3, 900, Pass, true, false},
                 {1, 10, Pass, false, false},
                 {3, 10, Challenge, false, false}}) {
    game.Hero()->actorData->surviveTotalTime = c.seconds;
    Windows::Open(WindowKey::LevelResultDetailView, {LevelResultEnum::Fail, 3u, c.subLevel, c.mode});
    EXPECT_EQ(bool(ShownNode("levelNewRecordObj")), c.isFurther) << c.subLevel << " " << c.seconds;
    EXPECT_EQ(bool(ShownNode("timeNewRecordObj")), c.isFaster) << c.subLevel << " " << c.seconds;
  }
  GameData::isMultPlayer = true;
  Windows::Open(WindowKey::LevelResultDetailView, {LevelResultEnum::Fail, 3u, 3u, Pass});
  EXPECT_FALSE(ShownNode("levelNewRecordObj") || ShownNode("timeNewRecordObj")) << "nothing keeps those of friends";
  // These are static and outlive the window, so the flag is put back before the next cases.
  GameData::isMultPlayer = false;
  Profile().set_levelrecord(0);
  game.EnterRoom();
  for (uint32_t subLevel : {1, 2}) {
    Windows::Open(WindowKey::LevelResultDetailView, {LevelResultEnum::Fail, 1u, subLevel, Pass});
    EXPECT_EQ(bool(ShownNode("levelNewRecordObj")), subLevel > 1) << "everybody gets to the first one";
  }
}

TEST_F(Defeat, AVictoryIsARecordWhenItIsTheFirstOrTheFastest) {
  Profile().set_levelrecord(501 * 100000 + 99999 - 1000);  // as he came to the last boss
  struct Case {
    uint32_t before, seconds;  // of the fastest victory, and of this one
    bool isFurther, isFaster;
  };
  // A victory is measured against victories alone: 1100 seconds beat the 1200 of the last one,
  // though he once reached the boss in 1000. With no victory yet, the first counts as getting
  // further, however slow.
  for (Case c : {Case{0, 1300, true, false}, {1200, 1300, false, false}, {1200, 1100, false, true}}) {
    Profile().set_victoryrecord(c.before ? 502 * 100000 + 99999 - c.before : 0);
    game.EnterRoom();
    game.Hero()->actorData->surviveTotalTime = c.seconds;
    Windows::Open(WindowKey::LevelResultDetailView, {LevelResultEnum::Victory, 5u, 1u, GameOldProto::Pass});
    EXPECT_EQ(bool(ShownNode("levelNewRecordObj")), c.isFurther) << c.seconds;
    EXPECT_EQ(bool(ShownNode("timeNewRecordObj")), c.isFaster) << c.seconds;
  }
}

TEST_F(Defeat, OnlyTheLastVictorySetsTheWeatherFree) {
  for (auto [level, title] : {std::pair(1u, "Victory"), {5u, "Victory\nThe weather is free"}}) {
    Windows::Open(WindowKey::LevelResultDetailView, {LevelResultEnum::Victory, level, 1u, GameOldProto::Pass});
    EXPECT_EQ(Label("titleTxt"), title);
  }
}

TEST(LevelReward, OffersComeFromDifferentGroupsAndEachOneCanBeTaken) {
  RealGame game(Views::Unseen);
  game.EnterRoom();
  Windows::Open(WindowKey::LevelRewardView);
  LevelRewardView& view = *SceneTree::Find<LevelRewardView>();
  game.Picture();
  for (const LevelRewardVo& row : LevelRewardCFG::items) {
    // With a single point of health left, a reward that heals also has something to change.
    game.Hero()->actorData->currHp = 1;
    std::string before = LocalData::RunningBattle().DebugString();
    view.levelRewardItems[0]->SetData(row);
    view.levelRewardItems[0]->GetReward();
    // The stored battle is compared as text before and after, so a reward that does nothing, or is
    // not saved, shows up with its row.
    EXPECT_NE(LocalData::RunningBattle().DebugString(), before) << row.Id;
  }
  int frame = GameLogic::gameLogicFrame;
  for (int i = 0; i < 300; i++) {  // long enough to run out of trinkets and flasks
    view.UpdateData();
    std::set<uint32_t> groups;
    for (LevelRewardItem* cell : view.levelRewardItems) groups.insert(cell->currLevelRewardVo->Group);
    // As many groups as cells means that no two offers share one, even when little is left to
    // draw.
    ASSERT_EQ(groups.size(), 3u);
    view.levelRewardItems[0]->GetReward();
    game.Picture();
  }
  EXPECT_EQ(game.Hero()->actorData->elements.Count(), 3);
  EXPECT_EQ(game.Hero()->actorData->accessorys.Count(),
            int(Menu::NumbersOf(ParameterCFG::items["88"].Value, '|').size()));
  // Three hundred rewards and pictures later the fight has not moved by a frame: it stands still
  // while he chooses.
  EXPECT_EQ(GameLogic::gameLogicFrame, frame);

  // The comparison gives a weight of 1 to group 1 and 0 to the rest, so a single offer can be
  // drawn for the three cells.
  for (const LevelRewardVo& row : LevelRewardCFG::items) const_cast<LevelRewardVo&>(row).Weight = row.Group == 1;
  view.UpdateData();
  EXPECT_TRUE(ShownNode("levelRewardItems0") && !ShownNode("levelRewardItems1")) << "what can be drawn is shown";
  view.Close();
  game.Run(1);
}
