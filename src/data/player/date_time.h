// Moments as the profile stores them, and the days they belong to on this device.
#pragma once
#include <chrono>
#include <cstdint>
#include <optional>
#include <string>

using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
using DateTime = std::chrono::sys_time<Ticks>;

// Ticks since the year 1 in 62 bits, and a mark that the moment is meant in local time. 0 stands for the earliest
// moment.
int64_t PackTime(DateTime time);
DateTime UnpackTime(int64_t packed);

// The local calendar at a moment.
std::tm LocalDate(DateTime time);
bool IsSameDay(DateTime one, DateTime other);

// "2026-12-26T12:30:05.25+01:00"; without a zone it is UTC.
std::optional<DateTime> ParseDateTime(const std::string& text);
