// The shop's surprise: the world goes grey, and after a moment the new trinket grows out of the light.
#include "actors/body/actor_bar.h"
#include "actors/hero/actor_player.h"
#include "core/services/camera_manager.h"
#include "core/services/resource_manager.h"
#include "data/player/client_data.h"
#include "engine/animation/tween.h"
#include "engine/input.h"
#include "engine/routine.h"
#include "ui/menus/menu.h"

using namespace Menu;

namespace {
// The trinket starts hidden behind an effect. ShowQuick reveals it, called by whichever comes
// first: the routine after two seconds or a press. canBeQuick lets only the first call through.
class BuyAccessoryView : public MenuView {
 public:
  void OnShown() override { SetStage(true); }
  void OnHidden() override {
    EndEffect();
    if (!node->IsActiveSelf()) SetStage(false);  // not when the whole interface goes
  }
  void SetParameters(const Parameters& args) override { UpdateAccessory(args.Get<uint32_t>(0)); }
  void Update() override {
    if (Input::PointerDown()) ShowQuick();
  }
  MORE_FIELDS(BaseView, accessoryIcon, accessoryName, describe, laterAppear)

 private:
  // Undone with isAlone false: OnShown and OnHidden must stay a pair, or the world stays grey and
  // MainUI closed. The hero and his bar may both be missing.
  static void SetStage(bool isAlone) {
    CameraManager::Instance()->SetCameraGray(isAlone);
    CameraManager::Instance()->SetSetCameraGrayRampOffset(isAlone ? -1 : 0);
    isAlone ? Windows::Close(WindowKey::MainUI) : Windows::Open(WindowKey::MainUI);
    if (Ptr<ActorPlayer> hero = ClientData::actorPlayer; hero && hero->headBar) hero->headBar->SetBarVisible(!isAlone);
  }

  void UpdateAccessory(uint32_t itemId) {
    // The view can be given another trinket while an effect still runs; its handle is overwritten
    // below, so it is ended first.
    EndEffect();
    newAccessoryFX = ResourceManager::Instance()->LoadEffectInstance("UI_NewAccessory", node);
    newAccessoryFX->SetWorldPosition(accessoryIcon->node->WorldPosition() + Vec3{0, -100, 0});
    accessoryName->text = ItemName(itemId);
    describe->text = ItemDescription(itemId);
    ShowItemIcon(accessoryIcon, itemId);
    // A growth still under way would go on changing the scale that is set next.
    Tween::Stop(accessoryIcon->node);
    accessoryIcon->node->scale = {0.1f, 0.1f, 0.1f};
    accessoryIcon->node->SetActive(false);
    laterAppear->SetActive(false);
    // Without this ShowQuick would return at once and the icon stay hidden.
    canBeQuick = true;
    StartRoutine(this, ShowDescribe());
  }
  Routine ShowDescribe() {
    co_await Wait(2);
    ShowQuick();
  }
  void ShowQuick() {
    // Reads and clears the flag in one go, so the late routine or a second press does nothing.
    if (!std::exchange(canBeQuick, false)) return;
    EndEffect();
    accessoryIcon->node->SetActive(true);
    laterAppear->SetActive(true);
    Tween::ScaleBy(accessoryIcon->node, {0.9f, 0.9f}, 1);
    Sound(Sounds::Appears);
  }
  void EndEffect() {
    if (newAccessoryFX) newAccessoryFX->Destroy();
  }

  Handle<Image> accessoryIcon;
  Handle<Text> accessoryName, describe;
  Handle<Node> laterAppear, newAccessoryFX;
  bool canBeQuick = false;  // it is still hidden, and a press would show it
};
}  // namespace

COMPONENT(BuyAccessoryView);
