// The other online players who walk about the home scene. They are only seen.
#pragma once
#include <map>

#include "engine/object.h"
#include "proto/room.pb.h"

class MovementMulit;

namespace NetworkHelper {
inline std::map<uint64_t, GameProtocol::PlayerShortInfo> players;  // as the server last told
extern std::map<uint64_t, Handle<MovementMulit>> playerObjs;

void AddPlayer(const GameProtocol::PlayerShortInfo& player);  // to the list, unless he is there
void CreateMultPlayer();                                      // all figures anew
void CreateMultPlayer(const GameProtocol::PlayerShortInfo& player);
void RemoveMultPlayer(uint64_t id);
void PlayerMove(uint64_t id, int32_t posX, int32_t posY);  // hundredths of a unit
void ClearMultPlayer();                                    // only the figures
}  // namespace NetworkHelper
