// A picture on the graphics card.
#pragma once
#include <functional>

#include "engine/graphics/pixels.h"

struct Sampling {
  bool smooth = true;
  bool repeat = false;   // needs sides that are powers of two
  bool mipmaps = false;  // for what is drawn much smaller than it is
};

class Texture {
 public:
  Texture(int width, int height, Sampling sampling = {});  // transparent
  explicit Texture(const Pixels& picture, Sampling sampling = {});
  // Asks for its pixels when it is drawn for the first time.
  Texture(int width, int height, Sampling sampling, std::function<void(const TakeRows&)> load);
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  // Replaces a part; x and y count from the upper left corner.
  void Update(int x, int y, const Pixels& part);

  int Width() const { return width; }
  int Height() const { return height; }
  unsigned Id() const;

  // Gives its memory on the card back until it is drawn again; only for pictures that can be loaded.
  void Unload();

 private:
  // Makes it on the card, of the texels that the step puts there.
  void Create(const std::function<void()>& fill) const;
  void Put(int x, int y, const Pixels& part) const;

  int width, height;
  Sampling sampling;
  std::function<void(const TakeRows&)> load;
  mutable unsigned id = 0;
};
