/*
 * Lays walls, mines and waves one by one, each step queuing the next on ActionManager. The shield
 * arc follows the caster until CastOver sets plane and freezes its points. For the waves a
 * monster's StartMagic marks the places and announces the attack; ExecuteAttack then calls LetGo,
 * which ends the skill but spares the marks, and starts the chain of ShootWave.
 */
#include "skills/direct/rows.h"

#include "core/simulation/action_manager.h"
#include "map/grid/map_grid.h"
#include "skills/objects/mines.h"
#include "skills/objects/shield_wall.h"
#include "skills/objects/waves.h"

namespace {
constexpr LFloat wavePause = 0.1_lf, markPause = 0.3_lf;  // seconds; the marks are of those that follow a target
}

void Skill_Shield::StartMagic() {
  PlanArc();
  // Rendering blends the two lists index by index, so they need equal length before the first
  // frame.
  shieldsLastPos = shieldsPos;
  for (LVector2 pos : shieldsPos) shields.emplace_back(KeepEffect(skillData->AimEffect, pos));
  if (!caster->isAI) return;
  DelayDo(skillData->ReadyTime + skillData->EventTime, [this] {
    HandBack();
    if (!plane) CastOver();
  });
}

void Skill_Shield::PlanArc() {
  shieldsPos.Clear();
  int count = int(skillData->SkillValue1), step = skillData->Angle.ToInt();
  for (int i = 0; i < count; i++) {
    // Centres the arc on the aim; dividing as LFloat keeps the halves. With step 30, three points
    // lie at -30, 0 and 30 degrees, four at -45, -15, 15 and 45.
    LVector2 side = Turned(Aim(), LFloat(2 * i - count + 1) / 2 * step);
    shieldsPos.Add(caster->logicPosition + side * skillData->ShotRange * 0.15_lf);
  }
}

void Skill_Shield::UpdateLogic() {
  SkillBaseUp::UpdateLogic();
  if (!plane) PlanArc();
}

void Skill_Shield::RecordLastPos() {
  SkillBaseUp::RecordLastPos();
  if (!plane) shieldsLastPos = shieldsPos;
}

void Skill_Shield::UpdateRenderPosition(float interpolation) {
  for (size_t i = 0; i < shields.size(); i++) PlaceView(shields[i], shieldsLastPos[i], shieldsPos[i], interpolation);
}

void Skill_Shield::CastOver() {
  SkillBaseUp::CastOver();
  plane = true;
  for (Node* preview : std::exchange(shields, {})) DestroyView(preview);
  ShowShield(0);
}

void Skill_Shield::ShowShield(int index) {
  if (index >= shieldsPos.Count()) return;
  ActionManager::Instance().DelayDo(0.05_lf, [this, index] {
    // A blocked point is left out and the arc goes on, unlike the row of Skill_Wave, which ends
    // there.
    if (LVector2 pos = shieldsPos[size_t(index)]; GameData::isGuide || MapManager::CanPath(pos)) Lay(pos);
    ShowShield(index + 1);
  });
}

void Skill_Shield::Lay(LVector2 pos) const {
  constexpr uint32_t wall = 1, hurtingWall = 2, mine = 3;
  if (skillData->SkillSubType == wall) Release<ShieldWall>(pos, attackDirect);
  else if (skillData->SkillSubType == hurtingWall) Release<ShieldWallDamage>(pos, attackDirect);
  else if (skillData->SkillSubType == mine) Release<Mine>(pos, attackDirect);
  else LogWrongSubType();
}

void MarkedWaves::AnnounceWaves() {
  Announce(AnimationName::Skill_Attack1_Ready, AnimationName::Skill_Attack1, [this] { ExecuteAttack(); });
}

void MarkedWaves::Mark(const std::string& resName, LVector2 pos, LFloat later) {
  LFloat seconds = skillData->ReadyTime + skillData->EventTime + later;
  marks.emplace_back(ShowReach(resName, pos, Wave::ReachOf(*skillData), seconds));
}

void MarkedWaves::CastOver() {
  SkillBaseUp::CastOver();
  if (!caster->isAI) ExecuteAttack();
}

void MarkedWaves::LetGo() {
  // Has to be set before Kill, or OnRemoved would wipe the marks.
  isLetGo = true;
  Kill();
}

void MarkedWaves::OnRemoved() {
  SkillBaseUp::OnRemoved();
  if (isLetGo) return;
  for (Node* mark : std::exchange(marks, {})) DestroyView(mark);
}

void Skill_Wave::StartMagic() {
  if (!caster->isAI) return LoadAimEffect();
  TakeAim();
  // Stops at the first blocked cell, so marks[i] belongs to step i + 1, as UpdateLogic assumes.
  // The third mark gets 0.2 s more than the first, because its wave rises two pauses later.
  for (uint32_t step = 1; step <= Length() && MapManager::CanPath(PlaceOf(step)); step++)
    Mark(skillData->PreEffect, PlaceOf(step), wavePause * int(step - 1));
  AnnounceWaves();
}

void Skill_Wave::TakeAim() {
  aimDirect = attackDirect;
  targetPoint = caster->logicPosition;
}

// A monster who is pushed takes his row along.
void Skill_Wave::UpdateLogic() {
  MarkedWaves::UpdateLogic();
  if (isRemove) return;
  TakeAim();
  for (size_t i = 0; i < marks.size(); i++) PlaceView(marks[i], PlaceOf(uint32_t(i) + 1));
}

void Skill_Wave::ExecuteAttack() {
  // Fixes the row where it stands now; the later steps still compute their places from it.
  TakeAim();
  LetGo();
  ShootWave(1);
}

void Skill_Wave::ShootWave(uint32_t step) {
  LVector2 pos = PlaceOf(step);
  if (!MapManager::CanPath(pos)) return;
  if (WaveType(skillData->SkillSubType) == WaveType::Stone) Release<ShieldWallDamage>(pos, aimDirect);
  else Make<Wave>(CasterRoom())->SetData(caster, skillData, pos, {}, skillData->MainEffect, skillData->HitEffect);
  if (step < Length()) ActionManager::Instance().DelayDo(wavePause, [this, step] { ShootWave(step + 1); });
}

void Skill_Wave_Follow_Target::StartMagic() {
  if (!caster->isAI) return;
  AnnounceWaves();
  CreateAlarm(WaveCount());
}

void Skill_Wave_Follow_Target::CreateAlarm(uint32_t count) {
  // Once let go, marking continues although the skill is removed; a broken cast stops it.
  if (!target || (isRemove && !isLetGo)) return;
  int earlier = int(WaveCount() - count);
  targetPoints.Add(target->logicPosition);
  // Marks come 0.3 s apart but waves 0.1 s, so each later mark gets less time. The third is laid
  // 0.6 s after the first, and its wave comes 0.2 s after the first wave: 0.4 s less.
  Mark(skillData->SubEffect, target->logicPosition, (wavePause - markPause) * earlier);
  if (count > 1) ActionManager::Instance().DelayDo(markPause, [this, count] { CreateAlarm(count - 1); });
}

void Skill_Wave_Follow_Target::ExecuteAttack() {
  LetGo();
  ShootWave(WaveCount());
}

void Skill_Wave_Follow_Target::ShootWave(uint32_t count) {
  // This also ends a player's release, since only a monster's StartMagic leads to points being
  // added.
  if (targetPoints.IsEmpty()) return;
  Make<Wave>(CasterRoom())
      ->SetData(caster, skillData, targetPoints[0], {}, skillData->MainEffect, skillData->MissEffect);
  targetPoints.RemoveAt(0);
  if (count > 1) ActionManager::Instance().DelayDo(wavePause, [this, count] { ShootWave(count - 1); });
}
