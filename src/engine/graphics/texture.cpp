#include "engine/graphics/texture.h"

#include <GLES2/gl2.h>

Texture::Texture(int width, int height, Sampling sampling) : Texture(Pixels(width, height), sampling) {}

Texture::Texture(const Pixels& picture, Sampling sampling) : Texture(std::span(&picture, 1), sampling) {}

Texture::Texture(std::span<const Pixels> levels, Sampling sampling)
    : width(levels[0].width), height(levels[0].height) {
  sampling.mipmaps |= levels.size() > 1;
  Create(sampling, levels.size() > 1);
  for (size_t i = 0; i < levels.size(); ++i)
    glTexImage2D(GL_TEXTURE_2D, int(i), GL_RGBA, levels[i].width, levels[i].height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 levels[i].data.data());
  if (sampling.mipmaps && levels.size() == 1) glGenerateMipmap(GL_TEXTURE_2D);
}

Texture::~Texture() { glDeleteTextures(1, &id); }

void Texture::Create(Sampling sampling, bool ownLevels) {
  glGenTextures(1, &id);
  glBindTexture(GL_TEXTURE_2D, id);
  int wrap = sampling.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  int large = sampling.smooth ? GL_LINEAR : GL_NEAREST;
  int small = sampling.mipmaps ? (sampling.smooth ? GL_LINEAR_MIPMAP_NEAREST : GL_NEAREST_MIPMAP_NEAREST) : large;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, large);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, small);
}

void Texture::Update(int x, int y, const Pixels& part) {
  glBindTexture(GL_TEXTURE_2D, id);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE, part.data.data());
}
