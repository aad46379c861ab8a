// The big chicken, the minions that come out of the coops she breaks, and those that only run home before the fight.
#pragma once
#include "monsters/actor_boss.h"

enum class ChickenState { Origin, Stage1, Stage1ToStage2, Stage2 };

// Skill 1 is her charge; skill 0 her command, which opens the second stage.
class MonsterCoccoChicken : public StarMonster {
 public:
  using StarMonster::StarMonster;

  ChickenState curState = ChickenState::Origin;

  void Init() override;
  void Decide() override;
  bool FindSkill() override { return SelectSkill(1); }
  void SetDizzy(bool bol, const void* holder) override;
  void DamageDie() override;

 private:
  void Appear();
  void Stage1ToStage2();
  void BeginStage(ChickenState stage);
  void Command();
  bool owesCommand = false;  // her minions stand still until they have heard it
};

class MonsterSmallChicken : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;

  LFloat speedPar;  // how much faster than usual it charges
  ChickenState curState = ChickenState::Origin;

  void Init() override;
  void Decide() override;
  bool FindSkill() override;
  void ChangeToStage2();
};

class MonsterSmallChickenPerformer : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Init() override;
  void UpdateLogic() override;

 private:
  void RunHome();
  bool running = false;
};
