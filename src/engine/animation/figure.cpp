#include "engine/animation/figure.h"

#include "engine/graphics/batcher.h"
#include "engine/guard.h"
#include "engine/time.h"

COMPONENT(Figure, "figure");

namespace {
constexpr float flinchSeconds = 0.14f;
constexpr float secondsBetweenFlinches = 0.34f;  // a stream of hits must not make it flicker
}  // namespace

void Figure::OnCreated() {
  Guard("a figure", [&] { moves = &Rig::Get(rig); });
  Show(drawing);
  PlaceMarks();
}

void Figure::Show(const std::string& newDrawing) {
  drawing = newDrawing;
  picture = FindDrawing(drawing);
  parts.clear();
  middles.assign(moves->parts.size(), {});
  if (!picture) return;
  float pixel = picture->view.width / picture->size.x;
  for (const Sprite* sprite : picture->parts) {
    int inRig = moves->PartIndex(sprite->name);
    parts.push_back({sprite, inRig, {}});
    Vec2 middle = sprite->drawn.Center() * pixel;
    if (inRig >= 0)
      middles[size_t(inRig)] = {picture->view.x + middle.x, picture->view.y + picture->view.height - middle.y};
  }
}

// The empty nodes beside the figure belong above its head, however tall it is, unless the prefab places them.
void Figure::PlaceMarks() {
  constexpr std::pair<const char*, float> marks[] = {{"HeadPos", 0.02f}, {"SkillPos", 0.06f}, {"Dizzy", -0.03f}};
  for (auto [name, above] : marks)
    if (Node* mark = node->Parent()->Child(name); mark && mark->position == Vec3{}) mark->position.y = Top() + above;
}

void Figure::Pose(const Rig::Gesture* gesture, float time) {
  static std::vector<Rig::Placed> placed;
  moves->Pose(gesture, time, middles, placed);
  for (Part& part : parts)
    if (part.inRig >= 0) part.placed = placed[size_t(part.inRig)];
}

Vec2 Figure::ToNode(Vec2 point) const {
  if (!picture) return {};
  return Vec2{point.x - moves->feet.x, moves->feet.y - point.y} * Unit();
}

float Figure::Top() const {
  float top = 0;
  for (const Part& part : parts)
    for (const char* name : {"body", "head", "tip"})
      if (part.sprite->name == name) top = std::max(top, part.sprite->drawn.y + part.sprite->drawn.height);
  return picture ? ToNode({0, picture->view.y + picture->view.height}).y + top * worldUnitsPerPixel : 0;
}

// A large figure, which is hit all the time, shows less of it and keeps its face.
float Figure::Smallness() const {
  constexpr float smallHeight = 40;
  return std::max(0.4f, smallHeight / std::max(smallHeight, picture ? picture->size.y : 0));
}

// A tint that only took colours away would turn green figures black.
void Figure::SetColor(Color value) {
  color = {1, 1, 1, value.a};
  flashColor = value;
  flash = value.r < 1 || value.g < 1 || value.b < 1 ? 0.42f * Smallness() : 0;
}

void Figure::Flinch() {
  if (Time::now > flinchedAt + secondsBetweenFlinches) flinchedAt = Time::now;
}

void Figure::Draw(Batcher& batcher, const Affine& place, float alpha) {
  if (!picture || !isEnabled) return;
  alpha *= color.a;
  float flinch = std::clamp(1 - float(Time::now - flinchedAt) / flinchSeconds, 0.f, 1.f),
        squash = 0.2f * flinch * Smallness();
  Affine world = place * Affine{1 + squash, 0, 0, 1 - squash, 0, 0};
  Color cover =
      flinch > 0.5f ? Color{1, 1, 1, 0.75f * Smallness()} : Color{flashColor.r, flashColor.g, flashColor.b, flash};
  DrawHalo(batcher, world, alpha);
  for (const Part& part : parts) {
    Color shown{color.r, color.g, color.b, alpha * part.placed.alpha};
    DrawPart(batcher, world, part, shown, grey ? Shader::Grey : Shader::Colour);
    if (cover.a > 0 && part.sprite->name != "shadow")
      DrawPart(batcher, world, part, cover * Color{1, 1, 1, shown.a}, Shader::Mask);
  }
}

// A warning round the figure's shape, which leaves its face readable.
void Figure::DrawHalo(Batcher& batcher, const Affine& world, float alpha) {
  constexpr float width = 1.1f * worldUnitsPerPixel;
  constexpr Vec2 sides[] = {{width, width}, {-width, width}, {-width, -width}, {width, -width}};
  for (const Part& part : parts)
    if (part.placed.glow > 0)
      for (Vec2 side : sides)
        DrawPart(batcher, world * Affine{1, 0, 0, 1, side.x, side.y}, part,
                 {glowColor.r, glowColor.g, glowColor.b, alpha * part.placed.alpha * part.placed.glow}, Shader::Mask);
}

void Figure::DrawPart(Batcher& batcher, const Affine& world, const Part& part, Color shown, Shader shader) {
  if (shown.a <= 0) return;
  // The canvas counts down, sprites count up: the part is turned over, posed on the canvas and turned back.
  float unit = Unit();
  Vec2 origin = ToNode({0, 0});
  Affine canvas = world * Affine{unit, 0, 0, -unit, origin.x, origin.y};
  constexpr Affine over{1, 0, 0, -1, 0, 0};
  const Rect& view = picture->view;
  batcher.Draw(canvas * part.placed.at * over, {view.x, -view.y - view.height, view.width, view.height}, *part.sprite,
               shown, shader);
}
