// Who fights and how: actors, skills, element combinations and recipes.
#pragma once
#include "data/table.h"

// One row per hero, monster, boss and helper.
struct ActorVo {
  // A row that is merely default-constructed holds 0 in each number and an empty text in each
  // string, so neither proves that the table gave a value.
  uint32_t Id = 0, Type = 0;
  std::string ActionStates;
  // Unsigned, so an offset can't be negative here, and a subtraction that goes below zero wraps: 3
  // - 5 gives 4294967294. Convert to LFloat before reckoning with signs.
  uint32_t MonsterType = 0, AttackPosOffsetX = 0, AttackPosOffsetY = 0, ColliderSize = 0, ColliderOffsetX = 0,
           ColliderOffsetY = 0;
  std::string Name, GetHitAudio, DieAudio, FallAudio;
  uint32_t Mass = 0, Fly = 0;
  std::string KillerIcon, MonsterIcon, ResName, Skills;
  uint32_t DeadSkill = 0;
  std::string WeaknessAttribute, ImmuneAttribute, ParameterValue;
  // Cells refuses an unsigned column when compiling. A range in thousandths of a cell goes through
  // MilliCells: 5000 gives 5 cells, which is 1 world unit.
  uint32_t MaxHp = 0, MaxMp = 0, RecoverHp = 0, RecoverMp = 0, MoveSpeed = 0, AttackInterval = 0, PatrolRange = 0,
           FindRange = 0;
  std::string Drop, ImmuneBuff;
  // Ten pairs of a number and its Reduce. One more buff takes two members here and both names in
  // COLUMNS. They aren't sorted: 119 and 124 stand after 412.
  uint32_t Buff101 = 0, Buff101Reduce = 0, Buff102 = 0, Buff102Reduce = 0, Buff103 = 0, Buff103Reduce = 0, Buff107 = 0,
           Buff107Reduce = 0, Buff123 = 0, Buff123Reduce = 0, Buff411 = 0, Buff411Reduce = 0, Buff412 = 0,
           Buff412Reduce = 0, Buff119 = 0, Buff119Reduce = 0, Buff124 = 0, Buff124Reduce = 0, Buff602 = 0,
           Buff602Reduce = 0;
  // Names the members in the order of their declaration, as the other rows in this header do too.
  // A member added above but forgotten here is still valid C++; it just isn't listed as a column.
  COLUMNS(Id, Type, ActionStates, MonsterType, AttackPosOffsetX, AttackPosOffsetY, ColliderSize, ColliderOffsetX,
          ColliderOffsetY, Name, GetHitAudio, DieAudio, FallAudio, Mass, Fly, KillerIcon, MonsterIcon, ResName, Skills,
          DeadSkill, WeaknessAttribute, ImmuneAttribute, ParameterValue, MaxHp, MaxMp, RecoverHp, RecoverMp, MoveSpeed,
          AttackInterval, PatrolRange, FindRange, Drop, ImmuneBuff, Buff101, Buff101Reduce, Buff102, Buff102Reduce,
          Buff103, Buff103Reduce, Buff107, Buff107Reduce, Buff123, Buff123Reduce, Buff411, Buff411Reduce, Buff412,
          Buff412Reduce, Buff119, Buff119Reduce, Buff124, Buff124Reduce, Buff602, Buff602Reduce)
};
// The table's name, its row type and the member that is the key.
class ActorCFG : public Table<"Actor", ActorVo, &ActorVo::Id> {};

// One row per skill of heroes, monsters, traps and items.
struct SkillVo {
  uint32_t Id = 0;
  std::string Name, Description;
  uint32_t Type = 0;
  // The only signed number of this row. Compared with an unsigned one it is converted, and -1
  // turns into 4294967295.
  int32_t ReleaseType = 0;
  uint32_t ComboType = 0, SkillType = 0, SkillSubType = 0, AttackType = 0;
  std::string Display;
  // Where a column counts thousandths, Milli keeps the fraction: 1500 gives 1.5, while dividing
  // the column itself by 1000 would give 1.
  uint32_t IsDamageFly = 0, DamageType = 0, CD = 0, SpGet = 0, SpCost = 0, DeSpeed = 0, Angle = 0, Interval = 0,
           Duration = 0, ReadyTime = 0, Distance = 0, ShotRange = 0, FlyTime = 0, DamageRange = 0, BulletSpeed = 0,
           TrackValue = 0, AddHp = 0, SkillValue1 = 0, SkillValue2 = 0, SkillValue3 = 0, SkillValue4 = 0,
           MianElement = 0;
  // Text, unlike ChargeDamage, so it has to be parsed before anything can reckon with it.
  std::string BaseDamage;
  uint32_t ChargeRange = 0, ChargeDamage = 0, ChargeTime = 0;
  std::string SelfBuff, Buff, BuffFigure, AimEffect, PreEffect, CastEffect, HitEffect, MissEffect, MainEffect,
      SubEffect, BombEffect, MusicStart, MusicLoop, MusicOver, MusicHit;
  uint32_t EventTime = 0;
  COLUMNS(Id, Name, Description, Type, ReleaseType, ComboType, SkillType, SkillSubType, AttackType, Display,
          IsDamageFly, DamageType, CD, SpGet, SpCost, DeSpeed, Angle, Interval, Duration, ReadyTime, Distance,
          ShotRange, FlyTime, DamageRange, BulletSpeed, TrackValue, AddHp, SkillValue1, SkillValue2, SkillValue3,
          SkillValue4, MianElement, BaseDamage, ChargeRange, ChargeDamage, ChargeTime, SelfBuff, Buff, BuffFigure,
          AimEffect, PreEffect, CastEffect, HitEffect, MissEffect, MainEffect, SubEffect, BombEffect, MusicStart,
          MusicLoop, MusicOver, MusicHit, EventTime)
};
class SkillCFG : public Table<"Skill", SkillVo, &SkillVo::Id> {};

// Which skill a hero's chosen elements give; the first row that fits wins.
struct SkillComboVo {
  std::string Command;
  uint32_t ComboType = 0, SkillId = 0, Career = 0, Switch = 0;
  COLUMNS(Command, ComboType, SkillId, Career, Switch)
};
// The only table here without a key member, so a Command may stand in several rows. Their order is
// part of the rules: moving a row can change which skill comes out.
class SkillComboCFG : public Table<"SkillCombo", SkillComboVo> {};

// The cells of the skill window, in the order shown.
struct ElementSortVo {
  std::string Command, Id;
  COLUMNS(Command, Id)
};
// The key is the text Command. Id is text as well, but not the key.
class ElementSortCFG : public Table<"ElementSort", ElementSortVo, &ElementSortVo::Command> {};

// Recipes that replace a hero's skill for three elements; the id is also the item's.
struct SkillRecipeVo {
  uint32_t Id = 0;
  std::string Command;
  uint32_t SkillSort = 0, SkillType = 0, SkillStar = 0, Type = 0, IsShow = 0;
  std::string Loot1, Loot2;
  // The skill that the recipe gives. Id above is the recipe's own key, so only this one belongs in
  // a lookup in SkillCFG.
  uint32_t SkillId = 0;
  std::string Cost;
  COLUMNS(Id, Command, SkillSort, SkillType, SkillStar, Type, IsShow, Loot1, Loot2, SkillId, Cost)
};
class SkillRecipeCFG : public Table<"SkillRecipe", SkillRecipeVo, &SkillRecipeVo::Id> {};

// Looks of the second skill system.
struct SkillFeatureVo {
  int32_t Id = 0, Lv = 0;
  std::string NameId;
  int32_t Type = 0, Rare = 0;
  std::string Icon, DesId, Parameter, Buff, FeatureEffect, MainEffect;
  COLUMNS(Id, Lv, NameId, Type, Rare, Icon, DesId, Parameter, Buff, FeatureEffect, MainEffect)
};
// Two members make the key: Id 7 at Lv 1 and Id 7 at Lv 2 are different rows, and an Id alone
// doesn't single one out.
class SkillFeatureCFG : public Table<"SkillFeature", SkillFeatureVo, &SkillFeatureVo::Id, &SkillFeatureVo::Lv> {};

// Read at start-up; nothing uses it yet.
struct PassiveSkillVo {
  // Name is a number here, not text as in ActorVo and SkillVo.
  int32_t Id = 0, Level = 0, Name = 0;
  std::string DesId;
  int32_t ElementType = 0, Type = 0, SubType = 0;
  std::string ParameterValue1, ParameterValue2, ParameterValue3;
  COLUMNS(Id, Level, Name, DesId, ElementType, Type, SubType, ParameterValue1, ParameterValue2, ParameterValue3)
};
// Level completes the key here, as Lv does for SkillFeatureCFG.
class PassiveSkillCFG : public Table<"PassiveSkill", PassiveSkillVo, &PassiveSkillVo::Id, &PassiveSkillVo::Level> {};

// Leaves of the monsters' behaviour trees.
struct ActionVo {
  uint32_t Id = 0, ActTime = 0;
  std::string Anim;
  uint32_t Type = 0, Speedrate = 0, Value = 0;
  COLUMNS(Id, ActTime, Anim, Type, Speedrate, Value)
};
class ActionCFG : public Table<"Action", ActionVo, &ActionVo::Id> {};

// Branches of the monsters' behaviour trees.
struct ActionStatesVo {
  uint32_t Id = 0, PreActor = 0;
  // Actions is text, while the key of ActionCFG is a number: it must be taken apart and converted
  // before a leaf can be looked up.
  std::string Condition, Actions;
  uint32_t RepeatCheck = 0, ActionRepeat = 0;
  // Signed, unlike the row's other numbers. Milli takes an unsigned value, so -1 handed to it
  // would arrive as 4294967295; test the sign first.
  int32_t RepeatCd = 0;
  std::string EndCondition;
  COLUMNS(Id, PreActor, Condition, Actions, RepeatCheck, ActionRepeat, RepeatCd, EndCondition)
};
class ActionStatesCFG : public Table<"ActionStates", ActionStatesVo, &ActionStatesVo::Id> {};
