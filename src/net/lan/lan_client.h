// Every phone's side of the local network: it finds rooms, holds the link to a host, sends commands and receives
// frames. Its threads only fill the queue; all that a message changes is changed on the main thread.
#pragma once
#include <thread>

#include "engine/net/mailbox.h"
#include "engine/node.h"
#include "net/lan/lan_wire.h"
#include "net/lan/unheard_commands.h"

enum class SocketStatus { None, Connecting, Connected, Close };

class LanClient : public Component {
 public:
  using Queue = Mailbox<std::string>;  // of packets

  // Neither guest nor host opens a socket. For tests that have no network of their own.
  static inline bool isUnplugged = false;

  // Opens the sockets, unless they are open.
  void Start();
  void Update() override;
  void OnHidden() override;
  void OnDestroyed() override;

  void SendUdp(uint32_t msgId, const ProtoMessage& message);  // to every host in reach
  void ConnectServer(const std::string& ip);
  void Send(uint32_t msgId, const ProtoMessage& message);
  void SendFrameInput(const GameProtocol::InputInfo& input);
  void Clear();  // closes the link
  // Forgets the last host, and whatever he still had to say.
  void BecomeHost();
  SocketStatus Status();

  // Shared with the LanServer of this phone, whose threads fill it too.
  const std::shared_ptr<Queue> messages = std::make_shared<Queue>();

 private:
  void UDPReceive();
  void FrameUDPReceive();
  void RunLink(std::shared_ptr<TcpLink> link, Endpoint host);
  void Disconnect(const std::shared_ptr<TcpLink>& link);
  bool AddMessage(std::string packet);

  void HandleReceivedData(const std::string& bytes);
  void ExpectBattle();
  void SayCommands();
  void SendFrameUdpConnect(std::optional<int32_t> missing);
  void SendToFramePort(const std::string& packet, const char* failure);
  void HandlePlayerLeave(const GameProtocol::RoomPlayerLeaveNotify& notice);
  void HandleFrames(const GameProtocol::FrameNotify& notice);
  void ReportFrames();

  std::optional<UdpSocket> udpClient, frameUdpClient;
  std::thread udpThread, frameUdpThread, linkThread;
  std::atomic<uint32_t> serverIp = 0;  // stays when the link closes
  std::vector<std::string> toProcessCache;

  std::mutex linkLock;
  std::shared_ptr<TcpLink> tcpClient;
  SocketStatus socketStatus = SocketStatus::None;

  double admissionDue = 0, lastReport = 0;  // real time
  int32_t awaitedFrame = 0;                 // the first that this phone lacks
  int requests = 0;                         // for that one
  UnheardCommands commands;
};
