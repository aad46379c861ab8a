// Monsters that differ in how they close in and keep away.
#pragma once
#include "monsters/actor_monster.h"

// Walks up to its target, strikes, and strolls until it may strike again.
class MonsterCommon : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override;
};

// Circles its target while no skill is ready.
class MonsterGiant : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override;
};

// The same, and knows no fear.
class MonsterLighting : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override;
};

// Keeps its distance between two attacks.
class MonsterMoveAway : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override;
};

// Keeps its distance while it waits, until it has lost half of its health.
class MonsterSmallYeti : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override;
};

// Lies still until somebody comes.
class MonsterLittleMouse : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override;
};

// These three panic while they burn.
class MonsterGoblinShield : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override;
};
class MonsterFlyGoblin : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override;
};
class MonsterGoblinArcher : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override;
};

// Near its end it has only its skill 1 left.
class MonsterLittleDemon : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override;
  bool FindSkill() override;

 private:
  bool IsDesperate() const { return CurrHp(0, 0.3_lf); }
};

// Hops about and attacks from wherever it is.
class MonsterLavalBall : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override;

 private:
  void RandomMove() { MoveNear(logicPosition, 5); }
};

// Never stops running, not even to attack.
class MonsterHamsterBall : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void UpdateLogic() override;
  void LoadAssetsComplete() override;

 private:
  void RunAway();
  LFloat runawayTime;
};
