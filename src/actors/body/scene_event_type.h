// What the interaction button offers the hero.
#pragma once

enum class SceneEventType {
  None,
  PickUp,
  NpcEvent,
  EnterNextWorld,
  AltarEvent,
  BlackMarketBuy,
  PickJingHua,
  TalkBoss,
  BlackMarketCharge,
  StoryItem,
  StoryMarket,
  Element
};
