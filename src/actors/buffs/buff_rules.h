// What each type of buff does by itself.
#pragma once
#include "actors/buffs/buff_data.h"

struct BuffRule {
  using Effect = void (*)(BuffData&);
  Effect start = nullptr;  // once
  Effect state = nullptr;  // also at the start, and again when a hero gets a new body
  Effect tick = nullptr;   // each logic frame
  Effect end = nullptr;
};

const BuffRule& BuffRuleOf(uint32_t buffType);
bool HasBuffRule(uint32_t buffType);
