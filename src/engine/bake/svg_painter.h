// Turns SVG text into pixels.
#pragma once
#include <string>

#include "engine/graphics/pixels.h"

// The whole drawing, or only the element with an id, at the place where it stands in the whole. Throws when it cannot
// be drawn.
Pixels PaintSvg(const std::string& svg, const std::string& id, int width, int height);
