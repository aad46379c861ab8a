/*
 * Finds resources by a path below one folder, which starts out beside the program and can be
 * replaced, and reads files whole.
 */
#include "engine/storage/resources.h"

#include <SDL.h>

#include <filesystem>

#include "engine/log.h"

namespace {
std::string& Folder() {
  static std::string folder = [] {
    // SDL may know no path; then the working folder serves. The text is the caller's to free.
    char* base = SDL_GetBasePath();
    std::string path = std::string(base ? base : "./") + "resources/";
    SDL_free(base);
    return path;
  }();
  return folder;
}
}  // namespace

void SetResourceFolder(const std::string& folder) { Folder() = folder.ends_with('/') ? folder : folder + "/"; }
const std::string& ResourceFolder() { return Folder(); }

std::optional<std::string> ReadFile(const std::string& path) {
  std::error_code error;
  if (!std::filesystem::is_regular_file(path, error)) return std::nullopt;  // a folder opens too
  uintmax_t size = std::filesystem::file_size(path, error);
  std::ifstream file(path, std::ios::binary);
  if (error || !file) return std::nullopt;
  // An empty file gives an empty text, not none; one that shrank meanwhile gives none.
  std::string bytes(size, '\0');
  return file.read(bytes.data(), std::streamsize(size)) ? std::optional(bytes) : std::nullopt;
}

std::optional<std::string> ReadResource(const std::string& path) { return ReadFile(Folder() + path); }

void ReportMissing(const std::string& path) { LogErrorOnce("there is no resource " + path); }
