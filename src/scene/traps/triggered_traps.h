// Traps that lie in wait until somebody comes.
#pragma once
#include "core/simulation/measures.h"
#include "scene/scene_item_base.h"

// Goes off when a fighter of the right type begins to touch it, and acts a moment later.
class SceneTrapTriggerBase : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;

 protected:
  void ActorEnter(ActorBase& actor) override;
  void ActorExit(ActorBase& actor) override;
  // Who steps into it sets the trap off; size as its row writes it, usually a radius in 1/1000 cell.
  virtual void SetArea(uint32_t size) { SetRoundCollider(LayerType::Skill, MilliCells(size)); }
  virtual void Warn() {}
  virtual void TriggerEffect() = 0;
  virtual void ResetStatus() { canBeTriggered = true; }

  List<Ptr<ActorBase>> GetDamageList() const;  // those in its room whom it can hurt
  // The same in the order in which it hurts them: the last one first. Ranges are world units.
  List<Ptr<ActorBase>> GetDamageListWithRange(LFloat range) const;
  List<Ptr<ActorBase>> TouchersWithin(LFloat range) const;
  void Hurt(ActorBase& actor) const;

  List<uint32_t> damageTypes;
  List<Ptr<ActorBase>> damageLists;  // those of them who touch it
  LFloat resetDelayTime;

 private:
  List<uint32_t> triggerTypes;
  bool flyCanTrigger = false, canBeTriggered = true;
  LFloat damageDelayTime;
  uint32_t damageValue = 0, damageMainElement = 0;
};

// Blades that spring from the floor, and cut whoever steps in until they sink.
class SceneTrapTriggerLurkerItem : public SceneTrapTriggerBase {
 public:
  using SceneTrapTriggerBase::SceneTrapTriggerBase;

 private:
  void SetArea(uint32_t side) override;
  void ActorEnter(ActorBase& actor) override;
  void TriggerEffect() override;
  void ResetStatus() override;
  bool isUp = false;
};

// A cactus that winds up and stings all round.
class SceneTrapTriggerCactusItem : public SceneTrapTriggerBase {
 public:
  using SceneTrapTriggerBase::SceneTrapTriggerBase;

 private:
  void Warn() override { PlayAnimation("Ready"); }
  void TriggerEffect() override;
};

// Something that hangs over the floor, and falls once.
class SceneTrapTriggerFall : public SceneTrapTriggerBase {
 protected:
  SceneTrapTriggerFall(Ptr<MapRoom> room, const std::string& effect) : SceneTrapTriggerBase(room), effect(effect) {}
  void Warn() override;
  void ShowFall(float seconds = 2);

 private:
  std::string effect;  // of the fall; its warning is named so with "Pre" behind
};

// A rock, which starts a quake.
class SceneTrapTriggerEarthShakeItem : public SceneTrapTriggerFall {
 public:
  explicit SceneTrapTriggerEarthShakeItem(Ptr<MapRoom> room) : SceneTrapTriggerFall(room, "Env_trapRockFall") {}

 private:
  void TriggerEffect() override;
};

// Icicles. They leave a buff in place of a wound.
class SceneTrapTriggerIcePitonItem : public SceneTrapTriggerFall {
 public:
  explicit SceneTrapTriggerIcePitonItem(Ptr<MapRoom> room) : SceneTrapTriggerFall(room, "Env_trapIceFall") {}

 private:
  void TriggerEffect() override;
};

// Lava that burns in two stages, each with a reach of its own, and is gone.
class SceneTrapTriggerLavaItem : public SceneTrapTriggerFall {
 public:
  explicit SceneTrapTriggerLavaItem(Ptr<MapRoom> room) : SceneTrapTriggerFall(room, "Env_trapLavaFall") {}
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;

 private:
  void SetArea(uint32_t radius) override;
  void TriggerEffect() override;
  void ChangeStatus();

  bool isLava = false;
  size_t curStage = 0;
  LFloat damageInterval, damageTime;
};

// Bites whoever walks near its middle, and rests.
class SceneTrapSnake : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;

 private:
  void ActorEnter(ActorBase& actor) override;
  void ActorStay(ActorBase& actor) override { ActorEnter(actor); }
  void TriggerTrap(ActorBase& actor);
  LFloat recoverTime;
};

// A pod that bursts after a hero came near: it heals once, or leaves a cloud.
class SceneTrapSpore : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;
  void Kill() override;

 private:
  enum class SporeType { AddHp = 1, Fog, Poison, Ice, electric };
  void ActorEnter(ActorBase& actor) override;
  void Exploed();
  void Afflict(ActorBase& unit);

  SporeType type = SporeType::Fog;
  bool isCloud = false;
  LFloat effectMomentTime;
};
