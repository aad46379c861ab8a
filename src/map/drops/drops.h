// What lies on the ground to be taken: coins, energy and experience come to the nearest hero by themselves, items and
// boxes wait for his hand. The drop tables make them.
#pragma once
#include "core/simulation/base_object.h"
#include "core/simulation/usable.h"
#include "data/tables/item_tables.h"

class ActorPlayer;
struct AccessoryVo;

class DropBase : public BaseObject {
 public:
  explicit DropBase(Ptr<MapRoom> mapRoom_) : BaseObject(mapRoom_) { mapRoom = mapRoom_; }
  virtual void SetData(uint32_t id, uint32_t num, LVector2 pos);

  uint32_t dropNum = 0;
  Ptr<const ItemVo> itemVo;
  LFloat dropTime;  // logic time after which a hero can draw it near
};

// Flies to the first hero who comes near, and never lets go of him.
class DropChip : public DropBase {
 public:
  using DropBase::DropBase;
  void SetData(uint32_t id, uint32_t num, LVector2 pos) override;
  void UpdateLogic() override;
  void ReachOwner();

  Ptr<ActorPlayer> ownerPlayer;

 protected:
  virtual void ShowAt(LVector2 pos) = 0;
  virtual void Reward(ActorPlayer& player) = 0;
  virtual bool IsInReach(LFloat distance) const { return true; }

 private:
  Ptr<ActorPlayer> FindOwner() const;
  void FlyToOwner();
};

class DropCoin : public DropChip {
  using DropChip::DropChip;
  void ShowAt(LVector2 pos) override;
  void Reward(ActorPlayer& player) override;
};

class DropEnergy : public DropChip {
  using DropChip::DropChip;
  void ShowAt(LVector2 pos) override;
  void Reward(ActorPlayer& player) override;
};

class DropExp : public DropChip {
  using DropChip::DropChip;
  void ShowAt(LVector2 pos) override;
  void Reward(ActorPlayer& player) override;
};

// A potion; it lies still while its owner is too far away.
class DropH2E : public DropChip {
  using DropChip::DropChip;
  void ShowAt(LVector2 pos) override;
  void Reward(ActorPlayer& player) override;
  bool IsInReach(LFloat distance) const override;
};

// Flies out, and waits to be picked up. A thief comes for what lies too long.
class DropItem : public DropBase, public Usable {
 public:
  using DropBase::DropBase;
  void SetData(uint32_t id, uint32_t num, LVector2 pos) override;
  void SetData(uint32_t id, uint32_t num, LVector2 pos, LVector2 targetPos);
  void UpdateLogic() override;
  void Use(ActorBase& hero) override;
  bool IsGain(const ActorData& hero) const override;
  uint32_t HeldElement() const override;
  Swap SwapElement(ActorData& hero) override;
  void OnRemoved() override;

  bool canPickUp = false;
  LFloat disAppearTime;

 private:
  void Begin(uint32_t id, uint32_t num, LVector2 pos);
  bool IsEmpty() const { return dropNum == 0; }  // a carried item that its owner has used up
  bool GiveTo(ActorBase& hero);                  // false when it waits for the answer which element to give
  void LimitLife();
  void FlyTo(LVector2 targetPos);
  void LoadView();
};

class Thief : public BaseObject {
 public:
  explicit Thief(Ptr<MapRoom> mapRoom_) : BaseObject(mapRoom_) { mapRoom = mapRoom_; }
  void SetData(LVector2 pos);
  void Kill() override;

 private:
  void Play(const char* state);
};

// A closed box. Opened, it scatters what its row of the drop table gives.
class DropBox : public DropBase, public Usable {
 public:
  using DropBase::DropBase;
  void SetData(uint32_t id, uint32_t num, LVector2 pos) override;
  void UpdateLogic() override;
  void Use(ActorBase& hero) override;
  bool IsGain(const ActorData& hero) const override { return !isGenerate; }
  void OnRemoved() override;
  void Generate();

  Ptr<const DropVo> dropVo;
  bool isGenerate = false;  // opened
};
