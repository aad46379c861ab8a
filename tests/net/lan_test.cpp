/*
 * Plays LAN rooms over real sockets with the game on one end and hand-built packets on the other.
 * The packets go over TCP links for room messages and over UDP for discovery, hellos, commands and
 * frames. HandLink cuts and decodes the TCP stream. On top of it, HandGuest joins a room that the
 * game hosts, and HandHost offers a room and admits the game to it. A guest takes his token on
 * connecting, then joins, and usually says hello so that frames find him. A host is built, then
 * needs Ready before SendFrames, because Ready learns where the game listens. Many waits run the
 * game meanwhile through game.Until, while a few block on purpose to show that the other side
 * answers without it.
 */
#include <fstream>

#include "actors/body/battle_util.h"
#include "data/player/nick_name.h"
#include "data/tables/text_keys.h"
#include "engine/net/little_endian.h"
#include "map/level/map_manager.h"
#include "net/game_version.h"
#include "net/room_notices.h"
#include "tests/net/net_fixture.h"

using namespace GameProtocol;
using GameOldProto::Packet;

namespace {
// One end of a link, written by hand.
struct HandLink {
  LanGame& game;
  std::shared_ptr<TcpLink> link;
  // Bytes that have come but aren't yet cut into packets. Half a packet, or whole ones behind the
  // packet that Next returned, wait here for the next call.
  std::string buffer;

  // Wraps twice: the id and the message become a Packet, and BuildTcpPacket puts its length in
  // front, since a stream has no packet borders of its own.
  void Send(uint32_t msgId, const ProtoMessage& message) { link->Write(BuildTcpPacket(BuildPacket(msgId, message))); }
  // Passes over all others.
  template <class Message>
  std::optional<Message> Next(uint32_t msgId, double seconds = 20) {
    // Runs the game until a packet with this id comes, and gives nothing when the time is up.
    // Packets that come before it are lost, so a test has to ask for messages in the order in
    // which they arrive.
    std::optional<Message> found;
    game.Until(
        [&] {
          // The result is ignored here: what came before the end of the link must still be cut
          // from the buffer.
          link->Read(buffer, 65536, Socket::noWait);
          // found is tested before TryReadPacket; the other way round, the packet after the wanted
          // one would be cut off and lost.
          for (std::string body; !found && TryReadPacket(buffer, body);)
            if (Packet packet = Decode<Packet>(body).value(); packet.msgid() == msgId)
              found = Decode<Message>(packet.content());
          return found.has_value();
        },
        seconds);
    return found;
  }
  // A link has ended when Read says so or when it throws. False means that it was still open when
  // Until gave up. What was read on the way stays in buffer, where a test can compare it.
  bool Ends() try {
    return game.Until([&] { return !link->Read(buffer, 65536, Socket::noWait); });
  } catch (const SocketError&) {
    return true;
  }
};

struct HandGuest : HandLink {
  // The phone only chooses the address at which the game is reached, for TCP and UDP alike. It
  // isn't the player's id, and two guests may use the same one.
  HandGuest(LanGame& game, uint32_t phone)
      : HandLink{game, std::make_shared<TcpLink>(2000ms)}, address(LocalAddress(phone)) {
    link->Connect({address, 8888});
    // The host speaks first, with message 1. The token in it belongs to this link, and Join has to
    // give it back.
    token = Next<GameOldProto::PlayerConnected>(1).value().token();
  }
  // True only when the answer brings a room. Silence becomes an empty answer and so also counts as
  // false. Tests that expect a refusal pass a short patience so as not to wait 20 seconds for
  // nothing.
  bool Join(const GameOldProto::PlayerInfo& player, double patience = 20) {
    RoomJoinReq request;
    *request.mutable_player_info() = player;
    request.set_token(token);
    Send(1004, request);
    auto answer = Next<RoomJoinResp>(1005, patience).value_or(RoomJoinResp());
    isRoomFull = answer.ret_code() == RetCode::RoomNoSlot;
    return answer.has_room_info();
  }
  // No length goes in front here, because a datagram keeps its own borders.
  void SendDatagram(const std::string& packet) { frames.SendTo({address, 8890}, packet); }
  // Number 0 stands for a command without a number, which is relayed as it comes. Numbers from 1
  // on are put in order by the host and relayed once each.
  void Say(InputInfo command, int32_t number = 0) {
    command.set_number(number);
    SendDatagram(BuildPacket(2002, command));
  }
  // The content is 8 bytes of id, or 12 with the number of the first frame that he lacks. Without
  // that number he only makes himself known; with it he also reports how far he has come.
  void Hello(uint64_t id, std::optional<int32_t> missing = {}) {
    std::string content;
    AppendLittleEndian(content, id);
    if (missing) AppendLittleEndian(content, *missing);
    SendDatagram(BuildPacket(5, content));
  }
  // Frames lie two layers deep, a FrameNotify within a Packet. A datagram that can't be decoded at
  // either layer throws at value() and fails the test.
  static FrameNotify FramesIn(const Datagram& datagram) {
    return Decode<FrameNotify>(Decode<Packet>(datagram.bytes).value().content()).value();
  }
  // Blocks on the socket without running the game, so it succeeds only if the host sends frames
  // apart from its pictures.
  FrameNotify NextFrames() { return FramesIn(frames.Receive(20s).value()); }
  // Those of all frames that he hasn't read, once one of them holds this code.
  std::vector<std::pair<uint64_t, int32_t>> CommandsUntil(int32_t code) {
    std::vector<std::pair<uint64_t, int32_t>> commands;
    game.Until([&] {
      while (auto datagram = frames.Receive(Socket::noWait)) {
        // It needs a name: the loop below walks through its inner lists, and a temporary would be
        // gone before the first step.
        FrameNotify notice = FramesIn(*datagram);
        // Only the newest frame of each datagram is read. The older ones in it are repeats, and
        // reading them too would list one command up to seven times.
        for (const InputInfo& input : notice.history_frames().rbegin()->input_infos())
          commands.emplace_back(input.player_id(), input.type());
      }
      return std::ranges::count(commands, code, &std::pair<uint64_t, int32_t>::second) > 0;
    });
    // Also reached when the code never came, so the caller has to compare the list. It may hold
    // commands behind the code too, since the waiting datagrams are drained before the check.
    return commands;
  }
  void SkipFrames() {
    while (frames.Receive(Socket::noWait)) continue;
  }

  uint32_t address;
  int32_t token;
  bool isRoomFull = false;  // by the last answer
  UdpSocket frames;
};

constexpr uint64_t hostId = 77;

// It has admitted the game to a room of three.
struct HandHost : HandLink {
  // The sockets are members and so are bound before this body runs. The game's first search
  // therefore already finds port 8887 open.
  HandHost(LanGame& game, int32_t mode) : HandLink{game}, room(RoomOf(mode, {hostId, 5, Room::uid})) {
    // Gives the room the game's own version, so that JoinRoom doesn't turn it down as another one.
    GameVersion::Mark(room);
    Room::GetRoomList(mode);
    Datagram search = discovery.Receive(20s).value();
    EXPECT_EQ(search.source.port, 8889);
    // A Packet by its bytes: field 1 is the id, 3, and field 2 holds 2 bytes, a message whose
    // field 1 is the mode. One byte holds a mode below 128.
    EXPECT_EQ(search.bytes, "\x08\x03\x12\x02\x08"s + char(mode));
    GameOldProto::GetRoomListResponse offer;
    *offer.mutable_roominfo() = room;
    // The offer goes back to wherever the search came from, port 8889, and not to a fixed address.
    discovery.SendTo(search.source, BuildPacket(4, offer));
    EXPECT_TRUE(game.Until([] { return Room::roomInfos.size() == 1; }));
    EXPECT_EQ(Room::roomInfos.at(0).server_ip(), "10.0.0.1");
    game.Wait(1.1f);
    Room::GetRoomList(mode);  // he presses just when the next search has begun
    Room::JoinRoom();
    link = listener.Accept(2000ms, 20s);
    game.Wait(1.1f);
    Room::JoinRoom();  // again, before the host has answered
    // The length is 8, then come id 1 and 4 bytes of content. The token is the varint c0 c4 07: 64
    // + 68 * 128 + 7 * 16384 = 123456, the number expected back in the request.
    link->Write("\0\0\0\x08\x08\x01\x12\x04\x08\xc0\xc4\x07"s);
    EXPECT_EQ(Next<RoomJoinReq>(1004).value().token(), 123456);
    Send(1005, WithRoom<RoomJoinResp>(room));
    EXPECT_TRUE(game.Until([&] { return game.Shows(WindowKey::MultRoomWaitingView); }));
  }
  // Runs the game while it waits, unlike HandGuest::NextFrames, because here the game is the one
  // that has to speak. Throws when nothing comes.
  Datagram NextDatagram() {
    std::optional<Datagram> next;
    game.Until([&] { return (next = frames.Receive(Socket::noWait)).has_value(); });
    return next.value();
  }
  void SkipDatagrams() {
    while (frames.Receive(Socket::noWait)) continue;
  }
  // With their numbers: what he says at once. None when he says nothing for so long.
  std::vector<InputInfo> NextCommands(double seconds = 20) {
    // Takes everything that waits in one go, so that one result can hold several commands. Hellos
    // and other ids are dropped.
    std::vector<InputInfo> commands;
    game.Until(
        [&] {
          while (auto datagram = frames.Receive(Socket::noWait))
            if (Packet packet = Decode<Packet>(datagram->bytes).value(); packet.msgid() == 2002)
              commands.push_back(Decode<InputInfo>(packet.content()).value());
          return !commands.empty();
        },
        seconds);
    return commands;
  }
  // Has to come before SendFrames: the notice makes the guest say hello, and the source of that
  // hello is the only place from which the hand-made host learns where frames go.
  void Ready() {
    Send(1011, RoomReadyNotify());
    Datagram hello = NextDatagram();
    // Id 5 with 12 bytes of content: the player's id in 8 bytes, then the frame number in 4.
    std::string expected = "\x08\x05\x12\x0c";
    // Lowest byte first. The product is taken before the shift, so i = 1 moves the id by 8 bits.
    for (int i = 0; i < 8; i++) expected += char(Room::uid >> 8 * i);
    expected += "\1\0\0\0"s;  // he lacks all frames
    EXPECT_EQ(hello.bytes, expected);
    guest = hello.source;
  }
  // Returns once the game plays and its pause is over. Until then a test can't count on frames
  // being run.
  void Start() {
    Send(1012, WithRoom<RoomStartGameNotify>(room));
    EXPECT_TRUE(game.Until([] { return GameData::isMultPlayer && !GameLogic::isPause; }));
  }
  void SendFrames(const FrameNotify& notice) { frames.SendTo(guest, BuildPacket(2003, notice)); }

  GameOldProto::RoomInfo room;
  // The ports are fixed, so a test that needs several hosts builds one in each round of a loop and
  // lets it go before the next.
  UdpSocket discovery{8887}, frames{8890};
  TcpListener listener{8888};
  Endpoint guest;
};

// Asks as a searching phone would, from a socket of its own, and takes any answer as an offer. It
// returns as soon as one comes, so 20 seconds are only the limit for a yes, whereas a no costs the
// whole patience.
bool IsOffered(int32_t mode, Socket::Timeout patience) {
  UdpSocket seeker;
  seeker.SendTo({LocalAddress(2), 8887}, "\x08\x03\x12\x02\x08"s + char(mode));
  return seeker.Receive(patience).has_value();
}

// Of a thread, in hundredths of a second.
long ProcessorTime(const std::filesystem::path& thread) {
  std::ifstream status(thread / "stat");
  std::vector<std::string> fields(std::istream_iterator<std::string>(status), {});
  // Fields 14 and 15 of the stat line, counted from 1: time spent in user mode and in the kernel.
  // The split is at blanks, so the places hold for a thread whose name has none.
  return std::stol(fields.at(13)) + std::stol(fields.at(14));
}
}  // namespace

TEST(LanWire, PacketsAreCutFromTheStreamHoweverItComes) {
  // Id 1011 is the varint f3 07, 115 + 7 * 128. An empty message leaves out the content field, so
  // the packet has 3 bytes behind its length.
  EXPECT_EQ(BuildTcpPacket(BuildPacket(1011, RoomReadyNotify())), "\0\0\0\x03\x08\xf3\x07"s);
  // Three packets in a row: one of 1 byte, one of none, and one that promises 256 bytes but has
  // brought only the 4 of "half".
  std::string buffer = "\0\0\0\x01x\0\0\0\0\0\0\x01\x00half"s, body;
  EXPECT_TRUE(TryReadPacket(buffer, body) && body == "x");
  EXPECT_TRUE(TryReadPacket(buffer, body) && body.empty());
  // An unfinished packet must stay in the buffer untouched: 252 more bytes then complete the 256.
  EXPECT_FALSE(TryReadPacket(buffer, body));
  buffer += std::string(252, '.');
  EXPECT_TRUE(TryReadPacket(buffer, body) && body.size() == 256 && buffer.empty());
  // Both lengths are refused before any body has come: the highest that 4 bytes can hold, and
  // 0x100001, one more than 1,048,576. Waiting for such a body would keep the link busy for
  // nothing.
  for (std::string impossible : {"\xff\xff\xff\xff"s, "\0\x10\0\x01"s})
    EXPECT_THROW(TryReadPacket(impossible, body), SocketError);
}

TEST(LanHost, AdmitsOnlyWhoMayJoin) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::Story);
  EXPECT_TRUE(IsOffered(RoomMode::Story, 20s));
  EXPECT_FALSE(IsOffered(RoomMode::Chicken, 200ms));

  // All five connect before anybody joins. A link alone takes no place in the room.
  HandGuest first(game, 2), second(game, 3), third(game, 4), fourth(game, 4), late(game, 5);
  GameOldProto::PlayerInfo strangeHero = Wick(9), strangeDress = Wick(9);
  strangeHero.set_actor_id(999);
  strangeDress.mutable_actor()->set_dressid(999);
  // An unknown hero, an unknown dress, id 0, the host's own id and an empty player. None of these
  // refusals spoils the link, for the same guest joins over it below.
  for (const auto& refused : {strangeHero, strangeDress, Wick(0), Wick(Room::uid), GameOldProto::PlayerInfo()})
    EXPECT_FALSE(first.Join(refused, 0.1));
  // Each guest now holds a token that is valid, but for another link. It must not open the room.
  std::swap(first.token, second.token);
  EXPECT_FALSE(first.Join(Wick(2), 0.1));
  std::swap(first.token, second.token);
  ASSERT_TRUE(first.Join(Wick(2, "<size=99>Big")));
  // Who has joined can't bring a second player in over the same link.
  EXPECT_FALSE(first.Join(Wick(8), 0.1));
  ASSERT_TRUE(second.Join(Wick(3)) && third.Join(Wick(4)));
  // With the host four are in, and a full room no longer answers a search.
  EXPECT_FALSE(IsOffered(RoomMode::Story, 200ms));
  // The angle brackets are taken out of the name, so that it can't act as markup in the text.
  EXPECT_EQ(ShownNode("playerName:1")->Get<Text>()->text, "size=99Big");

  first.Send(1013, LeaveOf<RoomPlayerLeaveReq>(3));  // in another's name
  third.link->Close();
  // The first leave notice has to be about 4, whose link ended. Had the false leave counted, one
  // about 3 would have come before it.
  EXPECT_EQ(second.Next<RoomPlayerLeaveNotify>(1014).value().player_id(), 4u);
  EXPECT_TRUE(game.Until([&] { return game.Toasted(Texts::SomebodyLeft, "Friend"); }));
  EXPECT_TRUE(Room::HasMember(3) && !Room::HasMember(4));
  EXPECT_TRUE(IsOffered(RoomMode::Story, 20s));
  EXPECT_TRUE(fourth.Join(Wick(4)));
  EXPECT_TRUE(!late.Join(Wick(5)) && late.isRoomFull);

  Room::LeaveRoom();
  EXPECT_EQ(second.Next<RoomPlayerLeaveNotify>(1014).value().player_id(), Room::uid);
  EXPECT_TRUE(second.Ends());
  EXPECT_FALSE(game.Shows(WindowKey::MultRoomView));  // his own notice opens nothing behind his back
}

TEST(LanHost, AKickedGuestWhoseLinkStaysHoldsUpNobodyNorHimselfWhenHeIsBack) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::Story);
  HandGuest silent(game, 3), kicked(game, 2), back(game, 2);
  ASSERT_TRUE(silent.Join(Wick(3)) && kicked.Join(Wick(2)));
  // The first to be kicked neither reads nor closes his link. The second must still get his notice
  // and lose his place without waiting for him.
  Room::KickPlayer(Wick(3));
  Room::KickPlayer(Wick(2));
  ASSERT_TRUE(kicked.Next<RoomKickPlayerNotify>(1009));
  ASSERT_TRUE(game.Until([] { return !Room::HasMember(2); }) && back.Join(Wick(2)));
  back.Hello(2);
  game.Pass(0.1);
  kicked.link->Close();
  // The end of the old link is told with id 0. With id 2 it would name the guest who has come back
  // under that number.
  ASSERT_EQ(back.Next<RoomPlayerLeaveNotify>(1014).value().player_id(), 0u);
  Room::GameStartReady();
  EXPECT_EQ(back.Next<RoomStartGameNotify>(1012).value().room_info().player_infos_size(), 2);
  std::optional<Datagram> first = back.frames.Receive(2s);
  // He said hello before the game began, and that is enough for the very first frame to find him.
  EXPECT_EQ(HandGuest::FramesIn(first.value()).history_frames(0).frame_id(), 1);
}

TEST(LanHost, AGuestMayLeaveAndComeBackWhileTheHostsProgramHangs) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::Story);
  HandGuest guest(game, 2), back(game, 2);
  ASSERT_TRUE(guest.Join(Wick(2)));
  guest.Send(1013, LeaveOf<RoomPlayerLeaveReq>(2));
  guest.link->Close();
  // Nothing runs the game here, so leave and end of link pile up in the host. Handled late, they
  // must not remove the player who has joined again under the same id.
  std::this_thread::sleep_for(300ms);
  ASSERT_TRUE(back.Join(Wick(2)));
  game.Pass(0.2);
  EXPECT_TRUE(Room::HasMember(2));
  back.Hello(2);
  Room::GameStartReady();
  ASSERT_TRUE(back.Next<RoomStartGameNotify>(1012));
  EXPECT_EQ(back.NextFrames().history_frames(0).frame_id(), 1);
}

TEST(LanHost, SendsAGuestAllFramesFromTheOneThatHeLacks) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::Story);
  HandGuest guest(game, 2);
  ASSERT_TRUE(guest.Join(Wick(2)));
  guest.Hello(2);
  Room::GameStartReady();
  ASSERT_TRUE(guest.Next<RoomStartGameNotify>(1012));
  constexpr int commands = 100;
  for (int i = 0; i < commands; i++) {
    // Each command carries its place in the row, so that one that is lost, doubled or moved shows
    // when the frames are read back.
    guest.Say(Command(2, 600, {i}));
    game.Pass(0.02);
  }
  guest.SkipFrames();
  int32_t missing = 1, heard = 0;
  EXPECT_TRUE(game.Until([&] {
    // Asked again in every round, with the number reached so far. An answer may be lost or bring
    // only part of what he lacks.
    guest.Hello(2, missing);
    while (auto datagram = guest.frames.Receive(Socket::noWait)) {
      FrameNotify notice = HandGuest::FramesIn(*datagram);
      for (const FrameInfo& frame : notice.history_frames()) {
        // Takes just the frame that comes next. Repeats are passed over, and after a gap the next
        // hello asks for the right place again.
        if (frame.frame_id() != missing) continue;
        missing++;
        for (const InputInfo& input : frame.input_infos()) EXPECT_EQ(input.values(0), heard++);
      }
    }
    return heard == commands;
  }));
}

TEST(LanHost, RelaysEachPlayersOwnCommandsInFramesWithTheirHistory) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::Story);
  HandGuest guest(game, 2), rogue(game, 3), stranger(game, 4);
  ASSERT_TRUE(guest.Join(Wick(2)) && rogue.Join(Wick(3)));
  // The only datagram that he sends before his frames come: a command makes his address known just
  // as a hello does. The command itself must appear in no frame.
  guest.Say(Command(2, 500));  // too early
  rogue.Hello(3);
  Room::GameStartReady();
  EXPECT_EQ(guest.Next<RoomStartGameNotify>(1012).value().room_info().room_status(), 2);
  for (int newest = 1; newest <= 9; newest++) {
    FrameNotify notice = guest.NextFrames();
    // A notice holds the newest frame and up to six before it, so that a lost datagram is made
    // good by the next. Frame 4 comes with 1 to 4, frame 9 with 3 to 9.
    ASSERT_EQ(notice.history_frames_size(), std::min(newest, 7));
    EXPECT_EQ(notice.history_frames().rbegin()->frame_id(), newest);
    EXPECT_EQ(notice.history_frames(0).frame_id(), std::max(1, newest - 6));
    EXPECT_EQ(notice.history_frames(0).input_infos_size(), 0);
  }

  // A claim to another's id from a foreign socket must not draw his frames away. The guest goes on
  // reading his below.
  rogue.Hello(2);
  // Commands in the name of others or of nobody, and codes that a player may not send himself,
  // such as 901, which the host puts into a frame when somebody leaves. Both a member and a
  // stranger try, by datagram and by link.
  for (const InputInfo& refused :
       {Command(2, 501), Command(Room::uid, 502), Command(0, 503), Command(3, 901), Command(3, 9001), Command(3, 9007)})
    for (HandGuest* sender : {&rogue, &stranger}) {
      sender->Say(refused);
      sender->Send(2002, refused);
    }
  rogue.Say(Command(3, 600));
  EXPECT_EQ(guest.CommandsUntil(600), (std::vector<std::pair<uint64_t, int32_t>>{{3, 600}}));

  Room::SendFrameInput(Command(Room::uid, 601));
  guest.Say(Command(2, 602));
  EXPECT_EQ(guest.CommandsUntil(602), (std::vector<std::pair<uint64_t, int32_t>>{{Room::uid, 601}, {2, 602}}));

  // 2 waits until 1 has come, 4 and 5 wait for 3, and the second 2 and second 4 are dropped. The
  // code under number 4 is refused, but its number counts as used; otherwise 5 and 6 would wait
  // for ever.
  for (int number : {2, 1, 4, 2, 5, 3, 4, 6}) guest.Say(Command(2, number == 4 ? 9001 : 610 + number), number);
  EXPECT_EQ(guest.CommandsUntil(616),
            (std::vector<std::pair<uint64_t, int32_t>>{{2, 611}, {2, 612}, {2, 613}, {2, 615}, {2, 616}}));

  // A flood doesn't make the frames too large to send, and the leave that the end of its link overtakes still counts.
  for (int i = 0; i < 20'000; i++) {
    rogue.Say(Command(3, 603, {-1, -1, -1, -1}));
    guest.SkipFrames();  // or they would fill his socket
  }
  for (int i = 0; i < 3; i++) guest.NextFrames();
  rogue.Send(1013, LeaveOf<RoomPlayerLeaveReq>(3));
  rogue.link->Close();
  // The leave and the end of the link both say that he is gone, yet the frames may tell it only
  // once.
  EXPECT_EQ(std::ranges::count(guest.CommandsUntil(901), std::pair<uint64_t, int32_t>{3, 901}), 1);
  EXPECT_TRUE(game.Until([] { return GameData::actorDatas[1]->isLeave; }));
}

TEST(LanHost, StartsWithoutWhoHasJustLeftAndPlaysOnWithoutWhoseLinkEnds) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::Chicken);
  HandGuest hasty(game, 2), back(game, 2), other(game, 3);
  ASSERT_TRUE(hasty.Join(Wick(2)));
  // He has joined but never said hello, so the start waits for him and the button stays hidden.
  // When his link ends, the host must get the button back and not start with nobody else there.
  TapOn(game, "startBtn");
  ASSERT_FALSE(ShownNode("startBtn"));
  hasty.link->Close();
  ASSERT_TRUE(game.Until([] { return ShownNode("startBtn"); })) << "the host stands in the arena alone";
  EXPECT_FALSE(GameLogic::isStartPause || GameData::isMultPlayer);

  ASSERT_TRUE(back.Join(Wick(2)) && other.Join(Wick(3)));
  back.Hello(2);
  other.Hello(3);
  TapOn(game, "startBtn");
  ASSERT_TRUE(other.Next<RoomStartGameNotify>(1012));
  game.Pass(1);
  EXPECT_FALSE(GameData::actorDatas[0]->isLeave) << "he has only left before";
  back.link->Close();
  // Whoever drops out during play is taken out by a leave command within the frames, so that all
  // players see it in the same frame.
  EXPECT_EQ(other.CommandsUntil(901).back(), (std::pair<uint64_t, int32_t>{2, 901}));
  EXPECT_TRUE(game.Until([] { return GameData::actorDatas[0]->isLeave; }));
}

// Measured in real time, so only a quiet machine tells: a tick that the machine sleeps through is not made up.
TEST(LanHost, DISABLED_KeepsTimeForTenMinutes) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::Story);
  HandGuest guest(game, 2);
  ASSERT_TRUE(guest.Join(Wick(2)));
  guest.Hello(2);
  Room::GameStartReady();
  ASSERT_TRUE(guest.Next<RoomStartGameNotify>(1012));
  // Frames that already wait would all seem to arrive at once and spoil the first intervals.
  guest.SkipFrames();
  auto start = std::chrono::steady_clock::now();
  std::vector<double> arrivals;
  while (arrivals.empty() || arrivals.back() < 600'000) {
    guest.NextFrames();
    arrivals.push_back((std::chrono::steady_clock::now() - start) / 1.0ms);
  }
  int uneven = 0, bursts = 0;
  for (size_t i = 2; i < arrivals.size(); i++) {
    uneven += std::abs(arrivals[i] - arrivals[i - 1] - 33) > 5;
    // Two intervals should take about 66 ms. Less than 30 means that late frames were sent in a
    // bunch to catch up.
    bursts += arrivals[i] - arrivals[i - 2] < 30;
  }
  double interval = (arrivals.back() - arrivals.front()) / double(arrivals.size() - 1);
  std::printf("%zu frames, one every %.4f ms; %d more than 5 ms off\n", arrivals.size(), interval, uneven);
  // The tolerance is a thousandth of the interval, about 0.6 seconds in ten minutes.
  EXPECT_NEAR(interval, 33, 0.033);
  EXPECT_EQ(bursts, 0);
}

TEST(LanHost, GoesOnAfterTheResultUntilEveryGuestHasHeardIt) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::Chicken);
  HandGuest guest(game, 2);
  ASSERT_TRUE(guest.Join(Wick(2)));
  Room::GameStartReady();
  ASSERT_TRUE(guest.Next<RoomStartGameNotify>(1012));
  guest.Hello(2);  // the first one was lost
  EXPECT_EQ(guest.NextFrames().history_frames(0).frame_id(), 1);
  ASSERT_TRUE(game.Until([] { return GameLogic::gameLogicFrame > 5; }));
  for (Ptr<ActorData> player : GameData::actorDatas) player->isReadyToNext = true;  // they see the arena
  ASSERT_TRUE(game.Until([] { return !GameData::actorDatas[0]->isImmune; }));
  // The guest's player falls, which ends the game and takes the room from the host. The frames
  // still have to go on, as the guest hasn't run the deciding one yet.
  GameData::actorDatas[0]->actorBase->ReduceHpValue(nullptr, 1'000'000);
  ASSERT_TRUE(GameData::isGameOver && !Room::roomInfo);
  // Looking for other rooms must not cut off the guest who is still catching up.
  Room::GetRoomList(RoomMode::Story);
  EXPECT_FALSE(guest.Next<RoomPlayerLeaveNotify>(1014, 1.5));
  guest.SkipFrames();
  EXPECT_GT(guest.NextFrames().history_frames(0).frame_id(), 1);
  // Asking for a frame beyond the host's own says that he has everything. Only now may the leave
  // notice come and the room end.
  guest.Hello(2, GameLogic::gameLogicFrame + 1);
  EXPECT_EQ(guest.Next<RoomPlayerLeaveNotify>(1014).value().player_id(), Room::uid);
  EXPECT_TRUE(game.Until([&] { return game.Shows(WindowKey::BattleDetailView); }));
}

TEST(LanHost, WhoOpensTheNextRoomAtOnceLetsHisFriendsReadTheResultToo) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::BattleBoss);
  HandGuest guest(game, 2);
  ASSERT_TRUE(guest.Join(Wick(2)));
  Room::GameStartReady();
  ASSERT_TRUE(guest.Next<RoomStartGameNotify>(1012));
  // Reports that he holds no frame at all and never reports again, so the host has to count all of
  // them as unheard.
  guest.Hello(2, 1);
  ASSERT_TRUE(game.Until([] { return GameLogic::gameLogicFrame > 5; }));
  BattleUtil::EndTogether(LevelResultEnum::Victory, 1, 1);
  game.Pass(1);  // until the cover has faded
  TapOn(game, "closeBtn");
  EXPECT_FALSE(Room::roomInfo || guest.Next<RoomPlayerLeaveNotify>(1014, 0.3));
  ASSERT_TRUE(game.Until([] { return MapManager::sceneType == SceneType::Home && !GameLogic::isPause; }));
  const int frame = GameLogic::gameLogicFrame;
  Room::CreateRoom(RoomMode::Story);
  // The rest comes over the link and not by datagram, before the leave notice. The old room can
  // thus end for good and make way for the new one without his losing the result.
  FrameNotify rest = guest.Next<FrameNotify>(2003).value();
  EXPECT_EQ(rest.history_frames(0).frame_id(), 1);
  EXPECT_GE(rest.history_frames().rbegin()->frame_id(), frame);
  EXPECT_EQ(guest.Next<RoomPlayerLeaveNotify>(1014).value().player_id(), Room::uid);
  HandGuest next(game, 3);
  EXPECT_TRUE(next.Join(Wick(3))) << "the last room's end has closed the new one";
}

TEST(LanHost, TellsWhoLacksMinutesAllOfThemBeforeHeGoesIfHeReports) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::Story);
  HandGuest guest(game, 2), plain(game, 3);
  ASSERT_TRUE(guest.Join(Wick(2)) && plain.Join(Wick(3)));
  Room::GameStartReady();
  ASSERT_TRUE(guest.Next<RoomStartGameNotify>(1012) && plain.Next<RoomStartGameNotify>(1012));
  // This one gives the number of the frame that he lacks, the other only makes himself known. That
  // decides below who is sent the rest of the frames over his link.
  guest.Hello(2, 1);
  plain.Hello(3);
  InputInfo longest = Command(2, 600), hosts = Command(Room::uid, 600);
  // Filled up to 1900 bytes each, two in a frame, 250 frames come to about 950,000 bytes, far more
  // than one read takes.
  for (InputInfo* command : {&longest, &hosts})
    while (command->ByteSizeLong() < 1900) command->add_values(-1);
  ASSERT_TRUE(game.Until([&] {
    guest.Say(longest);
    Room::SendFrameInput(hosts);
    return GameLogic::gameLogicFrame > 250;  // a megabyte
  }));
  Room::LeaveRoom();
  int32_t frame = 0;
  bool isTold = false;
  EXPECT_TRUE(game.Until([&] {
    // Doesn't use Next, which would throw away the other packets: here each frame before the leave
    // notice has to be seen.
    guest.link->Read(guest.buffer, 65536, Socket::noWait);
    for (std::string body; TryReadPacket(guest.buffer, body);) {
      Packet packet = Decode<Packet>(body).value();
      isTold = packet.msgid() == 1014;
      if (packet.msgid() != 2003) continue;
      FrameNotify notice = Decode<FrameNotify>(packet.content()).value();
      // The numbers must run on from 1 without gap or repeat, however the frames are spread over
      // the notices.
      for (const FrameInfo& next : notice.history_frames()) EXPECT_EQ(next.frame_id(), ++frame);
    }
    return isTold;
  }));
  EXPECT_GE(frame, 250);
  EXPECT_TRUE(plain.Ends());
  // Compares the whole rest of the stream: to him go no frames, just the one leave notice.
  EXPECT_EQ(plain.buffer, BuildTcpPacket(BuildPacket(1014, LeaveOf(Room::uid, LocalData::userData->nickname()))));
}

TEST(LanHost, AnIdleLobbyCostsNoTime) {
  if (!InOwnNetwork()) return;
  LanGame game;
  // The threads from before the room, so that only those that it starts are measured.
  auto others = Threads();
  LanGame::Host(RoomMode::Story);
  HandGuest guest(game, 2);
  ASSERT_TRUE(guest.Join(Wick(2)));
  std::this_thread::sleep_for(1s);
  EXPECT_GE(Threads().size(), others.size() + 5);
  for (const auto& thread : Threads())
    EXPECT_TRUE(others.contains(thread) || ProcessorTime(thread) < 3);  // a clock that spins takes 6
}

TEST(LanHost, OutlastsNoiseAndCrowds) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::BattleBoss);
  size_t threads = Threads().size();
  std::list<HandGuest> idlers;
  // Each waits for his token, so each link was really accepted, but none joins. The host has to
  // shed such links and their threads.
  for (int i = 0; i < 40; i++) idlers.emplace_back(game, 3);
  EXPECT_TRUE(idlers.front().Ends());
  EXPECT_TRUE(game.Until([&] { return Threads().size() <= threads + 8; }));

  HandGuest vandal(game, 4);
  UdpSocket cannon;
  Vandalism vandalism;
  for (int i = 0; i < 3000; i++) {
    constexpr uint32_t ids[] = {3, 4, 5, 1004, 1013, 2002};
    // Half of the packets are plain noise, the others a known id with noise as content. Those have
    // an even i, so it is halved first: 0, 2, 4 give ids 3, 4, 5, whereas i % 6 would reach only
    // three of the six.
    std::string packet = i % 2 ? vandalism.Noise(300) : BuildPacket(ids[i / 2 % 6], vandalism.Noise(12));
    for (uint16_t port : {8887, 8889, 8890}) cannon.SendTo({LocalAddress(4), port}, packet);
    vandal.link->Write(BuildTcpPacket(packet));
    if (i % 100 == 0) game.Picture();
  }
  HandGuest honest(game, 2);
  // Noise in packets of proper length doesn't cost the link, so even the vandal can still join.
  EXPECT_TRUE(honest.Join(Wick(2)) && vandal.Join(Wick(4)));
  // A length of 2,147,483,647 does cost it, since no packet border can be found behind it.
  vandal.link->Write("\x7f\xff\xff\xff");
  EXPECT_TRUE(vandal.Ends());
  EXPECT_TRUE(game.Until([] { return Room::roomInfo->player_infos_size() == 2; }));
}

TEST(LanHost, NeverWaitsForWhoDoesNotRead) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::Story);
  HandGuest deaf(game, 3), boaster(game, 4);
  ASSERT_TRUE(deaf.Join(Wick(3)));
  std::list<HandGuest> strangers;
  for (int i = 0; i < 7; i++) strangers.emplace_back(game, 5);
  const std::string endless(200'000, 'x');
  // The host tells its members of each join and leave, so a player this large soon fills the link
  // of the one who doesn't read.
  GameOldProto::PlayerInfo fat = Wick(4, endless);
  for (int i = 0; i < 15'000; i++) fat.add_lockitems(1);
  game.slowestPicture = 0;
  // Goes on until the host gives up the deaf guest, at most 300 rounds. Meanwhile others must be
  // able to join, search and leave as ever.
  for (int i = 0; i < 300 && Room::HasMember(3); i++) {
    ASSERT_TRUE(boaster.Join(fat));
    ASSERT_TRUE(IsOffered(RoomMode::Story, 20s));
    boaster.Send(1013, LeaveOf<RoomPlayerLeaveReq>(4, endless));
    // The name in the notice is cut to its greatest length, although 200,000 letters were sent.
    EXPECT_LE(boaster.Next<RoomPlayerLeaveNotify>(1014).value().nick_name().size(), size_t(nickNameLength));
    ASSERT_TRUE(game.Until([] { return !Room::HasMember(4); }));
  }
  EXPECT_FALSE(Room::HasMember(3));
  EXPECT_LT(game.slowestPicture, 0.9);
}

TEST(LanHost, KeepsNothingOfAFlood) {
  if (!InOwnNetwork()) return;
  LanGame game;
  LanGame::Host(RoomMode::Story);
  HandGuest member(game, 2);
  ASSERT_TRUE(member.Join(Wick(2)));
  member.Hello(2);
  Room::GameStartReady();
  ASSERT_TRUE(game.Until([] { return GameData::isMultPlayer && GameLogic::gameLogicFrame > 10; }));
  size_t threads = Threads().size();
  Vandalism vandalism;
  ExpectNothingKept([&] {
    for (int i = 0; i < 1000; i++) {
      std::string packet = i % 2 ? vandalism.Blast() : BuildPacket(i % 4 ? 2002 : 1004, vandalism.Blast());
      for (uint16_t port : {8887, 8889, 8890}) member.frames.SendTo({member.address, port}, packet);
      member.Say(Command(2, 603, {i}));
      // These run from number 2 on and wait for a number 1, so the host must not store them
      // without end.
      member.Say(Command(2, 603, {i}), i + 2);  // the first never comes
      member.link->Write(BuildTcpPacket(packet));
      if (i % 20 == 0) game.Picture();
    }
    std::string largest = BuildTcpPacket(std::string(mostMessageBytes, 'x'));
    for (const std::string& bytes : {largest, largest.substr(0, 900'000), "\x7f\xff\xff\xff"s, "\0\0"s})
      HandGuest(game, 3).link->Write(bytes);
    ASSERT_TRUE(game.Until([&] { return Threads().size() <= threads; }));
    game.Pass(0.2);
  });
  EXPECT_TRUE(Room::HasMember(2));
}

TEST(LanHost, TakenPortsAndNoNetworkLeaveTheWayBack) {
  if (!InOwnNetwork()) return;
  GameAtHome game(true);
  LanClient::isUnplugged = false;
  {
    // They hold the ports until the block closes. After that a search has to work again.
    UdpSocket discovery(8887), seeker(8889), frames(8890);
    TcpListener listener(8888);
    for (const char* words :
         {"UDP Start Error: ", "FrameUDP Start Failed: ", "UDP Start Failed: ", "TCP Start Failed: "})
      ExpectError(words);
    Room::GetRoomList(RoomMode::BattleBoss);
    LanGame::Host(RoomMode::BattleBoss);
    Room::GameStartReady();
    EXPECT_TRUE(game.Until([] { return GameData::isMultPlayer && GameLogic::gameLogicFrame > 10; }));  // alone
    Room::LeaveRoom();
    MapManager::EnterHome(false);
  }
  game.Wait(2);
  EXPECT_FALSE(game.Shows(WindowKey::MultRoomView));
  Room::GetRoomList(RoomMode::Story);
  Room::JoinRoom();
  EXPECT_TRUE(game.Toasted(Texts::NoRoomFound));
}

TEST(LanGuest, StartsAlthoughFramesOvertakeTheNoticeAndCatchesUp) {
  if (!InOwnNetwork()) return;
  LanGame game;
  HandHost host(game, RoomMode::Story);
  host.Ready();
  // Comes before the start notice and must be kept, not dropped.
  host.SendFrames(Frames(1, 2));
  host.frames.SendTo(host.guest, BuildPacket(1014, LeaveOf(hostId)));  // nothing but frames counts there
  // Proper frames, but from a socket that isn't the host's. If they counted, the highest frame
  // below would be 9 and not 2.
  UdpSocket().SendTo({LocalAddress(3), host.guest.port}, BuildPacket(2003, Frames(3, 9)));
  UdpSocket().SendTo({LocalAddress(1), 8889}, BuildPacket(1014, LeaveOf(hostId)));
  game.Pass(0.2);
  host.Start();
  EXPECT_TRUE(GameLogic::isStartPause && Room::roomInfo);
  EXPECT_EQ(GameLogic::gameLogicMaxFrame, 2);
  // The room lists the host first, then 5, then him. The players nevertheless stand in the order
  // 5, 77, himself, which has to be the same on every phone.
  for (uint32_t i = 0; i < 3; i++) {
    EXPECT_EQ(GameData::actorDatas[i]->uid, (std::array{uint64_t(5), hostId, Room::uid}[i]));
    EXPECT_EQ(GameData::actorDatas[i]->multFlagIndex, i + 1);
  }

  // Frame 2 is already held, and a second one with another content must not replace it. The
  // enormous frame number must not count as the newest either.
  FrameNotify forged = Frames(2, 2);
  *forged.mutable_history_frames(0)->add_input_infos() = Command(5, InputCode::PlayerLeave);
  forged.add_history_frames()->set_frame_id(INT32_MAX);
  host.SendFrames(forged);
  host.SendFrames(Frames(3, 302));
  ASSERT_TRUE(game.Until([] { return GameLogic::gameLogicMaxFrame == 302; }));
  game.Wait(1);
  // The number of the frame to run next. At the host's pace of 33 ms, 300 frames would take 9.9
  // seconds; he makes them up within one.
  EXPECT_EQ(GameLogic::gameLogicFrame, 303);
  EXPECT_FALSE(GameData::actorDatas[0]->isLeave);
}

TEST(LanGuest, SaysEachCommandUntilItComesBackAndPaysOnlyForWhatComes) {
  if (!InOwnNetwork()) return;
  LanGame game;
  HandHost host(game, RoomMode::Story);
  host.Ready();
  host.Start();
  int frame = 0;
  // Sends five frames with the commands in the first and waits until they have run. What was said
  // meanwhile is then dropped, so that the next NextCommands hears only what is still being
  // repeated.
  auto relay = [&](const std::vector<InputInfo>& commands) {
    FrameNotify notice = Frames(frame + 1, frame + 5);
    for (const InputInfo& command : commands) *notice.mutable_history_frames(0)->add_input_infos() = command;
    host.SendFrames(notice);
    frame += 5;
    ASSERT_TRUE(game.Until([&] { return GameLogic::gameLogicFrame > frame; }));
    host.SkipDatagrams();
  };
  auto codes = [](const std::vector<InputInfo>& commands) {
    std::vector<int32_t> codes;
    for (const InputInfo& command : commands) codes.push_back(command.type());
    return codes;
  };
  relay({});
  LockStepUtil::MoveState(1);
  LockStepUtil::Attack(1, 0, 0, 0);
  std::vector<InputInfo> said;
  // Three times, because both commands must be said again as long as no frame has brought them
  // back.
  for (int i = 0; i < 3; i++) said = host.NextCommands();
  EXPECT_EQ(codes(said), (std::vector<int32_t>{110, 120}));
  EXPECT_TRUE(said[0].number() == 1 && said[1].number() == 2);
  relay({said[0]});
  EXPECT_EQ(codes(host.NextCommands()), std::vector<int32_t>{120});
  relay({said[1]});
  EXPECT_TRUE(host.NextCommands(0.3).empty());

  host.Send(1012, WithRoom<RoomStartGameNotify>(host.room));  // again: it has begun, and so have his numbers
  game.Pass(0.2);
  LockStepUtil::Attack(1, 0, 0, 0);  // it may be lost, and soon nobody wants it any more
  // The second start notice hasn't set his count back to 1.
  EXPECT_EQ(host.NextCommands().back().number(), 3u);
  ASSERT_TRUE(game.Until(RoomNotices::IsRelaySilent));
  host.SkipDatagrams();
  for (int i = 0; i < 3; i++) {
    LockStepUtil::MoveState(i % 2);
    LockStepUtil::Attack(1, 0, 0, 0);
    LockStepUtil::StopAttack();
  }
  LockStepUtil::ReadyToNext();
  EXPECT_TRUE(host.NextCommands(1.5).empty());
  relay({});
  said = host.NextCommands();
  // Number 3, the attack, has become an empty command, so that the host isn't left waiting for it.
  // Of what he pressed in the silence there remain the last move, which is to stand still, the end
  // of the attack and the word that he is ready.
  EXPECT_EQ(codes(said), (std::vector<int32_t>{0, 110, 122, 151})) << "the host waits for each number";
  EXPECT_EQ(said[1].values(0), 0);
  relay(said);

  LocalData::userData->set_reviveticket(3);
  // Lets him fall, relays the commands and tells how many tickets remain. He must live again each
  // time, whether or not a ticket was paid.
  auto fallAndHear = [&](const std::vector<InputInfo>& commands) {
    ClientData::actorPlayer->Die();
    relay(commands);
    EXPECT_FALSE(ClientData::actorData->isDead);
    return LocalData::userData->reviveticket();
  };
  auto ask = [&] {
    host.SkipDatagrams();
    LockStepUtil::Revive(GameOldProto::Ticket);
    return host.NextCommands().back();
  };
  InputInfo revival = ask();
  EXPECT_EQ(revival.type(), 141);
  relay({revival});  // he isn't dead any more
  EXPECT_EQ(fallAndHear({revival}), 3u) << "he hasn't asked again";
  revival = ask();
  // The same revival comes twice in one frame but costs one ticket, from 3 to 2. Once more later,
  // it costs nothing.
  EXPECT_EQ(fallAndHear({revival, revival}), 2u);
  EXPECT_EQ(fallAndHear({revival}), 2u);
  ClientData::actorPlayer->Die();
  revival = ask();
  GameData::isGameOver = true;  // the last friend has given up before his press came
  relay({revival});
  EXPECT_EQ(LocalData::userData->reviveticket(), 2u);
}

TEST(LanGuest, AsksForTheFramesThatHeLacksAndKeepsHisGainsWhenNobodyHasThem) {
  if (!InOwnNetwork()) return;
  LanGame game;
  HandHost host(game, RoomMode::Story);
  host.Ready();
  host.Start();
  host.SendFrames(Frames(1, 10));
  // Frames 11 to 13 are missing, so he stops before 11 and asks for them, though he holds 14 to
  // 20.
  host.SendFrames(Frames(14, 20));
  ASSERT_TRUE(game.Until([] { return GameLogic::gameLogicFrame == 11; }));
  host.SkipDatagrams();
  std::string hello;
  AppendLittleEndian(hello, Room::uid);
  AppendLittleEndian(hello, int32_t(11));
  EXPECT_EQ(host.NextDatagram().bytes, BuildPacket(5, hello));
  host.SendFrames(Frames(11, 13));
  ASSERT_TRUE(game.Until([] { return GameLogic::gameLogicFrame == 21; }));

  ClientData::actorData->blueCoin = 17;
  std::optional<RoomPlayerLeaveReq> leave;
  for (int i = 0; !leave && i < 100; i++) {
    // Seven frames at a time, as a host sends them, but 21 to 29 never come. When the gap can't be
    // filled any more, he has to leave by himself.
    host.SendFrames(Frames(30 + i, 36 + i));
    leave = host.Next<RoomPlayerLeaveReq>(1013, 0.1);
  }
  EXPECT_TRUE(leave);
  ASSERT_TRUE(game.Until([&] { return game.Shows(WindowKey::MakeSureView); }));
  EXPECT_EQ(game.Question(), LanguageManager::GetText(Texts::RoomIsClosed));
  LocalData::LoadData();
  EXPECT_EQ(LocalData::ElementEnergy(), 17u);
  TapOn(game, "okBtn");
  EXPECT_TRUE(game.Until([] { return MapManager::sceneType == SceneType::Home && !GameLogic::isPause; }));
}

TEST(LanGuest, MayGoHomeWhileTheHostSleeps) {
  if (!InOwnNetwork()) return;
  LanGame game;
  HandHost host(game, RoomMode::Story);
  host.Ready();
  host.Start();
  game.Wait(5);
  EXPECT_FALSE(game.Shows(WindowKey::MakeSureView));  // the first frame may wait for others
  int frame = 0;
  // The question has to vanish by itself when frames come again, and appear anew at the next
  // silence. The first round waits it out, the second ends with his going home.
  for (bool isPatient : {true, false}) {
    host.SendFrames(Frames(frame + 1, frame + 10));
    frame += 10;
    ASSERT_TRUE(game.Until([&] { return GameLogic::gameLogicFrame > frame; }));
    EXPECT_FALSE(game.Shows(WindowKey::MakeSureView)) << isPatient;
    game.Wait(3.5f);
    ASSERT_TRUE(game.Shows(WindowKey::MakeSureView));
    EXPECT_EQ(game.Question(), LanguageManager::GetText(Texts::HostNotAnswering));
  }
  ClientData::actorData->blueCoin = 17;
  TapOn(game, "okBtn");
  EXPECT_TRUE(host.Next<RoomPlayerLeaveReq>(1013));
  EXPECT_EQ(LocalData::ElementEnergy(), 17u);
}

TEST(LanGuest, LosesNoSecondOfHisDefeatWhileNoFrameComes) {
  if (!InOwnNetwork()) return;
  LanGame game;
  HandHost host(game, RoomMode::Story);
  host.Ready();
  host.Start();
  host.SendFrames(Frames(1, 10));
  ASSERT_TRUE(game.Until([] { return GameLogic::gameLogicFrame > 10; }));
  ClientData::actorPlayer->Die();
  game.Wait(20);
  // Twenty seconds without a frame may take hardly anything off the countdown, as he couldn't use
  // the time.
  EXPECT_GE(std::stoi(Label("ticDown")), 9);
  // Twelve rounds of one frame and one second each. Now the time counts, runs out, and he gives
  // up.
  for (int frame = 11; frame < 23; frame++) {
    host.SendFrames(Frames(frame, frame));
    ASSERT_TRUE(game.Until([&] { return GameLogic::gameLogicFrame > frame; }));
    game.Wait(1);
  }
  EXPECT_EQ(host.NextCommands().back().type(), InputCode::ReviveGiveUp);
}

TEST(LanGuest, SaysThatHeLeavesWhenHisGameIsClosed) {
  if (!InOwnNetwork()) return;
  LanGame game;
  HandHost host(game, RoomMode::Story);
  host.Ready();
  host.Start();
  Room::lanClient->node->Destroy();
  EXPECT_EQ(host.Next<RoomPlayerLeaveReq>(1013).value().player_id(), Room::uid);
}

TEST(LanGuest, ReadsThatTheRoomIsFullAndMayTryAgainAtOnce) {
  if (!InOwnNetwork()) return;
  LanGame game;
  TcpListener listener(8888);
  // A refusal must leave the client ready for the next attempt without any wait in between.
  for (int tries = 0; tries < 2; tries++) {
    Room::lanClient->ConnectServer("10.0.0.1");
    HandLink host{game, listener.Accept(2000ms, 20s)};
    host.Send(1, GameOldProto::PlayerConnected());
    ASSERT_TRUE(host.Next<RoomJoinReq>(1004));
    RoomJoinResp refusal;
    refusal.set_ret_code(RetCode::RoomNoSlot);
    host.Send(1005, refusal);
    EXPECT_TRUE(game.Until([&] { return game.Toasted(Texts::RoomIsFull); }));
  }
}

TEST(LanGuest, JoinsOnlyWhoPlaysTheSameVersion) {
  GameAtHome game(true);
  GameOldProto::RoomInfo plain = RoomOf(RoomMode::Story, {7}), own = plain, older = plain, patched = plain;
  GameVersion::Mark(own);
  older.set_app_version("0.9.0");
  patched.set_content_hash("1");
  // A room that names no version is joined too. Another version or other content is refused, but
  // doesn't stand in the way when a fitting room is also there.
  std::pair<std::vector<GameOldProto::RoomInfo>, const char*> cases[] = {{{}, Texts::NoRoomFound},
                                                                         {{older}, Texts::OtherVersion},
                                                                         {{patched, older}, Texts::OtherVersion},
                                                                         {{plain}, nullptr},
                                                                         {{older, own}, nullptr}};
  for (auto& [found, answer] : cases) {
    game.Wait(1.1f);
    Room::roomInfos = found;
    Room::JoinRoom();
    EXPECT_TRUE(answer ? game.Toasted(answer) : game.toasts.empty());
  }
}

TEST(LanGuest, SoonTriesAnotherHostWhenOneDoesNotAnswer) {
  if (!InOwnNetwork()) return;
  LanGame game;
  // With the entry in place the packets leave but nobody replies, neither with a refusal nor with
  // an error. Only the client's own time limit can end the attempt.
  Shell("ip neighbour add 10.0.0.66 lladdr 02:00:00:00:00:01 dev near");  // where nobody is
  Room::lanClient->ConnectServer("10.0.0.66");
  EXPECT_EQ(Room::lanClient->Status(), SocketStatus::Connecting);
  EXPECT_TRUE(game.Until([] { return Room::lanClient->Status() == SocketStatus::Close; }, 5));
}

TEST(LanGuest, RunsTheFramesItHoldsBeforeItHearsThatTheHostHasLeft) {
  if (!InOwnNetwork()) return;
  LanGame game;
  // Three ways in which a game ends: the frames themselves decide it, the host says that he
  // leaves, or the link just breaks off.
  for (const std::string& words : {""s, std::string(Texts::HostHasLeft), std::string(Texts::ConnectionIsGone)}) {
    bool isDecided = words.empty();
    HandHost host(game, RoomMode::Chicken);
    host.Ready();
    host.Start();
    FrameNotify frames = Frames(1, 200);
    // In the decided round both others leave in frame 200, the last one, so the result is known
    // only if all frames are run before the end of the link counts.
    for (uint64_t leaver : {uint64_t(5), hostId})
      if (isDecided) *frames.mutable_history_frames(199)->add_input_infos() = Command(leaver, InputCode::PlayerLeave);
    host.SendFrames(frames);
    ASSERT_TRUE(game.Until([] { return GameLogic::gameLogicMaxFrame == 200; }));
    if (words != Texts::ConnectionIsGone) host.Send(1014, LeaveOf(hostId));
    host.link->Close();
    ASSERT_TRUE(game.Until([] { return !Room::roomInfo; }));
    EXPECT_EQ(GameLogic::gameLogicFrame, 201);
    EXPECT_EQ(game.Shows(WindowKey::BattleResultView), isDecided);
    ASSERT_EQ(game.Shows(WindowKey::MakeSureView), !isDecided);
    EXPECT_TRUE(isDecided || game.Question() == LanguageManager::GetText(words));
    MapManager::EnterHome(false);
    game.Wait(2);
  }
}

TEST(LanGuest, KeepsNothingOfAFlood) {
  if (!InOwnNetwork()) return;
  LanGame game;
  HandHost host(game, RoomMode::Story);
  host.Ready();
  host.Start();
  Vandalism vandalism;
  // Lives outside the function below, so that a further call goes on with new frames and not with
  // ones already run.
  int frame = 0;
  ExpectNothingKept([&] {
    for (int i = 0; i < 1000; i++) {
      std::string packet = i % 2 ? vandalism.Blast() : BuildPacket(i % 4 ? 2003 : 4, vandalism.Blast());
      // Sent from the host's own frame socket, so the source alone doesn't rule them out; the game
      // has to judge the content.
      for (uint16_t port : {host.guest.port, uint16_t(8889)}) host.frames.SendTo({host.guest.address, port}, packet);
      host.link->Write(BuildTcpPacket(packet));
      if (i % 20 == 0) game.Picture();
    }
    host.Send(2003, Frames(frame + 1, frame + 5));
    frame += 5;
    ASSERT_TRUE(game.Until([&] { return GameLogic::gameLogicFrame > frame; }));
    game.Pass(0.1);
  });
}

TEST(LanGuest, IsNotLeftFrozenByAStartThatNeverComes) {
  if (!InOwnNetwork()) return;
  LanGame game;
  for (bool isLost : {true, false}) {
    HandHost host(game, RoomMode::Story);
    host.Ready();
    ASSERT_TRUE(GameLogic::isStartPause);
    // A length with its highest bit set, which ends the link. In the other round the start comes,
    // but for a room without him. Both have to lead back to the list of rooms.
    if (isLost) host.link->Write("\x80\0\0\0"s);
    else host.Send(1012, WithRoom<RoomStartGameNotify>(RoomOf(RoomMode::Story, {hostId, 5})));  // without him
    EXPECT_TRUE(game.Until([&] { return game.Toasted(Texts::RoomIsClosed); }));
    EXPECT_TRUE(game.Shows(WindowKey::MultRoomView) && !game.Shows(WindowKey::MultRoomWaitingView));
    EXPECT_FALSE(GameLogic::isStartPause || GameData::isMultPlayer || Room::roomInfo);
    Windows::Close(WindowKey::MultRoomView);
    while (host.discovery.Receive(Socket::noWait)) continue;
  }
}

TEST(LanGuest, IsNotExhaustedByHisHost) {
  if (!InOwnNetwork()) return;
  LanGame game;
  HandHost host(game, RoomMode::Story);
  game.slowestPicture = 0;
  RoomPlayerJoinNotify nobody;
  nobody.mutable_player_info();
  std::string notices;
  // Each notice tells of a joining player with nothing filled in. 200,000 of them must not hold up
  // the pictures.
  for (int i = 0; i < 200'000; i++) notices += BuildTcpPacket(BuildPacket(1007, nobody));
  host.link->Write(notices);
  game.Pass(1);
  host.Ready();
  long before = KilobytesAllocated();
  for (int id = 1; id <= 100; id++) {
    // All before the start: 100 frames with 50,000 empty commands each make five million, and the
    // game may not keep them all while it waits.
    FrameNotify notice = Frames(id, id);
    for (int i = 0; i < 50'000; i++) notice.mutable_history_frames(0)->add_input_infos();
    host.Send(2003, notice);
    if (id % 2 == 0) game.TimedPicture();
  }
  game.Pass(1);
  EXPECT_LT(KilobytesAllocated() - before, 100'000);
  EXPECT_LT(game.slowestPicture, 0.9);
  host.Send(1012, WithRoom<RoomStartGameNotify>(host.room));
  EXPECT_TRUE(game.Until([&] { return game.Shows(WindowKey::MakeSureView); })) << "he may go home";
}
