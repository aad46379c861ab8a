// Monsters strike what stands before them, around them, or anywhere in their room.
#pragma once
#include "monsters/skills/monster_skill.h"

// A blow at the caster's target (sub-type 1) or at all in a cone (2), and a second to recover from it.
class Skill_Attack : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;

 private:
  void Normal();
  void Sector();
};

// For its Duration the caster's body hurts whom it touches.
class Skill_Trigger : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void UpdateLogic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
};

enum class RangeEffectType { Normal = 1, Camera, ReduceEnergy, SuckBlood, BoomSelf, Create, BuffToType, Sheep };

// Acts on all within DamageRange of the caster. A monster's is seen to come.
class Skill_Self_Range : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void UpdateLogic() override;
  void Kill() override;

 private:
  RangeEffectType Kind() const { return RangeEffectType(skillData->SkillSubType); }
  void DoDamage();
  void Act(const Actors& victims);
  void HurtAll(const Actors& victims) const;
  void BoomSelf();
  void Transform(Ptr<ActorBase> actor) const;
  void CreateStone(uint32_t count);

  bool isLit = false;  // the fuse of one who blows himself up burns down, whatever becomes of him
};

enum class SkillEffectRoomType {
  DamageEnemeys = 1,
  AddFriendsHp,
  SliencePlayer,
  GoldDamage,
  PurplePotato,
  AllRoomUnits
};

// Acts on the whole room, at any distance.
class Skill_Room_Range : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void UpdateLogic() override;

 private:
  SkillEffectRoomType Kind() const { return SkillEffectRoomType(skillData->SkillSubType); }
  void ExecuteAttack();
  void AddBuffToPlayers();
  void RandomDamageDie();
  bool addHp = false;
};

// The caster strengthens his friends and hurts all around him. Then they die, and what is left of each flies to him.
class Skill_Scrifice : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void UpdateLogic() override;
  void Kill() override;

 private:
  Actors Offerings() const;
  void Attack();
  void Scrifice();
  List<Ptr<BaseObject>> scriballs;
  bool start = false;
};

// Raises a ring of posts where the caster's target stood a moment ago.
class Skill_Create_Circle : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;

 private:
  void Attack();
  void RaiseRing(LVector2 centre);
};
