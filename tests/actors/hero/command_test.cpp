/*
 * Feeds commands to heroes frame by frame and checks when they work, which are ignored, and that
 * the same commands lead to the same battle. Local calls to LockStepUtil and entries written by
 * Receive both end up in GameData::frameInfos, from which the running frame takes its own. A
 * command reaches a hero through the uid in GameData::actorDatas, so every hero must be signed in
 * first. The recorded battle at the end puts all of this through 1500 frames twice.
 */
#include "actors/body/battle_util.h"
#include "actors/commands/lock_step_util.h"
#include "core/simulation/action_manager.h"
#include "map/grid/map_grid.h"
#include "net/room.h"
#include "tests/actors/fighter_fixture.h"

namespace {
class CommandTest : public FighterTest {
 protected:
  static constexpr uint64_t remoteId = 77;

  CommandTest() {
    FillTable<BuffCFG>(R"(
      Id  Type  Group  Duration  Interval  ParamValue1  ParamValue3  ParamValue4
      1   101   1      900       200       0            -            3_7
      2   103   2      700       0         300          3            200
      3   112   3      400       0         0            -            -)");
    Sign(hero, Room::uid);
  }
  // Every seventh column is a wall with a gap in every fifth row, so the foes have to find ways
  // around.
  static void PaveFloor() {
    for (int x = 0; x < 60; x++)
      for (int y = 0; y < 60; y++) MapManager::SetPathData({x, y}, x % 7 != 3 || y % 5 == 2);
  }
  uint64_t PlayRecorded();
  // Commands look for their hero by uid in this list. One who isn't signed gets none.
  static void Sign(Ptr<ActorPlayer> player, uint64_t uid) {
    player->actorData->uid = uid;
    GameData::actorDatas.Add(player->actorData);
  }
  ~CommandTest() override { GameData::actorDatas.Clear(); }

  // Writes a command straight into a frame, as if it had come over the net. The checks that
  // LockStepUtil makes before sending are passed over.
  static void Receive(int frame, uint64_t player, int type, std::initializer_list<int> values) {
    FrameInfo& info = GameData::frameInfos.GetOrAdd(frame);
    InputInfo& command = *info.add_input_infos();
    command.set_player_id(player);
    command.set_type(type);
    for (int value : values) command.add_values(value);
  }
};

}  // namespace

TEST_F(CommandTest, AloneTheyApplyInTheNextFrameInTheirOrder) {
  LockStepUtil::MoveState(1);
  // Directions are sent as whole thousandths, so -56'000 arrives as -56.
  LockStepUtil::MoveDirect(-56'000, 56'000);
  EXPECT_FALSE(hero->actorData->moveState);
  Run(1);
  EXPECT_TRUE(hero->actorData->moveState);
  EXPECT_EQ(hero->actorData->moveDirect, LVector2(-56, 56));
  // A frame's entry is removed once it has been applied.
  EXPECT_TRUE(GameData::frameInfos.IsEmpty());
}

TEST_F(CommandTest, OneThatIsSentWhileAFrameRunsBelongsToTheNext) {
  // The delay of 0.01 s ends inside the first frame of 0.033 s, so the command is given while that
  // frame is running.
  ActionManager::Instance().DelayDo(0.01_lf, [] { LockStepUtil::MoveState(1); });
  Run(1);
  EXPECT_FALSE(hero->actorData->moveState);
  Run(1);
  EXPECT_TRUE(hero->actorData->moveState);
}

TEST_F(CommandTest, WhatCannotBeAppliedIsIgnored) {
  Receive(1, remoteId, InputCode::MoveState, {1});  // nobody's
  Receive(1, Room::uid, 12345, {1});
  Receive(1, Room::uid, InputCode::MoveState, {});
  // Attack needs four values. With fewer it has to be dropped before any of them is read.
  Receive(1, Room::uid, InputCode::Attack, {1, 2});
  Receive(1, Room::uid, InputCode::Attack, {999'999, 0, 0, 0});  // no such skill
  Receive(1, Room::uid, InputCode::ReviveGiveUp, {});            // he lives
  Receive(1, Room::uid, InputCode::ReadyToNext, {});             // there is nowhere to go
  Run(1);
  const ActorData& record = *hero->actorData;
  EXPECT_FALSE(record.moveState || record.isGiveup || record.isReadyToNext || hero->skillBase);
  // Ignoring commands must not hold up the battle: the frame still ends, and the counter goes from
  // 1 to 2.
  EXPECT_EQ(GameLogic::gameLogicFrame, 2);
}

TEST_F(CommandTest, OnlyADeveloperWhoIsAloneKillsByCommand) {
  LockStepUtil::GMKillMonster();
  Run(1);
  GameData::isDeveloper = GameData::isMultPlayer = true;
  // Written straight into the frame, so that the refusal has to come from where commands are
  // applied and not only from where they are sent.
  Receive(2, Room::uid, InputCode::GMKillMonster, {});
  Run(1);
  EXPECT_FALSE(foe->actorData->isDead);
  GameData::isMultPlayer = false;
  LockStepUtil::GMKillMonster();
  Run(1);
  EXPECT_TRUE(foe->actorData->isDead);
}

TEST_F(CommandTest, WhoLeavesIsRemovedOnTheOtherPhones) {
  auto remote = Enter(Make<ActorPlayer>(room), heroId, CampType::Camp1, {1, 2});
  Sign(remote, remoteId);
  Receive(1, remoteId, InputCode::PlayerLeave, {});
  Receive(1, Room::uid, InputCode::PlayerLeave, {});
  Run(1);
  EXPECT_TRUE(remote->isRemove && remote->actorData->isLeave);
  // The player's own hero is only marked as gone, while the other one is also removed.
  EXPECT_TRUE(!hero->isRemove && hero->actorData->isLeave);
}

namespace {
// Two heroes follow recorded commands among foes who burn, slow and strike them; they fall and rise again.
uint64_t CommandTest::PlayRecorded() {
  // Both runs must begin alike, so objects, records, room and floor are all made anew.
  StartOver();
  GameData::actorDatas.Clear();
  room = Make<MapRoom>(RoomType::Normal, 0, 0);
  PaveFloor();
  List<Ptr<ActorPlayer>> heroes;
  for (uint64_t player : {Room::uid, remoteId}) {
    heroes.Add(Enter(Make<ActorPlayer>(room), heroId, CampType::Camp1, {heroes.Count() + 1, 2}));
    Sign(heroes.Last(), player);
  }
  List<Ptr<ActorBase>> foes;
  for (int i = 0; i < 40; i++) foes.Add(Enter(Make<ActorBase>(room), foeId, CampType::Monster, {1 + i % 8, 1 + i / 8}));
  GameData::isMultPlayer = true;
  // The commands come from a generator of their own with a fixed seed. They repeat in each run and
  // take nothing from the battle's random numbers.
  Random hand(5);
  uint64_t hash = 0;
  for (int frame = 1; frame <= 1500; frame++) {
    // Gives the frame an entry even when neither hero sends anything.
    GameData::frameInfos.GetOrAdd(frame);
    for (Ptr<ActorPlayer> player : heroes) {
      uint64_t uid = player->actorData->uid;
      if (hand.Range(0, 12) == 0) Receive(frame, uid, InputCode::MoveState, {hand.Range(0, 4) != 0});
      if (hand.Range(0, 6) == 0)
        Receive(frame, uid, InputCode::MoveDirect, {hand.Range(-80'000, 80'000), hand.Range(-80'000, 80'000)});
      // A number is drawn only while he is dead, so if two battles drift apart, their commands
      // soon differ as well.
      if (player->actorData->isDead && hand.Range(0, 90) == 0) Receive(frame, uid, InputCode::Revive, {0});
    }
    // Foes take turns over 40 frames and the heroes over 2. As 40 is even, a foe meets the same
    // hero each time: frame 43 pairs foe 3 with hero 1.
    Ptr<ActorBase> striker = foes[size_t(frame) % 40], struck = heroes[size_t(frame) % 2];
    striker->movement->MoveTo(struck->logicPosition);
    struck->ReduceHp(striker, "3_5|4_2", 3, {1, 1}, 0, "1|2|3", "100|100|100");
    striker->ReduceHp(struck, "3_9|2_3", 2, {1, 0}, 0, "1|2", "150|100");
    Run(1);
    // Multiplying by 31 makes the order count, and overflow of the unsigned number simply wraps.
    // HP is mixed in as well, so a difference in a single fighter shows.
    hash = hash * 31 + GameLogic::stateHash;
    for (Ptr<ActorBase> actor : BattleUtil::GetAllUnits(room)) hash = hash * 31 + actor->actorData->currHp;
  }
  // Makes sure that death and revival really took place, or equal hashes would say nothing about
  // them.
  EXPECT_GT(heroes[1]->actorData->reviveCount, 0u);
  return hash;
}
}  // namespace

TEST_F(CommandTest, ASecondBattleRunsLikeTheFirst) {
  uint64_t first = PlayRecorded();
  EXPECT_EQ(PlayRecorded(), first);
}
