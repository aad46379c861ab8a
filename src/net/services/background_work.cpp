#include "net/services/background_work.h"

#include "engine/guard.h"

void BackgroundWork::Start(Work work) {
  if (IsQuitting()) return;
  Job& job = Instance()->jobs.emplace_back();
  job.thread = std::jthread([&job, work = std::move(work)](std::stop_token stop) {
    Guard("background work", [&] { job.then = work(stop); });
    job.isDone = true;
  });
}

void BackgroundWork::Update() {
  std::vector<Then> due;
  jobs.remove_if([&](Job& job) {
    bool isDone = job.isDone;
    if (isDone && job.then) due.push_back(std::move(job.then));
    return isDone;
  });
  for (Then& then : due) Guard("answer from outside", then);
}

// A folder on a dead network may hold its reader for ever, and whoever quits doesn't wait for that.
void BackgroundWork::OnDestroyed() {
  using Clock = std::chrono::steady_clock;
  constexpr std::chrono::seconds patience(2);
  constexpr std::chrono::milliseconds pause(5);
  for (Job& job : jobs) job.thread.request_stop();
  auto end = Clock::now() + patience;
  for (Job& job : jobs)
    while (!job.isDone && Clock::now() < end) std::this_thread::sleep_for(pause);
  jobs.remove_if([](const Job& job) { return job.isDone.load(); });
  for (Job& job : jobs) job.thread.detach();
  static auto& abandoned = *new std::list<Job>;  // never freed: their threads still write there
  abandoned.splice(abandoned.end(), jobs);
}
