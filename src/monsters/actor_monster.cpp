// How a monster chooses whom to attack, and with what.
#include "monsters/actor_monster.h"

#include "actors/body/battle_util.h"
#include "actors/body/heroes.h"
#include "actors/hits/damage_math.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "monsters/behaviour/behavior_tree.h"
#include "skills/objects/shield_wall.h"
#include "skills/skill_util.h"

namespace {
constexpr LFloat grudgeTime = 3;  // seconds for which it remembers who struck it

// KeepsTarget, NearestEnemy and PreyNextDoor all pass their prey through this test. The one whom
// the monster bears a grudge is not tested here: FindTarget asks of him just that he is neither
// dead nor removed.
bool CanBeHunted(const ActorBase& prey) {
  const ActorData& record = *prey.actorData;
  return !record.isDead && !record.isImmune && !record.isHiding && !prey.IsAtPeace();
}

// Whom his summoner fights through a doorway.
Ptr<ActorBase> PreyNextDoor(const ActorMonster& called) {
  Ptr<ActorBase> prey = called.master && called.master->isAI ? called.master->targetObject : nullptr;
  bool isNextDoor = prey && prey->actorData->mapRoom != called.actorData->mapRoom;
  return isNextDoor && CanBeHunted(*prey) && BattleUtil::DoMeet(called, *prey) ? prey : nullptr;
}

// From a dark room he comes for a hero in its doorway, who must see him.
bool ComesOutOfTheDark(const ActorMonster& hunter) {
  Ptr<ActorBase> prey = hunter.targetObject;
  return prey && IsHero(*prey) && BattleUtil::DoMeet(hunter, *prey);
}
}  // namespace

void ActorMonster::SetData(Ptr<ActorData> actorData) {
  ActorBase::SetData(actorData);
  // The base call comes first because CreateTree reads the states from the actor's own actorData,
  // not from the parameter.
  if (!actorData->cfgVo->ActionStates.empty()) behaviorTree = BehaviorTree::CreateTree(this);
}

// One that is removed alive strikes no more.
void ActorMonster::Kill() {
  CancleSkill();
  ActorBase::Kill();
}

void ActorMonster::UpdateLogic() {
  ActorBase::UpdateLogic();
  if (!actorData->mapRoom->isLit) MapRoom::ShowUnit(*this, ComesOutOfTheDark(*this));
  if (LVector2 offset; ShieldWall::FixPos(logicPosition, offset)) UpdatePosition(offset);
  // What stands above this line also happens while it is stunned or in the middle of a skill: it
  // is shown or hidden, and pushed out of a shield wall. Going back to the ground and deciding
  // have to wait.
  if (IsBusy()) return;
  ReturnToGround();
  Decide();
}

// Each question is asked only if the one before it was answered with yes, and the order matters:
// IsInReach reads both the target and the chosen skill, which FindTarget and FindSkill must have
// supplied. The first no picks the step for this frame.
void ActorMonster::Hunt(const Tactics& tactics) {
  Tactics::Step step = !FindTarget()  ? tactics.withoutTarget
                       : !FindSkill() ? tactics.withoutSkill
                       : !IsInReach() ? tactics.outOfReach
                       : !MayAttack() ? tactics.waiting
                                      : &ActorMonster::Attack;
  if (step) (this->*step)();
}

bool ActorMonster::RunsScared() {
  if (!HasBuffType(BuffType::Scare)) return false;
  // It doesn't search here, so the target is the one left from an earlier turn, and there may be
  // none.
  targetObject ? MoveAway() : Idle();
  return true;
}

bool ActorMonster::CurrHp(LFloat min, LFloat max) const {
  // Divided as LFloat, so 300 of 1000 gives 0.3, which lies within 0 to 0.5.
  LFloat share = LFloat(actorData->currHp) / LFloat(actorData->maxHp);
  return min <= share && share <= max;
}

// Needs a target and a chosen skill; neither is checked here. A target at exactly the skill's
// distance is still out of reach.
bool ActorMonster::IsInReach() const {
  return TargetDistance() < actorData->currSkillData->Distance * MapManager::textSize;
}

bool ActorMonster::MayAttack() const { return Now() > attackInterval; }

bool ActorMonster::FindTarget() {
  if (targetObject && targetObject->isRemove) targetObject = nullptr;
  // Between two searches the answer is whatever target it has, so one who dies or hides stays the
  // target until the next search, at most a second later.
  if (Now() <= findTargetTime) return bool(targetObject);
  findTargetTime = Now() + LRandom::Range(0.5_lf, 1.0_lf);
  if (actorData->isBlind) return false;
  if (targetObject && KeepsTarget()) return true;
  targetObject = NearestEnemy();
  bool bearsGrudge =
      Now() - beHitTime < grudgeTime && beHitObject && !beHitObject->actorData->isDead && !beHitObject->isRemove;
  // The order of preference is the old target, the nearest enemy, whoever struck it less than
  // grudgeTime ago, and last the prey of its master. Struck at 10, it still bears the grudge at
  // 12.9 but no longer at 13.
  if (!targetObject) targetObject = bearsGrudge ? beHitObject : PreyNextDoor(*this);
  return bool(targetObject);
}

// The target must not be null. With ignoreRoom it may be missing from the list of enemies, but the
// other conditions still hold.
bool ActorMonster::KeepsTarget() {
  return CanBeHunted(*targetObject) && (ignoreRoom || BattleUtil::GetEnemys(this).Contains(targetObject)) &&
         !BattleUtil::IsFriend(targetObject, this) && TargetDistance() <= MilliCells(actorData->cfgVo->FindRange);
}

Ptr<ActorBase> ActorMonster::NearestEnemy() {
  Ptr<ActorBase> nearest;
  // Since best starts at 100, an enemy that far away or farther is not found, however large
  // FindRange is. Of two at the same distance the first in the list wins.
  LFloat best = 100, sight = MilliCells(actorData->cfgVo->FindRange);
  for (Ptr<ActorBase> enemy : BattleUtil::GetEnemys(this)) {
    if (enemy == this || !CanBeHunted(*enemy)) continue;
    LFloat distance = LVector2::Distance(enemy->logicPosition, logicPosition);
    if (distance > sight || distance >= best) continue;
    best = distance;
    nearest = enemy;
  }
  return nearest;
}

// The last one first.
List<Ptr<SkillData>> ActorMonster::ReadySkills() const {
  List<Ptr<SkillData>> ready;
  for (int i = actorData->skills.Count() - 1; i >= 0; i--) {
    Ptr<SkillData> skill = actorData->skills[i];
    // A skill left out here for its ComboType can still be used by its index, through SelectSkill
    // or Cast.
    if (skill->ComboType != ComboType::OnlyWhenAskedFor && skill->cdTime < Now()) ready.Add(skill);
  }
  return ready;
}

bool ActorMonster::FindSkill() {
  // The cool-down was checked when the skill was chosen and is not checked again.
  if (actorData->currSkillData) return true;
  List<Ptr<SkillData>> ready = ReadySkills();
  if (!ready.IsEmpty()) actorData->currSkillData = AnyOf(ready);
  return !ready.IsEmpty();
}

// On a refusal the skill chosen earlier stays chosen. The index must be one of the monster's
// skills.
bool ActorMonster::SelectSkill(int index) {
  if (Now() < attackInterval || actorData->skills[index]->cdTime >= Now()) return false;
  actorData->currSkillData = actorData->skills[index];
  return true;
}

void ActorMonster::Attack() {
  Ptr<SkillData> skill = actorData->currSkillData;
  // An AttackInterval of 1500 at time 20 allows the next attack once the time is past 21.5.
  attackInterval = Now() + Milli(actorData->cfgVo->AttackInterval);
  movement->Stop();
  if (targetObject) UpdateDirect(targetObject->logicPosition - logicPosition);
  skill->cdTime = Now() + skill->CD;
  SkillUtil::UseSkill(this, skill);
  // Clearing the choice makes the next FindSkill choose anew; otherwise it would keep this skill
  // in spite of its cool-down.
  actorData->currSkillData = nullptr;
}

// Leaves cdTime, attackInterval and the chosen skill as they are, so a cast doesn't delay the next
// attack by itself.
void ActorMonster::Cast(int index, bool instant) { SkillUtil::UseSkill(this, actorData->skills[index], instant); }

void ActorMonster::ReduceHp(Ptr<ActorBase> caster, Damages& damages, uint32_t mainElement, LVector2 direct,
                            const std::string& buffs, const std::string& buffFigures, bool isMainSkill) {
  if (actorData->isDead || actorData->isImmune || isRemove) return;  // a blow may be on its way to a removed one
  // While it is taunted, a new blow doesn't change whom it bears a grudge. Damage without a caster
  // leaves the grudge alone too.
  if (caster && !BattleUtil::IsFriend(caster, this) && !HasBuffType(BuffType::BeTaunt)) {
    beHitObject = caster;
    beHitTime = Now();
  }
  ActorBase::ReduceHp(caster, damages, mainElement, direct, buffs, buffFigures, isMainSkill);
}
