// What the game tells the online server, and what the server's messages change. Main thread only.
#pragma once
#include <cstdint>

#include "core/simulation/containers.h"
#include "proto/room.pb.h"

struct MessageHandler {
  static GameProtocol::LoginReq BuildLoginReq();
  static void SendMove();  // where the hero stands at home

  // These three are answered with a room, or with a word why there is none.
  static void CreateRoom(int32_t roomMode, bool isPublic);
  static void QuickJoinRoom(int32_t roomMode);
  static void JoinRoom(int32_t roomId);

  static void SetPublic(bool isPublic);
  static void KickPlayer(uint64_t targetPlayerId);
  static void StartGame();
  static void LeaveRoom();

  static void SendFrameInput(const GameProtocol::InputInfo& inputInfo);
  static void SendFrameCheckReport(int frameId, const List<int32_t>& values);

  static void HandleReceivedData(uint32_t msgId, const std::string& body);
  static void Update();  // once a picture, while there is a server

  // Each login brings a new id, but a room and a battle know the player by his old one: it waits until both are over.
  static inline std::optional<uint64_t> grantedId;
  static void TakeOverId();
  static bool IsOwnId(uint64_t playerId);
};
