// Requests to web services: HTTPS only, with certificates checked. Each answers exactly once, later, on the main
// thread.
#pragma once
#include <functional>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>

struct HttpAnswer {
  bool ok = false;      // it came whole, in time, with a status below 400
  std::string failure;  // for the log: why not, or why there is no JSON in it
  std::string body;
  std::shared_ptr<const nlohmann::json> json;  // the body, read off the main thread, if it is a JSON object
};

struct Http {
  using Callback = std::function<void(const HttpAnswer&)>;
  static constexpr float usualTimeOut = 7;  // seconds: less than the waiting sign stays
  // What was sent is often done, and only its answer is late.
  static constexpr float sendTimeOut = 60;

  static void Get(const std::string& url, Callback callback, float timeOut = usualTimeOut);
  static void Post(const std::string& url, const std::string& json, Callback callback);

  // Every byte but letters, digits and "-._~" as "%2F".
  static std::string Escape(const std::string& text);
};
