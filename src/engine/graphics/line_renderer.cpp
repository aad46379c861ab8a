/*
 * Turns points of the world into a strip for DrawStrip, each with its width, colour and place
 * along the picture. A line's points are given from outside, while a trail gathers its own in
 * LateUpdate and drops them by age. Both leave the node's transform unused when drawing.
 */
#include "engine/graphics/line_renderer.h"

#include "engine/graphics/strip.h"
#include "engine/time.h"

COMPONENT(LineRenderer, "line");
COMPONENT(TrailRenderer, "trail");

void LineRenderer::SetPoint(size_t index, Vec2 at) {
  if (points.size() <= index) points.resize(index + 1);
  points[index] = at;
}

void LineRenderer::Draw(Batcher& batcher, const Affine&, float alpha) {
  static std::vector<StripPoint> strip;
  strip.clear();
  // Falling from 1 to 0 moves the picture towards the end: at scroll 1 and time 2.25 the first
  // point shows 0.75.
  float along = 1 - float(std::fmod(Time::now * scroll, 1.0));
  for (size_t i = 0; i < points.size(); ++i) {
    if (i > 0) along += Length(points[i] - points[i - 1]) / std::max(period, 1e-3f);
    strip.push_back({points[i], width, along, {color.r, color.g, color.b, color.a * alpha}});
  }
  DrawStrip(batcher, strip, sprite, glow);
}

void TrailRenderer::LateUpdate() {
  constexpr float shortestStep = 0.01f;
  Vec2 at = node->WorldPosition().XY();
  // A resting node adds no points, so its tail runs out as old ones leave from the back.
  if (emitting && (way.empty() || Length(way.front().at - at) > shortestStep)) way.push_front({at, Time::now});
  while (!way.empty() && way.back().time < Time::now - seconds) way.pop_back();
}

void TrailRenderer::Draw(Batcher& batcher, const Affine&, float alpha) {
  static std::vector<StripPoint> strip;
  strip.clear();
  if (way.size() > 1 && emitting) {  // a pointed nose, which hides below what draws the trail
    Vec2 last = way[0].at - way[1].at;
    // With a width of 0.1 the tip lies 0.05 ahead of the newest point, along the last step.
    strip.push_back({way[0].at + last * (width / 2 / std::max(Length(last), 1e-6f)), 0, -0.01f, color});
  }
  for (const Step& step : way) {
    float age = std::clamp(float(Time::now - step.time) / seconds, 0.f, 1.f);
    Color shown = Between(color, endColor, age);
    shown.a *= alpha;
    strip.push_back({step.at, Between(width, endWidth, age), age, shown});
  }
  DrawStrip(batcher, strip, sprite, glow);
}
