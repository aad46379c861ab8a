#include "net/protocol.h"

#include "actors/commands/lock_step_util.h"
#include "core/simulation/constants.h"

bool IsPlayersCommand(const InputInfo& inputInfo) {
  int32_t code = inputInfo.type();
  return code != InputCode::PlayerLeave && (code < InputCode::GMKillMonster || code > InputCode::GMDropBox);
}

bool CountsLate(int32_t code) {
  switch (code) {
    case InputCode::MoveState:
    case InputCode::MoveDirect:
    case InputCode::AttackDirect:
    case InputCode::StopAttack:
    case InputCode::Revive:
    case InputCode::ReviveGiveUp:
    case InputCode::ReadyToNext:
    case InputCode::FreshBlackMarket:
      return true;
  }
  return false;
}

bool HasPlace(const GameOldProto::RoomInfo& room) {
  return room.room_status() == RoomStatus::Waiting && room.player_infos_size() < maxPlayer;
}
