// The frames in which messages travel online, and the other online players who walk about the home scene.
#pragma once
#include <map>

#include "engine/object.h"
#include "net/protocol.h"

class MovementMulit;

struct OnlineMessage {
  uint32_t msgId = 0;
  std::string body;
};

struct NetworkHelper {
  static inline bool IsLan = false;  // the road that the player has chosen

  // The id and the length of the body in four bytes each, lowest first, then the body.
  static constexpr size_t headerSize = 8;
  static std::string EncodePacket(uint32_t msgId, const ProtoMessage& message);
  // The first frame, if it is whole. An impossible length throws a SocketError.
  static std::optional<OnlineMessage> DecodePacket(std::string_view buffer);
  static std::optional<OnlineMessage> TakePacket(std::string& buffer);  // the same, and removes it

  // The visitors are only seen: ui/home/visitors.cpp has them.
  static inline std::map<uint64_t, GameProtocol::PlayerShortInfo> players;  // as the server last told
  static std::map<uint64_t, Handle<MovementMulit>> playerObjs;

  static void AddPlayer(const GameProtocol::PlayerShortInfo& player);  // to the list, unless he is there
  static void CreateMultPlayer();                                      // all figures anew
  static void CreateMultPlayer(const GameProtocol::PlayerShortInfo& player);
  static void RemoveMultPlayer(uint64_t id);
  static void PlayerMove(uint64_t id, int32_t posX, int32_t posY);  // hundredths of a unit
  static void ClearMultPlayer();                                    // only the figures
};
