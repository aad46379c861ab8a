/*
 * Lets ice fall by a timer of its own while the boss calls helpers, hunts or keeps away.
 * UpdateLogic runs both, and Fight chooses only when she is free. Of her skills, one leaves a bomb
 * under the target and the other strikes those in sight after a warning drawn anew for each frame.
 */
#include "bosses/ice_queen_boss.h"

#include "actors/body/battle_util.h"
#include "core/contacts/ephysics2d.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "scene/items/falling.h"
#include "skills/bombs/bombs.h"

void IceQueenBoss::UpdateLogic() {
  ActorBoss::UpdateLogic();
  if (isRemove) return;
  // Stands outside the check below, so ice falls even while she is busy or before her AI has
  // started.
  if (IsDue(dropIceTime, actorData->skills[1]->CD)) DropIce::NearAnyVictim(this, actorData->skills[1]);
  if (startAI && !IsBusy()) Fight();
}

void IceQueenBoss::Fight() {
  if (!FindTarget()) return Idle();
  // With enough helpers, or when the call can't be selected, she goes on to hunt.
  if (pets.Count() < ParameterInt(Tuning::IcewickHelpers) && SelectSkill(0)) return Attack();
  Hunt({.withoutSkill = &ActorMonster::MoveAway, .waiting = &ActorMonster::MoveAway});
}

void IceQueenBoss::DamageDie() {
  constexpr uint32_t fire = 1;
  ActorBoss::DamageDie();
  DeathBlast(1000, fire);
}

void Skill_IceQueen_DelayBomb::StartMagic() {
  if (!target) FindNearEnemy();
  if (!target) return Kill();
  caster->PlayAnimation(AnimationName::Skill_Loop_Attack1);
  ShowEffect(target->logicPosition, skillData->PreEffect, skillData->Duration);
  Release<BombTheBuff>(target->logicPosition);
  KillAfter(skillData->Duration);
}

void Skill_IceQueen_Ice::StartMagic() {
  ShowMark(skillData->PreEffect);
  Announce(AnimationName::Skill_Attack2_Ready, AnimationName::Skill_Attack2, [this] { Attack(); });
}

// Only to be seen.
void Skill_IceQueen_Ice::UpdateRenderPosition(float interpolation) {
  MonsterSkill::UpdateRenderPosition(interpolation);
  Actors enemies = BattleUtil::GetEnemys(caster);
  for (size_t i = size_t(enemies.Count()); i < looks.size(); i++) DestroyView(looks[i]);
  for (size_t i = 0; int(i) < enemies.Count(); i++) {
    const ActorBase& enemy = *enemies[i];
    LVector2 from = caster->logicPosition,
             to = LVector2::Lerp(enemy.lastPosition, enemy.logicPosition, LFloat(interpolation));
    EHit2D hit;
    bool isHidden = EPhysics2D::RaycastObstacle(from, to - from, (to - from).Magnitude(), false, hit);
    // Views are made one by one as enemies are met, so i is never beyond the end of looks.
    if (i == looks.size()) looks.emplace_back(KeepEffect(skillData->SubEffect, to));
    PlaceView(looks[i], to);
    DrawBeam(looks[i], from, isHidden ? hit.hitPos : to, from);
    if (Node* mark = looks[i] ? looks[i]->Child("seen") : nullptr) mark->SetActive(!isHidden);
  }
}

void Skill_IceQueen_Ice::Attack() {
  for (Ptr<ActorBase> enemy : Backwards(BattleUtil::GetEnemys(caster))) {
    ShowEffect(caster->logicPosition, skillData->MainEffect);
    // Sight is tested again at the moment of the strike, from logic positions. Whoever reaches
    // cover during the warning is spared, whatever was drawn last.
    if (LVector2 way = enemy->logicPosition - caster->logicPosition; IsInSight(caster->logicPosition, way))
      Hurt(enemy, way);
  }
  GoOnWith(skillData->SkillValue1);
  Kill();
}
