/*
 * Walks through a name by UTF-8 characters and copies the bytes of those that may stay.
 */
#include "data/nick_name.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

std::string CleanNickName(const std::string& name) {
  std::string clean;
  int characters = 0;
  for (int32_t at = 0, start = 0, length = int32_t(name.size()); at < length && characters < nickNameLength; start = at) {
    UChar32 character;
    U8_NEXT(name.data(), at, length, character);
    // U8_NEXT gives a negative value for broken bytes. The loop's start = at still runs, so what
    // is skipped isn't copied with the next character.
    if (character < 0 || u_iscntrl(character)) continue;
    clean.append(name, size_t(start), size_t(at - start));
    characters++;
  }
  return clean;
}
