// The battle screen with everything on it at once, and the windows at a run's end. Pictures go to build/battle.
#include <gtest/gtest.h>

#include "actors/body/battle_util.h"
#include "actors/run/drop_util.h"
#include "actors/run/game_util.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "data/tables/string_util.h"
#include "data/tables/text_keys.h"
#include "engine/app.h"
#include "map/doors/next_level_door.h"
#include "map/drops/drops.h"
#include "tests/pilot/flight.h"
#include "tests/ui/menu_play.h"
#include "ui/battle/main_ui.h"
#include "ui/widgets/screen_rect.h"
#include "ui/world/camera_util.h"

namespace {
// Two rectangles count as covering only if they overlap by more than 18 units both across and up.
// With a from x 0 to 50, a b that begins at x 40 passes, since 58 is not below 50, while one that
// begins at 30 fails if the heights overlap as well.
bool Cover(const Rect& a, const Rect& b) {
  constexpr float corners = 18;  // round things may come closer than their rectangles
  return a.x + corners < b.x + b.width && b.x + corners < a.x + a.width && a.y + corners < b.y + b.height &&
         b.y + corners < a.y + a.height;
}

// Brings up at one moment the parts that otherwise come and go: three flasks, a carried item, a
// drop at the hero's feet, a pressed flask, a line of speech and three notices. The notices are
// raised as events, so the interface has to be open before this is called.
void FillScreen(RealGame& game) {
  game.Hero()->actorData->elements = {1, 2, 3};
  EventSystem::DispatchEvent(EventType::UpdateElement);
  GameUtil::GetItem(game.Hero(), 206, 3);
  DropUtil::CreateDropItem(20005, 1, game.Hero()->logicPosition, game.CurrentRoom());
  // The drop's place is read two seconds after it was made, and not at once, because the hero is
  // set beside the place where it lies by then.
  game.Wait(2);
  for (Ptr<BaseObject> object : GameData::baseObjects)
    if (As<DropItem>(object)) game.Hero()->SetPosition(object->logicPosition - LVector2(0.2_lf, 0));
  game.Picture("1 key 1 down");
  game.Picture("1 key 1 up");
  auto say = [](const char* key) { return LanguageManager::GetText(key); };
  EventSystem::DispatchEvent(EventType::ShowDialogue,
                             DialogueLine{say("15000011"), "3a2b2a", "Npc2009", "UI_DialogBg"});
  EventSystem::DispatchEvent(EventType::GetItemTip, FoundItem{say("14000011"), "Icon_HeartSyrup"});
  EventSystem::DispatchEvent(EventType::GhostTip, StringUtil::replace(say(Texts::SoulsToGo), {3}));
  EventSystem::DispatchEvent(EventType::UpdateMainDoorStatus, GateGoal{DoorType::FindAllRoom, true});
  game.Wait(1.5f);
}
}  // namespace

// The same crowded screen is laid out at three widths for a height of 750, since parts that hang
// on opposite sides come closest on the narrowest one.
TEST(BattleScreen, ItsPartsCoverNeitherEachOtherNorTheHero) {
  for (int width : {1334, 1000, 1667}) {
    RealGame game(Views::Drawn, width, 750);
    game.EnterRoom();
    FillScreen(game);
    game.SavePicture("build/battle/screen_" + std::to_string(width) + ".png");
    Vec3 hero = CameraUtil::WorldToScreenPoint(game.Hero()->view->WorldPosition());
    // The hero's rectangle is made by hand around his projected position: 25 units to either side
    // of it and 70 high.
    std::vector<std::pair<std::string, Rect>> parts = {{"the hero", {hero.x - 25, hero.y, 50, 70}}};
    parts.emplace_back("his bar", OnScreen(*game.Hero()->headBar->node->Child("hpBar")));
    for (const char* name :
         {"moveBase", "pickupBtn", "elementNormal", "skillTip", "carryItemObj", "hpItemGameObj", "mpItemGameObj",
          "coinObj", "elementObj", "mainStatus", "msg1", "main", "elementTipItems0", "bgRect"}) {
      // Without this check a part that is hidden would add no rectangle, and the test would pass
      // without having looked at it.
      ASSERT_TRUE(ShownNode(name)) << name;
      // Several nodes may share a name, as the flasks do, so the index runs on until no further
      // one is shown.
      for (int i = 0; ShownNode(name, i); i++) parts.emplace_back(name, OnScreen(*ShownNode(name, i)));
    }
    // With j below i each pair is compared once and no part with itself.
    for (size_t i = 0; i < parts.size(); i++)
      for (size_t j = 0; j < i; j++)
        EXPECT_FALSE(Cover(parts[i].second, parts[j].second))
            << parts[i].first << ", " << parts[j].first << ", " << width;
  }
}

TEST(BattleScreen, ControlsGiveWayToAFoeAndToABossBanner) {
  RealGame game(Views::Unseen);
  game.EnterRoom("Yard");
  game.Wait(1);
  Node& button = *MainUI::Instance->skillItems[0]->node;
  // The foe is put exactly behind the first flask by turning the button's place on the screen into
  // one in the world.
  Vec3 under = CameraUtil::ScreenToWorldPoint(button.WorldPosition());
  Ptr<ActorBase> foe = game.Spawn(1002, {LFloat(under.x), LFloat(under.y)});
  game.Wait(0.4f);
  EXPECT_LT(button.alpha, 0.5f);
  // The foe has to be gone before the banner opens. Then the flask's own alpha is back at 1, and
  // the 0 of BottomRight can come from the banner alone.
  foe->Kill();
  Windows::OpenView(WindowKey::WorldBossAppear, {std::string("6"), std::string("Twins")});
  game.Wait(1);
  EXPECT_EQ(button.alpha, 1);
  EXPECT_EQ(MainUI::Instance->BottomRight->alpha, 0);
  // Four seconds after the banner was opened the controls have to be back.
  game.Wait(3);
  EXPECT_EQ(MainUI::Instance->BottomRight->alpha, 1);
}

TEST(BattleScreen, AGateSaysWhatItAsksUntilItOpens) {
  RealGame game(Views::Unseen);
  game.EnterRoom("Bare");
  Ptr<ActorBase> foe = game.Spawn(1001, game.Hero()->logicPosition + LVector2(1, 0));
  // Both gates stand at the same spot and differ only in their type. Only the battle gate may show
  // a goal here, as the Puzzle one asks for nothing more in this room.
  for (LevelType type : {LevelType::Puzzle, LevelType::Battle})
    Make<NextLevelDoor>(game.CurrentRoom())->SetData(type, game.Hero()->logicPosition + LVector2(0, 1));
  EventSystem::DispatchEvent(EventType::EnterInRoom, game.CurrentRoom());
  // Collects the text of each sign whose goal is active, so an empty list means that no gate asks
  // for anything.
  auto goals = [&] {
    std::vector<std::string> shown;
    for (DoorTip* sign : UIRoot::Instance->scene->GetAll<DoorTip>())
      if (sign->goal->node->IsActive()) shown.push_back(sign->goal->text);
    return shown;
  };
  game.Wait(0.1f);
  EXPECT_EQ(goals(), std::vector<std::string>{"Beat every foe"}) << "every room is found";
  foe->Kill();
  // The test raises this event itself after the kill and reads the signs only a tenth of a second
  // later.
  EventSystem::DispatchEvent(EventType::KillRoomMonster);
  game.Wait(0.1f);
  EXPECT_TRUE(goals().empty());
}

TEST(BattleScreen, FourFriendsReadTheirStatistics) {
  RealGame game(Views::Drawn);
  int pictures = 0;
  // The callback answers true for the first 5999 pictures and false from the 6000th on.
  Fly(game, {.players = 4, .afterPicture = [&] { return ++pictures < 6000; }});
  // The name gets its tag before the run is ended, so the windows that open afterwards have to
  // cope with it.
  GameData::actorDatas[1]->nickName = "<b>Pip";
  BattleUtil::EndTogether(LevelResultEnum::Fail, 1, 2);
  game.Wait(1);
  // This is the second player's entry, which is why the coins below are compared with those of
  // actorDatas[1].
  TapOn(game, "levelResultPlayerItems1");
  game.SavePicture("build/battle/statistics.png");
  EXPECT_TRUE(ShownNode("levelResultPlayerItems1")->Child("selectObj"));
  EXPECT_EQ(ShownNode("coinValue")->Get<Text>()->text, std::to_string(GameData::actorDatas[1]->goldCoin));
  EXPECT_FALSE(ShownNode("playerName", 1)->Get<Text>()->rich) << "a name is no markup";
}

TEST(BattleScreen, TheCameraBlindsAndShowsWhatItTook) {
  RealGame game(Views::Drawn);
  game.EnterRoom();
  GameUtil::GetItem(game.Hero(), 204, 3);
  std::vector<Ptr<ActorBase>> foes;
  // Divided by 10, the offsets put the foes at (0.3, 0.1), (-0.3, 0.1) and (0.1, -0.3) from the
  // hero, so they stand on different sides of him and each must get the buff.
  for (LVector2 way : {LVector2(3, 1), LVector2(-3, 1), LVector2(1, -3)})
    foes.push_back(game.Spawn(1001, game.Hero()->logicPosition + way / 10));
  game.Wait(1);
  game.Picture("1 key Q down");
  for (int i = 0; i < 10; i++) RunFrame(1 / 60.0);  // drawn, or nothing could be photographed
  for (Ptr<ActorBase> foe : foes) EXPECT_TRUE(foe->GetBuffById(11601));
  game.Wait(1.2f);
  game.SavePicture("build/battle/camera.png");
  EXPECT_TRUE(ShownNode("image")) << "the photograph";
}
