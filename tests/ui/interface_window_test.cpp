// The interface as it reaches the screen. The picture stays in build/interface.png.
#include <SDL.h>

#include "engine/graphics/frame.h"
#include "engine/graphics/window.h"
#include "engine/screen.h"
#include "engine/storage/resources.h"
#include "engine/ui/button.h"
#include "engine/ui/drag_area.h"
#include "engine/ui/text.h"
#include "tests/screen.h"
#include "ui/widgets/scroll_list.h"

namespace {
class SampleRows : public Component {
 public:
  int count = 300;
  // The renderer is set before the rows are built, because building calls for it. Index 0 reads
  // "Row 1".
  void OnFirstFrame() override {
    auto* list = node->Get<ScrollList>();
    list->onItemRender = [](int index, Node* row) {
      row->Child("label")->Get<Text>()->text = "Row " + std::to_string(index + 1);
    };
    list->SetChildCount(count);
    list->ReBuild(true);
  }
  FIELDS(count)
};
COMPONENT(SampleRows);

class InterfaceOnScreen : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    // Text that a test puts into prefabs wins over a file. Of the files, the sample lies with the
    // tests and the others with the assets.
    Prefab::SetReader([this](const std::string& path) {
      if (prefabs.contains(path)) return std::optional(prefabs[path]);
      return ReadFile(path == "Prefabs/GUI/Sample" ? "tests/ui/interface.xml" : "assets/" + path + ".xml");
    });
    // SDL chooses its driver when video starts, so the hint has to come before the window. This
    // driver needs no display.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    ASSERT_TRUE(OpenWindow("test", 1334, 750));
    Screen::SetPixels(WindowPixels());
  }
  void TearDown() override {
    ScreenTest::TearDown();
    // Graphics go while the window they belong to still exists.
    ReleaseGraphics();
    CloseWindow();
  }
  // Ink and the colour counts read the stored picture, so a change to the nodes shows there after
  // the next Draw.
  void Draw() {
    Frame();
    DrawFrame();
    picture = ReadWindow();
  }
  // Pixels of a node's rectangle that are darker than the paper and cork they stand on.
  int Ink(Node* node) {
    Rect rect = node->LocalRect();
    // The upper left corner, as y grows upwards here. Rows of the picture grow downwards from the
    // top, with the origin at (667, 375), half of 1334 by 750: a corner at (-100, 50) is column
    // 567, row 325.
    Vec2 corner = node->WorldPlace().Apply({rect.x, rect.y + rect.height});
    int ink = 0;
    for (int y = 0; y < int(rect.height); y++)
      for (int x = 0; x < int(rect.width); x++) {
        uint32_t color = picture.At(int(667 + corner.x) + x, int(375 - corner.y) + y);
        // Adds 1 if the three colour bytes sum to less than 260 of 765: three times 80 is ink,
        // three times 90 is not.
        ink += (color & 255) + (color >> 8 & 255) + (color >> 16 & 255) < 260;
      }
    return ink;
  }

  Pixels picture;
};
}  // namespace

TEST_F(InterfaceOnScreen, EveryWidgetIsSeenAndTwoFingersHoldTwoOfThem) {
  Node* sample = Prefab::Instantiate("Prefabs/GUI/Sample", SceneTree::Permanent());
  auto* list = sample->FindDeep("list")->Get<ScrollList>();
  Draw();
  EXPECT_EQ(list->ChildCount(), 300);
  // The number of rows mustn't drive this count, or long lists would grow slow.
  EXPECT_LE(list->TotalCount(), 12);
  for (Node* line : sample->FindDeep("languages")->Children()) EXPECT_GT(Ink(line), 200) << line->Get<Text>()->text;

  float stick = 0;
  int clicks = 0;
  sample->FindDeep("stick")->Get<DragArea>()->onDrag = [&](const Touch& touch) { stick = touch.position.x; };
  sample->FindDeep("go")->Get<Button>()->onClick = [&] { clicks++; };
  Frame("1 down 1 570 100");
  // The second finger comes down while the first holds the stick. The move must still reach the
  // stick, and lifting the second must make one click.
  Frame("1 down 2 20 -220");
  Frame("0 down 1 570 100\n1 move 1 590 110");
  Draw();
  SavePng(picture, "build/interface.png");
  EXPECT_FLOAT_EQ(stick, 590);
  Frame("1 up 2");
  EXPECT_EQ(clicks, 1);
}

// Pictures of one kind are drawn together, but never above what should cover them.
TEST_F(InterfaceOnScreen, LaterThingsCoverEarlierOnes) {
  Make(
      "<image at='-300 0' size='100' color='#ff0000'/><text at='-300 0' text='■■■' color='#0000ff'/>"
      "<image at='300 0' size='100' color='#ff0000'/><text at='300 0' text='■■■' color='#0000ff'/>"
      "<image at='300 0' size='100' color='#00ff00'/>");
  Draw();
  // Counts exact matches in the 100 by 100 square around a column. Places -300 and 300 are columns
  // 367 and 967.
  auto count = [&](int from, uint32_t wanted) {
    int found = 0;
    for (int y = 325; y < 425; y++)
      for (int x = from - 50; x < from + 50; x++) found += picture.At(x, y) == wanted;
    return found;
  };
  EXPECT_GT(count(367, 0xffff0000), 20);
  // All 100 * 100 pixels: one bit of text showing through the last square would fail.
  EXPECT_EQ(count(967, 0xff00ff00), 10000);
}
