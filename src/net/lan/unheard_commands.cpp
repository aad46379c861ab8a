/*
 * Holds the player's inputs in the order given, and Due picks those to send now. Heard takes off
 * what has come back: by number when the host counts, otherwise by type and values.
 */
#include "net/lan/unheard_commands.h"

#include "actors/commands/lock_step_util.h"
#include "engine/time.h"
#include "net/game_version.h"
#include "net/room.h"

namespace {
constexpr double answerSeconds = 0.05, freshSeconds = 1;

bool DoesHostCount() { return Room::roomInfo && GameVersion::IsMarked(*Room::roomInfo); }

bool IsSaid(const InputInfo& input) { return input.number() != 0; }
}  // namespace

void UnheardCommands::Add(const InputInfo& input) { commands.push_back({input, Time::realNow}); }

void UnheardCommands::Heard(const InputInfo& input) {
  if (DoesHostCount()) {
    // The host takes numbers in order, so when 7 comes back, 1 to 6 have counted too. An input not
    // yet said stops the loop.
    while (!commands.empty() && IsSaid(commands.front().input) && commands.front().input.number() <= input.number())
      commands.pop_front();
  } else if (!commands.empty()) {
    // Only the first: a direction that overtook its step must be said again after it.
    const InputInfo& first = commands.front().input;
    if (first.type() == input.type() && std::ranges::equal(first.values(), input.values())) commands.pop_front();
  }
}

std::vector<InputInfo> UnheardCommands::Due() {
  ForgetOld();
  bool isTimeForAll = Time::realNow >= nextTime;
  if (isTimeForAll) nextTime = Time::realNow + answerSeconds;
  std::vector<InputInfo> due;
  for (auto& [input, time] : commands) {
    // A new command goes out at once; repeats share one beat of 0.05 seconds.
    if (IsSaid(input) && !isTimeForAll) continue;
    // Numbered only now, so a command forgotten before it was said leaves no gap.
    if (!IsSaid(input)) input.set_number(++lastNumber);
    due.push_back(input);
  }
  return due;
}

void UnheardCommands::ForgetOld() {
  bool isCounted = DoesHostCount();
  std::set<int32_t> later;
  // From the newest to the oldest: the first seen of a code is its last word, and erasing leaves
  // the indexes still to come intact.
  for (size_t i = commands.size(); i-- > 0;) {
    auto& [input, time] = commands[i];
    int32_t code = input.type();
    bool isStick = LockStepUtil::KindOf(code) == CommandKind::Stick, isLastWord = later.insert(code).second;
    if (code == InputCode::Attack) later.insert({InputCode::AttackDirect, InputCode::StopAttack});  // of the last cast
    bool isWanted = isStick && isLastWord;
    // Without counting, a command that was said gets no second chance here unless it is the
    // stick's last word.
    if (isCounted || !IsSaid(input))
      isWanted |= Time::realNow < time + freshSeconds || (!isStick && LockStepUtil::CountsLate(code));
    if (isWanted) continue;
    if (isCounted && IsSaid(input)) {  // the host waits for its number
      input.clear_type();
      input.clear_values();
    } else {
      commands.erase(commands.begin() + long(i));
    }
  }
}
