// The element altar sells elements for the run's gold. The purchase itself is ProcessActionUtil's.
#pragma once
#include "actors/body/scene_event_type.h"
#include "core/services/event_system.h"
#include "data/tables/item_tables.h"
#include "scene/scene_item_base.h"
#include "scene/shops/shop_offer.h"
#include "scene/shops/shop_views.h"

class SceneFuncAltar;

// One of its offers.
class SceneFuncAltarItem : public ShopOffer {
 public:
  explicit SceneFuncAltarItem(Ptr<MapRoom> room) : ShopOffer(room, SceneEventType::AltarEvent) {}

  Ptr<const ItemVo> itemVo;  // none on an empty stand
  uint32_t costMoney = 0;    // before discounts

  void SetData(Ptr<SceneFuncAltar> altar, int index, Ptr<const ItemVo> itemVo, LVector2 pos);
  void PickElement();
  void Use(ActorBase& hero) override;
  uint32_t HeldElement() const override { return itemVo ? itemVo->SubType : 0; }
  Swap SwapElement(ActorData& hero) override;
  bool IsForTheLiving() const override { return true; }

 private:
  uint32_t PriceFor(const ActorData& record) const;  // every discount counts, one after the other
  Ptr<SceneFuncAltar> sceneFuncAltar;                // none when nothing will take its place
  int index = 0;
};

// Alone, it offers an element that the hero carries and one that he lacks. Among friends any two, and each friend
// brings one more to take the place of a sold one.
class SceneFuncAltar : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  Ptr<SceneFuncAltarItem> sceneFuncAltarItem1, sceneFuncAltarItem2;
  bool canUse = false;  // it can be spoken to itself, like the folk of the camp; nothing sets it yet

  void PickElement(int index);
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;
  void OnRemoved() override;

 private:
  void CreateItem(int index, uint32_t element);
  void OnShowAltarTitle(const EventData& isInAltarRoom);
  void OnUpdateFreshAltar();

  int replaceCount = 0;
  ShopTitles titles;
};

// One element that the first player lacks, beside an empty stand.
class SceneFuncAltarStory : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  Ptr<SceneFuncAltarItem> sceneFuncAltarItem1, sceneFuncAltarItem2;

  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void OnRemoved() override;

 private:
  void OnUpdateFreshAltar();
  ShopTitles titles;
};
