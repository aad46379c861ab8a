// The ways in which damage reaches an actor.
#include "actors/body/accessory_walk.h"
#include "actors/hits/damage_math.h"
#include "actors/hits/hit.h"
#include "core/simulation/game_data.h"
#include "data/tables/tuning.h"

namespace {
// Damage given as text or as a bare amount passes this for isMainSkill, so Hit doesn't let the
// caster's dress answer it.
constexpr bool notMainSkill = false;

bool IsPlayerBody(const ActorBase& actor) { return actor.actorData->actorType == ActorType::Player; }

// What the accessories of whoever casts a skill change about it.
struct SkillBonus {
  LFloat factor;
  uint32_t element = 0;  // all damage becomes it; 0: none
  uint32_t energy = 0;

  // Walks the caster's accessories at each blow. Only a player's charge counts towards the factor;
  // the charge of others is ignored. The factor is a surplus: DamagesOf adds 1 to it, so 0.5 means
  // half as much again.
  SkillBonus(ActorBase& caster, const SkillData& skill, LFloat charge) : energy(skill.SpGet) {
    if (IsPlayerBody(caster)) factor = charge * skill.ChargeDamage;
    ForAccessorys(caster, [&](const AccessoryVo& worn) { Ask(worn, caster, skill); });
  }

  void Ask(const AccessoryVo& worn, ActorBase& caster, const SkillData& skill) {
    auto share = [&] { return Milli(ToUInt(worn.Parameter1)); };
    switch (worn.Type) {
      case AccessroyType::AllAttrDamage:
        if (skill.ComboType != ComboType::Held) element = ToUInt(worn.Parameter1);
        break;
      case AccessroyType::AddOneElementSkillDamage:
        if (skill.ComboType == ComboType::OneElement) factor += share();
        break;
      case AccessroyType::AddEnergyByOneElementSkill:
        // Paid out to the caster at once and not gathered in energy, so the sword below that sets
        // energy to 0 doesn't take it back.
        if (skill.ComboType == ComboType::OneElement) caster.AddMp(ToUInt(worn.Parameter1));
        break;
      case AccessroyType::DoubleEdgedSword:
        energy = 0;
        break;
      // Strengthens skills of one element and pressed ones, and weakens the rest by the same
      // share. With 250, the factor goes up or down by 0.25.
      case AccessroyType::ReverseBladeSword:
        if (skill.ComboType == ComboType::OneElement || skill.ComboType == ComboType::Pressed) factor += share();
        else factor -= share();
        break;
      case AccessroyType::DropReduceHpAndAddDMG:
        factor += Milli(ToUInt(worn.Parameter2));
        break;
    }
  }
};

// A player's talents, weapon and the run's gains, in thousandths: for skills of so many elements, and for one element.
LFloat TalentRate(const ActorBase& caster, uint32_t comboType) {
  constexpr uint32_t damageAttribute = 10;
  if (!IsPlayerBody(caster)) return 0;
  const ActorData& record = *caster.actorData;
  LFloat rate = record.GetTalentValue(TalentTreeType::wholeDamageRate) + record.AddAttackByPercent +
                record.GetWeaponValue(damageAttribute);
  // Relies on the three talents standing in the same order as the combo types: OneElement takes
  // oneDamageRate itself, the next type the one after it.
  if (comboType >= ComboType::OneElement && comboType <= ComboType::ThreeElements)
    rate += record.GetTalentValue(TalentTreeType::oneDamageRate + comboType - ComboType::OneElement);
  return rate / 1000;
}
// Element 0 has no talent and must leave here, since element - 1 would wrap around. Element 1
// takes fireDamageRate itself, element 3 the talent two places on.
LFloat ElementRate(const ActorBase& caster, uint32_t element) {
  if (!IsPlayerBody(caster) || element == 0) return 0;
  return caster.actorData->GetTalentValue(TalentTreeType::fireDamageRate + element - 1) / 1000;
}

void AddOnce(Damages& damages, uint32_t element, uint32_t damage, const std::string& text) {
  if (damages.Contains(element)) throw RuleFault("an element stands twice in the damage \"" + text + "\"");
  damages.GetOrAdd(element) = damage;
}

// A cell like "1_120_120|6_80_80" as pairs of element and amount. A burst among many foes asks thousands of times in
// one frame, so each is read only once.
const std::vector<std::pair<uint32_t, uint32_t>>& BaseDamagesOf(const std::string& cell) {
  static std::unordered_map<std::string, std::vector<std::pair<uint32_t, uint32_t>>> read;
  if (auto known = read.find(cell); known != read.end()) return known->second;
  std::vector<std::pair<uint32_t, uint32_t>> entries;
  for (std::string_view entry : Split(cell, '|')) {
    auto parts = Split(entry, '_');
    if (parts.size() < 2) throw RuleFault("no element and amount in the damage \"" + cell + "\"");
    // Parts after the second are ignored and a negative amount counts as 0, so the example above
    // gives (1, 120) and (6, 80).
    entries.emplace_back(ToUInt(parts[0]), std::max(0, ToInt(parts[1])));
  }
  return read[cell] = entries;
}

Damages DamagesOf(const ActorBase& caster, const SkillData& skill, const SkillBonus& bonus) {
  Damages damages;
  LFloat talents = 1 + TalentRate(caster, skill.ComboType);
  for (auto [element, damage] : BaseDamagesOf(skill.BaseDamage)) {
    // Talents and bonus are applied one after the other, each giving a whole number: 120 with
    // talents of 1.25 is 150, and with a factor of 0.5 on top 225.
    damage = Scaled(Scaled(damage, talents + ElementRate(caster, element)), 1 + bonus.factor);
    // When an accessory sets the element, all entries flow into that one: 120 and 80 make 200.
    // Otherwise an element may stand only once.
    if (bonus.element != 0) damages.GetOrAdd(bonus.element) += damage;
    else AddOnce(damages, element, damage, skill.BaseDamage);
  }
  return damages;
}

}  // namespace

// A blow that is shrugged off ends before the caster's accessories are asked, so it gives him no
// energy either. Needs a caster and a skill, as both are read without a test.
void ActorBase::ReduceHp(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 direct, LFloat addPower) {
  if (ShrugsBlowsOff()) return SayImmune();
  SkillBonus bonus(*caster, *skillData, addPower);
  bool isFoe = caster->actorData->campType != actorData->campType;
  if (GameData::isMultPlayer && isFoe && !IsPlayerBody(*caster))
    bonus.factor += GameData::actorDatas.Count() * Milli(ParameterUInt(Tuning::FoeDamagePerPlayer));
  caster->AddMp(bonus.energy);

  Damages damages = DamagesOf(*caster, *skillData, bonus);
  for (Ptr<BuffData> buff : caster->actorData->buffValues) {
    const BuffVo& row = *buff->buffVo;
    bool strengthens = row.Type == BuffType::AddTheSkillDMG, infects = row.Type == BuffType::UseTheSkillAddBuffToTarget;
    if (!strengthens && !infects) continue;
    const std::string& skills = row.ParamValue3;
    for (std::string_view named : Split(skills, '|')) {
      if (named != std::to_string(skillData->Id)) continue;
      if (uint32_t infection = row.ParamValue1, chance = row.ParamValue2; infects && DrawChance() <= int64_t(chance))
        AddBuff(caster, infection, plainBuffFigure);
      // Here the value is the whole factor and not a surplus: 1500 turns 100 into 150, and 1000
      // changes nothing.
      if (LFloat share = Milli(row.ParamValue1); strengthens)
        damages.ForEach([&](uint32_t, uint32_t& damage) { damage = Scaled(damage, share); });
    }
  }
  ReduceHp(caster, damages, skillData->MianElement, direct, skillData->Buff, skillData->BuffFigure,
           skillData->Type == SkillRole::Main);
}

void ActorBase::ReduceHp(Ptr<ActorBase> caster, const std::string& damageValue, uint32_t mainElement, LVector2 direct,
                         LFloat addPower, const std::string& buffs, const std::string& buffFigures) {
  Damages damages;
  for (std::string_view entry : Split(damageValue, '|')) {
    auto parts = Split(entry, '_');
    // An entry without an amount is passed over here, while BaseDamagesOf throws on it.
    if (parts.size() < 2) continue;
    AddOnce(damages, ToUInt(parts[0]), Scaled(uint32_t(std::max(0, ToInt(parts[1]))), 1 + addPower), damageValue);
  }
  ReduceHp(caster, damages, mainElement, direct, buffs, buffFigures, notMainSkill);
}

// Pure damage: whoever caused it has no part in it.
void ActorBase::ReduceHp(Ptr<ActorBase>, uint32_t damageValue, uint32_t mainElement, const std::string& buffs,
                         const std::string& buffFigures) {
  Damages damages;
  damages.GetOrAdd(0) = damageValue;
  ReduceHp(nullptr, damages, mainElement, LVector2::zero, buffs, buffFigures, notMainSkill);
}

void ActorBase::ReduceHp(Ptr<ActorBase> caster, Damages& damages, uint32_t mainElement, LVector2 direct,
                         const std::string& buffs, const std::string& buffFigures, bool isMainSkill) {
  // The other overloads end here. The Hit lives for this one call and changes the caller's damages
  // in place.
  Hit(*this, caster, damages, mainElement, direct).Resolve(buffs, buffFigures, isMainSkill);
}
