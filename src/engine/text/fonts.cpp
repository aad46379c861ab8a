/*
 * Chooses the font for a character by walking a fixed list of font files in order of preference.
 * The shelf opens a file in FreeType and HarfBuzz when it is first asked for and then answers from
 * a map. The region decides which face of a collection is used, so changing it leads later calls
 * to another face while those already open stay.
 */
#include "engine/text/fonts.h"

#include "engine/log.h"
#include "engine/storage/resources.h"

namespace {
struct FontFile {
  const char* regular;
  const char* bold;
  bool onlyTitles = false;
};
// Earlier entries win, so a symbol font serves only what the text fonts before it lack.
constexpr FontFile fontFiles[] = {{"Comfortaa-Bold.ttf", "Comfortaa-Bold.ttf", true},
                                  {"NotoSans-Regular.ttf", "NotoSans-Bold.ttf"},
                                  {"NotoSansThai-Regular.ttf", "NotoSansThai-Bold.ttf"},
                                  {"NotoSansCJK-Regular.ttc", "NotoSansCJK-Bold.ttc"},
                                  {"NotoSansSymbols-Regular.ttf", "NotoSansSymbols-Bold.ttf"},
                                  {"NotoSansSymbols2-Regular.ttf", "NotoSansSymbols2-Regular.ttf"},
                                  {"NotoSansMath-Regular.ttf", "NotoSansMath-Regular.ttf"}};

std::string region = "zh-Hans";
int regionChanges = 0;

// The place of the region's font in a collection.
int RegionFace() { return region == "ja" ? 0 : region == "ko" ? 1 : region == "zh-Hant" ? 3 : 2; }

class FontShelf {
 public:
  FontShelf() {
    if (FT_Init_FreeType(&library)) LogError("Fonts: the font library does not start");
  }

  const FontFace* Open(const std::string& file) {
    int member = file.ends_with(".ttc") ? RegionFace() : 0;
    // The null stays in the map when Load fails, so a missing file is tried and logged once per
    // key. For "ko" a key is "NotoSansCJK-Bold.ttc#1".
    auto [found, isNew] = byName.try_emplace(file + "#" + std::to_string(member), nullptr);
    if (isNew) found->second = Load(file, member);
    return found->second;
  }
  const FontFace* At(int index) const { return faces[size_t(index)].get(); }

 private:
  const FontFace* Load(const std::string& file, int member) {
    std::string path = ResourceFolder() + "Fonts/" + file;
    auto font = std::make_unique<FontFace>();
    if (!library || FT_New_Face(library, path.c_str(), member, &font->face)) {
      LogWarning("Fonts: " + file + " is missing, another one stands in");
      return nullptr;
    }
    // HarfBuzz reads the same file and member as FreeType, so that glyph numbers mean the same in
    // both.
    hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
    hb_face_t* face = hb_face_create(blob, unsigned(member));
    font->shaper = hb_font_create(face);
    hb_font_set_scale(font->shaper, 1000, 1000);
    // The font holds its own references to face and blob; only ours are given up here.
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    font->index = int(faces.size());
    return faces.emplace_back(std::move(font)).get();
  }

  FT_Library library = nullptr;
  // Only ever grows, so an index stays good, and a FontFace keeps its address when the vector
  // moves.
  std::vector<std::unique_ptr<FontFace>> faces;
  std::map<std::string, const FontFace*> byName;
};

FontShelf& Shelf() {
  static auto* shelf = new FontShelf;  // never taken down: labels may outlive everything else
  return *shelf;
}
}  // namespace

std::set<std::string> FontFileNames() {
  std::set<std::string> names;
  for (const FontFile& file : fontFiles) names.insert({file.regular, file.bold});
  return names;
}

const FontFace* FontFor(FontKind kind, bool bold, char32_t c) {
  const FontFace* first = nullptr;
  for (const FontFile& file : fontFiles) {
    if (file.onlyTitles && kind != FontKind::Title) continue;
    const FontFace* font = Shelf().Open(bold || kind == FontKind::Title ? file.bold : file.regular);
    if (!font) continue;
    if (font->Has(c)) return font;
    // Kept for a character that no font has.
    if (!first) first = font;
  }
  return first;
}

const FontFace* FontAt(int index) { return Shelf().At(index); }

void SetTextRegion(const std::string& newRegion) {
  if (region == newRegion) return;
  region = newRegion;
  regionChanges++;
}

int TextRegionChanges() { return regionChanges; }
