#pragma once

namespace LocalData {
// At home, once a day: true when the day's counters began anew.
bool CheckNewDay();
}  // namespace LocalData
