/*
 * Turns the player's wishes into requests to the online server and applies the server's messages
 * to the game. HandleReceivedData picks a handler by message id, and during play on the local
 * network it answers an offered room with a leave instead of entering it. Requests for a room go
 * through AskForRoom, which sets a deadline that an answer or Update ends; two flags keep what the
 * late or refused answer will need. An id from a login waits in grantedId until TakeOverId finds
 * that no room or battle uses the old one.
 */
#include "net/online/message_handler.h"

#include "actors/body/actor_data.h"
#include "actors/hero/actor_player.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/windows.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/player/version.h"
#include "data/tables/hero_tables.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "engine/time.h"
#include "map/level/map_manager.h"
#include "net/farewell.h"
#include "net/lan/lan_client.h"
#include "net/online/network_client.h"
#include "net/online/network_helper.h"
#include "net/room.h"
#include "net/room_notices.h"

using namespace GameProtocol;

namespace {
constexpr double longestWaitForRoom = 8;  // seconds

std::optional<double> roomDeadline;  // real time; from the first request until an answer
bool isTooLate = false;              // for the room that he asked for last: he was told that there is none
bool isAskedByNumber = false;        // for that one, not for any of his mode

void SendToServer(uint32_t msgId, const ProtoMessage& message) {
  if (NetworkClient* client = NetworkClient::Instance()) client->SendTcp(msgId, message);
}

// Commands and check reports go by the battle channel, the other requests by the TCP link. Both
// ways drop the message silently when there is no client.
void SendToBattle(uint32_t msgId, const ProtoMessage& message) {
  if (NetworkClient* client = NetworkClient::Instance()) client->SendKcp(msgId, message);
}

void RefuseRoom(const char* textKey) {
  roomDeadline.reset();
  Windows::Close(WindowKey::NetWaitingView);
  ShowToastOfKey(textKey);
}

// Fills in what the three room requests have in common and sends them. The waiting id is taken
// over before sending, so that the room doesn't get to know the player by an id about to change.
template <class Request>
void AskForRoom(uint32_t msgId, Request request) {
  NetworkClient* client = NetworkClient::Instance();
  client->FindServer();
  // SendTcp would drop the request without a word, so he is told now. FindServer has meanwhile
  // begun a search if no server was chosen, which may help his next try.
  if (!client->IsLinked()) return RefuseRoom(Texts::ServerNotReady);
  MessageHandler::TakeOverId();
  request.set_app_version(applicationVersion);
  *request.mutable_player_info() = ClientData::GetPlayerInfo();
  SendToServer(msgId, request);
  isTooLate = false;
  // Decides the wording of a refusal: a quick join finds no room, a join by number finds no such
  // number.
  isAskedByNumber = msgId == MsgId::RoomJoinReq;
  // Pressing again doesn't prolong the wait: with presses at seconds 0 and 5 it still ends at 8.
  if (!roomDeadline) roomDeadline = Time::realNow + longestWaitForRoom;
}

// Tells the server only and leaves the room here as it is, since it also gives back rooms that he
// never entered.
void SendLeave() {
  RoomPlayerLeaveReq request;
  request.set_player_id(Room::uid);
  request.set_nick_name(LocalData::userData->nickname());
  SendToServer(MsgId::RoomPlayerLeaveReq, request);
}

// Whoever has to log in anew is a stranger to the server, and in no room.
bool HasLostRoom() {
  // An id still waiting shows that a login came while he sat in the room, so the link was lost
  // even if a new one stands by now.
  return Room::IsWaiting() && !NetworkHelper::IsLan &&
         (MessageHandler::grantedId || !NetworkClient::Instance()->IsLinked());
}

const char* WhyNoRoom(int32_t code) {
  switch (code) {
    case RetCode::AppVersionError:
      return Texts::OtherVersion;
    case RetCode::RoomNoSlot:
      return Texts::RoomIsFull;
    case RetCode::RoomNotExist:
      return isAskedByNumber ? Texts::NoSuchRoomNumber : Texts::NoRoomFound;
  }
  // Also the answer when the code is Ok but no room came with it.
  return Texts::ServerNotReady;
}

bool IsIdInUse() {
  SceneType scene = MapManager::sceneType;
  bool isInBattle = GameData::isMultPlayer || scene == SceneType::Level || scene == SceneType::Boss;
  // Joining on the local network counts from the connection on, before there is a roomInfo, so the
  // id can't change halfway through.
  bool isJoining = NetworkHelper::IsLan && Room::lanClient && Room::lanClient->Status() == SocketStatus::Connected;
  return Room::roomInfo || isInBattle || isJoining;
}

void OnLogin(const LoginResp& response) {
  // Set before the players are added: IsOwnId then knows the new id even if TakeOverId has to
  // leave it waiting.
  MessageHandler::grantedId = response.player_id();
  MessageHandler::TakeOverId();
  // The answer lists everybody anew; whoever went while the link was down would otherwise stay.
  NetworkHelper::players.clear();
  for (const PlayerShortInfo& player : response.players()) NetworkHelper::AddPlayer(player);
  NetworkHelper::CreateMultPlayer();
}

void OnVisitorCame(const PlayerEnterNotify& notice) {
  NetworkHelper::AddPlayer(notice.player_info());
  NetworkHelper::CreateMultPlayer(notice.player_info());
}

void OnVisitorWent(const PlayerLeaveNotify& notice) { NetworkHelper::RemoveMultPlayer(notice.player_id()); }

void OnVisitorMoved(const PlayerMoveNotify& notice) {
  NetworkHelper::PlayerMove(notice.player_id(), notice.pos_int_x(), notice.pos_int_y());
}

void OnRoomGiven(const RoomJoinResp& response) {
  bool isGiven = response.ret_code() == RetCode::Ok && response.has_room_info();
  if (!isGiven && Room::roomInfo) return;  // he has pressed twice, and is in
  if (!isGiven) return RefuseRoom(WhyNoRoom(response.ret_code()));
  // He has been told that there is no room, so one that comes late is given back, or the server
  // would go on counting him in.
  if (isTooLate && !Room::roomInfo) return SendLeave();
  roomDeadline.reset();
  RoomNotices::Enter(response.room_info());
}

void OnMemberJoined(const RoomPlayerJoinNotify& notice) {
  if (notice.has_player_info()) RoomNotices::AddMember(notice.player_info());
  EventSystem::DispatchEvent(EventType::UpdateRoomUsers);
}

// A room that hasn't started ends with whoever leaves it.
void OnMemberLeft(const RoomPlayerLeaveNotify& notice) {
  if (GameData::isGameOver || !Room::roomInfo) return;
  // The order matters: his own removal is handled alike in every scene, while another's leaving
  // ends the room only at home and elsewhere costs just that member.
  if (notice.player_id() == Room::uid) return Farewell::Removed();
  if (MapManager::sceneType != SceneType::Home) return RoomNotices::MemberLeft(notice);
  RoomNotices::BackToRoomList();
  ShowToastOfKey(Texts::RoomIsClosed);
}

void OnPhonesParted(const FrameCheckErrorNotify& notice) {
  // A report that comes after the battle must not disturb what he does now.
  if (!GameData::isMultPlayer) return;
  LogError("[FrameCheck] Inconsistency detected at frame " + std::to_string(notice.error_frame_id()) +
           "! Frame sync has been stopped by server.");
  Farewell::BattleLost();
}

void HandleRoomMessage(uint32_t msgId, const std::string& body) {
  switch (msgId) {
    case MsgId::RoomCreateResp:  // has the same fields
    case MsgId::RoomJoinResp:
      return Deliver(body, OnRoomGiven);
    case MsgId::RoomPlayerJoinNotify:
      return Deliver(body, OnMemberJoined);
    case MsgId::RoomKickPlayerNotify:
      return Deliver(body, RoomNotices::Kick);
    case MsgId::RoomReadyNotify:
      // The channel is opened only if GetReady agrees, because InitKcpClient cuts off the one
      // before it.
      if (Decode<RoomReadyNotify>(body) && RoomNotices::GetReady()) NetworkClient::Instance()->InitKcpClient();
      return;
    case MsgId::RoomStartGameNotify:
      return Deliver(body, RoomNotices::Start);
    case MsgId::RoomPlayerLeaveNotify:
      return Deliver(body, OnMemberLeft);
    case MsgId::FrameNotify:
      return Deliver(body, RoomNotices::FileFrames);
    case MsgId::FrameCheckErrorNotify:
      return Deliver(body, OnPhonesParted);
  }
}
}  // namespace

void MessageHandler::HandleReceivedData(uint32_t msgId, const std::string& body) {
  switch (msgId) {
    case MsgId::LoginResp:
      return Deliver(body, OnLogin);
    case MsgId::PlayerEnterNotify:
      return Deliver(body, OnVisitorCame);
    case MsgId::PlayerLeaveNotify:
      return Deliver(body, OnVisitorWent);
    case MsgId::PlayerMoveNotify:
      return Deliver(body, OnVisitorMoved);
  }
  // Logins and visitors are dealt with above, so they are followed even during play on the local
  // network.
  if (!NetworkHelper::IsLan) return HandleRoomMessage(msgId, body);
  // The server has no say in a room on the local network, but one that it gives him now would wait for him in vain.
  if (msgId != MsgId::RoomCreateResp && msgId != MsgId::RoomJoinResp) return;
  // Otherwise Update would still tell him later that the server isn't ready.
  roomDeadline.reset();
  SendLeave();
}

void MessageHandler::Update() {
  if (!NetworkHelper::IsLan) Farewell::AwaitFrames(Texts::ConnectionLostWait);
  // Asked before TakeOverId, which may empty the grantedId that this looks at.
  if (HasLostRoom()) Farewell::LinkLost();
  TakeOverId();
  if (!roomDeadline || Time::realNow <= *roomDeadline) return;
  // RefuseRoom clears the deadline, so this happens once for a request. A room that still arrives
  // is then returned by OnRoomGiven.
  isTooLate = true;
  RefuseRoom(Texts::ServerNotReady);
}

// May be called at any time and does nothing while the old id is needed. Update tries again each
// time, so a waiting id is taken soon after the battle or room ends.
void MessageHandler::TakeOverId() {
  if (!grantedId || IsIdInUse()) return;
  Room::uid = *std::exchange(grantedId, std::nullopt);
  if (ClientData::actorData) ClientData::actorData->uid = Room::uid;
}

// While an id waits, the server already uses it: with uid 5 and a granted 9, 9 is his own and 5 is
// not.
bool MessageHandler::IsOwnId(uint64_t playerId) { return playerId == grantedId.value_or(Room::uid); }

// Needs actorData, userData and a table entry for the hero. The place is the one from the table,
// not where he stands.
LoginReq MessageHandler::BuildLoginReq() {
  const ActorData& hero = *ClientData::actorData;
  const PlayerVo& place = PlayerCFG::items[hero.cfgId];
  LoginReq request;
  request.set_nick_name(LocalData::userData->nickname());
  request.set_dress_id(int32_t(hero.dressId));
  // A table value of 1250 is sent as 125, the same number that SendMove makes of a logic position
  // of 1.25.
  request.set_pos_int_x(int16_t(place.PosX / 10));
  request.set_pos_int_y(int16_t(place.PosY / 10));
  return request;
}

void MessageHandler::SendMove() {
  if (!ClientData::actorPlayer) return;
  Vec2 position = ClientData::actorPlayer->logicPosition.ToVector2();
  PlayerMoveReq request;
  request.set_pos_int_x(int32_t(position.x * 100));
  request.set_pos_int_y(int32_t(position.y * 100));
  SendToServer(MsgId::PlayerMoveReq, request);
}

void MessageHandler::CreateRoom(int32_t roomMode, bool isPublic) {
  RoomCreateReq request;
  request.set_room_mode(roomMode);
  request.set_is_public(isPublic);
  AskForRoom(MsgId::RoomCreateReq, request);
}

void MessageHandler::QuickJoinRoom(int32_t roomMode) {
  RoomQuickJoinReq request;
  request.set_room_mode(roomMode);
  AskForRoom(MsgId::RoomQuickJoinReq, request);
}

void MessageHandler::JoinRoom(int32_t roomId) {
  RoomJoinReq request;
  request.set_room_id(roomId);
  AskForRoom(MsgId::RoomJoinReq, request);
}

void MessageHandler::SetPublic(bool isPublic) {
  RoomSetPublicReq request;
  request.set_is_public(isPublic);
  SendToServer(MsgId::RoomSetPublicReq, request);
  if (Room::roomInfo) Room::roomInfo->set_is_public(isPublic);  // the server doesn't answer
}

void MessageHandler::KickPlayer(uint64_t targetPlayerId) {
  RoomKickPlayerReq request;
  request.set_target_player_id(targetPlayerId);
  SendToServer(MsgId::RoomKickPlayerReq, request);
}

// Nothing changes here yet: the start comes with RoomStartGameNotify, for the sender too.
void MessageHandler::StartGame() { SendToServer(MsgId::RoomStartGameReq, RoomStartGameReq()); }

// The room is forgotten at once, without waiting for the server to confirm.
void MessageHandler::LeaveRoom() {
  if (!Room::roomInfo) return;
  SendLeave();
  Room::Forget();
}

void MessageHandler::SendFrameInput(const InputInfo& inputInfo) {
  FrameInputReq request;
  *request.mutable_input_info() = inputInfo;
  SendToBattle(MsgId::FrameInputReq, request);
}

void MessageHandler::SendFrameCheckReport(int frameId, const List<int32_t>& values) {
  FrameCheckReport report;
  report.set_player_id(Room::uid);
  report.set_frame_id(frameId);
  for (int32_t value : values) report.add_values(value);
  SendToBattle(MsgId::FrameCheckReport, report);
}
