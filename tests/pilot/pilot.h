// Plays one hero, about as well as somebody in his first hour. He reads the battle, changes nothing of it and draws
// nothing from its generator: all that he does is a player's command.
//   Pilot pilot(Room::uid);
//   ... once a picture: pilot.Play();
#pragma once
#include <random>
#include <unordered_map>

#include "actors/commands/lock_step_util.h"
#include "actors/hero/actor_player.h"
#include "tests/pilot/ways.h"

class Pilot {
 public:
  using Send = std::function<void(InputInfo)>;

  // Without `send` his commands take the local player's road.
  explicit Pilot(uint64_t uid, uint32_t seed = 1, Send send = {});

  bool isRestless = false;  // tries his item once a second, wherever he is
  bool onlyHeals = false;   // in the arena he fights nobody
  int revives = 1'000'000;  // left to him; without one he gives up among friends, and stays down alone

  void Play();  // acts once in a logic frame, however often it is called
  const std::string& Doing() const { return doing; }

 private:
  void Command(int32_t code, std::initializer_list<int32_t> values = {});
  void UseChoice() { Command(InputCode::ProcessEvent, {int(record->choices)}); }
  bool OneIn(uint32_t count) { return chance() % count == 0; }
  void BeginMap();
  void AnswerDeath();
  void Haunt();

  // What he may be busy with, the most urgent first. Each one says whether there was something to do.
  bool Fight(Ptr<ActorBase> foe);
  bool Gather();
  bool Explore();
  bool Leave();
  bool Ride();

  void WalkAwayAndHeal();
  void CatchSpark();
  void ShunPoison();
  Ptr<ActorBase> NearestFoe(bool isInHisRoom);
  bool Wants(Ptr<BaseObject> thing) const;
  bool Use(Ptr<BaseObject> thing);
  bool HasPatienceWith(Ptr<BaseObject> thing, uint32_t state, int frames);

  // His legs.
  bool Approach(const void* goal, const std::function<bool(Cell)>& suits);
  Vec2 AwayFrom(Vec2 place) const;  // zero when he is cornered
  bool Dares();
  void Steer();

  // His hands.
  void Attack(const List<uint32_t>& elements);  // at his aim
  List<uint32_t> ChooseElements(const ActorData& foe);
  std::optional<SkillData> SkillOf(const List<uint32_t>& elements) const;
  float ReachOf(const List<uint32_t>& elements) const;
  bool CanFreeze() const;
  void HoldAttack();
  void HelpHimself();
  void DrinkInNeed();

  uint64_t uid;
  Send send;
  std::mt19937 chance;
  std::string doing;

  Ptr<ActorPlayer> hero;
  Ptr<ActorData> record;
  Vec2 here;
  int now = -1;  // logic frame
  int waitsUntil = 0;
  int breaksOutUntil = 0;  // he holds his fire and runs, for a foe is too near to be hit

  struct Effort {
    uint32_t state = 0;  // of the thing, when he last got somewhere with it
    int frames = 0, restsUntil = 0;
  };
  std::unordered_map<Ptr<BaseObject>, Effort> efforts;
  Ptr<ActorBase> prey;  // he stays with him, also from room to room
  bool maySwapElement = false, maySwapItem = false;
  uint32_t gateChoice = 0, syrupsDrunk = 0;

  Ways ways;
  Dangers dangers;
  std::vector<Cell> way;  // the next cell is the last
  const void* wayGoal = nullptr;
  int wayUntil = 0;
  std::unordered_map<const void*, int> hopeless;  // goals without a way, and when he looks for one again
  Vec2 wanted, steered;                           // directions, or zero
  Vec2 stuckAt, detour, keptAt;
  int stuckSince = 0, detourUntil = 0, keptSince = 0, daresUntil = 0;
  int clearAt = 0;  // when his hero last knew left from right

  Vec2 aim;
  int releaseAt = 0;    // 0: the button is up
  float heldReach = 0;  // of the skill that he holds
};
