/*
 * Draws a sprite into its node's rectangle: whole, sliced, tiled, or partly filled as a bar or a
 * dial. Draw picks the way; partly filled pictures go to DrawFilled, which hands round fills to
 * DrawSector and sprites with borders to DrawShortened, and cuts the rest itself. A sprite's drawn
 * rectangle is the part of its full size that its uv covers, so cutting has to convert between
 * node, sprite and texture coordinates.
 */
#include "engine/ui/image.h"

#include "engine/graphics/batcher.h"
#include "engine/words.h"

COMPONENT(Image, "image");

namespace {
// The largest rectangle of the sprite's shape inside another one.
Rect FitInto(Rect rect, Vec2 shape) {
  // The smaller ratio wins: a 200 by 100 sprite in a 100 by 100 rectangle gets min(0.5, 1),
  // becomes 100 by 50 and has 25 free above and below.
  float scale = std::min(rect.width / shape.x, rect.height / shape.y);
  Vec2 size = shape * scale;
  return {rect.x + (rect.width - size.x) / 2, rect.y + (rect.height - size.y) / 2, size.x, size.y};
}
}  // namespace

bool ParseField(const std::string& text, ImageType& value) {
  return ParseName(text, value, {"simple", "sliced", "tiled", "filled"});
}
bool ParseField(const std::string& text, FillMethod& value) {
  return ParseName(text, value, {"right", "left", "up", "down", "clockwise", "counterclockwise"});
}

void Image::OnCreated() {
  if (node->Size() == Vec2{}) SetNativeSize();
}

void Image::SetNativeSize() {
  if (sprite) node->SetSize(sprite->size);
}

void Image::Draw(Batcher& batcher, const Affine& world, float alpha) {
  Rect rect = node->LocalRect();
  if (!isEnabled || color.a * alpha <= 0 || rect.width <= 0 || rect.height <= 0) return;
  Color shown{color.r, color.g, color.b, color.a * alpha};
  if (!sprite) return batcher.Fill(world, rect, shown);
  Shader shader = grey ? Shader::Grey : Shader::Colour;
  if (type == ImageType::Sliced) return batcher.DrawSliced(world, rect, *sprite, 1, shown, shader);
  if (type == ImageType::Tiled) return batcher.DrawTiled(world, rect, *sprite, 1, shown, shader);
  if (keepsShape) rect = FitInto(rect, sprite->size);
  // A full picture without borders falls through to the plain draw; one with borders must not, or
  // its ends would be stretched.
  if (type == ImageType::Filled && (fillAmount < 1 || sprite->border.Any()))
    return DrawFilled(batcher, world, rect, shown);
  batcher.Draw(world, rect, *sprite, shown, shader);
}

void Image::DrawFilled(Batcher& batcher, const Affine& world, Rect rect, Color shown) {
  float amount = std::max(fillAmount, 0.f);
  if (amount == 0) return;
  // Relies on the order of the enum, where the two round methods come last.
  if (fill >= FillMethod::Clockwise) return DrawSector(batcher, world, rect, shown);
  if (sprite->border.Any()) return DrawShortened(batcher, world, rect, shown);
  // The share of the whole picture that is seen, then of its drawn part.
  Rect part{0, 0, 1, 1};
  if (fill == FillMethod::Right || fill == FillMethod::Left) part.width = amount;
  if (fill == FillMethod::Up || fill == FillMethod::Down) part.height = amount;
  if (fill == FillMethod::Left) part.x = 1 - amount;
  if (fill == FillMethod::Down) part.y = 1 - amount;
  Vec2 size = sprite->size;
  // Cuts the share down to the drawn part, in sprite units. With a width of 100, drawn from 10 to
  // 90, and Right at 0.5, left is 10 and right is 50; in a node 200 wide that is 80 units,
  // starting at 20.
  float left = std::max(part.x * size.x, sprite->drawn.x), bottom = std::max(part.y * size.y, sprite->drawn.y);
  float right = std::min((part.x + part.width) * size.x, sprite->drawn.x + sprite->drawn.width);
  float top = std::min((part.y + part.height) * size.y, sprite->drawn.y + sprite->drawn.height);
  // The share can end within the empty margin: at 0.05 in the same example right is 5, and there
  // is nothing to draw.
  if (right <= left || top <= bottom) return;
  Rect local{rect.x + left / size.x * rect.width, rect.y + bottom / size.y * rect.height,
             (right - left) / size.x * rect.width, (top - bottom) / size.y * rect.height};
  Vec2 texel{sprite->uv.width / sprite->drawn.width, sprite->uv.height / sprite->drawn.height};
  Rect uv{sprite->uv.x + (left - sprite->drawn.x) * texel.x, sprite->uv.y + (bottom - sprite->drawn.y) * texel.y,
          (right - left) * texel.x, (top - bottom) * texel.y};
  batcher.Quad(world, local, *sprite->texture, uv, shown, grey ? Shader::Grey : Shader::Colour);
}

// A bar with round ends keeps them.
void Image::DrawShortened(Batcher& batcher, const Affine& world, Rect rect, Color shown) {
  float amount = std::max(fillAmount, 0.f);
  bool isAcross = fill == FillMethod::Right || fill == FillMethod::Left;
  Vec2 lost = isAcross ? Vec2{rect.width * (1 - amount), 0} : Vec2{0, rect.height * (1 - amount)};
  // Left and Down keep the far end in place: at 0.25 a bar 200 wide loses 150 and starts 150
  // further right.
  if (fill == FillMethod::Left) rect.x += lost.x;
  if (fill == FillMethod::Down) rect.y += lost.y;
  rect.width -= lost.x, rect.height -= lost.y;
  batcher.DrawSliced(world, rect, *sprite, 1, shown, grey ? Shader::Grey : Shader::Colour);
}

// A slice of cake, in eight pieces of a quarter each cut by the ray that ends it.
void Image::DrawSector(Batcher& batcher, const Affine& world, Rect rect, Color shown) {
  auto onEdge = [](float turn) {  // the point of the square -1 … 1 that a ray from its middle meets
    // Sine for x and cosine for y put turn 0 at the top and 0.25 at the right, so turns grow
    // clockwise.
    float x = std::sin(turn * 2 * 3.14159265f), y = std::cos(turn * 2 * 3.14159265f);
    float far = std::max(std::abs(x), std::abs(y));
    return Vec2{x / far, y / far};
  };
  auto corner = [&](Vec2 at) {
    // Mirrors the point before its texture place is worked out, so the slice turns the other way
    // but the picture isn't mirrored.
    if (fill == FillMethod::Counterclockwise) at.x = -at.x;
    Vec2 share{(at.x + 1) / 2, (at.y + 1) / 2};
    Vec2 inDrawn{(share.x * sprite->size.x - sprite->drawn.x) / sprite->drawn.width,
                 (share.y * sprite->size.y - sprite->drawn.y) / sprite->drawn.height};
    // Points in the empty margin move to the edge of the drawn part, which keeps uv within the
    // sprite's own area.
    inDrawn = {std::clamp(inDrawn.x, 0.f, 1.f), std::clamp(inDrawn.y, 0.f, 1.f)};
    Vertex vertex;
    share = {(sprite->drawn.x + inDrawn.x * sprite->drawn.width) / sprite->size.x,
             (sprite->drawn.y + inDrawn.y * sprite->drawn.height) / sprite->size.y};
    vertex.position = world.Apply({rect.x + share.x * rect.width, rect.y + share.y * rect.height});
    vertex.uv = {sprite->uv.x + inDrawn.x * sprite->uv.width, sprite->uv.y + inDrawn.y * sprite->uv.height};
    PutColor(shown, false, vertex.color);
    return vertex;
  };
  float end = std::min(fillAmount, 1.f);
  // Each eighth stays within one side of the square, so its outer edge is straight. An amount of
  // 0.3 gives pieces ending at 0.125, 0.25 and 0.3.
  for (float from = 0; from < end; from += 0.125f) {
    float to = std::min(from + 0.125f, end);
    Vertex corners[4] = {corner({}), corner(onEdge(from)), corner(onEdge(to)), corner({})};
    batcher.Quad(corners, *sprite->texture, grey ? Shader::Grey : Shader::Colour);
  }
}
