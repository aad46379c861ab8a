/*
 * Lays a picture, or plain white, along a line of points as a row of quads. DrawStrip walks the
 * segments between neighbouring points and cuts them where the picture starts anew. DrawPiece then
 * sets the corners half a width to either side of the line.
 */
#include "engine/graphics/strip.h"

namespace {
StripPoint PointAt(const StripPoint& a, const StripPoint& b, float along) {
  float t = b.along > a.along ? (along - a.along) / (b.along - a.along) : 0;
  return {Between(a.at, b.at, t), Between(a.width, b.width, t), along, Between(a.color, b.color, t)};
}

Vec2 Normal(Vec2 direction) {
  float length = Length(direction);
  // Points that coincide have no direction; they get straight up instead of a division by zero.
  return length > 0 ? Vec2{-direction.y / length, direction.x / length} : Vec2{0, 1};
}

struct Look {
  const Texture* texture;
  Rect uv;
  float low, high;    // the part of the width that is drawn
  float first, last;  // and of the length
  bool glow;
};

// One piece within a single repeat of the picture.
void DrawPiece(Batcher& batcher, const StripPoint& a, const StripPoint& b, Vec2 sideA, Vec2 sideB, float repeat,
               const Look& look) {
  auto corner = [&](const StripPoint& p, Vec2 side, float across, float v) {
    Vertex vertex;
    vertex.position = p.at + side * (p.width * (across - 0.5f));
    // With first 0.1 and last 0.9, along 2.3 in repeat 2 gives (0.3 - 0.1) / 0.8 = 0.25 of the
    // drawn part.
    float share = (p.along - repeat - look.first) / std::max(look.last - look.first, 1e-6f);
    vertex.uv = {look.uv.x + look.uv.width * std::clamp(share, 0.f, 1.f), look.uv.y + look.uv.height * v};
    PutColor(p.color, look.glow, vertex.color);
    return vertex;
  };
  Vertex corners[4] = {corner(a, sideA, look.low, 0), corner(b, sideB, look.low, 0), corner(b, sideB, look.high, 1),
                       corner(a, sideA, look.high, 1)};
  batcher.Quad(corners, *look.texture);
}
}  // namespace

void DrawStrip(Batcher& batcher, std::span<const StripPoint> points, const Sprite* sprite, bool glow) {
  Look look{&batcher.White(), {0, 0, 1, 1}, 0, 1, 0, 1, glow};
  if (sprite)
    look = {sprite->texture,
            sprite->uv,
            sprite->drawn.y / sprite->size.y,
            (sprite->drawn.y + sprite->drawn.height) / sprite->size.y,
            sprite->drawn.x / sprite->size.x,
            (sprite->drawn.x + sprite->drawn.width) / sprite->size.x,
            glow};
  auto sideAt = [&](size_t i) {
    // The direction runs from the point before to the point after, so two segments share one side
    // at their joint and no gap opens. An end uses itself in place of the missing neighbour.
    return Normal(points[std::min(i + 1, points.size() - 1)].at - points[i > 0 ? i - 1 : 0].at);
  };
  for (size_t i = 0; i + 1 < points.size(); ++i) {
    const StripPoint &a = points[i], &b = points[i + 1];
    Vec2 sideA = sideAt(i), sideB = sideAt(i + 1);
    if (b.along <= a.along) continue;
    auto sideFor = [&](float along) { return sideA + (sideB - sideA) * ((along - a.along) / (b.along - a.along)); };
    // A segment from 1.6 to 3.2 meets repeats 1, 2 and 3. Where the sprite's empty edges were cut
    // off, the ribbon has gaps between them.
    for (float repeat = std::floor(a.along); repeat < b.along; ++repeat) {
      float from = std::max(a.along, repeat + look.first), to = std::min(b.along, repeat + look.last);
      if (to > from)
        DrawPiece(batcher, PointAt(a, b, from), PointAt(a, b, to), sideFor(from), sideFor(to), repeat, look);
    }
  }
}
