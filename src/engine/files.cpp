/*
 * Keeps the game's files in one folder of the user's and replaces them so that a crash leaves
 * either the old content or the new. SaveData writes a second file, flushes it, renames it over
 * the first and then flushes the folder. Loading tells a missing file, which is no error, from one
 * that cannot be read, which throws.
 */
#include "engine/files.h"

#include <SDL.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <random>

#include "engine/log.h"

namespace {
// Always ends with a slash, since paths are simply appended to it; SDL's path has one already.
std::string& Persistent() {
  static std::string folder = [] {
    char* path = SDL_GetPrefPath(nullptr, "three-elements");
    std::string found = path ? path : "./";
    SDL_free(path);
    return found;
  }();
  return folder;
}

// Reads errno, so it must be called before anything else can change it.
std::runtime_error FileError(const std::string& what, const std::string& path) {
  return std::runtime_error(what + " " + path + ": " + std::strerror(errno));
}

struct OpenFile {
  int handle;
  OpenFile(const std::string& path, int mode) : handle(open(path.c_str(), mode | O_CLOEXEC, 0600)) {
    if (handle < 0) throw FileError("Can't open", path);
  }
  ~OpenFile() { close(handle); }
  OpenFile(const OpenFile&) = delete;
};

void WriteThrough(const std::string& bytes, const std::string& path) {
  OpenFile file(path, O_WRONLY | O_CREAT | O_TRUNC);
  // write may take only a part of the bytes or be interrupted by a signal, so it goes on from
  // where it stopped.
  for (size_t done = 0; done < bytes.size();) {
    ssize_t count = write(file.handle, bytes.data() + done, bytes.size() - done);
    if (count < 0 && errno == EINTR) continue;
    if (count <= 0) throw FileError("Can't write", path);
    done += size_t(count);
  }
  // Must succeed before the rename, or the name could point to content that never reached the
  // disk.
  if (fsync(file.handle) != 0) throw FileError("Can't write", path);
}

// A new name reaches the disk with its folder, not with its file.
void FlushFolder() {
  int folder = open(Persistent().c_str(), O_RDONLY | O_CLOEXEC);
  if (folder < 0) return;
  fsync(folder);
  close(folder);
}
}  // namespace

const std::string& PersistentFolder() { return Persistent(); }
void SetPersistentFolder(const std::string& folder) { Persistent() = folder.ends_with('/') ? folder : folder + "/"; }

std::optional<std::string> FileUtils::LoadData(const std::string& path) {
  std::string full = Persistent() + path;
  struct stat info;
  if (stat(full.c_str(), &info) != 0 && errno == ENOENT) return std::nullopt;
  OpenFile file(full, O_RDONLY);
  std::string bytes;
  char part[65536];
  for (;;) {
    ssize_t count = read(file.handle, part, sizeof part);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) throw FileError("Can't read", full);
    if (count == 0) return bytes;
    bytes.append(part, size_t(count));
  }
}

bool FileUtils::SaveData(const std::string& bytes, const std::string& path) {
  // In the same folder, because rename replaces a file in one step only within a file system.
  std::string full = Persistent() + path, fresh = full + ".new";
  try {
    WriteThrough(bytes, fresh);
    if (std::rename(fresh.c_str(), full.c_str()) != 0) throw FileError("Can't replace", full);
  } catch (const std::exception& error) {
    unlink(fresh.c_str());
    LogError(error.what());
    return false;
  }
  FlushFolder();
  return true;
}

void FileUtils::SetAside(const std::string& path) {
  std::string full = Persistent() + path, aside;
  struct stat info;
  // Counts up to the first free name, so earlier damaged files are kept; lstat also sees a link
  // that leads nowhere.
  for (int number = 1; aside.empty() || lstat(aside.c_str(), &info) == 0; ++number)
    aside = full + ".damaged" + std::to_string(number);
  if (std::rename(full.c_str(), aside.c_str()) != 0) LogError(FileError("Can't set aside", full).what());
  else LogError(full + " can't be used and is kept as " + aside);
}

std::string SafeFileName(std::string id) {
  for (char& c : id)
    if (!std::isalnum(static_cast<unsigned char>(c)) && c != '-') c = '_';
  return id;
}

std::string DeviceId() {
  auto known = FileUtils::LoadData("device");
  // Anything but 32 characters is no whole id and is replaced by a new one.
  if (known && known->size() == 32) return *known;
  std::random_device random;
  std::string id;
  while (id.size() < 32) id += "0123456789abcdef"[random() % 16];
  // If this fails, the id still serves the caller, but the next call makes another.
  FileUtils::SaveData(id, "device");
  return id;
}
