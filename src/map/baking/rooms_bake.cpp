/*
 * Copies tile sets and room files into the baked assets under their short names, then checks them
 * in a second pass. That pass reads the tile sets first, through a cache that lets one set build
 * on another, and then parses each room against them. A room that parses without a new problem
 * goes to a checker, which tests its tiles and marks and then the rules of each type the world
 * tables give it. Faults go to the baker as file, line and column, and the rooms with a big gift
 * are gathered for a last check per world.
 */
#include "map/baking/rooms_bake.h"

#include "bosses/world2_boss_hand.h"
#include "data/baking/sheets.h"
#include "data/baking/tables_bake.h"
#include "data/tables/cells.h"
#include "data/tables/world_tables.h"
#include "map/baking/room_objects.h"
#include "map/baking/room_ways.h"
#include "map/grid/cell_table.h"
#include "map/rooms/map_editor_item_type.h"
#include "map/rooms/map_room.h"
#include "map/rooms/room_file.h"
#include "monsters/monster_kinds.h"

namespace {
// Cuts 10 characters in front and 5 behind, so "MapConfig/Multi/A.room" becomes "Multi/A". The
// folder stays in the name, and the tests for "Multi/" rely on that.
std::string RoomName(const std::string& file) { return file.substr(10, file.size() - 15); }  // MapConfig/….room

// The callback keeps its own copy of the file name but only a reference to the baker, which must
// outlive it.
TileSet::Report ReportIn(Baker& baker, const std::string& file) {
  return [&baker, file](int line, int column, const std::string& text) { baker.Report(file, line, column, text); };
}

// The types in which the world tables use a room.
std::set<RoomType> RoomTypes(const std::string& name) {
  // A room may have several types, and a set drops repeated rows. A room with no row and none of
  // the names below gets an empty set, and so skips every check that depends on a type.
  std::set<RoomType> types;
  if (name.starts_with("Multi/") || name == "Test" || name == "Yard" || name == "Pit") types.insert(RoomType::Test);
  for (const WorldMapResVo& row : WorldMapResCFG::items)
    if (row.ResName == name) types.insert(RoomType(row.Type));
  return types;
}

// Borrows all it works on and is meant for one call of Check. Faults are reported and the checks
// mostly run on, so that one bake shows as many of them as it can.
class RoomChecker {
 public:
  RoomChecker(Baker& baker, const std::string& file, const RoomFile& room)
      : baker(baker), file(file), room(room), asset(room.asset) {}

  void Check() {
    // Must come first, and ends the check: a cell is packed into one number with its y as the
    // remainder, so a side of 1000 or more would run into the next column. The fault is placed at
    // the upper left cell.
    if (asset.mapSizeX < 5 || asset.mapSizeY < 5 || asset.mapSizeX >= 1000 || asset.mapSizeY >= 1000)
      return Refuse({0, asset.mapSizeY - 1}, "a room measures at least 5 cells each way, and less than 1000");
    CheckGround();
    CheckTiles();
    for (const RoomFault& fault : CheckSurroundings(asset)) Refuse(fault.cell, fault.text);
    for (auto* marks : {&asset.birthPos, &asset.monsterPos})
      for (LVector2 cell : *marks)
        if (!asset.walkableList.Contains(cell)) Refuse(cell, "nobody can stand here");
    for (const AppointItem& item : asset.appointMonsters)
      if (!MonsterGroupCFG::items.ContainsKey(uint32_t(item.id)))
        Refuse(item.pos, "there is no monster group " + std::to_string(item.id));
    for (const AppointItem& gift : asset.appointGifts)
      if (!asset.walkableList.Contains(gift.pos)) Refuse(gift.pos, "nobody can stand by this gift");
    // A room used under two types has to satisfy the rules of both.
    for (RoomType type : RoomTypes(RoomName(file))) {
      CheckFor(type);
      CheckPurpose(type);
      for (const RoomFault& fault : CheckWays(asset, !IsArena(type))) Refuse(fault.cell, fault.text);
    }
  }

 private:
  // Turns a cell into a place in the text: the row gives the line, and each cell is one character
  // wide. With the map starting at column 5, x = 3 is reported at column 8.
  void Refuse(LVector2 cell, const std::string& text) {
    baker.Report(file, room.LineOf(cell.y.ToInt()), room.mapColumn + cell.x.ToInt(), text);
  }
  void RefuseRoom(const std::string& text) { baker.Report(file, room.mapLine, room.mapColumn, text); }

  void CheckGround() {
    // The first layer is the floor. A room of 12 by 9 needs 108 entries in it; fewer means that
    // some cell was left bare.
    const MapLayerItem& floor = asset.layerItems[0];
    if (floor.posList.Count() != asset.mapSizeX * asset.mapSizeY)
      RefuseRoom("every cell needs a tile, and an object stands on a floor");
  }

  // Undoes the packing x * cellsPerColumn + y.
  static LVector2 CellOf(int key) { return {key / cellsPerColumn, key % cellsPerColumn}; }

  // Goes through the layers from the floor up, since the test for burning ground looks at what was
  // met before.
  void CheckTiles() {
    using enum MapEditorItemType;
    const std::set<MapEditorItemType> directed = {SceneTrapMoveSand, SceneTrapMoveGrass, SceneTrapMonsterBall,
                                                  SceneTrapSkill,    SceneTrapRiptide,   SceneTrapSwitch};
    const std::set<MapEditorItemType> burnable = {SceneItemWooden, SceneItemGrass, SceneItemBomb, SceneItemGrassIce};
    // Water is gathered in a pass of its own, because a deep cell may have neighbours that come
    // later in the list. Deep water counts too, so deep cells may lie side by side.
    std::set<int> burning, water;
    for (int i = 0; i < asset.layerItems[0].posList.Count(); ++i) {
      MapEditorItemType code = asset.layerItems[0].items[size_t(i)]->itemType;
      if (code == Water || code == DeepWater) water.insert(asset.layerItems[0].posList[size_t(i)]);
    }
    for (const MapLayerItem& layer : asset.layerItems)
      for (int i = 0; i < layer.posList.Count(); ++i) {
        int key = layer.posList[size_t(i)];
        const MapResourceItem& tile = *layer.items[size_t(i)];
        if (asset.mirror && directed.contains(tile.itemType))
          Refuse(CellOf(key), tile.name + " cannot be turned with the room: write \"mirror off\"");
        // The steps lead to the eight neighbours: 1 is a row, 1000 a column. A neighbour outside
        // the room is never in the set, so deep water on the rim is refused as well. The first
        // such fault ends the whole tile check, which spares a report for each cell of a lake.
        if (tile.itemType == DeepWater)
          for (int step : {-1001, -1000, -999, -1, 1, 999, 1000, 1001})
            if (!water.contains(key + step)) return Refuse(CellOf(key), "shallow water lies all round the deep");
        // What burns must be in a lower layer, or earlier in this one, to be known by now.
        if (tile.itemType == SceneTrapMoveGrass && !burning.contains(key))
          Refuse(CellOf(key), tile.name + " stands on something that burns");
        if (burnable.contains(tile.itemType)) burning.insert(key);
      }
  }

  // These rooms are entered without doors, so the door rules are skipped for them and CheckWays is
  // told that there are none.
  static bool IsArena(RoomType type) { return type == RoomType::Boss || type == RoomType::Test; }

  bool Holds(MapEditorItemType code) const {
    for (const MapLayerItem& layer : asset.layerItems)
      for (Ptr<MapResourceItem> tile : layer.items)
        if (tile->itemType == code) return true;
    return false;
  }

  // Nothing but its file furnishes a room of these types.
  void CheckPurpose(RoomType type) {
    using enum RoomType;
    if (type == Shop && !Holds(MapEditorItemType::SceneFuncBlackMarket)) RefuseRoom("a shop has a market");
    if (type == Altar && !Holds(MapEditorItemType::SceneFuncAltar)) RefuseRoom("an altar room has an altar");
    if (type == MiniBoss && asset.appointMonsters.IsEmpty()) RefuseRoom("a mini-boss room names its foe");
    if ((type == Puzzle || type == Hide || type == Package) && asset.appointGifts.IsEmpty())
      RefuseRoom("this room is entered for a gift: \"C floor gift:1\"");
    // Goes by the folder and not by the type: such rooms count as Test, which other rooms share.
    if (RoomName(file).starts_with("Multi/") && asset.appointGifts.Count() < 16)
      RefuseRoom("an arena's boxes are drawn from its gifts: it needs sixteen");
    if (type != Boss) return;
    CheckBossIsSeen();
    CheckBossNeeds();
  }

  void CheckBossNeeds() {
    // A multiset keeps repeats, so the same twin placed twice, or a third one added, doesn't pass
    // for the pair.
    std::multiset<uint32_t> twins;
    for (const AppointItem& place : asset.appointMonsters) {
      const MonsterGroupVo* group = MonsterGroupCFG::items.Find(uint32_t(place.id));
      // The first monster of a group is taken for the boss: of "12,7,7" only 12 is looked up. An
      // unknown group is passed over here, as Check has reported it already.
      const ActorVo* boss = group ? ActorCFG::items.Find(ToUInt(Split(group->Monsters, ',')[0])) : nullptr;
      if (!boss) continue;
      uint32_t kind = boss->MonsterType;
      if ((kind == MonsterType::World1Boss || kind == MonsterType::World1BossCut) && asset.monsterPos.Count() < 2)
        RefuseRoom("this boss digs from one cell marked M to another");
      if (kind == MonsterType::World2Boss || kind == MonsterType::World2BossCut) CheckSweepOfFists(place.pos);
      if (kind == MonsterType::World6Boss) twins.insert(boss->Type);
    }
    // An empty set means that no boss of this kind is here, and then nothing is asked.
    if (!twins.empty() && twins != std::multiset<uint32_t>{uint32_t(ActorType::Boss), uint32_t(ActorType::Boss2)})
      RefuseRoom("both twins must stand here, once each");
  }

  // The fists sweep a rectangle: armLength cells to either side of the boss, and from its own row
  // down to reachDown rows below. Only walls in the floor layer are looked for.
  void CheckSweepOfFists(LVector2 boss) {
    const MapLayerItem& floor = asset.layerItems[0];
    for (size_t i = 0; i < size_t(floor.posList.Count()); ++i) {
      LVector2 cell = CellOf(floor.posList[i]);
      // y grows upward, so a boss at (10, 12) and a cell at (8, 9) give aside 2 and below 3. Cells
      // above the boss come out negative and are left out.
      int aside = std::abs((cell - boss).x.ToInt()), below = (boss - cell).y.ToInt();
      bool isSwept = aside <= World2BossHand::armLength && below >= 0 && below <= World2BossHand::reachDown;
      if (isSwept && floor.items[i]->itemType == MapEditorItemType::Wall) Refuse(cell, "a wall stops the boss's fists");
    }
  }

  // The camera is on the hero and shows 16 cells to each side and 9 up; a boss stands up to 7 cells high.
  void CheckBossIsSeen() {
    for (const AppointItem& boss : asset.appointMonsters)
      for (LVector2 start : asset.birthPos) {
        LVector2 way = boss.pos - start;
        // A boss 2 cells above the hero and 7 high just reaches the upper edge at 9. Sideways, 10
        // of the 16 cells leave 6 for half its width. Each start is held against each boss, since
        // any player may begin there.
        if (std::abs(way.x.ToInt()) > 10 || way.y.ToInt() > 2 || way.y.ToInt() < -6)
          Refuse(start, "the boss cannot be seen whole from here");
      }
  }

  void CheckFor(RoomType type) {
    if ((IsArena(type) || type == RoomType::Birth) && asset.birthPos.Count() < 4)
      RefuseRoom("four players start here: it needs four cells marked P");
    if (type == RoomType::Boss) {
      if (asset.transPos.Count() != 1) RefuseRoom("a boss room has one exit, marked X");
      if (asset.monsterPos.IsEmpty()) RefuseRoom("a boss room has cells for helpers, marked M");
      if (asset.appointMonsters.IsEmpty()) RefuseRoom("a boss room names its boss: \"B floor monsters:1900\"");
    }
    // What follows concerns doors and the monsters of ordinary rooms, which arenas do without.
    if (IsArena(type)) return;
    if (type == RoomType::Birth) CheckDoorFloor();
    if (type == RoomType::Normal && asset.monsterPos.Count() < 8) RefuseRoom("monsters need eight cells marked M");
    if (type == RoomType::Cage && asset.monsterPos.Count() < 8) RefuseRoom("caged monsters need eight cells marked M");
    // Indexed by the number of the side, which starts at 1; the empty name fills place 0.
    constexpr const char* names[] = {"", "upper", "lower", "left", "right"};
    for (Side direct : allSides)
      if (asset.DoorSlots(direct).IsEmpty())
        RefuseRoom(std::string("there is no place for a door on the ") + names[int(direct)] + " side");
    if (type != RoomType::Door) return;
    if (asset.mirror) RefuseRoom("the gates stand on the upper side: write \"mirror off\"");
    List<int> slots = asset.DoorSlots(Side::Up);
    // Measures from the first free place to the last: 3 to 7 is enough, 3 to 6 is not. The test
    // for an empty list has to stand before it.
    if (slots.IsEmpty() || slots.Last() - slots[0] < 4)
      RefuseRoom("the upper side needs room for two gates and a door");
  }

  // All doorways of a level are paved with the first ground of its first room.
  void CheckDoorFloor() {
    const MapLayerItem& floor = asset.layerItems[0];
    for (size_t i = 0; i < size_t(floor.posList.Count()); ++i) {
      // Only the first walkable tile in the list's order matters, so the loop returns after it,
      // whether it was refused or not.
      if (!floor.items[i]->isPath) continue;
      if (floor.items[i]->itemType != MapEditorItemType::Floor)
        Refuse(CellOf(floor.posList[i]), "the level's doorways are paved with this tile: it must be plain floor");
      return;
    }
  }

  // References throughout: the baker, the name and the room must live as long as the checker.
  Baker& baker;
  const std::string& file;
  const RoomFile& room;
  const MapSceneAsset& asset;
};

void CheckObject(Baker& baker, const std::string& file, const TileSet::Entry& tile) {
  const MapResourceItem& item = tile.item;
  auto refuse = [&](const std::string& why) { baker.Report(file, tile.line, tile.column, item.name + ": " + why); };
  // The row of parameters must belong to the same kind of object as the tile's code.
  if (!SuitsTileCode(item.sceneItemValue, uint32_t(item.itemType)))
    refuse("SceneItemParameter has no row " + std::to_string(item.sceneItemValue) + " for its code");
  if (!item.view.empty() && !baker.Has("Prefab", "Prefabs/Map/" + item.view)) refuse("there is no view " + item.view);
}

// A room's tiles are drawn as one mesh with one texture.
void CheckOnePage(Baker& baker, const std::string& name, const TileSet& tiles) {
  // Null until the first sprite is met, whose texture then sets the page for the rest. Object
  // tiles and empty sprites don't count, and the first stray ends the search with one report for
  // the set.
  const Texture* page = nullptr;
  for (auto& entry : tiles.Entries()) {
    const MapResourceItem& item = entry->item;
    if (item.isObjectTile) continue;
    const List<MapSprite>& sprites = item.isNine ? item.center() : item.normalList;
    for (const MapSprite& sprite : sprites.Entries()) {
      if (!sprite.sprite) continue;
      if (page && page != sprite.sprite->texture)
        return baker.Report("Tiles/" + name + ".xml", 1, 1, "all tiles of a set must fit on one page of their atlas");
      page = sprite.sprite->texture;
    }
  }
}

// Reads each tile set once and owns it; the pointers it hands out last as long as it does.
class TileSets {
 public:
  explicit TileSets(Baker& baker) : baker(baker) {}

  // Checked when it is first asked for, and so after the one that it is made from, whose tiles it shares.
  const TileSet* Get(const std::string& name) {
    // The empty entry is made before anything is read. So a missing or broken set gives null at
    // each later request without being read again, and a set that names itself as its base, even
    // by a detour, gets null instead of recursing for ever. The iterator survives the nested calls
    // because a std::map doesn't move its entries.
    auto [found, isNew] = sets.try_emplace(name);
    if (!isNew || !baker.Has("Tiles", name)) return found->second.get();
    const std::string file = "Tiles/" + name + ".xml";
    found->second = TileSet::Read(
        baker.Read(file), [this](const std::string& base) { return Get(base); }, ReportIn(baker, file));
    if (!found->second) return nullptr;
    CheckOnePage(baker, name, *found->second);
    // Tiles taken over from a base were checked when the base was read, so their faults appear
    // once, under the base's file.
    for (auto& tile : found->second->Entries())
      if (checked.insert(tile.get()).second) CheckObject(baker, file, *tile);
    return found->second.get();
  }

 private:
  Baker& baker;
  std::map<std::string, std::unique_ptr<TileSet>> sets;
  // Compared by address, which works because the sets above keep their tiles alive.
  std::set<const TileSet::Entry*> checked;
};

// The window in which a world is chosen names what its rare chests favour.
void CheckRareChests(Baker& baker, const std::set<std::string>& roomsWithOne) {
  std::set<uint32_t> worlds;
  for (const WorldMapResVo& row : WorldMapResCFG::items)
    if (roomsWithOne.contains(row.ResName)) worlds.insert(row.World);
  // A world whose DropKey is 0 favours nothing and needs no such room.
  for (const WorldVo& world : WorldCFG::items)
    if (world.DropKey && !worlds.contains(world.Id))
      RefuseTable(baker, "WorldMapRes", "no room of world " + std::to_string(world.Id) + " has a rare chest: gift:2");
}
}  // namespace

void ReadRooms(Baker& baker) {
  for (const std::string& file : baker.Files("Tiles", ".xml")) {
    // "Tiles/" takes 6 characters and ".xml" 4, so "Tiles/Cave.xml" becomes "Cave".
    std::string name = file.substr(6, file.size() - 10);
    baker.Offer("Tiles", name);
    baker.Write("Tiles/" + name, baker.Read(file));
  }
  for (const std::string& file : baker.Files("MapConfig", ".room")) {
    baker.Offer("Room", RoomName(file));
    baker.Write("MapConfig/" + RoomName(file), baker.Read(file));
  }
}

void CheckRoomFiles(Baker& baker) {
  TileSets sets(baker);
  // Reads all sets before any room, so unused ones are checked too, and a set's own faults aren't
  // counted against the first room that uses it.
  for (const std::string& file : baker.Files("Tiles", ".xml")) sets.Get(file.substr(6, file.size() - 10));
  std::set<std::string> withRareChest;
  for (const std::string& file : baker.Files("MapConfig", ".room")) {
    size_t before = baker.Problems().size();
    auto tiles = [&](const std::string& name) -> const TileSet& {
      if (const TileSet* set = sets.Get(name)) return *set;
      baker.Report(file, 1, 1, "there is no tile set " + name);
      // The reader needs a reference even when the set is missing; the report just made keeps the
      // room from being checked further.
      static const TileSet none;
      return none;
    };
    RoomFile room = ReadRoom(baker.Read(file), tiles, ReportIn(baker, file));
    // Runs only if reading added no problem, since a half-read room would bring a string of false
    // faults.
    if (baker.Problems().size() == before) RoomChecker(baker, file, room).Check();
    // Gathered even from a refused room, so that its world isn't blamed as well.
    for (const AppointItem& gift : room.asset.appointGifts)
      if (gift.id == GiftType::Big) withRareChest.insert(RoomName(file));
  }
  CheckRareChests(baker, withRareChest);
}
