/*
 * Carries player commands into the simulation. Send packs a code and its numbers, and
 * SendInputFrame stamps them with the local player's id and hands them to the room or, when
 * playing alone, files them under the current logic frame. CheckLockStepInfo applies one such
 * input to the hero of the player it names.
 */
#include "core/lock_step_util.h"
#include "actors/actor_player.h"
#include "actors/battle_util.h"
#include "core/game_data.h"
#include "core/game_logic.h"
#include "data/local_data.h"
#include "net/room.h"

void LockStepUtil::Send(int32_t code, std::initializer_list<int32_t> values) {
  InputInfo command;
  command.set_type(code);
  for (int32_t value : values) command.add_values(value);
  SendInputFrame(std::move(command));
}

void LockStepUtil::SendInputFrame(InputInfo inputInfo) {
  inputInfo.set_player_id(Room::uid);
  if (GameData::isMultPlayer) return Room::SendFrameInput(inputInfo);
  // Several inputs in one frame gather in the same record.
  FrameInfo& frame = GameData::frameInfos.GetOrAdd(GameLogic::gameLogicFrame);
  frame.set_frame_id(GameLogic::gameLogicFrame);
  *frame.add_input_infos() = std::move(inputInfo);
  GameLogic::gameLogicMaxFrame = GameLogic::gameLogicFrame;
}

namespace {
void ReviveHero(ActorPlayer& hero) {
  hero.Revive();
  // Only the local player's death when playing alone is kept in the saved data.
  if (hero.actorData->uid != Room::uid || GameData::isMultPlayer) return;
  LocalData::userData->set_isdead(false);
  LocalData::SaveUserData();
}

void LeaveBattle(ActorPlayer& hero) {
  ActorData& record = *hero.actorData;
  record.isLeave = true;
  if (record.uid == Room::uid) return;
  // Whoever leaves alive takes the lowest rank still free: at 5 the leaver gets 5 and the next one
  // 4. The dead keep theirs.
  if (!record.isDead) record.multChikenRank = GameData::multChikenRank--;
  hero.CancleSkill();
  hero.Kill();
  BattleUtil::CheckGameResult();
}
}  // namespace

void LockStepUtil::CheckLockStepInfo(const InputInfo& inputInfo) {
  Ptr<ActorData> record;
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (!record && player->uid == inputInfo.player_id()) record = player;
  Ptr<ActorPlayer> hero = record ? As<ActorPlayer>(record->actorBase) : nullptr;
  if (!hero) return;
  const auto& values = inputInfo.values();
  // Commands with too few values are ignored; this must be asked before any value is read.
  auto has = [&](int count) { return values.size() >= count; };
  // Directions travel as whole thousandths: 600 and 800 give (0.6, 0.8).
  auto direction = [&] { return LVector2(LFloat(values[0]) / 1000, LFloat(values[1]) / 1000); };
  switch (inputInfo.type()) {
    case InputCode::MoveState:
      if (has(1)) hero->SetMoveState(values[0] == 1);
      return;
    case InputCode::MoveDirect:
      if (has(2)) hero->SetMoveDirect(direction());
      return;
    case InputCode::Attack:
      if (has(4)) hero->StartAttack(uint32_t(values[0]), uint32_t(values[1]), uint32_t(values[2]), uint32_t(values[3]));
      return;
    case InputCode::AttackDirect:
      if (has(2)) hero->AttackDirect(direction());
      return;
    case InputCode::StopAttack:
      return hero->StopAttack();
    case InputCode::Revive:
      return ReviveHero(*hero);
    case InputCode::PressSkill:
      if (has(2)) hero->PressSkill(uint32_t(values[0]), uint32_t(values[1]));
      return;
    case InputCode::PlayerLeave:
      return LeaveBattle(*hero);
  }
}
