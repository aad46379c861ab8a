/*
 * Packs a code and its values into a command, stamps it with the local player's id, and sends it
 * to the room or, in a game alone, files it directly under a frame number.
 */
#include "core/commands/lock_step_util.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/net_send.h"
#include "net/room.h"

void LockStepUtil::Send(int32_t code, std::initializer_list<int32_t> values) {
  InputInfo command;
  command.set_type(code);
  for (int32_t value : values) command.add_values(value);
  NetSend::SendInputFrame(std::move(command));
}

void NetSend::SendInputFrame(InputInfo inputInfo) {
  inputInfo.set_player_id(Room::uid);
  if (GameData::isMultPlayer) return Room::SendFrameInput(inputInfo);
  int number = GameLogic::NextCommandFrame();
  // Commands that get the same number share one frame, in the order in which they were sent.
  FrameInfo& frame = GameData::frameInfos.GetOrAdd(number);
  frame.set_frame_id(number);
  *frame.add_input_infos() = std::move(inputInfo);
  GameLogic::gameLogicMaxFrame = number;
}
