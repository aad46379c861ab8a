// Which picture stands where in an atlas. The baked resource "Atlas/ItemIcon" is this index as text, a picture a line;
// its pages are "Atlas/ItemIcon.0", "Atlas/ItemIcon.1" …, packed pixels (see pixels.h).
//
//   atlas <version> <content hash>
//   page <width> <height>
//   picture <name> <content hash> <page> <x> <y> <w> <h>  <size w h>  <drawn x y w h>  <pivot>  <border l b r t>
//           <outline: four cuts, hollow>
//   drawing <name> <view x y w h>  <size w h>  <number of parts>
//
// Texels count from the upper left corner; everything else is in sprite pixels from the lower left. A drawing made of
// parts has no picture of its own: its parts follow it, back to front, as pictures "Hero1001/head", each as large as
// the whole drawing, so that they fit together where they are drawn at the same place.
#pragma once
#include <string>
#include <vector>

#include "engine/graphics/outline.h"

struct AtlasIndex {
  struct Page {
    int width = 0, height = 0;
  };
  struct Picture {
    std::string name, content;
    int page = 0, x = 0, y = 0, width = 0, height = 0;
    Vec2 size;
    Rect drawn;
    Vec2 pivot{0.5f, 0.5f};
    float border[4] = {0, 0, 0, 0};
    Outline outline;
  };
  struct Drawing {
    std::string name;
    Rect view;  // of the drawing's own plane, y down
    Vec2 size;
    int parts = 0;
    size_t firstPicture = 0;
  };

  std::string content;
  std::vector<Page> pages;
  std::vector<Picture> pictures;
  std::vector<Drawing> drawings;

  std::string Write() const;
  static AtlasIndex Read(const std::string& text);  // empty when it is none, or of another version
};
