// Whether the objects of a room have what they need: free cells to act on, and plates to work them.
#pragma once
#include "map/baking/room_ways.h"

std::vector<RoomFault> CheckSurroundings(const MapSceneAsset& asset);
