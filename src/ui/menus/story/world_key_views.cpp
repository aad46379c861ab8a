// A cork that was just won, and what the cork stone says to one who brings none.
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/animation/tween.h"
#include "engine/routine.h"
#include "ui/menus/pausing_view.h"

using namespace Menu;

namespace {
// Alone he sees the boss fall, and then the light goes down. Friends fight on below it.
class WorldKeyView : public PausingView {
 public:
  void SetParameters(const Parameters& args) override {
    bool isAside = GameData::isMultPlayer;
    mainObj->SetActive(false);
    mainObj->position.y = isAside ? 230 : 0;
    mainObj->scale = isAside ? Vec3{0.6f, 0.6f, 1} : Vec3{1, 1, 1};
    veil->SetActive(!isAside);
    veil->alpha = 0;
    Tween::Fade(veil, 1, untilShown).Ease(Easing::ExpoIn);
    StopRoutines(this);
    StartRoutine(this, DelayShow(args.Get<uint32_t>(0)));
  }
  MORE_FIELDS(BaseView, veil, mainObj, keyDesc, keyIcon)

 private:
  static constexpr float untilShown = 2;

  Routine DelayShow(uint32_t keyId) {
    co_await Wait(untilShown);
    mainObj->SetActive(true);
    keyDesc->text = Say(Texts::YouGot, {ItemName(keyId)});
    ShowItemIcon(keyIcon, keyId);
    ShowEffect("Story_GainKey_" + std::to_string(keyId), 3, keyIcon->node);
    Sound(Sounds::Key);
    co_await Wait(3);
    Close();
  }

  Handle<Node> veil, mainObj;
  Handle<Text> keyDesc;
  Handle<Image> keyIcon;
};

class WorldKeyStoneView : public MenuView {};  // its texts never change
}  // namespace

COMPONENT(WorldKeyView);
COMPONENT(WorldKeyStoneView);
