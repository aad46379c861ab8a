/*
 * Runs the arena: it holds the fighters until all are ready, drops the gift boxes, and widens a
 * band of poison that burns whoever stands in it. ShowLogic widens the band and schedules its own
 * next step, while UpdateLogic waits for the start and deals the damage. Both rest on the two band
 * widths, which DepthOf turns into a depth for each cell, so what is drawn and what hurts agree.
 * The first shrink is scheduled in the constructor, not at the start of the fight.
 */
#include "map/rooms/chiken_mode.h"

#include "actors/body/heroes.h"
#include "actors/hero/skill_manager.h"
#include "actors/run/drop_util.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/draws.h"
#include "core/simulation/measures.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "engine/random.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_resource_item.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"

void MapRoom::ChickenStart() { Make<MultPlayerChikenMode>(this); }

MultPlayerChikenMode::MultPlayerChikenMode(Ptr<MapRoom> room)
    : BaseObject(room),
      intervalTime(LFloat::Thousandths(ParameterUInt(Tuning::ArenaBurnInterval))),
      damageValue(ParameterUInt(Tuning::ArenaBurnDamage)) {
  mapRoom = room;
  constexpr LFloat longestWait = 30;  // seconds, for a phone that hangs
  HoldFighters(true);
  // Marks everyone as ready, whether he has reported or not, so the next check in UpdateLogic lets
  // the fight begin.
  DelayDo(longestWait, [] {
    for (Ptr<ActorData> player : GameData::actorDatas) player->isReadyToNext = true;
  });
  ScatterGifts();
  DelayDo(LFloat::Thousandths(ParameterUInt(Tuning::ArenaFirstShrink)), [this] { ShowLogic(); });
}

// Immunity and the ban on acting are both entered under this object, and the release passes the
// same one. The item's wait goes to 1000 seconds while he is held and to 0 at the release.
void MultPlayerChikenMode::HoldFighters(bool isHeld) {
  constexpr LFloat never = 1000;  // seconds; the item is ready when he is let go
  ForEachHero([&](ActorBase& hero) {
    hero.actorData->isImmune.Set(isHeld, this);
    hero.SetForbid(isHeld, this);
    hero.actorData->itemCD.Set(hero.actorData->itemId, isHeld ? never : 0);
  });
  EventSystem::DispatchEvent(EventType::UpdateUseItemCD);
}

// UpdateLogic asks this until hasBegun is set. Players who have left aren't waited for.
void MultPlayerChikenMode::BeginWhenAllSeeIt() {
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (!player->isReadyToNext && !player->isLeave) return;
  hasBegun = true;
  HoldFighters(false);
  EventSystem::DispatchEvent(EventType::UpdateRoomPlayer);
}

void MultPlayerChikenMode::ScatterGifts() {
  // A reference to the scene's own list: each place drawn is used up, so with 10 boxes and 6
  // places only 6 are dropped.
  List<AppointItem>& places = mapRoom->mapScene->appointGifts;
  uint32_t box = ParameterUInt(Tuning::ArenaBoxDrop);
  for (uint32_t left = ParameterUInt(Tuning::ArenaBoxes); left > 0 && !places.IsEmpty(); left--)
    DropUtil::CreateDropBox(box, mapRoom->LevelCell(TakeAnyOf(places).pos), mapRoom);
}

void MultPlayerChikenMode::ShowLogic() {
  chikenWidth++;
  chikenHight++;
  ShowRender();
  DelayDo(LFloat::Thousandths(ParameterUInt(Tuning::ArenaShrinkInterval)), [this] {
    // Both sides must be passed, so the longer one decides. On a map of 21 by 31 cells the halves
    // are 10 and 15: the test first holds at a width of 16, and Kill comes one interval after that
    // step.
    bool hasPassedMiddle = mapRoom->mapSizeX / 2 < chikenWidth && mapRoom->mapSizeY / 2 < chikenHight;
    if (hasPassedMiddle) Kill();
    else ShowLogic();
  });
}

void MultPlayerChikenMode::UpdateLogic() {
  UpdateAction();
  if (!hasBegun) BeginWhenAllSeeIt();
  // The delayed step may have called Kill, so isRemove is tested before anyone is burnt.
  if (isRemove || !IsDue(damageTime, intervalTime)) return;
  // The camps are copied and the units walked by index, so no iterator into allUnits is held while
  // ReduceHp runs, which may change it.
  std::set<int> camps;
  for (auto& [camp, units] : mapRoom->allUnits) camps.insert(camp);
  for (int camp : camps)
    for (int i = 0; i < mapRoom->allUnits[camp].Count(); i++) {
      Ptr<ActorBase> unit = mapRoom->allUnits[camp][i];
      if (DepthOf(MapManager::GetGrid(unit->logicPosition)) > 0) unit->ReduceHp(nullptr, damageValue, 0, "", "");
    }
}

// Takes the band width less the distance to the nearer side, on each axis, and keeps the larger.
// With a band of 3 on a map of 20 by 20, the room's cell (2, 10) gives 1 from x and -6 from y, so
// 1; cell (3, 10) gives 0 and is spared.
int MultPlayerChikenMode::DepthOf(LVector2 cell) const {
  int x = cell.x.ToInt() - mapRoom->offsetX, y = cell.y.ToInt() - mapRoom->offsetY;
  return std::max(chikenWidth - std::min(x, mapRoom->mapSizeX - 1 - x),
                  chikenHight - std::min(y, mapRoom->mapSizeY - 1 - y));
}

void MultPlayerChikenMode::ShowRender() const {
  constexpr float wholeBattle = 100'000;
  for (int x = 0; x < mapRoom->mapSizeX; x++)
    for (int y = 0; y < mapRoom->mapSizeY; y++) {
      LVector2 cell = mapRoom->LevelCell({x, y});
      // Only the ring reached by this step is drawn; the older rings keep their long-lasting
      // effect from earlier steps.
      if (DepthOf(cell) != 1) continue;
      // Under a wall it isn't seen, but for the corners, where it would glow in the dark outside.
      Ptr<MapResourceItem> tile = MapManager::mapGird.Get(MapManager::Key(cell));
      if (!tile || IsWall(tile)) continue;
      Vec2 centre = MapManager::GetPos(cell).ToVector2();
      SkillManager::ShowEffect(centre.x, centre.y, "com_PoisonMP", 2);
      SkillManager::ShowEffect(centre.x, centre.y, "MP_poison" + std::to_string(RandomInt(1, 3)), wholeBattle);
    }
}
