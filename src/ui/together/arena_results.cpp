// The end of a battle for the last survivor: won or lost, and then everybody's place.
#include "actors/body/actor_data.h"
#include "actors/hero/actor_player.h"
#include "core/services/camera_manager.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/routine.h"
#include "map/level/map_manager.h"
#include "net/room.h"
#include "ui/battle/main_ui.h"
#include "ui/menus/menu.h"
#include "ui/widgets/time_util.h"

namespace {
// Lets the end be seen before anything moves: the camera for the fallen, the next window for the
// winner.
constexpr float secondsToSinkIn = 1.5f;

// Accepts null, so a missing killer needs no check of its own. The fighter's data is read only
// after that test.
bool IsWorthWatching(Ptr<ActorBase> fighter) {
  return fighter && !fighter->isRemove && !fighter->actorData->isDead && !fighter->actorData->isLeave;
}

// The first in the order of the player list, or null when nobody is left standing.
Ptr<ActorBase> FirstSurvivor() {
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (player->currHp != 0 && IsWorthWatching(player->actorBase)) return player->actorBase;
  return nullptr;
}

// The fallen player watches whoever felled him, then whoever fells that one.
Routine FindNext() {
  co_await Wait(secondsToSinkIn);
  // If B felled the player and C then fells B, the camera goes to B and afterwards to C. Each step
  // starts from the one last watched.
  for (Ptr<ActorBase> watched = ClientData::actorPlayer->deadTarget;; watched = watched->deadTarget) {
    // The chain breaks when there is no killer or he is out as well; it then goes on from any
    // survivor. Whoever gets past these two lines is worth watching, so the inner loop waits at
    // least one frame and the outer one can't spin.
    if (!IsWorthWatching(watched)) watched = FirstSurvivor();
    if (!watched) co_return;
    CameraManager::Instance()->SetTarget(watched->view);
    while (IsWorthWatching(watched)) co_await NextFrame();
  }
}

void ShowBattleScreen(bool isShown) {
  if (MainUI::Instance) MainUI::Instance->ShowMainUI(isShown);
}
}  // namespace

// Opened with whether the local player has won.
class BattleResultView : public MenuView {
 public:
  void OnShown() override { exitBtnTxt->ShowKey(Texts::Leave); }
  // Undoes the hiding done in SetParameters, however the window is closed.
  void OnHidden() override { ShowBattleScreen(true); }

  void SetParameters(const Parameters& args) override {
    bool hasWon = args.Get<bool>(0);
    // Started here because the result is only known from the parameters. The winner is taken on to
    // the details by himself after the wait; the fallen player watches on until he presses the
    // exit button.
    StartRoutine(this, hasWon ? Exit_() : FindNext());
    exitBtn->SetActive(!hasWon);
    rays->SetActive(hasWon);
    // The text goes by the place, not by the parameter. Place 0 means none given yet and reads as
    // won, like place 1; from 2 on it is lost.
    resultTxt->ShowKey(ClientData::actorData->multChikenRank < 2 ? Texts::Won : Texts::Lost);
    ShowBattleScreen(false);
  }

  void Exit() {
    // Closed before the details open, so the battle screen is back in place before the next window
    // covers it.
    Close();
    Windows::Open(WindowKey::BattleDetailView);
  }

  MORE_FIELDS(MenuView, resultTxt, exitBtnTxt, exitBtn, rays)
  MORE_OPERATIONS(MenuView, Exit)

 private:
  Routine Exit_() {
    co_await Wait(secondsToSinkIn);
    Exit();
  }

  Handle<Text> resultTxt, exitBtnTxt;
  Handle<Node> exitBtn, rays;
};
COMPONENT(BattleResultView);

class BattleDetailPlayerItem : public Component {
 public:
  void OnShown() override { surviveTimeTxt->ShowKey(Texts::Time); }
  // The figure is built under this node in SetData and has to be removed with the row.
  void OnHidden() override { avatarPos->DestroyChildren(); }

  void SetData(const ActorData& player) {
    uint32_t rank = player.multChikenRank;
    playerName->text = player.nickName;
    playerUid->text.clear();
    killNum->node->SetActive(false);
    selfObj->SetActive(player.uid == Room::uid);
    // Without a place the fighter is still in the battle, so his time isn't final and dashes stand
    // for it.
    surviveTimeValue->text = rank ? TimeUtil::GetDate(uint32_t(player.surviveTotalTime.ToLong())) : "--:--:--";
    rankTxt->text = rank ? Say(Texts::PlaceReached, {rank}) : Say(Texts::NoPlaceYet);
    Menu::ShowFigure(avatarPos, player.dressId);
  }

  FIELDS(playerName, playerUid, rankTxt, surviveTimeTxt, surviveTimeValue, killNum, selfObj, avatarPos)

 private:
  Handle<Text> playerName, playerUid, rankTxt, surviveTimeTxt, surviveTimeValue, killNum;
  Handle<Node> selfObj, avatarPos;
};
COMPONENT(BattleDetailPlayerItem);

// Lists all players and fills the rows again whenever the room reports a change, so places and
// times appear as the others fall. Closing it ends the player's part in the room.
class BattleDetailView : public MenuView {
 public:
  void OnShown() override {
    UpdateData();
    title->ShowKey(Texts::ArenaDetails);
    closeBtnTxt->ShowKey(Texts::ReturnHome);
    heard.Add(EventType::UpdateRoomPlayer, {this, &BattleDetailView::UpdateData});  // others may still be fighting
  }

  void Close() override {
    // The room is left before the scene changes, while the battle it belongs to is still there.
    Room::LeaveRoom();
    MenuView::Close();
    MapManager::EnterHome(false);
  }

  MORE_FIELDS(MenuView, title, closeBtnTxt, playerGrid, battleDetailPlayerItems)

 private:
  void UpdateData() {
    // The rows are filled in the order of the player list, not by place.
    Menu::FillFixed(battleDetailPlayerItems, GameData::actorDatas.Entries(),
                    [](auto& row, Ptr<ActorData> player) { row.SetData(*player); });
    playerGrid->ResetPosition();
  }

  Handle<Text> title, closeBtnTxt;
  Handle<Grid> playerGrid;
  std::vector<Handle<BattleDetailPlayerItem>> battleDetailPlayerItems;
};
COMPONENT(BattleDetailView);
