/*
 * Resolves a drawing that builds on another into one complete SVG, then reads its view, size and
 * parts. Complete follows data-from down to a drawing without it; on the way back each level
 * recolours its base, parses it and lays its own parts and attributes over it. A DrawingError
 * thrown anywhere on that path ends in ReadDrawing, which reports it by line and column.
 */
#include "engine/bake/drawing.h"

#include <pugixml.hpp>

namespace {
using Element = pugi::xml_node;

struct DrawingError {
  std::string file, text;
  ptrdiff_t offset = 0;
};

void ListParts(Element parent, std::vector<std::string>& parts) {
  for (Element child : parent.children()) {
    // What stands in defs is drawn only where something refers to it, so its ids are no parts.
    if (std::strcmp(child.name(), "defs") == 0) continue;
    if (auto id = child.attribute("id")) parts.push_back(id.value());
    else ListParts(child, parts);
  }
}

Element FindPart(Element parent, const std::string& id) {
  return parent.find_node([&](Element at) { return id == at.attribute("id").value(); });
}

// The same picture in faded brown: of what cannot be had yet.
std::string Faded(const std::string& color) {
  unsigned red = 0, green = 0, blue = 0;
  // Other uses of # pass through unchanged: in url(#glow) "gl" is no hex number.
  if (std::sscanf(color.c_str(), "%2x%2x%2x", &red, &green, &blue) != 3) return color;
  // Weighted brightness, squeezed into 60 to 225: d9512c has light 118 and brown 136, and becomes
  // 887f6e.
  unsigned light = (red * 3 + green * 6 + blue) / 10, brown = 60 + light * 13 / 20;
  char faded[32];
  std::snprintf(faded, sizeof faded, "%02x%02x%02x", brown, brown * 15 / 16, brown * 13 / 16);
  return faded;
}

std::string Recoloured(std::string svg, const std::string& colors) {
  std::map<std::string, std::string> change;
  std::istringstream words(colors);
  // Six digits, a separator, then the new colour. The min keeps substr from throwing on a word
  // shorter than seven characters.
  for (std::string word; words >> word;) change[word.substr(0, 6)] = word.substr(std::min<size_t>(7, word.size()));
  // Each colour is looked up once, as it stood in the old text, so two colours can be swapped.
  for (size_t at = svg.find('#'); at != std::string::npos; at = svg.find('#', at + 1)) {
    std::string color = svg.substr(at + 1, 6);
    if (colors == "faded") svg.replace(at + 1, 6, Faded(color));
    else if (auto found = change.find(color); found != change.end()) svg.replace(at + 1, 6, found->second);
  }
  return svg;
}

std::string Printed(const pugi::xml_document& document) {
  std::ostringstream out;
  document.save(out, "", pugi::format_raw | pugi::format_no_declaration);
  return out.str();
}

pugi::xml_document Parsed(const std::string& file, const std::string& text) {
  pugi::xml_document document;
  auto result = document.load_string(text.c_str());
  if (!result) throw DrawingError{file, result.description(), result.offset};
  if (!document.child("svg")) throw DrawingError{file, "a drawing starts with <svg>"};
  return document;
}

void ReplaceParts(Element drawing, Element changes) {
  for (Element part : changes.children()) {
    if (part.type() != pugi::node_element) continue;
    Element old = FindPart(drawing, part.attribute("id").value());
    // An absent data-before reads as empty and would match a node without an id, so the attribute
    // itself is tested below too.
    Element before = FindPart(drawing, part.attribute("data-before").value());
    if (old) {
      // The copy goes in before the old part is removed, which keeps its place in the drawing
      // order. A path has no children, so its d counts as content.
      if (part.first_child() || part.attribute("d")) old.parent().insert_copy_before(part, old);
      old.parent().remove_child(old);
    } else if (before && part.attribute("data-before")) before.parent().insert_copy_before(part, before);
    else drawing.append_copy(part);
  }
}

std::string Complete(const Baker& baker, const std::string& file, int depth = 0) {
  std::string text = baker.Read(file);
  pugi::xml_document document = Parsed(file, text);
  Element changes = document.child("svg");
  auto from = changes.attribute("data-from");
  if (!from) return text;
  std::string base = file.substr(0, file.rfind('/') + 1) + from.value() + ".svg";
  // Depth 8 may still name a base, depth 9 may not; this ends a circle of drawings.
  if (depth > 8 || !std::filesystem::exists(baker.assets / base))
    throw DrawingError{file,
                       std::string("it starts from ") + from.value() + ", which does not exist or leads back here"};
  // Only the base is recoloured, before the parts are replaced, so the parts given here keep their
  // own colours.
  pugi::xml_document whole =
      Parsed(base, Recoloured(Complete(baker, base, depth + 1), changes.attribute("data-colors").value()));
  Element drawing = whole.child("svg");
  ReplaceParts(drawing, changes);
  for (const char* name : {"viewBox", "width", "height", "data-whole"})
    if (auto own = changes.attribute(name)) {
      drawing.remove_attribute(name);
      drawing.append_attribute(name) = own.value();
    }
  return Printed(whole);
}
}  // namespace

std::optional<Drawing> ReadDrawing(Baker& baker, const std::string& file) {
  try {
    Drawing drawing{.svg = Complete(baker, file)};
    pugi::xml_document document = Parsed(file, drawing.svg);
    Element root = document.child("svg");
    Rect& view = drawing.view;
    // The four numbers must be parted by white space; with commas sscanf stops after the first.
    if (std::sscanf(root.attribute("viewBox").value(), "%f %f %f %f", &view.x, &view.y, &view.width, &view.height) != 4)
      throw DrawingError{file, "the drawing has no viewBox"};
    drawing.size = {root.attribute("width").as_float(view.width), root.attribute("height").as_float(view.height)};
    if (!root.attribute("data-whole")) ListParts(root, drawing.parts);
    return drawing;
  } catch (const DrawingError& error) {
    std::string text = baker.Read(error.file).substr(0, size_t(error.offset));
    int line = int(std::count(text.begin(), text.end(), '\n')) + 1;
    baker.Report(error.file, line, int(text.size() - (text.rfind('\n') + 1)) + 1, error.text);
    return {};
  }
}
