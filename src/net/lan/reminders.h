// Stick and release of a guest travel as datagrams, which may be lost or overtaken. The last word of each kind is said
// again until a frame has brought it back in its place; saying it twice changes nothing.
#pragma once
#include <functional>
#include <map>

#include "proto/room.pb.h"

class Reminders {
 public:
  static bool AreFor(const GameProtocol::InputInfo& input);

  void Said(const GameProtocol::InputInfo& input);
  void Heard(const GameProtocol::InputInfo& input);  // in the order of the frames
  void SayAgain(const std::function<void(const GameProtocol::InputInfo& input)>& say);

 private:
  struct Word {
    GameProtocol::InputInfo input;
    bool isHeard = false;
    double nextTime = 0;  // real
  };
  std::map<int32_t, Word> words;  // by code
};
