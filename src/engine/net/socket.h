// IPv4 sockets whose calls wait, and which any thread may close: whoever waits on one then wakes up at once.
#pragma once
#include <atomic>
#include <chrono>
#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>

struct SocketError : std::runtime_error {
  using runtime_error::runtime_error;
};

struct Endpoint {
  static constexpr uint32_t broadcast = 0xffffffff;

  uint32_t address = 0;  // 10.0.0.1 is 0x0a000001
  uint16_t port = 0;

  static std::optional<uint32_t> ParseIp(const std::string& ip);
  static std::optional<uint32_t> LookUp(const std::string& host);  // a name too, which can take seconds
  std::string Ip() const;
  auto operator<=>(const Endpoint&) const = default;
};

class Socket {
 public:
  using Timeout = std::chrono::milliseconds;
  static constexpr Timeout forever{-1}, noWait{0};

  Socket(const Socket&) = delete;
  void Close();
  bool IsClosed() const { return isClosed; }
  void SetBuffers(int bytes);

 protected:
  explicit Socket(int descriptor);
  ~Socket();  // only here is the descriptor given back, so no thread ever waits on somebody else's

  void Bind(uint16_t port);
  void SetOption(int level, int name, int value);
  bool Await(short events, Timeout timeout);  // false when the time is up or the socket is closed

  int descriptor;

 private:
  int alarm;  // readable once the socket is closed
  std::atomic<bool> isClosed = false;
};

struct Datagram {
  std::string bytes;
  Endpoint source;
};

class UdpSocket : public Socket {
 public:
  explicit UdpSocket(uint16_t port = 0);  // 0: any free one

  void SendTo(Endpoint target, std::string_view bytes);
  // To all in reach of any card: the system alone would choose one, and none without a default route.
  void Broadcast(uint16_t port, std::string_view bytes);
  std::optional<Datagram> Receive(Timeout timeout = forever);  // none when the time is up or the socket is closed
};

// What is written goes out without delay.
class TcpLink : public Socket {
 public:
  explicit TcpLink(Timeout sendTimeout);
  TcpLink(int accepted, Endpoint remote, Timeout sendTimeout);

  void Connect(Endpoint target, Timeout timeout = forever);
  Endpoint Remote() const { return remote; }
  // How long the other side may leave everything unanswered, even if nobody has anything to say.
  void EndAfterSilence(std::chrono::seconds silence);
  std::chrono::milliseconds Silence();  // so far; what is written doesn't begin it anew
  // Whole, before any other thread's bytes. After a failure the other end may have half of them.
  void Write(std::string_view bytes) { Write(bytes, sendTimeout); }
  void Write(std::string_view bytes, Timeout timeout);
  // Appends what comes within the time. False at the end of the stream.
  bool Read(std::string& buffer, size_t most, Timeout timeout = forever);

 private:
  Endpoint remote;
  Timeout sendTimeout;
  std::mutex sendLock;
};

class TcpListener : public Socket {
 public:
  explicit TcpListener(uint16_t port);

  // None when the time is up or the listener is closed.
  std::shared_ptr<TcpLink> Accept(Timeout sendTimeout, Timeout timeout = forever);
};
