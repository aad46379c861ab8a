/*
 * Strikes, blinds or buffs whoever is on a piece of ground. Start sets up the view, the circle and
 * the end of life. After that an area works either by pulses in UpdateLogic, which collect victims
 * by radius, or by collider callbacks; RangeTrigger uses a touch to start its pulses. Marks on the
 * map and blindness do not end by themselves, so OnRemoved has to take them back.
 */
#include "skills/objects/areas.h"

#include "map/grid/map_grid.h"
#include "monsters/kinds/elites.h"

void PondArea::Start() {
  constexpr uint32_t water = 2, mud = 3;
  if (skillData->Type == SkillRole::Pond && skillData->SkillSubType == water) markedCells = &MapManager::mapWater;
  if (skillData->Type == SkillRole::Pond && skillData->SkillSubType == mud) markedCells = &MapManager::mapMud;
  // Keyed by originPos, as in OnRemoved, so that the mark taken back is the one made here. With
  // another Type or SkillSubType markedCells stays null and the map is left alone.
  if (markedCells) markedCells->Add(MapManager::Key(MapManager::GetGrid(originPos)));
  LoadAssets(skillData->SubEffect);
  KillAfter(skillData->Duration);
}

void PondArea::UpdateLogic() {
  SkillSubBase::UpdateLogic();
  if (!IsPulseDue()) return;
  for (Ptr<ActorBase> victim : Struck(logicPosition, DamageRadius())) Strike(victim);
}

void PondArea::OnRemoved() {
  SkillSubBase::OnRemoved();
  if (CellList* cells = std::exchange(markedCells, nullptr))
    cells->Remove(MapManager::Key(MapManager::GetGrid(originPos)));
}

void DarkHalo::Start() {
  LoadAssets(skillData->MainEffect);
  KillAfter(skillData->Duration);
}

void DarkHalo::UpdateLogic() {
  SkillSubBase::UpdateLogic();
  // A dead caster ends the halo before the pulse is asked for, so it deals no parting strike.
  if (caster->actorData->isDead) return Kill();
  logicPosition = caster->logicPosition;
  if (!IsPulseDue()) return;
  for (Ptr<ActorBase> victim : Backwards(Struck(logicPosition, DamageRadius()))) Strike(victim);
}

void RangeTrigger::Start() {
  LoadAssets(skillData->MainEffect);
  AddCircle(MilliCells(skillData->SkillValue2));
  KillAfter(skillData->Duration);
}

void RangeTrigger::ColliderEnter(Ptr<Collider2DBase> touched) {
  if (!VictimOf(touched)) return;
  isReady = true;
  LoadAssets(skillData->SubEffect);
}

void RangeTrigger::UpdateLogic() {
  SkillSubBase::UpdateLogic();
  // Nothing puts isReady back: once woken it goes on striking at each due pulse, even if the one
  // who woke it has gone.
  if (isReady && IsPulseDue()) StrikeAround(logicPosition, DamageRadius());
}

void RangeTrigger::Kill() {
  SkillSubBase::Kill();
  ShowEffect(logicPosition, skillData->MissEffect);
}

void Abyss::Start() {
  if (Ptr<MonsterAbyessLoard> lord = As<MonsterAbyessLoard>(caster)) lord->AddAbyss(this);
  LoadAssets(skillData->MainEffect);
  AddCircle(DamageRadius());
  ArmAfter(1);
}

void Abyss::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> victim = Struck(touched);
  if (!victim) return;
  for (uint32_t buff : Buffs()) victim->AddBuff(caster, buff, plainBuffFigure);
}

void Abyss::ColliderExit(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> actor = As<ActorBase>(touched->owner);
  if (!actor) return;
  // Unlike on entry no Struck test is made here, so an actor who leaves loses both buffs whatever
  // his side.
  for (uint32_t buff : Buffs()) actor->DeleteBuff(buff);
}

void Fog::Start() {
  LoadAssets(skillData->MainEffect);
  AddCircle(DamageRadius());
  KillAfter(skillData->Duration);
}

void Fog::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> actor = As<ActorBase>(touched->owner);
  if (!actor) return;
  actor->SetBlind(true);
  // Remembered so that OnRemoved can give sight back to those who have not walked out.
  actorList.Add(actor);
}

void Fog::ColliderExit(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> actor = As<ActorBase>(touched->owner);
  if (!actor) return;
  actor->SetBlind(false);
  actorList.Remove(actor);
}

void Fog::OnRemoved() {
  SkillSubBase::OnRemoved();
  for (Ptr<ActorBase> actor : std::exchange(actorList, {})) actor->SetBlind(false);
}

void W4BossBubble::Start() {
  LFloat armingTime = Milli(skillData->SkillValue2), lifetime = Milli(skillData->SkillValue3);
  ShowEffect(originPos, skillData->MainEffect, lifetime);
  // Until then it has no circle to touch. With SkillValue2 at 1000 and SkillValue3 at 3000 it can
  // be touched from second 1 to second 3.
  DelayDo(armingTime, [this] { AddCircle(Cells(1.2_lf)); });
  KillAfter(lifetime);
}

void W4BossBubble::ColliderEnter(Ptr<Collider2DBase> touched) {
  if (Ptr<ActorBase> victim = Struck(touched)) victim->AddBuff(caster, skillData);
}

void Mud::SetData(LVector2 grid_) {
  grid = grid_;
  isMarked = true;
  mudTime = Now() + 1.5_lf;
  // Laid at second 10, it turns weak at 11.5 and is gone at 12.
  destoryTime = mudTime + 0.5_lf;
  SetPosition(MapManager::GetPos(grid));
  mudStatus1 = CreateEffect("Mud_Strong", logicPosition);
  mudStatus2 = CreateEffect("Mud_Weak", logicPosition);
  if (mudStatus2) mudStatus2->SetActive(false);
}

void Mud::UpdateLogic() {
  BaseObject::UpdateLogic();
  if (Now() >= destoryTime) return Kill();
  if (mudStatus1) mudStatus1->SetActive(Now() < mudTime);
  if (mudStatus2) mudStatus2->SetActive(Now() >= mudTime);
}

void Mud::OnRemoved() {
  DestroyView(mudStatus1);
  DestroyView(mudStatus2);
  if (std::exchange(isMarked, false)) MapManager::mapMud.Remove(MapManager::Key(grid));
}
