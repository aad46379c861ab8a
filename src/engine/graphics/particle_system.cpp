/*
 * Run moves the particles, removes those past their life and then emits new ones; Draw only reads
 * them. Emit takes a starting age, so that particles due within one long step are spread along
 * their way instead of leaving in a clump. With `stays`, positions and velocities are the world's,
 * otherwise the node's, and Emit, Run and Draw must agree on this.
 */
#include "engine/graphics/particle_system.h"

#include "engine/graphics/batcher.h"
#include "engine/random.h"
#include "engine/time.h"
#include "engine/words.h"

COMPONENT(ParticleSystem, "particles");

namespace {
constexpr float pi = 3.14159265f;
constexpr size_t mostParticles = 1000;

float Chosen(Vec2 range) { return RandomFloat(range.x, range.y); }

// Needs at least one value. Of three, t = 0.25 gives the middle between the first two.
template <class T>
T Along(const std::vector<T>& values, float t) {
  float at = std::clamp(t, 0.f, 1.f) * float(values.size() - 1);
  size_t low = std::min(size_t(at), values.size() - 1), high = std::min(low + 1, values.size() - 1);
  return Between(values[low], values[high], at - float(low));
}

Vec2 Turned(Vec2 v, float radians) {
  float s = std::sin(radians), c = std::cos(radians);
  return {v.x * c - v.y * s, v.x * s + v.y * c};
}

// The map's pointer is weak, so only the particles keep a crowd alive: its count falls as they go.
std::shared_ptr<void> CrowdNamed(const std::string& name) {
  static std::map<std::string, std::weak_ptr<void>> crowds;
  std::shared_ptr<void> crowd = crowds[name].lock();
  if (!crowd) crowds[name] = crowd = std::make_shared<char>();
  return crowd;
}
}  // namespace

bool ParseField(const std::string& text, Emitter& emitter) {
  return ParseName(text, emitter, {"point", "disc", "ring", "line"});
}

void ParticleSystem::OnShown() {
  clock = -delay, due = 0;
  wasLooping = loop;
  // One step of the longest life is enough, since whatever came earlier would be gone.
  if (warm) Run(life.y);
}

void ParticleSystem::Emit(float age) {
  if (sprites.empty() || particles.size() >= mostParticles) return;
  Crowd crowd = most > 0 ? CrowdNamed(node->name) : nullptr;
  // The 1 taken off is this call's own handle. With `most` at 10, up to five in the air hinder
  // nothing, and more than ten let none through.
  if (crowd && RandomFloat(0.5f, 1) * float(most) < float(crowd.use_count() - 1)) return;
  Vec2 place, flight = Turned({0, 1}, RandomFloat(-spread, spread) * pi / 180);
  float around = RandomFloat(0, 2 * pi);
  if (shape == Emitter::Line) place = {RandomFloat(-radius, radius), 0};
  // The root spreads them evenly over the area: a quarter falls within half the radius.
  if (shape == Emitter::Disc) place = Turned({0, radius * std::sqrt(RandomFloat(0, 1))}, around);
  if (shape == Emitter::Ring) place = Turned({0, radius}, around);
  Particle p{.position = place,
             .velocity = flight * Chosen(speed),
             .age = age,
             .life = std::max(Chosen(life), 0.01f),
             .scale = Chosen(vary),
             .rotation = anyRotation ? around : startRotation,
             .rotationY = startRotationY,
             .spin = Chosen(spin) * pi / 180,
             .size = startSize,
             .sprite = sprites[size_t(RandomInt(0, int(sprites.size())))],
             .crowd = std::move(crowd)};
  p.position += p.velocity * age;
  if (stays) {
    Affine world = node->WorldPlace();
    p.position = world.Apply(p.position), p.velocity = world.ApplyVector(p.velocity);
  }
  particles.push_back(std::move(p));
}

void ParticleSystem::Run(float step) {
  float slow = std::exp(-drag * step);
  Vec2 pull = stays ? gravity : node->WorldPlace().Inverse().ApplyVector(gravity);
  for (Particle& p : particles) {
    p.age += step;
    p.velocity = p.velocity * slow + pull * step;
    p.position += p.velocity * step;
    p.rotation += p.spin * step;
  }
  std::erase_if(particles, [](const Particle& p) { return p.age >= p.life; });

  float before = clock;
  clock += step;
  // What began looping ends once `loop` goes off; what did not, after `seconds`.
  bool ended = wasLooping ? !loop : before >= seconds;
  if (clock < 0 || ended) return;
  float round = std::max(seconds, 0.01f);
  // With `seconds` at 2, a looping step from 3.9 to 4.1 enters a new round and bursts again.
  if (before <= 0 || (loop && std::floor(before / round) != std::floor(clock / round)))
    for (int i = 0; i < burst; ++i) Emit(0);
  // When the delay ends 0.2 seconds before the step does, only those 0.2 count.
  due += rate * std::min(step, clock);
  // At a rate of 10 with 2.5 due, two come, aged 0.15 and 0.05, and the half waits for the next
  // step.
  for (; due >= 1; --due)
    if (float age = (due - 1) / rate; age < life.y) Emit(age);
}

void ParticleSystem::Update() { Run(Time::delta); }

const Sprite* ParticleSystem::PictureOf(const Particle& p) const {
  if (!plays) return p.sprite;
  // A new particle can start older than its own life, and Run removes it only in the next step;
  // until then the limit keeps it on the last picture.
  return sprites[std::min(size_t(p.age / p.life * float(sprites.size())), sprites.size() - 1)];
}

void ParticleSystem::Draw(Batcher& batcher, const Affine& world, float alpha) {
  float unit = node->space == Space::World ? worldUnitsPerPixel : 1;
  float nodeScale = Length({world.c, world.d});
  for (const Particle& p : particles) {
    const Sprite* sprite = PictureOf(p);
    if (!sprite) continue;
    float age = p.age / p.life, size = p.scale * nodeScale;
    if (!sizes.empty()) size *= Along(sizes, age);
    Color shown = colors.empty() ? color : Along(colors, age) * color;
    shown.a *= alpha;
    Vec2 full = p.size;
    if (full.x == 0) full.x = full.y == 0 ? sprite->size.x * unit : full.y * sprite->size.x / sprite->size.y;
    // Asks p.size because full.x is filled by now. A size of 0.1 by 0 with a sprite of 20 by 10
    // becomes 0.1 by 0.05.
    if (full.y == 0) full.y = p.size.x == 0 ? sprite->size.y * unit : full.x * sprite->size.y / sprite->size.x;
    full = full * size;

    Vec2 at = stays ? p.position : world.Apply(p.position);
    float turn = -p.rotation;
    if (facesFlight) {
      Vec2 flight = stays ? p.velocity : world.ApplyVector(p.velocity);
      turn = std::atan2(-flight.x, flight.y);  // the game turns startRotation of whole effects
    }
    // Only the picture's width follows rotationY: at pi the factor is -1, which mirrors it.
    float s = std::sin(turn), c = std::cos(turn), narrow = std::cos(p.rotationY);
    Affine place{c * narrow, s, -s * narrow, c, at.x, at.y};
    batcher.Draw(place, {-full.x * sprite->pivot.x, -full.y * sprite->pivot.y, full.x, full.y}, *sprite, shown,
                 Shader::Colour, glow);
  }
}
