// The least online server that the game can play on: probe, home scene, rooms, frames. All of it runs on one thread,
// from its construction to its end.
#pragma once
#include <list>
#include <thread>

#include "engine/net/kcp_channel.h"
#include "net/online/network_helper.h"

class GameServer {
 public:
  explicit GameServer(uint64_t firstPlayerId = 1000, std::optional<int32_t> seed = std::nullopt);

 private:
  struct Player {
    std::shared_ptr<TcpLink> link;
    uint32_t lastHeard;  // ms, like all times here
    std::string buffer;
    GameProtocol::PlayerShortInfo info;  // with an id once he has logged in
    int32_t roomId = 0;
    std::optional<Endpoint> channel;
    uint64_t Id() const { return info.player_id(); }
  };
  struct Table {
    GameOldProto::RoomInfo info;
    uint32_t startBy = 0, nextFrameAt = 0;
    GameProtocol::FrameInfo frame;                         // being gathered
    std::map<int32_t, std::vector<int32_t>> firstReports;  // by frame
  };

  void Run();
  void AnswerProbes();
  void ServeLinks();
  void ServeChannels();
  void StartBattle(Table& room);
  void RunBattle(Table& room);

  void Handle(Player& player, const OnlineMessage& message);
  void HandleAsHost(Table& room, const OnlineMessage& message);
  void HandleBattle(Endpoint source, const OnlineMessage& message);
  void LogIn(Player& player, const GameProtocol::LoginReq& request);
  void LogOut(Player& player);
  void Create(Player& player, const GameProtocol::RoomCreateReq& request);
  void Join(Player& player, Table* room, const std::string& version, GameOldProto::PlayerInfo member);
  void Leave(Player& player);
  void Unseat(Player& player);
  void Compare(Table& room, const GameProtocol::FrameCheckReport& report);

  bool MayConnect(const Player& player);
  Table* FindRoom(int32_t roomId);
  std::vector<Player*> Members(const Table& room);
  void Tell(Player& player, uint32_t msgId, const ProtoMessage& message);
  void TellOthers(const Player& player, uint32_t msgId, const ProtoMessage& message);
  void TellRoom(const Table& room, uint32_t msgId, const ProtoMessage& message);
  void TellBattle(const Table& room, uint32_t msgId, const ProtoMessage& message);

  UdpSocket probeSocket, battleSocket;
  TcpListener listener;
  std::list<Player> players;
  std::map<int32_t, Table> rooms;
  std::map<Endpoint, KcpChannel> channels;
  uint64_t nextPlayerId;
  std::optional<int32_t> seed;  // of every room; without one each draws its own
  std::jthread thread;
};
