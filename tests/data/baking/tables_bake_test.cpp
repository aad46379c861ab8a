/*
 * Bakes the game's own content, whole or with a fault put in, and compares the reported problems
 * with the wanted ones. ContentTest works on a copy in a folder of its own, so its tests may
 * change files, while the Content tests read assets and src as they are and look for names that
 * don't fit together. Both go through BakeContent, which leaves the tables filled in memory for
 * later checks. Paths are relative, so the tests must run from the folder that holds assets and
 * src.
 */
#include "data/baking/tables_bake.h"

#include <regex>

#include "data/baking/sheets.h"
#include "data/tables/cells.h"
#include "data/tables/cfg_files.h"
#include "data/tables/language_manager.h"
#include "data/tables/tables.h"
#include "data/tables/text_keys.h"
#include "engine/storage/resources.h"
#include "tests/folder.h"

namespace fs = std::filesystem;

namespace {
// Gives each problem as file:line:column: text, and an empty list when there is none. The two
// checks come last, after both texts and tables have been baked.
std::vector<std::string> BakeContent(const fs::path& assets, const fs::path& resources) {
  Baker baker(assets, resources);
  for (auto step : {BakeTexts, BakeTables, CheckTexts, CheckTables}) step(baker);
  std::vector<std::string> problems;
  for (const Problem& p : baker.Problems())
    problems.push_back(p.file + ":" + std::to_string(p.line) + ":" + std::to_string(p.column) + ": " + p.text);
  return problems;
}

// A file that can't be read gives an empty string and no error, so a wrong path shows only in what
// is then missing.
std::string ReadAll(const fs::path& path) { return ReadFile(path).value_or(""); }

// Puts a value into the row with this key, by column name.
void SetCell(const fs::path& file, const std::string& key, const std::string& column, const std::string& value) {
  // The pieces that Split returns point into text, so it must stay as it is until result is put
  // together.
  std::string text = ReadAll(file), result;
  std::vector<std::string_view> lines = Split(text, '\n');
  std::vector<std::string_view> header = Split(lines[0], '\t');
  // An unknown column gives the length of the header, which is past the last cell of a row that
  // long. Nothing is changed then, and the check below reports it.
  size_t number = size_t(std::find(header.begin(), header.end(), column) - header.begin());
  for (std::string_view line : lines) {
    std::vector<std::string_view> cells = Split(line, '\t');
    // The tab makes the key whole, so 1 doesn't match 1001. Each row with the key is changed,
    // which takes in all levels of an id; a key such as 41001, tab, 0 reaches into the second
    // column to pick one level, and Id picks the header itself.
    if (line.starts_with(key + "\t") && number < cells.size()) cells[number] = value;
    for (size_t i = 0; i < cells.size(); i++) result += (i ? "\t" : "") + std::string(cells[i]);
    result += '\n';
  }
  // Each piece gets a line end, the last one too, so an unchanged file comes out as text with one
  // line end more. ASSERT leaves only this function: the file isn't written, but the calling test
  // goes on.
  ASSERT_NE(result, text + "\n") << "nothing changed in " << file;
  std::ofstream(file, std::ios::binary) << result;
}

// The game's own content, copied so that a test can break it.
struct ContentTest : testing::Test {
  TestFolder folder;
  // Built from folder, which must therefore be declared before it. talentWindow is relative, as it
  // is used below both the real assets and the copy.
  fs::path assets = fs::path(folder.path) / "assets", talentWindow = "Prefabs/GUI/SkillTreeView.xml";

  void SetUp() override {
    fs::create_directories(assets);
    for (const char* part : {"Config", "Texts"})
      fs::copy(fs::path("assets") / part, assets / part, fs::copy_options::recursive);
    // Copying a single file doesn't make its folder. This also gives the label test a place for
    // its own window.
    fs::create_directories((assets / talentWindow).parent_path());
    fs::copy(fs::path("assets") / talentWindow, assets / talentWindow);
  }
  std::vector<std::string> Bake() { return BakeContent(assets, folder.path + "/resources"); }
};
}  // namespace

TEST_F(ContentTest, IsWholeAndReadsBack) {
  EXPECT_EQ(Bake(), std::vector<std::string>());
  std::string before = ResourceFolder();
  SetResourceFolder(folder.path + "/resources");
  // The bake has already filled these tables. Unless they are emptied, the values below would say
  // nothing about the files read back.
  for (BaseCFG* table : CfgFiles::files) table->Clear();
  CfgFiles::ReadAll();
  // The resource folder is a setting of the whole program, so the old one is put back for the
  // tests that follow.
  SetResourceFolder(before);
  EXPECT_EQ(ActorCFG::items[1].MaxHp, 1000u);
  EXPECT_EQ(ParameterCFG::items["70"].Value, "501|502|503");
  // The sheet holds the rows as written and the table holds them by id, so a row that was lost or
  // shared its id with another would make the counts differ.
  EXPECT_EQ(SheetOf("Skill").rows.size(), SkillCFG::items.size());
}

TEST_F(ContentTest, EveryFaultIsNamedWithItsCell) {
  // Each case sets one column in the rows of a key and names a part of the message that must come.
  // A changed Id serves two kinds of fault: 101002 is then there twice, while turning 36 into 361
  // leaves the rules without their row 36.
  struct {
    const char *file, *key, *column, *value, *expected;
  } cases[] = {
      {"Config/Skill/Hero1_Single.tsv", "101001", "BaseDamage", "1_30", "\"1_30\" must be element_amount_amount"},
      {"Config/Skill/Hero1_Single.tsv", "101001", "BaseDamage", "1_3_3|1_4_4", "element 1 is there twice"},
      {"Config/Skill/Hero1_Single.tsv", "101001", "Interval", "soon", "\"soon\" is no whole number"},
      {"Config/Skill/Hero1_Single.tsv", "101001", "Id", "101002", "Skill has two rows 101002"},
      {"Config/Skill/Hero1_Single.tsv", "101001", "Buff", "77", "there is no Buff 77"},
      {"Config/Skill/Hero2_Hold.tsv", "105201", "SkillType", "1", "cast without a release"},
      {"Config/Skill/Hero1_Single.tsv", "101001", "SkillType", "99999", "no class runs this SkillType"},
      {"Config/Skill/Hero2_Hold.tsv", "105201", "SkillSubType", "5", "1 to 4 say what it does"},
      {"Config/Skill/Hero1_Single.tsv", "101001", "DamageType", "9", "1 to 5 say whom it hurts"},
      {"Config/SkillLook.tsv", "3011", "Pose", "Wink", "figures don't know Wink"},
      {"Config/Buff.tsv", "10101", "Type", "9999", "no rule knows this type of buff"},
      {"Config/Buff.tsv", "10101", "RemoveType", "7", "1 to 3 say when it ends"},
      {"Config/Accessory.tsv", "40101", "Type", "44", "no rule knows this type of trinket"},
      {"Config/Accessory.tsv", "40101", "Type", "66", "no rule knows this type of trinket"},
      {"Config/Accessory.tsv", "47301", "Group", "273", "its rule asks for the group 123"},
      {"Config/Accessory.tsv", "46301", "Parameter1", "40699", "must be the row of a buff"},
      {"Config/Accessory.tsv", "40101", "Id", "40102", "nobody can find it"},
      {"Config/Actor/World01.tsv", "1001", "Type", "77", "say what he is"},
      {"Config/Actor/World01.tsv", "1001", "MonsterType", "77", "no class is named for this type"},
      {"Config/Actor/World01.tsv", "1001", "ResName", "", "nobody sees it"},
      {"Config/Actor/World01.tsv", "1001", "MaxHp", "", "it dies at once"},
      {"Config/Actor/World01.tsv", "1001", "ColliderSize", "0", "nothing touches it"},
      {"Config/Accessory.tsv", "40101", "Parameter1", "soon", "must be number"},
      {"Config/BuffConflict.tsv", "101", "BuffType1", "77", "no buff is of this type"},
      {"Config/Player.tsv", "1", "HeroSFX", "", "must be the first and the last"},
      {"Config/Shop.tsv", "2001", "Type", "77", "1 to 4 say what is sold"},
      {"Config/Item/1_Common.tsv", "1", "Id", "", "Id is empty, and the row goes by it"},
      {"Config/LevelReward.tsv", "1", "Type", "10", "1 to 9 say what it is"},
      {"Config/Npc.tsv", "2001", "EventType", "28", "which has no prefab"},
      {"Config/Actor/World01.tsv", "1001", "Name", "77", "there is no Text 77"},
      {"Config/Actor/World01.tsv", "1900", "Skills", "1901", "use 3 skills by position"},
      {"Config/World.tsv", "5", "Id", "12", "world 5 is missing"},
      {"Config/WorldLevel.tsv", "1", "BattleLevel", "2_2,3_1", "rooms always there"},
      {"Config/BlackShop.tsv", "1", "Rate", "5000,4000,9000,10000", "thresholds must rise"},
      {"Config/Player.tsv", "3", "Id", "8", "a hero needs a row in Actor"},
      {"Config/TalentNode.tsv", "4", "Id", "14", "this is row 4"},
      {"Config/Accessory.tsv", "40101", "IsUpgradable", "0", "1 exactly where"},
      {"Config/Accessory.tsv", "40101", "Parameter1", "10", "the next star is paid for and changes nothing"},
      {"Config/Accessory.tsv", "41001\t0", "Parameter2", "", "fills other parameters"},
      {"Config/Item/6_Weapons.tsv", "90004", "Type", "3", "with type 21"},
      {"Config/SceneItemParameter.tsv", "80150", "ParamValue2", "77", "must be group"},
      {"Config/SceneItemParameter.tsv", "100050", "ParamValue1", "0|1000", "must be seven"},
      {"Config/SceneItemParameter.tsv", "70020", "Id", "70010",
       "src/scene/room_things.cpp names nothing that reads this row"},
      {"Config/Parameter.tsv", "71", "Value", "2000", "must be 1 to 1000"},
      {"Config/Item/1_Common.tsv", "403", "ParamValue", "61", "nobody can hold so many points"},
      {"Config/Parameter.tsv", "23", "Value", "10101", "must be buff|number"},
      {"Config/Parameter.tsv", "88", "Value", "40301|5", "must be trinkets"},
      {"Config/Parameter.tsv", "36", "Id", "361", "the rules read 36"},
      {"Config/Npc.tsv", "2009", "EventType", "11", "of this row it must be 10"},
      {"Config/Gift.tsv", "501", "Reward", "4", "must be rewards"},
      {"Config/Player.tsv", "7", "HeroSFX", "4031|4036", "hero 7 greets with 4036"},
      {"Config/SkillCombo.tsv", "1,2,3", "Switch", "0", "for the elements 1,2,3"},
      {"Config/Actor/World04.tsv", "4002", "ParameterValue", "soon", "it must be number"},
      {"Config/PlayerLevel.tsv", "3", "Level", "4", "this is row 3"},
      {"Config/Parameter.tsv", "Id", "Value", "Valeu", "Parameter has no column \"Valeu\""},
      {"Texts/Interface1.tsv", "210016", "Key", "210017", "the text 210017 is there twice"},
      {"Texts/Interface1.tsv", "210016", "Key", "16", "a number from 1000 on"},
      {"Texts/Interface1.tsv", "210016", "English", "o'clock", "an apostrophe is written ’"},
  };
  for (auto& c : cases) {
    std::string before = ReadAll(assets / c.file);
    SetCell(assets / c.file, c.key, c.column, c.value);
    // One fault can bring several problems, so the expected words are looked for in all of them
    // together, and the whole list is shown if they are missing.
    std::string all;
    for (const std::string& problem : Bake()) all += problem + "\n";
    EXPECT_NE(all.find(c.expected), all.npos) << c.expected << "\n--- got\n" << all;
    // Puts the file back, so that the next case meets its own fault alone.
    std::ofstream(assets / c.file, std::ios::binary) << before;
  }
}

TEST_F(ContentTest, ATalentNeedsAPlaceInItsWindow) {
  // The two pairs are two places, fewer than there are talents. This must give one problem and not
  // one for each talent left over.
  std::ofstream(assets / talentWindow) << "<window places='0 0|0 1'/>";
  std::vector<std::string> problems = Bake();
  // ASSERT, because the next line reads problems[0].
  ASSERT_EQ(problems.size(), 1u);
  EXPECT_TRUE(problems[0].ends_with("SkillTreeView has places for 2 talents")) << problems[0];
}

TEST_F(ContentTest, ALabelNamesATextThatIsThere) {
  std::ofstream(assets / "Prefabs/GUI/Test.xml")
      << "<window>\n  <text key=\"210003\"/> <text key=\"210999\"/>\n</window>";
  // Lines and columns count from 1. The second key begins at column 35, after two spaces, a label
  // of 20 characters, a space and the 11 characters before the number. The first key has its text
  // and gives no problem.
  EXPECT_EQ(Bake(), std::vector<std::string>{"Prefabs/GUI/Test.xml:2:35: there is no Text 210999"});
}

TEST_F(ContentTest, WhatPlayersMayOwnStays) {
  const std::string kept = ": keep it, and only stop giving it";
  // Each case takes one row away, and the bake must ask for it back. Where an id has levels, the
  // message names the level instead of the row alone.
  struct {
    const char *file, *row;
    std::string expected;
  } cases[] = {
      {"Player.tsv", "7", "Player: players may own the row 7" + kept},
      {"Dress.tsv", "7003", "Dress: players may own the row 7003" + kept},
      {"Weapon.tsv", "90040", "Weapon: players may own the row 90040" + kept},
      {"Accessory.tsv", "40101", "Accessory: players may have the row 40101 at level 5"},
      {"TalentTree.tsv", "13", "TalentTree: players may have the row 13 at level"},
      {"TalentPoint.tsv", "25", "TalentPoint: players may own the row 25" + kept},
      {"SkillRecipe.tsv", "31220", "SkillRecipe: players may own the row 31220" + kept},
      {"ChestSlot.tsv", "5", "ChestSlot: players may own the row 5" + kept},
      {"Item/1_Common.tsv", "403", "Item: players may own the row 403" + kept},
  };
  for (auto& c : cases) {
    fs::path file = assets / "Config" / c.file;
    std::string before = ReadAll(file);
    // The line end before the id and the tab after it keep 7 from matching 17 or 70. rfind takes
    // the last such row, which is the highest level of an id that has several: 40101 loses level 5
    // and keeps the others.
    size_t at = before.rfind("\n" + std::string(c.row) + "\t");
    ASSERT_NE(at, before.npos) << c.row;
    // Erases from the line end before the row up to the next one, so the lines around it stay
    // whole. If no line end follows, find gives npos and everything from the row on is erased.
    std::ofstream(file, std::ios::binary) << std::string(before).erase(at, before.find('\n', at + 1) - at);
    std::string all;
    for (const std::string& problem : Bake()) all += problem + "\n";
    EXPECT_NE(all.find(c.expected), all.npos) << c.expected << "\n--- got\n" << all;
    std::ofstream(file, std::ios::binary) << before;
  }

  fs::path list = assets / "Config/OwnedRows.txt";
  // The parts are there but have spaces between them, which must be refused and not read as an
  // empty list.
  std::ofstream(list) << "Player 7 0\n";
  EXPECT_EQ(Bake(), std::vector<std::string>{"Config/OwnedRows.txt:1:1: a table, an id and a level, with tabs "
                                             "between, are wanted"});
  // A missing list must be a problem of its own, since without it nothing would tell which rows
  // were lost.
  fs::remove(list);
  EXPECT_EQ(Bake(), std::vector<std::string>{"Config/OwnedRows.txt:1:1: players own rows: bring back the list of the "
                                             "last release"});
  // A folder now has the name under which the new list is written, so the writing fails. That must
  // throw and not pass in silence.
  fs::create_directory(list.string() + ".new");
  EXPECT_THROW(NoteOwnedRows(Baker(assets, folder.path)), std::runtime_error) << "as if the disk were full";
}

TEST_F(ContentTest, ATranslationKeepsItsPlaceholdersAndSigns) {
  std::string header = "Key\tEnglish";
  // Starts at 1 because English is already in the header.
  for (int i = 1; i < int(Language::Max); i++) header += std::string("\t") + languageNames[i];
  // The first row only swaps its placeholders, which is allowed. In the second, the translation
  // lacks {0} and begins at column 17, after 7 characters of key, a tab, 7 of English and a tab.
  // In the third, the plain space before the question mark is a fault and the no-break space in
  // the next column is not. Languages left out at the end of a row give no problem.
  std::ofstream(assets / "Texts/Test.tsv") << header << "\n9000001\t{0} of {1}\t{1}/{0}\n9000002\tFor {0}\tFür\n"
                                           << "9000003\tWhy?\tQuoi ?\tQuoi\u00a0?\n";
  EXPECT_EQ(Bake(),
            (std::vector<std::string>{"Texts/Test.tsv:3:17: ChineseSimplified has other placeholders than English",
                                      "Texts/Test.tsv:4:14: only a no-break space parts a sign from its word"}));
}

// Tuning values and sounds that the code names by number must exist; the baker knows that its texts do.
TEST(Content, HasWhatTheCodeNames) {
  TestFolder folder;
  // Needed for more than its result: it fills ParameterCFG and AudioCFG, which the checks below
  // ask. With faulty content those checks would mean little, so the test stops here.
  ASSERT_EQ(BakeContent("assets", folder.path), std::vector<std::string>());
  std::set<std::string> texts, said;
  for (const fs::directory_entry& file : fs::directory_iterator("assets/Texts")) {
    std::string text = ReadAll(file);
    // The first cell of a line is its key. The word Key from the header gets in as well and does
    // no harm, since only numbers are looked up.
    for (std::string_view line : Split(text, '\n')) texts.emplace(Split(line, '\t')[0]);
  }
  // Calls check with what stands between each place of before and the next quote, if it is digits
  // alone: with ParameterText(" as before, ParameterText("70") gives 70. Names and empty strings
  // are passed over. at moves behind before each time, so no place is found twice.
  auto named = [](const std::string& code, const std::string& before, auto check) {
    for (size_t at = 0; (at = code.find(before, at)) != code.npos;) {
      at += before.size();
      std::string key = code.substr(at, code.find('"', at) - at);
      if (!key.empty() && key.find_first_not_of("0123456789") == key.npos) check(key);
    }
  };
  // The sources are searched as plain text, so a call inside a comment counts too.
  for (const fs::directory_entry& file : fs::recursive_directory_iterator("src")) {
    if (file.path().extension() != ".cpp" && file.path().extension() != ".h") continue;
    std::string code = ReadAll(file);
    if (file.path().filename() != "text_keys.h")
      named(code, "\"", [&](const std::string& key) {
        // The code has to say a text by its name in Texts, so the bare number of an existing text
        // in quotes is a fault.
        EXPECT_FALSE(texts.contains(key)) << file.path() << " says " << key << ", the key of a text and not its name";
      });
    // Gathers the names that are used, for the check at the end.
    const std::regex name("Texts::(\\w+)");
    for (std::sregex_iterator found(code.begin(), code.end(), name), end; found != end; ++found)
      said.insert((*found)[1]);
    // These calls take the key of a row, so a number that follows them must be in the table. A key
    // put together while the program runs isn't seen here.
    for (const char* call : {"ParameterText(\"", "ParameterUInt(\"", "ParameterInt(\"", "ParameterCFG::items[\""})
      named(code, call, [&](const std::string& key) {
        EXPECT_TRUE(ParameterCFG::items.ContainsKey(key)) << file.path() << " names the parameter " << key;
      });
    // A number is refused here even if there is such a sound. The calls further down are the ones
    // that take a key, and there it only has to exist.
    named(code, "Play(\"", [&](const std::string& key) {
      ADD_FAILURE() << file.path() << " plays " << key << ", the key of a sound and not its name";
    });
    for (const char* call : {"SoundOfKey(\"", "PlaySound(\"", "QueueSound(\""})
      named(code, call, [&](const std::string& key) {
        EXPECT_TRUE(AudioCFG::items.ContainsKey(key)) << file.path() << " names the sound " << key;
      });
  }
// TEXTS_OF_THE_CODE lists its texts as TEXT(name, key), so this meaning of TEXT turns the list
// into one check for each. A text that no source uses fails, and its name is printed.
#define TEXT(name, key) EXPECT_TRUE(said.contains(#name)) << "nobody says " #name;
  TEXTS_OF_THE_CODE
#undef TEXT
}

// Names that begin so are never put together from parts.
TEST(Content, ShowsEveryEffectSomewhere) {
  // Takes the longest name it can, so a longer name is not counted as a use of a shorter one with
  // the same beginning.
  const std::regex effect("Fx_\\w+");
  std::set<std::string> named;
  for (const char* folder : {"src", "assets"})
    for (const fs::directory_entry& file : fs::recursive_directory_iterator(folder)) {
      std::string ending = file.path().extension();
      if (ending != ".cpp" && ending != ".h" && ending != ".tsv" && ending != ".xml") continue;
      std::string text = ReadAll(file);
      // A name that equals the file's own is not counted, or an effect that mentions itself would
      // pass though nothing else shows it.
      for (std::sregex_iterator name(text.begin(), text.end(), effect), end; name != end; ++name)
        if (name->str() != file.path().stem()) named.insert(name->str());
    }
  // Files that don't begin with Fx_ are let through, because the search above couldn't have found
  // their names.
  for (const fs::directory_entry& file : fs::directory_iterator("assets/Prefabs/Effects")) {
    std::string name = file.path().stem();
    EXPECT_TRUE(!name.starts_with("Fx_") || named.contains(name)) << "nothing names " << file.path();
  }
}
