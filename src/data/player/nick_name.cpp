#include "data/player/nick_name.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

namespace {
// What is seen, without the marks of markup and of places in texts.
bool MayStandInName(UChar32 c) { return u_isgraph(c) ? c != U'<' && c != U'>' && c != U'{' && c != U'}' : c == U' '; }
}  // namespace

std::string CleanNickName(const std::string& name) {
  std::string clean;
  int characters = 0;
  for (int32_t at = 0, start = 0, length = int32_t(name.size()); at < length && characters < nickNameLength;
       start = at) {
    UChar32 character;
    U8_NEXT(name.data(), at, length, character);
    if (character < 0 || !MayStandInName(character)) continue;
    clean.append(name, size_t(start), size_t(at - start));
    characters++;
  }
  return clean;
}

bool IsGoodName(const std::string& name) {
  return name.find_first_not_of(' ') != name.npos && CleanNickName(name) == name;
}
