// What buffs do, by the Type of their row.
#pragma once
#include <cstdint>

// A name without a number takes the one before it plus one: Fire is 101, so Wet is 102 and Frozen
// 104, and AddReEnergyNum, nine after DamageReEnergy = 169, is 178. The data rows store these
// numbers, so a name put in the middle would shift those after it, up to the next fixed one, away
// from their rows. The enum is unscoped so that its names compare with a row's Type without a
// cast, while the struct keeps them out of the global scope.
struct BuffType {
  enum : uint32_t {
    None, Fire = 101, Wet, Cold, Frozen, Petrified, Sleep, Shock, Dizzy, Pause, Stay, Poison, Chaos, Muddy, ReduceSpeed,
    AddSpeed, Blind, Fear, Scare, BuffExplosionValue, AccumulativePoison = 124, AttackVampire = 151, DeepFreeze,
    ChangeCurHp, FrezonRelife, TriggerBuff, ImmuneBuff, DamageReEnergy = 169, BecomeBigOrSmall, BuffEndAddBuff,
    HidingBuff, ChangeToAttr, HpReduceByNum, HpChangeToValue, AddEnergyRate, ReduceElementCD, AddReEnergyNum,
    CantAddEnergy, SetEnergy, BeTaunt, RushMan, Silence, AddBuffByRate = 185, ReduceHPByMax, HitBack = 201, HitBreak,
    HitMud, HitIce, Steam = 301, BreakIce, DeFrozen, DeDeepFrozen, DeFrezonRelife, DamageAdd = 401, DamageAttrAdd,
    DefendDamage, DefendDamagePer, DefendAttrDamage, DefendAttrDamagePer, DefendDamage_And_DamageAttrAddPer,
    DefendDamage_And_DamageRelife, DefendDamage_And_AntiInjury, DefendAttrDamage_And_ImmuneBuff, AddDamageToSelf,
    AddAttarDamagePerToSelf, DefendDamage_And_Relife, CostHp_DefendDamage, HitBack_And_Damge, PurplePotatoShield,
    EightClawsSpirit, AddDamageByRate, LimitedDeffence, AddTheSkillDMG, UseTheSkillAddBuffToTarget, BeHitUseSkill,
    BeHitAddAndRemoveBuff, CanotAddBuff, FireAddDMG, PlayFire = 501, Radiation, FireDamageAdd, DarkStormDash,
    DarkExplosion, Samuri_Flag, Samuri_ReEnergy, ReEnergy, ReHp, ReHpByNum = 511, PasteBomb, PlayBlind = 601, CL2,
    BlessAddMaxp = 701, BlessShowEffect = 703, BlessPickupAddHp, BlessPickupAddMp, BlessAddBossDamage, BlessReHp,
    BlessBeHitAddBuff, BlessLowHpTriggerBuff, BlessHighHpTriggerBuff, BlessAddCastMoveSpeed, BlessAddDamageByNoMove,
    BlessAddBuffByEnterRoom, BlessAddItemNum, BlessAddElementLevel, BlessAddBuffByNoAttack, BlessReduceHp,
    BlessAddScreenEffect, BlessBeHitRateAddBuff = 720, BlessHighLowHpTriggerBuff, BlessReduceAttack, BlessChangeBuff,
    BlessAddBuffByOtherBuff, BlessReduceMaxHp, Immune = 801
  };
};

// When other rules than the buff's own life end it.
struct RemoveBuffType {
  // These are plain numbers 1, 2 and 3, not flags. RemoveAllBuff compares for equality, so a call
  // with Die leaves a buff marked DieAndPass alone.
  enum : uint32_t { Die = 1, DieAndPass, Awayls };
};
