// The frames in which messages travel online, and the other players who walk about the home scene.
#pragma once
#include <map>

#include "engine/object.h"
#include "net/protocol.h"
#include "proto/room.pb.h"

class MovementMulit;

struct OnlineMessage {
  uint32_t msgId = 0;
  std::string body;
};

namespace NetworkHelper {
inline bool IsLan = false;  // the road that the player has chosen

// The id and the length of the body in four bytes each, lowest first, then the body.
constexpr size_t headerSize = 8;
std::string EncodePacket(uint32_t msgId, const ProtoMessage& message);
// The first frame, if it is whole. An impossible length throws a SocketError.
std::optional<OnlineMessage> DecodePacket(std::string_view buffer);
std::optional<OnlineMessage> TakePacket(std::string& buffer);  // the same, and removes it

// The others at home are only seen.
inline std::map<uint64_t, GameProtocol::PlayerShortInfo> players;  // as the server last told
extern std::map<uint64_t, Handle<MovementMulit>> playerObjs;

void AddPlayer(const GameProtocol::PlayerShortInfo& player);  // to the list, unless he is there
void CreateMultPlayer();                                      // all figures anew
void CreateMultPlayer(const GameProtocol::PlayerShortInfo& player);
void RemoveMultPlayer(uint64_t id);
void PlayerMove(uint64_t id, int32_t posX, int32_t posY);  // hundredths of a unit
void ClearMultPlayer();                                    // only the figures
}  // namespace NetworkHelper
