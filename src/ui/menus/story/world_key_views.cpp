// A cork that was just won, and what the cork stone says to one who brings none.
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/routine.h"
#include "ui/menus/menu.h"

using namespace Menu;

namespace {
class WorldKeyView : public MenuView {
 public:
  void SetParameters(const Parameters& args) override {
    mainObj->SetActive(false);
    StopRoutines(this);
    StartRoutine(this, DelayShow(args.Get<uint32_t>(0)));
  }
  MORE_FIELDS(BaseView, mainObj, keyDesc, keyIcon)

 private:
  Routine DelayShow(uint32_t keyId) {
    co_await Wait(2);
    mainObj->SetActive(true);
    keyDesc->text = Say(Texts::YouGot, {ItemName(keyId)});
    ShowItemIcon(keyIcon, keyId);
    ShowEffect("Story_GainKey_" + std::to_string(keyId), 3, keyIcon->node);
    Sound(Sounds::Key);
    co_await Wait(3);
    Close();
  }

  Handle<Node> mainObj;
  Handle<Text> keyDesc;
  Handle<Image> keyIcon;
};

class WorldKeyStoneView : public MenuView {};  // its texts never change
}  // namespace

COMPONENT(WorldKeyView);
COMPONENT(WorldKeyStoneView);
