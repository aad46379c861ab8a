// Places the letters of a text: fonts, marks that stand above each other, line breaks of every language, alignment.
#pragma once
#include "engine/text/fonts.h"
#include "engine/text/rich_text.h"

enum class TextAlign : uint8_t { Left, Center, Right };

struct TextForm {
  FontKind font = FontKind::Body;
  float size = 24;
  bool bold = false;
  TextAlign align = TextAlign::Left;
  float width = 0;          // lines are broken to stay below it; 0: only where the text says so
  float lineHeight = 1.3f;  // in font sizes
  int maxLines = 0;         // 0: as many as it takes; what does not fit ends in "…"
  bool operator==(const TextForm&) const = default;
};

struct PlacedLetter {
  Vec2 at;  // its origin on the base line, from the upper left corner of the text; y points up, so it is below 0
  float size = 0;
  int font = 0;  // its place among the opened fonts
  uint32_t glyph = 0;
  uint32_t character = 0;  // its place in the text as written
  uint16_t style = 0;
  float advance = 0;
};

struct TextLayout {
  std::vector<PlacedLetter> letters;
  std::vector<TextStyle> styles;
  Vec2 size;  // of all lines
  int lines = 0;
  bool isCut = false;      // some lines did not fit
  bool isWordCut = false;  // a word is wider than a line, and goes on in the next
};

TextLayout LayOutText(const StyledText& text, const TextForm& form);
