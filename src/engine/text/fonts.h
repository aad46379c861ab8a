// The baked fonts, with a fall-back for every character. A missing font is a log line; the next one is taken.
#pragma once
#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb.h>

#include <set>
#include <string>

enum class FontKind { Body, Title };

// One opened font. Its shaper measures in thousandths of the font size.
struct FontFace {
  FT_Face face = nullptr;
  hb_font_t* shaper = nullptr;
  int index = 0;  // its place among all opened fonts
  bool Has(char32_t c) const { return FT_Get_Char_Index(face, c) != 0; }
};

std::set<std::string> FontFileNames();

// The first font of this kind that has the character, else the first one at all; none where no font is baked.
const FontFace* FontFor(FontKind kind, bool bold, char32_t c);
const FontFace* FontAt(int index);

// Chinese, Japanese and Korean share characters but draw them differently: "ja", "ko", "zh-Hans" or "zh-Hant".
void SetTextRegion(const std::string& region);
// Grows with every change of the region: labels made before are laid out anew.
int TextRegionChanges();
