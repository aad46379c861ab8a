/*
 * Works out where sprite tiles lie in the world and turns them into lit vertices. Bounds measures
 * whole sprites, while Corners covers only the part of each that is drawn.
 */
#include "map/rooms/mesh_data.h"

// Half the width is used both ways: what is higher than wide rises above its cell.
Rect MeshData::Tile::Place() const {
  Vec2 size = sprite->size * worldUnitsPerPixel;
  return {pos.x - size.x / 2 + offset.x, pos.y - size.x / 2 + offset.y, size.x, size.y};
}

Rect MeshData::Bounds() const {
  // Without tiles the limits below would stay at their starting values and give a negative size.
  if (tiles.empty()) return {};
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (const Tile& tile : tiles) {
    Rect place = tile.Place();
    low = {std::min(low.x, place.x), std::min(low.y, place.y)};
    high = {std::max(high.x, place.x + place.width), std::max(high.y, place.y + place.height)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

std::vector<Vertex> MeshData::Corners(const std::function<Color(Vec2)>& light) const {
  std::vector<Vertex> corners;
  corners.reserve(tiles.size() * 4);
  auto add = [&](float x, float y, float u, float v) {
    Vertex& corner = corners.emplace_back(Vertex{{x, y}, {u, v}, {}});
    PutColor(light({x, y}), false, corner.color);
  };
  for (const Tile& tile : tiles) {
    // drawn is in pixels from the whole sprite's lower left corner, so it is scaled and added to
    // the place.
    Rect place = tile.Place();
    const Rect &drawn = tile.sprite->drawn, &uv = tile.sprite->uv;
    float x = place.x + drawn.x * worldUnitsPerPixel, y = place.y + drawn.y * worldUnitsPerPixel;
    float w = drawn.width * worldUnitsPerPixel, h = drawn.height * worldUnitsPerPixel;
    // Four corners a tile, counterclockwise from the lower left; WallRim reads them back in fours.
    add(x, y, uv.x, uv.y);
    add(x + w, y, uv.x + uv.width, uv.y);
    add(x + w, y + h, uv.x + uv.width, uv.y + uv.height);
    add(x, y + h, uv.x, uv.y + uv.height);
  }
  return corners;
}
