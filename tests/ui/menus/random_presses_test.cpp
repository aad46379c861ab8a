// Presses whatever can be pressed, twice in a row, and keeps the books of every press.
#include <random>

#include "data/tables/shop_tables.h"
#include "engine/ui/button.h"
#include "scene/home/npc.h"
#include "tests/ui/menus/at_the_menus.h"
#include "ui/battle/main_ui.h"
#include "ui/menus/menu_parts.h"

using GameOldProto::UserData;

namespace {
// What one press has cost. A default Price means that nothing was paid, and since both currencies
// are compared, the right number in the wrong currency doesn't match.
struct Price {
  uint32_t diamonds = 0, essence = 0;
  bool operator==(const Price&) const = default;
};
// Item 1 is paid in diamonds and anything else is taken for essence, so it is to be called with
// prices in those two alone.
Price PriceOf(Menu::Amount amount) { return amount.itemId == 1 ? Price{amount.count} : Price{0, amount.count}; }

// Something that the player has gained, and every price at which it is to be had. Most things can't be found.
struct Gain {
  std::string what;
  std::vector<Price> prices;
  bool canBeFound = false;
};

// Essence and revive tickets have fields of their own and are looked up first, then the stacks of
// items. What isn't stacked is counted by its id among dresses, recipes and weapons. An item that
// he lacks gives 0.
uint32_t Holding(const UserData& profile, uint32_t itemId) {
  if (itemId == 4) return profile.elementenergy();
  if (itemId == 7) return profile.reviveticket();
  if (auto* stack = Find(profile.iteminfos(), &GameOldProto::ItemInfo::itemid, itemId)) return stack->itemnum();
  uint32_t count = Contains(profile.dresses(), itemId);
  for (auto& recipe : profile.skillrecipes()) count += recipe.id() == itemId;
  for (auto& weapon : profile.weapons()) count += weapon.weaponid() == itemId;
  return count;
}

int Parcels(const UserData& profile) {
  return int(std::ranges::count_if(profile.packagelist(), [](auto& slot) { return slot.itemid() != 0; }));
}

// Compares two profiles and lists what the second has more of. It knows nothing of the press in
// between, so things that also come from rewards are marked as such.
void AddGoods(const UserData& before, const UserData& after, std::vector<Gain>& gains) {
  for (const ShopVo& good : ShopCFG::items) {
    if (good.Type == GoodType::Exchange || good.CostType != PaidBy::Diamonds) continue;
    // Goods that aren't plain items get the id 0, and for them the number of unlocked items is
    // compared instead. For a gift the first thing inside stands for the whole.
    Menu::Amount sold{good.Type == GoodType::Item ? ToUInt(good.Parameter) : 0, good.Num};
    if (std::vector<Menu::Amount> inside = Menu::InsideOf(sold.itemId); !inside.empty()) sold = inside[0];
    // The numbers are unsigned: if he has less than before, the difference wraps to a huge one and
    // doesn't match what was sold.
    uint32_t more = sold.itemId ? Holding(after, sold.itemId) - Holding(before, sold.itemId)
                                : uint32_t(after.unlockitems_size() - before.unlockitems_size());
    if (more == sold.count) gains.push_back({"goods", {{good.Price}}, true});
  }
  for (const DressVo& dress : DressCFG::items)
    if (dress.IsExchange && Holding(after, dress.Id) == Holding(before, dress.Id) + 1)
      gains.push_back({"dress", {PriceOf(Menu::AmountOf(dress.CostBall))}, true});
  // Three weapons may also come out of a parcel.
  if (after.weapons_size() == before.weapons_size() + 3)
    gains.push_back({"draw", {{ParameterUInt("245")}}, Parcels(after) < Parcels(before)});
  // A new day starts the count of spins again, so it is then compared with 0. With 3 before and 1
  // after, that is one spin and not none.
  bool isSameDay = IsSameDay(UnpackTime(before.loginlasttime()), UnpackTime(after.loginlasttime()));
  for (int32_t spin = isSameDay ? before.turnrewardcount() : 0; spin < after.turnrewardcount(); spin++)
    gains.push_back({"spin", {{0, ParameterUInt("251")}}, true});
}

void AddHeroGains(const UserData& before, const UserData& after, std::vector<Gain>& gains) {
  // New heroes are appended, so those from the old size on are the ones gained. The loop below
  // relies on the same order.
  for (int i = before.actors_size(); i < after.actors_size(); i++) {
    const PlayerVo& row = PlayerCFG::items[after.actors(i).key()];
    gains.push_back({"hero", {PriceOf({row.UnlockType == HeroPrice::Diamonds ? 1u : 4u, ToUInt(row.UnlockValue)})}});
  }
  for (int i = 0; i < before.actors_size(); i++) {
    const GameOldProto::Actor &was = before.actors(i).value(), &is = after.actors(i).value();
    // The price rises with the number of points: going from 2 to 3 is paid by row 3.
    for (uint32_t point = was.actortalent().totaltalentpoint(); point < is.actortalent().totaltalentpoint(); point++)
      gains.push_back({"point", {{TalentPointCFG::items[point + 1].Cost}}});
    if (is.actortalent().talents_size() < was.actortalent().talents_size())
      gains.push_back({"reset", {{ParameterUInt("204")}}});
    // Diamonds first, then essence, by slot. The fourth slot may also open without payment once he
    // has three world keys.
    const Price slotPrices[] = {{}, {60}, {0, 600}, {120}, {150}};
    for (int slot = 0; slot < 5; slot++)
      if (is.equipslot(slot).locktype() != was.equipslot(slot).locktype())
        gains.push_back({"slot", {slotPrices[slot]}, slot == 3 && before.usedworldkeys_size() >= 3});
  }
}

void AddCrafts(const UserData& before, const UserData& after, std::vector<Gain>& gains) {
  for (auto [id, level] : after.accessorylevelinfo())
    for (uint32_t from = before.accessorylevelinfo().contains(id) ? before.accessorylevelinfo().at(id) : 0;
         from < level;)
      gains.push_back({"star", {PriceOf(Menu::AmountOf(AccessoryCFG::items[TableKey(id, from++)].UpgradePrice))}});
  for (auto& recipe : before.skillrecipes()) {
    if (recipe.iscompose() || ClientDataUtil::RecipeCondition(recipe.id()) < 3) continue;
    uint32_t cost = Menu::AmountOf(SkillRecipeCFG::items[recipe.id()].Cost).count, has = before.elementenergy();
    // If his essence is enough he pays with it, else the missing part costs diamonds, five essence
    // to one and rounded up. Missing 10 gives (10 + 4) / 5 = 2.
    gains.push_back({"recipe", {has >= cost ? Price{0, cost} : Price{(cost - has + 4) / 5}}});
  }
  for (auto& place : before.unlockingitems()) {
    if (!place.itemid() || !Contains(after.unlockitems(), place.itemid())) continue;
    gains.push_back({"unlocking", {}, true});
    // What is left of the time is paid by its share, which can't be told from the profiles. So any
    // price from 1 up to the full one is accepted, and nothing at all if the time ran out.
    for (uint32_t share = 1; share <= AccessoryCFG::items[TableKey(place.itemid(), 0)].TreasureCost; share++)
      gains.back().prices.push_back({share});
  }
}

// Play chooses what to do next, PressTwice copies the profile before a tap, and Audit then
// compares it with the live one: what was paid must fit what was gained. The draws come from one
// generator with a fixed seed, so a failing run can be repeated as long as the order of draws
// stays the same.
class RandomPresses : public AtTheMenus {
 protected:
  // The bound must be above 0, since it divides.
  int Draw(size_t below) { return int(chance() % below); }

  static bool LeavesCamp(const Node& button) { return button.name == "enterBtn" || button.name == "startBtn"; }

  // Mostly not the ways out, or he would never get far.
  Node* PickButton() {
    std::vector<Node*> buttons;
    UIRoot::Instance->window->Visit([&](Node* node) {
      if (!(node->Get<Button>() || node->Get<Toggle>()) || !node->IsActive() || LeavesCamp(*node)) return;
      if (node->GetInParents<BaseView>()->uiKey == WindowKey::MainUI || !IsReachable(node)) return;
      bool isCell = node->GetInParents<ScrollRect>(), leaves = node->name == "close" || node->name == "cancelBtn";
      // A button is entered several times to make it likelier. Three common ones, one cell and one
      // cross give 3 * 8 + 2 + 1 = 27 entries, so the cross is drawn once in 27 times.
      buttons.insert(buttons.end(), leaves ? 1 : isCell ? 2 : 8, node);
    });
    return buttons.empty() ? nullptr : buttons[size_t(Draw(buttons.size()))];
  }

  // Goes up to somebody in the camp, who opens his window himself. Friends are left to the tests of the network.
  void TalkToAny() {
    constexpr uint32_t gateKeeper = 2001;
    CloseAll();
    std::vector<Npc*> folk = SceneTree::Current()->GetAll<Npc>();
    std::erase_if(folk, [](Npc* npc) { return !npc->npc_Base || npc->npcVo->Id == gateKeeper; });
    Ptr<BaseObject> chosen = folk.at(size_t(Draw(folk.size())))->npc_Base;
    game.Hero()->SetPosition(chosen->logicPosition - LVector2(0, 0.1_lf));
    game.Run(10);  // sooner, a press is still for whom he stood beside
    if (Node* button = ShownNode("dialogBtn"); button && IsReachable(button)) TapOn(game, "dialogBtn");
    game.Wait(1);
  }

  void OpenAny() {
    using K = WindowKey;
    const char* keys[] = {K::ActorView,      K::DressView,      K::ShopView,        K::TurnRewardView,
                          K::MysteryView,    K::PackageView,    K::RewardOrderView, K::ItemView,
                          K::ItemBagView,    K::SkillView,      K::SkillTreeView,   K::TalentTreeView,
                          K::StoryLevelView, K::WeaponCardView, K::WeaponBagView,   K::WeaponEquipView,
                          K::StelaInfoView};
    CloseAll();
    const char* key = keys[Draw(std::size(keys))];
    std::string hero = std::to_string(1 + Draw(PlayerCFG::items.size()));
    // Compared as a string, since two equal literals need not have the same address.
    Open(key, key == std::string(K::ActorView) ? Parameters{hero} : Parameters());
  }

  // As a player would: the back key where it works, else the cross.
  void CloseAll() {
    // Some things cover the screen without counting as open windows, so they are looked for by
    // name. The limit turns a window that won't close into a failure instead of an endless loop.
    for (int tries = 0; Windows::IsAnyOpen() || ShownNode("tileTxt") || ShownNode("cluesBtn"); tries++) {
      ASSERT_LT(tries, 200) << "a window can't be left";
      PressBackKey();
      for (const char* name : {"close", "close:1", "cancelBtn", "cluesBtn"})
        if (Node* button = ShownNode(name); button && IsReachable(button)) TapAt(game, button->WorldPosition().XY());
    }
    EXPECT_FALSE(hero().isForbid);
  }

  void Audit(const UserData& before, const std::string& pressed) {
    UserData after = Profile();
    if (after.turnrewardcount() != before.turnrewardcount()) {  // the prize of a spin is no part of the deal
      if (Menu::surprise.itemId == 1) after.set_diamond(after.diamond() - Menu::surprise.count);
      if (Menu::surprise.itemId == 4) after.set_elementenergy(after.elementenergy() - Menu::surprise.count);
    }
    SCOPED_TRACE("after pressing " + pressed);
    // Diamonds are read from the running total of what was spent, as the balance may also have
    // risen in the same press. Essence has no such total: its loss is taken, and a rise counts as
    // nothing paid.
    Price paid{after.costdiamondtotal() - before.costdiamondtotal(),
               before.elementenergy() - std::min(before.elementenergy(), after.elementenergy())};
    std::vector<Gain> gains;
    for (auto add : {AddGoods, AddHeroGains, AddCrafts}) add(before, after, gains);
    bool isExplained = paid == Price();
    int mustBePaid = 0;
    for (const Gain& gain : gains) {
      bool fits = std::count(gain.prices.begin(), gain.prices.end(), paid);
      isExplained |= fits;
      if (fits) bought.insert(gain.what);
      mustBePaid += !gain.canBeFound;
      EXPECT_TRUE(fits || gain.canBeFound) << gain.what << " for " << paid.diamonds << " and " << paid.essence;
    }
    EXPECT_TRUE(isExplained) << paid.diamonds << " and " << paid.essence << " were paid for nothing";
    // One tap makes one deal. Two gains that must be paid would both match the same single
    // payment, and one of them would have been free.
    EXPECT_LE(mustBePaid, 1);
    EXPECT_LE(paid.diamonds, before.diamond());
    EXPECT_GE(after.diamond(), before.diamond() - paid.diamonds);
    if (paid != Price()) {
      EXPECT_EQ(after.diamond(), before.diamond() - paid.diamonds);
      bool isPurseSeen = IsOpen(WindowKey::MainUI);  // not behind the shop's surprise
      EXPECT_TRUE(!isPurseSeen || MainUI::Instance->diamondNum->text == std::to_string(after.diamond()));
      EXPECT_TRUE(!isPurseSeen || MainUI::Instance->energyNum->text == std::to_string(after.elementenergy()));
    }
    CheckHoldings(after);
  }

  static void CheckHoldings(const UserData& profile) {
    // Taking more from an unsigned balance than it holds wraps round: 5 - 6 gives 4294967295. No
    // honest balance in these runs comes near a million.
    constexpr uint32_t wrapped = 1'000'000;
    for (uint32_t balance : {profile.diamond(), profile.elementenergy(), profile.packagepoint()})
      EXPECT_LT(balance, wrapped);
    for (auto& stack : profile.iteminfos()) EXPECT_LT(stack.itemnum(), wrapped);
    // A set drops repeated entries, so an equal size means that nothing is listed twice.
    for (auto* once : {&profile.unlockitems(), &profile.dresses()})
      EXPECT_EQ(std::set(once->begin(), once->end()).size(), size_t(once->size()));
    for (auto& owned : profile.actors()) {
      EXPECT_LE(owned.value().actortalent().remaintalentpoint(), owned.value().actortalent().totaltalentpoint());
      EXPECT_EQ(std::count_if(profile.weapons().begin(), profile.weapons().end(),
                              [&](auto& weapon) { return weapon.actorid() == owned.key(); }),
                1);
    }
  }

  void PressTwice(Node* button) {
    // Name and place are taken before the first tap, because the button may be gone after it.
    std::string name = button->GetInParents<BaseView>()->uiKey + "/" + button->name;
    Vec2 place = button->WorldPosition().XY();
    int spins = Profile().turnrewardcount();
    for (int tap = 0; tap < 2; tap++) {
      // The second tap hits whatever lies there now, perhaps a button of a new window. The pair
      // ends early if that is nothing, a way out of the camp or the main screen.
      Node* under = HitTest(place);
      auto* view = under && !LeavesCamp(*under) ? under->GetInParents<BaseView>() : nullptr;
      if (!view || view->uiKey == WindowKey::MainUI) break;
      UserData before = Profile();
      TapAt(game, place);
      Audit(before, name);
    }
    if (IsOpen(WindowKey::PostcardView) && Draw(2)) game.Wait(5.2f);
    game.Wait(0.05f);
    if (Profile().turnrewardcount() != spins) game.Wait(3.1f);  // until its prize is shown
  }

  void Play(int presses, const std::function<void()>& earn) {
    // Stops at the first failure, since one broken deal would make later books wrong too.
    for (int press = 0; press < presses && !HasFailure(); press++) {
      Node* button = PickButton();
      if (button && Draw(40)) PressTwice(button);
      else Draw(2) ? TalkToAny() : OpenAny();
      if (Draw(12) == 0) game.Wait(0.5f);
      if (Draw(60) == 0) PassTime(std::chrono::hours(1));
      if (Draw(30) == 0) PressBackKey();
      // Not while a question is open, so the balances don't change between the asking and the
      // answer.
      if (Draw(25) == 0 && !IsOpen(WindowKey::MakeSureView) && !IsOpen(WindowKey::ComposeRepiceDiamondView)) earn();
      if (Draw(20) == 0)
        for (ScrollRect* list : UIRoot::Instance->window->GetAll<ScrollRect>())
          if (list->IsShown() && list->vertical) list->SetVerticalPosition(float(Draw(5)) / 4);
    }
    game.Wait(3.1f);
    CloseAll();
  }

  // Every deal was saved when it was made. Only spins are forgotten, if the hours that passed made a new day.
  void ExpectSameAfterRestart() {
    UserData before = Profile();
    Restart();
    if (!IsSameDay(UnpackTime(before.loginlasttime()), NetworkTime::Now())) before.set_turnrewardcount(0);
    std::vector<Gain> lost;
    // The arguments are turned round: the reloaded profile comes first, so whatever is listed as
    // gained is something he had before the restart and has no longer.
    for (auto add : {AddGoods, AddHeroGains, AddCrafts}) add(Profile(), before, lost);
    for (const Gain& gain : lost) ADD_FAILURE() << gain.what << " was not saved";
    EXPECT_EQ(Profile().diamond(), before.diamond());
    EXPECT_EQ(Profile().elementenergy(), before.elementenergy());
    EXPECT_EQ(Profile().weapons_size(), before.weapons_size());
  }

  std::mt19937 chance{7};
  std::set<std::string> bought;
};
}  // namespace

TEST_F(RandomPresses, OfAPoorPlayer) {
  Play(2000, [&] {
    LocalData::SetDiamond(uint32_t(Draw(200)));
    LocalData::SetElementEnergy(uint32_t(Draw(500)));
    ClientDataUtil::AddItmeNum(301 + uint32_t(Draw(9)), 2);
    // These changes are made past the shop, so they are saved here. Otherwise the comparison after
    // the restart could find an older purse.
    LocalData::SaveUserData();
  });
  ExpectSameAfterRestart();
  // Without enough kinds of deals the run would have passed by doing nothing.
  EXPECT_GE(bought.size(), 5u);
}

TEST_F(RandomPresses, OfARichPlayer) {
  FillPurse();
  Play(1200, [] {});
  // The second half starts with everything owned, which leads to pages that the first half may not
  // reach.
  OwnEverything();
  LocalData::SaveUserData();
  Restart();
  Play(1200, [] {});
  ExpectSameAfterRestart();
  EXPECT_GE(bought.size(), 8u);
}
