/*
 * Steps coroutines owned by components, in an ordinary pass and one at end of frame. StartRoutine
 * runs a new one at once and keeps it in a shared list; each pass resumes those whose wait is
 * over. Stopping only sets a flag, and StepAll drops stopped and finished entries after its loop,
 * so no coroutine is destroyed there while it runs.
 */
#include "engine/routine.h"

#include "engine/guard.h"
#include "engine/time.h"

namespace {
struct Running {
  Handle<Component> owner;
  Routine routine;
  bool stopped = false;
  bool isStepping = false;
};
std::vector<std::unique_ptr<Running>> routines;

// The part of it that runs now.
Routine::Coroutine Innermost(Routine::Coroutine whole) {
  // The deepest unfinished part is the one to resume; once it is done, its waiter becomes the
  // innermost.
  const auto& part = whole.promise().part;
  return part && !part->coroutine.done() ? Innermost(part->coroutine) : whole;
}

// Runs to the next wait that is not over yet.
void Step(Running& running, bool atEndOfFrame) {
  while (!running.stopped && !running.routine.coroutine.done()) {
    Routine::Coroutine coroutine = Innermost(running.routine.coroutine);
    auto& promise = coroutine.promise();
    if (!running.owner) running.stopped = true;
    if (running.stopped || promise.atEndOfFrame != atEndOfFrame || (promise.ready && !promise.ready())) return;
    // Cleared before resuming, because the next co_await stores its own wait here.
    promise.ready = nullptr;
    promise.part = nullptr;
    running.isStepping = true;
    coroutine.resume();
    running.isStepping = false;
    if (promise.error) std::rethrow_exception(std::exchange(promise.error, nullptr));
    // EndOfFrame has no ready test, so without this return a loop of such waits would never leave
    // the pass.
    if (promise.atEndOfFrame) return;
  }
}

// An error ends it, and is logged with its owner's name.
void GuardedStep(Running& running, bool atEndOfFrame) {
  auto name = [owner = running.owner.Get()] { return "routine of " + TypeName(typeid(*owner).name()); };
  if (!Guard(name, [&] { Step(running, atEndOfFrame); })) running.stopped = true;
}

void StepAll(bool atEndOfFrame) {
  // Routines started meanwhile lie beyond count until the next pass; adding them may move the
  // vector's pointers, not the Running objects.
  for (size_t i = 0, count = routines.size(); i < count; ++i) {
    Running& running = *routines[i];
    if (!running.isStepping) GuardedStep(running, atEndOfFrame);
  }
  std::erase_if(routines, [](auto& r) { return !r->isStepping && (r->stopped || r->routine.coroutine.done()); });
}
}  // namespace

RoutineWait Wait(float seconds) {
  return {[end = Time::now + seconds] { return Time::now >= end; }};
}
RoutineWait WaitReal(float seconds) {
  return {[end = Time::realNow + seconds] { return Time::realNow >= end; }};
}
RoutineWait NextFrame() {
  return {[frame = int(Time::frameCount)] { return Time::frameCount > frame; }};
}
RoutineWait EndOfFrame() { return {nullptr, true}; }
RoutineWait Until(std::function<bool()> met) { return {std::move(met)}; }

void StartRoutine(Component* owner, Routine routine) {
  if (!owner->node->IsActive()) return;
  GuardedStep(*routines.emplace_back(new Running{owner, std::move(routine)}), false);
}

void StopRoutines(Component* owner) {
  for (auto& running : routines)
    if (running->owner == owner) running->stopped = true;
}

void UpdateRoutines() { StepAll(false); }
void UpdateRoutinesAtEndOfFrame() { StepAll(true); }
void ClearRoutines() { routines.clear(); }
