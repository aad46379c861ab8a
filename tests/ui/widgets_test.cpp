/*
 * Checks the small building blocks of the screens: grids, recycled lists, links in text, zones,
 * and the helpers that format strings and times. The ScreenTest cases build nodes from a line of
 * markup, change them, and call Frame to let the widgets react before reading positions or
 * callbacks. The StringUtil and TimeUtil cases need no screen and compare plain results.
 */
#include "data/tables/language_manager.h"
#include "data/tables/string_util.h"
#include "data/tables/text_keys.h"
#include "engine/zone.h"
#include "tests/screen.h"
#include "ui/effects/sprite_animation.h"
#include "ui/widgets/grid.h"
#include "ui/widgets/href_text.h"
#include "ui/widgets/item_reward_item.h"
#include "ui/widgets/scroll_list.h"
#include "ui/widgets/text_ex.h"
#include "ui/widgets/time_util.h"

// The hidden node takes no place: the three shown ones stand 100 apart, centred on 0.
TEST_F(ScreenTest, GridsLayOutWhatIsShown) {
  Node* screen = Make("<grid name='g' width='100' height='10'><node/><node active='0'/><node/><node/></grid>");
  auto* grid = screen->Child("g")->Get<Grid>();
  auto places = [&] {
    std::string text;
    for (Node* child : grid->node->Children())
      if (child->IsActiveSelf())
        text += std::to_string(int(child->position.x)) + "," + std::to_string(int(child->position.y)) + " ";
    return text;
  };
  Frame();
  EXPECT_EQ(places(), "-100,0 0,0 100,0 ");
  // In a vertical grid the two measures change roles: neighbours stand 10 apart, the height, and
  // the next line lies 100 lower, the width. With lineCount 2 the third node starts the second
  // line.
  grid->vertical = true, grid->center = false, grid->lineCount = 2;
  grid->ResetPosition();
  EXPECT_EQ(places(), "0,0 10,0 0,-100 ");
}

TEST_F(ScreenTest, FiveHundredEntriesShareADozenCells) {
  Node* screen = Make(
      "<scroll name='list' class='ScrollList' size='200 300' Child='cell' itemSize='200 40' rowSpace='10'>"
      "<node name='content'/></scroll><node name='cell' active='0' size='200 40' pivot='0 1'/>");
  auto* list = screen->Child("list")->Get<ScrollList>();
  auto* scroll = screen->Child("list")->Get<ScrollRect>();
  std::map<Node*, int> shown;
  int fills = 0;
  // A cell that is used again overwrites its own entry, so the map's size is the number of cells
  // and fills counts the work.
  list->onItemRender = [&](int index, Node* cell) { shown[cell] = index, fills++; };
  list->SetChildCount(500);
  list->ReBuild(true);
  // A line takes 40 + 10 = 50, so six fill the 300 of the view, and one more covers a line that is
  // partly scrolled out.
  EXPECT_EQ(shown.size(), 7u);
  EXPECT_EQ(list->ItemPar()->Size().y, 500 * 50 - 10);
  EXPECT_EQ(list->ItemPar()->Child("0")->position, (Vec3{0, 0, 0}));

  fills = 0;
  // 120 / 50 = 2.4, so entry 2 is now the first in view. The cells of entries 0 and 1 are refilled
  // with 7 and 8, and the other five stay as they are.
  list->ItemPar()->position.y += 120;  // two lines further
  Frame();
  EXPECT_EQ(fills, 2);
  std::set<int> entries;
  for (auto& [cell, entry] : shown) {
    entries.insert(entry);
    EXPECT_EQ(cell->position.y, -50 * entry);
  }
  EXPECT_EQ(entries, (std::set{2, 3, 4, 5, 6, 7, 8}));

  scroll->SetVerticalPosition(0);
  // Three entries need 3 * 50 - 10 = 140 of the 300, so there is nothing to scroll. The four spare
  // cells are kept, but moved far out of sight.
  list->SetChildCount(3);
  list->ReBuild(false);
  EXPECT_FALSE(scroll->vertical);
  int parked = 0;
  for (Node* cell : list->ItemPar()->Children()) parked += cell->position.x > 1e30f;
  EXPECT_EQ(parked, 4);
}

TEST_F(ScreenTest, CellsCanBeFilledAFewAPicture) {
  Node* screen = Make(
      "<scroll name='list' class='ScrollList' size='200 300' Child='cell' itemSize='200 50' renderCountPerFrame='2'>"
      "<node name='content'/></scroll><node name='cell' active='0' size='200 50'/>");
  auto* list = screen->Child("list")->Get<ScrollList>();
  std::vector<int> filled;
  list->onItemRender = [&](int index, Node*) { filled.push_back(index); };
  list->SetChildCount(5);
  list->ReBuild(true);
  // ReBuild itself fills nothing here; two cells follow with each Frame, so the fifth is still
  // waiting after two.
  EXPECT_EQ(filled, std::vector<int>());
  Frame();
  Frame();
  EXPECT_EQ(filled, (std::vector{0, 1, 2, 3}));
}

TEST_F(ScreenTest, TappedLinksTellTheirName) {
  Node* screen = Make("<node name='t' class='HrefText' size='600 50' align='left'/>");
  auto* text = screen->Child("t")->Get<HrefText>();
  std::string told;
  text->onHrefClick = [&](const std::string& name) { told += name; };
  text->text = "<a href=shop>Go</a> and <a href=>stay</a>";
  Frame();
  // The link with no name is not counted as one.
  ASSERT_EQ(text->Links().size(), 1u);
  EXPECT_EQ(text->Links()[0].startIndex, 48);
  EXPECT_EQ(text->Links()[0].endIndex, 55);
  // The label is 600 wide, so its text starts at -300 and the first tap hits "Go". The second
  // lands outside the link. The names are appended, so a double report would show too.
  Tap("-290 0");
  Tap("200 0");
  EXPECT_EQ(told, "shop");

  text->wrapWidth = 200;
  text->text = "<a href=far>wrapped and wrapped and wrapped and wrapped</a>";
  Frame();
  const auto& lines = text->Links()[0].boxes;
  ASSERT_GT(lines.size(), 1u);
  for (const Rect& line : lines) EXPECT_GT(line.width, 90) << "each line of it answers on all its letters";

  text->wrapWidth = 0;
  // The picture is a child node of size 40 by 40 * 1, and the word before it pushes it away from
  // the left edge.
  text->text = "One <quad name=none size=40 width=1 /> star";
  Frame();
  ASSERT_EQ(text->node->ChildCount(), 1);
  EXPECT_EQ(text->node->Child(0)->Size(), (Vec2{40, 40}));
  EXPECT_GT(text->node->Child(0)->position.x, -300);
}

TEST_F(ScreenTest, ZonesTellOnceWhoComesIn) {
  Node* door = Node::Create("door");
  auto* zone = door->Add<Zone>();
  zone->size = {1, 1};
  int entered = 0;
  zone->onEnter = [&](Zone&) { entered++; };
  Node* hero = Node::Create("hero", Vec3{2, 0, 0});
  hero->Add<Zone>()->radius = 0.1f;
  Frame();
  EXPECT_EQ(entered, 0);
  // The zone reaches 0.5 from its middle and the hero 0.1 further, so 0.55 is inside. The second
  // Frame there must not report him again.
  hero->position.x = 0.55f;
  Frame();
  Frame();
  hero->position.x = 2;
  Frame();
  // Both coordinates lie outside the square, but its corner is only about 0.094 away, less than
  // the radius of 0.1.
  hero->position = {0.55f, 0.58f, 0};  // beside the corner
  Frame();
  EXPECT_EQ(entered, 2);
}

TEST(StringUtil, ValuesFillTheirPlacesOneAfterTheOther) {
  EXPECT_EQ(StringUtil::replace("{0} of {1}, {2}", {3, "ten"}), "3 of ten, {2}");
  // Filling {0} gives "{1}{1}", and the next value then fills both places. A value is not searched
  // for its own number again, as the next line shows, and a place with no value stays in the text.
  EXPECT_EQ(StringUtil::replace("{0}{1}", {"{1}", "x"}), "xx");
  EXPECT_EQ(StringUtil::replace("{0}", {"{0}"}), "{0}");
  EXPECT_EQ(StringUtil::substitute({"{0}-{1}", "a", "b"}), "a-b");
  EXPECT_EQ(StringUtil::substitute({}), "");
}

TEST(TimeUtil, SecondsBecomeClocksAndDurations) {
  NewLanguageCFG::items.Clear();  // units show as their keys
  std::string day = Texts::DaysUnit, hour = Texts::HoursUnit, minute = Texts::MinutesUnit;
  // Hours run past 24 here, while GetTime drops them: 3725 seconds are 62 minutes and 5 seconds,
  // shown as 02:05.
  EXPECT_EQ(TimeUtil::GetDate(35999), "09:59:59");
  EXPECT_EQ(TimeUtil::GetDate(360000), "100:00:00");
  EXPECT_EQ(TimeUtil::GetTime(3725), "02:05");
  // GetDate2 rounds minutes up, so 59 seconds make one and 3599 make 60. GetDate3 rounds down and
  // shows the largest unit alone.
  EXPECT_EQ(TimeUtil::GetDate2(59), "1" + minute);
  EXPECT_EQ(TimeUtil::GetDate2(3599), "60" + minute);
  EXPECT_EQ(TimeUtil::GetDate2(3600), "1" + hour + "0" + minute);
  EXPECT_EQ(TimeUtil::GetDate2(90000), "1" + day + "1" + hour + "0" + minute);
  EXPECT_EQ(TimeUtil::GetDate3(86399), "23" + hour);
  EXPECT_EQ(TimeUtil::GetDate3(86400), "1" + day);
  EXPECT_EQ(TimeUtil::GetDayDate(59), " 00:00:59");
  EXPECT_EQ(TimeUtil::GetDayDate(90061), "1" + day + " 01:01:01");
}
