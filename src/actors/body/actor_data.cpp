/*
 * Works out a fighter's numbers from his table row, his saved hero and weapon, his accessories and
 * talents, and layers of attributes put on during battle. SetData comes first, because the
 * calculations read its row. SetActor only loads equipment and talents, and UpdatePlayerAttrs then
 * turns them into totals, accessories before the rest. AddKeyAttr and RemoveKeyAttr take another
 * path, summing layers over a base and keeping the share of health and energy left. The record
 * also works without a body, in which case no bar is told of changes.
 */
#include "actors/body/actor_data.h"

#include "actors/body/accessory_type.h"
#include "actors/body/actor_base.h"
#include "actors/body/battle_codes.h"
#include "actors/buffs/buff_data.h"
#include "core/math/lmath.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/tables/buff_tables.h"
#include "data/tables/cells.h"
#include "data/tables/hero_tables.h"
#include "data/tables/tuning.h"
#include "engine/log.h"
#include "map/grid/map_grid.h"

namespace {
// Holds pointers to members rather than values, so one loop in SetData can read the same columns
// from any actor's row.
struct BuffFigureColumns {
  const char* key;
  uint32_t ActorVo::*threshold;
  uint32_t ActorVo::*decay;
};
// BUFF_FIGURE(101) makes the key "Buff101" with the columns Buff101 and Buff101Reduce, so a new
// number needs both columns in ActorVo.
#define BUFF_FIGURE(type) \
  { "Buff" #type, &ActorVo::Buff##type, &ActorVo::Buff##type##Reduce }
constexpr BuffFigureColumns buffFigureColumns[] = {
    BUFF_FIGURE(101), BUFF_FIGURE(102), BUFF_FIGURE(103), BUFF_FIGURE(107), BUFF_FIGURE(119),
    BUFF_FIGURE(123), BUFF_FIGURE(124), BUFF_FIGURE(411), BUFF_FIGURE(412), BUFF_FIGURE(602)};
#undef BUFF_FIGURE

void ReadIds(const std::string& text, char mark, List<uint32_t>& ids) {
  ids.Clear();
  // Empty parts and zeros are dropped: "3||0|7" split at '|' gives 3 and 7.
  for (std::string_view part : Split(text, mark))
    if (uint32_t id = part.empty() ? 0 : ToUInt(part)) ids.Add(id);
}

uint32_t Truncated(LFloat value) { return uint32_t(value.ToLong()); }
// Converting before dividing keeps the fraction: 30 of 120 gives 0.25, not 0. The maximum must not
// be 0.
LFloat Share(uint32_t current, uint32_t max) { return LFloat(current) / max; }
}  // namespace

void ActorData::SetData(uint32_t id, uint32_t level, uint32_t exp) {
  cfgId = id;
  this->level = level;
  this->exp = exp;
  // Points into the table instead of copying the row, so the row has to stay in place as long as
  // this record uses it.
  cfgVo = &ActorCFG::items[id];
  actorType = ActorType(cfgVo->Type);

  buffFiguresConfig.Clear();
  buffFiguresReduceConfig.Clear();
  for (const BuffFigureColumns& figure : buffFigureColumns) {
    buffFiguresConfig.Set(figure.key, (*cfgVo).*figure.threshold);
    // ActorBase::DecayBuffFigures builds the same name from the key, so the suffix must stay equal
    // in both places.
    buffFiguresReduceConfig.Set(figure.key + std::string("Reduce"), (*cfgVo).*figure.decay);
  }
  ReadIds(cfgVo->ImmuneBuff, '|', immuneBuffs);
  ReadIds(cfgVo->ImmuneAttribute, ',', immuneAttrs);
  ReadIds(cfgVo->WeaknessAttribute, ',', weaknessAttrs);
  skills.Clear();
  for (std::string_view part : Split(cfgVo->Skills, ','))
    if (!part.empty()) skills.Add(Make<SkillData>(SkillCFG::items[ToUInt(part)]));

  // Has to run before the next line, which fills health up to the maximum it computes.
  UpdateAttr();
  currHp = maxHp;
}

// Leaves maxima and recovery as they were. UpdatePlayerAttrs has to follow before the new
// equipment counts in them.
void ActorData::SetActor(Ptr<GameOldProto::Actor> actor, Ptr<GameOldProto::Weapon> weapon) {
  this->actor = actor;
  this->weapon = weapon;
  level = actor->level();
  exp = actor->exp();
  elements.Clear();
  if (weapon) elements.AddRange(weapon->elements());

  // AddAccessory appends to both lists, so both are emptied first, or loading again would double
  // what he wears.
  accessorys.Clear();
  unlockAccessorys.Clear();
  for (const GameOldProto::EquipSlot& slot : actor->equipslot())
    if (slot.itemid() != 0) AddAccessory(slot.itemid());

  talentData.Clear();
  // A talent without a row at its level, or whose row is of level 0, is left out.
  for (const GameOldProto::Talent& talent : actor->actortalent().talents())
    if (auto row = RowAtLevel<TalentTreeCFG>(talent.talentid(), talent.talentlevel()); row && row->TalentLevel > 0)
      talentData.Set(talent.talentid(), row->Value);
}

uint32_t ActorData::SkillOfElements(const List<uint32_t>& chosen) const {
  // The order of the elements doesn't matter: the command "1,2,3" fits the choice 3, 1, 2. A
  // choice of only 1 and 2 fails on the count.
  auto fits = [&](const std::string& command) {
    std::vector<std::string_view> parts = Split(command, ',');
    return int(parts.size()) == chosen.Count() &&
           std::ranges::all_of(parts, [&](auto part) { return chosen.Contains(ToUInt(part)); });
  };
  // Equipped recipes are asked before the common combos, so a recipe wins when both fit the same
  // three elements.
  if (chosen.Count() == 3)
    for (Ptr<const SkillRecipeVo> recipe : equippedRecipes)
      if (fits(recipe->Command)) return recipe->SkillId;
  // Only rows that are switched on, have a combo type and belong to this hero's career take part.
  // The first that fits decides, and 0 means no skill.
  for (const SkillComboVo& row : SkillComboCFG::items)
    if (row.Switch && row.ComboType && row.Career == cfgId && fits(row.Command)) return row.SkillId;
  return 0;
}

Ptr<const AccessoryVo> ActorData::AccessoryRow(uint32_t itemId) const {
  return RowAtLevel<AccessoryCFG>(itemId, GetAccessoryLevel(itemId));
}

// A save may come from a version that knows more: what is unknown rests, and works again there.
void ActorData::AddAccessory(uint32_t itemId) {
  Ptr<const AccessoryVo> row = AccessoryRow(itemId);
  if (!row) return LogWarning("No accessory " + std::to_string(itemId) + " at its level");
  unlockAccessorys.Add(itemId);
  accessorys.Add(row);
}

void ActorData::UpdateAccessoryAttr() {
  // Everything returns to its neutral value, 0 for sums and 1 for factors. Without this each
  // recalculation would add the same accessories again.
  accessoryAddMaxHpByNum = accessoryAddMaxMpByNum = accessoryRecoverMpByNum = 0;
  accessoryAddMoveSpeedByPercent = accessoryElementCD = 0;
  accessoryCapacity = accessoryAttackMoveSpeed = 1;
  for (Ptr<const AccessoryVo> accessory : accessorys) AddAccessoryAttr(*accessory);
}

// Others add up; of several that set a factor the last one counts.
void ActorData::AddAccessoryAttr(const AccessoryVo& accessory) {
  // A lambda, so that Parameter1 is read as a number only in the cases that need one. AddBuff
  // hands it on as text.
  auto value = [&] { return ToUInt(accessory.Parameter1); };
  switch (accessory.Type) {
    case AccessroyType::AddMaxHp:
    case AccessroyType::AddMaxHpReduceResHp:
      accessoryAddMaxHpByNum += value();
      break;
    case AccessroyType::ReEnergy:
    case AccessroyType::DoubleEdgedSword:
      accessoryRecoverMpByNum += value();
      break;
    case AccessroyType::AddEnergyGrid:
    case AccessroyType::AddMpGridAndAddResMpSpeed:
    case AccessroyType::AddMpGridAndAddResMpBall:
      // Each grid is worth 100 points of energy, so a Parameter1 of 2 adds 200.
      accessoryAddMaxMpByNum += value() * 100;
      break;
    case AccessroyType::AddMoveSpeed:
      accessoryAddMoveSpeedByPercent += LFloat::Thousandths(value());
      break;
    case AccessroyType::ElementCd:
      accessoryElementCD = LFloat::Thousandths(value());
      break;
    case AccessroyType::Focus:
    case AccessroyType::FoucsAndDamageAddMp:
      accessoryCapacity = LFloat::Thousandths(value());
      break;
    case AccessroyType::ReduceSkillDeSpeed:
      accessoryAttackMoveSpeed = LFloat::Thousandths(value());
      break;
    case AccessroyType::AddBuff:
      AddAccessoryBuff(accessory.Parameter1);
      break;
  }
}

void ActorData::AddAccessoryBuff(const std::string& buff) {
  // With a body the buff takes the usual way through ActorBase::AddBuff. Without one it is put
  // straight into the record, with neither of the two actors BuffData is made with.
  if (actorBase) return actorBase->AddBuff(actorBase, buff);
  uint32_t buffId = ToUInt(buff);
  // UpdateAccessoryAttr can run many times before there is a body. Without this check each run
  // would add another copy of the buff.
  if (buffList.Contains(buffId)) return;
  Ptr<BuffData> waiting = Make<BuffData>(BuffCFG::items[buffId], nullptr, nullptr);
  waiting->lifeTime = LFloat::Thousandths(waiting->buffVo->Duration);
  buffList.Add(buffId);
  buffValues.Add(waiting);
}

// The weapon keys used here are flat amounts when odd and rates in thousandths when even. The
// accessory sums must be up to date, as UpdatePlayerAttrs sees to.
void ActorData::UpdateAttr() {
  auto weapon = [&](uint32_t attrType) { return GetWeaponValue(attrType); };
  auto weaponRate = [&](uint32_t attrType) { return LFloat::Thousandths(GetWeaponValue(attrType)); };
  auto talent = [&](uint32_t type) { return Truncated(GetTalentValue(type)); };

  attackMoveSpeed = accessoryAttackMoveSpeed;
  moveSpeed =
      LFloat::Thousandths(cfgVo->MoveSpeed) * (1 + accessoryAddMoveSpeedByPercent + weaponRate(12)) + weapon(11);
  // Rates add to each other before they multiply, and accessory and weapon points stay outside.
  // With MaxHp 1000, a talent of 100, rates of 0.05 and 0.15 and flat points of 30 and 20, this is
  // 1100 * 1.2 + 50 = 1370.
  maxHp = accessoryAddMaxHpByNum + weapon(1) +
          Truncated((cfgVo->MaxHp + talent(TalentTreeType::AddMaxHpByNum)) *
                    (1 + LFloat::Thousandths(AddMaxHpByPercent) + weaponRate(2)));
  recoverHp = cfgVo->RecoverHp + weapon(5);
  // Unlike in maxHp, the talent's points are added after the rate and aren't raised by it.
  maxMp = accessoryAddMaxMpByNum + Truncated(cfgVo->MaxMp * (1 + weaponRate(4))) + weapon(3) +
          talent(TalentTreeType::AddMaxMpByNum);
  recoverMp = accessoryRecoverMpByNum + Truncated(cfgVo->RecoverMp * (1 + weaponRate(8))) + weapon(7) +
              talent(TalentTreeType::recoverMpPerValue);
}

void ActorData::UpdatePlayerAttrs(bool isSetMaxHp, bool isSetMaxMp) {
  // Taken before the maximum changes: 50 of 200 is a quarter, which becomes 75 of 300. The old
  // maximum must not be 0, so SetData has to have run.
  LFloat share = Share(currHp, maxHp);
  // This is 0 for someone with no health, so a recalculation doesn't raise the fallen unless
  // isSetMaxHp asks for full health.
  uint32_t least = std::min(currHp, 1u);  // nobody loses his last point by rounding
  UpdateAccessoryAttr();
  UpdateAttr();
  currHp = isSetMaxHp ? maxHp : std::max(least, Truncated(maxHp * share));
  if (isSetMaxMp) currMp = maxMp;
}

// Without a weapon, or without the key, the answer is 0, which changes neither a sum nor a rate.
uint32_t ActorData::GetWeaponValue(uint32_t attrType) const {
  uint32_t value = 0;
  if (weapon)
    for (const auto& attr : weapon->attrs())
      if (attr.key() == attrType) value = attr.value();  // as in any map, the last of a repeated key counts
  return value;
}

bool ActorData::GetAccessoryByGroup(uint32_t group, Ptr<const AccessoryVo>& accessoryVo) const {
  // Cleared first, so after a failed search the caller doesn't hold an earlier row. Of several in
  // one group the first in the list is returned.
  accessoryVo = nullptr;
  for (Ptr<const AccessoryVo> accessory : accessorys) {
    if (accessory->Group != group) continue;
    accessoryVo = accessory;
    return true;
  }
  return false;
}

void ActorData::GetUp() {
  // Someone who still has health keeps exactly that.
  if (currHp == 0) currHp = ParameterUInt(Tuning::HealthOfTheFallen);
}

// Added in 64 bits, so a huge value ends at the maximum instead of wrapping round to a small
// number.
void ActorData::AddHp(uint32_t value) { currHp = uint32_t(std::min<uint64_t>(maxHp, uint64_t(currHp) + value)); }
void ActorData::AddMp(uint32_t value) { currMp = uint32_t(std::min<uint64_t>(maxMp, uint64_t(currMp) + value)); }
// Takes at most what is there, so the unsigned health stops at 0.
void ActorData::ReduceHp(uint32_t value) { currHp -= std::min(currHp, value); }
void ActorData::ReduceMp(uint32_t value) { currMp -= std::min(currMp, value); }

void ActorData::ReduceGoldCoin(uint32_t num) {
  goldCoin -= std::min(goldCoin, num);
  // Sent after the subtraction, so that listeners who read the purse find the new sum.
  EventSystem::DispatchEvent(EventType::UpdateMoney);
}

LFloat ActorData::GetMaxCdTime() const {
  // An interval of 1500 with a reduction of 0.2 gives 1.2. The reduction is capped at 1, so the
  // time never falls below 0.
  return LFloat::Thousandths(ParameterUInt(Tuning::HeroAttackInterval)) * (1 - std::min(LFloat(1), accessoryElementCD));
}

// Each entry reads "type,thousandths of the base,flat amount", and all three parts must be
// present. With a base of 500, 100 thousandths and 20 flat, the value is 50 + 20 = 70. The layer
// holds that times count.
void ActorData::AddKeyAttr(int32_t key, const std::string& attrStr, AttrLayers& attrs, int32_t count) {
  if (count == 0 || attrStr.empty()) return;
  // Replaces the layer of this key, so putting the same source on again doesn't pile up. A count
  // of 0 has already returned and leaves the old layer alone.
  attrs.Set(key, {});
  for (std::string_view entry : Split(attrStr, '|')) {
    List<std::string_view> parts(Split(entry, ','));
    int32_t type = ToInt(parts[0]);
    LFloat ofBase = LMath::Round(LFloat(GetBaseAttr(type)) * ToInt(parts[1]) / 1000);
    uint32_t value = uint32_t(ToInt(parts[2])) + Truncated(ofBase);
    attrs[key].GetOrAdd(type) += uint32_t(count) * value;
    // Called after the layer has grown, because ChangeAttr reads the new total. That total sees
    // only buffAttribute and passiveSkillAttribute, so attrs must be one of these two.
    ChangeAttr(type, value);
  }
  moveSpeed = MapManager::textSize * GetTotalAttr(AttrType::MoveSpeed) / 1000;
}

// A new maximum keeps the share that was left of the old one.
void ActorData::ChangeAttr(int32_t type, uint32_t value) {
  auto raise = [&](uint32_t& current, uint32_t& max) {
    uint32_t total = GetTotalAttr(type);
    // With 50 of 200 left, a value of 100 and a new total of 300, this gives (100 + 200) * 0.25 =
    // 75. The old maximum is needed here, so it is replaced only afterwards.
    current = std::min(total, Truncated(LFloat(value + max) * Share(current, max)));
    max = total;
  };
  if (type == AttrType::MaxHp) raise(currHp, maxHp);
  if (type == AttrType::MaxMp) raise(currMp, maxMp);
  // The two current types fill up health or energy within the maximum and leave the maximum itself
  // alone.
  if (type == AttrType::CurrHp) AddHp(value);
  if (type == AttrType::CurrMp) AddMp(value);
  if (!actorBase) return;
  if (type == AttrType::MaxHp || type == AttrType::CurrHp) actorBase->UpdateHpBar();
  if (type == AttrType::MaxMp || type == AttrType::CurrMp) actorBase->UpdateMpBar();
}

void ActorData::RemoveKeyAttr(int32_t key, AttrLayers& attrs) {
  if (!attrs.Contains(key)) return;
  // Copied, because the pointers found below would dangle if they pointed into a layer already
  // removed.
  OrderedMap<int32_t, uint32_t> layer = attrs[key];
  attrs.Remove(key);
  if (const uint32_t* hp = layer.Find(AttrType::MaxHp)) {
    // Keeps the share that was left: 150 of 300 without a layer of 100 becomes 200 * 150 / 300 =
    // 100. It needs the old maxHp, so the totals are renewed only at the end.
    currHp = Truncated(LFloat(maxHp - *hp) * currHp / maxHp);
    if (actorBase) actorBase->UpdateHpBar();
  }
  if (const uint32_t* mp = layer.Find(AttrType::MaxMp)) {
    currMp = Truncated(LFloat(maxMp - *mp) * currMp / maxMp);
    if (actorBase) actorBase->UpdateMpBar();
  }
  maxHp = GetTotalAttr(AttrType::MaxHp);
  maxMp = GetTotalAttr(AttrType::MaxMp);
  moveSpeed = MapManager::textSize * GetTotalAttr(AttrType::MoveSpeed) / 1000;
}

uint32_t ActorData::GetOtherAttr(int32_t type, const AttrLayers& attrs) const {
  uint32_t sum = 0;
  for (auto& [key, layer] : attrs) sum += layer.Get(type);
  return sum;
}

// Both kinds of layers add to the base and don't multiply each other: 100 with layers of 20 and 30
// is 150.
uint32_t ActorData::GetTotalAttr(int32_t type) const {
  return GetBaseAttr(type) + GetOtherAttr(type, buffAttribute) + GetOtherAttr(type, passiveSkillAttribute);
}
