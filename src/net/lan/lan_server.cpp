#include "net/lan/lan_server.h"

#include <sys/resource.h>
#include <unistd.h>

#include <semaphore>

#include "actors/commands/lock_step_util.h"
#include "core/services/event_type.h"
#include "core/simulation/constants.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/player/nick_name.h"
#include "data/player/profile_checks.h"
#include "engine/guard.h"
#include "engine/net/little_endian.h"
#include "engine/random.h"
#include "net/room.h"
#include "net/room_notices.h"

using namespace std::chrono_literals;
using GameOldProto::Packet;

namespace {
using Clock = std::chrono::steady_clock;

constexpr int framesInHistory = 7;
// For one who lacks frames: what fits a datagram, and how many of them he gets before he asks again.
constexpr size_t bytesOfRest = 1200;
constexpr size_t datagramsOfRest = 20;
constexpr size_t hostReadBlock = 4096;
// A hundred commands of one player in one frame. With more, the history of four might not fit a datagram.
constexpr size_t mostInputBytes = 2000;

std::binary_semaphore ports{1};  // a closed room gives them back within a frame

bool MayJoin(const GameOldProto::PlayerInfo& player) {
  return player.player_id() != 0 && !Room::HasMember(player.player_id()) && ClientData::IsPlayable(player) &&
         player.ByteSizeLong() <= mostRecordBytes;
}

// Sleeping overshoots, so the last two milliseconds are spun. The deadline that counts: after a late one the schedule
// begins anew, since a burst of frames would be worse than the delay.
Clock::time_point AwaitTick(Clock::time_point deadline) {
  if (auto now = Clock::now(); now >= deadline) return now;
  std::this_thread::sleep_until(deadline - 2ms);
  while (Clock::now() < deadline) continue;
  return deadline;
}
}  // namespace

void LanServer::OnCreated() {
  ownClient = Room::lanClient->messages;
  farewell.set_player_id(Room::uid);
  farewell.set_nick_name(LocalData::userData->nickname());
  events.Add(EventType::UpdateRoomUsers, {this, &LanServer::PublishRoom});
  PublishRoom();
  if (LanClient::isUnplugged) return;
  ports.acquire();
  isRunning = true;
  Guard("UDP Start Failed", [&] {
    udpClient.emplace(SERVER_UDP_PORT);
    threads.emplace_back(&LanServer::UDPReceive, this);
  });
  Guard("TCP Start Failed", [&] {
    tcpListener.emplace(SERVER_TCP_PORT);
    threads.emplace_back(&LanServer::AcceptTcpClient, this);
  });
  Guard("FrameUDP Start Failed", [&] {
    frameUdpClient.emplace(FRAME_UDP_PORT).SetBuffers(frameSocketBytes);
    threads.emplace_back(&LanServer::FrameUDPReceive, this);
  });
  threads.emplace_back(&LanServer::ProcessFrames, this);
}

void LanServer::OnDestroyed() {
  BeginToClose();
  closing.wait();
}

void LanServer::Close() {
  BeginToClose();
  StartRoutine(this, RemoveWhenClosed());
}

void LanServer::BeginToClose() {
  if (closing.valid()) return;
  events.Clear();
  StopRoutines(this);
  closing = std::async(std::launch::async, &LanServer::CloseAll, this, isRunning.exchange(false));
}

Routine LanServer::RemoveWhenClosed() {
  co_await Until([this] { return closing.wait_for(0s) == std::future_status::ready; });
  node->Remove(this);
}

// The ports first: the next room may want them in this very picture.
void LanServer::CloseAll(bool hasPorts) {
  roomStatus = RoomStatus::Over;
  roomStatus.notify_all();
  if (udpClient) udpClient->Close();
  if (frameUdpClient) frameUdpClient->Close();
  if (tcpListener) tcpListener->Close();
  for (std::thread& thread : threads) thread.join();
  udpClient.reset();
  frameUdpClient.reset();
  tcpListener.reset();
  if (hasPorts) ports.release();
  SayGoodbye();
  {
    std::lock_guard guard(clientsLock);
    for (const Client& client : std::exchange(clients, {})) client->tcpClient->Close();
  }
  clientThreads.clear();
}

void LanServer::Update() {
  if (closing.valid()) return;  // the room that he is in now is another
  messages.TakeAll(toProcessCache);
  HandleBatch(toProcessCache, [this](const Received& received) {
    Guard("message of a guest", [&] { HandleReceivedData(received.bytes, received.client); });
  });
}

void LanServer::HandleReceivedData(const std::string& bytes, const Client& client) {
  auto packet = Decode<Packet>(bytes);
  if (!packet) return;
  const std::string& body = packet->content();
  if (packet->msgid() == MsgId::RoomJoinReq) {
    if (auto request = Decode<GameProtocol::RoomJoinReq>(body)) HandlePlayerJoin(*request, client);
  } else if (packet->msgid() == MsgId::RoomPlayerLeaveReq) {
    if (auto request = Decode<GameProtocol::RoomPlayerLeaveReq>(body)) HandlePlayerLeave(*request, client);
  } else if (packet->msgid() == MsgId::FrameInputReq) {
    if (auto command = Decode<InputInfo>(body)) HandleUploadOperate(*command, client);
  }
}

void LanServer::HandlePlayerJoin(const GameProtocol::RoomJoinReq& request, const Client& client) {
  GameOldProto::PlayerInfo player = request.player_info();
  player.set_nick_name(CleanNickName(player.nick_name()));
  if (!client || !Room::roomInfo || !MayJoin(player)) return;
  GameProtocol::RoomJoinResp response;
  if (!HasPlace(*Room::roomInfo)) {
    response.set_ret_code(GameProtocol::RoomNoSlot);
    return Send(MsgId::RoomJoinResp, response, client);
  }
  HoldToTables(player);
  {
    std::lock_guard guard(clientsLock);
    if (client->token != request.token() || client->uid != 0 || !std::ranges::count(clients, client)) return;
    client->uid = player.player_id();
    client->nickName = player.nick_name();
  }
  client->hasLeft = false;
  *Room::roomInfo->add_player_infos() = player;
  PublishRoom();
  *response.mutable_room_info() = *Room::roomInfo;
  Send(MsgId::RoomJoinResp, response, client);
  GameProtocol::RoomPlayerJoinNotify notice;
  *notice.mutable_player_info() = player;
  SendToAllClients(MsgId::RoomPlayerJoinNotify, notice);
  // If his link ended meanwhile, his leave may have overtaken his join.
  if (!std::ranges::count(Members(), client)) AnnounceLeave(client);
}

void LanServer::HandlePlayerLeave(const GameProtocol::RoomPlayerLeaveReq& request, const Client& client) {
  // The end of his link may have told all that he left, and he may be back by now.
  if (!Speaks(client, request.player_id()) || (client && client->hasLeft.exchange(true))) return;
  AddLeave(request.player_id());
  if (roomStatus == RoomStatus::Running) return;
  GameProtocol::RoomPlayerLeaveNotify notice;
  notice.set_player_id(request.player_id());
  notice.set_nick_name(CleanNickName(request.nick_name()));
  SendToAllClients(MsgId::RoomPlayerLeaveNotify, notice);
}

void LanServer::HandleUploadOperate(const InputInfo& command, const Client& client) {
  if (roomStatus != RoomStatus::Running || !Speaks(client, command.player_id())) return;
  auto add = [this](const InputInfo& next) { return !LockStepUtil::IsPlayersCommand(next.type()) || AddInput(next); };
  if (!client || command.number() == 0) add(command);  // as it comes
  else if (command.ByteSizeLong() <= mostInputBytes) client->commands.Take(command, add);
}

// Whether a message may speak for this player.
bool LanServer::Speaks(const Client& client, uint64_t uid) {
  std::lock_guard guard(clientsLock);
  return !client || (uid != 0 && client->uid == uid);
}

void LanServer::AddLeave(uint64_t uid) {
  InputInfo leave;
  leave.set_player_id(uid);
  leave.set_type(InputCode::PlayerLeave);
  AddInput(leave);
}

// False when the next frame has no room for it. Nor has it then for any that follows. Who leaves once the battle is
// being prepared may still be on its list.
bool LanServer::AddInput(const InputInfo& inputInfo) {
  bool isLeave = inputInfo.type() == InputCode::PlayerLeave;
  if (roomStatus < (isLeave ? RoomStatus::Ready : RoomStatus::Running)) return false;
  constexpr size_t framingBytes = 3;
  std::lock_guard guard(operateLock);
  size_t& bytes = inputBytes[inputInfo.player_id()];
  bytes += inputInfo.ByteSizeLong() + framingBytes;
  if (bytes > mostInputBytes && !isLeave) return false;
  inputInfos.push_back(inputInfo);
  return true;
}

bool LanServer::HasEverybodyHeard(int32_t frame) {
  std::lock_guard guard(clientsLock);
  return std::ranges::all_of(clients, [&](const Client& guest) { return !guest->uid || guest->awaitedFrame > frame; });
}

// Also to who is off the air: his link delivers it when he is back, even if this game has been closed. So it brings him
// the frames that he lacks too, for one of them may have decided the battle. Who never reports any, as a phone of
// another make, would get the whole battle before he reads a word.
void LanServer::SayGoodbye() {
  constexpr size_t bytesInPiece = 16 << 10;
  constexpr Socket::Timeout timeForPiece{1000};
  std::vector<Client> members = Members();
  for (const Client& member : members) try {
      if (member->awaitedFrame > 0)
        for (const std::string& frames : pastFrames.From(member->awaitedFrame, bytesInPiece))
          member->tcpClient->Write(BuildTcpPacket(BuildPacket(MsgId::FrameNotify, frames)), timeForPiece);
      member->tcpClient->Write(BuildTcpPacket(BuildPacket(MsgId::RoomPlayerLeaveNotify, farewell)), timeForPiece);
    } catch (const SocketError&) {
      member->tcpClient->Close();
    }
  if (!members.empty()) std::this_thread::sleep_for(100ms);  // for the last words to get out
}

void LanServer::GameStartReady() {
  if (!Room::roomInfo || Room::roomInfo->room_status() != RoomStatus::Waiting) return;
  SetStatus(RoomStatus::Ready);
  for (const Client& member : Members()) {
    member->tcpClient->EndAfterSilence(longestSilenceInBattle);
    member->lastHeard = Clock::now();
  }
  SendToAllClients(MsgId::RoomReadyNotify, GameProtocol::RoomReadyNotify());
  StartRoutine(this, GameStart());
}

Routine LanServer::GameStart() {
  co_await Wait(0.5f);
  if (!Room::CanStart()) co_return CallOffStart();
  SetStatus(RoomStatus::Running);
  GameProtocol::RoomStartGameNotify notice;
  *notice.mutable_room_info() = Room::roomInfo.value();
  SendToAllClients(MsgId::RoomStartGameNotify, notice);
}

// All others have left meanwhile. They may come back.
void LanServer::CallOffStart() {
  SetStatus(RoomStatus::Waiting);
  RoomNotices::CallOffStart();
  EventSystem::DispatchEvent(EventType::UpdateRoomUsers);
  std::lock_guard guard(operateLock);
  inputInfos.clear();
}

void LanServer::SetStatus(int32_t status) {
  Room::roomInfo.value().set_room_status(status);
  PublishRoom();
  roomStatus = status;
  roomStatus.notify_all();
}

void LanServer::PublishRoom() {
  if (roomStatus == RoomStatus::Running) return;  // and the host may be in another room when all have heard the result
  const auto& room = Room::roomInfo;
  {
    // Nobody waits for one who was kicked, and the end of his link can't throw him out again when he is back.
    std::lock_guard guard(clientsLock);
    for (const Client& client : clients)
      if (!Room::HasMember(client->uid)) client->uid = 0;
  }
  std::string reply;
  if (room && HasPlace(*room)) {
    GameOldProto::GetRoomListResponse response;
    *response.mutable_roominfo() = *room;
    reply = BuildPacket(MsgId::GetRoomListResponse, response);
  }
  std::lock_guard guard(offerLock);
  offer = std::move(reply);
  offeredMode = room ? room->room_mode() : 0;
}

void LanServer::UDPReceive() {
  while (auto datagram = udpClient->Receive()) {
    auto packet = Decode<Packet>(datagram->bytes);
    if (!packet || packet->msgid() != MsgId::GetRoomListRequest) continue;
    auto request = Decode<GameOldProto::GetRoomListRequest>(packet->content());
    std::string reply;
    if (std::lock_guard guard(offerLock); request && request->roommode() == offeredMode) reply = offer;
    try {
      if (isRunning && !reply.empty()) udpClient->SendTo(datagram->source, reply);
    } catch (const SocketError&) {  // he asks again in a second
    }
  }
}

void LanServer::AcceptTcpClient() try {
  while (std::shared_ptr<TcpLink> link = tcpListener->Accept(Socket::noWait)) {
    link->SetBuffers(mostUnreadBytes);
    link->EndAfterSilence(longestSilenceInRoom);
    auto client = std::make_shared<ClientInfo>();
    client->tcpClient = link;
    client->token = RandomInt(100'000, 999'999);
    GameOldProto::PlayerConnected greeting;
    greeting.set_token(client->token);
    Send(MsgId::PlayerConnected, greeting, client);
    {
      std::lock_guard guard(clientsLock);
      clients.push_back(client);
    }
    DropOldestStranger();
    clientThreads.remove_if([](auto& thread) { return thread.wait_for(0s) == std::future_status::ready; });
    clientThreads.push_back(std::async(std::launch::async, &LanServer::HandleClient, this, client));
  }
} catch (const std::exception& error) {
  LogWarning(std::string("The room takes no more guests: ") + error.what());
}

// The oldest and not the newest, so that idle links can't keep a friend out.
void LanServer::DropOldestStranger() {
  auto isStranger = [](const Client& client) { return client->uid == 0; };
  Client oldest;
  if (std::lock_guard guard(clientsLock); std::ranges::count_if(clients, isStranger) > mostStrangers)
    oldest = *std::ranges::find_if(clients, isStranger);
  if (oldest) RemoveClient(oldest);
}

void LanServer::HandleClient(Client client) {
  ReadPackets(*client->tcpClient, hostReadBlock, [&](std::string bytes) {
    size_t size = bytes.size();
    return messages.Offer({std::move(bytes), client}, size);
  });
  RemoveClient(client);
}

void LanServer::RemoveClient(const Client& client) {
  std::unique_lock guard(clientsLock);
  bool wasListed = std::erase(clients, client) > 0;
  guard.unlock();
  if (wasListed && isRunning) AnnounceLeave(client);
  client->tcpClient->Close();
}

// A battle goes on without his hero.
void LanServer::AnnounceLeave(const Client& client) {
  GameProtocol::RoomPlayerLeaveNotify notice;
  {
    std::lock_guard guard(clientsLock);
    notice.set_player_id(client->uid);
    notice.set_nick_name(client->nickName);
  }
  if (notice.player_id() != 0 && !client->hasLeft.exchange(true)) AddLeave(notice.player_id());
  SendToAllClients(MsgId::RoomPlayerLeaveNotify, notice);
}

void LanServer::FrameUDPReceive() {
  while (auto datagram = frameUdpClient->Receive()) {
    auto packet = Decode<Packet>(datagram->bytes);
    if (!packet) continue;
    const std::string& content = packet->content();
    if (packet->msgid() == MsgId::FrameHello && content.size() >= sizeof(uint64_t)) {
      Client guest = NoteFrameEndPoint(ReadLittleEndian<uint64_t>(content), datagram->source);
      if (!guest || content.size() < sizeof(uint64_t) + sizeof(int32_t)) continue;
      guest->awaitedFrame = std::max(1, ReadLittleEndian<int32_t>(content, sizeof(uint64_t)));
      SendRest(guest->awaitedFrame, datagram->source);
    } else if (packet->msgid() == MsgId::FrameInputReq) {
      if (auto command = Decode<InputInfo>(content))
        if (Client guest = NoteFrameEndPoint(command->player_id(), datagram->source))
          HandleUploadOperate(*command, guest);
    }
  }
}

// None unless the datagram came from that player's phone.
LanServer::Client LanServer::NoteFrameEndPoint(uint64_t uid, Endpoint source) {
  std::lock_guard guard(clientsLock);
  auto named = std::ranges::find(clients, uid, &ClientInfo::uid);
  if (uid == 0 || named == clients.end() || (*named)->tcpClient->Remote().address != source.address) return nullptr;
  (*named)->frameUdpEndPoint = source;
  (*named)->lastHeard = Clock::now();
  return *named;
}

void LanServer::ProcessFrames() {
  setpriority(PRIO_PROCESS, id_t(gettid()), -5);  // where the system lets us
  for (int32_t status; (status = roomStatus) < RoomStatus::Running;) roomStatus.wait(status);
  AwaitHellos();
  for (auto last = Clock::now(); isRunning; last = AwaitTick(last + FRAME_INTERVAL_MS * 1ms)) {
    RemoveSilent();
    MakeFrame();
  }
}

// The system may go on answering for a game that stands still. Only who has said hello and never reports his frames, as
// a game of another make, may just stand idle: there the system is all that can be heard.
void LanServer::RemoveSilent() {
  auto isGone = [now = Clock::now()](const Client& client) {
    bool mayStandIdle = client->frameUdpEndPoint && client->awaitedFrame == 0;
    auto silence = mayStandIdle ? client->tcpClient->Silence() : now - client->lastHeard.load();
    return client->uid != 0 && silence > longestSilenceInBattle;
  };
  std::unique_lock guard(clientsLock);
  auto found = std::ranges::find_if(clients, isGone);
  Client gone = found == clients.end() ? nullptr : *found;
  guard.unlock();
  if (gone) RemoveClient(gone);
}

// A guest whose hello was lost would miss the first frames, and with them the battle. He repeats it.
void LanServer::AwaitHellos() {
  auto isAnyMissing = [&] {
    std::lock_guard guard(clientsLock);
    return std::ranges::any_of(clients, [](const Client& client) { return client->uid && !client->frameUdpEndPoint; });
  };
  auto deadline = Clock::now() + longestWaitForHellos;
  while (isRunning && isAnyMissing() && Clock::now() < deadline) std::this_thread::sleep_for(5ms);
}

void LanServer::MakeFrame() {
  auto& history = *historyFrames.mutable_history_frames();
  GameProtocol::FrameInfo& frame = *history.Add();
  frame.set_frame_id(frameNum++);
  {
    std::lock_guard guard(operateLock);
    for (InputInfo& inputInfo : inputInfos) *frame.add_input_infos() = std::move(inputInfo);
    inputInfos.clear();
    inputBytes.clear();
  }
  pastFrames.Keep(frame);
  if (history.size() > framesInHistory) history.erase(history.begin());
  SendFrameToAll(historyFrames);
}

void LanServer::SendRest(int32_t missing, Endpoint target) {
  for (const std::string& notice : pastFrames.From(missing, bytesOfRest, datagramsOfRest))
    SendFrames(BuildPacket(MsgId::FrameNotify, notice), target);
}

void LanServer::SendFrameToAll(const GameProtocol::FrameNotify& frames) {
  std::string packet = BuildPacket(MsgId::FrameNotify, frames);
  ownClient->Put(packet);
  std::vector<Endpoint> targets;
  {
    std::lock_guard guard(clientsLock);
    for (const Client& client : clients)
      if (client->frameUdpEndPoint) targets.push_back(*client->frameUdpEndPoint);
  }
  for (Endpoint target : targets) SendFrames(packet, target);
}

void LanServer::SendFrames(const std::string& packet, Endpoint target) try {
  frameUdpClient->SendTo(target, packet);
} catch (const SocketError& error) {
  LogWarning(std::string("SendFrameUDP Error: ") + error.what());
}

// Without waiting: whoever has left too much unread is let go.
void LanServer::Send(uint32_t msgId, const ProtoMessage& message, const Client& client) {
  TcpLink& link = *client->tcpClient;
  auto write = [&] { link.Write(BuildTcpPacket(BuildPacket(msgId, message))); };
  if (!link.IsClosed() && !Guard("Send Error", write)) RemoveClient(client);
}

void LanServer::SendToAllClients(uint32_t msgId, const ProtoMessage& message) {
  std::string packet = BuildPacket(msgId, message), framed = BuildTcpPacket(packet);
  ownClient->Put(packet);
  std::vector<Client> members = Members();
  for (auto member = members.rbegin(); member != members.rend(); ++member) try {
      if (!(*member)->tcpClient->IsClosed()) (*member)->tcpClient->Write(framed);
    } catch (const SocketError& error) {
      LogWarning(std::string("SendToAllClients Error: ") + error.what());
      RemoveClient(*member);
    }
}

std::vector<LanServer::Client> LanServer::Members() {
  std::vector<Client> members;
  std::lock_guard guard(clientsLock);
  std::ranges::copy_if(clients, std::back_inserter(members), [](const Client& client) { return client->uid != 0; });
  return members;
}
