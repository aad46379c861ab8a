// Tables of millionths that LMath reads. This header stands alone because computing them takes the compiler a while.
#pragma once
#include <array>
#include <cstdint>

struct LUTSin {
  static constexpr int COUNT = 7200, HALF_COUNT = 3600;  // steps of 0.05 degrees
  static const std::array<int, COUNT + 1> table;
};
struct LUTCos {
  static constexpr int COUNT = 7200, HALF_COUNT = 3600;
  static const std::array<int, COUNT + 1> table;
};
struct LUTAsin {
  static constexpr int COUNT = 4000, HALF_COUNT = 2000;  // -1 to 1 in steps of 0.0005
  static const std::array<int, COUNT + 1> table;
};
struct LUTAcos {
  static constexpr int COUNT = 4000, HALF_COUNT = 2000;
  static const std::array<int, COUNT + 1> table;
};
// Arctangents of ratios from 1 to 1000: a bucket for every whole ratio, each as fine as its span of angles needs.
struct LUTAtan2 {
  static constexpr int MaxQueryIdx = 1000;
  static const std::array<int, MaxQueryIdx + 1> _startIdx, _arySize;
  static const std::array<int, 45413> _tblTbl;
};
struct PrimerLUT {
  static const std::array<int, 1229> primers;  // all below 10,000
  static int GetPrimer(int64_t idx) {
    int i = int(idx) % int(primers.size());
    return primers[i < 0 ? i + primers.size() : i];
  }
};
