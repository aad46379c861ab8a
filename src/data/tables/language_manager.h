// Every text the player sees, in the language chosen.
#pragma once
#include "data/tables/string_util.h"
#include "data/tables/table.h"

enum class Language : int32_t {
  English,
  ChineseSimplified,
  ChineseTraditional,
  Spanish,
  Portuguese,
  German,
  French,
  Japan,
  Russian,
  YueNan,
  KO,
  TAI,
  Max,  // none yet
};
extern const char* const languageNames[];

struct LanguageVo {
  std::string Id, Content;
  COLUMNS(Id, Content)
};
class LanguageCFG : public Table<"Language", LanguageVo, &LanguageVo::Id> {};

// The texts of one language at a time.
struct NewLanguageCFG {
  static inline TableMap<LanguageVo, std::string, &LanguageVo::Id> items{"Language"};
  static inline Language language = Language::Max;

  // Throws when the language's file is missing or broken; the texts loaded before then stay.
  static void Load(Language wanted);
};

struct LanguageManager {
  // The language chosen earlier, else the device's.
  static void Init();

  static Language language() { return language_; }
  static void SetLanguage(Language wanted);

  // The text of a key, or the key itself where there is none.
  static std::string GetText(std::string_view key);
  static std::string GetText(std::integral auto key) { return GetText(std::string_view(TableKey(key))); }

 private:
  static inline Language language_ = Language::English;
};

// The text of a key, with its numbered places filled.
std::string Say(const TextArgument& key, const std::vector<TextArgument>& values = {});
