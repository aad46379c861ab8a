// The real game at home in this process, with sockets, for peers that a test writes by hand.
#pragma once
#include <gtest/gtest.h>
#include <malloc.h>

#include <random>

#include "actors/commands/lock_step_util.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"
#include "core/simulation/constants.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/version.h"
#include "data/tables/string_util.h"
#include "engine/ui/text.h"
#include "net/lan/lan_server.h"
#include "net/online/network_helper.h"
#include "net/room.h"
#include "tests/expect_error.h"
#include "tests/net/own_network.h"
#include "tests/ui/menu_play.h"
#include "ui/framework/window_manager.h"
#include "ui/windows/make_sure_view.h"

using namespace std::chrono_literals;
using namespace std::string_literals;

struct GameAtHome : RealGame {
  explicit GameAtHome(bool isLan) : RealGame(Views::Unseen) {
    NetworkHelper::IsLan = isLan;
    EnterHome(true);
    EventSystem::AddEvent(EventType::ShowMsg, {this, &GameAtHome::NoteToast});
  }
  ~GameAtHome() {
    EventSystem::RemoveEvent(EventType::ShowMsg, {this, &GameAtHome::NoteToast});
    Room::Forget();
    GameData::isMultPlayer = GameLogic::isStartPause = false;
    NetworkHelper::players.clear();
  }

  // Pictures follow each other in about real time.
  bool Until(const std::function<bool()>& isTrue, double seconds = 20) {
    return Eventually([&] { return TimedPicture(), isTrue(); }, seconds);
  }
  void TimedPicture() {
    auto start = std::chrono::steady_clock::now();
    Picture();
    slowestPicture = std::max<double>(slowestPicture, (std::chrono::steady_clock::now() - start) / 1.0s);
  }
  void Pass(double seconds) {
    Until([] { return false; }, seconds);
  }
  static bool Shows(const std::string& key) { return WindowManager::Instance()->HasWindow(key); }
  static std::string Question() { return SceneTree::Find<MakeSureView>()->node->FindDeep("desc")->Get<Text>()->text; }
  bool Toasted(const char* key, const std::string& name = "") {
    return std::erase(toasts, StringUtil::replace(LanguageManager::GetText(key), {name})) > 0;
  }
  void NoteToast(const EventData& event) { toasts.push_back(event.data.Get<Notice>().text); }
  std::vector<std::string> toasts;
  double slowestPicture = 0;  // seconds
};

// On a local network of five addresses.
struct LanGame : GameAtHome {
  LanGame() : GameAtHome(true) {
    AddLocalAddresses();
    LanClient::isUnplugged = false;
    Room::lanClient->Start();
  }
  static void Host(int32_t mode) {
    Room::CreateRoom(mode);
    Room::roomInfo->set_random_seed(testSeed);
  }
};

inline GameOldProto::PlayerInfo Wick(uint64_t id, const std::string& name = "Friend") {
  GameOldProto::PlayerInfo player = ClientData::GetPlayerInfo();
  player.set_player_id(id);
  player.set_nick_name(name);
  return player;
}

// The first one hosts.
inline GameOldProto::RoomInfo RoomOf(int32_t mode, std::initializer_list<uint64_t> members) {
  GameOldProto::RoomInfo room;
  room.set_room_mode(mode);
  room.set_room_id(123456);
  room.set_random_seed(testSeed);
  room.set_host_id(*members.begin());
  room.set_app_version(applicationVersion);
  for (uint64_t id : members) *room.add_player_infos() = Wick(id);
  return room;
}

template <class Message>
Message WithRoom(const GameOldProto::RoomInfo& room) {
  Message message;
  *message.mutable_room_info() = room;
  return message;
}

inline InputInfo Command(uint64_t player, int32_t code, std::initializer_list<int32_t> values = {}) {
  InputInfo input;
  input.set_player_id(player);
  input.set_type(code);
  for (int32_t value : values) input.add_values(value);
  return input;
}

inline GameProtocol::FrameNotify Frames(int first, int last) {
  GameProtocol::FrameNotify notice;
  for (int id = first; id <= last; id++) notice.add_history_frames()->set_frame_id(id);
  return notice;
}

template <class Message = GameProtocol::RoomPlayerLeaveNotify>
Message LeaveOf(uint64_t player, const std::string& name = "Friend") {
  Message message;
  message.set_player_id(player);
  message.set_nick_name(name);
  return message;
}

// The same in every run, so that what it breaks can be broken again.
class Vandalism {
 public:
  std::string Noise(size_t mostBytes) {
    std::string bytes(chance() % mostBytes, 0);
    for (char& byte : bytes) byte = char(chance());
    return bytes;
  }
  // Mostly a little, now and then as much as a datagram holds.
  std::string Blast() { return Noise(chance() % 20 ? 300 : 60'000); }
  // The same bytes with a few of them changed.
  std::string Damaged(std::string bytes) {
    for (int i = 0; i < 3 && !bytes.empty(); i++) bytes[chance() % bytes.size()] = char(chance());
    return bytes;
  }

 private:
  std::mt19937 chance;
};

inline std::set<std::filesystem::path> Threads() {
  return {std::filesystem::directory_iterator("/proc/self/task"), {}};
}

// There only under a sanitizer, which keeps a heap of its own.
extern "C" [[gnu::weak]] size_t __sanitizer_get_current_allocated_bytes();

inline long KilobytesAllocated() {
  if (__sanitizer_get_current_allocated_bytes) return long(__sanitizer_get_current_allocated_bytes() >> 10);
  return long((mallinfo2().uordblks + mallinfo2().hblkhd) >> 10);
}

// What a wave leaves behind would show in both of two stretches, what the game loads meanwhile shows in one. With
// WAVES=200 in the environment they are longer, and the figures are printed.
inline void ExpectNothingKept(const std::function<void()>& wave) {
  constexpr int fewestWaves = 3;
  auto kilobytesAfter = [&](int waves) {
    long least = LONG_MAX;  // what is still under way doesn't count
    for (int left = waves; left > 0 && !testing::Test::HasFatalFailure(); left--) {
      wave();
      if (left <= fewestWaves) least = std::min(least, KilobytesAllocated());
    }
    return least;
  };
  int waves = getenv("WAVES") ? atoi(getenv("WAVES")) : fewestWaves;
  long first = kilobytesAfter(fewestWaves), second = kilobytesAfter(waves), third = kilobytesAfter(waves);
  if (getenv("WAVES")) std::printf("%ld, %ld and %ld kB\n", first, second, third);
  EXPECT_LT(std::min(second - first, third - second), 250);
}
