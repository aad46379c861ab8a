/*
 * Keeps a TCP link to the chosen server alive and carries battle data over a separate KCP channel.
 * One thread connects, logs in, sends heartbeats and tries again after a pause, while a reader
 * thread for each link fills messageQueue. Update empties that queue on the main thread, which
 * also does all work on the KCP channel. linkLock guards the current link, the running flag and
 * the prepared login, and linkChanged wakes the connecting thread when a link breaks or the client
 * stops.
 */
#include "net/online/network_client.h"

#include "core/simulation/game_data.h"
#include "engine/guard.h"
#include "engine/random.h"
#include "net/farewell.h"
#include "net/online/message_handler.h"
#include "net/online/network_helper.h"
#include "net/online/ping_checker.h"
#include "net/room.h"

namespace {
constexpr Socket::Timeout serverSendTimeout{2000};
constexpr size_t serverReadBlock = 4096;
constexpr int kcpSocketBytes = 7 << 20;

void HandleMessage(const OnlineMessage& message) {
  Guard("message of the server", [&] { MessageHandler::HandleReceivedData(message.msgId, message.body); });
}

void HandleBattleData(std::string_view data) try {
  if (auto message = NetworkHelper::DecodePacket(data)) HandleMessage(*message);
} catch (const SocketError&) {  // only this message is lost
}
}  // namespace

void NetworkClient::Init() {
  if (std::exchange(hasBegun, true)) return;
  GameData::OpenNetMult = !PingChecker::ServerList().empty();
  MessageHandler::grantedId.reset();
  node->SetIndex(0);  // before the logic clock: a frame runs in the picture in which it arrives
  FindServer();
}

void NetworkClient::FindServer() {
  std::vector<std::string> hosts = PingChecker::ServerList();
  // isSearching is set last, only when a search really begins. If that finds nobody, host stays 0
  // and a later call searches again.
  if (hosts.empty() || host != 0 || std::exchange(isSearching, true)) return;
  StartRoutine(this, ChooseServer(std::move(hosts)));
}

Routine NetworkClient::ChooseServer(std::vector<std::string> hosts) {
  auto probe = PingChecker::CheckAllServersAsync(std::move(hosts));
  // Checked without blocking, so the pictures go on during the probe.
  co_await Until([&probe] { return probe.wait_for(Socket::noWait) == std::future_status::ready; });
  std::vector<PingResult> results = probe.get();
  for (const PingResult& result : results) {
    std::ostringstream line;
    line << result.Host << " " << result.LatencyMs << "ms";
    LogInfo(line.str());
  }
  isSearching = false;
  if (results.empty()) co_return;
  host = results.front().address;
  // Must come before the thread starts, as Connect sends the login as soon as it has a link.
  PrepareLogin();
  connectionThread = std::thread(&NetworkClient::KeepConnected, this);
}

// Profile and hero belong to the main thread, which keeps a login ready for whenever the link breaks.
void NetworkClient::PrepareLogin() {
  // Built before the lock is taken, so the other threads wait only for the move.
  std::string fresh = NetworkHelper::EncodePacket(MsgId::LoginReq, MessageHandler::BuildLoginReq());
  std::lock_guard guard(linkLock);
  login = std::move(fresh);
}

void NetworkClient::Update() {
  if (!connectionThread.joinable()) return;
  TickKcp();
  messageQueue.TakeAll(batch);
  HandleBatch(batch, [this](const OnlineMessage& message) {
    if (OnMessage) OnMessage(message.msgId, message.body);
    HandleMessage(message);
  });
  // After the batch, so that a room which has just arrived counts before its deadline is checked.
  MessageHandler::Update();
  PrepareLogin();
}

void NetworkClient::Disconnect() {
  {
    // Under one lock, so Connect either sees that running is false or has already stored its link
    // where Close reaches it. The join below has to be outside, because the thread needs this lock
    // to finish.
    std::lock_guard guard(linkLock);
    running = false;
    tcpStream = nullptr;
    if (tcpClient) tcpClient->Close();
  }
  linkChanged.notify_all();
  if (connectionThread.joinable()) connectionThread.join();
  if (auto last = std::exchange(kcpClient, nullptr)) last->channel->Disconnect();
}

void NetworkClient::KeepConnected() {
  const std::string heartbeat = NetworkHelper::EncodePacket(MsgId::HeartbeatReq, GameProtocol::HeartbeatReq());
  do {
    Link link = Connect();
    // In a do-while this jumps to the condition, so a failed attempt also waits for the pause.
    if (!link) continue;
    std::thread reader([this, link] { Receive(link); });
    while (Rest(link)) Write(link, heartbeat);
    // Rest gives up only after Drop or Disconnect has closed the link, which ends the reader's
    // Read.
    reader.join();
  } while (Rest(nullptr));
}

NetworkClient::Link NetworkClient::Connect() try {
  Link link = std::make_shared<TcpLink>(serverSendTimeout);
  std::unique_lock guard(linkLock);
  if (!running) return nullptr;
  // Stored before connecting, so that Disconnect can break off an attempt under way. The lock is
  // released meanwhile, or IsLinked would hold up the main thread.
  tcpClient = link;
  guard.unlock();
  link->Connect({host, tcpPort});
  guard.lock();
  if (!running) return nullptr;
  // Written before tcpStream is set, so no other message can go ahead of the login.
  link->Write(login);  // doesn't wait: the link is empty
  return tcpStream = link;
} catch (const SocketError&) {
  return nullptr;
}

// Waits for the length of the pause. False, and at once, when the client stops or that link breaks.
bool NetworkClient::Rest(const Link& link) {
  std::unique_lock guard(linkLock);
  return !linkChanged.wait_for(guard, pause, [&] { return !running || tcpStream != link; });
}

// At the end of the stream it ends quietly: a heartbeat will fail.
void NetworkClient::Receive(const Link& link) try {
  // The size is read before the message is moved away. If the queue refuses one, the link is
  // dropped, and a new login starts afresh instead of going on with a gap.
  for (std::string buffer; link->Read(buffer, serverReadBlock);)
    while (auto message = NetworkHelper::TakePacket(buffer))
      if (size_t size = message->body.size(); !messageQueue.Offer(std::move(*message), size)) return Drop(link);
} catch (const SocketError&) {
  Drop(link);
}

void NetworkClient::Write(const Link& link, const std::string& frame) try {
  link->Write(frame);
} catch (const SocketError&) {
  Drop(link);
}

void NetworkClient::Drop(const Link& link) {
  link->Close();
  std::lock_guard guard(linkLock);
  // A late failure on an old link must not take away the new one that has replaced it.
  if (tcpStream == link) tcpStream = nullptr;
  linkChanged.notify_all();
}

bool NetworkClient::IsLinked() {
  std::lock_guard guard(linkLock);
  return tcpStream != nullptr;
}

void NetworkClient::SendTcp(uint32_t msgId, const ProtoMessage& message) {
  std::unique_lock guard(linkLock);
  // The copy keeps the link alive, and writing outside the lock lets a slow send hold up nobody
  // else.
  Link link = tcpStream;
  guard.unlock();
  if (link) Write(link, NetworkHelper::EncodePacket(msgId, message));
}

void NetworkClient::InitKcpClient() {
  if (auto last = std::exchange(kcpClient, nullptr)) last->channel->Disconnect();
  if (host == 0) return;
  auto introduce = [this] {
    GameProtocol::BattleConnectReq request;
    request.set_player_id(Room::uid);
    SendKcp(MsgId::BattleConnectReq, request);
  };
  auto complain = [](const std::string& kind, const std::string& message) {
    LogError("[KCP] Error: " + kind + " - " + message);
    // During play on the local network the error is only logged, as that battle doesn't depend on
    // this channel.
    if (!NetworkHelper::IsLan) Farewell::ServerLost();  // it stays open after its battle
  };
  kcpClient = std::make_shared<BattleChannel>();
  kcpClient->socket.SetBuffers(kcpSocketBytes);
  kcpClient->channel.emplace(kcpClient->socket, Endpoint{host, kcpPort}, uint32_t(RandomInt(1, INT32_MAX)),
                             KcpChannel::Handlers{introduce, HandleBattleData, complain});
}

void NetworkClient::SendKcp(uint32_t msgId, const ProtoMessage& message) {
  if (kcpClient) kcpClient->channel->Send(NetworkHelper::EncodePacket(msgId, message));
}

void NetworkClient::TickKcp() {
  std::shared_ptr<BattleChannel> battle = kcpClient;  // a message may replace it
  if (!battle) return;
  // Ends when the socket is empty or patience runs out, so a flood of datagrams can't hold up the
  // picture; the channel is updated either way.
  for (Patience patience; !patience.IsOver();) {
    std::optional<Datagram> datagram = battle->socket.Receive(Socket::noWait);
    if (!datagram) break;
    battle->channel->Input(*datagram);
  }
  battle->channel->Update();
}
