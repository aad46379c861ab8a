#include "map/rooms/wall_outline.h"

namespace {
// The edges of wall cells that border on other ground, as a room collects them: bottom, right, top, left.
std::vector<std::vector<Vec2>> Outline(const std::vector<std::string>& rows) {
  auto isWall = [&](int x, int y) {
    return y >= 0 && y < int(rows.size()) && x >= 0 && x < int(rows[0].size()) && rows[size_t(y)][size_t(x)] == '#';
  };
  std::vector<Collider2DEdge> edges;
  for (int y = 0; y < int(rows.size()); y++)
    for (int x = 0; x < int(rows[0].size()); x++) {
      if (!isWall(x, y)) continue;
      float left = float(x), bottom = float(y), right = left + 1, top = bottom + 1;
      if (!isWall(x, y - 1)) AddEdge(edges, {left, bottom}, {right, bottom});
      if (!isWall(x + 1, y)) AddEdge(edges, {right, bottom}, {right, top});
      if (!isWall(x, y + 1)) AddEdge(edges, {right, top}, {left, top});
      if (!isWall(x - 1, y)) AddEdge(edges, {left, top}, {left, bottom});
    }
  std::vector<std::vector<Vec2>> polygons;
  PolygoniseEdges(polygons, edges, 10, 0);
  return polygons;
}
}  // namespace

TEST(WallOutline, KeepsOnlyCorners) {
  auto one = Outline({"#"});
  ASSERT_EQ(one.size(), 1u);
  ASSERT_EQ(one[0].size(), 4u);
  EXPECT_NEAR(one[0][2].x, 2.2f, 1e-5f);
  EXPECT_NEAR(one[0][2].y, 0.2f, 1e-5f);

  EXPECT_EQ(Outline({"###"})[0].size(), 4u);
  EXPECT_EQ(Outline({"##", "# "})[0].size(), 6u);
  EXPECT_EQ(Outline({"###", "# #", "###"}).size(), 2u);  // the hole has an outline of its own
  EXPECT_EQ(Outline({"# #"}).size(), 2u);
}
