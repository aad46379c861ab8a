// What fingers, mouse and keys did since the last picture. The mouse is a finger too; positions are in units of the
// virtual screen.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/geometry.h"

union SDL_Event;

enum class TouchPhase : uint8_t { Began, Moved, Stationary, Ended };

struct Touch {
  int64_t id = 0;
  TouchPhase phase = TouchPhase::Began;
  Vec2 position, delta;
  Vec2 start;      // where it went down
  int number = 0;  // of all touches so far: a finger that comes back has a new one, and its old id
};

// Codes of the platform's keyboard (SDL_Scancode).
enum class Key : int {
  None = 0,
  A = 4,
  D = 7,
  E = 8,
  Q = 20,
  S = 22,
  W = 26,
  Number1 = 30,
  Number2 = 31,
  Number3 = 32,
  Number4 = 33,
  Number5 = 34,
  Number6 = 35,
  Number7 = 36,
  Number8 = 37,
  Number9 = 38,
  Number0 = 39,
  Return = 40,
  Escape = 41,
  Backspace = 42,
  Space = 44,
  F11 = 68,
  Right = 79,
  Left = 80,
  Down = 81,
  Up = 82,
  Back = 270,
};

namespace Input {
const std::vector<Touch>& Touches();  // those on the screen, and those that ended in this picture

// Any finger or the mouse.
bool PointerDown();  // went down in this picture
bool PointerUp();
Vec2 PointerPosition();  // of whichever moved last, also of a mouse that presses nothing
float Wheel();           // notches of the mouse wheel in this picture, up is positive
bool UsesFingers();      // the latest press was a finger's, not the mouse's

bool KeyDown(Key key);
bool KeyHeld(Key key);
bool KeyUp(Key key);
bool BackDown();                 // the platform's back key, or escape
const std::string& TypedText();  // UTF-8
std::string KeyName(Key key);    // what the player's keyboard has printed on it

// By the frame loop.
void BeginFrame();
void Handle(const SDL_Event& event);
void Clear();
}  // namespace Input

// Plays touches and keys from a text file, for tests and pictures. A line: the picture's number, then what happens.
//   60 down 1 -400 -200     finger 1 touches the screen there
//   75 move 1 -340 -200     glides there from where it was, over the pictures between
//   90 up 1
//   95 key W down           (or up)
//   99 text Pip
class InputScript {
 public:
  explicit InputScript(const std::string& text);  // throws with the line's number
  void Play(int frame);

 private:
  struct Step {
    int frame;
    std::string what;
    int64_t finger;
    Vec2 position;
    std::string text;
  };
  std::vector<Step> steps;
};
