// The arena of the last survivor: gift boxes lie about, and poison creeps in from all four sides, a cell a step. The
// fight begins when everybody sees it.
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
  // How far a cell of the map lies in the poison: 1 on its inner edge, less where it is safe.
  int DepthOf(LVector2 cell) const;

 private:
  void HoldFighters(bool isHeld);
  void BeginWhenAllSeeIt();
  void ScatterGifts();
  void ShowLogic();
  void ShowRender() const;

  bool hasBegun = false;
};
