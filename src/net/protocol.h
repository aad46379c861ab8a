// What both roads to a shared battle have in common: the ids of their messages, and their limits.
#pragma once
#include <optional>

#include "proto/game.pb.h"
#include "proto/room.pb.h"

using ProtoMessage = google::protobuf::MessageLite;

struct MsgId {
  enum : uint32_t {
    // Only on the local network.
    PlayerConnected = 1,
    ServerLost,  // never sent: a phone tells it to itself
    GetRoomListRequest,
    GetRoomListResponse,
    FrameHello,
    // Only online: who walks about the home scene.
    HeartbeatReq = 101,
    LoginReq,
    LoginResp,
    PlayerEnterNotify,
    PlayerLeaveNotify,
    PlayerMoveReq,
    PlayerMoveNotify,

    RoomCreateReq = 1001,
    RoomCreateResp,
    RoomQuickJoinReq,
    RoomJoinReq,
    RoomJoinResp,
    RoomSetPublicReq,
    RoomPlayerJoinNotify,
    RoomKickPlayerReq,
    RoomKickPlayerNotify,
    RoomStartGameReq,
    RoomReadyNotify,
    RoomStartGameNotify,
    RoomPlayerLeaveReq,
    RoomPlayerLeaveNotify,

    BattleConnectReq = 2001,
    FrameInputReq,
    FrameNotify,
    FrameCheckReport,
    FrameCheckErrorNotify,
  };
};

// Goes up when what phones say to each other on the local network means something else, though its form is the same:
// others are refused at the door.
constexpr const char* protocolVersion = "3";
constexpr int maxPlayer = 4;
constexpr int FRAME_INTERVAL_MS = 33;
constexpr int32_t mostMessageBytes = 1 << 20;  // a link that announces more is ended
constexpr size_t mostRecordBytes = 16 << 10;   // of a member, usually 1,200: three of them fit a datagram
constexpr int mostUnreadBytes = 262'144;       // on a link, which is ended then: nobody waits for it
constexpr int mostStrangers = 8;               // links of nobody yet: the oldest is ended then

// None when the bytes are no such message.
template <class Message>
std::optional<Message> Decode(std::string_view bytes) {
  Message message;
  if (!message.ParseFromArray(bytes.data(), int(bytes.size()))) return std::nullopt;
  return message;
}

// Calls the handler with the message that it takes, if the bytes are one.
template <class Message>
void Deliver(std::string_view bytes, void (*handler)(const Message&)) {
  if (auto message = Decode<Message>(bytes)) handler(*message);
}

// Whether somebody can still join it.
bool HasPlace(const GameOldProto::RoomInfo& room);
