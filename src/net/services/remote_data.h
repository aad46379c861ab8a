// The account that this device plays under.
#pragma once
#include <string>

struct RemoteData {
  static inline std::string AccountId;  // names the save files; set before they are loaded
};
