// Seconds as clocks and as durations in the player's language.
#pragma once
#include <cstdint>
#include <string>

struct TimeUtil {
  static std::string GetDate(uint32_t s);     // 01:02:05, hours beyond a day go on counting
  static std::string GetTime(uint32_t s);     // 02:05, without the hours
  static std::string GetDate2(uint32_t s);    // "1 h 3 min", from the largest unit on, minutes rounded up
  static std::string GetDate3(uint32_t s);    // the largest unit
  static std::string GetDayDate(uint32_t s);  // "1 d 01:01:01"
};
