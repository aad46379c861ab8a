// Our advert: a postcard from one of the jars. Like any advert it puts a game that is played alone on hold, its
// countdowns too.
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/world_tables.h"
#include "engine/random.h"
#include "engine/time.h"
#include "net/services/rewarded_ad.h"
#include "ui/menus/pausing_view.h"

namespace {
// Shows a random world and counts down in real seconds, then closes itself. The advert is told how
// it ended from OnHidden, so every way of closing the window reports it.
class PostcardView : public PausingView {
 public:
  void OnShown() override {
    PausingView::OnShown();
    // RandomInt has to leave out its upper bound, and the table must not be empty, or this would
    // read past the last world.
    const WorldVo& world = *std::next(WorldCFG::items.begin(), RandomInt(0, int(WorldCFG::items.size())));
    Menu::ShowBigIcon(picture, world.WorldIcon);
    place->text = Say(world.WorldName);
    secondsLeft = RewardedAd::seconds;
    ShowTimeLeft();
    if (!GameData::isMultPlayer) Time::scale = 0;
  }
  void SetParameters(const Parameters& args) override { ad = args.Get(0, std::shared_ptr<RewardedAd>()); }
  void Update() override {
    // The unscaled delta keeps running at time scale 0; the scaled one would never let the
    // postcard end.
    secondsLeft -= Time::unscaledDelta;
    if (secondsLeft <= 0) Close();
    else ShowTimeLeft();
  }
  void Close() override { Windows::Close(WindowKey::PostcardView); }
  void OnHidden() override {
    PausingView::OnHidden();
    Time::scale = 1;
    // The pointer is emptied before End is called, so a second hiding can't report again. Closing
    // early leaves secondsLeft above 0 and passes false.
    if (auto ended = std::exchange(ad, nullptr)) ended->End(secondsLeft <= 0);
  }
  MORE_FIELDS(BaseView, picture, place, countdown, fill)

 private:
  void ShowTimeLeft() {
    // Rounded up: 4.2 seconds read as 5, and 0 never shows while time is left.
    countdown->text = Say(Texts::RewardComesIn, {int(std::ceil(secondsLeft))});
    fill->fillAmount = 1 - secondsLeft / RewardedAd::seconds;
  }

  Handle<Image> picture, fill;
  Handle<Text> place, countdown;
  std::shared_ptr<RewardedAd> ad;
  float secondsLeft = 0;
};
COMPONENT(PostcardView);
}  // namespace
