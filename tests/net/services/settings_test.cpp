/*
 * Works the settings window and what hangs on it: pausing, sound, language, the cloud copy of a
 * profile, deleting the account, the waiting sign, background work and adverts. The cloud is a
 * plain folder, so tests can read, damage or replace the copy behind the game's back. Another
 * device is played by changing RemoteData::AccountId and loading the profile under that name. Most
 * outcomes are told by notices, and since Noticed empties their list and accepts exactly one, each
 * must be looked at or cleared before the next step.
 */
#include <SDL_mixer.h>

#include <future>

#include "core/services/local_manager.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/tables/text_keys.h"
#include "engine/storage/resources.h"
#include "net/services/ads_manager.h"
#include "net/services/background_work.h"
#include "net/services/remote_data.h"
#include "tests/net/services/outside.h"
#include "ui/framework/ui_manager.h"
#include "ui/services/setting_view.h"

namespace {
struct SettingsTest : Outside {
  // The copy's name is "Account_3_" and the cloud_account from the settings. cloud has to come
  // first, as copy is built from it.
  std::string cloud = PersistentFolder() + "cloud", copy = cloud + "/UserDatas/Account_3_mara";

  void OpenAtHome() {
    game.EnterHome();
    Open(WindowKey::SettingView);
  }
  // The folder must exist before the button is pressed, or signing in is refused. Afterwards the
  // settings window is still open at home, where Press finds its buttons.
  void UseCloud() {
    std::filesystem::create_directory(cloud);
    Set("cloud_account = mara\ncloud_folder = " + cloud);
    OpenAtHome();
    Tap("saveDataBtn");
    EXPECT_TRUE(Noticed(Texts::SignedIn));
  }
  // The waiting window goes when the answer is there. The short wait after it lets a window or
  // question that follows open.
  void Press(const char* cloudButton) {
    Tap(cloudButton);
    Await([] { return !IsOpen(WindowKey::NetWaitingView); });
    game.Wait(0.3f);
  }
  void SayYes() { Tap("okTxt"); }
  // LoadData reads the profile that AccountId names, so the id must be set first. Old notices go,
  // so that the next Noticed judges what happens on this device.
  void SitDownAt(const char* device) {
    RemoteData::AccountId = device;
    LocalData::LoadData();
    notices.clear();
  }
  // Goes past the window and does not wait, so that several saves can be under way at once.
  void Save() { RemoteData::SaveLocalToRemote("Account_3_mara"); }
  uint32_t DiamondsInCopy() {
    GameOldProto::UserData held;
    // An empty text would parse as a profile with 0 diamonds. "none" does not parse, since its
    // first byte has a wire type that protobuf lacks, so a missing copy fails here.
    EXPECT_TRUE(held.ParseFromString(ReadFile(copy).value_or("none")));
    return held.diamond();
  }
};
}  // namespace

TEST_F(SettingsTest, TheBattleWaitsForTheLastWindowThatHoldsIt) {
  // Both windows hold the battle. Closing one must not release it while the other is still open.
  for (const char* window : {WindowKey::ItemBagView, WindowKey::SettingView}) Windows::Open(window);
  Windows::Close(WindowKey::SettingView);
  int frame = GameLogic::gameLogicFrame;
  game.Wait(0.5f);
  EXPECT_EQ(GameLogic::gameLogicFrame, frame) << "behind the bag";
  Windows::Close(WindowKey::ItemBagView);
  game.Wait(0.5f);
  EXPECT_GT(GameLogic::gameLogicFrame, frame);
}

TEST_F(SettingsTest, WhatClosesThemInTheBackgroundBringsTheSoundBack) {
  game.EnterHome();  // where music plays
  // The music may come back in two ways: the game returns with the window still open, or the
  // window closes while the game is in the background.
  for (bool comesBackFirst : {true, false}) {
    Open(WindowKey::SettingView);
    SceneTree::TellBackground(true);
    EXPECT_TRUE(Mix_PausedMusic());
    if (comesBackFirst) SceneTree::TellBackground(false);
    else Windows::Close(WindowKey::SettingView);
    EXPECT_FALSE(Mix_PausedMusic());
  }
}

TEST_F(SettingsTest, SwitchesAndLanguageChangeAtOnceAndStay) {
  Open(WindowKey::SettingView);
  EXPECT_TRUE(GameLogic::isPause);
  EXPECT_FALSE(ShownNode("languageBtn")) << "only at home";
  Tap("musicToggle");
  Tap("joystickToggle");
  // Two taps leave the sound as it was, switched on, while music and joystick are each changed
  // once.
  for (int i = 0; i < 2; i++) Tap("soundToggle");
  Tap("close");
  EXPECT_FALSE(GameLogic::isPause);
  EXPECT_TRUE(!LocalManager::isBackgroundMusic() && LocalManager::isSoundEffect() && LocalManager::isAutoJoystic());
  // Looks into the file itself, as the getters above could answer from memory.
  EXPECT_NE(FileUtils::LoadData("preferences")->find("isAutoJoystic"), std::string::npos);

  OpenAtHome();
  EXPECT_FALSE(ShownNode("emailBtn") || ShownNode("websiteBtn")) << "there is nothing for them to open";
  Tap("languageBtn");
  TapAt(game, ShownNode("languageBtns", int(Language::German))->WorldPlace().Apply({0, 0}));
  EXPECT_FALSE(IsOpen(WindowKey::LanguageView));
  EXPECT_EQ(Label("musicTxt"), "Musik");
  EXPECT_EQ(Preferences::GetInt("language"), int(Language::German));
  // The fixture clears the stored preference but not the language in use, and later tests may
  // compare English labels.
  LanguageManager::SetLanguage(Language::English);
}

TEST_F(SettingsTest, ARunCanBeGivenUp) {
  Open(WindowKey::SettingView);
  Tap("backBtn");
  // The button merely asks. The run ends with the yes.
  EXPECT_FALSE(GameData::isGameOver);
  SayYes();
  EXPECT_TRUE(GameData::isGameOver && IsOpen(WindowKey::LevelResultDetailView));
}

TEST_F(SettingsTest, AProfileGoesToTheCloudAndReplacesAnother) {
  // With this folder signing in is refused. The same account is accepted once UseCloud names a
  // folder that exists.
  Set("cloud_account = mara\ncloud_folder = ~/Cloud");
  OpenAtHome();
  Tap("saveDataBtn");
  EXPECT_TRUE(Noticed(Texts::NoCloud));
  UseCloud();
  EXPECT_FALSE(std::filesystem::exists(copy)) << "the first press only signs in";
  Press("getDataBtn");
  EXPECT_EQ(Label("desc"), LanguageManager::GetText(Texts::NoSavedCopy));
  Tap("close");
  notices.clear();

  LocalData::SetDiamond(777);
  // An item and a slot that the tables do not know. They travel with the copy, and loading has to
  // drop the item and bring the slots back to the number in ChestSlotCFG.
  LocalData::userData->add_unlockitems(49999);
  LocalData::userData->add_packagelist()->set_slot(99);
  Press("saveDataBtn");
  EXPECT_TRUE(Noticed(Texts::Saved));

  RemoteData::AccountId = "Account_1_second";
  LocalData::LoadData();
  EXPECT_EQ(LocalData::Diamond(), 100u);
  Press("getDataBtn");
  Tap("useBtn");
  SayYes();
  game.Wait(2);
  // Reading from storage again shows that the replaced profile was written and does not just live
  // in memory.
  LocalData::LoadData();
  EXPECT_EQ(LocalData::Diamond(), 777u);
  EXPECT_FALSE(Contains(LocalData::userData->unlockitems(), 49999));
  EXPECT_EQ(size_t(LocalData::userData->packagelist_size()), ChestSlotCFG::items.size());
}

// A device may replace the copy unasked if it wrote or loaded the one that stands there. Otherwise
// a question names the diamonds on both sides, here 5001 and 100, and a no leaves the copy alone.
TEST_F(SettingsTest, AnotherDevicesCopyIsOnlyReplacedByWhoHasSeenIt) {
  constexpr const char *rich = "Account_1_test", *poor = "Account_1_second";
  UseCloud();
  LocalData::SetDiamond(5000);
  Press("saveDataBtn");
  SitDownAt(rich);
  LocalData::SetDiamond(5001);
  Press("saveDataBtn");
  EXPECT_TRUE(Noticed(Texts::Saved)) << "it is his own, after a restart too";

  SitDownAt(poor);
  Press("saveDataBtn");
  std::string question = Label("desc");
  EXPECT_TRUE(question.find("5001") != question.npos && question.find("100") != question.npos) << question;
  Tap("cancelBtn");
  EXPECT_EQ(DiamondsInCopy(), 5001u);

  Press("saveDataBtn");
  GameOldProto::UserData later;
  later.ParseFromString(ReadFile(copy).value());
  later.set_diamond(6000);
  // The new save time, along with the diamonds, makes this a different copy from the one that the
  // open question is about.
  later.set_datasavetime(later.datasavetime() + 1);
  FileUtils::SaveWhole(later.SerializeAsString(), copy);  // while he thinks
  SayYes();
  // The yes was meant for 5001 diamonds, so it must not replace 6000. It brings a new question,
  // and the second yes does the saving.
  ASSERT_TRUE(Await([] { return Label("desc").find("6000") != std::string::npos; }));
  SayYes();
  ASSERT_TRUE(Await([&] { return !notices.empty(); }));
  EXPECT_TRUE(Noticed(Texts::Saved));
  EXPECT_EQ(DiamondsInCopy(), 100u);

  SitDownAt(rich);
  // The copy now comes from the other device, so the first one is asked too, although it once
  // saved here itself. Loading that copy makes it his own again.
  Press("saveDataBtn");
  EXPECT_TRUE(IsOpen(WindowKey::MakeSureView) && notices.empty());
  Tap("cancelBtn");
  Press("getDataBtn");
  Tap("useBtn");
  SayYes();
  game.Wait(2);
  Open(WindowKey::SettingView);
  Press("saveDataBtn");
  EXPECT_TRUE(Noticed(Texts::Saved)) << "it is the one that he has loaded";
}

TEST_F(SettingsTest, OfSavesInARowTheLastOneStandsInTheCloudAndHisOwnAreNeverAskedAbout) {
  UseCloud();
  notices.clear();
  constexpr uint32_t saves = 20;
  // None of the twenty saves waits for the one before. Each must be answered, and in order, so
  // that the copy ends with 20 diamonds and not an earlier number.
  for (uint32_t i = 1; i <= saves; i++) {
    LocalData::SetDiamond(i);
    Save();
  }
  Await([&] { return notices.size() == saves; });
  EXPECT_EQ(notices, std::vector(saves, LanguageManager::GetText(Texts::Saved)));
  EXPECT_EQ(DiamondsInCopy(), saves);

  LocalData::SetDiamond(500);
  Save();
  // The copy is still written, but the profile never hears of it. After the restart the game must
  // nevertheless know the copy as its own and not ask.
  BackgroundWork::Instance()->node->Destroy();  // the game ends before the answer
  Windows::Close(WindowKey::NetWaitingView);
  SitDownAt("Account_1_test");
  EXPECT_EQ(DiamondsInCopy(), 500u);
  Press("saveDataBtn");
  EXPECT_TRUE(Noticed(Texts::Saved));

  // A day of a megabyte makes the profile too big to load. The save must be refused before it
  // touches the good copy with 500 diamonds.
  Profile().set_rankrewardday(std::string(1 << 20, '9'));
  Press("saveDataBtn");
  EXPECT_TRUE(Noticed(Texts::CouldNotSave)) << "nobody could load it";
  EXPECT_EQ(DiamondsInCopy(), 500u);
}

TEST_F(SettingsTest, AnAnswerThatComesWhenNobodyWaitsOpensNoWindow) {
  UseCloud();
  Press("saveDataBtn");
  SitDownAt("Account_1_second");
  bool isOffered = false;
  // The load and the save are both under way when the waiting window closes. The load then offers
  // nothing. The save, which would have to ask about the first device's copy, ends as failed
  // instead.
  RemoteData::LoadDataFromRemote("Account_3_mara", [&](auto) { isOffered = true; });
  Save();
  Windows::Close(WindowKey::NetWaitingView);
  Await([&] { return !notices.empty(); });
  EXPECT_TRUE(Noticed(Texts::CouldNotSave));
  EXPECT_FALSE(isOffered || IsOpen(WindowKey::MakeSureView));
}

TEST_F(SettingsTest, ACopyOfANewerGameIsNeitherLoadedNorReplaced) {
  UseCloud();
  notices.clear();
  GameOldProto::UserData newer = *LocalData::userData;
  newer.set_copyversion("99.0");  // he tried it on this device, and went back
  newer.set_datasavetime(1);
  // Equal times make the copy look like the one this device knows, so nothing but its version
  // stands in the way of loading or replacing it.
  LocalData::userData->set_copytime(1);
  std::string bytes = newer.SerializeAsString();
  // Nothing has been saved yet, so the folder inside the cloud has to be made by hand.
  std::filesystem::create_directory(cloud + "/UserDatas");
  FileUtils::SaveWhole(bytes, copy);
  for (const char* button : {"getDataBtn", "saveDataBtn"}) {
    Press(button);
    EXPECT_TRUE(Noticed(Texts::CopyIsFromNewerGame));
    EXPECT_FALSE(IsOpen(WindowKey::RemoteDataView) || IsOpen(WindowKey::MakeSureView));
  }
  EXPECT_TRUE(ReadFile(copy) == bytes);
}

TEST_F(SettingsTest, ACopyThatCannotBeReadIsNeitherOfferedNorCalledMissing) {
  UseCloud();
  Press("saveDataBtn");
  notices.clear();
  std::string whole = ReadFile(copy).value();
  // Nothing at all, a profile cut in half, and a whole one with a megabyte behind it. The tail is
  // made of well-formed protobuf fields, so it takes more than a parser's complaint to refuse it.
  for (std::string damaged : {std::string(), whole.substr(0, whole.size() / 2), whole + std::string(1 << 20, '\x08')}) {
    FileUtils::SaveWhole(damaged, copy);
    Press("getDataBtn");
    EXPECT_TRUE(Noticed(Texts::CouldNotLoad));
    EXPECT_FALSE(IsOpen(WindowKey::RemoteDataView));
    // Saving over an unreadable copy is possible, but it asks first and says that the copy could
    // not be loaded. After the no, the damaged bytes are still there.
    Press("saveDataBtn");
    EXPECT_NE(Label("desc").find(LanguageManager::GetText(Texts::CouldNotLoad)), std::string::npos);
    Tap("cancelBtn");
    EXPECT_TRUE(ReadFile(copy) == damaged);
  }
  std::filesystem::remove_all(cloud);  // as when its disk is gone
  // A missing folder must not be reported as "no saved copy", since the copy may come back with
  // its disk.
  Press("getDataBtn");
  EXPECT_TRUE(Noticed(Texts::CouldNotLoad) && !IsOpen(WindowKey::RemoteDataView));
  Press("saveDataBtn");
  EXPECT_TRUE(Noticed(Texts::CouldNotSave));
}

TEST_F(SettingsTest, DeletingTheAccountRemovesOnlyTheGamesOwnFiles) {
  UseCloud();
  Press("saveDataBtn");
  // A file of someone else in the game's own folder, and below it the copy of another account in
  // the same cloud. Both must outlive the deletion.
  FileUtils::SaveData("dear diary", "diary.txt");
  FileUtils::SaveWhole("his", cloud + "/UserDatas/Account_3_brother");
  SceneTree::Find<SettingView>()->DeleteAccount();
  game.Wait(0.3f);
  SayYes();
  // The files go some time after the yes, so this is awaited before the copy and the preferences
  // are looked at.
  EXPECT_TRUE(Await([] { return !FileUtils::LoadData("Account_1_test_u"); }));
  EXPECT_FALSE(std::filesystem::exists(copy) || Preferences::HasKey("AccountType"));
  EXPECT_TRUE(FileUtils::LoadData("diary.txt") && ReadFile(cloud + "/UserDatas/Account_3_brother"));
}

TEST_F(SettingsTest, TheWaitingSignGoesByItselfWhoeverShowedItAndSaysSo) {
  UIManager::Instance()->OpenView(WindowKey::NetWaitingView);
  game.Wait(1);
  Windows::Open(WindowKey::NetWaitingView);
  for (int i = 0; i < 2; i++) {
    // The second sign opens a second after the first. After 7.1 more seconds the first is 8.1
    // seconds old and gone, the second 7.1 and still there. One more second ends that one too.
    // Each gives a single notice.
    game.Wait(i == 0 ? 7.1f : 1);
    EXPECT_TRUE(Noticed(Texts::NoAnswer));
  }
  EXPECT_FALSE(UIManager::Instance()->HasView(WindowKey::NetWaitingView) || Windows::IsAnyOpen());
}

TEST_F(SettingsTest, WhoeverQuitsDoesNotWaitForAFolderThatHangs) {
  std::promise<void> networkIsBack;
  // The work blocks until the promise is kept, like a read from a dead network folder. share()
  // makes the captured future copyable, and with it the lambda.
  BackgroundWork::Start([back = networkIsBack.get_future().share()](auto) {
    back.wait();
    return nullptr;
  });
  auto start = std::chrono::steady_clock::now();
  // Destroying the node is what quitting does to the work. It has to return within three seconds
  // although the work is still blocked.
  BackgroundWork::Instance()->node->Destroy();
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(3));
  networkIsBack.set_value();
}

TEST_F(SettingsTest, APostcardPaysOnlyWhoWatchesItToTheEnd) {
  Set("advert_label_1 = one\nanalytics_file = " + PersistentFolder() + "events");
  int paid = 0;
  auto show = [&] { AdsManager::Instance()->Show([&] { paid++; }, "Revive"); };
  // An advert needs about two seconds before it can be shown, and the next one starts from nothing
  // after each showing.
  game.Wait(2.1f);
  show();
  int frame = GameLogic::gameLogicFrame;
  game.Wait(4);
  EXPECT_EQ(GameLogic::gameLogicFrame, frame) << "the game waits";
  // Closed after four seconds, before its end, it pays nothing. The one shown below for eight
  // seconds does.
  Tap("close");
  show();
  EXPECT_TRUE(Noticed(Texts::NoAdvertReady)) << "the next one isn't there yet";
  game.Wait(2.1f);
  EXPECT_EQ(paid, 0);
  show();
  game.Wait(8);
  EXPECT_EQ(paid, 1);
  EXPECT_EQ(LocalData::userData->adscount(), 1u);

  for (int i = 0; i < 2; i++) AdsManager::Instance()->LogRevenue(3000);
  // The advert closed early leaves no line. The show without one ready and the paid one leave one
  // each, and the two revenues of 3000 leave a single line between them.
  EXPECT_EQ(FileUtils::LoadData("events"), R"({"event":"NO_Rewards"}
{"event":"AD_Reward_one","type":"Revive"}
{"event":"ad_revenue_0005"}
)");
}
