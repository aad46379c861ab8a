/*
 * Shows a drawing made of several sprites, each moved by the part of a rig that has its name. Show
 * looks these parts up, Pose copies their current placement in, and Draw puts them on the screen
 * in the order of the drawing. Without a drawing there are no parts, and nothing is shown.
 */
#include "engine/figure.h"

COMPONENT(Figure, "figure");

void Figure::OnCreated() {
  // Must come first: Show looks up parts in the rig, and PlaceMarks measures what Show has found.
  moves = &Rig::Get(rig);
  Show(drawing);
  PlaceMarks();
}

void Figure::Show(const std::string& newDrawing) {
  drawing = newDrawing;
  picture = FindDrawing(drawing);
  parts.clear();
  if (!picture) return;
  for (const Sprite* part : picture->parts) parts.push_back({part, moves->PartIndex(part->name), {}});
}

// The empty nodes beside the figure belong above its head, however tall it is, unless the prefab places them.
void Figure::PlaceMarks() {
  constexpr std::pair<const char*, float> marks[] = {{"HeadPos", 0.02f}, {"SkillPos", 0.06f}, {"Dizzy", -0.03f}};
  for (auto [name, above] : marks)
    if (Node* mark = node->Parent()->Child(name); mark && mark->position == Vec3{}) mark->position.y = Top() + above;
}

void Figure::Pose(const std::vector<Rig::Placed>& placed) {
  // Parts that the rig does not know keep the placement they began with.
  for (Part& part : parts)
    if (part.inRig >= 0) part.placed = placed[size_t(part.inRig)];
}

// Puts the feet of the rig at the origin and turns y round, as the canvas counts down and the node
// up.
Vec2 Figure::ToNode(Vec2 point) const {
  if (!picture) return {};
  return Vec2{point.x - moves->feet.x, moves->feet.y - point.y} * Unit();
}

float Figure::Top() const {
  float top = 0;
  for (const Part& part : parts)
    for (const char* name : {"body", "head", "tip"})
      if (part.sprite->name == name) top = std::max(top, part.sprite->drawn.y + part.sprite->drawn.height);
  // The sprites are measured in pixels from the lower edge of the drawing, so the height of that
  // edge above the feet is added.
  return picture ? ToNode({0, picture->view.y + picture->view.height}).y + top * worldUnitsPerPixel : 0;
}

void Figure::Draw(Batcher& batcher, const Affine& world, float alpha) {
  if (!picture || !isEnabled) return;
  // The canvas counts down, sprites count up: each part is turned over, posed on the canvas and turned back.
  float unit = Unit();
  Vec2 origin = ToNode({0, 0});
  Affine canvas = world * Affine{unit, 0, 0, -unit, origin.x, origin.y};
  constexpr Affine over{1, 0, 0, -1, 0, 0};
  const Rect& view = picture->view;
  // The view turned over: y from 10 to 60 becomes -60 to -10.
  Rect whole{view.x, -view.y - view.height, view.width, view.height};
  for (const Part& part : parts) {
    float opacity = color.a * alpha * part.placed.alpha;
    if (opacity <= 0) continue;
    Affine at = canvas * part.placed.at * over;
    batcher.Draw(at, whole, *part.sprite, {color.r, color.g, color.b, opacity}, grey ? Shader::Grey : Shader::Colour);
    // Draws the same shape once more in one colour on top, as strongly as amount says.
    auto cover = [&](Color with, float amount) {
      if (amount > 0) batcher.Draw(at, whole, *part.sprite, {with.r, with.g, with.b, opacity * amount}, Shader::Mask);
    };
    cover(glowColor, part.placed.glow);
    if (part.sprite->name != "shadow") cover(flashColor, flash);
  }
}
