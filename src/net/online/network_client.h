// The connection to the online game server.
#pragma once
#include "engine/singleton.h"

class NetworkClient : public Singleton<NetworkClient> {
 public:
  // Connects and logs in, once the player has a name.
  void Init() {}
};
