// What bosses let fall on a cell.
#pragma once
#include "core/simulation/lifetimes.h"
#include "scene/items/scene_item_burn.h"

// It shatters on whoever stands under it. Otherwise it blocks its cell until its time is up, or fire or a projectile
// comes.
class DropIce : public SceneItemBurn {
 public:
  using SceneItemBurn::SceneItemBurn;
  static inline auto& dropIces = PerMap<List<LVector2>>();  // cells that one is falling or lying on

  // Lets one fall on a free cell near somebody whom the skill may hurt.
  static void NearAnyVictim(Ptr<ActorBase> caster, Ptr<SkillData> skillData);
  void SetData(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 grid);
  void Break() override { Kill(); }
  void Fire() override { Kill(); }
  void Kill() override;
  void OnRemoved() override;

 private:
  void ShowFall();
  void Land();

  Ptr<ActorBase> _caster;
  Ptr<SkillData> skillData;
};
