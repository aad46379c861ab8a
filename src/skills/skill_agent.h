// Whatever acts in the name of a caster's skill: the running skill itself, and all that it shoots, throws and leaves.
// Here stand the words that they share. Radii are in world units.
#pragma once
#include "actors/body/actor_base.h"
#include "actors/body/battle_util.h"
#include "core/contacts/collider2d.h"
#include "map/grid/map_grid.h"
#include "skills/skill_math.h"
#include "skills/skill_views.h"

class SkillAgent : public BaseObject {
 public:
  using Actors = List<Ptr<ActorBase>>;
  explicit SkillAgent(Ptr<MapRoom> room) : BaseObject(room) { layer = LayerType::Skill; }

  Ptr<ActorBase> caster;  // readable after his death too; none for what traps release
  Ptr<SkillData> skillData;
  LFloat damageTime;  // after it the next pulse is due

  void OnRemoved() override;

 protected:
  Ptr<MapRoom> CasterRoom() const { return caster->actorData->mapRoom; }
  LFloat DamageRadius() const { return Cells(skillData->DamageRange); }
  LFloat ShotRadius() const { return Cells(skillData->ShotRange); }
  // True at once, and then once in every Interval.
  bool IsPulseDue();

  // Whom the skill may hurt there. These ask, and nobody notices.
  Actors Victims(LVector2 centre, LFloat radius) const;
  Actors Prey(LVector2 centre, LFloat radius) const;           // among whom it chooses by itself: nobody at peace
  Ptr<ActorBase> VictimOf(Ptr<Collider2DBase> touched) const;  // none for things, and for those it may not hurt
  // The blow itself, on all there or on those whom it covers: who shrugs it off says so, the others are returned.
  Actors Struck(LVector2 centre, LFloat radius, const std::function<bool(LVector2 way)>& covers = nullptr) const;
  Ptr<ActorBase> Struck(Ptr<Collider2DBase> touched) const;
  static bool IsInSight(LVector2 from, LVector2 way);  // no obstacle before its end
  void AddCircle(LFloat radius);                       // its collider, under its present layer

  // Hurt them. To strike is to show the HitEffect on somebody and hurt him.
  void Hurt(Ptr<ActorBase> actor, LVector2 direct = {}, LFloat power = 0) const {
    actor->ReduceHp(caster, skillData, direct, power);
  }
  void Strike(Ptr<ActorBase> actor, LVector2 direct = {}, LFloat power = 0) const;
  // All victims, the last one first, each pushed away from the centre.
  void HurtAround(LVector2 centre, LFloat radius, LFloat power = 0, Ptr<ActorBase> spared = nullptr) const;
  void StrikeAround(LVector2 centre, LFloat radius, LFloat power = 0) const;
  // The HP that a hit takes from him; 0 when it heals him.
  uint32_t Drain(Ptr<ActorBase> actor, LVector2 direct = {}, LFloat power = 0) const;
  static void HealShare(Ptr<ActorBase> actor, uint32_t thousandths);  // of his maximum

  // Touch the ground: the skill's elements burn, soak and freeze the cell of a point.
  void TouchGround(LVector2 pos) const { TouchCell(MapManager::GetGrid(pos)); }
  void TouchCell(LVector2 cell) const;
  // Of the cells up to `reach` columns and rows from a point, those whose centre is covered.
  void TouchGround(LVector2 pos, int reach, const std::function<bool(LVector2 centre)>& covers) const;
  // The same up to four cells away, in a cone. What lies behind an obstacle is spared, the obstacle itself is not.
  void TouchGroundInSight(LVector2 from, LVector2 aim, LFloat degrees) const;
  void TouchGroundAround(LVector2 centre, LFloat radius) const;

  // A projectile, bomb or other object of the same caster and skill. It lives on by itself.
  template <class Object>
  Ptr<Object> Release(LVector2 pos, LVector2 direct = {}, LFloat power = 0) const {
    Ptr<Object> object = Make<Object>(CasterRoom());
    object->SetData(caster, skillData, pos, direct, power);
    return object;
  }
  // A fighter on the caster's side, as his pet; with a duration of 0 he stays.
  Ptr<ActorBase> Summon(uint32_t actorId, LVector2 pos, LFloat duration = 0) const;

  // An effect that stays where it is shown, or follows a figure, and ends by itself. Here and below, what shows a reach
  // shows the DamageRange, unless it is given another one.
  void ShowEffect(LVector2 pos, const std::string& resName, LFloat seconds = 2) const;
  static void ShowEffect(const BaseObject& on, const std::string& resName, LFloat seconds = 2);
  // Its own view, in the place of the last one: it follows the object and ends with it.
  void LoadView(const std::string& resName, LVector2 pos) { LoadView(resName, pos, DamageRadius()); }
  void LoadView(const std::string& resName, LVector2 pos, LFloat reach);
  // One more view that ends with it at the latest; who wants it moved does that. None when it has ended already.
  Node* KeepEffect(const std::string& resName, LVector2 pos) { return KeepEffect(resName, pos, DamageRadius()); }
  // Where a blow will fall, full when it does. If the skill is broken it doesn't, and the mark is gone.
  void ShowWarning(const std::string& resName, LVector2 pos, LFloat seconds);
  Node* KeepEffect(const std::string& resName, LVector2 pos, LFloat reach);

 private:
  std::vector<Handle<Node>> keptEffects;
};
