/*
 * Ties each buff type to the small functions that make up its effect, in one table. BuffData looks
 * up its rule when it is made and calls start once, state at the start and on each new body, tick
 * each frame and end when the buff is deleted. The functions keep nothing themselves: numbers come
 * from the row's ParamValue cells, whose meaning differs from type to type, and timers and shares
 * lie in BuffData. What must survive a change of body belongs in state, and that function must
 * bear being run twice on one record.
 */
#include "actors/buffs/buff_rules.h"

#include "actors/body/actor_base.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "actors/body/heroes.h"
#include "actors/hits/damage_math.h"
#include "core/simulation/action_manager.h"
#include "data/tables/cells.h"
#include "map/grid/map_grid.h"

namespace {
// For cells that are read as text: an empty one counts as 0 and never reaches ToUInt.
uint32_t Number(const std::string& text) { return text.empty() ? 0 : ToUInt(text); }

// The effect once an interval, the first time in the first frame.
template <BuffRule::Effect act>
void Every(BuffData& buff) {
  // damageTime begins at zero. The next time is counted from now and not from when the tick was
  // due: with an Interval of 500, a tick at 10.02 sets the next for 10.52.
  if (Now() < buff.damageTime) return;
  buff.damageTime = Now() + Milli(buff.buffVo->Interval);
  act(buff);
}

// The hit has no direction, so it pushes nobody. It is credited to the buff's caster, who may be
// none.
void Strike(BuffData& buff, Ptr<ActorBase> struck, const std::string& damage, uint32_t mainElement,
            LFloat power = LFloat::zero) {
  struck->ReduceHp(buff.caster, damage, mainElement, LVector2::zero, power, "", "");
}

// Pure damage, from nobody.
void Hurt(ActorBase& actor, uint32_t damage) { actor.ReduceHp(nullptr, damage, 0u, "", ""); }

// The highest figure fills any threshold at once, so the next buff doesn't have to gather. An id
// of 0 adds nothing, as AddBuff drops it.
void AddNext(BuffData& buff) {
  uint32_t next = buff.buffVo->ParamValue2;
  buff.target->AddBuff(buff.caster, next, certainBuffFigure);
}

void StrikeCarrier(BuffData& buff, LFloat power) {
  uint32_t mainElement = buff.buffVo->ParamValue1;
  const std::string& damage = buff.buffVo->ParamValue4;
  Strike(buff, buff.target, damage, mainElement, power);
}

void Burn(BuffData& buff) {
  // The accessory share was fixed at the start, but FireAddDMG is looked up at each tick and
  // counts only while the caster has it. A share of 0.2 and a ParamValue1 of 300 make 0.5.
  LFloat power = buff.accessoryAddDamage;
  if (buff.caster)
    if (Ptr<BuffData> fan = buff.caster->GetBuffByType(BuffType::FireAddDMG)) power += Milli(fan->buffVo->ParamValue1);
  StrikeCarrier(buff, power);
}

void Sicken(BuffData& buff) { StrikeCarrier(buff, buff.accessoryAddDamage); }

void LeaveFootprints(BuffData& buff) {
  LVector2 pos = buff.target->logicPosition, way = pos - buff.rootLastPos;
  // A print needs both a little time and more than 0.15 of way since the last one, so someone
  // standing still leaves none. Wet doesn't use Every, which leaves damageTime free for this.
  if (Now() < buff.damageTime || way.Magnitude() <= 0.15_lf) return;
  buff.damageTime = Now() + 0.05_lf;
  buff.rootLastPos = pos;
  LVector2 cell = MapManager::GetGrid(pos);
  if (!MapManager::OnWater(cell) || !MapManager::OnPoisonWater(cell)) buff.ShowFootprint(way);
}

void Chill(BuffData& buff) {
  // Filed under the buff's id, and Warm takes back just that entry. Slowing from other buffs has
  // its own id and stays.
  buff.target->ReduceSpeed(buff.buffVo->Id, Milli(buff.buffVo->ParamValue1));
  buff.target->ShowOwnColor();
  if (buff.target->actorData->cfgId == escaper) buff.ShowSecondEffect("Buff_Escape");
}
void Warm(BuffData& buff) {
  buff.target->RemoveReduceSpeed(buff.buffVo->Id);
  buff.target->ShowOwnColor();
}

// The buff hands itself over here and again in Thaw, so both calls name the same holder.
void Freeze(BuffData& buff) { buff.target->SetFrozen(true, &buff); }
void Thaw(BuffData& buff) { buff.target->SetFrozen(false, &buff); }
// Thawing comes first, so that a next buff which freezes him again isn't undone by it.
void ThawIntoNext(BuffData& buff) {
  Thaw(buff);
  AddNext(buff);
}

void Daze(BuffData& buff) { buff.target->SetDizzy(true, &buff); }
void ComeRound(BuffData& buff) { buff.target->SetDizzy(false, &buff); }

void Jolt(BuffData& buff) {
  Ptr<ActorBase> target = buff.target;
  uint32_t id = buff.buffVo->Id;
  BattleFeedback::Effect(*target, buff.buffVo->Display2);
  LFloat halt = Milli(buff.buffVo->ParamValue1);
  // A share of 1 takes his whole speed for the length of the halt, 0.4 seconds for a ParamValue1
  // of 400.
  target->ReduceSpeed(id, 1);
  // Holds the actor and the id, not the buff, which may be over before the delay is. EndSlow
  // covers a shock that ends in mid-halt; the later call then removes the same id once more.
  ActionManager::Instance().DelayDo(halt, [target, id] {
    if (!target->isRemove) target->RemoveReduceSpeed(id);
  });
}

void Slow(BuffData& buff) { buff.target->ReduceSpeed(buff.buffVo->Id, Milli(buff.buffVo->ParamValue1)); }
void EndSlow(BuffData& buff) { buff.target->RemoveReduceSpeed(buff.buffVo->Id); }
void Hurry(BuffData& buff) { buff.target->AddSpeed(buff.buffVo->Id, Milli(buff.buffVo->ParamValue1)); }
// This type has its speed in ParamValue2, where Hurry reads ParamValue1.
void HurryLikeClaws(BuffData& buff) { buff.target->AddSpeed(buff.buffVo->Id, Milli(buff.buffVo->ParamValue2)); }
void EndHurry(BuffData& buff) { buff.target->RemoveAddSpeed(buff.buffVo->Id); }

template <bool on>
void Hold(BuffData& buff) {
  buff.target->SetStay(on, &buff);
}
// A hero turns round at once, whatever his player holds.
template <bool on>
void Confuse(BuffData& buff) {
  ActorData& record = *buff.target->actorData;
  buff.target->targetObject = nullptr;
  // Turned round only when the state really changes. The record outlives the body, so a second run
  // in GoOnWith would otherwise turn him back while he is still confused.
  if (std::exchange(record.isChaos, on) != on) record.moveDirect = -record.moveDirect;
  if (!record.attackState) buff.target->UpdateDirect(record.moveDirect);
}
template <bool on>
void Dazzle(BuffData& buff) {
  buff.target->SetBlind(on);
}

void FleeAtRandom(BuffData& buff) {
  LFloat now = Now();
  // Only heroes flee by this rule. While isForbid is set the timer isn't touched, so he runs as
  // soon as he is free; otherwise he picks a new place every one to two seconds.
  if (!IsHero(*buff.target) || buff.damageTime >= now || buff.target->actorData->isForbid) return;
  buff.damageTime = now + LRandom::Range(LFloat(1), LFloat(2));
  buff.target->movement->MoveTo(MapManager::GetPos(MapManager::FindGridByRange(buff.target->logicPosition, 3)));
}
// Stops the last flight, which would otherwise go on to its goal after the scare is over.
void TakeHeart(BuffData& buff) {
  if (!IsHero(*buff.target)) return;
  buff.target->StopMove();
  buff.target->UpdateAnimation();
}

void Explode(BuffData& buff) {
  const std::string &mainElement = buff.buffVo->ParamValue3, &damage = buff.buffVo->ParamValue4;
  Strike(buff, buff.target, damage, Number(mainElement));
}

// Writes health directly instead of striking, so there is no caster and no hit. More than maxHp is
// cut to maxHp.
void SetHp(ActorBase& actor, uint32_t hp) {
  actor.actorData->currHp = std::min(hp, actor.actorData->maxHp);
  actor.UpdateHp();
}
void KeepShareOfHp(BuffData& buff) {
  // A share of what he has now, not of his maximum: 500 leaves 100 of 200. ChangeHp takes the same
  // cell as the health itself.
  SetHp(*buff.target, Scaled(buff.target->actorData->currHp, Milli(buff.buffVo->ParamValue1)));
}
void ChangeHp(BuffData& buff) { SetHp(*buff.target, buff.buffVo->ParamValue1); }

template <bool on>
void Protect(BuffData& buff) {
  // While this is on, AddBuff refuses buffs from others but still takes his own.
  buff.target->actorData->isImmune.Set(on, &buff);
}

void FreezeToHeal(BuffData& buff) {
  Protect<true>(buff);
  Freeze(buff);
}
void HealByCaster(BuffData& buff) {
  // Measured by the caster's maximum, not the carrier's: 50 with a caster of 1000 heals 50 a tick.
  // Without a caster nothing is healed.
  if (buff.caster) buff.target->AddHp(Scaled(buff.caster->actorData->maxHp, Milli(buff.buffVo->ParamValue1)));
}
// The next buff keeps him out of harm's way: while this one did, it could not take.
void ThawUnharmed(BuffData& buff) {
  Protect<false>(buff);
  ThawIntoNext(buff);
}

void Resize(BuffData& buff) { buff.target->SetScale(Milli(buff.buffVo->ParamValue1)); }
// Goes back to 1 and not to an earlier size, so two such buffs at once don't add up.
void EndResize(BuffData& buff) { buff.target->SetScale(1); }

// What it brings along, and what it leaves behind.
void BringOthers(BuffData& buff) { buff.target->AddBuff(buff.caster, buff.buffVo->ParamValue3); }
void LeaveOthers(BuffData& buff) { buff.target->AddBuff(buff.caster, buff.buffVo->ParamValue4); }
// Figures of 0 add nothing to what has gathered, so a buff that must gather doesn't take by this,
// while one without a threshold does. There are two figures, so a third id in the cell would
// throw.
void LeaveOthersSoftly(BuffData& buff) { buff.target->AddBuff(buff.caster, buff.buffVo->ParamValue4, "0|0"); }
void BringOthersByChance(BuffData& buff) {
  uint32_t chance = buff.buffVo->ParamValue1;
  // Given without a caster. No accessories lengthen these buffs, and isImmune keeps them away even
  // though they spring from his own buff.
  if (Happens(chance)) buff.target->AddBuff(nullptr, buff.buffVo->ParamValue3);
}

void Hide(BuffData& buff) { buff.target->Hidding(); }
void Appear(BuffData& buff) { buff.target->EndHidding(); }
void EndWhenSeen(BuffData& buff) {
  // Hiding can end by other means than this buff's time, and then the buff goes with it. Deleting
  // it runs Appear.
  if (!buff.target->actorData->isHiding) buff.target->DeleteBuff(buff.buffVo->Id);
}

void LoseHp(BuffData& buff) {
  Hurt(*buff.target, buff.buffVo->ParamValue1);
  buff.target->UpdateHp();
}
void LoseShareOfHp(BuffData& buff) {
  // Reckoned from maxHp, so each use costs the same however hurt he is.
  Hurt(*buff.target, Scaled(buff.target->actorData->maxHp, Milli(buff.buffVo->ParamValue1)));
}
void ChangeMp(BuffData& buff) {
  buff.target->actorData->currMp = buff.buffVo->ParamValue1;
  buff.target->UpdateMp();
}

void Provoke(BuffData& buff) {
  ActorBase& target = *buff.target;
  // Asked once, at the start: who is dead or immune at that moment isn't provoked later in the
  // buff's life either.
  if (target.actorData->isDead || target.actorData->isImmune) return;
  target.targetObject = target.beHitObject = buff.caster;
  target.beHitTime = Now();
}

void Hiss(BuffData& buff) { BattleFeedback::SoundOfKeyInSight(buff.target->logicPosition, Sounds::Steam); }

void RaiseShield(BuffData& buff) { buff.target->SetShield(buff.buffVo->ParamValue1); }
void DropShield(BuffData& buff) { buff.target->SetShield(0); }

// Runs whenever the shield ends, by time or by removal. Blast and healing belong to the caster,
// while the shield that drops is the carrier's.
void BurstShield(BuffData& buff) {
  if (Ptr<ActorBase> caster = buff.caster) {
    const BuffVo& row = *buff.buffVo;
    LFloat radius = MilliCells(row.ParamValue2);
    const std::string &healForEach = row.ParamValue3, &damage = row.ParamValue4, &mainElement = row.ParamValue5;
    uint32_t struck = 0;
    BattleFeedback::Effect(caster->logicPosition, row.Display2);
    for (Ptr<ActorBase> enemy : BattleUtil::GetEnemys(caster)) {
      if (enemy->actorData->isDead || enemy->actorData->isImmune) continue;
      // An enemy exactly at the radius is spared.
      if (LVector2::Distance(enemy->logicPosition, caster->logicPosition) >= radius) continue;
      Strike(buff, enemy, damage, Number(mainElement));
      BattleFeedback::Effect(enemy->logicPosition, row.Display3);
      struck++;
    }
    DropShield(buff);
    // Each enemy struck adds one share: three of them at 50 heal a caster of 1000 by 150. With
    // none struck the amount is 0.
    caster->AddHp(Scaled(caster->actorData->maxHp, struck * Milli(Number(healForEach))));
  } else {
    DropShield(buff);
  }
}

void PayForShield(BuffData& buff) {
  ActorData& record = *buff.target->actorData;
  LFloat price = Milli(buff.buffVo->ParamValue1), yield = Milli(buff.buffVo->ParamValue2);
  // Taken from the health before payment. With 200 health, a price of 250 and a yield of 2000, he
  // pays 50 and gets a shield of 100.
  uint32_t cost = Scaled(record.currHp, price);
  buff.target->ReduceHpValue(buff.caster, cost);
  // The payment itself can kill, and a dead actor gets neither shield nor effect.
  if (record.isDead) return;
  buff.target->SetShield(Scaled(cost, yield));
  buff.ShowSecondEffect(buff.buffVo->Display2);
}

// Around the caster, whoever carries the buff.
void PushAround(BuffData& buff) {
  Ptr<ActorBase> caster = buff.caster;
  if (!caster) return;
  uint32_t mainElement = buff.buffVo->ParamValue1;
  LFloat radius = MilliCells(buff.buffVo->ParamValue2);
  const std::string& damage = buff.buffVo->ParamValue4;
  for (Ptr<ActorBase> actor : BattleUtil::GetAllUnits(caster->actorData->mapRoom, caster->logicPosition)) {
    // Points from the caster to the one struck and goes into the hit as its direction; its length
    // also serves for the test of the radius.
    LVector2 away = actor->logicPosition - caster->logicPosition;
    if (actor->actorData->isDead || actor->isRemove || BattleUtil::IsFriend(actor, caster) ||
        away.Magnitude() >= radius)
      continue;
    actor->ReduceHp(caster, damage, mainElement, away, 0, "20101", "0");
  }
}

void EndWhenBroken(BuffData& buff) {
  // Looked at each frame, so a shield that is used up ends the buff before its time.
  if (buff.target->actorData->currShield != 0) return;
  LeaveOthers(buff);
  buff.target->DeleteBuff(buff.buffVo->Id);
}
void DropShieldEarly(BuffData& buff) {
  DropShield(buff);
  // UpdateLogic deletes a buff only when its time has fallen below zero, so time left here means
  // that something else ended it. One that ran out leaves nothing behind.
  if (buff.lifeTime > 0) LeaveOthers(buff);
}

void ExplodeDarkly(BuffData& buff) {
  const BuffVo& row = *buff.buffVo;
  // A share of the health he has now: 400 with a ParamValue1 of 250 gives 100. Radiation on the
  // caster with a ParamValue3 of 1500 then raises it to 150.
  LFloat share = Milli(row.ParamValue1), damage = buff.target->actorData->currHp * share;
  uint32_t element = row.ParamValue2;
  if (buff.caster)
    if (Ptr<BuffData> radiation = buff.caster->GetBuffByType(BuffType::Radiation))
      damage = damage * Number(radiation->buffVo->ParamValue3) / 1000;
  // Strike takes its damage as text, element and amount joined by an underscore: element 3 and 150
  // become "3_150".
  Strike(buff, buff.target, std::to_string(element) + "_" + std::to_string(damage.ToInt()), element);
}

void GainMp(BuffData& buff) { buff.target->AddMp(buff.buffVo->ParamValue1, ActorBase::withEffect); }
void GainHp(BuffData& buff) { buff.target->AddHp(buff.buffVo->ParamValue1); }
void GainShareOfHp(BuffData& buff) {
  buff.target->AddHp(Scaled(buff.target->actorData->maxHp, Milli(buff.buffVo->ParamValue1)));
}

// Hung on the end of the buff, so a bomb removed early goes off as well.
void BlowUp(BuffData& buff) {
  const BuffVo& row = *buff.buffVo;
  uint32_t mainElement = row.ParamValue1;
  LFloat radius = MilliCells(row.ParamValue2);
  const std::string& damage = row.ParamValue4;
  // Taken once, so all distances are measured from one point even if a strike moves the carrier.
  LVector2 place = buff.target->logicPosition;
  BattleFeedback::Effect(place, row.Display2);
  // Without a caster there is nobody whose enemies could be found. The blast is seen but strikes
  // no one.
  if (!buff.caster) return;
  for (Ptr<ActorBase> enemy : BattleUtil::GetEnemys(buff.caster, place))
    if (!enemy->actorData->isDead && !enemy->actorData->isImmune &&
        LVector2::Distance(enemy->logicPosition, place) < radius)
      Strike(buff, enemy, damage, mainElement);
}

// Run as state, so that a new body is dimmed again. RemoveDisplay gives the sight back, which is
// why the table has no end for this type.
void DimSight(BuffData& buff) { buff.NearSight(true); }

const std::unordered_map<uint32_t, BuffRule>& Rules() {
  // Built at the first call and not changed afterwards, so each BuffData can hold a reference to
  // its entry. Functions not named in an entry stay null, and BuffData checks for that before it
  // calls.
  static const std::unordered_map<uint32_t, BuffRule> rules = {
      {BuffType::Fire, {.tick = Every<Burn>}},
      {BuffType::Wet, {.tick = LeaveFootprints, .end = AddNext}},
      {BuffType::Cold, {.state = Chill, .end = Warm}},
      {BuffType::Frozen, {.state = Freeze, .end = ThawIntoNext}},
      {BuffType::Petrified, {.state = Freeze, .end = Thaw}},
      {BuffType::Sleep, {.state = Daze, .end = ComeRound}},
      {BuffType::Shock, {.tick = Every<Jolt>, .end = EndSlow}},
      {BuffType::Dizzy, {.state = Daze, .end = ComeRound}},
      {BuffType::Pause, {.state = Slow, .end = EndSlow}},
      {BuffType::Stay, {.state = Hold<true>, .end = Hold<false>}},
      {BuffType::Poison, {.tick = Every<Sicken>}},
      {BuffType::Chaos, {.state = Confuse<true>, .end = Confuse<false>}},
      {BuffType::Muddy, {.state = Slow, .end = EndSlow}},
      {BuffType::ReduceSpeed, {.state = Slow, .end = EndSlow}},
      {BuffType::AddSpeed, {.state = Hurry, .end = EndHurry}},
      {BuffType::Blind, {.state = Dazzle<true>, .end = Dazzle<false>}},
      {BuffType::Scare, {.tick = FleeAtRandom, .end = TakeHeart}},
      {BuffType::BuffExplosionValue, {.start = Explode}},
      {BuffType::AccumulativePoison, {.tick = Every<Sicken>}},
      {BuffType::DeepFreeze, {.state = Freeze, .end = ThawIntoNext}},
      {BuffType::ChangeCurHp, {.start = KeepShareOfHp}},
      {BuffType::FrezonRelife, {.state = FreezeToHeal, .tick = Every<HealByCaster>, .end = ThawUnharmed}},
      {BuffType::BecomeBigOrSmall, {.state = Resize, .end = EndResize}},
      {BuffType::BuffEndAddBuff, {.start = BringOthers, .end = LeaveOthersSoftly}},
      {BuffType::HidingBuff, {.state = Hide, .tick = EndWhenSeen, .end = Appear}},
      {BuffType::HpReduceByNum, {.start = LoseHp}},
      {BuffType::HpChangeToValue, {.start = ChangeHp}},
      {BuffType::SetEnergy, {.start = ChangeMp}},
      {BuffType::BeTaunt, {.start = Provoke}},
      {BuffType::AddBuffByRate, {.start = BringOthersByChance}},
      {BuffType::ReduceHPByMax, {.start = LoseShareOfHp}},
      {BuffType::Steam, {.start = Hiss}},
      {BuffType::DeFrozen, {.state = Freeze, .end = Thaw}},
      {BuffType::DeDeepFrozen, {.state = Freeze, .end = ThawIntoNext}},
      {BuffType::DeFrezonRelife, {.state = Protect<true>, .end = Protect<false>}},
      {BuffType::DefendDamage, {.start = RaiseShield, .end = DropShield}},
      {BuffType::DefendAttrDamage, {.start = RaiseShield, .end = DropShield}},
      {BuffType::DefendDamage_And_DamageAttrAddPer, {.start = RaiseShield, .end = DropShield}},
      {BuffType::DefendDamage_And_DamageRelife, {.start = RaiseShield, .end = BurstShield}},
      {BuffType::DefendDamage_And_AntiInjury, {.start = RaiseShield, .end = DropShield}},
      {BuffType::DefendAttrDamage_And_ImmuneBuff, {.start = RaiseShield, .end = DropShield}},
      {BuffType::CostHp_DefendDamage, {.start = PayForShield, .end = DropShield}},
      {BuffType::HitBack_And_Damge, {.tick = Every<PushAround>}},
      {BuffType::PurplePotatoShield, {.start = RaiseShield, .tick = EndWhenBroken, .end = DropShieldEarly}},
      {BuffType::EightClawsSpirit, {.state = HurryLikeClaws, .end = EndHurry}},
      {BuffType::DarkExplosion, {.start = ExplodeDarkly}},
      {BuffType::ReEnergy, {.tick = Every<GainMp>}},
      {BuffType::ReHp, {.tick = Every<GainShareOfHp>}},
      {BuffType::ReHpByNum, {.tick = Every<GainHp>}},
      {BuffType::PasteBomb, {.end = BlowUp}},
      {BuffType::PlayBlind, {.state = DimSight}},
      {BuffType::CL2, {.tick = Every<Sicken>}},
      {BuffType::Immune, {.state = Protect<true>, .end = Protect<false>}},
      // These do nothing by themselves: whoever strikes, heals or gives a buff asks for them.
      {BuffType::AddAttarDamagePerToSelf, {}},
      {BuffType::AddDamageByRate, {}},
      {BuffType::AddDamageToSelf, {}},
      {BuffType::AddReEnergyNum, {}},
      {BuffType::AddTheSkillDMG, {}},
      {BuffType::AttackVampire, {}},
      {BuffType::BeHitAddAndRemoveBuff, {}},
      {BuffType::BeHitUseSkill, {}},
      {BuffType::CanotAddBuff, {}},
      {BuffType::ChangeToAttr, {}},
      {BuffType::DamageAdd, {}},
      {BuffType::DamageAttrAdd, {}},
      {BuffType::DamageReEnergy, {}},
      {BuffType::DefendAttrDamagePer, {}},
      {BuffType::DefendDamagePer, {}},
      {BuffType::DefendDamage_And_Relife, {}},
      {BuffType::FireAddDMG, {}},
      {BuffType::HitBack, {}},
      {BuffType::HitIce, {}},
      {BuffType::ImmuneBuff, {}},
      {BuffType::LimitedDeffence, {}},
      {BuffType::PlayFire, {}},
      {BuffType::Radiation, {}},
      {BuffType::TriggerBuff, {}},
      {BuffType::UseTheSkillAddBuffToTarget, {}},
  };
  return rules;
}
}  // namespace

// True for the empty entries too, which tells a type that is meant to do nothing here from one the
// table doesn't know, such as Fear.
bool HasBuffRule(uint32_t buffType) { return Rules().contains(buffType); }

const BuffRule& BuffRuleOf(uint32_t buffType) {
  // Static, because a reference to it is handed out and kept by the buff. An unknown type thus
  // runs its time without any effect of its own.
  static const BuffRule none;
  auto found = Rules().find(buffType);
  return found == Rules().end() ? none : found->second;
}
