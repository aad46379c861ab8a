/*
 * Chooses the language, loads its texts and looks them up by key. Init takes the saved choice or
 * the device's language and hands it to SetLanguage, which loads the file through NewLanguageCFG
 * before it records the choice. GetText and Say then read from the loaded map.
 */
#include "data/tables/language_manager.h"

#include <SDL.h>

#include "engine/storage/preferences.h"
#include "engine/storage/resources.h"

// Indexed by Language, so the order must match the enum; each name ends a file name, as in
// Config/Language_German. Max has no entry.
const char* const languageNames[] = {"English",
                                     "ChineseSimplified",
                                     "ChineseTraditional",
                                     "Spanish",
                                     "Portuguese",
                                     "German",
                                     "French",
                                     "Japan",
                                     "Russian",
                                     "YueNan",
                                     "KO",
                                     "TAI"};

void NewLanguageCFG::Load(Language wanted) {
  // Language starts as Max, so the first load of a real language isn't skipped.
  if (language == wanted) return;
  std::string path = std::string("Config/Language_") + languageNames[int(wanted)];
  std::optional<std::string> bytes = ReadResource(path);
  if (!bytes) throw std::runtime_error(path + " is missing");
  // Filled apart from items and moved in only after the last text, so an exception midway leaves
  // the old texts and language in place.
  TableMap<LanguageVo, std::string, &LanguageVo::Id> texts{"Language"};
  BinaryReader reader(*bytes);
  try {
    for (int32_t count = reader.ReadInt32(); count > 0; count--) {
      std::string id = reader.ReadText();
      texts.Add({std::move(id), reader.ReadText()});
    }
  } catch (const std::exception& error) {
    throw std::runtime_error(path + ": " + error.what());
  }
  items = std::move(texts);
  language = wanted;
}

namespace {
Language DeviceLanguage() {
  // SDL returns the list as one allocation that the caller frees with SDL_free.
  std::unique_ptr<SDL_Locale, void (*)(void*)> locales(SDL_GetPreferredLocales(), SDL_free);
  if (!locales || !locales.get()->language) return Language::English;
  std::string spoken = locales.get()->language, country = locales.get()->country ? locales.get()->country : "";
  // Only the country tells the two Chinese forms apart: zh with TW is Traditional, while zh with
  // CN or no country falls through to Simplified.
  if (spoken == "zh" && (country == "TW" || country == "HK" || country == "MO")) return Language::ChineseTraditional;
  static const std::map<std::string, Language> languages = {{"zh", Language::ChineseSimplified},
                                                            {"es", Language::Spanish},
                                                            {"pt", Language::Portuguese},
                                                            {"de", Language::German},
                                                            {"fr", Language::French},
                                                            {"ja", Language::Japan},
                                                            {"ru", Language::Russian},
                                                            {"vi", Language::YueNan},
                                                            {"ko", Language::KO},
                                                            {"th", Language::TAI}};
  auto found = languages.find(spoken);
  return found == languages.end() ? Language::English : found->second;
}
}  // namespace

void LanguageManager::Init() {
  int chosen = Preferences::GetInt("language", -1);
  // The fallback -1 fails the range check, as does a saved number outside the enum, and the device
  // decides.
  SetLanguage(chosen >= 0 && chosen < int(Language::Max) ? Language(chosen) : DeviceLanguage());
}

void LanguageManager::SetLanguage(Language wanted) {
  // Comes first because it may throw; the current language and the saved choice then stay
  // unchanged.
  NewLanguageCFG::Load(wanted);
  language_ = wanted;
  Preferences::SetInt("language", int(wanted));
}

std::string LanguageManager::GetText(std::string_view key) {
  const LanguageVo* text = NewLanguageCFG::items.Find(key);
  return text ? text->Content : std::string(key);
}

std::string Say(const TextArgument& key, const std::vector<TextArgument>& values) {
  return StringUtil::replace(LanguageManager::GetText(key.text), values);
}
