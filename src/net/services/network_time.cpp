/*
 * Keeps a clock by storing the moment a time service gave and the value of Time::realNow when it
 * came. Update sends one request at a time: after a success it rests for _syncInterval, after a
 * failure it turns to the next address after _retryInterval. With no address it goes straight to
 * HandleSyncSuccess, and Now reads the device's clock. Each success is also the occasion to look
 * for a new day.
 */
#include "net/services/network_time.h"

#include "data/player/local_data.h"
#include "engine/time.h"
#include "map/level/map_manager.h"
#include "net/services/http.h"
#include "net/services/json_fields.h"
#include "net/settings.h"

namespace {
constexpr float _retryInterval = 3, _syncInterval = 10, syncTimeOut = 5;  // seconds

struct TimeData {
  std::string datetime, utc_datetime, dateTime;

  explicit TimeData(const Json& json) {
    ReadField(json, "datetime", datetime);
    ReadField(json, "utc_datetime", utc_datetime);
    ReadField(json, "dateTime", dateTime);
  }
  const std::string& GetAnyTime() const {
    return !datetime.empty() ? datetime : !utc_datetime.empty() ? utc_datetime : dateTime;
  }
};
}  // namespace

DateTime NetworkTime::Now() {
  if (!_baseDateTime) return std::chrono::time_point_cast<Ticks>(std::chrono::system_clock::now());
  std::chrono::duration<double> passed(Time::realNow - _lastSyncGameTime);
  // A base of 12:00:00 taken at realNow 50 gives 12:00:30 at realNow 80, whatever the device's
  // clock says.
  return *_baseDateTime + std::chrono::duration_cast<Ticks>(passed);
}

void NetworkTime::Sync(DateTime time) {
  _baseDateTime = time;
  _lastSyncGameTime = Time::realNow;
  isGetServerTime = true;
}

void NetworkTime::OnCreated() {
  for (const char* key : {"time_address_1", "time_address_2"})
    if (std::string url = Settings::WebAddress(key); !url.empty()) timeAPIUrls.push_back(url);
  _nextActionTime = Time::realNow;
}

void NetworkTime::Update() {
  if (_isFetching || Time::realNow <= _nextActionTime) return;
  timeAPIUrls.empty() ? HandleSyncSuccess() : AskService();
}

void NetworkTime::AskService() {
  _isFetching = true;
  auto take = [self = Handle<NetworkTime>(this)](const HttpAnswer& answer) {
    // The answer may come after this object has gone.
    if (!self) return;
    self->_isFetching = false;
    auto time = answer.ok && answer.json ? ParseDateTime(TimeData(*answer.json).GetAnyTime()) : std::nullopt;
    if (!time) return self->HandleSyncFailure();
    Sync(*time);
    self->HandleSyncSuccess();
  };
  Http::Get(timeAPIUrls[_currentUrlIndex], take, syncTimeOut);
}

void NetworkTime::HandleSyncSuccess() {
  isGetServerTime = true;
  _nextActionTime = Time::realNow + _syncInterval;
  if (MapManager::HasCheckNewDay == 2) LocalData::CheckNewDay();
}

void NetworkTime::HandleSyncFailure() {
  // Reached only after a request, so the list isn't empty and the division is defined. Two
  // addresses take turns: 0, 1, 0.
  _currentUrlIndex = (_currentUrlIndex + 1) % timeAPIUrls.size();
  _nextActionTime = Time::realNow + _retryInterval;
}

// Back in the foreground the time is asked for anew, without waiting for the interval or for a
// request begun earlier.
void NetworkTime::OnBackground(bool isInBackground) {
  if (isInBackground) return;
  _isFetching = false;
  _nextActionTime = Time::realNow;
}

void NetworkTime::OnDestroyed() {
  isGetServerTime = false;
  // The base is static and would otherwise outlive this object and serve the next one.
  _baseDateTime.reset();
}
