// Values that change over time. A tween goes on while its target is hidden, and is dropped in silence when the target
// has been destroyed.
//
//   Tween::Move(node, {0, 40}, 0.3f).Delay(0.1f).Ease(Easing::Out).OnComplete([] { ... });
#pragma once
#include <functional>

#include "engine/node.h"

enum class Easing : uint8_t { Out, Linear, In, InOut, ExpoIn, ExpoOut, Back };  // Out (quadratic) is the usual one

class Tween {
 public:
  // Calls `set` with 0 … 1 once a picture, and a last time with exactly 1.
  static Tween& Run(Object* target, float seconds, std::function<void(float)> set);

  static Tween& Value(Object* target, float from, float to, float seconds, std::function<void(float)> set);
  static Tween& Move(Node* node, Vec2 to, float seconds);  // local position
  static Tween& MoveWorld(Node* node, Vec2 to, float seconds);
  static Tween& Scale(Node* node, Vec2 to, float seconds);
  static Tween& ScaleBy(Node* node, Vec2 amount, float seconds);
  static Tween& Rotate(Node* node, float toDegrees, float seconds);  // through every full turn
  static Tween& Fade(Node* node, float alpha, float seconds);
  // Random offsets, `vibrato` a second; they end where the node would stand without them.
  static Tween& ShakePosition(Node* node, float seconds, float strength, int vibrato, bool fadeOut = true);
  static Tween& ShakeRotation(Node* node, float seconds, float degrees, int vibrato, bool fadeOut = true);
  static Tween& ShakeScale(Node* node, float seconds, float strength, int vibrato, bool fadeOut = true);

  Tween& Delay(float seconds);
  Tween& Ease(Easing easing);
  Tween& Loops(int count);  // there and back again count as two; -1: for ever
  Tween& OnStart(std::function<void()> call);
  Tween& OnComplete(std::function<void()> call);

  static void Stop(Object* target);  // all of its tweens, without completion
  static void Update();              // by the frame loop
  static void Clear();

 private:
  bool Step();  // true when it has ended

  Handle<Object> target;
  std::function<void(float)> set;
  std::function<void()> started, completed;
  float duration = 0, elapsed = 0, delay = 0;
  int loops = 1;
  Easing easing = Easing::Out;
  bool running = false, hasEnded = false;
};
