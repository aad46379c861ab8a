/*
 * Checks which profile a start of the game ends up with, when the cover gives way, and how titles
 * and the cover's pictures follow the game. Most tests put up a cover and then send
 * GameInitComplete, and read the outcome from the account, the profile, the preferences and the
 * scene type. These are global and outlive a cover, so the fixture resets some of them and each
 * further start sets the scene type back. The last test needs a whole game and does without the
 * fixture.
 */
#include "ui/windows/loading.h"
#include "core/services/event_type.h"

#include "data/player/local_data.h"
#include "data/tables/language_manager.h"
#include "engine/graphics/world_camera.h"
#include "engine/storage/preferences.h"
#include "engine/ui/image.h"
#include "map/level/map_manager.h"
#include "tests/data/player/player.h"
#include "tests/expect_error.h"
#include "tests/real_game.h"
#include "tests/screen.h"
#include "ui/framework/window_manager.h"
#include "ui/world/title_render.h"

namespace {
class LoadingTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    FillTables();
    FillTable<AudioCFG>("Id Value\n 1004 -");
    // Preferences outlast a test, so they are emptied before and after. The scene type is static
    // and may still be that of an earlier test.
    Preferences::DeleteAll();
    MapManager::sceneType = SceneType::Login;
    prefabs["Prefabs/GUI/UIRoot"] =
        "<node class='UIRoot'><node name='scene'/><node name='window'/><node name='msg'/><node name='top'/></node>";
    prefabs["Prefabs/GUI/NickNameView"] = "<node class='BaseView'/>";
    prefabs["Prefabs/GUI/TitleRender"] = "<text name='desc' class='TitleRender'/>";
    // Comes after the prefab texts, which it is built from.
    Prefab::Instantiate("Prefabs/GUI/UIRoot", SceneTree::Permanent());
  }
  void TearDown() override {
    ScreenTest::TearDown();
    Preferences::DeleteAll();
  }
  Loading* Cover() {
    Node* screen = ScreenTest::Make(
        "<node class='Loading'><node name='loadView'/><node name='loginView'/><node name='waitingObj'/></node>");
    return screen->Child(0)->Get<Loading>();
  }
  void Start() { EventSystem::DispatchEvent(EventType::GameInitComplete); }
  // Plays one more start on the same folder. The scene goes back to Login, because a start with a
  // profile leaves it, and the cover is destroyed so that the next start doesn't find two.
  std::string NameAfterStart() {
    MapManager::sceneType = SceneType::Login;
    Loading* cover = Cover();
    Start();
    cover->node->Destroy();
    return LocalData::userData->nickname();
  }

  // Lives from before SetUp until after TearDown, so the saves of one test last through all its
  // starts.
  TestFolder folder;
};
}  // namespace

TEST_F(LoadingTest, ANewPlayerIsAskedForANameOnceTheCoverIsGone) {
  Loading* cover = Cover();
  EXPECT_TRUE(cover->node->Child("loginView")->IsActiveSelf() && !cover->node->Child("loadView")->IsActiveSelf());
  Start();
  EXPECT_TRUE(RemoteData::AccountId.starts_with("Account_1_"));
  EXPECT_EQ(Preferences::GetString("AccountId"), RemoteData::AccountId);
  Wait(0.6f);
  // The question has to come between 0.6 and 0.8 seconds after the start.
  EXPECT_FALSE(WindowManager::Instance()->HasWindow("NickNameView"));
  Wait(0.2f);
  EXPECT_TRUE(WindowManager::Instance()->HasWindow("NickNameView"));
  EXPECT_FALSE(cover->node->IsActiveSelf());
  EXPECT_EQ(MapManager::sceneType, SceneType::Login);
  // The cover was left inactive and must come back fully opaque.
  cover->ResetLoading();
  EXPECT_TRUE(cover->node->IsActiveSelf() && cover->node->alpha == 1);
}

TEST_F(LoadingTest, AProfileAndItsRunMoveAlongOnlyFromASignedInAccount) {
  // Both passes prepare the same old profile and differ in the account type alone. Type 1 ends
  // with an empty profile and stays at Login.
  for (int type : {1, 2}) {
    Preferences::SetString("AccountId", "Old");
    Preferences::SetInt("AccountType", type);
    RemoteData::AccountId = "Old";
    LocalData::Init();
    LocalData::userData->set_nickname("Zoë");
    // Read before the run is saved, for its 12 coins are added when the profile moves: 100 would
    // become 112.
    uint32_t essence = LocalData::ElementEnergy();
    ClientData::actorData->blueCoin = 12;
    LocalData::SaveGivenUp();
    Loading* cover = Cover();
    Start();
    EXPECT_EQ(LocalData::userData->nickname(), type == 2 ? "Zoë" : "");
    EXPECT_EQ(LocalData::ElementEnergy(), type == 2 ? essence + 12 : 0) << "what the run gave";
    EXPECT_EQ(MapManager::sceneType != SceneType::Login, type == 2);
    cover->node->Destroy();
  }
}

TEST_F(LoadingTest, AProfileThatHasNoRoomToMoveIsPlayedWhereItIsAndMovesLater) {
  ExpectError("Can't replace");
  Preferences::SetString("AccountId", "Old");
  Preferences::SetInt("AccountType", 2);
  RemoteData::AccountId = "Old";
  LocalData::Init();
  LocalData::userData->set_nickname("Zoë");
  LocalData::SaveUserData();
  // The name that the moved profile would get on this device.
  std::string taken = folder.path + "/" + RemoteData::devicePrefix + DeviceId("") + "_u";
  std::filesystem::create_directory(taken);  // no file can take its place, for root too
  // The move fails here, so he plays from the old place.
  EXPECT_EQ(NameAfterStart(), "Zoë");
  // Changed after the failed move: the later one must bring this newest state and not what was
  // there at the first try.
  LocalData::SetDiamond(777);
  LocalData::SaveUserData();
  std::filesystem::remove(taken);
  EXPECT_EQ(NameAfterStart(), "Zoë");
  EXPECT_EQ(LocalData::Diamond(), 777u);
  EXPECT_TRUE(std::filesystem::is_regular_file(taken));
}

// He has copied only his saves, before or after he started the game here, or this device has lost its name.
TEST_F(LoadingTest, TheOnlyProfileOfAnotherDeviceIsHisUntilHeNamesHimselfHere) {
  const std::string other(32, 'a'), third(32, 'b');
  // Leaves a profile as another device would have. It also switches the current account and
  // profile, so the start that follows has to find its own way back.
  auto save = [](const std::string& device, const char* name) {
    RemoteData::AccountId = RemoteData::devicePrefix + device;
    LocalData::NewUserData();
    LocalData::userData->set_nickname(name);
    LocalData::SaveUserData();
  };
  // This start leaves the device with a profile that has no name yet.
  EXPECT_EQ(NameAfterStart(), "");
  save(other, "Zoë");
  // A profile without a name is no rival, so the one with a name is taken.
  save(third, "");
  EXPECT_EQ(NameAfterStart(), "Zoë");
  // Without this file and the preferences, the device no longer knows itself.
  std::filesystem::remove(folder.path + "/device");
  Preferences::DeleteAll();
  EXPECT_EQ(NameAfterStart(), "Zoë") << "again";

  // Now two profiles have different names. While the device knows itself, that changes nothing;
  // once it has forgotten, neither may be picked.
  save(third, "Mara");
  EXPECT_EQ(NameAfterStart(), "Zoë") << "who plays here";
  std::filesystem::remove(folder.path + "/device");
  Preferences::DeleteAll();
  EXPECT_EQ(NameAfterStart(), "") << "nobody knows whose";
}

TEST_F(LoadingTest, TitlesStandOverTheirThingAndFollowTheLanguage) {
  NewLanguageCFG::items.Clear();
  // The size is half the height of the view: 7.5 units on 750 of the screen.
  Node::Create("camera")->Add<WorldCamera>()->size = 3.75f;  // a world unit is 100 of the screen's
  Node* thing = Node::Create("thing", Vec3{1, 0, 0});
  auto* title = thing->Add<Title>();
  title->titlePos = Node::Create("above", Vec3{0, 0.5f, 0}, thing);
  title->titleLanguageId = "7";
  Frame();
  ASSERT_TRUE(title->titleRender);
  Node* label = title->titleRender->node;
  // The table is empty, so the id itself is shown.
  EXPECT_EQ(label->Get<Text>()->text, "7");
  thing->position.x = 2;
  Frame();
  // The thing at 2 gives 200, and the mark half a unit above it gives 50.
  EXPECT_NEAR(label->WorldPosition().x, 200, 0.1);
  EXPECT_NEAR(label->WorldPosition().y, 50, 0.1);
  NewLanguageCFG::items.Add({"7", "Seven"});
  EventSystem::DispatchEvent(EventType::UpdateLanguage);
  EXPECT_EQ(label->Get<Text>()->text, "Seven");
  thing->Destroy();
  // The label hangs in the interface and not under the thing, so it has to be removed along with
  // it.
  EXPECT_EQ(UIRoot::Instance->scene->ChildCount(), 0);
  NewLanguageCFG::items.Clear();
}

TEST(LoadingCover, ShowsTheHeroAtHisJar) {
  RealGame game(Views::Unseen);
  game.EnterHome();
  Profile().set_actorid(2);
  MapManager::EnterRoguelikeLevel(4, 2, 1, LevelType::Battle);
  game.Picture();
  // The jar follows the 4 of the level, and the hero's picture follows actor 2 of the profile.
  for (auto [name, picture] : {std::pair{"jar", "World4"}, {"postcards2", "World1"}, {"hero", "Hero2001_Show"}})
    EXPECT_EQ(Loading::Instance->node->FindDeep(name)->Get<Image>()->sprite,
              FindSprite(std::string("Texture/BigIcon/") + picture));
}
