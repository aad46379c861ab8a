/*
 * Makes projectiles release pieces or ground waves when they end, whether by a hit, a wall or lack
 * of time, because the work hangs on Kill. The base's Kill runs first, then the level decides: 0
 * is the ball that splits, 1 a piece that does not split again. Pieces run through the same Start
 * as the ball, so settings there hold for both unless the level is asked.
 */
#include "skills/projectiles/splitting.h"

#include "map/grid/map_grid.h"
#include "skills/objects/waves.h"

void Cast_Line_Split::Start() {
  Cast_Base::Start();
  // In thousandths: 80 gives a radius of 0.08.
  SetRadius(Milli(skillData->SkillValue4));
}

void Cast_Line_Split::TargetDamage(Ptr<ActorBase> struck) {
  Cast_Base::TargetDamage(struck);
  // Kept for Kill, which Shoot calls after the damage.
  target = struck;
}

void Cast_Line_Split::Kill() {
  Cast_Base::Kill();
  if (level) return;
  uint32_t count = skillData->SkillValue2;
  for (LVector2 side : Spokes(direct.Normalized(), count, RingStep(count))) {
    Ptr<Cast_Line_Split> piece = ReleasePiece<Cast_Line_Split>(side, 0.1_lf, 0);
    // The pieces start 0.1 from the end point, close to the one just struck, and would hit him at
    // once. It is done after the release because SetData creates the collider.
    if (target) piece->m_collider2DBase->ignoreList.Add(target);
  }
}

void Cast_Line_Split_CrossBomb::ColliderEnter(Ptr<Collider2DBase> touched) {
  // Noted before Shoot, since that ends the projectile, and the first ring of waves already reads
  // it.
  lastContactObject = touched->owner;
  Shoot(touched);
}

void Cast_Line_Split_CrossBomb::Kill() {
  Cast_Base::Kill();
  // A piece gets a count of 0 and so releases no further pieces, but still sends its waves below.
  uint32_t count = level ? 0 : skillData->SkillValue2;
  for (LVector2 side : Spokes(LVector2::one.Normalized(), count, RingStep(count)))
    ReleasePiece<Cast_Line_Split_CrossBomb>(side, 0.1_lf, 0);
  uint32_t moreRings = level ? skillData->SkillValue4 : skillData->SkillValue3;
  Wave::Spread(moreRings, [this](uint32_t ring) { ShootWave(ring); });
}

void Cast_Line_Split_CrossBomb::ShootWave(uint32_t ring) {
  uint32_t rays = skillData->SkillValue2;
  for (int ray = 0; ray < int(rays); ray++) {
    // A ray that has met a wall stays closed for the later rings, so waves do not reappear behind
    // it.
    if (directs.Contains(ray)) continue;
    // The first ray points up and the others follow at equal angles: 4 rays make a cross.
    LVector2 side = Turned(LVector2::up, ray * RingStep(rays));
    LVector2 pos = logicPosition + side * 0.1_lf + side.Normalized() * Cells(int(ring));
    if (!MapManager::CanPath(pos)) {
      directs.Add(ray);
      continue;
    }
    Ptr<Wave> wave = Wave::Raise(*this, pos, LVector2::zero);
    if (lastContactObject) wave->m_collider2DBase->ignoreList.Add(lastContactObject);
  }
}

void Cast_Line_Split_Wave::Kill() {
  Cast_Base::Kill();
  uint32_t moreRings = skillData->SkillValue3;
  Wave::Spread(moreRings, [this](uint32_t ring) { ShootWave(ring); });
}

void Cast_Line_Split_Wave::ShootWave(uint32_t ring) {
  uint32_t waves = skillData->SkillValue2;
  // Each ring has the same number of waves, so the gaps widen outwards. Unlike the cross, it does
  // not stop at walls.
  for (LVector2 side : Ring(waves))
    Wave::Raise(*this, logicPosition + side.Normalized() * (0.05_lf + Cells(int(ring))), LVector2::zero);
}

void Cast_Line_Split_Jump::Start() {
  Cast_Base::Start();
  if (!level) return;
  // Replaces the power handed over: a SkillValue3 of 600 gives -0.4, and 1000 gives 0.
  addPower = Milli(skillData->SkillValue3) - 1;
  m_collider2DBase->enable = false;
  FlyArc(originPos, originPos + direct.Normalized() * 0.5_lf, throwArc, skillData->FlyTime, [this] { Kill(); });
}

void Cast_Line_Split_Jump::UpdateLogic() {
  UpdateAction();
  // The arc's end has already called Kill, and a second call would burst it twice.
  if (isRemove) return;  // a piece has landed
  if (destoryTime < Now()) Kill();
  else if (!level) Fly();
}

void Cast_Line_Split_Jump::Kill() {
  Cast_Base::Kill();
  level ? RangeDamage(nullptr) : SplitBall();
}

void Cast_Line_Split_Jump::SplitBall() {
  uint32_t pieces = skillData->SkillValue4;
  // A SkillValue2 of 30000 sets neighbouring pieces 30 degrees apart, so 3 of them span 60.
  LFloat degreesApart = Milli(skillData->SkillValue2);
  for (LVector2 side : Spokes(direct.Normalized(), pieces, degreesApart))
    ReleasePiece<Cast_Line_Split_Jump>(side, 0, addPower);
}
