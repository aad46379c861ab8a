// Work spread over pictures, written from top to bottom:
//
//   Routine Blink(Handle<Node> lamp) {
//     co_await Wait(0.5f);
//     lamp->SetActive(false);
//   }
//   StartRoutine(this, Blink(lamp));
//
// It may also wait for another one: co_await Blink(lamp);
// A routine runs at once up to its first wait. It ends when its component is hidden or destroyed, also when it did that
// itself: it then goes on to its next wait and no further.
#pragma once
#include <coroutine>
#include <functional>
#include <memory>

#include "engine/node.h"

class Routine {
 public:
  struct promise_type;
  using Coroutine = std::coroutine_handle<promise_type>;
  struct promise_type {
    std::function<bool()> ready;  // of the present wait
    bool atEndOfFrame = false;
    std::unique_ptr<Routine> part;  // the one that it waits for
    std::exception_ptr error;
    Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }
  };

  explicit Routine(Coroutine coroutine) : coroutine(coroutine) {}
  Routine(Routine&& other) noexcept : coroutine(std::exchange(other.coroutine, {})) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(coroutine, other.coroutine);
    return *this;
  }
  ~Routine() {
    if (coroutine) coroutine.destroy();
  }
  Coroutine coroutine;

  bool await_ready() const { return false; }
  void await_suspend(Coroutine whole) {
    whole.promise().part = std::make_unique<Routine>(std::move(*this));
    whole.promise().atEndOfFrame = false;
  }
  void await_resume() const {}
};

struct RoutineWait {
  std::function<bool()> ready;
  bool atEndOfFrame = false;
  bool await_ready() const { return false; }
  void await_suspend(Routine::Coroutine coroutine) {
    coroutine.promise().ready = std::move(ready);
    coroutine.promise().atEndOfFrame = atEndOfFrame;
  }
  void await_resume() const {}
};

RoutineWait Wait(float seconds);               // of engine time
RoutineWait WaitReal(float seconds);           // whatever the time scale
RoutineWait NextFrame();                       // until the next picture's update
RoutineWait EndOfFrame();                      // until this picture has been drawn
RoutineWait Until(std::function<bool()> met);  // tested at once, then once a picture

void StartRoutine(Component* owner, Routine routine);  // on a hidden node it does not begin
void StopRoutines(Component* owner);                   // also done whenever the component is hidden

// By the frame loop.
void UpdateRoutines();
void UpdateRoutinesAtEndOfFrame();
void ClearRoutines();
