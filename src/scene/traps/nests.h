// Things that let monsters out when they break.
#pragma once
#include "scene/scene_item_base.h"

class ActorBase;

class SceneTrapChikenHouse : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  static inline List<Ptr<SceneTrapChikenHouse>> houses;
  void BreakOut(Ptr<ActorBase> caster, uint32_t id) {}
};
