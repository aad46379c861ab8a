// What a guest has commanded, until a frame brings it back. Each command is a datagram, which may be lost or overtaken,
// so it is said again; the host takes every number once and in its order. A host of another make takes a command as
// often as he hears it: he is told again only where a stick is, or that it was let go.
#pragma once
#include <deque>
#include <vector>

#include "proto/room.pb.h"

class UnheardCommands {
 public:
  void Add(const GameProtocol::InputInfo& input);
  void Heard(const GameProtocol::InputInfo& input);  // once for each that has come in a frame

  std::vector<GameProtocol::InputInfo> Due();  // to be said now

 private:
  struct Command {
    GameProtocol::InputInfo input;  // numbered when it is said for the first time
    double time;                    // real, when it was given
  };
  void ForgetOld();

  std::deque<Command> commands;  // the oldest first
  int32_t lastNumber = 0;
  double nextTime = 0;  // real; when all are said again
};
