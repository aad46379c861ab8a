// Files that outlive the game: they stand in the persistent folder of the device.
#pragma once
#include <optional>
#include <string>
#include <vector>

struct FileUtils {
  // The whole content of a file, or none when there is no such file. Throws when there is one that can't be read.
  static std::optional<std::string> LoadData(const std::string& path);

  // Replaces a file at once: whatever happens meanwhile, the old or the new content stands there, whole. Logs a failure
  // and leaves the old content.
  static bool SaveData(const std::string& bytes, const std::string& path);
  static bool SaveWhole(const std::string& bytes, const std::string& full);  // the same in any folder
  static bool HasRoomFor(const std::string& bytes);                          // tries it, and changes nothing
  static std::vector<std::string> Names();                                   // of all files there that can be listed
  // What a game left half written when it was killed.
  static void RemoveUnfinished();

  // Beside the file, with this ending and a number of its own.
  static void KeepCopy(const std::string& path, const std::string& ending);
};

// An id as it may stand in a file's name: nothing in it leads to another folder.
std::string SafeFileName(std::string id);

const std::string& PersistentFolder();
void SetPersistentFolder(const std::string& folder);
// Until the program ends. False when another one holds it: each would write its own saves over the other's.
bool HoldPersistentFolder();

// A random name that this installation keeps. Where its file is lost or damaged, the name last known takes its place.
std::string DeviceId(const std::string& lastKnown);
