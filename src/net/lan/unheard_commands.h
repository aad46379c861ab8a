// What a guest has commanded, until a frame brings it back. Datagrams may be lost or overtaken: each carries all that
// is unheard, numbered, and the host takes every number once and in its order.
#pragma once
#include <vector>

#include "proto/room.pb.h"

class UnheardCommands {
 public:
  void Add(const GameProtocol::InputInfo& input);
  void Heard(int32_t number);  // and so all before it

  // What the next datagram should say; no commands while it isn't time for one.
  GameProtocol::FrameInfo Due();

 private:
  struct Command {
    GameProtocol::InputInfo input;
    double time;  // real
  };
  void ForgetOld();

  std::vector<Command> commands;  // the oldest first
  int32_t lastNumber = 0;
  double nextTime = 0;  // real
};
