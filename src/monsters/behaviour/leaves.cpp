// No content uses this yet.
// The conditions and actions at the ends of a behaviour tree.
#include "actors/body/actor_base.h"
#include "core/math/lrandom.h"
#include "data/tables/cells.h"
#include "map/grid/path.h"
#include "monsters/behaviour/behavior_tree.h"
#include "skills/second/damage.h"
#include "skills/skill_math.h"
#include "skills/skill_util.h"

namespace {
using Status = BeTreeTaskStatus;
Status Outcome(bool isSuccess) { return isSuccess ? Status::Success : Status::Failure; }

struct ICondition : ITask {
  explicit ICondition(Ptr<ActorBase> actor, LFloat hpPercent = 0)
      : ITask(BeTreeTaskType::Conditional), actorBase(actor), hpPercent(hpPercent) {}
  // Strictly below: with 0.3, 299 of 1000 is low and 300 is not.
  bool IsLow() const { return LFloat(actorBase->actorData->currHp) / LFloat(actorBase->actorData->maxHp) < hpPercent; }
  Ptr<ActorBase> actorBase;
  LFloat hpPercent;
};

// Holds as long as the last one who struck it is alive, however long ago the blow was.
struct ConditionBeHit : ICondition {
  using ICondition::ICondition;
  Status OnUpdate() override { return Outcome(actorBase->beHitObject && !actorBase->beHitObject->actorData->isDead); }
};

// Only once.
struct ConditionHpPercent1 : ICondition {
  using ICondition::ICondition;
  // The flag is set only when health is low, because && skips the exchange otherwise. The first
  // low update gets the old value, false, and succeeds; all later ones fail, even after it has
  // been healed and falls low again.
  Status OnUpdate() override { return Outcome(IsLow() && !std::exchange(hasHeld, true)); }
  bool hasHeld = false;
};

struct ConditionHpPercent2 : ICondition {
  using ICondition::ICondition;
  Status OnUpdate() override { return Outcome(IsLow()); }
};

// Keeps a pointer to its table row, so the row must outlive the action.
struct IAction : ITask {
  IAction(Ptr<ActorBase> actor, const ActionVo& row)
      : ITask(BeTreeTaskType::Action), actorBase(actor), actionVo(&row) {}

  // Plays its animation for ActTime. True from then on, until endTime is cleared.
  bool HasActed() {
    // An endTime of 0 means that it hasn't begun. Begun at 10 with an ActTime of 1500, it has
    // acted from 11.5 on.
    if (endTime == 0) {
      actorBase->PlayAnimation(actionVo->Anim);
      endTime = Now() + Milli(actionVo->ActTime);
    }
    return Now() >= endTime;
  }
  Status Finish() {
    // Ready for the next round, in which the animation plays again.
    endTime = 0;
    return Status::Success;
  }

  Ptr<ActorBase> actorBase;
  Ptr<const ActionVo> actionVo;
  LFloat endTime;
};

struct ActionIdle : IAction {
  using IAction::IAction;
  Status OnUpdate() override { return HasActed() ? Finish() : Status::Running; }
};

// Starts the animation and succeeds at once, without waiting for ActTime.
struct ActionAttackIdle : IAction {
  using IAction::IAction;
  Status OnUpdate() override {
    actorBase->PlayAnimation(actionVo->Anim);
    return Status::Success;
  }
};

// Answers Failure, not Running, while its animation plays, so the branch gives up its turn and
// tries again at the next update. It doesn't clear endTime: once the time is over, it succeeds at
// once on every later update.
struct ActionChange : IAction {
  using IAction::IAction;
  Status OnUpdate() override {
    if (endTime == 0) actorBase->StopMove();
    return Outcome(HasActed());
  }
};

struct ActionPatrol : IAction {
  using IAction::IAction;
  Status OnUpdate() override {
    // The time runs on while it can't move, since endTime is left as it is.
    if (actorBase->IsLockMove()) return Status::Failure;
    if (HasActed()) {
      actorBase->StopMove();
      return Finish();
    }
    // Each new goal is chosen around originPos and not around where it stands, so the patrol
    // doesn't drift away.
    if (actorBase->movement->arrive)
      actorBase->movement->MoveTo(
          Path::FindPosByRange(actorBase->originPos, MilliCells(actorBase->actorData->cfgVo->PatrolRange)));
    return Status::Running;
  }
};

struct SkillAction : IAction {
  using IAction::IAction;
  LFloat TargetDistance() const {
    return LVector2::Distance(actorBase->targetObject->logicPosition, actorBase->logicPosition);
  }
  // Looked up once, when the action is made, so the actor must have its skills before the tree is
  // built, and Value must be an index into them.
  Ptr<SkillData> skillData = actorBase->actorData->skills[actionVo->Value];
};

// Needs a target, such as ActionFind leaves behind when it succeeds.
struct ActionMove : SkillAction {
  using SkillAction::SkillAction;
  Status OnUpdate() override {
    if (actorBase->IsLockMove()) return Status::Failure;
    if (TargetDistance() < skillData->AttackDistance) {
      actorBase->StopMove();
      return Status::Success;
    }
    // It sets a new course only every 0.5 to 1.5 seconds, so it follows a moving target with some
    // delay.
    if (Now() > moveTime) {
      moveTime = Now() + LRandom::Range(0.5_lf, 1.5_lf);
      actorBase->PlayAnimation(actionVo->Anim);
      actorBase->movement->MoveTo(actorBase->targetObject->logicPosition);
    }
    return Status::Running;
  }
  LFloat moveTime;
};

struct ActionFind : SkillAction {
  using SkillAction::SkillAction;
  Status OnUpdate() override {
    if (actorBase->IsLockAttack()) return Status::Failure;
    // A reference: the search writes straight into the actor's targetObject.
    Ptr<ActorBase>& target = actorBase->targetObject;
    LFloat range = actorBase->actorData->cfgVo->FindRange;
    auto search = [&] { target = Damage::FindEnemy(actorBase, skillData, actorBase->logicPosition, range); };
    if (target) {
      // A target that died or got too far away is replaced at once; findTime holds back only the
      // search of one who has no target.
      if (target->actorData->isDead || TargetDistance() > range) search();
      // This also drops a target that the search one line above has just found in another room.
      if (target && target->actorData->mapRoom != actorBase->actorData->mapRoom) target = nullptr;
    } else if (Now() > findTime) {
      findTime = Now() + LRandom::Range(1.0_lf, 3.0_lf);
      search();
    }
    return Outcome(bool(target));
  }
  LFloat findTime;
};

// Works in two phases. The first update starts the skill, and the following ones answer Running
// until the actor's skillBase is empty, which counts as the end of the cast.
struct ActionAttack : SkillAction {
  using SkillAction::SkillAction;
  Status OnUpdate() override {
    if (useSkill) {
      useSkill = bool(actorBase->skillBase);
      return useSkill ? Status::Running : Status::Success;
    }
    // A skill that is cooling down fails instead of waiting, so a sequence breaks off here.
    if (skillData->cdTime >= Now()) return Status::Failure;
    useSkill = true;
    actorBase->StopMove();
    SkillUtil::UseSkill(actorBase, skillData);
    return Status::Running;
  }
  bool useSkill = false;
};
}  // namespace

// Takes a code and, for 3 and 4, a share of health in thousandths, which must be there: "3,300"
// holds once below 0.3.
Ptr<ITask> BehaviorTree::GetCondition(Ptr<ActorBase> actor, const ActionStatesVo& state) {
  List<std::string_view> parts(Split(state.Condition, ','));
  if (parts[0] == "2") return Make<ConditionBeHit>(actor);
  if (parts[0] == "3") return Make<ConditionHpPercent1>(actor, Milli(ToUInt(parts[1])));
  if (parts[0] == "4") return Make<ConditionHpPercent2>(actor, Milli(ToUInt(parts[1])));
  return nullptr;
}

// None for a type not listed here; AddChild then skips it, and the sequence goes on with the
// remaining actions.
Ptr<ITask> BehaviorTree::GetAction(Ptr<ActorBase> actor, const ActionVo& action) {
  if (action.Type == ActionType::Idle) return Make<ActionIdle>(actor, action);
  if (action.Type == ActionType::AttackIdle) return Make<ActionAttackIdle>(actor, action);
  if (action.Type == ActionType::Patrol) return Make<ActionPatrol>(actor, action);
  if (action.Type == ActionType::Move) return Make<ActionMove>(actor, action);
  if (action.Type == ActionType::Find) return Make<ActionFind>(actor, action);
  if (action.Type == ActionType::Attack) return Make<ActionAttack>(actor, action);
  if (action.Type == ActionType::Change) return Make<ActionChange>(actor, action);
  return nullptr;
}
