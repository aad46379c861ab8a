// Lobbed projectiles, and straight ones that carry something.
#pragma once
#include "skills/projectiles/cast_base.h"

// It flies over everything for FlyTime and acts where it lands.
class Cast_Lobbed : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  void UpdateLogic() override { UpdateAction(); }

 protected:
  void Start() override;
  virtual void Throw() { Lob(originPos, PointAtRange()); }
  virtual void Land();
  void Lob(LVector2 from, LVector2 to);
  LVector2 PointAtRange() const { return originPos + direct.Normalized() * ShotRadius(); }
};

class Cast_Jump_Bomb : public Cast_Lobbed {
 public:
  using Cast_Lobbed::Cast_Lobbed;
};

// It lands up to SkillValue2 thousandths of a cell off. The length of its direction carries the distance.
class Cast_Jump_Random_Bomb : public Cast_Lobbed {
 public:
  using Cast_Lobbed::Cast_Lobbed;
  void SetData2(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 originPos, LVector2 direct, LFloat addPower,
                bool showPreEffect);
  void UpdateRenderPosition(float interpolation) override;

 private:
  void Throw() override;

  Handle<Node> shadow;
  LVector2 targetPos;
};

class Cast_Jump_Random_Pond : public Cast_Lobbed {
 public:
  using Cast_Lobbed::Cast_Lobbed;

 private:
  void Throw() override { Lob(caster->attackPos(), PointAtRange()); }
  void Land() override;
};

// As large as its caster, it carries somebody along and slams him into what it meets. He is held by the buff
// SkillValue1; SkillValue3 is the damage.
class Cast_HammorBall : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  void SetData2(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 originPos, LVector2 direct, LFloat addPower,
                Ptr<ActorBase> target);
  void UpdateLogic() override;
  void ColliderWall(LVector2 colliderPos) override;
  void Shoot(Ptr<Collider2DBase> touched) override;
  void OnRemoved() override;

 private:
  void Slam(Ptr<ActorBase> actor) const { actor->ReduceHp(caster, skillData->SkillValue3, 0, "", ""); }

  Ptr<ActorBase> followTarget;
};

// SkillValue3 monsters crawl out of it at its end.
class Cast_LizardCage : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  void Kill() override;

 private:
  void CreatLizard() const;
};

// All whom it hurts lose SkillValue2 thousandths of their energy too.
class Cast_Normal_ReduceMp : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  void TargetDamage(Ptr<ActorBase> struck) override;
  void RangeDamage(Ptr<ActorBase> excludeActor) override;

 private:
  void DrainEnergy(ActorBase& victim) const;
};
