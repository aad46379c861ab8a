// One of the Bellfounder's fists. It lines up with a hero, sweeps to the middle of the room, and draws back.
#pragma once
#include "skills/skill_agent.h"

enum class World2BossHandStatus { Move, Attack, Back };

class World2BossHand : public SkillAgent {
 public:
  using SkillAgent::SkillAgent;
  static constexpr int armLength = 9, reachDown = 8;  // cells from the boss

  Ptr<World2BossHand> otherWorld2BossHand;
  World2BossHandStatus bossHandStatus = World2BossHandStatus::Move;

  // The main hand is the left one. It chooses the target for both.
  void SetData(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 position, bool isMainHand);
  void UpdateLogic() override;
  void UpdateRenderPosition(float interpolation) override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void ColliderWall(LVector2 colliderPos) override;

 private:
  void SetHandStatus(World2BossHandStatus status);
  void FindTarget();
  void LineUp();
  void Sweep();
  void DrawBack();
  bool Smashes(Ptr<Collider2DBase> touched) const;
  int Inwards() const { return isMainHand ? 1 : -1; }
  LFloat WallBeside() const;  // its inner face, in the fist's row

  bool isMainHand = false;
  Ptr<ActorBase> actorTarget, actorTarget_;  // the second: what the main hand has handed over
  LFloat moveTime, findTargetTime;
  Handle<Node> moveEffect, handRender, hatch;
};
