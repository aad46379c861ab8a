/*
 * Raises posts and works out how a point gets clear of them. Start and OnRemoved keep shieldWalls
 * in step with the standing posts, and FixPos reads that list. PrisonShield makes its ring out of
 * ShieldWallDamage posts.
 */
#include "skills/objects/shield_wall.h"

namespace {
constexpr LFloat postRadius = 0.12_lf;
}

void ShieldWall::Start() {
  LoadAssets(skillData->MainEffect);
  shieldWalls.Add(this);
  layer = LayerType::Obstacle;
  AddCircle(postRadius);
  KillAfter(skillData->Duration);
}

void ShieldWall::Kill() {
  SkillSubBase::Kill();
  ShowSubEffect(logicPosition);
}

void ShieldWall::OnRemoved() {
  SkillSubBase::OnRemoved();
  shieldWalls.Remove(this);
}

// In each pass a post moves the point only if it is nearer than the last one that did.
bool ShieldWall::FixPos(LVector2 pos, LVector2& offset) {
  LVector2 free = pos;
  bool isMoved = false;
  // A lone post 0.05 to the left pushes the point out to 0.12, an offset of 0.07 to the right.
  // Further passes are needed because the way out of one post may lead into another.
  for (int pass = 0; pass < 4 && (pass == 0 || isMoved); pass++) {
    LFloat limit = postRadius;
    for (Ptr<ShieldWall> post : shieldWalls) {
      LVector2 away = free - post->logicPosition;
      if (away.RawSqrMagnitude() >= limit._val * limit._val) continue;
      limit = away.Magnitude();
      free = post->logicPosition + away.Normalized() * postRadius;
      isMoved = true;
    }
  }
  offset = free - pos;
  return isMoved;
}

void ShieldWallDamage::Start() {
  ShieldWall::Start();
  MoveToLayer(LayerType::Skill);
  damageTime = Now() + 0.1_lf;
}

void ShieldWallDamage::UpdateLogic() {
  ShieldWall::UpdateLogic();
  if (!canDamage || Now() <= damageTime) return;
  canDamage = false;
  MoveToLayer(LayerType::Obstacle);
}

void ShieldWallDamage::MoveToLayer(LayerType newLayer) {
  // Taken out under the old layer and put back under the new one, so the layer must change between
  // the two calls.
  Collider2DManager::Remove(m_collider2DBase);
  layer = newLayer;
  Collider2DManager::Add(m_collider2DBase);
}

void ShieldWallDamage::ColliderEnter(Ptr<Collider2DBase> touched) {
  if (Ptr<ActorBase> victim = Struck(touched); victim && canDamage) Strike(victim);
}

void PrisonShield::Start() {
  LoadAssets(skillData->MissEffect);
  AddCircle(0.05_lf);
  KillAfter(skillData->Duration);
}

void PrisonShield::ColliderEnter(Ptr<Collider2DBase> touched) {
  if (!VictimOf(touched)) return;
  // Neighbours stand about 0.19 apart, less than two post radii of 0.12, so the ring has no gap.
  for (LVector2 side : Spokes(LVector2::up, 8, 45)) Release<ShieldWallDamage>(logicPosition + side * 0.25_lf);
  // Set before Kill, which shows the sub effect only for a trap that caught nobody.
  isTrigger = true;
  Kill();
}

void PrisonShield::Kill() {
  SkillSubBase::Kill();
  if (!isTrigger) ShowSubEffect(logicPosition);
}
