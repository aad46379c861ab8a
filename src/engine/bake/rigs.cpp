/*
 * Parses every rig and writes the text of those without faults on unchanged. Rigs that are done
 * stay in a map for the whole run, so a base that several others start from is parsed once.
 */
#include "engine/bake/rigs.h"

#include "engine/animation/rig.h"

namespace {
struct RigFault {};

const Rig& ReadRig(Baker& baker, const std::string& name, std::map<std::string, Rig>& rigs) {
  if (auto found = rigs.find(name); found != rigs.end()) return found->second;
  std::string file = "Rigs/" + name + ".xml";
  try {
    // References into a map stay good while it grows, so a base can be handed out while others are
    // added.
    return rigs[name] = Rig::Parse(baker.Read(file),
                                   [&](const std::string& base) -> const Rig& { return ReadRig(baker, base, rigs); });
  } catch (const std::runtime_error& error) {  // "line:column: what"
    int line = 1, column = 1, length = 0;
    // A message without a place leaves length at 0 and is reported whole, at 1:1.
    std::sscanf(error.what(), "%d:%d: %n", &line, &column, &length);
    baker.Report(file, line, column, error.what() + length);
    // Not a runtime_error, so the rigs built on this one pass it on without reporting it again.
    throw RigFault();
  }
}
}  // namespace

void BakeRigs(Baker& baker) {
  std::map<std::string, Rig> rigs;
  for (const std::string& file : baker.Files("Rigs", ".xml")) {
    std::string resource = file.substr(0, file.rfind('.'));
    try {
      ReadRig(baker, resource.substr(5), rigs);
      baker.Write(resource, baker.Read(file));
    } catch (const RigFault&) {  // reported where it stands
    }
  }
}
