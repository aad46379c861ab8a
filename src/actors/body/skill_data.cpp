/*
 * Lets passive skills work on their owner: lasting gains are booked once by the constructor, while
 * those that depend on health, time or enemies are checked at each UpdateLogic. Attributes are
 * added and removed under the row's Id. What count holds depends on the type: rescues left, or
 * enemies last counted.
 */
#include "actors/body/skill_data.h"

#include "actors/body/actor_base.h"
#include "actors/body/actor_data.h"
#include "actors/body/battle_codes.h"
#include "core/simulation/measures.h"
#include "data/tables/cells.h"
#include "map/rooms/map_room.h"

PassiveSkillData::PassiveSkillData(Ptr<ActorData> actorData, const PassiveSkillVo& row)
    : passiveSkillVo(&row), actorData(actorData) {
  switch (row.Type) {
    case PassiveSkillType::AddAttr:
      actorData->AddKeyAttr(row.Id, row.ParameterValue2, actorData->passiveSkillAttribute, 1);
      break;
    case PassiveSkillType::AddBuffTime:
      actorData->passiveSkillAddBuffTime.GetOrAdd(ToInt(row.ParameterValue1)) += ToInt(row.ParameterValue2);
      break;
    case PassiveSkillType::AddBuffDamage: {
      std::string& damage = actorData->passiveSkillAddBuffDamage.GetOrAdd(ToInt(row.ParameterValue1));
      // Gains for the same buff are joined into one string: x and then y become x|y.
      damage += (damage.empty() ? "" : "|") + row.ParameterValue2;
      break;
    }
    case PassiveSkillType::OneHp:
      count = ToInt(row.ParameterValue1);
      break;
  }
}

void PassiveSkillData::UpdateLogic() {
  if (passiveSkillVo->Type == PassiveSkillType::HpPercentAddAttr) SwitchByHp();
  if (passiveSkillVo->Type == PassiveSkillType::OneHp) SurviveWithOneHp();
  if (passiveSkillVo->Type == PassiveSkillType::MonsterCountAddAttr) AddByMonsterCount();
}

void PassiveSkillData::SwitchByHp() {
  constexpr int32_t fromShareOn = 1, upToShare = 2;
  LFloat share = LFloat(actorData->currHp) / actorData->maxHp;
  // Thousandths of full health: 300 means 30 %. The border itself is active for both sub types.
  LFloat border = LFloat::Thousandths(ToInt(passiveSkillVo->ParameterValue1));
  bool isActive = passiveSkillVo->SubType == fromShareOn ? share >= border
                                                         : passiveSkillVo->SubType == upToShare && share <= border;
  // Acts only when the border is crossed, so the attributes aren't added anew at each call.
  if (isActive == flag) return;
  flag = isActive;
  if (isActive)
    actorData->AddKeyAttr(passiveSkillVo->Id, passiveSkillVo->ParameterValue2, actorData->passiveSkillAttribute, 1);
  else actorData->RemoveKeyAttr(passiveSkillVo->Id, actorData->passiveSkillAttribute);
}

void PassiveSkillData::SurviveWithOneHp() {
  // Waits until the last rescue is used up and its pause is over: 5000 in ParameterValue2 makes 5
  // seconds from the moment it was granted.
  if (actorData->oneHp || time > Now() || count <= 0) return;
  count--;
  actorData->oneHp = true;
  time = Now() + LFloat::Thousandths(ToInt(passiveSkillVo->ParameterValue2));
}

void PassiveSkillData::AddByMonsterCount() {
  constexpr int32_t untilAllAreGone = 1, untilThereAreMost = 2;
  int32_t most = ToInt(passiveSkillVo->ParameterValue1), enemies = 0;
  for (auto& [camp, units] : actorData->mapRoom->allUnits)
    if (camp != actorData->campType)
      for (Ptr<ActorBase> unit : units) enemies += !unit->actorData->isDead;
  // Enemies beyond most change nothing: with most at 3, a fall from 5 to 4 still counts as 3.
  // Since count starts at -1, the first check goes on even without enemies.
  enemies = std::min(enemies, most);
  if (enemies == count) return;
  count = enemies;

  // With most at 3, untilAllAreGone adds at 1 to 3 enemies and removes at 0, while
  // untilThereAreMost adds at 0 to 2 and removes at 3.
  bool isOver = passiveSkillVo->SubType == untilAllAreGone ? enemies == 0 : enemies >= most;
  if (passiveSkillVo->SubType != untilAllAreGone && passiveSkillVo->SubType != untilThereAreMost) return;
  if (isOver) actorData->RemoveKeyAttr(passiveSkillVo->Id, actorData->passiveSkillAttribute);
  else
    actorData->AddKeyAttr(passiveSkillVo->Id, passiveSkillVo->ParameterValue2, actorData->passiveSkillAttribute,
                          enemies);
}
