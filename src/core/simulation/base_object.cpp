/*
 * Enters an object in the battle's list, holds its timers, places its view and takes it out again.
 * The constructor adds it to GameData::baseObjects. LeaveSimulation ends its activity but leaves
 * it in that list; Kill does both.
 */
#include "core/simulation/base_object.h"
#include "core/contacts/collider2d.h"
#include "core/simulation/game_data.h"
#include "map/rooms/map_room.h"

BaseObject::BaseObject(Ptr<MapRoom>) { GameData::baseObjects.Add(this); }

// Also when a derived constructor failed half-way: the object may then stay in no list.
BaseObject::~BaseObject() {
  // Set by LeaveSimulation; after Kill the object is off the list already.
  if (isRemove) return;
  GameData::baseObjects.Remove(this);
  if (m_collider2DBase) Collider2DManager::Remove(m_collider2DBase);
}

void BaseObject::SetRoom(Ptr<MapRoom> mapRoom_) {
  mapRoom = mapRoom_;
  mapRoom->baseObjects.Add(this);
}

void BaseObject::SetColor(float r, float g, float b, float a) {
  if (sprite) sprite->SetColor({r, g, b, a});
}

void BaseObject::DelayDo(LFloat time, std::function<void()> callback) {
  actions.Add(Make<::DelayDo>(time, std::move(callback)));
}

void BaseObject::ContinueDo(LFloat time, std::function<void(LFloat)> callback, std::function<void()> complete) {
  actions.Add(Make<::ContinueDo>(time, std::move(callback), std::move(complete)));
}

void BaseObject::ConditionDo(LFloat checkInterval, ::ConditionDo::ActionBoolCallback condition,
                             std::function<void()> complete) {
  actions.Add(Make<::ConditionDo>(checkInterval, std::move(condition), std::move(complete)));
}

// Has to run before the frame moves the object, or the view has no way left to blend and jumps.
void BaseObject::RecordLastPos() {
  lastPosition = logicPosition;
  lastEulerAngles = logicEulerAngles;
}

void BaseObject::UpdateRenderPosition(float interpolation) {
  Node* node = view;
  if (!node) return;
  float scale = logicScale.ToFloat();
  node->scale = {scale, scale, scale};
  if (isStatic) {
    node->position = logicPosition.ToVector3();
    node->euler = logicEulerAngles.ToVector3();
    return;
  }
  LFloat t(interpolation);
  // From x = 2 to x = 4 at 0.25 the view stands at 2.5; the logic position stays untouched.
  node->position = LVector2::Lerp(lastPosition, logicPosition, t).ToVector3();
  node->euler = LVector3::Lerp(lastEulerAngles, logicEulerAngles, t).ToVector3();
}

void BaseObject::Kill() {
  LeaveSimulation();
  GameData::baseObjects.Remove(this);
}

void BaseObject::LeaveSimulation() {
  isRemove = true;
  // If one of these timers led here, the walk in TickActions finds the list empty and ends.
  StopAllAction();
  // Only switched off: the pointer stays, so the removed object can still be read.
  if (m_collider2DBase) m_collider2DBase->enable = false;
  if (view) view->Destroy();
  OnRemoved();
}
