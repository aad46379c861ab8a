// Whole numbers on the wire, lowest byte first.
#pragma once
#include <cstdint>
#include <string>

template <class Number>
void AppendLittleEndian(std::string& bytes, Number number) {
  for (size_t i = 0; i < sizeof number; i++) bytes += char(uint64_t(number) >> 8 * i);
}

// The caller has made sure that the bytes are there.
template <class Number>
Number ReadLittleEndian(std::string_view bytes, size_t offset = 0) {
  uint64_t number = 0;
  for (size_t i = 0; i < sizeof(Number); i++) number |= uint64_t(uint8_t(bytes[offset + i])) << 8 * i;
  return Number(number);
}
