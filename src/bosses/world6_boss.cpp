/*
 * Drives two bosses who keep each other from dying. Once started, each holds the other in
 * relationBoss, and KillActor asks that twin's state to choose between lying down and real death.
 * LieDown sets weak, which stops Decide, and a delayed Relife clears it again.
 */
#include "bosses/world6_boss.h"

#include "actors/body/battle_util.h"
#include "actors/hits/damage_math.h"
#include "core/services/animation_name.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"

// The first twin makes the entrance for both.
void World6Boss::Init() {
  auto start = [this] {
    FindAnotherBoss();
    startAI = true;
  };
  auto type = ActorType(actorData->cfgVo->Type);
  if (type == ActorType::Boss) ShowBossAppear("6", start);
  if (type == ActorType::Boss2) After(3, start);
}

std::string World6Boss::BannerName() const { return LanguageManager::GetText(Texts::TickAndTock); }

void World6Boss::FindAnotherBoss() {
  for (Ptr<ActorBase> unit : BattleUtil::GetAllUnits(actorData->mapRoom))
    if (Ptr<World6Boss> twin = As<World6Boss>(unit); twin && twin->actorData->cfgVo->Type != actorData->cfgVo->Type)
      relationBoss = twin;
}

void World6Boss::Decide() {
  if (startAI && !weak) Hunt();
}

void World6Boss::KillActor(Ptr<ActorBase> caster) {
  bool isAlone = !relationBoss || relationBoss->actorData->isDead;
  // The first to fall lies down. If the second falls while weak is still set on the first, both
  // die, through ReallyDie, which passes this test by.
  if (!isAlone && !relationBoss->weak) return LieDown();
  ReallyDie(caster);
  if (!isAlone) relationBoss->ReallyDie(caster);
}

void World6Boss::LieDown() {
  // A twin who lies already keeps his first timer; a second blow does not start another.
  if (std::exchange(weak, true)) return;
  actorData->currHp = 0;
  UpdateHp();
  actorData->isImmune.Set(true, this);
  CancleSkill();
  movement->Stop();
  PlayAnimation(AnimationName::Broken);
  After(Milli(ParameterUInt(Tuning::TwinLiesDown)), [this] { Relife(); });
}

void World6Boss::Relife() {
  weak = false;
  actorData->isImmune.Set(false, this);
  // The share is in thousandths: 500 of a maximum of 2000 gives 1000.
  actorData->currHp = Scaled(actorData->maxHp, Milli(ParameterUInt(Tuning::TwinHealthOnRising)));
  PlayAnimation(AnimationName::Idle);
  ShowEffect("Neture_SummonOut");
  UpdateHp();
}
