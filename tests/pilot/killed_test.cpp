// The game is killed in the middle of a run, and a new process finds only what it has left on the disk.
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <csignal>

#include "tests/folder.h"

namespace {
// What it said: his profile, the run at each level that he came to, and his profile at the end.
std::vector<std::string> SitUntilKilled(const std::string& folder, const std::string& moment) {
  std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("sitting");
  FILE* output = popen(("exec '" + program + "' '" + folder + "' " + moment).c_str(), "r");
  std::vector<std::string> lines;
  for (char line[256]; fgets(line, sizeof line, output);) lines.emplace_back(line);
  int status = pclose(output);
  EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << "it ended by itself with " << status;
  return lines;
}
}  // namespace

TEST(Killed, AnywhereHeGoesOnAtThatLevelWithAllHeOwns) {
  TestFolder folder;
  std::string run, profile;
  for (std::string moment :
       {"1-2 fight", "1-3 change", "1-4 change", "1-4 fight", "1-4 won", "2-1 change", "2-1 fight"}) {
    SCOPED_TRACE("the sitting until " + moment);
    std::vector<std::string> lines = SitUntilKilled(folder.path, moment);
    ASSERT_GE(lines.size(), 3u);
    if (!run.empty()) {
      EXPECT_EQ(lines[0], profile);
      EXPECT_EQ(lines[1], run);
    }
    profile = lines.back();
    // A cork is saved at the gate. Killed before that, he meets the boss again and wins it anew.
    if (moment == "1-4 won") profile.replace(profile.find("corks 1"), 7, "corks 0");
    run = lines[lines.size() - 2];
    EXPECT_EQ(run.starts_with("1-4 boss"), moment.starts_with("1-4")) << run;
  }
  EXPECT_TRUE(profile.starts_with("Pip, diamonds 100, corks 1, record 201")) << profile;
}
