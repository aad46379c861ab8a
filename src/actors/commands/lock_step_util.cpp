/*
 * Packs the local player's input into commands and brings them to the simulation. SendInputFrame
 * adds his id, notes orders, and gives the command to the room or, when he is alone, writes it
 * into the next command frame itself. When an order is applied, TakeOrder finds the note again,
 * and this tells the phone that it has to pay.
 */
#include "actors/commands/lock_step_util.h"

#include "actors/body/actor_data.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/client_data.h"
#include "data/player/net_send.h"
#include "net/room.h"

namespace {
using Order = std::pair<int32_t, int32_t>;         // code and value
auto& orders = PerBattle<std::multiset<Order>>();  // until they come back in a frame
}  // namespace

bool LockStepUtil::IsPlayersCommand(int32_t code) {
  CommandKind kind = KindOf(code);
  return kind != CommandKind::Relay && kind != CommandKind::Developer;
}

bool LockStepUtil::CountsLate(int32_t code) {
  CommandKind kind = KindOf(code);
  return kind == CommandKind::Stick || kind == CommandKind::Answer || kind == CommandKind::Order;
}

// Takes out one entry, not all equal ones: two like orders can be taken twice, a third time gives
// false.
bool LockStepUtil::TakeOrder(int32_t code, int32_t value) { return !orders.extract({code, value}).empty(); }

void LockStepUtil::Send(int32_t code, std::initializer_list<int32_t> values) {
  InputInfo command;
  command.set_type(code);
  for (int32_t value : values) command.add_values(value);
  NetSend::SendInputFrame(std::move(command));
}

void LockStepUtil::ProcessEvent() { Send(InputCode::ProcessEvent, {int(ClientData::actorData->choices)}); }

void LockStepUtil::ReplaceElement(uint32_t element) {
  Send(InputCode::ReplaceElement, {int(element), int(ClientData::actorData->choices)});
}

void NetSend::SendInputFrame(InputInfo inputInfo) {
  inputInfo.set_player_id(Room::uid);
  // An order without values is noted with 0, which is also TakeOrder's default, so the two match.
  if (int32_t code = inputInfo.type(); LockStepUtil::KindOf(code) == CommandKind::Order)
    orders.emplace(code, inputInfo.values().empty() ? 0 : inputInfo.values(0));
  if (GameData::isMultPlayer) return Room::SendFrameInput(inputInfo);
  int number = GameLogic::NextCommandFrame();
  FrameInfo& frame = GameData::frameInfos.GetOrAdd(number);
  frame.set_frame_id(number);
  *frame.add_input_infos() = std::move(inputInfo);
  GameLogic::gameLogicMaxFrame = number;
}
