/*
 * Moves timers on by one logic frame. TickActions runs the enabled ones under a guard; a timer
 * clears enable when it is done, and the sweep after the walk drops it.
 */
#include "core/simulation/base_action.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"

void DelayDo::UpdateLogic() {
  m_fixElapseTime += GameLogic::gameLogicFrameLen;
  if (m_fixElapseTime < m_fixPlanTime) return;
  // Before the callback, so that one that throws isn't run again in the next tick.
  enable = false;
  if (actionCallback) actionCallback();
}

// A time of 0.1 with frames of 0.033 gives about 0.33, 0.66, 0.99 and 1.32, then the end.
void ContinueDo::UpdateLogic() {
  m_fixElapseTime += GameLogic::gameLogicFrameLen;
  // By itself, so that a fault in the progress doesn't keep the end from coming.
  if (actionCallbackValue) GuardRule("timer progress", [&] { actionCallbackValue(m_fixElapseTime / m_fixPlanTime); });
  if (m_fixElapseTime < m_fixPlanTime) return;
  enable = false;
  if (completeCallBack) completeCallBack();
}

void ConditionDo::UpdateLogic() {
  LFloat now = GameData::gameLogicRunTime;
  if (now < m_fixCheckTime) return;
  m_fixElapseTime = now;
  m_fixCheckTime = now + m_fixIntervalTime;
  if (!actionBoolCallback()) return;
  enable = false;
  completeCallBack();
}

void TickActions(List<Ptr<BaseAction>>& actions) {
  if (actions.IsEmpty()) return;
  for (Ptr<BaseAction> action : actions)
    if (action->enable) GuardRule("timer", [&] { action->UpdateLogic(); });
  // Only after the walk: a removal during it would shift the later entries and skip a timer.
  actions.RemoveAll([](Ptr<BaseAction> action) { return !action->enable; });
}
