/*
 * Shows a text whole, or, while show is set, lengthens it every 0.05 seconds until nothing is left
 * to add.
 */
#include "ui/widgets/text_ex.h"

#include "engine/time.h"

COMPONENT(TextEx);

void TextEx::SetText(const std::string& value) {
  str = value;
  count = 0;
  ShowAll();
}

void TextEx::ShowAll() {
  show = false;
  ShowLetters(str);
}

void TextEx::Update() {
  constexpr float secondsPerLetter = 0.05f;
  if (!show || Time::now < deTime) return;
  deTime = float(Time::now) + secondsPerLetter;
  // Cut by characters and not by bytes, so that a sign of several bytes stays in one piece.
  std::u32string letters = DecodeUtf8(str);
  if (size_t(++count) < letters.size()) ShowLetters(EncodeUtf8(letters.substr(0, size_t(count) + 1)));
  else show = false;
}
