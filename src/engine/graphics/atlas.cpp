/*
 * Finds baked pictures by name, reading an atlas's index when a name in it is first asked for. The
 * atlases stay in a map that is never emptied, because sprites point at its pages and drawings at
 * its sprites. Pixels come later, through the callback that each page's texture is given.
 * ExpectPictures queues the pages of the coming atlases and ReadPicturesAhead works through that
 * queue; unloading takes textures only, so pointers handed out earlier stay good.
 */
#include "engine/graphics/atlas.h"

#include <chrono>
#include <deque>

#include "engine/graphics/atlas_index.h"
#include "engine/guard.h"
#include "engine/storage/resources.h"

namespace {
struct Atlas {
  // Held by pointer so that a texture keeps its address while the vector grows; sprites refer to
  // it.
  std::vector<std::unique_ptr<Texture>> pages;
  std::map<std::string, Sprite, std::less<>> sprites;
  std::map<std::string, PartedDrawing, std::less<>> drawings;
};

void ReadPage(const std::string& resource, const TakeRows& take) {
  auto bytes = ReadResource(resource);
  if (!bytes) throw std::runtime_error("the picture " + resource + " is missing");
  try {
    UnpackRows(*bytes, take);
  } catch (const std::exception& error) {
    throw std::runtime_error(resource + ": " + error.what());
  }
}

Sprite MakeSprite(const AtlasIndex::Picture& p, const Texture& page) {
  float w = float(page.Width()), h = float(page.Height());
  // A part called "Hero1001/head" becomes "head"; without a slash rfind + 1 wraps to 0 and the
  // whole name stays. The uv height is negative because texels count downwards: y 10 and height 20
  // on a page of 100 give 0.3 at the bottom and 0.1 at the top.
  return {.name = p.name.substr(p.name.rfind('/') + 1),
          .texture = &page,
          .uv = {float(p.x) / w, float(p.y + p.height) / h, float(p.width) / w, -float(p.height) / h},
          .size = p.size,
          .drawn = p.drawn,
          .pivot = p.pivot,
          .border = {p.border[0], p.border[1], p.border[2], p.border[3]},
          .outline = p.outline};
}

void LoadAtlas(const std::string& path, Atlas& atlas) {
  auto text = ReadResource(path);
  if (!text) return;
  AtlasIndex index = AtlasIndex::Read(*text);
  for (size_t i = 0; i < index.pages.size(); ++i)
    atlas.pages.push_back(std::make_unique<Texture>(index.pages[i].width, index.pages[i].height,
                                                    Sampling{.mipmaps = true},
                                                    std::bind_front(ReadPage, path + "." + std::to_string(i))));
  // A page number beyond the pages throws here instead of leaving a sprite with a bad pointer.
  for (const auto& picture : index.pictures)
    atlas.sprites[picture.name] = MakeSprite(picture, *atlas.pages.at(size_t(picture.page)));
  for (const auto& d : index.drawings) {
    PartedDrawing& drawing = atlas.drawings[d.name] = {d.view, d.size, {}};
    for (size_t i = 0; i < size_t(d.parts); ++i)
      drawing.parts.push_back(&atlas.sprites[index.pictures.at(d.firstPicture + i).name]);
  }
}

std::map<std::string, Atlas, std::less<>>& Atlases() {
  static std::map<std::string, Atlas, std::less<>> atlases;
  return atlases;
}

Atlas& GetAtlas(const std::string& path) {
  // The entry is made before loading, so a missing or damaged index is not read again at the next
  // call.
  auto [found, isNew] = Atlases().try_emplace(path);
  Atlas& atlas = found->second;
  if (isNew) Guard(path, [&] { LoadAtlas(path, atlas); });
  return atlas;
}

// An atlas and a name in it. A file of its own is an atlas of one picture.
std::pair<std::string, std::string> SplitName(const std::string& name) {
  // "Texture/BigIcon/Map" gives that whole path and "Map".
  if (name.starts_with("Texture/") || name.starts_with("Icons/")) return {name, name.substr(name.rfind('/') + 1)};
  size_t slash = std::min(name.find('/'), name.size());
  // "ItemIcon/Icon_1" gives "Atlas/ItemIcon" and "Icon_1". Without a slash the picture's name is
  // empty.
  return {"Atlas/" + name.substr(0, slash), name.substr(std::min(slash + 1, name.size()))};
}

template <class T>
const T* FindIn(const std::map<std::string, T, std::less<>>& all, const std::string& name) {
  auto found = all.find(name);
  return found == all.end() ? nullptr : &found->second;
}

std::vector<std::string> expectedAtlases;
std::deque<const Texture*> pagesAhead;
}  // namespace

const Sprite* FindSprite(const std::string& name) {
  auto [path, picture] = SplitName(name);
  return FindIn(GetAtlas(path).sprites, picture);
}

const PartedDrawing* FindDrawing(const std::string& name) {
  auto [path, drawing] = SplitName(name);
  return FindIn(GetAtlas(path).drawings, drawing);
}

bool ParseField(const std::string& text, const Sprite*& value) {
  // Empty text is a valid way to say no sprite; an unknown name also gives null but returns false.
  value = text.empty() ? nullptr : FindSprite(text);
  return value || text.empty();
}

bool ExpectPictures(const std::vector<std::string>& atlases) {
  std::vector<std::string> paths;
  for (const std::string& name : atlases) paths.push_back(SplitName(name).first);
  // The new list must be in place before unloading, which compares against it. Order counts, so
  // the same atlases with other priorities are a change.
  if (std::exchange(expectedAtlases, paths) == paths) return false;
  UnloadUnexpectedPictures();  // so that old and new are never held together
  pagesAhead.clear();
  for (const std::string& path : paths)
    for (auto& page : GetAtlas(path).pages) pagesAhead.push_back(page.get());
  return true;
}

void ReadPicturesAhead() {
  using Clock = std::chrono::steady_clock;
  Clock::time_point end = Clock::now() + std::chrono::milliseconds(4);
  // The clock is looked at between pages, so a page once begun is finished even if it overruns.
  for (; !pagesAhead.empty() && Clock::now() < end; pagesAhead.pop_front()) pagesAhead.front()->Id();
}

void UnloadUnexpectedPictures() {
  for (auto& [path, atlas] : Atlases())
    if (std::ranges::find(expectedAtlases, path) == expectedAtlases.end())
      for (auto& page : atlas.pages) page->Unload();
}

void UnloadPictures() {
  // With nothing expected, every atlas is unloaded, and naming the same ones again later counts as
  // a change.
  expectedAtlases.clear();
  pagesAhead.clear();
  UnloadUnexpectedPictures();
}
