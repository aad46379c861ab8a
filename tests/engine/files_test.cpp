/*
 * Checks that a saved file is whole whatever comes between: a kill, a full disk, a forbidden
 * folder, a link in the way or a second writer. Each test begins with a TestFolder, where
 * FileUtils and Preferences then keep their files. What would hit the test itself is done in a
 * forked process, which answers with its exit status alone. The rest covers the hold on the
 * folder, numbered copies, the device's name and the preferences.
 */
#include "engine/storage/files.h"

#include <thread>

#include <signal.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "engine/storage/preferences.h"
#include "tests/expect_error.h"
#include "tests/folder.h"

namespace {
// Runs an action in a process of its own, so that limits, another user and kill -9 hit only that one.
template <class Action>
pid_t InAnotherProcess(Action action) {
  pid_t child = fork();
  if (child == 0) {
    fclose(stderr);
    // _exit skips the destructors and exit handlers that the child has inherited; the folder still
    // belongs to the parent.
    _exit(action() ? 0 : 1);
  }
  return child;
}

// Waits for the end, so no zombie stays. A child that died by a signal counts as failed.
bool Succeeded(pid_t child) {
  int status = 0;
  waitpid(child, &status, 0);
  return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

size_t FilesIn(const std::string& folder) {
  return size_t(std::distance(std::filesystem::directory_iterator(folder), {}));
}
}  // namespace

TEST(Files, HoldWhatWasSavedLast) {
  TestFolder folder;
  EXPECT_EQ(FileUtils::LoadData("run"), std::nullopt);
  // The length is given because the zero in the middle would end a C string after one byte.
  EXPECT_TRUE(FileUtils::SaveData(std::string("a\0b", 3), "run"));
  EXPECT_EQ(FileUtils::LoadData("run"), std::string("a\0b", 3));
  // An empty file is something else than a missing one, which gives nullopt.
  EXPECT_TRUE(FileUtils::SaveData("", "run"));
  EXPECT_EQ(FileUtils::LoadData("run"), "");
  EXPECT_EQ(FilesIn(folder.path), 1u);
}

TEST(Files, KilledWhileSavingTheOldOrTheNewOneStands) {
  TestFolder folder;
  // Different lengths and digits, so that a cut or mixed file equals neither.
  std::string one(300000, '1'), two(200000, '2');
  ASSERT_TRUE(FileUtils::SaveData(one, "profile"));
  for (int round = 0; round < 40; ++round) {
    pid_t child = InAnotherProcess([&] {
      for (;;) FileUtils::SaveData(two, "profile"), FileUtils::SaveData(one, "profile");
      return true;
    });
    // From 500 up to 13,409 microseconds, so the kill meets the saving at a different point each
    // round.
    usleep(useconds_t(500 + round * 331));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    auto found = FileUtils::LoadData("profile");
    // A missing file gives nullopt, which equals neither string and fails as well.
    ASSERT_TRUE(found == one || found == two) << "round " << round;
  }
}

TEST(Files, AFullDiskLeavesTheOldOne) {
  TestFolder folder;
  ASSERT_TRUE(FileUtils::SaveData("old", "profile"));
  EXPECT_TRUE(Succeeded(InAnotherProcess([] {
    // Writing beyond the limit would end the process by this signal; ignored, it makes the write
    // fail, and SaveData can answer.
    signal(SIGXFSZ, SIG_IGN);
    rlimit small{4096, 4096};
    setrlimit(RLIMIT_FSIZE, &small);
    return !FileUtils::SaveData(std::string(100000, 'x'), "profile");
  })));
  EXPECT_EQ(FileUtils::LoadData("profile"), "old");
  // What was written before the disk was full must not stay behind either.
  EXPECT_EQ(FilesIn(folder.path), 1u);
}

TEST(Files, AFolderThatMayNotBeWrittenLeavesTheOldOne) {
  TestFolder folder;
  ASSERT_TRUE(FileUtils::SaveData("old", "profile"));
  chmod(folder.path.c_str(), 0555);
  // Anybody may still read the file, which the child needs after it has changed its user.
  chmod((folder.path + "/profile").c_str(), 0644);
  EXPECT_TRUE(Succeeded(InAnotherProcess([] {
    if (getuid() == 0 && setuid(65534) != 0) return false;  // root may write anywhere
    return !FileUtils::SaveData("new", "profile") && FileUtils::LoadData("profile") == "old";
  })));
  // Without the right to write, the folder's entries couldn't be removed later.
  chmod(folder.path.c_str(), 0755);
  EXPECT_EQ(FileUtils::LoadData("profile"), "old");
}

TEST(Files, AFolderIsHeldByOneGameUntilItEndsHoweverItDoes) {
  TestFolder folder;
  int ready[2];
  ASSERT_EQ(pipe(ready), 0);
  // The byte tells that the folder is held. pause then keeps the child alive, and the hold with
  // it, until the kill.
  pid_t first = InAnotherProcess([&] { return HoldPersistentFolder() && write(ready[1], "", 1) == 1 && pause() == 0; });
  char sign;
  // Blocks until that byte comes; without it the parent could be the first to take the folder.
  ASSERT_EQ(read(ready[0], &sign, 1), 1);
  EXPECT_FALSE(HoldPersistentFolder());
  kill(first, SIGKILL);
  // Waits until the process is really gone, so that its hold is gone too.
  waitpid(first, nullptr, 0);
  EXPECT_TRUE(HoldPersistentFolder());
  close(ready[0]), close(ready[1]);
}

TEST(Files, NoCopyTakesThePlaceOfAnother) {
  TestFolder folder;
  // The file itself stays in place while the copies are numbered: the first save is kept as 1, the
  // second as 2.
  for (std::string bytes : {"first", "second"}) {
    FileUtils::SaveData(bytes, "profile");
    FileUtils::KeepCopy("profile", ".damaged");
  }
  EXPECT_EQ(FileUtils::LoadData("profile"), "second");
  EXPECT_EQ(FileUtils::LoadData("profile.damaged1"), "first");
  EXPECT_EQ(FileUtils::LoadData("profile.damaged2"), "second");
}

TEST(Files, TheDeviceKeepsItsName) {
  TestFolder folder;
  std::string id = DeviceId("");
  EXPECT_EQ(id.size(), 32u);
  // Once a name is stored, the one handed in doesn't count.
  EXPECT_EQ(DeviceId(std::string(32, 'a')), id);

  ExpectError("is damaged");
  // The length is right but the characters are not. The name handed in is then used and stored, so
  // the next call finds it without help.
  FileUtils::SaveData(std::string(32, '/'), "device");
  EXPECT_EQ(DeviceId(id), id);
  EXPECT_EQ(DeviceId(""), id) << "and the file is mended";

  ExpectError("Can't read");
  std::filesystem::remove(folder.path + "/device");
  // A folder under that name can't be read as a file, and the name handed in has to do.
  std::filesystem::create_directory(folder.path + "/device");
  EXPECT_EQ(DeviceId(id), id);
}

TEST(Files, NobodyCanLayALinkInTheWay) {
  TestFolder folder;
  FileUtils::SaveData("mine", "diary");
  std::string diary = folder.path + "/diary";
  // A save writes to a name with a number first. Links lie at the 100 numbers around this thread's
  // own, and each leads to the diary, which would be overwritten if one were followed.
  for (int number = gettid() - 50; number < gettid() + 50; number++)
    std::filesystem::create_symlink(diary, folder.path + "/profile.new-" + std::to_string(number));
  // The link itself has to be replaced, not the file it leads to.
  std::filesystem::create_symlink(diary, folder.path + "/profile");
  EXPECT_TRUE(FileUtils::SaveData("run", "profile"));
  EXPECT_EQ(FileUtils::LoadData("profile"), "run");
  EXPECT_EQ(FileUtils::LoadData("diary"), "mine");
}

TEST(Files, TwoWritersNeverMixAndWhatTheyLeftIsRemovedLater) {
  TestFolder folder;
  auto write = [](char letter) {
    for (int i = 0; i < 100; i++) {
      // The letter decides the length, 48,500 for 'a' and 61,000 for 'z', so the first letter
      // found tells what the whole file must be.
      FileUtils::SaveData(std::string(size_t(letter) * 500, letter), "profile");
      std::string read = FileUtils::LoadData("profile").value();
      ASSERT_TRUE(!read.empty() && read == std::string(size_t(read[0]) * 500, read[0]));
    }
  };
  std::thread other(write, 'a');
  write('z');
  other.join();

  for (const char* name : {"profile.new-1", "profile.new-2"}) FileUtils::SaveData("half", name);
  // One of the two is made an hour old; age decides what counts as left behind.
  std::filesystem::last_write_time(folder.path + "/profile.new-1",
                                   std::filesystem::file_time_type::clock::now() - std::chrono::hours(1));
  FileUtils::RemoveUnfinished();
  EXPECT_FALSE(FileUtils::LoadData("profile.new-1"));
  EXPECT_TRUE(FileUtils::LoadData("profile.new-2")) << "another game may be writing it";
}

TEST(Preferences, AreReadableAtOnceAndAfterARestart) {
  TestFolder folder;
  Preferences::SetInt("language", -3);
  Preferences::SetFloat("revenue", 0.1f);
  Preferences::SetString("a\tkey", "two\nlines\\n");
  Preferences::SetInt("gone", 1);
  Preferences::DeleteKey("gone");
  EXPECT_EQ(Preferences::GetInt("language"), -3);
  Preferences::Save();

  // A new folder becomes the current one, so the key is unknown until the first folder is set
  // again and read from its file.
  TestFolder other;
  EXPECT_FALSE(Preferences::HasKey("language"));
  SetPersistentFolder(folder.path);
  EXPECT_EQ(Preferences::GetInt("language"), -3);
  EXPECT_EQ(Preferences::GetFloat("revenue"), 0.1f);
  EXPECT_EQ(Preferences::GetString("a\tkey"), "two\nlines\\n");
  EXPECT_FALSE(Preferences::HasKey("gone"));
  EXPECT_EQ(Preferences::GetInt("revenue", 7), 7) << "another kind counts as missing";
  Preferences::DeleteAll();
  EXPECT_FALSE(Preferences::HasKey("language"));
}
