/*
 * Lays out a label's text, turns it into letter quads and draws them. Draw asks TextCorner, which
 * asks Layout, so a stale translation or layout is renewed before the letters are looked at. The
 * layout, in units, is kept while what it was made from stays equal; the letters, in window
 * pixels, are kept while look, letter pictures and, within limits, scale do. Colours are chosen at
 * each draw and need neither made again. A shared count of translations, compared with the label's
 * own, shows when its key must be translated anew.
 */
#include "engine/ui/text.h"

#include "engine/graphics/batcher.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "engine/text/letter_pictures.h"
#include "engine/words.h"

COMPONENT(Text, "text");

namespace {
std::map<std::string, TextLook>& Looks() {
  static std::map<std::string, TextLook> looks;
  return looks;
}
std::string (*translator)(const std::string&) = nullptr;
int translations = 0;
}  // namespace

bool ParseField(const std::string& text, FontKind& value) { return ParseName(text, value, {"body", "title"}); }
bool ParseField(const std::string& text, TextAlign& value) {
  return ParseName(text, value, {"left", "center", "right"});
}
bool ParseField(const std::string& text, TextVertical& value) {
  return ParseName(text, value, {"top", "middle", "bottom"});
}

void Text::AddLook(const std::string& name, const TextLook& look) { Looks()[name] = look; }
void Text::SetTranslator(std::string (*translate)(const std::string&)) { translator = translate; }
void Text::TranslationsChanged() { translations++; }

void Text::BindFields(FieldBinder& bind) {
  std::string style;
  bind("style", style);
  // The style must come first: it replaces the whole look, and the fields bound below then change
  // single parts of it.
  if (auto found = Looks().find(style); found != Looks().end()) look = found->second;
  else if (!style.empty()) LogError("no text style " + style);
  bind("font, bold, fontSize, color, outline, outlineColor, shadow, shadowColor", look.font, look.bold, look.size,
       look.color, look.outline, look.outlineColor, look.shadow, look.shadowColor);
  bind("text, key, align, vertical, rich, lines, shrink", text, key, align, vertical, rich, lines, shrink);
  // wrap="480" says where to break, wrap="0" not to.
  wrapWidth = -1;
  bind("wrap", wrapWidth);
  wrap = wrapWidth != 0;
  wrapWidth = std::max(wrapWidth, 0.f);
  color = look.color;
}

void Text::OnCreated() {
  if (text.empty()) Translate();
}
void Text::OnShown() { Translate(); }

// A text that somebody put in place of the last translation is kept, but the count is still noted.
// On the first time, at -1, the key wins over whatever stands in text. Without a translator
// nothing is noted, so a later call tries again.
void Text::Translate() {
  if (key.empty() || !translator || translation == translations) return;
  bool isReplaced = translation >= 0 && text != translated;
  translation = translations;
  if (!isReplaced) text = translated = translator(key);
}

void Text::ShowKey(const std::string& newKey) {
  key = newKey;
  translation = -1;
  Translate();
}

TextForm Text::Form() {
  return {.font = look.font,
          .size = look.size,
          .bold = look.bold,
          .align = align,
          .width = wrap ? Room().x : 0,
          .maxLines = lines};
}

const TextLayout& Text::Layout() {
  if (!key.empty() && translation != translations) Translate();
  // Whatever moves letters must be part of this comparison. Outline, shadow and colours are not:
  // Draw compares the look by itself.
  Made wanted{Output(), Form(), Room(), rich, TextRegionChanges()};
  if (isMade && made == wanted) return layout;
  made = wanted;
  isMade = true;
  layoutCount++;
  letters.clear();
  // Any scale counts as far from 0, so the next Draw has to make the letters again.
  lettersScale = 0;
  StyledText styled = rich ? ReadRichText(made.text) : ReadPlainText(text);
  auto isTooLarge = [&] {
    return (wanted.room.y > 0 && layout.size.y > wanted.room.y + 1) ||
           (wanted.room.x > 0 && layout.size.x > wanted.room.x + 1);
  };
  // Smaller letters before lost ones: words and lines are only cut at the smallest size.
  for (float share = 1;; share -= 0.08f) {
    // With shrink at 0.7 the shares are 1, 0.92, 0.84 and 0.76, the last because 0.68 would be
    // below the limit. A node without a size has nothing to fit into, so its first try is final.
    bool isLast = share - 0.08f < shrink || (wanted.room.x <= 0 && wanted.room.y <= 0);
    TextForm form = wanted.form;
    form.size *= share;
    StyledText smaller = styled;
    for (TextStyle& style : smaller.styles) style.size *= share;
    // Without the limit the layout counts the lines that the text really needs, which is what
    // hasTooManyLines compares.
    if (!isLast) form.maxLines = 0;
    layout = LayOutText(smaller, form);
    bool hasTooManyLines = wanted.form.maxLines > 0 && layout.lines > wanted.form.maxLines;
    if (isLast || (!isTooLarge() && !hasTooManyLines && !layout.isWordCut)) return layout;
  }
}

// Measured at full size, before any shrinking, and without touching the kept layout or letters.
Vec2 Text::PreferredSize() {
  TextForm form = Form();
  return LayOutText(rich ? ReadRichText(Output()) : ReadPlainText(text), form).size;
}

Vec2 Text::TextCorner() {
  Rect rect = node->LocalRect();
  // This call also brings made up to date, which is read for the width below.
  Vec2 size = Layout().size;
  float across = align == TextAlign::Left ? 0 : align == TextAlign::Center ? 0.5f : 1;
  float down = vertical == TextVertical::Top ? 0 : vertical == TextVertical::Middle ? 0.5f : 1;
  // The layout aligns its lines within the width they are broken at.
  float width = std::max(made.form.width, size.x);
  // A centred text broken at 480 in a node 200 wide starts 140 left of it. Unbroken and 120 wide,
  // it starts 40 inside.
  return {rect.x + (rect.width - width) * across, rect.y + rect.height - (rect.height - size.y) * down};
}

void Text::PutPart(decltype(Letter::part) part, float scale, float outline, Vec2 offset) {
  for (const PlacedLetter& letter : layout.letters) {
    Vec2 at = (letter.at + offset) * scale;
    // The whole pixel places the quad and the fraction goes into the picture: at 10.3 the quad
    // starts from 10 and the letter is asked for at 0.3. Heights are just rounded.
    float left = std::floor(at.x);
    const LetterPicture& picture =
        PictureOfLetter(letter.font, letter.glyph, letter.size * scale, outline * scale, at.x - left);
    if (!picture.texture) continue;
    Rect pixels = picture.pixels;
    pixels.x += left;
    pixels.y += std::round(at.y);
    letters.push_back({picture.texture, picture.uv, pixels, letter.style, part});
  }
}

void Text::PutLetters(float scale) {
  lettersScale = scale;
  lettersLook = look;
  // When the textures fill up on the way, the first letters are void: once more.
  for (int tries = 0; tries < 2; tries++) {
    lettersBegun = LetterPicturesBegun();
    letters.clear();
    // Later quads cover earlier ones, hence shadow, outline, fill. The shadow takes the outline's
    // width too, so it fits the outlined letter.
    if (look.shadow != Vec2{}) PutPart(Letter::Shadow, scale, look.outline, look.shadow);
    if (look.outline > 0) PutPart(Letter::Outline, scale, look.outline, {});
    PutPart(Letter::Fill, scale, 0, {});
    // If the second try is overtaken as well, lettersBegun stays behind the count and the next
    // Draw starts over.
    if (lettersBegun == LetterPicturesBegun()) return;
  }
}

Color Text::ColorOf(const Letter& letter) const {
  auto faded = [&](Color c) { return Color{c.r, c.g, c.b, c.a * color.a}; };
  if (letter.part == Letter::Shadow) return faded(look.shadowColor);
  if (letter.part == Letter::Outline) return faded(look.outlineColor);
  const TextStyle& style = layout.styles[letter.style];
  return style.hasColor ? faded(style.color) : color;
}

void Text::Draw(Batcher& batcher, const Affine& world, float alpha) {
  // An empty text with a key must go on, as Layout may be what translates it.
  if (text.empty() && key.empty()) return;
  Vec2 corner = TextCorner();
  Affine toPixels = Screen::ToPixels() * world;
  // A card on edge has no width, but its letters still have their size.
  float scale = std::max(Length({toPixels.a, toPixels.b}), Length({toPixels.c, toPixels.d}));
  if (scale <= 0) return;
  // Letters are drawn at their real size. While a size is changing, those of a few fixed sizes are stretched.
  float before = std::exchange(lastScale, scale);
  bool isSteady = scale == before;
  bool isFar = scale > lettersScale * 1.5f || scale < lettersScale * 0.6f;
  if (lettersBegun != LetterPicturesBegun() || look != lettersLook || isFar || (isSteady && scale != lettersScale))
    PutLetters(isSteady || before == 0 ? scale : std::exp2(std::round(std::log2(scale) * 2) / 2));

  Affine place = world * Affine{1, 0, 0, 1, corner.x, corner.y};
  float unit = 1 / lettersScale;
  // True only without turning or stretching, when one pixel of a letter's picture falls on one
  // pixel of the window.
  bool isUpright = toPixels == Affine{lettersScale, 0, 0, lettersScale, toPixels.tx, toPixels.ty};
  if (isUpright) {
    // On whole pixels, or the letters would blur.
    Vec2 at = toPixels.Apply(corner);
    Vec2 snapped = Screen::ToPixels().Inverse().Apply({std::round(at.x), std::round(at.y)});
    place.tx = snapped.x, place.ty = snapped.y;
  }
  // The letters' rectangles are in pixels, so they are brought back to units before the label's
  // own place applies.
  place = place * Affine{unit, 0, 0, unit, 0, 0};
  for (const Letter& letter : letters) {
    Color shown = ColorOf(letter);
    shown.a *= alpha;
    batcher.Quad(place, letter.pixels, *letter.texture, letter.uv, shown, isUpright ? Shader::Sharp : Shader::Colour);
  }
}
