#include "net/farewell.h"

#include "actors/run/battle_result.h"
#include "core/services/windows.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "engine/time.h"
#include "map/level/home_entry.h"
#include "net/room.h"
#include "net/room_notices.h"

namespace {
constexpr double longestWaitSeconds = 10;

void (*expected)() = nullptr;
double deadline = 0;  // real time

// While a map is built the logic is paused, and the cover would hide a question.
bool IsBattleBusy() {
  bool hasFrame = !GameLogic::isStartPause && GameData::frameInfos.Contains(GameLogic::gameLogicFrame);
  return GameData::isMultPlayer && !GameData::isGameOver && (hasFrame || GameLogic::isPause);
}

void EndBattle(const char* textKey) {
  Room::Forget();
  BattleUtil::LeaveTogether();
  Windows::Ask(Say(Texts::Confirm), Say(textKey), Say(Texts::Ok), Say(Texts::Cancel), false,
               [] { MapManager::EnterHome(false); });
}

void LeaveWithHost() {
  if (GameData::isMultPlayer) return EndBattle("210255");
  RoomNotices::BackToRoomList();
  ShowToastOfKey(Texts::RoomIsClosed);
}

void LeaveWithoutLink() {
  ShowToastOfKey(Texts::RoomIsClosed);
  if (GameData::isMultPlayer) EndBattle(Texts::ReturnHome);
  else RoomNotices::BackToRoomList();
}

void Expect(void (*farewell)()) {
  if (expected) return;
  expected = farewell;
  deadline = Time::realNow + longestWaitSeconds;
}
}  // namespace

void Farewell::HostLeft() { Expect(LeaveWithHost); }

void Farewell::LinkLost() {
  if (Room::roomInfo) Expect(LeaveWithoutLink);
}

void Farewell::Removed() {
  if (GameData::isMultPlayer) Expect([] { EndBattle(Texts::RemovedFromRoom); });
  else RoomNotices::BackToRoomList();
}

// No frame counts any more, whether it is here or still on its way.
void Farewell::BattleLost() {
  if (!GameData::isMultPlayer || GameData::isGameOver) return;
  Room::LeaveRoom();
  GameData::frameInfos.Clear();
  Expect(LeaveWithoutLink);
}

void Farewell::GoHome() {
  Room::LeaveRoom();
  BattleUtil::LeaveTogether();
  MapManager::EnterHome(false);
}

void Farewell::Update() {
  if (!expected || (IsBattleBusy() && Time::realNow < deadline)) return;
  auto farewell = std::exchange(expected, nullptr);
  if ((Room::roomInfo || GameData::isMultPlayer) && !GameData::isGameOver) farewell();
}

void Farewell::Forget() { expected = nullptr; }
