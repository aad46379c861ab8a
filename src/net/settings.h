// What lies outside of the game: servers, back end, time services, the cloud folder. It is named in "settings.txt", as
// lines of "key = value": the game's own file, where all is empty, and one in the player's folder, which overrides it.
#pragma once
#include <string>

struct Settings {
  static std::string Get(const std::string& key);  // empty when it isn't set
  // The same for a web service: empty too unless the address is an HTTPS one.
  static std::string WebAddress(const std::string& key);
};
