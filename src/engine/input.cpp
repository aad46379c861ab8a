/*
 * Gathers touches, keys, typed text and wheel turns for one picture at a time. BeginFrame clears
 * what belonged to the last picture, so it has to run before the new events come in through Handle
 * or InputScript. Both of these feed TouchAt and KeyAt, and the left mouse button counts as a
 * touch with an id of its own, so readers need not know where input came from.
 */
#include "engine/input.h"

#include <SDL.h>

#include <sstream>

#include "engine/screen.h"

namespace Input {
namespace {
constexpr int64_t mouseId = -1;

std::vector<Touch> touches;
int touchCount = 0;
// `held` lasts as long as the key is pressed, while `down` and `up` mark changes and last until
// the next BeginFrame. A quick press can set both in one picture.
struct KeyState {
  bool held = false, down = false, up = false;
};
std::map<int, KeyState> keys;
std::string typed;
float wheel = 0;
bool usesFingers = false;
Vec2 pointer;
// A finger that comes and does more within one picture is seen coming first, and the rest in the next.
std::vector<Touch> putOff;

// An ended touch stays listed until the next BeginFrame but is not found here, so its id can begin
// a new touch in the meantime.
Touch* Find(int64_t id) {
  for (Touch& touch : touches)
    if (touch.id == id && touch.phase != TouchPhase::Ended) return &touch;
  return nullptr;
}

void TouchAt(int64_t id, TouchPhase phase, Vec2 position) {
  // Set before any touch is looked up, so the pointer also follows a mouse that moves with no
  // button pressed.
  pointer = position;
  Touch* touch = Find(id);
  if (touch && touch->phase == TouchPhase::Began) return putOff.push_back({id, phase, position, {}, {}});
  if (phase == TouchPhase::Began) {
    if (!touch) touches.push_back({id, phase, position, {}, position, ++touchCount});
    usesFingers = id != mouseId;
    return;
  }
  if (!touch) return;
  // Several moves within one picture add up: 3 and then 2 to the right give a delta of 5.
  touch->delta += position - touch->position;
  touch->position = position;
  touch->phase = phase;
}

void KeyAt(int code, bool down) {
  KeyState& key = keys[code];
  // A key that is held down sends repeated presses; they stop here, so `down` is set only for the
  // first.
  if (key.held == down) return;
  key.held = down;
  (down ? key.down : key.up) = true;
}

// The mouse counts in the window's own units, which on dense screens are several pixels.
Vec2 MousePlace(uint32_t windowId, int x, int y) {
  int width = 0, height = 0;
  if (SDL_Window* window = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(window, &width, &height);
  // Without a known window size the units are taken for pixels.
  if (width <= 0 || height <= 0) return Screen::FromPixels({float(x), float(y)});
  // In a window 800 units wide with a surface of 1600 pixels, x 400 becomes pixel 800.
  return Screen::FromPixels(Vec2{float(x) / float(width), float(y) / float(height)} * Screen::Pixels());
}
}  // namespace

const std::vector<Touch>& Touches() { return touches; }

void BeginFrame() {
  // Ended touches must go before the phases are reset, or the next line would bring them back as
  // stationary.
  std::erase_if(touches, [](const Touch& touch) { return touch.phase == TouchPhase::Ended; });
  for (Touch& touch : touches) touch.phase = TouchPhase::Stationary, touch.delta = {};
  // The list is emptied before it is replayed. A finger that ends and begins again in it may be
  // put off once more, and that lands in the new list instead of the one being walked.
  for (const Touch& late : std::exchange(putOff, {})) TouchAt(late.id, late.phase, late.position);
  for (auto& [code, key] : keys) key.down = key.up = false;
  typed.clear();
  wheel = 0;
}

void Handle(const SDL_Event& event) {
  switch (event.type) {
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      // SDL gives the places of fingers as shares of the window, from 0 to 1.
      Vec2 position = Screen::FromPixels(Vec2{event.tfinger.x, event.tfinger.y} * Screen::Pixels());
      if (event.type == SDL_FINGERUP) return TouchAt(event.tfinger.fingerId, TouchPhase::Ended, position);
      return TouchAt(event.tfinger.fingerId, event.type == SDL_FINGERDOWN ? TouchPhase::Began : TouchPhase::Moved,
                     position);
    }
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      // Touches also arrive as made-up mouse events: one tap must not act twice.
      if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
      Vec2 position = MousePlace(event.button.windowID, event.button.x, event.button.y);
      if (event.type == SDL_MOUSEBUTTONUP) return TouchAt(mouseId, TouchPhase::Ended, position);
      return TouchAt(mouseId, TouchPhase::Began, position);
    }
    case SDL_MOUSEMOTION:
      if (event.motion.which == SDL_TOUCH_MOUSEID) return;
      return TouchAt(mouseId, TouchPhase::Moved, MousePlace(event.motion.windowID, event.motion.x, event.motion.y));
    case SDL_MOUSEWHEEL:
      wheel += event.wheel.preciseY;
      return;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      return KeyAt(event.key.keysym.scancode, event.type == SDL_KEYDOWN);
    // When the focus goes, ending a touch changes or puts off an entry but adds none to `touches`,
    // so the loop there can walk the list meanwhile.
    case SDL_WINDOWEVENT:
      // Keys are lifted by the platform then, but what is let go over another window never comes up here.
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
        for (const Touch& touch : touches) TouchAt(touch.id, TouchPhase::Ended, touch.position);
      return;
    case SDL_TEXTINPUT:
      typed += event.text.text;
      return;
    default:
      return;
  }
}

// Touches vanish without an Ended phase, and a later release of a forgotten key has no effect.
// `touchCount` runs on, so new touches do not get the numbers of earlier ones.
void Clear() {
  touches.clear();
  putOff.clear();
  usesFingers = false;
  pointer = {};
  keys.clear();
  typed.clear();
  wheel = 0;
}

bool PointerDown() { return std::ranges::count(touches, TouchPhase::Began, &Touch::phase) > 0; }
bool PointerUp() { return std::ranges::count(touches, TouchPhase::Ended, &Touch::phase) > 0; }
Vec2 PointerPosition() { return pointer; }
float Wheel() { return wheel; }
bool UsesFingers() { return usesFingers; }

bool KeyDown(Key key) { return keys[int(key)].down; }
bool KeyHeld(Key key) { return keys[int(key)].held; }
bool KeyUp(Key key) { return keys[int(key)].up; }
bool BackDown() { return KeyDown(Key::Back) || KeyDown(Key::Escape); }
const std::string& TypedText() { return typed; }

std::string KeyName(Key key) {
  // Letters are named as the player's layout prints them, other keys by their position. On a
  // French keyboard the key in the place of Q is called A.
  SDL_Keycode printed = SDL_GetKeyFromScancode(SDL_Scancode(key));
  bool isLetter = printed >= SDLK_a && printed <= SDLK_z;
  return isLetter ? SDL_GetKeyName(printed) : SDL_GetScancodeName(SDL_Scancode(key));
}
}  // namespace Input

InputScript::InputScript(const std::string& text) {
  std::istringstream lines(text);
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    std::istringstream in(line.substr(0, line.find('#')));
    Step step{};
    // Lines that do not begin with a frame number are passed over, which lets through blank lines
    // and those with only a remark after #.
    if (!(in >> step.frame)) continue;
    in >> step.what;
    if (step.what == "down" || step.what == "move") in >> step.finger >> step.position.x >> step.position.y;
    else if (step.what == "up") in >> step.finger;
    else if (step.what == "key") {
      std::string direction;
      in >> step.text >> direction;
      // Key steps have no finger, so the field holds the direction instead: 1 for down, 0 for
      // another word.
      step.finger = direction == "down";
      // An unknown key name is reported with its line number below, rather than becoming a step
      // that presses nothing.
      if (SDL_GetScancodeFromName(step.text.c_str()) == SDL_SCANCODE_UNKNOWN) in.setstate(std::ios::failbit);
    } else if (step.what == "text") std::getline(in >> std::ws, step.text);
    else in.setstate(std::ios::failbit);
    if (in.fail()) throw std::runtime_error("input line " + std::to_string(number) + " is not understood: " + line);
    steps.push_back(step);
  }
}

// Steps other than moves act only when their own frame is played, so a frame that is left out
// loses them.
void InputScript::Play(int frame) {
  for (size_t i = 0; i < steps.size(); ++i) {
    const Step& step = steps[i];
    if (step.what == "move") {
      // From the finger's step before this one.
      size_t before = i;
      // If no earlier step fits, `before` wraps round from 0 to the largest number, which the
      // check against the size below catches.
      while (before-- > 0)
        if (steps[before].finger == step.finger && (steps[before].what == "down" || steps[before].what == "move"))
          break;
      // A finger down at frame 10 and x 0 with a move to x 100 at frame 20 stands at 50 in frame
      // 15. Frame 10 itself belongs to the earlier step, which also keeps the divisor above 0.
      if (before >= steps.size() || frame <= steps[before].frame || frame > step.frame) continue;
      float share = float(frame - steps[before].frame) / float(step.frame - steps[before].frame);
      Vec2 from = steps[before].position;
      Input::TouchAt(step.finger, TouchPhase::Moved, from + (step.position - from) * share);
      continue;
    }
    if (step.frame != frame) continue;
    if (step.what == "down") Input::TouchAt(step.finger, TouchPhase::Began, step.position);
    // The script gives no place for lifting, so the finger ends where it last was.
    if (step.what == "up")
      if (Touch* touch = Input::Find(step.finger)) Input::TouchAt(step.finger, TouchPhase::Ended, touch->position);
    if (step.what == "key") Input::KeyAt(SDL_GetScancodeFromName(step.text.c_str()), step.finger != 0);
    if (step.what == "text") Input::typed += step.text;
  }
}
