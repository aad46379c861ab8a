// What the tests of skills, traps, monsters and bosses all ask of the real game.
#pragma once
#include "actors/body/battle_codes.h"
#include "core/simulation/game_data.h"
#include "map/rooms/map_room.h"
#include "skills/skill_base.h"
#include "tests/real_game.h"

class BattleGame : public RealGame {
 public:
  using RealGame::RealGame;

  // Every object of a class, in the order they were made.
  template <class T>
  static List<Ptr<T>> All() {
    List<Ptr<T>> all;
    for (Ptr<BaseObject> object : GameData::baseObjects)
      if (Ptr<T> one = As<T>(object)) all.Add(one);
    return all;
  }
  List<Ptr<ActorBase>> Foes() const { return CurrentRoom()->allUnits.Get(CampType::Monster); }

  // A row of the table, for the test to change.
  static Ptr<SkillData> Row(uint32_t skillId) { return Make<SkillData>(SkillCFG::items[skillId]); }
};
