/*
 * Lets several game programs play over a network whose packets are carried by hand, so that loss,
 * breaks and delay can be dealt out on the way. Air holds one end of a virtual cable for each
 * program, and its thread passes what comes in at one end to all others. RemotePhone starts a
 * program in a network of its own, has Air plug it in, and then talks with it line by line. The
 * Air must therefore exist first.
 */
#include "tests/net/phones.h"

#include <arpa/inet.h>
#include <linux/if_ether.h>
#include <linux/if_packet.h>
#include <net/if.h>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>

#include <csignal>

#include "engine/log.h"
#include "engine/random.h"

namespace {
// The frames keep this header, by which the receiver knows that their checksums were left to the card.
constexpr size_t offloadHeader = 10;

// Behind the header lie two card addresses of six bytes each, then the type, 08 00 for IPv4. The
// length is given because the zero byte would end the text. All other frames, such as ARP, are
// spared the losses.
bool IsIp(const std::string& frame) { return frame.compare(offloadHeader + 12, 2, "\x08\x00", 2) == 0; }

std::string PortOf(int processId) { return "air" + std::to_string(processId); }

std::string SetUpCard(const std::string& address) {
  return "ip link set lo up && ip link set eth0 up && ip address add " + address + "/24 dev eth0";
}
}  // namespace

Air::Air(Weather weather) : weather(weather), thread([this](std::stop_token stop) { Carry(stop); }) {
  AddCard(getpid());
  Shell(SetUpCard(ownAddress));
}

Air::~Air() {
  // Stops the thread and waits for it, so that nobody reads from the ports while they are closed.
  thread = {};
  for (int port : ports) {
    tpacket_stats counts{};
    socklen_t size = sizeof counts;
    getsockopt(port, SOL_PACKET, PACKET_STATISTICS, &counts, &size);
    if (counts.tp_drops) LogWarning("the air fell behind and lost " + std::to_string(counts.tp_drops) + " packets");
    close(port);
  }
  std::ignore = std::system("ip link delete eth0");
}

void Air::AddCard(int processId) {
  std::string name = PortOf(processId);
  Shell("ip link add name " + name + " type veth peer name eth0 netns " + std::to_string(processId) +
        " && ip link set " + name + " arp off up");
  // With protocol 0 the socket hears nothing until bind ties it to this one card.
  int port = socket(AF_PACKET, SOCK_RAW | SOCK_CLOEXEC, 0), on = 1;
  setsockopt(port, SOL_PACKET, PACKET_VNET_HDR, &on, sizeof on);
  sockaddr_ll card{AF_PACKET, htons(ETH_P_ALL), int(if_nametoindex(name.c_str()))};
  if (bind(port, reinterpret_cast<sockaddr*>(&card), sizeof card) != 0) throw std::runtime_error("no port " + name);
  // The thread that carries may be going through the ports at this moment.
  std::lock_guard guard(lock);
  ports.push_back(port);
}

bool Air::Loses() const {
  auto now = std::chrono::steady_clock::now().time_since_epoch();
  // The break comes at the start of every ten seconds: with breakMs at 800, IP packets are lost
  // from 0 to 799 ms. Outside it chance decides.
  return now % std::chrono::seconds(10) < std::chrono::milliseconds(weather.breakMs) ||
         RandomInt(0, 100) < weather.lossPercent;
}

void Air::Carry(std::stop_token stop) {
  using Clock = std::chrono::steady_clock;
  // Sorted by when they are due, so with jitter a later frame can overtake an earlier one.
  std::multimap<Clock::time_point, std::pair<int, std::string>> underWay;
  std::vector<char> block(70'000);
  while (!stop.stop_requested()) {
    std::vector<pollfd> all;
    for (std::lock_guard guard(lock); int port : ports) all.push_back({port, POLLIN});
    // With nothing under way it still wakes every 50 ms, to notice a stop or a new port.
    poll(all.data(), all.size(), underWay.empty() ? 50 : 1);
    for (pollfd from : all) {
      ssize_t size = from.revents ? recv(from.fd, block.data(), block.size(), MSG_DONTWAIT) : 0;
      if (size < ssize_t(offloadHeader + ETH_HLEN)) continue;
      std::string frame(block.data(), size_t(size));
      // Loss and delay are drawn for each receiver anew, so a broadcast may reach one phone and
      // miss another.
      for (pollfd to : all)
        if (to.fd != from.fd && !(IsIp(frame) && Loses()))
          underWay.insert({Clock::now() + std::chrono::milliseconds(RandomInt(0, weather.jitterMs)), {to.fd, frame}});
    }
    while (!underWay.empty() && underWay.begin()->first <= Clock::now()) {
      auto [port, frame] = std::move(underWay.extract(underWay.begin()).mapped());
      send(port, frame.data(), frame.size(), MSG_DONTWAIT);
    }
  }
}

RemotePhone::RemotePhone(Air& air, int number, const std::string& server, const std::string& saves) : number(number) {
  // Otherwise writing to a phone that has died would end the whole test.
  std::signal(SIGPIPE, SIG_IGN);
  std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("phone");
  // The empty line says that the new network exists. The script then waits until the card has been
  // put into it. Through exec the process id stays the same, so signals reach the phone itself.
  std::string script = "echo; read card; " + SetUpCard("10.0.0." + std::to_string(number)) + " && exec '" + program +
                       "' " + std::to_string(number) + " '" + server + "' '" + saves + "'";
  int ends[2];
  socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends);
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  for (int standard : {STDIN_FILENO, STDOUT_FILENO}) posix_spawn_file_actions_adddup2(&actions, ends[1], standard);
  const char* arguments[] = {"unshare", "--net", "sh", "-c", script.c_str(), nullptr};
  int error = posix_spawnp(&processId, "unshare", &actions, nullptr, const_cast<char**>(arguments), environ);
  posix_spawn_file_actions_destroy(&actions);
  // While this copy was open, the death of the phone wouldn't show as an end of its output.
  close(ends[1]);
  channel = fdopen(ends[0], "r");
  if (error || fgetc(channel) != '\n') throw std::runtime_error("the phone doesn't start");
  air.AddCard(processId);
  dprintf(fileno(channel), "\n");
  folder = Ask("folder");
}

RemotePhone::~RemotePhone() {
  Signal(SIGKILL);
  if (processId) waitpid(processId, nullptr, 0);
  fclose(channel);
  std::filesystem::remove_all(folder);
}

std::string RemotePhone::Ask(const std::string& line) {
  dprintf(fileno(channel), "%s\n", line.c_str());
  std::string answer;
  for (int letter; (letter = fgetc(channel)) != '\n'; answer += char(letter))
    if (letter == EOF) throw std::runtime_error("phone " + std::to_string(number) + " has died before: " + line);
  return answer;
}

void RemotePhone::Await(const std::string& question, const std::string& answer) {
  if (Eventually([&] { return Ask(question) == answer; }, 40)) return;
  throw std::runtime_error("phone " + std::to_string(number) + " answers \"" + question + "\" with " + Ask(question) +
                           ", not " + answer + " (" + Ask("state") + ")");
}

// A window may still be growing, and a request may get lost: a player would tap again too.
void RemotePhone::Tap(const std::string& button, const std::string& outcome, double patience) {
  // Patience counts for each try: 5 seconds allow nine tries, 20 allow three.
  for (int tries = 0; tries * patience < 45; tries++) {
    Ask("tap " + button);
    if (Eventually([&] { return Ask(outcome) == "1"; }, patience)) return;
  }
  throw std::runtime_error("on phone " + std::to_string(number) + " \"" + button + "\" doesn't lead to: " + outcome +
                           " (" + Ask("state") + ")");
}

void RemotePhone::Befall(Fate fate, const RemotePhone& player) {
  Ask("fate " + std::to_string(int(fate)) + " " + std::to_string(player.number));
}

void RemotePhone::SetInReach(bool isInReach) {
  Shell("ip link set " + PortOf(processId) + (isInReach ? " up" : " down"));
}

void RemotePhone::Kill(const std::string& savesTo) {
  Signal(SIGKILL);
  // Forgetting the id keeps the destructor from signalling a process that is no more. The files
  // are copied only once it has ended and can't write.
  waitpid(std::exchange(processId, 0), nullptr, 0);
  std::filesystem::copy(folder, savesTo);
}

void RemotePhone::Signal(int signal) {
  if (processId) kill(processId, signal);
}

int RemotePhone::Quit() {
  // Closes only the way to the phone, whose Run ends with its input. A phone that doesn't end in
  // time gives -1 and keeps its id, so the destructor kills it.
  shutdown(fileno(channel), SHUT_WR);
  int status = -1;
  if (Eventually([&] { return waitpid(processId, &status, WNOHANG) != 0; })) processId = 0;
  return status;
}
