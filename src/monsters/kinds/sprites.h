// Monsters that answer a hit with the buff of their ParameterValue.
#pragma once
#include "monsters/kinds/hunters.h"

// When it is struck by the element of its weakness.
class MonsterLittleSprite : public MonsterMoveAway {
 public:
  using MonsterMoveAway::MonsterMoveAway;
  void ReduceHp(Ptr<ActorBase> caster, Damages& damages, uint32_t mainElement, LVector2 direct,
                const std::string& buffs, const std::string& buffFigures, bool isMainSkill) override;

 protected:
  virtual void ElementEffect(Ptr<ActorBase> caster, uint32_t mainElement);
  bool IsWeakness(uint32_t element) const;
};

// Every other element makes it cast its skill 0.
class MonsterOldSprite : public MonsterLittleSprite {
 public:
  using MonsterLittleSprite::MonsterLittleSprite;
  void ElementEffect(Ptr<ActorBase> caster, uint32_t mainElement) override;
};

// It also lashes out at a beat of its own, however far the target is.
class MonsterTreeWarrior : public MonsterLittleSprite {
 public:
  using MonsterLittleSprite::MonsterLittleSprite;
  void Init() override;
  void Decide() override;

 private:
  LFloat attackTime, skillInterval;
};

// When it is struck by a blow or a shot.
class MonsterTreeMage : public MonsterCommon {
 public:
  using MonsterCommon::MonsterCommon;
  void Decide() override;
  using MonsterCommon::ReduceHp;
  void ReduceHp(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 direct, LFloat addPower) override;
};
