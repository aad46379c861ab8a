// The room before its battle. It holds nothing of its own: all is drawn from Room.
#include "core/services/event_type.h"
#include "core/simulation/constants.h"
#include "data/player/nick_name.h"
#include "data/tables/gear_tables.h"
#include "data/tables/hero_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/ui/toggle.h"
#include "net/online/message_handler.h"
#include "net/online/network_helper.h"
#include "net/room.h"
#include "ui/menus/menu.h"

using GameOldProto::PlayerInfo;

class MultRoomPlayerItem : public Component {
 public:
  // Null means an empty seat. The same item is filled again whenever the members change, so
  // whatever an earlier player left behind must be reset here.
  void SetData(const PlayerInfo* player) {
    // A copy is kept, so that a later Kick doesn't depend on the room's own list. It has to be set
    // before MayKick is asked below.
    playerInfo = player ? std::optional(*player) : std::nullopt;
    // The old figure goes first, since an empty seat returns below before a new one could be
    // drawn.
    avatarPos->DestroyChildren();
    unknowObj->SetActive(!player);
    kickBtn->SetActive(MayKick());
    playerName->text = player ? CleanNickName(player->nick_name()) : "";
    bool isOwn = player && player->player_id() == Room::uid;
    ownTag->SetActive(isOwn);
    if (!player) return;
    playerName->look.outlineColor.a = isOwn ? 0 : 1;
    playerName->color = isOwn ? Color{1, 0, 0, 1} : Color{1, 1, 1, 1};
    // A dress that isn't in the table leaves the seat without a figure, but with its name.
    if (DressCFG::items.ContainsKey(player->actor().dressid())) Menu::ShowFigure(avatarPos, player->actor().dressid());
  }

  void Kick() {
    // Asked again at the click: the host may have changed since the button was drawn.
    if (MayKick()) Room::KickPlayer(*playerInfo);
  }
  void OnHidden() override { avatarPos->DestroyChildren(); }

  FIELDS(playerName, kickBtn, unknowObj, avatarPos, ownTag)
  OPERATIONS(Kick)

 private:
  // The test for an empty seat comes first, as the last one reads the player. A host can't kick
  // himself.
  bool MayKick() const { return playerInfo && Room::IsHost() && playerInfo->player_id() != Room::uid; }

  Handle<Text> playerName;
  Handle<Node> kickBtn, unknowObj, avatarPos;
  Handle<Node> ownTag;  // pale, for the red name
  std::optional<PlayerInfo> playerInfo;
};
COMPONENT(MultRoomPlayerItem);

class MultRoomWaitingView : public MenuView {
 public:
  void OnShown() override {
    publicTxt->ShowKey(Texts::PublicRoom);
    publicTog->node->SetActive(!NetworkHelper::IsLan && Room::IsHost());
    contentObj->position = {};
    heard.Add(EventType::UpdateRoomUsers, {this, &MultRoomWaitingView::OnUpdateRoomUsers});
    // Draws the present state at once; the event above only tells of later changes.
    UpdateRoomInfo();
  }

  // Once, however many of them a host has named in this picture.
  void Update() override {
    if (std::exchange(haveMembersChanged, false)) ShowMembers();
  }

  void SetPublic() { MessageHandler::SetPublic(publicTog->IsOn()); }

  // For a guest this button leaves.
  void StartGame() {
    if (!Room::IsHost()) return LeaveRoom();
    if (!Room::CanStart()) return;
    Room::GameStartReady();
    // Hidden at once against a second press. The next ShowMembers shows it again if the room's
    // status is still Waiting.
    startBtn->SetActive(false);
  }

  void LeaveRoom() {
    Room::LeaveRoom();
    Windows::Open(WindowKey::MultRoomView);
    Close();
  }

  MORE_FIELDS(MenuView, titleTxt, startBtnTxt, waitingTxt, closeBtn, startBtn, publicTxt, publicTog, contentObj,
              multRoomPlayers, gridLayout, whoStarts)
  MORE_OPERATIONS(MenuView, SetPublic, StartGame, LeaveRoom)

 private:
  // Title and public toggle are drawn once per showing. Later member changes go through
  // ShowMembers alone.
  void UpdateRoomInfo() {
    static const std::map<uint32_t, const char*> titles = {{RoomMode::Story, Texts::Together},
                                                           {RoomMode::Chicken, Texts::LastWickStanding},
                                                           {RoomMode::BattleBoss, Texts::BossHunt}};
    if (!Room::roomInfo) return;
    // A mode that isn't in the map leaves the title as it was.
    if (auto title = titles.find(uint32_t(Room::roomInfo->room_mode())); title != titles.end())
      titleTxt->ShowKey(title->second);
    publicTog->SetOnSilently(Room::roomInfo->is_public());
    ShowMembers();
  }

  void OnUpdateRoomUsers() { haveMembersChanged = true; }

  void ShowMembers() {
    // The room may be gone by the time Update gets to a change that was flagged earlier.
    if (!Room::roomInfo) return;
    const GameOldProto::RoomInfo& room = *Room::roomInfo;
    // Goes by seats and not by players: with four seats and two players, the last two get null and
    // are drawn empty.
    for (int i = 0; i < int(multRoomPlayers.size()); i++)
      multRoomPlayers[size_t(i)]->SetData(i < room.player_infos_size() ? &room.player_infos(i) : nullptr);
    gridLayout->ResetPosition();
    // Guests leave with the start button, so only the host needs this one.
    closeBtn->SetActive(Room::IsHost());
    bool hasStarted = room.room_status() != RoomStatus::Waiting;
    startBtn->SetActive(!hasStarted);
    whoStarts->SetActive(!hasStarted && !Room::IsHost());
    startBtnTxt->ShowKey(Room::IsHost() ? Texts::Start : Texts::Leave);
    // The whole joined text belongs to the online case, since + binds tighter than the choice.
    // Locally there is no number to show.
    waitingTxt->text =
        NetworkHelper::IsLan ? "" : Say(Texts::RoomNumber, {room.room_id()}) + " · " + Say(Texts::WaitingForFriends);
  }

  Handle<Text> titleTxt, startBtnTxt, waitingTxt, publicTxt;
  Handle<Node> closeBtn, startBtn, contentObj;
  Handle<Node> whoStarts;  // for guests to read
  Handle<Toggle> publicTog;
  std::vector<Handle<MultRoomPlayerItem>> multRoomPlayers;
  Handle<Grid> gridLayout;
  bool haveMembersChanged = false;
};
COMPONENT(MultRoomWaitingView);
