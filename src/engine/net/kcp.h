// The KCP protocol: messages that arrive whole, once and in order, over datagrams that may not. It knows neither socket
// nor clock; times are milliseconds of the caller's. It always runs in no-delay mode and without a congestion window.
//
// A datagram holds one or more segments, little-endian:
//   conversation 4, command 1, fragments to follow 1, free window 2, time 4, number 4, first number awaited 4,
//   length 4, data
#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

struct KcpConfig {
  size_t mtu = 1200;
  uint32_t interval = 10;                          // ms between two flushes
  uint32_t fastResend = 2;                         // acknowledgements that may skip a segment before it is sent again
  uint32_t sendWindow = 128, receiveWindow = 128;  // segments
  uint32_t deadLink = 20;                          // times that a segment is sent again in vain
};

class Kcp {
 public:
  using Output = std::function<void(std::string_view datagram)>;
  static constexpr size_t headerSize = 24;

  Kcp(uint32_t conversation, const KcpConfig& config, Output output);

  bool Send(std::string_view message);  // false when it wouldn't fit the window
  std::optional<std::string> Receive();
  bool Input(std::string_view datagram, uint32_t now);  // false when it is torn or another conversation's
  void SayAgain();                                      // all that is in flight, at once: the line is back
  void Update(uint32_t now);                            // flushes once an interval
  void Flush(uint32_t now);

  bool IsDead() const { return isDead; }
  size_t Unacknowledged() const { return waiting.size() + inFlight.size(); }

 private:
  enum Command : uint8_t { Push = 81, Acknowledge, AskWindow, TellWindow };
  struct Segment {
    uint8_t command = Push, fragment = 0;
    uint32_t time = 0, number = 0;
    std::string data;
    uint32_t timesSent = 0, timesSkipped = 0, timeout = 0, resendAt = 0;
  };

  size_t SegmentSize() const { return config.mtu - headerSize; }
  uint32_t FreeWindow() const;
  void TakeAcknowledgement(const Segment& segment, uint32_t now);
  void TakeData(Segment segment);
  void MeasureRoundTrip(int32_t sample);
  void ProbeWindow(uint32_t now);
  bool IsDue(Segment& segment, uint32_t now);
  void Write(const Segment& segment);
  void EndDatagram();

  uint32_t conversation;
  KcpConfig config;
  Output output;
  std::string datagram;  // being filled
  std::optional<uint32_t> lastFlush;
  bool isDead = false;

  std::deque<Segment> waiting, inFlight;
  uint32_t nextToSend = 0, remoteWindow = 128;
  int32_t roundTrip = 0, deviation = 0;
  uint32_t resendTimeout = 200;
  uint32_t probeWait = 0, probeAt = 0;

  std::map<uint32_t, Segment> early;  // by number, behind a gap
  std::string partial;                // the fragments of the next message so far
  std::deque<std::string> messages;
  uint32_t nextToReceive = 0;
  std::vector<Segment> acknowledgements;
  bool owesWindow = false;
};
