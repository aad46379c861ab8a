/*
 * Plays the online game against servers that run in the same process: bare sockets driven by hand,
 * a GameServer, or messages given straight to MessageHandler through Hear. The tests with sockets
 * leave at once unless InOwnNetwork() holds; they answer probes on UDP port 6010, accept the link
 * on TCP port 6001 and take battle datagrams on UDP port 6005. Game and test share one thread for
 * the pictures, so the game gets on only while Until, Pass, Wait or Picture runs. Room,
 * NetworkHelper, GameData and GameLogic are global state, which GameAtHome sets up and partly
 * clears again, so it has to exist before messages are heard.
 */
#include "data/tables/text_keys.h"
#include "engine/net/little_endian.h"
#include "engine/storage/files.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "map/level/map_manager.h"
#include "net/farewell.h"
#include "net/online/message_handler.h"
#include "net/online/network_client.h"
#include "net/online/network_helper.h"
#include "net/online/ping_checker.h"
#include "tests/net/net_fixture.h"
#include "tests/servers/game_server.h"
#include "ui/home/movement_mulit.h"

using namespace GameProtocol;

namespace {
// Goes past the sockets and the cutting into packets, so a test alone decides the order of
// messages and can check many effects on the very next line.
void Hear(uint32_t msgId, const ProtoMessage& message) {
  MessageHandler::HandleReceivedData(msgId, message.SerializeAsString());
}

// The list and the short pause are in place before Init, which starts the search. The file counts
// later too: one test rewrites it after this call and expects the client to find the new server.
void GoOnline(const std::string& servers) {
  FileUtils::SaveData("servers = " + servers, "settings.txt");
  NetworkClient::pause = 200ms;
  NetworkClient::Instance()->Init();
}

// Without a list the answer only gives the player his id; with one it also names those who are at
// home, and he may be among them himself.
LoginResp LoginAs(uint64_t id, std::initializer_list<std::pair<uint64_t, int32_t>> dressesById = {}) {
  LoginResp response;
  response.set_player_id(id);
  for (auto [player, dress] : dressesById) {
    PlayerShortInfo& info = *response.add_players();
    info.set_player_id(player);
    info.set_dress_id(dress);
    // Odd ids stand at the lowest number there is, far outside any home, even ones at an ordinary
    // place. Places are sent in hundredths, so 700 means 7.
    info.set_pos_int_x(player % 2 ? INT32_MIN : 700);
    info.set_pos_int_y(900);
  }
  return response;
}

// The name travels in the notice and needn't match the room's: one test sends "<b>Eve" for a
// player whom RoomOf calls Friend.
RoomKickPlayerNotify KickOf(uint64_t player, const std::string& name) {
  RoomKickPlayerNotify notice;
  notice.set_target_player_id(player);
  notice.set_nick_name(name);
  return notice;
}

// Answers each probe as the function says, which knows the right answer and the number of the try.
std::jthread AnswerProbes(UdpSocket& socket,
                          std::function<std::string(std::string pong, const Datagram& ping)> answer) {
  // The right answer to a ping of 12 bytes has 20: PONG, the 8 bytes that followed PING, and the
  // number 7 in 8 bytes, lowest first. The thread holds the socket by reference, so it must be
  // declared after the socket and thereby end before it.
  return std::jthread([&socket, answer](std::stop_token stop) {
    // Receive waits 20 ms at most, so a request to stop is soon seen. The jthread's destructor
    // asks for that and then joins, which would otherwise hang on a quiet socket.
    while (!stop.stop_requested())
      if (auto ping = socket.Receive(20ms))
        socket.SendTo(ping->source, answer("PONG" + ping->bytes.substr(4) + "\x07\0\0\0\0\0\0\0"s, *ping));
  });
}
}  // namespace

TEST(OnlineWire, FramesAreCutFromTheStreamHoweverItComes) {
  // A packet is the message number and the length of the body, four bytes each with the lowest
  // first, then the body. 101 is 0x65, and an empty message leaves just these 8 bytes.
  EXPECT_EQ(NetworkHelper::EncodePacket(101, HeartbeatReq()), "\x65\0\0\0\0\0\0\0"s);
  std::string stream = "\xe9\x03\0\0\x02\0\0\0ab\x65\0\0\0\0\0\0\0"s, buffer, seen;
  // Whatever the point of division, TakePacket must yield nothing until a packet is whole and then
  // remove just that one. Here the tenth byte completes 1001 with its body "ab" and the eighteenth
  // completes 101.
  for (char byte : stream) {
    buffer += byte;
    while (auto message = NetworkHelper::TakePacket(buffer))
      seen += std::to_string(message->msgId) + message->body + " ";
  }
  EXPECT_EQ(seen, "1001ab 101 ");
  // As signed numbers these lengths are -1 and 2147483647. The header alone must be refused; taken
  // for an unfinished packet, it would keep the reader collecting bytes.
  for (std::string impossible : {"\x65\0\0\0\xff\xff\xff\xff"s, "\x65\0\0\0\xff\xff\xff\x7f"s})
    EXPECT_THROW(NetworkHelper::DecodePacket(impossible), SocketError);
}

TEST(Probe, ListsWhoAnswersRightlyTheFastestFirst) {
  if (!InOwnNetwork()) return;
  AddLocalAddresses();
  UdpSocket socket(6010);
  std::map<uint32_t, int> tries;
  auto server = AnswerProbes(socket, [&](std::string pong, const Datagram& ping) {
    EXPECT_TRUE(ping.bytes.size() == 12 && ping.bytes.starts_with("PING"));
    // A ping to one of the machine's own addresses also comes from that address, so the source
    // tells which server was asked. Only the answering thread touches the map.
    int attempt = tries[ping.source.address]++;
    // In turn one byte too short, with the wrong first word, and of the right length but without
    // the bytes of the ping. Address 4 gets nothing else; address 2 gets these for tries 0 to 3
    // and the right answer on try 4.
    std::string wrong[] = {pong.substr(0, 19), "PING" + pong.substr(4), "PONG" + std::string(16, 1)};
    if (ping.source.address == LocalAddress(4) || (ping.source.address == LocalAddress(2) && attempt != 4))
      return wrong[attempt % 3];
    // Makes the second server the slower one, so that the order of the results is certain.
    if (ping.source.address == LocalAddress(2)) std::this_thread::sleep_for(800ms);
    return pong + "more";
  });
  // Address 4 must be missing from the results, and the surplus "more" behind a right answer must
  // not spoil it.
  auto results = PingChecker::CheckAllServersAsync({"10.0.0.2", "10.0.0.3", "10.0.0.4"}).get();
  ASSERT_EQ(results.size(), 2u);
  EXPECT_EQ(results[0].Host, "10.0.0.3");
  EXPECT_EQ(results[0].ServerTimestampMs, 7);
  EXPECT_GE(results[1].LatencyMs, 250);
}

TEST(Online, IsNotOfferedWithoutAServer) {
  GameAtHome game(false);
  NetworkClient::Instance()->Init();
  Windows::Open(WindowKey::MultNetView);
  game.Wait(0.3f);
  EXPECT_TRUE(ShownNode("coomsoonTxt"));
  TapAt(game, ShownNode("netBtn")->WorldPosition().XY());
  EXPECT_TRUE(game.Toasted(Texts::NotOpenYet) && !game.Shows(WindowKey::MultRoomView));
}

// Each round is one link: login, heartbeat, answer, then a break of one of two kinds. The client
// has to come back by itself for the next round.
TEST(Online, LogsInBeatsAndMendsItsLinkWithoutMoreThreads) {
  if (!InOwnNetwork()) return;
  GameAtHome game(false);
  UdpSocket socket(6010);
  auto probes = AnswerProbes(socket, [](std::string pong, auto&) { return pong; });
  GoOnline("127.0.0.1");
  game.Pass(0.5);  // nobody listens yet
  TcpListener listener(6001);
  size_t threads = 0;
  for (uint64_t round = 1; round <= 4; round++) {
    std::shared_ptr<TcpLink> link;
    ASSERT_TRUE(game.Until([&] { return (link = listener.Accept(2000ms, Socket::noWait)) != nullptr; }));
    std::string buffer;
    // Draws no picture, so login and heartbeat have to come without one. If the link ended before
    // a packet was whole, value() would throw and end the test.
    auto next = [&] {
      while (!NetworkHelper::DecodePacket(buffer) && link->Read(buffer, 100)) continue;
      return NetworkHelper::TakePacket(buffer).value();
    };
    OnlineMessage login = next();
    EXPECT_EQ(login.msgId, 102u);
    EXPECT_EQ(Decode<LoginReq>(login.body).value().nick_name(), LocalData::userData->nickname());
    EXPECT_EQ(next().msgId, 101u);
    // Byte by byte, so the client has to put the answer together from many reads.
    for (char byte : NetworkHelper::EncodePacket(103, LoginAs(round))) link->Write({&byte, 1});
    EXPECT_TRUE(game.Until([&] { return Room::uid == round && ClientData::actorData->uid == round; }));
    // The count after the first login is the measure for the later rounds. Threads of a broken
    // link may take a moment to end, hence Eventually below.
    if (round == 1) threads = Threads().size();
    EXPECT_TRUE(Eventually([&] { return Threads().size() <= threads; }));
    // The next login must carry the new name: round 2 has to arrive as Pip1.
    LocalData::userData->set_nickname("Pip" + std::to_string(round));
    game.Picture();
    // Odd rounds promise nine bytes, send four and let go of the link. Even rounds send an
    // impossible length, and there the client itself must hang up, which the next line waits for.
    link->Write(round % 2 ? "\x67\0\0\0\x09\0\0\0torn"s : "\x67\0\0\0\xff\xff\xff\xff"s);
    if (round % 2 == 0) game.Until([&] { return !link->Read(buffer, 100, Socket::noWait); });
  }
}

TEST(Online, SaysThatNoServerAnswersAndLooksForOneAgain) {
  if (!InOwnNetwork()) return;
  GameAtHome game(false);
  // Names under .invalid never resolve, so the search fails before any server is asked. The
  // sockets and the usable address come only after that.
  GoOnline("nowhere.invalid");
  game.Pass(0.5);
  UdpSocket socket(6010);
  auto probes = AnswerProbes(socket, [](std::string pong, auto&) { return pong; });
  TcpListener listener(6001);
  FileUtils::SaveData("servers = 127.0.0.1", "settings.txt");
  MessageHandler::QuickJoinRoom(RoomMode::Story);
  EXPECT_TRUE(game.Toasted(Texts::ServerNotReady));
  ASSERT_TRUE(game.Until([] { return NetworkClient::Instance()->IsLinked(); }));
  // The listener never answers, so this request must run out. Nothing is said after 7 seconds, but
  // 2 seconds after the second request the message is there. Had that request started the time
  // anew, the message would come after 14 at the earliest.
  MessageHandler::QuickJoinRoom(RoomMode::Story);
  game.Wait(7);
  EXPECT_TRUE(game.toasts.empty());
  MessageHandler::QuickJoinRoom(RoomMode::Story);  // asking again doesn't put off the answer
  game.Wait(2);
  EXPECT_TRUE(game.Toasted(Texts::ServerNotReady));

  // An answer after the time has run out must not pull the player into the room.
  Hear(1005, WithRoom<RoomJoinResp>(RoomOf(RoomMode::Story, {7, Room::uid})));
  EXPECT_FALSE(Room::roomInfo || Windows::IsAnyOpen());
  // The system completed the connection long ago and kept it waiting for Accept, so everything the
  // client has said since is still to be read.
  auto link = listener.Accept(2000ms, 20s);
  // Looks for message 1013, which is 0x03f5. The text grows over all reads, so a number divided
  // between two of them is found as well.
  std::string said;
  while (said.find("\xf5\x03\0\0"s) == said.npos) ASSERT_TRUE(link->Read(said, 65536, 20s));  // he gives it back
}

TEST(Online, RoomsOnTheServerAndItsErrorNotice) {
  if (!InOwnNetwork()) return;
  GameAtHome game(false);
  GameServer server(1000, testSeed);
  GoOnline("127.0.0.1");
  ASSERT_TRUE(game.Until([] { return Room::uid == 1000; }));
  Windows::Open(WindowKey::NetWaitingView);
  MessageHandler::JoinRoom(5);
  EXPECT_TRUE(game.Until([&] { return game.Toasted(Texts::NoSuchRoomNumber); }) &&
              !game.Shows(WindowKey::NetWaitingView));
  // The answer to this request finds the player turned to the local network. The room must then be
  // given up on the server too, which the quick join shows by finding none of the same mode.
  MessageHandler::CreateRoom(RoomMode::Story, true);
  NetworkHelper::IsLan = true;  // he doesn't wait for the answer
  game.Pass(0.5);
  NetworkHelper::IsLan = false;
  MessageHandler::QuickJoinRoom(RoomMode::Story);
  EXPECT_TRUE(game.Until([&] { return game.Toasted(Texts::NoRoomFound); })) << "the room still waits for him";
  MessageHandler::CreateRoom(RoomMode::BattleBoss, true);
  ASSERT_TRUE(game.Until([] { return Room::IsHost(); }));
  EXPECT_TRUE(ShownNode("publicTog")->Get<Toggle>()->IsOn() && Room::roomInfo->is_public());
  Room::GameStartReady();
  ASSERT_TRUE(game.Until([] { return GameData::isMultPlayer && GameLogic::gameLogicFrame > 10; }));

  UdpSocket cannon;
  Vandalism vandalism;
  for (int i = 0; i < 2000; i++)
    for (uint16_t port : {6005, 6010}) cannon.SendTo({0x7f000001, port}, "\x01" + vandalism.Noise(100));
  LockStepUtil::MoveState(1);
  EXPECT_TRUE(game.Until([] { return ClientData::actorData->moveState || ClientData::actorData->isForbid; }));
  ExpectError("[FrameCheck] Inconsistency detected at frame 7! Frame sync has been stopped by server.");
  // Two reports for the same frame with different values are what the server takes for games that
  // have parted. The error is announced first, since it may be logged at any moment from here on.
  MessageHandler::SendFrameCheckReport(7, {1});
  MessageHandler::SendFrameCheckReport(7, {2});
  EXPECT_TRUE(game.Until([&] { return game.Shows(WindowKey::MakeSureView); }));
}

TEST(Online, ALostConnectionIsSaidAndMayComeBack) {
  if (!InOwnNetwork()) return;
  GameAtHome game(false);
  GameServer server(1000, testSeed);
  GoOnline("127.0.0.1");
  ASSERT_TRUE(game.Until([] { return Room::uid == 1000; }));
  MessageHandler::CreateRoom(RoomMode::BattleBoss, true);
  ASSERT_TRUE(game.Until([] { return Room::IsHost(); }));
  Room::GameStartReady();
  ASSERT_TRUE(game.Until([] { return GameData::isMultPlayer && GameLogic::gameLogicFrame > 10; }));
  auto asks = [&](const char* key) {
    return game.Shows(WindowKey::MakeSureView) && game.Question() == LanguageManager::GetText(key);
  };
  // Takes down the loopback of whatever network the process is in, which is why the guard at the
  // top matters.
  Shell("ip link set lo down");
  EXPECT_TRUE(game.Until([&] { return asks(Texts::ConnectionLostWait); }, 8));
  Shell("ip link set lo up");
  // Sixty more frames must follow, and the question must vanish without a tap. Only the second,
  // longer cut may end in the timeout, so that error is announced no earlier.
  const int frame = GameLogic::gameLogicFrame;
  EXPECT_TRUE(game.Until([&] { return GameLogic::gameLogicFrame > frame + 60; }));
  EXPECT_FALSE(game.Shows(WindowKey::MakeSureView));
  ExpectError("[KCP] Error: Timeout");
  Shell("ip link set lo down");
  EXPECT_TRUE(game.Until([&] { return asks(Texts::ConnectionIsGone); }));
}

TEST(Online, ItsEndConcernsNoLaterBattleOnTheLocalNetwork) {
  if (!InOwnNetwork()) return;
  GameAtHome game(false);
  LanClient::isUnplugged = false;
  // An ASSERT in a lambda leaves only the lambda, so after a failure in here the test itself goes
  // on.
  auto hunt = [&](auto createRoom) {
    createRoom();
    ASSERT_TRUE(game.Until([] { return Room::IsHost(); }));
    Room::GameStartReady();
    ASSERT_TRUE(game.Until([] { return GameData::isMultPlayer && GameLogic::gameLogicFrame > 10; }));
  };
  {
    // The server lives only in this block. It ends while the battle on the local network is
    // already running, so the old channel times out in the midst of it.
    GameServer server(1000, testSeed);
    GoOnline("127.0.0.1");
    ASSERT_TRUE(game.Until([] { return Room::uid == 1000; }));
    hunt([] { MessageHandler::CreateRoom(RoomMode::BattleBoss, true); });
    Farewell::GoHome();
    ASSERT_TRUE(game.Until([] { return MapManager::sceneType == SceneType::Home; }));
    NetworkHelper::IsLan = true;
    hunt([] { Room::CreateRoom(RoomMode::BattleBoss); });
  }
  ExpectError("[KCP] Error: Timeout");
  // Here success is that nothing happens: Until must use up its 12 seconds, long enough for the
  // old timeout to fall due, with the player still hosting his battle.
  EXPECT_FALSE(game.Until([] { return !GameData::isMultPlayer || !Room::IsHost(); }, 12));
}

TEST(Online, KeepsNothingOfAFlood) {
  if (!InOwnNetwork()) return;
  GameAtHome game(false);
  UdpSocket probeSocket(6010), battleSocket(6005);
  TcpListener listener(6001);
  auto probes = AnswerProbes(probeSocket, [](std::string pong, auto&) { return pong; });
  GoOnline("127.0.0.1");
  Vandalism vandalism;
  // ExpectNothingKept measures right after a wave returns, so each wave must begin with a new link
  // and clear up its own channel. A failed ASSERT leaves the wave, and no further one is started.
  ExpectNothingKept([&] {
    std::shared_ptr<TcpLink> link;
    ASSERT_TRUE(game.Until([&] { return (link = listener.Accept(20s, Socket::noWait)) != nullptr; }));
    while (battleSocket.Receive(Socket::noWait)) continue;
    NetworkClient::Instance()->InitKcpClient();
    std::optional<Datagram> hello;
    // A battle datagram has one byte in front of KCP's header of 24, so more than 25 bytes means
    // that it carries data and can serve as a pattern.
    ASSERT_TRUE(game.Until([&] { return (hello = battleSocket.Receive(Socket::noWait)) && hello->bytes.size() > 25; }));
    for (uint32_t i = 0; i < 1000; i++) {
      // The first 13 bytes are the leading byte and KCP's header up to its timestamp, which keeps
      // conversation and command valid. Sequence number, acknowledgement and length are appended
      // below. Numbers begin with 1 while 0 never comes, so the receiver can't pass any of these
      // segments on.
      std::string noise = vandalism.Blast(), message, segment = hello->bytes.substr(0, 13);
      // Number and length are right, so the packet is cut out properly and the noise reaches the
      // decoding of messages 1007 and 2003 in turn.
      for (uint32_t word : {i % 2 ? 1007u : 2003u, uint32_t(noise.size())}) AppendLittleEndian(message, word);
      for (uint32_t word : {i + 1, 0u, uint32_t(noise.size())}) AppendLittleEndian(segment, word);  // behind a gap
      link->Write(message + noise);
      for (const std::string& datagram : {noise, segment + noise}) battleSocket.SendTo(hello->source, datagram);
      if (i % 20 == 0) game.Picture();
    }
    // An impossible length makes the client drop the link, and the wait below sees it go. Without
    // that, the next wave would find no new link to accept.
    link->Write("\x67\0\0\0\xff\xff\xff\x7f"s);
    std::string said;
    ASSERT_TRUE(game.Until([&] { return !link->Read(said, 65536, Socket::noWait); }));
    NetworkClient::Instance()->InitKcpClient();
  });
}

TEST(Online, IdlersAndBoastersKeepNobodyFromTheServer) {
  if (!InOwnNetwork()) return;
  AddLocalAddresses();
  GameAtHome game(false);
  // The strangers may be given ids too, so the player's own is only known to be this or a higher
  // one.
  constexpr uint64_t firstId = 200'000'000;
  GameServer server(firstId);
  std::list<TcpLink> strangers;
  LoginReq boast;
  boast.set_nick_name(std::string(300'000, 'x'));
  // A hundred links stay open to the end of the test. Ninety say nothing, and every tenth sends a
  // login with a name of 300,000 letters.
  for (int i = 0; i < 100; i++) {
    strangers.emplace_back(2000ms).Connect({0x7f000001, 6001});
    if (i % 10 == 0) strangers.back().Write(NetworkHelper::EncodePacket(102, boast));
  }
  GoOnline("127.0.0.1");
  EXPECT_TRUE(game.Until([] { return Room::uid >= firstId; }));
  // A new socket for each datagram, so that they don't all come from one sender. Each is as long
  // as a battle datagram without data.
  for (int i = 0; i < 100; i++) UdpSocket().SendTo({LocalAddress(3), 6005}, "\x01" + std::string(24, 'x'));
  MessageHandler::CreateRoom(RoomMode::BattleBoss, true);
  ASSERT_TRUE(game.Until([] { return Room::IsHost(); }));
  Room::GameStartReady();
  EXPECT_TRUE(game.Until([] { return GameData::isMultPlayer && GameLogic::gameLogicFrame > 10; }, 9));
}

TEST(Online, AnotherReadyNoticeOpensAnotherChannelButNotForEver) {
  if (!InOwnNetwork()) return;
  GameAtHome game(false);
  UdpSocket probeSocket(6010), battleSocket(6005);
  TcpListener listener(6001);
  auto probes = AnswerProbes(probeSocket, [](std::string pong, auto&) { return pong; });
  GoOnline("127.0.0.1");
  ASSERT_TRUE(game.Until([] { return NetworkClient::Instance()->IsLinked(); }));
  Hear(1005, WithRoom<RoomJoinResp>(RoomOf(RoomMode::Story, {7, Room::uid})));
  Hear(1011, RoomReadyNotify());
  Endpoint failed;
  // This channel gets no answer. Its source is noted, so that its repeated datagrams can be told
  // from those of the next channel.
  ASSERT_TRUE(game.Until([&] {
    if (auto datagram = battleSocket.Receive(Socket::noWait)) failed = datagram->source;
    return failed.port != 0;
  }));
  Hear(1011, RoomReadyNotify());
  std::optional<KcpChannel> channel;
  uint32_t first = 0;
  auto onData = [&](std::string_view data) { first = NetworkHelper::DecodePacket(data).value().msgId; };
  // Plays the server's end of the second channel: it takes the conversation number from the first
  // datagram, feeds in the rest and lets Update send the replies. The first message to come
  // through must be 2001.
  EXPECT_TRUE(game.Until([&] {
    while (auto datagram = battleSocket.Receive(Socket::noWait)) {
      if (datagram->source == failed) continue;
      if (!channel)
        channel.emplace(battleSocket, datagram->source, KcpChannel::ConversationOf(datagram->bytes).value(),
                        KcpChannel::Handlers{.onData = onData});
      channel->Input(*datagram);
    }
    if (channel) channel->Update();
    return first == 2001;
  }));
  for (int i = 0; i < 1000; i++) Hear(1011, RoomReadyNotify());
  // Each channel shows as a source of its own, so the number of sources tells how many channels a
  // thousand notices have opened.
  std::set<Endpoint> sources;
  while (auto datagram = battleSocket.Receive(100ms)) sources.insert(datagram->source);
  EXPECT_LT(sources.size(), 20u);
}

TEST(Online, IsNotExhaustedByItsServer) {
  if (!InOwnNetwork()) return;
  GameAtHome game(false);
  UdpSocket probeSocket(6010);
  TcpListener listener(6001);
  auto probes = AnswerProbes(probeSocket, [](std::string pong, auto&) { return pong; });
  GoOnline("127.0.0.1");
  std::shared_ptr<TcpLink> link;
  ASSERT_TRUE(game.Until([&] { return (link = listener.Accept(20s, Socket::noWait)) != nullptr; }));
  LoginResp crowd = LoginAs(1);
  // Ids 2 to 199 make 198 visitors. The same list is then repeated up to 5 MB, and repeats must
  // not add anybody.
  for (uint64_t id = 2; id < 200; id++) *crowd.add_players() = LoginAs(1, {{id, 1001}}).players(0);
  std::string answer = NetworkHelper::EncodePacket(103, crowd), answers;
  while (answers.size() < 5'000'000) answers += answer;
  // Measured after the answers are built, so the test's own 5 MB don't count. The slowest picture
  // is reset as well, to leave out the time of loading.
  long before = KilobytesAllocated();
  game.slowestPicture = 0;
  link->Write(answers);
  game.Pass(2);
  EXPECT_EQ(NetworkHelper::playerObjs.size(), 198u);
  EXPECT_LT(KilobytesAllocated() - before, 100'000);
  EXPECT_LT(game.slowestPicture, 0.9);
}

TEST(OnlineMessages, VisitorsWalkAboutTheHomeOnly) {
  GameAtHome game(false);
  Hear(103, LoginAs(1, {{1, 1001}, {2, 2001}, {3, 1001}, {4, 424242}}));
  EXPECT_EQ(NetworkHelper::playerObjs.size(), 2u);  // not himself, and not the one in a dress of another version
  PlayerMoveNotify move;
  move.set_player_id(3);
  move.set_pos_int_x(INT32_MAX);
  Hear(107, move);
  Hear(105, LeaveOf<PlayerLeaveNotify>(2));
  game.Wait(0.2f);
  EXPECT_EQ(NetworkHelper::playerObjs.size(), 1u);
  // 1100 and 880 are 11 and 8.8 in the home. EnterRoom clears the visitors right afterwards, so
  // the place has to be remembered apart from the figure that would walk there.
  move.set_pos_int_x(1100);
  move.set_pos_int_y(880);
  Hear(107, move);
  game.EnterRoom();
  EXPECT_TRUE(NetworkHelper::playerObjs.empty());
  MapManager::EnterHome(true);
  game.Wait(2);
  ASSERT_EQ(NetworkHelper::playerObjs.size(), 1u);
  EXPECT_EQ(NetworkHelper::playerObjs[3]->node->position.XY(), (Vec2{11, 8.8f})) << "where he went meanwhile";
}

// A login during a local room must not change the player's id, for the room knows him by the old
// one. The new id is kept, and TakeOverId applies it once he has left.
TEST(OnlineMessages, TheServerHasNoSayInALocalRoom) {
  GameAtHome game(true);
  Room::CreateRoom(RoomMode::Story);
  uint64_t before = Room::uid;
  Hear(103, LoginAs(before + 1));
  Hear(1009, KickOf(before, "Pip"));
  Hear(1011, RoomReadyNotify());
  EXPECT_TRUE(Room::IsHost() && ClientData::actorData->uid == before && !GameLogic::isStartPause);
  Room::LeaveRoom();
  MessageHandler::TakeOverId();
  EXPECT_EQ(Room::uid, before + 1);
}

TEST(OnlineMessages, KicksAndLeaves) {
  GameAtHome game(false);
  auto enter = [](int32_t code = 0) {
    auto response = WithRoom<RoomJoinResp>(RoomOf(RoomMode::Story, {7, 8, 9, Room::uid}));
    response.set_ret_code(code);
    Hear(1005, response);
  };
  Hear(1014, LeaveOf(Room::uid));  // the answer to a leave of long ago
  for (auto [code, reason] :
       {std::pair(RetCode::AppVersionError, Texts::OtherVersion), {RetCode::RoomNoSlot, Texts::RoomIsFull}}) {
    enter(code);
    EXPECT_TRUE(game.Toasted(reason) && !Windows::IsAnyOpen());
  }
  enter();
  // A refusal that comes when he is already inside must neither say anything nor put him out.
  enter(RetCode::RoomError);  // he has pressed the button twice
  EXPECT_TRUE(game.toasts.empty() && Room::roomInfo);
  EXPECT_FALSE(ShownNode("kickBtn") || ShownNode("publicTog"));
  // The angle brackets are dropped from the name, so it can't act as markup in the message.
  Hear(1009, KickOf(8, "<b>Eve"));
  game.Picture();
  EXPECT_TRUE(game.Toasted(Texts::SomebodyWasRemoved, "bEve") && ShownNode("unknowObj"));
  Hear(1009, KickOf(Room::uid, "Pip"));
  EXPECT_TRUE(game.Toasted(Texts::RemovedFromRoom) && !Room::roomInfo && game.Shows(WindowKey::MultRoomView));
  enter();
  Hear(1014, LeaveOf(9));
  EXPECT_TRUE(game.Toasted(Texts::RoomIsClosed) && !Room::roomInfo);
  enter();
  Hear(1012, WithRoom<RoomStartGameNotify>(*Room::roomInfo));
  // In a battle the list shrinks at once, from four to three, while the message follows about a
  // second later. The end of the game within that second, as below, suppresses it.
  Hear(1014, LeaveOf(9));
  EXPECT_EQ(Room::roomInfo->player_infos_size(), 3);
  game.Wait(1.1f);
  EXPECT_TRUE(game.Toasted(Texts::SomebodyLeft, "Friend"));
  Hear(1014, LeaveOf(7));
  GameData::isGameOver = true;  // by a frame that he already had
  game.Wait(1.1f);
  EXPECT_TRUE(game.toasts.empty());
}

TEST(OnlineMessages, WhoIsRemovedInABattleGoesHomeWithHisGains) {
  GameAtHome game(false);
  auto room = RoomOf(RoomMode::Story, {7, Room::uid});
  uint32_t gains = 0;
  // Both ways of being put out, a kick and a leave notice with his own id, must end alike. The 17
  // coins of each battle are added to his store: 17 after the first, 34 after the second.
  for (uint32_t notice : {1009, 1014}) {
    Hear(1005, WithRoom<RoomJoinResp>(room));
    Hear(1012, WithRoom<RoomStartGameNotify>(room));
    Hear(2003, Frames(1, 20));
    game.Wait(2);
    ClientData::actorData->blueCoin = 17;
    if (notice == 1009) Hear(notice, KickOf(Room::uid, "Pip"));
    else Hear(notice, LeaveOf(Room::uid));
    game.Wait(0.5f);
    ASSERT_TRUE(game.Shows(WindowKey::MakeSureView) && !game.Shows(WindowKey::MultRoomView));
    EXPECT_EQ(game.Question(), LanguageManager::GetText(Texts::RemovedFromRoom));
    EXPECT_EQ(LocalData::ElementEnergy(), gains += 17);
    TapOn(game, "okBtn");
    ASSERT_TRUE(game.Until([] { return MapManager::sceneType == SceneType::Home && !GameLogic::isPause; }));
  }
}

TEST(OnlineMessages, PhonesThatHavePartedStopForGoodAlsoBetweenTwoLevels) {
  GameAtHome game(false);
  auto room = RoomOf(RoomMode::Story, {7, Room::uid});
  Hear(1005, WithRoom<RoomJoinResp>(room));
  Hear(1012, WithRoom<RoomStartGameNotify>(room));
  Hear(2003, Frames(1, 20));
  game.Wait(2);
  ASSERT_EQ(GameLogic::gameLogicFrame, 21);
  // From here the next level is being entered. Neither the frames before the error notice nor
  // those after it may be played, so the count stays at 21, and the question appears only once the
  // game has gone on for a while.
  MapManager::EnterRoguelikeLevel(1, 1, 2, LevelType::Battle);
  Hear(2003, Frames(21, 40));
  ExpectError("[FrameCheck] Inconsistency detected at frame 7! Frame sync has been stopped by server.");
  FrameCheckErrorNotify notice;
  notice.set_error_frame_id(7);
  Hear(2005, notice);
  Hear(2003, Frames(21, 60));
  EXPECT_FALSE(game.Shows(WindowKey::MakeSureView));
  game.Wait(3);
  EXPECT_EQ(GameLogic::gameLogicFrame, 21);
  EXPECT_TRUE(game.Shows(WindowKey::MakeSureView) && !Room::roomInfo);
  EXPECT_EQ(game.Question(), LanguageManager::GetText(Texts::RoomIsClosed));
}

TEST(OnlineMessages, ARoomThatComesTooLateLeavesHisRunAlone) {
  GameAtHome game(false);
  game.EnterRoom();
  auto room = RoomOf(RoomMode::Story, {7, Room::uid});
  // He has begun a run of his own, so this answer and the two notices after it must change
  // nothing.
  Hear(1005, WithRoom<RoomJoinResp>(room));
  EXPECT_FALSE(Room::roomInfo || Windows::IsAnyOpen());
  Hear(1011, RoomReadyNotify());
  Hear(1012, WithRoom<RoomStartGameNotify>(room));
  EXPECT_FALSE(GameData::isMultPlayer || GameLogic::isStartPause);
}

TEST(OnlineMessages, NobodyIsStrongerThanTheTablesAllow) {
  GameAtHome game(false);
  GameOldProto::RoomInfo room = RoomOf(RoomMode::Chicken, {7, Room::uid});
  GameOldProto::PlayerInfo& boaster = *room.mutable_player_infos(0);
  // More than a signed 32-bit number holds, so it must be cut down to the last level of the table.
  // The other player's level 0 must be raised to 1.
  boaster.mutable_actor()->set_level(4'000'000'000);
  for (uint32_t type = 1; type < 13; type++) {
    auto* attribute = boaster.mutable_weapon()->add_attrs();
    attribute->set_key(type);
    attribute->set_value(2'000'000'000);
  }
  room.mutable_player_infos(1)->mutable_actor()->set_level(0);
  Hear(1005, WithRoom<RoomJoinResp>(room));
  Hear(1012, WithRoom<RoomStartGameNotify>(room));
  Hear(2003, Frames(1, 20));
  game.Wait(2);
  ASSERT_EQ(GameData::actorDatas.Count(), 2);
  EXPECT_EQ(GameData::actorDatas[0]->level, PlayerLevelCFG::items.size());
  EXPECT_LT(GameData::actorDatas[0]->maxHp, 2000u);
  EXPECT_EQ(GameData::actorDatas[1]->level, 1u);
}

TEST(OnlineMessages, ARoomNumberIsReadBeforeAnythingOpens) {
  GameAtHome game(false);
  Windows::Open(WindowKey::MultSearchView);
  auto* field = ShownNode("inputField")->Get<InputField>();
  // Lifts the field's own limits, so that odd texts reach submit at all. 99999999999 consists of
  // digits but is too large for 32 bits.
  field->digitsOnly = false;
  field->longest = 0;
  for (const char* typed : {"", "12ab", "99999999999", "123456"}) {
    // Looks at what the text before has done: after a bad one the search stays open and no waiting
    // begins. The last text is judged by the message after the loop.
    EXPECT_TRUE(game.Shows(WindowKey::MultSearchView) && !game.Shows(WindowKey::NetWaitingView)) << typed;
    field->SetText(typed);
    field->submit();
  }
  EXPECT_TRUE(game.Toasted(Texts::ServerNotReady));  // for there is no server
  Windows::Open(WindowKey::MultSearchView);
  EXPECT_EQ(field->GetText(), "");
  Windows::Open(WindowKey::NetWaitingView);
  Hear(1005, WithRoom<RoomJoinResp>(RoomOf(RoomMode::Story, {7, Room::uid})));
  EXPECT_FALSE(game.Shows(WindowKey::NetWaitingView));
}

TEST(OnlineMessages, DamagedRecordsNeverBreakABattle) {
  GameAtHome game(false);
  OwnEverything();
  Vandalism vandalism;
  int battles = 0;
  for (int round = 0; round < 300; round++) {
    GameOldProto::RoomInfo room = RoomOf(RoomMode::Chicken, {7, Room::uid});
    GameOldProto::PlayerInfo& odd = *room.mutable_player_infos(0);
    // Shortens the record, so that the three changed bytes seldom fall into long lists of
    // possessions and more often hit other fields.
    for (auto* list : {odd.mutable_lockitems(), odd.mutable_unlockitems()}) list->Truncate(1);
    odd.clear_accessorylevelinfo();
    odd.clear_skillrecipes();
    // Records that can't be decoded at all are passed over. The count at the end makes sure that
    // enough damaged ones really came into a battle.
    if (!odd.ParseFromString(vandalism.Damaged(odd.SerializeAsString()))) continue;
    Hear(1005, WithRoom<RoomJoinResp>(room));
    Hear(1012, WithRoom<RoomStartGameNotify>(room));
    battles += GameData::actorDatas.Count() == 2;
    // Playing takes time, so at most 30 of the 300 rounds do it; the others only start the battle
    // and leave it.
    if (round % 10 == 0) Hear(2003, Frames(1, 20)), game.Wait(1);
    Room::LeaveRoom();
    MapManager::EnterHome(true);
  }
  EXPECT_GT(battles, 5);
}
