/*
 * Ends a room or a shared battle that has broken off, mostly not at once. The causes store a
 * farewell and a deadline through Expect, and Update runs it as soon as the battle is no longer
 * busy, or after ten seconds at the latest. AwaitFrames works beside this: it adds up the silence,
 * asks the player whether he wants to go home, and in the end reports the link as lost.
 */
#include "net/farewell.h"

#include "actors/body/battle_util.h"
#include "core/services/windows.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "engine/time.h"
#include "map/level/map_manager.h"
#include "net/lan/lan_wire.h"
#include "net/room.h"
#include "net/room_notices.h"

namespace {
constexpr double longestWaitSeconds = 10;
constexpr float longestSilence = 3;  // seconds

auto& isAsked = PerBattle<bool>();  // whether he would rather go home than wait

void (*expected)() = nullptr;
double deadline = 0;  // real time

// While a map is built the logic is paused, and the cover would hide a question.
bool IsBattleBusy() {
  bool hasFrame = !GameLogic::isStartPause && GameData::frameInfos.Contains(GameLogic::gameLogicFrame);
  return Room::IsFighting() && (hasFrame || GameLogic::isPause);
}

void EndBattle(const char* textKey) {
  Room::Forget();
  BattleUtil::LeaveTogether();
  Windows::Ask(Say(Texts::Confirm), Say(textKey), Say(Texts::Ok), Say(Texts::Cancel), false,
               [] { MapManager::EnterHome(false); });
}

void EndRoom(const char* textKey) {
  if (GameData::isMultPlayer) return EndBattle(textKey);
  RoomNotices::BackToRoomList();
  ShowToastOfKey(Texts::RoomIsClosed);
}

void Expect(void (*farewell)()) {
  // The first cause stays, and later ones neither replace it nor put off its deadline. So LinkLost
  // may be called at every picture.
  if (expected) return;
  expected = farewell;
  deadline = Time::realNow + longestWaitSeconds;
}

// No frame counts any more, whether it is here or still on its way.
void StopBattle(void (*farewell)()) {
  if (!Room::IsFighting()) return;
  Room::LeaveRoom();
  // With the waiting frames gone, IsBattleBusy has no reason left to hold the farewell back but a
  // pause or a new frame.
  GameData::frameInfos.Clear();
  Expect(farewell);
}
}  // namespace

void Farewell::HostLeft() {
  if (Room::roomInfo) Expect([] { EndRoom(Texts::HostHasLeft); });
}

void Farewell::LinkLost() {
  if (Room::roomInfo) Expect([] { EndRoom(Texts::ConnectionIsGone); });
}

void Farewell::Removed() {
  if (GameData::isMultPlayer) Expect([] { EndBattle(Texts::RemovedFromRoom); });
  else RoomNotices::BackToRoomList();
}

void Farewell::BattleLost() {
  StopBattle([] { EndBattle(Texts::RoomIsClosed); });
}

void Farewell::ServerLost() {
  StopBattle([] { EndBattle(Texts::ConnectionIsGone); });
}

void Farewell::GoHome() {
  Room::LeaveRoom();
  BattleUtil::LeaveTogether();
  MapManager::EnterHome(false);
}

void Farewell::AwaitFrames(const char* whyNone) {
  if (!Room::IsFighting() || !Room::roomInfo) return;
  RoomNotices::silence += Time::unscaledDelta;
  if (RoomNotices::silence > float(longestSilenceInBattle.count())) return LinkLost();
  // The window is touched only when the silence passes 3 seconds or falls back below, not at every
  // picture.
  bool isSilent = RoomNotices::silence > longestSilence, wasSilent = std::exchange(isAsked, isSilent);
  if (isSilent == wasSilent) return;
  if (wasSilent) Windows::Close(WindowKey::MakeSureView);
  else Windows::Ask(Say(Texts::Confirm), Say(whyNone), Say(Texts::ReturnHome), Say(Texts::Cancel), false, GoHome);
}

void Farewell::Update() {
  if (!expected || (IsBattleBusy() && Time::realNow < deadline)) return;
  // Emptied before the call, so the farewell may itself lead to a new one. If the room is over by
  // now, it is dropped unused.
  auto farewell = std::exchange(expected, nullptr);
  if (Room::IsWaiting() || Room::IsFighting()) farewell();
}

void Farewell::Forget() { expected = nullptr; }
