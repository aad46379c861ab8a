/*
 * Pack writes width and height, then runs: a head with the number of texels, followed by one
 * colour if runFlag is set, or by each texel's own if not. UnpackRows reads this back in pieces of
 * whole rows, which Unpack joins. For a PNG the colours are first divided by alpha again, and the
 * file is built in memory.
 */
#include "engine/graphics/pixels.h"

#include <SDL_image.h>

namespace {
SDL_Surface* StraightSurface(const Pixels& picture) {
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, picture.width, picture.height, 32, SDL_PIXELFORMAT_RGBA32);
  if (!surface) return nullptr;
  for (int y = 0; y < picture.height; ++y) {
    // A surface's rows may be longer than the picture's, so each is found by the pitch.
    auto* row = static_cast<uint8_t*>(surface->pixels) + y * surface->pitch;
    std::memcpy(row, &picture.data[size_t(y) * size_t(picture.width)], size_t(picture.width) * 4);
    for (int x = 0; x < picture.width; ++x) {
      uint8_t* p = row + x * 4;
      // Red 64 at alpha 128 becomes 127. Alpha 0 would divide by zero, and 255 changes nothing.
      if (p[3] != 0 && p[3] != 255)
        for (int i = 0; i < 3; ++i) p[i] = uint8_t(std::min(255, p[i] * 255 / p[3]));
    }
  }
  return surface;
}

// In the machine's own byte order, as TakeNumber reads it.
void PutNumber(std::string& out, uint32_t n) { out.append(reinterpret_cast<const char*>(&n), 4); }

void TakeBytes(std::string_view& packed, void* to, size_t count) {
  if (packed.size() < count) throw std::runtime_error("a packed picture ends too early");
  std::memcpy(to, packed.data(), count);
  packed.remove_prefix(count);
}
uint32_t TakeNumber(std::string_view& packed) {
  uint32_t n;
  TakeBytes(packed, &n, sizeof n);
  return n;
}

constexpr uint32_t runFlag = 0x80000000;
constexpr int mostTexelsAtOnce = 1 << 16;  // stays in the processor's cache
}  // namespace

std::string ToPng(const Pixels& picture) {
  SDL_Surface* surface = StraightSurface(picture);
  if (!surface) return {};
  std::string bytes(size_t(picture.width) * size_t(picture.height) * 5 + 4096, '\0');
  SDL_RWops* out = SDL_RWFromMem(bytes.data(), int(bytes.size()));
  // The 0 leaves the stream open: its position is still needed to tell how many bytes were
  // written.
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
    // Two equal texels cost 8 bytes either way, so a run begins to pay at three. A A A A B C takes
    // 20 bytes instead of 24.
    if (run >= 3) {
      PutNumber(out, uint32_t(run) | runFlag);
      PutNumber(out, data[i]);
      i += run;
      continue;
    }
    // The run found here is known to be short, so the loop takes at least one texel and the count
    // is never 0.
    size_t start = i;
    while (i < data.size() && (run = runAt(i)) < 3) i += run;
    PutNumber(out, uint32_t(i - start));
    out.append(reinterpret_cast<const char*>(&data[start]), (i - start) * 4);
  }
  return out;
}

Pixels Unpack(std::string_view packed) {
  Pixels picture;
  UnpackRows(packed, [&](int, const Pixels& rows) {
    picture.width = rows.width;
    picture.height += rows.height;
    picture.data.insert(picture.data.end(), rows.data.begin(), rows.data.end());
  });
  return picture;
}

void UnpackRows(std::string_view packed, const TakeRows& take) {
  uint32_t width = TakeNumber(packed), height = TakeNumber(packed);
  if (width == 0 || width > 16384 || height > 16384) throw std::runtime_error("a packed picture has a wrong size");
  // A width of 1000 gives 65 rows at a time; the widest pictures still get whole rows.
  Pixels rows(int(width), std::max(1, mostTexelsAtOnce / int(width)));
  // These outlive a piece, since a run may go on into the next one. At least one of the two is 0,
  // so their sum is what is left of the run.
  uint32_t sameLeft = 0, ownLeft = 0, colour = 0;  // of the current run: texels of one colour, or each with its own
  for (int y = 0; y < int(height); y += rows.height) {
    rows.height = std::min(rows.height, int(height) - y);
    rows.data.resize(width * size_t(rows.height));
    for (size_t i = 0; i < rows.data.size();) {
      if (!sameLeft && !ownLeft) {
        uint32_t head = TakeNumber(packed);
        if (head & runFlag) sameLeft = head & ~runFlag, colour = TakeNumber(packed);
        else ownLeft = head;
      }
      size_t count = std::min<size_t>(sameLeft + ownLeft, rows.data.size() - i);
      if (sameLeft) std::fill_n(&rows.data[i], count, colour), sameLeft -= uint32_t(count);
      else TakeBytes(packed, &rows.data[i], count * 4), ownLeft -= uint32_t(count);
      i += count;
    }
    take(y, rows);
  }
  // Runs must end exactly with the last row; one that reaches beyond it does not fit the height.
  if (sameLeft || ownLeft) throw std::runtime_error("a packed picture is damaged");
}
