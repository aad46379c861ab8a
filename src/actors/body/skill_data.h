// One usable skill: its row, with times in seconds and distances in world units or cells, and what a cast adds to it.
// A new one is made for every cast.
#pragma once
#include "core/math/lvector.h"
#include "core/simulation/containers.h"
#include "core/simulation/measures.h"
#include "core/simulation/memory.h"
#include "data/tables/actor_tables.h"

class ActorData;

// Features of the second skill system.
struct FeatureData {
  LFloat valueNum1, valueNum2, valueNum3;
  std::string valueStr1, valueStr2, valueStr3;
  Ptr<const SkillFeatureVo> skillFeatureVo;
};

class SkillData {
 public:
  explicit SkillData(const SkillVo& row) : skillVo(&row) {}

  LFloat cdTime;              // logic time when it may be used again
  LFloat castTime = Now();    // the logic time of its cast
  bool actsByItself = false;  // a dress or an item does it, and nobody aims
  Ptr<const SkillVo> skillVo;
  uint32_t Id = skillVo->Id;
  const std::string& Name = skillVo->Name;
  uint32_t Type = skillVo->Type;
  int32_t ReleaseType = skillVo->ReleaseType;
  uint32_t ComboType = skillVo->ComboType;
  uint32_t SkillType = skillVo->SkillType;
  uint32_t SkillSubType = skillVo->SkillSubType;
  uint32_t AttackType = skillVo->AttackType;
  const std::string& Display = skillVo->Display;
  uint32_t IsDamageFly = skillVo->IsDamageFly;
  uint32_t DamageType = skillVo->DamageType;
  LFloat CD = LFloat::Thousandths(skillVo->CD);
  uint32_t SpGet = skillVo->SpGet;
  uint32_t SpCost = skillVo->SpCost;  // whole energy points, 100 MP each
  LFloat DeSpeed = LFloat::Thousandths(skillVo->DeSpeed);
  LFloat Angle = LFloat::Thousandths(skillVo->Angle);
  LFloat Interval = LFloat::Thousandths(skillVo->Interval);
  LFloat Duration = LFloat::Thousandths(skillVo->Duration);
  LFloat ReadyTime = LFloat::Thousandths(skillVo->ReadyTime);
  LFloat Distance = LFloat::Thousandths(skillVo->Distance);
  LFloat ShotRange = LFloat::Thousandths(skillVo->ShotRange);
  LFloat FlyTime = LFloat::Thousandths(skillVo->FlyTime);
  LFloat DamageRange = LFloat::Thousandths(skillVo->DamageRange);
  LFloat BulletSpeed = LFloat::Thousandths(skillVo->BulletSpeed);
  LFloat TrackValue = LFloat::Thousandths(skillVo->TrackValue);
  uint32_t AddHp = skillVo->AddHp;
  uint32_t SkillValue1 = skillVo->SkillValue1;
  uint32_t SkillValue2 = skillVo->SkillValue2;
  uint32_t SkillValue3 = skillVo->SkillValue3;
  uint32_t SkillValue4 = skillVo->SkillValue4;
  uint32_t MianElement = skillVo->MianElement;
  const std::string& BaseDamage = skillVo->BaseDamage;
  uint32_t ChargeRange = skillVo->ChargeRange;
  LFloat ChargeDamage = LFloat::Thousandths(skillVo->ChargeDamage);
  LFloat ChargeTime = LFloat::Thousandths(skillVo->ChargeTime);
  const std::string& SelfBuff = skillVo->SelfBuff;
  const std::string& Buff = skillVo->Buff;
  const std::string& BuffFigure = skillVo->BuffFigure;
  const std::string& AimEffect = skillVo->AimEffect;
  const std::string& PreEffect = skillVo->PreEffect;
  const std::string& CastEffect = skillVo->CastEffect;
  const std::string& HitEffect = skillVo->HitEffect;
  const std::string& MissEffect = skillVo->MissEffect;
  const std::string& MainEffect = skillVo->MainEffect;
  const std::string& SubEffect = skillVo->SubEffect;
  const std::string& BombEffect = skillVo->BombEffect;
  const std::string& MusicStart = skillVo->MusicStart;
  const std::string& MusicLoop = skillVo->MusicLoop;
  const std::string& MusicOver = skillVo->MusicOver;
  const std::string& MusicHit = skillVo->MusicHit;
  LFloat EventTime = LFloat::Thousandths(skillVo->EventTime);
  const SkillLookVo* look = SkillLookCFG::items.Find(Id);  // none for most

  // The second skill system's own; no row fills them.
  std::string ExtraValue, ExtraValue2;
  LFloat TimeAdd, PowerAdd, DamageAdd, FindRange, Size;
  int32_t IsRotate = 0, PressType = 0, TargetType = 0, MoveWay = 0, FollowType = 0;
  bool FollowsCaster() const { return FollowType == 1; }
  LFloat MoveSpeed;
  std::string MoveExtraValue;
  LFloat DurationTime, SkillActionTime, AttackDistance;
  std::string Release;
  int32_t SubSkillRelease = 0, ReadySpeed = 0;
  std::string ReadyAction;
  int32_t ActSpeed = 0;
  std::string SkillAction, DamageRangeEffect, ShadowEffect;
  bool isOver = false, isInitDirect = false;
  Ptr<SkillData> subSkillData;
  List<Ptr<const SkillFeatureVo>> skillFeatures;
  OrderedMap<int32_t, Ptr<FeatureData>> featureDatas;
  LVector2 direct;
};

// A skill that works by itself on its owner.
class PassiveSkillData {
 public:
  PassiveSkillData(Ptr<ActorData> actorData, const PassiveSkillVo& passiveSkillVo);
  void UpdateLogic();

  Ptr<const PassiveSkillVo> passiveSkillVo;
  Ptr<ActorData> actorData;
  int32_t count = -1;
  bool flag = false;  // its attributes are added now
  LFloat time;

 private:
  void SwitchByHp();
  void SurviveWithOneHp();
  void AddByMonsterCount();
};
