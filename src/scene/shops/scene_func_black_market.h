// Black markets sell items and accessories for the run's gold.
#pragma once
#include "core/commands/process_action_util.h"
#include "data/tables/item_tables.h"

class ActorBase;

// One good on sale.
class SceneFuncBlackMarketItem : public BaseObject {
 public:
  explicit SceneFuncBlackMarketItem(Ptr<MapRoom> mapRoom_) : BaseObject(mapRoom_) { mapRoom = mapRoom_; }

  Ptr<const ItemUseVo> itemUseVo;

  void PickUp() { Kill(); }
  void Kill() override {
    BaseObject::Kill();
    ProcessActionUtil::CancelAction(this);
  }
};

class SceneFuncBlackMarket {
 public:
  static inline List<Ptr<SceneFuncBlackMarketItem>> blackMarketItemList;  // on sale now
  static inline uint32_t dropId = 0;                                      // the row that new offers are drawn from
};

// The stand where carried items are charged.
class SceneFuncBlackMarketCharge : public BaseObject {
 public:
  using BaseObject::BaseObject;
  void ChargeItem(Ptr<ActorBase> actorBase) {}
};

// The market of the story, which lays out new goods for a price.
class SceneFuncBlackMarketStory : public BaseObject {
 public:
  using BaseObject::BaseObject;
  virtual void CreateMarketItem() {}
};
