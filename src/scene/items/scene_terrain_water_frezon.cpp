/*
 * Keeps a sheet of ice on a cell and melts it in two stages. Until frezonTime it looks strong,
 * then weak until deFrezonTime, and then UpdateLogic kills it. Frezon puts both times off and
 * DeFrezon brings them near, while waterFrezons lets others find the ice by its cell.
 */
#include "scene/items/scene_terrain_water_frezon.h"

#include "core/services/resource_manager.h"
#include "core/simulation/measures.h"
#include "map/grid/map_grid.h"

Ptr<SceneTerrainWaterFrezon> SceneTerrainWaterFrezon::At(LVector2 cell) {
  return waterFrezons.Get(MapManager::Key(cell));
}
bool SceneTerrainWaterFrezon::IsOnIce(LVector2 cell) { return bool(At(cell)); }

void SceneTerrainWaterFrezon::SetData(LVector2 cell, bool isIceGround) {
  isStatic = true;
  grid = cell;
  waterFrezons.Set(MapManager::Key(cell), this);
  SetPosition(MapManager::GetPos(cell));
  LoadLook(isIceGround ? "IceGround_Strong" : "Ice_Strong", frezonState1);
  LoadLook(isIceGround ? "IceGround_Weak" : "Ice_Weak", frezonState2);
  // The start from which Frezon adds its first stretch.
  frezonTime = Now();
  Frezon();
  ShowState();
}

void SceneTerrainWaterFrezon::LoadLook(const std::string& resName, Handle<Node>& look) {
  ResourceManager::Instance()->LoadEffect(resName, [&](const Prefab* effect) {
    if (!effect || isRemove) return;
    look = effect->Instantiate(nullptr);
    look->position = logicPosition.ToVector3();
  });
}

void SceneTerrainWaterFrezon::Frezon() {
  defrezon = false;
  // Freezing again adds time up to a limit. With 2 to add and a limit of 5, ice that holds until
  // 12 holds until 14 if this comes at 11, and is weak until 15.
  frezonTime = std::min(frezonTime + addFrezonTime, Now() + maxFrezonTime);
  deFrezonTime = frezonTime + 1;
}

void SceneTerrainWaterFrezon::DeFrezon() {
  // Further calls must not put off the melting. Frezon clears the mark and can still save the ice
  // within these 0.2 seconds.
  if (std::exchange(defrezon, true)) return;
  frezonTime = Now();
  deFrezonTime = frezonTime + 0.2_lf;
}

void SceneTerrainWaterFrezon::UpdateLogic() {
  BaseObject::UpdateLogic();
  if (deFrezonTime < Now()) Kill();
  else ShowState();
}

void SceneTerrainWaterFrezon::ShowState() {
  bool isStrong = Now() < frezonTime;
  if (frezonState1) frezonState1->SetActive(isStrong);
  if (frezonState2) frezonState2->SetActive(!isStrong);
}

void SceneTerrainWaterFrezon::OnRemoved() {
  // Takes the cell out of the table, so that At and IsOnIce no longer find ice there.
  waterFrezons.Remove(MapManager::Key(grid));
  for (Handle<Node>& look : {std::ref(frezonState1), std::ref(frezonState2)})
    if (look) look->Destroy();
}
