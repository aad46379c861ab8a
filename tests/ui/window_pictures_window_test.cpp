// Opens every window of the game with something in it, in all languages and on screens of three shapes. Pictures stay
// in build/windows. A window that wants parameters gets them from `examples`.
#include <SDL.h>

#include <filesystem>

#include "core/services/event_system.h"
#include "data/player/local_data.h"
#include "data/tables/cfg_files.h"
#include "data/tables/language_manager.h"
#include "engine/graphics/frame.h"
#include "engine/graphics/window.h"
#include "engine/resources.h"
#include "engine/screen.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "net/services/remote_data.h"
#include "tests/folder.h"
#include "tests/screen.h"
#include "ui/framework/window_manager.h"
#include "ui/widgets/notice_msg.h"

namespace {
std::string Say(const char* key) { return LanguageManager::GetText(key); }

struct Example {
  std::function<Parameters()> parameters;
  float seconds = 0.3f;  // until all is there
};
const std::map<std::string, Example> examples = {
    {"MakeSureView", {[] {
       return Parameters{Say("210270"), Say("850005"), true, Say("210121"), Say("210003")};
     }}},
    {"ItemRewardView", {[] { return Parameters{"1_100|4_30|40301_1|30123_1|11_2"}; }}},
    {"NickNameView", {[] { return Parameters(); }, 5.5f}},
    {"TipShowView", {[] {
       return Parameters{Say("210239"), Say("210188"), 1u, 50u};
     }}},
};

struct Shape {
  const char* name;
  int width, height;
  std::set<Language> pictures;
};
const Shape shapes[] = {{"16x9", 1334, 750, {Language::English, Language::TAI}},
                        {"4x3", 1000, 750, {Language::German, Language::Japan}},
                        {"20x9", 1667, 750, {Language::Russian}}};

// Where a label's letters stand on the screen, as far as the nodes around them show it.
Rect InkOf(Text& label) {
  Vec2 corner = label.TextCorner(), size = label.Layout().size;
  Affine place = label.node->WorldPlace();
  float width = std::max(label.wrap ? label.node->Size().x : 0, size.x);
  float left = corner.x + (width - size.x) * (label.align == TextAlign::Left     ? 0
                                              : label.align == TextAlign::Center ? 0.5f
                                                                                 : 1);
  Vec2 upper = place.Apply({left, corner.y}), lower = place.Apply({left + size.x, corner.y - size.y});
  Rect ink{upper.x, lower.y, lower.x - upper.x, upper.y - lower.y};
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

bool IsSeen(const Text& label) {
  float alpha = label.color.a;
  for (Node* at = label.node; at; at = at->Parent()) alpha *= at->alpha;
  return label.node->IsActive() && !label.text.empty() && alpha > 0.1f;
}

// Letters need not touch to disturb each other; the lines' own spacing is a little more than the letters.
bool Overlap(const Rect& a, const Rect& b) {
  constexpr float slack = 5;
  return a.x + slack < b.x + b.width && b.x + slack < a.x + a.width && a.y + slack < b.y + b.height &&
         b.y + slack < a.y + a.height;
}

class WindowPictures : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    Prefab::SetReader([](const std::string& path) { return ReadFile("assets/" + path + ".xml"); });
    CfgFiles::Init();
    for (BaseCFG* table : CfgFiles::files) table->Clear();
    CfgFiles::ReadAll();
    RemoteData::AccountId = "Account_1_test";
    LocalData::Init();
    LocalData::userData->set_nickname("Zoë");
    std::filesystem::create_directories("build/windows");
  }
  void TearDown() override {
    ScreenTest::TearDown();
    for (BaseCFG* table : CfgFiles::files) table->Clear();
  }

  // A screen with the interface's layers over a meadow.
  void OpenScreen(int width, int height) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    ASSERT_TRUE(OpenWindow("test", width, height));
    Screen::SetPixels(WindowPixels());
    Prefab::Instantiate("Prefabs/GUI/UIRoot", SceneTree::Permanent());
    Node* meadow = Node::Create("meadow", UIRoot::Instance->scene);
    meadow->SetSize(Screen::Size());
    meadow->Add<Image>()->color = {0.47f, 0.68f, 0.29f, 1};
  }
  static void CloseScreen() {
    SceneTree::Clear();
    ReleaseGraphics();
    CloseWindow();
  }

  static std::vector<std::string> AllWindows() {
    std::vector<std::string> keys;
    for (auto& file : std::filesystem::directory_iterator("assets/Prefabs/GUI")) {
      std::string key = file.path().stem();
      if (key != "UIRoot" && file.path().extension() == ".xml" &&
          ReadFile(file.path())->find("<window") != std::string::npos)
        keys.push_back(key);
    }
    std::sort(keys.begin(), keys.end());
    return keys;
  }

  void Open(const std::string& key) {
    auto example = examples.find(key);
    bool isKnown = example != examples.end();
    WindowManager::Instance()->OpenWindow(key, isKnown ? example->second.parameters() : Parameters());
    ASSERT_TRUE(WindowManager::Instance()->HasWindow(key)) << key << " does not open; does it need an example?";
    Wait(isKnown ? example->second.seconds : Example().seconds);
  }

  static void CheckLabels(const std::string& where) {
    Vec2 screen = Screen::Size();
    std::vector<std::pair<Text*, Rect>> seen;
    for (Text* label : UIRoot::Instance->node->GetAll<Text>()) {
      if (!IsSeen(*label)) continue;
      Rect ink = InkOf(*label);
      if (ink.width <= 0 || ink.height <= 0) continue;
      std::string what = where + ": \"" + label->text + "\"";
      EXPECT_FALSE(label->Layout().isCut) << what << " is cut off";
      Vec2 room = label->node->Size(), size = label->Layout().size;
      EXPECT_TRUE(room.x <= 0 || size.x <= room.x + 2) << what << " is too wide";
      EXPECT_TRUE(room.y <= 0 || size.y <= room.y + 2) << what << " is too high";
      EXPECT_TRUE(ink.x > -screen.x / 2 && ink.x + ink.width < screen.x / 2 && ink.y > -screen.y / 2 &&
                  ink.y + ink.height < screen.y / 2)
          << what << " leaves the screen";
      for (auto& [other, place] : seen)
        EXPECT_FALSE(Overlap(ink, place)) << what << " lies on \"" << other->text << "\"";
      seen.push_back({label, ink});
    }
  }

  TestFolder folder;
};
}  // namespace

TEST_F(WindowPictures, InEveryLanguageNothingIsCutOffOrOverlaps) {
  for (const Shape& shape : shapes) {
    OpenScreen(shape.width, shape.height);
    for (int number = 0; number < int(Language::Max); number++) {
      LanguageManager::SetLanguage(Language(number));
      EventSystem::DispatchEvent(EventType::UpdateLanguage);
      for (const std::string& key : AllWindows()) {
        Open(key);
        std::string name = key + "_" + shape.name + "_" + languageNames[number];
        CheckLabels(name);
        if (shape.pictures.contains(Language(number))) {
          DrawFrame();
          SavePng(ReadWindow(), "build/windows/" + name + ".png");
        }
        WindowManager::Instance()->CloseWindow(key);
      }
    }
    CloseScreen();
  }
}

// What a burst of notices and gains looks like: build/windows/notices.png.
TEST_F(WindowPictures, TwentyNoticesAtOnceStayReadable) {
  OpenScreen(1334, 750);
  LanguageManager::SetLanguage(Language::German);
  Wait(1);
  for (int number = 0; number < 20; number++) NoticeMsg::Show(std::to_string(number + 1) + ": " + Say("210046"));
  std::set<std::string> seen;
  for (int step = 0; step < 14; step++) {
    Wait(0.5f);
    CheckLabels("notices");
    for (Text* label : UIRoot::Instance->msg->GetAll<Text>())
      if (IsSeen(*label)) seen.insert(label->text);
    if (step != 4) continue;
    DrawFrame();
    SavePng(ReadWindow(), "build/windows/notices.png");
  }
  EXPECT_EQ(seen.size(), 20u);
  CloseScreen();
}
