// What accessories and talents do, by the Type of their row.
#pragma once
#include <cstdint>

struct AccessroyType {
  enum : uint32_t {
    None = 0,
    KillTargetAddBlood,
    RedBeadRelifeAdd,
    AddMaxHp,
    ImmuneBuff,
    AttackAttrDamage,
    AddBuffDamage,
    AddBuffTime,
    ImmuneAttrDamage,
    ReEnergy,
    AddEnergyGrid,
    IceGround,
    Use23SkillAddEnergy,
    GetMoneyAddHp,
    ImmuneDamageRate,
    AllAttrDamage,
    AddMoney,
    AddFenCheng,
    AddEnergyByFenCheng,
    Dicount,
    AddMoveSpeed,
    AddOneElementSkillDamage,
    AddEnergyByOneElementSkill,
    PressSkillNoEnergy,
    UseSkillReduceCostEnenry,
    DoubleEdgedSword,
    ReverseBladeSword,
    BlueBeadRelifeAdd,
    BeHitAddAllEnergy,
    BeHitAddCold,
    LowHPAddReEnergy,
    LowHPAddAttackAndAddBlood,
    LowHPReleseSkillWithNoEnergy,
    LowHPAddAttack,
    KillTargetAddSpeed,
    KillTargetAddWater,
    AddWeaknessAttrsDamage,
    AddDamageByCageEnemyCount,
    EnterCageRoomAddHP,
    EnterBossRoomAddHP,
    ReduceSkillDeSpeed,
    AltarCostDiscount,
    AttackFriendAddHP,
    ReviveAddDamageAndReEnergy,
    ImmuneQuickSand = 45,
    BeHitByFriendAddBuffToSelf,
    BeHitByFriendAddHP,
    HitFriendAddBuff,
    Mirror,
    Focus,
    EnterCageRoomAddMp,
    EnterCageRoomAddBuff,
    TargetHasBuffAddDamage,
    BeAddBuffDoAddBuff,
    ReduceDamageByAccCount,
    AddMaxHpReduceResHp,
    ElementCd,
    KillMonsterDrop,
    AddSustainBuffTime,
    RandomUpdateElementLevel,
    ImmobilizeAroudEnemy,
    LimitedReduceMax,
    AddBuff,
    AddRoomNum,
    AddNotHaveRoomType,
    AddWorldMonsterRate,
    ShowSkillFx,
    BeAddBuffToCasterAddBuff,
    StrengthenHitBack,
    OneKillBecomeTow,
    DropReduceHp,
    BuffEffectAddMp,
    ShowHp,
    AddMpGridAndAddResMpSpeed,
    AddMpGridAndAddResMpBall,
    FoucsAndDamageAddMp,
    LessGoldMoreDMG,
    MoreGoldMoreDMG,
    BeHitAddSomeEnergy,
    DoDamageAddHp,
    DropReduceHpAndAddDMG
  };
  static constexpr bool IsKnown(uint32_t type) {
    constexpr uint32_t gap = 44;
    return type != None && type != gap && type <= DropReduceHpAndAddDMG;
  }
};

// Groups of accessories that a rule asks for as a whole.
struct AccessoryGroup {
  enum : uint32_t {
    SandShoes = 77,
    LessHealing = 99,
    LuckyUpgrade = 103,
    SteadyFeet = 105,
    SpareRope = 116,
    ReadsHealth = 123
  };
};

// Talent ids.
struct TalentTreeType {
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
