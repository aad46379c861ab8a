#include "net/services/game_services_client.h"

#include "engine/files.h"
#include "engine/preferences.h"

std::string GameServicesClient::GetOrCreatePlayerId() {
  const std::string key = "lb_player_id_v2", olderKey = "lb_player_id";
  if (Preferences::HasKey(key)) return Preferences::GetString(key);
  std::string id;
  if (Preferences::HasKey(olderKey)) {
    id = Preferences::GetString(olderKey);
    Preferences::DeleteKey(olderKey);
  } else {
    uint32_t hash = 0;
    for (unsigned char letter : DeviceId()) hash = hash * 31 + letter;
    char text[16];
    std::snprintf(text, sizeof text, "u%08X", int32_t(hash) < 0 ? 0 - hash : hash);
    id = text;
  }
  Preferences::SetString(key, id);
  Preferences::Save();
  return id;
}
