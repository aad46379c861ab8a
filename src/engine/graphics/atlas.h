// Baked pictures by name. Their textures are read ahead, or else when they are drawn for the first time.
#pragma once
#include <vector>

#include "engine/graphics/sprite.h"

// A drawing whose parts move by themselves. Each part is a sprite as large as the whole drawing, so that all of them
// drawn at one place give the picture.
struct PartedDrawing {
  Rect view;                         // of the plane that the drawing's coordinates are in, y down
  Vec2 size;                         // in sprite pixels
  std::vector<const Sprite*> parts;  // back to front, named by their ids
};

// "ItemIcon/Icon_1" is a picture of the atlas ItemIcon; "Texture/BigIcon/Map" and "Icons/Info" are files of their own.
// None when missing.
const Sprite* FindSprite(const std::string& name);
const PartedDrawing* FindDrawing(const std::string& name);  // "Figures/Hero1001"

bool ParseField(const std::string& text, const Sprite*& value);

// Names the atlases that will be drawn from now on, the most urgent first. False when they are the same as before.
bool ExpectPictures(const std::vector<std::string>& atlases);
void ReadPicturesAhead();  // some milliseconds' worth of the expected ones; once a picture

// Give back textures; those that are still drawn are read again.
void UnloadUnexpectedPictures();
void UnloadPictures();
