// A monster runs in a straight line, with its body as the weapon.
#pragma once
#include "actors/body/battle_util.h"
#include "monsters/skills/monster_skill.h"

// The run itself. The skill moves and takes its caster along: twice `speed` a frame, for a budget that falls by
// `speed`. Whoever doesn't fly falls into the holes on his way.
class ChargeSkill : public MonsterSkill {
 public:
  explicit ChargeSkill(Ptr<MapRoom> room) : MonsterSkill(room) { layer = LayerType::Bump; }
  void UpdateLogic() override;
  void ColliderWall(LVector2) override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;

 protected:
  virtual void Moved(LVector2 step) {}
  // The caster stands where the frame began when these two come.
  virtual void RunOver() = 0;
  virtual void HitWall() { RunOver(); }
  virtual void HitActor(Ptr<ActorBase> victim) {}

  void Prepare(bool isTouchy);  // the row's speeds and the collider; a touchy one feels contacts before its run
  Ptr<ActorBase> NearestEnemy() const { return BattleUtil::FindEnemy(caster, caster->logicPosition, ShotRadius()); }
  Ptr<ActorBase> AnyVictim() const;  // of his room, or whom he hunts through a doorway
  // False, and the skill is over, without a prey or when he stands where nobody can walk.
  bool RunAt(Ptr<ActorBase> prey, const char* pose);
  void Run(LVector2 direct);
  void Halt();
  void Recoil();  // halts, and takes back the step of this frame
  void Rest();    // ends the skill

  bool running = false;
  LFloat speed, longPath, accSpeed = 0.002_lf, maxSpeed = 3;
  LVector2 bumpDirect;
};

// One charge. It ends at the first victim (sub-type 1), or takes all along and hurts them at its end (2).
class Skill_Bump : public ChargeSkill {
 public:
  using ChargeSkill::ChargeSkill;
  void StartMagic() override;
  void ColliderExit(Ptr<Collider2DBase> touched) override;
  void OnRemoved() override;

 private:
  void Moved(LVector2 step) override;
  void RunOver() override;
  void HitWall() override;
  void HitActor(Ptr<ActorBase> victim) override;
  bool Scoops() const { return skillData->SkillSubType == 2; }
  Actors actorObjs;
};

// A charge that ends in a jump (sub-type 3), or a leap at an even speed (4). Both strike all around the landing.
class Skill_Bump3 : public ChargeSkill {
 public:
  using ChargeSkill::ChargeSkill;
  void StartMagic() override;

 private:
  void Attack();
  void RunOver() override;
  void HitActor(Ptr<ActorBase> victim) override;
  void DoDamage();
  bool IsLeap() const { return skillData->SkillSubType == 4; }
};

// SkillValue1 to SkillValue2 charges, through all who stand in the way. Sub-type 2 brings a hidden caster to light.
class Skill_Repeat_Bump : public ChargeSkill {
 public:
  using ChargeSkill::ChargeSkill;
  void StartMagic() override;

 private:
  void AttackReady(LFloat pause);
  void Attack();
  void RunOver() override { AttackReady(skillData->ReadyTime); }
  void HitActor(Ptr<ActorBase> victim) override { Strike(victim, bumpDirect.Normalized()); }
  bool IsAmbush() const { return skillData->SkillSubType == 2; }
  uint32_t bumpCount = 0;
};

// A charge along the first aim, and a blow that sends all around flying.
class Skill_Hammor_Bump : public ChargeSkill {
 public:
  using ChargeSkill::ChargeSkill;
  void StartMagic() override;

 private:
  void Attack();
  void RunOver() override;
  void HitActor(Ptr<ActorBase> victim) override;
  void ExecuteAttack();
};

// A charge with SkillValue1 pulses around the caster, which go on when the run is over.
class Skill_Chase_RangeDMG : public ChargeSkill {
 public:
  using ChargeSkill::ChargeSkill;
  void StartMagic() override;
  void Kill() override;

 private:
  void Attack();
  void RunOver() override {}
  void Pulse(uint32_t count);
};

// Sprints that each end in a blow: SkillValue1 while the target is near, or up to as many without a pause (sub-type 2).
class Skill_Repeated_Chase : public ChargeSkill {
 public:
  using ChargeSkill::ChargeSkill;
  void StartMagic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;

 private:
  void BeforeFastRun();
  void FastRun();
  void RunOver() override { FinalAttack(); }
  void HitWall() override { BeforeFastRun(); }
  void HitActor(Ptr<ActorBase>) override { FinalAttack(); }
  void FinalAttack();
  void DamageTarget();
  bool IsFrenzy() const { return skillData->SkillSubType == 2; }
  uint32_t curAttackCount = 0, maxAttackCount = 0;
};

// The big chicken's charge (sub-type 1) breaks coops, and her head. Minions run at somebody (2) or anywhere (3).
class Skill_Bump_Chicken : public ChargeSkill {
 public:
  using ChargeSkill::ChargeSkill;
  void StartMagic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void OnRemoved() override;

 private:
  void Attack();
  void RunOver() override { Rest(); }
  void HitActor(Ptr<ActorBase> victim) override { Hurt(victim, victim->logicPosition - caster->logicPosition); }
  bool IsBig() const { return skillData->SkillSubType == 1; }
  Handle<Node> tails;
};

// A dodge: unhurt for its Duration, the caster rolls past one side of whoever struck him last.
class Skill_Avoid : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void UpdateLogic() override;
  void ColliderWall(LVector2) override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void Kill() override;

 private:
  LVector2 direct;
  bool rolling = false;
};
