/*
 * Writes prefabs and scenes on under their paths without the ending, and reports what
 * Prefab::Check finds in them. ReadPrefabs has to run before CheckPrefabs: the reader that the
 * check uses finds only what was offered by then.
 */
#include "engine/bake/prefabs_bake.h"

#include "engine/prefab.h"

namespace {
std::vector<std::string> PrefabFiles(const Baker& baker) {
  std::vector<std::string> files = baker.Files("Prefabs", ".xml");
  for (const std::string& scene : baker.Files("Scenes", ".xml")) files.push_back(scene);
  return files;
}

std::string WithoutEnding(const std::string& file) { return file.substr(0, file.rfind('.')); }
}  // namespace

void ReadPrefabs(Baker& baker) {
  for (const std::string& file : PrefabFiles(baker)) {
    baker.Write(WithoutEnding(file), baker.Read(file));
    baker.Offer("Prefab", WithoutEnding(file));
  }
}

void CheckPrefabs(Baker& baker) {
  Prefab::SetReader([&](const std::string& path) -> std::optional<std::string> {
    if (!baker.Has("Prefab", path)) return std::nullopt;
    return baker.Read(path + ".xml");
  });
  for (const std::string& file : PrefabFiles(baker))
    for (const Prefab::Fault& fault : Prefab::Check(WithoutEnding(file))) {
      // "file:line:column", where the file may be another one that this starts from.
      size_t column = fault.place.rfind(':'), line = fault.place.rfind(':', column - 1);
      baker.Report(fault.place.substr(0, line), std::atoi(&fault.place[line + 1]), std::atoi(&fault.place[column + 1]),
                   fault.text);
    }
}
