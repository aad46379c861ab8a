#include "engine/text/letter_pictures.h"

#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_GLYPH_H

namespace {
constexpr int pageSide = 512, mostPages = 24;  // small pages: a new one is made in the middle of a picture
constexpr int shifts = 4;                      // letters stand on quarters of a pixel

// A texture filled from top to bottom in rows of letters of about equal height.
struct LetterPage {
  Texture texture{pageSide, pageSide};
  int x = 0, y = 0, rowHeight = 0;

  bool Find(int width, int height, int& outX, int& outY) {
    if (x + width > pageSide) x = 0, y += rowHeight, rowHeight = 0;
    if (y + height > pageSide) return false;
    outX = x, outY = y;
    x += width;
    rowHeight = std::max(rowHeight, height);
    return true;
  }
};

struct LetterKey {
  int font;
  uint32_t glyph;
  int size, outline, shift;  // size and outline in quarters of a pixel
  bool operator==(const LetterKey&) const = default;
};
struct LetterHash {
  size_t operator()(const LetterKey& k) const {
    uint64_t h = uint64_t(k.glyph) << 32 ^ uint64_t(k.font) << 24 ^ uint64_t(k.size) << 10 ^ uint64_t(k.outline) << 3 ^
                 uint64_t(k.shift);
    return size_t(h * 0x9e3779b97f4a7c15ull >> 17);
  }
};

struct LetterStore {
  std::vector<std::unique_ptr<LetterPage>> pages;
  std::vector<std::unique_ptr<LetterPage>> lastPages;  // the picture being drawn may still show them
  std::unordered_map<LetterKey, LetterPicture, LetterHash> pictures;
  int begun = 0;

  void Clear() {
    lastPages = std::move(pages);
    pages.clear();
    pictures.clear();
    begun++;
  }

  LetterPage& PageFor(int width, int height, int& x, int& y) {
    // Gaps in older pages stay empty: a word whose letters lie on many pages takes as many draw calls.
    if (!pages.empty() && pages.back()->Find(width, height, x, y)) return *pages.back();
    if (pages.size() == mostPages) Clear();
    pages.push_back(std::make_unique<LetterPage>());
    pages.back()->Find(width, height, x, y);
    return *pages.back();
  }
};

LetterStore& Store() {
  static auto* store = new LetterStore;  // textures must not outlive the window by accident of order
  return *store;
}

// The letter's shape with a line around it, drawn in greys.
FT_BitmapGlyph Draw(const LetterKey& key) {
  FT_Face face = FontAt(key.font)->face;
  FT_Glyph glyph = nullptr;
  if (FT_Set_Char_Size(face, 0, key.size * 16, 72, 72) || FT_Load_Glyph(face, key.glyph, FT_LOAD_NO_HINTING) ||
      FT_Get_Glyph(face->glyph, &glyph))
    return nullptr;
  if (key.outline > 0) {
    FT_Stroker stroker = nullptr;
    FT_Stroker_New(face->glyph->library, &stroker);
    FT_Stroker_Set(stroker, key.outline * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
    FT_Stroker_Done(stroker);
  }
  FT_Vector shift{key.shift * 64 / shifts, 0};
  if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, true)) {
    FT_Done_Glyph(glyph);
    return nullptr;
  }
  return reinterpret_cast<FT_BitmapGlyph>(glyph);
}

LetterPicture MakePicture(const LetterKey& key) {
  FT_BitmapGlyph drawn = Draw(key);
  if (!drawn) return {};
  LetterPicture picture;
  int width = int(drawn->bitmap.width), height = int(drawn->bitmap.rows);
  if (width > 0 && height > 0 && width + 2 < pageSide && height + 2 < pageSide) {
    Pixels pixels(width + 2, height + 2);  // a clear edge, so that neighbours never bleed in
    for (int y = 0; y < height; y++)
      for (int x = 0; x < width; x++)
        pixels.At(x + 1, y + 1) = drawn->bitmap.buffer[y * drawn->bitmap.pitch + x] * 0x01010101u;
    int x = 0, y = 0;
    LetterPage& page = Store().PageFor(pixels.width, pixels.height, x, y);
    page.texture.Update(x, y, pixels);
    float side = pageSide;
    picture.texture = &page.texture;
    picture.uv = {float(x) / side, float(y + pixels.height) / side, float(pixels.width) / side,
                  -float(pixels.height) / side};
    picture.pixels = {float(drawn->left - 1), float(drawn->top - height - 1), float(pixels.width),
                      float(pixels.height)};
  }
  FT_Done_Glyph(reinterpret_cast<FT_Glyph>(drawn));
  return picture;
}
}  // namespace

const LetterPicture& PictureOfLetter(int font, uint32_t glyph, float pixelSize, float outline, float shift) {
  LetterKey key{font, glyph, int(std::lround(std::clamp(pixelSize, 1.f, 300.f) * 4)), int(std::lround(outline * 4)),
                int(shift * shifts) % shifts};
  auto found = Store().pictures.find(key);
  if (found != Store().pictures.end()) return found->second;
  LetterPicture picture = MakePicture(key);
  return Store().pictures.emplace(key, picture).first->second;
}

int LetterPicturesBegun() { return Store().begun; }
void DropLetterPictures() {
  Store().Clear();
  Store().lastPages.clear();
}
