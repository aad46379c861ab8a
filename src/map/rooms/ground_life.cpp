/*
 * Gives cells of water, poison and lava a small sprite that comes and goes in a rhythm of its own.
 * Add fixes place, tint, period and phase once, by chance, so that neighbours don't blink
 * together; Draw stores nothing and works out each look from Time::now alone.
 */
#include "map/rooms/ground_life.h"

#include "engine/graphics/batcher.h"
#include "engine/random.h"
#include "engine/time.h"
#include "map/rooms/map_editor_item_type.h"

void GroundLife::Add(MapEditorItemType ground, Vec2 cellCenter) {
  auto add = [&](const char* picture, Color color) {
    Vec2 at = cellCenter + Vec2{RandomFloat(-0.03f, 0.03f), RandomFloat(-0.04f, 0.01f)};
    spots.push_back({at, FindSprite(picture), color, RandomFloat(2.2f, 4), RandomFloat(0, 1)});
  };
  if (ground == MapEditorItemType::Water) add("Effects/glint", {1, 1, 1, 0.75f});
  if (ground == MapEditorItemType::DeepWater) add("Effects/glint", {0.7f, 0.88f, 1, 0.45f});
  if (ground == MapEditorItemType::PoisonWater) add("Effects/blister", {0.9f, 1, 0.7f, 0.85f});
  if (ground == MapEditorItemType::Lava) add("Effects/blister", {1, 0.95f, 0.6f, 1});
}

void GroundLife::Draw(Batcher& batcher, const Affine& world, float alpha) {
  constexpr float seen = 0.45f;  // of the time
  for (const Spot& spot : spots) {
    // Age runs from 0 to 1 over the seen part of a period. With 3 seconds and phase 0.5, time 2.1
    // gives 0.2 / 0.45 = 0.44, which is drawn; time 0.6 gives 0.7 / 0.45 = 1.56, which is skipped.
    float age = float(std::fmod(Time::now / spot.seconds + spot.phase, 1)) / seen;
    if (age >= 1 || !spot.sprite) continue;
    Vec2 size = spot.sprite->size * (worldUnitsPerPixel * (0.4f + 0.6f * age));
    // The sine is 0 at both ends and 1 in the middle, so a spot fades in and out instead of
    // popping.
    batcher.Draw(world, {spot.at.x - size.x / 2, spot.at.y - size.y / 2, size.x, size.y}, *spot.sprite,
                 spot.color * Color{1, 1, 1, alpha * std::sin(age * 3.1416f)});
  }
}
