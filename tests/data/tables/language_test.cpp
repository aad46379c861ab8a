/*
 * Checks which language the game starts in and that a failed change leaves the former one in use.
 * The fixture points the resources at a temporary folder with small text files in the binary form
 * that the game reads. Preferences, texts and language are static, so SetUp resets them before
 * each test.
 */
#include "data/tables/language_manager.h"
#include "engine/storage/preferences.h"
#include "engine/storage/resources.h"
#include "tests/folder.h"

namespace {
// Resources with one text in each of a few languages.
struct LanguageTest : testing::Test {
  TestFolder folder;
  // Read before SetUp changes the folder, so that TearDown can put it back.
  std::string resources = ResourceFolder();

  void SetUp() override {
    Preferences::DeleteAll();
    NewLanguageCFG::items.Clear();
    NewLanguageCFG::language = Language::Max;
    SetResourceFolder(folder.path);
    std::filesystem::create_directories(folder.path + "/Config");
    // The language's number is part of its text, so a test can tell which file was loaded.
    for (Language language : {Language::English, Language::ChineseTraditional, Language::Spanish, Language::TAI})
      WriteTexts(language, {{"210003", "cancel in " + std::to_string(int(language))}});
  }
  void TearDown() override {
    Preferences::DeleteAll();
    SetResourceFolder(resources);
  }

  // Writes the number of texts and then the id and content of each, in that order.
  void WriteTexts(Language language, std::vector<LanguageVo> texts) {
    std::string bytes;
    WriteBinary(bytes, uint32_t(texts.size()));
    for (const LanguageVo& text : texts) WriteBinary(bytes, text.Id), WriteBinary(bytes, text.Content);
    std::ofstream(folder.path + "/Config/Language_" + languageNames[int(language)], std::ios::binary) << bytes;
  }
};
}  // namespace

TEST_F(LanguageTest, StartsInTheLanguageChosenElseInTheDevices) {
  struct {
    const char* device;
    // -1 stores no choice. A valid one beats the device: 3 is Spanish even on a Thai device, while
    // 77 is out of range and counts as none. A device language without texts here, such as
    // Italian, leads to English.
    int chosen;
    Language expected;
  } cases[] = {
      {"th_TH.UTF-8", -1, Language::TAI},     {"zh_TW.UTF-8", -1, Language::ChineseTraditional},
      {"it_IT.UTF-8", -1, Language::English}, {"th_TH.UTF-8", 3, Language::Spanish},
      {"th_TH.UTF-8", 77, Language::TAI},
  };
  for (auto& c : cases) {
    setenv("LANG", c.device, 1);
    Preferences::DeleteAll();
    if (c.chosen >= 0) Preferences::SetInt("language", c.chosen);
    LanguageManager::Init();
    EXPECT_EQ(LanguageManager::language(), c.expected) << c.device << " " << c.chosen;
    EXPECT_EQ(Preferences::GetInt("language"), int(c.expected));
    EXPECT_EQ(LanguageManager::GetText(210003), "cancel in " + std::to_string(int(c.expected)));
  }
  // An id without a text comes back as it is.
  EXPECT_EQ(LanguageManager::GetText("77"), "77");
}

TEST_F(LanguageTest, ABrokenFileLeavesTheOldTexts) {
  LanguageManager::SetLanguage(Language::Spanish);
  // The repeated id makes the file unusable after its first row has been read, so this row must
  // not show up either.
  WriteTexts(Language::TAI, {{"210003", "a"}, {"210003", "b"}});
  EXPECT_THROW(LanguageManager::SetLanguage(Language::TAI), std::runtime_error);
  // No file was written for German, so this fails on a missing file rather than a bad one.
  EXPECT_THROW(LanguageManager::SetLanguage(Language::German), std::runtime_error);
  EXPECT_EQ(LanguageManager::GetText("210003"), "cancel in 3");
  EXPECT_EQ(LanguageManager::language(), Language::Spanish);
  EXPECT_EQ(Preferences::GetInt("language"), 3);

  // An earlier failure must not stop the same language from loading once its file is good.
  WriteTexts(Language::TAI, {{"210003", "mended"}});
  LanguageManager::SetLanguage(Language::TAI);
  EXPECT_EQ(LanguageManager::GetText("210003"), "mended");
}
