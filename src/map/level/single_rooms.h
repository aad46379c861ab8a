// A map of one room, and the one where things are tried out.
#pragma once
#include <string>

#include "core/simulation/memory.h"

class MapRoom;
struct MapSceneAsset;

namespace MapManager {
void EnterTestRoom(const std::string& name = "Test");
// Builds a map of one room.
void CreateScene(Ptr<MapRoom> room, const MapSceneAsset& asset);
}  // namespace MapManager
