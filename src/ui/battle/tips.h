// Hints during a battle. None of them knows anything that the battle needs.
#pragma once
#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "engine/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

// Over a gate: what kind of level waits behind it and, while it is barred, what it asks. It goes with the gate's view.
class DoorTip : public Component {
 public:
  Handle<Text> doorName, goal;
  Handle<Node> plate, lock;

  void SetTarget(Node* target, int levelType, DoorType opensWhen);
  void LateUpdate() override;
  Rect Area() const;  // on the screen

  FIELDS(doorName, goal, plate, lock)

 private:
  void ShowGoal(bool isBarred);
  Vec3 PlaceOverGate() const;
  float WayAside(const DoorTip& other) const;

  Handle<Node> target;
};

// Three elements and the skill they make.
class ElementTipItem : public Component {
 public:
  std::vector<Handle<Image>> elements;
  Handle<Text> skillName;

  void SetData(uint32_t element1, uint32_t element2, uint32_t element3);

  FIELDS(elements, skillName)
};

// Beside an element on offer: the skills that the hero could make with it.
class ElementTip : public Component {
 public:
  std::vector<Handle<ElementTipItem>> elementTipItems;

  void ShowTip(Node* target, uint32_t element);
  void HideTip() { node->SetActive(false); }
  void LateUpdate() override;

  FIELDS(elementTipItems)

 private:
  Handle<Node> target;
};

// Slides in with a rare find.
class GetItemTip : public Component {
 public:
  Handle<Text> text, itemName;
  Handle<Image> itemIcon;
  Handle<Node> main;

  void ShowTip(const EventData& data);
  void OnShown() override;
  void OnHidden() override;

  FIELDS(text, itemName, itemIcon, main)

 private:
  Routine CloseLater();

  EventSubscriptions events;
};

// Tells a ghost how many souls he still needs.
class GhostTip : public Component {
 public:
  Handle<Text> text;
  Handle<Node> main;

  void GhostSoulTip(const EventData& data);
  void CloseTip() { main->SetActive(false); }
  void OnShown() override;
  void OnHidden() override;

  FIELDS(text, main)

 private:
  EventSubscriptions events;
};
