/*
 * Turns small letter maps into scenes and checks what their look and their paths depend on: the
 * shape a tile takes among its neighbours, the faces and edges of walls, turned and mirrored
 * rooms, slots for doors and the mask that lights a room. In MapSceneTest, Room reads a map and
 * Build makes a scene of it at offset 100; pictures are only made once a test calls CreateScene.
 * Layers are searched by cells counted from the room's lower left corner, while MapManager's
 * tables hold the same cells with 100 added. The readers of tiles and rooms are also tested for
 * the faults they report.
 */
#include "map/rooms/map_scene.h"
#include "map/grid/cell_table.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"

#include "core/math/lrandom.h"
#include "map/rooms/map_room.h"
#include "map/rooms/room_file.h"
#include "tests/core/simulation/battle_fixture.h"

namespace {
// Tiles with path="0" can't be walked on. The stone lies on a floor tile, so its cell has both a
// ground to draw and an object to make.
constexpr const char* tileXml = R"(<tiles atlas="">
  <tile name="floor" on="" char="." code="Floor" view="x"/>
  <tile name="wall" on="" char="#" code="Wall" path="0" view="x"/>
  <tile name="water" on="" char="~" code="Water" view="x"/>
  <tile name="deep" on="" char="=" code="DeepWater" path="0" view="x"/>
  <tile name="stone" char="o" on="floor" code="SceneItemStone" path="0" view="x"/>
</tiles>)";

// Tiles without pictures: each list holds two sprites that stand for their place in it.
class MapSceneTest : public BattleTest {
 protected:
  MapSceneTest() {
    auto complain = [](int line, int, const std::string& text) { ADD_FAILURE() << line << ": " << text; };
    set = TileSet::Read(tileXml, nullptr, complain);
    for (const char* name : {"floor", "wall", "water", "deep"}) {
      MapResourceItem& tile = *Tile(name);
      tile.isObjectTile = false;
      tile.normalList = {{5000, 0, 0, &sprites[0]}, {10000, 0, 0, &sprites[1]}};
      // Each shape gets a list of its own with the same sprites. Their contents are alike, but
      // their addresses tell which shape was chosen.
      for (auto& list : tile.nineLists) list = tile.normalList;
    }
    Tile("wall")->isNine = true;
    Tile("wall")->sortLayer = SortLayer::Top;
    // Each kind of edge is a separate item, so a test can tell by its address which one the wall
    // put down.
    for (auto [field, edge] : {std::pair(&MapResourceItem::replaceItem, &face),
                               {&MapResourceItem::replaceEdgeUp, &up},
                               {&MapResourceItem::replaceEdgeLeftUp, &leftUp},
                               {&MapResourceItem::replaceEdgeLeft, &left},
                               {&MapResourceItem::replaceEdgeVer, &both}}) {
      edge->isObjectTile = false;
      edge->normalList = Tile("floor")->normalList;
      (*Tile("wall")).*field = edge;
    }
    MapManager::sceneType = SceneType::Level;
  }
  MapResourceItem* Tile(const std::string& name) { return &set->Find(name)->item; }

  // A fault in the map fails the test with the line where it was found.
  MapSceneAsset Room(const std::string& map) {
    auto complain = [](int line, int, const std::string& text) { ADD_FAILURE() << line << ": " << text; };
    return ReadRoom(
               "tiles x\nmap\n" + map, [&](const std::string&) -> const TileSet& { return *set; }, complain)
        .asset;
  }
  Ptr<MapScene> Build(const std::string& map) {
    Ptr<MapScene> scene = Make<MapScene>();
    scene->mapRoom = Make<MapRoom>(RoomType::Normal, 100, 100);
    scene->offsetX = scene->offsetY = 100;
    scene->Clone(Room(map));
    // Works out the faces and edges only, which is enough for the tests that look them up with
    // Upper.
    scene->GenerateStoneWallAndEdge();
    return scene;
  }
  // Looks in the Floor2 layer, where faces and edges go. Null means that the cell has none.
  Ptr<MapResourceItem> Upper(MapScene& scene, int x, int y) {
    MapLayerItem& layer = *scene.Layer(MapEditorSortLayer::Floor2);
    int index = layer.posList.IndexOf(CellKey(x, y));
    return index < 0 ? nullptr : layer.items[size_t(index)];
  }

  std::unique_ptr<TileSet> set;
  // The tiles point at these sprites and edges, so they are members and last as long as the set.
  Sprite sprites[2]{{.size = {20, 20}}, {.size = {20, 20}}};
  MapResourceItem face, up, leftUp, left, both;
};
}  // namespace

TEST(TileSet, NamesAMisspeltAttribute) {
  std::string faults;
  TileSet::Read("<tiles atlsa='x'>\n<tile name='stone' code='SceneItemStone' veiw='Stone'/>\n</tiles>", nullptr,
                [&](int line, int, const std::string& text) { faults += std::to_string(line) + ": " + text + "\n"; });
  // The second fault shows that reading goes on after the first one.
  EXPECT_EQ(faults, "1: nothing here has an attribute atlsa\n2: nothing here has an attribute veiw\n");
}

TEST(TileShapes, FollowTheNeighboursThatContinueThem) {
  struct Case {
    int neighbours;
    const char* name;
  };
  // The low four bits are the sides and the high four the corners, so 15 means each side but no
  // corner. A tile with only a left neighbour is the right end of a strip, hence singleRight.
  // Taking one corner away from 255 turns center into an inner corner.
  for (auto [neighbours, name] :
       std::initializer_list<Case>{{0, "single"},
                                   {leftOfIt, "singleRight"},
                                   {leftOfIt | belowIt | 0xf0, "out_2"},
                                   {leftOfIt | belowIt, "corner1_2"},
                                   {leftOfIt | rightOfIt | aboveIt | aboveRightOfIt, "pass4_6"},
                                   {15, "passAll"},
                                   {15 | belowRightOfIt, "pass5_1"},
                                   {255 - belowRightOfIt, "in_1"},
                                   {15 | aboveLeftOfIt | belowRightOfIt, "angle1_1"},
                                   {255, "center"}})
    EXPECT_STREQ(tileShapes[size_t(TileShapeFor(uint8_t(neighbours)))].name, name) << neighbours;
}

TEST_F(MapSceneTest, GroundGoesOnOverItsNeighbours) {
  MapResourceItem *wall = Tile("wall"), *water = Tile("water"), *deep = Tile("deep");
  water->isNine = deep->isNine = true;
  auto shape = [](const MapResourceItem* tile, const List<MapSprite>& list) {
    // Finds the shape by the address of the list that GetSpriteList returns, since the contents
    // are the same for each shape.
    for (size_t i = 0; i < tileShapes.size(); ++i)
      if (&tile->nineLists[i] == &list) return std::string(tileShapes[i].name);
    return std::string("none");
  };
  CellTable<Ptr<MapResourceItem>> grid;
  grid.Set(5, 5, wall);
  EXPECT_EQ(shape(wall, MapScene::GetSpriteList(5, 5, grid)), "center") << "walls go on beyond the known map";
  grid.Set(10, 5, water);
  grid.Set(11, 5, deep);
  // Water goes on into the deep water to its right and so draws a left end. Deep water doesn't go
  // on into plain water and stands alone, and unlike walls neither goes on into empty cells.
  EXPECT_EQ(shape(water, MapScene::GetSpriteList(10, 5, grid)), "singleLeft");
  EXPECT_EQ(shape(deep, MapScene::GetSpriteList(11, 5, grid)), "single");
}

TEST_F(MapSceneTest, WallsGetFacesAndTheOpenCellsBesideThemEdges) {
  Ptr<MapScene> scene = Build(R"(
  ######
  ##...#
  #....#
  #.##.#
  #.##.#
  ######)");
  // Rows count from the bottom, so y 5 is the first line. Cell 2, 4 has walls above and to the
  // left, 3, 4 only one above, and 1, 2 lies between walls on both sides.
  EXPECT_EQ(Upper(*scene, 2, 5), &face);
  EXPECT_EQ(Upper(*scene, 0, 5), nullptr) << "a wall below it hides it";
  EXPECT_EQ(Upper(*scene, 2, 0), nullptr) << "nothing lies below the lowest row";
  EXPECT_EQ(Upper(*scene, 2, 4), &leftUp);
  EXPECT_EQ(Upper(*scene, 3, 4), &up);
  EXPECT_EQ(Upper(*scene, 1, 2), &both);
}

TEST_F(MapSceneTest, AnObjectBesideAWallIsNotReplacedByItsEdge) {
  Ptr<MapScene> scene = Build(R"(
  #####
  #o..#
  #...#
  #####)");
  int objectsBefore = GameData::baseObjects.Count();
  scene->CreateScene(nullptr, nullptr);
  // The stone's cell has walls above and to the left, so the edge goes in beneath it, and the
  // stone must still be made as the one new object.
  EXPECT_EQ(Upper(*scene, 1, 2), &leftUp);
  EXPECT_EQ(GameData::baseObjects.Count(), objectsBefore + 1);
  SceneTree::Clear();
}

TEST_F(MapSceneTest, BuildingDrawsOneNumberForEachSpriteTile) {
  Ptr<MapScene> scene = Build(R"(
  #####
  #...#
  #.o~#
  #..=#
  #####)");
  uint64_t seed = LRandom::_i.randSeed;
  scene->CreateScene(nullptr, nullptr);
  uint64_t after = LRandom::_i.randSeed;
  // Winds the generator back and draws one number for each tile that isn't an object. It ends in
  // the same state only if building drew just as many; one more or one fewer would change whatever
  // is rolled later.
  LRandom::_i.randSeed = seed;
  int tiles = 0;
  for (const MapLayerItem& layer : scene->layerItems)
    for (Ptr<MapResourceItem> tile : layer.items) tiles += !tile->isObjectTile;
  for (int i = 0; i < tiles; ++i) LRandom::Range(0, 10000);
  EXPECT_EQ(LRandom::_i.randSeed, after);

  // The water in the third line is local cell 3, 2, and the deep water below it is 3, 1. Deep
  // water is entered in both tables.
  EXPECT_TRUE(MapManager::mapWater.Contains(CellKey(103, 102)));
  EXPECT_TRUE(MapManager::mapWater.Contains(CellKey(103, 101)));
  EXPECT_TRUE(MapManager::mapDeepWater.Contains(CellKey(103, 101)));
  EXPECT_TRUE(MapManager::mapObstacles.Contains(CellKey(102, 102))) << "a stone";
  EXPECT_TRUE(scene->roomMask);
  SceneTree::Clear();
}

TEST_F(MapSceneTest, RoomsAreTurnedAndMirrored) {
  MapSceneAsset room = Room(R"(
  ######
  #P...#
  #....#
  #...X#
  ######)");
  EXPECT_EQ(room.birthPos[0], (LVector2{1, 3}));
  MapSceneAsset turned = room;
  turned.RotateMap();
  EXPECT_EQ(turned.mapSizeX, 5);
  // A turn swaps width and height, so 6 by 5 becomes 5 by 6. The start at 1, 3 goes to 3, 4: its
  // height becomes x, and y is 6 - 1 - 1.
  EXPECT_EQ(turned.mapSizeY, 6);
  EXPECT_EQ(turned.birthPos[0], (LVector2{3, 4})) << "clockwise: from the upper left to the upper right";
  EXPECT_TRUE(turned.layerItems[0].posList.Contains(CellKey(0, 5)));
  room.MirrorMap1();
  // The first mirror swaps left and right, 5 - 1 = 4, and the second swaps top and bottom, 4 - 3 =
  // 1.
  EXPECT_EQ(room.birthPos[0], (LVector2{4, 3}));
  room.MirrorMap2();
  EXPECT_EQ(room.birthPos[0], (LVector2{4, 1}));
  room.mirror = false;
  uint64_t seed = LRandom::_i.randSeed;
  EXPECT_EQ(room.MirrorMap(), MirrorType::None);
  // A room that may not be mirrored draws no random number either.
  EXPECT_EQ(LRandom::_i.randSeed, seed);
}

TEST_F(MapSceneTest, DoorsKeepAwayFromCornersAndEachOther) {
  MapSceneAsset room = Room(R"(
  ##########
  ##......##
  ##......##
  ##......##
  ##########)");
  // The open cells run from 2 to 7 and a door takes its slot and the next cell. Slot 3 covers 3
  // and 4, slot 5 covers 5 and 6, and so the corner cells 2 and 7 stay free.
  EXPECT_EQ(room.DoorSlots(Side::Up), (List<int>{3, 4, 5}));
  // A door at 4 covers 4 and 5, which leaves no pair of cells free beside it.
  EXPECT_EQ(room.DoorSlots(Side::Up, {4}), List<int>{});
  EXPECT_EQ(room.DoorSlots(Side::Left), List<int>{}) << "only one cell lies away from both corners";
}

TEST_F(MapSceneTest, QuadsRiseAboveTheirCell) {
  Sprite tall{.size = {20, 40}};
  // The point is the middle of a cell 0.2 wide that begins at 1, 1. The sprite is twice as tall as
  // the cell, but its lower edge stays at 1 and only the top goes up.
  MeshData::Tile tile{&tall, {1.1f, 1.1f}, {}};
  Rect place = tile.Place();
  EXPECT_NEAR(place.x, 1, 1e-6);
  EXPECT_NEAR(place.y, 1, 1e-6);
  EXPECT_NEAR(place.height, 0.4, 1e-6);
}

TEST(RoomMask, OpensRoundTheOneWhoEntersAndRemembersWhatWasSeen) {
  auto* mask = Node::Create("mask")->Add<RoomMask>();
  mask->SetSize(false, {Side::Left, Side::Right}, 10, 0, {5, 3});
  EXPECT_EQ(mask->width, 250) << "exits on both sides make it 0.4 wider";
  EXPECT_EQ(mask->height, 150);
  Rect bounds = mask->Bounds();
  EXPECT_NEAR(bounds.x, 1.8, 1e-5);
  EXPECT_NEAR(bounds.y, 0.2, 1e-5);
  mask->ChangeStatus(true, {0, 1.7f});  // outside, on the left
  mask->Update();
  // 0 is clear and 255 dark. After one update the light has opened the edge where he entered, but
  // not the far side.
  EXPECT_EQ(mask->AlphaAt(0, 75), 0);
  EXPECT_EQ(mask->AlphaAt(249, 75), 255);
  EXPECT_TRUE(mask->IsClearAt({0.05f, 1.7f}));
  EXPECT_FALSE(mask->IsClearAt({2, 1.7f})) << "the light has not come so far";
  for (int i = 0; i < 10; ++i) mask->Update();
  mask->ChangeStatus(false, {0, 1.7f});
  while (!mask->showCompelete) mask->Update();
  // Three degrees of dark remain: 60 by the exit he left through, 180 where the light had been,
  // and 255 where it never came in those eleven updates.
  EXPECT_EQ(mask->AlphaAt(0, 75), 60);
  EXPECT_EQ(mask->AlphaAt(40, 75), 180) << "seen before";
  EXPECT_EQ(mask->AlphaAt(249, 75), 255);
  SceneTree::Clear();
}

TEST(RoomFiles, NameTheCellThatIsWrong) {
  std::vector<std::string> faults;
  auto report = [&](int line, int column, const std::string& text) {
    faults.push_back(std::to_string(line) + ":" + std::to_string(column) + " " + text);
  };
  auto set = TileSet::Read(tileXml, nullptr, report);
  auto tiles = [&](const std::string&) -> const TileSet& { return *set; };
  ReadRoom("tiles x\nmap\n  ####\n  #?.#\n  ####\n", tiles, report);
  ReadRoom("tiles x\nlegend\n  A roof\nmap\n  ####\n  ###\n", tiles, report);
  TileSet::Read("<tiles>\n  <tile name=\"snare\" code=\"SceneTrapSnare\"/>\n</tiles>", nullptr, report);
  // Columns count from 1 and include the indentation, so the ? is in column 4. A row that is too
  // short is reported just past its end: two blanks and three letters give column 6.
  EXPECT_EQ(faults, (std::vector<std::string>{"4:4 the letter ? stands for no tile", "3:1 there is no tile roof",
                                              "6:6 each row has as many cells as the first one",
                                              "2:4 src/scene/room_things.cpp lacks the code SceneTrapSnare"}));
}
