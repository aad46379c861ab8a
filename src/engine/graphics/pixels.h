// A picture in memory: rows from the top, red, green, blue, alpha in a byte each, colours multiplied by alpha.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

struct Pixels {
  int width = 0, height = 0;
  std::vector<uint32_t> data;

  Pixels() = default;
  Pixels(int width, int height) : width(width), height(height), data(size_t(width) * size_t(height)) {}
  uint32_t& At(int x, int y) { return data[size_t(y) * size_t(width) + size_t(x)]; }
  uint32_t At(int x, int y) const { return data[size_t(y) * size_t(width) + size_t(x)]; }
};

// The picture as a PNG file's bytes; empty when it cannot be written.
std::string ToPng(const Pixels& picture);
bool SavePng(const Pixels& picture, const std::string& path);

// Run-length form: flat, drawn pictures shrink to a fraction and unpack at the speed of memory.
std::string Pack(const Pixels& picture);
Pixels Unpack(std::string_view packed);

// The same picture a few rows at a time, from the top, each time in the same small piece of memory: fresh memory costs
// several times as much as the unpacking.
using TakeRows = std::function<void(int y, const Pixels& rows)>;
void UnpackRows(std::string_view packed, const TakeRows& take);
