// Phones of another make play with this game. All that they say is put together here by hand, from the numbers that
// both have agreed on.
#include "actors/commands/player_control.h"
#include "actors/hero/skill_manager.h"
#include "data/player/version.h"
#include "engine/net/little_endian.h"
#include "map/level/map_manager.h"
#include "tests/net/meet_shop.h"
#include "tests/net/net_fixture.h"

namespace {
// Seven bits go into each byte, the lowest first, and the top bit says that more follow. 300
// becomes 0xAC 0x02: 300 & 127 is 0x2C, with the top bit 0xAC, and 300 >> 7 is 2. Zero still takes
// one byte.
std::string Varint(uint64_t value) {
  std::string bytes;
  for (; value > 127; value >>= 7) bytes += char(value | 128);
  return bytes + char(value);
}
// The low three bits of a key tell the kind of the field: 0 for a plain number, so the shift alone
// is enough.
std::string Number(uint64_t field, uint64_t value) { return Varint(field << 3) + Varint(value); }
// Kind 2 is a length and then that many bytes. Block(2, "ab") gives 0x12 0x02 and the two letters.
std::string Block(uint64_t field, const std::string& content) {
  return Varint(field << 3 | 2) + Varint(content.size()) + content;
}
std::string Envelope(uint64_t msgId, const std::string& body = "") {
  return Number(1, msgId) + (body.empty() ? "" : Block(2, body));
}

// What a message says, by its fields' numbers.
struct Fields {
  std::map<uint64_t, uint64_t> numbers;
  std::map<uint64_t, std::vector<std::string>> blocks;

  // Takes apart one level only: a nested message stays a block of bytes, for another Fields to
  // read. A number that comes twice keeps its last value, while repeated blocks are all kept in
  // their order.
  explicit Fields(std::string_view bytes) {
    while (!bytes.empty()) {
      // For a number this second varint is the value itself, for a block it is the length of what
      // follows.
      uint64_t key = Next(bytes), value = Next(bytes);
      if (key % 8 == 0) numbers[key / 8] = value;
      else blocks[key / 8].emplace_back(bytes.substr(0, value)), bytes.remove_prefix(value);
    }
  }
  static uint64_t Next(std::string_view& bytes) {
    uint64_t value = 0;
    for (int shift = 0;; shift += 7) {
      // Throws when the bytes end in the middle of a number, so a message cut short fails the
      // test.
      char byte = bytes.at(0);
      bytes.remove_prefix(1);
      value |= uint64_t(byte & 127) << shift;
      if (byte >= 0) return value;
    }
  }
};

// The record of another player with the same hero.
std::string Twin(const std::string& member, uint64_t id) {
  Fields fields(member);
  // Number and name are his own, so that the two can be told apart. Fields 3 to 10 are taken over
  // as they stand, and anything above is dropped.
  std::string twin = Number(1, id) + Block(2, "Stranger");
  for (uint64_t field = 3; field <= 10; field++) {
    if (fields.numbers.contains(field)) twin += Number(field, fields.numbers[field]);
    for (const std::string& block : fields.blocks[field]) twin += Block(field, block);
  }
  return twin;
}

// The values are packed into one block without keys. A negative one is sent as its 64-bit pattern,
// so -80'000 takes ten bytes. Without values field 3 is left out altogether.
std::string CommandOf(uint64_t player, uint64_t code, const std::vector<int64_t>& values = {}) {
  std::string list;
  for (int64_t value : values) list += Varint(uint64_t(value));
  return Number(1, player) + Number(2, code) + (values.empty() ? "" : Block(3, list));
}

bool IsUnderWay() { return GameData::isMultPlayer && GameLogic::gameLogicFrame > 20 && !GameLogic::isPause; }

struct Stranger {
  static constexpr uint64_t id = 300;
  LanGame& game;
  std::shared_ptr<TcpLink> link;
  std::string buffer;

  void Write(uint64_t msgId, const std::string& body = "") {
    // On the link an envelope follows a header of four bytes, whose last two hold its length, high
    // byte first: 300 bytes give 0 0 1 44. It must stay below 65536 bytes.
    std::string envelope = Envelope(msgId, body);
    link->Write(std::string{0, 0, char(envelope.size() >> 8), char(envelope.size())} + envelope);
  }
  // The next message with that id; all others are passed over.
  Fields Await(uint64_t msgId) {
    std::optional<Fields> found;
    game.Until([&] {
      link->Read(buffer, 65536, Socket::noWait);
      // Stops at the first match, so that whatever came after it stays in the buffer for the next
      // Await.
      while (!found && buffer.size() >= 4) {
        size_t length = size_t(uint8_t(buffer[2])) << 8 | uint8_t(buffer[3]);
        // Only part of the message is here. It stays in the buffer until a later look finds the
        // rest.
        if (buffer.size() < 4 + length) break;
        Fields envelope(std::string_view(buffer).substr(4, length));
        buffer.erase(0, 4 + length);
        // A message without a body, such as 1011, counts as found too, with no fields in it.
        if (envelope.numbers[1] == msgId) found.emplace(envelope.blocks[2].empty() ? "" : envelope.blocks[2][0]);
      }
      return found.has_value();
    });
    // Throws if the wait ended without the message.
    return found.value();
  }
};

// Joins a room of the game: he searches by datagram, takes the first room offered, links up over
// TCP and introduces himself as a twin of the room's first member. The constructor returns once
// the room counts two.
struct StrangeGuest : Stranger {
  explicit StrangeGuest(LanGame& game) : Stranger{game, std::make_shared<TcpLink>(2000ms)} {
    frames.SendTo({host, 8887}, Envelope(3, Number(1, RoomMode::Story)));
    Fields offer(frames.Receive(20s).value().bytes);
    EXPECT_EQ(offer.numbers[1], 4u);
    Fields room(Fields(offer.blocks[2].at(0)).blocks[1].at(0));
    link->Connect({host, 8888});
    // The game speaks first on the link. Its token has to be read before 1004, which hands it back
    // in field 4.
    uint64_t token = Await(1).numbers[1];
    Write(1004, Block(3, Twin(room.blocks[7].at(0), id)) + Number(4, token));
    EXPECT_EQ(Fields(Await(1005).blocks[2].at(0)).blocks[7].size(), 2u);
  }
  void Say(const std::string& command) { frames.SendTo({host, 8890}, Envelope(2002, command)); }
  // The body is the bare id in little endian, neither varint nor fields.
  void Hello() {
    std::string hello;
    AppendLittleEndian(hello, id);
    frames.SendTo({host, 8890}, Envelope(5, hello));
  }
  // While he notes what the frames bring.
  bool Until(const std::function<bool()>& isTrue) {
    return game.Until([&] {
      while (auto datagram = frames.Receive(Socket::noWait)) {
        Fields notice(Fields(datagram->bytes).blocks[2].at(0));
        // Only the last frame of a notice is read, so earlier frames that it repeats aren't noted
        // twice.
        Fields newest(notice.blocks[1].back());
        for (const std::string& command : newest.blocks[2]) heard.push_back(Fields(command).numbers[2]);
      }
      return isTrue();
    });
  }
  const uint32_t host = LocalAddress(2);
  UdpSocket frames;
  std::vector<uint64_t> heard;
};

// He puts each command that reaches him into the next frame, as he understands it.
struct StrangeHost : Stranger {
  explicit StrangeHost(LanGame& game) : Stranger{game} {
    // Both ports must be open before the game searches, or its question would find nobody. They
    // close with the constructor; the accepted link lives on.
    UdpSocket discovery(8887);
    TcpListener listener(8888);
    Room::GetRoomList(RoomMode::Story);
    Datagram search = discovery.Receive(20s).value();
    EXPECT_EQ(search.bytes, Envelope(3, Number(1, RoomMode::Story)));
    room = Block(1, applicationVersion) + Number(2, 123456) + Number(3, RoomMode::Story) + Number(4, id) +
           Number(6, testSeed);
    discovery.SendTo(search.source, Envelope(4, Block(1, room)));
    EXPECT_TRUE(game.Until([] { return Room::roomInfos.size() == 1; }));
    game.Wait(1.1f);
    Room::JoinRoom();
    link = listener.Accept(2000ms, 20s);
    Write(1, Number(1, 123456));
    std::string guest = Await(1004).blocks[3].at(0);
    // The host stands first among the members, then the guest just as he described himself.
    room += Block(7, Twin(guest, id)) + Block(7, guest);
    Write(1005, Block(2, room));
    Write(1007, Block(1, guest));
  }
  void Start() {
    Write(1011);
    Write(1012, Block(1, room + Number(9, 2)));
  }
  bool Until(const std::function<bool()>& isTrue) {
    return game.Until([&] {
      while (auto datagram = framePort.Receive(Socket::noWait)) Take(*datagram);
      // Until a first datagram has come there is no address to send to. From then on every look
      // makes one frame, so the frames keep pace with the game's pictures.
      if (guest.port != 0) SendFrame();
      return isTrue();
    });
  }
  void Take(const Datagram& datagram) {
    Fields envelope(datagram.bytes);
    // The address is renewed with every datagram, but only the very first, when no port was known
    // yet, is held to be the hello with its eight bytes.
    bool isHello = std::exchange(guest, datagram.source).port == 0;
    EXPECT_TRUE(!isHello || envelope.blocks[2].at(0).size() == 8);
    if (envelope.numbers[1] != 2002) return;
    Fields command(envelope.blocks[2].at(0));
    // A swallowed command is counted too. With 110 in lost, its first coming raises the count from
    // 0 to 1 and is dropped, the second finds 1 and goes into a frame.
    if (timesSaid[command.numbers[2]]++ == 0 && lost.contains(command.numbers[2])) return;
    std::string known = Number(1, command.numbers[1]) + Number(2, command.numbers[2]);
    for (const std::string& values : command.blocks[3]) known += Block(3, values);
    waiting += Block(2, known);
  }
  void SendFrame() {
    // Emptying what waits puts each command into exactly one new frame, however often that frame
    // is sent.
    history.push_back(Block(1, Number(1, ++lastFrame) + std::exchange(waiting, "")));
    // A notice repeats up to seven frames, so a lost datagram is made good by the next: after
    // frame 9 it holds 3 to 9.
    if (history.size() > 7) history.pop_front();
    std::string notice;
    for (const std::string& frame : history) notice += frame;
    framePort.SendTo(guest, Envelope(2003, notice));
  }

  std::string room, waiting;
  UdpSocket framePort{8890};
  Endpoint guest;
  uint64_t lastFrame = 0;
  std::deque<std::string> history;
  std::map<uint64_t, int> timesSaid;  // by code
  std::set<uint64_t> lost;            // codes whose first word doesn't arrive
};
}  // namespace

TEST(OtherMakes, AGuestWalksCastsAndBuysOnce) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::Story);
  StrangeGuest guest(game);
  constexpr uint64_t id = Stranger::id;
  Room::GameStartReady();
  guest.Await(1011);
  guest.Hello();
  EXPECT_EQ(Fields(guest.Await(1012).blocks[1].at(0)).numbers[9], 2u);
  ASSERT_TRUE(guest.Until(IsUnderWay));

  // The order of the actors isn't fixed here, so the stranger's hero is found by his id.
  ActorData& hero = *GameData::actorDatas[GameData::actorDatas[0]->uid == id ? 0 : 1];
  MeetShop("market", hero);
  ASSERT_TRUE(guest.Until([&] { return hero.actionItem != nullptr; }));
  guest.Say(CommandOf(id, 131));
  EXPECT_TRUE(guest.Until([&] { return hero.goldCoin < fullPurse; }));

  LFloat start = hero.actorBase->logicPosition.x;
  guest.Say(CommandOf(id, 110, {1}));
  guest.Say(CommandOf(id, 111, {-80'000, 0}));
  EXPECT_TRUE(guest.Until([&] { return hero.actorBase->logicPosition.x < start; }));
  guest.Write(2002, CommandOf(id, 110, {0}));  // the link will do too
  EXPECT_TRUE(guest.Until([&] { return !hero.moveState; }));

  guest.Say(CommandOf(id, 120, {hero.SkillOfElements({hero.elements[0]}), 0, 0, 0}));
  EXPECT_TRUE(guest.Until([&] { return hero.attackState; }));
  guest.Say(CommandOf(id, 122));
  EXPECT_TRUE(guest.Until([&] { return !hero.attackState; }));
  // Every command came back in a frame once and in the order given, the one sent over the link
  // included.
  EXPECT_EQ(guest.heard, (std::vector<uint64_t>{131, 110, 111, 110, 120, 122}));
}

TEST(OtherMakes, AHostHearsCastsAndPurchasesOnceAndTheStickUntilItArrives) {
  if (!InOwnNetwork()) return;
  LanGame game;
  StrangeHost host(game);
  // Casts (120) and purchases (131) aren't among them, for those are to be said a single time. The
  // others must be said again, or the waits below run out.
  host.lost = {110, 111, 122};
  host.Start();
  ASSERT_TRUE(host.Until(IsUnderWay));

  ActorData& hero = *ClientData::actorData;
  MeetShop("market", hero);
  ASSERT_TRUE(host.Until([&] { return hero.actionItem != nullptr; }));
  LockStepUtil::ProcessEvent();
  EXPECT_TRUE(host.Until([&] { return hero.goldCoin < fullPurse; }));

  LFloat start = hero.actorBase->logicPosition.x;
  PlayerControl::MoveState(true);
  PlayerControl::MoveDirect(-80, 0);
  EXPECT_TRUE(host.Until([&] { return hero.actorBase->logicPosition.x < start; }));
  PlayerControl::MoveState(false);
  EXPECT_TRUE(host.Until([&] { return !hero.moveState; }));

  SkillManager::AddElement(hero.elements[0]);
  PlayerControl::Attack(true);
  EXPECT_TRUE(host.Until([&] { return hero.attackState; }));
  PlayerControl::Attack(false);
  EXPECT_TRUE(host.Until([&] { return !hero.attackState; }));
  // His release of the stick has come back in a frame by now. Thirty looks later the count must
  // still be 0.
  host.timesSaid[110] = 0;
  int pictures = 0;
  host.Until([&] { return ++pictures == 30; });
  EXPECT_EQ(host.timesSaid[110], 0) << "he was heard long ago";
  EXPECT_TRUE(host.timesSaid[120] == 1 && host.timesSaid[131] == 1);
}
