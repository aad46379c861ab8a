// The room that friends meet in, online or on the local network: NetworkHelper::IsLan says which. The game talks to
// this, whatever the road.
#pragma once
#include <optional>
#include <vector>

#include "core/simulation/lifetimes.h"
#include "engine/object.h"
#include "proto/game.pb.h"
#include "proto/room.pb.h"

class LanClient;
class LanServer;

struct Room {
  static inline uint64_t uid = 1;                       // the local player, in every command and room
  static inline auto& roomMode = PerBattle<int32_t>();  // RoomMode of the battle being played, or 0
  static inline std::optional<GameOldProto::RoomInfo> roomInfo;
  static inline std::vector<GameOldProto::RoomInfo> roomInfos;  // found on the local network
  static Handle<LanClient> lanClient;
  static Handle<LanServer> lanServer;  // while this phone hosts

  static void Init();
  static bool IsHost() { return roomInfo && roomInfo->host_id() == uid; }
  static bool IsWaiting();   // for its battle to begin
  static bool IsFighting();  // until the battle is decided, or he has left it
  static bool HasMember(uint64_t playerId);
  static bool CanStart();  // a boss may be hunted alone

  // On the local network only; online these are requests of the MessageHandler.
  static void CreateRoom(int32_t mode);
  static void GetRoomList(int32_t mode);
  static void JoinRoom();  // the first one found that plays this version
  static void JoinRoomRequest(int32_t token);

  static void KickPlayer(const GameOldProto::PlayerInfo& playerInfo);
  static void GameStartReady();
  static void LeaveRoom();
  static void Forget();  // without a word to anybody

  // One command of the local player, on its way to the relay.
  static void SendFrameInput(const GameProtocol::InputInfo& inputInfo);
  // Turns the room into a battle that every member's phone builds alike.
  static void StartBattle();

 private:
  // By the search before: they serve while the new one has no answer yet.
  static inline std::vector<GameOldProto::RoomInfo> lastInfos;
  static Handle<LanServer> lastServer;  // of a battle that is over for him, until every guest knows its result
  static inline double joinCd = 0;      // engine time
};
