// Every star of every trinket, worn through all that trinkets answer. Whatever he wears must make a difference there.
#include <gtest/gtest.h>

#include "actors/body/accessory_type.h"
#include "actors/body/battle_util.h"
#include "actors/run/drop_util.h"
#include "actors/run/game_util.h"
#include "data/tables/gear_tables.h"
#include "map/drops/drops.h"
#include "map/level/map_manager.h"
#include "scene/shops/scene_func_altar.h"
#include "scene/shops/scene_func_black_market.h"
#include "tests/scene/trap_room.h"
#include "tests/skills/yard.h"

namespace {
using Worn = List<Ptr<const AccessoryVo>>;

// Replaces everything he wears, so an empty list takes all of it off. The attributes must be
// worked out again, as they were made for the former list.
void PutOn(ActorPlayer& hero, const Worn& worn) {
  hero.actorData->accessorys = worn;
  hero.actorData->UpdatePlayerAttrs(false, true);
}

// He goes on attacking and walking, so that pauses, slowness and charging count.
void Fight(Yard& yard, uint32_t skillId) {
  ActorPlayer& hero = *yard.Hero();
  hero.SetMoveState(true);
  // Three attacks of twelve frames, let go in frames 11, 23 and 35. The last frame lets go too, so
  // no button stays pressed after the fight.
  for (int frame = 0; frame < 36; frame++) {
    hero.SetMoveDirect({80, 0});
    hero.StartAttack(skillId, 1, 2, 3);
    if (frame % 12 == 11) hero.StopAttack();
    yard.Run(1);
  }
  hero.SetMoveState(false);
}

// The dead are passed over, so the same foes can be struck again and again.
void StrikeAll(ActorPlayer& hero, const std::vector<Ptr<ActorMonster>>& foes, uint32_t skillId) {
  for (Ptr<ActorMonster> foe : foes)
    if (!foe->actorData->isDead) foe->ReduceHp(&hero, Yard::Row(skillId), LVector2::right, 0);
}

// Hits of every element, buffs, finds, a cage, need, wealth and a fall.
uint64_t HashOfBattle(Yard& yard, const Worn& worn) {
  constexpr uint32_t burn = 10101, mud = 11301, frost = 10401;
  // Opens with the same seed each time. Every battle then takes the same steps, and a hash can
  // differ only through what is worn.
  yard.Open();
  ActorPlayer& hero = *yard.Hero();
  ActorData& record = *hero.actorData;
  record.elements = {1, 2, 3};
  PutOn(hero, worn);
  Ptr<ActorPlayer> other = Yard::Friend(yard.At(-2, 0), yard.CurrentRoom());
  Ptr<ActorMonster> foe = yard.Dummy(2, 0), weak = yard.Dummy(3, 0), frozen = yard.Dummy(2, 1);
  // Dummies come without any weakness, so one has to be given for trinkets that ask for it.
  weak->actorData->weaknessAttrs.Add(1);
  frozen->AddBuff(foe, frost, certainBuffFigure);
  // Below the maximum there is room for healing and mana to show.
  record.currHp /= 2;
  record.currMp /= 2;
  foe->ReduceHp(&hero, "1_10_10", 1, LVector2::right, 0, "20101|10101", "100|999");
  MapRoom& room = *yard.CurrentRoom();
  room.roomType = RoomType::Cage;
  room.cageMonsterGroup = {"1031"};
  room.isCreate = false;
  room.EnterCreate(&hero);
  for (uint32_t berry : {101, 102, 103, 104})
    DropUtil::CreateDropItem(berry, 1, hero.logicPosition, yard.CurrentRoom());
  // Taken before he can pick any up, so that the end of the battle can check that all are gone.
  auto berries = Yard::All<DropH2E>();
  for (uint32_t buff : {burn, 10201u, 10301u, 10701u, 11101u, mud}) {
    hero.AddBuff(foe, buff, certainBuffFigure);
    yard.Run(6);
  }
  // Each element goes both ways in turn: one hit on him, then one from him on every foe still
  // alive.
  for (uint32_t element = 1; element <= 6; element++) {
    hero.ReduceHp(foe, Yard::Row(101000 + element), LVector2::right, 0);
    StrikeAll(hero, {foe, weak, frozen}, 101000 + element);
  }
  hero.ReduceHp(other, Yard::Row(101001), LVector2::right, 0);
  Fight(yard, 102012);
  Fight(yard, 103123);
  BattleUtil::UpgradeElementLevel(&hero, 1);
  hero.PickUpGoldCoin(300);
  // Next to nothing of his health, for what works only in need.
  record.currHp = 90;
  Fight(yard, 103123);
  StrikeAll(hero, {foe}, 101001);
  // With 1 health left, each newcomer falls to a single hit, which makes five kills in a row.
  for (int kill = 0; kill < 5; kill++) {
    Ptr<ActorMonster> next = yard.Dummy(3, 0);
    next->actorData->currHp = 1;
    StrikeAll(hero, {next}, 101001);
  }
  yard.Run(45);
  for (Ptr<DropH2E> berry : berries) EXPECT_TRUE(berry->isRemove);
  hero.DropDie(LVector2::zero);
  yard.Run(45);
  // The fall may have killed him; he is revived so that the last frames count a living hero again.
  if (record.isDead) hero.Revive();
  yard.Run(2);
  return yard.hash;
}

// Prices, drifting sand, what he is shown of foes, and the way to a boss.
std::string LookRound(TrapRoom& room, const Worn& worn) {
  std::ostringstream seen;
  room.Enter();
  PutOn(*room.Hero(), worn);
  room.Record().goldCoin = 1000;
  room.Put<SceneFuncAltar>("altar", 5, 0)->sceneFuncAltarItem1->Use(*room.Hero());
  seen << room.Record().goldCoin << " ";
  room.Put("market", -5, 0);
  SceneFuncBlackMarket::blackMarketItemList[0]->Use(*room.Hero());
  seen << room.Record().goldCoin << " ";
  // Put on again, so that whatever the two purchases changed in what he wears has no part in the
  // rest.
  PutOn(*room.Hero(), worn);
  room.Put("sandUp");
  room.StepOn(0, 0, 5);
  // The raw number behind the fraction, so that even the smallest difference in the drift shows.
  seen << room.Hero()->logicPosition.y._val << " ";
  Ptr<ActorBase> foe = room.Spawn(1001, TrapRoom::Place(3, 3));
  foe->UpdateHp();
  // Counted right before the foe's skill and again right after, with no frame between, so the
  // difference is what the skill itself put into the scene.
  size_t effects = SceneTree::Current()->Children().size();
  SkillUtil::UseSkill(foe, Make<SkillData>(*foe->actorData->skills[0]), false);
  seen << foe->headBar->showHp << SceneTree::Current()->Children().size() - effects << " ";
  // With 1 health left, any healing on the way to the boss shows in the last number.
  room.Record().currHp = 1;
  MapManager::EnterRoguelikeBoss(1, 1, 1);
  room.Wait(0.5f);
  seen << ClientData::actorData->currHp;
  return seen.str();
}
}  // namespace

// Two sieves: a star whose battle has the same hash as a bare one must change what is seen in
// LookRound. The idle trinket proves both sides first: if merely wearing something made a
// difference, every star would pass.
TEST(TrinketSweep, EachStarMakesADifference) {
  AccessoryVo idle{.Type = AccessroyType::IceGround};  // of a kind that no rule asks for
  std::vector<std::string> unnoticed;                  // in battle
  {
    // This yard has a block of its own, so it is gone before the trap room is built.
    Yard yard(Views::None);
    uint64_t bare = HashOfBattle(yard, {});
    EXPECT_EQ(HashOfBattle(yard, {&idle}), bare);
    for (const AccessoryVo& star : AccessoryCFG::items) {
      SCOPED_TRACE(testing::Message() << "trinket " << star.Id << ", star " << star.Level);
      // Kept by its key, such as 46301_0, with which the row is found again below.
      if (HashOfBattle(yard, {&star}) == bare) unnoticed.emplace_back(TableKey(star.Id, star.Level));
    }
  }
  // Needs views, since LookRound reads the head bar and counts nodes of the scene.
  TrapRoom room(Views::Unseen);
  std::string bare = LookRound(room, {});
  EXPECT_EQ(LookRound(room, {&idle}), bare);
  for (const std::string& star : unnoticed) EXPECT_NE(LookRound(room, {&AccessoryCFG::items[star]}), bare) << star;
}

TEST(Trinkets, AMittHalvesFireUntilItIsTakenOff) {
  constexpr uint32_t mitt = 46301, button = 40101;
  Yard yard(Views::None);
  yard.Open();
  ActorPlayer& hero = *yard.Hero();
  ActorData& record = *hero.actorData;
  record.allUnlockAccessorys = {mitt, button};
  Ptr<ActorMonster> foe = yard.Dummy(2, 0);
  // The health that one and the same hit of fire costs him, to be compared with and without the
  // mitt.
  auto burnt = [&] {
    uint32_t before = record.currHp;
    hero.ReduceHp(foe, Yard::Row(101001), LVector2::right, 0);
    return before - record.currHp;
  };
  uint32_t whole = burnt();
  for (const char* moment : {"found while nothing hurts him", "after another death"}) {
    hero.KillActor(nullptr);
    hero.Revive();
    // Only when the buff is missing, so that he never gets a second mitt on top of a working one.
    if (!hero.HasBuffType(BuffType::DefendAttrDamagePer)) GameUtil::GetItem(&hero, mitt, 1);
    yard.Run(110);
    // Halves are rounded down: a hit of 101 has to become 50.
    EXPECT_EQ(burnt(), whole / 2) << moment;
  }
  AccessoryVo worn = AccessoryCFG::items["46301_0"];
  // Changed in a copy, so the table keeps its own group. Taking the button must then push out the
  // mitt and its halving with it, and the hit is whole again.
  worn.Group = AccessoryCFG::items["40101_0"].Group;  // so that he can't wear both
  record.accessorys = {&worn};
  GameUtil::GetItem(&hero, button, 1);
  EXPECT_EQ(burnt(), whole);
}
