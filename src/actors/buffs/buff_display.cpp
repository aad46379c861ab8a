// How buffs look. Everything here is for the eye.
#include "actors/body/actor_base.h"
#include "core/services/camera_manager.h"
#include "engine/prefab.h"
#include "map/level/map_manager.h"

namespace {
constexpr float buffShownOnce = 2;  // seconds

// Null for an empty name or a missing parent, so callers needn't check either before they ask.
Node* AttachEffect(const std::string& resName, Node* parent) {
  return resName.empty() || !parent ? nullptr : Prefab::Instantiate("Prefabs/Effects/" + resName, parent);
}

Node* CameraNode() {
  auto* camera = CameraManager::Instance();
  return camera && camera->mainCamera ? camera->mainCamera->node : nullptr;
}
}  // namespace

void BuffData::ShowDisplay() {
  if (target->isRemove || !target->view) return;
  // In a shared battle the effects on another player would give away where he hides.
  bool isSecret = MapManager::sceneType == SceneType::MultBattle && !target->IsLocalPlayer() &&
                  target->HasBuffType(BuffType::HidingBuff);
  if (isSecret) return;
  GuardRule("look of a buff", [&] {
    // GoOnWith shows the buff a second time, so what is left of the first showing has to go or it
    // would be doubled.
    for (Handle<Node>* old : {&effect1, &screenEffect})
      if (*old) (*old)->Destroy();
    Node* place = Is(BuffType::Dizzy) && target->dizzyPos ? target->dizzyPos.Get() : target->view.Get();
    Node* shown = AttachEffect(buffVo->Display1, place);
    // A look that is shown once ends by its own timer and isn't kept in effect1, so the end of the
    // buff doesn't cut it short.
    if (shown && buffVo->ShowsOnce()) shown->DestroyAfter(buffShownOnce);
    else effect1 = shown;
    if (target->IsLocalPlayer()) screenEffect = AttachEffect(buffVo->ScrDisplay, CameraNode());
  });
}

void BuffData::RemoveDisplay() {
  for (Handle<Node>* effect : {&effect1, &effect2, &screenEffect})
    if (*effect) (*effect)->Destroy();
  // The rule of PlayBlind narrows the sight but has no end function, so it is widened again here.
  if (Is(BuffType::PlayBlind)) NearSight(false);
}

void BuffData::NearSight(bool bol) {
  if (!target->IsLocalPlayer()) return;
  GuardRule("camera", [&] {
    if (CameraNode()) CameraManager::Instance()->NearCamera(bol ? 0.5f : 1);
  });
}

void BuffData::ShowSecondEffect(const std::string& resName) {
  GuardRule("look of a buff", [&] { effect2 = AttachEffect(resName, target->view); });
}

void BuffData::ShowFootprint(LVector2 direct) {
  if (!target->view) return;
  GuardRule("footprint", [&] {
    // Hung on the scene and not on the walker, so that the print stays where it was made.
    Node* print = AttachEffect("footprintWet", SceneTree::Current());
    if (!print) return;
    // LeaveFootprints has already moved rootLastPos to the present place when it calls this.
    print->position = rootLastPos.ToVector3();
    print->euler.z = LVector2::Angle(direct, direct.y > 0 ? LVector2::up : LVector2::down).ToFloat();
    print->DestroyAfter(buffShownOnce);
  });
}
