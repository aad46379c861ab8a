// The connection to the online game server: a link for the home scene and rooms, which mends itself, and a channel for
// each battle. It carries messages and knows nothing of their meaning; they are handled on the main thread.
#pragma once
#include <condition_variable>
#include <thread>

#include "engine/net/kcp_channel.h"
#include "engine/net/mailbox.h"
#include "engine/routine.h"
#include "engine/singleton.h"
#include "net/online/network_helper.h"

class NetworkClient : public Singleton<NetworkClient> {
 public:
  static constexpr uint16_t tcpPort = 6001, kcpPort = 6005;
  // Between two heartbeats, and before each new try to connect.
  static inline std::chrono::milliseconds pause{5000};

  std::function<void(uint32_t msgId, const std::string& body)> OnMessage;  // hears the link's messages first

  // Chooses the fastest server, connects and logs in, once the player has a name. Without a server in the settings
  // online play isn't offered.
  void Init();
  // Looks for a server again when none has answered yet.
  void FindServer();
  bool IsLinked();
  void Update() override;
  void OnDestroyed() override { Disconnect(); }
  void Disconnect();  // for good

  // Both drop the message while there is no connection.
  void SendTcp(uint32_t msgId, const ProtoMessage& message);
  void SendKcp(uint32_t msgId, const ProtoMessage& message);
  void InitKcpClient();

 private:
  using Link = std::shared_ptr<TcpLink>;
  struct BattleChannel {
    UdpSocket socket;
    std::optional<KcpChannel> channel;
  };

  Routine ChooseServer(std::vector<std::string> hosts);
  void PrepareLogin();
  void TickKcp();

  // The connection thread alone makes links and their readers, one at a time. Others only report a broken one.
  void KeepConnected();
  Link Connect();
  bool Rest(const Link& link);
  void Receive(const Link& link);
  void Write(const Link& link, const std::string& frame);
  void Drop(const Link& link);

  uint32_t host = 0;
  bool hasBegun = false, isSearching = false;
  std::thread connectionThread;
  std::shared_ptr<BattleChannel> kcpClient;
  Mailbox<OnlineMessage> messageQueue;
  std::vector<OnlineMessage> batch;

  std::mutex linkLock;  // for all below
  std::condition_variable linkChanged;
  bool running = true;
  Link tcpClient;  // also while it connects
  Link tcpStream;  // the same once it has logged in, until it breaks
  std::string login;
};
