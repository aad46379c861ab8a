#include "ui/windows/name_input.h"

#include <unicode/uchar.h>

#include "data/player/nick_name.h"
#include "data/tables/text_keys.h"
#include "engine/text/fonts.h"
#include "engine/text/rich_text.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"

namespace {
// What no font has would stand as an empty box over his head, on his friends' screens too.
bool IsReadable(const std::string& name) {
  return std::ranges::all_of(DecodeUtf8(name), [](char32_t c) {
    const FontFace* font = FontFor(FontKind::Body, false, c);
    return !font || font->Has(c);
  });
}
}  // namespace

void PrepareNameInput(InputField& field) {
  field.longest = nickNameLength;
  field.accepts = [](char32_t c) { return !u_iscntrl(UChar32(c)); };
}

bool RefuseName(const std::string& name, Text& answer) {
  const bool isRefused = !IsGoodName(name) || !IsReadable(name);
  answer.ShowKey(name.empty() ? Texts::TypeAName : Texts::ChooseAnotherName);
  answer.node->SetActive(isRefused);
  return isRefused;
}
