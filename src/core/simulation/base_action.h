// What happens later in the simulation. Timers count logic frames, never real time, so they fire in the same frame on
// every phone. They live in a simulated object or, battle-wide, in the ActionManager.
#pragma once
#include <functional>
#include "core/math/lfloat.h"
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"

class BaseAction {
 public:
  bool enable = true;      // cleared when it has fired; its holder then drops it
  LFloat m_fixElapseTime;  // logic seconds, like all times here
  virtual void UpdateLogic() {}
  virtual ~BaseAction() = default;
};

// Once, after a time: in the first tick n with n × 0.033 ≥ time.
class DelayDo : public BaseAction {
 public:
  DelayDo(LFloat time, std::function<void()> callback) : m_fixPlanTime(time), actionCallback(std::move(callback)) {}
  void UpdateLogic() override;

 private:
  LFloat m_fixPlanTime;
  std::function<void()> actionCallback;
};

// Each tick with the progress (0 to 1, the last one above), then once at the end.
class ContinueDo : public BaseAction {
 public:
  ContinueDo(LFloat time, std::function<void(LFloat)> callback, std::function<void()> complete)
      : m_fixPlanTime(time), completeCallBack(std::move(complete)), actionCallbackValue(std::move(callback)) {}
  void UpdateLogic() override;

 private:
  LFloat m_fixPlanTime;
  std::function<void()> completeCallBack;
  std::function<void(LFloat)> actionCallbackValue;
};

// Once, as soon as a condition holds; it is looked at in the first tick and then every interval.
class ConditionDo : public BaseAction {
 public:
  using ActionBoolCallback = std::function<bool()>;
  ConditionDo(LFloat interval, ActionBoolCallback condition, std::function<void()> complete)
      : m_fixIntervalTime(interval), completeCallBack(std::move(complete)), actionBoolCallback(std::move(condition)) {}
  void UpdateLogic() override;

 private:
  LFloat m_fixCheckTime;
  LFloat m_fixIntervalTime;
  std::function<void()> completeCallBack;
  ActionBoolCallback actionBoolCallback;
};

// One tick of a holder's timers, in the order they were added. Those added meanwhile are ticked too.
void TickActions(List<Ptr<BaseAction>>& actions);
