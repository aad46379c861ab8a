#include "data/player/nick_name.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

namespace {
constexpr int mostMarks = 2;  // on one letter, as Thai and Vietnamese need: more would pile up over the battle

// What is seen, without the marks of markup and of places in texts.
bool MayStandInName(UChar32 c) { return u_isgraph(c) ? c != U'<' && c != U'>' && c != U'{' && c != U'}' : c == U' '; }

bool IsStacked(UChar32 c) { return U_GET_GC_MASK(c) & (U_GC_MN_MASK | U_GC_ME_MASK); }
}  // namespace

std::string CleanNickName(const std::string& name) {
  std::string clean;
  int characters = 0, marks = 0;
  for (int32_t at = 0, start = 0, length = int32_t(name.size()); at < length && characters < nickNameLength;
       start = at) {
    UChar32 character;
    U8_NEXT(name.data(), at, length, character);
    if (character < 0 || !MayStandInName(character)) continue;
    marks = IsStacked(character) ? marks + 1 : 0;
    if (marks > mostMarks) continue;
    clean.append(name, size_t(start), size_t(at - start));
    characters++;
  }
  return clean;
}

bool IsGoodName(const std::string& name) {
  return name.find_first_not_of(' ') != name.npos && CleanNickName(name) == name;
}
