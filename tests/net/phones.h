// Several games, each a process with a network card of its own, and the air between them. For tests InOwnNetwork.
#pragma once
#include <cstdio>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "tests/net/own_network.h"
#include "tests/net/phone_orders.h"

struct Weather {
  int lossPercent = 0;  // of all packets, in each direction
  int jitterMs = 0;     // each is late by up to this, and may be overtaken
  int breakMs = 0;      // every ten seconds nothing at all gets through for so long
};

// A hub that hands every Ethernet frame to all other cards. The test itself is 10.0.0.100 on it.
class Air {
 public:
  static constexpr const char* ownAddress = "10.0.0.100";
  explicit Air(Weather weather = {});
  ~Air();
  void AddCard(int processId);  // "eth0" in the network of that process

 private:
  void Carry(std::stop_token stop);
  bool Loses() const;
  Weather weather;
  std::mutex lock;
  std::vector<int> ports;
  std::jthread thread;
};

// See phone.cpp for what it understands. Its player is called "Wick" and its number.
class RemotePhone {
 public:
  RemotePhone(Air& air, int number, const std::string& server = "", const std::string& saves = "");
  ~RemotePhone();

  std::string Ask(const std::string& line);
  int Count(const std::string& question) { return std::stoi(Ask(question)); }
  // These throw when they have waited in vain.
  void Await(const std::string& question, const std::string& answer = "1");
  // Until that question is answered with 1, anew after each time of patience.
  void Tap(const std::string& button, const std::string& outcome, double patience = 1.5);
  void Befall(Fate fate, const RemotePhone& player);

  void SetInReach(bool isInReach);  // of the air
  void Signal(int signal);
  void Kill(const std::string& savesTo);
  int Quit();  // its exit code

  const int number;

 private:
  int processId;
  FILE* channel;
  std::string folder;
};
