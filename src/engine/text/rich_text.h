// Text with markup: <color=#RRGGBB>, <color=#RRGGBBAA>, <color=blue>, <size=24>, <b>, each closed by its own end tag,
// nested as you like; <quad size=30 /> leaves room for a picture. Whatever is no tag stays in the text.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry.h"

// How a stretch of characters looks. Without a colour or size of its own it takes the label's.
struct TextStyle {
  bool hasColor = false;
  bool bold = false;
  Color color;
  float size = 0;
  bool operator==(const TextStyle&) const = default;
};

struct StyledText {
  std::u32string characters;
  std::vector<uint16_t> style;   // for every character its place in styles
  std::vector<uint32_t> source;  // for every character its place, counted in characters, in the text as written
  std::vector<TextStyle> styles{1};
};

StyledText ReadRichText(std::string_view text);
// Every character as it stands: for names and words that other people wrote.
StyledText ReadPlainText(std::string_view text);

// Broken UTF-8 gives U+FFFD, never an error.
std::u32string DecodeUtf8(std::string_view text);
std::string EncodeUtf8(std::u32string_view text);

// "#RRGGBB", "#RRGGBBAA" or a colour's name.
bool ReadColor(std::string_view text, Color& color);
