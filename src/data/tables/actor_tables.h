// Who fights and how: actors, skills, element combinations and recipes.
#pragma once
#include "data/tables/table.h"

enum class ActorType { None, Player, Boss, Stand, PlayerGhost, Npc, Boss2, MiniBoss };

// One row per hero, monster, boss and helper.
struct ActorVo {
  uint32_t Id = 0;
  uint32_t Type = 0;                                                    // ActorType
  std::string ActionStates;                                             // branches of the behaviour tree, "," between
  uint32_t MonsterType = 0;                                             // picks the class
  uint32_t AttackPosOffsetX = 0, AttackPosOffsetY = 0;                  // where shots start, 1/1000 world unit
  uint32_t ColliderSize = 0, ColliderOffsetX = 0, ColliderOffsetY = 0;  // circle, 1/1000 world unit
  std::string Name;                                                     // text key
  std::string GetHitAudio, DieAudio, FallAudio;                         // sounds by name; empty: none
  uint32_t Mass = 0;                                                    // 3: never pushed back
  uint32_t Fly = 0;                                                     // 1: over traps, grass and water
  std::string KillerIcon;                                               // in the atlas HeadIcon
  std::string MonsterIcon;
  std::string ResName;                             // figure
  std::string Skills;                              // "," between; some classes use them by position
  uint32_t DeadSkill = 0;                          // cast on death
  std::string WeaknessAttribute, ImmuneAttribute;  // elements, "," between
  std::string ParameterValue;                      // read by the class of MonsterType
  uint32_t MaxHp = 0;
  uint32_t MaxMp = 0;                       // 100 are one energy
  uint32_t RecoverHp = 0, RecoverMp = 0;    // a second
  uint32_t MoveSpeed = 0;                   // 1000: 3.8 cells a second for foes, 5.3 for heroes
  uint32_t AttackInterval = 0;              // ms
  uint32_t PatrolRange = 0, FindRange = 0;  // 1/1000 cell
  std::string Drop;                         // "|" between; a row in DropBoss replaces it
  std::string ImmuneBuff;                   // "|" between
  // build-up that a buff of type 101 needs; what it loses a second; so for the others
  uint32_t Buff101 = 0, Buff101Reduce = 0, Buff102 = 0, Buff102Reduce = 0, Buff103 = 0, Buff103Reduce = 0, Buff107 = 0,
           Buff107Reduce = 0, Buff123 = 0, Buff123Reduce = 0, Buff411 = 0, Buff411Reduce = 0, Buff412 = 0,
           Buff412Reduce = 0, Buff119 = 0, Buff119Reduce = 0, Buff124 = 0, Buff124Reduce = 0, Buff602 = 0,
           Buff602Reduce = 0;
  COLUMNS(Id, Type, ActionStates, MonsterType, AttackPosOffsetX, AttackPosOffsetY, ColliderSize, ColliderOffsetX,
          ColliderOffsetY, Name, GetHitAudio, DieAudio, FallAudio, Mass, Fly, KillerIcon, MonsterIcon, ResName, Skills,
          DeadSkill, WeaknessAttribute, ImmuneAttribute, ParameterValue, MaxHp, MaxMp, RecoverHp, RecoverMp, MoveSpeed,
          AttackInterval, PatrolRange, FindRange, Drop, ImmuneBuff, Buff101, Buff101Reduce, Buff102, Buff102Reduce,
          Buff103, Buff103Reduce, Buff107, Buff107Reduce, Buff123, Buff123Reduce, Buff411, Buff411Reduce, Buff412,
          Buff412Reduce, Buff119, Buff119Reduce, Buff124, Buff124Reduce, Buff602, Buff602Reduce)
};
class ActorCFG : public Table<"Actor", ActorVo, &ActorVo::Id> {};

// What a skill is to the fight.
struct SkillRole {
  // Main and Slow: the caster walks at DeSpeed. Only Main sets off dresses. Pond wets or muddies the ground.
  enum : uint32_t { None, Main, Slow, Pond = 27 };
};
// From how many elements a skill is made. Of those for one held element the row in SkillCombo says Held, the skill's
// own one Pressed.
struct ComboType {
  enum : uint32_t { Held, OneElement, TwoElements, ThreeElements, Pressed, OnlyWhenAskedFor };
};
struct AttackType {
  enum : uint32_t { Close = 1, FromAfar };
};
struct DamageType {
  enum : uint32_t { All = 1, AllButCaster, Foes, Friends, FriendsButCaster };
};

// One row per skill of heroes, monsters, traps and items.
struct SkillVo {
  uint32_t Id = 0;
  std::string Name, Description;  // text keys
  uint32_t Type = 0;              // SkillRole
  int32_t ReleaseType = 0;
  uint32_t ComboType = 0;                    // ComboType
  uint32_t SkillType = 0, SkillSubType = 0;  // together they pick the class
  uint32_t AttackType = 0;                   // AttackType
  std::string Display;                       // what it does to the ground, "," between: 1 fire, 2 water, 3 cold
  uint32_t IsDamageFly = 0;                  // reaches flyers
  uint32_t DamageType = 0;                   // DamageType
  uint32_t CD = 0;                           // ms
  uint32_t SpGet = 0;                        // energy for each hit, 100 are one
  uint32_t SpCost = 0;                       // whole energies
  uint32_t DeSpeed = 0;                      // speed while casting, permille
  uint32_t Angle = 0;                        // 1/1000 degree
  uint32_t Interval = 0, Duration = 0, ReadyTime = 0;  // ms
  uint32_t Distance = 0;                               // foes come as near as this, 1/1000 cell
  uint32_t ShotRange = 0;                              // 1/1000 cell
  uint32_t FlyTime = 0;                                // ms
  uint32_t DamageRange = 0;                            // 1/1000 cell
  uint32_t BulletSpeed = 0;                            // 1000: 21 cells a second
  uint32_t TrackValue = 0;                             // 5000 turns straight to the target
  uint32_t AddHp = 0;                                  // permille of the caster's health, for some classes points
  uint32_t SkillValue1 = 0, SkillValue2 = 0, SkillValue3 = 0, SkillValue4 = 0;  // read by the class
  uint32_t MianElement = 0;                                                     // main element
  std::string BaseDamage;  // element_amount_amount, "|" between; element 0 is plain
  uint32_t ChargeRange = 0;
  uint32_t ChargeDamage = 0;  // more at full charge, permille
  uint32_t ChargeTime = 0;    // ms; 0: no charging
  std::string SelfBuff;       // on the caster, "|" between
  std::string Buff;           // on who is hit, "|" between
  std::string BuffFigure;     // build-up each of them brings; empty: 100
  // effects by name
  std::string AimEffect, PreEffect, CastEffect, HitEffect, MissEffect, MainEffect, SubEffect, BombEffect;
  std::string MusicStart, MusicLoop, MusicOver, MusicHit;  // sounds by name
  uint32_t EventTime = 0;                                  // ms from the strike to its effect
  COLUMNS(Id, Name, Description, Type, ReleaseType, ComboType, SkillType, SkillSubType, AttackType, Display,
          IsDamageFly, DamageType, CD, SpGet, SpCost, DeSpeed, Angle, Interval, Duration, ReadyTime, Distance,
          ShotRange, FlyTime, DamageRange, BulletSpeed, TrackValue, AddHp, SkillValue1, SkillValue2, SkillValue3,
          SkillValue4, MianElement, BaseDamage, ChargeRange, ChargeDamage, ChargeTime, SelfBuff, Buff, BuffFigure,
          AimEffect, PreEffect, CastEffect, HitEffect, MissEffect, MainEffect, SubEffect, BombEffect, MusicStart,
          MusicLoop, MusicOver, MusicHit, EventTime)
};
class SkillCFG : public Table<"Skill", SkillVo, &SkillVo::Id> {};

// The few skills that look unlike the others of their class.
struct SkillLookVo {
  uint32_t Id = 0;         // skill
  std::string Pose;        // a foe's gesture, wound up with "_Ready" behind; empty: Skill_Attack1
  uint32_t IsUpright = 0;  // what flies looks left or right, and never tilts
  COLUMNS(Id, Pose, IsUpright)
};
class SkillLookCFG : public Table<"SkillLook", SkillLookVo, &SkillLookVo::Id> {};

// Which skill a hero's chosen elements give; the first row that fits wins.
struct SkillComboVo {
  std::string Command;     // elements, "," between
  uint32_t ComboType = 0;  // ComboType
  uint32_t SkillId = 0;
  uint32_t Career = 0;  // hero
  uint32_t Switch = 0;  // 0: off
  COLUMNS(Command, ComboType, SkillId, Career, Switch)
};
class SkillComboCFG : public Table<"SkillCombo", SkillComboVo> {};

// The cells of the skill window, in the order shown.
struct ElementSortVo {
  std::string Command, Id;
  COLUMNS(Command, Id)
};
class ElementSortCFG : public Table<"ElementSort", ElementSortVo, &ElementSortVo::Command> {};

struct RecipeType {
  enum : uint32_t { MustBeFound, KnownFromTheStart };
};

// Recipes that replace a hero's skill for three elements; the id is also the item's.
struct SkillRecipeVo {
  uint32_t Id = 0;
  std::string Command;  // as in ElementSort
  uint32_t SkillSort = 0;
  uint32_t SkillType = 0;  // 1 attack, 2 control, 3 healing, 4 help
  uint32_t SkillStar = 0;
  uint32_t Type = 0;    // RecipeType
  uint32_t IsShow = 0;  // 0: hidden until owned
  std::string Loot1;
  std::string Loot2;  // text key: where it is found
  uint32_t SkillId = 0;
  std::string Cost;  // item_count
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
class SkillFeatureCFG : public Table<"SkillFeature", SkillFeatureVo, &SkillFeatureVo::Id, &SkillFeatureVo::Lv> {};

// Read at start-up, though no rule asks for it.
struct PassiveSkillVo {
  int32_t Id = 0, Level = 0, Name = 0;
  std::string DesId;
  int32_t ElementType = 0, Type = 0, SubType = 0;
  std::string ParameterValue1, ParameterValue2, ParameterValue3;
  COLUMNS(Id, Level, Name, DesId, ElementType, Type, SubType, ParameterValue1, ParameterValue2, ParameterValue3)
};
class PassiveSkillCFG : public Table<"PassiveSkill", PassiveSkillVo, &PassiveSkillVo::Id, &PassiveSkillVo::Level> {};

struct ActionType {
  enum : uint32_t { Idle = 101, AttackIdle, Patrol = 201, Move, Find = 302, Attack = 401, Change = 701 };
};

// Leaves of the monsters' behaviour trees.
struct ActionVo {
  uint32_t Id = 0;
  uint32_t ActTime = 0;  // ms
  std::string Anim;      // animation state
  uint32_t Type = 0;     // ActionType
  uint32_t Speedrate = 0, Value = 0;
  COLUMNS(Id, ActTime, Anim, Type, Speedrate, Value)
};
class ActionCFG : public Table<"Action", ActionVo, &ActionVo::Id> {};

// Branches of the monsters' behaviour trees.
struct ActionStatesVo {
  uint32_t Id = 0, PreActor = 0;
  std::string Condition;  // kind,value
  std::string Actions;    // "," between
  uint32_t RepeatCheck = 0, ActionRepeat = 0;
  int32_t RepeatCd = 0;
  std::string EndCondition;
  COLUMNS(Id, PreActor, Condition, Actions, RepeatCheck, ActionRepeat, RepeatCd, EndCondition)
};
class ActionStatesCFG : public Table<"ActionStates", ActionStatesVo, &ActionStatesVo::Id> {};
