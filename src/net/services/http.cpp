/*
 * Carries out web requests with libcurl away from the main thread. Get and Post fill an
 * HttpRequest, and Send hands it to BackgroundWork. On the worker, Perform sets up the handle with
 * Describe, runs it with Transfer and parses the body. The finished answer travels back in a
 * closure, which calls the callback on the main thread.
 */
#include "net/services/http.h"

#include <curl/curl.h>

#include "net/services/background_work.h"
#include "net/services/json_fields.h"
#include "net/settings.h"

namespace {
constexpr size_t longestAnswer = 4 << 20;  // bytes

// Holds all that the worker needs. The certificate setting is read while the request is built, on
// the caller's thread, so the worker needn't ask Settings.
struct HttpRequest {
  std::string url;
  std::optional<std::string> json;
  float timeOut;
  std::string certificates = Settings::Get("certificate_file");
};

// Returning less than was offered makes curl break off with an error, so an answer over the limit
// fails as a whole instead of arriving cut.
size_t Collect(char* bytes, size_t, size_t count, void* target) {
  auto& body = *static_cast<std::string*>(target);
  if (body.size() + count > longestAnswer) return 0;
  body.append(bytes, count);
  return count;
}

// Curl keeps only pointers to the posted text, the headers and the body, so all three must outlive
// the transfer.
void Describe(CURL* curl, const HttpRequest& request, curl_slist* headers, std::string& body) {
  curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "https");
  curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
  // Time limits must work without signals here, because requests run on several threads.
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);  // nobody waits for a name that is still being looked up
  curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, long(request.timeOut * 1000));
  curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, Collect);
  curl_easy_setopt(curl, CURLOPT_WRITEDATA, &body);
  // The system's folder of certificates stays trusted beside it.
  if (!request.certificates.empty()) curl_easy_setopt(curl, CURLOPT_CAINFO, request.certificates.c_str());
  if (!request.json) return;
  curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
  curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.json->c_str());
}

// The multi interface returns between steps, so a requested stop is noticed after about 20 ms of
// waiting. A transfer stopped that way has no end message, and the abort code stands in for its
// result.
CURLcode Transfer(CURL* curl, const std::stop_token& stop) {
  CURLM* transfers = curl_multi_init();
  curl_multi_add_handle(transfers, curl);
  constexpr int milliseconds = 20;
  int running = 1, left = 0;
  while (!stop.stop_requested() && curl_multi_perform(transfers, &running) == CURLM_OK && running)
    curl_multi_poll(transfers, nullptr, 0, milliseconds, nullptr);
  CURLMsg* end = curl_multi_info_read(transfers, &left);
  // The message belongs to curl and is gone once the handle is removed, so its result is copied
  // first.
  CURLcode result = end ? end->data.result : CURLE_ABORTED_BY_CALLBACK;
  curl_multi_remove_handle(transfers, curl);
  curl_multi_cleanup(transfers);
  return result;
}

HttpAnswer Perform(const HttpRequest& request, const std::stop_token& stop) {
  CURL* curl = curl_easy_init();
  if (!curl) return {.failure = "it could not begin"};
  curl_slist* headers = curl_slist_append(nullptr, "Content-Type: application/json");
  HttpAnswer answer;
  Describe(curl, request, headers, answer.body);
  long status = 0;
  CURLcode result = Transfer(curl, stop);
  // After a failed transfer the status stays 0, even if headers had come, and half a body is never
  // parsed.
  if (result == CURLE_OK) curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
  else answer.body.clear();
  answer.ok = status != 0 && status < 400;
  // Error answers are parsed too: a 404 with a JSON body has ok false and "status 404", but its
  // json can still tell the reason.
  if (auto json = ParseObject(answer.body)) answer.json = std::make_shared<Json>(std::move(*json));
  if (!answer.ok) answer.failure = status ? "status " + std::to_string(status) : curl_easy_strerror(result);
  else if (!answer.json) answer.failure = "it is no JSON object";
  curl_easy_cleanup(curl);
  curl_slist_free_all(headers);
  return answer;
}

void Send(HttpRequest request, Http::Callback callback) {
  BackgroundWork::Start([request = std::move(request), callback = std::move(callback)](auto stop) mutable {
    // Perform runs while this closure is being made, on the worker; only the closure's body runs
    // on the main thread.
    return [answer = Perform(request, stop), callback = std::move(callback)] { callback(answer); };
  });
}
}  // namespace

void Http::Get(const std::string& url, Callback callback, float timeOut) {
  Send({url, std::nullopt, timeOut}, std::move(callback));
}

void Http::Post(const std::string& url, const std::string& json, Callback callback) {
  Send({url, json, sendTimeOut}, std::move(callback));
}

std::string Http::Escape(const std::string& text) {
  char* escaped = curl_easy_escape(nullptr, text.data(), int(text.size()));
  std::string result = escaped ? escaped : "";
  curl_free(escaped);
  return result;
}
