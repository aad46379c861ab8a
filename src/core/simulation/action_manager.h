// The battle-wide timers. They go on when the object that started them is gone.
#pragma once
#include "core/simulation/base_action.h"

// One list for the whole battle: whatever a callback captures must live until it fires or Clear
// drops it.
class ActionManager {
 public:
  static ActionManager& Instance() {
    static ActionManager Instance_;
    return Instance_;
  }

  // The leading :: picks the timer class, which the method of the same name hides in here.
  void DelayDo(LFloat time, std::function<void()> callback) { actions.Add(Make<::DelayDo>(time, std::move(callback))); }
  void ContinueDo(LFloat time, std::function<void(LFloat)> callback, std::function<void()> complete) {
    actions.Add(Make<::ContinueDo>(time, std::move(callback), std::move(complete)));
  }
  void ConditionDo(LFloat checkInterval, ::ConditionDo::ActionBoolCallback condition, std::function<void()> complete) {
    actions.Add(Make<::ConditionDo>(checkInterval, std::move(condition), std::move(complete)));
  }
  void UpdateLogic() { TickActions(actions); }
  // Works from inside a timer's callback too: the walk in TickActions reads the length again and
  // ends.
  void Clear() { actions.Clear(); }  // nothing fires

  List<Ptr<BaseAction>> actions;
};
