// Along the top of the battle screen: where the hero is, what lies before him, and what the way out asks of him.
#pragma once
#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "engine/singleton.h"
#include "engine/ui/text.h"

// Its banner and its two lines go together, when the time of the latest is over.
class MainTip : public Component {
 public:
  Handle<Text> msg1Txt, msg2Txt, worldName, levelName;
  Maybe<Text> msg1Txt2;  // a copy of the first line
  Handle<Node> msg1, msg2, levelTip;

  void SetMsg1(const std::string& str, float time);
  void SetMsg2(const std::string& str, float time);  // nothing calls it yet
  void Clear();

  void OnShown() override;
  void OnHidden() override { events.Clear(); }
  void Update() override;

  FIELDS(msg1Txt, msg1Txt2, msg2Txt, worldName, levelName, msg1, msg2, levelTip)

 private:
  void OnEnterLevel();
  void Show(Node& part, float seconds);

  bool isMiss = true;
  double missTime = 0;
  EventSubscriptions events;
};

void ShowGateGoal(Text& label, DoorType goal);  // in every language that he chooses

class LevelPassCondition : public Singleton<LevelPassCondition> {
 public:
  Handle<Node> mainStatus, passObj;
  Handle<Text> desc;

  void UpdateTypeDesc(DoorType doorType);

  void OnShown() override;
  void OnHidden() override;

  FIELDS(mainStatus, passObj, desc)

 private:
  void UpdateMainDoorStatus(const EventData& values);

  bool status = false;  // its sound has been heard
  EventSubscriptions events;
};
