// An ice sheet on water: one can stand on it while it lasts.
#pragma once
#include "core/simulation/base_object.h"
#include "core/simulation/lifetimes.h"

class SceneTerrainWaterFrezon : public BaseObject {
 public:
  using BaseObject::BaseObject;
  static inline auto& waterFrezons = PerMap<OrderedMap<int, Ptr<SceneTerrainWaterFrezon>>>();  // by cell
  static bool IsOnIce(LVector2 cell);
  static Ptr<SceneTerrainWaterFrezon> At(LVector2 cell);

  // Strong seconds: those that each freeze adds, and the most there can be.
  LFloat addFrezonTime = 0.3_lf, maxFrezonTime = 10;

  void SetData(LVector2 cell, bool isIceGround = false);  // the cell has no ice yet
  void Frezon();
  void DeFrezon();
  void UpdateLogic() override;
  void OnRemoved() override;

 private:
  void LoadLook(const std::string& resName, Handle<Node>& look);
  void ShowState();

  bool defrezon = false;                    // melting
  LFloat frezonTime, deFrezonTime;          // until when it is strong, and there at all
  Handle<Node> frezonState1, frezonState2;  // strong, weak
  LVector2 grid;
};
