/*
 * Runs a Kcp over a socket that it doesn't own and puts a type byte before each message. The
 * caller passes datagrams to Input and keeps calling Update; neither has an effect once the state
 * is Closed. The constructor only queues the hello, which leaves with a later flush, and Send
 * drops messages until the peer's hello has come. Input renews lastHeard, from which Update
 * measures the silence.
 */
#include "engine/net/kcp_channel.h"

#include "engine/net/little_endian.h"

namespace {
constexpr char reliableKind = 1;
enum MessageType : char { Hello = 1, SignOfLife, Data, Goodbye };
constexpr uint32_t signOfLifeMs = 1000, gapMs = 1500, silenceMs = 10'000;
constexpr size_t mostUnacknowledged = 10'000;  // segments

Kcp::Output Through(UdpSocket& socket, Endpoint peer) {
  return [&socket, peer](std::string_view segments) {
    try {
      socket.SendTo(peer, reliableKind + std::string(segments));
    } catch (const SocketError&) {  // lost like any other
    }
  };
}
}  // namespace

// The mtu is a byte below the default to leave room for the kind in front: 1199 + 1 = 1200.
KcpChannel::KcpChannel(UdpSocket& socket, Endpoint peer, uint32_t conversation, Handlers handlers, uint32_t now)
    : peer(peer),
      handlers(std::move(handlers)),
      kcp(conversation, {.mtu = KcpConfig().mtu - sizeof reliableKind}, Through(socket, peer)),
      lastHeard(now),
      lastSignOfLife(now) {
  kcp.Send(std::string{Hello});
}

// It goes on while the device sleeps.
uint32_t KcpChannel::Now() {
  timespec time;
  clock_gettime(CLOCK_BOOTTIME, &time);
  return uint32_t(time.tv_sec * 1000 + time.tv_nsec / 1'000'000);
}

std::optional<uint32_t> KcpChannel::ConversationOf(std::string_view datagram) {
  // The kind and one whole header take 1 + 24 = 25 bytes, the least that is accepted.
  if (datagram.size() <= Kcp::headerSize || datagram[0] != reliableKind) return std::nullopt;
  return ReadLittleEndian<uint32_t>(datagram, 1);
}

void KcpChannel::Input(const Datagram& datagram, uint32_t now) {
  if (IsClosed() || datagram.source != peer || !ConversationOf(datagram.bytes)) return;
  if (now - lastHeard >= silenceMs) return;  // it has lain here since before the peer gave up
  // Only a datagram that Kcp accepts renews lastHeard. After a gap longer than the interval of the
  // signs of life, what is in flight goes out with the next flush instead of waiting for timeouts
  // that have grown meanwhile.
  if (kcp.Input(std::string_view(datagram.bytes).substr(1), now) && now - std::exchange(lastHeard, now) >= gapMs)
    kcp.SayAgain();
  while (auto message = kcp.Receive())
    if (!message->empty()) Take(*message);
}

void KcpChannel::Take(std::string_view message) {
  if (message[0] == Hello && state == State::Connecting) {
    state = State::Connected;
    if (handlers.onConnected) handlers.onConnected();
  } else if (message[0] == Data && IsConnected()) {
    handlers.onData(message.substr(1));
  } else if (message[0] == Goodbye) {
    state = State::Closed;
  }
}

void KcpChannel::Update(uint32_t now) {
  if (IsClosed()) return;
  if (now - lastHeard >= silenceMs) return Fail("Timeout", "nothing heard for ten seconds");
  if (kcp.IsDead() || kcp.Unacknowledged() > mostUnacknowledged) return Fail("DeadLink", "nothing gets through");
  if (now - lastSignOfLife >= signOfLifeMs) {
    lastSignOfLife = now;
    kcp.Send(std::string{SignOfLife});
  }
  kcp.Update(now);
}

void KcpChannel::Send(std::string_view message) {
  if (IsConnected()) kcp.Send(char(Data) + std::string(message));
}

void KcpChannel::Disconnect() {
  if (std::exchange(state, State::Closed) == State::Closed) return;
  kcp.Send(std::string{Goodbye});
  // Update does nothing in a closed channel, so the goodbye has to leave now. If it gets lost it
  // is not repeated, and the peer ends by its own timeout.
  kcp.Flush(Now());
}

void KcpChannel::Fail(const std::string& kind, const std::string& message) {
  // Set before the call, so that the handler finds the channel closed.
  state = State::Closed;
  if (handlers.onError) handlers.onError(kind, message);
}
