#include "engine/storage/resources.h"

#include <SDL.h>

#include <filesystem>

#include "engine/log.h"

namespace {
std::string& Folder() {
  static std::string folder = [] {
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
  if (!std::filesystem::is_regular_file(path)) return std::nullopt;  // a folder opens too
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) return std::nullopt;
  std::string bytes(size_t(file.tellg()), '\0');
  file.seekg(0);
  file.read(bytes.data(), std::streamsize(bytes.size()));
  return bytes;
}

std::optional<std::string> ReadResource(const std::string& path) { return ReadFile(Folder() + path); }

void ReportMissing(const std::string& path) { LogErrorOnce("there is no resource " + path); }
