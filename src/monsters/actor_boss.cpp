#include "monsters/actor_boss.h"

#include "actors/body/battle_codes.h"
#include "core/services/camera_manager.h"
#include "core/services/windows.h"
#include "core/simulation/game_data.h"
#include "data/tables/buff_tables.h"
#include "data/tables/language_manager.h"
#include "map/rooms/map_room.h"

void StarMonster::ShowBossAppear(const std::string& key, std::function<void()> start) {
  ForbidActor(true);
  DelayDo(1.5_lf, [this] { ForbidActor(true); });  // those who were still on their way into the room
  DelayDo(0.5_lf, [this, key, start] {
    ShowBanner(key);
    DelayDo(3, [this, start] {
      ForbidActor(false);
      start();
    });
  });
}

void StarMonster::ShowBanner(const std::string& key) {
  Windows::OpenView(WindowKey::WorldBossAppear, {key, std::string(LanguageManager::GetText(actorData->cfgVo->Name))});
}

void StarMonster::ForbidActor(bool isForbid) {
  holdsHeroes = isForbid;
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (!player->isLeave && player->actorBase) player->actorBase->SetForbid(isForbid, false);
}

void StarMonster::DrawCamera(float share) {
  if (!view) return;
  CameraManager& camera = *CameraManager::Instance();
  holdsCamera = true;
  camera.canCameraMove = false;
  Vec3 at = camera.trans->WorldPosition(), goal{logicPosition.x.ToFloat(), logicPosition.y.ToFloat(), at.z};
  camera.trans->SetWorldPosition(at + (goal - at) * share);
}

void StarMonster::ReleaseCamera() {
  if (!std::exchange(holdsCamera, false)) return;
  if (CameraManager* camera = CameraManager::Instance()) camera->canCameraMove = true;
}

void StarMonster::OnRemoved() {
  ActorMonster::OnRemoved();
  if (holdsHeroes) ForbidActor(false);
  ReleaseCamera();
}

// The list is looked up anew at each step: those who fall may bring others into the room.
void StarMonster::DeathBlast(uint32_t damage, uint32_t mainElement) {
  auto& camps = actorData->mapRoom->allUnits;
  for (int i = 0; camps.Contains(CampType::Monster) && i < camps[CampType::Monster].Count(); i++)
    camps[CampType::Monster][i]->ReduceHp(nullptr, damage, mainElement, "", "");
}

bool StarMonster::LeavesControl(uint32_t buffId) {
  const BuffVo* buff = BuffCFG::items.Find(buffId);
  return buff && buff->IsCtrl == 0;
}
