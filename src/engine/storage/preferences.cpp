/*
 * Keeps typed settings in memory and carries them to and from one text file. The getters and
 * setters go through Settings(), which reads the file at first use and again when the persistent
 * folder has changed. A setter changes the map and marks the store; Save, or the store's end,
 * writes the whole text anew if that mark is set.
 */
#include "engine/storage/preferences.h"

#include <charconv>
#include <variant>

#include "engine/log.h"
#include "engine/storage/files.h"

namespace {
using Value = std::variant<int, float, std::string>;

// One line a setting: its kind (i, f, t), key and value, parted by tabs.
std::string Escaped(const std::string& text) {
  std::string out;
  for (char c : text) {
    if (c == '\\') out += "\\\\";
    else if (c == '\n') out += "\\n";
    else if (c == '\t') out += "\\t";
    else out += c;
  }
  return out;
}

std::string Unescaped(std::string_view text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    // A backslash at the very end stands for itself; before a letter without a meaning of its own
    // it is dropped.
    if (text[i] != '\\' || i + 1 == text.size()) out += text[i];
    else if (text[++i] == 'n') out += '\n';
    else out += text[i] == 't' ? '\t' : text[i];
  }
  return out;
}

template <class Number>
std::optional<Value> ReadNumber(std::string_view text) {
  Number number;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

std::optional<Value> ReadValue(char kind, std::string_view text) {
  if (kind == 'i') return ReadNumber<int>(text);
  if (kind == 'f') return ReadNumber<float>(text);
  if (kind == 't') return Unescaped(text);
  return std::nullopt;
}

std::string WriteValue(const Value& value) {
  char text[32];
  if (auto whole = std::get_if<int>(&value)) return std::to_string(*whole);
  // to_chars writes the shortest text that reads back as the same float and puts no zero byte
  // behind it, hence the two pointers.
  if (auto fraction = std::get_if<float>(&value)) return {text, std::to_chars(text, text + 32, *fraction).ptr};
  return Escaped(std::get<std::string>(value));
}

struct Store {
  std::string folder = PersistentFolder();
  std::map<std::string, Value> values;
  bool isChanged = false;

  Store() {
    try {
      Read(FileUtils::LoadData("preferences").value_or(""));
    } catch (const std::exception& error) {
      LogError(error.what());
    }
  }
  ~Store() { Save(); }

  void Read(std::string_view text) {
    while (!text.empty()) {
      std::string_view line = text.substr(0, text.find('\n'));
      text.remove_prefix(std::min(text.size(), line.size() + 1));
      // In i, tab, volume, tab, 7 the second tab is at 8: the key is the 6 letters from 2 on, the
      // value the rest. A line that doesn't fit is skipped and the others still count.
      size_t tab = line.find('\t', 2);
      if (line.size() < 2 || line[1] != '\t' || tab == line.npos) continue;
      if (auto value = ReadValue(line[0], line.substr(tab + 1))) values[Unescaped(line.substr(2, tab - 2))] = *value;
    }
  }

  void Save() {
    // Values read from one folder must not land in another.
    if (!isChanged || folder != PersistentFolder()) return;
    std::string text;
    // The letters follow the order of the kinds in Value; a change there must be made here too.
    for (auto& [key, value] : values)
      text += std::string(1, "ift"[value.index()]) + '\t' + Escaped(key) + '\t' + WriteValue(value) + '\n';
    // After a failed save the mark stays, so the next Save tries again.
    isChanged = !FileUtils::SaveData(text, "preferences");
  }
};

Store& Settings() {
  PersistentFolder();  // made first, so that it outlives the settings saved at the end
  static std::unique_ptr<Store> store;
  if (!store || store->folder != PersistentFolder()) store = std::make_unique<Store>();
  return *store;
}

template <class T>
T Get(const std::string& key, const T& missing) {
  auto found = Settings().values.find(key);
  if (found == Settings().values.end()) return missing;
  // The kind must match: GetFloat on a key set by SetInt answers with missing.
  auto value = std::get_if<T>(&found->second);
  return value ? *value : missing;
}

void Set(const std::string& key, const Value& value) {
  auto [held, isNew] = Settings().values.try_emplace(key, value);
  // The same value of the same kind leaves the mark alone and spares a write.
  if (!isNew && held->second == value) return;
  held->second = value;
  Settings().isChanged = true;
}
}  // namespace

int Preferences::GetInt(const std::string& key, int missing) { return Get(key, missing); }
float Preferences::GetFloat(const std::string& key, float missing) { return Get(key, missing); }
std::string Preferences::GetString(const std::string& key, const std::string& missing) { return Get(key, missing); }
void Preferences::SetInt(const std::string& key, int value) { Set(key, value); }
void Preferences::SetFloat(const std::string& key, float value) { Set(key, value); }
void Preferences::SetString(const std::string& key, const std::string& value) { Set(key, value); }
bool Preferences::HasKey(const std::string& key) { return Settings().values.count(key) > 0; }
void Preferences::Save() { Settings().Save(); }

void Preferences::DeleteKey(const std::string& key) {
  if (Settings().values.erase(key)) Settings().isChanged = true;
}

void Preferences::DeleteAll() {
  Settings().values.clear();
  Settings().isChanged = true;
}
