// Black markets sell items and accessories for the run's gold. The purchase itself is ProcessActionUtil's.
#pragma once
#include "actors/body/scene_event_type.h"
#include "core/simulation/lifetimes.h"
#include "data/tables/item_tables.h"
#include "scene/scene_item_base.h"
#include "scene/shops/shop_offer.h"
#include "scene/shops/shop_views.h"

class SceneFuncBlackMarket;

// One good on sale.
class SceneFuncBlackMarketItem : public ShopOffer {
 public:
  explicit SceneFuncBlackMarketItem(Ptr<MapRoom> room) : ShopOffer(room, SceneEventType::BlackMarketBuy) {}

  Ptr<const ItemUseVo> itemUseVo;

  void SetData(Ptr<const ItemUseVo> row, LVector2 pos, Ptr<SceneFuncBlackMarket> market);
  void PickUp();
  void Use(ActorBase& hero) override;

 private:
  uint32_t PriceFor(const ActorData& record) const;  // only the first discount counts
  Ptr<SceneFuncBlackMarket> sceneFuncBlackMarket;
};

// Three goods in a row, the cheapest on the left.
class SceneFuncBlackMarket : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  // Of the level's last market: what is not sold yet, and the row that more is drawn from (0: there is no market).
  static inline auto& blackMarketItemList = PerMap<List<Ptr<SceneFuncBlackMarketItem>>>();
  static inline auto& dropId = PerMap<uint32_t>();

  virtual void CreateMarketItem(Ptr<const ActorData> payer = nullptr);
  virtual void PickUp(Ptr<SceneFuncBlackMarketItem> good) { blackMarketItemList.Remove(good); }
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void OnRemoved() override;

 protected:
  Ptr<SceneFuncBlackMarketItem> LayOut(Ptr<const ItemUseVo> row, LVector2 offset);
};

// Two goods, and two others for a price. It closes after the first sale.
class SceneFuncBlackMarketStory : public SceneFuncBlackMarket, public Usable {
 public:
  using SceneFuncBlackMarket::SceneFuncBlackMarket;
  List<Ptr<SceneFuncBlackMarketItem>> goods;

  void CreateMarketItem(Ptr<const ActorData> payer = nullptr) override;
  void PickUp(Ptr<SceneFuncBlackMarketItem> good) override;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override { ProcessActionUtil::CheckAction(this, SceneEventType::StoryMarket); }
  void Use(ActorBase& hero) override;
  void Kill() override;
  void OnRemoved() override;

 private:
  void ClearGoods();
  LFloat laidOutAt;
  ShopTitles titles;
};

// The machine that refills a hero's carried item.
class SceneFuncBlackMarketCharge : public SceneItemBase, public Usable {
 public:
  using SceneItemBase::SceneItemBase;
  // The level's last one; none once that is gone.
  static inline auto& Instance = PerMap<Ptr<SceneFuncBlackMarketCharge>>();

  void ChargeItem(Ptr<ActorBase> actor);
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override { ProcessActionUtil::CheckAction(this, SceneEventType::BlackMarketCharge); }
  void Use(ActorBase& hero) override;
  void Kill() override;
  void OnRemoved() override;

 private:
  void ShowRefill(uint32_t added);
};
