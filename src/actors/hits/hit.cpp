/*
 * Works out one blow against one target, from the damage by element to the amount of health it
 * takes. Resolve runs the steps in a fixed order: the caster's own scaling, the target's weakness
 * and immunity, then accessories and buffs of both sides, all changing the same shared damages.
 * Only then are the elements summed to a single amount, which goes to the target's ReduceHpValue
 * in the end. The steps after an immunity scale or lower what is there, so an element brought to 0
 * stays at 0. Without a caster, the steps that need one are left out.
 */
#include "actors/hits/hit.h"

#include "actors/body/accessory_walk.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "actors/body/heroes.h"
#include "actors/hits/damage_math.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "skills/skill_util.h"

namespace {
// The same numbers as Lightning and Dark in ElementType.
constexpr uint32_t lightning = 4, dark = 6;

// The first row of the table for this element and kind.
const AttributeConflictVo* ConflictOf(uint32_t element, uint32_t kind) {
  for (const AttributeConflictVo& row : AttributeConflictCFG::items)
    if (row.Atribute1 == element && row.Type == kind) return &row;
  return nullptr;
}
}  // namespace

// Keeps references to the target and the damages, so both must outlive it; the caller's damages
// are changed.
Hit::Hit(ActorBase& target, Ptr<ActorBase> caster, Damages& damages, uint32_t mainElement, LVector2 direct)
    : target(target), caster(caster), damages(damages), mainElement(mainElement), direct(direct) {}

void Hit::Resolve(const std::string& buffs, const std::string& buffFigures, bool isMainSkill) {
  if (target.actorData->isDead || target.actorData->isImmune) return;
  // Any hit that gets this far wakes the sleeper, even one that is worth nothing in the end.
  if (Ptr<BuffData> sleep = target.GetBuffByType(BuffType::Sleep)) target.DeleteBuff(sleep->buffVo->Id);
  // Remembered to tell a hit that was brought down to 0, which is shown as immune, from one that
  // had no damage to begin with.
  uint32_t total = damages.Sum();
  Say(HurtingWordType::Normal);

  if (caster) ScaleByCaster();
  MeetWeaknessAndImmunity();
  if (caster && isMainSkill) TriggerDress();
  MeetAccessorys();
  if (caster) {
    AddCastersAccessorys();
    AddCastersBuffs();
  }
  MeetImpactBuffs(buffs);
  MeetBuffsByElement();

  amount = damages.Sum();
  if (total != 0 && amount == 0) Say(HurtingWordType::Immune);
  if (amount != 0) MeetShields();
  if (caster) {
    ScaleByCastersState();
    AddRage();
    SpareHeroesAndFriends();
    RewardCaster();
  }
  if (amount != 0 && target.IsLocalPlayer()) BattleFeedback::Effect(target, "HitCamera");
  // Buffs are handed over even when the amount is 0, and before the loss of health that may kill
  // him.
  target.AddBuff(caster, buffs, buffFigures);
  target.ReduceHpValue(caster, amount);
}

void Hit::Scale(uint32_t element, LFloat factor) {
  if (uint32_t* damage = damages.Find(element)) *damage = Scaled(*damage, factor);
}

void Hit::ScaleAll(LFloat factor) {
  damages.ForEach([&](uint32_t, uint32_t& damage) { damage = Scaled(damage, factor); });
}

void Hit::ScaleByCaster() {
  if (Ptr<BuffData> change = caster->GetBuffByType(BuffType::ChangeToAttr)) {
    // The exchange empties the damages and hands back the old ones: 100 of fire and 50 of dark
    // become 150 of the buff's element.
    uint32_t sum = std::exchange(damages, {}).Sum();
    damages.GetOrAdd(change->buffVo->ParamValue1) = sum;
  }
  ScaleAll(caster->actorData->damageAdd);
}

void Hit::MeetWeaknessAndImmunity() {
  damages.ForEach([&](uint32_t element, uint32_t& damage) {
    const AttributeConflictVo* row = nullptr;
    if (target.actorData->weaknessAttrs.Contains(element) &&
        (row = ConflictOf(element, AttributeConflictType::Weakness))) {
      Scale(element, Milli(row->DamageBonus));
      if (caster)
        ForAccessorys(*caster, [&](const AccessoryVo& worn) {
          // The amount is the one that Scale has just changed. At 100, a row of 1500 gives 150,
          // and an accessory of 500 then adds 75.
          if (worn.Type == AccessroyType::AddWeaknessAttrsDamage)
            damage += Scaled(damage, Milli(ToUInt(worn.Parameter1)));
        });
      if (element == mainElement) Say(HurtingWordType::Critical);
    }
    if (target.actorData->immuneAttrs.Contains(element) &&
        (row = ConflictOf(element, AttributeConflictType::Immunity))) {
      Scale(element, Milli(row->DamageBonus));
      // Critical outranks Absorb, whichever element comes first: here it isn't overwritten, and
      // above it overwrites.
      if (target.hurtingWordType != HurtingWordType::Critical) Say(HurtingWordType::Absorb);
    }
  });
}

// Some dresses answer a hit of their element with a skill of their own.
void Hit::TriggerDress() {
  const ActorData& record = *caster->actorData;
  if (record.dressId == 0 || !record.dressVo || record.dressVo->Element == 0) return;
  // Asked after weakness and immunity, so an element that was brought down to 0 wakes no dress.
  if (damages.Get(record.dressVo->Element) == 0) return;
  if (record.dressVo->TriggerSkillType == DressTrigger::HeroAtHit)
    SkillUtil::TriggerSkill(caster, record.dressVo->TriggerSkillId);
  if (record.dressVo->TriggerSkillType == DressTrigger::VictimAtHit) ShakeNeighbours(record.dressVo->TriggerSkillId);
}

// The victim does it to his own side. In the arena, where nobody has one, he does it to all but the attacker.
void Hit::ShakeNeighbours(uint32_t skillId) {
  if (MapManager::sceneType != SceneType::MultBattle) return SkillUtil::TriggerSkill(&target, skillId);
  Ptr<SkillData> skill = Make<SkillData>(SkillCFG::items[skillId]);
  if (IsHero(target)) skill->DamageType = DamageType::Foes;
  // Spares the attacker, as Resolve turns back from an immune target. The skill has to strike
  // within UseSkill, because the immunity is taken away right after it.
  caster->actorData->isImmune.Set(true, skill.get());
  SkillUtil::UseSkill(&target, skill, SkillUtil::instantly);
  caster->actorData->isImmune.Set(false, skill.get());
}

void Hit::MeetAccessorys() {
  ForAccessorys(target, [&](const AccessoryVo& worn) {
    switch (worn.Type) {
      case AccessroyType::ImmuneDamageRate:
        if (Happens(ToInt(worn.Parameter1))) ScaleAll(0);
        break;
      case AccessroyType::ImmuneAttrDamage:
        if (uint32_t element = ToUInt(worn.Parameter1); Has(element) && Happens(ToInt(worn.Parameter2)))
          Scale(element, 0);
        break;
      case AccessroyType::ReduceDamageByAccCount: {
        uint32_t forEach = ToUInt(worn.Parameter1), most = ToUInt(worn.Parameter2);
        // With 4 accessories, 50 for each and at most 150, the cut is 150 and not 200, so 0.85 of
        // the damage is left.
        ScaleAll(1 - Milli(std::min(uint32_t(target.actorData->accessorys.Count()) * forEach, most)));
        break;
      }
    }
  });
}

void Hit::AddCastersAccessorys() {
  ForAccessorys(*caster, [&](const AccessoryVo& worn) {
    if (worn.Type != AccessroyType::AttackAttrDamage) return;
    uint32_t element = ToUInt(worn.Parameter1), more = ToUInt(worn.Parameter2);
    // A raise on top: 100 with 250 becomes 125. Raised stops at the largest uint32_t instead of
    // wrapping around.
    if (uint32_t* damage = damages.Find(element)) *damage = Raised(*damage, Scaled(*damage, Milli(more)));
  });
}

void Hit::AddCastersBuffs() {
  for (Ptr<BuffData> buff : caster->actorData->buffValues) {
    const BuffVo& row = *buff->buffVo;
    LFloat share = Milli(row.ParamValue1);
    uint32_t element = row.ParamValue2;
    switch (row.Type) {
      case BuffType::DamageAdd:
      case BuffType::EightClawsSpirit:
        // Here the share is the whole factor, so 1250 is needed to add a quarter; AddDamageByRate
        // below adds 1 itself and needs 250.
        ScaleAll(share);
        break;
      case BuffType::DamageAttrAdd:
      case BuffType::DefendDamage_And_DamageAttrAddPer:
        Scale(element, share);
        break;
      case BuffType::PlayFire:
        BurnWithCrowd(row);
        break;
      case BuffType::AddDamageByRate:
        if (!Has(element) || !Happens(ToInt(row.ParamValue3))) break;
        Scale(element, 1 + share);
        BattleFeedback::Effect(target.logicPosition, "dark_CritHit");
        break;
    }
  }
}

// The more of them burn around the attacker, the harder he strikes.
void Hit::BurnWithCrowd(const BuffVo& buffVo) {
  LFloat forEach = Milli(buffVo.ParamValue1);
  uint32_t element = buffVo.ParamValue2;
  if (!Has(element)) return;
  LFloat radius = MilliCells(ToUInt(buffVo.ParamValue3));
  int burning = 0;
  for (Ptr<ActorBase> actor : BattleUtil::GetAllUnits(target.actorData->mapRoom, target.logicPosition))
    burning +=
        actor->HasBuffType(BuffType::Fire) && LVector2::Distance(actor->logicPosition, caster->logicPosition) < radius;
  // With 250 for each, two burning within the radius make the factor 1.5; with none it is 1.
  Scale(element, 1 + forEach * burning);
}

// Buffs that come with the hit and act at once.
void Hit::MeetImpactBuffs(const std::string& buffs) {
  if (buffs.empty() || buffs == "0") return;
  for (std::string_view id : Split(buffs, '|')) {
    if (id.empty() || id == "0") continue;
    const BuffVo& row = BuffCFG::items[ToUInt(id)];
    if (!row.ActsWithTheHit()) continue;
    uint32_t carried = row.ParamValue2;  // a type for the one, an id for the other
    if (row.Type == BuffType::HitIce && target.HasBuffType(carried)) {
      BattleFeedback::Effect(target.logicPosition, "Passive_IceBreak");
      ScaleAll(Milli(row.ParamValue1));
    }
    if (row.Type == BuffType::TriggerBuff && target.actorData->buffList.Contains(carried))
      target.AddBuff(caster, ToUInt(row.ParamValue3), certainBuffFigure);
    if (row.Type == BuffType::HitBack) KnockBack(row);
  }
}

void Hit::KnockBack(const BuffVo& buffVo) {
  constexpr uint32_t immovable = 3;
  LFloat strength = 1;
  if (caster)
    for (Ptr<const AccessoryVo> worn : caster->actorData->accessorys)
      if (worn->Type == AccessroyType::StrengthenHitBack) strength = Milli(ToUInt(worn->Parameter1));
  const ActorVo& row = *target.actorData->cfgVo;
  // Leaves before the extra buff below as well, so an immovable one gets neither.
  if (row.Mass == immovable) return;
  LVector2 step = direct.Normalized() * 0.15_lf * MapManager::textSize * Milli(buffVo.ParamValue1) * strength;
  ActorBase* pushed = &target;
  // Captures the target and not the Hit, which is gone by the time the push goes on. The full step
  // is made at each call, so it isn't a share of a fixed distance.
  target.ContinueDo(0.2_lf, [pushed, step](LFloat) { pushed->UpdatePosition(step); }, {});
  if (target.actorData->cfgId == escaper) target.AddBuff(caster, row.ParameterValue);
}

void Hit::MeetBuffsByElement() {
  for (Ptr<BuffData> buff : target.actorData->buffValues) MeetBuff(*buff);
}

void Hit::MeetBuff(BuffData& buff) {
  const BuffVo& row = *buff.buffVo;
  uint32_t element = row.ParamValue2;
  switch (row.Type) {
    case BuffType::Wet:
    case BuffType::Cold:
      if (const std::string& weakTo = row.ParamValue3; !weakTo.empty())
        Scale(ToUInt(weakTo), 1 + Milli(ToUInt(row.ParamValue4)));
      break;
    case BuffType::AddAttarDamagePerToSelf:
      Scale(element, 1 + Milli(row.ParamValue1));
      break;
    case BuffType::DamageReEnergy:
      if (Has(element)) target.AddMp(row.ParamValue1);
      break;
    case BuffType::DefendAttrDamagePer:
      if (!Has(element)) break;
      // What is given is the part that stays: 250 leaves 25 of 100, whereas
      // AddAttarDamagePerToSelf with 250 makes 125.
      Scale(element, Milli(row.ParamValue1));
      for (Ptr<const AccessoryVo> worn : target.actorData->accessorys)
        if (worn->Type == AccessroyType::BuffEffectAddMp && ToUInt(worn->Parameter1) == row.Id)
          target.AddMp(Scaled(target.actorData->maxMp, Milli(ToUInt(worn->Parameter2))));
      break;
    case BuffType::DefendAttrDamage_And_ImmuneBuff:
      MeetElementShield(buff);
      break;
    case BuffType::EightClawsSpirit:
      StirEightClaws(buff);
      break;
    case BuffType::BeHitUseSkill:
      // The time is kept in the buff, so each buff of this kind has its own pause. Before it is
      // over nothing is cast.
      if (LFloat pause = Milli(row.ParamValue1); !IsDue(buff.cdTime, pause)) break;
      SkillUtil::UseSkill(&target, Make<SkillData>(SkillCFG::items[ToUInt(row.ParamValue3)]));
      break;
  }
}

void Hit::MeetElementShield(BuffData& buff) {
  uint32_t element = buff.buffVo->ParamValue2;
  uint32_t* damage = damages.Find(element);
  if (!damage) return;
  uint32_t& shield = target.actorData->currShield;
  // The smaller of the two keeps both subtractions from going below 0: a shield of 80 against 100
  // leaves 20 of damage and no shield, against 50 it leaves 30 of shield.
  uint32_t taken = std::min(shield, *damage);
  *damage -= taken;
  shield -= taken;
  if (shield == 0) target.DeleteBuff(buff.buffVo->Id);
  target.UpdateShield();
}

void Hit::StirEightClaws(BuffData& buff) {
  const BuffVo& row = *buff.buffVo;
  const std::string &whenDark = row.ParamValue4, &whenShaken = row.ParamValue5;
  // Goes by the main element alone, whatever amount is left of it. As that is a single element, at
  // most one of the two cases happens in a hit.
  if (mainElement == lightning && Happens(ParameterInt(Tuning::EightfingerShakenOff))) {
    target.AddBuff(caster, whenShaken);
    EventSystem::DispatchEvent(EventType::EightClawsOut, Ptr<ActorBase>(&target));
    target.DeleteBuff(row.Id);
  }
  if (mainElement == dark) target.AddBuff(&target, whenDark);
}
