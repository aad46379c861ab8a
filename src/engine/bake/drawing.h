// SVG drawings as the baker sees them: a picture whose groups with an id are parts that can move by themselves.
//
// A drawing may start from another one of its folder and say only what is different: colours, and parts that replace
// those of the same id (an empty one removes it; a new one is drawn last, or right before the part named
// `data-before`).
//   <svg data-from="Hero1001" data-colors="d9512c:2f8f8a a8371f:1f5f5a"> <g id="tip">…</g> </svg>
// data-colors="faded" takes all colours out. It may show another section of it (viewBox, width, height), and with
// data-whole="1" it is one picture without parts:
//   <svg data-from="../Figures/Hero1001" data-whole="1" viewBox="1 -1.5 22 22" width="48" height="48"/>
#pragma once
#include "engine/bake/baker.h"
#include "engine/geometry.h"

struct Drawing {
  std::string svg;                 // complete
  Rect view;                       // the part of its plane that it shows, y down
  Vec2 size;                       // in sprite pixels
  std::vector<std::string> parts;  // ids of the outermost elements that have one, back to front
};

// Reports what is wrong with the file; none then.
std::optional<Drawing> ReadDrawing(Baker& baker, const std::string& file);
