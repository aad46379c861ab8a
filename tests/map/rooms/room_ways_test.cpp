/*
 * Refuses rooms that would trap, hurt or mislead a hero, and tries out the real ones. FaultsOf
 * writes the text of a small room round a few given rows, reads it and passes it to CheckWays. A
 * table pairs such rooms with the words the fault must contain, or with nothing if the room is
 * fine. The second test enters the listed rooms one after the other in a running game and lets
 * each stand for a while.
 */
#include "map/baking/room_ways.h"

#include "data/tables/world_tables.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "map/rooms/room_file.h"
#include "tests/real_game.h"

namespace {
// A room of 11 by 7 cells inside, of which the middle row is given, and the rows above and below it.
std::vector<RoomFault> FaultsOf(const std::string& legend, const std::string& middle, const std::string& beside) {
  // The legend has one line, for the letter x, so each case can put its own thing there.
  std::string text = "tiles World7\nlegend\n  x " + legend + "\nmap\n", wall = "  ###############\n";
  auto row = [](const std::string& cells) { return "  ##" + cells + "##\n"; };
  std::string open = row("...........");
  // The same row is used twice above the middle and twice below it, so whatever surrounds x does
  // so evenly on both sides.
  text += wall + wall + open + row(beside) + row(beside) + row(middle) + row(beside) + row(beside) + open + wall + wall;
  // A fault in reading throws, so a mistyped map can't pass for a fault in its ways.
  auto refuse = [](int, int, const std::string& fault) { throw std::runtime_error(fault); };
  return CheckWays(ReadRoom(text, &TileSet::Get, refuse).asset, true);
}
}  // namespace

TEST(RoomWays, WhatWouldLockHurtOrMisleadAHeroIsRefused) {
  RealGame game(Views::Unseen);
  struct Case {
    const char *legend, *middle, *beside, *fault;
  };
  // Many cases come in pairs that differ by one detail, to show where the border lies. A
  // pendulumRight4 four cells from the start P is refused and one five cells away is not. A
  // monster in the second cell of the row is too near the side, in the third it is not.
  const Case cases[] = {{"floor gift:1", "...~~x~~...", "...~~~~~...", ""},  // treasure may lie behind anything
                        {"floor gift:1", "...ccxcc...", "...ccccc...", ""},
                        {"floor gift:2", "...ccxcc...", "...ccccc...", "whatever elements he carries"},
                        {"floor gift:2", "...vvxvv...", "...vvvvv...", "whatever elements he carries"},
                        {"floor gift:2", "...~~x~~...", "...~~~~~...", ""},
                        {"floor monster", "...~~x~~...", "...~~~~~...", "a foe appears where"},
                        {"floor crate", "...xxMxx...", "...xxxxx...", "a foe appears where"},
                        {"floor altar", "...vvxvv...", "...vvvvv...", "in front of"},
                        {"hole brittleFloor", "...xx.vv...", "...vvvvv...", "is left here"},
                        {"hole", "x..........", "...........", "cut through"},
                        {"hole", ".....x.....", "...........", "falls here"},
                        {"hole discRight3", "......x....", "...........", "needs 6 cells"},
                        {"hole", "....OxO....", "....OOO....", ""},
                        {"floor crate", "x..........", "...........", "a door opens where"},
                        {"floor spikes1", "x..........", "...........", "within reach of spikes1"},
                        {"floor spikes1", ".x.........", "...........", ""},
                        {"floor lavaSpout", ".x.........", "...........", "within reach of lavaSpout"},
                        {"floor rayLeft", ".....x.....", "...........", "within reach of rayLeft"},
                        {"floor rayLeft", "..#..x.....", "...........", ""},
                        {"floor pendulumRight4", "...x...P...", "...........", "a hero starts within reach"},
                        {"floor pendulumRight4", "...x....P..", "...........", ""},
                        {"wall reelWinch", ".x.........", "...........", "cut through"},
                        {"wall reelWinch", ".....x.....", "...........", ""},
                        {"floor monster", ".x.........", "...........", "three cells"},
                        {"floor monster", "..x........", "...........", ""},
                        {"floor gift:1", "..........x", "...........", "hides this gift"}};
  for (const Case& it : cases) {
    std::vector<RoomFault> faults = FaultsOf(it.legend, it.middle, it.beside);
    std::string all;
    for (const RoomFault& fault : faults) all += fault.text + "; ";
    // Expected words need only turn up somewhere among the faults, so further ones do no harm. An
    // empty text is stricter: there may be no fault at all.
    EXPECT_TRUE(*it.fault ? all.find(it.fault) != all.npos : all.empty())
        << it.legend << " in " << it.middle << ": " << all;
  }
}

// Landmarks, traps and waiting foes are made only when a room is built; a run meets a fifth of the rooms.
TEST(Rooms, EachIsBuiltWithItsViewsAndStandsForAWhileWithoutAFault) {
  RealGame game(Views::Unseen);
  for (const WorldMapResVo& row : WorldMapResCFG::items) {
    if (RoomType(row.Type) == RoomType::Boss) continue;  // the bosses are fought in theirs
    // Names the room in each failure, since one loop goes through the whole table.
    SCOPED_TRACE(row.ResName);
    game.EnterRoom(row.ResName);
    game.Run(30);
    // After the wait, the hero must still be on ground that can be walked on.
    EXPECT_TRUE(MapManager::CanPath(game.Hero()->logicPosition));
  }
}
