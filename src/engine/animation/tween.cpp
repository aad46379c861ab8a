/*
 * Keeps the tweens in one list and moves each on once per Update. Run and the calls built on it
 * only append, so the settings chained to the returned reference are in place before the first
 * Step. Step turns elapsed time into a share of the way, eases it and hands it to the tween's
 * function. Ended and stopped tweens are only marked, then swept out together, so callbacks may
 * start and stop tweens during the walk.
 */
#include "engine/animation/tween.h"

#include <random>

#include "engine/guard.h"
#include "engine/random.h"
#include "engine/time.h"

namespace {
// Each lies on the heap, so references given out and the pointer that Update holds survive the
// list's growth.
std::vector<std::unique_ptr<Tween>> tweens;

float Eased(Easing easing, float t) {
  switch (easing) {
    case Easing::Linear:
      return t;
    case Easing::In:
      return t * t;
    case Easing::Out:
      return t * (2 - t);
    case Easing::InOut:
      return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    case Easing::ExpoIn:
      // Without the test, t = 0 would give about 0.001 instead of the exact start; ExpoOut has the
      // same at its end.
      return t <= 0 ? 0 : std::pow(2.f, 10 * (t - 1));
    case Easing::ExpoOut:
      return t >= 1 ? 1 : 1 - std::pow(2.f, -10 * t);
    case Easing::Back:
      return 1 + 2.7f * (t - 1) * (t - 1) * (t - 1) + 1.7f * (t - 1) * (t - 1);
  }
  return t;
}

// Feeds `apply` with offsets that jump `vibrato` times a second and glide between the jumps.
std::function<void(float)> Shaking(float seconds, int vibrato, bool fadeOut, std::function<void(Vec2)> apply) {
  int jumps = std::max(1, int(seconds * float(vibrato)));
  // The offsets are drawn at the first call and kept. Half a second at 20 a second gives 10 jumps
  // between 11 offsets, zero at both ends; t = 0.25 lies halfway between the third and the fourth.
  return [=, offsets = std::vector<Vec2>()](float t) mutable {
    if (offsets.empty()) {
      offsets.push_back({0, 0});
      for (int i = 1; i < jumps; ++i) {
        float angle = RandomFloat(0, 6.2832f);
        offsets.push_back({std::cos(angle), std::sin(angle)});
      }
      offsets.push_back({0, 0});
    }
    float at = t * float(offsets.size() - 1);
    size_t from = std::min(size_t(at), offsets.size() - 2);
    apply(Between(offsets[from], offsets[from + 1], at - float(from)) * (fadeOut ? 1 - t : 1));
  };
}
}  // namespace

Tween& Tween::Run(Object* target, float seconds, std::function<void(float)> set) {
  auto tween = std::make_unique<Tween>();
  tween->target = target;
  tween->duration = seconds;
  tween->set = std::move(set);
  return *tweens.emplace_back(std::move(tween));
}

Tween& Tween::Value(Object* target, float from, float to, float seconds, std::function<void(float)> set) {
  return Run(target, seconds, [=](float t) { set(from + (to - from) * t); });
}

namespace {
// A tween of a node's property from where it stands when the tween starts.
template <class Get, class Set, class To>
Tween& FromHere(Node* node, To to, float seconds, Get get, Set set, bool relative = false) {
  Handle<Node> handle = node;
  // `from` is read at the first call, after any delay, so a delayed tween sets out from where an
  // earlier one left the node. Step checks the target, the same node, before it calls this.
  return Tween::Run(node, seconds, [=, from = std::optional<To>(), end = to](float t) mutable {
    if (!from) {
      from = get(*handle);
      if (relative) end = *from + to;
    }
    set(*handle, *from + (end - *from) * t);
  });
}
auto getPlace = [](Node& node) { return node.position.XY(); };
auto setPlace = [](Node& node, Vec2 p) { node.position = {p.x, p.y, node.position.z}; };
auto getScale = [](Node& node) { return node.scale.XY(); };
auto setScale = [](Node& node, Vec2 s) { node.scale = {s.x, s.y, 1}; };
}  // namespace

Tween& Tween::Move(Node* node, Vec2 to, float seconds) { return FromHere(node, to, seconds, getPlace, setPlace); }
Tween& Tween::MoveWorld(Node* node, Vec2 to, float seconds) {
  return FromHere(
      node, to, seconds, [](Node& n) { return n.WorldPosition().XY(); },
      [](Node& n, Vec2 p) {
        n.SetWorldPosition({p.x, p.y, n.position.z});
      });
}
Tween& Tween::Scale(Node* node, Vec2 to, float seconds) { return FromHere(node, to, seconds, getScale, setScale); }
Tween& Tween::ScaleBy(Node* node, Vec2 amount, float seconds) {
  // The amount is added: a scale of 2 and an amount of 0.5 end at 2.5.
  return FromHere(node, amount, seconds, getScale, setScale, true);
}
Tween& Tween::Rotate(Node* node, float to, float seconds) {
  return FromHere(
      node, to, seconds, [](Node& n) { return n.euler.z; }, [](Node& n, float angle) { n.euler.z = angle; });
}
Tween& Tween::Fade(Node* node, float alpha, float seconds) {
  return FromHere(
      node, alpha, seconds, [](Node& n) { return n.alpha; }, [](Node& n, float a) { n.alpha = a; });
}

Tween& Tween::ShakePosition(Node* node, float seconds, float strength, int vibrato, bool fadeOut) {
  Handle<Node> handle = node;
  // Only what the shake adds itself is taken back, so that shakes may overlap and the node may move on meanwhile.
  return Run(node, seconds,
             Shaking(seconds, vibrato, fadeOut,
                     [=, last = Vec2()](Vec2 offset) mutable {
                       // Offsets of 3 and then 5 add 3 and 2; the closing zero takes the 5 back.
                       Vec2 now = offset * strength, step = now - std::exchange(last, now);
                       handle->position = handle->position + Vec3{step.x, step.y, 0};
                     }))
      .Ease(Easing::Linear);
}
Tween& Tween::ShakeRotation(Node* node, float seconds, float degrees, int vibrato, bool fadeOut) {
  Handle<Node> handle = node;
  // Read at the call, even ahead of a delay. Each picture sets the angle from it, so other turns
  // meanwhile are overwritten.
  float home = node->euler.z;
  return Run(node, seconds,
             Shaking(seconds, vibrato, fadeOut, [=](Vec2 offset) { handle->euler.z = home + offset.x * degrees; }))
      .Ease(Easing::Linear);
}
Tween& Tween::ShakeScale(Node* node, float seconds, float strength, int vibrato, bool fadeOut) {
  Handle<Node> handle = node;
  Vec2 home = node->scale.XY();
  return Run(node, seconds,
             Shaking(seconds, vibrato, fadeOut, [=](Vec2 offset) { setScale(*handle, home + offset * strength); }))
      .Ease(Easing::Linear);
}

Tween& Tween::Delay(float seconds) { return delay = seconds, *this; }
Tween& Tween::Ease(Easing value) { return easing = value, *this; }
Tween& Tween::Loops(int count) { return loops = count, *this; }
Tween& Tween::OnStart(std::function<void()> call) { return started = std::move(call), *this; }
Tween& Tween::OnComplete(std::function<void()> call) { return completed = std::move(call), *this; }

bool Tween::Step() {
  if (!target) return true;
  float step = Time::delta;
  if (delay > 0) {
    // A delay of 0.1 in a picture of 0.25 becomes -0.15, and those 0.15 seconds go to the tween.
    delay -= step;
    if (delay > 0) return false;
    step = -delay;  // at high speed a picture lasts longer than many a tween
  }
  if (!std::exchange(running, true) && started) started();
  elapsed += step;
  float turns = duration > 0 ? elapsed / duration : float(std::max(loops, 1));
  // With a duration of 0.5 and two loops, 0.6 seconds make 1.2 turns: turn 1 with t = 0.2, run
  // backwards as 0.8. At the end, turn 1 and t = 1 give 0, the exact start.
  bool ended = loops >= 0 && turns >= float(loops);
  int turn = ended ? loops - 1 : int(turns);
  float t = ended ? 1 : turns - float(turn);
  if (turn % 2 == 1) t = 1 - t;
  set(Eased(easing, t));
  return ended;
}

void Tween::Update() {
  // Completions may start tweens, also by the thousand: the list is walked by index and swept afterwards.
  for (size_t i = 0, count = tweens.size(); i < count; ++i) {
    Tween* tween = tweens[i].get();
    if (tween->hasEnded) continue;
    // Stays true if Step throws, so that the tween ends instead of failing in every picture.
    bool ended = true;
    Guard("tween", [&] { ended = tween->Step(); });
    if (!ended || tween->hasEnded) continue;
    tween->hasEnded = true;
    if (tween->target && tween->completed) Guard("tween completed", tween->completed);
  }
  std::erase_if(tweens, [](auto& tween) { return tween->hasEnded; });
}

// Leaves the list itself alone, since it may be called while Update walks it.
void Tween::Stop(Object* target) {
  for (auto& tween : tweens)
    if (tween->target == target) tween->hasEnded = true;
}

// Destroys the tweens at once, unlike Stop, so their callbacks must not call it.
void Tween::Clear() { tweens.clear(); }
