/*
 * Lets monsters react to earthquakes, and bombs go off by a fuse. A quake event carries a room;
 * HearQuake compares it with the monster's own and, while it lives, calls ShakeTrigger, where each
 * kind gives its answer. A kind with an Init of its own must call QuakeMonster::Init, or it never
 * hears a quake. The bombs at the end rely on LightFuse instead.
 */
#include "monsters/kinds/miners.h"

#include "actors/hits/damage_math.h"
#include "core/services/animation_name.h"
#include "core/services/event_type.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "skills/skill_util.h"

namespace {
// It gets one try: whoever is casting at that moment lives on.
void LightFuse(Ptr<ActorBase> bomb) {
  // ParameterValue is text in milliseconds: "3000" burns for 3 seconds.
  bomb->DelayDo(Milli(ToUInt(bomb->actorData->cfgVo->ParameterValue)), [bomb] {
    if (!bomb->actorData->isDead && !bomb->skillBase) bomb->DamageDie();
  });
}
}  // namespace

void QuakeMonster::Init() { EventSystem::AddEvent(EventType::World7Shake, {this, &QuakeMonster::HearQuake}); }

void QuakeMonster::OnRemoved() {
  MonsterCommon::OnRemoved();
  EventSystem::RemoveEvent(EventType::World7Shake, {this, &QuakeMonster::HearQuake});
}

void QuakeMonster::HearQuake(const EventData& event) {
  if (event.data.Get<Ptr<MapRoom>>() == actorData->mapRoom && !actorData->isDead) ShakeTrigger();
}

void MonsterBurstBomb::Decide() {
  if (RunsScared() || !FindTarget()) return;
  SelectSkill(1) && MayAttack() ? Attack() : Idle();
}

void MonsterBurstBomb::ShakeTrigger() {
  // A quake in the middle of a cast is ignored, not saved up.
  if (!skillBase) Cast(0, SkillUtil::instantly);
}

void MonsterC4Bomber::ShakeTrigger() {
  if (!skillBase) Cast(0);
}

void MonsterC4Bomber::Die() {
  QuakeMonster::Die();
  // The list is emptied before the first pet dies, so nothing that their deaths do to pets can
  // disturb the loop.
  for (Ptr<ActorBase> pet : std::exchange(pets, {}))
    if (!pet->actorData->isDead) pet->DamageDie();
}

void MonsterMinerForeman::Init() {
  QuakeMonster::Init();
  if (!actorData->isCallActor) AddBuff(this, actorData->cfgVo->ParameterValue);
}

void MonsterMinerForeman::ShakeTrigger() {
  if (Ptr<BuffData> sleep = GetBuffByType(BuffType::Sleep)) DeleteBuff(sleep->buffVo->Id);
}

void MonsterMinerForeman::SetDizzy(bool bol, const void* holder) {
  QuakeMonster::SetDizzy(bol, holder);
  // Goes by isDizzy after the base call and not by bol, as another holder may still keep him
  // dizzy.
  if (!actorData->isDead) PlayAnimation(actorData->isDizzy ? AnimationName::Sleep : AnimationName::Idle);
}

void MonsterPrisonerMiner::Init() {
  QuakeMonster::Init();
  SetArmour(true);
}

void MonsterPrisonerMiner::SetArmour(bool isOn) {
  // Does nothing if he is already as wanted, so Decide may call it each time. This holds only
  // while the buff of DiggerBuff is of the type tested here.
  if (isOn == HasBuffType(BuffType::DefendDamagePer)) return;
  uint32_t armour = ParameterUInt(Tuning::DiggerBuff);
  isOn ? AddBuff(this, armour, plainBuffFigure) : DeleteBuff(armour);
}

void MonsterPrisonerMiner::Decide() {
  // Comes before Hunt, whose Attack takes the armour off again.
  SetArmour(true);
  constexpr Tactics::Step stand = &ActorMonster::Daze;
  if (!RunsScared()) Hunt({.withoutTarget = nullptr, .withoutSkill = stand, .outOfReach = stand, .waiting = stand});
}

void MonsterPrisonerMiner::Attack() {
  SetArmour(false);
  QuakeMonster::Attack();
}

void MonsterPrisonerMiner::ShakeTrigger() {
  AddBuff(nullptr, actorData->cfgVo->ParameterValue);
  SetArmour(false);
}

void MonsterPrisonerMiner::SetDizzy(bool bol, const void* holder) {
  QuakeMonster::SetDizzy(bol, holder);
  if (!actorData->isDead) PlayAnimation(actorData->isDizzy ? AnimationName::Idle2 : AnimationName::Idle);
}

void MonsterChaseBomb::Init() { LightFuse(this); }

void MonsterChaseBomb::Decide() {
  if (FindTarget() && !RunsScared()) MoveTo();
}

void MonsterDelayKillSelf::Init() {
  DelayDo(1, [this] {
    // A fuse of 800 ms has already killed it by now, hence the test.
    if (!actorData->isDead) Cast(0);
  });
  LightFuse(this);
}
