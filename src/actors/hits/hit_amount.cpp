// The second half of a hit: one amount against shields, and what the attacker's state adds to it.
#include "actors/body/accessory_walk.h"
#include "actors/body/battle_codes.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "actors/body/heroes.h"
#include "actors/hero/actor_player.h"
#include "actors/hits/damage_math.h"
#include "actors/hits/hit.h"
#include "data/tables/tuning.h"
#include "map/rooms/map_room.h"

void Hit::MeetShields() {
  for (Ptr<BuffData> buff : target.actorData->buffValues) MeetShield(*buff);
}

// The buffs of the target work one after the other, each on what the one before it left of amount,
// so their order in buffValues counts. With amount 40, a LimitedDeffence row first and then a
// shield of 3 leave 5 - 3 = 2; the other way round 37 is left and then cut to 5. A type without a
// case here changes nothing.
void Hit::MeetShield(BuffData& buff) {
  const BuffVo& row = *buff.buffVo;
  switch (row.Type) {
    case BuffType::DefendDamage:
    case BuffType::DefendAttrDamage:
    case BuffType::DefendDamage_And_DamageRelife:
    case BuffType::CostHp_DefendDamage:
    case BuffType::PurplePotatoShield:
      return Absorb(buff);
    case BuffType::DefendDamage_And_AntiInjury:
      return Reflect(buff);
    case BuffType::DefendDamagePer:
    case BuffType::EightClawsSpirit: {
      // The two types keep their share in different columns; ParamValue1 is a number already,
      // ParamValue3 is text and has to be read first.
      uint32_t cut = row.Type == BuffType::DefendDamagePer ? row.ParamValue1 : ToUInt(row.ParamValue3);
      amount = Raised(amount, -int64_t(Scaled(amount, Milli(cut))));
      return Say(HurtingWordType::Absorb);
    }
    case BuffType::AddDamageToSelf:
      return AddShare(Milli(row.ParamValue1));
    case BuffType::DefendDamage_And_Relife:
      target.AddHp(row.ParamValue1);
      BattleFeedback::Effect(target, row.Display2);
      target.DeleteBuff(row.Id);
      // The whole hit is gone, whatever its size, and the buffs behind this one meet an amount of
      // 0.
      amount = 0;
      return Say(HurtingWordType::Absorb);
    case BuffType::LimitedDeffence:
      amount = std::min(amount, 5u);
      return;
    case BuffType::BeHitAddAndRemoveBuff:
      // Until the pause is over the case ends here and no buff is exchanged. The amount stays as
      // it is either way.
      if (LFloat pause = Milli(row.ParamValue1); !IsDue(buff.cdTime, pause)) return;
      const std::string &added = row.ParamValue3, &removed = row.ParamValue4;
      target.AddBuff(nullptr, added);
      // Empty pieces are skipped, so "12||15" deletes 12 and 15 and nothing else.
      for (std::string_view id : Split(removed, '|'))
        if (!id.empty()) target.DeleteBuff(ToUInt(id));
      return;
  }
}

// The pool currShield belongs to the target, not to the buff, so several shield buffs drink from
// the same one. A shield of 30 against an amount of 50 takes 30, its buff is deleted and 20 goes
// on. A shield buff that finds the pool at 0 takes nothing and is deleted too.
void Hit::Absorb(BuffData& buff) {
  uint32_t& shield = target.actorData->currShield;
  uint32_t taken = std::min(shield, amount);
  shield -= taken;
  amount -= taken;
  if (shield == 0) target.DeleteBuff(buff.buffVo->Id);
  target.UpdateShield();
  Say(HurtingWordType::Absorb);
}

// Both shares are taken from the amount as it comes in. With amount 100, shares of 0.6 and 0.2 and
// a shield of 40, the caster loses 20, the shield wants 60 but has only 40, and 60 goes on to the
// target.
void Hit::Reflect(BuffData& buff) {
  const BuffVo& row = *buff.buffVo;
  LFloat absorbed = Milli(row.ParamValue2), returned = Milli(ToUInt(row.ParamValue3));
  // This has to come before amount falls below, or less would be returned. A hit may have no
  // caster, and then nothing goes back.
  if (caster) caster->ReduceHp(&target, Scaled(amount, returned), mainElement, "", "");
  uint32_t& shield = target.actorData->currShield;
  uint32_t wanted = Scaled(amount, absorbed), taken = std::min(shield, wanted);
  shield -= taken;
  amount = Raised(amount, -int64_t(taken));
  if (shield == 0) target.DeleteBuff(row.Id);
  target.UpdateShield();
  Say(HurtingWordType::Absorb);
}

// Needs a caster; it is used unchecked. The shares build on each other, because each AddShare
// scales what the last one made: 100 with shares of 0.1 and 0.2 becomes 110, then 132. The lambdas
// read the parameters only in the cases that ask, since their meaning changes with the type.
void Hit::ScaleByCastersState() {
  const ActorData& record = *caster->actorData;
  ForAccessorys(*caster, [&](const AccessoryVo& worn) {
    auto limit = [&] { return ToUInt(worn.Parameter1); };
    auto bonus = [&] { return Milli(ToUInt(worn.Parameter2)); };
    switch (worn.Type) {
      case AccessroyType::LowHPAddAttack:
        if (record.currHp <= limit()) AddShare(bonus());
        break;
      case AccessroyType::ReviveAddDamageAndReEnergy:
        if (Now() - record.reviveTime < Milli(limit())) AddShare(bonus());
        break;
      case AccessroyType::AddDamageByCageEnemyCount: {
        if (record.mapRoom->roomType != RoomType::Cage) break;
        uint32_t forEach = ToUInt(worn.Parameter1), mostFoes = ToUInt(worn.Parameter2), foes = 0;
        for (Ptr<ActorBase> foe : record.mapRoom->allUnits.Get(CampType::Monster)) foes += !foe->actorData->isDead;
        // Parameter2 caps the number of living monsters that count: with 7 alive and a cap of 5,
        // the share is 5 times that for one.
        AddShare(std::min(foes, mostFoes) * Milli(forEach));
        break;
      }
      case AccessroyType::HitFriendAddBuff:
        if (BattleUtil::IsFriend(caster, &target)) target.AddBuff(caster, ToUInt(worn.Parameter1), plainBuffFigure);
        break;
      case AccessroyType::TargetHasBuffAddDamage:
        if (uint32_t buffType = ToUInt(worn.Parameter1); target.HasBuffType(buffType)) AddShare(bonus());
        break;
      case AccessroyType::LessGoldMoreDMG:
        if (record.goldCoin <= limit()) AddShare(bonus());
        break;
      case AccessroyType::MoreGoldMoreDMG:
        if (record.goldCoin >= limit()) AddShare(bonus());
        break;
      // A hit of 0 heals nothing, and Happens isn't even asked then. The heal is a share of the
      // caster's full health, not of the hit.
      case AccessroyType::DoDamageAddHp:
        if (amount != 0 && Happens(ToInt(worn.Parameter2)))
          caster->AddHp(Scaled(record.maxHp, Milli(ToUInt(worn.Parameter1))));
        break;
    }
  });
}

// A hero without energy strikes twice as hard.
void Hit::AddRage() {
  if (!IsHero(*caster)) return;
  const ActorData& record = *caster->actorData;
  // The share is the missing part of the energy: 25 of 100 gives 0.75, and 40 becomes 70. A maxMp
  // of 0 counts as empty, which also avoids dividing by it.
  AddShare(1 - (record.maxMp == 0 ? LFloat::zero : LFloat(record.currMp) / record.maxMp));
}

void Hit::SpareHeroesAndFriends() {
  bool isFriend = BattleUtil::IsFriend(&target, caster);
  // This leans on the order of CampType: a caster whose camp comes before Monster counts as a
  // rival when he hits a hero who is no friend. Other hits between strangers keep their full
  // amount.
  bool isRival = !isFriend && IsHero(target) && caster->actorData->campType < CampType::Monster;
  if (!isFriend && !isRival) return;
  // Rivals are asked first, since their target is a hero too and would otherwise get the cut for
  // friends.
  const char* cut = isRival          ? Tuning::ArenaHitCut
                    : IsHero(target) ? Tuning::FriendlyHeroHitCut
                                     : Tuning::FriendlyHitCut;
  amount = Raised(amount, -int64_t(Scaled(amount, Milli(ParameterUInt(cut)))));
}

// The heals are shares of amount as it stands here, so whatever should count for them has to be
// applied before.
void Hit::RewardCaster() {
  ForAccessorys(*caster, [&](const AccessoryVo& worn) {
    switch (worn.Type) {
      case AccessroyType::LowHPAddAttackAndAddBlood:
        if (uint32_t limit = ToUInt(worn.Parameter1); caster->actorData->currHp > limit) break;
        AddShare(Milli(ToUInt(worn.Parameter2)));
        // Half of the raised amount: 100 with a share of 0.5 becomes 150 and heals 75.
        caster->AddHp(Scaled(amount, LFloat::half));
        break;
      case AccessroyType::AttackFriendAddHP:
        if (BattleUtil::IsFriend(caster, &target)) caster->AddHp(Scaled(amount, Milli(ToUInt(worn.Parameter1))));
        break;
      case AccessroyType::FoucsAndDamageAddMp:
        if (amount != 0) caster->AddMp(ToUInt(worn.Parameter2));
        break;
    }
  });
}
