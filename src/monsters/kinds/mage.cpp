/*
 * Runs a boss who stands and fires bursts of random spells, and the weather of his second stage.
 * The fight waits until the appearance has set startAI. Decide moves the stages on, Burst counts
 * casts and rests, and ChooseWeather sets curWeatherType through delayed calls. The logic update
 * turns that type into buffs or pushes, while the render update only reads it to show or drop the
 * effect.
 */
#include "monsters/kinds/mage.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "actors/body/heroes.h"
#include "actors/hero/actor_player.h"
#include "actors/hits/damage_math.h"
#include "core/services/animation_name.h"
#include "core/services/camera_manager.h"
#include "data/player/client_data.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "skills/skill_views.h"

namespace {
constexpr int skillsPerStage = 6, sandSkill = 12, rainSkill = 13;
constexpr LFloat weatherPose = 2;      // seconds
constexpr LFloat windPush = 0.004_lf;  // world units a second and level
}  // namespace

void MonsterMageBoss::Init() {
  currBossStatus = BossStatus::Stage1;
  ShowBossAppear("99", [this] { startAI = true; });
}

void MonsterMageBoss::UpdateLogic() {
  if (!startAI) UpdateAction();
  if (curWeatherType != WeatherType::None && !actorData->isDead && IsDue(weathEffectTime, 1)) WeatherUpdateEffect();
  if (startAI) StarMonster::UpdateLogic();
}

void MonsterMageBoss::Decide() {
  // BeginStage2 sets the stage in between, so both tests below fail and he casts no burst until
  // its delay is over.
  if (currBossStatus == BossStatus::Stage1 && CurrHp(0, 0.5_lf)) BeginStage2();
  if (currBossStatus == BossStatus::Stage1) Burst(0, Tuning::StillmasterRest);
  if (currBossStatus != BossStatus::Stage2) return;
  Burst(skillsPerStage, Tuning::StillmasterShortRest);
  ChooseWeather();
}

void MonsterMageBoss::BeginStage2() {
  currBossStatus = BossStatus::Stage1ToStage2;
  // Casts of the first stage must not shorten the first burst of the second.
  skillReleaseCount = 0;
  Cast(actorData->skills.Count() - 1);
  DelayDo(2, [this] {
    if (actorData->isDead) return;
    ChooseWeather();
    currBossStatus = BossStatus::Stage2;
  });
}

void MonsterMageBoss::Burst(int firstSkill, const char* restKey) {
  // With a limit of 3, three calls cast and the next one starts the rest. The rest is written into
  // attackInterval, the same time that spaces the casts.
  if (skillReleaseCount >= ParameterInt(Tuning::StillmasterCasts)) {
    Daze();
    attackInterval = Now() + Milli(ParameterUInt(restKey));
    skillReleaseCount = 0;
    return;
  }
  if (!IsDue(attackInterval, Milli(ParameterUInt(Tuning::StillmasterCastInterval)))) return;
  targetObject = BattleUtil::FindEnemy(this, logicPosition, 10);
  if (!targetObject) return;
  movement->Stop();
  // Draws 0 to 5, so a firstSkill of 6 gives skills 6 to 11.
  Cast(firstSkill + LRandom::Range(0, skillsPerStage));
  skillReleaseCount++;
}

// He draws one also when nothing comes of it.
void MonsterMageBoss::ChooseWeather() {
  auto weather = WeatherType(LRandom::Range(1, 4));
  // The flag stays up from the call to the end of the weather, so only one is under way at a time.
  if (std::exchange(isWeatherCalled, true)) return;
  PlayAnimation(AnimationName::Weather);
  DelayDo(weatherPose, [this, weather] { curWeatherType = weather; });
  // Both delays count from now: a setting of 8000 gives weather from second 2 to second 10.
  DelayDo(weatherPose + Milli(ParameterUInt(Tuning::StillmasterWeather)), [this] {
    curWeatherType = WeatherType::None;
    isWeatherCalled = false;
  });
}

void MonsterMageBoss::WeatherUpdateEffect() {
  if (curWeatherType == WeatherType::Wind) return ColdWind();
  BuffEnemies(curWeatherType == WeatherType::Rain ? rainSkill : sandSkill);
}

void MonsterMageBoss::BuffEnemies(int skill) {
  List<Ptr<ActorBase>> enemies = BattleUtil::GetEnemys(this);
  for (int i = enemies.Count() - 1; i >= 0; i--) enemies[i]->AddBuff(this, actorData->skills[skill]);
}

void MonsterMageBoss::ColdWind() {
  if (Now() > changeWindDirectTime) {
    changeWindDirectTime = Now() + LRandom::Range(15, 30);
    windLevel = LRandom::Range(1, 4);
    windDir = DrawChance() <= 5000 ? 1 : -1;
    // UpdateRenderPosition then builds the effect anew for the level and direction just drawn.
    DestroyView(weatherFx);
  }
  WindMoveActor();
}

void MonsterMageBoss::WindMoveActor() {
  // Applied once a second: level 3 with windDir 1 moves a hero by (0.012, -0.012).
  LVector2 windMoveOffset = LVector2(windPush * windDir, -windPush) * windLevel;
  ForEachHero([&](ActorBase& hero) {
    const ActorData& record = *hero.actorData;
    if (!record.isDead && record.mapRoom == actorData->mapRoom) hero.UpdatePosition(windMoveOffset);
  });
}

void MonsterMageBoss::UpdateRenderPosition(float interpolation) {
  StarMonster::UpdateRenderPosition(interpolation);
  bool isToSee = view && !actorData->isDead && ClientData::IsIn(actorData->mapRoom);
  if (!isToSee || curWeatherType == WeatherType::None) DestroyView(weatherFx);
  else if (!weatherFx) ShowWeather();
}

void MonsterMageBoss::ShowWeather() {
  constexpr Vec3 inFront{0, 0, 1};
  if (curWeatherType != WeatherType::Wind) {
    const char* name = curWeatherType == WeatherType::Rain ? "W0B_Rain" : "W0B_Dust";
    weatherFx = BattleFeedback::HeldEffect(ClientData::actorPlayer->view, name, inFront);
  } else if (windLevel != 0) {
    std::string name =
        "W2BossWindLv" + std::to_string(windLevel) + (windDir > 0 ? "Left" : "Right");  // whence it blows
    weatherFx = BattleFeedback::HeldEffect(CameraManager::Instance()->trans, name, inFront);
  }
}

void MonsterMageBoss::DamageDie() {
  StarMonster::DamageDie();
  DeathBlast();
}

void MonsterMageBoss::OnRemoved() {
  StarMonster::OnRemoved();
  // The effect hangs on the player's view or the camera, not on his own view, so it has to be
  // taken down here.
  DestroyView(weatherFx);
}
