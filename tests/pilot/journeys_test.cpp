// From the camp every way out, and from there every way back. Nobody may still look at a battle that is over: the
// sanitized build stops at the first one who does.
#include <gtest/gtest.h>

#include "actors/body/battle_util.h"
#include "actors/commands/lock_step_util.h"
#include "core/simulation/constants.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/local_data.h"
#include "map/level/map_manager.h"
#include "net/farewell.h"
#include "net/online/network_helper.h"
#include "net/room.h"
#include "startup/launch.h"
#include "tests/restarts.h"
#include "ui/results/level_result_view.h"

namespace {
enum class Way { Run, Challenge, SharedRun, Arena, Hunt };
enum class Ending { Retreat, Death, Revival, Victory, NextLevel, LostLink };
// UnderTheCover ends the way 0.3 seconds after setting out, without waiting for the hero to be
// free. AtOnce waits just for that, and Later three seconds more.
enum class Moment { UnderTheCover, AtOnce, Later };

class Journeys : public Restarts {
 protected:
  // Returns before the hero can move, so callers wait for IsHeroFree where they need him. Run goes
  // on with the battle data at hand, while Challenge makes its own. The ways with friends use a
  // room with this one player in it.
  void SetOut(Way way) {
    if (way == Way::Run) return MapManager::EnterRoguelike(false);
    if (way == Way::Challenge) {
      LocalData::NewBattleData(GameOldProto::Challenge);
      LocalData::battleData->set_world(3);
      return MapManager::EnterRoguelike(true);
    }
    NetworkHelper::IsLan = true;
    GameOldProto::RoomInfo& room = Room::roomInfo.emplace();
    room.set_room_mode(way == Way::SharedRun ? RoomMode::Story
                       : way == Way::Arena   ? RoomMode::Chicken
                                             : RoomMode::BattleBoss);
    room.set_random_seed(5);
    *room.add_player_infos() = ClientData::GetPlayerInfo();
    Room::StartBattle();
  }

  // Leaves the hero wherever the ending puts him, which may still be in a battle; ComeHome does
  // the rest.
  void End(Ending ending) {
    Ptr<ActorPlayer> hero = ClientData::actorPlayer;
    if (ending == Ending::LostLink) return GameData::isMultPlayer ? Farewell::HostLeft() : MapManager::EnterHome(false);
    if (ending == Ending::NextLevel) return MapManager::EnterRoguelikeNextLevel();
    if (ending == Ending::Victory)
      return BattleUtil::EndTogether(LevelResultEnum::Victory, MapManager::currLevel, MapManager::currSubLevel);
    // Through the windows, as a player would do it, so that their closing is tried as well.
    if (ending == Ending::Retreat) {
      Windows::Open(WindowKey::SettingView);
      TapOn(*game, "backBtn");
      return TapOn(*game, "okTxt");
    }
    // Death and Revival share the fall and the second after it, in which the result can open.
    // Revival then needs a ticket in the profile, which is why some are put there first.
    hero->Die();
    Wait(1);
    if (ending == Ending::Death) return;
    Profile().set_reviveticket(9);
    if (GameData::isMultPlayer) Command(InputCode::Revive, GameOldProto::Ticket);
    else SceneTree::Find<LevelResultView>()->RevieByDiamond();
    Wait(1);
    EXPECT_FALSE(hero->actorData->isDead);
  }

  // By whatever button is offered.
  void ComeHome() {
    // Each pass does one thing at most and then looks afresh, because a tap may close or replace
    // the windows. The order of the buttons decides when several are shown.
    bool isHome = Eventually([this] {
      if (MapManager::sceneType == SceneType::Home) return IsHeroFree();
      if (GameData::isMultPlayer && IsOpen(WindowKey::LevelResultView)) Command(InputCode::ReviveGiveUp, 0);
      for (const char* button : {"homeBtn", "exitBtn", "closeBtn", "okBtn", "retreatTxt"})
        if (ShownNode(button)) {
          TapOn(*game, button);
          return false;
        }
      // Free, and with no window to leave by: after a revival or in the next level he has to
      // retreat by himself.
      if (IsHeroFree() && !Windows::IsAnyOpen()) End(Ending::Retreat);
      return false;
    });
    // A fatal failure leaves only this method, so callers wrap it in ASSERT_NO_FATAL_FAILURE.
    ASSERT_TRUE(isHome);
    Wait(0.5f);
  }
};
}  // namespace

TEST_F(Journeys, WhatHeFoundWithFriendsIsHisHoweverHeLeaves) {
  ASSERT_NO_FATAL_FAILURE(Start());
  uint32_t essence = 0;
  auto find = [&](Way way) {
    SetOut(way);
    ASSERT_TRUE(Eventually(IsHeroFree));
    ClientData::actorData->blueCoin = 17;
  };
  for (Way way : {Way::SharedRun, Way::Hunt, Way::Arena}) {
    SCOPED_TRACE(int(way));
    // The arena pays nothing out, however he leaves it.
    uint32_t gain = way == Way::Arena ? 0 : 17;
    find(way);
    End(Ending::Retreat);
    ASSERT_NO_FATAL_FAILURE(ComeHome());
    // The sum grows inside the check: 17 and 34 after the shared run, 51 and 68 after the hunt,
    // still 68 after the arena, and 85 at the very end.
    EXPECT_EQ(LocalData::ElementEnergy(), essence += gain);
    find(way);
    Launch* program = SceneTree::Find<Launch>();
    program->OnBackground(true);  // he closes the window
    ASSERT_NO_FATAL_FAILURE(Start());
    EXPECT_EQ(LocalData::ElementEnergy(), essence += gain);
  }
  find(Way::SharedRun);
  // There is no OnBackground this time, so the essence must already have been kept when the level
  // changed.
  End(Ending::NextLevel);  // and his machine fails
  ASSERT_NO_FATAL_FAILURE(Start());
  EXPECT_EQ(LocalData::ElementEnergy(), essence + 17);
}

TEST_F(Journeys, EveryWayOutAndEveryWayBack) {
  for (bool isResumed : {false, true})
    for (Way way : {Way::Run, Way::Challenge, Way::SharedRun, Way::Arena, Way::Hunt}) {
      ASSERT_NO_FATAL_FAILURE(Start());
      // Leaves a saved run at its second sub-level and starts anew, so that the ways below are
      // also tried after a run was taken up from the disk.
      if (isResumed) {
        SetOut(Way::Run);
        ASSERT_TRUE(Eventually(IsHeroFree));
        End(Ending::NextLevel);
        ASSERT_NO_FATAL_FAILURE(Start());
        EXPECT_EQ(MapManager::currSubLevel, 2u);
        ASSERT_NO_FATAL_FAILURE(ComeHome());
      }
      for (Ending ending :
           {Ending::Retreat, Ending::Death, Ending::Revival, Ending::Victory, Ending::NextLevel, Ending::LostLink})
        for (Moment moment : {Moment::Later, Moment::AtOnce, Moment::UnderTheCover}) {
          bool hasNextLevel = way != Way::Arena && way != Way::Hunt;
          // Before the hero is free only a lost link can end the way. The arena has no next level,
          // victory or revival here, and the hunt no next level. That leaves 13 cases each for
          // Run, Challenge and SharedRun, 11 for Hunt and 7 for Arena.
          if ((moment == Moment::UnderTheCover && ending != Ending::LostLink) ||
              (ending == Ending::NextLevel && !hasNextLevel) || (ending == Ending::Victory && way == Way::Arena) ||
              (ending == Ending::Revival && way == Way::Arena))
            continue;
          SCOPED_TRACE(testing::Message() << "way " << int(way) << ", ending " << int(ending) << ", moment "
                                          << int(moment) << (isResumed ? ", resumed" : ""));
          SetOut(way);
          Wait(0.3f);
          ASSERT_TRUE(moment == Moment::UnderTheCover || Eventually(IsHeroFree));
          if (moment == Moment::Later) Wait(3);
          End(ending);
          ASSERT_NO_FATAL_FAILURE(ComeHome());
        }
    }
}
