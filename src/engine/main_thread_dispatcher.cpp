/*
 * Keeps a queue of actions under a mutex: EnqueueAction appends to its end, and Update runs them
 * from the front until it is empty.
 */
#include "engine/main_thread_dispatcher.h"

#include <deque>
#include <mutex>

#include "engine/prefab.h"

namespace {
std::mutex mainThreadMutex;
std::deque<std::function<void()>> mainThreadQueue;

// The lock is let go before the action runs, so an action may enqueue another without a deadlock.
std::function<void()> TakeFirst() {
  std::lock_guard lock(mainThreadMutex);
  if (mainThreadQueue.empty()) return nullptr;
  std::function<void()> first = std::move(mainThreadQueue.front());
  mainThreadQueue.pop_front();
  return first;
}

COMPONENT(MainThreadDispatcher);
}  // namespace

void MainThreadDispatcher::EnqueueAction(std::function<void()> action) {
  std::lock_guard lock(mainThreadMutex);
  mainThreadQueue.push_back(std::move(action));
}

void MainThreadDispatcher::Update() {
  while (std::function<void()> action = TakeFirst()) action();
}
