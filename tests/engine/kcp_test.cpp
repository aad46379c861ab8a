/*
 * Checks the Kcp protocol by itself and the KcpChannel that carries it over sockets. KcpLine joins
 * two ends in memory by a queue sorted by arrival, and the channel tests use two UDP sockets on
 * the loopback address. Time is a number that the tests raise themselves, so long silences cost no
 * waiting, and the fixed seed gives the same losses at each run.
 */
#include <gtest/gtest.h>

#include <random>

#include "engine/net/kcp_channel.h"
#include "tests/net/own_network.h"

using namespace std::string_literals;

namespace {
// Two ends and a line between them that loses, repeats and delays.
struct KcpLine {
  explicit KcpLine(unsigned lossPercent) : lossPercent(lossPercent) {}

  Kcp::Output Towards(Kcp* target) {
    return [this, target](std::string_view datagram) {
      EXPECT_LE(datagram.size(), 1200u);
      // One datagram in twenty goes out twice, and each copy is lost or delayed by itself. A delay
      // of 0 to 99 lets later ones overtake earlier ones.
      for (unsigned copies = 1 + (chance() % 20 == 0); copies > 0; copies--)
        if (chance() % 100 >= lossPercent)
          underWay.insert({elapsed + uint32_t(chance() % 100), {target, std::string(datagram)}});
    };
  }
  void Pass() {
    elapsed += 10;
    // The sum passes zero once 4096 have elapsed, early in the long tests.
    uint32_t now = 0xfffff000 + elapsed;  // the clock wraps soon
    while (!underWay.empty() && underWay.begin()->first <= elapsed) {
      // The pair is copied, for the extracted entry is gone at the end of this statement.
      auto [target, datagram] = underWay.extract(underWay.begin()).mapped();
      EXPECT_TRUE(target->Input(datagram, now));
    }
    sender.Update(now);
    receiver.Update(now);
  }

  unsigned lossPercent;
  std::mt19937 chance{1};
  uint32_t elapsed = 0;
  std::multimap<uint32_t, std::pair<Kcp*, std::string>> underWay;
  // The sender gets the receiver's address before that one is constructed, which is fine as long
  // as nothing is sent yet. Both outputs also hold this, so a KcpLine must stay where it was made.
  Kcp sender{9, {}, Towards(&receiver)}, receiver{9, {}, Towards(&sender)};
};
}  // namespace

TEST(Kcp, SegmentsAreThoseOfTheProtocol) {
  std::string sent;
  Kcp kcp(0x01020304, {}, [&](std::string_view datagram) { sent = datagram; });
  kcp.Send("hi");
  kcp.Flush(5);
  // Numbers go low byte first, so 0x01020304 begins with 4. The 5 is the time given to Flush, and
  // the 2 before "hi" its length.
  EXPECT_EQ(sent,
            "\4\3\2\1"
            "\x51\0\x80\0"
            "\5\0\0\0"
            "\0\0\0\0"
            "\0\0\0\0"
            "\2\0\0\0hi"s);
  std::string push =
      "\4\3\2\1"
      "\x51\0\x80\0"
      "\x09\0\0\0"
      "\0\0\0\0"
      "\1\0\0\0"
      "\2\0\0\0ho"s;
  // 25 bytes are the header of 24 and one of the two letters it promises; the other one belongs to
  // a different conversation. Both are refused.
  EXPECT_FALSE(kcp.Input(push.substr(0, 25), 6) || kcp.Input("\5" + push.substr(1), 6));
  EXPECT_TRUE(kcp.Input(push, 6));
  kcp.Flush(7);
  // The answer repeats the time 9 of what it confirms. The window has gone from 0x80 to 0x7f,
  // because "ho" isn't read yet.
  EXPECT_EQ(sent,
            "\4\3\2\1"
            "\x52\0\x7f\0"
            "\x09\0\0\0"
            "\0\0\0\0"
            "\1\0\0\0"
            "\0\0\0\0"s);
  EXPECT_EQ(kcp.Receive(), "ho");
  // The 1 in the pushed segment says that number 0, the "hi", has arrived.
  EXPECT_EQ(kcp.Unacknowledged(), 0u);
}

TEST(Kcp, MessagesArriveWholeOnceAndInOrderAlsoAtAReaderWhoDawdles) {
  KcpLine line(30);
  // Mostly 0 to 6 bytes, so empty ones are among them, but number 950 has 38,000 and has to travel
  // in many pieces.
  auto message = [](size_t number) { return std::string(number % 50 ? number % 7 : number * 40, char(number)); };
  for (size_t i = 0; i < 1000; i++) ASSERT_TRUE(line.sender.Send(message(i)));
  // Too large to be sent; refused as a whole, it must not turn up among the others.
  EXPECT_FALSE(line.sender.Send(std::string(200'000, 'x')));
  while (line.elapsed < 20'000) line.Pass();
  EXPECT_GT(line.sender.Unacknowledged(), 700u);  // the full window holds him back
  size_t received = 0;
  // Now the reader takes what is there before each step, which opens the window again.
  for (; line.elapsed < 200'000; line.Pass())
    while (auto next = line.receiver.Receive()) ASSERT_EQ(*next, message(received++));
  EXPECT_EQ(received, 1000u);
  EXPECT_FALSE(line.sender.IsDead());
}

TEST(KcpChannel, CatchesUpAtOnceAfterAGapAndEndsForWhoSleptTooLong) {
  if (!InOwnNetwork()) return;
  constexpr uint32_t loopback = 0x7f000001;
  UdpSocket here(5001), there(5002);
  std::string heard, error;
  uint32_t now = 0;
  KcpChannel server(here, {loopback, 5002}, 9, {}, now);
  KcpChannel phone(
      there, {loopback, 5001}, 9,
      {.onData = [&](std::string_view data) { heard += data; }, .onError = [&](auto& kind, auto&) { error = kind; }},
      now);
  // While the line is cut, datagrams are still taken from the sockets and thrown away, so none of
  // them comes late.
  auto pass = [&](uint32_t until, bool isCut) {
    for (; now < until; now += 10) {
      for (auto [socket, channel] : {std::pair(&here, &server), {&there, &phone}}) {
        while (auto datagram = socket->Receive(Socket::noWait))
          if (!isCut) channel->Input(*datagram, now);
        channel->Update(now);
      }
    }
  };
  pass(100, false);
  // Nine seconds of silence stay below the 10 after which a channel ends.
  for (uint32_t second = 0; second < 9; second++) {
    server.Send(std::to_string(second));
    pass(now + 1000, true);
  }
  EXPECT_EQ(heard, "");
  pass(now + 1050, false);  // a sign of life comes once a second
  EXPECT_EQ(heard, "012345678");

  server.Send("late");
  server.Update(now);
  // The phone sleeps through 10 seconds while "late" lies in its socket. Handing it over before
  // Update doesn't save the channel.
  now += 10'000;
  phone.Input(there.Receive().value(), now);
  phone.Update(now);
  EXPECT_EQ(error, "Timeout");
}

TEST(Kcp, ALineThatLosesEverythingIsDead) {
  // Nothing ever arrives, so the sender has to give up by itself; the bound on the time only keeps
  // the test from running forever.
  KcpLine line(100);
  line.sender.Send("anybody?");
  while (line.elapsed < 2'000'000 && !line.sender.IsDead()) line.Pass();
  EXPECT_TRUE(line.sender.IsDead());
}

TEST(KcpChannel, ConnectsDropsWhatIsUnreliableOrForeignAndNoticesSilence) {
  if (!InOwnNetwork()) return;
  constexpr uint32_t loopback = 0x7f000001;
  UdpSocket here(5001), there(5002);
  std::string heard, error;
  KcpChannel caller(here, {loopback, 5002}, 9, {}, 0);
  KcpChannel called(
      there, {loopback, 5001}, 9,
      {.onData = [&](std::string_view data) { heard += data; }, .onError = [&](auto& kind, auto&) { error = kind; }},
      0);
  // Sent before the two are connected, so it is dropped and never heard.
  caller.Send("too early");
  caller.Update(0);
  called.Input(there.Receive().value(), 0);
  called.Update(0);
  caller.Input(here.Receive().value(), 0);
  ASSERT_TRUE(caller.IsConnected() && called.IsConnected());
  caller.Send("once");
  caller.Update(10);
  Datagram datagram = there.Receive().value();
  // A changed first byte, then the right bytes from the wrong port: neither may be heard.
  called.Input({"\x02" + datagram.bytes.substr(1), datagram.source}, 10);
  called.Input({datagram.bytes, {loopback, 5003}}, 10);
  EXPECT_EQ(heard, "");
  // The same datagram twice is heard once.
  for (int i = 0; i < 2; i++) called.Input(datagram, 10);
  EXPECT_EQ(heard, "once");
  // The last sign came at 10, so 9,999 have passed here and 10,000 at the next call.
  called.Update(10'009);
  EXPECT_EQ(error, "");
  called.Update(10'010);
  EXPECT_TRUE(error == "Timeout" && called.IsClosed());
}
