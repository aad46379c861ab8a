/*
 * Offers a fallen hero his revival and counts down to the retreat. OnShown resets the state, draws
 * the offer and starts the countdown. The ticket, diamond and advert paths all end in SendRevive,
 * which sets isAsked, stops the countdown and sends the request through LockStepUtil. From then on
 * isAsked turns further presses away. If nothing is asked for in time, the countdown calls
 * OnRetreat just as the button does.
 */
#include "ui/results/level_result_view.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_util.h"
#include "actors/commands/lock_step_util.h"
#include "actors/hero/actor_player.h"
#include "actors/hero/ghost_soul.h"
#include "core/services/camera_manager.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/battle_prices.h"
#include "data/player/client_data.h"
#include "data/tables/cells.h"
#include "data/tables/tables.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "engine/time.h"
#include "engine/ui/pointer.h"
#include "map/level/map_manager.h"
#include "net/room.h"
#include "net/services/ads_manager.h"
#include "ui/framework/window_manager.h"

COMPONENT(LevelResultView);

namespace {
uint32_t Revives() { return ClientData::actorData->reviveCount; }
uint32_t ReviveLimit() {
  return ParameterUInt(LocalData::battleData->gamemode() == GameOldProto::Pass ? Tuning::RevivalsInRun
                                                                               : Tuning::RevivalsInChallenge);
}

// Friends may fall or get up while he decides.
std::string WhatGivingUpMeans() {
  // Empty when he plays alone, as there is no friend who could carry on without him.
  if (!GameData::isMultPlayer || !ClientData::actorPlayer) return "";
  const ActorPlayer& hero = *ClientData::actorPlayer;
  return GhostSoul::HasStandingFriend(hero) ? GhostSoul::WayBack(hero) : Say(Texts::GivingUpEndsItForAll);
}
}  // namespace

void LevelResultView::OnShown() {
  BaseView::OnShown();
  // Has to come before UpdateMoney, which leaves the offer undrawn while a revival is asked for.
  isAsked = false;
  UpdateMoney();
  adsBtnTxt->text = Say(Texts::GoOn, {""});
  CameraManager::Instance()->SetCameraGray(true);
  heard.Add(EventType::UpdateMoney, {this, &LevelResultView::UpdateMoney});
  StartRoutine(this, TimeCountDown(ParameterUInt(Tuning::DefeatCountdown)));
}

void LevelResultView::OnHidden() {
  Hearing::OnHidden();
  // The view may be hidden because its node is being destroyed, and then the camera is left alone.
  // Otherwise the grey that OnShown set is taken back.
  if (CameraManager* camera = node->IsDestroyed() ? nullptr : CameraManager::Instance()) camera->SetCameraGray(false);
}

void LevelResultView::Update() { wayBack->text = WhatGivingUpMeans(); }

void LevelResultView::UpdateData() {
  bool mayRevive = Revives() < ReviveLimit();
  revieBtnTxt->text = Say(Texts::GoOn, {""});
  retreatTxt->ShowKey(GameData::isMultPlayer ? Texts::GiveUp : Texts::Retreat);
  for (Node* part : {reviveCountTip->node, revieBtn.Get(), costShow.Get()}) part->SetActive(mayRevive);
  // An advert buys a revival only for one who plays alone.
  adsBtn->SetActive(mayRevive && !GameData::isMultPlayer);
  // Laid out again after the buttons are switched, and before the early return, so that the
  // retreat button finds its place in both cases.
  btnGrid->ResetPosition();
  if (!mayRevive) return;
  // With a limit of 3 and one revival used, it says 2.
  reviveCountTip->text = Say(Texts::RevivesLeft, {ReviveLimit() - Revives()});
  bool hasTickets = BattlePrices::HasRevivalTickets();
  Menu::ShowIcon(revieCostIcon, hasTickets ? "Icon_RebornTicket" : "Icon_Diamond", "MainTexture");
  revieCostNum->text = std::to_string(hasTickets ? BattlePrices::RevivalTickets() : BattlePrices::RevivalDiamonds());
}

// He may have been to the shop meanwhile: the offer follows his purse.
void LevelResultView::UpdateMoney() {
  diamondNum->text = std::to_string(LocalData::Diamond());
  reviveTicketNum->text = std::to_string(Profile().reviveticket());
  // Paying may itself change the purse. Once a revival is asked for, the sums are still redrawn
  // but the offer stays as it was.
  if (!isAsked) UpdateData();
}

// Alone, his time doesn't run out behind the shop that he was sent to, nor behind the settings, and when he comes back
// he has time to use what he brings. Friends wait for nobody, but while no frame comes he can't answer, and those that
// he lacks then come all at once.
Routine LevelResultView::TimeCountDown(uint32_t totalTime) {
  constexpr uint32_t leastOnReturn = 3;
  auto isAway = [] {
    return !GameData::isMultPlayer && !WindowManager::Instance()->IsOnTop(WindowKey::LevelResultView);
  };
  for (; totalTime > 0; totalTime--) {
    ticDown->text = std::to_string(totalTime);
    int frame = GameLogic::gameLogicFrame;
    co_await WaitReal(1);
    // Among friends a second counts only when a newer game frame has come too, so the countdown
    // stands still while the frames do.
    if (GameData::isMultPlayer) co_await Until([frame] { return GameLogic::gameLogicFrame > frame; });
    if (totalTime == 1) co_await LetGoOfButtons();
    if (!isAway()) continue;
    co_await Until([isAway] { return !isAway(); });
    // The loop takes one off straight after this, hence the added 1. Back with 2 left, he gets 4,
    // which becomes 3 on the display; back with 10 left, he goes on at 9.
    totalTime = std::max(totalTime, leastOnReturn + 1);
  }
  OnRetreat();
}

// A finger on a button is about to answer, but doesn't hold up his friends for ever.
Routine LevelResultView::LetGoOfButtons() {
  constexpr double mostPatience = 3;
  ticDown->text.clear();
  // The deadline is fixed once, when the wait begins. The wait ends when no touch holds a widget
  // any more, or after three seconds at the latest.
  co_await Until([until = Time::realNow + mostPatience] {
    return Time::realNow > until || std::ranges::none_of(Input::Touches(), HoldsWidget);
  });
}

void LevelResultView::SendRevive(ReviveType type) {
  isAsked = true;
  // Ends the countdown, which could otherwise still make him retreat while the request is on its
  // way.
  StopRoutines(this);
  LockStepUtil::Revive(type);
}

void LevelResultView::RevieByDiamond() {
  if (isAsked) return;
  Menu::Sound(Sounds::Press);
  bool hasTickets = BattlePrices::HasRevivalTickets();
  // Tickets go first, and diamonds are looked at only when there aren't enough of those. One who
  // can pay with neither is led to the shop if he is alone; among friends he just gets a message,
  // because there the countdown wouldn't wait for him.
  if (hasTickets || LocalData::Diamond() >= BattlePrices::RevivalDiamonds()) {
    Menu::Sound(Sounds::DiamondsPaid);
    SendRevive(hasTickets ? GameOldProto::Ticket : GameOldProto::Diamond);
  } else if (GameData::isMultPlayer) {
    ShowToastOfKey(Texts::NotEnoughDewdrops);
  } else {
    Menu::OfferShop(ShopTag::Diamond);
  }
}

void LevelResultView::RevieByAds() {
  if (isAsked) return;
  AdsManager::Instance()->Show(
      [view = Handle<LevelResultView>(this)] {
        // The advert may end long after the tap. By then the view can be gone, hidden, or have a
        // revival under way, and in each of these cases nothing is sent.
        if (view && view->IsShown() && !view->isAsked) view->SendRevive(GameOldProto::Ads);
      },
      "Revive");
}

void LevelResultView::OnRetreat() {
  if (isAsked) return;
  Menu::Sound(Sounds::Leave);
  // Alone, the run ends here at once. In a shared run giving up is sent as a lockstep command, so
  // this view doesn't open the result itself.
  if (!GameData::isMultPlayer) EnterLevelResultDetail();
  else if (Room::roomMode == RoomMode::Story || Room::roomMode == RoomMode::BattleBoss) LockStepUtil::ReviveGiveUp();
}

void LevelResultView::EnterLevelResultDetail() {
  Windows::Close(WindowKey::LevelResultView);
  // Counted before the result is asked for, because the detail page reads surviveTotalTime.
  BattleUtil::CountSurviveTime();
  BattleUtil::ShowResult(LevelResultEnum::Fail, MapManager::currLevel, MapManager::currSubLevel);
}
