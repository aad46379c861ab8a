// No content uses this yet.
#include "core/services/promise.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/time.h"

// error must not be null, which rethrow_exception does not allow.
void LogListenerError(std::exception_ptr error) {
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& known) {
    LogError(std::string("An error occurred:") + known.what());
  } catch (...) {
    LogError("An error occurred:unknown");
  }
}

std::exception_ptr PromiseRejected() { return std::make_exception_ptr(std::runtime_error("Promise Rejected")); }

AnyPromise PromiseTimer::WaitFor(float seconds) {
  // Tested only in Update: with steps of 0.4 a wait of 1 second ends at the third, at 1.2, and a
  // wait of 0 ends at its first test.
  return WaitUntil([seconds](TimeData time) { return time.elapsedTime >= seconds; });
}

AnyPromise PromiseTimer::WaitWhile(std::function<bool(TimeData)> predicate) {
  return WaitUntil([predicate = std::move(predicate)](TimeData time) { return !predicate(time); });
}

AnyPromise PromiseTimer::WaitUntil(std::function<bool(TimeData)> predicate) {
  // Not made by CreateDeferred, so ClearAllListeners does not abort waits.
  auto deferred = std::make_shared<Deferred<Value>>();
  waiting.push_back(std::make_shared<PredicateWait>(PredicateWait{std::move(predicate), curTime, deferred, {}}));
  return deferred;
}

void PromiseTimer::Update(float deltaTime) {
  curTime += deltaTime;
  for (size_t i = 0; i < waiting.size();) {
    // A copy of the pointer, so that the wait outlives its removal below until its promise is
    // settled.
    auto wait = waiting[i];
    float elapsed = float(curTime - wait->timeStarted);
    // On the right, timeData still holds the last test: tests 0.5 and 0.75 seconds after the start
    // give a deltaTime of 0.25 at the second.
    wait->timeData = {elapsed, elapsed - wait->timeData.elapsedTime};
    bool isOver = false;
    std::exception_ptr error;
    try {
      isOver = wait->predicate(wait->timeData);
    } catch (...) {
      error = std::current_exception();
    }
    if (!isOver && !error) {
      i++;
      continue;
    }
    // i stays as it is, since the next wait moves into this place.
    waiting.erase(waiting.begin() + i);
    if (error) wait->pendingPromise->Reject(error);
    else wait->pendingPromise->Resolve();
  }
}

AnyDeferred GlobalPromiseHost::CreateDeferred() {
  auto deferred = std::make_shared<Deferred<Value>>();
  OperationAdd(deferred);
  return deferred;
}

void GlobalPromiseHost::OperationAdd(const AnyDeferred& deferred) {
  _allListeners.push_back(deferred);
  // A bare pointer, since a shared one in its own callback would keep the deferred alive. Only one
  // final callback is kept, so setting another on an open deferred would leave it in the list.
  deferred->ThenFinally([deferred = deferred.get()] { OperationRemove(deferred); });
}

void GlobalPromiseHost::OperationRemove(const Deferred<Value>* deferred) {
  auto found = std::find_if(_allListeners.begin(), _allListeners.end(),
                            [&](const AnyDeferred& listed) { return listed.get() == deferred; });
  if (found != _allListeners.end()) _allListeners.erase(found);
}

void GlobalPromiseHost::ClearAllListeners() {
  while (!_allListeners.empty()) {
    auto first = _allListeners.front();
    first->Abort();
    // Abort drops the final callback that would do this; without this line the loop would not end.
    OperationRemove(first.get());
  }
}

AnyPromise GlobalPromiseHost::All(const std::vector<AnyPromise>& promises) {
  auto master = CreateDeferred();
  auto args = std::make_shared<std::vector<Value>>(promises.size());
  auto completed = std::make_shared<size_t>(0);
  // With no promises, nothing below would settle it.
  if (promises.empty()) master->Resolve(*args);
  for (size_t i = 0; i < promises.size(); i++) {
    // HandleAllPromise adds the storing callback first, so all outcomes are in args when the count
    // is full. Of two promises the first to finish reports 1, the other reports 2 and resolves the
    // master.
    HandleAllPromise(promises[i], int(i), args)->Completes([=] {
      master->Progress(float(++*completed));
      if (*completed == args->size()) master->Resolve(*args);
    });
    promises[i]->Fails([=](std::exception_ptr error) { master->Reject(error); });
  }
  return master;
}

AnyPromise GlobalPromiseHost::HandleAllPromise(const AnyPromise& promise, int index, Outcomes args) {
  promise->Completes([=](const Value& outcome) { args->at(size_t(index)) = outcome; });
  return promise;
}

AnyPromise GlobalPromiseHost::AllSequentially(Functions functions) {
  auto master = CreateDeferred();
  auto args = std::make_shared<std::vector<Value>>(functions.size());
  HandleNext_AllSequentially(std::move(functions), master, args, 0);
  return master;
}

void GlobalPromiseHost::HandleNext_AllSequentially(Functions queue, AnyDeferred masterDeferred, Outcomes args,
                                                   int indexer) {
  if (queue.empty()) return masterDeferred->Resolve(*args);
  AnyPromise promise = queue.front()();
  queue.pop_front();
  // The callback copies what is left of the queue. The next function is called only from here, so
  // after a failure the rest do not start.
  HandleAllPromise(promise, indexer, args)->Completes([=] {
    HandleNext_AllSequentially(queue, masterDeferred, args, indexer + 1);
  });
  promise->Fails([=](std::exception_ptr error) { masterDeferred->Reject(error); });
}

void GlobalPromiseHost::Update() { promiseTimer.Update(Time::delta); }
