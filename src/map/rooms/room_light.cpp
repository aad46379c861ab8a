/*
 * Works out the colour by which tiles are multiplied at a place. The constructor counts the open
 * cells once into a table of sums, from which the share of open cells in a square is read at four
 * corners, whatever its size. That share, mixed with fixed noise for patches, chooses between
 * shade and sun; lamps are blended in afterwards. Ground and wall faces build on this common
 * light, while wall tops use the share directly and ignore lamps.
 */
#include "map/rooms/room_light.h"

#include <cmath>

#include "map/rooms/mesh_data.h"

namespace {
// A hash of the cell, so the same cell gets the same value, from 0 to 1, in each picture. The
// unsigned sums are meant to wrap.
float Noise(int x, int y) {
  uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u;
  h = (h ^ (h >> 13)) * 1274126177u;
  return float((h ^ (h >> 16)) & 1023) / 1023;
}

// Soft spots some cells wide: 0 to 1.
float Spots(Vec2 cell, float size) {
  float x = cell.x / size, y = cell.y / size;
  int i = int(std::floor(x)), j = int(std::floor(y));
  float u = SmoothStep(x - float(i)), v = SmoothStep(y - float(j));
  float low = Noise(i, j) * (1 - u) + Noise(i + 1, j) * u;
  float high = Noise(i, j + 1) * (1 - u) + Noise(i + 1, j + 1) * u;
  return low * (1 - v) + high * v;
}
}  // namespace

RoomLight::RoomLight(int left, int bottom, int width, int height, const std::function<bool(int x, int y)>& isWall)
    : left(left), bottom(bottom), width(width), height(height), sums(size_t((width + 1) * (height + 1))) {
  for (int y = 0; y < height; ++y)
    for (int x = 0, row = 0; x < width; ++x) {
      // The running count of this row is added to the sum below it. Row 0 and column 0 of the
      // table stay zero.
      row += !isWall(left + x, bottom + y);
      sums[size_t((y + 1) * (width + 1) + x + 1)] = sums[size_t(y * (width + 1) + x + 1)] + row;
    }
}

// Clamping makes cells outside the table add nothing, so they count as wall.
int RoomLight::OpenBelow(int x, int y) const {
  x = std::clamp(x - left, 0, width);
  y = std::clamp(y - bottom, 0, height);
  return sums[size_t(y * (width + 1) + x)];
}

float RoomLight::Openness(Vec2 cell, float radius) const {
  // Sums between whole corners are blended, so that the light changes smoothly.
  auto below = [&](float x, float y) {
    int i = int(std::floor(x)), j = int(std::floor(y));
    float u = x - float(i), v = y - float(j);
    return (float(OpenBelow(i, j)) * (1 - u) + float(OpenBelow(i + 1, j)) * u) * (1 - v) +
           (float(OpenBelow(i, j + 1)) * (1 - u) + float(OpenBelow(i + 1, j + 1)) * u) * v;
  };
  float x0 = cell.x - radius, x1 = cell.x + radius, y0 = cell.y - radius, y1 = cell.y + radius;
  // The corner taken away twice is added back. With radius 1 and four open cells this is 4 / 4 =
  // 1.
  return (below(x1, y1) - below(x0, y1) - below(x1, y0) + below(x0, y0)) / (4 * radius * radius);
}

Color RoomLight::Falling(Vec2 place) const {
  Vec2 cell = place * (1 / cellSize);
  float patches = 0.65f * Spots({cell.x + 0.6f * cell.y, cell.y}, 5) + 0.35f * Spots(cell, 2.3f);
  Color light = Between(daylight.shade, daylight.sun, SmoothStep(1.15f * Openness(cell, 4.5f) + 1.3f * patches - 0.9f));
  for (const Lamp& lamp : lamps) {
    Vec2 way = place - lamp.place;
    // 1 at the lamp and 0 at its reach; halfway it is 0.75, and squared about 0.56.
    float near = 1 - (way.x * way.x + way.y * way.y) / (lamp.reach * lamp.reach);
    if (near > 0) light = Between(light, lamp.color, near * near);
  }
  return light;
}

Color RoomLight::OnGround(Vec2 place) const {
  Vec2 cell = place * (1 / cellSize);
  // Looking to the upper left, towards the sun, darkens the ground to the lower right of walls.
  float sun = SmoothStep(Openness({cell.x - 0.6f, cell.y + 0.9f}, 1.6f) * 1.15f);
  return Between({0.72f, 0.72f, 0.82f, 1}, {}, sun) * Falling(place);
}

Color RoomLight::OnFace(Vec2 place) const { return Between(Falling(place), {}, 0.55f); }

Color RoomLight::OnTop(Vec2 place) const {
  Vec2 cell = place * (1 / cellSize);
  float near = SmoothStep(Openness(cell, 4.5f) * 3.2f);
  Color light = Between({0.3f, 0.36f, 0.5f, 1}, Between(daylight.shade, {}, 0.45f + 0.55f * Spots(cell, 3)), near);
  // The top fades out entirely where no open cell lies within the square.
  light.a = SmoothStep(Openness(cell, 5.5f) * 7);
  return light;
}
