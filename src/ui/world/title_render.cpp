/*
 * Title hangs a name over a thing in the world: it creates a label under the UI, gives it a node
 * to follow and a text id, and destroys it in the end. The label moves itself in LateUpdate and
 * fades in or out as fog, the player's bars and the top of the screen allow. Its text is looked up
 * again when the language changes.
 */
#include "ui/world/title_render.h"

#include "actors/hero/actor_player.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/tables/language_manager.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "ui/battle/main_ui.h"
#include "ui/framework/base_view.h"
#include "ui/widgets/screen_rect.h"
#include "ui/world/camera_util.h"

COMPONENT(TitleRender);
COMPONENT(Title);

namespace {
constexpr float fadeSeconds = 0.3f;

bool IsInFog(Vec2 place) {
  // The first room whose fog covers the place decides; a place outside the bounds of them all
  // counts as clear.
  for (Ptr<MapRoom> room : MapManager::allRoomList)
    if (RoomMask* fog = room->mapScene ? room->mapScene->roomMask.Get() : nullptr; fog && fog->Bounds().Contains(place))
      return !fog->IsClearAt(place);
  return false;
}

// His bars matter more than the name of what he stands at.
bool CoversPlayersBars(Vec2 place) {
  Node* hero = ClientData::actorPlayer ? ClientData::actorPlayer->view.Get() : nullptr;
  Node* head = hero ? hero->FindDeep("HeadPos") : nullptr;
  if (!head) return false;
  Vec2 away = place - head->WorldPosition().XY();
  // Distances in the world, not on the screen: a flat box around the hero's head.
  return std::abs(away.x) < 0.5f && std::abs(away.y) < 0.2f;
}

// Behind what hangs along the top of the screen, and over its edge, only half a word would show.
bool IsCutOff(const TitleRender& name) {
  Vec2 size = name.desc->Layout().size, middle = name.node->WorldPosition().XY();
  // Zero is the middle of the screen, so its top is at half the height.
  if (middle.y + size.y / 2 > Screen::Size().y / 2) return true;
  // Without the main UI there is nothing along the top to collide with.
  if (!MainUI::Instance) return false;
  Rect ink{middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
  const MainUI& screen = *MainUI::Instance;
  for (Node* row : {screen.TopLeft->FindDeep("btnGrid"), screen.moneyGrid->node, screen.itemGrid->node})
    for (Node* part : row->Children())
      if (part->IsActive() && Overlap(OnScreen(*part), ink)) return true;
  return false;
}
}  // namespace

void TitleRender::SetTarget(Node* newTarget, const std::string& newLanguageId) {
  target = newTarget;
  languageId = newLanguageId;
  UpdateLanguage({});
  // Puts it in place at once instead of waiting for the next LateUpdate.
  LateUpdate();
}

void TitleRender::UpdateLanguage(const EventData&) { desc->text = LanguageManager::GetText(languageId); }

void TitleRender::OnShown() {
  // Starts unseen each time it is shown; LateUpdate brings it in if nothing forbids it.
  node->alpha = 0;
  EventSystem::AddEvent(EventType::UpdateLanguage, {this, &TitleRender::UpdateLanguage});
}
void TitleRender::OnHidden() {
  EventSystem::RemoveEvent(EventType::UpdateLanguage, {this, &TitleRender::UpdateLanguage});
}

// After the world camera has moved.
void TitleRender::LateUpdate() {
  if (!target) return;
  node->SetWorldPosition(CameraUtil::WorldToScreenPoint(target->WorldPosition()));
  Vec2 place = target->WorldPosition().XY();
  float step = Time::delta / fadeSeconds;
  bool isThere = target->WorldPlace().a != 0;  // some of the camp's folk come later
  bool isSeen = isThere && !IsInFog(place) && !CoversPlayersBars(place) && !IsCutOff(*this);
  // Moves towards the goal by time, not by frame: at 0.03 seconds a frame the step is 0.1, and ten
  // frames show it fully. A change halfway turns back from the alpha reached, without a jump.
  node->alpha = std::clamp(node->alpha + (isSeen ? step : -step), 0.f, 1.f);
}

void Title::OnFirstFrame() {
  Node* label = Prefab::Instantiate("Prefabs/GUI/TitleRender", UIRoot::Instance->scene);
  if (!label) return;
  titleRender = label->Get<TitleRender>();
  titleRender->SetTarget(titlePos, titleLanguageId);
}

// The label hangs under the UI and not under this node, so it would stay behind. It may be
// missing, if the prefab gave none or the UI went first.
void Title::OnDestroyed() {
  if (titleRender) titleRender->node->Destroy();
}
