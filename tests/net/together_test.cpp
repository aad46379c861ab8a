// Separate games play together, by their windows' buttons.
#include <gtest/gtest.h>

#include <csignal>
#include <list>

#include "core/simulation/constants.h"
#include "tests/folder.h"
#include "tests/net/phones.h"
#include "tests/servers/game_server.h"

namespace {
// Nearby phones are built with an empty address and tap lanBtn. Online ones get Air::ownAddress,
// share a GameServer and tap netBtn.
enum class Road { Nearby, Online };
constexpr Weather badWeather{.lossPercent = 10, .jitterMs = 100, .breakMs = 500};
constexpr double longPatience = 15;  // for a button that does more when it is tapped twice

// A group of phones on one simulated network, with the steps that take them from home through a
// room into a battle and back. The first phone in the list is the host, so whoever reorders or
// shortens the list also decides who hosts. Gather must come before Start; Open and Fill are the
// halves of Gather, for tests that do something in between.
class Party {
 public:
  Party(Road road, int size, Weather weather = {}) : road(road), air(weather) {
    // The server stands before the phones are built, because the constructor ends by waiting until
    // they are online.
    if (road == Road::Online) server.emplace(1000, testSeed);
    for (int number = 1; number <= size; number++)
      phones.emplace_back(air, number, road == Road::Online ? Air::ownAddress : "");
    if (road == Road::Online) AllAwait("online");
  }
  // Looks a phone up by its number and not by its place, so party[2] is the same phone after
  // ChangeHost. The number must still be in the list, since the result of the search is
  // dereferenced unchecked.
  RemotePhone& operator[](int number) { return *std::ranges::find(phones, number, &RemotePhone::number); }
  RemotePhone& Host() { return phones.front(); }
  // Destroys the RemotePhone, so references to it end here. If it was the first one, the next in
  // the list becomes the host.
  void Lose(int number) {
    phones.remove_if([&](RemotePhone& phone) { return phone.number == number; });
  }

  void Choose(RemotePhone& phone, uint32_t mode) {
    phone.Await("home");
    phone.Ask("close");
    phone.Ask("open MultNetView");
    phone.Tap(road == Road::Nearby ? "lanBtn" : "netBtn", "sees MultRoomView");
    // Modes count from one and their buttons from zero: mode 3 taps multModeItems2.
    phone.Tap("multModeItems" + std::to_string(mode - 1), "chose " + std::to_string(mode));
  }

  void Create() { Host().Tap("createBtn", "sees MultRoomWaitingView", longPatience); }

  // Expects the phone at the list of rooms, where Choose leaves it. Nearby, a room has to be found
  // before the button can lead into it.
  void Join(RemotePhone& phone) {
    if (road == Road::Nearby) phone.Await("found");
    phone.Tap("quickJoinBtn", "sees MultRoomWaitingView");
  }

  void Open(uint32_t mode) {
    Choose(Host(), mode);
    Create();
  }

  // Brings the guests in one after the other and then waits until each phone, the host included,
  // counts as many members as the list has: "4" for four phones. The host's room must be open
  // already.
  void Fill(uint32_t mode) {
    for (RemotePhone& phone : phones) {
      if (&phone == &Host()) continue;
      Choose(phone, mode);
      Join(phone);
    }
    AllAwait("members", std::to_string(phones.size()));
  }

  void Gather(uint32_t mode) {
    Open(mode);
    Fill(mode);
  }

  // Moves the first list node to the end, so 1, 2, 3, 4 becomes 2, 3, 4, 1. No phone is copied or
  // moved in memory, and references to phones stay valid.
  void ChangeHost() { phones.splice(phones.end(), phones, phones.begin()); }

  void Start() {
    Host().Tap("startBtn", "misses startBtn");
    Play(60);
  }

  // The goal is counted from the host's present frame and is the same for the whole party: with
  // the host at 200, Play(30) waits until the phones have reached 230. Phones that cannot get
  // there have to be taken out with Lose first.
  void Play(int frames) {
    std::string goal = "reached " + std::to_string(Host().Count("frame") + frames);
    AllAwait(goal);
  }

  // Again and again, until his phone gives that answer.
  void Inflict(Fate fate, RemotePhone& phone, const std::string& question, const std::string& answer) {
    // A hundred tries of 0.4 s make about 40 s before the last Await.
    for (int tries = 0; tries < 100; tries++) {
      // The order goes to the host even when a guest is meant, while the answer is read from the
      // victim's own phone. So it shows that the event has arrived there.
      Host().Befall(fate, phone);
      if (Eventually([&] { return phone.Ask(question) == answer; }, 0.4)) return;
    }
    phone.Await(question, answer);
  }

  void Fell(RemotePhone& phone) { Inflict(Fate::Fall, phone, "dead", "1"); }

  // In every frame that all of them have run.
  size_t ExpectSameBattle() {
    // Hashes are separated by spaces, so the spaces before the first difference count the frames
    // that agree. For "7 8 9" against "7 8 5" that is 2, and the phones part in frame 3.
    std::string first = Host().Ask("hashes");
    size_t fewest = SIZE_MAX;
    for (RemotePhone& phone : phones) {
      std::string own = phone.Ask("hashes");
      auto [here, there] = std::ranges::mismatch(own, first);
      size_t agreed = size_t(std::count(own.begin(), here, ' '));
      // One list may simply be shorter, as a phone may lag behind the host; only a difference
      // inside the common part is an error.
      EXPECT_TRUE(here == own.end() || there == first.end())
          << "phone " << phone.number << " parts in frame " << agreed + 1;
      fewest = std::min(fewest, agreed);
    }
    // Keeps the comparison from passing on next to nothing. Start alone brings 60 frames.
    EXPECT_GT(fewest, 50u);
    return fewest;
  }

  void AllFallAndGoHome() {
    for (RemotePhone& phone : phones) Fell(phone);
    AllGoHome(false);
  }

  // Compares the battles while the phones still show their results, and only then sends them home.
  void AllGoHome(bool haveWon) {
    AllAwait("sees LevelResultDetailView");
    AllAwait("won", haveWon ? "1" : "0");
    ExpectSameBattle();
    for (RemotePhone& phone : phones) phone.Tap("closeBtn", "home");
  }

  void AllAsk(const std::string& order) {
    for (RemotePhone& phone : phones) phone.Ask(order);
  }

  // Asks the phones in turn, so the answer need not hold on all of them at the same moment.
  void AllAwait(const std::string& question, const std::string& answer = "1") {
    for (RemotePhone& phone : phones) phone.Await(question, answer);
  }

  // Ends the phones' games, so it belongs at the end of a test. Phone 3 must have saved "Wick3"
  // and exit with 0.
  void ExpectAllQuitWell() {
    for (RemotePhone& phone : phones) {
      EXPECT_EQ(phone.Ask("saved"), "Wick" + std::to_string(phone.number));
      EXPECT_EQ(phone.Quit(), 0) << "phone " << phone.number;
    }
  }

  Road road;
  // Members are destroyed in reverse order: first the phones, then the server, then the air they
  // were built with.
  Air air;
  // Calling emplace again destroys the running server before the new one is built, which serves as
  // a restart.
  std::optional<GameServer> server;
  // A list, because tests keep references to phones while others are removed or moved to another
  // place.
  std::list<RemotePhone> phones;
};

// Needs phones 2 and 3 as guests in the room. Out of three, the host must be left with "has 2";
// phone 2 gets its own notice, and phone 3 one that carries the number 2.
void KickAndComeBack(Party& party) {
  party.Host().Tap("kickBtn", "has " + std::to_string(party.phones.size() - 1), longPatience);
  party[2].Await("toasted 210261");
  party[3].Await("toasted 210260 2");
  // Joins without Choose, so whoever is kicked must land where the rooms are listed.
  party.Join(party[2]);
  party.AllAwait("members", std::to_string(party.phones.size()));
}

// Phone 2 falls on the first level and must stand alive on the second. The pilots are off around
// the gate, so that the guests' consent comes from their readyBtn.
void PlayTwoLevels(Party& party) {
  party.Gather(RoomMode::Story);
  KickAndComeBack(party);
  party.Start();
  party.Fell(party[2]);
  party[2].Await("ghost");
  party.Play(30);
  party.AllAsk("pilot off");  // or he would agree before a button can be pressed
  party.Host().Befall(Fate::TakeExit, party.Host());
  for (RemotePhone& phone : party.phones)
    if (&phone != &party.Host()) phone.Tap("readyBtn", "agreed");
  party.AllAwait("level", "102");
  party.AllAsk("pilot on");
  party.Play(60);
  // The two answers are joined: "00" means neither ghost nor dead.
  EXPECT_EQ(party[2].Ask("ghost") + party[2].Ask("dead"), "00");
  party.AllFallAndGoHome();
}

void HuntABoss(Party& party, bool isWon) {
  party.Gather(RoomMode::BattleBoss);
  party.Start();
  party.Play(150);
  if (!isWon) return party.AllFallAndGoHome();
  // Repeated until the host reports the place cleared, because foes may still appear after one
  // blow.
  party.Inflict(Fate::SeeFoesFall, party.Host(), "cleared", "1");
  party.AllGoHome(true);  // a pilot walks to the door
}

// When the winner hosts, he closes the room in the frame that decides it.
void FightInTheArena(Party& party) {
  party.Gather(RoomMode::Chicken);
  party.Start();
  // Falling from the highest number down makes rank and number equal: of four, phone 4 falls first
  // and ranks fourth, and phone 1 survives as first. The numbers must therefore run from 1 to the
  // size of the party without a gap.
  for (int number = int(party.phones.size()); number > 1; number--) party.Fell(party[number]);
  party[1].Await("sees BattleDetailView");
  party.ExpectSameBattle();
  for (RemotePhone& phone : party.phones) {
    EXPECT_EQ(phone.Count("rank"), phone.number);
    phone.Tap("exitBtn", "sees BattleDetailView");
    // The battle is over for this phone, so exitBtn must lead straight to the result without
    // asking for confirmation.
    EXPECT_EQ(phone.Ask("sees MakeSureView"), "0");
    phone.Tap("homeBtn", "home");
    EXPECT_EQ(phone.Ask("sees MultRoomView"), "0");
  }
}

// The host puts the shop before the buyer, who then presses both possible buttons in turn until he
// has paid. The taps are plain orders without an expected view, as either button may be absent at
// that moment.
void Shop(Party& party, RemotePhone& buyer, Fate shop) {
  party.Host().Befall(shop, buyer);
  EXPECT_TRUE(Eventually([&] {
    for (std::string button : {"dialogBtn", "skillItems0"}) {  // he may be asked which element to give
      party.Play(10);
      buyer.Ask("tap " + button);
    }
    return buyer.Ask("paid") == "1";
  }));
}

// As fast as they can: each order is answered once, and paid for if the peddler has something left.
void OrderNewOffers(Party& party) {
  constexpr int times = 3;  // as many as the peddler has
  std::map<int, int> purses;
  // The purses are read before the first order, so that the later difference can be held against
  // the bill.
  for (RemotePhone& phone : party.phones) purses[phone.number] = phone.Count("diamonds");
  for (int i = 0; i < times; i++) party.AllAsk("order");
  party.AllAwait("answered", std::to_string(times));
  party.Play(30);
  // Asked again after 30 more frames: a count that has grown past 3 would mean that an order was
  // answered twice.
  party.AllAwait("answered", std::to_string(times));
  int sales = 0;
  for (RemotePhone& phone : party.phones) {
    int bill = phone.Count("bill");
    EXPECT_EQ(purses[phone.number] - phone.Count("diamonds"), bill) << "phone " << phone.number;
    // Counts buyers, not goods. Without it the test would also pass if nobody had bought anything,
    // as 0 spent equals a bill of 0.
    sales += bill > 0;
  }
  EXPECT_GT(sales, 0);
}

void PlayAnEvening(Road road, int size, Weather weather) {
  Party party(road, size, weather);
  // Nobody counts himself: each of three phones waits for 2 visitors.
  if (road == Road::Online) party.AllAwait("visitors", std::to_string(size - 1));
  PlayTwoLevels(party);
  FightInTheArena(party);
  // The boss is beaten nearby and wins online, so the two roads cover both endings.
  HuntABoss(party, road == Road::Nearby);
  party.ExpectAllQuitWell();
}

// A guest whose wifi is gone for so long, whatever happens meanwhile.
struct Gap {
  RemotePhone& guest;
  int seconds;
  // During Pass this is the planned end of the gap. Afterwards it is the moment the guest was
  // really back, from which Tell measures.
  std::chrono::steady_clock::time_point back;

  // Whatever happens counts towards the gap. If it takes longer than the given seconds,
  // sleep_until returns at once and the gap is longer than planned. The guest still answers the
  // test's questions while he is out of reach of the others.
  void Pass(const std::function<void()>& happen) {
    back = std::chrono::steady_clock::now() + std::chrono::seconds(seconds);
    guest.SetInReach(false);
    happen();
    std::this_thread::sleep_until(back);
    guest.SetInReach(true);
    back = std::chrono::steady_clock::now();
  }
  void Tell(const char* what) const {
    long delay = (std::chrono::steady_clock::now() - back) / std::chrono::milliseconds(1);
    std::printf("after %d s: %s in %ld ms\n", seconds, what, delay);
  }
  // He presses on and on, also into the silence.
  bool Casts(double patience) const {
    // Compares with the count at the start, so a cast from before the call does not help.
    std::string before = guest.Ask("casts");
    return Eventually([&] { return guest.Ask("cast"), guest.Ask("casts") != before; }, patience);
  }
};

// Needs phone 1 as host and phone 2 as guest. It leaves the guest at his result, so a caller that
// goes on has to tap his closeBtn.
void HuntWithGaps(Party& party, int seconds) {
  RemotePhone &host = party[1], &guest = party[2];
  Gap gap{guest, seconds};
  party.Gather(RoomMode::BattleBoss);
  guest.Ask("pilot off");
  party.Start();
  EXPECT_TRUE(gap.Casts(10));
  party.Play(20);  // until he may again
  gap.Pass([&] {
    gap.Casts(0.2);  // what was still on its way
    // The presses stop before the wifi returns: in a gap of 2 s, 0.2 s and 1.5 s make 1.7 s.
    EXPECT_FALSE(gap.Casts(seconds - 0.5));
  });
  EXPECT_TRUE(gap.Casts(3));
  gap.Tell("he casts");
  EXPECT_LE(guest.Count("mostCasts"), 6);  // of the last second

  int owned = guest.Count("owns");
  // The host gives the guest an essence, ends the hunt and goes home, all inside the gap. Once
  // back, the guest must still read a victory and own one piece more than before, say 5 instead of
  // 4.
  gap.Pass([&] {
    host.Befall(Fate::FindEssence, guest);
    host.Befall(Fate::TakeExit, host);
    host.Await("sees LevelResultDetailView");
    host.Tap("closeBtn", "home");
  });
  guest.Await("sees LevelResultDetailView");
  gap.Tell("he reads the result of the hunt");
  EXPECT_EQ(guest.Ask("won"), "1");
  EXPECT_EQ(guest.Count("owns"), owned + 1);
  party.ExpectSameBattle();
}

// The host falls and goes home while the guest hears nothing, which makes the guest the last one
// standing. The "10" below is rank 1 and no MakeSureView. He is left at his result, before
// homeBtn.
void WinTheArenaInAGap(Party& party, int seconds) {
  RemotePhone &host = party[1], &guest = party[2];
  Gap gap{guest, seconds};
  party.Gather(RoomMode::Chicken);
  party.Start();
  gap.Pass([&] {
    party.Fell(host);
    host.Tap("exitBtn", "sees BattleDetailView");
    host.Tap("homeBtn", "home");
  });
  guest.Await("sees BattleDetailView");
  gap.Tell("he reads that he has won the arena");
  EXPECT_EQ(guest.Ask("rank") + guest.Ask("sees MakeSureView"), "10");
  party.ExpectSameBattle();
}

// The order matters: GoOnWithoutTheThird compares with >= to pick the last two, whose process
// still exists but has gone silent.
enum class Loss { Leaves, IsKilled, IsOffTheAir, Sleeps };

// SIGKILL ends the process without a farewell, and SIGSTOP freezes it until SIGCONT. Leaving goes
// through the settings and a confirmation, as a player would do it.
void Befall(Loss loss, RemotePhone& phone) {
  if (loss == Loss::IsKilled) return phone.Signal(SIGKILL);
  if (loss == Loss::IsOffTheAir) return phone.SetInReach(false);
  if (loss == Loss::Sleeps) return phone.Signal(SIGSTOP);
  phone.Ask("open SettingView");
  phone.Tap("backBtn", "sees MakeSureView");
  phone.Tap("okBtn", "home");
}

// The others go through the next gate at once, come to their result and begin another battle.
void GoOnWithoutTheThird(Party& party, Loss loss, uint32_t mode) {
  std::printf("mode %u, loss %d\n", mode, int(loss));
  party.Gather(mode);
  party.Start();
  Befall(loss, party[3]);
  if (mode == RoomMode::Chicken && loss >= Loss::IsOffTheAir) {  // the arena burns before anybody misses him
    // The host lets the silent phone fall, and the test goes on without waiting for a notice that
    // he is missing.
    party.Host().Befall(Fate::Fall, party[3]);
    std::this_thread::sleep_for(std::chrono::milliseconds(500));
  } else if (loss != Loss::Leaves) {
    // Up to 140 s may pass until the host notices the silence. Whoever leaves properly needs no
    // such wait.
    EXPECT_TRUE(Eventually([&] { return party.Host().Ask("toasted 210258 3") == "1"; }, 140));
    // Of the lost phones waited for here, only this one still runs and can be asked.
    if (loss == Loss::IsOffTheAir) party[3].Await("asks 870061");
  }
  // From here on the whole party is asked, and a lost phone could not answer.
  party.Lose(3);
  if (mode == RoomMode::Chicken) {
    party.Fell(party[2]);
    party[1].Await("sees BattleDetailView");
    party[2].Tap("exitBtn", "sees BattleDetailView");
    EXPECT_EQ(party[1].Ask("rank") + party[2].Ask("rank"), "12");
    for (RemotePhone& phone : party.phones) phone.Tap("homeBtn", "home");
  } else if (mode == RoomMode::BattleBoss) {
    party.AllFallAndGoHome();
  } else {
    auto start = std::chrono::steady_clock::now();
    party.Host().Befall(Fate::TakeExit, party.Host());
    party.AllAwait("level", "102");
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(8)) << "they wait for him at the gate";
    party.Play(30);
    party.AllFallAndGoHome();
  }
  party.Gather(RoomMode::BattleBoss);
  party.Start();
}

void PlayOnInBadWeather(Road road, int minutes) {
  Party party(road, 4, badWeather);
  party.AllAsk("revives 1000");
  party.Gather(RoomMode::Story);
  party.Start();
  auto start = std::chrono::steady_clock::now();
  int firstFrame = party.Host().Count("newest"), worstLag = 0, second = 0;
  for (; second < minutes * 60; second++) {
    // Waits for fixed moments from the start, so the time spent on questions does not add up.
    std::this_thread::sleep_until(start + std::chrono::seconds(second + 1));
    for (RemotePhone& phone : party.phones) {
      int newest = party.Host().Count("newest"), shown = phone.Count("frame");
      // A phone that reports frame 0 is left out, or the host's whole frame number would count as
      // lag.
      if (shown > 0) worstLag = std::max(worstLag, newest - shown);
    }
  }
  int frames = party.Host().Count("newest") - firstFrame;
  std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
  party.Play(30);
  std::printf("%zu frames alike, up to level %d; a frame every %.4f ms; at most %d frames behind\n",
              party.ExpectSameBattle(), party.Host().Count("level"), time.count() / frames, worstLag);
  // The tolerance is a thousandth of 33 ms: in 20 minutes, about 36 of some 36,400 frames.
  EXPECT_NEAR(time.count() / frames, 33, 0.033);
  party.ExpectAllQuitWell();
}
}  // namespace

TEST(Together, FourNearby) {
  // Where InOwnNetwork says no, the test ends without having checked anything.
  if (InOwnNetwork()) PlayAnEvening(Road::Nearby, 4, {});
}

TEST(Together, ThreeOnlineInBadWeather) {
  if (InOwnNetwork()) PlayAnEvening(Road::Online, 3, badWeather);
}

TEST(Together, ThreeNearbyInBadWeather) {
  if (!InOwnNetwork()) return;
  Party party(Road::Nearby, 3, badWeather);
  FightInTheArena(party);
  PlayTwoLevels(party);
  party.ExpectAllQuitWell();
}

TEST(Together, GuestsShopInBadWeatherAndAGhostGathersSouls) {
  if (!InOwnNetwork()) return;
  Party party(Road::Nearby, 4, badWeather);
  party.AllAsk("pilot off");
  party.Gather(RoomMode::Story);
  party.Start();
  Shop(party, party[3], Fate::MeetAltar);
  Shop(party, party[2], Fate::MeetMarket);
  OrderNewOffers(party);
  party.Play(40);            // until the altar has filled the empty stand
  party[2].Ask("pilot on");  // who gives up when he falls
  party.Fell(party[2]);
  party[2].Await("ghost");
  party.Inflict(Fate::SeeMonsterDie, party[2], "dead", "0");
  party.Play(30);
  party.ExpectSameBattle();
  party.ExpectAllQuitWell();
}

TEST(Together, AVisitorWalksThroughTheCampAndGoes) {
  if (!InOwnNetwork()) return;
  Party party(Road::Online, 2);
  party.AllAwait("home");
  party.AllAwait("visitors", "1");
  for (const char* order : {"walk stick", "walk keys"}) {
    int stood = party[1].Count("column");
    EXPECT_TRUE(Eventually([&] { return party[1].Ask(order), std::abs(party[1].Count("column") - stood) > 3; }));
    // The walker has moved by at least 4 columns, so a picture still standing at his old place is
    // too far off to pass.
    EXPECT_TRUE(Eventually([&] { return std::abs(party[2].Count("visitorsColumn") - party[1].Count("column")) <= 2; }))
        << order;
  }
  EXPECT_EQ(party[1].Quit(), 0);
  party[2].Await("visitors", "0");
}

TEST(Together, GuestsAndHostsVanishNearby) {
  if (!InOwnNetwork()) return;
  Party party(Road::Nearby, 5);
  // The whole party steps aside and admit brings it back one by one, in the order of its numbers.
  // Phones 1 to 4 begin, and phone 5 fills up the party after the first loss.
  auto spare = std::move(party.phones);
  auto admit = [&] { party.phones.splice(party.phones.end(), spare, spare.begin()); };
  for (int i = 0; i < 4; i++) admit();

  party.Gather(RoomMode::Story);
  party.Lose(1);  // the host, in the lobby
  party.AllAwait("toasted 210097");
  party.AllAwait("sees MultRoomView");

  admit();
  party.Gather(RoomMode::Story);
  party.Start();
  party.Lose(5);  // a guest, in the battle, which goes on without him
  party.AllAwait("toasted 210258 5");
  party.Host().Befall(Fate::TakeExit, party.Host());
  party.Host().Await("level", "102");
  EXPECT_EQ(party.Host().Quit(), 0);  // the host, between two levels
  // Phone 2 has hosted since phone 1 was lost. With him gone, 3 and 4 remain, and 3 hosts the
  // arena below.
  party.Lose(2);
  party.AllAwait("asks 210255");
  party.ExpectSameBattle();
  for (RemotePhone& phone : party.phones) phone.Tap("okBtn", "home");

  party.Gather(RoomMode::Chicken);
  party[4].Tap("startBtn", "sees MultRoomView");  // a guest leaves the lobby
  party.Host().Await("members", "1");
  party.ExpectAllQuitWell();
}

TEST(Together, ASilentFriendLosesHisSeatAndAFallenHostLetsTheOthersFightOn) {
  if (!InOwnNetwork()) return;
  Party party(Road::Nearby, 4);
  party.AllAsk("pilot off");  // or one may win before the host is home
  party.Gather(RoomMode::Chicken);
  party[4].SetInReach(false);
  party.Host().Await("has 3");
  party[4].Await("toasted 210097");
  // Has to come before Start, which would otherwise wait for frames on the silent phone.
  party.Lose(4);
  party.Start();

  RemotePhone& host = party.Host();
  party.Fell(host);
  host.Tap("exitBtn", "sees BattleDetailView");
  host.Tap("homeBtn", "home");
  party.Choose(host, RoomMode::Story);
  // The battle he left still runs, so a new room brings up a question first. Cancelling it leaves
  // him without a room.
  host.Tap("createBtn", "asks 870022");
  host.Tap("cancelBtn", "sees MultRoomView");
  party.ChangeHost();  // from now on another one decides what happens
  party.Fell(party[3]);
  party[2].Await("sees BattleDetailView");
  // Phone 2 ranks 1, phone 3 ranks 2, and no MakeSureView is open: "120".
  EXPECT_EQ(party[2].Ask("rank") + party[3].Ask("rank") + party[3].Ask("sees MakeSureView"), "120");
  party[3].Tap("exitBtn", "sees BattleDetailView");
  for (int number : {2, 3}) party[number].Tap("homeBtn", "home");
  std::this_thread::sleep_for(std::chrono::seconds(2));  // until the old host has heard it, he would be asked again
  HuntABoss(party, false);
  party.ExpectAllQuitWell();
}

TEST(Together, AnEveningWithChangingHostsAndAGuestOfAnotherVersion) {
  if (!InOwnNetwork()) return;
  Party party(Road::Nearby, 4);
  // Stands outside the party, so Fill neither brings him in nor counts him.
  RemotePhone stranger(party.air, 5);
  stranger.Ask("patch");

  party.Open(RoomMode::Story);
  party.Choose(stranger, RoomMode::Story);
  stranger.Await("found");
  stranger.Tap("quickJoinBtn", "toasted 870016");
  // Waits for exactly 4 members, which would fail if the stranger had got in.
  party.Fill(RoomMode::Story);
  party.Start();
  party[3].Ask("pilot off");
  party.Fell(party[3]);
  party[3].Await("sees LevelResultView");
  party[4].Ask("open ItemBagView");
  // One phone has fallen and another has its bag open; both must reach the victory like the rest.
  party.Host().Befall(Fate::WinRun, party.Host());
  party.AllGoHome(true);
  party[3].Ask("pilot on");

  party.ChangeHost();
  party.Gather(RoomMode::BattleBoss);
  party.Start();
  party.Host().Ask("open SettingView");  // he has had enough
  party.Host().Tap("backBtn", "sees MakeSureView");
  party.Host().Tap("okBtn", "home");
  // After the change phone 2 hosts, and these are his guests.
  for (int number : {3, 4, 1}) {
    party[number].Await("asks 210255");
    party[number].Tap("okBtn", "home");
  }

  party.ChangeHost();
  // Phone 3 hosts now and falls before the end, yet phone 2's fall is still ordered through him.
  FightInTheArena(party);

  party.ChangeHost();
  party.Gather(RoomMode::Story);
  party.Start();
  party.Host().Signal(SIGSTOP);
  for (int number : {1, 2, 3}) party[number].Await("asks 870019");
  party.Host().Signal(SIGCONT);
  // The guests' question about the silent host has to vanish by itself once he is back.
  party.AllAwait("sees MakeSureView", "0");
  party.Play(60);
  party.AllFallAndGoHome();
  party.ExpectAllQuitWell();
}

TEST(Together, WhoIsKilledFindsWhatHeHadAtTheLastGate) {
  if (!InOwnNetwork()) return;
  Party party(Road::Nearby, 4);
  party.Gather(RoomMode::Story);
  party.Start();
  for (RemotePhone& phone : party.phones) party.Inflict(Fate::FindEssence, phone, "rich", "1");
  party.Host().Befall(Fate::TakeExit, party.Host());
  party.AllAwait("level", "102");
  party.Play(10);
  TestFolder folder;
  auto savesOf = [&](int number) { return folder.path + "/" + std::to_string(number); };
  std::map<int, std::string> carried;
  for (int number : {3, 1, 4}) {  // a guest, the host, and one who sees him gone
    // Must be asked before the phone is killed, as it is what the restarted game is measured
    // against.
    carried[number] = party[number].Ask("carries");
    party[number].Kill(savesOf(number));
    party.Lose(number);
  }
  for (auto& [number, essence] : carried)
    EXPECT_EQ(RemotePhone(party.air, number, "", savesOf(number)).Ask("owns"), essence) << "phone " << number;
  party[2].Await("asks 870061");
  party.ExpectAllQuitWell();
}

TEST(Together, TheServerGoesAwayAndComesBack) {
  if (!InOwnNetwork()) return;
  Party party(Road::Online, 2);
  party.Gather(RoomMode::Story);
  party.server.emplace(5000, testSeed);
  party.AllAwait("toasted 210097");
  party.AllAwait("sees MultRoomView");
  // The second server starts at 5000 instead of 1000, so this number proves that the phones have
  // reached the new one.
  party.AllAwait("newId 5000");

  party.Choose(party.Host(), RoomMode::Chicken);
  party.Create();
  party[2].Tap("searchBtn", "sees MultSearchView");
  // Joins by the number of the host's room instead of the quick way.
  party[2].Ask("type " + party.Host().Ask("room"));
  party[2].Tap("joinBtn", "sees MultRoomWaitingView");
  party.Host().Await("members", "2");
  party.Start();
  party.Lose(1);
  party[2].Await("sees BattleDetailView");  // the last survivor
  party.server.reset();
  party[2].Tap("homeBtn", "home");
  party.ExpectAllQuitWell();
}

TEST(Together, WhoSleepsOnlineHoldsUpNobodyAndIsWelcomeAgain) {
  if (!InOwnNetwork()) return;
  Party party(Road::Online, 3);
  party.Gather(RoomMode::Story);
  party[3].Signal(SIGSTOP);
  // Not Start, because its Play would also wait for the sleeping phone.
  party.Host().Tap("startBtn", "misses startBtn");
  for (int number : {1, 2}) party[number].Await("toasted 210097");
  party[3].Signal(SIGCONT);
  party[3].Await("sees MultRoomView");

  party.Gather(RoomMode::Story);
  party.Start();
  party[3].Signal(SIGSTOP);
  party.Host().Await("toasted 210258 3");
  party.Host().Befall(Fate::TakeExit, party.Host());
  for (int number : {1, 2}) party[number].Await("level", "102");
  party[3].Signal(SIGCONT);
  party[3].Await("asks 870061");
  party[3].Tap("okBtn", "home");
  for (int number : {1, 2}) party.Fell(party[number]);
  for (int number : {1, 2}) party[number].Tap("closeBtn", "home");
  HuntABoss(party, false);
  party.ExpectAllQuitWell();
}

TEST(Together, WhoeverGoesHomeWhileTheHostIsOffTheAirHoldsHimUpAtNoGate) {
  if (!InOwnNetwork()) return;
  Party party(Road::Nearby, 3);
  party.Gather(RoomMode::Story);
  party.Start();
  party.Host().SetInReach(false);
  for (int number : {3, 2}) Befall(Loss::Leaves, party[number]);
  party.Host().SetInReach(true);
  // Both farewells fell into the host's silence, and both must still reach him afterwards.
  for (const char* notice : {"toasted 210258 3", "toasted 210258 2"}) party.Host().Await(notice);
  auto start = std::chrono::steady_clock::now();
  party.Host().Befall(Fate::TakeExit, party.Host());
  party.Host().Await("level", "102");
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(8));
}

TEST(Together, AGapInTheWifiCostsAGuestNothing) {
  if (!InOwnNetwork()) return;
  Party party(Road::Nearby, 2);
  HuntWithGaps(party, 2);
}

TEST(Together, DISABLED_NorWhenTheHostClosesHisGameMeanwhile) {
  if (!InOwnNetwork()) return;
  Party party(Road::Nearby, 2);
  party.Gather(RoomMode::BattleBoss);
  party.Start();
  Gap gap{party[2], 5};
  gap.Pass([&] {
    party.Host().Befall(Fate::TakeExit, party.Host());
    party.Host().Await("sees LevelResultDetailView");
    // The host's game is gone before the guest returns, yet the guest must still come to a result.
    EXPECT_EQ(party.Host().Quit(), 0);
  });
  party[2].Await("won");
  gap.Tell("he reads the result");
}

TEST(Together, DISABLED_NorDoGapsOnline) {
  if (!InOwnNetwork()) return;
  Party party(Road::Online, 2);
  for (int seconds : {3, 6, 9}) {
    HuntWithGaps(party, seconds);
    party[2].Tap("closeBtn", "home");
  }
  party.Gather(RoomMode::Story);
  party.Start();
  party[2].Signal(SIGSTOP);
  // Much longer than the gaps above; this time the game must be over for him, and he must learn it
  // within 2 s.
  std::this_thread::sleep_for(std::chrono::seconds(20));
  party[2].Signal(SIGCONT);
  EXPECT_TRUE(Eventually([&] { return party[2].Ask("asks 870061") == "1"; }, 2)) << "it is over for him";
  party.ExpectAllQuitWell();
}

TEST(Together, DISABLED_NorDoLongGaps) {
  if (!InOwnNetwork()) return;
  Party party(Road::Nearby, 2);
  for (int seconds : {2, 8, 18}) {
    HuntWithGaps(party, seconds);
    party[2].Tap("closeBtn", "home");
    WinTheArenaInAGap(party, seconds);
    party[2].Tap("homeBtn", "home");
  }
  party.ExpectAllQuitWell();
}

TEST(Together, DISABLED_WhoeverIsLostTheOthersGoOn) {
  if (!InOwnNetwork()) return;
  for (uint32_t mode : {RoomMode::Chicken, RoomMode::BattleBoss, RoomMode::Story})
    for (Loss loss : {Loss::Leaves, Loss::IsKilled, Loss::IsOffTheAir, Loss::Sleeps}) {
      Party party(Road::Nearby, 3);
      GoOnWithoutTheThird(party, loss, mode);
    }
  for (Loss loss : {Loss::IsOffTheAir, Loss::Sleeps}) {
    Party party(Road::Nearby, 3);
    party.Gather(RoomMode::Story);
    party.Start();
    Befall(loss, party.Host());
    for (int number : {2, 3}) {
      EXPECT_TRUE(Eventually([&] { return party[number].Ask("asks 870061") == "1"; }, 140));
      party[number].Tap("okBtn", "home");
    }
    // A host who is merely off the air still runs and misses his guests in turn; a sleeping one
    // could not answer.
    if (loss == Loss::IsOffTheAir) party.Host().Await("toasted 210258 2");
    party.Lose(1);
    party.Gather(RoomMode::BattleBoss);
    party.Start();
  }
}

TEST(Together, DISABLED_WhoIsLostAroundTheStartIsGoneAfterTwoMinutes) {
  if (!InOwnNetwork()) return;
  for (Loss loss : {Loss::IsOffTheAir, Loss::Sleeps})
    for (bool hasBegun : {false, true}) {
      Party party(Road::Nearby, 3);
      party.AllAsk("pilot off");
      party.Gather(RoomMode::Story);
      // Phone 3 is lost either just before or just after the start is pressed.
      if (!hasBegun) Befall(loss, party[3]);
      party.Host().Tap("startBtn", "misses startBtn");
      if (hasBegun) Befall(loss, party[3]);
      EXPECT_TRUE(Eventually([&] { return party.Host().Ask("toasted 210258 3") == "1"; }, 125));
      auto start = std::chrono::steady_clock::now();
      party.Host().Befall(Fate::TakeExit, party.Host());
      party[2].Tap("readyBtn", "agreed");
      for (int number : {1, 2}) party[number].Await("level", "102");
      EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(8)) << "they wait for him at the gate";
    }
}

// Measured in real time, so only a quiet machine tells.
TEST(Together, DISABLED_ATouchMovesTheHeroAtOnceAndALaggardCatchesUp) {
  if (!InOwnNetwork()) return;
  for (Road road : {Road::Nearby, Road::Online}) {
    Party party(road, 2);
    party.AllAsk("pilot off");
    party.Gather(RoomMode::Story);
    party.Start();
    for (RemotePhone& phone : party.phones) {
      std::vector<int> delays;
      for (int i = 0; i < 20; i++) {
        delays.push_back(phone.Count(i % 2 ? "touch 1" : "touch -1"));
        // Waits of 10, 11 and 12 frames take turns, so the touches do not fall into a fixed
        // rhythm.
        party.Play(10 + i % 3);
      }
      std::ranges::sort(delays);
      std::printf("phone %d: %d ms as a rule, %d at most\n", phone.number, delays[10], delays.back());
      // Of 20 sorted delays this is the 18th, so two outliers are allowed.
      EXPECT_LT(delays[17], 100);
    }
    party[2].Signal(SIGSTOP);
    std::this_thread::sleep_for(
        std::chrono::milliseconds(road == Road::Nearby ? 9900 : 8000));  // a channel ends after ten seconds
    party[2].Signal(SIGCONT);
    auto woken = std::chrono::steady_clock::now();
    // The goal is the host's newest frame at waking. After 9.9 s at 33 ms a frame, that is some
    // 300 frames to make up.
    party[2].Await("reached " + party.Host().Ask("newest"));
    long catchingUp = (std::chrono::steady_clock::now() - woken) / std::chrono::milliseconds(1);
    std::printf("caught up in %ld ms\n", catchingUp);
    EXPECT_LT(catchingUp, 1000);
  }
}

// Too long for every change: run them with --gtest_also_run_disabled_tests.
TEST(Together, DISABLED_PilotsBeatABossByThemselves) {
  if (!InOwnNetwork()) return;
  for (Road road : {Road::Nearby, Road::Online}) {
    Party party(road, 3, badWeather);
    for (int number : {1, 2, 3}) {  // to their first teaspoons a boss is too much
      party[number].Await("home");
      party[number].Ask("grow " + std::to_string(9 * number));
    }
    party.Gather(RoomMode::BattleBoss);
    party.Start();
    // The condition itself waits up to a minute, so the body runs after a minute without victory,
    // and the test gives up after the twentieth.
    for (int minute = 1; !Eventually([&] { return party.Host().Ask("cleared") == "1"; }, 60); minute++) {
      std::cout << "minute " << minute << ": " << party.Host().Ask("fight") << std::endl;
      ASSERT_LT(minute, 20);
    }
    std::printf("beaten in %zu frames\n", party.ExpectSameBattle());
    party.AllGoHome(true);
    party.ExpectAllQuitWell();
  }
}

TEST(Together, DISABLED_TwentyMinutesNearbyInBadWeather) {
  if (InOwnNetwork()) PlayOnInBadWeather(Road::Nearby, 20);
}

TEST(Together, DISABLED_TwentyMinutesOnlineInBadWeather) {
  if (InOwnNetwork()) PlayOnInBadWeather(Road::Online, 20);
}
