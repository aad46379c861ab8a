// Madam Brackle hops before each strike. After some strikes she blows her bubbles, and then she naps.
#pragma once
#include "monsters/actor_boss.h"
#include "monsters/skills/monster_skill.h"

// Skills: 0 and 3 from half her health up, 0, 1 and 4 below; 2 is the big one.
class World4Boss : public SteadfastBoss {
 public:
  using SteadfastBoss::SteadfastBoss;
  enum class BossStatus { None, HPUp, HPDown, Weak };
  BossStatus currStatus = BossStatus::HPUp;

  void Init() override;
  void Attack() override;
  void DamageDie() override;
  bool IsRaging() const override { return currStatus == BossStatus::HPDown; }

 protected:
  // Keys of the table Parameter.
  struct Band {
    const char *strikes, *restBuff, *restTime;
  };
  virtual Band BandOf(BossStatus status) const;
  virtual std::string AwakeBuff() const;
  void Decide() override;

 private:
  BossStatus StatusByHp() const { return CurrHp(LFloat::half, 1) ? BossStatus::HPUp : BossStatus::HPDown; }
  void Strike();
  void CastBigSkill(Band band);
  void Rest(Band band);

  int releaseNum = 0;  // strikes since the big skill
};

class World4BossCut : public World4Boss {
 public:
  using World4Boss::World4Boss;

 protected:
  Band BandOf(BossStatus status) const override;
  std::string AwakeBuff() const override { return ""; }
  bool LeavesGoods() const override { return false; }
};

// Bubbles rise one by one. SkillValue4 ms after the last they come down around one enemy.
class Skill_W4Boss_Bubble : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;

 private:
  void BubbleUp();
  void Down();
  uint32_t BubbleCount() const { return skillData->SkillValue1; }

  LVector2 splitPos;
  uint32_t splitCount = 0, downNum = 0;
};
