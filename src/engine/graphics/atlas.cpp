#include "engine/graphics/atlas.h"

const Sprite* FindSprite(const std::string&) { return nullptr; }

bool ParseField(const std::string& text, const Sprite*& value) {
  value = FindSprite(text);
  return true;
}
