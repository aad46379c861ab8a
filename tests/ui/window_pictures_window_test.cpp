// Opens every window of the game with something in it, in all languages, on screens of five shapes, for a new player
// and for one who owns everything. A window that wants parameters gets them from window_examples.h.
// With WINDOWS="Shop|Dress" in the environment only those are opened, and their pictures stay in build/windows.
#include <gtest/gtest.h>

#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "tests/ui/window_examples.h"
#include "ui/framework/window_manager.h"
#include "ui/menus/weapons/weapon_item.h"
#include "ui/widgets/notice_msg.h"

namespace {
// One run of the parameterised tests. The name becomes part of the test's name and of the picture
// files, so it must be unique and made of letters, digits or underscores.
struct Setting {
  const char* name;
  int width, height;
  bool ownsEverything;
  std::vector<Language> languages;
};
using L = Language;
// The first four rows cover twelve languages for both kinds of player, six to a run. The other
// shapes take only a few languages, to keep the time down.
const Setting settings[] = {
    {"new", 1334, 750, false, {L::English, L::ChineseSimplified, L::Spanish, L::German, L::Japan, L::Russian}},
    {"new2", 1334, 750, false, {L::ChineseTraditional, L::Portuguese, L::French, L::YueNan, L::KO, L::TAI}},
    {"rich", 1334, 750, true, {L::English, L::ChineseSimplified, L::Spanish, L::German, L::Japan, L::Russian}},
    {"rich2", 1334, 750, true, {L::ChineseTraditional, L::Portuguese, L::French, L::YueNan, L::KO, L::TAI}},
    {"4x3", 1000, 750, false, {L::German, L::TAI}},
    {"16x10", 1280, 800, true, {L::German}},
    {"20x9", 1667, 750, true, {L::Russian, L::TAI}},
    {"21x9", 1750, 750, false, {L::French}}};

// Where a label's letters stand on the screen, as far as the nodes around them show it.
Rect InkOf(Text& label) {
  // Works out the place in the label's own space first, then carries the two corners over to the
  // screen. The corner is the upper left one and y grows upwards, hence the subtraction for the
  // lower edge.
  Vec2 corner = label.TextCorner(), size = label.Layout().size;
  Affine place = label.node->WorldPlace();
  // A wrapping label aligns its text within the whole box: with a box of 200 and letters 120 wide,
  // centring moves them by half of the 80 left over.
  float width = std::max(label.wrap ? label.node->Size().x : 0, size.x);
  float left = corner.x + (width - size.x) * (label.align == TextAlign::Left     ? 0
                                              : label.align == TextAlign::Center ? 0.5f
                                                                                 : 1);
  Vec2 upper = place.Apply({left, corner.y}), lower = place.Apply({left + size.x, corner.y - size.y});
  Rect ink{upper.x, lower.y, lower.x - upper.x, upper.y - lower.y};
  // Every clipping ancestor cuts the rectangle down further. Letters scrolled wholly out of view
  // end with a width or height of zero or less, which CheckLabels takes as a sign to pass them
  // over.
  for (Node* around = label.node->Parent(); around; around = around->Parent()) {
    if (!around->clips) continue;
    Rect view = around->LocalRect();
    Vec2 from = around->WorldPlace().Apply({view.x, view.y});
    Vec2 to = around->WorldPlace().Apply({view.x + view.width, view.y + view.height});
    float x = std::max(ink.x, from.x), y = std::max(ink.y, from.y);
    ink = {x, y, std::min(ink.x + ink.width, to.x) - x, std::min(ink.y + ink.height, to.y) - y};
  }
  return ink;
}

// Fading multiplies along the way up: a label at 0.5 under two parents at 0.4 comes to 0.08 and
// counts as unseen.
bool IsSeen(const Text& label) {
  float alpha = label.color.a;
  for (Node* at = label.node; at; at = at->Parent()) alpha *= at->alpha;
  return label.node->IsActive() && !label.text.empty() && alpha > 0.1f;
}

// Letters need not touch to disturb each other; the lines' own spacing is a little more than the letters.
bool Overlap(const Rect& a, const Rect& b) {
  // Rectangles must share more than 5 units in both directions. One that ends at 100 and one that
  // starts at 96 do not overlap.
  constexpr float slack = 5;
  return a.x + slack < b.x + b.width && b.x + slack < a.x + a.width && a.y + slack < b.y + b.height &&
         b.y + slack < a.y + a.height;
}

Rect PlaceOf(Node* node) {
  Rect rect = node->LocalRect();
  // The size goes through ApplyVector, which scales it without adding the node's position.
  Vec2 from = node->WorldPlace().Apply({rect.x, rect.y}), size = node->WorldPlace().ApplyVector(node->Size());
  return {from.x, from.y, size.x, size.y};
}

// A tip or a page of help hides what it lies on.
bool Covers(Node* node, const Rect& ink) {
  auto* sheet = node->Get<Image>();
  // A sprite counts as a sheet only when it is sliced, so ordinary icons hide nothing. An image
  // without a sprite counts too.
  if (!sheet || !node->IsActive() || (sheet->sprite && sheet->type != ImageType::Sliced)) return false;
  return Overlap(PlaceOf(node), ink);
}

void CheckFit(Text& label, const std::string& what) {
  EXPECT_FALSE(label.Layout().isCut) << what << " is cut off";
  EXPECT_FALSE(label.Layout().isWordCut) << what << " breaks inside a word";
  // The first letter is enough to learn the size that the layout has settled on, and an empty
  // layout has none to ask.
  if (!label.Layout().letters.empty()) {
    EXPECT_GE(label.Layout().letters[0].size, 13.5f) << what << " is too small to read";
  }
  // A node with no extent in one direction sets no limit there. Elsewhere 2 units of overhang are
  // allowed.
  Vec2 room = label.node->Size(), size = label.Layout().size;
  EXPECT_TRUE(room.x <= 0 || size.x <= room.x + 2) << what << " is too wide";
  EXPECT_TRUE(room.y <= 0 || size.y <= room.y + 2) << what << " is too high";
}

// Texts that take turns in one label: names and descriptions of skills, of trinkets, of weapons...
const std::vector<std::regex> kinOfKeys = [] {
  std::vector<std::regex> kin;
  // Each string is one kin, even where it joins several patterns with a bar. The whole key must
  // match, so "1210[34]..." takes 12103001 but no longer key. The order counts, because
  // CheckItsKin finds the texts of a kin by its index here.
  for (const char* keys :
       {"1210[34]...",  "1310[34]...",       "1210[157]...", "1310[157]...", "13108...",
        "1404....",     "1504....|16......", "1409....",     "1509....",     "1400[1-7]...",
        "1500[1-7]...", "14000[1-4]..",      "15000...",     "1405....",     "1703....",
        "13000.",       "1800000.",          "1100000.",     "11...900",     "199000(01|14)|870031|870105|870110"})
    kin.emplace_back(keys);
  return kin;
}();

// A label that shows one of them must have room for all, unless it grows with its text.
void CheckItsKin(Text& label, const std::string& where) {
  if (label.node->Get<SizeFitter>()) return;
  // Both stay for the whole run of the program. The texts are gathered once for each language. A
  // label is known by language, name, width and kin, so one of the same name and width in another
  // window is not tried again.
  static std::map<Language, std::vector<std::set<std::string>>> texts;
  static std::set<std::tuple<Language, std::string, float, size_t>> checked;
  Language language = LanguageManager::language();
  if (!texts.contains(language))
    for (const std::regex& keys : kinOfKeys) {
      std::set<std::string>& kin = texts[language].emplace_back();
      for (const LanguageVo& row : NewLanguageCFG::items)
        if (std::regex_match(row.Id, keys)) kin.insert(row.Content);
    }
  // A copy, since the label is about to be overwritten. The text goes back at the end, so that the
  // picture taken afterwards shows the real window.
  const std::string shown = label.text;
  for (size_t i = 0; i < kinOfKeys.size(); i++) {
    const std::set<std::string>& kin = texts[language][i];
    // The kin is asked first, so that labels which don't belong to it are never marked as checked.
    if (!kin.contains(shown) || !checked.emplace(language, label.node->name, label.node->Size().x, i).second) continue;
    for (const std::string& text : kin) {
      label.text = text;
      CheckFit(label, where + ", " + label.node->name + ": \"" + text + "\"");
    }
  }
  label.text = shown;
}

// Walks through the nodes in the order in which Visit gives them and keeps the labels seen so far.
// This relies on later nodes lying on top of earlier ones.
void CheckLabels(Node* layer, const std::string& where) {
  Vec2 screen = Screen::Size();
  std::vector<std::pair<Text*, Rect>> seen;
  layer->Visit([&](Node* node) {
    // Comes before the node's own label is looked at: the sheet first removes what it hides, then
    // its text is compared only with what is still visible.
    std::erase_if(seen, [&](auto& below) { return Covers(node, below.second); });
    auto* badge = node->Get<Image>();
    if (badge && node->IsActive() && badge->sprite == FindSprite("MainTexture/badge")) {
      for (auto& [label, ink] : seen)
        EXPECT_FALSE(Overlap(PlaceOf(node), ink)) << where << ": a badge lies on \"" << label->text << "\"";
    }
    Text* label = node->Get<Text>();
    if (!label || !IsSeen(*label)) return;
    Rect ink = InkOf(*label);
    if (ink.width <= 0 || ink.height <= 0) return;
    std::string what = where + ": \"" + label->text + "\"";
    CheckFit(*label, what);
    CheckItsKin(*label, where);
    // The middle of the screen is the origin, so a screen 1334 wide runs from -667 to 667.
    EXPECT_TRUE(ink.x > -screen.x / 2 && ink.x + ink.width < screen.x / 2 && ink.y > -screen.y / 2 &&
                ink.y + ink.height < screen.y / 2)
        << what << " leaves the screen";
    // Compares with earlier labels only, which meets every pair once.
    for (auto& [other, place] : seen) EXPECT_FALSE(Overlap(ink, place)) << what << " lies on \"" << other->text << "\"";
    seen.push_back({label, ink});
  });
}

// The event is for whatever is already on the screen: it tells the listeners that their texts have
// changed.
void Speak(Language language) {
  LanguageManager::SetLanguage(language);
  EventSystem::DispatchEvent(EventType::UpdateLanguage);
}

void LookThrough(RealGame& game, const std::string& key, const std::string& name, bool takesPictures) {
  Example example = ExampleOf(key);
  auto look = [&](const std::string& page) {
    game.Wait(example.seconds);
    CheckLabels(UIRoot::Instance->window, key + page + "_" + name);
    if (takesPictures) game.SavePicture("build/windows/" + key + page + "_" + name + ".png");
  };
  WindowManager::Instance()->CloseAllWindow();
  WindowManager::Instance()->OpenWindow(key, example.parameters());
  // Leaves only LookThrough, so the remaining windows are still tried.
  ASSERT_TRUE(WindowManager::Instance()->HasWindow(key)) << key << " does not open; does it need an example?";
  look("");
  // A hidden node is skipped but keeps its number: if the second of three presses finds nothing,
  // the pages are called -1 and -3.
  for (size_t page = 0; page < example.presses.size(); page++)
    if (Node* button = ShownNode(example.presses[page])) {
      TapAt(game, button->WorldPosition().XY());
      look("-" + std::to_string(page + 1));
    }
  WindowManager::Instance()->CloseWindow(key);
}

class WindowPictures : public testing::TestWithParam<Setting> {
  // The language is shared by the whole program and would otherwise carry over into the next test.
  void TearDown() override { LanguageManager::SetLanguage(Language::English); }
};
}  // namespace

TEST_P(WindowPictures, NothingIsCutOffOrOverlaps) {
  const Setting& setting = GetParam();
  RealGame game(Views::Drawn, setting.width, setting.height);
  game.EnterHome();
  // Home is entered a second time, so that it is built with the new possessions.
  if (setting.ownsEverything) OwnEverything(), game.EnterHome();
  for (Language language : setting.languages) {
    Speak(language);
    // A set WINDOWS variable both narrows the list and turns the pictures on; without it nothing
    // is written to disk.
    for (const std::string& key : AllWindows())
      LookThrough(game, key, std::string(setting.name) + "_" + languageNames[int(language)], getenv("WINDOWS"));
  }
}
// Applies to every TEST_P of this class, also to the one further down.
INSTANTIATE_TEST_SUITE_P(, WindowPictures, testing::ValuesIn(settings), [](auto& info) { return info.param.name; });

TEST_P(WindowPictures, WhatHangsInTheCampHangsApart) {
  const Setting& setting = GetParam();
  RealGame game(Views::Drawn, setting.width, setting.height);
  // Hands out the key of each world that drops one, before home is entered, so that the row of
  // keys is as full as it can be.
  for (const WorldVo& world : WorldCFG::items)
    if (world.DropKey) Profile().add_worldkeys(world.DropKey);
  game.EnterHome();
  game.Wait(1);
  std::vector<std::pair<Node*, Rect>> seen;
  for (const char* row : {"btnGrid", "moneyGrid", "keyGrid", "itemGrid", "skillObj"}) {
    ASSERT_TRUE(ShownNode(row)) << row;
    // Fixed before the row's own parts are added, so a part is compared with the rows before it
    // and not with its neighbours.
    size_t inOtherRows = seen.size();
    for (Node* part : ShownNode(row)->Children()) {
      if (!part->IsActive()) continue;
      for (size_t i = 0; i < inOtherRows; i++)
        EXPECT_FALSE(Overlap(PlaceOf(part), seen[i].second)) << part->name << " lies on " << seen[i].first->name;
      seen.push_back({part, PlaceOf(part)});
    }
  }
}

// A weapon's attributes come by chance: any two may stand together on any card.
TEST(WeaponCards, HaveRoomForEveryTwoAttributes) {
  RealGame game(Views::Drawn);
  game.EnterHome();
  OwnEverything();
  for (const char* window : {WindowKey::WeaponEquipView, WindowKey::WeaponCardView}) {
    WindowManager::Instance()->OpenWindow(window, {});
    game.Wait(0.7f);
    for (int language = 0; language < int(Language::Max); language++) {
      Speak(Language(language));
      std::set<float> widths;
      for (WeaponItem* card : UIRoot::Instance->window->GetAll<WeaponItem>())
        for (Text* label : card->node->GetAll<Text>()) {
          // Cards of the same width would give the same answer, so one label is enough for each
          // width in a language. The name is asked first, or other labels would use up the widths.
          if (label->node->name != "attrDesc" || !widths.insert(label->node->Size().x).second) continue;
          for (const WeaponAttrVo& first : WeaponAttrCFG::items)
            for (const WeaponAttrVo& second : WeaponAttrCFG::items) {
              // The random weapon supplies the rest of what a card shows; its attributes are then
              // replaced. The loops try both orders of a pair, and each attribute twice, as either
              // may wrap differently.
              GameOldProto::Weapon weapon = ClientDataUtil::GetRandomWeapon(90021);
              weapon.clear_attrs();
              for (const WeaponAttrVo* row : {&first, &second}) {
                auto* attr = weapon.add_attrs();
                attr->set_key(row->AttrType);
                attr->set_value(row->AttrValue);
              }
              card->Show(weapon);
              CheckFit(*label, std::string(window) + ", " + languageNames[language] + ": \"" + label->text + "\"");
            }
        }
      // Without this a renamed label would let the test pass with nothing checked.
      EXPECT_FALSE(widths.empty()) << window;
    }
    WindowManager::Instance()->CloseWindow(window);
  }
}

// What the battle screen shows only now and then: each of its labels with all that may stand in it.
TEST(BattleScreenTexts, FitInEveryLanguage) {
  // Ties the name of a label to the keys of the texts that may stand in it. A label under no name
  // here, msg1Txt apart, is not checked.
  const std::pair<const char*, std::regex> uses[] = {{"skillName", std::regex("1210[1-57]...")},
                                                     {"itemName", std::regex("14......")},
                                                     {"worldName", std::regex("1801....")},
                                                     {"dialogueTxt", std::regex("1700[0-3].|19[01]0[12]...")},
                                                     {"dialogText", std::regex("19[01]02009")}};
  RealGame game(Views::Drawn);
  game.EnterRoom("Bare");
  for (int language = 0; language < int(Language::Max); language++) {
    Speak(Language(language));
    for (Text* label : UIRoot::Instance->window->GetAll<Text>()) {
      auto check = [&](const std::string& text) {
        label->text = text;
        CheckFit(*label, label->node->name + ": \"" + text + "\"");
      };
      for (auto& [name, keys] : uses)
        if (label->node->name == name)
          for (const LanguageVo& row : NewLanguageCFG::items)
            if (std::regex_match(row.Id, keys)) check(row.Content);
      if (label->node->name == "msg1Txt")
        for (const ItemVo& item : ItemCFG::items)
          check("<b>" + LanguageManager::GetText(item.Name) + "</b>\n" + LanguageManager::GetText(item.Description));
    }
  }
  Speak(Language::English);
}

// What a burst of notices and gains looks like: build/windows/notices.png.
TEST(NoticePictures, TwentyAtOnceStayReadable) {
  RealGame game(Views::Drawn);
  Speak(Language::German);
  game.Wait(1);
  for (int number = 0; number < 20; number++)
    NoticeMsg::Show(std::to_string(number + 1) + ": " + Say(Texts::NotEnoughButtons));
  std::set<std::string> seen;
  // 14 looks half a second apart cover 7 seconds. Layout is checked at every look, as notices move
  // and make room for one another.
  for (int step = 0; step < 14; step++) {
    game.Wait(0.5f);
    CheckLabels(UIRoot::Instance->msg, "notices");
    // Gathers the texts over time, so the notices may take turns. The number in front keeps twenty
    // equal sentences apart in the set.
    for (Text* label : UIRoot::Instance->msg->GetAll<Text>())
      if (IsSeen(*label)) seen.insert(label->text);
    // The fifth look, 2.5 seconds after the burst.
    if (step == 4) game.SavePicture("build/windows/notices.png");
  }
  // One missing means that a notice was dropped or never became visible at any look.
  EXPECT_EQ(seen.size(), 20u);
  Speak(Language::English);
}
