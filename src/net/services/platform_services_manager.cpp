/*
 * Writes events as lines of JSON and applies the configuration fetched once by Init. LogEvent and
 * LogException drop everything until Init has set isOk, while Analytics::Log doesn't ask for it.
 */
#include "net/services/platform_services_manager.h"

#include <mutex>

#include "data/player/version.h"
#include "engine/log.h"
#include "engine/storage/preferences.h"
#include "net/services/http.h"
#include "net/services/json_fields.h"
#include "net/settings.h"

namespace {
// A missing or mistyped field gives false or an empty text, not the value held before.
template <class T>
T RemoteValue(const Json& config, const char* key) {
  T value{};
  ReadField(config, key, value);
  return value;
}

void GetRemoteConfig(const Json& config) {
  PlatformServicesManager::OpenRateUsUrl = RemoteValue<bool>(config, "OpenRateUsUrl");
  // AdsManager::Init reads this back, so an answer that comes after it counts only from the next
  // run.
  Preferences::SetInt("IsRussia", RemoteValue<bool>(config, "IsRussia"));
  std::optional<Version> forced = ParseVersion(RemoteValue<std::string>(config, "ForceUpdateVersion"));
  // The two values above are already applied by now; the two below keep what they had.
  if (!forced) return LogError("remote configuration: ForceUpdateVersion is no version");
  PlatformServicesManager::ForceUpdate = forced > ParseVersion(applicationVersion);
  PlatformServicesManager::LastVersion = RemoteValue<std::string>(config, "LastVersion");
}
}  // namespace

void Analytics::Log(const std::string& eventName, const std::string& parameter, const std::string& value) {
  static std::mutex lock;
  std::string path = Settings::Get("analytics_file");
  if (path.empty()) return;
  nlohmann::ordered_json event = {{"event", eventName}};
  if (!parameter.empty()) event[parameter] = value;
  // Covers opening and writing, so that lines from two threads can't mix.
  std::lock_guard guard(lock);
  if (!(std::ofstream(path, std::ios::app) << JsonText(event) << std::endl)) LogWarning("cannot write to " + path);
}

void PlatformServicesManager::Init() {
  isOk = true;
  std::string address = Settings::WebAddress("remote_config_address");
  if (!address.empty()) Http::Get(address, FetchComplete);
}

void PlatformServicesManager::FetchComplete(const HttpAnswer& answer) {
  // Http sets a failure whenever there is no JSON, so an empty one means that json can be
  // dereferenced.
  if (answer.failure.empty()) GetRemoteConfig(*answer.json);
  else LogWarning("no remote configuration: " + answer.failure);
}

void PlatformServicesManager::LogEvent(const std::string& eventName, const std::optional<std::string>& paramValue) {
  // An empty parameter name makes Log write the event's name alone.
  if (isOk) Analytics::Log(eventName, paramValue ? "Value" : "", paramValue.value_or(""));
}

void PlatformServicesManager::LogException(const std::exception& exception) {
  if (isOk) Analytics::Log("Exception", "Value", exception.what());
}
