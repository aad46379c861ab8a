// A word of explanation above the finger.
#pragma once
#include "engine/singleton.h"
#include "engine/ui/text.h"

class Tooltip : public Singleton<Tooltip> {
 public:
  void ShowTip(const std::string& str);
  void HideTip();
  void Update() override;

  FIELDS(tip1, tip2, tipObj)

 private:
  Handle<Text> tip1, tip2;
  Handle<Node> tipObj;
};
