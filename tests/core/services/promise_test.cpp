/*
 * Checks how promises settle, how several are joined or run in turn, and how waits follow the time
 * given to a timer. Handlers write into strings, so the expectations show the calls and their
 * order. Joined and sequential promises live in GlobalPromiseHost, whose count must be back at 0
 * once they are settled or cleared.
 */
#include "core/services/promise.h"
#include "tests/expect_error.h"

namespace {
// An exception_ptr can only be read by throwing it again. What isn't a std::exception leaves this
// function as it came.
std::string Message(std::exception_ptr error) {
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& known) {
    return known.what();
  }
}
}  // namespace

TEST(Promise, SettlesOnceAndSilentlyAfterAnAbort) {
  ExpectError("logged, and the next one still runs");
  Deferred<int> deferred;
  std::string calls;
  deferred.Completes([&](int outcome) { calls += std::to_string(outcome); });
  deferred.Completes([&] { throw std::runtime_error("logged, and the next one still runs"); });
  deferred.Completes([&] { calls += "b"; });
  deferred.Fails([&] { calls += "never"; });
  deferred.ThenFinally([&] { calls += "replaced"; });
  deferred.ThenFinally([&] { calls += "!"; });
  deferred.Resolve(7);
  deferred.Resolve(8);
  deferred.Completes([&](int outcome) { calls += std::to_string(outcome); });
  // 7 and b come from the handlers around the failing one, and ! from the second ThenFinally,
  // which replaces the first. The 8 is ignored, and the handler added last is called at once with
  // the first outcome.
  EXPECT_EQ(calls, "7b!7");

  deferred.Abort();
  deferred.Completes([&] { calls += "never"; });
  EXPECT_EQ(deferred.State(), DeferredState::ABORTED);

  Deferred<int> silenced;
  // The abort comes from inside the first handler, so the second must not run although the promise
  // is already settling.
  silenced.Completes([&] { silenced.Abort(); }).Completes([&] { calls += "never"; });
  silenced.Resolve();
  EXPECT_EQ(calls, "7b!7");
}

TEST(Promise, AllKeepsTheOrderOfItsPromises) {
  std::vector<AnyDeferred> parts;
  for (int i = 0; i < 3; i++) parts.push_back(GlobalPromiseHost::CreateDeferred());
  auto all = GlobalPromiseHost::All({parts.begin(), parts.end()});
  std::string progress, outcomes;
  all->Progresses([&](float count) { progress += std::to_string(int(count)); });
  all->Completes([&](const Value& list) {
    for (size_t i = 0; i < list.Count(); i++) outcomes += std::to_string(list[i].Get<int>());
  });
  // They settle as 2, 0, 1. Progress counts how many are done, while the list keeps the places of
  // the parts.
  for (int i : {2, 0, 1}) parts[i]->Resolve(i);
  EXPECT_EQ(progress, "123");
  EXPECT_EQ(outcomes, "012");
  EXPECT_EQ(GlobalPromiseHost::DeferredCount(), 0);

  auto first = GlobalPromiseHost::CreateDeferred(), second = GlobalPromiseHost::CreateDeferred();
  std::string error;
  GlobalPromiseHost::All({first, second})->Fails([&](std::exception_ptr why) { error = Message(why); });
  second->Reject();
  first->Resolve();
  EXPECT_EQ(error, "Promise Rejected");
}

TEST(Promise, ASequenceStartsEachAfterTheOneBefore) {
  std::vector<AnyDeferred> started;
  // The sequence takes functions, so that it can begin each promise when its turn comes; the size
  // of started shows how many it has called.
  auto start = [&]() -> AnyPromise { return started.emplace_back(GlobalPromiseHost::CreateDeferred()); };
  bool isOver = false;
  GlobalPromiseHost::AllSequentially({start, start})->Completes([&] { isOver = true; });
  EXPECT_EQ(started.size(), 1u);
  started[0]->Resolve();
  EXPECT_EQ(started.size(), 2u);
  EXPECT_FALSE(isOver);
  started[1]->Resolve();
  EXPECT_TRUE(isOver);

  GlobalPromiseHost::AllSequentially({start, start});
  GlobalPromiseHost::ClearAllListeners();
  EXPECT_EQ(GlobalPromiseHost::DeferredCount(), 0);
}

TEST(Promise, WaitsRunOnFrameTime) {
  PromiseTimer timer;
  std::string calls;
  timer.WaitUntil([](TimeData) -> bool { throw std::runtime_error("broken"); })->Fails([&](std::exception_ptr why) {
    calls += Message(why) + " ";
  });
  timer.WaitFor(1)->Completes([&] {
    calls += "second ";
    timer.WaitFor(0)->Completes([&] { calls += "at once"; });
  });
  // WaitFor(1) is due in the third step, as 0.8 is short of 1 and 1.2 is not. The wait of 0 made
  // by its handler ends in that same step.
  timer.Update(0.4f);
  timer.Update(0.4f);
  EXPECT_EQ(calls, "broken ");
  timer.Update(0.4f);
  EXPECT_EQ(calls, "broken second at once");
}
