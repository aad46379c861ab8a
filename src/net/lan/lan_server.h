// The host of a room on the local network, and the relay of its battle: it gathers everybody's commands and sends them
// back as numbered frames. It serves one room and one battle. The host's own player is a guest like the others, whose
// LanClient gets by its queue what they get by the network.
#pragma once
#include <future>
#include <list>
#include <thread>

#include "core/services/event_system.h"
#include "engine/net/mailbox.h"
#include "engine/routine.h"
#include "net/lan/lan_client.h"
#include "net/lan/numbered_commands.h"
#include "net/lan/past_frames.h"

class LanServer : public Component {
 public:
  void OnCreated() override;
  void Update() override;
  void OnDestroyed() override;

  // A packet of the host's own player.
  void HandleReceivedData(const std::string& bytes) { HandleReceivedData(bytes, nullptr); }
  void SendToAllClients(uint32_t msgId, const ProtoMessage& message);
  void GameStartReady();
  // Says goodbye and ends by itself, away from the main thread: friends may be slow to read the last words.
  void Close();
  bool HasEverybodyHeard(int32_t frame);
  bool HasGuests() { return !Members().empty(); }

  bool doFriendsFightOn = false;  // though the battle is over for the host

 private:
  struct ClientInfo {
    std::shared_ptr<TcpLink> tcpClient;
    uint64_t uid = 0;  // until he has joined
    std::string nickName;
    int32_t token = 0;
    std::optional<Endpoint> frameUdpEndPoint;
    std::atomic<int32_t> awaitedFrame = 0;  // the first that he lacks, by his last report; 0 until he reports
    std::atomic<bool> hasLeft = false;      // since he joined
    std::atomic<std::chrono::steady_clock::time_point> lastHeard;  // in the battle
    NumberedCommands commands;
  };
  // Shared with the messages of its link, which may be handled after the link has ended.
  using Client = std::shared_ptr<ClientInfo>;
  struct Received {
    std::string bytes;
    Client client;
  };

  // The main thread.
  void HandleReceivedData(const std::string& bytes, const Client& client);
  void HandlePlayerJoin(const GameProtocol::RoomJoinReq& request, const Client& client);
  void HandlePlayerLeave(const GameProtocol::RoomPlayerLeaveReq& request, const Client& client);
  Routine GameStart();
  void CallOffStart();
  void BeginToClose();
  Routine RemoveWhenClosed();
  void SetStatus(int32_t status);
  void PublishRoom();

  // A thread each.
  void UDPReceive();
  void AcceptTcpClient();
  void HandleClient(Client client);
  void FrameUDPReceive();
  void ProcessFrames();
  void CloseAll(bool hasPorts);

  void DropOldestStranger();
  Client NoteFrameEndPoint(uint64_t uid, Endpoint source);
  void AwaitHellos();
  void RemoveSilent();
  void MakeFrame();
  void SendRest(int32_t missing, Endpoint target);
  void SayGoodbye();
  void SendFrameToAll(const GameProtocol::FrameNotify& frames);

  // Any thread.
  void SendFrames(const std::string& packet, Endpoint target);
  void HandleUploadOperate(const GameProtocol::InputInfo& command, const Client& client);
  bool AddInput(const GameProtocol::InputInfo& inputInfo);
  void Send(uint32_t msgId, const ProtoMessage& message, const Client& client);
  void RemoveClient(const Client& client);
  void AnnounceLeave(const Client& client);
  void AddLeave(uint64_t uid);
  bool Speaks(const Client& client, uint64_t uid);
  std::vector<Client> Members();

  std::shared_ptr<LanClient::Queue> ownClient;
  std::optional<TcpListener> tcpListener;
  std::optional<UdpSocket> udpClient, frameUdpClient;
  GameProtocol::RoomPlayerLeaveNotify farewell;
  std::atomic<bool> isRunning = false;
  std::vector<std::thread> threads;
  std::list<std::future<void>> clientThreads;  // the accepting thread's
  std::future<void> closing;

  // No thread ever holds two of these locks.
  std::mutex clientsLock;  // also for the fields of each
  std::vector<Client> clients;

  std::mutex operateLock;
  std::vector<GameProtocol::InputInfo> inputInfos;  // for the next frame
  std::map<uint64_t, size_t> inputBytes;            // of these, by player

  // The room belongs to the main thread; this is what the others know of it.
  std::atomic<int32_t> roomStatus = 0;
  std::mutex offerLock;
  int32_t offeredMode = 0;
  std::string offer;  // the answer to a search; empty while nobody can join

  int32_t frameNum = 1;
  GameProtocol::FrameNotify historyFrames;
  PastFrames pastFrames;

  Mailbox<Received> messages;
  std::vector<Received> toProcessCache;
  EventSubscriptions events;
};
