/*
 * Runs a quake in two stages. StartShake notes place and room and shows a warning; after the delay
 * Shake moves the camera, sends an event that carries the room, and may drop rocks around the
 * origin. Place and room are set first because the later stage reads them.
 */
#include "scene/traps/quake.h"

#include "core/services/camera_manager.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/resource_manager.h"
#include "data/player/client_data.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "scene/items/drop_stone.h"
#include "scene/traps/trap_words.h"

using namespace Trap;

void World7Shake::StartShake(Ptr<MapRoom> room, LVector2 originPos) {
  SetPosition(originPos);
  mapRoom = room;
  GuardRule("effect", [&] {
    if (!ClientData::IsIn(room)) return;
    screenFx = ResourceManager::Instance()->LoadEffectInstance("W7_Env_QuakePre", CameraManager::Instance()->node);
  });
  DelayDo(Milli(ParameterText(Tuning::QuakeWarning)), [this] { Shake(); });
}

void World7Shake::Shake() {
  // A text of 5_3_10 gives 0.5, 0.3 and 10; what follows a bar isn't used here.
  List<uint32_t> shake =
      Numbers(Split(ParameterText(Tuning::QuakeShake), '|')[0], '_');  // tenths of seconds and of units, vibrato
  GuardRule("camera", [&] {
    CameraManager::Instance()->World7Shake(float(shake[0]) / 10, float(shake[1]) / 10, int(shake[2]), mapRoom);
  });
  EventSystem::DispatchEvent(EventType::World7Shake, mapRoom);
  CreateFallStone();
}

void World7Shake::CreateFallStone() {
  List<uint32_t> rocks = Numbers(ParameterText(Tuning::QuakeRocks), '|');  // chance, least, bound
  if (DrawChance() > int(rocks[0])) return;
  // With 60|2|5 a draw of up to 60 brings two to four rocks.
  uint32_t count = LRandom::Range(rocks[1], rocks[2]);
  // TakeAnyOf removes the cell it picks, so no two rocks share one, and too few free cells mean
  // fewer rocks.
  for (List<LVector2> cells = FreeCells(); count > 0 && !cells.IsEmpty(); count--)
    Make<DropStone>(mapRoom)->SetItemData(mapRoom, 0, MapManager::GetPos(TakeAnyOf(cells)));
}

List<LVector2> World7Shake::FreeCells() const {
  constexpr int reach = 4;
  List<LVector2> cells;
  for (int i = -reach; i <= reach; i++)
    for (int j = -reach; j <= reach; j++) {
      // A reach of 4 makes a square of 9 by 9 cells.
      LVector2 cell = MapManager::GetGrid(logicPosition) + LVector2(i, j);
      if (MapManager::IsPath(cell) && !DropStone::dropStones.Contains(cell)) cells.Add(cell);
    }
  return cells;
}

void World7Shake::OnRemoved() {
  // Null if the player wasn't in the room at the start.
  if (screenFx) screenFx->Destroy();
}
