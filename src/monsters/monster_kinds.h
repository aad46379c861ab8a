// Which class a monster or boss is of, and what that class asks of its row. The baker refuses rows that lack it.
#pragma once
#include <cstddef>
#include <cstdint>

// Those of an ActorVo::MonsterType whom rooms and other rows must suit.
struct MonsterType {
  enum : uint32_t {
    World1Boss = 1010,
    World1BossCut,
    World2Boss = 1020,
    World2BossCut,
    World3Boss = 1030,
    World3BossBomb,
    World6Boss = 1060
  };
};

struct KindNeeds {
  size_t skills = 0;                // it addresses so many by their position
  const char* parameter = nullptr;  // the form of ParameterValue, a word of data/baking/cell_forms.h
  bool oneWeakness = false;         // it reacts to the one element it is weak to
};

bool HasMonsterKind(uint32_t monsterType);
const KindNeeds& NeedsOfKind(uint32_t monsterType);
