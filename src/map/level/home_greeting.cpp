/*
 * Decides which window greets the player at home: an update question, a rating request or the
 * reward wheel. AskForUpdate returns true when it has asked, so that the caller can leave out the
 * rest. PushPopUp relies on the visit count having been raised before, and pushes one window at
 * most.
 */
#include "map/level/home_greeting.h"

#include "core/services/windows.h"
#include "data/player/local_data.h"
#include "data/player/version.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "engine/app.h"
#include "engine/storage/preferences.h"
#include "net/services/ads_manager.h"
#include "net/services/platform_services_manager.h"
#include "net/services/review.h"

namespace {
bool CanSpinForAdvert() {
  return AdsManager::Instance()->IsLoaded() &&
         LocalData::userData->turnrewardcount() < ParameterInt(Tuning::WheelSpinsADay);
}
}  // namespace

bool HomeGreeting::AskForUpdate() {
  constexpr const char* declined = "IgnoreUpdateVersion";
  const std::string& newest = PlatformServicesManager::LastVersion;
  // An update is forced only where a store page exists to get it from.
  bool isForced = PlatformServicesManager::ForceUpdate && InAppReviewManager::HasStorePage();
  if (ParseVersion(newest) <= ParseVersion(applicationVersion)) return false;  // or unreadable
  if (!isForced && Preferences::GetString(declined) == newest) return false;
  // Stored before the answer is known, so an optional version is offered just once.
  if (!isForced) Preferences::SetString(declined, newest);
  auto text = [](const char* key) { return LanguageManager::GetText(key); };
  Windows::Ask(text(Texts::Confirm), text(Texts::NewVersionIsWaiting), text(Texts::ConfirmUpdate), text(Texts::Cancel),
               !isForced, [isForced] {
                 InAppReviewManager::OpenStorePage();
                 if (isForced) QuitApp();
               });
  return true;
}

void HomeGreeting::PushPopUp() {
  constexpr uint32_t ratingVisit = 3, quietVisits = 5, fewDiamonds = 50;
  GameOldProto::UserData& profile = *LocalData::userData;
  if (profile.pingjiacount() == ratingVisit && InAppReviewManager::IsOffered()) {
    // Moves past 3, so the request isn't repeated. The next visit makes it 5, still quiet; the
    // wheel can first appear at 6.
    profile.set_pingjiacount(ratingVisit + 1);
    LocalData::SaveUserData();
    return Windows::Push(WindowKey::GameScoreView);
  }
  if (profile.pingjiacount() <= quietVisits || !CanSpinForAdvert()) return;
  // 49 diamonds are few enough, 50 are not.
  bool needsDiamonds = LocalData::Diamond() < fewDiamonds && profile.adscount() != 0;
  if (AdsManager::Instance()->IsRussia || needsDiamonds) Windows::Push(WindowKey::TurnRewardView);
}
