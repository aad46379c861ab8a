/*
 * Decides whether two games can share a room, by version number and by a hash of what the rules
 * depend on: messages, commands, tables and maps. Mark writes both into a room and IsOwn compares
 * them. NoteRelease uses the same hash while baking, to demand a new number once the content has
 * changed.
 */
#include "net/game_version.h"

#include <google/protobuf/descriptor.pb.h>

#include "actors/commands/lock_step_util.h"
#include "data/player/version.h"
#include "data/tables/cfg_files.h"
#include "data/tables/tables.h"
#include "engine/bake/baker.h"
#include "engine/storage/resources.h"
#include "net/protocol.h"

const char* RulesDigest();  // written by the build

namespace {
std::string FormOfMessages() {
  std::string form;
  for (auto* file : {GameOldProto::RoomInfo::descriptor()->file(), GameProtocol::InputInfo::descriptor()->file()}) {
    // The serialised description holds the names, numbers and types of the fields, so a change to
    // a message changes the hash.
    google::protobuf::FileDescriptorProto description;
    file->CopyTo(&description);
    form += description.SerializeAsString();
  }
  return form + LockStepUtil::FormOfCommands();
}

// All that rules read. Rooms are found by their names in the tables, for those of an older game may lie beside them.
std::string SharedContent() {
  std::string content = protocolVersion + FormOfMessages() + RulesDigest();
  // The language table is left out, so games that differ only in their texts still match.
  for (BaseCFG* table : CfgFiles::files)
    if (table != &LanguageCFG::Instance()) content += table->Write();
  // A resource that can't be read adds nothing and raises no error.
  auto add = [&](const std::string& resource) { content += ReadResource(resource).value_or(""); };
  for (const WorldMapResVo& room : WorldMapResCFG::items) add("MapConfig/" + room.ResName);
  for (const SceneVo& arena : SceneCFG::items) add("MapConfig/Multi/" + arena.SceneResName);
  for (const WorldVo& world : WorldCFG::items) add("Tiles/World" + std::to_string(world.Id));
  for (const char* household : {"Household", "Objects"}) add(std::string("Tiles/") + household);
  return content;
}

const std::string& OwnHash() {
  // Worked out once, at the first call, and kept. The tables must be loaded by then.
  static const std::string hash = ContentHash(SharedContent());
  return hash;
}
}  // namespace

void GameVersion::Mark(GameOldProto::RoomInfo& room) {
  room.set_app_version(applicationVersion);
  room.set_content_hash(OwnHash());
}

bool GameVersion::IsOwn(const GameOldProto::RoomInfo& room) {
  // A room without a mark is judged by its version number alone.
  return room.app_version() == applicationVersion && (!IsMarked(room) || room.content_hash() == OwnHash());
}

void GameVersion::NoteRelease(const Baker& baker) {
  constexpr const char* lastRelease = "Config/LastRelease.txt";
  std::string number, hash;
  std::istringstream(baker.Read(lastRelease)) >> number >> hash;
  bool hasNewNumber = number.empty() || ParseVersion(applicationVersion) > ParseVersion(number);
  if (hash != OwnHash() && !hasNewNumber)
    throw std::runtime_error("the rules have changed since release " + number +
                             ": raise applicationVersion in src/data/player/version.h");
  // Reached only if the check passed, so a refused bake leaves the old record in place.
  Baker(baker.assets, baker.assets).Write(lastRelease, std::string(applicationVersion) + " " + OwnHash() + "\n");
}
