// Using things in the world: each player's choice is the nearest usable thing in his reach, and his command uses it.
#pragma once
#include "core/services/value.h"
#include "core/simulation/base_object.h"

class ActorBase;
class ActorData;
enum class SceneEventType;

class ProcessActionUtil {
 public:
  using Callback = std::function<void()>;

  // Every usable thing offers itself in each logic frame. The callbacks tell the local player alone.
  static void CheckAction(Ptr<BaseObject> actionItem, SceneEventType sceneEventType, const Values& paramValues = {},
                          const Callback& actionCallback = {}, const Callback& cancelActionCallBack = {});
  static void CancelAction(Ptr<ActorData> actorData, Ptr<BaseObject> actionItem, const Callback& actionCallback = {});
  // For all players: it is gone, used up or not to be used now.
  static void CancelAction(Ptr<BaseObject> actionItem, const Callback& actionCallback = {});

  // Command 131: the hero uses what his player has chosen. What then happens the thing itself says, in its Use.
  static void ProcessEvent(Ptr<ActorBase> actorBase);
  // Command 132: which of his three elements he gives for the new one.
  static void ReplaceElement(Ptr<ActorBase> actorBase, uint32_t replaceElement);

  // What used things share. Only the player of that record is told.
  static void ChoiceEnded(const ActorData& record);
  static void Tell(const ActorData& record, const char* textKey);
  static bool CanPay(const ActorData& record, uint32_t price);
  // Both are false when he carries three others: he is asked first which one to give.
  static bool AddElement(ActorData& record, uint32_t element);
  static bool PickUpElement(ActorBase& hero, uint32_t element);  // or raises it, when he has it
};
