// No content uses this yet.
#include "core/services/promise.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/time.h"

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
  return WaitUntil([seconds](TimeData time) { return time.elapsedTime >= seconds; });
}

AnyPromise PromiseTimer::WaitWhile(std::function<bool(TimeData)> predicate) {
  return WaitUntil([predicate = std::move(predicate)](TimeData time) { return !predicate(time); });
}

AnyPromise PromiseTimer::WaitUntil(std::function<bool(TimeData)> predicate) {
  auto deferred = std::make_shared<Deferred<Value>>();
  waiting.push_back(std::make_shared<PredicateWait>(PredicateWait{std::move(predicate), curTime, deferred, {}}));
  return deferred;
}

void PromiseTimer::Update(float deltaTime) {
  curTime += deltaTime;
  for (size_t i = 0; i < waiting.size();) {
    auto wait = waiting[i];
    float elapsed = float(curTime - wait->timeStarted);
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
    OperationRemove(first.get());
  }
}

AnyPromise GlobalPromiseHost::All(const std::vector<AnyPromise>& promises) {
  struct Finished {
    std::vector<Value> outcomes;
    size_t count = 0;
  };
  auto master = CreateDeferred();
  auto finished = std::make_shared<Finished>();
  finished->outcomes.resize(promises.size());
  if (promises.empty()) master->Resolve(finished->outcomes);
  for (size_t i = 0; i < promises.size(); i++) {
    promises[i]->Completes([=, count = promises.size()](const Value& outcome) {
      finished->outcomes[i] = outcome;
      master->Progress(float(++finished->count));
      if (finished->count == count) master->Resolve(finished->outcomes);
    });
    promises[i]->Fails([=](std::exception_ptr error) { master->Reject(error); });
  }
  return master;
}

namespace {
struct Sequence {
  std::vector<std::function<AnyPromise()>> functions;
  std::vector<Value> outcomes;
  AnyDeferred master;
};

void StartNext(const std::shared_ptr<Sequence>& sequence) {
  size_t next = sequence->outcomes.size();
  if (next == sequence->functions.size()) return sequence->master->Resolve(sequence->outcomes);
  AnyPromise promise = sequence->functions[next]();
  promise->Completes([sequence](const Value& outcome) {
    sequence->outcomes.push_back(outcome);
    StartNext(sequence);
  });
  promise->Fails([sequence](std::exception_ptr error) { sequence->master->Reject(error); });
}
}  // namespace

AnyPromise GlobalPromiseHost::AllSequentially(std::vector<std::function<AnyPromise()>> functions) {
  auto sequence = std::make_shared<Sequence>(Sequence{std::move(functions), {}, CreateDeferred()});
  StartNext(sequence);
  return sequence->master;
}

void GlobalPromiseHost::Update() { promiseTimer.Update(Time::delta); }
