// The mage casts bursts of spells from where he stands. Below half of his health he learns new ones, and makes weather.
// His skills: 0 to 5 and 6 to 11 for the two stages, 12 and 13 the buffs of sand and rain, the last one for the change.
#pragma once
#include "monsters/actor_boss.h"

class MonsterMageBoss : public StarMonster {
 public:
  using StarMonster::StarMonster;
  enum class BossStatus { None, Stage1, Stage1ToStage2, Stage2 };
  enum class WeatherType { None, Rain, Sand, Wind };

  BossStatus currBossStatus = BossStatus::None;
  WeatherType curWeatherType = WeatherType::None;

  void Init() override;
  void UpdateLogic() override;
  void UpdateRenderPosition(float interpolation) override;
  void Decide() override;
  void DamageDie() override;
  void OnRemoved() override;

 private:
  void BeginStage2();
  void Burst(int firstSkill, const char* restKey);
  void ChooseWeather();
  void WeatherUpdateEffect();
  void BuffEnemies(int skill);
  void ColdWind();
  void WindMoveActor();
  void ShowWeather();

  bool startAI = false, isWeatherCalled = false;
  int skillReleaseCount = 0;  // in this burst
  int windLevel = 0, windDir = 0;
  LFloat changeWindDirectTime, weathEffectTime;
  Handle<Node> weatherFx;  // before the eyes of who is in his room
};
