/*
 * Bakes small drawings in a folder of its own and looks at what comes out: the index of the atlas,
 * single texels, and the problems found. A test writes its drawings first, then bakes, then reads
 * the index to learn on which page and where a picture lies. Baking again in the same folder finds
 * the results of the time before, which the tests of reuse and of the full disk rest on. The last
 * two tests need no bake and try the packer and the packing of pixels directly.
 */
#include "engine/bake/pictures.h"

#include "engine/bake/packer.h"
#include "engine/graphics/atlas_index.h"
#include "engine/graphics/pixels.h"
#include "engine/storage/resources.h"
#include "tests/folder.h"

namespace {
struct PictureBake {
  TestFolder folder;
  // Must stay below folder, whose path it is made from: members are initialized in the order of
  // their declaration.
  std::filesystem::path root = folder.path;

  void Write(const std::string& file, const std::string& svg) {
    std::filesystem::create_directories((root / "assets" / file).parent_path());
    // The unnamed stream closes at the end of the statement, so the whole file is there when the
    // bake begins.
    std::ofstream(root / "assets" / file) << svg;
  }
  std::vector<Problem> Bake() {
    Baker baker(root / "assets", root / "baked");
    BakePictures(baker);
    return baker.Problems();
  }
  std::string Baked(const std::string& resource) { return ReadFile(root / "baked" / resource).value_or(""); }
  // x and y count from the corner of the picture, not of the page. Texels have alpha in the
  // highest byte and red in the lowest: red is 0xff0000ff, blue 0xffff0000.
  uint32_t Texel(const AtlasIndex::Picture& p, int x, int y) {
    return Unpack(Baked("Atlas/Test." + std::to_string(p.page))).At(p.x + x, p.y + y);
  }
};

const std::string svgStart = "<svg xmlns=\"http://www.w3.org/2000/svg\" ";

std::string Square(const char* color, const std::string& size = "8") {
  return svgStart + "viewBox=\"0 0 " + size + " " + size + "\"><path d=\"M0 0h" + size + "v" + size + "H0z\" fill=\"" +
         color + "\"/></svg>";
}
}  // namespace

TEST(Pictures, PartsKeepTheirPlaceInTheDrawing) {
  PictureBake bake;
  bake.Write("Atlas/Test/Man.svg",
             svgStart +
                 "viewBox=\"-2 0 12 20\">"
                 "<rect id=\"leg\" x=\"2\" y=\"15\" width=\"4\" height=\"5\" fill=\"#00f\"/>"
                 "<g fill=\"#f00\"><rect id=\"head\" x=\"0\" y=\"0\" width=\"4\" height=\"4\"/></g></svg>");
  ASSERT_TRUE(bake.Bake().empty());
  AtlasIndex index = AtlasIndex::Read(bake.Baked("Atlas/Test"));
  ASSERT_EQ(index.drawings.size(), 1u);
  EXPECT_EQ(index.drawings[0].parts, 2);
  EXPECT_EQ(index.drawings[0].view, (Rect{-2, 0, 12, 20}));
  const AtlasIndex::Picture& head = index.pictures.at(1);
  EXPECT_EQ(head.name, "Man/head");
  // A part has the size of the whole drawing, and drawn tells where in it something is.
  EXPECT_EQ(head.size, (Vec2{12, 20}));
  // The head's middle is at x 2 in a view that begins at -2, hence 4. Its y of 2 from the top
  // becomes 20 - 2 = 18, as y counts from the bottom here.
  EXPECT_NEAR(head.drawn.Center().x, 4, 0.2);  // one texel of air is kept where there is some
  EXPECT_NEAR(head.drawn.Center().y, 18, 0.2);
  EXPECT_EQ(bake.Texel(head, head.width / 2, head.height / 2), 0xff0000ffu) << "red, inherited from the group";
}

TEST(Pictures, OnlyWhatChangedIsDrawnAgain) {
  PictureBake bake;
  bake.Write("Atlas/Test/a.svg", Square("#f00"));
  bake.Write("Atlas/Test/b.svg", Square("#0f0"));
  ASSERT_TRUE(bake.Bake().empty());
  std::string first = bake.Baked("Atlas/Test.0");

  // What is taken over from the last bake shows by a mark that no drawing makes.
  Pixels page = Unpack(first);
  for (uint32_t& texel : page.data)
    if (texel == 0xff0000ff) texel = 0xff123456;
  std::ofstream(bake.root / "baked/Atlas/Test.0", std::ios::binary) << Pack(page);
  bake.Write("Atlas/Test/b.svg", Square("#00f"));
  ASSERT_TRUE(bake.Bake().empty());
  AtlasIndex index = AtlasIndex::Read(bake.Baked("Atlas/Test"));
  // The mark is still there, so a was copied from the old page, while b was drawn anew in blue.
  EXPECT_EQ(bake.Texel(index.pictures.at(0), 9, 9), 0xff123456u);
  EXPECT_EQ(bake.Texel(index.pictures.at(1), 9, 9), 0xffff0000u);
}

TEST(Pictures, AFullDiskIsSaidAndLeavesNoPictureInAnothersPlace) {
  PictureBake bake;
  bake.Write("Atlas/Test/a.svg", Square("#f00"));
  ASSERT_TRUE(bake.Bake().empty());
  bake.Write("Atlas/Test/b.svg", Square("#0f0", "300"));  // takes the first page for itself
  // Writing the second page goes through this link to a device that answers every write with "no
  // space left".
  std::filesystem::create_symlink("/dev/full", bake.root / "baked/Atlas/Test.1.new");
  EXPECT_THROW(bake.Bake(), std::runtime_error);

  std::filesystem::remove(bake.root / "baked/Atlas/Test.1.new");
  ASSERT_TRUE(bake.Bake().empty());
  // Had the failed bake left a new first page beside the old index, the green of b could now be
  // taken over as a.
  EXPECT_EQ(bake.Texel(AtlasIndex::Read(bake.Baked("Atlas/Test")).pictures.at(0), 9, 9), 0xff0000ffu);
}

TEST(Pictures, BrokenDrawingsAreNamed) {
  PictureBake bake;
  bake.Write("Atlas/Test/broken.svg", svgStart + "viewBox=\"0 0 8 8\">\n<g></svg>");
  bake.Write("Atlas/loose.svg", svgStart + "viewBox=\"0 0 8 8\"/>");
  std::vector<Problem> problems = bake.Bake();
  ASSERT_EQ(problems.size(), 2u);
  EXPECT_EQ(problems[0].file, "Atlas/Test/broken.svg");
  // The group left open stands on the second line.
  EXPECT_EQ(problems[0].line, 2);
  EXPECT_EQ(problems[1].file, "Atlas/loose.svg");
}

TEST(Pictures, PackedRectanglesNeverOverlap) {
  Packer packer(100, 100);
  std::vector<uint8_t> taken(100 * 100);
  int placed = 0;
  for (int i = 0; i < 200; ++i) {
    // Widths run from 3 to 25 and heights from 3 to 19. For i = 4 they are 3 + 28 % 23 = 8 and 3 +
    // 20 % 17 = 6.
    int w = 3 + i * 7 % 23, h = 3 + i * 5 % 17, x = 0, y = 0;
    if (!packer.Place(w, h, x, y)) continue;
    ++placed;
    ASSERT_TRUE(x >= 0 && y >= 0 && x + w <= 100 && y + h <= 100);
    for (int row = y; row < y + h; ++row)
      for (int column = x; column < x + w; ++column) ASSERT_EQ(taken[size_t(row * 100 + column)]++, 0);
  }
  // A packer that refuses everything would pass the loop above.
  EXPECT_GT(placed, 40);
}

// It is unpacked in several pieces, and both kinds of run go on from one to the next.
TEST(Pictures, ALargePictureIsTheSameOnceUnpacked) {
  Pixels picture(700, 400);
  // Of 280,000 texels the first 150,000 all differ, as an odd factor maps no two numbers to the
  // same 32 bits. Then come 100,000 equal ones, and at last runs of five.
  for (size_t i = 0; i < picture.data.size(); i++)
    picture.data[i] = i < 150'000 ? uint32_t(i) * 2654435761u : i < 250'000 ? 7 : uint32_t(i / 5);
  std::string packed = Pack(picture);
  Pixels unpacked = Unpack(packed);
  EXPECT_EQ(unpacked.width, 700);
  EXPECT_EQ(unpacked.height, 400);
  EXPECT_TRUE(unpacked.data == picture.data);
  // Cut after a few bytes, in the middle or just before the end, the data must throw and not give
  // half a picture.
  for (size_t kept : {size_t(6), size_t(100'003), packed.size() - 1})
    EXPECT_THROW(Unpack(std::string_view(packed).substr(0, kept)), std::runtime_error) << kept;
}
