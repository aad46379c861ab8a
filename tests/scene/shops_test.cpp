// Altars, markets, the refill machine and the peddler, with their real rows.
#include "actors/body/actor_data.h"
#include "actors/body/actor_factory.h"
#include "actors/commands/lock_step_util.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "data/tables/tuning.h"
#include "map/drops/drops.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "scene/shops/scene_func_altar.h"
#include "scene/shops/scene_func_black_market.h"
#include "tests/scene/trap_room.h"
#include "tests/ui/menu_play.h"
#include "ui/windows/make_sure_view.h"
#include "ui/world/black_market_buy_title.h"
#include "ui/world/title_render.h"

namespace {
// A TrapRoom in which shops are placed and used, with an ear for the toasts. A refusal is judged
// by the toast together with what the player still owns.
class Shops : public testing::Test, public TrapRoom {
 protected:
  using TrapRoom::Run;
  Shops() : TrapRoom(Views::Unseen) { events.Add(EventType::ShowMsg, {this, &Shops::Hear}); }
  // The handler is bound to this object, so it must be gone before the object is.
  ~Shops() override { events.Clear(); }

  // Puts the buyer, by default the hero, onto the thing, gives it two steps to notice him and then
  // lets him act. Older toasts are forgotten just before, so told holds the answer to this action
  // alone. No step follows; what takes time needs a Run in the test.
  void Use(Ptr<BaseObject> thing, Ptr<ActorBase> buyer = nullptr) {
    if (!buyer) buyer = Hero();
    buyer->SetPosition(thing->logicPosition);
    Run(2);
    told.clear();
    ProcessActionUtil::ProcessEvent(buyer);
  }
  bool WasTold(const char* textKey) const { return told == LanguageManager::GetText(textKey); }

  // A second player with a copy of our own info and the next uid. His record joins
  // GameData::actorDatas before his body is made, and the tests of the shared altars count on
  // finding him there.
  Ptr<ActorBase> AddFriend() {
    GameOldProto::PlayerInfo info = ClientData::GetPlayerInfo();
    Ptr<ActorData> record = ClientData::CreateActorData(Record().uid + 1, info);
    GameData::actorDatas.Add(record);
    return ActorFactory::CreatePlayer(record, Place(8, 0), Record().campType, CurrentRoom());
  }

  std::string told;

 private:
  void Hear(const EventData& toast) { told = toast.data.Get<Notice>().text; }
  EventSubscriptions events;
};

// Needs an offer with a row; the empty stand of an altar has none.
uint32_t ElementOf(Ptr<SceneFuncAltarItem> offer) { return offer->itemVo->SubType; }
}  // namespace

TEST_F(Shops, WhatAHeroMayBuyShowsAboveHim) {
  // The first offer is an element the hero already carries, which is why the growth sign is
  // expected over it.
  Ptr<SceneFuncAltarItem> offer = Put<SceneFuncAltar>("altar")->sceneFuncAltarItem1;
  auto raised = [] { return SceneTree::Current()->Child("raisedGood"); };
  // Stands the hero the given distance below the offer: at 1 he is too far off, at 0 he is upon
  // it.
  auto come = [&](LFloat away) {
    Hero()->SetPosition(offer->logicPosition + LVector2(0, -away));
    Run(2);
  };
  come(1);
  EXPECT_FALSE(raised());
  come(0);
  ASSERT_TRUE(raised());
  EXPECT_GT(raised()->position.y, Hero()->view->FindDeep("HeadPos")->WorldPosition().y);
  EXPECT_TRUE(raised()->Child("growth")->IsActive()) << "he carries it already";
  come(1);
  EXPECT_FALSE(raised());
  come(0);
  // Sold from under him: he has not moved, so the picture must go because of the offer and not
  // because of a step away.
  offer->Kill();
  Run(2);
  EXPECT_FALSE(raised()) << "sold";
}

TEST_F(Shops, AloneTheAltarSellsOneCarriedAndOneNewElement) {
  auto altar = Put<SceneFuncAltar>("altar");
  auto carried = altar->sceneFuncAltarItem1, other = altar->sceneFuncAltarItem2;
  EXPECT_TRUE(Record().elements.Contains(ElementOf(carried)));
  EXPECT_FALSE(Record().elements.Contains(ElementOf(other)));
  Run(1);
  EXPECT_TRUE(carried->view->Child("growth")->IsActive());
  EXPECT_FALSE(other->view->Child("growth")->IsActive());
  // One coin short. The refusal must leave gold, element level and offer as they were.
  Record().goldCoin = carried->costMoney - 1;
  Use(carried);
  EXPECT_TRUE(WasTold(Texts::NotEnoughButtons));
  EXPECT_EQ(Record().goldCoin, carried->costMoney - 1);
  EXPECT_EQ(Record().ElementLevel, 0u);

  // Exactly both prices together, so an empty purse at the end shows that each was taken once and
  // in full.
  Record().goldCoin = carried->costMoney + other->costMoney;
  Use(carried);
  Use(other);
  EXPECT_EQ(Record().goldCoin, 0u);
  // The carried element raises the level by one, while the new one is added at the end of the list
  // without raising it.
  EXPECT_EQ(Record().ElementLevel, 1u);
  EXPECT_EQ(Record().elements.Last(), ElementOf(other));
  EXPECT_TRUE(SceneTree::FindNode("showItemHp") || SceneTree::FindNode("showItemAttack"));
  Run(40);
  EXPECT_TRUE(All<SceneFuncAltarItem>().IsEmpty());
}

TEST_F(Shops, AnAltarWithNothingToOfferHasAnEmptyStand) {
  // With all six carried there is no new element left. The second stand still exists, but its row
  // is null.
  Record().elements = {1, 2, 3, 4, 5, 6};
  EXPECT_FALSE(Put<SceneFuncAltar>("altar")->sceneFuncAltarItem2->itemVo);
}

TEST_F(Shops, AnAltarThatCanBeSpokenToEndsThatWhenItIsRenewed) {
  auto altar = Put<SceneFuncAltar>("altar");
  StandOn(0, 0);
  // Both offers go first, so that the hero in the middle has nothing to act on until the altar
  // itself can be used.
  altar->sceneFuncAltarItem1->Kill();
  altar->sceneFuncAltarItem2->Kill();
  Run(2);
  EXPECT_FALSE(Record().actionItem);
  altar->canUse = true;
  Run(1);
  EXPECT_EQ(Record().actionItem, altar);
  EventSystem::DispatchEvent(EventType::UpdateFreshAltar);
  Run(1);
  EXPECT_FALSE(Record().actionItem);
}

TEST_F(Shops, TheAltarTakesNoGoldForAnElementThatCannotGrow) {
  auto carried = Put<SceneFuncAltar>("altar")->sceneFuncAltarItem1;
  Record().ElementLevel = ParameterUInt(Tuning::HighestElementLevel);
  // Exactly the price, so that the refusal can come only from the element level and not from the
  // purse.
  Record().goldCoin = carried->costMoney;
  Use(carried);
  EXPECT_TRUE(WasTold(Texts::ElementIsGrown));
  EXPECT_EQ(Record().goldCoin, carried->costMoney);
  EXPECT_FALSE(carried->isRemove);
}

TEST_F(Shops, WhoSpendsHisGoldWhileHeIsAskedWhatToGiveGetsNothing) {
  auto offer = Put<SceneFuncAltar>("altar")->sceneFuncAltarItem2;
  Record().elements = {1, 2, 3};
  // A fixed row in place of the drawn one, so that the element to be gained is known to be 4.
  offer->itemVo = &ItemCFG::items[20004];
  Record().goldCoin = offer->costMoney;
  Use(offer);
  // Using the offer only asked him which element to give, since his three places are taken. The
  // price has to be checked again when he answers, or he would get the element for one coin too
  // few.
  Record().goldCoin--;
  ProcessActionUtil::ReplaceElement(Hero(), 1);
  EXPECT_EQ(Record().elements, (List<uint32_t>{1, 2, 3}));
  EXPECT_TRUE(WasTold(Texts::NotEnoughButtons));
  // With the coin back the same answer goes through: 4 takes the place of 1 and the purse is
  // empty.
  Record().goldCoin++;
  ProcessActionUtil::ReplaceElement(Hero(), 1);
  EXPECT_EQ(Record().elements, (List<uint32_t>{4, 2, 3}));
  EXPECT_EQ(Record().goldCoin, 0u);
}

TEST_F(Shops, AmongFriendsEachOneBringsAnotherOfferAndOnlyTheBuyerIsTold) {
  // The buyer is not the hero of this phone, so his purchases must raise no toast here, which the
  // last line checks.
  Ptr<ActorBase> buyer = AddFriend();
  buyer->actorData->goldCoin = 1000;
  buyer->actorData->elements = {};
  GameData::isMultPlayer = true;  // only while the shop asks: the clock would wait for the others
  auto altar = Put<SceneFuncAltar>("altar");
  GameData::isMultPlayer = false;
  // For two players there is one replacement: the first sale brings another offer, the second
  // leaves the stand empty.
  for (bool isReplaced : {true, false}) {
    // Read anew in each round; in the second it is the offer that replaced the first.
    auto sold = altar->sceneFuncAltarItem1;
    buyer->SetPosition(sold->logicPosition);
    Run(2);
    GameData::isMultPlayer = true;
    ProcessActionUtil::ProcessEvent(buyer);
    GameData::isMultPlayer = false;
    Run(32);
    EXPECT_TRUE(sold->isRemove);
    EXPECT_EQ(altar->sceneFuncAltarItem1->isRemove, !isReplaced);
    // After the second sale the altar still points at the sold offer, so both sides name the same
    // element and the comparison is false, as expected.
    EXPECT_EQ(ElementOf(altar->sceneFuncAltarItem1) != ElementOf(sold), isReplaced);
  }
  EXPECT_EQ(told, "");
}

TEST_F(Shops, TheLoneAltarOffersWhatTheFirstPlayerLacksOnEveryPhone) {
  Ptr<ActorBase> first = AddFriend();
  first->actorData->elements = {1, 2, 3, 4, 6};
  Record().elements = {5};
  // Makes the friend first in the list. He lacks just 5, which our own hero carries; an altar that
  // went by the phone's owner would never offer 5 here.
  std::swap(GameData::actorDatas[0], GameData::actorDatas[1]);
  EXPECT_EQ(ElementOf(Put<SceneFuncAltarStory>("loneAltar")->sceneFuncAltarItem1), 5u);
}

TEST_F(Shops, TheMarketSortsByPriceAndOnlyTheFirstDiscountCounts) {
  Put("market");
  auto goods = SceneFuncBlackMarket::blackMarketItemList;
  ASSERT_EQ(goods.Count(), 3);
  EXPECT_LE(goods[0]->itemUseVo->Price, goods[1]->itemUseVo->Price);
  EXPECT_LE(goods[1]->itemUseVo->Price, goods[2]->itemUseVo->Price);
  EXPECT_EQ(goods[0]->logicPosition, Place(0, 0) + LVector2(-0.32_lf, -0.445_lf));

  // Two discounts of the same kind. At a price of 20 the first gives 20 * 855 / 1000 = 17, rounded
  // down; the better one would give 10.
  AccessoryVo note{.Type = 19, .Parameter1 = "855"}, better{.Type = 19, .Parameter1 = "500"};
  Record().accessorys = {&note, &better};
  Record().goldCoin = 1000;
  Use(goods[0]);
  // The list points at the two local rows above, so it is emptied before they go out of scope.
  Record().accessorys.Clear();
  EXPECT_EQ(Record().goldCoin, 1000 - goods[0]->itemUseVo->Price * 855 / 1000);
  EXPECT_EQ(Record().itemId, goods[0]->itemUseVo->Id);
  // What is bought comes with its full number of charges.
  EXPECT_EQ(Record().itemNum, goods[0]->itemUseVo->MaxNum);
  EXPECT_EQ(SceneFuncBlackMarket::blackMarketItemList.Count(), 2);
}

TEST_F(Shops, NobodyPaysForWhatHeCannotUse) {
  constexpr uint32_t warmButton = 40101, flask = 203;
  Put("market");
  // Known neither as unlocked nor as locked, which is the state of a guest.
  Record().allUnlockAccessorys = Record().unlockAccessorys = Record().allLockAccessorys = {};
  // Gives the first good on the stall another row and tries to buy it with plenty of gold. Either
  // the good is gone and paid for, or it stays, the gold is whole and the refusal is told. Two of
  // the five tries below succeed, so the three goods suffice.
  auto isSold = [&](uint32_t itemId) {
    auto good = SceneFuncBlackMarket::blackMarketItemList[0];
    good->itemUseVo = &ItemUseCFG::items[itemId];
    Record().goldCoin = 1000;
    Use(good);
    EXPECT_EQ(Record().goldCoin == 1000, !good->isRemove);
    EXPECT_EQ(WasTold(Texts::CannotTake), !good->isRemove);
    return good->isRemove;
  };
  EXPECT_TRUE(isSold(warmButton)) << "a guest may find it here";
  EXPECT_EQ(Record().lockAccessorys, (List<uint32_t>{warmButton})) << "to be unlocked after the run";
  // He took it a moment ago, and although it still waits to be unlocked it counts as his.
  EXPECT_FALSE(isSold(warmButton));
  Record().allUnlockAccessorys = {warmButton};
  Record().AddAccessory(warmButton);  // from a chest
  EXPECT_FALSE(isSold(warmButton));
  // A full flask cannot be bought again; with one charge missing it can.
  Record().itemId = flask;
  Record().itemNum = ItemUseCFG::items[flask].MaxNum;
  EXPECT_FALSE(isSold(flask));
  Record().itemNum--;
  EXPECT_TRUE(isSold(flask));
}

TEST_F(Shops, ThePeddlerBringsOutWhatThePayerCanWearAndNothingThatLiesThere) {
  Record().allUnlockAccessorys = {};
  Put("market");
  Ptr<ActorBase> payer = AddFriend();
  // The last id in the comma-separated reward of the market's drop row, used as a trinket that the
  // payer alone has unlocked.
  uint32_t trinket = ToUInt(Split(DropCFG::items[SceneFuncBlackMarket::dropId].Reward, ',').back());
  payer->actorData->allUnlockAccessorys = {trinket};
  // Sends the order in a player's name, as it would arrive from the lock step, and returns the id
  // of the newest thing on the floor.
  auto pay = [](const ActorData& player) {
    InputInfo order;
    order.set_player_id(player.uid);
    order.set_type(InputCode::FreshBlackMarket);
    LockStepUtil::CheckLockStepInfo(order);
    return All<DropItem>().Last()->itemVo->Id;
  };
  EXPECT_NE(pay(Record()), trinket);
  EXPECT_EQ(pay(*payer->actorData), trinket);
  // The trinket from the payment before still lies there, so the same payer now gets something
  // else.
  EXPECT_NE(pay(*payer->actorData), trinket);
  EXPECT_EQ(All<DropItem>().Count(), 3);
}

TEST_F(Shops, TheBargainStallRollsForAPriceAndClosesAfterOneSale) {
  auto stall = Put<SceneFuncBlackMarketStory>("bargainStall");
  // Held because the roll replaces the goods; the old one has to be marked as removed.
  auto old = stall->goods[0];
  Node* tag = stall->view->Child("priceTag");
  EXPECT_EQ(tag->FindDeep("costNum0")->Get<SpriteRenderer>()->sprite, FindSprite("ItemIcon/1xNumber_4"));
  Record().goldCoin = 1000;
  Run(20);
  // The second press comes while the roll is still going. It may neither start another roll nor
  // buy something, so the price of one roll is all that is missing.
  for (int press = 0; press < 2; press++) Use(stall);
  EXPECT_EQ(Record().goldCoin, 1000 - ParameterUInt("196")) << "he has yet to see what he has paid for";
  EXPECT_TRUE(old->isRemove);
  // The stall leaves the simulation with the sale, but its node has to outlive it long enough to
  // be seen folding up.
  Handle<Node> view = stall->view;
  Use(stall->goods[1]);
  EXPECT_TRUE(All<SceneFuncBlackMarketItem>().IsEmpty() && All<SceneFuncBlackMarketStory>().IsEmpty());
  EXPECT_TRUE(view && !tag->IsActive()) << "it is seen to fold up";
  // The stall blocked this cell; once it has closed the way must be open again.
  EXPECT_TRUE(MapManager::IsPath(Cell(0, 0)));
}

TEST_F(Shops, TheRefillMachineSaysWhyItRefuses) {
  Ptr<BaseObject> machine = Put("refill");
  const ItemUseVo& item = ItemUseCFG::items[203];
  struct Case {
    uint32_t itemId, charges, gold;
    const char* refusal;
  };
  // One reason for refusal after another: nothing carried, full already, one coin short, and an
  // item without wear. A null refusal marks the case that goes through.
  for (auto c : {Case{0, 0, 99, Texts::NothingToRefill},
                 {203, item.MaxNum, 99, Texts::AlreadyFull},
                 {203, 1, item.ChargePrice - 1, Texts::NotEnoughButtons},
                 {210, 1, 99, Texts::AlreadyFull},  // it never wears out
                 {203, 1, item.ChargePrice, nullptr}}) {
    Record().itemId = c.itemId;
    Record().itemNum = c.charges;
    Record().goldCoin = c.gold;
    Use(machine);
    EXPECT_TRUE(c.refusal ? WasTold(c.refusal) : told.empty()) << told;
    // The accepted case holds exactly the price, so the purse ends at 0 and the charges go from 1
    // to 1 + ChargeNum. In the others both stay.
    EXPECT_EQ(Record().goldCoin, c.refusal ? c.gold : 0);
    EXPECT_EQ(Record().itemNum, c.charges + (c.refusal ? 0 : item.ChargeNum));
  }
  Run(30);
}

// He comes when the first guest is in his room already.
TEST_F(Shops, ThePeddlersNameIsSeenAtTheFirstVisit) {
  // The hero has been in the room all along and one step is run, so the name has to appear with
  // the peddler himself and not at the next entry.
  Spawn(701, Place(4, 0));
  Run(1);
  auto* name = SceneTree::Find<TitleRender>();
  ASSERT_TRUE(name);
  EXPECT_EQ(name->desc->text, LanguageManager::GetText(Texts::Peddler));
}

TEST_F(Shops, ThePeddlerBringsOutMoreForDiamondsWhichStaySpent) {
  Put("market");
  Ptr<ActorBase> peddler = Spawn(701, Place(4, 0));
  auto* panel = SceneTree::Find<BlackMarketBuyTitle>();
  // Goes to the peddler, opens the panel and says whether it can be confirmed. When he is sold out
  // the panel still opens, but without its button.
  auto ask = [&] {
    Hero()->SetPosition(peddler->logicPosition);
    Run(2);
    EventSystem::DispatchEvent(EventType::BlackMarketShow, true);
    return panel->okBtn->node->IsActive();
  };
  // The price doubles with each purchase: 10, 20 and 40 make 70, so three purchases leave nothing.
  LocalData::SetDiamond(10 + 20 + 40);
  LocalData::SaveUserData();
  for (int bought = 1; bought <= 3; bought++) {
    ASSERT_TRUE(ask());
    panel->Confirm();
    // The hero walks off after paying, and the goods have to land near where he is by then, not
    // beside the peddler.
    StepOn(-8, 0, 12);
    ASSERT_EQ(All<DropItem>().Count(), bought);
    LVector2 way = All<DropItem>()[bought - 1]->logicPosition - Hero()->logicPosition;
    EXPECT_LT(way.Magnitude(), 2 * MapManager::textSize) << "at his feet";
    // Moved aside, so that the next purchase is not mixed up with what already lies there.
    for (Ptr<DropItem> drop : All<DropItem>()) drop->SetPosition(Place(10, 5));
  }
  LockStepUtil::FreshBlackMarket();  // pressed before the last one was there
  Run(1);
  EXPECT_TRUE(WasTold(Texts::SoldOut));
  EXPECT_EQ(All<DropItem>().Count(), 3);
  EXPECT_FALSE(ask());
  EXPECT_TRUE(panel->main->IsActive());
  StepOn(-8, 0);
  EXPECT_FALSE(panel->main->IsActive()) << "he walked away";
  EXPECT_EQ(LocalData::Diamond(), 0u);
  // Spending changes the running count, while the profile kept at the gate still holds all 70.
  // SynBattleData carries the loss over, and after a fresh Init it must still be 0.
  EXPECT_EQ(LocalData::ProfileAtGate().diamond(), 70u) << "before the next gate neither price nor goods count";
  LocalData::SynBattleData();
  LocalData::Init();
  EXPECT_EQ(LocalData::Diamond(), 0u);
}

TEST_F(Shops, WhatHeHasNotAskedThePeddlerForCostsHimNothing) {
  Put("market");
  LocalData::SetDiamond(70);
  InputInfo order;
  order.set_player_id(Record().uid);
  order.set_type(InputCode::FreshBlackMarket);
  // Comes in the hero's name but without his having asked. The goods appear as they would for a
  // friend, and the diamonds stay.
  LockStepUtil::CheckLockStepInfo(order);  // from whoever relays his battle
  EXPECT_EQ(LocalData::Diamond(), 70u);
  LockStepUtil::FreshBlackMarket();
  Run(1);
  // The relayed order counted as the first purchase, so his own is the second and costs 20: 70 -
  // 20 = 50.
  EXPECT_EQ(LocalData::Diamond(), 50u);
  LockStepUtil::CheckLockStepInfo(order);  // once more
  EXPECT_EQ(LocalData::Diamond(), 50u);
  // Two relayed orders and one of his own, each with its goods. The phones have to agree on these,
  // whoever pays.
  EXPECT_EQ(All<DropItem>().Count(), 3) << "every phone must see the same goods";
}

TEST_F(Shops, TooFewDiamondsLeadToTheShopAloneAndToANoticeAmongFriends) {
  Put("market");
  StandOn(4, 0);
  Spawn(701, Place(4, 0));
  Run(2);
  // One less than the first price of 10.
  LocalData::SetDiamond(9);
  // Among friends comes first, because the question opened when he is alone would otherwise still
  // be there.
  for (bool isAmongFriends : {true, false}) {
    EventSystem::DispatchEvent(EventType::BlackMarketShow, true);
    told.clear();
    // Set for the one call that asks for it and taken back before the steps that follow.
    GameData::isMultPlayer = isAmongFriends;
    SceneTree::Find<BlackMarketBuyTitle>()->Confirm();
    GameData::isMultPlayer = false;
    Run(5);
    EXPECT_EQ(WasTold(Texts::NotEnoughDewdrops), isAmongFriends);
    EXPECT_EQ(bool(SceneTree::Find<MakeSureView>()), !isAmongFriends);
  }
  EXPECT_EQ(LocalData::Diamond(), 9u);
  EXPECT_EQ(Record().blackShopCount, 0u);
}

TEST_F(Shops, AnAngryPeddlerPacksUpAndLeavesNothingUnseenInTheWay) {
  Put("market");
  Put("refill", -4, 0);
  Ptr<ActorBase> peddler = Spawn(701, Place(4, 0));
  StepOn(-10, 0);
  // One blow for each second of 30 steps, ending as soon as the refill machine has gone and after
  // ten at the latest.
  for (int second = 0; second < 10 && SceneFuncBlackMarketCharge::Instance; second++) {
    peddler->ReduceHp(Hero(), Row(101001), LVector2::right, 0);
    Run(30);
  }
  EXPECT_TRUE(All<SceneFuncBlackMarketItem>().IsEmpty() && All<SceneFuncBlackMarketCharge>().IsEmpty());
  // The refill machine stood here, so its cell must be free along with the sight of it.
  EXPECT_TRUE(MapManager::IsPath(Cell(-4, 0)));
}

TEST_F(Shops, NothingIsDrawnFromTheMarketOfAnEarlierLevel) {
  Put("market");
  // A new level without a market. An order given now must find neither the old stall nor its
  // price, and must not be counted.
  Enter();
  LockStepUtil::FreshBlackMarket();
  Run(5);
  EXPECT_EQ(Record().blackShopCount, 0u);
  EXPECT_TRUE(All<DropItem>().IsEmpty());
}

TEST_F(Shops, AnOrderThatFindsThePeddlerSoldOutIsNoOrder) {
  Record().allUnlockAccessorys = {};
  Put("market");
  LocalData::SetDiamond(1000);
  auto order = [&] {
    told.clear();
    LockStepUtil::FreshBlackMarket();
    Run(1);
    return !WasTold(Texts::SoldOut);
  };
  uint32_t bought = 0;
  // The count is set back after each purchase, so the price stays at 10 and the limit of three
  // does not end the loop; it ends when there is nothing left to bring out.
  for (; order(); Record().blackShopCount = 0) ASSERT_LT(++bought, 9u);
  EXPECT_EQ(uint32_t(All<DropItem>().Count()), bought);
  EXPECT_EQ(LocalData::Diamond(), 1000 - 10 * bought);
  // The count is not set back after the order that was refused, so 0 shows that this order was not
  // counted.
  EXPECT_EQ(Record().blackShopCount, 0u);
}

TEST_F(Shops, ThePeddlersOfferEndsWithTheLevel) {
  // Looked up once and used in both rounds, so the panel has to stay the same object when the
  // scene changes.
  const BlackMarketBuyTitle& offer = *SceneTree::Find<BlackMarketBuyTitle>();
  LocalData::SetDiamond(100);
  for (bool isHome : {false, true}) {
    Hero()->actorData->actionItem = Spawn(701, Hero()->logicPosition);
    EventSystem::DispatchEvent(EventType::BlackMarketShow, true);
    ASSERT_TRUE(offer.okBtn->node->IsActive());
    // Remembered while the button is shown, because the tap after the change of level goes to the
    // place where it was.
    Vec2 ok = offer.okBtn->node->WorldPosition().XY();
    if (isHome) MapManager::EnterHome(false);
    else MapManager::EnterRoguelikeLevel(1, 2, 1, LevelType::Battle);
    Wait(3);
    EXPECT_FALSE(offer.main->IsActive());
    // With the offer gone, a finger on the old spot must neither order nor pay.
    TapAt(*this, ok);
    Run(2);
    EXPECT_EQ(LocalData::Diamond(), 100u);
  }
}
