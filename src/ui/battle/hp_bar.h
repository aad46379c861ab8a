// A bar whose changes can be seen: what is lost leaves a trail, what is gained runs ahead.
#pragma once
#include "engine/ui/image.h"

class HpBar : public Component {
 public:
  Handle<Image> hpBar;
  Maybe<Image> fhpBar;  // a second colour over the main one, for friends
  Handle<Image> addBar, reduceBar;

  void SetData(float fillCount);  // 0 to 1
  void Update() override;

  FIELDS(hpBar, fhpBar, addBar, reduceBar)

 private:
  void ShowMain(float fill);

  float m_fillCount1 = 0, m_fillCount2 = 0;  // the slow and the fast one on their way to the target
  float currFillCount = 0;
  bool add = false, init = true;
};
