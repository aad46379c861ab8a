// The base of everything simulated: fighters, skills and what they leave, drops, doors, traps. It has a place on the
// fixed-point plane, timers, a collider and a room. Its view follows it and is never read by a rule.
#pragma once
#include "core/contacts/layer_type.h"
#include "core/math/lvector.h"
#include "core/simulation/base_action.h"
#include "engine/drawable.h"

class ActorBase;
class Collider;
class Collider2DBase;
class MapRoom;
class SkillData;

class BaseObject {
 public:
  // Joins GameData.baseObjects at once. The room is not kept: derived classes set mapRoom.
  explicit BaseObject(Ptr<MapRoom> mapRoom_);
  virtual ~BaseObject();
  BaseObject(const BaseObject&) = delete;

  LayerType layer = LayerType::Default;
  bool isRemove = false;  // killed: takes part in nothing any more, but stays readable
  bool isStatic = false;  // never moves: its view isn't placed between two frames
  Handle<Node> view;
  Handle<Drawable> sprite;
  LFloat actionSize = 0.2_lf;  // radius for interaction, world units
  Ptr<Collider2DBase> m_collider2DBase;
  LVector2 originPos;
  LFloat logicScale = 1;
  LVector2 lastPosition;  // at the start of the frame
  LVector2 logicPosition;
  LVector3 lastEulerAngles;
  LVector3 logicEulerAngles;  // degrees
  Ptr<Collider> collider;
  Ptr<MapRoom> mapRoom;
  List<Ptr<BaseAction>> actions;

  // The clock then runs it once more, with the room. Nothing calls it yet.
  void SetRoom(Ptr<MapRoom> mapRoom_);
  void SetPosition(LVector2 position) { logicPosition = lastPosition = position; }
  LVector2 GetPosition() const { return logicPosition; }
  void SetColor(float r, float g, float b, float a);

  // Timers of this object: they end with it.
  void DelayDo(LFloat time, std::function<void()> callback);
  void ContinueDo(LFloat time, std::function<void(LFloat)> callback, std::function<void()> complete);
  void ConditionDo(LFloat checkInterval, ::ConditionDo::ActionBoolCallback condition, std::function<void()> complete);
  void StopAllAction() { actions.Clear(); }
  void UpdateAction() { TickActions(actions); }

  // One logic frame. Whoever overrides it calls it, or the timers stand still. One of them may end the object in there,
  // and its frame still goes on to the end: what must not happen any more asks isRemove first.
  virtual void UpdateLogic() { UpdateAction(); }
  virtual void RecordLastPos();
  // Once a picture; 0 is the last position, 1 the current one.
  virtual void UpdateRenderPosition(float interpolation);
  // Silently, with its map.
  void LeaveSimulation();
  // Its end in the battle, with all that follows from it: bursts, pieces, drops, freed cells, events.
  virtual void Kill();
  // Lets go of what would outlive it: subscriptions, looping sounds, extra views, static lists, a hold on a hero. Runs
  // in every Kill, and alone when the map is cleared. It may run twice, and leaves nothing new behind.
  virtual void OnRemoved() {}
  // What the state's hash sees of it besides place and timers.
  virtual uint64_t RecordDigest() const { return 0; }
  virtual void ReduceHpBySkill(Ptr<BaseObject> caster, Ptr<SkillData> skillData, LVector2 direct, LFloat addDamage) {}

  // It ran into a wall at colliderPos and stands where the frame began.
  virtual void ColliderWall(LVector2 colliderPos) {}
  virtual void ColliderEnter(Ptr<Collider2DBase> collider2DBase) {}
  virtual void ColliderStay(Ptr<Collider2DBase> collider2DBase) {}
  virtual void ColliderExit(Ptr<Collider2DBase> collider2DBase) {}
  virtual void ColliderEnter(Ptr<Collider> collider) {}
  virtual void ColliderStay(Ptr<Collider> collider) {}
  virtual void ColliderExit(Ptr<Collider> collider) {}
};
