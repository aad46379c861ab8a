// A connection over KCP, the same at both ends. One thread uses it.
//
// Every datagram begins with its kind: 1 reliable, followed by KCP segments; 2 unreliable, which is dropped unread.
// Every reliable message begins with what it is:
//   1 hello     each end's first; who gets it is connected. The caller draws the conversation number, and the other end
//               learns it from the first datagram.
//   2 sign of life, once a second
//   3 data      the rest of the message
//   4 goodbye
// Ten seconds without a datagram of the conversation end the connection, also for who slept through them. So does a
// dead link.
#pragma once
#include "engine/net/kcp.h"
#include "engine/net/socket.h"

class KcpChannel {
 public:
  struct Handlers {
    std::function<void()> onConnected;
    std::function<void(std::string_view message)> onData;
    std::function<void(const std::string& kind, const std::string& message)> onError;  // it is closed then
  };

  KcpChannel(UdpSocket& socket, Endpoint peer, uint32_t conversation, Handlers handlers, uint32_t now = Now());
  KcpChannel(const KcpChannel&) = delete;

  static uint32_t Now();  // ms
  static std::optional<uint32_t> ConversationOf(std::string_view datagram);

  void Input(const Datagram& datagram, uint32_t now = Now());  // calls the handlers
  void Update(uint32_t now = Now());
  void Send(std::string_view message);  // nothing unless it is connected
  void Disconnect();

  bool IsConnected() const { return state == State::Connected; }
  bool IsClosed() const { return state == State::Closed; }

 private:
  enum class State { Connecting, Connected, Closed };
  void Take(std::string_view message);
  void Fail(const std::string& kind, const std::string& message);

  Endpoint peer;
  Handlers handlers;
  Kcp kcp;
  State state = State::Connecting;
  uint32_t lastHeard, lastSignOfLife;
};
