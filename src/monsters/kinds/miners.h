// Monsters that feel earthquakes, and bombs on legs.
#pragma once
#include "core/services/event_system.h"
#include "monsters/kinds/hunters.h"

// Answers a quake in its own room, as long as it lives.
class QuakeMonster : public MonsterCommon {
 public:
  using MonsterCommon::MonsterCommon;
  void Init() override;
  void OnRemoved() override;

 private:
  virtual void ShakeTrigger() = 0;
  void HearQuake(const EventData& event);
};

// Throws skill 1 from anywhere; a quake sets off its skill 0.
class MonsterBurstBomb : public QuakeMonster {
 public:
  using QuakeMonster::QuakeMonster;
  void Decide() override;
  void ShakeTrigger() override;
};

// Hunts with skill 1; a quake sets off its skill 0. What it has summoned dies with it.
class MonsterC4Bomber : public QuakeMonster {
 public:
  using QuakeMonster::QuakeMonster;
  bool FindSkill() override { return SelectSkill(1); }
  void ShakeTrigger() override;
  void Die() override;
};

// Sleeps, by the buff of ParameterValue, until a quake wakes him.
class MonsterMinerForeman : public QuakeMonster {
 public:
  using QuakeMonster::QuakeMonster;
  void Init() override;
  void ShakeTrigger() override;
  void SetDizzy(bool bol, const void* holder) override;
};

// Stays under his armour, except to attack; a quake knocks it off and gives him the buff of ParameterValue.
class MonsterPrisonerMiner : public QuakeMonster {
 public:
  using QuakeMonster::QuakeMonster;
  void Init() override;
  void Decide() override;
  void Attack() override;
  void ShakeTrigger() override;
  void SetDizzy(bool bol, const void* holder) override;

 private:
  void SetArmour(bool isOn);
};

// Runs after its target until its fuse of ParameterValue ms is burnt.
class MonsterChaseBomb : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Init() override;
  void Decide() override;
};

// Casts its skill 0 once, and lives for ParameterValue ms.
class MonsterDelayKillSelf : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Init() override;
};
