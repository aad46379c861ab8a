// Monsters call others into the room, and make an end of themselves.
#pragma once
#include "monsters/skills/monster_skill.h"

// Summons actors of the row SkillValue1 as pets, each for SkillValue4 ms. By sub-type:
// 1 one, in the place of the oldest of SkillValue2;  2 SkillValue2 at once;  3 as many in a ring, unhurt meanwhile;
// 4 up to SkillValue3, until there are SkillValue2;  5 the same without a wind-up, and stays for its Duration.
class Skill_Call : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;

 private:
  void CallOne();
  void CallRing();
  void TopUp();
  uint32_t PetCount() const { return skillData->SkillValue2; }
  void Call(LVector2 pos) const { Summon(skillData->SkillValue1, pos, Milli(skillData->SkillValue4)); }
};

// The caster takes a walk and throws an egg in every Interval.
class Skill_Call_Walk : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void UpdateLogic() override;

 private:
  bool hasWay = false;
};

// ReadyTime after his death the caster blows up (sub-type 1), or bursts into bombs (2).
class Skill_Death_Explosion : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;

 private:
  enum : uint32_t { Blast = 1, Bombs };  // sub-types
  void DoDamage();
};

// The caster dies by his own hand: now, or when somebody comes within SkillValue1 thousandths of a cell,
// and after SkillValue2 ms at the latest.
class Skill_KillSelf : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void OnRemoved() override;

 private:
  enum : uint32_t { AtOnce = 1, Lurking };  // sub-types
  void AttackReady();

  Handle<Node> fuse;  // flames on the caster
};
