// The game's own backend: leaderboards, score archives and gift codes.
#pragma once
#include "engine/singleton.h"

class GameServicesClient : public Singleton<GameServicesClient> {
 public:
  void Init() { _playerId = GetOrCreatePlayerId(); }

 private:
  std::string GetOrCreatePlayerId();

  std::string _playerId;  // this installation's, on every leaderboard
};
