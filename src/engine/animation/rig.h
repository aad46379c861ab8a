// How a family of figures moves: parts that turn about pivots, and gestures of key frames that serve the animation
// states. Everything here is in the units of the drawing's canvas, x to the right and y down, turning clockwise.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/geometry.h"

class Rig {
 public:
  struct Part {
    std::string name;
    std::optional<Vec2> pivot;  // none: the middle of what is drawn
    int parent = -1;            // always an earlier part
    float alpha = 1;            // unless a gesture says otherwise
  };
  enum class Motion : uint8_t { Move, Turn, Scale, Alpha, Glow };
  struct Key {
    float time;  // seconds
    Vec2 value;
    char ease = 0;  // how it is reached: 0 gliding, '<' speeding up, '>' slowing down, '!' overshooting, '=' at once
  };
  struct Track {
    int part;
    Motion motion;
    std::vector<Key> keys;
  };
  struct Gesture {
    std::string name;
    float seconds = 1;
    float loopStart = -1;     // where each further round begins; below 0: it ends and keeps its last pose
    bool isRestored = false;  // at its end the figure stands as before and goes on breathing
    std::vector<Track> tracks;
  };

  // Reads the text of a rig file; the base rig named in it is asked for by name. Throws what is wrong with it, with
  // "line:column: " in front.
  static Rig Parse(const std::string& text, const std::function<const Rig&(const std::string&)>& base);
  static const Rig& Get(const std::string& name);  // a baked one, read once

  const Gesture* Find(const std::string& state) const;
  int PartIndex(const std::string& name) const;  // -1 when it has none of that name

  // Where the parts stand `time` seconds into a gesture; without one they keep their place. `middles` has a point for
  // each part.
  struct Placed {
    Affine at;
    float alpha = 1, glow = 0;
  };
  void Pose(const Gesture* gesture, float time, const std::vector<Vec2>& middles, std::vector<Placed>& out) const;

  Vec2 feet;  // the point that stands on the figure's place
  std::vector<Part> parts;
  std::map<std::string, std::string> states;  // animation state -> gesture
  std::map<std::string, Gesture> gestures;
};
