// An online server to try the game with: name this machine under "servers" in the players' settings.txt.
#include <unistd.h>

#include <iostream>

#include "tests/servers/game_server.h"

int main() try {
  GameServer server;
  std::cout << "Serving on TCP 6001 and UDP 6005 and 6010, until Ctrl-C." << std::endl;
  pause();
} catch (const SocketError& error) {
  std::cerr << "game_server: " << error.what() << "\n";
  return 1;
}
