// No content uses this yet.
// Work that finishes later. A Deferred is the end that settles a result, once; Promise is what its listeners see. Waits
// run on engine time and take no part in the simulation. Main thread only.
#pragma once
#include <deque>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "core/services/value.h"
#include "engine/singleton.h"

enum class DeferredState { PENDING, RESOLVED, REJECTED, ABORTED };

template <class T>
class Promise {
 public:
  virtual ~Promise() = default;
  // On a settled promise the fitting callbacks run at once.
  virtual Promise& Completes(std::function<void(const T&)> callback) = 0;
  virtual Promise& Completes(std::function<void()> callback) = 0;
  virtual Promise& Fails(std::function<void(std::exception_ptr)> callback) = 0;
  virtual Promise& Fails(std::function<void()> callback) = 0;
  virtual Promise& Progresses(std::function<void(float)> callback) = 0;
  virtual void ThenFinally(std::function<void()> callback) = 0;  // replaces an earlier one
  virtual void Destory() = 0;                                    // silences it for good
};

// "An error occurred:" and what it says, in the log.
void LogListenerError(std::exception_ptr error);
std::exception_ptr PromiseRejected();

template <class T>
class Deferred final : public Promise<T>, public std::enable_shared_from_this<Deferred<T>> {
 public:
  DeferredState State() const { return _state; }

  void Resolve(T outcome = {}) {
    if (_state != DeferredState::PENDING) return;
    auto alive = this->weak_from_this().lock();  // the final callback may drop the last link to it
    _outcome = std::move(outcome);
    _state = DeferredState::RESOLVED;
    Settle(_completeListeners, _outcome);
  }
  void Reject(std::exception_ptr error = nullptr) {
    if (_state != DeferredState::PENDING) return;
    auto alive = this->weak_from_this().lock();
    _error = error ? error : PromiseRejected();
    _state = DeferredState::REJECTED;
    Settle(_failListeners, _error);
  }
  void Progress(float ratioComplete) {
    for (size_t i = 0; i < _progressListeners.size(); i++) {
      auto listener = _progressListeners[i];
      listener(ratioComplete);
    }
  }
  void Abort() {
    _state = DeferredState::ABORTED;
    _outcome = {};
    _finalCallback = nullptr;
    ClearListeners();
  }

  Promise<T>& Completes(std::function<void(const T&)> callback) override {
    if (_state == DeferredState::RESOLVED) callback(_outcome);
    if (_state == DeferredState::PENDING) _completeListeners.push_back(std::move(callback));
    return *this;
  }
  Promise<T>& Completes(std::function<void()> callback) override {
    return Completes([callback = std::move(callback)](const T&) { callback(); });
  }
  Promise<T>& Fails(std::function<void(std::exception_ptr)> callback) override {
    if (_state == DeferredState::REJECTED) callback(_error);
    if (_state == DeferredState::PENDING) _failListeners.push_back(std::move(callback));
    return *this;
  }
  Promise<T>& Fails(std::function<void()> callback) override {
    return Fails([callback = std::move(callback)](std::exception_ptr) { callback(); });
  }
  Promise<T>& Progresses(std::function<void(float)> callback) override {
    if (_state == DeferredState::PENDING) _progressListeners.push_back(std::move(callback));
    return *this;
  }
  void ThenFinally(std::function<void()> callback) override {
    if (_state == DeferredState::PENDING) _finalCallback = std::move(callback);
    else GuardListener(callback);
  }
  void Destory() override { Abort(); }

  void ClearListeners() {
    _completeListeners.clear();
    _failListeners.clear();
    _progressListeners.clear();
  }
  void InvokeFinalCallback() {
    if (auto callback = std::exchange(_finalCallback, nullptr)) callback();
  }

 private:
  // A listener may abort the deferred, which empties the list that is being walked.
  template <class Listeners, class Result>
  void Settle(Listeners& listeners, const Result& result) {
    for (size_t i = 0; i < listeners.size(); i++) GuardListener(typename Listeners::value_type(listeners[i]), result);
    ClearListeners();
    InvokeFinalCallback();
  }
  template <class Callback, class... Arguments>
  static void GuardListener(const Callback& callback, const Arguments&... arguments) {
    try {
      callback(arguments...);
    } catch (...) {
      LogListenerError(std::current_exception());
    }
  }

  std::vector<std::function<void(const T&)>> _completeListeners;
  std::vector<std::function<void(std::exception_ptr)>> _failListeners;
  std::vector<std::function<void(float)>> _progressListeners;
  std::function<void()> _finalCallback;
  DeferredState _state = DeferredState::PENDING;
  T _outcome{};
  std::exception_ptr _error;
};

using AnyDeferred = std::shared_ptr<Deferred<Value>>;
using AnyPromise = std::shared_ptr<Promise<Value>>;

// Seconds since a wait began and since its last test.
struct TimeData {
  float elapsedTime = 0, deltaTime = 0;
};

class PromiseTimer {
 public:
  AnyPromise WaitFor(float seconds);
  AnyPromise WaitUntil(std::function<bool(TimeData)> predicate);
  AnyPromise WaitWhile(std::function<bool(TimeData)> predicate);
  // Waits that begin meanwhile are tested in the same call.
  void Update(float deltaTime);

 private:
  struct PredicateWait {
    std::function<bool(TimeData)> predicate;
    double timeStarted;
    AnyDeferred pendingPromise;
    TimeData timeData;
  };
  double curTime = 0;
  std::deque<std::shared_ptr<PredicateWait>> waiting;
};

class GlobalPromiseHost : public Singleton<GlobalPromiseHost> {
 public:
  using Functions = std::deque<std::function<AnyPromise()>>;
  using Outcomes = std::shared_ptr<std::vector<Value>>;

  // Open ones are listed until they settle, so that all can be aborted together.
  static AnyDeferred CreateDeferred();
  static void OperationAdd(const AnyDeferred& deferred);
  static void OperationRemove(const Deferred<Value>* deferred);
  static int DeferredCount() { return int(_allListeners.size()); }
  static void ClearAllListeners();

  // Resolves with the list of all outcomes in the order of the promises, and fails with the first that fails. Reports
  // the number of finished ones as progress.
  static AnyPromise All(const std::vector<AnyPromise>& promises);
  // Starts each only after the one before it has resolved.
  static AnyPromise AllSequentially(Functions functions);
  // Their steps. An outcome takes its promise's place in args.
  static AnyPromise HandleAllPromise(const AnyPromise& promise, int index, Outcomes args);
  static void HandleNext_AllSequentially(Functions queue, AnyDeferred masterDeferred, Outcomes args, int indexer);

  AnyPromise WaitFor(float seconds) { return promiseTimer.WaitFor(seconds); }
  void Update() override;

 private:
  static inline std::vector<AnyDeferred> _allListeners;
  PromiseTimer promiseTimer;
};
