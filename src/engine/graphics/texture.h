// A picture on the graphics card.
#pragma once
#include <span>

#include "engine/graphics/pixels.h"

struct Sampling {
  bool smooth = true;
  bool repeat = false;  // needs sides that are powers of two
  bool mipmaps = false;
};

class Texture {
 public:
  Texture(int width, int height, Sampling sampling = {});  // transparent
  explicit Texture(const Pixels& picture, Sampling sampling = {});
  // Level 0 first, each further one half as large.
  explicit Texture(std::span<const Pixels> levels, Sampling sampling = {});
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  // Replaces a part; x and y count from the upper left corner. Mipmaps are not renewed.
  void Update(int x, int y, const Pixels& part);

  int Width() const { return width; }
  int Height() const { return height; }
  unsigned Id() const { return id; }

 private:
  void Create(Sampling sampling, bool ownLevels);

  unsigned id = 0;
  int width, height;
};
