/*
 * Gives skill objects their common tools: finding whom they reach, hurting them, marking the
 * ground and showing effects. The searches start from BattleUtil's rules for who can be damaged
 * and then leave out actors who shrug blows off. Victims and Prey do so silently and suit a mere
 * search, while both forms of Struck make such an actor say that he is immune and belong to a real
 * blow. Effects that have to vanish with the agent are collected in keptEffects, which OnRemoved
 * empties.
 */
#include "skills/skill_agent.h"

#include "actors/body/actor_factory.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "core/contacts/ephysics2d.h"
#include "map/grid/map_grid.h"
#include "map/grid/scene_manager.h"

void SkillAgent::OnRemoved() {
  for (Node* effect : std::exchange(keptEffects, {})) DestroyView(effect);
}

// Asking uses the pulse up, so ask once per step and keep the answer. With Interval 0.5, a true at
// 2.0 is followed by the next one after 2.5.
bool SkillAgent::IsPulseDue() {
  if (damageTime >= Now()) return false;
  damageTime = Now() + skillData->Interval;
  return true;
}

SkillAgent::Actors SkillAgent::Victims(LVector2 centre, LFloat radius) const {
  Actors victims = BattleUtil::DamageList(caster, skillData, centre, radius);
  victims.RemoveAll([](Ptr<ActorBase> actor) { return actor->ShrugsBlowsOff(); });
  return victims;
}

SkillAgent::Actors SkillAgent::Prey(LVector2 centre, LFloat radius) const {
  Actors prey = Victims(centre, radius);
  prey.RemoveAll([](Ptr<ActorBase> actor) { return actor->IsAtPeace(); });
  return prey;
}

Ptr<ActorBase> SkillAgent::VictimOf(Ptr<Collider2DBase> touched) const {
  Ptr<ActorBase> actor = As<ActorBase>(touched->owner);
  return actor && BattleUtil::CanDamage(caster, actor, skillData) && !actor->ShrugsBlowsOff() ? actor : nullptr;
}

SkillAgent::Actors SkillAgent::Struck(LVector2 centre, LFloat radius,
                                      const std::function<bool(LVector2 way)>& covers) const {
  Actors struck;
  for (Ptr<ActorBase> actor : BattleUtil::DamageList(caster, skillData, centre, radius)) {
    // An empty covers takes the whole circle. The shape is tested before immunity, so that nobody
    // outside it says that he is immune.
    if (covers && !covers(actor->logicPosition - centre)) continue;
    if (actor->ShrugsBlowsOff()) actor->SayImmune();
    else struck.Add(actor);
  }
  return struck;
}

Ptr<ActorBase> SkillAgent::Struck(Ptr<Collider2DBase> touched) const {
  Ptr<ActorBase> actor = As<ActorBase>(touched->owner);
  if (!actor || !BattleUtil::CanDamage(caster, actor, skillData)) return nullptr;
  if (!actor->ShrugsBlowsOff()) return actor;
  actor->SayImmune();
  return nullptr;
}

bool SkillAgent::IsInSight(LVector2 from, LVector2 way) {
  EHit2D hit;
  return !EPhysics2D::RaycastObstacle(from, way, way.Magnitude(), false, hit);
}

void SkillAgent::AddCircle(LFloat radius) {
  m_collider2DBase = Make<Collider2DBase>(ColliderType::Circle, this);
  m_collider2DBase->SetSize(radius, 0, 0);
}

void SkillAgent::Strike(Ptr<ActorBase> actor, LVector2 direct, LFloat power) const {
  ShowEffect(actor->logicPosition, skillData->HitEffect);
  Hurt(actor, direct, power);
}

// Pushes outwards from the centre. The spared actor, for instance one already hit directly, goes
// unhurt; null spares nobody.
void SkillAgent::HurtAround(LVector2 centre, LFloat radius, LFloat power, Ptr<ActorBase> spared) const {
  for (Ptr<ActorBase> actor : Backwards(Struck(centre, radius)))
    if (actor != spared) Hurt(actor, Towards(centre, actor->logicPosition), power);
}

void SkillAgent::StrikeAround(LVector2 centre, LFloat radius, LFloat power) const {
  for (Ptr<ActorBase> actor : Backwards(Struck(centre, radius)))
    Strike(actor, Towards(centre, actor->logicPosition), power);
}

uint32_t SkillAgent::Drain(Ptr<ActorBase> actor, LVector2 direct, LFloat power) const {
  uint32_t before = actor->actorData->currHp;
  Hurt(actor, direct, power);
  // The health really lost, not the power of the blow: an actor with 30 left yields at most 30.
  // The min keeps the unsigned difference from wrapping round if he ends with more than before,
  // which yields 0.
  return before - std::min(before, actor->actorData->currHp);
}

void SkillAgent::HealShare(Ptr<ActorBase> actor, uint32_t thousandths) {
  actor->AddHp(uint32_t((Milli(thousandths) * actor->actorData->maxHp).ToLong()));
}

void SkillAgent::TouchCell(LVector2 cell) const {
  if (!skillData->Display.empty())
    SceneManager::EnvirProcess(cell, skillData->Display, caster ? CasterRoom() : mapRoom);
}

// Walks a square of cells around pos, 81 of them for a reach of 4, and lets covers judge each by
// its world position. Without a Display there is nothing to do.
void SkillAgent::TouchGround(LVector2 pos, int reach, const std::function<bool(LVector2)>& covers) const {
  if (skillData->Display.empty()) return;
  LVector2 middle = MapManager::GetGrid(pos);
  for (int x = -reach; x <= reach; x++)
    for (int y = -reach; y <= reach; y++)
      if (LVector2 cell = middle + LVector2(x, y); covers(MapManager::GetPos(cell))) TouchCell(cell);
}

void SkillAgent::TouchGroundInSight(LVector2 from, LVector2 aim, LFloat degrees) const {
  TouchGround(from, 4, [&](LVector2 centre) {
    LVector2 way = centre - from;
    if (way.Magnitude() >= ShotRadius() || !IsInCone(aim, way, degrees)) return false;
    // The ray may end in the very cell that is asked about: the obstacle's own cell is touched,
    // those behind it are not.
    EHit2D hit;
    return !EPhysics2D::RaycastObstacle(from, way, way.Magnitude(), false, hit) ||
           MapManager::GetGrid(hit.hitPos) == MapManager::GetGrid(centre);
  });
}

void SkillAgent::TouchGroundAround(LVector2 centre, LFloat radius) const {
  constexpr int farthest = 9;  // cells
  // The two extra cells make up for the rounding and for a centre that lies off the middle of its
  // cell: a radius of 3.5 cells searches 5 each way. The cap limits the work, so ground beyond 9
  // cells stays untouched.
  int reach = std::min(farthest, (radius / MapManager::textSize).ToInt() + 2);
  TouchGround(centre, reach, [&](LVector2 cell) { return LVector2::Distance(cell, centre) < radius; });
}

Ptr<ActorBase> SkillAgent::Summon(uint32_t actorId, LVector2 pos, LFloat duration) const {
  return ActorFactory::CreateActor(actorId, pos, caster->actorData->campType, CasterRoom(), caster, duration);
}

void SkillAgent::ShowEffect(LVector2 pos, const std::string& resName, LFloat seconds) const {
  ShowReach(resName, pos, DamageRadius(), seconds);
}

void SkillAgent::ShowEffect(const BaseObject& on, const std::string& resName, LFloat seconds) {
  BattleFeedback::Effect(on, resName, seconds.ToFloat());
}

void SkillAgent::LoadView(const std::string& resName, LVector2 pos, LFloat reach) {
  DestroyView(view);
  // Once the agent is removed, OnRemoved may already have run and nobody would clear a new view
  // away.
  if (!isRemove) view = CreateEffect(resName, pos, reach);
}

// Returns null after the removal, so callers have to check. The effect stays in keptEffects and is
// destroyed with the agent.
Node* SkillAgent::KeepEffect(const std::string& resName, LVector2 pos, LFloat reach) {
  Node* effect = isRemove ? nullptr : CreateEffect(resName, pos, reach);
  if (effect) keptEffects.emplace_back(effect);
  return effect;
}

void SkillAgent::ShowWarning(const std::string& resName, LVector2 pos, LFloat seconds) {
  // Kept although it has a time of its own, so that the warning disappears early if the agent
  // does.
  keptEffects.emplace_back(ShowReach(resName, pos, DamageRadius(), seconds));
}
