/*
 * Wraps a message in a Packet, puts its length before it for a link, and cuts such packets out of
 * a byte stream again, wherever the reads happened to split it.
 */
#include "net/lan/lan_wire.h"

namespace {
constexpr size_t prefixSize = 4;
}

std::string BuildPacket(uint32_t msgId, const std::string& content) {
  GameOldProto::Packet packet;
  packet.set_msgid(msgId);
  packet.set_content(content);
  return packet.SerializeAsString();
}

std::string BuildTcpPacket(const std::string& packet) {
  size_t length = packet.size();
  // A packet of 300 bytes gets the prefix 0, 0, 1, 44.
  return std::string{char(length >> 24), char(length >> 16), char(length >> 8), char(length)} + packet;
}

bool TryReadPacket(std::string& buffer, std::string& body) {
  if (buffer.size() < prefixSize) return false;
  uint32_t length = 0;
  for (size_t i = 0; i < prefixSize; i++) length = length << 8 | uint8_t(buffer[i]);
  // Checked before the body is awaited, or a huge length would let the buffer grow.
  if (length > mostMessageBytes) throw SocketError("a packet of " + std::to_string(int32_t(length)) + " bytes");
  if (buffer.size() < prefixSize + length) return false;
  body = buffer.substr(prefixSize, length);
  buffer.erase(0, prefixSize + length);
  return true;
}

void ReadPackets(TcpLink& link, size_t blockSize, const std::function<bool(std::string)>& take) {
  try {
    // The buffer outlives each read, so half a packet waits in it for its rest.
    for (std::string buffer, body; link.Read(buffer, blockSize);)
      while (TryReadPacket(buffer, body))
        if (!take(std::move(body))) return;
  } catch (const SocketError&) {  // as good as its end
  }
}
