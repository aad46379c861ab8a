/*
 * Looks a key up in the player's settings file and then in the game's own, keeping nothing between
 * calls.
 */
#include "net/settings.h"

#include "data/tables/cells.h"
#include "engine/log.h"
#include "engine/storage/files.h"
#include "engine/storage/resources.h"

namespace {
constexpr const char* settingsFile = "settings.txt";

std::string_view Trimmed(std::string_view text) {
  constexpr const char* blanks = " \t\r";
  // For a text of blanks alone the search finds nothing, and the smaller of the two numbers
  // removes it all. In the next line "not found" plus 1 wraps to 0, which gives an empty text too.
  text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
  return text.substr(0, text.find_last_not_of(blanks) + 1);
}

std::optional<std::string> ValueIn(const std::optional<std::string>& file, const std::string& key) {
  if (!file) return std::nullopt;
  for (std::string_view line : Split(*file, '\n')) {
    size_t sign = line.find('=');
    // Only the first "=" divides, so "key = a=b" gives "a=b". The first line with the key wins.
    if (sign != line.npos && Trimmed(line.substr(0, sign)) == key) return std::string(Trimmed(line.substr(sign + 1)));
  }
  return std::nullopt;
}
}  // namespace

std::string Settings::Get(const std::string& key) {
  // An own line with nothing after the "=" counts as set, and hides the game's value.
  if (auto own = ValueIn(ReadFile(PersistentFolder() + settingsFile), key)) return *own;
  return ValueIn(ReadResource(settingsFile), key).value_or("");
}

std::string Settings::WebAddress(const std::string& key) {
  std::string address = Get(key);
  if (address.empty() || address.starts_with("https://")) return address;
  LogWarning("the setting " + key + " is no HTTPS address, and is not used");
  return "";
}
