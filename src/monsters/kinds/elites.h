// Monsters with a trick of their own.
#pragma once
#include "core/services/event_system.h"
#include "monsters/kinds/hunters.h"

// Answers a hit with skill 1; otherwise it takes skill 0.
class MonsterOnion : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override { Hunt(); }
  bool FindSkill() override;
};

// Answers a hit with skill 0; otherwise it takes skill 1, and keeps its distance.
class MonsterElementKiller : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override;
  bool FindSkill() override;
};

// Chooses its skill anew in every frame, one of them only now and then.
class MonsterPurplePotato : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override { Hunt(); }
  bool FindSkill() override { return FindSkillProbability(); }

 private:
  bool FindSkillProbability();
};

// Never comes nearer. While it is cold it takes skill 1 for skill 0.
class MonsterShadowFire : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Decide() override;
  bool FindSkill() override { return SelectSkill(HasBuffType(BuffType::Cold) ? 1 : 0); }
};

// Its abysses stay open until it dies.
class MonsterAbyessLoard : public MonsterCommon {
 public:
  using MonsterCommon::MonsterCommon;
  void AddAbyss(Ptr<BaseObject> abyss);
  void DamageDie() override;

 private:
  List<Ptr<BaseObject>> abysses;
};

// A spirit that lives in other monsters. It jumps out of a host who falls, and dies with one who is frozen or stone.
class MonsterEightClaws : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;

  void EnterHost(Ptr<ActorBase> newHost);

  void Init() override;
  void UpdateLogic() override;
  void Decide() override;
  void Die() override;
  void OnRemoved() override;

 private:
  bool IsHost(const EventData& event) const { return host && event.data.Get<Ptr<ActorBase>>() == host; }
  void HearOut(const EventData& event);
  void HearDie(const EventData& event);
  void LeaveHost();
  void JumpOut();

  Ptr<ActorBase> host;
  EventSubscriptions events;
};

// Circles the boss whom it guards, at the distance at which it grew.
class MonsterDefenceTree : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Init() override;
  void UpdateLogic() override;
  void Kill() override;

 private:
  LVector2 originDir;
  LFloat moveAngle;  // degrees
};
