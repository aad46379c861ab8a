// Straight projectiles that differ in a step or two.
#pragma once
#include "skills/projectiles/cast_base.h"

class Cast_Line_Fog : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
};

class Cast_Line_Big : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;

 private:
  void Start() override;
};

// Its radius is SkillValue4 thousandths of a world unit.
class Cast_Line_RadiusByCFG : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;

 private:
  void Start() override;
};

// It pierces.
class Cast_Line_Phoenix : public Cast_Line_RadiusByCFG {
 public:
  using Cast_Line_RadiusByCFG::Cast_Line_RadiusByCFG;
  void Shoot(Ptr<Collider2DBase> touched) override { Pierce(touched); }
};

// It bounces off walls.
class Cast_Line_PingPang : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  void ColliderWall(LVector2 colliderPos) override;
};

class Cast_Line_BouncyBall : public Cast_Line_PingPang {
 public:
  using Cast_Line_PingPang::Cast_Line_PingPang;
};

class Cast_Line_PingPong_Phoenix : public Cast_Line_PingPang {
 public:
  using Cast_Line_PingPang::Cast_Line_PingPang;
  void Shoot(Ptr<Collider2DBase> touched) override { Pierce(touched); }
};

// A boomerang: it pierces, slows down and comes home.
class Cast_Line_Back : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  void UpdateLogic() override;
  void ColliderWall(LVector2) override { TurnHome(); }
  void Shoot(Ptr<Collider2DBase> touched) override;

 private:
  void Start() override;
  void TurnHome();
  void FlyHome();

  bool back = false;
  LFloat deceleration;  // a frame
};

// A stone that stays where it strikes, as a bomb for the next one who touches it.
class Cast_Line_BombStone : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  void UpdateLogic() override;
  void Shoot(Ptr<Collider2DBase> touched) override;
  void Kill() override;

 private:
  void Start() override;

  bool isBomb = false;
};

// It passes through everything but walls, and works on all around it in every Interval.
class Cast_Line_Pulsing : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  void UpdateLogic() override;
  void ColliderEnter(Ptr<Collider2DBase>) override {}
  void ColliderWall(LVector2) override { Kill(); }

 protected:
  virtual void Pulse(Ptr<ActorBase> victim) = 0;
};

class Cast_Line_ElectricBall : public Cast_Line_Pulsing {
 public:
  using Cast_Line_Pulsing::Cast_Line_Pulsing;
  void Kill() override;
  void OnRemoved() override;

 private:
  void Start() override;
  void Pulse(Ptr<ActorBase> victim) override;

  SkillSound audioPlayer;  // of a monster's ball: his skill has ended long before it
};

// At its end the caster gets all the HP that it has taken.
class Cast_Line_Sprite : public Cast_Line_Pulsing {
 public:
  using Cast_Line_Pulsing::Cast_Line_Pulsing;
  void Kill() override;

 private:
  void Pulse(Ptr<ActorBase> victim) override;

  uint32_t allDamage = 0;
};

// It hits SkillValue2 times.
class Cast_Line_Multi : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  void TargetDamage(Ptr<ActorBase> struck) override { DamageTarget(struck, skillData->SkillValue2); }
};

// A hit gives the caster the buff SkillValue4, when a draw below 10,000 is above SkillValue3.
class Cast_Line_Dizzy : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  void TargetDamage(Ptr<ActorBase> struck) override;
};

// Every end of it leaves a pond.
class Cast_Line_PondArea : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  void ShowSubEffect(LVector2) override {}  // it is the pond's view
  void Kill() override;
};
