// The frames in which messages travel online.
#pragma once
#include "net/protocol.h"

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
}  // namespace NetworkHelper
