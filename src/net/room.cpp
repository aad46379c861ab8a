/*
 * Carries the player from finding or making a room through its battle and out again. What he does
 * in a room goes to the MessageHandler online; on the local network it goes to lanServer if this
 * phone hosts, else through lanClient to the host. roomInfo is set while he belongs to a room,
 * also during the battle, and GameData::isMultPlayer tells the two stages apart. Init has to run
 * first, because it makes the lanClient that the others use without asking.
 */
#include "net/room.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_util.h"
#include "actors/commands/lock_step_util.h"
#include "core/services/event_type.h"
#include "core/services/windows.h"
#include "core/simulation/constants.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "data/tables/tuning.h"
#include "engine/random.h"
#include "engine/time.h"
#include "map/level/map_manager.h"
#include "net/game_version.h"
#include "net/lan/lan_server.h"
#include "net/online/message_handler.h"
#include "net/online/network_helper.h"
#include "net/room_notices.h"
#include "net/services/platform_services_manager.h"

using GameOldProto::PlayerInfo;

Handle<LanClient> Room::lanClient;
Handle<LanServer> Room::lanServer, Room::lastServer;

namespace {
void StopHosting(Handle<LanServer> server) {
  if (server) server->Close();
}

// In the arena the others fight on, and each leaves when he reads his place.
bool HasFallenInArena() { return Room::roomMode == RoomMode::Chicken && ClientData::actorData->HasFallen(); }

// The deciding frame reaches the guests as late as any other, and one may be off the air just then.
Routine StopHostingSoon(Handle<LanServer> server) {
  constexpr double mostSeconds = 60;
  server->doFriendsFightOn = !GameData::isGameOver;
  // The flag is read at each check, so clearing it in MustAskFirst moves an undecided battle on to
  // the second condition. The frame and the end are fixed when he leaves: if he clears the flag
  // after 90 seconds, the 60 are already over and hosting stops at once.
  auto hasEnded = [server, frame = GameLogic::gameLogicFrame, end = Time::realNow + mostSeconds] {
    if (server->doFriendsFightOn) return !server->HasGuests();
    return server->HasEverybodyHeard(frame) || Time::realNow > end;
  };
  co_await Until(hasEnded);
  StopHosting(server);
}

// Another room would end the battle that his friends still fight on this phone.
bool MustAskFirst(Handle<LanServer> last, std::function<void()> goOn) {
  // True means that the caller must stop here. Its action comes back through goOn, and as the flag
  // is cleared before that, the second pass isn't asked again.
  if (!last || !last->doFriendsFightOn || !last->HasGuests()) return false;
  auto end = [last, goOn] {
    if (last) last->doFriendsFightOn = false;
    goOn();
  };
  Windows::Ask(Say(Texts::Confirm), Say(Texts::EndFriendsBattle), Say(Texts::Ok), Say(Texts::Cancel), true, end);
  return true;
}

void AddHero(const PlayerInfo& member) {
  Ptr<ActorData> hero = ClientData::CreateActorData(member.player_id(), member);
  GameData::actorDatas.Add(hero);
  // Counted after the hero was added, so the first in an empty list gets 1. The index depends on
  // the order of the calls, which must be the same on every phone.
  hero->multFlagIndex = uint32_t(GameData::actorDatas.Count());
  if (Room::roomMode == RoomMode::Chicken) {
    hero->itemId = ParameterUInt(Tuning::ArenaItem);
    hero->itemNum = ParameterUInt(Tuning::ArenaItemCount);
  }
  if (hero->uid != Room::uid) return;
  ClientData::actorData = hero;
  GuardRule("elements", [] { EventSystem::DispatchEvent(EventType::UpdateElement); });
}
}  // namespace

void Room::Init() {
  // Starts at 1, because a member with the id 0 is left out when the battle starts.
  uid = uint64_t(RandomInt(1, 99'999'999));
  NetworkHelper::IsLan = false;
  roomInfo.reset();
  roomInfos.clear();
  lastInfos.clear();
  joinCd = 0;
  lanClient = Node::Create("Room", SceneTree::Permanent())->Add<LanClient>();
}

// roomInfo stays set while the battle runs, so it alone wouldn't tell.
bool Room::IsWaiting() { return roomInfo && !GameData::isMultPlayer; }

bool Room::IsFighting() { return GameData::isMultPlayer && !GameData::isGameOver; }

bool Room::HasMember(uint64_t playerId) {
  return roomInfo && std::ranges::count(roomInfo->player_infos(), playerId, &PlayerInfo::player_id);
}

bool Room::CanStart() {
  // IsHost also makes sure that there is a roomInfo to look into.
  return IsHost() && (roomInfo->player_infos_size() > 1 || roomInfo->room_mode() == RoomMode::BattleBoss);
}

void Room::CreateRoom(int32_t mode) {
  // Asked before anything is built or closed: until he agrees, the old server goes on for his
  // friends.
  if (lanServer || MustAskFirst(lastServer, [mode] { CreateRoom(mode); })) return;
  PlatformServicesManager::LogEvent("Mult_CreateRoom");
  GameOldProto::RoomInfo room;
  room.set_room_mode(mode);
  room.set_room_id(RandomInt(100'000, 999'999));
  room.set_random_seed(RandomInt(100'000, 999'999));
  room.set_host_id(uid);
  GameVersion::Mark(room);
  *room.add_player_infos() = ClientData::GetPlayerInfo();
  StopHosting(lastServer);
  lanClient->BecomeHost();
  RoomNotices::Enter(room);
  lanServer = lanClient->node->Add<LanServer>();
}

void Room::GetRoomList(int32_t mode) {
  // What the last search found moves back one place and what was there before is dropped. A room
  // that no longer answers is thus still offered after one new search, but gone after the second.
  lastInfos = std::exchange(roomInfos, {});
  std::erase_if(lastInfos, [mode](auto& room) { return room.room_mode() != mode; });
  GameOldProto::GetRoomListRequest request;
  request.set_roommode(mode);
  lanClient->SendUdp(MsgId::GetRoomListRequest, request);
}

void Room::JoinRoom() {
  if (Time::now < joinCd || roomInfo) return;
  joinCd = Time::now + 1;
  // The lists aren't mixed: a single new answer puts the old ones aside.
  const auto& found = roomInfos.empty() ? lastInfos : roomInfos;
  auto room = std::ranges::find_if(found, GameVersion::IsOwn);
  if (room == found.end()) return ShowToastOfKey(found.empty() ? Texts::NoRoomFound : Texts::OtherVersion);
  // The second just set may still run when he answers the question, and would swallow this second
  // call.
  auto joinAtOnce = [] { joinCd = 0, JoinRoom(); };
  if (MustAskFirst(lastServer, joinAtOnce)) return;
  StopHosting(lastServer);  // whose frames would get among the new ones
  lanClient->ConnectServer(room->server_ip());
}

void Room::JoinRoomRequest(int32_t token) {
  GameProtocol::RoomJoinReq request;
  *request.mutable_player_info() = ClientData::GetPlayerInfo();
  request.set_token(token);
  lanClient->Send(MsgId::RoomJoinReq, request);
}

void Room::KickPlayer(const PlayerInfo& playerInfo) {
  if (!NetworkHelper::IsLan) return MessageHandler::KickPlayer(playerInfo.player_id());
  if (!IsHost() || !lanServer) return;
  GameProtocol::RoomKickPlayerNotify notice;
  notice.set_target_player_id(playerInfo.player_id());
  notice.set_nick_name(playerInfo.nick_name());
  // The list of members isn't touched here; RoomNotices::Kick takes the member out when it handles
  // the notice.
  lanServer->SendToAllClients(MsgId::RoomKickPlayerNotify, notice);
}

void Room::GameStartReady() {
  if (!NetworkHelper::IsLan) MessageHandler::StartGame();
  else if (CanStart() && lanServer) lanServer->GameStartReady();
}

void Room::LeaveRoom() {
  if (!roomInfo) return;
  if (!NetworkHelper::IsLan) return MessageHandler::LeaveRoom();
  // A host whose battle is decided, or who has fallen in the arena, may go while his server still
  // works for the guests. It moves to lastServer, which leaves lanServer free for a new room. In
  // every other case the host's leaving closes the server at once.
  if (lanServer && (GameData::isGameOver || HasFallenInArena())) {
    lastServer = std::exchange(lanServer, nullptr);
    StartRoutine(lastServer, StopHostingSoon(lastServer));
  } else if (lanServer) {
    StopHosting(std::exchange(lanServer, nullptr));
  } else {
    GameProtocol::RoomPlayerLeaveReq request;
    request.set_player_id(uid);
    request.set_nick_name(LocalData::userData->nickname());
    // Has to be sent before Forget, which clears the client.
    lanClient->Send(MsgId::RoomPlayerLeaveReq, request);
  }
  Forget();
}

void Room::Forget() {
  roomInfo.reset();
  if (lanClient) lanClient->Clear();
  // An announced start has paused the game logic; this lifts the pause and drops the frames kept
  // for it.
  RoomNotices::CallOffStart();
}

void Room::SendFrameInput(const GameProtocol::InputInfo& inputInfo) {
  // While the relay is silent, only commands that still count when late are passed on; the others
  // are dropped.
  if (RoomNotices::IsRelaySilent() && !LockStepUtil::CountsLate(inputInfo.type())) return;
  if (!NetworkHelper::IsLan) MessageHandler::SendFrameInput(inputInfo);
  else if (lanServer) lanServer->HandleReceivedData(BuildPacket(MsgId::FrameInputReq, inputInfo));
  else lanClient->SendFrameInput(inputInfo);
}

void Room::StartBattle() {
  // A second notice of the start must not build the battle again.
  if (GameData::isMultPlayer) return;
  PlatformServicesManager::LogEvent("Mult_StartBattle");
  GameLogic::StartBattle(uint32_t(roomInfo->random_seed()));
  GameData::isMultPlayer = true;
  // Set before the heroes are added, since AddHero reads it to hand out the arena item.
  roomMode = roomInfo->room_mode();
  LocalData::SaveUserData();

  auto& members = *roomInfo->mutable_player_infos();
  // Phones may hold the members in different orders, and the order decides the place and flag of
  // each hero. The ids 70, 12 and 45 become 12, 45 and 70 everywhere.
  std::sort(members.begin(), members.end(), [](auto& a, auto& b) { return a.player_id() < b.player_id(); });
  LocalData::battleData->set_gamemode(GameOldProto::Pass);
  BattleUtil::Reset(GameOldProto::Pass);
  for (const PlayerInfo& member : members) AddHero(member);

  // Another mode would enter no level; RoomNotices::Start turns away those outside the known range
  // before it calls this.
  if (roomMode == RoomMode::Story) {
    MapManager::EnterRoguelikeLevel(1, 1, 1, LevelType::None);
  } else if (roomMode == RoomMode::Chicken) {
    // Needs the full number of heroes, so it has to come after the loop that adds them.
    GameData::multChikenRank = uint32_t(GameData::actorDatas.Count());
    MapManager::EnterMultChickenBattle();
  } else if (roomMode == RoomMode::BattleBoss) {
    MapManager::EnterMultBattleBoss();
  }
}
