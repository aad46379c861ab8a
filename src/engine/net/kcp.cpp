/*
 * Cuts messages into numbered segments, sends them until they are acknowledged, and joins those of
 * the peer again. Send only fills waiting; Flush moves segments on to inFlight as far as the
 * windows allow and hands datagrams to output, so the caller has to keep calling Update. Input
 * removes acknowledged segments from inFlight, sorts arriving data by number and completes
 * messages for Receive. Acknowledgements and window notices wait for the next Flush as well.
 */
#include "engine/net/kcp.h"

#include "engine/net/little_endian.h"

namespace {
constexpr int32_t shortestTimeout = 30, longestTimeout = 60'000;
constexpr uint32_t firstProbeWait = 7000, longestProbeWait = 120'000;
constexpr uint32_t mostFastResends = 5;

// Times and numbers wrap around.
int32_t Ahead(uint32_t later, uint32_t earlier) { return int32_t(later - earlier); }
}  // namespace

Kcp::Kcp(uint32_t conversation, const KcpConfig& config, Output output)
    : conversation(conversation), config(config), output(std::move(output)) {}

bool Kcp::Send(std::string_view message) {
  // An empty message still takes one segment. With an mtu of 1200 a segment holds 1176 bytes, so
  // 2000 bytes make (2000 + 1175) / 1176 = 2 segments, whose fragment numbers count down: 1, then
  // 0.
  size_t count = std::max<size_t>(1, (message.size() + SegmentSize() - 1) / SegmentSize());
  // The fragment number has to fit a byte and the whole message the window; nothing is queued yet
  // when this refuses.
  if (count >= std::min(config.receiveWindow, 256u)) return false;
  for (size_t i = 0; i < count; i++)
    waiting.push_back(
        {.fragment = uint8_t(count - 1 - i), .data = std::string(message.substr(i * SegmentSize(), SegmentSize()))});
  return true;
}

std::optional<std::string> Kcp::Receive() {
  if (messages.empty()) return std::nullopt;
  // With the window full the peer may have stopped sending; taking this message makes room, and
  // the next flush tells him.
  if (FreeWindow() == 0) owesWindow = true;
  std::string message = std::move(messages.front());
  messages.pop_front();
  return message;
}

uint32_t Kcp::FreeWindow() const {
  return config.receiveWindow - std::min(config.receiveWindow, uint32_t(messages.size()));
}

bool Kcp::Input(std::string_view bytes, uint32_t now) {
  if (bytes.size() < headerSize) return false;
  std::optional<uint32_t> newestAcknowledged;
  while (bytes.size() >= headerSize) {
    auto word = [&](size_t offset) { return ReadLittleEndian<uint32_t>(bytes, offset); };
    Segment segment{uint8_t(bytes[4]), uint8_t(bytes[5]), word(8), word(12)};
    uint32_t awaited = word(16), length = word(20);
    if (word(0) != conversation || length > bytes.size() - headerSize) return false;
    if (segment.command < Push || segment.command > TellWindow) return false;
    remoteWindow = ReadLittleEndian<uint16_t>(bytes, 6);
    segment.data = bytes.substr(headerSize, length);
    bytes.remove_prefix(headerSize + length);

    while (!inFlight.empty() && Ahead(awaited, inFlight.front().number) > 0) inFlight.pop_front();
    if (segment.command == Acknowledge) {
      TakeAcknowledgement(segment, now);
      if (!newestAcknowledged || Ahead(segment.number, *newestAcknowledged) > 0) newestAcknowledged = segment.number;
    }
    if (segment.command == AskWindow) owesWindow = true;
    if (segment.command == Push) TakeData(std::move(segment));
  }
  // A segment older than the newest number acknowledged here was overtaken. It counts one skip a
  // call, however many acknowledgements the datagram held.
  for (Segment& sent : inFlight) sent.timesSkipped += newestAcknowledged && Ahead(*newestAcknowledged, sent.number) > 0;
  return true;
}

// With timesSent at 0 a segment counts as never sent: the next flush sends it with a fresh
// timeout, and its count towards deadLink begins anew.
void Kcp::SayAgain() {
  for (Segment& sent : inFlight) sent.timesSent = 0;
}

void Kcp::TakeAcknowledgement(const Segment& segment, uint32_t now) {
  if (Ahead(now, segment.time) >= 0) MeasureRoundTrip(std::min(Ahead(now, segment.time), longestTimeout));
  std::erase_if(inFlight, [&](const Segment& sent) { return sent.number == segment.number; });
}

// The first sample sets both averages: 100 ms give a deviation of 50 and a timeout of 100 + 4 * 50
// = 300. A second one of 60 gives a deviation of (150 + 40) / 4 = 47, a round trip of (700 + 60) /
// 8 = 95 and a timeout of 95 + 188 = 283.
void Kcp::MeasureRoundTrip(int32_t sample) {
  deviation = roundTrip == 0 ? sample / 2 : (3 * deviation + std::abs(sample - roundTrip)) / 4;
  roundTrip = std::max(1, roundTrip == 0 ? sample : (7 * roundTrip + sample) / 8);
  int32_t timeout = roundTrip + std::max(int32_t(config.interval), 4 * deviation);
  resendTimeout = uint32_t(std::clamp(timeout, shortestTimeout, longestTimeout));
}

void Kcp::TakeData(Segment segment) {
  int32_t ahead = Ahead(segment.number, nextToReceive);
  // What lies beyond the window is dropped without an acknowledgement, so that the peer sends it
  // again. A duplicate passes and is acknowledged once more, since the first acknowledgement may
  // have been lost.
  if (ahead >= int32_t(FreeWindow())) return;
  acknowledgements.push_back({.command = Acknowledge, .time = segment.time, .number = segment.number});
  if (ahead >= 0) early.try_emplace(segment.number, std::move(segment));
  while (auto next = early.extract(nextToReceive)) {
    nextToReceive++;
    if (partial.size() > 256 * config.mtu) isDead = true;  // its fragments never end
    else partial += next.mapped().data;
    if (next.mapped().fragment == 0 && !isDead) messages.push_back(std::exchange(partial, {}));
  }
}

void Kcp::Update(uint32_t now) {
  if (!lastFlush || now - *lastFlush >= config.interval) Flush(now);
}

void Kcp::Flush(uint32_t now) {
  lastFlush = now;
  for (const Segment& acknowledgement : acknowledgements) Write(acknowledgement);
  acknowledgements.clear();
  ProbeWindow(now);
  if (std::exchange(owesWindow, false)) Write({.command = TellWindow});

  uint32_t oldest = inFlight.empty() ? nextToSend : inFlight.front().number;
  while (!waiting.empty() && nextToSend - oldest < std::min(config.sendWindow, remoteWindow)) {
    inFlight.emplace_back(std::move(waiting.front())).number = nextToSend++;
    waiting.pop_front();
  }
  for (Segment& segment : inFlight) {
    if (!IsDue(segment, now)) continue;
    segment.time = now;
    segment.resendAt = now + segment.timeout;
    segment.timesSkipped = 0;
    if (++segment.timesSent > config.deadLink) isDead = true;
    Write(segment);
  }
  EndDatagram();
}

// A peer whose window is full tells when it has room again; in case that gets lost he is asked, ever more rarely.
void Kcp::ProbeWindow(uint32_t now) {
  if (remoteWindow != 0) {
    probeWait = 0;
  } else if (probeWait == 0 || Ahead(now, probeAt) >= 0) {
    if (probeWait != 0) Write({.command = AskWindow});
    // The first pass only sets the time of the first question. The waits then grow by half: 7000,
    // 10500, 15750, up to 120000 ms.
    probeWait = std::clamp(probeWait + probeWait / 2, firstProbeWait, longestProbeWait);
    probeAt = now + probeWait;
  }
}

// A segment is due when it is new, when its timeout has run out, or when enough acknowledgements
// have skipped it. Running out lengthens the timeout by half: 200, 300, 450 ms. Skips leave it as
// it is, and cause no resend once the segment has been sent more than five times.
bool Kcp::IsDue(Segment& segment, uint32_t now) {
  if (segment.timesSent == 0) segment.timeout = resendTimeout;
  else if (Ahead(now, segment.resendAt) >= 0) segment.timeout += segment.timeout / 2;
  else return segment.timesSkipped >= config.fastResend && segment.timesSent <= mostFastResends;
  return true;
}

void Kcp::Write(const Segment& segment) {
  if (datagram.size() + headerSize + segment.data.size() > config.mtu) EndDatagram();
  AppendLittleEndian(datagram, conversation);
  AppendLittleEndian(datagram, segment.command);
  AppendLittleEndian(datagram, segment.fragment);
  AppendLittleEndian(datagram, uint16_t(FreeWindow()));
  for (uint32_t word : {segment.time, segment.number, nextToReceive, uint32_t(segment.data.size())})
    AppendLittleEndian(datagram, word);
  datagram += segment.data;
}

void Kcp::EndDatagram() {
  if (!datagram.empty()) output(datagram);
  datagram.clear();
}
