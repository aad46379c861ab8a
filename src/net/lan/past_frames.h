// All frames of a battle that a host has sent, for guests who lack some. Any thread.
#pragma once
#include <deque>
#include <mutex>
#include <string>
#include <vector>

#include "proto/room.pb.h"

class PastFrames {
 public:
  void Keep(const GameProtocol::FrameInfo& frame);
  // From that one on, as notices of about so many bytes. None when it is no longer kept.
  std::vector<std::string> From(int32_t first, size_t mostBytes, size_t mostNotices = SIZE_MAX);

 private:
  std::mutex lock;
  std::deque<std::string> frames;  // a notice for each: put together they are one notice
  int32_t firstKept = 1;
  size_t bytes = 0;
};
