// Every monster and boss: a fighter that the simulation drives. Here are the things that all of them can do; each kind
// strings them together in its own way. What has a time stamp is allowed once the logic time is past it.
#pragma once
#include "actors/body/actor_base.h"
#include "core/simulation/measures.h"

class TaskRoot;

class ActorMonster : public ActorBase {
 public:
  using ActorBase::ActorBase;
  using ActorBase::ReduceHp;

  LFloat moveTime, avoidTime, patroTime, findTargetTime;
  LFloat attackInterval;           // the stamp of the next attack
  LFloat awayDistance = 1;         // it flees from whoever is nearer, world units
  LFloat moveAwayIntevalTime = 1;  // seconds between two flights
  bool ignoreRoom = false;         // it keeps a target who has left its room
  Ptr<TaskRoot> behaviorTree;

  void SetData(Ptr<ActorData> actorData) override;
  void UpdateLogic() override;
  void ReduceHp(Ptr<ActorBase> caster, Damages& damages, uint32_t mainElement, LVector2 direct,
                const std::string& buffs, const std::string& buffFigures, bool isMainSkill) override;
  void Die() override;
  void Kill() override;

  virtual bool FindSkill();  // a chosen skill is kept until it is cast
  virtual bool FindTarget();
  virtual void Attack();  // with the chosen skill; it needs no target
  virtual void Idle();    // strolls around its master or where it appeared

  bool IsLock() const { return actorData->isForbid || actorData->isDead || actorData->isFrozen || actorData->isDizzy; }
  bool IsBusy() const { return IsLock() || skillBase || isRemove; }
  bool CurrHp(LFloat min, LFloat max) const;  // its share of health, both ends included
  bool SelectSkill(int index);                // chooses it, if it and the next attack are ready
  bool IsInReach() const;                     // the target, of the chosen skill
  bool MayAttack() const;                     // the pause after the last attack is over

  void MoveTo();
  void MoveAway();
  void MoveScare(int range);  // cells
  void MoveAround();
  bool MoveTeleport(LVector2& destination);  // only says where to
  void Daze();                               // stands and looks

  // For marksmen; no kind does it yet.
  void MoveToTarget();
  void MoveAwayTarget();
  void MoveAvoid(LFloat distance, LFloat shotRange);

 protected:
  // What it does in a frame in which it can't attack. None: nothing.
  struct Tactics {
    using Step = void (ActorMonster::*)();
    Step withoutTarget = &ActorMonster::Idle;
    Step withoutSkill = &ActorMonster::Idle;
    Step outOfReach = &ActorMonster::MoveTo;
    Step waiting = &ActorMonster::Idle;  // in reach, between two attacks
  };

  // Its kind's turn, at the end of every frame in which it is not busy.
  virtual void Decide() {}
  void Hunt(const Tactics& tactics);
  void Hunt() { Hunt(Tactics{}); }
  bool RunsScared();  // true when fear has taken this turn

  LFloat TargetDistance() const { return LVector2::Distance(targetObject->logicPosition, logicPosition); }
  LVector2 PatrolPos() const;
  void MoveNear(LVector2 pos, int range);  // once a second, to a random cell within the range
  List<Ptr<SkillData>> ReadySkills() const;
  void Cast(int index, bool instant = false);  // whatever its cool-down
  void DropForOffer(uint32_t taskValueId);

 private:
  void ReturnToGround();
  bool KeepsTarget();
  Ptr<ActorBase> NearestEnemy();
  void DropLoot();
  void DropExperience();
};
