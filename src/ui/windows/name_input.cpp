#include "ui/windows/name_input.h"

#include <unicode/uchar.h>

#include "data/player/nick_name.h"
#include "engine/ui/input_field.h"

void PrepareNameInput(InputField& field) {
  field.longest = nickNameLength;
  field.accepts = [](char32_t c) { return !u_iscntrl(UChar32(c)); };
}
