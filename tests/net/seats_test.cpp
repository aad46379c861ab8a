// Whole battles, far longer than separate games could play them in a test: no rule may depend on whose phone it runs
// on.
#include "core/simulation/state_hash.h"
#include "map/rooms/map_room.h"
#include "net/room_notices.h"
#include "tests/net/net_fixture.h"
#include "tests/pilot/flight.h"
#include "tests/pilot/other_phone.h"
#include "tests/pilot/pilot.h"

namespace {
struct Recording {
  GameOldProto::RoomInfo room;
  std::vector<FrameInfo> frames;
  std::vector<uint64_t> hashes;
  std::vector<std::string> places;
};

// The first friend never falls, so that the others have somebody to haunt. All come to carry each item.
void HelpAlong() {
  if (Room::roomMode == RoomMode::Chicken) return;
  constexpr uint32_t firstItem = 201, itemCount = 12;
  for (Ptr<ActorData> player : GameData::actorDatas) {
    if (uint32_t frame = uint32_t(GameLogic::gameLogicFrame); frame % 200 == 0)
      player->itemId = firstItem + (frame / 200 + uint32_t(player->uid)) % itemCount, player->itemNum = 3;
    player->AddAttackByPercent = 2000;
    bool isKept = player->uid == 1 || GameLogic::gameLogicFrame % 300 == 0;
    if (isKept && !player->isDead) player->AddHp(player->maxHp);
  }
}

void TakeSeat(RealGame& game, const GameOldProto::RoomInfo& room, uint64_t uid) {
  Room::uid = uid;
  game.EnterHome();
  Room::roomInfo = room;
  Room::StartBattle();
}

Recording Record(int32_t mode, uint32_t seed, size_t mostFrames) {
  RealGame game(Views::None);
  GameLogic::StartBattle(seed);
  OwnEverything();
  Recording recording{RoomOf(mode, {1})};
  recording.room.set_random_seed(int32_t(seed));
  std::vector<Pilot> pilots;
  for (uint32_t id = 1; id <= 4; id++) {
    LocalData::userData->set_actorid((seed + id) % 7 + 1);
    if (id > 1) *recording.room.add_player_infos() = Wick(id);
    auto send = [](InputInfo input) { *GameData::frameInfos[GameLogic::gameLogicFrame].add_input_infos() = input; };
    pilots.emplace_back(id, seed + id, send).revives = int(id);
    pilots.back().isRestless = true;
  }
  TakeSeat(game, recording.room, 1);
  afterLogicFrame = [&] {
    recording.frames.push_back(GameData::frameInfos[GameLogic::gameLogicFrame]);
    recording.hashes.push_back(SharedState());
    recording.places.push_back(GameData::actorDatas[0]->mapRoom->mapResName);
    HelpAlong();
  };
  while (!GameData::isGameOver && recording.frames.size() < mostFrames) {
    GameData::frameInfos.GetOrAdd(GameLogic::gameLogicFrame).set_frame_id(GameLogic::gameLogicFrame);
    for (Pilot& pilot : pilots) pilot.Play();
    game.Picture();
  }
  afterLogicFrame = nullptr;
  return recording;
}

// A player with a screen, whose phone is always behind and in a hurry.
void ExpectSameFromSeat(const Recording& recording, uint64_t uid) {
  RealGame game(Views::Unseen);
  BecomeOtherPhone(game, uint32_t(uid));
  TakeSeat(game, recording.room, uid);
  size_t agreed = 0, run = 0;
  afterLogicFrame = [&] {
    if (agreed == run && SharedState() == recording.hashes[run]) agreed++;
    run++;
    HelpAlong();
  };
  for (size_t filed = 0; agreed == run && run < recording.frames.size() && !GameData::isGameOver; game.Picture()) {
    GameProtocol::FrameNotify notice;
    for (; filed < std::min(run + 20, recording.frames.size()); filed++)
      *notice.add_history_frames() = recording.frames[filed];
    RoomNotices::FileFrames(notice);
  }
  afterLogicFrame = nullptr;
  EXPECT_EQ(agreed, recording.frames.size())
      << "seed " << recording.room.random_seed() << ", mode " << Room::roomMode << ", seat " << uid << ": they part in "
      << recording.places.at(std::min(agreed, run - 1));
}
}  // namespace

// With SEED=5 in the environment that run is played to its end, and from every seat.
TEST(Seats, EveryPhoneComputesTheSameBattle) {
  const char* wanted = getenv("SEED");
  uint32_t seed = wanted ? uint32_t(atoi(wanted)) : 1;
  for (int32_t mode : {RoomMode::Story, RoomMode::Chicken, RoomMode::BattleBoss}) {
    Recording recording = Record(mode, seed, wanted ? 100'000 : 6000);
    for (uint64_t seat : {2, 3, 4})
      if (wanted || seat == 2 + seed % 3) ExpectSameFromSeat(recording, seat);
  }
}
