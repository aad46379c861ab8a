// The commands of a guest who numbers them. He says each until it comes back, so it may come twice or too early: it
// counts once, after all before it. Any thread.
#pragma once
#include <functional>
#include <map>
#include <mutex>

#include "proto/room.pb.h"

class NumberedCommands {
 public:
  // Hands on all whose turn has come. One that is refused comes again.
  void Take(const GameProtocol::InputInfo& command, const std::function<bool(const GameProtocol::InputInfo&)>& handOn);

 private:
  std::mutex lock;
  int32_t last = 0;                                    // that has counted
  std::map<int32_t, GameProtocol::InputInfo> waiting;  // by number
};
