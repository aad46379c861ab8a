/*
 * SetData sets a goal, and Update moves a slow and a fast fill towards it. After a loss the main
 * bar goes with the fast one and the slow one is the trail; after a gain the main bar goes with
 * the slow one and addBar runs ahead.
 */
#include "ui/battle/hp_bar.h"

#include "ui/world/shield_bar.h"

COMPONENT(HpBar);
COMPONENT(ShieldBar);

namespace {
// A loss of 0.4 takes the main bar about 10 pictures and the trail about 40.
constexpr float slowStep = 0.01f, fastStep = 0.04f;  // of the whole bar, each picture

float StepTowards(float from, float to, float step) {
  // Stops exactly at the goal, so the comparison in Update can end the movement.
  return from < to ? std::min(from + step, to) : std::max(from - step, to);
}
}  // namespace

void HpBar::ShowMain(float fill) {
  hpBar->fillAmount = fill;
  if (fhpBar) fhpBar->fillAmount = fill;
}

void HpBar::SetData(float fillCount) {
  if (fillCount == currFillCount) return;
  currFillCount = fillCount;
  add = fillCount >= m_fillCount1;
  // The first new value is shown at once, without a trail.
  if (std::exchange(init, false)) {
    m_fillCount1 = m_fillCount2 = fillCount;
    ShowMain(fillCount);
    addBar->fillAmount = reduceBar->fillAmount = fillCount;
    return;
  }
  addBar->node->SetActive(add);
  reduceBar->node->SetActive(!add);
}

void HpBar::Update() {
  if (m_fillCount1 == currFillCount && m_fillCount2 == currFillCount) return;
  m_fillCount1 = StepTowards(m_fillCount1, currFillCount, slowStep);
  m_fillCount2 = StepTowards(m_fillCount2, currFillCount, fastStep);
  ShowMain(add ? m_fillCount1 : m_fillCount2);
  if (add) addBar->fillAmount = m_fillCount2;
  else reduceBar->fillAmount = m_fillCount1;
}
