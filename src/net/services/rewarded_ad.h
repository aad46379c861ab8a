// What stands in for both advert networks: an advert is one of the game's own postcards. It asks no consent, needs no
// network and earns us nothing.
#pragma once
#include <functional>
#include <memory>
#include <vector>

struct RewardedAd : std::enable_shared_from_this<RewardedAd> {
  static constexpr float seconds = 5;  // closed earlier, it rewards nothing

  std::vector<std::function<void()>> onReward;
  std::function<void(int64_t microUnits)> onPaid;
  std::function<void()> onClosed;  // also when it failed to show

  bool CanShow() const { return !wasShown; }
  void Show();
  void End(bool wasWatched);  // by its window

 private:
  bool wasShown = false;
};
