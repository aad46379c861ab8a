/*
 * Turns messages into frames and back, for a stream that may hand over a frame in pieces or
 * several at once. A reader can call TakePacket on its growing buffer until nothing comes back.
 */
#include "net/online/network_helper.h"

#include "engine/net/little_endian.h"
#include "engine/net/socket.h"

std::string NetworkHelper::EncodePacket(uint32_t msgId, const ProtoMessage& message) {
  std::string frame, body = message.SerializeAsString();
  AppendLittleEndian(frame, msgId);
  AppendLittleEndian(frame, int32_t(body.size()));
  return frame + body;
}

std::optional<OnlineMessage> NetworkHelper::DecodePacket(std::string_view buffer) {
  if (buffer.size() < headerSize) return std::nullopt;
  int32_t length = ReadLittleEndian<int32_t>(buffer, 4);
  if (length < 0 || length > mostMessageBytes) throw SocketError("a message of " + std::to_string(length) + " bytes");
  // The header is known to be there, so the subtraction can't wrap. If 5 bytes are announced and
  // 12 have come, 4 < 5 and the buffer must grow first.
  if (buffer.size() - headerSize < size_t(length)) return std::nullopt;
  return OnlineMessage{ReadLittleEndian<uint32_t>(buffer), std::string(buffer.substr(headerSize, size_t(length)))};
}

std::optional<OnlineMessage> NetworkHelper::TakePacket(std::string& buffer) {
  std::optional<OnlineMessage> message = DecodePacket(buffer);
  if (message) buffer.erase(0, headerSize + message->body.size());
  return message;
}
