// A room without monsters of its own, and a hero who lives through everything.
#pragma once
#include "actors/body/actor_factory.h"
#include "actors/body/battle_codes.h"
#include "core/simulation/game_data.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "monsters/actor_monster.h"
#include "skills/skill_base.h"
#include "skills/skill_util.h"
#include "tests/battle_game.h"

class MonsterPit : public BattleGame {
 public:
  using BattleGame::BattleGame;

  void Open(uint32_t seed = 1) {
    EnterRoom("Pit", seed);
    Run(40);  // a battle's first moments are unlike any others
    Hero()->SetPosition(At(0, 0));
    Hero()->actorData->currHp = Hero()->actorData->maxHp = 1'000'000;
  }

  // In cells from the middle of the open ground.
  LVector2 At(int x, int y) const { return MapManager::GetPos(CurrentRoom()->LevelCell({14 + x, 8 + y})); }
  Ptr<ActorMonster> Put(uint32_t actorId, int x, int y) const { return As<ActorMonster>(Spawn(actorId, At(x, y))); }
  uint32_t HeroWounds() const { return Hero()->actorData->maxHp - Hero()->actorData->currHp; }

  void Hit(Ptr<ActorBase> foe, uint32_t damage) const {
    foe->ReduceHp(Hero(), "0_" + std::to_string(damage), 0, LVector2::right, 0, "", "");
  }
  bool RunUntil(int mostFrames, const std::function<bool()>& holds) {
    for (int i = 0; i < mostFrames && !holds(); i++) Run(1);
    return holds();
  }

  // All who fight on their own: no bosses, and none of their helpers.
  static std::vector<uint32_t> Monsters() {
    std::vector<uint32_t> ids;
    for (const ActorVo& row : ActorCFG::items) {
      bool isOfBoss = (row.MonsterType >= 1000 && row.MonsterType < 2000) || row.MonsterType > 9001;
      if (!isOfBoss && row.Id > 1000 && (row.Type == 0 || row.Type == 7)) ids.push_back(row.Id);
    }
    return ids;
  }
};
