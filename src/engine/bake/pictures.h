// Draws every SVG once: assets/Atlas/<atlas>/**.svg into the pages of its atlas, assets/Texture/**.svg and
// assets/Icons/**.svg into a page each. The format of the result: graphics/atlas_index.h.
//
// A drawing's <svg> may say: data-border="left bottom right top" (sprite pixels that keep their size when the picture
// is stretched), data-pivot="x y" (share of the size, from the lower left; the middle is usual), width and height (its
// size in sprite pixels; the viewBox is usual).
#pragma once
#include "engine/bake/baker.h"

void BakePictures(Baker& baker);
