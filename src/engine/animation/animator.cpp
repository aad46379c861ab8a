/*
 * Moves a Figure through the gestures of its rig. Play chooses the gesture and sets its time,
 * Update advances that time by the frame's delta and the speed, and both end in ShowPose, which
 * hands gesture and time to the figure. A gesture with a negative loopStart runs once; the others
 * repeat from loopStart on. Rest names the stance that Update returns to when a single gesture is
 * over. Without a figure, Play leaves everything as it is.
 */
#include "engine/animation/animator.h"

#include "engine/random.h"
#include "engine/time.h"

COMPONENT(Animator);

void Animator::OnCreated() {
  figure = node->Get<Figure>();
  Play(state);
}

void Animator::Play(const std::string& name) {
  const Rig::Gesture* next = figure ? figure->Moves()->Find(name) : nullptr;
  // An unknown name leaves the current gesture running. Asking again for the one that is playing
  // doesn't restart it, so callers may repeat the call; a single gesture that has ended does start
  // anew.
  if (!next || (name == state && gesture && !IsOver())) return;
  state = name;
  gesture = next;
  // A crowd does not breathe in step.
  time = gesture->loopStart == 0 ? RandomFloat(0, gesture->seconds) : 0;
  ShowPose();
}

// A gesture that is still running is not cut off: the stance is only noted, and Update plays it
// once the gesture is over.
void Animator::Rest(const std::string& name) {
  bool mustWait = IsInGesture() && !IsOver();
  stance = name;
  if (!mustWait) Play(stance);
}

// Looping gestures are never over, as their loopStart is 0 or more.
bool Animator::IsOver() const { return gesture && gesture->loopStart < 0 && time >= gesture->seconds; }

void Animator::Update() {
  // At speed 0 the figure stays frozen in its last pose.
  if (speed == 0 || !gesture) return;
  time += Time::delta * speed;
  if (!stance.empty() && IsInGesture() && IsOver()) return Play(stance);
  // What runs past the end is carried into the loop, so its rhythm doesn't depend on the frame
  // rate. With loopStart 1 and seconds 3, a time of 3.5 becomes 1 + fmod(2.5, 2) = 1.5. This needs
  // a loopStart below seconds.
  if (gesture->loopStart >= 0 && time >= gesture->seconds)
    time = gesture->loopStart + std::fmod(time - gesture->loopStart, gesture->seconds - gesture->loopStart);
  ShowPose();
}

void Animator::ShowPose() {
  if (!figure) return;
  // A restored gesture that has ended gives way to Idle in the picture only; state and gesture
  // stay the same. If the rig has no Idle, the ended gesture is posed further.
  const Rig::Gesture* rest = IsOver() && gesture->isRestored ? figure->Moves()->Find("Idle") : nullptr;
  // Time keeps counting after the end, so Idle begins at its start: a gesture of 2 seconds at time
  // 2.5 shows Idle at 0.5.
  if (rest) figure->Pose(rest, std::fmod(time - gesture->seconds, rest->seconds));
  else figure->Pose(gesture, time);
}
