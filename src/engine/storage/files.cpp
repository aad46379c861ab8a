/*
 * Reads and writes whole files in one folder of the device, whose path is worked out at first use
 * and shared by the functions here. A write goes into a fresh file beside the target, is flushed,
 * and takes the target's name by a rename; then the folder is flushed. Failures to read or write
 * travel as exceptions. SaveData, SaveWhole and HasRoomFor turn them into a log line and false,
 * whereas LoadData and KeepCopy let them through to the caller.
 */
#include "engine/storage/files.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <random>

#include "engine/guard.h"

namespace {
constexpr const char* hexDigits = "0123456789abcdef";
constexpr const char* unfinishedMark = ".new-";  // and letters by chance
constexpr const char* nowhere = "/dev/null";     // a folder in which nothing is ever found or made

// Services and containers start programs without HOME.
std::string Home() {
  if (const char* home = std::getenv("HOME"); home && *home) return home;
  const passwd* user = getpwuid(getuid());
  return user ? user->pw_dir : nowhere;
}

std::string& Persistent() {
  static std::string folder = [] {
    // A relative path here is ignored. With HOME=/home/me and this one unset, the folder lies
    // below /home/me/.local/share. The slash at the end lets names simply be appended.
    const char* data = std::getenv("XDG_DATA_HOME");
    return (data && *data == '/' ? data : Home() + "/.local/share") + "/three-elements/";
  }();
  return folder;
}

// With every save, since there may be room for it by now.
void MakePersistentFolder() {
  std::error_code error;
  std::filesystem::create_directories(Persistent(), error);
  if (error) LogErrorOnce("Can't make " + Persistent() + ": " + error.message());
}

std::runtime_error FileError(const std::string& what, const std::string& path) {
  return std::runtime_error(what + " " + path + ": " + std::strerror(errno));
}

struct OpenFile {
  int handle;
  OpenFile(int handle, const std::string& path) : handle(handle) {
    if (handle < 0) throw FileError("Can't open", path);
  }
  ~OpenFile() { close(handle); }
  OpenFile(const OpenFile&) = delete;
};

void WriteThrough(const std::string& bytes, const OpenFile& file, const std::string& path) {
  // The system may take less than it is offered: of 100 bytes perhaps 60, and the next round
  // offers the 40 from offset 60. An interrupted call is repeated.
  for (size_t done = 0; done < bytes.size();) {
    ssize_t count = write(file.handle, bytes.data() + done, bytes.size() - done);
    if (count < 0 && errno == EINTR) continue;
    if (count <= 0) throw FileError("Can't write", path);
    done += size_t(count);
  }
  // Without this the rename could reach the disk before the bytes, and a power cut would leave an
  // empty or torn file under the good name.
  if (fsync(file.handle) != 0) throw FileError("Can't write", path);
}

// With the first number behind it that no file has.
std::string FreeNameFor(const std::string& path) {
  struct stat info;
  int number = 1;
  while (lstat((path + std::to_string(number)).c_str(), &info) == 0) number++;
  return path + std::to_string(number);
}

// A new name reaches the disk with its folder, not with its file.
void FlushFolder(const std::string& path) {
  int folder = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (folder < 0) return;
  fsync(folder);
  close(folder);
}

// The folder may be shared with others: nobody can lay a link in the way of a name by chance.
template <class Use>
void WithFreshFile(const std::string& path, const std::string& bytes, Use use) {
  // Beside the target, as a rename works only within one file system. mkostemp puts its letters
  // over the X's in this very string, so it holds the real name afterwards.
  std::string fresh = path + unfinishedMark + "XXXXXX";
  OpenFile file(mkostemp(fresh.data(), O_CLOEXEC), path);
  try {
    WriteThrough(bytes, file, path);
    use(fresh.c_str());
  } catch (...) {
    unlink(fresh.c_str());
    throw;
  }
}

void Replace(const std::string& path, const std::string& bytes) {
  WithFreshFile(path, bytes, [&](const char* fresh) {
    if (std::rename(fresh, path.c_str()) != 0) throw FileError("Can't replace", path);
  });
  FlushFolder(std::filesystem::path(path).parent_path());
}

bool Succeeds(const std::function<void()>& write) {
  try {
    write();
    return true;
  } catch (const std::exception& error) {
    LogErrorOnce(error.what());
    return false;
  }
}
}  // namespace

const std::string& PersistentFolder() { return Persistent(); }
void SetPersistentFolder(const std::string& folder) { Persistent() = folder.ends_with('/') ? folder : folder + "/"; }

// The file stays open: the system lets go of it when the program ends, however it does.
bool HoldPersistentFolder() {
  MakePersistentFolder();
  int file = open((Persistent() + "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  // False needs proof that another program holds the lock. Where the file can't be opened or the
  // file system knows no locks, the answer is true all the same.
  return file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

std::optional<std::string> FileUtils::LoadData(const std::string& path) {
  std::string full = Persistent() + path;
  struct stat info;
  // Only a missing file or folder means none. After another failure, such as a forbidden folder,
  // open is tried and throws, so that a caller can't mistake an unreadable file for a missing one.
  if (stat(full.c_str(), &info) != 0 && (errno == ENOENT || errno == ENOTDIR)) return std::nullopt;
  OpenFile file(open(full.c_str(), O_RDONLY | O_CLOEXEC), full);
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
  MakePersistentFolder();
  return SaveWhole(bytes, Persistent() + path);
}

bool FileUtils::SaveWhole(const std::string& bytes, const std::string& full) {
  return Succeeds([&] { Replace(full, bytes); });
}

bool FileUtils::HasRoomFor(const std::string& bytes) {
  MakePersistentFolder();
  // unlink takes the place of the rename: the bytes are written and flushed in full, then the file
  // goes.
  return Succeeds([&] { WithFreshFile(Persistent() + "room", bytes, unlink); });
}

std::vector<std::string> FileUtils::Names() {
  std::vector<std::string> names;
  std::error_code ignored;
  std::filesystem::directory_iterator file(Persistent(), ignored);
  for (; file != end(file); file.increment(ignored)) names.push_back(file->path().filename());
  return names;
}

void FileUtils::RemoveUnfinished() {
  constexpr std::chrono::minutes longestWrite(10);
  auto stale = std::filesystem::file_time_type::clock::now() - longestWrite;
  std::error_code ignored;
  for (const std::string& name : Names()) {
    std::filesystem::path file = Persistent() + name;
    // The name preferences.new-Ab12Cd has the extension .new-Ab12Cd. A younger file may still be
    // in the making by another program, so it stays.
    if (file.extension().string().starts_with(unfinishedMark) && last_write_time(file, ignored) < stale)
      remove(file, ignored);
  }
}

void FileUtils::KeepCopy(const std::string& path, const std::string& ending) {
  std::string full = Persistent() + path, copy = FreeNameFor(full + ending);
  std::optional<std::string> bytes = LoadData(path);
  if (!bytes) return;
  Replace(copy, *bytes);
  LogInfo(full + " as it was is kept as " + copy);
}

std::string SafeFileName(std::string id) {
  // a/b.c becomes a_b_c. Different ids can meet in one name: a/b and a_b do.
  for (char& c : id)
    if (!std::isalnum(static_cast<unsigned char>(c)) && c != '-') c = '_';
  return id;
}

std::string DeviceId(const std::string& lastKnown) {
  auto isId = [](const std::string& id) { return id.size() == 32 && id.find_first_not_of(hexDigits) == id.npos; };
  std::optional<std::string> kept;
  bool isReadable = Guard("the device's name", [&] { kept = FileUtils::LoadData("device"); });
  if (kept && isId(*kept)) return *kept;
  if (kept) LogError("the file with the device's name is damaged");
  std::random_device random;
  std::string id = isId(lastKnown) ? lastKnown : "";
  while (id.size() < 32) id += hexDigits[random() % 16];
  // A file that is there but can't be read now may hold a good name, so it isn't overwritten; the
  // id then serves without being saved.
  if (isReadable) FileUtils::SaveData(id, "device");
  return id;
}
