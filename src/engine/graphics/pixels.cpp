#include "engine/graphics/pixels.h"

#include <SDL_image.h>

#include "engine/graphics/spare_pixels.h"

namespace {
SDL_Surface* StraightSurface(const Pixels& picture) {
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, picture.width, picture.height, 32, SDL_PIXELFORMAT_RGBA32);
  if (!surface) return nullptr;
  for (int y = 0; y < picture.height; ++y) {
    auto* row = static_cast<uint8_t*>(surface->pixels) + y * surface->pitch;
    std::memcpy(row, &picture.data[size_t(y) * size_t(picture.width)], size_t(picture.width) * 4);
    for (int x = 0; x < picture.width; ++x) {
      uint8_t* p = row + x * 4;
      if (p[3] != 0 && p[3] != 255)
        for (int i = 0; i < 3; ++i) p[i] = uint8_t(std::min(255, p[i] * 255 / p[3]));
    }
  }
  return surface;
}

void PutNumber(std::string& out, uint32_t n) { out.append(reinterpret_cast<const char*>(&n), 4); }
uint32_t TakeNumber(const char*& bytes, const char* end) {
  if (end - bytes < 4) throw std::runtime_error("a packed picture ends too early");
  uint32_t n;
  std::memcpy(&n, bytes, 4);
  bytes += 4;
  return n;
}
constexpr uint32_t runFlag = 0x80000000;
}  // namespace

std::string ToPng(const Pixels& picture) {
  SDL_Surface* surface = StraightSurface(picture);
  if (!surface) return {};
  std::string bytes(size_t(picture.width) * size_t(picture.height) * 5 + 4096, '\0');
  SDL_RWops* out = SDL_RWFromMem(bytes.data(), int(bytes.size()));
  bool saved = IMG_SavePNG_RW(surface, out, 0) == 0;
  bytes.resize(saved ? size_t(SDL_RWtell(out)) : 0);
  SDL_RWclose(out);
  SDL_FreeSurface(surface);
  return bytes;
}

bool SavePng(const Pixels& picture, const std::string& path) {
  std::string bytes = ToPng(picture);
  std::ofstream file(path, std::ios::binary);
  file.write(bytes.data(), std::streamsize(bytes.size()));
  return !bytes.empty() && file.good();
}

std::string Pack(const Pixels& picture) {
  std::string out;
  PutNumber(out, uint32_t(picture.width));
  PutNumber(out, uint32_t(picture.height));
  const auto& data = picture.data;
  auto runAt = [&](size_t i) {
    size_t j = i + 1;
    while (j < data.size() && data[j] == data[i]) ++j;
    return j - i;
  };
  for (size_t i = 0; i < data.size();) {
    size_t run = runAt(i);
    if (run >= 3) {
      PutNumber(out, uint32_t(run) | runFlag);
      PutNumber(out, data[i]);
      i += run;
      continue;
    }
    size_t start = i;
    while (i < data.size() && (run = runAt(i)) < 3) i += run;
    PutNumber(out, uint32_t(i - start));
    out.append(reinterpret_cast<const char*>(&data[start]), (i - start) * 4);
  }
  return out;
}

Pixels Unpack(const char*& bytes, const char* end) {
  uint32_t width = TakeNumber(bytes, end), height = TakeNumber(bytes, end);
  if (width > 16384 || height > 16384) throw std::runtime_error("a packed picture is too large");
  Pixels picture;
  picture.width = int(width), picture.height = int(height);
  picture.data = std::exchange(sparePixels, {});
  picture.data.resize(size_t(width) * height);
  for (size_t i = 0; i < picture.data.size();) {
    uint32_t head = TakeNumber(bytes, end), count = head & ~runFlag;
    if (count > picture.data.size() - i) throw std::runtime_error("a packed picture is damaged");
    if (head & runFlag) {
      std::fill_n(&picture.data[i], count, TakeNumber(bytes, end));
    } else {
      if (size_t(end - bytes) / 4 < count) throw std::runtime_error("a packed picture ends too early");
      std::memcpy(&picture.data[i], bytes, size_t(count) * 4);
      bytes += size_t(count) * 4;
    }
    i += count;
  }
  return picture;
}
