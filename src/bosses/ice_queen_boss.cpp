#include "bosses/ice_queen_boss.h"

#include "data/tables/cells.h"
#include "scene/items/falling.h"
#include "skills/bombs/bombs.h"

void IceQueenBoss::UpdateLogic() {
  ActorBoss::UpdateLogic();
  if (isRemove) return;
  if (IsDue(dropIceTime, actorData->skills[1]->CD)) DropIce::NearAnyVictim(this, actorData->skills[1]);
  if (startAI && !IsBusy()) Fight();
}

void IceQueenBoss::Fight() {
  if (!FindTarget()) return Idle();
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
  Release<BombTheBuff>(target->logicPosition);
  KillAfter(skillData->Duration);
}

void Skill_IceQueen_Ice::StartMagic() {
  ShowEffect(caster->logicPosition, skillData->PreEffect);
  Announce(AnimationName::Skill_Attack2_Ready, AnimationName::Skill_Attack2, [this] { Attack(); });
}

void Skill_IceQueen_Ice::Attack() {
  for (Ptr<ActorBase> enemy : Backwards(BattleUtil::GetEnemys(caster))) {
    ShowEffect(caster->logicPosition, skillData->MainEffect);
    if (LVector2 way = enemy->logicPosition - caster->logicPosition; IsInSight(caster->logicPosition, way))
      Hurt(enemy, way);
  }
  GoOnWith(skillData->SkillValue1);
  Kill();
}
