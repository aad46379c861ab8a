#include "data/tables/binary.h"

std::string_view BinaryReader::Take(size_t count) {
  if (count > bytes.size()) throw std::runtime_error("the file is cut short");
  std::string_view taken = bytes.substr(0, count);
  bytes.remove_prefix(count);
  return taken;
}

uint32_t BinaryReader::ReadUInt32() {
  std::string_view b = Take(4);
  uint32_t value = 0;
  for (int i = 3; i >= 0; i--) value = value << 8 | uint8_t(b[size_t(i)]);
  return value;
}

// The length comes in groups of 7 bits, the lowest first; 0x80 marks that another follows.
std::string BinaryReader::ReadText() {
  uint64_t length = 0;
  for (int shift = 0;; shift += 7) {
    if (shift > 28) throw std::runtime_error("a text's length has more than 5 bytes");
    uint8_t group = uint8_t(Take(1)[0]);
    length |= uint64_t(group & 0x7f) << shift;
    if (!(group & 0x80)) break;
  }
  if (length > INT32_MAX) throw std::runtime_error("a text's length is impossible");
  return ValidUtf8(Take(size_t(length)));
}

void WriteBinary(std::string& bytes, uint32_t value) {
  for (int i = 0; i < 4; i++) bytes += char(value >> 8 * i);
}

void WriteBinary(std::string& bytes, int32_t value) { WriteBinary(bytes, uint32_t(value)); }

void WriteBinary(std::string& bytes, const std::string& value) {
  size_t length = value.size();
  for (; length >= 0x80; length >>= 7) bytes += char(length | 0x80);
  bytes += char(length);
  bytes += value;
}

namespace {
// How many bytes of the text belong to its first character; 0 when they are not UTF-8, with the number to skip in bad.
size_t CharacterLength(std::string_view text, size_t& bad) {
  uint8_t first = uint8_t(text[0]);
  size_t length = first < 0x80 ? 1 : first < 0xc2 ? 0 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : first < 0xf5 ? 4 : 0;
  // The second byte has tighter bounds where a shorter form, a surrogate or a number above 10FFFF would begin.
  uint8_t low = first == 0xe0 ? 0xa0 : first == 0xf0 ? 0x90 : 0x80;
  uint8_t high = first == 0xed ? 0x9f : first == 0xf4 ? 0x8f : 0xbf;
  for (bad = 1; bad < length; bad++) {
    if (bad == text.size() || uint8_t(text[bad]) < low || uint8_t(text[bad]) > high) return 0;
    low = 0x80, high = 0xbf;
  }
  return length;
}
}  // namespace

std::string ValidUtf8(std::string_view text) {
  std::string valid;
  valid.reserve(text.size());
  while (!text.empty()) {
    size_t bad = 0, length = CharacterLength(text, bad);
    valid += length ? text.substr(0, length) : "\xef\xbf\xbd";
    text.remove_prefix(length ? length : bad);
  }
  return valid;
}
