/*
 * Runs monster skills whose whole work is done in one call. StartMagic shows the cast, lets the
 * subclass's Act do its part and ends the skill, so an Act has no later frame to count on.
 * Whatever has to last, such as bursts, mines, orbiters or fire, is released as an object of its
 * own. The numbers come from the row in skillData, and its SkillValue fields mean something else
 * in each Act.
 */
#include "monsters/skills/one_shots.h"

#include "actors/body/battle_util.h"
#include "core/math/lrandom.h"
#include "data/tables/cells.h"
#include "map/grid/map_grid.h"
#include "scene/items/scene_item_burn.h"
#include "skills/bombs/bombs.h"
#include "skills/objects/areas.h"
#include "skills/objects/mines.h"
#include "skills/objects/orbiters.h"
#include "skills/objects/placed_traps.h"
#include "skills/projectiles/homing.h"
#include "skills/projectiles/straight.h"

namespace {
constexpr LFloat shotLead = 0.1_lf;  // world units between a caster and his shots

// The fire lies in the cell and room of actor but counts as the caster's; the two may be the same
// one, as in Skill_Death_Pond. Damage and interval go straight into its fields, as SetSkillData
// isn't given them.
void LayFireUnder(const ActorBase& actor, Ptr<ActorBase> caster, const SkillData& skill, const std::string& effect) {
  Ptr<MapRoom> room = actor.actorData->mapRoom;
  Ptr<SceneItemBurn> fire = Make<SceneItemBurn>(room);
  fire->damageValue = skill.BaseDamage;
  fire->intervalTime = skill.Interval;
  fire->SetSkillData(caster, MapManager::GetGrid(actor.logicPosition), skill.Duration, effect, room);
}
}  // namespace

// Kill comes last because Act still reads caster and skillData. It also runs when Act gave up
// early, for instance on a failed chance.
void OneShotSkill::StartMagic() {
  ShowCasting();
  Act();
  Kill();
}

void OneShotSkill::ReleaseBursts(uint32_t count) const {
  for (uint32_t i = 0; i < count; i++) Release<Burst>(caster->logicPosition);
}

// TakeAny shortens left while done goes up, so the two meet halfway: of 5 in range at most 3 are
// taken, of 4 at most 2, and a lone one is still taken.
void OneShotSkill::ForSomeVictims(const std::function<void(Ptr<ActorBase>)>& act) const {
  Actors left = Victims(caster->logicPosition, ShotRadius());
  for (int done = 0, most = int(skillData->SkillValue1); done < most && done < left.Count(); done++) act(TakeAny(left));
}

// The first ball starts where the caster aims, each other one a further Angle round. The body
// stands in this file, so a skill defined elsewhere can't use it for a new Ball.
template <class Ball>
void OneShotSkill::ReleaseOrbiters() const {
  uint32_t balls = skillData->SkillValue1;
  for (LVector2 outward : Spokes(Aim(), balls, skillData->Angle))
    Release<Ball>(caster->logicPosition + outward * ShotRadius(), outward);
}

void Skill_Burst::Act() {
  caster->PlayAnimation(AnimationName::Skill_Attack1);
  ReleaseBursts(skillData->SkillValue1);
}

void Skill_Immediate_Burst::Act() {
  uint32_t least = skillData->SkillValue1, limit = skillData->SkillValue2, chance = skillData->SkillValue3;
  // A row with 2 and 5 releases 2, 3 or 4 bursts. If the chance fails there are none, though the
  // cast has already been shown.
  if (Happens(chance)) ReleaseBursts(LRandom::Range(least, limit));
}

void Skill_Immediate_Petrified::Act() {
  Actors left = Victims(caster->logicPosition, DamageRadius());
  uint32_t most = skillData->SkillValue1, chance = skillData->SkillValue2;
  // One roll decides for the whole cast, not one for each victim. It stands first, so it is made
  // even with nobody in range.
  if (!Happens(chance) || most == 0 || left.IsEmpty()) return;
  for (uint32_t i = 0; i < most && !left.IsEmpty(); i++) TakeAny(left)->AddBuff(caster, skillData);
  ShowEffect(caster->logicPosition, skillData->MainEffect);
}

void Skill_Immediate_Cast_Line::Act() {
  uint32_t shots = skillData->SkillValue1;
  for (LVector2 direct : Spokes(LVector2::up, shots, skillData->Angle))
    Release<Cast_Base>(caster->logicPosition + direct.Normalized() * shotLead, direct);
}

void Skill_Immediate_Cast_Bouncy::Act() {
  uint32_t chance = skillData->SkillValue4;
  if (!Happens(chance)) return;
  ForSomeVictims([this](Ptr<ActorBase> victim) {
    LVector2 way = victim->logicPosition - caster->logicPosition;
    // Made by hand and not with Release, so that level and followTarget are set before SetData is
    // called.
    Ptr<Cast_Follow_Bouncy> ball = Make<Cast_Follow_Bouncy>(CasterRoom());
    ball->level = skillData->SkillValue2;
    ball->followTarget = victim;
    ball->SetData(caster, skillData, caster->attackPos() + way * shotLead, way, 0);
  });
}

void Skill_Immediate_WaterExplosion::Act() {
  ShowEffect(caster->logicPosition, skillData->MainEffect);
  HurtAround(caster->logicPosition, DamageRadius());
}

void Skill_Immediate_Cast_Line_Rand::Act() {
  uint32_t least = skillData->SkillValue1, limit = skillData->SkillValue2;
  for (uint32_t left = LRandom::Range(least, limit); left > 0; left--) {
    LVector2 direct = RandomOffset(1);
    Release<Cast_Line_Dizzy>(caster->logicPosition + direct.Normalized() * shotLead, direct);
  }
}

// Each leap searches around the last victim, not the caster, so the chain can leave his own
// radius: with radius 4, victims at 2, 5 and 8 units in a line are all reached. The chain is
// settled before anyone is struck, so a strike that kills or moves one can't change who comes
// next.
void Skill_Immediate_ElectricChain::Act() {
  Actors chain;
  int leaps = int(skillData->SkillValue1);
  for (LVector2 at = caster->logicPosition; chain.Count() < leaps;) {
    Ptr<ActorBase> next;
    auto distance = [&](Ptr<ActorBase> actor) { return LVector2::Distance(actor->logicPosition, at); };
    // The comparison is strict, so of two at the same distance the one listed first is taken.
    for (Ptr<ActorBase> actor : Victims(at, DamageRadius()))
      if (!chain.Contains(actor) && (!next || distance(actor) < distance(next))) next = actor;
    // With nobody new in reach the chain stays shorter than SkillValue1.
    if (!next) break;
    chain.Add(next);
    at = next->logicPosition;
  }
  Ptr<ActorBase> previous = caster;
  for (Ptr<ActorBase> link : chain) {
    // The exchange hands out the old link and keeps the new one, so the first bolt starts at the
    // caster and each later one at the victim before.
    ShowBolt(skillData->MainEffect, std::exchange(previous, link)->logicPosition, link->logicPosition);
    Strike(link);
  }
}

void Skill_Immediate_RotateBall::Act() { ReleaseOrbiters<RotateBall>(); }

void Skill_Immediate_RotateElectric::Act() { ReleaseOrbiters<RotateElectric>(); }

void Skill_Immediate_Mine::Act() {
  for (uint32_t i = 0, mines = skillData->SkillValue1; i < mines; i++) Release<Mine>(PlaceNear(caster->logicPosition));
}

void Skill_Immediate_RangeLighting::Act() {
  Actors inRange = Victims(caster->logicPosition, ShotRadius()), struck;
  int most = int(skillData->SkillValue1);
  // With 3 in range and 5 allowed, all 3 are struck without a draw. Otherwise inRange holds at
  // least as many as are drawn, so it can't run dry.
  if (inRange.Count() < most) struck = inRange;
  else
    while (struck.Count() < most) struck.Add(TakeAny(inRange));
  for (Ptr<ActorBase> victim : Backwards(struck)) {
    ShowBolt(skillData->MainEffect, caster->logicPosition, victim->logicPosition);
    Strike(victim, Towards(victim->logicPosition, caster->logicPosition));
  }
}

void Skill_Immediate_FirePond::Act() {
  ForSomeVictims([this](Ptr<ActorBase> victim) { LayFireUnder(*victim, caster, *skillData, skillData->MainEffect); });
}

void Skill_Bomb_Split::Act() { Release<BombSplit>(MapManager::GetPos(MapManager::GetGrid(caster->logicPosition))); }

void Skill_Place_Item::Act() {
  enum : uint32_t { Seeds = 1, Machine, Web, Plant };
  uint32_t kind = skillData->SkillSubType, seeds = skillData->SkillValue1;
  // The kind is part of the loop's condition, so other sub-types skip the seeds. A sub-type
  // outside 1 to 4 places nothing.
  for (uint32_t i = 0; kind == Seeds && i < seeds; i++) Release<ThornsSeeds>(PlaceNear(logicPosition));
  if (kind == Machine) Release<PureMachine>(logicPosition);
  if (kind == Web) Release<SpiderTrap>(logicPosition);
  if (kind == Plant) Release<Snapper>(logicPosition);
}

void Skill_Death_Pond::Act() {
  constexpr uint32_t fire = 1;
  // The fire takes its look from SubEffect here, while Skill_Immediate_FirePond uses MainEffect.
  if (skillData->SkillSubType == fire) LayFireUnder(*caster, caster, *skillData, skillData->SubEffect);
  else Release<PondArea>(caster->logicPosition);
}

void Skill_Death_RoomRange::Act() {
  for (Ptr<ActorBase> ally : BattleUtil::GetFriends(caster))
    if (ally->actorData->cfgVo->MonsterType == skillData->SkillValue1) ally->DeleteBuff(ToUInt(skillData->Buff));
  ShowEffect(caster->logicPosition, skillData->MainEffect, skillData->Duration);
}

void Skill_Death_Create::Act() { ShowEffect(logicPosition, skillData->MainEffect, skillData->Duration); }
