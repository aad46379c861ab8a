// What crosses the local network. Every message travels in a Packet, which names it: alone in a datagram, and on a link
// behind its length in four bytes, highest first.
#pragma once
#include "engine/net/socket.h"
#include "net/protocol.h"

constexpr uint16_t SERVER_UDP_PORT = 8887;  // the host hears who looks for a room
constexpr uint16_t SERVER_TCP_PORT = 8888;  // a link for each guest
constexpr uint16_t CLIENT_PORT = 8889;      // every phone looks for rooms from here
constexpr uint16_t FRAME_UDP_PORT = 8890;   // commands to the host, frames from him
constexpr int frameSocketBytes = 262'144;
constexpr std::chrono::seconds longestWaitForHellos{10};  // before the first frame: a lost ready notice comes late
// Who isn't heard for so long is gone. A seat is soon wanted by another friend, but gaps in a battle heal.
constexpr std::chrono::seconds longestSilenceInRoom{10}, longestSilenceInBattle{120};

std::string BuildPacket(uint32_t msgId, const std::string& content = "");
inline std::string BuildPacket(uint32_t msgId, const ProtoMessage& message) {
  return BuildPacket(msgId, message.SerializeAsString());
}
std::string BuildTcpPacket(const std::string& packet);

// Takes the first packet off what a link has brought, if it is complete. An impossible length throws a SocketError.
bool TryReadPacket(std::string& buffer, std::string& body);

// Reads packets until the link ends or breaks, or `take` wants no more.
void ReadPackets(TcpLink& link, size_t blockSize, const std::function<bool(std::string packet)>& take);
