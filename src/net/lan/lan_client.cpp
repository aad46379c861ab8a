/*
 * Finds rooms by UDP broadcast, talks to one host over a TCP link, and exchanges commands and
 * frames with him over a second UDP socket. What the receiving threads let through waits in
 * messages until Update hands it, packet by packet, to the handler for its id. tcpClient and
 * socketStatus are shared between threads under linkLock, and a link counts as current only while
 * tcpClient still points to it. The frame socket neither sends nor accepts anything until
 * ConnectServer has set serverIp.
 */
#include "net/lan/lan_client.h"

#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "engine/guard.h"
#include "engine/net/little_endian.h"
#include "engine/time.h"
#include "net/farewell.h"
#include "net/game_version.h"
#include "net/online/network_helper.h"
#include "net/room.h"
#include "net/room_notices.h"

using GameOldProto::Packet;

namespace {
constexpr size_t MAX_READ = 10'240;
constexpr Socket::Timeout linkTimeout{2000};
constexpr size_t mostRoomsFound = 32;
constexpr double admissionSeconds = 3;
constexpr double requestSeconds = 0.1, reportSeconds = 1;
constexpr int mostRequests = 50;  // for one frame; no seconds: a machine may stand still for some

// The host compares this token with the one he gave to this very link, so the join request must
// carry it back unchanged.
void OnGreeted(const GameOldProto::PlayerConnected& greeting) { Room::JoinRoomRequest(greeting.token()); }

void OnRoomFound(const GameOldProto::GetRoomListResponse& response) {
  // Any phone in reach can answer a broadcast, so both the list and each entry are bounded: with
  // 32 rooms listed, the next reply is dropped.
  bool isTooMuch = Room::roomInfos.size() >= mostRoomsFound || response.ByteSizeLong() > maxPlayer * mostRecordBytes;
  if (!response.has_roominfo() || isTooMuch) return;
  Room::roomInfos.push_back(response.roominfo());
  EventSystem::DispatchEvent(EventType::UpdateRooms);
}

void OnAnswered(const GameProtocol::RoomJoinResp& response) {
  // Once in a room, a late or repeated answer must not enter it again.
  if (Room::roomInfo) return;
  if (response.has_room_info()) return RoomNotices::Enter(response.room_info());
  if (response.ret_code() != GameProtocol::RoomNoSlot) return;
  Room::lanClient->Clear();  // he may try another room at once
  ShowToastOfKey(Texts::RoomIsFull);
}

void OnGuestJoined(const GameProtocol::RoomPlayerJoinNotify& notice) {
  if (!Room::roomInfo || !notice.has_player_info()) return;
  // The host adds a guest to the room before he announces him, and the newcomer is told of himself
  // too, so the member is often listed already.
  if (!Room::HasMember(notice.player_info().player_id())) RoomNotices::AddMember(notice.player_info());
  EventSystem::DispatchEvent(EventType::UpdateRoomUsers);
}
}  // namespace

void LanClient::Start() {
  // SendUdp calls this before each broadcast. If binding the first port throws, udpClient stays
  // empty and the next broadcast tries again.
  if (isUnplugged || udpClient) return;
  try {
    udpClient.emplace(CLIENT_PORT);
    udpThread = std::thread(&LanClient::UDPReceive, this);
    // The socket must exist before its thread starts, since the thread uses it at once.
    frameUdpClient.emplace().SetBuffers(frameSocketBytes);
    frameUdpThread = std::thread(&LanClient::FrameUDPReceive, this);
  } catch (const std::exception& error) {
    LogErrorOnce(std::string("UDP Start Error: ") + error.what());
  }
}

// The game is being closed. Without a word the guest's hero would stand in the battle for good.
void LanClient::OnHidden() {
  if (NetworkHelper::IsLan && !Room::lanServer) Room::LeaveRoom();
}

// Closing comes before joining: the threads wait in Receive or in a read, and the closed socket is
// what ends their loops. A thread that was never started isn't joinable and is skipped.
void LanClient::OnDestroyed() {
  Clear();
  if (udpClient) udpClient->Close();
  if (frameUdpClient) frameUdpClient->Close();
  for (std::thread* thread : {&udpThread, &frameUdpThread, &linkThread})
    if (thread->joinable()) thread->join();
}

bool LanClient::AddMessage(std::string packet) {
  // Taken before the move, since within one argument list the size might be read from a string
  // already emptied.
  size_t size = packet.size();
  return messages->Offer(std::move(packet), size);
}

void LanClient::UDPReceive() {
  while (auto datagram = udpClient->Receive()) {
    auto packet = Decode<Packet>(datagram->bytes);
    if (!packet || packet->msgid() != MsgId::GetRoomListResponse) continue;
    auto response = Decode<GameOldProto::GetRoomListResponse>(packet->content());
    if (!response || !response->has_roominfo()) continue;
    // The address comes from the datagram itself, whatever the host wrote there, so that it is one
    // at which he was really reached.
    response->mutable_roominfo()->set_server_ip(datagram->source.Ip());
    AddMessage(BuildPacket(MsgId::GetRoomListResponse, *response));
  }
}

void LanClient::FrameUDPReceive() {
  while (auto datagram = frameUdpClient->Receive()) {
    // Zero means that no host is chosen. Frames from any other address are dropped here, before
    // they cost any decoding.
    if (serverIp == 0 || datagram->source.address != serverIp) continue;
    auto packet = Decode<Packet>(datagram->bytes);
    if (packet && packet->msgid() == MsgId::FrameNotify) AddMessage(std::move(datagram->bytes));
  }
}

void LanClient::SendUdp(uint32_t msgId, const ProtoMessage& message) {
  Start();
  try {
    if (udpClient) udpClient->Broadcast(SERVER_UDP_PORT, BuildPacket(msgId, message));
  } catch (const SocketError& error) {
    LogWarning(std::string("UDP Send Error: ") + error.what());
  }
}

void LanClient::SendFrameInput(const InputInfo& input) {
  // The command stays in commands until HandleFrames sees it come back in a frame; Update offers
  // it for sending again meanwhile.
  commands.Add(input);
  SayCommands();
}

// Not into a silence: a host who sleeps would find it all at once when he wakes.
void LanClient::SayCommands() {
  if (RoomNotices::IsRelaySilent()) return;
  for (const InputInfo& command : commands.Due())
    SendToFramePort(BuildPacket(MsgId::FrameInputReq, command), "FrameUDP Send Error: ");
}

// Tells the host where the frames should go, and from which one on he lacks them.
void LanClient::SendFrameUdpConnect(std::optional<int32_t> missing) {
  std::string hello;
  // The host reads the uid first and then, if the bytes are there, the frame number. With the uid
  // alone he merely notes the address; with a number he also sends what he has from that frame on.
  AppendLittleEndian(hello, Room::uid);
  if (missing) AppendLittleEndian(hello, *missing);
  SendToFramePort(BuildPacket(MsgId::FrameHello, hello), "FrameUDP Connect Send Error: ");
}

void LanClient::SendToFramePort(const std::string& packet, const char* failure) {
  try {
    if (serverIp != 0 && frameUdpClient) frameUdpClient->SendTo({serverIp, FRAME_UDP_PORT}, packet);
  } catch (const SocketError& error) {
    LogWarning(failure + std::string(error.what()));
  }
}

void LanClient::ConnectServer(const std::string& ip) {
  // Text that is no address becomes 0, which still closes the old link but opens no new one.
  uint32_t host = Endpoint::ParseIp(ip).value_or(0);
  SocketStatus status = Status();
  // An impatient finger on a slow link would call off its own admission again and again.
  bool isBeingAdmitted = status == SocketStatus::Connected && host == serverIp && Time::realNow < admissionDue;
  if (isUnplugged || status == SocketStatus::Connecting || isBeingAdmitted) return;
  Clear();
  // Clear has closed the old link, so its thread is about to end. The join must happen without
  // linkLock, which that thread may still need, and before linkThread is assigned, since assigning
  // to a joinable thread terminates the program.
  if (linkThread.joinable()) linkThread.join();
  serverIp = host;
  if (host == 0) return;
  admissionDue = Time::realNow + admissionSeconds;
  try {
    // Held until the status is Connecting. Otherwise a quick RunLink could write its outcome first
    // and have it overwritten.
    std::lock_guard guard(linkLock);
    tcpClient = std::make_shared<TcpLink>(linkTimeout);
    tcpClient->EndAfterSilence(longestSilenceInRoom);
    linkThread = std::thread(&LanClient::RunLink, this, tcpClient, Endpoint{serverIp, SERVER_TCP_PORT});
    socketStatus = SocketStatus::Connecting;
  } catch (const std::exception&) {
    // The guard went with the try block, so Clear can take the lock again.
    Clear();
  }
}

// What happens to a link that has been cleared is nobody's concern.
void LanClient::RunLink(std::shared_ptr<TcpLink> link, Endpoint host) {
  SocketStatus outcome = SocketStatus::Connected;
  try {
    link->Connect(host, linkTimeout);
  } catch (const SocketError&) {
    outcome = SocketStatus::Close;
  }
  if (std::lock_guard guard(linkLock); tcpClient == link) socketStatus = outcome;
  if (outcome != SocketStatus::Connected) return;
  ReadPackets(*link, MAX_READ, [&](std::string packet) {
    // Check and queueing share one lock: once Clear returns, no packet of the old link can slip
    // into the queue.
    std::lock_guard guard(linkLock);
    return tcpClient == link && AddMessage(std::move(packet));
  });
  Disconnect(link);
}

void LanClient::Send(uint32_t msgId, const ProtoMessage& message) {
  std::shared_ptr<TcpLink> link;
  // Only the pointer is fetched under the lock. The write may take long, and Status or Clear
  // shouldn't wait for it.
  if (std::lock_guard guard(linkLock); socketStatus == SocketStatus::Connected) link = tcpClient;
  try {
    if (link) link->Write(BuildTcpPacket(BuildPacket(msgId, message)));
  } catch (const SocketError&) {
    Disconnect(link);
  }
}

// A deliberate end: unlike Disconnect it queues no ServerLost.
void LanClient::Clear() {
  std::lock_guard guard(linkLock);
  socketStatus = SocketStatus::Close;
  if (auto link = std::exchange(tcpClient, nullptr)) link->Close();
}

void LanClient::Disconnect(const std::shared_ptr<TcpLink>& link) {
  std::lock_guard guard(linkLock);
  // Reader and writer may both notice the same broken link. The first takes tcpClient away, the
  // second stops here, so ServerLost is queued once.
  if (tcpClient != link) return;
  socketStatus = SocketStatus::Close;
  std::exchange(tcpClient, nullptr)->Close();
  messages->Put(BuildPacket(MsgId::ServerLost));
}

void LanClient::BecomeHost() {
  // The order matters: first the link and the frame filter are shut, then the queue is emptied, or
  // the old host could refill it.
  Clear();
  serverIp = 0;
  Farewell::Forget();
  std::vector<std::string> stale;
  messages->TakeAll(stale);
  toProcessCache.clear();
}

SocketStatus LanClient::Status() {
  std::lock_guard guard(linkLock);
  return socketStatus;
}

void LanClient::Update() {
  // Drained even outside LAN play, so that old packets don't pile up and surface in a later LAN
  // game.
  messages->TakeAll(toProcessCache);
  Farewell::Update();
  if (!NetworkHelper::IsLan) return toProcessCache.clear();
  HandleBatch(toProcessCache, [this](const std::string& packet) {
    Guard("message of the host", [&] {
      HandleReceivedData(packet);
      Farewell::Update();
    });
  });
  // The host's own phone gets its frames through the shared queue and needs no reports or repeats.
  if (!GameData::isMultPlayer || !Room::roomInfo || Room::lanServer) return;
  ReportFrames();
  Farewell::AwaitFrames(Texts::HostNotAnswering);
  SayCommands();
}

void LanClient::HandleReceivedData(const std::string& bytes) {
  auto packet = Decode<Packet>(bytes);
  if (!packet) return;
  const std::string& body = packet->content();
  switch (packet->msgid()) {
    case MsgId::PlayerConnected:
      return Deliver(body, OnGreeted);
    case MsgId::ServerLost:
      return Farewell::LinkLost();
    case MsgId::GetRoomListResponse:
      return Deliver(body, OnRoomFound);
    case MsgId::RoomJoinResp:
      return Deliver(body, OnAnswered);
    case MsgId::RoomPlayerJoinNotify:
      return Deliver(body, OnGuestJoined);
    case MsgId::RoomKickPlayerNotify:
      return Deliver(body, RoomNotices::Kick);
    case MsgId::RoomReadyNotify:
      if (RoomNotices::GetReady()) ExpectBattle();
      return;
    case MsgId::RoomStartGameNotify:
      if (GameData::isMultPlayer) return;  // his commands of the battle that it has started are counted on
      // Frames and commands are counted anew in each battle, so nothing of the last one may remain
      // when Start runs.
      lastReport = Time::realNow;
      awaitedFrame = 0;
      commands = {};
      return Deliver(body, RoomNotices::Start);
    case MsgId::RoomPlayerLeaveNotify:
      if (auto notice = Decode<GameProtocol::RoomPlayerLeaveNotify>(body)) HandlePlayerLeave(*notice);
      return;
    case MsgId::FrameNotify:
      if (auto notice = Decode<GameProtocol::FrameNotify>(body)) HandleFrames(*notice);
      return;
  }
}

// From now on our hosts expect reports. Others get the hello that is agreed.
void LanClient::ExpectBattle() {
  // Asking from frame 1 also tells the host that this phone reports its frames.
  SendFrameUdpConnect(GameVersion::IsMarked(*Room::roomInfo) ? std::optional(1) : std::nullopt);
  std::lock_guard guard(linkLock);
  if (tcpClient) tcpClient->EndAfterSilence(longestSilenceInBattle);
}

void LanClient::HandlePlayerLeave(const GameProtocol::RoomPlayerLeaveNotify& notice) {
  // After the end of a battle a leave changes nothing here, not even the host's.
  if (GameData::isGameOver || !Room::roomInfo) return;
  if (notice.player_id() == Room::uid) Farewell::Removed();
  else if (notice.player_id() == Room::roomInfo->host_id()) Farewell::HostLeft();
  else RoomNotices::MemberLeft(notice);
}

void LanClient::HandleFrames(const GameProtocol::FrameNotify& notice) {
  for (const FrameInfo& frame : notice.history_frames()) {
    // A notice repeats recent frames, so the same command arrives several times but is counted as
    // heard once. This must be settled before FileFrames, after which every frame would look
    // known.
    bool isNew = frame.frame_id() >= GameLogic::gameLogicFrame && !GameData::frameInfos.Contains(frame.frame_id());
    for (const InputInfo& input : frame.input_infos())
      if (isNew && input.player_id() == Room::uid) commands.Heard(input);
  }
  RoomNotices::FileFrames(notice);
}

// The first hello may have been lost, or as many datagrams in a row as a frame travels in. While all is well the host
// hears now and then how far his frames have come.
void LanClient::ReportFrames() {
  int32_t before = awaitedFrame, newest = GameLogic::gameLogicMaxFrame;
  // If the game is at frame 8 and 8, 9 and 11 are filed, this stops at 10. As 11 is newer than 10,
  // a frame is missing and the next report goes out after 0.1 seconds instead of 1.
  awaitedFrame = std::max(before, GameLogic::gameLogicFrame);
  while (GameData::frameInfos.Contains(awaitedFrame)) awaitedFrame++;
  // Any progress starts the count anew, and so does a silent host, who can't be blamed for
  // unanswered requests.
  if (awaitedFrame != before || RoomNotices::IsRelaySilent()) requests = 0;
  bool isMissing = newest == 1 || newest > awaitedFrame;
  if (Time::realNow < lastReport + (isMissing ? requestSeconds : reportSeconds)) return;
  lastReport = Time::realNow;
  // The 51st request in a row for the same frame gives up, after some five seconds at the quick
  // pace.
  if (newest > awaitedFrame && ++requests > mostRequests) return Farewell::BattleLost();
  SendFrameUdpConnect(awaitedFrame);
}
