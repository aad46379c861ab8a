// The pictures of assets/Atlas by their path below it: "MainTexture/paper".
#pragma once
#include "engine/graphics/sprite.h"

// None, with a warning, when there is no such picture.
const Sprite* FindSprite(const std::string& name);

// For fields of components.
bool ParseField(const std::string& text, const Sprite*& value);
