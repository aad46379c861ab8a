/*
 * Decides which names are allowed and limits what the input field takes in.
 */
#include "ui/windows/name_rules.h"

#include <unicode/uchar.h>

#include "data/nick_name.h"
#include "engine/ui/input_field.h"

namespace {
// Markup, placeholders of texts and what cannot be seen.
bool MayStandInName(char32_t c) {
  // The plain space is the only character without a visible shape that passes; a tab fails.
  return u_isgraph(UChar32(c)) ? c != U'<' && c != U'>' && c != U'{' && c != U'}' : c == U' ';
}
}  // namespace

bool IsGoodName(const std::string& name) {
  std::u32string letters = DecodeUtf8(name);
  // An empty name or one of spaces alone fails here. Length is counted in decoded characters, not
  // bytes.
  bool isVisible = std::any_of(letters.begin(), letters.end(), [](char32_t c) { return c != U' '; });
  return isVisible && letters.size() <= size_t(nickNameLength) &&
         std::all_of(letters.begin(), letters.end(), MayStandInName);
}

void PrepareNameInput(InputField& field) {
  field.longest = nickNameLength;
  field.accepts = [](char32_t c) { return !u_iscntrl(UChar32(c)); };
}
