// A boss in his real room, against heroes who live through everything.
#pragma once
#include "actors/body/battle_codes.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/client_data.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "monsters/actor_boss.h"
#include "net/room.h"
#include "skills/skill_base.h"
#include "tests/battle_game.h"
#include "ui/windows/loading.h"

// Sets up a battle in the real room of one boss and steps it frame by frame for the tests. Open
// enters the room and returns once the boss is there; Begin also speaks to him and waits until the
// heroes may move. Time passes through Play, on which Until and Wound are built, so the afterFrame
// hook runs in them too. The table of bouts ties each boss to his world and room.
struct Bout {
  uint32_t boss, world;
  std::string room;
  // Rooms named otherwise are entered directly by name, and no door to the next world is expected
  // in them.
  bool HasExit() const { return !room.ends_with("miniboss"); }
};
inline const Bout bouts[] = {
    {1900, 1, "W1_boss1"},    {1910, 1, "W1_boss2"},    {2900, 2, "W2_boss1"},    {2910, 2, "W2_boss2"},
    {3900, 3, "W3_boss1"},    {3910, 3, "W3_boss2"},    {4900, 4, "W4_boss1"},    {4910, 4, "W4_boss2"},
    {5900, 5, "W5_boss1"},    {6900, 6, "W6_boss1"},    {7900, 7, "W7_boss1"},    {8900, 8, "W8_boss1"},
    {9900, 9, "W9_boss1"},    {99900, 99, "W99_boss1"}, {2101, 2, "W2_miniboss"}, {5201, 5, "W5_miniboss"},
    {7101, 7, "W7_miniboss"},
};

class BossRing : public BattleGame {
 public:
  using BattleGame::BattleGame;
  static constexpr int second = 30;  // logic frames, nearly

  Ptr<ActorMonster> boss;
  // It stays set from one battle to the next, so whoever sets it clears it before the locals it
  // captures are gone.
  std::function<void()> afterFrame;

  // Returns in the boss's first frame.
  template <class Boss = ActorMonster>
  Ptr<Boss> Open(uint32_t bossId, int heroes = 1) {
    // The result is used unchecked, so the id must stand in the table.
    const Bout& bout = *std::find_if(std::begin(bouts), std::end(bouts), [&](auto& b) { return b.boss == bossId; });
    uint32_t seed = 1;
    // The seed decides which room comes up, so seeds 1 to 29 are tried until it is the wanted one.
    // A room entered by name needs one try.
    do Enter(bout, heroes, seed++);
    while (bout.HasExit() && CurrentRoom()->mapResName != bout.room && seed < 30);
    // Wounds() counts what is missing from this million.
    for (Ptr<ActorData> hero : GameData::actorDatas) hero->currHp = hero->maxHp = 1'000'000;
    if (!Until(second, [&] { return bool(boss = As<ActorMonster>(Find(bossId))); }))
      throw std::runtime_error(bout.room + " has no boss " + std::to_string(bossId));
    return As<Boss>(boss);
  }
  // The same, until the heroes are free.
  template <class Boss = ActorMonster>
  Ptr<Boss> Begin(uint32_t bossId, int heroes = 1) {
    Ptr<Boss> opened = Open<Boss>(bossId, heroes);
    Speak();
    Play(second);
    // The answer is dropped: heroes who are still held after this time are handed to the test as
    // they are.
    Until(15 * second, [&] { return AreHeroesFree(); });
    return opened;
  }
  static void Speak() { EventSystem::DispatchEvent(EventType::TalkBoss); }

  void Play(int frames) {
    for (int i = 0; i < frames; i++) {
      GameData::frameInfos.GetOrAdd(GameLogic::gameLogicFrame);  // in the place of a relay
      for (Ptr<ActorData> hero : GameData::actorDatas)
        if (hero->isDead) hero->actorBase->Revive();  // out of a hole
      Run(1);
      if (afterFrame) afterFrame();
    }
  }
  // The condition is asked before each frame and once more for the answer, so it runs twice on the
  // last frame. A condition that changes something must bear that; one that already holds costs no
  // frame.
  bool Until(int mostFrames, const std::function<bool()>& holds) {
    for (int i = 0; i < mostFrames && !holds(); i++) Play(1);
    return holds();
  }

  Ptr<ActorBase> Find(uint32_t actorId) const {
    for (Ptr<ActorBase> foe : Foes())
      if (foe->actorData->cfgId == actorId) return foe;
    return nullptr;
  }
  // Healing lowers the sum, so it tells what is missing now and not all that was ever dealt.
  static uint32_t Wounds() {
    uint32_t sum = 0;
    for (Ptr<ActorData> hero : GameData::actorDatas) sum += hero->maxHp - hero->currHp;
    return sum;
  }
  static bool AreHeroesFree() {
    for (Ptr<ActorData> hero : GameData::actorDatas)
      if (hero->isForbid || hero->isImmune) return false;
    return true;
  }

  // Exactly so much, as nobody's bonus changes it.
  static void Hit(Ptr<ActorBase> foe, uint32_t damage) { foe->ReduceHpValue(nullptr, damage); }
  // Down to this share of his health or a little less, as soon as he can be hurt.
  bool Wound(int percent) {
    const ActorData& record = *boss->actorData;
    // With maxHp 1000 and 25 percent this is 250. At 100 percent it is maxHp, so Wound returns
    // without a hit.
    uint32_t left = record.maxHp * uint32_t(percent) / 100;
    return Until(90 * second, [&] {
      // At 255 of 1000 with 250 wanted, the hit is 100 and not 5, which is the "little less". What
      // a shield swallows is made up for by another hit in the next frame.
      if (!record.isImmune && record.currHp > left) Hit(boss, std::max(record.currHp - left, 100u));
      return record.currHp <= left;
    });
  }

 protected:
  // A room without a mode leaves the choice of the map to us.
  static void Gather(int heroes, uint32_t seed) {
    // The room info exists only while StartBattle reads it and is reset right after.
    GameOldProto::RoomInfo& room = Room::roomInfo.emplace();
    room.set_room_mode(0);
    room.set_random_seed(seed);
    for (int i = 0; i < heroes; i++) {
      auto& member = *room.add_player_infos() = ClientData::GetPlayerInfo();
      // All are copies of our own player, told apart by ids that count up from ours; the first is
      // ourselves.
      member.set_player_id(Room::uid + uint64_t(i));
    }
    Room::StartBattle();
    Room::roomInfo.reset();
    Room::roomMode = RoomMode::Story;
  }

 private:
  void Enter(const Bout& bout, int heroes, uint32_t seed) {
    MapManager::Clear();
    GameLogic::isStartPause = GameData::isMultPlayer = false;
    if (heroes == 1) {
      GameLogic::StartBattle(seed);
      ClientData::Init(true);
    } else {
      Gather(heroes, seed);
    }
    if (bout.HasExit()) MapManager::EnterRoguelikeBoss(bout.world, 1, 4);
    else MapManager::EnterTestRoom(bout.room);
    for (int i = 0; i < 600 && GameLogic::isPause; i++) Picture();
    GameLogic::isPause.Set(true, this);  // with and without a cover that fades, the battle begins at the same frame
    for (int i = 0; i < 600 && Loading::Instance && Loading::Instance->node->IsActive(); i++) Picture();
    GameLogic::isPause.Set(false, this);
    // Cleared last, so the number of pictures that loading took leaves no trace when two fights
    // are compared.
    hash = 0;
  }
};
