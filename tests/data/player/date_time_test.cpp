/*
 * Checks how moments are packed into 64-bit numbers and that days are compared in the time zone of
 * the device, which TimeZone sets for one scope.
 */
#include "data/player/date_time.h"

namespace {
struct TimeZone {
  explicit TimeZone(const char* name) { setenv("TZ", name, 1), tzset(); }
  ~TimeZone() { unsetenv("TZ"), tzset(); }
};
}  // namespace

TEST(DateTime, IsPackedAsTheSaveFilesHoldIt) {
  DateTime time = std::chrono::sys_days(std::chrono::year(2024) / 5 / 17) + std::chrono::hours(12);
  int64_t packed = PackTime(time);
  // 638515440000000000 is 739022.5 days of 100-nanosecond ticks since the first day of year 1; the
  // top bit is set on top of that.
  EXPECT_EQ(uint64_t(packed), 0x8000000000000000u | 638515440000000000u);
  EXPECT_EQ(UnpackTime(packed), time);
  EXPECT_EQ(UnpackTime(0), std::chrono::sys_days(std::chrono::year(1) / 1 / 1));
  EXPECT_GT(UnpackTime(-1), time) << "whatever a damaged file holds is a moment";
  LocalDate(UnpackTime(-1));
}

TEST(DateTime, DaysAreThoseOfTheDevice) {
  DateTime evening = std::chrono::sys_days(std::chrono::year(2024) / 5 / 17) + std::chrono::hours(20);
  DateTime night = evening + std::chrono::hours(6);
  {
    TimeZone utc("UTC0");
    EXPECT_FALSE(IsSameDay(evening, night));
  }
  // POSIX turns the sign round: EST-8 is eight hours ahead of UTC, so 20:00 and 02:00 become 04:00
  // and 10:00 of May 18.
  TimeZone east("EST-8");
  EXPECT_TRUE(IsSameDay(evening, night));
  EXPECT_FALSE(IsSameDay(evening, evening + std::chrono::days(365)));
}
