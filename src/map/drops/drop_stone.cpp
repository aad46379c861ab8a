/*
 * Drops a rock on a cell after a random wait. SetItemData schedules the warning and fall, the
 * landing and the removal together; Land either hurts a unit and ends the rock, or turns it into
 * an obstacle. The cell is listed in dropStones from the start until OnRemoved.
 */
#include "map/drops/drop_stone.h"

#include "actors/body/actor_base.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "core/contacts/collider2d.h"
#include "core/math/lrandom.h"
#include "core/services/resource_manager.h"
#include "data/tables/cells.h"
#include "engine/random.h"
#include "engine/tween.h"
#include "map/level/map_manager.h"

namespace {
constexpr int fallSeconds = 2;
constexpr LFloat reach = 0.25_lf;
}  // namespace

void DropStone::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemStone::SetItemData(room, sceneValueId, pos);
  grid = MapManager::GetGrid(pos);
  dropStones.Add(grid);
  m_collider2DBase->enable = false;
  // With a wait of 1.3 the warning shows at 1.3 and the rock lands at 3.3.
  LFloat wait = LRandom::Range(0, 2);
  DelayDo(wait, [this] { ShowFall(); });
  DelayDo(wait + fallSeconds, [this] { Land(); });
  DelayDo(wait + fallSeconds + LFloat::Thousandths(ParameterUInt("162")), [this] { Kill(); });
}

void DropStone::ShowFall() {
  BattleFeedback::Effect(logicPosition, "W7_Env_QuakeRockWarn", 2);
  std::string look = "W7_FallRock" + std::to_string(RandomInt(1, 4));
  ResourceManager::Instance()->LoadAvatar(look, [this](const Prefab* rock) {
    if (!rock) return;
    view = rock->Instantiate(nullptr);
    view->position = logicPosition.ToVector3();
    Node *stone = view->Child("Sprite"), *shadow = view->Child("Shadow");
    if (!stone || !shadow) return;
    stone->SetActive(false);
    Tween::Run(shadow, 1.9f, [shadow](float t) { shadow->scale = {0.3f * t, 0.3f * t, 1}; }).Ease(Easing::Linear);
    // The stone appears after 1.5 seconds and falls for 0.5, so a view that loads at once touches
    // the ground at 2, when Land runs.
    Tween::Run(stone, 0.5f, [stone](float t) { stone->position.y = 0.8f * (1 - t); })
        .Delay(1.5f)
        .Ease(Easing::Linear)
        .OnStart([stone] { stone->SetActive(true); });
  });
}

void DropStone::Land() {
  for (Ptr<ActorBase> unit : BattleUtil::GetAllUnits(mapRoom)) {
    if (LVector2::Distance(unit->logicPosition, logicPosition) > reach) continue;
    // The first unit found in reach takes the blow and the rock is gone without blocking the cell;
    // others in reach are spared.
    unit->ReduceHp(nullptr, ParameterUInt("161"), 0, "", "");
    return Kill();
  }
  m_collider2DBase->enable = true;
  // Read before the cell is closed, or it would come out false; OnRemoved then reopens just a cell
  // that was free before.
  blocksWay = MapManager::IsPath(grid);
  MapManager::SetPathData(grid, false);
}

void DropStone::OnRemoved() {
  if (blocksWay) MapManager::SetPathData(grid);
  dropStones.Remove(grid);
}
