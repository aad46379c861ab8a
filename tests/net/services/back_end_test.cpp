/*
 * Plays the real game against a back end running beside it, to show what reaches the player's
 * profile and windows when that service answers well, badly or not at all. Each test first names
 * the service in the settings, through UseBackEnd or Set, then fills the back end with scores,
 * codes or fixed answers. It acts through a window or a manager and lets pictures pass until the
 * answer has had its effect. A fixed answer holds until the next one for that path, and status 0
 * brings the back end's own answers back.
 */
#include "data/player/nick_name.h"
#include "data/player/version.h"
#include "data/tables/text_keys.h"
#include "engine/ui/input_field.h"
#include "net/services/http.h"
#include "net/services/network_time.h"
#include "net/services/platform_services_manager.h"
#include "tests/expect_error.h"
#include "tests/net/services/outside.h"
#include "ui/framework/ui_manager.h"

namespace {
struct BackEndTest : Outside {
  // Returns once the waiting window is gone, so a caller can look at notices and rewards right
  // away.
  void Redeem(const std::string& code) {
    Open(WindowKey::CDKeyView);
    ShownNode("inputField")->Get<InputField>()->SetText(code);
    Tap("confirmBtn");
    EXPECT_TRUE(Await([] { return !UIManager::Instance()->HasView(WindowKey::NetWaitingView); }));
  }
  // Until everything asked so far is answered.
  void Settle() {
    // The condition fails thirty times and holds at the next call, so thirty pictures of 16 ms
    // pass, about half a second. The count lives in the lambda and starts anew with each Settle.
    Await([left = 30]() mutable { return --left < 0; });
  }
};
}  // namespace

TEST_F(BackEndTest, ARunAppearsOnTheBoardAmongLiarsAndAClosedDayPaysOnce) {
  UseBackEnd();
  backEnd.AddScore("a", 50'399'987, R"({"NickName":"<b>Ann</b>{0}","DressId":2001})");
  backEnd.AddScore("b", 1e300, R"({"NickName":"Thirteen long","DressId":77})");
  backEnd.AddScore("c", -5, "no record");
  // The long diary swells this record beyond 2000 characters. Like the one of "c", which is no
  // JSON, it is passed over, and the row shows the player's id instead of "Dan".
  backEnd.AddScore("d", -6, R"({"NickName":"Dan","Diary":")" + std::string(2000, '.') + "\"}");
  RankManager::SaveLevelRecord(20'399'899);
  // The fixture has emptied myRankData, so a value here can only come from this test's answer.
  ASSERT_TRUE(Await([] { return RankManager::myRankData.has_value(); }));
  // 1e300 and 50,399,987 stand above his 20,399,899 and the two negative scores below it, which
  // makes him third.
  EXPECT_EQ(RankManager::myRankData->SortId, 3);

  Open(WindowKey::RankView);
  ASSERT_TRUE(Await([] { return !ShownNode("connecting"); }));
  std::multiset<std::string> names;
  for (int i = 0; ShownNode("userName", i); i++) names.insert(Label("userName", i));
  // "Pip" is there twice, once in the list and once in the player's own row.
  EXPECT_EQ(names, (std::multiset<std::string>{"******", CleanNickName("<b>Ann</b>{0}"), "Pip", "Pip", "c", "d"}));
  EXPECT_TRUE(ShownNode("myRankItem")->FindDeep("rank3Obj")->IsActive());
  EXPECT_EQ(ShownNode("myRankItem")->FindDeep("levelTxt")->Get<Text>()->text, "2-3");

  Settle();
  backEnd.CloseDay("2026-12-25");
  uint32_t before = LocalData::Diamond();
  // A failed request must neither pay nor use up the day, or the later ones could not pay.
  backEnd.Answer("/", 500);
  RankManager::GetRankReward();
  Settle();
  EXPECT_EQ(LocalData::Diamond(), before);
  backEnd.Answer("/", 0);
  RankManager::GetRankReward();
  Settle();
  EXPECT_EQ(LocalData::Diamond(), before) << "not in the middle of a level";
  game.EnterHome();
  // Two requests go out before either is answered, and they may pay once between them.
  for (int i = 0; i < 2; i++) RankManager::GetRankReward();
  ASSERT_TRUE(Await([] { return IsOpen(WindowKey::TipShowView); }));
  Settle();
  // Reading the profile anew shows that the payment was stored along with its day. Otherwise the
  // next request would pay again.
  LocalData::LoadData();
  RankManager::GetRankReward();
  Settle();
  EXPECT_EQ(LocalData::Diamond(), before + 40);

  backEnd.CloseDay(std::string(1 << 20, '9'));
  RankManager::GetRankReward();
  Settle();
  EXPECT_EQ(Profile().rankrewardday(), "2026-12-25") << "the profile has no room for such a day";
}

TEST_F(BackEndTest, APlayerSeesHisNeighboursOnTheBoard) {
  UseBackEnd();
  // The scores fall from -1 to -12, so p1 leads and each number is also the rank.
  for (int i = 1; i <= 12; i++) backEnd.AddScore("p" + std::to_string(i), -i, "");
  std::string answer;
  // The text has at least the colon in it, so it is never empty after an answer. That is what the
  // wait in around relies on. Without entries it ends after the error.
  auto read = [&](const std::vector<LeaderboardEntry>* entries, int32_t rank, const std::string& error) {
    answer = std::to_string(rank) + ":" + error;
    if (!entries) return;
    for (const LeaderboardEntry& entry : *entries) answer += " " + entry.player_id;
  };
  auto around = [&](const std::string& player) {
    answer.clear();
    GameServicesClient::Instance()->GetPlayerWithNeighbors("Day_Leaderboard", player, 2, read);
    Await([&] { return !answer.empty(); });
    return answer;
  };
  // Two neighbours on each side make five rows. Nobody stands above p1, so the window moves down
  // to p1 to p5 instead of shrinking, while p10 has its two on either side.
  EXPECT_EQ(around("p1"), "1: p1 p2 p3 p4 p5");
  EXPECT_EQ(around("p10"), "10: p8 p9 p10 p11 p12");
  EXPECT_EQ(around("nobody"), "0:not found");
}

TEST_F(BackEndTest, AnUnreachableBoardSaysSoOrShowsTheOldList) {
  UseBackEnd();
  backEnd.AddScore("a", 50'399'987, "");
  // The order of the three calls matters: a failure before any list was loaded shows the error
  // text, a good answer then brings the list, and the next failure must leave that list standing.
  auto expectLook = [this](int status, const std::string& wanted) {
    backEnd.Answer("/", status);
    Open(WindowKey::RankView);
    auto shown = [] { return ShownNode("emptyTxt") ? Label("emptyTxt") : Label("userName"); };
    Await([&] { return shown() == wanted; });
    // The old list may be on the screen before the failure has arrived. Looking again after this
    // pause catches a late answer that replaces it.
    Settle();
    EXPECT_EQ(shown(), wanted);
    Windows::CloseAll();
    game.Wait(10);
  };
  expectLook(500, LanguageManager::GetText(Texts::CouldNotLoad));
  expectLook(0, "a");
  expectLook(500, "a");
}

TEST_F(BackEndTest, AGiftCodePaysWhatMakesSense) {
  Redeem("gift");
  EXPECT_TRUE(Noticed(Texts::NoGiftCodes)) << "nothing is set up";
  EXPECT_TRUE(backEnd.Requests().empty());

  UseBackEnd();
  uint32_t before = LocalData::Diamond();
  backEnd.AddCode("GIFT", "1_500");
  // Blanks around the code and small letters still match "GIFT".
  Redeem("  gift ");
  EXPECT_FALSE(IsOpen(WindowKey::ItemRewardView)) << "he fights already when the answer comes";
  LocalData::LoadData();  // and closes the game on the way
  game.EnterHome();
  EXPECT_TRUE(IsOpen(WindowKey::ItemRewardView));
  Windows::CloseAll();
  Redeem("gift");
  EXPECT_TRUE(Noticed(Texts::CodeNotAccepted)) << "used up";
  // A reward is a kind and a value: "1_500" pays 500 diamonds and "2_3" adds an actor. These have
  // an unknown value, a negative one, none at all or one that is no number.
  for (const char* nonsense : {"2_77", "2_1001", "1_-5", "1", "1_x", ""}) {
    backEnd.AddCode("X", nonsense);
    Redeem("x");
    EXPECT_TRUE(Noticed(Texts::CodeNotAccepted)) << nonsense;
  }
  EXPECT_EQ(ShownNode("inputField")->Get<InputField>()->GetText(), "x") << "it can be sent again";
  backEnd.AddCode("X", "2_3");
  Redeem("x");
  EXPECT_FALSE(IsOpen(WindowKey::CDKeyView));
  // Both rewards must be found in the stored profile: 500 diamonds from the first code, paid once,
  // and a second actor from the other.
  LocalData::LoadData();
  EXPECT_EQ(LocalData::Diamond(), before + 500);
  EXPECT_EQ(LocalData::userData->actors_size(), 2);
}

TEST_F(BackEndTest, EveryRequestIsAnsweredOnceWhateverComesBack) {
  UseBackEnd();
  auto ask = [&] {
    // The callback shares ownership of the list, so an answer that came after ask has returned
    // would still have a place to go.
    auto errors = std::make_shared<std::vector<std::string>>();
    GameServicesClient::Instance()->GetPlayerRank(
        "Day_Leaderboard", "a/b c+", [=](auto* result, auto& error) { errors->push_back(result ? "record" : error); });
    Await([&] { return !errors->empty(); });
    // Time for a second answer to show up. Two of them would give "answers: 2".
    game.Wait(0.1f);
    return errors->size() == 1 ? errors->front() : "answers: " + std::to_string(errors->size());
  };
  EXPECT_EQ(ask(), "not found");
  // The slash, blank and plus of the id are escaped. A bare slash would split it into two parts of
  // the path.
  EXPECT_TRUE(backEnd.Requests().back().ends_with("/rank/a%2Fb%20c%2B"));
  // 300,001 empty entries take about 900,000 bytes. That is long but still accepted, unlike the 9
  // MiB of blanks below.
  std::string longList = R"({"entries":[{})";
  for (int i = 0; i < 300'000; i++) longList += ",{}";
  longList += "]}";
  // An error's body is its message, if it has one. The 100,000 brackets would exhaust the stack of
  // a parser that recurses without limit. Fields of the wrong type do not spoil a record.
  const std::tuple<int, std::string, const char*> cases[] = {{503, "come back later", "come back later"},
                                                             {500, "", "Unknown error"},
                                                             {200, "<html>", "Unreadable answer"},
                                                             {200, std::string(100'000, '['), "Unreadable answer"},
                                                             {200, std::string(9 << 20, ' '), "Unknown error"},
                                                             {200, longList, "record"},
                                                             {200, R"({"rank":"x","score":[]})", "record"}};
  for (auto& [status, body, error] : cases) {
    backEnd.Answer("/", status, body);
    EXPECT_EQ(ask(), error) << body.substr(0, 20);
  }

  // This answer is held back far longer than the 0.2 that the request allows, so it must end by
  // its own limit, with ok false.
  backEnd.Answer("/", 200, "{}", 30);
  std::optional<bool> slowOne;
  Http::Get(
      backEnd.Address(), [&](const HttpAnswer& answer) { slowOne = answer.ok; }, 0.2f);
  Await([&] { return slowOne.has_value(); });
  EXPECT_EQ(slowOne, false);

  backEnd.Answer("/", 0);
  size_t asked = backEnd.Requests().size();
  // A second back end puts its certificate into the same file, which the settings name as the one
  // to trust. The first one no longer matches it.
  BackEnd stranger(PersistentFolder() + "certificate.pem");
  EXPECT_EQ(ask(), "Unknown error") << "its certificate is no longer the trusted one";
  // Cutting off the five letters of "https" and putting "http" in front gives the same address
  // without encryption, which the client must refuse before it sends anything.
  Set("backend_app_id = game\nbackend_address = http" + backEnd.Address().substr(5));
  EXPECT_FALSE(GameServicesClient::Instance()->IsSetUp());
  EXPECT_EQ(backEnd.Requests().size(), asked);
}

TEST_F(BackEndTest, TheTimeComesFromTheServiceThatAnswers) {
  EXPECT_TRUE(NetworkTime::isGetServerTime) << "without a service the device's clock answers";
  Set("time_address_1 = " + backEnd.Address() + "/one\ntime_address_2 = " + backEnd.Address() + "/two");
  // The answer is well-formed but holds no time, so the second address has to be asked.
  backEnd.Answer("/one", 200, R"({"datetime":""})");
  backEnd.Answer("/two", 200, R"({"utc_datetime":"2031-03-01T01:30:00.5+01:30"})");
  // The instance made without a service goes, and the next call to Instance builds one under the
  // new settings.
  NetworkTime::Instance()->node->Destroy();
  NetworkTime::Instance();
  EXPECT_FALSE(NetworkTime::isGetServerTime);
  ASSERT_TRUE(Await([] { return NetworkTime::isGetServerTime; }));
  EXPECT_EQ(backEnd.Requests(), (std::vector<std::string>{"GET /one", "GET /two"}));
  game.Wait(2);
  DateTime said = std::chrono::sys_days(std::chrono::year(2031) / 3 / 1);
  // 01:30:00.5 at an offset of +01:30 is half a second past midnight UTC. The two seconds waited
  // since make 2.5.
  EXPECT_NEAR(std::chrono::duration<double>(NetworkTime::Now() - said).count(), 2.5, 0.1);

  EXPECT_EQ(ParseDateTime("2031-03-01T00:00:00"), said);
  // 19:30 on the last day of February plus the 4:30 it lags behind UTC is midnight on 1 March. The
  // offset may lack its colon.
  EXPECT_EQ(ParseDateTime("2031-02-28T19:30:00-0430"), said);
  for (const char* nonsense : {"", "2031-02-30T00:00:00Z", "2031-03-01", "2031-03-01T00:00:00 soon"})
    EXPECT_FALSE(ParseDateTime(nonsense)) << nonsense;
}

TEST_F(BackEndTest, TheRemoteConfigurationIsReadUpToItsFirstFault) {
  using Services = PlatformServicesManager;
  Set("remote_config_address = " + backEnd.Address() + "/config");
  ExpectError("ForceUpdateVersion");
  // ForceUpdateVersion is missing. IsRussia is read before it and is kept, while LastVersion comes
  // after it and stays at "0.0.0".
  backEnd.Answer("/config", 200, R"({"IsRussia":true,"LastVersion":"9.0"})");
  Services::Init();
  ASSERT_TRUE(Await([] { return Preferences::GetInt("IsRussia") == 1; }));
  EXPECT_EQ(Services::LastVersion, "0.0.0");

  // One more part makes a version just above the running one, whatever that is: 1.2 would give
  // 1.2.1.
  const std::string above = std::string(applicationVersion) + ".1";
  backEnd.Answer("/config", 200, R"({"ForceUpdateVersion":")" + above + R"(","LastVersion":"1.0.10"})");
  Services::Init();
  Await([] { return Services::ForceUpdate; });
  // These are static and outlast the test, so each is put back as it is read.
  EXPECT_TRUE(std::exchange(Services::ForceUpdate, false));
  EXPECT_EQ(std::exchange(Services::LastVersion, "0.0.0"), "1.0.10");
}
