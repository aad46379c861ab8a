// Items in a battle: using the carried ones and taking them from the ground.
#pragma once
#include "core/simulation/memory.h"

class ActorBase;
class ActorData;
struct ItemVo;

// What comes of reaching for a thing: it stays there, he lays another one down for it, or he has it besides.
enum class Taking { Refused, Exchange, Gain };

struct GameUtil {
  static constexpr uint32_t mostSyrups = 3;  // of each kind, away from home
  static constexpr int mostElements = 3;     // that a hero carries, or a weapon holds

  // Whoever falls or has gone through a gate spends nothing, and nothing of his strikes.
  static bool HasFreeHands(const ActorData& record);
  static void UseItem(Ptr<ActorBase> actor, uint32_t itemId);
  static void GetItem(Ptr<ActorBase> actor, uint32_t itemId, uint32_t itemNum);
  static void GetSkillRecipe(Ptr<ActorBase> actor, uint32_t skillRecipeId);
  static Taking TakingOf(const ActorData& record, const ItemVo& item);
};
