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
