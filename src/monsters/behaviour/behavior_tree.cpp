// No content uses this yet.
#include "monsters/behaviour/behavior_tree.h"

#include "actors/body/actor_base.h"
#include "core/simulation/measures.h"
#include "data/tables/cells.h"

Ptr<ITask> ITask::GetPriviousTask() const { return parent ? parent->GetCurPrivousTask() : nullptr; }
Ptr<ITask> ITask::GetNextTask() const { return parent ? parent->GetCurNextTask() : nullptr; }

// Layer and root are copied at this moment and not passed on later, so a parent must hang in the
// tree before it gets children of its own.
void IParent::AddChild(Ptr<ITask> task) {
  if (!task) return;
  task->parent = this;
  task->layer = layer + 1;
  task->taskRoot = taskRoot;
  task->index = childTasks.Count() + 1;
  childTasks.Add(task);
}

Ptr<ITask> IParent::GetNextChild() { return curChilIndex < childTasks.Count() ? childTasks[curChilIndex++] : nullptr; }

void IParent::ResetChildren() {
  curRunTask = nullptr;
  curChilIndex = 0;
}

void IParent::ClearChildTasks() {
  ResetChildren();
  childTasks.Clear();
}

// curRunTask remembers the child that broke off the run, so a caller that doesn't reset goes on
// with that same child. After a full run the index stands at the end, and without a reset the next
// call would answer `goesOn` without running anything.
BeTreeTaskStatus IComposite::RunWhile(BeTreeTaskStatus goesOn) {
  if (childTasks.IsEmpty()) return BeTreeTaskStatus::Failure;
  if (!curRunTask) curRunTask = GetNextChild();
  for (; curRunTask; curRunTask = GetNextChild())
    if (BeTreeTaskStatus status = curRunTask->OnUpdate(); status != goesOn) return status;
  return goesOn;
}

BeTreeTaskStatus Selector::OnUpdate() {
  BeTreeTaskStatus status = RunWhile(BeTreeTaskStatus::Failure);
  // Reset even when a child is running, so the next update asks the earlier branches first and one
  // of them can take over.
  Reset();
  return status;
}

BeTreeTaskStatus Sequence::OnUpdate() {
  BeTreeTaskStatus status = RunWhile(BeTreeTaskStatus::Success);
  // The reset makes every update begin with the first child, so a condition there is tested again
  // while a later action is running.
  Reset();
  return status;
}

BeTreeTaskStatus SequenceAction::OnUpdate() {
  BeTreeTaskStatus status = RunWhile(BeTreeTaskStatus::Success);
  // A condition that has once succeeded is not asked again until the sequence ends.
  if (status != BeTreeTaskStatus::Running) Reset();
  return status;
}

// A child that fails or is still running makes it answer Running and costs no repetition. After a
// success it answers Failure until repeatedTimeCD is over, which lets a Selector above it try the
// next branch. When repeatCount has come down to 0 it keeps failing until SetRepeatCount sets a
// new one.
BeTreeTaskStatus Repeater::OnUpdate() {
  if (Now() < repeatedTime) return BeTreeTaskStatus::Failure;
  if (isOnPause) return BeTreeTaskStatus::Running;
  Ptr<ITask> child = GetOnlyOneChild();
  if (!child || repeatCount == 0) return BeTreeTaskStatus::Failure;
  if (child->OnUpdate() == BeTreeTaskStatus::Success) {
    if (repeatCount > 0) repeatCount--;
    repeatedTime = Now() + repeatedTimeCD;
  }
  return BeTreeTaskStatus::Running;
}

Ptr<ITask> StackList::Pop() {
  Ptr<ITask> top = GetTop();
  if (top) tasks.RemoveAt(tasks.Count() - 1);
  return top;
}

// Must come before the task gets children, since they copy its taskRoot and layer.
void TaskRoot::PushTask(Ptr<ITask> task) {
  task->taskRoot = this;
  task->layer = 1;
  startTask = task;
}

namespace {
template <class Task>
Ptr<Task> Grow(Ptr<IParent> parent) {
  Ptr<Task> task = Make<Task>();
  parent->AddChild(task);
  return task;
}

// Builds one branch: the condition, the preparing action if there is one, then a repeater around
// the sequence of actions.
void GrowState(Ptr<IParent> selector, Ptr<ActorBase> actor, const ActionStatesVo& state) {
  Ptr<IParent> branch;
  if (state.RepeatCheck == 1) branch = Grow<Sequence>(selector);
  else branch = Grow<SequenceAction>(selector);
  // A condition code without a class adds nothing, and the branch then runs unconditionally.
  branch->AddChild(BehaviorTree::GetCondition(actor, state));
  if (state.PreActor != 0) branch->AddChild(BehaviorTree::GetAction(actor, ActionCFG::items[state.PreActor]));
  Ptr<Repeater2> repeater = Grow<Repeater2>(branch);
  repeater->repeatedTimeCD = LFloat::Thousandths(state.RepeatCd);
  repeater->SetRepeatCount(int(state.ActionRepeat));
  Ptr<IParent> actions = Grow<SequenceAction>(repeater);
  for (std::string_view id : Split(state.Actions, ','))
    actions->AddChild(BehaviorTree::GetAction(actor, ActionCFG::items[ToUInt(id)]));
}
}  // namespace

Ptr<TaskRoot> BehaviorTree::CreateTree(Ptr<ActorBase> actor) {
  Ptr<TaskRoot> root = Make<TaskRoot>();
  Ptr<Repeater> repeater = Make<Repeater>();
  root->PushTask(repeater);
  Ptr<Selector> selector = Grow<Selector>(repeater);
  // The order in the table is the priority: the Selector tries the first state first.
  for (std::string_view id : Split(actor->actorData->cfgVo->ActionStates, ','))
    GrowState(selector, actor, ActionStatesCFG::items[ToUInt(id)]);
  return root;
}
