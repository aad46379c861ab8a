// What a skill leaves in the world: projectiles, bombs, areas, traps, walls. Its creator calls SetData at once.
#pragma once
#include "core/math/bezier.h"
#include "skills/skill_agent.h"

class SkillSubBase : public SkillAgent {
 public:
  using SkillAgent::SkillAgent;

  LFloat destoryTime;  // logic time of the end, for those that time out
  LFloat addPower;     // the charge that the skill handed down
  LVector2 direct;     // not normalised

  virtual void SetData(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 originPos, LVector2 direct,
                       LFloat addPower);
  virtual void LoadAssets() {}
  void LoadAssets(const std::string& resName) { LoadView(resName, logicPosition); }
  virtual void ShowSubEffect(LVector2 pos) { ShowEffect(pos, skillData->SubEffect); }

 protected:
  // The class's own set-up: the last step of SetData.
  virtual void Start() {}
  void KillAfter(LFloat seconds);
  void ArmAfter(LFloat seconds);  // until then its collider touches nothing

  // It flies on its own timer, so one that is killed on the way never lands.
  void FlyArc(LVector2 from, LVector2 to, Arc arc, LFloat seconds, std::function<void()> land);
  // Puts a shadow on the straight way from the origin to a point, under the flying view.
  void PlaceShadow(Node* shadow, LVector2 targetPos) const;
};
