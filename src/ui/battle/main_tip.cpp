/*
 * Shows messages for a set time and the goal of the way out. The parts of MainTip share one clock,
 * which each Show sets anew and Update checks. LevelPassCondition starts from the main door, if
 * there is one, and then follows UpdateMainDoorStatus.
 */
#include "ui/battle/main_tip.h"

#include "actors/body/battle_feedback.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/world_tables.h"
#include "engine/time.h"
#include "map/doors/next_level_door.h"
#include "map/level/map_manager.h"

COMPONENT(MainTip);
COMPONENT(LevelPassCondition);

void MainTip::Show(Node& part, float seconds) {
  part.SetActive(true);
  // A line set for 100000 seconds goes after one second if the level banner comes in between,
  // since the latest time holds for all parts.
  missTime = Time::now + seconds;
  isMiss = false;
}

void MainTip::SetMsg1(const std::string& str, float time) {
  msg1Txt->text = str;
  if (msg1Txt2) msg1Txt2->text = str;
  levelTip->SetActive(false);  // both stand in one place
  Show(*msg1, time);
}

void MainTip::SetMsg2(const std::string& str, float time) {
  msg2Txt->text = str;
  Show(*msg2, time);
}

void MainTip::OnShown() { events.Add(EventType::EnterLevel, {this, &MainTip::OnEnterLevel}); }

void MainTip::OnEnterLevel() {
  worldName->text = LanguageManager::GetText(MapManager::currWorldLevelVo->Desc);
  levelName->text = std::to_string(MapManager::currLevel) + "-" + std::to_string(MapManager::currSubLevel);
  Show(*levelTip, 1);
}

void MainTip::Clear() {
  for (auto& part : {msg1, msg2, levelTip}) part->SetActive(false);
  isMiss = true;
}

void MainTip::Update() {
  // isMiss keeps Clear from running again in each picture once everything is hidden.
  if (!isMiss && Time::now > missTime) Clear();
}

void LevelPassCondition::OnShown() {
  passObj->SetActive(false);
  mainStatus->SetActive(bool(NextLevelDoor::mainDoor));
  if (NextLevelDoor::mainDoor) UpdateTypeDesc(NextLevelDoor::mainDoor->doorType);
  events.Add(EventType::UpdateMainDoorStatus, {this, &LevelPassCondition::UpdateMainDoorStatus});
}

void LevelPassCondition::OnHidden() {
  mainStatus->SetActive(false);
  events.Clear();
}

void ShowGateGoal(Text& label, DoorType goal) {
  if (goal == DoorType::KillAllMonster) label.ShowKey(Texts::BeatEveryFoe);
  else if (goal == DoorType::FindAllRoom) label.ShowKey(Texts::FindEveryRoom);
  else label.text.clear();
}

void LevelPassCondition::UpdateTypeDesc(DoorType doorType) { ShowGateGoal(*desc, doorType); }

void LevelPassCondition::UpdateMainDoorStatus(const EventData& values) {
  auto [type, pass] = values.data.Get<GateGoal>();
  mainStatus->SetActive(true);
  UpdateTypeDesc(type);
  passObj->SetActive(pass);
  // exchange runs just when pass is true, so the sound is played at the first pass, and status
  // stays set even if a later event says false.
  if (pass && !std::exchange(status, true)) BattleFeedback::SoundOfKey(Sounds::Done);
}
