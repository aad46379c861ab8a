// The Bellfounder never moves. He fights with the room: wind, frost, falling ice, helpers, and two fists.
#pragma once
#include "monsters/actor_boss.h"

class World2BossHand;

enum class World2BossState { None, Stage1, Stage2, Stage3, Dead };
enum class World2BossWindState { Level1, Level2, Level3, Level4 };

// Skills: the fists' row, the falling ice's, and one whose SkillValue1 is the group of his helpers.
class World2Boss : public SteadfastBoss {
 public:
  using SteadfastBoss::SteadfastBoss;
  World2BossState bossState = World2BossState::None;
  World2BossWindState windState = World2BossWindState::Level1;
  bool changeState = false;  // he is blowing the heroes back, and does nothing else
  Ptr<World2BossHand> world2BossHand1, world2BossHand2;

  void Init() override;
  void UpdateLogic() override;
  void ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) override;
  void DamageDie() override;
  void OnRemoved() override;
  void ShieldBreak();

 protected:
  virtual World2BossState StageByHp() const;

 private:
  void Start();
  void UpdateStatus();
  void ShowStage();
  void ShowPart(const std::string& name, bool isShown) const;
  void KillHands();

  void ChangeState();
  void MoveToBirth();
  void ShakeCamera() const;

  void ChangeWind();
  void CallMonsters();
  void FreezeWater();
  void PushHeroes() const;

  LFloat frezonTime, dropIceTime, callMonsterTime, changeWindDirectTime;
  int windDirect = 1;       // along x
  LVector2 windMoveOffset;  // in each logic frame
  int frezonMapSizeY = 0;   // the row where the band of frost begins
  Handle<Node> windEffect;
};

// Two stages, parted at half his health.
class World2BossCut : public World2Boss {
 public:
  using World2Boss::World2Boss;

 protected:
  World2BossState StageByHp() const override;
};
