/*
 * Turns the text of a rig into parts and gestures, and a gesture into the pose of each part at a
 * moment. Parse leaves the text to RigReader, which starts from a copy of the base rig and lets
 * each element add to it or override it, in the order of the text. Get keeps the rigs it has read.
 * Pose relies on what the reader enforces: parents come before their children, and no track is
 * empty.
 */
#include "engine/animation/rig.h"

#include <pugixml.hpp>

#include "engine/storage/resources.h"
#include "engine/words.h"

namespace {
// Counts lines and columns from 1. In "ab", a line break and "cd", the offset 4 gives 2:2, as the
// break lies at 2 and 4 - 2 is the column. An offset outside the text is drawn to its nearer end.
[[noreturn]] void Refuse(const std::string& text, ptrdiff_t at, const std::string& why) {
  size_t end = std::min(text.size(), size_t(std::max<ptrdiff_t>(at, 0)));
  size_t line = size_t(std::count(text.begin(), text.begin() + ptrdiff_t(end), '\n')) + 1;
  size_t start = end == 0 ? std::string::npos : text.rfind('\n', end - 1);
  size_t column = start == std::string::npos ? end + 1 : end - start;
  throw std::runtime_error(std::to_string(line) + ":" + std::to_string(column) + ": " + why);
}

// "seconds:x", "seconds:x,y", with an easing mark at the end.
bool ReadKey(const std::string& word, Rig::Key& key) {
  char* end;
  key.time = std::strtof(word.c_str(), &end);
  if (end == word.c_str() || *end != ':') return false;
  const char* start = end + 1;
  // A single number serves both axes, so "0.2:1.5" scales evenly.
  key.value.x = key.value.y = std::strtof(start, &end);
  if (end == start) return false;
  if (*end == ',') {
    start = end + 1;
    key.value.y = std::strtof(start, &end);
    if (end == start) return false;
  }
  // strchr also finds the closing zero, so without the first test a key that has no mark would be
  // read beyond its end.
  if (*end && std::strchr("<>!=", *end)) key.ease = *end++;
  return *end == 0;
}

Vec2 ReadPoint(const char* text) {
  Vec2 p;
  std::sscanf(text, "%f %f", &p.x, &p.y);
  return p;
}

float Eased(float t, char ease) {
  switch (ease) {
    case '<':
      return t * t;
    case '>':
      return 1 - (1 - t) * (1 - t);
    case '=':
      return t < 1 ? 0.f : 1.f;
    case '!': {
      float back = t - 1;
      return 1 + back * back * (2.7f * back + 1.7f);
    }
    default:
      return SmoothStep(t);
  }
}

// The keys must not be empty. Before the first and after the last, that key's value holds. Between
// two, the ease of the coming one counts: from 0 at 1 s to 10 at 2 s with '<', 1.5 s gives 0.5 *
// 0.5 * 10 = 2.5.
Vec2 ValueAt(const std::vector<Rig::Key>& keys, float time) {
  size_t next = 0;
  while (next < keys.size() && keys[next].time <= time) ++next;
  if (next == 0) return keys.front().value;
  if (next == keys.size()) return keys.back().value;
  const Rig::Key &from = keys[next - 1], &to = keys[next];
  return from.value + (to.value - from.value) * Eased((time - from.time) / (to.time - from.time), to.ease);
}

constexpr std::pair<const char*, Rig::Motion> motions[] = {{"move", Rig::Motion::Move},
                                                           {"turn", Rig::Motion::Turn},
                                                           {"scale", Rig::Motion::Scale},
                                                           {"alpha", Rig::Motion::Alpha},
                                                           {"glow", Rig::Motion::Glow}};

class RigReader {
 public:
  RigReader(const std::string& text, const std::function<const Rig&(const std::string&)>& base) : text(text) {
    pugi::xml_document document;
    auto result = document.load_buffer(text.data(), text.size());
    if (!result) Refuse(text, result.offset, result.description());
    pugi::xml_node root = document.child("rig");
    if (!root) Refuse(text, 0, "a rig file holds a <rig>");
    // A copy, so the base stays as it was. It must be in place before the children are read, which
    // look up its parts and gestures by name.
    if (auto from = root.attribute("from")) rig = base(from.value());
    if (auto feet = root.attribute("feet")) rig.feet = ReadPoint(feet.value());
    for (pugi::xml_node node : root.children()) {
      std::string kind = node.name();
      if (kind == "part") ReadPart(node);
      else if (kind == "gesture") ReadGesture(node);
      else if (node.type() == pugi::node_element) Refuse(text, node.offset_debug(), "unknown element " + kind);
    }
  }
  Rig rig;

 private:
  void AllowOnly(pugi::xml_node node, std::initializer_list<std::string_view> names) {
    for (auto attribute : node.attributes())
      if (std::find(names.begin(), names.end(), attribute.name()) == names.end())
        Refuse(text, node.offset_debug(), "a " + std::string(node.name()) + " has no " + attribute.name());
  }

  // A name that the base already has keeps its index, since the copied tracks refer to parts by
  // index. Attributes left out keep their values.
  void ReadPart(pugi::xml_node node) {
    AllowOnly(node, {"name", "on", "pivot", "alpha"});
    std::string name = node.attribute("name").value(), parent = node.attribute("on").value();
    int index = rig.PartIndex(name);
    if (index < 0) {
      index = int(rig.parts.size());
      rig.parts.push_back({name});
    }
    if (auto pivot = node.attribute("pivot")) rig.parts[size_t(index)].pivot = ReadPoint(pivot.value());
    if (auto alpha = node.attribute("alpha")) rig.parts[size_t(index)].alpha = alpha.as_float();
    if (parent.empty()) return;
    int on = rig.PartIndex(parent);
    // Pose runs through the parts once and needs the parent's result by then. This also rules out
    // circles.
    if (on < 0 || on >= index) Refuse(text, node.offset_debug(), "\"" + parent + "\" is no earlier part");
    rig.parts[size_t(index)].parent = on;
  }

  // A gesture starts from the base rig's gesture of the same name, or from the one it names: at another speed, with
  // some tracks replaced.
  void ReadGesture(pugi::xml_node node) {
    AllowOnly(node, {"name", "from", "seconds", "loop", "restored", "states"});
    Rig::Gesture gesture;
    std::string name = node.attribute("name").value(), from = node.attribute("from").as_string(name.c_str());
    // A new name without `from` starts with an empty gesture of one second.
    if (auto found = rig.gestures.find(from); found != rig.gestures.end()) gesture = found->second;
    else if (from != name) Refuse(text, node.offset_debug(), "no gesture " + from);
    float seconds = node.attribute("seconds").as_float(gesture.seconds);
    if (seconds <= 0) Refuse(text, node.offset_debug(), "a gesture takes some seconds");
    // The copied times are stretched by new over old length, so this must come before
    // gesture.seconds changes: from 1 s to 0.5 s, a key at 0.8 moves to 0.4. The loop and keys
    // given in this element are in the new seconds already.
    for (Rig::Track& track : gesture.tracks)
      for (Rig::Key& key : track.keys) key.time *= seconds / gesture.seconds;
    if (gesture.loopStart > 0) gesture.loopStart *= seconds / gesture.seconds;
    gesture.seconds = seconds;
    gesture.loopStart = node.attribute("loop").as_float(gesture.loopStart);
    gesture.isRestored = node.attribute("restored").as_bool(gesture.isRestored);
    gesture.name = name;
    for (pugi::xml_node part : node.children())
      if (part.type() == pugi::node_element) ReadTracks(part, gesture);
    // States hold the gesture's name, so a derived rig that replaces a gesture also changes what
    // the inherited states play.
    for (const std::string& state : Words(node.attribute("states").value())) rig.states[state] = gesture.name;
    rig.gestures[gesture.name] = std::move(gesture);
  }

  void ReadTracks(pugi::xml_node node, Rig::Gesture& gesture) {
    int part = rig.PartIndex(node.name());
    if (part < 0) Refuse(text, node.offset_debug(), std::string("no part ") + node.name());
    for (auto attribute : node.attributes()) {
      auto motion = std::find_if(std::begin(motions), std::end(motions),
                                 [&](auto& m) { return std::string(m.first) == attribute.name(); });
      if (motion == std::end(motions))
        Refuse(text, node.offset_debug(), std::string("parts have no ") + attribute.name());
      Rig::Track track{part, motion->second, {}};
      for (const std::string& word : Words(attribute.value())) {
        Rig::Key key;
        if (!ReadKey(word, key) || (!track.keys.empty() && key.time <= track.keys.back().time))
          Refuse(text, node.offset_debug(), "\"" + word + "\" is no key, or not a later one");
        track.keys.push_back(key);
      }
      // Keeps one track for each part and motion. An empty attribute, such as turn="", takes the
      // inherited track away and adds none.
      std::erase_if(gesture.tracks, [&](auto& t) { return t.part == track.part && t.motion == track.motion; });
      if (!track.keys.empty()) gesture.tracks.push_back(std::move(track));
    }
  }

  const std::string& text;
};
}  // namespace

Rig Rig::Parse(const std::string& text, const std::function<const Rig&(const std::string&)>& base) {
  return RigReader(text, base).rig;
}

const Rig& Rig::Get(const std::string& name) {
  static std::map<std::string, Rig> rigs;
  auto found = rigs.find(name);
  if (found != rigs.end()) return found->second;
  auto text = ReadResource("Rigs/" + name);
  if (!text) throw std::runtime_error("there is no rig " + name);
  // Parse runs before the entry is made, so a rig that fails leaves none behind. It may come back
  // to Get for the base; references into a map outlast such insertions.
  return rigs[name] = Parse(*text, Get);
}

const Rig::Gesture* Rig::Find(const std::string& state) const {
  auto found = states.find(state);
  // ReadGesture stores a gesture for each state it enters, so at() finds it.
  return found == states.end() ? nullptr : &gestures.at(found->second);
}

int Rig::PartIndex(const std::string& name) const {
  for (size_t i = 0; i < parts.size(); ++i)
    if (parts[i].name == name) return int(i);
  return -1;
}

void Rig::Pose(const Gesture* gesture, float time, const std::vector<Vec2>& middles, std::vector<Placed>& out) const {
  struct Local {
    Vec2 move, scale{1, 1};
    float turn = 0, alpha = 1, glow = 0;
  };
  static std::vector<Local> locals;
  locals.assign(parts.size(), {});
  for (size_t i = 0; i < parts.size(); ++i) locals[i].alpha = parts[i].alpha;
  if (gesture)
    for (const Track& track : gesture->tracks) {
      Vec2 value = ValueAt(track.keys, time);
      Local& local = locals[size_t(track.part)];
      switch (track.motion) {
        case Motion::Move:
          local.move = value;
          break;
        case Motion::Turn:
          local.turn = value.x;
          break;
        case Motion::Scale:
          local.scale = value;
          break;
        case Motion::Alpha:
          local.alpha = value.x;
          break;
        case Motion::Glow:
          local.glow = value.x;
          break;
      }
    }
  out.resize(parts.size());
  for (size_t i = 0; i < parts.size(); ++i) {
    const Local& local = locals[i];
    // Brings the pivot to the origin, scales and turns there, and sets it down at its moved place:
    // with a move of (0, 5), a pivot at (10, 20) lands on (10, 25), whatever the turn.
    Vec2 pivot = parts[i].pivot ? *parts[i].pivot : middles[i], place = pivot + local.move;
    Affine at = Placement({place.x, place.y, 0}, {0, 0, local.turn}, {local.scale.x, local.scale.y, 1}) *
                Affine{1, 0, 0, 1, -pivot.x, -pivot.y};
    out[i] = {at, local.alpha, local.glow};
    if (parts[i].parent < 0) continue;
    const Placed& parent = out[size_t(parts[i].parent)];
    // The part's own motion comes first, then what its parent has gathered. Alphas of 0.5 and 0.5
    // give 0.25, while of two glows the stronger counts.
    out[i] = {parent.at * at, parent.alpha * local.alpha, std::max(parent.glow, local.glow)};
  }
}
