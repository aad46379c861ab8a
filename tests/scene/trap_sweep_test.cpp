// Every object tile, trodden on, struck by each element and shot at, until its level ends in the middle of it.
#include "core/services/event_type.h"
#include "data/tables/world_tables.h"
#include "map/level/map_manager.h"
#include "scene/items/drop_stone.h"
#include "scene/items/scene_terrain_water_frezon.h"
#include "scene/shops/scene_func_black_market.h"
#include "scene/traps/element_traps.h"
#include "scene/traps/grounds.h"
#include "scene/traps/movers.h"
#include "scene/traps/nests.h"
#include "scene/traps/plates.h"
#include "tests/scene/trap_room.h"

namespace {
// What a plate needs to work, and what is worked by one.
const std::map<std::string, std::string> partners = {
    {"pedal", "bellows"}, {"blockPlate", "block"}, {"fumePlate", "fumeBarrel"}};

// Counts the handlers still registered for three events. An event may have no handler list at all,
// hence the test of the pointer.
size_t SceneListeners() {
  size_t count = 0;
  for (auto type : {EventType::World7Shake, EventType::ShowAltarTitle, EventType::UpdateFreshAltar})
    if (auto handlers = EventSystem::listeners[type].eventHandle) count += handlers->size();
  return count;
}

// Adds up the static lists that outlive a room, so a zero means that each of them is empty. dropId
// goes in as a plain number and Instance as 0 or 1, so that a value left in either also shows.
size_t Leftovers() {
  size_t count = SceneListeners() + GameData::baseObjects.Count() + DropStone::dropStones.Count() +
                 SceneTerrainWaterFrezon::waterFrezons.Count() + SceneTrapDrop::sceneTrapDrop.Count() +
                 SceneTrapMoveGround::sceneTrapMoveGround.Count() + SceneTrapChikenHouse::houses.Count() +
                 SceneTrapBlow::trapBlowLists.Count() + SceneTrapPoisonBucket::poisonBucketsLists.Count() +
                 SceneTrapTriggerBlock::triggerBlocksLists.Count() + SceneFuncBlackMarket::blackMarketItemList.Count() +
                 SceneFuncBlackMarket::dropId + bool(SceneFuncBlackMarketCharge::Instance);
  for (auto& [cell, burnables] : SceneItemBurn::burnItemPos) count += burnables.Count();
  return count;
}

uint64_t Provoke(TrapRoom& room, const std::string& tile) {
  SCOPED_TRACE(tile);
  room.Enter();
  Ptr<SceneItemBase> item = room.Put<SceneItemBase>(tile);
  // The last character is the number that ties a plate to its partner: pedal1 is looked up as
  // pedal and gets bellows1 two cells away.
  if (auto partner = partners.find(tile.substr(0, tile.size() - 1)); partner != partners.end())
    room.Put(partner->second + tile.back(), 2, 0);
  room.Run(33);
  // The pointer is null for a tile that isn't a SceneItemBase, and the middle cell serves instead.
  room.Hero()->SetPosition(item ? item->logicPosition : TrapRoom::Place(0, 0));
  room.Run(12);
  room.StepOn(-2, 0, 6);
  room.Spawn(1005, TrapRoom::Place(0, 0) + LVector2(0.05_lf, 0));
  room.Run(35);
  for (const char* displays : {"2", "3", "1"}) {
    room.Strike(displays);
    room.Run(12);
  }
  // An element may already have destroyed the item, and Break is meant for one that still stands.
  if (item && !item->isRemove) item->Break();
  room.Run(12);
  // The level is cleared while effects may still be running, which is what the count below is
  // about.
  MapManager::Clear();
  EXPECT_EQ(Leftovers(), 0u);
  return room.hash;
}

// Takes every tile whose index leaves the remainder share: with four shares, share 1 gets 1, 5, 9
// and so on. The room is entered anew for each.
std::map<std::string, uint64_t> ProvokeAll(Views views, int share, int shares) {
  TrapRoom room(views);
  std::map<std::string, uint64_t> hashes;
  const auto& tiles = TileSet::Get("Objects").Entries();
  for (size_t i = share; i < tiles.size(); i += shares)
    hashes[tiles[i]->item.name] = Provoke(room, tiles[i]->item.name);
  return hashes;
}

constexpr int sweepShares = 4;
class TrapSweep : public testing::TestWithParam<int> {};
}  // namespace

TEST_P(TrapSweep, EveryTileRunsAlikeWithAndWithoutViewsAndLeavesNothing) {
  auto unseen = ProvokeAll(Views::None, GetParam(), sweepShares);
  // Both runs must take the same share, since a tile missing from unseen would be compared with 0.
  for (auto& [tile, hash] : ProvokeAll(Views::Unseen, GetParam(), sweepShares)) EXPECT_EQ(hash, unseen[tile]) << tile;
}
INSTANTIATE_TEST_SUITE_P(, TrapSweep, testing::Range(0, sweepShares));
