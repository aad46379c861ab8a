// Pictures of letters, drawn once for every size in window pixels and kept on a few textures.
#pragma once
#include "engine/geometry.h"
#include "engine/graphics/texture.h"
#include "engine/text/fonts.h"

struct LetterPicture {
  const Texture* texture = nullptr;  // none: nothing to draw (a space)
  Rect uv;                           // of the lower left corner and size, as shares of the texture
  Rect pixels;                       // from the letter's origin
};

// `pixelSize` is the font size in window pixels, `outline` the width of a line around the letter (0: the letter
// itself), `shift` a share of a pixel to the right.
const LetterPicture& PictureOfLetter(int font, uint32_t glyph, float pixelSize, float outline, float shift);

// When the textures are full they are begun anew: pictures fetched before are then void.
int LetterPicturesBegun();
// For when the window and its textures go.
void DropLetterPictures();
