/*
 * Splits at whitespace; a run of blanks yields no empty parts.
 */
#include "engine/words.h"

#include <iterator>

std::vector<std::string> Words(const std::string& text) {
  std::istringstream in(text);
  return {std::istream_iterator<std::string>(in), {}};
}
