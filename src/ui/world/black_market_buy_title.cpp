/*
 * Shows the peddler's speech bubble and handles the purchase of a further offer. The
 * BlackMarketShow event opens or closes it, and ActionEvent closes it once the hero has no scene
 * event left. ShowOffer keeps the price in costNum, which Confirm later compares with the player's
 * diamonds.
 */
#include "ui/world/black_market_buy_title.h"

#include "actors/body/actor_data.h"
#include "actors/body/scene_event_type.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "data/player/battle_prices.h"
#include "data/player/client_data.h"
#include "data/player/net_send.h"
#include "data/tables/cells.h"
#include "data/tables/home_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/shop_tables.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "monsters/kinds/merchant.h"
#include "ui/menus/menu.h"

COMPONENT(BlackMarketBuyTitle);

void BlackMarketBuyTitle::OnCreated() {
  events.Add(EventType::BlackMarketShow, {this, &BlackMarketBuyTitle::OnBlackMarketShow});
  events.Add(EventType::ActionEvent, {this, &BlackMarketBuyTitle::OnActionEvent});
}

void BlackMarketBuyTitle::OnActionEvent() {
  if (ClientData::actorData->sceneEventType == SceneEventType::None) CloseView();
}

void BlackMarketBuyTitle::OnBlackMarketShow(const EventData& isShown) {
  Ptr<MonsterBlackMarketMan> dealer = As<MonsterBlackMarketMan>(ClientData::actorData->actionItem);
  // The hero's current action item must be the peddler; the event alone isn't enough.
  if (!isShown.data.Get<bool>() || !dealer) return CloseView();
  const NpcVo& npcVo = *dealer->npcVo;
  Menu::ShowIcon(bg, npcVo.DialogBg, "MainTexture");
  Menu::ShowBigIcon(headIcon, npcVo.Icon);
  uint32_t bought = ClientData::actorData->blackShopCount, limit = ParameterUInt(Tuning::PeddlerOffers);
  // With a limit of 3 and 1 bought, the offer shows (2) left. At 3 bought, both buttons vanish and
  // he says his Bubble text in place of Dialogue.
  bool hasMore = bought < limit;
  main->SetActive(true);
  okBtn->node->SetActive(hasMore);
  cancelBtn->node->SetActive(hasMore);
  dialogText->text = Tinted("#" + npcVo.Color, Say(hasMore ? npcVo.Dialogue : npcVo.Bubble));
  if (hasMore) ShowOffer(bought, limit);
}

void BlackMarketBuyTitle::ShowOffer(uint32_t bought, uint32_t limit) {
  cancelBtnTxt->ShowKey(Texts::Cancel);
  // Both numbers are unsigned; the subtraction can't wrap, because this is called only while
  // bought is below limit.
  std::string left = "<color=#9c3e01><size=20>(" + std::to_string(limit - bought) + ")</size></color>";
  okBtnTxt->text = Say(Texts::OneMoreSurprise, {left});
  // The price depends on how many were bought already, so it is fetched anew for each offer.
  costNum = BattlePrices::MarketDiamonds(bought);
  costDimond->text = std::to_string(costNum);
}

void BlackMarketBuyTitle::Confirm() {
  // Having exactly the price is enough. Too few diamonds lead to the shop, except in multiplayer,
  // where only a toast appears.
  if (LocalData::Diamond() >= costNum) {
    Menu::Sound(Sounds::DiamondsPaid);
    // Nothing is deducted here; the request is passed on to NetSend.
    NetSend::CostDiamond(GameOldProto::FreshMarket);
  } else if (GameData::isMultPlayer) {
    ShowToastOfKey(Texts::NotEnoughDewdrops);
  } else {
    Menu::OfferShop(ShopTag::Diamond);
  }
  CloseView();
}
