// What accessories and talents do, by the Type of their row.
#pragma once
#include <cstdint>

// The enum sits inside a struct, so its names need the prefix while its values still compare
// directly with the uint32_t Type of a row. Since rows carry these numbers, an existing one must
// keep its value.
struct AccessroyType {
  enum : uint32_t {
    None = 0,
    KillTargetAddBlood = 1,
    RedBeadRelifeAdd = 2,
    AddMaxHp = 3,
    ImmuneBuff = 4,
    AttackAttrDamage = 5,
    AddBuffDamage = 6,
    AddBuffTime = 7,
    ImmuneAttrDamage = 8,
    ReEnergy = 9,
    AddEnergyGrid = 10,
    IceGround = 11,
    Use23SkillAddEnergy = 12,
    GetMoneyAddHp = 13,
    ImmuneDamageRate = 14,
    AllAttrDamage = 15,
    AddMoney = 16,
    AddFenCheng = 17,
    AddEnergyByFenCheng = 18,
    Dicount = 19,
    AddMoveSpeed = 20,
    AddOneElementSkillDamage = 21,
    AddEnergyByOneElementSkill = 22,
    PressSkillNoEnergy = 23,
    UseSkillReduceCostEnenry = 24,
    DoubleEdgedSword = 25,
    ReverseBladeSword = 26,
    BlueBeadRelifeAdd = 27,
    BeHitAddAllEnergy = 28,
    BeHitAddCold = 29,
    LowHPAddReEnergy = 30,
    LowHPAddAttackAndAddBlood = 31,
    LowHPReleseSkillWithNoEnergy = 32,
    LowHPAddAttack = 33,
    KillTargetAddSpeed = 34,
    KillTargetAddWater = 35,
    AddWeaknessAttrsDamage = 36,
    AddDamageByCageEnemyCount = 37,
    EnterCageRoomAddHP = 38,
    EnterBossRoomAddHP = 39,
    ReduceSkillDeSpeed = 40,
    AltarCostDiscount = 41,
    AttackFriendAddHP = 42,
    ReviveAddDamageAndReEnergy = 43,
    // The numbering skips 44 just before this. IsKnown has to list that number by itself, as no
    // name stands for it.
    ImmuneQuickSand = 45,
    BeHitByFriendAddBuffToSelf = 46,
    BeHitByFriendAddHP = 47,
    HitFriendAddBuff = 48,
    Mirror = 49,
    Focus = 50,
    EnterCageRoomAddMp = 51,
    EnterCageRoomAddBuff = 52,
    TargetHasBuffAddDamage = 53,
    BeAddBuffDoAddBuff = 54,
    ReduceDamageByAccCount = 55,
    AddMaxHpReduceResHp = 56,
    ElementCd = 57,
    KillMonsterDrop = 58,
    AddSustainBuffTime = 59,
    RandomUpdateElementLevel = 60,
    ImmobilizeAroudEnemy = 61,
    LimitedReduceMax = 62,
    AddBuff = 63,
    AddRoomNum = 64,
    AddNotHaveRoomType = 65,
    AddWorldMonsterRate = 66,
    ShowSkillFx = 67,
    BeAddBuffToCasterAddBuff = 68,
    StrengthenHitBack = 69,
    OneKillBecomeTow = 70,
    DropReduceHp = 71,
    BuffEffectAddMp = 72,
    ShowHp = 73,
    AddMpGridAndAddResMpSpeed = 74,
    AddMpGridAndAddResMpBall = 75,
    FoucsAndDamageAddMp = 76,
    LessGoldMoreDMG = 77,
    MoreGoldMoreDMG = 78,
    BeHitAddSomeEnergy = 79,
    DoDamageAddHp = 80,
    DropReduceHpAndAddDMG = 81
  };
  // A rule asks for it, by its type or by its group.
  static constexpr bool IsKnown(uint32_t type) {
    // Names the exceptions and accepts the rest up to the last type: 45 gives true, while 44 and
    // 82 give false. A type added after 81 stays unknown until the bound in the default branch
    // moves along with it.
    switch (type) {
      case None:
      case IceGround:
      case AddFenCheng:
      case AddEnergyByFenCheng:
      case LowHPAddReEnergy:
      case 44:
      case Mirror:
      case AddRoomNum:
      case AddNotHaveRoomType:
      case AddWorldMonsterRate:
      case OneKillBecomeTow:
        return false;
      default:
        return type <= DropReduceHpAndAddDMG;
    }
  }
};

// Groups of accessories that a rule asks for as a whole.
struct AccessoryGroup {
  // These numbers are compared with the Group of a row, never with its Type, and the two ranges
  // overlap: 77 is SandShoes here but LessGoldMoreDMG among the types.
  enum : uint32_t {
    SandShoes = 77,
    LessHealing = 99,
    LuckyUpgrade = 103,
    SteadyFeet = 105,
    SpareRope = 116,
    ReadsHealth = 123
  };
  // By which a rule finds accessories of this type; 0: by the type itself.
  static constexpr uint32_t AskedFor(uint32_t type) {
    // Translates a type to the group that a rule passes to GetAccessoryByGroup. Type 62 gives 105,
    // the group ActorBase::ReduceSpeed looks for, and type 3 gives 0. Zero can't be mistaken for a
    // group, since none has that number.
    switch (type) {
      case AccessroyType::ImmuneQuickSand:
        return SandShoes;
      case AccessroyType::AddMaxHpReduceResHp:
        return LessHealing;
      case AccessroyType::RandomUpdateElementLevel:
        return LuckyUpgrade;
      case AccessroyType::LimitedReduceMax:
        return SteadyFeet;
      // Two types share one group, so a rule that asks for the rope finds either of them.
      case AccessroyType::DropReduceHp:
      case AccessroyType::DropReduceHpAndAddDMG:
        return SpareRope;
      case AccessroyType::ShowHp:
        return ReadsHealth;
      default:
        return 0;
    }
  }
};

// Talent ids.
struct TalentTreeType {
  // Each name takes the next number after 1, so AddMaxMpByNum is 13. Inserting a name in the
  // middle would shift all later ones away from the ids that saved talents carry. New ones belong
  // at the end.
  enum : uint32_t {
    wholeDamageRate = 1,
    AddMaxHpByNum,
    recoverMpPerValue,
    oneDamageRate,
    twoDamageRate,
    threeDamageRate,
    fireDamageRate,
    waterDamageRate,
    earthDamageRate,
    lightDamageRate,
    coldDamageRate,
    darkDamageRate,
    AddMaxMpByNum
  };
};
