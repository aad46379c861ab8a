// Floor plates, and what they work: fans, fume barrels and blocks of their room that share a number with them.
#pragma once
#include "core/simulation/lifetimes.h"
#include "scene/items/scene_item_stone.h"

// What the plates have in common: their numbers and their two looks.
class SceneTrapPlate : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  bool isOn = false;

 protected:
  void Switch(bool on);
  template <class Worked>
  List<Ptr<Worked>> Linked(const List<Ptr<Worked>>& all) const;

  List<uint32_t> matchIndexs;
};

// Shows one element after the other. While its plate is on, blades of the last one sweep round it.
class SceneTrapBlow : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  enum class BlowItemType { Fire = 1, Water = 2, Cold = 5 };
  static inline auto& trapBlowLists = PerMap<List<Ptr<SceneTrapBlow>>>();
  List<uint32_t> itemIndexs;

  void BeTrigger(bool releaseSkill);
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;
  void OnRemoved() override { trapBlowLists.Remove(this); }

 private:
  void ChangeType();
  void ChangeSprite(BlowItemType currType);
  void ReleaseSkill();
  void EndSkill();

  List<uint32_t> skillOrders, skillIDs;  // the elements, and the skill of each
  LFloat changeInterval, changeTime;
  int currIndex = -1;
  bool isActive = false;
  List<Ptr<BaseObject>> mainEffects;  // the blades that are out
};

// Each step on it switches its fans over.
class SceneTrapBlowControl : public SceneTrapPlate {
 public:
  using SceneTrapPlate::SceneTrapPlate;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;

 private:
  void ActorEnter(ActorBase& actor) override;
  List<Ptr<SceneTrapBlow>> blowItems;
};

// Poisons those around it while it is open.
class SceneTrapPoisonBucket : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  static inline auto& poisonBucketsLists = PerMap<List<Ptr<SceneTrapPoisonBucket>>>();
  List<uint32_t> itemIndexs;

  void Open();
  void Close();
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;
  void OnRemoved() override { poisonBucketsLists.Remove(this); }

 private:
  List<uint32_t> damageTypes;
  LFloat damageInterval, damageRange, damageTime;
  uint32_t buffId = 0, buffFigure = 0;
  bool isRelease = false;
};

// Opens its barrels for a while.
class SceneTrapPoisonBucketController : public SceneTrapPlate {
 public:
  using SceneTrapPlate::SceneTrapPlate;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;

 private:
  void ActorEnter(ActorBase& actor) override;
  void Disappear();

  List<Ptr<SceneTrapPoisonBucket>> poisonBucketsLists;
  List<uint32_t> triggerTypes;
  LFloat disappearTime;
  bool flyCanTrigger = false;
};

// Lies sunk in the floor until its plate raises it. Broken, it never comes back.
class SceneTrapTriggerBlock : public SceneItemBreakItem {
 public:
  using SceneItemBreakItem::SceneItemBreakItem;
  static inline auto& triggerBlocksLists = PerMap<List<Ptr<SceneTrapTriggerBlock>>>();
  List<uint32_t> itemIndexs;

  void Appear();
  void DisAppear();
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void OnRemoved() override { triggerBlocksLists.Remove(this); }

 private:
  void SetSolid(bool isSolid);
};

// Raises its blocks for a while. Only heroes press it.
class SceneTrapTriggerBlockController : public SceneTrapPlate {
 public:
  using SceneTrapPlate::SceneTrapPlate;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;

 private:
  void ActorEnter(ActorBase& actor) override;
  void Disappear();

  List<Ptr<SceneTrapTriggerBlock>> triggerBlockItems;
  LFloat disappearTime;
};
