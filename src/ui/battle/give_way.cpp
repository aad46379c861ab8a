// The controls and plates of the battle screen grow faint over a fighter or a gate's label, and go while a boss's
// banner is up. They take touches all the same.
#include "engine/time.h"
#include "map/level/map_manager.h"
#include "ui/battle/tips.h"
#include "ui/framework/ui_manager.h"
#include "ui/widgets/screen_rect.h"
#include "ui/world/camera_util.h"
#include "ui/world/head_bar.h"

namespace {
class GiveWay : public Component {
 public:
  std::vector<Handle<Node>> parts, underBanner;
  FIELDS(parts, underBanner)

  void LateUpdate() override {
    constexpr float faint = 0.38f;
    if (!UIRoot::Instance) return;
    FindWhatMatters();
    for (Node* part : parts) FadeTowards(*part, Hides(*part) ? faint : 1);
    for (Node* part : underBanner)
      FadeTowards(*part, UIManager::Instance()->HasView(WindowKey::WorldBossAppear) ? 0 : 1);
  }

 private:
  static void FadeTowards(Node& part, float goal) {
    float step = 4 * Time::delta;
    part.alpha += std::clamp(goal - part.alpha, -step, step);
  }

  void FindWhatMatters() {
    matters.clear();
    if (MapManager::sceneType == SceneType::Home) return;
    for (Node* mark : UIRoot::Instance->scene->Children()) {
      if (!mark->IsActiveSelf()) continue;
      Vec3 at = mark->WorldPosition();
      if (auto* bar = mark->Get<HeadBar>(); bar && bar->target) {
        float feet = CameraUtil::WorldToScreenPoint(bar->target->Parent()->WorldPosition()).y, height = at.y - feet;
        matters.push_back({at.x - height * 0.3f, feet, height * 0.6f, height});
      } else if (auto* sign = mark->Get<DoorTip>()) {
        matters.push_back(sign->Area());
      }
    }
  }

  bool Hides(const Node& part) const {
    return std::ranges::any_of(matters, [own = OnScreen(part)](const Rect& other) { return Overlap(own, other); });
  }

  std::vector<Rect> matters;  // on the screen
};
COMPONENT(GiveWay);
}  // namespace
