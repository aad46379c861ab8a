/*
 * Lets ice fall on a cell and keeps it there for a while. NearAnyVictim picks a free cell and
 * makes the ice; SetData enters it in the tables and starts its timers; Land either shatters it on
 * somebody or closes the cell. Its time running out, a hit and a flame all lead to Kill, and the
 * removal gives the cell back.
 */
#include "scene/items/falling.h"

#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "engine/animation/tween.h"
#include "engine/random.h"
#include "map/grid/map_grid.h"
#include "skills/skill_agent.h"

namespace {
constexpr LFloat iceRadius = 0.15_lf;
constexpr uint32_t iceRow = 100005;
}  // namespace

void DropIce::NearAnyVictim(Ptr<ActorBase> caster, Ptr<SkillData> skillData) {
  constexpr int scatter = 4;  // cells
  List<Ptr<ActorBase>> victims = BattleUtil::DamageList(caster, skillData);
  if (victims.IsEmpty()) return;
  LVector2 middle = MapManager::GetGrid(AnyOf(victims)->logicPosition);
  List<LVector2> cells;
  // Looks at 9 by 9 cells around the victim. dropIces is asked as well as the path, because ice
  // that is still in the air has not closed its cell yet.
  for (int x = -scatter; x <= scatter; x++)
    for (int y = -scatter; y <= scatter; y++)
      if (LVector2 cell = middle + LVector2(x, y); !dropIces.Contains(cell) && MapManager::IsPath(cell))
        cells.Add(cell);
  if (cells.IsEmpty()) return;
  LVector2 cell = AnyOf(cells);
  Make<DropIce>(caster->actorData->mapRoom)->SetData(caster, skillData, cell);
}

void DropIce::SetData(Ptr<ActorBase> caster_, Ptr<SkillData> skillData_, LVector2 grid) {
  _caster = caster_;
  skillData = skillData_;
  SetItemData(_caster->actorData->mapRoom, iceRow, MapManager::GetPos(grid));
  // gridPos is worked out by SetItemData, so this can't come earlier.
  dropIces.Add(gridPos);
  BattleFeedback::SoundOfKeyInSight(logicPosition, Sounds::IceFalls);
  layer = LayerType::Obstacle;
  m_collider2DBase = Make<Collider2DBase>(ColliderType::Circle, this);
  m_collider2DBase->SetSize(iceRadius, 0, 0);
  m_collider2DBase->enable = false;
  // Counts from now, not from the landing: with a Duration of 10 the ice lies for 8 seconds.
  DelayDo(skillData->Duration, [this] { Kill(); });
  DelayDo(2, [this] { Land(); });
  ShowFall();
}

void DropIce::ShowFall() {
  view = CreateEffect("DropIce" + std::to_string(RandomInt(1, 4)), logicPosition);
  if (!view) return;
  Node *iceFly = view->Child("IceFly"), *iceStone = view->Child("IceStone"), *iceShadow = view->Child("IceShadow");
  if (!iceFly || !iceStone || !iceShadow) return;
  iceFly->SetActive(false);
  iceStone->SetActive(false);
  iceShadow->scale = {0, 0, 1};
  Tween::Scale(iceShadow, {1, 1}, 1.9f).Ease(Easing::Linear).OnComplete([=] { iceShadow->SetActive(false); });
  // The delay of 1.5 seconds and the move of 0.5 end together with the two seconds until Land.
  Tween::Move(iceFly, {0, 0.12f}, 0.5f)
      .Delay(1.5f)
      .Ease(Easing::In)
      .OnStart([=] { iceFly->SetActive(true); })
      .OnComplete([=] {
        iceFly->SetActive(false);
        iceStone->SetActive(true);
      });
}

void DropIce::Land() {
  // About 0.21, the distance from the middle to the corner of a square drawn around the ice's
  // circle.
  auto victims = BattleUtil::DamageList(_caster, skillData, logicPosition, iceRadius * LMath::Sqrt(LFloat(2)));
  for (Ptr<ActorBase> victim : victims) victim->ReduceHp(_caster, skillData, LVector2::zero, 0);
  if (!victims.IsEmpty()) return Kill();
  m_collider2DBase->enable = true;
  // SceneItemBurn::OnRemoved opens the cell again, since SetItemData has entered the ice in
  // burnItemPos.
  MapManager::SetPathData(gridPos, false);
}

void DropIce::Kill() {
  // Several causes can call this for the same ice; the effect and the sound come once.
  if (isRemove) return;
  ShowEffect(sceneItemParameterVo->ParamValue1);
  BattleFeedback::SoundOfKeyInSight(logicPosition, Sounds::IceBreaks);
  SceneItemBurn::Kill();
}

void DropIce::OnRemoved() {
  SceneItemBurn::OnRemoved();
  // The caster doubles as the mark that the cell is still listed, so a second call removes
  // nothing.
  if (std::exchange(_caster, nullptr)) dropIces.Remove(gridPos);
}
