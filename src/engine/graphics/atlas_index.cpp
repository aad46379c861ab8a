/*
 * Turns an atlas index into text and back. Write and Read must list the same fields in the same
 * order, for only the first word of a line says what follows; the type of each field picks how it
 * is put or got. Words end at a space or a line end and nothing is escaped, so names and hashes
 * must contain neither.
 */
#include "engine/graphics/atlas_index.h"

#include <charconv>

namespace {
const std::string indexStart = "atlas 2 ";  // another number when the format or the way of drawing changes

class IndexWriter {
 public:
  template <class... T>
  void Line(const T&... parts) {
    (Put(parts), ...);
    // Each part leaves a space behind it, and the last one becomes the line end.
    text.back() = '\n';
  }
  std::string text;

 private:
  void Put(const std::string& word) { text += word + ' '; }
  void Put(const char* word) { (text += word) += ' '; }
  void Put(Vec2 v) { Put(v.x), Put(v.y); }
  void Put(const Rect& r) { Put(r.x), Put(r.y), Put(r.width), Put(r.height); }
  void Put(const float (&four)[4]) {
    for (float number : four) Put(number);
  }
  template <class T>
  requires std::is_arithmetic_v<T>
  void Put(T number) {
    char digits[32];
    // to_chars gives the shortest digits that read back as the same number, whatever the locale.
    text.append(digits, std::to_chars(digits, digits + sizeof digits, number).ptr) += ' ';
  }
};

class IndexReader {
 public:
  explicit IndexReader(const std::string& text) : at(text.data()), end(text.data() + text.size()) {}

  bool AtEnd() const { return at >= end; }
  std::string Word() {
    const char* start = at;
    while (at < end && *at != ' ' && *at != '\n') ++at;
    // The word ends before the separator, while `at` moves past it; at the end of the text there
    // is none to pass.
    return {start, at < end ? at++ : at};
  }
  template <class... T>
  void Take(T&... values) {
    (Get(values), ...);
  }

 private:
  void Get(std::string& word) { word = Word(); }
  void Get(Vec2& v) { Take(v.x, v.y); }
  void Get(Rect& r) { Take(r.x, r.y, r.width, r.height); }
  void Get(float (&four)[4]) { Take(four[0], four[1], four[2], four[3]); }
  template <class T>
  requires std::is_arithmetic_v<T>
  void Get(T& number) {
    // from_chars skips no spaces, so `at` must stand right on the number. One separator is passed
    // afterwards.
    auto result = std::from_chars(at, end, number);
    if (result.ec != std::errc()) throw std::runtime_error("an atlas index is damaged");
    at = std::min(result.ptr + 1, end);
  }
  const char *at, *end;
};
}  // namespace

std::string AtlasIndex::Write() const {
  IndexWriter out;
  out.text = indexStart;
  out.Line(content);
  for (const Page& page : pages) out.Line("page", page.width, page.height);
  size_t drawing = 0;
  for (size_t i = 0; i < pictures.size(); ++i) {
    // A drawing's line goes just before its first part, so drawings must be sorted by
    // firstPicture.
    for (; drawing < drawings.size() && drawings[drawing].firstPicture == i; ++drawing) {
      const Drawing& d = drawings[drawing];
      out.Line("drawing", d.name, d.view, d.size, d.parts);
    }
    const Picture& p = pictures[i];
    out.Line("picture", p.name, p.content, p.page, p.x, p.y, p.width, p.height, p.size, p.drawn, p.pivot, p.border,
             p.outline.cuts, p.outline.hollow);
  }
  return out.text;
}

AtlasIndex AtlasIndex::Read(const std::string& text) {
  AtlasIndex index;
  if (!text.starts_with(indexStart)) return index;
  IndexReader in(text);
  // Passes "atlas" and the version, which starts_with has already compared.
  in.Word(), in.Word();
  in.Take(index.content);
  while (!in.AtEnd()) {
    std::string kind = in.Word();
    if (kind == "page") {
      Page& page = index.pages.emplace_back();
      in.Take(page.width, page.height);
    } else if (kind == "drawing") {
      Drawing& d = index.drawings.emplace_back();
      in.Take(d.name, d.view, d.size, d.parts);
      // Not in the text, but told by position: a drawing of 3 parts that comes after 10 pictures
      // owns pictures 10, 11 and 12.
      d.firstPicture = index.pictures.size();
    } else if (kind == "picture") {
      Picture& p = index.pictures.emplace_back();
      in.Take(p.name, p.content, p.page, p.x, p.y, p.width, p.height, p.size, p.drawn, p.pivot, p.border,
              p.outline.cuts, p.outline.hollow);
    } else {
      throw std::runtime_error("an atlas index is damaged at " + kind);
    }
  }
  return index;
}
