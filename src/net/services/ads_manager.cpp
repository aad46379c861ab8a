/*
 * Keeps one rewarded advert at hand and turns a watched one into the caller's reward. LoadSoon
 * makes the advert, Show opens its window, and End tells the handlers how it went, the last of
 * which starts the next load. The promised callback doesn't run inside End: Reward only raises
 * canReward, and the next Update takes CallBack and runs it.
 */
#include "net/services/ads_manager.h"

#include "core/services/windows.h"
#include "data/player/local_data.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "engine/main_thread_dispatcher.h"
#include "engine/storage/preferences.h"
#include "net/services/platform_services_manager.h"
#include "net/settings.h"

void RewardedAd::Show() {
  wasShown = true;
  Windows::Open(WindowKey::PostcardView, {shared_from_this()});
}

void RewardedAd::End(bool wasWatched) {
  if (wasWatched)
    for (auto& reward : onReward) reward();
  // A payment of 0 leaves the sums that LogRevenue keeps as they were.
  if (onPaid) onPaid(0);
  if (onClosed) onClosed();
}

void AdsManager::Init() {
  IsRussia = Preferences::GetInt("IsRussia") == 1;
  LoadAdLoop();
}

// A network may say from any thread that its advert has closed.
void AdsManager::LoadAdLoop() {
  MainThreadDispatcher::EnqueueAction([] { StartRoutine(Instance(), Instance()->LoadSoon()); });
}

Routine AdsManager::LoadSoon() {
  co_await Wait(2);
  rewardedAd = std::make_shared<RewardedAd>();
  // With IsRussia set onPaid stays empty, and no revenue is counted.
  if (!IsRussia) rewardedAd->onPaid = [this](int64_t microUnits) { LogRevenue(microUnits); };
  rewardedAd->onClosed = [this] { LoadAdLoop(); };
}

void AdsManager::Show(std::function<void()> callBack, const std::string& adType) {
  if (!IsOpenAds) return;
  CallBack = std::move(callBack);
  if (!IsLoaded()) return ShowFailMsg();
  rewardedAd->onReward.push_back([this, adType] { Reward(adType); });
  rewardedAd->Show();
}

void AdsManager::Reward(const std::string& adType) {
  canReward = true;
  LocalData::userData->set_adscount(LocalData::userData->adscount() + 1);
  Analytics::Log("AD_Reward_" + Settings::Get(IsRussia ? "advert_label_2" : "advert_label_1"), "type", adType);
}

void AdsManager::Update() {
  if (!std::exchange(canReward, false)) return;
  // CallBack is emptied before the call, so a grant that shows another advert can store its own
  // callback without losing it.
  if (auto grant = std::exchange(CallBack, {})) grant();
}

void AdsManager::ShowFailMsg() {
  Analytics::Log("NO_Rewards");
  ShowToastOfKey(Texts::NoAdvertReady);
}

void AdsManager::LogRevenue(int64_t microUnits) {
  double revenue = double(microUnits) / 1e6;
  TrackRevenue(revenue, 0.1, "ad_revenue_01");
  TrackRevenue(revenue, 0.01, "ad_revenue_001");
  TrackRevenue(revenue, 0.005, "ad_revenue_0005");
}

// Adds up small payments until they reach the threshold. With 0.005, two payments of 4000
// micro-units leave 0.004 after the first; the second makes 0.008, logs the event and starts again
// from 0, without the surplus.
void AdsManager::TrackRevenue(double revenue, double threshold, const std::string& key) {
  float sum = Preferences::GetFloat(key) + float(revenue);
  if (sum >= threshold) {
    PlatformServicesManager::LogEvent(key);
    sum = 0;
  }
  Preferences::SetFloat(key, sum);
}
