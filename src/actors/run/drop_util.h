// What falls to the ground, by the drop tables.
#pragma once
#include "core/math/lvector.h"
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"

class ActorData;
class MapRoom;
struct ItemVo;

struct DropUtil {
  // Rolls a row of the table Drop at this place; unless `open`, it may come as a closed chest.
  static void RandomDrop(uint32_t cfgId, LVector2 originPos, bool open, Ptr<MapRoom> mapRoom);
  // Different rewards of a row, for a shop: item, count, item, count, … Fewer when the row has no more. Before anybody
  // pays for the draw they are for the first player.
  static List<uint32_t> RandomDrop(uint32_t dropId, uint32_t num, bool oneAccessory, const List<uint32_t>& exclude = {},
                                   Ptr<const ActorData> payer = nullptr);

  static void CreateDropItem(uint32_t cfgId, uint32_t num, LVector2 originPos, Ptr<MapRoom> mapRoom);
  static void CreateDropItem_(const ItemVo& itemVo, uint32_t num, LVector2 originPos, Ptr<MapRoom> mapRoom);
  static void CreateDropBox(uint32_t cfgId, LVector2 grid, Ptr<MapRoom> mapRoom);
};
