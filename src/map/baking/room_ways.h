// Whether a hero without any particular element gets into a room, through it and out again, arrives unhurt, sees its
// doors and its gifts, and gets at the rare ones. Turning and mirroring move all cells alike, so what holds for a room
// as it is drawn holds for it in every level; only its pictures stay upright.
#pragma once
#include <string>
#include <vector>

#include "map/rooms/map_scene_asset.h"

struct RoomFault {
  LVector2 cell;
  std::string text;
};

// `hasDoors`: the room is one of a generated level, which may cut a door at each of its free places.
std::vector<RoomFault> CheckWays(const MapSceneAsset& asset, bool hasDoors);
