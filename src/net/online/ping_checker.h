// Measures how fast each online server answers. It sends "PING" and its time in eight bytes; the answer is "PONG", the
// same time, and the server's.
#pragma once
#include <cstdint>
#include <future>
#include <optional>
#include <string>
#include <vector>

struct PingResult {
  std::string Host;
  double LatencyMs = 0;
  int64_t ServerTimestampMs = 0;
  uint32_t address = 0;  // of the host, so that nobody has to look it up again

  std::string ToString() const;
};

struct PingChecker {
  static constexpr uint32_t PingMagic = 0x474E4950, PongMagic = 0x474E4F50;
  static constexpr int PingTimeoutMs = 2000, PingRetries = 5;
  static constexpr uint16_t PingPort = 6010;

  static std::vector<std::string> ServerList();  // the setting "servers"
  // All at once, on threads that nobody has to wait for. Those that answer, the fastest first.
  static std::future<std::vector<PingResult>> CheckAllServersAsync(std::vector<std::string> hosts);
  static int64_t GetUnixTimestampMillis();
};
