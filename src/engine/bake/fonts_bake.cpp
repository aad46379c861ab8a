/*
 * Copies the fonts that FontFileNames lists from the system's font folders into the resources.
 * Those found are written even when others are missing, and the exception comes after the loop so
 * that it names them all.
 */
#include "engine/bake/fonts_bake.h"

#include "engine/storage/resources.h"
#include "engine/text/fonts.h"

namespace fs = std::filesystem;

namespace {
// By their names, since each system has folders of its own below these.
std::map<std::string, fs::path> InstalledFonts() {
  std::map<std::string, fs::path> fonts;
  const char* home = std::getenv("HOME");
  for (fs::path folder : {fs::path("/usr/share/fonts"), fs::path("/usr/local/share/fonts"),
                          fs::path(home ? home : "") / ".local/share/fonts"}) {
    constexpr auto options =
        fs::directory_options::follow_directory_symlink | fs::directory_options::skip_permission_denied;
    std::error_code error;
    // With an error code, a folder that doesn't exist ends only its own loop instead of throwing.
    // For equal file names emplace keeps the first one found.
    for (fs::recursive_directory_iterator file(folder, options, error), end; !error && file != end;
         file.increment(error))
      fonts.emplace(file->path().filename(), file->path());
  }
  return fonts;
}
}  // namespace

void BakeFonts(Baker& baker) {
  const std::map<std::string, fs::path> installed = InstalledFonts();
  std::string missing;
  for (const std::string& name : FontFileNames()) {
    auto font = installed.find(name);
    // A font that can't be read counts as missing too.
    std::optional<std::string> bytes = font == installed.end() ? std::nullopt : ReadFile(font->second);
    if (bytes) baker.Write("Fonts/" + name, *bytes);
    else missing += " " + name;
  }
  if (!missing.empty()) throw std::runtime_error("Install these fonts:" + missing);
}
