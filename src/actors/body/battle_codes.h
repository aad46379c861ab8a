// Codes that actors, buffs, skills and the map keep in plain whole numbers.
#pragma once
#include <cstdint>

struct MapSceneItemType {
  static constexpr int32_t None = 0, Wall = 1, WallStone = 2, Floor = 3, Water = 4, SceneItem = 101, SceneBox = 102,
                           SceneNpc = 103, SceneTransfer = 104;
};

// Keys of an actor's attribute layers.
struct AttrType {
  static constexpr int32_t Attack = 101, MaxHp = 401, CurrHp = 402, MaxMp = 501, CurrMp = 502, MoveSpeed = 601;
};

struct PassiveSkillType {
  static constexpr int32_t AddAttr = 1, AddSkillDamage = 2, AddSkillFeature = 3, AddBuffTime = 4, AddBuffDamage = 5,
                           AddDamageByBuff = 6, HpPercentAddAttr = 102, OneHp = 103, AttackRateAddBuff = 104,
                           AttackCountAddBuff = 105, KillGet = 106, EnterRoom = 107, MonsterCountAddAttr = 108,
                           MonsterTypeAddAttr = 109, AddBuffByRate = 110;
};

// Keys of a skill's features.
struct FeatureType {
  static constexpr int32_t FeatureType1 = 1, FeatureType2 = 2, FeatureType3 = 3, FeatureType4 = 4, FeatureType5 = 5,
                           FeatureType6 = 6, FeatureType7 = 7, FeatureType8 = 8, FeatureType9 = 9, FeatureType10 = 10,
                           FeatureType11 = 11, FeatureType12 = 12, FeatureType13 = 13, FeatureType101 = 101,
                           FeatureType102 = 102, FeatureType103 = 103, FeatureType104 = 104, FeatureType105 = 105,
                           FeatureType106 = 106, FeatureType107 = 107, FeatureType108 = 108, FeatureType109 = 109,
                           FeatureType110 = 110, FeatureType191 = 191, FeatureType201 = 201, FeatureType202 = 202,
                           FeatureType203 = 203, FeatureType204 = 204, FeatureType205 = 205;
};

struct BuffTypeNew {
  static constexpr int32_t Type201 = 201, Type401 = 401, Type402 = 402, Type403 = 403, Type404 = 404, Type405 = 405,
                           Type406 = 406, Type407 = 407, Type408 = 408, Type409 = 409, Type410 = 410;
};

struct PressType {
  static constexpr int32_t PressDown = 1, PressHold = 2, PressUp = 3;
};

// When a follow-up skill starts.
struct SubSkillReleaseType {
  static constexpr int32_t Damage = 1, Jump = 2, RangeOver = 3, BombOver = 4, Instant = 5;
};

// Players are of camp 1, or each of a camp of his own where they fight each other.
struct CampType {
  static constexpr int32_t Camp1 = 1, Camp2 = 2, Camp3 = 3, Camp4 = 4, Camp5 = 5, Camp6 = 6, Camp7 = 7, Camp8 = 8,
                           Camp9 = 9, Monster = 10, Neutral = 11;
};

// When a map item of the second skill system changes its state.
struct ConditionType {
  static constexpr int32_t Type1 = 1;  // its HP share is below the value
  static constexpr int32_t Type2 = 2;  // others are in the states listed
  static constexpr int32_t Type3 = 3;  // something stands on it
  static constexpr int32_t Type4 = 4;  // a skill with a buff of that kind hits it
};

struct SkillMoveType {
  static constexpr int32_t Fly = 1, Jump = 2, Follow = 3, Surround = 4, Point = 5, Back = 7;
};

// Why an actor can't move, turn or attack. Each list numbers the same reasons in its own way.
struct LockMoveType {
  static constexpr int32_t ChangeMap = 1, JingGu = 2, Dizzy = 3, Ice = 4, Sleep = 5, ShiHua = 6, MaBi = 7;
};
struct LockMoveDirectType {
  static constexpr int32_t ChangeMap = 1, Dizzy = 2, Ice = 3, Sleep = 4, ShiHua = 5;
};
struct LockAttackType {
  static constexpr int32_t ChangeMap = 1, Dizzy = 2, Ice = 3, Sleep = 4, ShiHua = 5, Fear = 6;
};
