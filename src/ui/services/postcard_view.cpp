// Our advert: a postcard from one of the jars. Like any advert it puts a game that is played alone on hold, its
// countdowns too.
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/tables/language_manager.h"
#include "data/tables/world_tables.h"
#include "engine/random.h"
#include "engine/time.h"
#include "net/services/rewarded_ad.h"
#include "ui/menus/menu.h"

namespace {
class PostcardView : public BaseView {
 public:
  void OnShown() override {
    const WorldVo& world = *std::next(WorldCFG::items.begin(), RandomInt(0, int(WorldCFG::items.size())));
    Menu::ShowBigIcon(picture, world.WorldIcon);
    place->text = Say(world.WorldName);
    secondsLeft = RewardedAd::seconds;
    ShowTimeLeft();
    holdsGame = !GameData::isMultPlayer;
    if (!holdsGame) return;
    wasPaused = std::exchange(GameLogic::isPause, true);
    Time::scale = 0;
  }
  void SetParameters(const Parameters& args) override { ad = args.Get(0, std::shared_ptr<RewardedAd>()); }
  void Update() override {
    secondsLeft -= Time::unscaledDelta;
    if (secondsLeft <= 0) Close();
    else ShowTimeLeft();
  }
  void Close() override { Windows::Close(WindowKey::PostcardView); }
  void OnHidden() override {
    if (holdsGame) GameLogic::isPause = wasPaused, Time::scale = 1;
    if (auto ended = std::exchange(ad, nullptr)) ended->End(secondsLeft <= 0);
  }
  MORE_FIELDS(BaseView, picture, place, countdown, fill)

 private:
  void ShowTimeLeft() {
    countdown->text = Say("19900011", {int(std::ceil(secondsLeft))});
    fill->fillAmount = 1 - secondsLeft / RewardedAd::seconds;
  }

  Handle<Image> picture, fill;
  Handle<Text> place, countdown;
  std::shared_ptr<RewardedAd> ad;
  float secondsLeft = 0;
  bool holdsGame = false, wasPaused = false;
};
COMPONENT(PostcardView);
}  // namespace
