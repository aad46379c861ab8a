// Fills the numbered places of a text: "{0} of {1}".
#pragma once
#include <string>
#include <vector>

// A value for a place, written as text.
struct TextArgument {
  std::string text;
  TextArgument(std::string value) : text(std::move(value)) {}
  TextArgument(const char* value) : text(value) {}
  template <class T>
  requires std::is_integral_v<T> TextArgument(T value) : text(std::to_string(value)) {}
};

struct StringUtil {
  // One after the other: what an earlier argument brings in is searched for later places. Names and words of other
  // players therefore come last.
  static std::string replace(std::string str, const std::vector<TextArgument>& args);
  // The template comes first, its values after it.
  static std::string substitute(const std::vector<std::string>& rest);
};

// Marked up for a label, in a colour such as "#rrggbb".
std::string Tinted(const std::string& color, const TextArgument& text);
