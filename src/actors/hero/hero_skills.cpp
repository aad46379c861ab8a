// How a hero casts: what he may cast, what it costs him, what it brings him.
#include "actors/body/accessory_type.h"
#include "actors/body/battle_feedback.h"
#include "actors/buffs/buff_data.h"
#include "actors/hero/actor_player.h"
#include "actors/run/game_util.h"
#include "core/simulation/game_data.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "skills/skill_base.h"
#include "skills/skill_util.h"

namespace {
constexpr bool spending = true;

// Everything costs nothing until the tutorial is over. Friends all have that behind them, whatever their profiles say:
// each phone knows only its own.
bool IsLearning() {
  const auto& flags = LocalData::userData->flags();
  return !GameData::isMultPlayer && std::find(flags.begin(), flags.end(), GameOldProto::GuideOver) == flags.end();
}
}  // namespace

// A command may name any skill: only those that his buttons could offer him count.
bool ActorPlayer::MayCast(uint32_t skillId) const {
  // A ghost has only the skill of his borrowed body, whatever elements he carries.
  if (isGhost) return avatarSkillData && avatarSkillData->Id == skillId;
  const List<uint32_t>& carried = actorData->elements;
  int count = std::min(carried.Count(), 6);
  // Each bit of choice stands for one place in carried, so every selection but the empty one is
  // tried: with 3 elements choice runs from 1 to 7, and 5 takes the first and the third. Since
  // places are counted, an element carried twice can be paired with itself. Six places mean 63
  // tries at most, and with none the answer is false.
  for (unsigned choice = 1; choice < 1u << count; choice++) {
    List<uint32_t> chosen;
    for (int i = 0; i < count; i++)
      if (choice >> i & 1) chosen.Add(carried[i]);
    if (skillId != 0 && actorData->SkillOfElements(chosen) == skillId) return true;
  }
  return false;
}

bool ActorPlayer::MayPress(uint32_t skillId, uint32_t element) const {
  if (!actorData->elements.Contains(element)) return false;
  // The row must be a held skill of this very hero, and its Command must be exactly the element's
  // number as text: "3" fits element 3, a longer command doesn't.
  for (const SkillComboVo& row : SkillComboCFG::items)
    if (row.SkillId == skillId && row.ComboType == ComboType::Held && row.Career == actorData->cfgId &&
        row.Command == std::to_string(element))
      return true;
  return false;
}

void ActorPlayer::StartAttack(uint32_t skillId, uint32_t element1, uint32_t element2, uint32_t element3) {
  // MayCast comes before the table is read, so a made-up id never gets as far as SkillCFG. When
  // the energy falls short no cooldown starts, and he may try again at once.
  if (IsBlocked() || Now() < actorData->attackCdTime || !MayCast(skillId)) return;
  Ptr<SkillData> skill = Make<SkillData>(SkillCFG::items[skillId]);
  if (CheckMp(skill, spending)) {
    actorData->isHiding = false;
    // Set before UseSkill, so that a cast which ends within it can clear the state again through
    // CastOver.
    actorData->attackState = true;
    actorData->attackCdTime = Now() + actorData->GetMaxCdTime();
    SkillUtil::UseSkill(this, skill);
    ShowCharge(*skill);
    // A dress with element 0 triggers nothing; without that check a 0 in the command would match
    // it.
    if (uint32_t element = actorData->dressVo->Element;
        element && (element == element1 || element == element2 || element == element3))
      TriggerDressSkill(DressTrigger::Attack, actorData->dressVo->TriggerSkillId);
    // Comes after the price is paid, so this gain can't help to pay for the cast that earns it.
    GainEnergyByCast(*skill);
  }
  UpdateAnimation();
}

void ActorPlayer::TriggerDressSkill(uint32_t triggerType, uint32_t skillId) {
  if (actorData->dressVo->TriggerSkillType == triggerType) SkillUtil::TriggerSkill(this, skillId);
}

void ActorPlayer::ShowCharge(const SkillData& skillData) {
  if (!headBar) return;
  // A charged skill shows its charge time, scaled by his accessories: 2 at a capacity of 0.5 shows
  // 1. Others show their duration, and only if their traits ask for it.
  if (skillData.ChargeTime > 0)
    headBar->SetPower(true, (skillData.ChargeTime * actorData->accessoryCapacity).ToFloat());
  else if (auto* traits = SkillUtil::TraitsOf(*skillData.skillVo); traits && traits->showsDuration)
    headBar->SetPower(true, skillData.Duration.ToFloat());
}

void ActorPlayer::GainEnergyByCast(const SkillData& skillData) {
  if (skillData.ComboType != ComboType::TwoElements && skillData.ComboType != ComboType::ThreeElements) return;
  for (int i = actorData->accessorys.Count() - 1; i >= 0; i--)
    if (const AccessoryVo& worn = *actorData->accessorys[i]; worn.Type == AccessroyType::Use23SkillAddEnergy)
      AddMp(ToUInt(worn.Parameter1));
}

void ActorPlayer::AttackDirect(LVector2 direct) {
  if (IsBlocked() || !skillBase) return;
  UpdateDirect(direct);
  skillBase->UpdateDirect(direct);
}

// Unlike StartAttack this doesn't ask IsBlocked: letting go ends the cast even while he is frozen
// or dizzy.
void ActorPlayer::StopAttack() {
  actorData->attackState = false;
  CastOver();
  UpdateAnimation();
  if (headBar) headBar->SetPower(false);
}

void ActorPlayer::CastOver() {
  // CastOver may also come when no skill is running, and then only resets the state below.
  if (Ptr<SkillBase> running = skillBase) {
    bool isStanding = !actorData->moveState && !actorData->isDead;
    if (isStanding && running->ActsAtRelease()) PlayAnimation(AnimationName::Skill_Attack1);
    running->CastOver();
    skillBase = nullptr;
  }
  actorData->attackState = false;
  // The walking speed of one skill must not carry over into the next.
  actorData->attackMoveSpeed = 1;
  if (!actorData->isDead) UpdateAnimation();
}

// The skill acts at once, so neither attackState nor attackCdTime is set here as StartAttack does.
// MayPress likewise has to pass before the id is looked up in the table.
void ActorPlayer::PressSkill(uint32_t skillId, uint32_t element) {
  if (!GameUtil::HasFreeHands(*actorData) || !MayPress(skillId, element)) return;
  Ptr<SkillData> skill = Make<SkillData>(SkillCFG::items[skillId]);
  if (!CheckMp(skill, spending)) return;
  SkillUtil::UseSkill(this, skill, SkillUtil::instantly);
  if (element == actorData->dressVo->Element) TriggerDressSkill(DressTrigger::Press, skillId);
}

// Each accessory changes what the ones before it have left.
uint32_t ActorPlayer::SkillCost(const SkillData& skillData) const {
  // The order of wearing matters. For a pressed skill costing 1, PressSkillNoEnergy followed by
  // ReverseBladeSword gives 0 and then 1; the other way round it gives 2 and then 0.
  uint32_t cost = skillData.SpCost, combo = skillData.ComboType;
  for (Ptr<const AccessoryVo> worn : actorData->accessorys) switch (worn->Type) {
      case AccessroyType::PressSkillNoEnergy:
        if (combo == ComboType::Pressed) cost = 0;
        break;
      case AccessroyType::UseSkillReduceCostEnenry:
        // Takes one off but leaves at least 1: 3 becomes 2, and 1 stays 1.
        if (combo == ComboType::ThreeElements) cost = cost > 1 ? cost - 1 : 1;
        break;
      case AccessroyType::ReverseBladeSword:
        cost = combo == ComboType::OneElement || combo == ComboType::Pressed ? cost + 1 : 0;
        break;
      case AccessroyType::LowHPReleseSkillWithNoEnergy:
        if (actorData->currHp <= ToUInt(worn->Parameter1)) cost = 0;
        break;
    }
  return cost;
}

bool ActorPlayer::CheckMp(Ptr<SkillData> skillData, bool costMp) {
  if (IsLearning()) return true;
  uint32_t cost = SkillCost(*skillData);
  // Costs are counted in whole cells, and a cell begun doesn't pay: if a cell held 100, 250 MP
  // would cover a cost of 2 but not of 3.
  if (actorData->currMp / GameData::MpPerCell < cost) {
    if (headBar) headBar->ShowNoEnergy(cost);
    return false;
  }
  if (costMp) {
    actorData->ReduceMp(cost * GameData::MpPerCell);
    UpdateMp();
  }
  return true;
}

void ActorPlayer::AddMp(uint32_t value, bool showEffect) {
  if (showEffect) BattleFeedback::Effect(*this, "ItemFX_EnergyGainSmall");
  // ParamValue1 counts in thousandths: 1500 turns 10 into 15. The steady recovery from Recover
  // passes through here too, so the buff also changes that.
  if (Ptr<BuffData> buff = GetBuffByType(BuffType::AddReEnergyNum))
    value = uint32_t((LFloat(value) * buff->buffVo->ParamValue1 / 1000).ToLong());
  actorData->AddMp(value);
  UpdateMp();
}

void ActorPlayer::UpdateMp() {
  if (headBar) headBar->UpdateEnergy(actorData->currMp, actorData->maxMp);
}
