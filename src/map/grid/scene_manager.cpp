/*
 * Gives units the buff of the ground they stand on, and tracks how far elements have changed a
 * cell. UpdateLogic ages the marks at every call and, when the interval is due, walks the rooms
 * and camps and hands each unit to Work. Strikes enter through EnvirProcess and move the marks;
 * one that crosses its limit is removed, and the burnable items or the ice sheet change. Init must
 * come before UpdateLogic, as it fills the buffs that Work hands out.
 */
#include "map/grid/scene_manager.h"

#include "actors/body/actor_base.h"
#include "actors/body/battle_codes.h"
#include "actors/body/battle_feedback.h"
#include "core/simulation/measures.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "scene/items/scene_item_burn.h"
#include "scene/items/scene_terrain_water_frezon.h"

namespace {
constexpr int whole = 100;
constexpr LFloat terrainInterval = 0.3_lf;

TerrainBuff ReadBuff(std::string_view key) {
  auto parts = Split(ParameterText(key), '|');
  return {std::string(parts.at(0)), std::string(parts.at(1))};
}

List<Ptr<SceneItemBurn>>* BurnablesAt(LVector2 cell) { return SceneItemBurn::burnItemPos.Find(MapManager::Key(cell)); }
}  // namespace

int& SceneManager::Marks::At(LVector2 cell, int start) {
  int index = pos.IndexOf(cell);
  if (index >= 0) return value[size_t(index)];
  // Both lists change at the same index, which keeps a cell and its value paired. The returned
  // reference holds only until the next insert or removal.
  pos.Insert(0, cell);
  value.Insert(0, start);
  return value[0];
}
void SceneManager::Marks::Remove(LVector2 cell) {
  int index = pos.IndexOf(cell);
  if (index < 0) return;
  pos.RemoveAt(size_t(index));
  value.RemoveAt(size_t(index));
}
void SceneManager::Marks::Age(int step) {
  // Runs backwards, so that a removal doesn't shift cells that are still to be aged.
  for (int i = pos.Count() - 1; i >= 0; i--) {
    int now = value[size_t(i)] += step;
    if (now < 0 || now > whole) Remove(pos[size_t(i)]);
  }
}

void SceneManager::Init() {
  terrainBuffs24 = ReadBuff(Tuning::WaterBuff);
  terrainBuffs23 = ReadBuff(Tuning::LavaBuff);
  terrainBuffs25 = ReadBuff(Tuning::MudBuff);
  terrainBuffs135 = ReadBuff(Tuning::PoisonWaterBuff);
}

void SceneManager::UpdateFigures() {
  ice.Age(1);
  burn.Age(-1);
  water.Age(-1);
}

void SceneManager::UpdateLogic() {
  UpdateFigures();
  if (!IsDue(terrainDamageTime, terrainInterval)) return;
  for (Ptr<MapRoom> room : MapManager::allRoomList) {
    for (int camp = 0; camp <= CampType::Neutral; camp++) {
      auto* units = room->allUnits.Find(camp);
      // Backwards and with a fresh look at the count, because Work may shorten the list while it
      // is walked.
      for (int i = units ? units->Count() - 1 : -1; i >= 0; i--)
        if (i < units->Count()) Work((*units)[size_t(i)]);
    }
  }
}

void SceneManager::Work(Ptr<ActorBase> actor) {
  const ActorData& record = *actor->actorData;
  if (record.isDead || record.isImmune || record.cfgVo->Fly == 1) return;
  LVector2 cell = MapManager::GetGrid(actor->logicPosition);
  auto add = [&](const TerrainBuff& buff) { actor->AddBuff(nullptr, buff.buffs, buff.figures); };
  if (MapManager::OnWater(cell)) {
    if (SceneTerrainWaterFrezon::IsOnIce(cell)) return;
    add(MapManager::OnPoisonWater(cell) ? terrainBuffs135 : terrainBuffs24);
    BattleFeedback::Effect(actor->logicPosition, "waterWave", 2);
  } else if (MapManager::OnLava(cell)) {
    add(terrainBuffs23);
  } else if (MapManager::OnMud(cell)) {
    add(terrainBuffs25);
  }
}

void SceneManager::EnvirProcess(LVector2 grid, const std::string& displays, Ptr<MapRoom> mapRoom) {
  auto codes = Split(displays, ',');
  auto has = [&](std::string_view code) { return std::find(codes.begin(), codes.end(), code) != codes.end(); };
  // The order is fixed here, whatever the order in the text: "3,1" also strikes with fire first
  // and cold after it.
  if (has("1")) EnvirFire(grid, whole);
  if (has("2")) EnvirWater(grid, whole);
  if (has("3")) EnvirCold(grid, whole, mapRoom);
}

void SceneManager::EnvirFire(LVector2 grid, int value) {
  if (auto* items = BurnablesAt(grid)) {
    if (items->IsEmpty()) {
      SceneItemBurn::burnItemPos.Remove(MapManager::Key(grid));
    } else if ((burn.At(grid, 0) += value) >= whole) {
      burn.Remove(grid);
      // Walks a copy, so the loop holds even if Fire changes the cell's own list.
      for (Ptr<SceneItemBurn> item : List(*items)) item->Fire();
    }
  }
  Ptr<SceneTerrainWaterFrezon> sheet = SceneTerrainWaterFrezon::At(grid);
  // A new mark starts at 99, so a strike of 100 gives -1 and melts at once. A strike of 60 leaves
  // 39, and a second one soon after melts the sheet.
  if (!sheet || (ice.At(grid, whole - 1) -= value) >= 0) return;
  ice.Remove(grid);
  sheet->DeFrezon();
}

void SceneManager::EnvirWater(LVector2 grid, int value) {
  auto* items = BurnablesAt(grid);
  if (!items || items->IsEmpty() || (burn.At(grid, whole - 1) -= value) >= 0) return;
  burn.Remove(grid);
  for (Ptr<SceneItemBurn> item : List(*items)) item->DeFire();
}

void SceneManager::EnvirCold(LVector2 grid, int value, Ptr<MapRoom> mapRoom) {
  if (!MapManager::OnWater(grid)) return;
  if (Ptr<SceneTerrainWaterFrezon> sheet = SceneTerrainWaterFrezon::At(grid)) return sheet->Frezon();
  // A strike of 100 freezes at once. After one of 60, ten updates bring the mark down to 50, and
  // another 60 makes 110: frozen.
  if ((water.At(grid, 0) += value) < whole) return;
  water.Remove(grid);
  Make<SceneTerrainWaterFrezon>(mapRoom)->SetData(grid);
}
