#include "data/player/date_time.h"

#include <ctime>

namespace {
constexpr DateTime firstMoment = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);
constexpr DateTime lastMoment = std::chrono::sys_days(std::chrono::year(9999) / 12 / 31);
constexpr uint64_t localMark = uint64_t(1) << 63, ticksMask = (uint64_t(1) << 62) - 1;
}  // namespace

int64_t PackTime(DateTime time) { return int64_t(localMark | uint64_t((time - firstMoment).count())); }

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
