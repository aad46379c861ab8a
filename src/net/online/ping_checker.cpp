/*
 * Pings the hosts side by side, each on a thread of its own and several times in a row, and sorts
 * those that answered by their best latency. One more thread gathers the results, so the caller
 * gets a future at once. A socket error or a missing answer only costs that try.
 */
#include "net/online/ping_checker.h"

#include <iterator>
#include <thread>

#include "engine/net/little_endian.h"
#include "engine/net/socket.h"
#include "net/settings.h"

namespace {
// Four bytes of magic, eight of the echoed time and eight of the server's: 4 + 8 + 8 = 20.
constexpr size_t pongSize = 20;

std::optional<PingResult> SinglePing(const std::string& host, uint32_t address) try {
  UdpSocket socket;
  int64_t sendTime = PingChecker::GetUnixTimestampMillis();
  std::string request;
  AppendLittleEndian(request, PingChecker::PingMagic);
  AppendLittleEndian(request, sendTime);
  socket.SendTo({address, PingChecker::PingPort}, request);
  // The steady clock measures, since the system clock may be set meanwhile; sendTime only marks
  // the request.
  auto sent = std::chrono::steady_clock::now();
  std::optional<Datagram> reply = socket.Receive(Socket::Timeout(PingChecker::PingTimeoutMs));
  std::chrono::duration<double, std::milli> latency = std::chrono::steady_clock::now() - sent;
  // The size is checked first, because the reads go up to byte 20. An answer that echoes another
  // time counts as none.
  if (!reply || reply->bytes.size() < pongSize || ReadLittleEndian<uint32_t>(reply->bytes) != PingChecker::PongMagic ||
      ReadLittleEndian<int64_t>(reply->bytes, 4) != sendTime)
    return std::nullopt;
  return PingResult{host, latency.count(), ReadLittleEndian<int64_t>(reply->bytes, 12), address};
} catch (const SocketError&) {
  return std::nullopt;
}

// The best latency of its tries, and the server's time of the last one.
std::optional<PingResult> CheckServer(const std::string& host) {
  std::optional<uint32_t> address = Endpoint::LookUp(host);
  std::optional<PingResult> result;
  // Without an address no try is made. A silent host takes up to 5 times 2 seconds.
  for (int i = 0; address && i < PingChecker::PingRetries; i++) {
    std::optional<PingResult> answer = SinglePing(host, *address);
    if (!answer) continue;
    // After 30 ms and then 45 ms the second answer stays, with its newer server time, but carries
    // the 30.
    if (result) answer->LatencyMs = std::min(answer->LatencyMs, result->LatencyMs);
    result = answer;
  }
  return result;
}

std::vector<PingResult> CheckAllServers(const std::vector<std::string>& hosts) {
  std::vector<std::future<std::optional<PingResult>>> checks;
  // Without launch::async a check might be put off until get() and the hosts would be asked one
  // after another.
  for (const std::string& host : hosts) checks.push_back(std::async(std::launch::async, CheckServer, host));
  std::vector<PingResult> results;
  for (auto& check : checks)
    if (auto result = check.get()) results.push_back(*result);
  std::ranges::sort(results, {}, &PingResult::LatencyMs);
  return results;
}
}  // namespace

std::string PingResult::ToString() const {
  char latency[32];
  std::snprintf(latency, sizeof latency, "%.1f", LatencyMs);
  return Host + " -> " + latency + "ms";
}

std::vector<std::string> PingChecker::ServerList() {
  std::string names = Settings::Get("servers");
  std::ranges::replace(names, ',', ' ');
  std::istringstream words(names);
  return {std::istream_iterator<std::string>(words), {}};
}

std::future<std::vector<PingResult>> PingChecker::CheckAllServersAsync(std::vector<std::string> hosts) {
  // The task owns the hosts, as it may outlive the caller. Unlike one from std::async, this future
  // doesn't block when it is dropped.
  std::packaged_task check([hosts = std::move(hosts)] { return CheckAllServers(hosts); });
  auto results = check.get_future();
  std::thread(std::move(check)).detach();
  return results;
}

int64_t PingChecker::GetUnixTimestampMillis() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}
