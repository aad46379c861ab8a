// Little-endian numbers and length-prefixed texts: the encoding of baked tables and texts.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Walks over bytes that somebody else keeps. Reading past the end throws.
class BinaryReader {
 public:
  explicit BinaryReader(std::string_view bytes) : bytes(bytes) {}

  uint32_t ReadUInt32();
  int32_t ReadInt32() { return int32_t(ReadUInt32()); }
  std::string ReadText();

  void Read(uint32_t& value) { value = ReadUInt32(); }
  void Read(int32_t& value) { value = ReadInt32(); }
  void Read(std::string& value) { value = ReadText(); }

 private:
  std::string_view Take(size_t count);

  std::string_view bytes;
};

void WriteBinary(std::string& bytes, uint32_t value);
void WriteBinary(std::string& bytes, int32_t value);
void WriteBinary(std::string& bytes, const std::string& value);

// The same text with U+FFFD in place of everything that is not UTF-8.
std::string ValidUtf8(std::string_view text);
