/*
 * Replaces the numbered places of a template one argument index after the other, and wraps text in
 * colour markup.
 */
#include "data/tables/string_util.h"

std::string StringUtil::replace(std::string str, const std::vector<TextArgument>& args) {
  for (size_t i = 0; i < args.size(); i++) {
    std::string place = "{" + std::to_string(i) + "}";
    // The search resumes behind the inserted text, so an argument that holds its own place, such
    // as "{0}" for place 0, is not replaced forever.
    for (size_t at = 0; (at = str.find(place, at)) != str.npos; at += args[i].text.size())
      str.replace(at, place.size(), args[i].text);
  }
  return str;
}

std::string StringUtil::substitute(const std::vector<std::string>& rest) {
  // rest[1] fills {0}, rest[2] fills {1}; an empty list gives an empty text, as there is no
  // rest[0] to read.
  return rest.empty() ? "" : replace(rest[0], {rest.begin() + 1, rest.end()});
}

std::string Tinted(const std::string& color, const TextArgument& text) {
  return "<color=" + color + ">" + text.text + "</color>";
}
