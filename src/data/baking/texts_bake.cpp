/*
 * Reads the text files, a key and its translations on each line, and writes one resource per
 * language: the number of texts, then each key with its content. BakeTexts keeps what it read in
 * bakedTexts and offers the keys to the baker; CheckTexts relies on both, so it must run
 * afterwards. It looks for keys that the code, prefabs and scenes name but no file has, and for
 * faults in how the translations are written.
 */
#include "data/baking/tables_bake.h"

#include "data/baking/sheets.h"
#include "data/tables/binary.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"

namespace {
constexpr int languageCount = int(Language::Max);

struct BakedText {
  std::string file;
  int line;
  std::string key;
  // In the order of Language, with English at 0, where it serves as the fallback and as the
  // measure for placeholders.
  std::array<std::string, languageCount> contents;
  std::array<int, languageCount> places;
};
std::vector<BakedText> bakedTexts;

// TEXT turns each entry of the list into a pair: its name as a string for the report, and its key
// for the lookup.
constexpr std::pair<const char*, const char*> textsOfTheCode[] = {
#define TEXT(name, key) {#name, key},
    TEXTS_OF_THE_CODE
#undef TEXT
};

// Every "{0}", "{1}" of a text, sorted: a translation must keep them all.
std::vector<std::string> Placeholders(const std::string& text) {
  std::vector<std::string> found;
  // Three characters from the brace hold one digit: "{1} of {0}" gives "{0}" and "{1}" once
  // sorted. A translation may change their order but not drop or repeat one.
  for (size_t at = 0; (at = text.find('{', at)) != text.npos; at++) found.push_back(text.substr(at, 3));
  std::sort(found.begin(), found.end());
  return found;
}

// Whether a line could end between a word and the sign that belongs to it.
bool LosesASign(const std::string& text) {
  // These hold plain spaces. A no-break space has other bytes in UTF-8 and isn't found, so it
  // passes.
  const char* breaks[] = {" :", " ?", " !", " ;", " %", " »", "« "};
  return std::any_of(std::begin(breaks), std::end(breaks), [&](auto found) { return text.find(found) != text.npos; });
}

std::string TextHeader() {
  std::string header = "Key";
  for (int language = 0; language < languageCount; language++) header += std::string("\t") + languageNames[language];
  return header;
}

void ReadTextFile(Baker& baker, const std::string& file) {
  std::string all = baker.Read(file);
  int number = 0;
  for (std::string_view line : Split(all, '\n')) {
    if (++number == 1) {
      // Contents are filled by position alone, so another order of languages would put texts into
      // the wrong one. The comparison is exact, a carriage return at the end included, and on a
      // mismatch the rest of the file isn't read.
      if (line != TextHeader()) return baker.Report(file, 1, 1, "the first line must be \"" + TextHeader() + "\"");
      continue;
    }
    if (line.empty()) continue;
    SplitLine split(line);
    BakedText text{file, number, std::string(split.cells[0]), {}, {}};
    // The key and one cell per language are the most a line may have; the report points at the
    // first cell beyond.
    if (split.cells.size() > languageCount + 1) {
      baker.Report(file, number, split.places[languageCount + 1], "more texts than languages");
      continue;
    }
    // Cell 0 is the key, hence the shift by one. A line may end early: the languages left off stay
    // empty, and CheckTexts awaits them.
    for (size_t i = 1; i < split.cells.size(); i++) {
      text.contents[i - 1] = split.cells[i];
      text.places[i - 1] = split.places[i];
    }
    // Small numbers are shown as they are: some figures of tables are looked up as keys.
    if (text.key.size() < 4 || text.key.find_first_not_of("0123456789") != text.key.npos)
      baker.Report(file, number, 1, "a text's key is a number from 1000 on");
    else if (baker.Has("Text", text.key)) baker.Report(file, number, 1, "the text " + text.key + " is there twice");
    else if (text.contents[0].empty()) baker.Report(file, number, 1, "the English text is missing");
    // A text with a fault in its key or its English is still offered and kept, so labels that name
    // it don't cause further reports.
    baker.Offer("Text", text.key);
    bakedTexts.push_back(std::move(text));
  }
}

// Labels of windows and scenes name their text by its key.
void CheckLabels(Baker& baker, const std::string& file) {
  // The space in front keeps out attributes whose names merely end in "key".
  constexpr std::string_view attribute = " key=\"";
  const std::string all = baker.Read(file);
  int number = 0;
  for (std::string_view line : Split(all, '\n')) {
    number++;
    for (size_t at = 0; (at = line.find(attribute, at)) != line.npos;) {
      // Now at the key's first character. The report adds 1 because places count from 1, and the
      // next search starts here, so several labels on one line are all checked.
      at += attribute.size();
      std::string key(line.substr(at, line.find('"', at) - at));
      if (!baker.Has("Text", key)) baker.Report(file, number, int(at) + 1, "there is no Text " + key);
    }
  }
}
}  // namespace

void BakeTexts(Baker& baker) {
  bakedTexts.clear();
  for (const std::string& file : baker.Files("Texts", ".tsv")) ReadTextFile(baker, file);
  for (int language = 0; language < languageCount; language++) {
    std::string bytes;
    WriteBinary(bytes, uint32_t(bakedTexts.size()));
    for (const BakedText& text : bakedTexts) {
      WriteBinary(bytes, text.key);
      // A missing translation is filled with the English text, so the resources of all languages
      // have the same keys.
      WriteBinary(bytes, text.contents[size_t(language)].empty() ? text.contents[0] : text.contents[size_t(language)]);
    }
    baker.Write(std::string("Config/Language_") + languageNames[language], bytes);
  }
}

void CheckTexts(Baker& baker) {
  for (auto [name, key] : textsOfTheCode)
    if (!baker.Has("Text", key)) baker.Report("Texts", 1, 1, std::string("the code says ") + name + ", " + key);
  for (const char* folder : {"Prefabs", "Scenes"})
    for (const std::string& file : baker.Files(folder, ".xml")) CheckLabels(baker, file);
  for (const BakedText& text : bakedTexts)
    for (size_t language = 0; language < languageCount; language++) {
      // At most one finding for each content, the first that fits. Emptiness is asked before
      // placeholders, or an untranslated text with "{0}" would be reported instead of awaited.
      const std::string& content = text.contents[language];
      if (content.find('\'') != content.npos)
        baker.Report(text.file, text.line, text.places[language], "an apostrophe is written ’");
      else if (LosesASign(content))
        baker.Report(text.file, text.line, text.places[language], "only a no-break space parts a sign from its word");
      else if (content.empty())
        baker.Await(text.file, text.line, 1, std::string("not yet in ") + languageNames[language]);
      else if (Placeholders(content) != Placeholders(text.contents[0]))
        baker.Report(text.file, text.line, text.places[language],
                     std::string(languageNames[language]) + " has other placeholders than English");
    }
}
