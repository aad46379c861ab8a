/*
 * Draws small maps as text, opens their cells on the grid and compares the route that comes back
 * with the expected picture. Both route finders are tried: the one of MapManager takes cells, the
 * one of Path takes positions. The grid is shared and outlives a test, so it is cleared before a
 * map is set up and again at the end. The last test runs a plain search of its own beside the real
 * one and wants the same route from both, step for step.
 */
#include "core/math/lrandom.h"
#include "map/grid/map_grid.h"
#include "map/grid/path.h"

namespace {
// A little map drawn in characters, its lower left corner at cell (100, 100): '#' is blocked, 'a' the start, 'b' the
// end. The route found is drawn into it.
class Drawing {
 public:
  explicit Drawing(std::vector<std::string> rows) : rows(std::move(rows)) {
    MapManager::ClearPath();
    for (int y = 0; y < Height(); y++)
      for (int x = 0; x < int(At(0, y).size()); x++) {
        char kind = At(0, y)[size_t(x)];
        // What isn't set here stays blocked, and so does everything outside the drawing, so no
        // route can leave it.
        if (kind != '#') MapManager::SetPathData(Cell(x, y));
        if (kind == 'a') start = Cell(x, y);
        if (kind == 'b') end = Cell(x, y);
      }
  }
  ~Drawing() { MapManager::ClearPath(); }

  std::vector<std::string> Route() { return Draw(MapManager::FindPath(start, end)); }
  std::vector<std::string> StraightRoute() {
    return Draw(Path::FindPath(MapManager::GetPos(start), MapManager::GetPos(end)));
  }

 private:
  static LVector2 Cell(int x, int y) { return {100 + x, 100 + y}; }
  int Height() const { return int(rows.size()); }
  // The first string is the top row, y = Height() - 1, and the last one is y = 0. The caller picks
  // x himself.
  std::string& At(int, int y) { return rows[size_t(Height() - 1 - y)]; }
  // Draws into the member, since At reads that one, and then swaps: the caller gets the picture
  // and rows is as it was.
  std::vector<std::string> Draw(const std::optional<List<LVector2>>& route) {
    if (!route) return {"no way"};
    std::vector<std::string> before = rows;
    for (LVector2 step : *route) {
      LVector2 cell = MapManager::GetGrid(step) - Cell(0, 0);
      char& drawn = At(0, cell.y.ToInt())[size_t(cell.x.ToInt())];
      if (drawn == ' ') drawn = '.';
    }
    std::swap(before, rows);
    return before;
  }

  std::vector<std::string> rows;
  LVector2 start, end;
};
using Rows = std::vector<std::string>;
}  // namespace

TEST(FindPath, GoesAroundWallsAndCutsNoCorner) {
  EXPECT_EQ(Drawing({"       ",  //
                     "a  #  b", "   #   "})
                .Route(),
            (Rows{"  ...  ",  //
                  "a. # .b", "   #   "}));
  // Three diagonal steps and two straight ones cost 3 * 14 + 2 * 10 = 62. Other orders of these
  // steps cost the same, so this also pins which of them is chosen.
  EXPECT_EQ(Drawing({"     b",  //
                     "      ", "      ", "a     "})
                .Route(),
            (Rows{"   ..b",  //
                  "  .   ", " .    ", "a     "}));
  EXPECT_EQ(Drawing({"#b",  //
                     "a#"})
                .Route(),
            Rows{"no way"});
  // One free side isn't enough for a diagonal step: he goes up first and then right.
  EXPECT_EQ(Drawing({" b",  //
                     "a#"})
                .Route(),
            (Rows{".b",  //
                  "a#"}));
}

TEST(FindPath, GivesUpOnLongWays) {
  std::string floor(30, ' ');
  auto row = [&](int end) {
    std::string drawn = floor;
    drawn[0] = 'a', drawn[size_t(end)] = 'b';
    return Drawing({floor, drawn, floor}).Route();
  };
  // By the count of the plain search below: for b at 27 the cells 0 to 26 are 27 closed ones,
  // which is still allowed. For b at 28 cell 27 is the 28th, and the search ends one cell short.
  EXPECT_NE(row(27), Rows{"no way"});
  EXPECT_EQ(row(28), Rows{"no way"});

  // A way leads round either end of the wall, but too many cells in front of it are closed before
  // the search finds it.
  Rows wall(9, "   #   ");
  wall[0] = wall[8] = "       ";
  wall[4] = "a  #  b";
  EXPECT_EQ(Drawing(wall).Route(), Rows{"no way"});
}

TEST(FindPath, TheSecondSystemWalksStraightAndFar) {
  EXPECT_EQ(Drawing({"a#   ",  //
                     " # # ", "   #b"})
                .StraightRoute(),
            (Rows{"a#...",  //
                  ".#.#.", "...#b"}));

  // The drawing is gone at the end of this line and leaves an empty grid, hence the two cells set
  // by hand.
  Drawing({"a b"});
  MapManager::SetPathData({100, 100});
  MapManager::SetPathData({101, 100});
  Path::SetPath(101, 100, false);  // blocked there alone
  EXPECT_TRUE(MapManager::FindPath({100, 100}, {101, 100}));
  EXPECT_FALSE(Path::FindPath(MapManager::GetPos({100, 100}), MapManager::GetPos({101, 100})));
  EXPECT_TRUE(MapManager::FindPath({100, 100}, {100, 100})->IsEmpty());
  MapManager::ClearPath();
}

// The search at its simplest, with plain lists, against random rooms: a faster one may not choose other routes.
TEST(FindPath, ChoosesTheRouteOfThePlainSearch) {
  struct Node {
    LVector2Int cell;
    int g, h;
    Node* parent;
  };
  auto distance = [](LVector2Int a, LVector2Int b) {
    int dx = std::abs(a.x - b.x), dy = std::abs(a.y - b.y);
    return 14 * std::min(dx, dy) + 10 * std::abs(dx - dy);
  };
  auto free = [](LVector2Int cell) { return MapManager::IsPath({cell.x, cell.y}); };
  auto plainSearch = [&](LVector2Int from, LVector2Int to) -> std::optional<List<LVector2>> {
    if (!free(from) || !free(to)) return {};
    // A std::map leaves its nodes in place while it grows; open, closed and parent all point into
    // it.
    std::map<LVector2Int, Node> nodes;
    List<Node*> open, closed;
    open.Add(&(nodes[from] = {from, 0, 0, nullptr}));
    while (!open.IsEmpty()) {
      Node* current = open[0];
      // A node takes over only if its sum is no larger and its h is smaller. Between equals the
      // earlier one in the list stays, so the order of open and of the neighbours below decides
      // the route.
      for (Node* n : open)
        if (n->g + n->h <= current->g + current->h && n->h < current->h) current = n;
      open.Remove(current);
      closed.Add(current);
      if (current->cell == to) {
        List<LVector2> route;
        // The start has no parent and is left out, so a route from a cell to itself is empty but
        // still a route.
        for (; current->parent; current = current->parent)
          route.Insert(0, MapManager::GetPos({current->cell.x, current->cell.y}));
        return route;
      }
      if (closed.Count() > 27) return {};
      for (auto [dx, dy] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, 1}, {-1, -1}, {1, 1}, {1, -1}}) {
        LVector2Int cell = current->cell + LVector2Int(dx, dy);
        // A diagonal step needs both cells beside it. For a straight one these are the cell itself
        // and the current one, so nothing more is asked.
        if (!free(cell) || !free(current->cell + LVector2Int(dx, 0)) || !free(current->cell + LVector2Int(0, dy)))
          continue;
        Node& n = nodes[cell];
        if (closed.Contains(&n)) continue;
        int g = current->g + distance(current->cell, cell);
        if (open.Contains(&n) && g >= n.g) continue;
        bool isOpen = open.Contains(&n);
        n = {cell, g, distance(cell, to), current};
        if (!isOpen) open.Add(&n);
      }
    }
    return {};
  };

  Random random(7);
  int found = 0;
  for (int room = 0; room < 300; room++) {
    MapManager::ClearPath();
    for (int x = 0; x < 14; x++)
      for (int y = 0; y < 10; y++)
        if (random.Range(0, 100) >= 25) MapManager::SetPathData({x, y});
    for (int i = 0; i < 10; i++) {
      LVector2Int from(random.Range(0, 14), random.Range(0, 10)), to(random.Range(0, 14), random.Range(0, 10));
      auto route = MapManager::FindPath({from.x, from.y}, {to.x, to.y});
      ASSERT_EQ(route, plainSearch(from, to)) << "room " << room << " from " << from << " to " << to;
      found += route.has_value();
    }
  }
  // Of 3000 searches; two that agree on finding nothing would prove little.
  EXPECT_GT(found, 500);
  MapManager::ClearPath();
}
