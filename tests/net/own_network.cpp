/*
 * Starts a test over again as a child inside new user and network namespaces, and takes the
 * child's exit code for its result. InOwnNetwork returns false in the outer process, which must
 * then leave the test, and true in the child, which OWN_NETWORK marks.
 */
#include "tests/net/own_network.h"

#include <gtest/gtest.h>

#include <thread>

namespace {
const std::string unshareCommand = "unshare --user --map-root-user --net ";

void Refused() {
  if (getenv("REQUIRE_NAMESPACES")) FAIL() << "the system refuses network namespaces";
  GTEST_SKIP() << "the system refuses network namespaces";
}

void RunAgainInside() {
  const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
  // The shard variables are taken away, since sharding could leave out the one test that the
  // filter names.
  std::string command = "env -u GTEST_TOTAL_SHARDS -u GTEST_SHARD_INDEX OWN_NETWORK=1 PATH=\"$PATH:/usr/sbin:/sbin\" " +
                        unshareCommand + "'" + std::filesystem::read_symlink("/proc/self/exe").string() +
                        "' --gtest_brief=1 --gtest_also_run_disabled_tests --gtest_filter=" + test.test_suite_name() +
                        "." + test.name();
  EXPECT_EQ(std::system(command.c_str()), 0) << "it failed in its own network, see above";
}
}  // namespace

bool InOwnNetwork() {
  if (getenv("OWN_NETWORK")) {
    Shell("test -z \"$(ip route show table all)\" && ip link set lo up");  // only a new network has no route at all
    return true;
  }
  // The trial run tells a system that refuses from a test that fails.
  if (std::system((unshareCommand + "true 2>/dev/null").c_str()) == 0) RunAgainInside();
  else Refused();
  return false;
}

void Shell(const std::string& command) {
  if (std::system(command.c_str()) != 0) throw std::runtime_error("failed: " + command);
}

void AddLocalAddresses() {
  Shell(
      "ip link add name near type veth peer name far && ip link set near up && ip link set far up &&"
      "ip address add 10.0.0.1/24 dev near &&"
      "for n in 2 3 4 5; do ip address add 10.0.0.$n/32 dev lo; done");
}

bool Eventually(const std::function<bool()>& isTrue, double seconds) {
  auto deadline = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  // It looks before it minds the time, so even zero seconds allow one look.
  while (!isTrue()) {
    if (std::chrono::steady_clock::now() > deadline) return false;
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  return true;
}
