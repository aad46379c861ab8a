/*
 * Wraps IPv4 sockets for UDP, TCP links and a TCP listener. Their descriptors never block: waiting
 * happens in Await, which polls the descriptor together with an eventfd, the alarm, so that Close
 * from another thread can end a wait at once. System errors mostly become a SocketError through
 * Fail, while a timeout or a closed socket is an ordinary result of Receive, Read and Accept.
 * Endpoints hold address and port in host byte order; Address converts them for the system calls.
 */
#include "engine/net/socket.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <system_error>

namespace {
constexpr int socketFlags = SOCK_NONBLOCK | SOCK_CLOEXEC;

// The default argument is evaluated at the call, so errno is read before anything here can change
// it.
[[noreturn]] void Fail(int error = errno) { throw SocketError(std::generic_category().message(error)); }
bool MayTryAgain() { return errno == EAGAIN || errno == EINTR; }

struct Address : sockaddr_in {
  explicit Address(Endpoint endpoint = {}) : sockaddr_in{AF_INET, htons(endpoint.port), {htonl(endpoint.address)}} {}
  sockaddr* Plain() { return reinterpret_cast<sockaddr*>(this); }
  Endpoint ToEndpoint() const { return {ntohl(sin_addr.s_addr), ntohs(sin_port)}; }
  // Calls that fill in an address take its size by pointer and write it back, so it can't be a
  // constant.
  socklen_t size = sizeof(sockaddr_in);
};

// Holds interface indices. A card with several IPv4 addresses is listed once for each, and the set
// keeps it from being used twice.
std::set<unsigned> BroadcastingCards() {
  ifaddrs* addresses = nullptr;
  if (getifaddrs(&addresses) != 0) Fail();
  std::set<unsigned> cards;
  for (ifaddrs* entry = addresses; entry; entry = entry->ifa_next) {
    bool isReady = entry->ifa_flags & IFF_UP && entry->ifa_flags & IFF_BROADCAST;
    if (isReady && entry->ifa_addr && entry->ifa_addr->sa_family == AF_INET)
      cards.insert(if_nametoindex(entry->ifa_name));
  }
  freeifaddrs(addresses);
  return cards;
}
}  // namespace

std::optional<uint32_t> Endpoint::ParseIp(const std::string& ip) {
  in_addr parsed;
  return inet_pton(AF_INET, ip.c_str(), &parsed) == 1 ? std::optional(ntohl(parsed.s_addr)) : std::nullopt;
}

std::optional<uint32_t> Endpoint::LookUp(const std::string& host) {
  addrinfo wanted{.ai_family = AF_INET}, *found = nullptr;
  if (getaddrinfo(host.c_str(), nullptr, &wanted, &found) != 0) return std::nullopt;
  // The cast holds because only AF_INET was asked for. Of several addresses the first is taken.
  uint32_t address = ntohl(reinterpret_cast<sockaddr_in*>(found->ai_addr)->sin_addr.s_addr);
  freeaddrinfo(found);
  return address;
}

std::string Endpoint::Ip() const {
  char text[INET_ADDRSTRLEN];
  in_addr plain{htonl(address)};
  return inet_ntop(AF_INET, &plain, text, sizeof text);
}

// Owns the descriptor from here on. If the alarm can't be made, the descriptor is closed by hand,
// since the destructor doesn't run for an object whose constructor throws.
Socket::Socket(int descriptor) : descriptor(descriptor) {
  if (descriptor < 0) Fail();
  alarm = eventfd(0, EFD_CLOEXEC);
  if (alarm >= 0) return;
  close(descriptor);
  Fail(EMFILE);
}

Socket::~Socket() {
  close(descriptor);
  close(alarm);
}

// Wakes those who wait but leaves the descriptor open until the destructor: its number could
// otherwise be given to another file while a thread still polls it. Nobody reads the alarm, so it
// stays raised and later waits end at once too.
void Socket::Close() {
  if (isClosed.exchange(true)) return;
  shutdown(descriptor, SHUT_RDWR);
  eventfd_write(alarm, 1);
}

void Socket::Bind(uint16_t port) {
  Address any({INADDR_ANY, port});
  if (bind(descriptor, any.Plain(), any.size) != 0) Fail();
}

void Socket::SetOption(int level, int name, int value) { setsockopt(descriptor, level, name, &value, sizeof value); }

void Socket::SetBuffers(int bytes) {
  SetOption(SOL_SOCKET, SO_RCVBUF, bytes);
  SetOption(SOL_SOCKET, SO_SNDBUF, bytes);
}

// True only when the descriptor has something to report and the socket is open; a timeout, a
// failed poll and Close all give false. After an interruption by a signal the whole timeout begins
// again.
bool Socket::Await(short events, Timeout timeout) {
  pollfd watched[] = {{descriptor, events}, {alarm, POLLIN}};
  int ready;
  do ready = poll(watched, 2, int(timeout.count()));
  while (ready < 0 && errno == EINTR);
  return ready > 0 && !isClosed;
}

UdpSocket::UdpSocket(uint16_t port) : Socket(socket(AF_INET, SOCK_DGRAM | socketFlags, 0)) { Bind(port); }

void UdpSocket::SendTo(Endpoint target, std::string_view bytes) {
  Address to(target);
  if (sendto(descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL, to.Plain(), to.size) < 0) Fail();
}

void UdpSocket::Broadcast(uint16_t port, std::string_view bytes) {
  SetOption(SOL_SOCKET, SO_BROADCAST, 1);
  Address to({Endpoint::broadcast, port});
  iovec content{const_cast<char*>(bytes.data()), bytes.size()};
  bool isSent = false;
  for (unsigned card : BroadcastingCards()) {
    // The routing table would pick a single card for the broadcast address; the packet info names
    // the card, so each gets its own copy. One copy that leaves is enough for success.
    in_pktinfo way{.ipi_ifindex = int(card)};
    alignas(cmsghdr) char control[CMSG_SPACE(sizeof way)] = {};
    msghdr message{to.Plain(), to.size, &content, 1, control, sizeof control, 0};
    cmsghdr* header = CMSG_FIRSTHDR(&message);
    header->cmsg_len = CMSG_LEN(sizeof way);
    header->cmsg_level = IPPROTO_IP;
    header->cmsg_type = IP_PKTINFO;
    std::memcpy(CMSG_DATA(header), &way, sizeof way);
    isSent |= sendmsg(descriptor, &message, MSG_NOSIGNAL) >= 0;
  }
  if (!isSent) Fail(ENETUNREACH);
}

std::optional<Datagram> UdpSocket::Receive(Timeout timeout) {
  // Larger than the largest UDP payload over IPv4, 65507 bytes, so no datagram is cut off.
  char block[65536];
  while (Await(POLLIN, timeout)) {
    Address from;
    ssize_t size = recvfrom(descriptor, block, sizeof block, 0, from.Plain(), &from.size);
    // A failed read, such as one that finds nothing after all, leads back to waiting with the
    // whole timeout.
    if (size >= 0) return Datagram{std::string(block, size_t(size)), from.ToEndpoint()};
  }
  return std::nullopt;
}

TcpLink::TcpLink(Timeout sendTimeout) : TcpLink(socket(AF_INET, SOCK_STREAM | socketFlags, 0), {}, sendTimeout) {}

TcpLink::TcpLink(int accepted, Endpoint remote, Timeout sendTimeout)
    : Socket(accepted), remote(remote), sendTimeout(sendTimeout) {
  SetOption(IPPROTO_TCP, TCP_NODELAY, 1);
}

void TcpLink::Connect(Endpoint target, Timeout timeout) {
  remote = target;
  Address to(target);
  // Without blocking, connect usually reports EINPROGRESS. The socket becomes writable when the
  // attempt has ended, well or badly, and SO_ERROR then tells which.
  if (connect(descriptor, to.Plain(), to.size) != 0 && errno != EINPROGRESS) Fail();
  if (!Await(POLLOUT, timeout)) Fail(IsClosed() ? ECANCELED : ETIMEDOUT);
  int error = 0;
  socklen_t size = sizeof error;
  getsockopt(descriptor, SOL_SOCKET, SO_ERROR, &error, &size);
  if (error) Fail(error);
}

// An idle link is probed after five seconds and then every second. TCP_USER_TIMEOUT takes
// milliseconds, so a silence of 10 s is passed as 10000.
void TcpLink::EndAfterSilence(std::chrono::seconds silence) {
  constexpr int secondsToFirstProbe = 5, secondsBetweenProbes = 1;
  SetOption(SOL_SOCKET, SO_KEEPALIVE, 1);
  SetOption(IPPROTO_TCP, TCP_KEEPIDLE, secondsToFirstProbe);
  SetOption(IPPROTO_TCP, TCP_KEEPINTVL, secondsBetweenProbes);
  SetOption(IPPROTO_TCP, TCP_USER_TIMEOUT, int(silence / std::chrono::milliseconds(1)));
}

// Milliseconds since the peer last acknowledged anything; zero if the system doesn't tell, as info
// starts out empty.
std::chrono::milliseconds TcpLink::Silence() {
  tcp_info info{};
  socklen_t size = sizeof info;
  getsockopt(descriptor, IPPROTO_TCP, TCP_INFO, &info, &size);
  return std::chrono::milliseconds(info.tcpi_last_ack_recv);
}

void TcpLink::Write(std::string_view bytes, Timeout timeout) {
  using namespace std::chrono;
  // Held until all bytes are out, so that the messages of two threads don't mix.
  std::lock_guard guard(sendLock);
  // One deadline covers the whole message, however many sends it takes. What remains is rounded
  // up, so that a fraction of a millisecond still counts as a wait, and kept from going negative,
  // which poll would take as forever.
  auto deadline = steady_clock::now() + timeout;
  while (!bytes.empty()) {
    ssize_t sent = send(descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (sent >= 0) bytes.remove_prefix(size_t(sent));
    else if (!MayTryAgain()) Fail();
    else if (!Await(POLLOUT, std::max(noWait, ceil<Timeout>(deadline - steady_clock::now())))) Fail(ETIMEDOUT);
  }
}

// Appends at most that many bytes to the buffer. True with nothing added means that nothing came
// in time; false means the end, either because the peer has finished sending or because this
// socket was closed.
bool TcpLink::Read(std::string& buffer, size_t most, Timeout timeout) {
  if (!Await(POLLIN, timeout)) return !IsClosed();
  size_t before = buffer.size();
  buffer.resize(before + most);
  ssize_t size = recv(descriptor, buffer.data() + before, most, 0);
  if (size < 0 && !MayTryAgain()) Fail();
  // Cuts off the part of the enlarged buffer that recv didn't fill; after a failed try that is all
  // of it.
  buffer.resize(before + size_t(std::max<ssize_t>(size, 0)));
  return size != 0;
}

TcpListener::TcpListener(uint16_t port) : Socket(socket(AF_INET, SOCK_STREAM | socketFlags, 0)) {
  SetOption(SOL_SOCKET, SO_REUSEADDR, 1);  // or the links of the last room would hold the port for a minute
  Bind(port);
  if (listen(descriptor, SOMAXCONN) != 0) Fail();
}

std::shared_ptr<TcpLink> TcpListener::Accept(Timeout sendTimeout, Timeout timeout) {
  while (Await(POLLIN, timeout)) {
    Address from;
    int accepted = accept4(descriptor, from.Plain(), &from.size, socketFlags);
    if (accepted >= 0) return std::make_shared<TcpLink>(accepted, from.ToEndpoint(), sendTimeout);
    // A caller that gave up before being accepted is no reason to stop listening. After Close the
    // error is ignored, and the next Await ends the loop with null.
    if (!MayTryAgain() && errno != ECONNABORTED && !IsClosed()) Fail();
  }
  return nullptr;
}
