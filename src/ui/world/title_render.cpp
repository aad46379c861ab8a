#include "ui/world/title_render.h"

#include "data/tables/language_manager.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "ui/framework/base_view.h"
#include "ui/world/camera_util.h"

COMPONENT(TitleRender);
COMPONENT(Title);

namespace {
bool IsInFog(Vec2 place) {
  for (Ptr<MapRoom> room : MapManager::allRoomList)
    if (RoomMask* fog = room->mapScene ? room->mapScene->roomMask.Get() : nullptr; fog && fog->Bounds().Contains(place))
      return !fog->isOpen;
  return false;
}
}  // namespace

void TitleRender::SetTarget(Node* newTarget, const std::string& newLanguageId) {
  target = newTarget;
  languageId = newLanguageId;
  UpdateLanguage({});
  LateUpdate();
}

void TitleRender::UpdateLanguage(const EventData&) { desc->text = LanguageManager::GetText(languageId); }

void TitleRender::OnShown() { EventSystem::AddEvent(EventType::UpdateLanguage, {this, &TitleRender::UpdateLanguage}); }
void TitleRender::OnHidden() {
  EventSystem::RemoveEvent(EventType::UpdateLanguage, {this, &TitleRender::UpdateLanguage});
}

// After the world camera has moved.
void TitleRender::LateUpdate() {
  if (!target) return;
  node->SetWorldPosition(CameraUtil::WorldToScreenPoint(target->WorldPosition()));
  node->alpha = IsInFog(target->WorldPosition().XY()) ? 0 : 1;
}

void Title::OnFirstFrame() {
  Node* label = Prefab::Instantiate("Prefabs/GUI/TitleRender", UIRoot::Instance->scene);
  if (!label) return;
  titleRender = label->Get<TitleRender>();
  titleRender->SetTarget(titlePos, titleLanguageId);
}

void Title::OnDestroyed() {
  if (titleRender) titleRender->node->Destroy();
}
