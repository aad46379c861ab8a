/*
 * Stores each frame as a serialized notice of its own and answers a guest by joining such strings,
 * because protobuf parses joined messages as one whose repeated fields are appended.
 */
#include "net/lan/past_frames.h"

void PastFrames::Keep(const GameProtocol::FrameInfo& frame) {
  constexpr size_t mostBytes = 4 << 20;  // over ten minutes of a lively battle
  GameProtocol::FrameNotify alone;
  *alone.add_history_frames() = frame;
  std::lock_guard guard(lock);
  bytes += frames.emplace_back(alone.SerializeAsString()).size();
  // The number moves with each dropped frame, so index 0 stays frame firstKept.
  for (; bytes > mostBytes; firstKept++) {
    bytes -= frames.front().size();
    frames.pop_front();
  }
}

std::vector<std::string> PastFrames::From(int32_t first, size_t mostBytes, size_t mostNotices) {
  std::vector<std::string> notices;
  std::lock_guard guard(lock);
  if (first < firstKept) return notices;  // asked first: the guest may have named any number
  for (size_t i = size_t(first - firstKept); i < frames.size(); i++) {
    // A frame above mostBytes still gets a notice to itself.
    if (notices.empty() || notices.back().size() + frames[i].size() > mostBytes) {
      if (notices.size() == mostNotices) break;
      notices.emplace_back();
    }
    notices.back() += frames[i];
  }
  return notices;
}
