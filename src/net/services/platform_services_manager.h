// Analytics, crash reports and remote configuration. Events become lines of the file that the settings name, the
// configuration is one JSON document on the web; without those settings events are dropped and the first values stay.
#pragma once
#include <functional>
#include <optional>
#include <string>

struct HttpAnswer;

// The layer below: it takes events at any time and from any thread.
struct Analytics {
  static void Log(const std::string& eventName, const std::string& parameter = "", const std::string& value = "");
};

struct PlatformServicesManager {
  static inline bool isOk = false;
  static inline bool OpenRateUsUrl = false;  // five stars open the store's page instead of the review dialog
  static inline bool ForceUpdate = false;
  static inline std::string LastVersion = "0.0.0";  // the newest published one

  static void Init();
  static void LogEvent(const std::string& eventName, const std::optional<std::string>& paramValue = {});
  static void LogException(const std::exception& exception);  // nothing calls it yet

 private:
  static void FetchComplete(const HttpAnswer& answer);
};
