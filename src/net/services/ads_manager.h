// Rewarded adverts: one is kept ready, and who watches it to its end gets what the caller promised.
#pragma once
#include "engine/routine.h"
#include "engine/singleton.h"
#include "net/services/rewarded_ad.h"

class AdsManager : public Singleton<AdsManager> {
 public:
  static inline bool IsOpenAds = true;
  bool IsRussia = false;  // the second network serves this run

  void Init();
  bool IsLoaded() const { return rewardedAd && (IsRussia || rewardedAd->CanShow()); }
  // The callback runs once, in the picture after the reward was earned. adType labels the event: "Revive".
  void Show(std::function<void()> callBack, const std::string& adType);
  void ShowFailMsg();
  void LogRevenue(int64_t microUnits);

  void Update() override;

 private:
  void LoadAdLoop();
  Routine LoadSoon();
  void Reward(const std::string& adType);
  void TrackRevenue(double revenue, double threshold, const std::string& key);

  std::shared_ptr<RewardedAd> rewardedAd;  // of the active network
  bool canReward = false;
  std::function<void()> CallBack;
};
