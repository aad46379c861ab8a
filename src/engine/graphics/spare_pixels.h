// The memory of the last page that went to the graphics card. The next one is unpacked into it: fresh memory costs
// several times as much as the unpacking.
#pragma once
#include <cstdint>
#include <vector>

inline thread_local std::vector<uint32_t> sparePixels;
constexpr size_t mostSparePixels = 1024 * 1024;  // a usual page; the few larger ones would be held for nothing
