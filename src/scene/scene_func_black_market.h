// The black market: a few offers that players buy and refresh.
#pragma once
#include "core/containers.h"
#include "core/memory.h"
#include "data/item_tables.h"

class SceneFuncBlackMarketItem {
 public:
  Ptr<const ItemUseVo> itemUseVo;
};

class SceneFuncBlackMarket {
 public:
  static inline List<Ptr<SceneFuncBlackMarketItem>> blackMarketItemList;  // on sale now
  static inline uint32_t dropId = 0;                                      // the row that new offers are drawn from
};
