/*
 * Turns drawings into atlas pages and an index that says where each picture lies. BakePictures
 * groups the drawings by atlas, and BakeAtlas takes each group through ListJobs, Paint and Arrange
 * before it writes the result. A Job carries one picture along that path: its text at first, then
 * its pixels, then its place. The order of the jobs is the order of the pictures in the index, so
 * no step may sort the list itself. Jobs point into the sources, which must stay where they are
 * until the atlas is done.
 */
#include "engine/bake/pictures.h"

#include <pugixml.hpp>

#include "engine/bake/drawing.h"
#include "engine/bake/packer.h"
#include "engine/bake/svg_painter.h"
#include "engine/bake/tile_sheet.h"
#include "engine/graphics/atlas_index.h"
#include "engine/graphics/auto_tile.h"
#include "engine/graphics/pixels.h"

namespace {
constexpr int texelsPerPixel = 4;
constexpr float largeFrom = 160;  // sprite pixels; larger pictures are drawn at half the sharpness
// A page is read when it is first drawn, which must not take long. A room's tiles are one mesh, and need one page.
constexpr int usualPage = 1024, pageOfTiles = 2048;
constexpr int largestSharing = usualPage * usualPage / 6;  // texels; larger pictures would leave most of a page empty
constexpr int gutter = 4;  // texels round each picture that repeat its edge, so that nothing bleeds in when it shrinks

struct Job {
  std::string file, part;  // part: empty for the whole drawing
  int tileShape = -1;      // for one of the tiles that a sheet gives
  // Belongs to the Source that the job was made from; parts of one drawing share the pointer, by
  // which ShareOut knows them.
  const std::string* svg;
  AtlasIndex::Picture picture;
  Pixels pixels;
  size_t firstPage = 0;  // that may hold it
};

struct Source {
  std::string file, name;  // name: within the atlas
  Drawing drawing;
};

struct OldPages {
  AtlasIndex index;
  std::vector<Pixels> pages;
  // Points into index.pictures: moving the struct keeps these pointers good, copying it would not.
  std::map<std::string, const AtlasIndex::Picture*> byContent;
};

struct Paper {
  float tileSize = 0;  // of a sheet of tiles
  Vec2 pivot{0.5f, 0.5f};
  float border[4] = {0, 0, 0, 0};
};

// An attribute that is not there leaves its default: sscanf then writes nothing, and as_float
// gives 0, which means that this is no sheet of tiles.
Paper ReadPaper(const std::string& svg) {
  Paper paper;
  pugi::xml_document document;
  document.load_string(svg.c_str());
  pugi::xml_node root = document.child("svg");
  std::sscanf(root.attribute("data-pivot").value(), "%f %f", &paper.pivot.x, &paper.pivot.y);
  paper.tileSize = root.attribute("data-tiles").as_float();
  float* b = paper.border;
  std::sscanf(root.attribute("data-border").value(), "%f %f %f %f", b, b + 1, b + 2, b + 3);
  return paper;
}

// A picture of 200 x 50 gets 2 texels per pixel and becomes 400 x 100; one of 160 x 50 still gets
// 4 and becomes 640 x 200.
int Sharpness(Vec2 size) { return std::max(size.x, size.y) > largeFrom ? texelsPerPixel / 2 : texelsPerPixel; }

Pixels CutOut(const Pixels& from, int x, int y, int width, int height) {
  Pixels part(width, height);
  for (int row = 0; row < height; ++row)
    std::copy_n(&from.data[size_t(y + row) * size_t(from.width) + size_t(x)], width,
                &part.data[size_t(row) * size_t(width)]);
  return part;
}

// Cuts empty edges off, all but one texel: what lies beyond an edge repeats it.
void Trim(Job& job, int sharpness) {
  const Pixels& all = job.pixels;
  int left = all.width, right = -1, top = all.height, bottom = -1;
  for (int y = 0; y < all.height; ++y)
    for (int x = 0; x < all.width; ++x)
      if (all.At(x, y) >> 24) {
        left = std::min(left, x), right = std::max(right, x);
        top = std::min(top, y), bottom = y;
      }
  AtlasIndex::Picture& p = job.picture;
  // An entirely empty picture keeps its upper left corner, at most 2 x 2 texels, so width and
  // height are never 0.
  if (right < 0) left = right = top = bottom = 0;
  left = std::max(0, left - 1), top = std::max(0, top - 1);
  right = std::min(all.width - 1, right + 1), bottom = std::min(all.height - 1, bottom + 1);
  p.width = right - left + 1, p.height = bottom - top + 1;
  float unit = 1 / float(sharpness);
  // Rows count down, but drawn counts up from the lower edge: with 80 rows, the last kept row 59
  // and 4 texels per pixel, the picture begins (80 - 1 - 59) / 4 = 5 pixels up.
  p.drawn = {float(left) * unit, float(all.height - 1 - bottom) * unit, float(p.width) * unit, float(p.height) * unit};
  job.pixels = CutOut(all, left, top, p.width, p.height);
}

// Runs for many jobs at once, so it may change only its own job and must leave the old pages as
// they are.
void Paint(Job& job, const OldPages& old) {
  AtlasIndex::Picture& p = job.picture;
  // The same content was drawn before: its trimmed pixels are cut from the old page without their
  // gutter, and what Trim and Outline found out then is taken along.
  if (auto found = old.byContent.find(p.content); found != old.byContent.end()) {
    const AtlasIndex::Picture& same = *found->second;
    job.pixels = CutOut(old.pages.at(size_t(same.page)), same.x, same.y, same.width, same.height);
    p.width = same.width, p.height = same.height, p.drawn = same.drawn, p.outline = same.outline;
    return;
  }
  int sharpness = Sharpness(p.size);
  // The size of a tile's job is that of one tile, while its drawing is a sheet of two by three.
  // Tiles of 20 pixels at 4 texels give a sheet of 160 x 240, from which ComposeTile makes 80 x
  // 80.
  Vec2 paper = job.tileShape < 0 ? p.size : p.size * Vec2{2, 3};
  job.pixels = PaintSvg(*job.svg, job.part, int(std::ceil(paper.x * float(sharpness))),
                        int(std::ceil(paper.y * float(sharpness))));
  if (job.tileShape >= 0) job.pixels = ComposeTile(job.pixels, job.tileShape);
  Trim(job, sharpness);
  p.outline = Outline::Of(job.pixels);
}

// Positions outside the picture are clamped to its nearest edge texel, which fills the gutter. A
// picture on a page of its own lies at 0, 0 without room for a gutter, so whatever falls off the
// page is skipped.
void Stamp(Pixels& page, const Pixels& picture, int x, int y) {
  for (int row = -gutter; row < picture.height + gutter; ++row)
    for (int column = -gutter; column < picture.width + gutter; ++column) {
      int toX = x + column, toY = y + row;
      if (toX < 0 || toY < 0 || toX >= page.width || toY >= page.height) continue;
      page.At(toX, toY) = picture.At(std::clamp(column, 0, picture.width - 1), std::clamp(row, 0, picture.height - 1));
    }
}

int PowerOfTwo(int atLeast) {
  int size = 1;
  while (size < atLeast) size *= 2;
  return size;
}

int LargestPage(const std::vector<Job>& jobs) {
  return std::any_of(jobs.begin(), jobs.end(), [](const Job& job) { return job.tileShape >= 0; }) ? pageOfTiles
                                                                                                  : usualPage;
}

// Allows a tenth more than the bare area for gaps. Twenty pictures of 92 x 92 take 100 x 100 each
// with gutters; the root of 220000 is about 469, so the page becomes 512 wide. A picture wider
// than the limit does not widen the page further, as Arrange gives it one of its own.
int PageWidth(const std::vector<Job>& jobs) {
  double area = 0;
  int widest = 1;
  for (const Job& job : jobs) {
    area += double(job.picture.width + 2 * gutter) * (job.picture.height + 2 * gutter);
    widest = std::max(widest, job.picture.width + 2 * gutter);
  }
  return std::min(LargestPage(jobs), std::max(PowerOfTwo(widest), PowerOfTwo(int(std::sqrt(area * 1.1)))));
}

// Parts of a figure are drawn one after the other, so they belong on one page, near the figures of the same family.
void ShareOut(std::vector<Job>& jobs) {
  const double fullFrom = 0.8 * LargestPage(jobs) * LargestPage(jobs);
  double area = 0;
  size_t page = 0;
  for (size_t i = 0; i < jobs.size();) {
    // Goes over all jobs of one drawing, which ListJobs puts next to each other.
    size_t end = i;
    for (; end < jobs.size() && jobs[end].svg == jobs[i].svg; ++end)
      area += double(jobs[end].picture.width + 2 * gutter) * (jobs[end].picture.height + 2 * gutter);
    for (; i < end; ++i) jobs[i].firstPage = page;
    // Checked only between drawings, so that none is split here. A page may thus be promised more
    // than it holds; Arrange moves what is left over to a later one.
    if (area > fullFrom) area = 0, ++page;
  }
}

// A place on a page for each picture, tall ones first. Large ones get one of exactly their size.
std::vector<Pixels> Arrange(std::vector<Job>& jobs) {
  ShareOut(jobs);
  // Sorts pointers, not jobs, because the index of a drawing counts on its parts staying in the
  // order of the list.
  std::vector<Job*> order;
  for (Job& job : jobs) order.push_back(&job);
  std::stable_sort(order.begin(), order.end(), [](Job* a, Job* b) {
    return std::pair(a->firstPage, -a->picture.height) < std::pair(b->firstPage, -b->picture.height);
  });
  int width = PageWidth(jobs), largestPage = LargestPage(jobs);
  std::vector<Packer> packers;
  std::vector<AtlasIndex::Page> sizes;
  for (Job* job : order) {
    AtlasIndex::Picture& p = job->picture;
    // Rounded up to multiples of 4, gutters included: a width of 50 needs 58 and takes 60.
    int w = (p.width + 2 * gutter + 3) / 4 * 4, h = (p.height + 2 * gutter + 3) / 4 * 4, x = 0, y = 0;
    if (jobs.size() == 1 || w > width || h > largestPage || w * h > largestSharing) {
      p.page = int(sizes.size()), p.x = p.y = 0;
      sizes.push_back({p.width, p.height});
      // Keeps packers and sizes in step, one entry each per page. Nothing fits into a packer
      // without size, so later pictures pass this page by.
      packers.emplace_back(0, 0);
      continue;
    }
    // firstPage was counted without the pages of single large pictures and may lie beyond those
    // opened so far, so it is only a place to start looking.
    size_t page = std::min(job->firstPage, packers.size());
    while (page < packers.size() && !packers[page].Place(w, h, x, y)) ++page;
    if (page == packers.size()) {
      // Cannot fail: the check above has kept out whatever is wider or higher than an empty page.
      packers.emplace_back(width, largestPage).Place(w, h, x, y);
      // Height 0 marks a shared page, whose height is known only when all pictures are placed.
      sizes.push_back({width, 0});
    }
    p.page = int(page), p.x = x + gutter, p.y = y + gutter;
  }
  std::vector<Pixels> pages;
  for (size_t i = 0; i < sizes.size(); ++i)
    pages.emplace_back(sizes[i].width, sizes[i].height ? sizes[i].height : PowerOfTwo(packers[i].UsedHeight()));
  for (const Job& job : jobs) Stamp(pages[size_t(job.picture.page)], job.pixels, job.picture.x, job.picture.y);
  return pages;
}

OldPages ReadOld(const Baker& baker, const std::string& resource) {
  OldPages old;
  try {
    old.index = AtlasIndex::Read(baker.Baked(resource, 1 << 24));
    for (size_t i = 0; i < old.index.pages.size(); ++i) {
      old.pages.push_back(Unpack(baker.Baked(resource + "." + std::to_string(i), 1 << 28)));
    }
    // Filled only after every page was read, so Paint never finds a picture whose page is not
    // there.
    for (const auto& picture : old.index.pictures) old.byContent[picture.content] = &picture;
  } catch (const std::exception&) {
    old = {};  // left half written by a run that was stopped
  }
  return old;
}

std::vector<Job> ListJobs(const std::vector<Source>& sources, AtlasIndex& index) {
  std::vector<Job> jobs;
  for (const Source& source : sources) {
    const Drawing& drawing = source.drawing;
    Paper paper = ReadPaper(drawing.svg);
    // The reference that this gives is good only until the next call, since the list may move when
    // it grows.
    auto add = [&](const std::string& name, const std::string& part) -> Job& {
      Job& job = jobs.emplace_back(Job{.file = source.file, .part = part, .svg = &drawing.svg});
      job.picture.name = name;
      job.picture.content = ContentHash(drawing.svg + "#" + part);
      job.picture.size = drawing.size;
      job.picture.pivot = paper.pivot;
      std::copy_n(paper.border, 4, job.picture.border);
      return job;
    };
    if (paper.tileSize > 0) {
      for (size_t i = 0; i < tileShapes.size(); ++i) {
        Job& job = add(source.name + "/" + tileShapes[i].name, "");
        job.tileShape = int(i);
        job.picture.size = {paper.tileSize, paper.tileSize};
        // All tiles of a sheet have the same text and an empty part; without the name of the shape
        // they would share one hash, and Paint would take one old tile for all of them.
        job.picture.content += tileShapes[i].name;
      }
      continue;
    }
    if (drawing.parts.empty()) {
      add(source.name, "");
      continue;
    }
    // Noted before the parts are added, so that jobs.size() is the index of the first of them,
    // here and later among the pictures of the index.
    index.drawings.push_back({source.name, drawing.view, drawing.size, int(drawing.parts.size()), jobs.size()});
    for (const std::string& part : drawing.parts) add(source.name + "/" + part, part);
  }
  return jobs;
}

// Each atlas's index holds the hash of all that went into it, so an unchanged one costs reading its drawings; in a
// changed one only what is new is drawn.
void BakeAtlas(Baker& baker, const std::string& resource, const std::vector<Source>& sources) {
  AtlasIndex index;
  std::vector<Job> jobs = ListJobs(sources, index);
  // The limits for pages are hashed too, so that changing them arranges the atlas anew even when
  // no drawing has changed.
  std::string all = std::to_string(LargestPage(jobs)) + " " + std::to_string(largestSharing);
  for (const Job& job : jobs) all += job.picture.name + job.picture.content;
  index.content = ContentHash(all);
  std::string firstLine = baker.Baked(resource, 100);
  // When there is no line end, npos + 1 wraps round to 0 and the line becomes empty, so half a
  // line is never taken for a whole one.
  firstLine.resize(std::min(firstLine.size(), firstLine.find('\n') + 1));
  if (AtlasIndex::Read(firstLine).content == index.content) return;

  std::fprintf(stderr, "Baking %s\n", resource.c_str());  // it may take seconds
  OldPages old = ReadOld(baker, resource);
  // One slot for each job, so that the parallel work shares nothing it writes to, and the faults
  // are reported in the order of the list.
  std::vector<std::string> faults(jobs.size());
  InParallel(jobs.size(), [&](size_t i) {
    try {
      Paint(jobs[i], old);
    } catch (const std::exception& error) {
      faults[i] = error.what();
    }
  });
  for (size_t i = 0; i < jobs.size(); ++i)
    if (!faults[i].empty()) baker.Report(jobs[i].file, 1, 1, faults[i]);
  // Comes before the first write, so that with a problem the old index and pages stay as they
  // were.
  if (!baker.Problems().empty()) return;

  std::vector<Pixels> pages = Arrange(jobs);
  for (const Pixels& page : pages) index.pages.push_back({page.width, page.height});
  for (Job& job : jobs) index.pictures.push_back(std::move(job.picture));
  baker.Write(resource, "");  // whoever stops in between has no index that names places on other pages
  InParallel(pages.size(), [&](size_t i) { baker.Write(resource + "." + std::to_string(i), Pack(pages[i])); });
  // Last of all, when the pages that it names are there.
  baker.Write(resource, index.Write());
}
}  // namespace

void BakePictures(Baker& baker) {
  std::map<std::string, std::vector<Source>> atlases;
  for (const char* folder : {"Atlas", "Texture", "Icons"})
    for (const std::string& file : baker.Files(folder, ".svg")) {
      auto drawing = ReadDrawing(baker, file);
      if (!drawing) continue;
      // "Atlas/Units/wolf/run.svg" becomes the picture "wolf/run" of the atlas "Atlas/Units";
      // "Texture/Sky/dawn.svg" becomes "dawn" in an atlas named "Texture/Sky/dawn", which holds
      // nothing else.
      std::string path = file.substr(0, file.size() - 4), name = path.substr(path.rfind('/') + 1), atlas = path;
      if (path.starts_with("Atlas/")) {
        size_t slash = path.find('/', 6);
        if (slash == path.npos) {
          baker.Report(file, 1, 1, "a picture stands in the folder of its atlas");
          continue;
        }
        atlas = path.substr(0, slash), name = path.substr(slash + 1);
        baker.Offer("Sprite", path.substr(6));
      } else {
        baker.Offer("Sprite", path);
        // Without parts, ListJobs makes a single picture of the whole drawing.
        drawing->parts.clear();
      }
      if (path.starts_with("Texture/BigIcon/")) baker.Offer("BigIcon", path.substr(16));
      if (path.find_first_of(" \n") != path.npos) baker.Report(file, 1, 1, "names of pictures have no blanks");
      atlases[atlas].push_back({file, name, std::move(*drawing)});
    }
  // Starts only when all sources are collected: the jobs point into these vectors, which must not
  // grow any more.
  for (auto& [atlas, sources] : atlases) BakeAtlas(baker, atlas, sources);
}
