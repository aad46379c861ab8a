/*
 * Makes saving fail by putting a folder where the profile belongs, and checks when the player is
 * told. The notice waits until the foes are dead and his finger is up, pauses the game, and is not
 * repeated for the same trouble. Once saving works again he hears of it, and a later failure is
 * told anew.
 */
#include "actors/body/battle_codes.h"
#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/game_logic.h"
#include "data/tables/text_keys.h"
#include "map/rooms/map_room.h"
#include "tests/expect_error.h"
#include "tests/ui/menu_play.h"

// The disk refuses his profile in the middle of a fight.
TEST(SaveNotices, ComeOnceWhenNobodyCanReachHim) {
  ExpectError("Can't replace");
  RealGame game(Views::Unseen);
  game.EnterRoom("Test");
  // Looks once, at the end of the wait.
  auto isToldWithin = [&](float seconds) {
    game.Wait(seconds);
    return IsOpen(WindowKey::SaveNoticeView);
  };
  std::string profile = PersistentFolder() + "Account_1_test_u";
  std::filesystem::remove(profile);
  std::filesystem::create_directory(profile);  // no file can take its place, for root too
  LocalData::SaveBattleData();
  EXPECT_FALSE(isToldWithin(1)) << "in a fight";
  for (Ptr<ActorBase> foe : game.CurrentRoom()->allUnits.Get(CampType::Monster)) foe->Die();
  game.Picture("1 down 1 -480 -200");
  game.Picture("1 move 1 -480 -100");
  EXPECT_FALSE(isToldWithin(1)) << "while he walks";
  game.Picture("1 up 1");
  EXPECT_TRUE(isToldWithin(2));
  EXPECT_TRUE(GameLogic::isPause);
  TapOn(game, "okBtn");
  LocalData::SaveBattleData();
  EXPECT_FALSE(isToldWithin(1)) << "once";

  static std::string notice;
  EventHandler listen([](const EventData& event) { notice = event.data.Get<Notice>().text; });
  EventSystem::AddEvent(EventType::ShowMsg, listen);
  // With the folder gone nothing here calls for a save, so the file must come from the game trying
  // again by itself within the six seconds.
  std::filesystem::remove(profile);
  game.Wait(6);
  EXPECT_TRUE(std::filesystem::is_regular_file(profile));
  EXPECT_EQ(notice, Say(Texts::SavedAgain));

  std::filesystem::remove(profile);
  std::filesystem::create_directory(profile);
  LocalData::SaveBattleData();
  EXPECT_TRUE(isToldWithin(1));
  std::filesystem::remove(profile);
  game.Wait(6);
  // If the notice is still open when saving succeeds, its own text changes.
  EXPECT_EQ(ShownNode("desc")->Get<Text>()->text, Say(Texts::SavedAgain)) << "while he reads";
  EventSystem::RemoveEvent(EventType::ShowMsg, listen);
}
