// The arena of the last survivor: gift boxes lie about, and poison creeps in from all four sides, a cell a step.
#pragma once
#include "core/simulation/base_object.h"

class MultPlayerChikenMode : public BaseObject {
 public:
  explicit MultPlayerChikenMode(Ptr<MapRoom> room);

  int chikenWidth = 0, chikenHight = 0;  // of the poisoned band, in cells
  LFloat damageTime;                     // logic time after which it hurts next
  LFloat intervalTime;
  uint32_t damageValue;

  void UpdateLogic() override;

 private:
  void ScatterGifts();
  void ShowLogic();
  void ShowRender() const;
  int DepthOf(int x, int y) const;
};
