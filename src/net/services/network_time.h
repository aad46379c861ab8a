// The clock of daily limits and timers: one that the player can't move by changing the device's date. It is read from
// public time services and runs on by itself. Where the settings name none, the device's clock answers in their place.
#pragma once
#include "data/player/date_time.h"
#include "engine/singleton.h"

class NetworkTime : public Singleton<NetworkTime> {
 public:
  static inline bool isGetServerTime = false;  // a time service has answered

  // A moment has no zone here: LocalDate tells the device's calendar.
  static DateTime Now();
  static DateTime UtcNow() { return Now(); }  // nothing reads it yet
  // What a time service has just said.
  static void Sync(DateTime time);

  void OnCreated() override;
  void Update() override;
  void OnBackground(bool isInBackground) override;
  void OnDestroyed() override;

 private:
  void AskService();
  void HandleSyncSuccess();
  void HandleSyncFailure();

  static inline std::optional<DateTime> _baseDateTime;
  static inline double _lastSyncGameTime = 0;  // real seconds since the start, like the next one
  double _nextActionTime = 0;
  bool _isFetching = false;
  std::vector<std::string> timeAPIUrls;
  size_t _currentUrlIndex = 0;
};
