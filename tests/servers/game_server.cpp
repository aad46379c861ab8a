/*
 * Runs rooms and lock-step battles from one thread, which makes a turn about every two
 * milliseconds. TCP links bring login, movement and room messages to Handle; for a battle each
 * member also opens a KCP channel over UDP, whose messages go to HandleBattle. Inputs gather in
 * the room's frame until RunBattle sends it to the members, and Compare checks the reports that
 * come back. A player id of 0 means not logged in, a room id of 0 means in no room.
 */
#include "tests/servers/game_server.h"

#include "actors/commands/lock_step_util.h"
#include "core/simulation/constants.h"
#include "data/player/nick_name.h"
#include "engine/net/little_endian.h"
#include "engine/random.h"
#include "net/online/network_client.h"
#include "net/online/network_helper.h"
#include "net/online/ping_checker.h"

using namespace GameProtocol;

namespace {
constexpr size_t mostPlayers = 64, mostReportsKept = 300;
constexpr uint32_t longestSilence = 30'000, longestStart = 10'000;  // ms; a heartbeat comes every five seconds
constexpr int mostInputsInFrame = 400, mostDatagramsInTurn = 1000;

// Takes what waits on the socket, but at most 1000 datagrams, so that a busy socket can't keep the
// rest of the turn waiting. A SocketError in the handler costs just that datagram.
template <class Take>
void ReceiveWaiting(UdpSocket& socket, Take take) {
  for (int i = 0; i < mostDatagramsInTurn; i++) {
    std::optional<Datagram> datagram = socket.Receive(Socket::noWait);
    if (!datagram) return;
    try {
      take(*datagram);
    } catch (const SocketError&) {
    }
  }
}
}  // namespace

// The thread is the last member: it starts when sockets and lists exist, and is stopped and joined
// before they are destroyed. The first id must not be 0, which marks a stranger.
GameServer::GameServer(uint64_t firstPlayerId, std::optional<int32_t> seed)
    : probeSocket(PingChecker::PingPort),
      battleSocket(NetworkClient::kcpPort),
      listener(NetworkClient::tcpPort),
      nextPlayerId(firstPlayerId),
      seed(seed),
      thread([this](std::stop_token stop) {
        while (!stop.stop_requested()) Run();
      }) {}

void GameServer::Run() {
  std::this_thread::sleep_for(std::chrono::milliseconds(2));
  AnswerProbes();
  ServeLinks();
  ServeChannels();
  // Empty rooms are erased only here. Until then a Table stays valid for whoever still holds it,
  // as Leave does after it has unseated the last member.
  std::erase_if(rooms, [](auto& entry) { return entry.second.info.player_infos().empty(); });
  for (auto& [id, room] : rooms) RunBattle(room);
  for (auto& [source, channel] : channels) channel.Update();
}

void GameServer::AnswerProbes() {
  ReceiveWaiting(probeSocket, [&](const Datagram& ping) {
    if (ping.bytes.size() < 12 || !ping.bytes.starts_with("PING")) return;
    // The eight bytes after "PING" come back unchanged after "PONG", followed by the server's
    // time.
    std::string pong = "PONG" + ping.bytes.substr(4, 8);
    AppendLittleEndian(pong, PingChecker::GetUnixTimestampMillis());
    probeSocket.SendTo(ping.source, pong);
  });
}

void GameServer::ServeLinks() {
  if (auto link = listener.Accept(Socket::noWait, Socket::noWait); link && players.size() < mostPlayers) {
    link->SetBuffers(mostUnreadBytes);
    players.push_back({link, KcpChannel::Now()});
    // When too many haven't logged in, the one who has waited longest loses his link, as the list
    // is in order of arrival.
    auto isStranger = [](const Player& player) { return player.Id() == 0; };
    if (std::ranges::count_if(players, isStranger) > mostStrangers)
      std::ranges::find_if(players, isStranger)->link->Close();
  }
  // A player goes when his link ends, fails or brings nothing for 30 seconds. Whole messages that
  // came before the end are still handled.
  players.remove_if([&](Player& player) {
    try {
      size_t unread = player.buffer.size();
      bool isOpen = player.link->Read(player.buffer, 65536, Socket::noWait);
      if (player.buffer.size() > unread) player.lastHeard = KcpChannel::Now();
      while (auto message = NetworkHelper::TakePacket(player.buffer)) Handle(player, *message);
      if (isOpen && KcpChannel::Now() - player.lastHeard < longestSilence) return false;
    } catch (const SocketError&) {
    }
    LogOut(player);
    return true;
  });
}

void GameServer::ServeChannels() {
  // Players let go of closed channels before these are erased, or at() would throw in the next
  // turn. In a running battle a closed channel means leaving; before it, the player may open
  // another.
  for (Player& player : players)
    if (player.channel && channels.at(*player.channel).IsClosed()) {
      if (MayConnect(player)) player.channel.reset();
      else Leave(player);
    }
  std::erase_if(channels, [](auto& entry) { return entry.second.IsClosed(); });
  ReceiveWaiting(battleSocket, [&](const Datagram& datagram) {
    // The source is copied, since the channel keeps this handler longer than the datagram lives.
    auto onData = [this, source = datagram.source](std::string_view data) {
      if (auto message = NetworkHelper::DecodePacket(data)) HandleBattle(source, *message);
    };
    // Only addresses are compared, since UDP comes from another port than the TCP link. Which of
    // several players at one address it is, BattleConnectReq tells later.
    auto awaitsOne = [&](const Player& player) {
      return MayConnect(player) && player.link->Remote().address == datagram.source.address;
    };
    if (auto conversation = KcpChannel::ConversationOf(datagram.bytes);
        conversation && channels.size() < mostPlayers && std::ranges::any_of(players, awaitsOne))
      channels.try_emplace(datagram.source, battleSocket, datagram.source, *conversation,
                           KcpChannel::Handlers{.onData = onData});
    // This serves a channel opened just above too, so its first datagram isn't lost.
    if (auto known = channels.find(datagram.source); known != channels.end()) known->second.Input(datagram);
  });
}

// As soon as every member's channel stands. Whoever sleeps has left by then.
void GameServer::StartBattle(Table& room) {
  for (Player* member : Members(room)) {
    if (member->channel) continue;
    // The signed difference stays right when the clock wraps. Past the limit of ten seconds the
    // first member without a channel leaves, and that ends the room for the others too, so the
    // loop stops here.
    if (int32_t(KcpChannel::Now() - room.startBy) > 0) Leave(*member);
    return;
  }
  room.info.set_room_status(RoomStatus::Running);
  room.nextFrameAt = KcpChannel::Now();
  RoomStartGameNotify notice;
  *notice.mutable_room_info() = room.info;
  TellRoom(room, MsgId::RoomStartGameNotify, notice);
}

void GameServer::RunBattle(Table& room) {
  if (room.info.room_status() == RoomStatus::Ready) StartBattle(room);
  if (room.info.room_status() != RoomStatus::Running || int32_t(KcpChannel::Now() - room.nextFrameAt) < 0) return;
  // Counted from the time that was due, not from now: after a delay of three intervals the next
  // turns send one frame each until the battle has caught up.
  room.nextFrameAt += FRAME_INTERVAL_MS;
  room.frame.set_frame_id(room.frame.frame_id() + 1);
  FrameNotify notice;
  *notice.add_history_frames() = room.frame;
  // The notice holds a copy, and an input may go out in one frame only. Frames without input are
  // sent as well.
  room.frame.clear_input_infos();
  TellBattle(room, MsgId::FrameNotify, notice);
}

void GameServer::Handle(Player& player, const OnlineMessage& message) {
  const auto& [msgId, body] = message;
  if (body.size() > mostRecordBytes) return;
  Table* room = FindRoom(player.roomId);
  // A stranger can do nothing but log in, and a second login is ignored.
  if (player.Id() == 0) {
    if (auto request = Decode<LoginReq>(body); request && msgId == MsgId::LoginReq) LogIn(player, *request);
  } else if (msgId == MsgId::PlayerMoveReq) {
    auto request = Decode<PlayerMoveReq>(body).value_or(PlayerMoveReq());
    // Kept as well as passed on, because LoginResp shows it to those who come later.
    player.info.set_pos_int_x(request.pos_int_x());
    player.info.set_pos_int_y(request.pos_int_y());
    PlayerMoveNotify notice;
    notice.set_player_id(player.Id());
    notice.set_pos_int_x(request.pos_int_x());
    notice.set_pos_int_y(request.pos_int_y());
    TellOthers(player, MsgId::PlayerMoveNotify, notice);
  } else if (msgId == MsgId::RoomCreateReq) {
    if (auto request = Decode<RoomCreateReq>(body)) Create(player, *request);
  } else if (msgId == MsgId::RoomJoinReq) {
    if (auto request = Decode<RoomJoinReq>(body))
      Join(player, FindRoom(request->room_id()), request->app_version(), request->player_info());
  } else if (msgId == MsgId::RoomQuickJoinReq) {
    auto request = Decode<RoomQuickJoinReq>(body).value_or(RoomQuickJoinReq());
    // The loop doesn't stop at a match, so the highest room id wins. Without a match Join gets
    // null and answers RoomNotExist.
    Table* open = nullptr;
    for (auto& [id, one] : rooms)
      if (one.info.is_public() && one.info.room_mode() == request.room_mode() && HasPlace(one.info)) open = &one;
    Join(player, open, request.app_version(), request.player_info());
  } else if (msgId == MsgId::RoomPlayerLeaveReq) {
    Leave(player);
  } else if (room && room->info.host_id() == player.Id() && room->info.room_status() == RoomStatus::Waiting) {
    HandleAsHost(*room, message);
  }
}

void GameServer::HandleAsHost(Table& room, const OnlineMessage& message) {
  if (message.msgId == MsgId::RoomSetPublicReq) {
    if (auto request = Decode<RoomSetPublicReq>(message.body)) room.info.set_is_public(request->is_public());
  } else if (message.msgId == MsgId::RoomStartGameReq) {
    room.info.set_room_status(RoomStatus::Ready);
    room.startBy = KcpChannel::Now() + longestStart;
    // Each member must connect anew for this start, and StartBattle waits until all have.
    for (Player* member : Members(room)) member->channel.reset();
    TellRoom(room, MsgId::RoomReadyNotify, RoomReadyNotify());
  } else if (message.msgId == MsgId::RoomKickPlayerReq) {
    auto request = Decode<RoomKickPlayerReq>(message.body);
    // Members returns its own list, so unseating inside the loop is possible. The notice goes
    // first, so that the one who is sent away gets it too.
    for (Player* member : Members(room)) {
      if (!request || member->Id() != request->target_player_id()) continue;
      RoomKickPlayerNotify notice;
      notice.set_target_player_id(member->Id());
      notice.set_nick_name(member->info.nick_name());
      TellRoom(room, MsgId::RoomKickPlayerNotify, notice);
      Unseat(*member);
    }
  }
}

// Until the battle runs he may replace his channel: a phone that wakes opens one for each start that it has missed.
bool GameServer::MayConnect(const Player& player) {
  Table* room = FindRoom(player.roomId);
  return room && (!player.channel || room->info.room_status() < RoomStatus::Running);
}

// A channel belongs to the player whose id it names, if it comes from the address of his link.
void GameServer::HandleBattle(Endpoint source, const OnlineMessage& message) {
  if (message.msgId == MsgId::BattleConnectReq) {
    auto request = Decode<BattleConnectReq>(message.body);
    for (Player& player : players)
      if (request && MayConnect(player) && player.Id() == request->player_id() &&
          player.link->Remote().address == source.address)
        player.channel = source;
    return;
  }
  // The sender is known by his channel alone, so what comes before his BattleConnectReq is
  // dropped.
  auto player = std::ranges::find(players, std::optional(source), &Player::channel);
  Table* room = player == players.end() ? nullptr : FindRoom(player->roomId);
  if (!room || room->info.room_status() != RoomStatus::Running) return;
  if (message.msgId == MsgId::FrameInputReq) {
    InputInfo input = Decode<FrameInputReq>(message.body).value_or(FrameInputReq()).input_info();
    // He may speak only for himself. A body that can't be decoded turns into an input of player 0
    // and fails here; inputs beyond 400 in a frame are dropped.
    if (input.player_id() == player->Id() && LockStepUtil::IsPlayersCommand(input.type()) &&
        input.ByteSizeLong() < 200 && room->frame.input_infos_size() < mostInputsInFrame)
      *room->frame.add_input_infos() = input;
  } else if (message.msgId == MsgId::FrameCheckReport) {
    if (auto report = Decode<FrameCheckReport>(message.body)) Compare(*room, *report);
  }
}

// The first report of a frame is what the others must match. If one member sends 5, 7 and the next
// 5, 8, all are told the frame, and the status Over ends the battle's frames.
void GameServer::Compare(Table& room, const FrameCheckReport& report) {
  std::vector<int32_t> values(report.values().begin(), report.values().end());
  // The lowest frame goes first, so late reports are still compared for about the last 300.
  if (room.firstReports.size() > mostReportsKept) room.firstReports.erase(room.firstReports.begin());
  if (room.firstReports.try_emplace(report.frame_id(), values).first->second == values) return;
  FrameCheckErrorNotify notice;
  notice.set_error_frame_id(report.frame_id());
  TellBattle(room, MsgId::FrameCheckErrorNotify, notice);
  room.info.set_room_status(RoomStatus::Over);
}

void GameServer::LogIn(Player& player, const LoginReq& request) {
  // He needs his id before the list is filled below, so that he finds himself in it.
  player.info.set_player_id(nextPlayerId++);
  player.info.set_nick_name(CleanNickName(request.nick_name()));
  player.info.set_dress_id(request.dress_id());
  player.info.set_pos_int_x(request.pos_int_x());
  player.info.set_pos_int_y(request.pos_int_y());
  LoginResp response;
  response.set_player_id(player.Id());
  response.set_nick_name(request.nick_name());
  for (const Player& one : players)
    if (one.Id() != 0) *response.add_players() = one.info;
  Tell(player, MsgId::LoginResp, response);
  PlayerEnterNotify notice;
  *notice.mutable_player_info() = player.info;
  TellOthers(player, MsgId::PlayerEnterNotify, notice);
}

void GameServer::LogOut(Player& player) {
  if (player.Id() == 0) return;
  Leave(player);
  PlayerLeaveNotify notice;
  notice.set_player_id(player.Id());
  notice.set_nick_name(player.info.nick_name());
  TellOthers(player, MsgId::PlayerLeaveNotify, notice);
  // Cleared last, since Leave and the notice need his id and name. With the id 0, later notices
  // pass him by.
  player.info.Clear();
}

void GameServer::Create(Player& player, const RoomCreateReq& request) {
  Leave(player);
  do player.roomId = RandomInt(100'000, 999'999);
  while (rooms.contains(player.roomId));
  RoomCreateResp response;
  GameOldProto::RoomInfo& room = *response.mutable_room_info();
  room.set_room_id(player.roomId);
  room.set_room_mode(request.room_mode());
  room.set_is_public(request.is_public());
  room.set_app_version(request.app_version());
  room.set_random_seed(seed.value_or(RandomInt(100'000, 999'999)));
  room.set_host_id(player.Id());
  (*room.add_player_infos() = request.player_info()).set_player_id(player.Id());
  rooms[player.roomId].info = room;
  Tell(player, MsgId::RoomCreateResp, response);
}

void GameServer::Join(Player& player, Table* room, const std::string& version, GameOldProto::PlayerInfo member) {
  RoomJoinResp response;
  // The first reason that fits is given. The missing room has to come first, as later checks read
  // the room.
  response.set_ret_code(!room                                 ? RetCode::RoomNotExist
                        : player.roomId                       ? RetCode::RoomError
                        : room->info.app_version() != version ? RetCode::AppVersionError
                        : !HasPlace(room->info)               ? RetCode::RoomNoSlot
                                                              : RetCode::Ok);
  if (response.ret_code() == RetCode::Ok) {
    member.set_player_id(player.Id());
    RoomPlayerJoinNotify notice;
    *notice.mutable_player_info() = *room->info.add_player_infos() = member;
    // Told before he has the room's id, so the others hear of him and he doesn't. He gets the
    // whole room in the response instead.
    TellRoom(*room, MsgId::RoomPlayerJoinNotify, notice);
    player.roomId = room->info.room_id();
    *response.mutable_room_info() = room->info;
  }
  Tell(player, MsgId::RoomJoinResp, response);
}

// A battle goes on without him; a room that hasn't started ends for all.
void GameServer::Leave(Player& player) {
  Table* room = FindRoom(player.roomId);
  if (!room) return;
  RoomPlayerLeaveNotify notice;
  notice.set_player_id(player.Id());
  notice.set_nick_name(player.info.nick_name());
  TellRoom(*room, MsgId::RoomPlayerLeaveNotify, notice);
  Unseat(player);
  // His leaving goes out as an input of the next frame, so the members who stay learn of it at the
  // same point of the battle.
  InputInfo& leave = *room->frame.add_input_infos();
  leave.set_player_id(player.Id());
  leave.set_type(InputCode::PlayerLeave);
  if (room->info.room_status() < RoomStatus::Running)
    for (Player* member : Members(*room)) Unseat(*member);
}

// Only for someone who sits in a room, as at() throws for the id 0. The KcpChannel itself stays in
// channels until it is closed.
void GameServer::Unseat(Player& player) {
  auto& members = *rooms.at(player.roomId).info.mutable_player_infos();
  members.erase(
      std::find_if(members.begin(), members.end(), [&](auto& one) { return one.player_id() == player.Id(); }));
  player.roomId = 0;
  player.channel.reset();
}

GameServer::Table* GameServer::FindRoom(int32_t roomId) {
  auto room = rooms.find(roomId);
  // A room whose last member has gone counts as gone, though Run has yet to erase it.
  return room == rooms.end() || room->second.info.player_infos().empty() ? nullptr : &room->second;
}

// The pointers lead into a std::list, so they hold while other players come and go.
std::vector<GameServer::Player*> GameServer::Members(const Table& room) {
  std::vector<Player*> members;
  for (Player& player : players)
    if (player.roomId == room.info.room_id()) members.push_back(&player);
  return members;
}

// Callers are often in the middle of the player list, so a failed write only closes the link and
// leaves the removal to ServeLinks. The others still get their message.
void GameServer::Tell(Player& player, uint32_t msgId, const ProtoMessage& message) try {
  player.link->Write(NetworkHelper::EncodePacket(msgId, message));
} catch (const SocketError&) {
  player.link->Close();
}

void GameServer::TellOthers(const Player& player, uint32_t msgId, const ProtoMessage& message) {
  for (Player& other : players)
    if (&other != &player && other.Id() != 0) Tell(other, msgId, message);
}

void GameServer::TellRoom(const Table& room, uint32_t msgId, const ProtoMessage& message) {
  for (Player* member : Members(room)) Tell(*member, msgId, message);
}

void GameServer::TellBattle(const Table& room, uint32_t msgId, const ProtoMessage& message) {
  // A member without a channel is looked up as Endpoint() and passed over.
  for (Player* member : Members(room))
    if (auto channel = channels.find(member->channel.value_or(Endpoint())); channel != channels.end())
      channel->second.Send(NetworkHelper::EncodePacket(msgId, message));
}
