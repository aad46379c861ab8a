/*
 * Holds one OpenGL texture, made in the constructor or, where there is a load function, on the
 * first call of Id. Both ways go through Create, which reserves the storage, lets a step fill it
 * through Put and then builds mipmaps if they are wanted.
 */
#include "engine/graphics/texture.h"

#include <GLES2/gl2.h>

#include "engine/graphics/window.h"
#include "engine/guard.h"

Texture::Texture(int width, int height, Sampling sampling) : Texture(Pixels(width, height), sampling) {}

Texture::Texture(const Pixels& picture, Sampling sampling)
    : width(picture.width), height(picture.height), sampling(sampling) {
  Create([&] { Put(0, 0, picture); });
}

Texture::Texture(int width, int height, Sampling sampling, std::function<void(const TakeRows&)> load)
    : width(width), height(height), sampling(sampling), load(std::move(load)) {}

Texture::~Texture() {
  if (id) glDeleteTextures(1, &id);
}

unsigned Texture::Id() const {
  if (!id)
    Create([this] {
      int texels = 0;
      // The loader may hand over its rows in several portions. Their texels are summed, so a 64 by
      // 64 texture counts as read only at 4096.
      auto take = [&](int y, const Pixels& rows) { Put(0, y, rows), texels += rows.width * rows.height; };
      bool isRead = Guard("a texture", [&] { load(take); });
      if (!isRead || texels != width * height) Put(0, 0, Pixels(width, height));  // half of a picture is none
    });
  return id;
}

void Texture::Unload() {
  // Without a load function the pixels could not be fetched again, so such a texture stays.
  if (!load || !id) return;
  glDeleteTextures(1, &id);
  id = 0;
}

void Texture::Create(const std::function<void()>& fill) const {
  glGenTextures(1, &id);
  glBindTexture(GL_TEXTURE_2D, id);
  // Processors pay dearly for choosing mipmaps; half the size looks the same without.
  bool mipmaps = sampling.mipmaps && !IsPaintedByProcessors();
  int wrap = sampling.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  int large = sampling.smooth ? GL_LINEAR : GL_NEAREST;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, large);
  // OpenGL's own default for shrinking expects mipmaps; a texture without them must name a plain
  // filter or it is incomplete.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, mipmaps ? GL_LINEAR_MIPMAP_NEAREST : large);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  fill();
  if (mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
}

void Texture::Put(int x, int y, const Pixels& part) const {
  if (x + part.width > width || y + part.height > height) throw std::runtime_error("a picture outgrows its texture");
  // Writes to whichever texture is bound, so callers bind theirs first.
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE, part.data.data());
}

void Texture::Update(int x, int y, const Pixels& part) {
  glBindTexture(GL_TEXTURE_2D, Id());
  Put(x, y, part);
}
