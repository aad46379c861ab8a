// Things that catch fire: from hits, and from what burns beside them. They hurt whoever stands near, and leave ash and
// a free cell.
#pragma once
#include "actors/body/actor_base.h"
#include "core/services/audio_manager.h"
#include "core/simulation/lifetimes.h"
#include "data/tables/sounds.h"
#include "scene/scene_item_base.h"

class SceneTrapMoveGrass;

class SceneItemBurn : public SceneItemBase {
 public:
  explicit SceneItemBurn(Ptr<MapRoom> room);

  // Those that tiles have placed, by cell.
  static inline auto& burnItemPos = PerMap<OrderedMap<int, List<Ptr<SceneItemBurn>>>>();
  static const List<Ptr<SceneItemBurn>>& At(LVector2 cell);

  bool isFire = false;
  LFloat burnTime = 3;      // seconds
  LFloat intervalTime;      // between two burns
  std::string damageValue;  // of each
  LVector2 gridPos;
  Ptr<ActorBase> caster;  // who laid the fire; none for things of the room

  virtual void Fire();
  virtual void FireFromNeighbour() { Fire(); }
  virtual void DeFire();  // put out; it can burn again
  virtual void FireOver();

  // A fire that a skill lays on a cell. Water doesn't reach it.
  void SetSkillData(Ptr<ActorBase> caster, LVector2 gridPos, LFloat burnTime, const std::string& resName,
                    Ptr<MapRoom> room);

  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;
  void OnRemoved() override;

 protected:
  virtual void LoadFireEffect() {}
  virtual void ShowDeFireEffect() {}
  virtual void ShowFireOverEffect() {}
  virtual void PlayBurningAudio() { QueueSound(Sounds::Burning); }

  void LoadAsset(const std::string& resName);                   // an effect as its view
  void ShowFire(const std::string& resName, float height = 0);  // as long as it burns
  void QueueSound(const std::string& audioKey);
  void FireNearBurn();

  LFloat damageTime, destoryTime;

 private:
  void FireNearActor();
  void PlaySound(const std::string& audioKey);
  AudioPlayer* Player();

  Handle<Node> fireEffect;
  Handle<AudioPlayer> audioPlayer;
};

class SceneItemWooden : public SceneItemBurn {
 public:
  using SceneItemBurn::SceneItemBurn;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void Break() override;

 protected:
  void LoadFireEffect() override;
  void ShowDeFireEffect() override;
  void ShowFireOverEffect() override;
  void PlayBurningAudio() override { QueueSound(Sounds::WoodBurning); }
};

class SceneItemGrass : public SceneItemBurn {
 public:
  using SceneItemBurn::SceneItemBurn;
  Ptr<SceneTrapMoveGrass> grassMoveTrap;  // who hides in it
  void FireOver() override;

 protected:
  void LoadFireEffect() override;
  void ShowDeFireEffect() override;
  void ShowFireOverEffect() override;
};

// Explodes when it is struck, or when it has burnt down.
class SceneItemBomb : public SceneItemBurn {
 public:
  using SceneItemBurn::SceneItemBurn;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void Fire() override;
  void DeFire() override;
  void FireOver() override;
  void Break() override { FireOver(); }

 protected:
  void ShowDeFireEffect() override;
};
