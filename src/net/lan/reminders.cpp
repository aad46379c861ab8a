/*
 * Remembers the last input of each code and repeats it every 0.3 seconds until a frame brings back
 * the same values.
 */
#include "net/lan/reminders.h"

#include "core/commands/lock_step_util.h"
#include "engine/time.h"

namespace {
constexpr double answerSeconds = 0.3;

// A direction counts only after the press that it belongs to, and so does a release.
std::vector<int32_t> FollowersOf(int32_t press) {
  if (press == InputCode::MoveState) return {InputCode::MoveDirect};
  if (press == InputCode::Attack) return {InputCode::AttackDirect, InputCode::StopAttack};
  return {};
}
}  // namespace

bool Reminders::AreFor(const InputInfo& input) {
  // Relies on the numeric order of the codes. An Attack isn't repeated, but it still resets its
  // followers in Said and Heard.
  return input.type() <= InputCode::StopAttack && input.type() != InputCode::Attack;
}

void Reminders::Said(const InputInfo& input) {
  // An older direction or release, repeated after this press, would act on the wrong one.
  for (int32_t follower : FollowersOf(input.type())) words.erase(follower);
  if (AreFor(input)) words[input.type()] = {input, false, Time::realNow + answerSeconds};
}

void Reminders::Heard(const InputInfo& input) {
  if (auto word = words.find(input.type()); word != words.end())
    word->second.isHeard = std::ranges::equal(word->second.input.values(), input.values());
  // A follower heard before its press is unheard again and due at the next SayAgain.
  for (int32_t follower : FollowersOf(input.type()))
    if (auto word = words.find(follower); word != words.end() && std::exchange(word->second.isHeard, false))
      word->second.nextTime = 0;  // it has overtaken the press
}

void Reminders::SayAgain(const std::function<void(const InputInfo&)>& say) {
  for (auto& [code, word] : words) {
    if (word.isHeard || Time::realNow < word.nextTime) continue;
    word.nextTime = Time::realNow + answerSeconds;
    say(word.input);
  }
}
