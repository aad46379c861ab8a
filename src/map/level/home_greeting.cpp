#include "map/level/home_greeting.h"

#include <charconv>

#include "core/services/windows.h"
#include "data/player/local_data.h"
#include "data/player/version.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "engine/app.h"
#include "engine/device.h"
#include "engine/preferences.h"
#include "net/services/ads_manager.h"
#include "net/services/platform_services_manager.h"
#include "net/settings.h"

namespace {
using VersionNumbers = std::array<uint32_t, 4>;

std::optional<VersionNumbers> ReadVersion(const std::string& text) {
  VersionNumbers numbers{};
  std::vector<std::string_view> parts = Split(text, '.');
  if (parts.size() > numbers.size()) return {};
  for (size_t i = 0; i < parts.size(); i++) {
    const char* end = parts[i].data() + parts[i].size();
    auto [stop, error] = std::from_chars(parts[i].data(), end, numbers[i]);
    if (error != std::errc() || stop != end) return {};
  }
  return numbers;
}

bool CanSpinForAdvert() {
  return AdsManager::Instance()->IsLoaded() && LocalData::userData->turnrewardcount() < ParameterInt("253");
}
}  // namespace

bool HomeGreeting::IsNewer(const std::string& version, const std::string& than) {
  return ReadVersion(version) > ReadVersion(than);
}

bool HomeGreeting::AskForUpdate() {
  constexpr const char* declined = "IgnoreUpdateVersion";
  const std::string& newest = PlatformServicesManager::LastVersion;
  bool isForced = PlatformServicesManager::ForceUpdate;
  if (!IsNewer(newest, applicationVersion)) return false;
  if (!isForced && Preferences::GetString(declined) == newest) return true;
  if (!isForced) Preferences::SetString(declined, newest);
  auto text = [](const char* key) { return LanguageManager::GetText(key); };
  Windows::Ask(text("210270"), text("210411"), text("210396"), text("210003"), !isForced, [isForced] {
    if (std::string page = Settings::WebAddress("store_address"); !page.empty()) Device::OpenAddress(page);
    if (isForced) QuitApp();
  });
  return true;
}

void HomeGreeting::PushPopUp() {
  constexpr uint32_t ratingVisit = 3, quietVisits = 5, fewDiamonds = 50;
  GameOldProto::UserData& profile = *LocalData::userData;
  if (profile.pingjiacount() == ratingVisit) {
    profile.set_pingjiacount(ratingVisit + 1);
    LocalData::SaveUserData();
    return Windows::Push(WindowKey::GameScoreView);
  }
  if (profile.pingjiacount() <= quietVisits || !CanSpinForAdvert()) return;
  bool needsDiamonds = LocalData::Diamond() < fewDiamonds && profile.adscount() != 0;
  if (AdsManager::Instance()->IsRussia || needsDiamonds) Windows::Push(WindowKey::TurnRewardView);
}
