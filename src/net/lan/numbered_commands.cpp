#include "net/lan/numbered_commands.h"

using GameProtocol::InputInfo;

void NumberedCommands::Take(const InputInfo& command, const std::function<bool(const InputInfo&)>& handOn) {
  constexpr int mostAhead = 300;  // of the one that is awaited: over a second of a restless hand
  std::lock_guard guard(lock);
  if (command.number() > last && command.number() <= last + mostAhead) waiting.try_emplace(command.number(), command);
  for (auto next = waiting.begin(); next != waiting.end() && next->first == last + 1;
       next = waiting.erase(next), last++)
    if (!handOn(next->second)) return;
}
