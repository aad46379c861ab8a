// What the news of a room mean for this phone, whether a host or the server has sent them. Main thread only.
#pragma once
#include "net/protocol.h"

struct RoomNotices {
  static void Enter(const GameOldProto::RoomInfo& roomInfo);
  static void BackToRoomList();

  static void AddMember(const GameOldProto::PlayerInfo& playerInfo);
  static void MemberLeft(const GameProtocol::RoomPlayerLeaveNotify& notice);
  static void Kick(const GameProtocol::RoomKickPlayerNotify& notice);

  // The logic waits from now on, until the battle has its first frames. False when no battle of ours can be meant.
  static bool GetReady();
  static void CallOffStart();
  static void Start(const GameProtocol::RoomStartGameNotify& notice);
  // The first copy of a frame counts.
  static void FileFrames(const GameProtocol::FrameNotify& notice);

  static float& silence;  // seconds without a frame, in pictures: this phone may have slept too
  static bool IsRelaySilent() { return silence > 1; }
};
