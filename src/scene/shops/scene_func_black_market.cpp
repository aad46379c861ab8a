/*
 * Draws goods from the drop rows of the current world, lays them out as offers and sells them, and
 * refills the item a hero carries. The market lays out up to three goods by price. The bargain
 * stall lays out up to two, redraws them for a fee, and closes once one of them is bought. A
 * good's Use checks and takes the gold, gives the item, then tells its stall through PickUp. The
 * refill station works on the hero's record alone and lays out nothing.
 */
#include "scene/shops/scene_func_black_market.h"

#include "actors/body/accessory_type.h"
#include "actors/body/actor_base.h"
#include "actors/body/battle_feedback.h"
#include "actors/hits/damage_math.h"
#include "actors/run/drop_util.h"
#include "actors/run/game_util.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/tables/cells.h"
#include "data/tables/item_tables.h"
#include "data/tables/shop_tables.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "data/tables/tuning.h"
#include "engine/animation/animator.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"

namespace {
using GoodRows = List<Ptr<const ItemUseVo>>;

// Rate holds rising thresholds, and the first one above the roll picks the entry at the same place
// in GoodsDrop. With Rate "50,80,100" and GoodsDrop "7,8,9", a roll of 60 passes 50, falls below
// 80 and gives 8. A roll that reaches the last threshold gives 0. GoodsDrop needs as many entries
// as Rate, or at() throws.
uint32_t DrawGoodsDrop() {
  const BlackShopVo& shop = BlackShopCFG::items[MapManager::currWorld];
  auto thresholds = Split(shop.Rate, ',');
  int roll = DrawChance();
  for (size_t i = 0; i < thresholds.size(); i++)
    if (roll < ToInt(thresholds[i])) return ToUInt(Split(shop.GoodsDrop, ',').at(i));
  return 0;
}

// Fewer when the row has no more for this hero.
GoodRows DrawGoods(uint32_t dropId, uint32_t count, Ptr<const ActorData> payer) {
  List<uint32_t> rewards = DropUtil::RandomDrop(dropId, count, true, {}, payer);
  GoodRows rows;
  // The rewards come in pairs, and only the first of each pair, the id, is read here; Use takes
  // the amount from the row's MaxNum.
  for (int i = 0; i < rewards.Count(); i += 2) rows.Add(&ItemUseCFG::items[rewards[i]]);
  return rows;
}

// By exchanges, which decide where goods of equal price stand.
void SortByPrice(GoodRows& rows) {
  // A stable sort would order equals differently: prices 5, 5, 3 become 3, 5, 5 by exchanging the
  // first with the last, which leaves the two fives in reversed order.
  for (int i = 0; i < rows.Count(); i++)
    for (int j = i + 1; j < rows.Count(); j++)
      if (rows[i]->Price > rows[j]->Price) std::swap(rows[i], rows[j]);
}

OfferView* PriceTagOf(Node* stall) { return stall ? stall->GetInChildren<OfferView>() : nullptr; }

// The text that says why he gets no refill, or none.
const char* RefillRefusal(const ActorData& record) {
  // Having no item is ruled out before its row is looked up. Getting past the next test also means
  // that itemNum is below MaxNum, which ChargeItem relies on when it subtracts them.
  if (record.itemId == 0) return Texts::NothingToRefill;
  const ItemUseVo& item = ItemUseCFG::items[record.itemId];
  if (record.itemNum >= item.MaxNum || item.ChargeNum == 0) return Texts::AlreadyFull;
  return record.goldCoin < item.ChargePrice ? Texts::NotEnoughButtons : nullptr;
}
}  // namespace

void SceneFuncBlackMarketItem::SetData(Ptr<const ItemUseVo> row, LVector2 pos, Ptr<SceneFuncBlackMarket> market) {
  itemUseVo = row;
  sceneFuncBlackMarket = market;
  SetPosition(pos);
  Show("Func/FuncBlackMarketItemRender", ItemCFG::items[row->Id].ItemIcon, row->Price);
}

void SceneFuncBlackMarketItem::PickUp() {
  sceneFuncBlackMarket->PickUp(this);
  Kill();
}

void SceneFuncBlackMarket::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  CreateMarketItem();
}

void SceneFuncBlackMarket::CreateMarketItem(Ptr<const ActorData> payer) {
  blackMarketItemList.Clear();
  dropId = DrawGoodsDrop();
  GoodRows rows = DrawGoods(dropId, 3, payer);
  SortByPrice(rows);
  // The cheapest stands on the left: three goods lie at -0.32, 0 and 0.32 across. With only two,
  // the right place stays free.
  for (int i = 0; i < rows.Count(); i++) blackMarketItemList.Add(LayOut(rows[i], {(i - 1) * 0.32_lf, -0.445_lf}));
}

// The caller has to keep the result: ClearGoods, for one, reaches only what was put into goods.
Ptr<SceneFuncBlackMarketItem> SceneFuncBlackMarket::LayOut(Ptr<const ItemUseVo> row, LVector2 offset) {
  Ptr<SceneFuncBlackMarketItem> good = Make<SceneFuncBlackMarketItem>(mapRoom);
  good->SetData(row, logicPosition + offset, this);
  return good;
}

// Only with its level.
void SceneFuncBlackMarket::OnRemoved() {
  blackMarketItemList.Clear();
  dropId = 0;
}

void SceneFuncBlackMarketStory::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneFuncBlackMarket::SetItemData(room, sceneValueId, pos);
  // This is the price of a new draw, the same parameter that Use charges; the goods bear their own
  // prices.
  if (OfferView* tag = PriceTagOf(view)) tag->Show("", ParameterUInt(Tuning::BargainPrice));
  titles.Add(view, "titleRoot1", Texts::Bargain);
  titles.Add(view, "titleRoot2", Texts::Bargain);
}

void SceneFuncBlackMarketStory::CreateMarketItem(Ptr<const ActorData> payer) {
  GoodRows rows = DrawGoods(DrawGoodsDrop(), 2, payer);
  // Each layout, the first one included, starts the short wait in Use anew.
  laidOutAt = Now();
  // Must come before the loop, which takes an empty list as the sign that the left stand is free.
  ClearGoods();
  for (Ptr<const ItemUseVo> row : rows)
    goods.Add(LayOut(row, goods.IsEmpty() ? ShopOffer::leftStand : ShopOffer::rightStand));
}

void SceneFuncBlackMarketStory::ClearGoods() {
  for (Ptr<SceneFuncBlackMarketItem> good : goods) good->Kill();
  goods.Clear();
}

// Whichever good is bought, the other goes with it and the stall closes.
void SceneFuncBlackMarketStory::PickUp(Ptr<SceneFuncBlackMarketItem>) {
  ClearGoods();
  Kill();
}

// Its view is left to the room, and folds up there.
void SceneFuncBlackMarketStory::Kill() {
  if (OfferView* tag = PriceTagOf(view)) tag->node->SetActive(false);
  if (view)
    for (Animator* animator : view->GetAll<Animator>()) animator->Play("Death");
  // Let go only after the tag and the animators have been reached through it, and before the
  // base's Kill, so that the view can stay behind.
  view = nullptr;
  MapManager::SetPathData(Cell());
  SceneFuncBlackMarket::Kill();
}

void SceneFuncBlackMarketStory::OnRemoved() {
  titles.Destroy();
  ProcessActionUtil::CancelAction(this);
}

void SceneFuncBlackMarketCharge::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  Instance = this;
}

void SceneFuncBlackMarketCharge::ChargeItem(Ptr<ActorBase> actor) {
  ActorData& record = *actor->actorData;
  if (const char* refusal = RefillRefusal(record)) {
    if (actor->IsLocalPlayer()) ShowToastOfKey(refusal);
    return;
  }
  const ItemUseVo& item = ItemUseCFG::items[record.itemId];
  record.ReduceGoldCoin(item.ChargePrice);
  // The price is the same when only part of the refill fits: with MaxNum 5, itemNum 4 and
  // ChargeNum 3, he pays in full and gets 1.
  uint32_t added = std::min(item.ChargeNum, item.MaxNum - record.itemNum);
  record.itemNum += added;
  // The record changes for any hero; only the display is kept to the local player.
  if (actor->IsLocalPlayer()) GuardRule("refill", [&] { ShowRefill(added); });
}

void SceneFuncBlackMarketCharge::ShowRefill(uint32_t added) {
  if (auto* render = view ? view->Get<RefillView>() : nullptr) render->ShowRefill(added);
  EventSystem::DispatchEvent(EventType::UpdateCarryItem);
  BattleFeedback::Effect(logicPosition + RefillView::glass, "itemFX_chargeItemCharge");
}

void SceneFuncBlackMarketCharge::Kill() {
  SceneItemBase::Kill();
  MapManager::SetPathData(Cell());
}

void SceneFuncBlackMarketCharge::OnRemoved() {
  // Another station may have put itself here since, and its pointer must survive the removal of
  // this one.
  if (Instance == this) Instance = nullptr;
  ProcessActionUtil::CancelAction(this);
}

// Only the first discount among his accessories counts, unlike at the altar, where they add up one
// after the other.
uint32_t SceneFuncBlackMarketItem::PriceFor(const ActorData& record) const {
  for (Ptr<const AccessoryVo> worn : record.accessorys)
    if (worn->Type == AccessroyType::Dicount) return Discounted(itemUseVo->Price, *worn);
  return itemUseVo->Price;
}

void SceneFuncBlackMarketItem::Use(ActorBase& hero) {
  BattleFeedback::SoundOfKeyInSight(hero.logicPosition, Sounds::Press);
  ActorData& record = *hero.actorData;
  const ItemVo& item = ItemCFG::items[itemUseVo->Id];
  if (GameUtil::TakingOf(record, item) == Taking::Refused) return ProcessActionUtil::Tell(record, Texts::CannotTake);
  uint32_t price = PriceFor(record);
  if (!ProcessActionUtil::CanPay(record, price)) return;
  BattleFeedback::SoundOfKeyInSight(hero.logicPosition, Sounds::GoldPaid);
  record.ReduceGoldCoin(price);
  if (item.Type == ItemType::Item || item.Type == ItemType::Accessory)
    GameUtil::GetItem(&hero, item.Id, itemUseVo->MaxNum);
  // Comes after the last use of the good's own fields, since it kills the good; the message needs
  // only the hero's record.
  PickUp();
  ProcessActionUtil::Tell(record, Texts::Bought);
}

// A second press at once would sweep away what he has paid for before he has seen it.
void SceneFuncBlackMarketStory::Use(ActorBase& hero) {
  constexpr LFloat timeToSee = 0.5_lf;
  // For goods laid out at 10, a press at 10.4 is ignored and costs nothing, while one at 10.5 goes
  // through.
  if (Now() < laidOutAt + timeToSee) return;
  uint32_t price = ParameterUInt(Tuning::BargainPrice);
  if (!ProcessActionUtil::CanPay(*hero.actorData, price)) return;
  hero.actorData->ReduceGoldCoin(price);
  // Drawn for the one who paid, so the goods suit his record.
  CreateMarketItem(hero.actorData);
}

void SceneFuncBlackMarketCharge::Use(ActorBase& hero) {
  BattleFeedback::SoundOfKeyInSight(hero.logicPosition, Sounds::Press);
  ChargeItem(&hero);
}
