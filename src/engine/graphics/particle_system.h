// Many short-lived pictures: sparks, drops, smoke.
//
//   <particles sprites="Effects/spark" rate="40" life="0.3 0.5" speed="0.6 1" spread="40" startSize="0.1 0"
//              sizes="1|0.2" colors="#fff0b0|#ff8a2a|#7a1f1200" glow="1"/>
//
// Particles fly up from the node, turned with it. Their pictures do not turn: how they lie is startRotation alone.
#pragma once
#include "engine/graphics/sprite_renderer.h"

enum class Emitter : uint8_t { Point, Disc, Ring, Line };  // Line: across the way they fly
bool ParseField(const std::string& text, Emitter& emitter);

class ParticleSystem : public Drawable {
 public:
  std::vector<const Sprite*> sprites;  // one is chosen for each particle, or with `plays` all follow each other
  bool plays = false;

  bool loop = true;   // switched off, no more particles come, and the last ones end by themselves
  float seconds = 1;  // how long particles come when it does not loop
  float delay = 0;
  float rate = 10;    // a second
  int burst = 0;      // at the start, and with `loop` again every `seconds`
  bool warm = false;  // begins as if it had been running
  int most = 0;       // in the air, of all systems with its name; from half as many on they thin out. 0: any number

  Emitter shape = Emitter::Point;
  float radius = 0;
  Vec2 life{0.5f, 0.5f};  // pairs: from, to
  Vec2 speed{0, 0};
  float spread = 0;    // degrees to both sides of "up"
  Vec2 gravity;        // of the world, whatever the node's turn
  float drag = 0;      // share of the speed that is lost in a second
  bool stays = false;  // once they are out they stay where they are when the node moves on

  Vec2 startSize;             // of the picture, in units; 0: the sprite's own
  Vec2 vary{1, 1};            // each is drawn at a share of its size between these two
  float startRotation = 0;    // radians, clockwise
  float startRotationY = 0;   // radians; pi mirrors the picture
  bool anyRotation = false;   // every particle lies differently
  Vec2 spin;                  // degrees a second, clockwise, chosen between these two
  bool facesFlight = false;   // the picture's top points where it flies
  std::vector<float> sizes;   // over the life, evenly spaced
  std::vector<Color> colors;  // the same
  Color color;
  bool glow = false;

  void SetColor(Color value) override { color = value; }
  void OnShown() override;
  void OnHidden() override { particles.clear(); }
  void Update() override;
  void Draw(Batcher& batcher, const Affine& world, float alpha) override;
  int Count() const { return int(particles.size()); }

  FIELDS(sprites, plays, loop, seconds, delay, rate, burst, warm, most, shape, radius, life, speed, spread, gravity,
         drag, stays, startSize, vary, startRotation, startRotationY, anyRotation, spin, facesFlight, sizes, colors,
         color, glow, layer, order)

 private:
  using Crowd = std::shared_ptr<void>;  // counted by its owners
  struct Particle {
    Vec2 position, velocity;
    float age, life, scale, rotation, rotationY, spin;
    Vec2 size;
    const Sprite* sprite;
    Crowd crowd;
  };
  void Emit(float age);
  void Run(float step);
  const Sprite* PictureOf(const Particle& particle) const;

  std::vector<Particle> particles;
  float clock = 0, due = 0;
  bool wasLooping = false;
};
