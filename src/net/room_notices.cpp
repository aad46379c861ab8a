#include "net/room_notices.h"

#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/windows.h"
#include "core/simulation/constants.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/client_data.h"
#include "data/player/nick_name.h"
#include "data/player/profile_checks.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "engine/routine.h"
#include "map/level/map_manager.h"
#include "net/farewell.h"
#include "net/lan/lan_client.h"
#include "net/room.h"

using GameOldProto::PlayerInfo;

namespace {
constexpr int framesToStart = 3;
constexpr int mostFramesAhead = 3'600'000 / FRAME_INTERVAL_MS;  // an hour
constexpr size_t mostEarlyFrames = 1000;
constexpr int mostReadyNotices = 10;           // for one start: online each opens a channel
constexpr size_t mostWaitingBytes = 64 << 20;  // twice what a host keeps of the liveliest battle
constexpr int mostListed = 4 * maxPlayer;      // a server may name a member twice

// Frames that overtake the notice of the start, by id; there from the ready notice until then.
std::optional<std::map<int32_t, FrameInfo>> earlyFrames;
int readyNotices = 0;

size_t waitingBytes = 0;  // of all frames that have come since they were last counted, in memory

// There an empty command takes thirty times what it does on its way.
size_t BytesOf(const FrameInfo& frame) {
  return sizeof frame + frame.ByteSizeLong() + size_t(frame.input_infos_size()) * sizeof(InputInfo);
}

// Most of what came has been run long before it must be counted anew.
bool IsTooMuch(const FrameInfo& frame) {
  waitingBytes += BytesOf(frame);
  if (waitingBytes <= mostWaitingBytes) return false;
  waitingBytes = 0;
  for (const auto& entry : GameData::frameInfos) waitingBytes += BytesOf(entry.value);
  return waitingBytes > mostWaitingBytes / 2;
}

void ToastWithName(const char* textKey, const std::string& nickName) {
  ShowToast(Say(textKey, {CleanNickName(nickName)}));
}

// Once a battle is decided everybody leaves, and its last frame may still be on its way to this phone.
Routine TellWhoLeft(std::string nickName) {
  constexpr float lastFrameSeconds = 1;
  if (GameData::isMultPlayer) co_await WaitReal(lastFrameSeconds);
  if (!GameData::isGameOver) ToastWithName(Texts::SomebodyLeft, nickName);
}

bool RemoveMember(uint64_t playerId) {
  auto& members = *Room::roomInfo->mutable_player_infos();
  auto member = std::find_if(members.begin(), members.end(), [&](auto& one) { return one.player_id() == playerId; });
  if (member == members.end()) return false;
  members.erase(member);
  return true;
}

// Every phone leaves out the same ones: those that this game can't build, and whoever is listed twice or too many.
void TakePlayableMembers(const GameOldProto::RoomInfo& room) {
  Room::roomInfo = room;
  Room::roomInfo->clear_player_infos();
  for (const PlayerInfo& member : room.player_infos())
    if (Room::roomInfo->player_infos_size() < maxPlayer && member.player_id() != 0 &&
        !Room::HasMember(member.player_id()) && ClientData::IsPlayable(member))
      HoldToTables(*Room::roomInfo->add_player_infos() = member);
}

bool IsKnownMode(uint32_t mode) { return mode >= RoomMode::Story && mode <= RoomMode::BattleBoss; }

void FileFrame(const FrameInfo& frame) {
  int32_t id = frame.frame_id();
  if (id < GameLogic::gameLogicFrame || id - GameLogic::gameLogicFrame > mostFramesAhead) return;
  GameLogic::gameLogicMaxFrame = std::max(GameLogic::gameLogicMaxFrame, id);
  if (GameData::frameInfos.Contains(id)) return;
  if (IsTooMuch(frame)) return Farewell::BattleLost();
  GameData::frameInfos.Set(id, frame);
}

void PauseUntilFirstFrames() { GameLogic::isStartPause = GameLogic::gameLogicMaxFrame < framesToStart; }
}  // namespace

float& RoomNotices::silence = PerBattle<float>(-float(longestWaitForHellos.count()));  // the first may wait for others

void RoomNotices::Enter(const GameOldProto::RoomInfo& roomInfo) {
  if (GameData::isMultPlayer) return;
  Room::roomInfo = roomInfo;
  if (MapManager::sceneType != SceneType::Home) return Room::LeaveRoom();  // he has set out alone meanwhile
  Windows::Close(WindowKey::NetWaitingView);
  Windows::Open(WindowKey::MultRoomWaitingView);
  Windows::Close(WindowKey::MultRoomView);
}

void RoomNotices::BackToRoomList() {
  Room::Forget();
  Windows::Close(WindowKey::MultRoomWaitingView);
  Windows::Open(WindowKey::MultRoomView);
}

void RoomNotices::AddMember(const PlayerInfo& playerInfo) {
  if (Room::roomInfo && Room::roomInfo->player_infos_size() < mostListed &&
      playerInfo.ByteSizeLong() <= mostRecordBytes)
    *Room::roomInfo->add_player_infos() = playerInfo;
}

void RoomNotices::MemberLeft(const GameProtocol::RoomPlayerLeaveNotify& notice) {
  if (!RemoveMember(notice.player_id())) return;
  EventSystem::DispatchEvent(EventType::UpdateRoomUsers);
  StartRoutine(Room::lanClient, TellWhoLeft(notice.nick_name()));
}

void RoomNotices::Kick(const GameProtocol::RoomKickPlayerNotify& notice) {
  if (!Room::roomInfo) return;
  RemoveMember(notice.target_player_id());
  if (notice.target_player_id() == Room::uid) {
    if (!GameData::isMultPlayer) ShowToastOfKey(Texts::RemovedFromRoom);  // or it is asked with the way home
    return Farewell::Removed();
  }
  EventSystem::DispatchEvent(EventType::UpdateRoomUsers);
  if (!Room::IsHost()) ToastWithName(Texts::SomebodyWasRemoved, notice.nick_name());
}

bool RoomNotices::GetReady() {
  if (!Room::IsWaiting()) return false;
  if (!earlyFrames) {
    earlyFrames.emplace();
    waitingBytes = 0;
    readyNotices = 0;
  }
  if (++readyNotices > mostReadyNotices) return false;
  GameLogic::isStartPause = true;
  EventSystem::DispatchEvent(EventType::GameStartReady);
  return true;
}

void RoomNotices::CallOffStart() {
  if (std::exchange(earlyFrames, std::nullopt)) GameLogic::isStartPause = false;
}

void RoomNotices::Start(const GameProtocol::RoomStartGameNotify& notice) {
  if (!Room::IsWaiting() || !notice.has_room_info()) return;
  if (MapManager::sceneType != SceneType::Home) return Room::LeaveRoom();
  TakePlayableMembers(notice.room_info());
  if (!Room::HasMember(Room::uid) || !IsKnownMode(uint32_t(Room::roomInfo->room_mode()))) {
    Room::LeaveRoom();
    BackToRoomList();
    return ShowToastOfKey(Texts::RoomIsClosed);
  }
  Room::roomInfo->set_room_status(RoomStatus::Running);
  auto early = std::exchange(earlyFrames, std::nullopt);
  Room::StartBattle();
  if (early)
    for (const auto& [id, frame] : *early) FileFrame(frame);
  PauseUntilFirstFrames();
}

void RoomNotices::FileFrames(const GameProtocol::FrameNotify& notice) {
  silence = 0;
  for (const FrameInfo& frame : notice.history_frames())
    if (GameData::isMultPlayer && Room::roomInfo) FileFrame(frame);
    else if (earlyFrames && earlyFrames->size() < mostEarlyFrames &&
             (waitingBytes += BytesOf(frame)) < mostWaitingBytes)
      earlyFrames->try_emplace(frame.frame_id(), frame);
  if (GameData::isMultPlayer) PauseUntilFirstFrames();
}
