/*
 * Splits seconds into units by division and remainder, and joins them as clock digits or with the
 * unit words of the player's language.
 */
#include "ui/widgets/time_util.h"

#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"

namespace {
constexpr uint32_t minute = 60, hour = 3600, day = 86400;

std::string TwoDigits(uint32_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }
std::string Days(uint32_t s) { return std::to_string(s / day) + LanguageManager::GetText(Texts::DaysUnit); }
std::string Hours(uint32_t s) { return std::to_string(s % day / hour) + LanguageManager::GetText(Texts::HoursUnit); }
std::string Minutes(uint32_t s) {
  // A minute that has begun counts in full: 125 seconds give (125 + 59) / 60 = 3.
  return std::to_string((s % hour + minute - 1) / minute) + LanguageManager::GetText(Texts::MinutesUnit);
}
}  // namespace

// The hours are not cut at a day: 90000 seconds give 25:00:00.
std::string TimeUtil::GetDate(uint32_t s) { return TwoDigits(s / hour) + ":" + GetTime(s); }

std::string TimeUtil::GetTime(uint32_t s) { return TwoDigits(s % hour / minute) + ":" + TwoDigits(s % minute); }

std::string TimeUtil::GetDate2(uint32_t s) {
  if (s >= day) return Days(s) + Hours(s) + Minutes(s);
  return s < hour ? Minutes(s) : Hours(s) + Minutes(s);
}

// Smaller units are dropped, not rounded: 5400 seconds give one hour.
std::string TimeUtil::GetDate3(uint32_t s) { return s >= day ? Days(s) : s < hour ? Minutes(s) : Hours(s); }

std::string TimeUtil::GetDayDate(uint32_t s) { return (s >= day ? Days(s) : "") + " " + GetDate(s % day); }
