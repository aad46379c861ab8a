/*
 * Converts moments to and from the packed form of the profile, and reads them from text. Ticks are
 * tenths of a microsecond, counted in UTC from the year 1. Days are compared in the device's time
 * zone, so the same two moments may share a day on one device and not on another.
 */
#include "data/player/date_time.h"

#include <ctime>

namespace {
constexpr DateTime firstMoment = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);
constexpr DateTime lastMoment = std::chrono::sys_days(std::chrono::year(9999) / 12 / 31);
constexpr uint64_t localMark = uint64_t(1) << 63, ticksMask = (uint64_t(1) << 62) - 1;
}  // namespace

int64_t PackTime(DateTime time) { return int64_t(localMark | uint64_t((time - firstMoment).count())); }

// Masks off the mark, and stops at the last moment so that a damaged value can't exceed the
// calendar.
DateTime UnpackTime(int64_t packed) {
  return std::min(firstMoment + Ticks(int64_t(uint64_t(packed) & ticksMask)), lastMoment);
}

std::tm LocalDate(DateTime time) {
  std::time_t seconds = std::chrono::floor<std::chrono::seconds>(time).time_since_epoch().count();
  std::tm date{};
  localtime_r(&seconds, &date);
  return date;
}

bool IsSameDay(DateTime one, DateTime other) {
  std::tm a = LocalDate(one), b = LocalDate(other);
  return a.tm_year == b.tm_year && a.tm_yday == b.tm_yday;
}

std::optional<DateTime> ParseDateTime(const std::string& text) {
  using namespace std::chrono;
  int y = 0, length = 0;
  unsigned m = 0, d = 0, hour = 0, minute = 0, second = 0;
  std::sscanf(text.c_str(), "%4d-%2u-%2u%*1[T ]%2u:%2u:%2u%n", &y, &m, &d, &hour, &minute, &second, &length);
  year_month_day date = year(y) / month(m) / day(d);
  if (length == 0 || y < 1 || !date.ok() || hour > 23 || minute > 59 || second > 60) return std::nullopt;
  DateTime time = sys_days(date) + hours(hour) + minutes(minute) + seconds(second);

  const char* rest = text.c_str() + length;
  // For ".25" the digit's worth falls from 0.1 s to 0.01 s, adding 0.2 and 0.05. After seven
  // digits it is 0.
  if (*rest == '.')
    for (Ticks digit = seconds(1); *++rest >= '0' && *rest <= '9';) time += (digit /= 10) * (*rest - '0');
  if (!*rest || rest == std::string_view("Z")) return time;

  unsigned zoneHours = 0, zoneMinutes = 0;
  if ((*rest != '+' && *rest != '-') || std::sscanf(rest + 1, "%2u:%2u", &zoneHours, &zoneMinutes) < 1 ||
      zoneHours > 14)
    return std::nullopt;
  // Without a colon the first scan stops after the hours.
  if (std::strlen(rest) == std::strlen("+0530")) std::sscanf(rest + 3, "%2u", &zoneMinutes);
  return time - (*rest == '+' ? 1 : -1) * (hours(zoneHours) + minutes(zoneMinutes));
}
