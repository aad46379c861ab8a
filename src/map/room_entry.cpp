// What happens in a room when players come and go.
#include "actors/actor_data.h"
#include "core/event_system.h"
#include "core/game_data.h"
#include "map/map_manager.h"
#include "map/map_room.h"
#include "map/map_scene.h"
#include "scene/walker.h"

// Only the test room gets a walker. The birth cell counts from the room, so the offset is added
// before GetPos turns it into a position.
void MapRoom::PlacePlayers() {
  if (roomType != RoomType::Test) return;
  Ptr<Walker> walker = Make<Walker>(this);
  walker->SetData(MapManager::GetPos(mapScene->birthPos[0] + LVector2(offsetX, offsetY)));
  Enter(walker->logicPosition);
}

void MapRoom::Enter(LVector2 pos) {
  if (mapScene->roomMask) mapScene->roomMask->ChangeStatus(true, pos.ToVector3().XY());
  EventSystem::DispatchEvent(EventType::EnterRoom, Ptr<MapRoom>(this));
}

// The mask closes only behind the last player. Whoever goes must already have another mapRoom or
// be marked isLeave, or he counts as still here and it stays open.
void MapRoom::Leave(LVector2 pos) {
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (!player->isLeave && player->mapRoom == this) return;
  if (mapScene && mapScene->roomMask) mapScene->roomMask->ChangeStatus(false, pos.ToVector3().XY());
}
