/*
 * Times the fall of a rock and what it leaves on the ground. Fall waits, warns, shows the drop for
 * two seconds and then calls the subclass's Land, which strikes or calls BlockCell. The removal
 * undoes that block. DropStone adds a limit to the time that its rock lies there.
 */
#include "scene/items/drop_stone.h"

#include "actors/body/actor_base.h"
#include "core/contacts/collider2d.h"
#include "core/math/lrandom.h"
#include "core/services/resource_manager.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "engine/random.h"
#include "map/grid/map_grid.h"

LFloat FallingStone::Fall(const std::string& avatar) {
  // In the air it must not stand in the way; BlockCell switches the collider on again.
  m_collider2DBase->enable = false;
  LFloat wait = LRandom::Range(0, 2);
  DelayDo(wait, [this, avatar] { ShowFall(avatar); });
  DelayDo(wait + fallSeconds, [this] { Land(); });
  return wait + fallSeconds;
}

// In logic time, so that it is seen to touch the ground when it does, also after a pause.
void FallingStone::ShowFall(const std::string& avatar) {
  Warn();
  if (view) view->Destroy();  // that of a tile
  ResourceManager::Instance()->LoadAvatar(avatar + std::to_string(RandomInt(1, 4)), [this](const Prefab* rock) {
    if (!rock) return;
    view = rock->Instantiate(nullptr);
    view->position = logicPosition.ToVector3();
  });
  ContinueDo(
      fallSeconds, [this](LFloat progress) { ShowHeight(progress.ToFloat() * fallSeconds); }, [] {});
}

void FallingStone::ShowHeight(float seconds) {
  Node *stone = view ? view->Child("Sprite") : nullptr, *shadow = view ? view->Child("Shadow") : nullptr;
  // Without a loaded figure the rock lands unseen: Land has a timer of its own.
  if (!stone || !shadow) return;
  float size = 0.3f * std::min(seconds / 1.9f, 1.f);
  shadow->SetActive(true);
  shadow->scale = {size, size, 1};
  stone->SetActive(seconds >= 1.5f);
  // The height shrinks over the last half second: 0.8 at 1.5 seconds, 0.4 at 1.75 and 0 at 2.
  stone->position.y = 0.8f * std::max(fallSeconds - seconds, 0.f) / 0.5f;
}

void FallingStone::BlockCell() {
  m_collider2DBase->enable = true;
  // Noted before the cell is closed, so that the removal opens only a cell that was open until
  // now.
  blocksWay = MapManager::IsPath(Cell());
  MapManager::SetPathData(Cell(), false);
}

void FallingStone::OnRemoved() {
  if (std::exchange(blocksWay, false)) MapManager::SetPathData(Cell());
}

void DropStone::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  FallingStone::SetItemData(room, sceneValueId, pos);
  dropStones.Add(Cell());
  // Counted from the landing, since Fall returns the seconds until then.
  DelayDo(Fall("W7_FallRock") + LFloat::Thousandths(ParameterUInt(Tuning::QuakeRockLies)), [this] { Kill(); });
}

void DropStone::Land() {
  List<Ptr<ActorBase>> below = UnitsWithin(0.25_lf);
  if (below.IsEmpty()) return BlockCell();
  // Only the first one found is hurt, and the rock is spent on him.
  below[0]->ReduceHp(nullptr, ParameterUInt(Tuning::QuakeRockDamage), 0, "", "");
  Kill();
}

void DropStone::OnRemoved() {
  FallingStone::OnRemoved();
  dropStones.Remove(Cell());
}
