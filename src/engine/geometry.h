// Points, colours, rectangles and plane transforms of pictures. y points up everywhere; angles are degrees,
// counter-clockwise. None of this may decide anything in the simulation, which has fixed-point types of its own.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

inline float Between(float a, float b, float t) { return a + (b - a) * t; }

// From 0 to 1 as `t` goes from 0 to 1, level at both ends and beyond them.
inline float SmoothStep(float t) {
  t = std::clamp(t, 0.f, 1.f);
  return t * t * (3 - 2 * t);
}

struct Vec2 {
  float x = 0, y = 0;
  bool operator==(const Vec2&) const = default;
};
inline Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
inline Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
inline Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
inline Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
inline Vec2& operator+=(Vec2& a, Vec2 b) { return a = a + b; }
inline Vec2 Between(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
inline float Length(Vec2 a) { return std::sqrt(a.x * a.x + a.y * a.y); }

struct Vec2Int {
  int x = 0, y = 0;
};
struct Vec3Int {
  int x = 0, y = 0, z = 0;
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  bool operator==(const Vec3&) const = default;
  Vec2 XY() const { return {x, y}; }
};
inline Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
inline Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
inline Vec3 operator*(Vec3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }

// Red, green, blue, alpha, 0 to 1, not premultiplied.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  bool operator==(const Color&) const = default;
};
inline Color operator*(Color c, Color d) { return {c.r * d.r, c.g * d.g, c.b * d.b, c.a * d.a}; }
inline Color Between(Color c, Color d, float t) {
  return {Between(c.r, d.r, t), Between(c.g, d.g, t), Between(c.b, d.b, t), Between(c.a, d.a, t)};
}

// Lower left corner and size.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  bool operator==(const Rect&) const = default;
  bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
};

// A plane transform: (a c tx; b d ty).
struct Affine {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
  bool operator==(const Affine&) const = default;

  Vec2 Apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  Vec2 ApplyVector(Vec2 p) const { return {a * p.x + c * p.y, b * p.x + d * p.y}; }
  Affine Inverse() const {
    float det = a * d - b * c;
    if (det == 0) return {0, 0, 0, 0, 0, 0};
    Affine r{d / det, -b / det, -c / det, a / det, 0, 0};
    Vec2 t = r.ApplyVector({tx, ty});
    r.tx = -t.x, r.ty = -t.y;
    return r;
  }
};
inline Affine operator*(const Affine& m, const Affine& n) {
  return {m.a * n.a + m.c * n.b, m.b * n.a + m.d * n.b,          m.a * n.c + m.c * n.d,
          m.b * n.c + m.d * n.d, m.a * n.tx + m.c * n.ty + m.tx, m.b * n.tx + m.d * n.ty + m.ty};
}

// A figure's placement seen from the front: turned by euler.z, then about the upright axis by euler.y, which at 180
// mirrors it and between 0 and 180 narrows it.
inline Affine Placement(Vec3 position, Vec3 euler, Vec3 scale) {
  constexpr float degree = 3.14159265f / 180;
  float s = std::sin(euler.z * degree), c = std::cos(euler.z * degree);
  float narrowX = euler.y == 0 ? 1 : std::cos(euler.y * degree),
        narrowY = euler.x == 0 ? 1 : std::cos(euler.x * degree);
  return {narrowX * c * scale.x,
          narrowY * s * scale.x,
          -narrowX * s * scale.y,
          narrowY * c * scale.y,
          position.x,
          position.y};
}
