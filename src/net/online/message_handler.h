// What the game tells the online server.
#pragma once
#include <cstdint>

#include "core/simulation/containers.h"

struct MessageHandler {
  static void SendMove() {}
  static void SendFrameCheckReport(int frameId, const List<int32_t>& values) {}
};
