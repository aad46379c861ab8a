// Analytics and remote configuration.
#pragma once
#include <functional>
#include <optional>
#include <string>

struct PlatformServicesManager {
  static inline bool isOk = false;
  static inline bool OpenRateUsUrl = false;  // five stars open the store's page instead of the review dialog
  static inline bool ForceUpdate = false;
  static inline std::string LastVersion = "0.0.0";  // the newest published one

  // Hands one event with its value, if it has one, to the provider. None until there is a provider.
  static inline std::function<void(const std::string& name, const std::optional<std::string>& value)> sendEvent;

  // Asks the provider whether its services work, and lets it repair them; the answer comes later, on the main thread.
  static inline std::function<void(std::function<void(bool available)>)> checkDependencies;
  static void CheckDependencies(std::function<void(bool available)> answer) {
    if (checkDependencies) checkDependencies(std::move(answer));
  }

  static void Init() { isOk = true; }
  static void LogEvent(const std::string& eventName, const std::optional<std::string>& paramValue = {}) {
    if (isOk && sendEvent) sendEvent(eventName, paramValue);
  }
};
