// No content uses this yet.
// A monster's behaviour as a tree, built from the tables ActionStates and Action. Every monster whose row names states
// has one; the kinds of today decide by themselves and don't run it.
#pragma once
#include "core/math/lfloat.h"
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"

class ActorBase;
class IParent;
class TaskRoot;

enum class BeTreeTaskStatus { Inactive = 1, Failure, Success, Running };
enum class BeTreeTaskType { UnKnow, Composite, Decorator, Action, Conditional };

class ITask {
 public:
  explicit ITask(BeTreeTaskType type = BeTreeTaskType::UnKnow) : taskType(type) {}
  virtual ~ITask() = default;

  Ptr<TaskRoot> taskRoot;
  Ptr<IParent> parent;
  int index = 1;  // among its siblings, from 1
  int layer = 1;  // depth
  BeTreeTaskType taskType;

  virtual BeTreeTaskStatus OnUpdate() { return BeTreeTaskStatus::Success; }
  // Its parent's tasks before and after the one to run.
  Ptr<ITask> GetPriviousTask() const;
  Ptr<ITask> GetNextTask() const;
};

class IParent : public ITask {
 public:
  using ITask::ITask;

  int curChilIndex = 0;  // the next one to run
  Ptr<ITask> curRunTask;
  List<Ptr<ITask>> childTasks;

  void AddChild(Ptr<ITask> task);  // none adds nothing
  Ptr<ITask> GetNextChild();
  Ptr<ITask> GetOnlyOneChild() const { return childTasks.Count() == 1 ? childTasks[0] : nullptr; }
  Ptr<ITask> GetCurPrivousTask() const { return ChildAt(curChilIndex - 1); }
  Ptr<ITask> GetCurNextTask() const { return ChildAt(curChilIndex + 1); }
  void ResetChildren();
  void ClearChildTasks();

 private:
  Ptr<ITask> ChildAt(int at) const { return at >= 0 && at < childTasks.Count() ? childTasks[at] : nullptr; }
};

class IComposite : public IParent {
 public:
  IComposite() : IParent(BeTreeTaskType::Composite) {}
  void Reset() { ResetChildren(); }  // begins with the first child again

 protected:
  // From where it stands, as long as the children answer `goesOn`.
  BeTreeTaskStatus RunWhile(BeTreeTaskStatus goesOn);
};

class IDecorator : public IParent {
 public:
  IDecorator() : IParent(BeTreeTaskType::Decorator) {}
};

// The first child that doesn't fail.
class Selector : public IComposite {
 public:
  BeTreeTaskStatus OnUpdate() override;
};

// All children, each time from the first one.
class Sequence : public IComposite {
 public:
  BeTreeTaskStatus OnUpdate() override;
};

// All children; one that is running keeps its turn.
class SequenceAction : public IComposite {
 public:
  BeTreeTaskStatus OnUpdate() override;
};

// Its only child, again and again.
class Repeater : public IComposite {
 public:
  LFloat repeatedTimeCD;  // seconds between two runs
  LFloat repeatedTime;
  int repeatCount = -1;  // below 0: for ever
  bool isOnPause = false;

  BeTreeTaskStatus OnUpdate() override;
  void SetRepeatCount(int count) { repeatCount = count; }
  void PuaseRepeat(bool isPaused) { isOnPause = isPaused; }
};
using Repeater2 = Repeater;

// The last one in is the first one out; an empty one answers with none.
class StackList {
 public:
  void Push(Ptr<ITask> task) { tasks.Add(task); }
  Ptr<ITask> Pop();
  Ptr<ITask> GetTop() const { return tasks.IsEmpty() ? nullptr : tasks.Last(); }
  bool Contain(Ptr<ITask> task) const { return tasks.Contains(task); }

 private:
  List<Ptr<ITask>> tasks;
};

class TaskRoot {
 public:
  Ptr<ITask> startTask;
  StackList taskStackList;  // nothing fills it yet
  void PushTask(Ptr<ITask> task);
  BeTreeTaskStatus OnUpdate() { return startTask ? startTask->OnUpdate() : BeTreeTaskStatus::Failure; }
};

struct ActionStatesVo;
struct ActionVo;

struct BehaviorTree {
  static Ptr<TaskRoot> CreateTree(Ptr<ActorBase> actor);
  // None for a code without a class.
  static Ptr<ITask> GetCondition(Ptr<ActorBase> actor, const ActionStatesVo& state);
  static Ptr<ITask> GetAction(Ptr<ActorBase> actor, const ActionVo& action);
};
