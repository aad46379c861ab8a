// The room that friends meet in, online or on the local network.
#pragma once
#include <optional>
#include <vector>

#include "engine/random.h"
#include "proto/game.pb.h"
#include "proto/room.pb.h"

struct Room {
  static void Init() { uid = uint64_t(RandomInt(1, 99999999)); }

  static inline uint64_t uid = 1;      // the local player, in every command and room
  static inline int32_t roomMode = 0;  // RoomMode of the battle being played
  static inline std::optional<GameOldProto::RoomInfo> roomInfo;
  static inline std::vector<GameOldProto::RoomInfo> roomInfos;  // found on the local network

  static void LeaveRoom() { roomInfo.reset(); }

  // One command of the local player, on its way to the relay.
  static void SendFrameInput(const GameProtocol::InputInfo& inputInfo) {}
};
