// The game is closed or killed, and a new process finds only what it has left on the disk.
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <random>

#include "tests/folder.h"

namespace {
struct Told {
  std::vector<std::string> lines;  // how he stood at each place that he came to
  int status = 0;
};

// `killAfter` in seconds; 0 leaves the end to his steps.
Told Sit(const std::string& folder, const std::string& steps, double killAfter = 0) {
  std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("sitting");
  std::string killer = killAfter ? "timeout -s KILL " + std::to_string(killAfter) + " " : "";
  FILE* output = popen(("exec " + killer + "'" + program + "' '" + folder + "' " + steps).c_str(), "r");
  Told told;
  for (char line[1024]; fgets(line, sizeof line, output);) told.lines.emplace_back(line);
  told.status = pclose(output);
  return told;
}
bool IsKilled(int status) { return WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL; }
std::string PlaceIn(const std::string& line) { return line.substr(0, line.find(',')); }

class Killed : public testing::Test {
 protected:
  // He begins where the last sitting ended, with all that he had there, once.
  void Expect(const Told& told) {
    ASSERT_FALSE(told.lines.empty());
    if (!last.empty()) {
      EXPECT_EQ(told.lines.front(), last);
    }
    last = told.lines.back();
  }
  TestFolder folder;
  std::string last;
};
}  // namespace

TEST_F(Killed, AnywhereHeGoesOnAtThatLevelWithAllHeOwns) {
  for (std::string steps :
       {"out 1-2:fight", "1-3:change", "1-4:change", "1-4:fight", "1-4:won", "2-1:change", "2-1:fight"}) {
    SCOPED_TRACE("the sitting until " + steps);
    Told told = Sit(folder.path, steps + " kill");
    EXPECT_TRUE(IsKilled(told.status)) << "it ended by itself with " << told.status;
    ASSERT_NO_FATAL_FAILURE(Expect(told));
  }
  EXPECT_NE(last.find("corks 1, record 201"), last.npos) << last;
}

TEST_F(Killed, HeClosesDiesAndRetreatsInAnyOrder) {
  for (std::string steps : {"out 1-2:fight quit", "1-3:fight die out 1-2:fight kill", "1-2:fight retreat quit",
                            "out 1-2:change quit", "1-2:fight die quit", "quit"}) {
    SCOPED_TRACE(steps);
    Told told = Sit(folder.path, steps);
    EXPECT_TRUE(steps.ends_with("kill") ? IsKilled(told.status) : told.status == 0) << told.status;
    ASSERT_NO_FATAL_FAILURE(Expect(told));
  }
}

TEST_F(Killed, AtAnyMoment) {
  constexpr int sittings = 12;
  std::mt19937 chance(3);
  for (int i = 0; i < sittings; i++) {
    Told told = Sit(folder.path, "on", 0.5 + chance() % 2000 / 1000.0);
    ASSERT_TRUE(IsKilled(told.status)) << told.status;
    if (told.lines.empty()) continue;                                              // before he stood anywhere
    if (!last.empty() && PlaceIn(told.lines.front()) != PlaceIn(last)) last = "";  // after the save, before he said it
    ASSERT_NO_FATAL_FAILURE(Expect(told));
  }
}
