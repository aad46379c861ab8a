#include "net/lan/unheard_commands.h"

#include "actors/commands/lock_step_util.h"
#include "engine/time.h"
#include "net/protocol.h"

namespace {
constexpr double answerSeconds = 0.1, freshSeconds = 1;
}

void UnheardCommands::Add(const InputInfo& input) {
  commands.push_back({input, Time::realNow});
  commands.back().input.set_number(++lastNumber);
  nextTime = 0;
}

void UnheardCommands::Heard(int32_t number) {
  std::erase_if(commands, [number](const Command& command) { return command.input.number() <= number; });
}

GameProtocol::FrameInfo UnheardCommands::Due() {
  GameProtocol::FrameInfo due;
  if (Time::realNow < nextTime) return due;
  nextTime = Time::realNow + answerSeconds;
  ForgetOld();
  for (const Command& command : commands) *due.add_input_infos() = command.input;
  return due;
}

// Of the sticks only the last word counts then.
void UnheardCommands::ForgetOld() {
  std::set<int32_t> later;
  for (auto command = commands.end(); command != commands.begin();) {
    int32_t code = (--command)->input.type();
    bool isLastWord = later.insert(code).second || code > InputCode::StopAttack;
    bool isFresh = Time::realNow < command->time + freshSeconds;
    if (!isFresh && !(isLastWord && CountsLate(code))) command = commands.erase(command);
  }
}
