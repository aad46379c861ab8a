// What each type of buff does by itself.
#pragma once
#include "actors/buffs/buff_data.h"

struct BuffRule {
  using Effect = void (*)(BuffData&);
  Effect start = nullptr;
  Effect tick = nullptr;  // each logic frame
  Effect end = nullptr;
};

const BuffRule& BuffRuleOf(uint32_t buffType);
