#include "net/services/network_time.h"

DateTime NetworkTime::Now() { return std::chrono::time_point_cast<Ticks>(std::chrono::system_clock::now()); }
