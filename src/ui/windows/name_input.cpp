#include "ui/windows/name_input.h"

#include <unicode/uchar.h>

#include "data/player/nick_name.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"

void PrepareNameInput(InputField& field) {
  field.longest = nickNameLength;
  field.accepts = [](char32_t c) { return !u_iscntrl(UChar32(c)); };
}

bool RefuseName(const std::string& name, Text& answer) {
  const bool isRefused = !IsGoodName(name);
  answer.ShowKey(name.empty() ? "19900018" : "210566");
  answer.node->SetActive(isRefused);
  return isRefused;
}
