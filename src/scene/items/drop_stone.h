// Rocks from above. They warn where they will land, strike whoever stands there, and otherwise lie in the way.
#pragma once
#include "core/simulation/lifetimes.h"
#include "scene/items/scene_item_stone.h"

class FallingStone : public SceneItemStone {
 public:
  using SceneItemStone::SceneItemStone;
  void OnRemoved() override;

 protected:
  static constexpr int fallSeconds = 2;
  // It begins now or in a second, as one of the figures named so with 1 to 3 behind. Returns the seconds until Land.
  LFloat Fall(const std::string& avatar);
  virtual void Warn() {}
  virtual void Land() = 0;
  void BlockCell();

 private:
  void ShowFall(const std::string& avatar);
  void ShowHeight(float seconds);

  bool blocksWay = false;  // on a cell that was free before
};

// The rock of a quake.
class DropStone : public FallingStone {
 public:
  using FallingStone::FallingStone;
  static inline auto& dropStones = PerMap<List<LVector2>>();  // cells that one is falling or lying on

  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void OnRemoved() override;

 private:
  void Warn() override { ShowEffect("W7_Env_QuakeRockWarn"); }
  void Land() override;
};
