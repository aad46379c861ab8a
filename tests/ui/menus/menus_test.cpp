// What the menus sell and grant, by real touches: the hero has it at once, and it is there after a restart.
#include "actors/hero/skill_manager.h"
#include "core/math/lrandom.h"
#include "core/services/audio_manager.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/local_data.h"
#include "data/tables/hero_tables.h"
#include "data/tables/shop_tables.h"
#include "data/tables/text_keys.h"
#include "engine/ui/input_field.h"
#include "scene/home/npc.h"
#include "tests/expect_error.h"
#include "tests/ui/menus/at_the_menus.h"
#include "ui/menus/skills/recipes.h"
#include "ui/windows/make_sure_view.h"

using namespace std::chrono_literals;

namespace {
// The fixture for the menus: it adds to AtTheMenus what several tests need beyond opening windows
// and pressing buttons. The helpers read the running game, so what they answer depends on which
// window is shown and which weapon the hero holds at that moment.
class Menus : public AtTheMenus {
 protected:
  // Waits out the running advert and closes it if it still shows. The close is conditional because
  // a PostcardView that is already gone has no cross to press.
  void WatchAdvert() {
    game.Wait(5.2f);
    if (IsOpen(WindowKey::PostcardView)) Press({"close"});
    game.Wait(2.2f);  // until the next one is ready
  }
  // Asks the hero himself which spell a set of elements casts, so the answer follows the recipe he
  // has equipped: {1, 2, 3} gives 103123 at first and 104201 once a recipe is equipped for it.
  static uint32_t SpellOf(std::initializer_list<uint32_t> elements) {
    List<uint32_t> chosen;
    for (uint32_t element : elements) chosen.Add(element);
    return hero().SkillOfElements(chosen);
  }
  // Asks for index 0, 1, 2 and so on until no node is shown there. With three cells, indexes 0 to
  // 2 are found, 3 is not, and the count is 3.
  static int CountShown(const std::string& name) {
    int count = 0;
    while (ShownNode(name, count)) count++;
    return count;
  }
  static void SetParameter(const char* key, const char* value) {
    // The table hands out constant rows. The cast gives a reference to the row itself, so the game
    // reads the new value from then on.
    const_cast<ParameterVo&>(ParameterCFG::items[key]).Value = value;
  }
};
}  // namespace

TEST_F(Menus, AHeroIsUnlockedForHisExactPriceAndChosen) {
  // One diamond short of the price. The label turns the price red, and saying OK leads to the shop
  // without granting the hero.
  LocalData::SetDiamond(299);
  Open(WindowKey::ActorView, {"4"});
  EXPECT_EQ(Label("costNum"), "<color=#d8441c>300</color>");
  Press({"unlockBtn", "okBtn"});
  EXPECT_TRUE(IsOpen(WindowKey::ShopView));
  EXPECT_FALSE(ClientData::GetActor(4));
  PressBackKey();
  LocalData::SetDiamond(300);
  // The same button is pressed twice, and after both presses he is paid for, chosen, and the
  // window is gone.
  Press({"unlockBtn", "unlockBtn"});
  EXPECT_FALSE(IsOpen(WindowKey::ActorView));
  EXPECT_EQ(hero().cfgId, 4u);
  EXPECT_FALSE(hero().isForbid);
  Restart();
  EXPECT_EQ(hero().cfgId, 4u);
  EXPECT_EQ(LocalData::Diamond(), 0u);
  // The total counts the 300 that were really paid, so the refused attempt with 299 has left no
  // trace in it.
  EXPECT_EQ(Profile().costdiamondtotal(), 300u);
}

TEST_F(Menus, ADoubleTapOnOkAnswersOneQuestion) {
  LocalData::SetElementEnergy(900);
  Open(WindowKey::DressView);
  Press({"avatarPrefab:2", "buyZarnithBtn"});
  // The dress costs 900. Taking one away while the question is open makes the first OK fail and
  // puts a second question, with its own OK, in the same place.
  LocalData::SetElementEnergy(899);  // so he is asked another one
  // The place is kept, not the button: the second question replaces the first, and a finger that
  // taps twice doesn't look at what lies under it.
  const Vec2 ok = ShownNode("okBtn")->WorldPosition().XY();
  TapAt(game, ok);
  // The second touch goes down 0.2 seconds after the first and is lifted 0.4 seconds later. It
  // began too soon after the new question appeared, so it must not answer it, even though it ends
  // much later.
  game.Wait(0.2f);
  game.Picture("1 down 1 " + std::to_string(ok.x) + " " + std::to_string(ok.y));
  game.Wait(0.4f);
  game.Picture("1 up 1");
  EXPECT_TRUE(IsOpen(WindowKey::MakeSureView) && !IsOpen(WindowKey::ShopView));
  TapAt(game, ok);
  EXPECT_TRUE(IsOpen(WindowKey::ShopView));
}

// Whatever he buys above a window, it says at once what it would say if it were opened now.
TEST_F(Menus, PricesFollowThePurse) {
  // A window, what it is opened with, and the presses that lead from there to the page whose texts
  // depend on the purse.
  struct Page {
    const char* window;
    Parameters parameters;
    std::initializer_list<std::string> presses;
  };
  OwnEverything();
  // With everything owned there would be no hero left to sell, so one entry is taken out again.
  Profile().mutable_actors()->DeleteSubrange(3, 1);
  for (const Page& page : {Page{WindowKey::ActorView, {"4"}, {}},
                           {WindowKey::ItemView, {}, {"upgradeOj", "itemPrefab:1"}},
                           {WindowKey::SkillView, {}, {"skillItemPrefab:1"}},
                           {WindowKey::SkillView, {}, {"recipesOn", "itemPrefab:1"}},
                           {WindowKey::TalentTreeView, {}, {}},
                           {WindowKey::ExChangeView, {&ShopCFG::items[2203]}, {}}}) {
    // Runs twice for each page: once before the purse is filled and once on a fresh window, whose
    // texts are the measure for the first one.
    auto open = [&] {
      Open(page.window, page.parameters);
      Press(page.presses);
    };
    auto look = [&] {
      game.Wait(2);  // until the balances have run to their new values
      std::string seen;
      // Gathers the name and text of all active labels under the window root, the purse included.
      // One label that has gone stale is enough to make two of these strings differ.
      UIRoot::Instance->window->Visit([&](Node* node) {
        if (node->IsActive() && node->Get<Text>()) seen += node->name + ": " + node->Get<Text>()->text + "\n";
      });
      return seen;
    };
    LocalData::SetDiamond(0);
    LocalData::SetElementEnergy(0);
    Profile().clear_iteminfos();
    open();
    std::string poor = look();
    FillPurse();
    // The window that is still open hears of the full purse through these two events alone. It
    // isn't reopened before its texts are read again.
    for (const char* change : {EventType::UpdateMoney, EventType::UpdateIteminfo}) EventSystem::DispatchEvent(change);
    std::string rich = look();
    Windows::Close(page.window);
    open();
    // Guards the comparison below: a page whose texts don't depend on the purse would pass it
    // without proving anything.
    EXPECT_NE(rich, poor) << page.window;
    EXPECT_EQ(rich, look()) << page.window;
    Windows::Close(page.window);
  }
}

TEST_F(Menus, WhatTheShopSellsAboveAWindowIsInIt) {
  constexpr uint32_t trinket = 2008, recipe = 2101, fork = 2009;
  // Reads the same thing on the open window before and after the purchase, and it must have
  // changed without reopening. The reader is a template parameter because some count cells and one
  // reads a label. Everything but MainUI is closed afterwards, so that the next page starts
  // afresh.
  auto buy = [this](uint32_t good, auto shown) {
    auto before = shown();
    NetSend::BuyItem(ShopCFG::items[good]);
    EXPECT_NE(shown(), before) << good;
    WindowManager::Instance()->CloseAllWindow(WindowKey::MainUI);
  };
  Open(WindowKey::ItemView);
  buy(trinket, [] { return CountShown("itemPrefab"); });
  for (auto read : {GameOldProto::GuideSkillRepice, GameOldProto::GuideSkillEquip}) NetSend::AddFlag(read);
  Open(WindowKey::SkillView);
  Press({"recipesOn"});
  buy(recipe, [] { return CountShown("mask"); });
  Profile().set_randomweaponcount(2);
  Open(WindowKey::WeaponCardView);
  buy(fork, [] { return Label("bagNum"); });
}

TEST_F(Menus, ADressIsPaidWhenOkIsPressedAndWornAtOnce) {
  LocalData::SetElementEnergy(900);
  Open(WindowKey::DressView);
  Press({"avatarPrefab:2", "buyZarnithBtn"});
  // The price is checked again when OK is pressed, not only when the question is asked. With 899
  // the OK brings up another question, which cancelBtn declines, and nothing is taken.
  LocalData::SetElementEnergy(899);  // while the question is open
  Press({"okBtn", "cancelBtn"});
  EXPECT_EQ(LocalData::ElementEnergy(), 899u);
  LocalData::SetElementEnergy(900);
  Press({"buyZarnithBtn", "okBtn", "close"});
  EXPECT_EQ(hero().dressId, 1003u);
  EXPECT_TRUE(hero().isForbid);
  EXPECT_LT(LVector2::Distance(game.Hero()->logicPosition, HomePlaceOf(PlayerCFG::items[1])), 0.2_lf);
  Press({"avatarPrefab", "selectBtn"});
  EXPECT_EQ(hero().dressId, 1001u);

  // A lambda without captures can become a plain function pointer, which the unary plus forces,
  // but then it can't reach a local variable. Hence the static, which is set to 0 by hand because
  // it keeps its value if the test runs again in the same process.
  static int over;
  over = 0;
  EventSubscriptions heard;
  heard.Add(
      EventType::DressOver, +[](const EventData&) { over++; });
  PressBackKey();
  // Dropped before the restart, so that the count holds only what leaving the window has sent.
  heard.Clear();
  EXPECT_EQ(over, 1);
  Restart();
  EXPECT_TRUE(Contains(Profile().dresses(), 1003));
  EXPECT_EQ(LocalData::ElementEnergy(), 0u);
}

TEST_F(Menus, TheShopSellsRecipesOnceAndSurprisesAndSwaps) {
  // The two purchases for diamonds cost 140 together, so the balance of 0 at the end shows that
  // both were paid, and paid once.
  LocalData::SetDiamond(60 + 80);
  ClientDataUtil::AddItmeNum(321, 5);
  Open(WindowKey::ShopView, {ShopTag::SkillRecipe});
  std::string first = Label("itemName");
  Press({"shopItemPrefab"});
  EXPECT_NE(Label("desc").find(Menu::ItemDescription(31201)), std::string::npos) << "he reads what he buys";
  Press({"okBtn", "close"});
  // The first cell of the shelf has another name now, because the recipe that he has bought is no
  // longer offered.
  EXPECT_NE(Label("itemName"), first);

  int unlocked = Profile().unlockitems_size();
  Press({"toggles2", "shopItemPrefab:2", "okBtn"});
  // Even the main screen is away while the surprise plays, and it comes back when the surprise is
  // answered.
  EXPECT_FALSE(IsOpen(WindowKey::MainUI));
  TapAt(game, {});  // hurries it
  Press({"okBtn"});
  EXPECT_TRUE(IsOpen(WindowKey::MainUI));

  // Each swap takes two of item 321. Five allow 5 / 2 = 2 swaps, so further taps on addBtn change
  // nothing. 5 - 2 * 2 = 1 is left, and two of item 301 have come.
  Press({"toggles4", "shopItemPrefab", "addBtn", "addBtn", "addBtn"});
  EXPECT_EQ(Label("exchangeNum"), "2");
  Press({"exchangeBtn"});
  Restart();
  EXPECT_EQ(LocalData::Diamond(), 0u);
  EXPECT_EQ(ClientDataUtil::RecipeCondition(31201), 2);
  EXPECT_EQ(Profile().unlockitems_size(), unlocked + 1);
  EXPECT_EQ(ClientDataUtil::GetItemNum(321), 1u);
  EXPECT_EQ(ClientDataUtil::GetItemNum(301), 2u);
}

TEST_F(Menus, DeadlinesFromAClockThatWasAheadAreNoLongerThanTheirRows) {
  // Some eight years ahead, as if the clock had been wrong when the deadlines were written.
  // Waiting for such a time would lock the player out of all three things.
  int64_t farAhead = PackTime(NetworkTime::Now() + 24h * 3000);
  NetSend::UnlockingItem(*Profile().mutable_unlockingitems(0), 40404);
  // The unlocking is begun in the regular way first, so that its place is filled in, and only then
  // is its deadline replaced.
  Profile().mutable_unlockingitems(0)->set_deadlinetime(farAhead);
  Profile().set_shopadrewardtime(farAhead);
  Profile().set_packagepointtime(farAhead);
  Profile().set_packagepoint(0);
  Profile().add_flags(GameOldProto::GuideAccessoryViewunlock);
  Menu::OfferShop(ShopTag::Diamond);
  Open(WindowKey::PackageView);
  Open(WindowKey::ItemView, {1});
  Restart();
  // One second more than four hours, the whole time that item 40404 takes. A deadline cut down to
  // its row has run out by now, while one that was kept as written would still be years away.
  PassTime(4h + 1s);
  game.Wait(2);

  Open(WindowKey::ItemView, {1});
  Press({"skipBtn", "close"});
  EXPECT_TRUE(Contains(Profile().unlockitems(), 40404));
  Open(WindowKey::PackageView);
  EXPECT_EQ(Label("reaminPoint"), "16");
  Open(WindowKey::ShopView);
  Press({"shopItemPrefab"});
  WatchAdvert();
  EXPECT_GT(LocalData::Diamond(), 100u);
  Press({"close", "shopItemPrefab"});
  EXPECT_FALSE(IsOpen(WindowKey::PostcardView)) << "the next one is four hours away";
  LocalData::SetDiamond(0);
  Press({"toggles2", "shopItemPrefab", "okBtn"});
  // The advert was watched a few seconds ago, so of the four hours until the next one 3:59 and
  // some seconds are left. The seconds are left out of the text that is searched for.
  EXPECT_NE(Label("desc").find(" in 03:59:"), std::string::npos) << "he is asked all the same, and told when";
  Press({"okBtn"});
  EXPECT_TRUE(ShownNode("toggles0")->Get<Toggle>()->IsOn());
}

TEST_F(Menus, TheWheelPaysInTheSaveThatBooksItAndTellsWhenItStops) {
  // Eight prizes, each an item, an amount and a weight. Only the third has a weight above 0, so
  // each spin wins three of item 1, which are diamonds, and the test needs no luck.
  SetParameter("250", "1_1_0,1_2_0,1_3_7,1_4_0,1_5_0,1_6_0,1_7_0,1_8_0");
  LocalData::SetElementEnergy(1000);
  // Leaves a single spin for the day. The second of the two presses below must neither pay nor
  // turn the wheel: 1000 - 960 = 40 is the price of one spin.
  Profile().set_turnrewardcount(2);
  Open(WindowKey::TurnRewardView);
  Node* wheel = ShownNode("turnPanel");
  Press({"turnByElement", "turnByElement"});
  game.Wait(2);
  GameOldProto::UserData saved;
  // Reads the file and not the live profile: price and prize must be in the same save while the
  // wheel is still turning. Otherwise a game that ends now would have taken the essence and lost
  // the diamonds.
  ASSERT_TRUE(saved.ParseFromString(FileUtils::LoadData("Account_1_test_u").value()));
  EXPECT_EQ(saved.diamond(), 103u) << "whatever ends the game now";
  EXPECT_EQ(saved.elementenergy(), 960u);
  // The purse on the screen still holds back the three diamonds, since showing them would give the
  // prize away before the wheel stops.
  EXPECT_EQ(ShownNode("purse")->Child("diamondNum")->GetInChildren<Text>()->text, "100");
  EXPECT_FALSE(IsOpen(WindowKey::ItemRewardView));
  game.Wait(1);
  // Five full turns are 1800 degrees. Eight prizes take 45 degrees each, so the third one begins
  // two steps further: 1800 + 2 * 45 = 1890.
  EXPECT_EQ(wheel->euler.z, 1890);
  EXPECT_EQ(ShownNode("purse")->Child("diamondNum")->GetInChildren<Text>()->text, "103");
  EXPECT_TRUE(IsOpen(WindowKey::ItemRewardView));
  Restart();
  Open(WindowKey::TurnRewardView);
  Press({"turnByElement"});  // none is left today
  EXPECT_EQ(LocalData::Diamond(), 103u);
  EXPECT_EQ(LocalData::ElementEnergy(), 960u);

  Profile().set_turnrewardcount(2);
  LocalData::SetElementEnergy(1000);
  Windows::Close(WindowKey::ItemRewardView);
  Press({"turnByElement"});
  game.EnterRoom();
  // Longer than the wheel needs, so the prize falls due in the middle of the fight. Its window
  // must wait there and open once he is home.
  game.Wait(4);
  EXPECT_FALSE(IsOpen(WindowKey::ItemRewardView)) << "he fights";
  game.EnterHome();
  EXPECT_TRUE(IsOpen(WindowKey::ItemRewardView));
}

TEST_F(Menus, WhatADayBringsIsThereWithoutComingBack) {
  // Parameter 253 is the number of spins in a day, so all of today's are used up. The advert is
  // put four hours off as well, and with both gone the main screen shows no mark.
  Profile().set_turnrewardcount(ParameterInt("253"));
  Profile().set_shopadrewardtime(PackTime(NetworkTime::Now() + 4h));
  game.EnterHome();
  game.Wait(1.1f);
  EXPECT_FALSE(ShownNode("shopRewardObj"));
  Open(WindowKey::TurnRewardView);
  EXPECT_EQ(Label("rewardNumTxt"), Say(Texts::SpinsLeft, {0}));
  // Long enough for the advert to be ready and for a new day to begin. TurnRewardView stays open
  // all the while, so its label has to be renewed in place.
  PassTime(13h);
  LocalData::CheckNewDay();  // as the clock does now and then
  game.Wait(1.1f);
  EXPECT_EQ(Label("rewardNumTxt"), Say(Texts::SpinsLeft, {ParameterText("253")}));
  EXPECT_TRUE(ShownNode("shopRewardObj"));
}

TEST_F(Menus, TheBeetlePromisesNothingWithoutABoard) {
  Open(WindowKey::RankView);
  EXPECT_EQ(Label("emptyTxt"), Say(Texts::NoBoard));
  EXPECT_EQ(Label("descTxt"), "");
  EXPECT_FALSE(ShownNode("rewardBtn"));
}

TEST_F(Menus, SilverParcelsHoldDustTrinketsRecipesAndWeapons) {
  // The parcels are drawn by chance. A fixed seed makes the same ten come out in each run, and
  // they happen to hold all the kinds that are expected.
  LRandom::SetSeed(1);
  // Draws the contents of ten parcels and keeps the types alone. A set doesn't mind how often or
  // in which order a kind turns up.
  auto found = [] {
    std::set<uint32_t> kinds;
    for (int parcel = 0; parcel < 10; parcel++)
      for (const auto& item : ClientDataUtil::GetChestReward(ItemCFG::items[403].ParamValue2))
        kinds.insert(ItemCFG::items[item.itemid()].Type);
    return kinds;
  };
  std::set<uint32_t> kinds{ItemType::Accessory, ItemType::ElementEnergy, ItemCFG::items[301].Type,
                           ItemType::SkillRecipe, ItemType::Weapon};
  EXPECT_EQ(found(), kinds);
  // Once he holds every recipe there is none left to find, so that kind must drop out while the
  // others stay.
  for (const SkillRecipeVo& recipe : SkillRecipeCFG::items) ClientDataUtil::GainItem(recipe.Id, 1);
  kinds.erase(ItemType::SkillRecipe);
  EXPECT_EQ(found(), kinds) << "no recipe that he has";
}

TEST_F(Menus, AParcelIsGrantedAtOnceAndShownLater) {
  Profile().mutable_packagelist(1)->set_itemid(402);
  // Too few points to open the parcel, and the time is set to now so that none have gathered
  // since. The first press must therefore leave it in its slot, and the bottle has to fill up what
  // is missing.
  Profile().set_packagepoint(5);
  Profile().set_packagepointtime(PackTime(NetworkTime::Now()));
  ClientDataUtil::AddItmeNum(8, 1);
  Open(WindowKey::PackageView);
  Press({"noEmptyObj"});
  EXPECT_EQ(Profile().packagelist(1).itemid(), 402u);
  Press({"bottleBtn", "okBtn", "noEmptyObj"});
  // The essence is in the profile as soon as the parcel is opened, although the window that shows
  // it comes about two seconds later.
  uint32_t essence = LocalData::ElementEnergy();
  EXPECT_GT(essence, 0u);
  EXPECT_FALSE(IsOpen(WindowKey::ItemRewardView));
  game.Wait(2);
  EXPECT_TRUE(IsOpen(WindowKey::ItemRewardView));
  Restart();
  EXPECT_EQ(LocalData::ElementEnergy(), essence);
  EXPECT_EQ(Profile().packagepoint(), 0u);
  EXPECT_EQ(Profile().packagelist(1).itemid(), 0u);
}

TEST_F(Menus, NoRewardVanishesUnread) {
  auto cells = [] { return CountShown("itemIcon"); };
  auto tap = [this] {
    TapAt(game, {});
    game.Wait(0.1f);
  };
  // Two rewards, parted by bars. The bar at the end must not make a third, empty cell.
  Windows::Open(WindowKey::ItemRewardView, {"1_100|4_30|"});
  game.Wait(0.1f);
  tap();
  EXPECT_EQ(cells(), 2) << "the tap was meant for what was there before";
  game.Wait(0.4f);
  // Rewards that arrive while the window is open join those already there, 2 + 1 = 3, and its time
  // of grace starts anew. That is why the tap that follows at once doesn't close it.
  Windows::Open(WindowKey::ItemRewardView, {"11_1"});
  tap();
  EXPECT_EQ(cells(), 3);
  game.Wait(0.5f);
  tap();
  EXPECT_FALSE(IsOpen(WindowKey::ItemRewardView));
  Open(WindowKey::ItemRewardView, {"11_1"});
  // Closing has emptied the window. Without that the three earlier cells would turn up again
  // beside the new one.
  EXPECT_EQ(cells(), 1);
}

TEST_F(Menus, WhoHasPaidGetsItWhateverAWindowMakesOfTheNews) {
  // Stands for a window that fails when it hears that the balance has changed. It is subscribed
  // before the purchase, so its exception is thrown in the middle of the deal.
  struct Faulty {
    void Hear() { throw std::runtime_error("a window that is broken"); }
  } window;
  EventSubscriptions heard;
  heard.Add(EventType::UpdateMoney, {&window, &Faulty::Hear});
  ExpectError("a window that is broken");
  // With this count the draw hands over three weapons at once. A new profile is offered a choice
  // of one instead, as TheFirstDrawSurvivesARestartInEachState shows.
  Profile().set_randomweaponcount(2);
  LocalData::SetDiamond(1000);
  int weapons = Profile().weapons_size();
  Open(WindowKey::WeaponCardView);
  Press({"randomBtn"});
  heard.Clear();
  EXPECT_EQ(LocalData::Diamond(), 1000 - ParameterUInt("245"));
  EXPECT_EQ(Profile().weapons_size(), weapons + 3);
}

TEST_F(Menus, AGiftShowsWhatIsInIt) {
  // Goes through the labels of one name and keeps those that begin with an x. The others are
  // passed over without ending the search, which stops at the first index that isn't shown.
  auto counts = [](const char* label) {
    std::vector<std::string> shown;
    for (int i = 0; ShownNode(label, i); i++)
      if (std::string count = Label(label, i); count.starts_with('x')) shown.push_back(count);
    return shown;
  };
  const std::vector<std::string> basket = {"x100", "x2"};
  Open(WindowKey::ShopView);
  Press({"toggles2"});
  EXPECT_EQ(counts("itemNum"), (std::vector<std::string>{"x100", "x2", "x2", "x2"})) << "two gifts on the shelf";
  EXPECT_EQ(Label("itemName", 6), "Camp Basket");
  Windows::Close(WindowKey::ShopView);
  NetSend::BuyItem(ShopCFG::items[2016]);
  game.Wait(0.2f);
  EXPECT_EQ(counts("itemNum"), basket);
  EXPECT_EQ(LocalData::ElementEnergy(), 100u);
}

TEST_F(Menus, ATapOnAPrizeTellsWhatItIs) {
  Profile().set_rewardoffertaskid(1);
  auto tip = [] { return ShownNode("itemTip") ? ShownNode("itemTip")->GetInChildren<Text>()->text : "none"; };
  Open(WindowKey::TurnRewardView);
  TapOn(game, "itemIcon");
  EXPECT_EQ(tip(), "Dewdrop");
  Windows::Close(WindowKey::TurnRewardView);
  Open(WindowKey::RewardOrderView);
  TapOn(game, "itemRewardItems0");
  EXPECT_EQ(tip(), "Essence");
}

TEST_F(Menus, TheOrderCardSpeaksTheNewLanguage) {
  Open(WindowKey::RewardOrderView);
  std::string english = Label("desc");
  LanguageManager::SetLanguage(Language::German);
  EventSystem::DispatchEvent(EventType::UpdateLanguage);
  EXPECT_NE(Label("desc"), english);
  // The language is shared by the whole process, and other tests compare English texts, so it is
  // put back and the open card is told.
  LanguageManager::SetLanguage(Language::English);
  EventSystem::DispatchEvent(EventType::UpdateLanguage);
}

TEST_F(Menus, SealsThatAreSwappedForSyrupAreSeenToGoAndCome) {
  // Takes away whatever he has of item 11, so that hpItemGameObj can only appear because of the
  // swap.
  ClientDataUtil::ReduceItmeNum(11, 99);
  game.EnterHome();
  ClientDataUtil::AddItmeNum(10, 6);
  Open(WindowKey::RewardOrderView);
  Open(WindowKey::ExChangeView, {&ShopCFG::items[2210]});
  EXPECT_FALSE(ShownNode("hpItemGameObj"));
  Press({"addBtn", "exchangeBtn"});
  EXPECT_EQ(Label("tokenNum"), "1");
  EXPECT_TRUE(ShownNode("hpItemGameObj"));
}

TEST_F(Menus, AnOrderTakesASealAndPaysWhenItIsFinished) {
  ClientDataUtil::ReduceItmeNum(10, 99);
  // Two seals are just enough: one for the order that he gives up, which isn't returned, and one
  // for the order that he finishes. A third order can't be accepted, and so no task is left in the
  // end.
  ClientDataUtil::AddItmeNum(10, 2);
  Open(WindowKey::RewardOrderView);
  Press({"accepteBtn", "giveUpBtn", "okBtn", "accepteBtn"});
  Restart();
  const RewardOfferVo& order = RewardOfferCFG::items[Profile().rewardoffertaskid()];
  // Sets the progress to what the order asks for, which finishes it without a fight.
  Profile().set_rewardoffertasknum(order.ItemNum);
  Open(WindowKey::RewardOrderView);
  Press({"getBtn", "close", "accepteBtn"});  // no seal is left
  Restart();
  EXPECT_EQ(Profile().rewardoffertaskid(), 0u);
  EXPECT_EQ(LocalData::ElementEnergy(), Menu::AmountsOf(order.Reward).at(0).count);
}

TEST_F(Menus, TrinketsAreWornSwappedAndImproved) {
  LocalData::SetDiamond(60);
  LocalData::SetElementEnergy(60);
  Open(WindowKey::ItemView);
  Press({"itemPrefab:4", "equipBtn", "equipBtn"});
  EXPECT_EQ(hero().accessorys.Count(), 1) << "the second tap came too soon to take it off";
  EXPECT_EQ(ShownNode("selected")->Parent()->name, "itemEquipList0");
  EXPECT_TRUE(hero().isForbid);
  game.Wait(0.5f);
  // Slot 0 still holds 40101 after this, and the trinket just picked waits for a place. Pressing
  // the slot itself then puts 40401 there.
  Press({"itemPrefab", "equipBtn"});  // no slot is free
  EXPECT_EQ(ClientDataUtil::GetEquipItem(0), 40101u);
  Press({"itemEquipList0"});
  EXPECT_EQ(ClientDataUtil::GetEquipItem(0), 40401u);

  // The slot is still locked, so pressing it asks a question that names the 300 kills it takes and
  // the 0 he has made. He pays his 60 diamonds instead.
  Press({"itemEquipList1"});
  EXPECT_NE(Label("desc").find("300(0)"), std::string::npos);
  Press({"okBtn", "itemPrefab:3", "equipBtn", "upgradeOj", "upgradeBtn", "okBtn"});
  EXPECT_TRUE(ShownNode("toggles4")->Get<Toggle>()->IsOn()) << "dust is swapped in the shop";
  PressBackKey();
  Menu::Amount dust = Menu::AmountOf(AccessoryCFG::items["40101_0"].UpgradeMaterial);
  // Exactly what one step costs. With the 60 essence from above, the first press uses up
  // everything and a second one could only ask for more.
  ClientDataUtil::AddItmeNum(dust.itemId, dust.count);
  Press({"upgradeBtn", "upgradeBtn"});
  EXPECT_FALSE(IsOpen(WindowKey::MakeSureView)) << "the second tap came too soon to count";
  // The same checks before and after a restart: the first round looks at the running game, the
  // second at what was saved.
  for (int restarts : {0, 1}) {
    if (restarts) Restart();
    ASSERT_EQ(hero().accessorys.Count(), 2);
    // Compares addresses: the trinket in the second slot must be the table's own row for the
    // improved state, not a row with equal values.
    EXPECT_EQ(hero().accessorys[1].get(), &AccessoryCFG::items["40101_1"]);
    // The three numbers are unsigned, so a sum of 0 means that diamonds, essence and dust are all
    // used up.
    EXPECT_EQ(LocalData::Diamond() + LocalData::ElementEnergy() + ClientDataUtil::GetItemNum(dust.itemId), 0u);
  }
}

TEST_F(Menus, ASlotThatHisDeedsOpenTellsThePurseToo) {
  static int told;
  told = 0;
  // As many kills as the question for the second slot asks for, so it opens for his deeds.
  Profile().add_monsterkills()->set_killnum(300);
  Open(WindowKey::ItemView);
  EventSubscriptions heard;
  heard.Add(
      EventType::UpdateMoney, +[](const EventData&) { told++; });
  Press({"itemEquipList1", "okBtn"});
  heard.Clear();
  EXPECT_TRUE(ClientDataUtil::HasUnlockEquipSlot(1));
  EXPECT_EQ(told, 1);
}

TEST_F(Menus, AnUnlockingIsShortenedByAdvertsAndItsRestIsPaidByItsShare) {
  const AccessoryVo& row = AccessoryCFG::items["40404_0"];
  ASSERT_EQ(row.TimeCost, 4u * 3600);
  game.Wait(2);
  Open(WindowKey::ItemView, {1});
  Press({"qaView", "itemPrefab", "unlockBtn", "adsObj", "okBtn"});
  WatchAdvert();
  Restart();
  Open(WindowKey::ItemView, {1});
  Press({"skipBtn", "okBtn"});
  Restart();
  EXPECT_TRUE(Contains(Profile().unlockitems(), 40404));
  // After the advert half of the time is left, and the rest costs the same share of the full
  // price, rounded up. A TreasureCost of 25 would come to (25 + 1) / 2 = 13.
  EXPECT_EQ(LocalData::Diamond(), 100 - (row.TreasureCost + 1) / 2);
}

TEST_F(Menus, ARecipeIsComposedOnEitherPageAndTheHeroCastsIt) {
  OwnEverything();
  game.EnterHome();
  // Ten short of 300 essence. What is missing is paid in diamonds, five essence to one, so both
  // diamonds go. The 290 he has are not touched.
  LocalData::SetElementEnergy(290);
  LocalData::SetDiamond(2);
  Open(WindowKey::SkillView);
  EXPECT_EQ(SpellOf({1, 2, 3}), 103123u);
  Press({"skillItemPrefab:1", "composeBtn", "okBtn", "equipBtn"});
  EXPECT_EQ(SpellOf({1, 2, 3}), 104201u);
  EXPECT_EQ(Label("skillName:6"), Recipes::SkillName(SkillRecipeCFG::items[31201]));
  EXPECT_EQ(LocalData::Diamond(), 0u);
  EXPECT_EQ(LocalData::ElementEnergy(), 290u) << "dewdrops leave the essence alone";

  EXPECT_FALSE(ShownNode("composeTip"));
  // Exactly the cost of the next recipe. The balance is set directly, so the event has to be sent
  // for the open window to look again and show its tip.
  LocalData::SetElementEnergy(Menu::AmountOf(SkillRecipeCFG::items[31202].Cost).count);
  EventSystem::DispatchEvent(EventType::UpdateMoney);
  EXPECT_TRUE(ShownNode("composeTip")) << "before its page was ever opened";
  Press({"recipesOn", "itemPrefab", "composeBtn", "equipRepiceBtn"});
  EXPECT_FALSE(ShownNode("composeTip"));
  Press({"changeOn", "itemRepicePrefab:39", "transToBtn"});
  EXPECT_EQ(Label("spellName"), Recipes::SkillName(SkillRecipeCFG::items[31220]));
  Restart();
  EXPECT_EQ(SpellOf({1, 2, 3}), 104201u);
  EXPECT_EQ(ClientDataUtil::RecipeCondition(31202), 4);
  EXPECT_EQ(LocalData::ElementEnergy(), 0u);
}

TEST_F(Menus, TheBookListsTheSpellsOfHisWeaponWhateverItsFirstPageShows) {
  // Exactly three: the cell at index 2 is there and the one at index 3 is not.
  auto listsThreeSpells = [] { return ShownNode("currSkillPrefab:2") && !ShownNode("currSkillPrefab:3"); };
  ClientDataUtil::GainItem(31201, 1);
  FillPurse();
  Open(WindowKey::SkillView);
  EXPECT_TRUE(listsThreeSpells()) << "fire, water and both";
  Press({"qaView", "itemElementPrefab"});
  EXPECT_FALSE(listsThreeSpells());
  Press({"skillItemPrefab:1", "composeBtn", "equipBtn"});
  EXPECT_TRUE(listsThreeSpells());
}

TEST_F(Menus, ARecipeIsNewUntilHeHasLookedAtIt) {
  const SkillRecipeVo& recipe = SkillRecipeCFG::items[31201];
  ClientDataUtil::GainItem(recipe.Id, 1);
  Recipes::Held(recipe)->set_isnew(true);
  Open(WindowKey::SkillView);
  Press({"qaView"});  // which saves
  Restart();
  // An assertion that ends the test: had the mark been lost in the save, the check at the end
  // would hold without his ever looking.
  ASSERT_TRUE(Recipes::IsNew(recipe));
  Open(WindowKey::SkillView);
  Press({"itemElementPrefab", "skillItemPrefab:1"});
  Restart();
  EXPECT_FALSE(Recipes::IsNew(recipe));
}

TEST_F(Menus, TheTwoPagesRoundTheirPricesApart) {
  struct Case {
    const char* each;
    uint32_t missing, onEquipTab, inList;
  };
  // The products are 0.05, 12.5, 12, 3 and 0.004. The equip tab rounds to the nearest number, so
  // 0.05 is free there, while the list makes it 1. Both turn 12.5 into 13, leave whole products
  // alone, and drop 0.004.
  for (Case c :
       {Case{"0.05", 1, 0, 1}, {"0.5", 25, 13, 13}, {"0.5", 24, 12, 12}, {"0.2", 15, 3, 3}, {"0.001", 4, 0, 0}}) {
    SetParameter("159", c.each);
    EXPECT_EQ(Recipes::PriceOnEquipTab(c.missing), c.onEquipTab) << c.each << " * " << c.missing;
    EXPECT_EQ(Recipes::PriceInList(c.missing), c.inList) << c.each << " * " << c.missing;
  }
}

TEST_F(Menus, ThePanelOfCombinationsFollowsThePicks) {
  OwnEverything();
  game.EnterHome();
  auto count = [](const std::string& name) {
    int shown = 0;
    while (ShownNode(name + ":" + std::to_string(shown))) shown++;
    return shown;
  };
  EXPECT_EQ(ShownNode("bgRect")->Size(), Vec2());
  // The picks are shared state and changing them tells nobody, so each change here is followed by
  // its event.
  ClientData::elements.Add(2);
  EventSystem::DispatchEvent(EventType::SelectElement);
  EXPECT_EQ(count("skillElementGrid"), 4);
  EXPECT_EQ(count("skillOk"), 1);
  ClientData::elements.Add(6);  // not on his weapon
  EventSystem::DispatchEvent(EventType::SelectElement);
  EXPECT_EQ(count("skillElementGrid"), 1);
  EXPECT_EQ(count("wrongObj"), 1);
  EXPECT_EQ(count("skillOk"), 0);
  // The panel is faded out through its parent and stays in place, so the alpha is what tells
  // whether he can see it.
  auto isSeen = [] { return ShownNode("bgRect")->Parent()->alpha > 0; };
  EXPECT_TRUE(isSeen());
  game.Wait(4);
  EXPECT_FALSE(isSeen()) << "he keeps his choice, and has read where it leads";
}

TEST_F(Menus, TalentsTakeThePointsOfLevelsAndBoughtOnesNeverGoBelowNone) {
  ClientData::GetActor(1)->set_level(1);
  auto talents = [] { return ClientData::GetActor(1)->actortalent(); };
  ClientData::UpdateActorData();
  uint32_t health = hero().maxHp;
  Open(WindowKey::SkillTreeView);
  EXPECT_FALSE(ShownNode("addBtn:5")) << "eight talents need another one first";
  Press({"addBtn:1"});
  EXPECT_FALSE(ShownNode("addBtn"));
  EXPECT_EQ(talents().remaintalentpoint(), 0u);
  // One point is bought for 15 diamonds and spent at once. Together with the point of his first
  // level that makes two, worth 40 health.
  Press({"buyBtn", "buyBtn", "addBtn:1"});  // the second tap came too soon to count
  Restart();
  EXPECT_EQ(hero().maxHp, health + 40);
  Open(WindowKey::SkillTreeView);
  Press({"resetBtn", "okBtn"});
  EXPECT_EQ(hero().maxHp, health);
  EXPECT_EQ(Label("remainPointNum"), "Points left: 2");
  // 15 for the point and 50 for the reset leave 35. The bought point isn't lost by resetting,
  // which is why two are left to spend.
  EXPECT_EQ(LocalData::Diamond(), 100u - 15 - 50);
  Open(WindowKey::TalentTreeView);
  Press({"addBtn:16"});  // it asks for no other talent
  EXPECT_EQ(talents().talents_size(), 1);
}

TEST_F(Menus, TheFirstDrawSurvivesARestartInEachState) {
  Open(WindowKey::WeaponCardView);
  Press({"randomBtn"});
  // The second of the weapons on offer, kept as bytes, so that after two restarts it can be
  // compared in every field with the one he receives.
  std::string offer = Profile().randomweapons(1).SerializeAsString();
  Restart();
  Open(WindowKey::WeaponCardView);
  EXPECT_FALSE(ShownNode("randomBtn"));
  game.Wait(0.6f);
  Press({"selectBtn:1"});
  Restart();
  ASSERT_EQ(Profile().weapons_size(), 2);
  EXPECT_EQ(Profile().weapons(1).SerializeAsString(), offer);
  EXPECT_EQ(Profile().randomweapons_size(), 0);

  Open(WindowKey::WeaponEquipView);
  Press({"0", "equipBtn"});  // his own can't be chosen
  EXPECT_EQ(hero().elements.Count(), 2);
  for (int elements : {3, 2, 3}) {  // the one that he had before is chosen then
    // Picks an element before the weapon is changed, so that there is something for the change to
    // clear.
    SkillManager::AddElement(hero().elements[0]);
    Press({"1", "equipBtn", "equipBtn"});
    EXPECT_EQ(hero().elements.Count(), elements) << "the second tap came too soon to count";
    EXPECT_TRUE(!hero().currSkillData && ClientData::elements.IsEmpty()) << "he may lack that element now";
    game.Wait(0.5f);
  }
  Press({"weaponCardBtn", "randomBtn"});
  EXPECT_EQ(Profile().weapons_size(), 5);
  Press({"bagBtn", "salePairsBtn", "okBtn", "close", "toggleAll", "1", "saleBtn", "okBtn"});
  Restart();
  EXPECT_EQ(hero().elements.Count(), 3);
  EXPECT_EQ(Profile().weapons_size(), 2);
  // From 100 the draw takes 60. Three of the five weapons are sold, one for 8 and two for 12 each,
  // which makes 72.
  EXPECT_EQ(LocalData::Diamond(), 100u - 60 + 8 + 2 * 12);
}

TEST_F(Menus, ANoticeLeavesTheTitleOfTheQuestionBelowItReadable) {
  Profile().set_randomweaponcount(2);
  LocalData::SetDiamond(0);
  Open(WindowKey::WeaponCardView);
  Press({"randomBtn"});
  Node *notice = ShownNode("noticeBg"), *title = SceneTree::Find<MakeSureView>()->node->FindDeep("plate");
  // The distance between the two centres must exceed half of both heights together, or the boxes
  // would overlap. Heights of 60 and 40 need more than 50.
  EXPECT_GT(notice->WorldPosition().y - title->WorldPosition().y, (notice->Size().y + title->Size().y) / 2);
}

TEST_F(Menus, TheCarriedWeaponKeepsItsNameBesideAFullDrawer) {
  OwnEverything();
  Open(WindowKey::WeaponEquipView);
  EXPECT_EQ(Label("carriedName"), "Stew Ladle");
}

TEST_F(Menus, ATapIsHeardOnceWhetherItsButtonHasASoundOrNot) {
  auto timesHeard = [&](const std::string& button, const char* audioKey) {
    auto& players = AudioManager::Instance()->audioPlayers;
    // Clears the clip of each player first, or a sound left from an earlier press would be counted
    // again.
    for (AudioPlayer* player : players) player->Play3(nullptr, false);
    Press({button});
    auto clip = LoadClip("Sounds/" + AudioCFG::items[audioKey].Value);
    return std::ranges::count_if(players, [&](AudioPlayer* player) { return player->audioSource->clip == clip; });
  };
  EXPECT_EQ(timesHeard("elementNormal", "2001"), 0);
  EXPECT_EQ(timesHeard("settingBtn", "2001"), 1);
  EXPECT_EQ(timesHeard("joystickToggle", "2001"), 1);
  EXPECT_EQ(timesHeard("joystickToggle", "2001"), 1);
  EXPECT_EQ(timesHeard("cdkeyBtn", "2001"), 1);
  EXPECT_EQ(timesHeard("close", "2002"), 1);
}

TEST_F(Menus, VesselsArePagedInTheOrderOfTheirCorksAndEntered) {
  for (uint32_t key : {50004, 50001, 50007}) Profile().add_usedworldkeys(key);
  Open(WindowKey::StoryLevelView);
  EXPECT_FALSE(ShownNode("preBtn"));
  // Three keys make three pages. There is no way back from the first and no way on from the last,
  // which is the vessel of key 50007 and leads to world 7.
  Press({"nextBtn", "nextBtn"});
  EXPECT_FALSE(ShownNode("nextBtn"));
  Press({"enterBtn"});
  game.Run(5);
  EXPECT_EQ(LocalData::battleData->gamemode(), GameOldProto::Challenge);
  EXPECT_EQ(LocalData::battleData->world(), 7u);
}

TEST_F(Menus, EveryCorkIsShownAfterAPauseAndGoesByItself) {
  for (uint32_t key = 50001; key <= 50009; key++) {
    ClientDataUtil::GetKey(key);
    // The cork comes up between 1.9 and 2.1 seconds after the key is gained and must be gone again
    // by 5.1. Label answers "(hidden)" for a node that isn't shown.
    game.Wait(1.9f);
    EXPECT_EQ(Label("keyDesc"), "(hidden)");
    game.Wait(0.2f);
    EXPECT_NE(Label("keyDesc").find(Menu::ItemName(key)), std::string::npos);
    game.Wait(3);
    EXPECT_FALSE(IsOpen(WindowKey::WorldKeyView));
  }
}

TEST_F(Menus, ACorkHurtsNobodyHoldsNoFriendAndWaitsForTheOfferToRevive) {
  game.EnterRoom();
  uint32_t frame = GameLogic::gameLogicFrame;
  ClientDataUtil::GetKey(50001);
  // Pause and showing together last about five seconds, and the frame counter stands still
  // throughout. At 5.2 seconds the battle has gone on.
  game.Wait(4.9f);
  EXPECT_EQ(GameLogic::gameLogicFrame, frame) << "the battle rests";
  game.Wait(0.3f);
  EXPECT_GT(GameLogic::gameLogicFrame, frame);

  // With friends in the battle it can't be halted for one player. The cork is shown all the same,
  // but it neither pauses, counts as an open window, nor catches a touch in the middle of the
  // screen.
  GameData::isMultPlayer = true;
  ClientDataUtil::GetKey(50002);
  game.Wait(2.1f);
  EXPECT_TRUE(ShownNode("keyDesc") && !GameLogic::isPause);
  EXPECT_FALSE(Windows::IsAnyOpen()) << "his stick and his keys move him";
  EXPECT_FALSE(HitTest({}));
  // This flag is shared too, and the rest of the test is about a player on his own.
  GameData::isMultPlayer = false;
  Windows::Close(WindowKey::WorldKeyView);

  game.Hero()->Die();
  // The key comes while he lies dead and the result window is up. Its cork is held back and
  // appears as soon as he is revived.
  ClientDataUtil::GetKey(50003);
  EXPECT_TRUE(IsOpen(WindowKey::LevelResultView) && !IsOpen(WindowKey::WorldKeyView));
  game.Hero()->Revive();
  EXPECT_TRUE(IsOpen(WindowKey::WorldKeyView));
}

TEST_F(Menus, TheBagOfARunListsCoinsFirstAndHoldsTheBattle) {
  game.EnterRoom();
  hero().goldCoin = 37;
  hero().lockAccessorys.Add(40301);
  for (int parcel = 0; parcel < 20; parcel++) hero().packages.Add(401);  // more than it has cells
  hero().rewardWeapons.Add(90021);
  Open(WindowKey::ItemBagView);
  uint32_t frame = GameLogic::gameLogicFrame;
  game.Wait(1);
  EXPECT_EQ(GameLogic::gameLogicFrame, frame);
  EXPECT_EQ(ShownNode("rewardPrefab")->Child("itemNum")->Get<Text>()->text, "x37");
  Press({"rewardPrefab:1"});
  // The weapon was added last and is still found in the second cell, right after the coins, so the
  // twenty parcels can't push it out.
  EXPECT_EQ(ShownNode("itemTip")->Child("itemName")->Get<Text>()->text, Menu::ItemName(90021));
  PressBackKey();
  game.Wait(1);
  EXPECT_GT(GameLogic::gameLogicFrame, frame);
  EXPECT_FALSE(hero().isForbid);
}

// Needs no running game, hence no fixture: these functions depend on the language alone. Shares
// are given in tenths of a percent, so 300 is 30% and 25 is 2.5%. Energy is given in hundredths,
// so 812 is 8.12 and trailing zeros are dropped.
TEST(MenuWords, SharesAndEnergyAreWrittenAsTheLanguageWritesThem) {
  struct Case {
    Language language;
    const char *whole, *tenths, *energy;
  };
  // German has a no-break space before the percent sign, which looks like a plain space when a
  // comparison fails.
  for (const Case& c : {Case{Language::English, "30%", "2.5%", "1 0.5 0.05 8.12"},
                        {Language::German, "30\u00a0%", "2,5\u00a0%", "1 0,5 0,05 8,12"},
                        {Language::Russian, "30%", "2,5%", "1 0,5 0,05 8,12"}}) {
    LanguageManager::SetLanguage(c.language);
    EXPECT_EQ(Menu::Percent(300), c.whole);
    EXPECT_EQ(Menu::Percent(25), c.tenths);
    EXPECT_EQ(Menu::Energy(100) + " " + Menu::Energy(50) + " " + Menu::Energy(5) + " " + Menu::Energy(812), c.energy);
  }
  LanguageManager::SetLanguage(Language::English);
}

TEST_F(Menus, ANameWithLettersThatNoFontHasIsRefused) {
  Open(WindowKey::ModifyNameView);
  // Types a name, confirms it and tells whether the profile has taken it. The refused name is
  // tried first, and the window must stay open for the second one.
  auto rename = [&](const char* name) {
    ShownNode("inputField")->Get<InputField>()->SetText(name);
    Press({"okBtn"});
    return Profile().nickname() == name;
  };
  EXPECT_FALSE(rename("Mara🔥"));
  EXPECT_TRUE(rename("Mara 火 ไฟ"));
}
