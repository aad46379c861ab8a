/*
 * Sets up single pieces of a ground wave and times the rings that they form. Raise makes a piece
 * from the data of the projectile that ends, SetData gives it a short-lived collider, and
 * ColliderEnter hurts whom that touches. Spread calls its callback once for each ring, and the
 * callback decides where the pieces go.
 */
#include "skills/objects/waves.h"

#include "core/simulation/action_manager.h"
#include "map/grid/map_grid.h"

void Wave::SetData(Ptr<ActorBase> caster_, Ptr<SkillData> skillData_, LVector2 pos, LVector2 direct_,
                   const std::string& mainEffect, const std::string& hitEffect_) {
  isStatic = true;
  caster = caster_;
  skillData = skillData_;
  direct = direct_;
  hitEffect = hitEffect_;
  SetPosition(pos);
  if (MapManager::HasFloor(pos)) LoadView(mainEffect, pos, ReachOf(*skillData));
  AddCircle(DamageRadius());
  TouchGround(pos);
  // Only the first tenth of a second hurts. The piece itself lives for 2 seconds, so its view
  // outlasts the collider.
  DelayDo(0.1_lf, [this] { m_collider2DBase->enable = false; });
  DelayDo(2, [this] { Kill(); });
}

void Wave::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> victim = Struck(touched);
  if (!victim) return;
  Hurt(victim, direct);
  ShowEffect(victim->logicPosition, hitEffect);
}

Ptr<Wave> Wave::Raise(const SkillAgent& source, LVector2 pos, LVector2 direct) {
  Ptr<Wave> wave = Make<Wave>(source.caster->actorData->mapRoom);
  wave->SetData(source.caster, source.skillData, pos, direct, source.skillData->SubEffect, source.skillData->HitEffect);
  return wave;
}

void Wave::Spread(uint32_t moreRings, std::function<void(uint32_t)> raiseRing, uint32_t ring) {
  raiseRing(ring);
  // The ring number goes up as the count goes down: with 3 more rings, rings 1, 2, 3 and 4 rise
  // after 0, 0.1, 0.2 and 0.3 seconds.
  if (moreRings) ActionManager::Instance().DelayDo(0.1_lf, [=] { Spread(moreRings - 1, raiseRing, ring + 1); });
}
