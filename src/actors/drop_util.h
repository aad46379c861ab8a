// What the fallen leave behind.
#pragma once
#include "core/lvector.h"
#include "core/memory.h"

class MapRoom;

struct DropUtil {
  // Rolls a row of the table Drop at this place; unless `open`, it may come as a closed chest.
  static void RandomDrop(uint32_t cfgId, LVector2 originPos, bool open, Ptr<MapRoom> mapRoom) {}
};
