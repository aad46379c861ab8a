// What the tiles of a room place: crates, grass, traps, altars. Its view stands still on its cell.
#pragma once
#include "core/simulation/base_object.h"
#include "data/tables/world_tables.h"

class ActorBase;
enum class MapEditorItemType;

class SceneItemBase : public BaseObject {
 public:
  using BaseObject::BaseObject;
  Ptr<const SceneItemParameterVo> sceneItemParameterVo;  // none when the tile's value has no row

  // Whoever overrides it calls it first.
  virtual void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos);
  virtual void Break() {}   // a projectile struck it
  virtual void Mirror() {}  // turns its directions with the room

  void ColliderEnter(Ptr<Collider2DBase> other) override;
  void ColliderStay(Ptr<Collider2DBase> other) override;
  void ColliderExit(Ptr<Collider2DBase> other) override;
  using BaseObject::ColliderEnter;
  using BaseObject::ColliderExit;
  using BaseObject::ColliderStay;

 protected:
  // The contacts of its collider, once it has one, that are with a fighter.
  virtual void ActorEnter(ActorBase& actor) {}
  virtual void ActorStay(ActorBase& actor) {}
  virtual void ActorExit(ActorBase& actor) {}

  const SceneItemParameterVo& Row() const { return *sceneItemParameterVo; }
  void SetCollider(LayerType layer, LFloat side = LFloat::Thousandths(200));  // a square, usually its cell
  void SetRoundCollider(LayerType layer, LFloat radius);

  LVector2 Cell() const;
  bool Covers(LVector2 pos) const;  // the cell-sized square around it, without its upper and right edges
  LFloat DistanceTo(const BaseObject& other) const { return LVector2::Distance(other.logicPosition, logicPosition); }
  List<Ptr<ActorBase>> UnitsWithin(LFloat distance) const;  // or exactly at it

  void ShowEffect(const std::string& resName, float seconds = 2);
  void PlayAnimation(const std::string& state);
  void ShowChild(const std::string& name, bool isShown);
  void SwapChild(const std::string& hidden, const std::string& shown);
  void HideFirstChild();
};

// The object of a tile, made for the room.
Ptr<SceneItemBase> CreateSceneItem(MapEditorItemType code, Ptr<MapRoom> room);
