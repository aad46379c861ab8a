// Work that waits for the outside runs on a thread of its own, so that no picture waits with it.
#pragma once
#include <atomic>
#include <list>
#include <thread>

#include "engine/singleton.h"

class BackgroundWork : public Singleton<BackgroundWork> {
 public:
  using Then = std::function<void()>;
  // Touches no state of the game, and hurries when a stop is requested. What it returns runs on the main thread.
  using Work = std::function<Then(std::stop_token)>;

  static void Start(Work work);

  void Update() override;
  void OnDestroyed() override;

 private:
  struct Job {
    Then then;
    std::atomic<bool> isDone = false;
    std::jthread thread;
  };
  std::list<Job> jobs;
};
