// Rules of monsters that the sweep can't judge: exact cases, and the ways in which a room could stay shut for ever.
#include "actors/body/battle_util.h"
#include "actors/hero/ghost_soul.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/item_tables.h"
#include "engine/animation/animator.h"
#include "map/drops/drops.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "monsters/behaviour/behavior_tree.h"
#include "monsters/kinds/chickens.h"
#include "monsters/kinds/mage.h"
#include "monsters/kinds/merchant.h"
#include "monsters/skills/elite_skills.h"
#include "monsters/skills/lasting.h"
#include "scene/shops/scene_func_black_market.h"
#include "scene/traps/nests.h"
#include "skills/projectiles/homing.h"
#include "tests/monsters/monster_pit.h"

namespace {
// Sets up exact situations in the pit and checks what one rule makes of them. Its room is opened
// before each test, and tests that try several cases open it again between them. Most actors are
// puppets, who are held but still cast what a test gives them through SkillUtil; those who come
// straight from the pit act by themselves. The pit has unseen views, so that tests can also ask
// about drawn things and animations.
class MonsterTest : public testing::Test {
 protected:
  MonsterTest() { pit.Open(); }

  template <class Thing>
  static int CountOf() {
    return MonsterPit::All<Thing>().Count();
  }
  // One who does nothing of his own accord.
  Ptr<ActorMonster> Puppet(uint32_t id, int x, int y) {
    Ptr<ActorMonster> puppet = pit.Put(id, x, y);
    // The fixture itself is named as the holder, which keeps this hold apart from those that
    // skills lay on the same actor.
    puppet->SetForbid(true, false, this);
    return puppet;
  }
  // A helper of the hero's side without a master, held like a puppet: a second target besides the
  // hero.
  Ptr<ActorBase> Ally(int x, int y) {
    Ptr<ActorBase> ally = ActorFactory::CreateActor(601, pit.At(x, y), CampType::Camp1, pit.CurrentRoom());
    ally->SetForbid(true, false, this);
    return ally;
  }
  // Begins from a real row, so that the columns a test doesn't care about have usable values, and
  // changes only what selects the skill's class.
  static Ptr<SkillData> Skill(uint32_t type, uint32_t subType) {
    Ptr<SkillData> skill = MonsterPit::Row(1001);
    skill->SkillType = type;
    skill->SkillSubType = subType;
    return skill;
  }
  // The condition is asked before the first frame, so a skill that is over at once passes without
  // time going by. A skill that hangs fails here after 300 frames, which for some tests is the
  // whole point.
  void CastToTheEnd(Ptr<ActorBase> caster, Ptr<SkillData> skill) {
    SkillUtil::UseSkill(caster, skill, false);
    EXPECT_TRUE(pit.RunUntil(300, [&] { return !caster->skillBase; }));
  }
  // Looks only at the death flag. One who was taken out by Kill or removed by a skill still counts
  // as living, and several tests rely on that difference.
  bool Lives(Ptr<ActorBase> actor) const { return !actor->actorData->isDead; }

  MonsterPit pit{Views::Unseen};
};

// The ally is one cell away and the hero more than four, so the ally comes first. Once he is gone
// the search fails at first, and finds the hero only after a good second.
TEST_F(MonsterTest, HuntsTheNearestAndForgetsOneWhoWasRemoved) {
  Ptr<ActorBase> ally = Ally(-4, 1);
  Ptr<ActorMonster> monster = Puppet(1001, -4, 2);
  ASSERT_TRUE(monster->FindTarget());
  EXPECT_EQ(monster->targetObject, ally);
  ally->Kill();
  EXPECT_FALSE(monster->FindTarget());
  pit.Run(31);
  monster->FindTarget();
  EXPECT_EQ(monster->targetObject, pit.Hero());
}

TEST_F(MonsterTest, ABlowUnderWayDoesNotKillOneWhoWasRemoved) {
  Ptr<ActorBase> ally = Ally(-4, 1);
  ally->actorData->currHp = 1;
  Ptr<ActorMonster> monster = pit.Put(1001, -4, 2);
  ASSERT_TRUE(pit.RunUntil(10, [&] { return bool(monster->skillBase); }));
  // Kill takes him out without marking him dead. If the blow still reached him, his single point
  // of life would go and the flag with it.
  ally->Kill();
  pit.Run(60);
  EXPECT_TRUE(Lives(ally));
}

// Some draw a beat so quick that they never get to walk.
TEST_F(MonsterTest, EverySergeantGetsAtTheHero) {
  // The beat depends on the seed, so twelve of them are tried, with 20 seconds for each.
  for (uint32_t seed = 1; seed <= 12; seed++) {
    pit.Open(seed);
    pit.Put(8002, -5, 3);
    EXPECT_TRUE(pit.RunUntil(600, [&] { return pit.HeroWounds() > 0; })) << seed;
  }
}

TEST_F(MonsterTest, SomeRunAboutInFlamesInsteadOfFighting) {
  constexpr uint32_t aflame = 10101;
  // All four have to leave their place while they burn, but only the first may begin a skill
  // within 100 frames.
  for (auto [id, fightsOn] : {std::pair{1001u, true}, {1003u, false}, {1004u, false}, {2005u, false}}) {
    pit.Open();
    Ptr<ActorMonster> monster = pit.Put(id, -4, 3);
    monster->AddBuff(pit.Hero(), aflame, certainBuffFigure);
    EXPECT_EQ(pit.RunUntil(100, [&] { return bool(monster->skillBase); }), fightsOn) << id;
    EXPECT_NE(monster->logicPosition, pit.At(-4, 3)) << id;
  }
}

TEST_F(MonsterTest, RemembersForThreeSecondsWhoStruckItFromAfar) {
  // The hero stands 22 cells across and 8 down from the monster, too far for it to notice him by
  // itself.
  pit.Hero()->SetPosition(pit.At(13, -4));
  Ptr<ActorMonster> monster = Puppet(1005, -9, 4);
  EXPECT_FALSE(monster->FindTarget());
  pit.Hit(monster, 1);
  // After 31 frames, about one second, the hit is still remembered. After 93 in all, just over
  // three, it is forgotten.
  pit.Run(31);
  EXPECT_TRUE(monster->FindTarget());
  pit.Run(62);
  EXPECT_FALSE(monster->FindTarget());
}

TEST_F(MonsterTest, AMarksmanKeepsAwayButWithinHisReach) {
  Ptr<ActorMonster> marksman = Puppet(1001, 1, 0);
  marksman->targetObject = pit.Hero();
  // A puppet chooses no skill of its own, so the one whose reach counts is set by hand.
  marksman->actorData->currSkillData = marksman->actorData->skills[0];
  auto distance = [&] { return LVector2::Distance(marksman->logicPosition, pit.Hero()->logicPosition); };
  marksman->MoveAvoid(distance(), 1);
  EXPECT_TRUE(pit.RunUntil(200, [&] { return marksman->movement->arrive; }));
  // He begins one cell away, at 0.2, and has to stop between 0.7 and 1, the limit he was given.
  EXPECT_GE(distance(), 0.7_lf);
  EXPECT_LE(distance(), 1);
}

TEST_F(MonsterTest, WalksRoundHoleAndWall) {
  // In each pair the monster begins at the first cell and the hero stands at the second, with the
  // obstacle between them. A wound within ten seconds proves that a way round was found.
  for (auto [from, to] : {std::pair{LVector2Int(-10, -2), LVector2Int(-3, -2)}, {{7, -4}, {1, -4}}}) {
    pit.Open();
    pit.Hero()->SetPosition(pit.At(to.x, to.y));
    pit.Put(1001, from.x, from.y);
    EXPECT_TRUE(pit.RunUntil(300, [&] { return pit.HeroWounds() > 0; })) << from;
  }
}

TEST_F(MonsterTest, WhoHasChargedIntoARockComesOutAndGoesOn) {
  Ptr<ActorMonster> ram = pit.Put(1002, -8, 0);
  // Makes sure that the cell really is blocked; on open ground the rest would prove nothing.
  ASSERT_FALSE(MapManager::CanWalk(ram->logicPosition));
  EXPECT_TRUE(pit.RunUntil(60, [&] { return MapManager::CanPath(ram->logicPosition); }));
  EXPECT_TRUE(pit.RunUntil(300, [&] { return pit.HeroWounds() > 0; }));
}

TEST_F(MonsterTest, OnlyWhatWasNotSummonedLeavesLoot) {
  Ptr<ActorBase> master = Puppet(1101, -4, 2);
  Ptr<ActorBase> pet = ActorFactory::CreateActor(1101, pit.At(-4, 3), CampType::Monster, pit.CurrentRoom(), master);
  // No frame runs between the counts, so an object more can only be what the death left behind.
  int before = GameData::baseObjects.Count();
  pet->DamageDie();
  EXPECT_EQ(GameData::baseObjects.Count(), before);
  master->DamageDie();
  EXPECT_GT(GameData::baseObjects.Count(), before);
}

TEST_F(MonsterTest, EachKillInTheOrderedWorldRaisesTheChanceOfItsGoods) {
  GameOldProto::UserData& profile = *LocalData::userData;
  // Sets the world, the order and the chance reached so far, lets one monster die there and
  // returns the new chance.
  auto rateAfterKill = [&](uint32_t world, uint32_t order, uint32_t rate) {
    MapManager::currWorld = world;
    profile.set_rewardoffertaskid(order);
    profile.set_rewardoffertaskrate(rate);
    Puppet(1001, -4, 2)->DamageDie();
    return profile.rewardoffertaskrate();
  };
  const RewardOfferVo& order = RewardOfferCFG::items[1];
  // Order 1 gains nothing from a kill in world 2.
  EXPECT_EQ(rateAfterKill(2, 1, 0), 0u);
  EXPECT_EQ(rateAfterKill(1, 201, 0), 0u);  // that one asks for a boss
  EXPECT_EQ(rateAfterKill(1, 1, 0), order.KillAddRate);
  // At 10000 the goods are certain to drop, and the chance falls back to its base. The dropped
  // item is then the newest object.
  EXPECT_EQ(rateAfterKill(1, 1, 10000), order.BaseRate);
  Ptr<DropItem> last = As<DropItem>(GameData::baseObjects.Last());
  ASSERT_TRUE(last);
  EXPECT_EQ(last->itemVo->Id, order.ItemId);
}

TEST_F(MonsterTest, TheWalrusGetsUpOnce) {
  Ptr<ActorMonster> walrus = Puppet(2002, -4, 2);
  pit.Hit(walrus, 9999);
  // The first deadly hit leaves him alive and immune. Some four seconds later he has his full life
  // again and carries a buff that marks the one revival, so the second hit is final.
  EXPECT_TRUE(Lives(walrus) && walrus->actorData->isImmune);
  pit.Run(125);
  EXPECT_EQ(walrus->actorData->currHp, walrus->actorData->maxHp);
  EXPECT_TRUE(walrus->GetBuffById(40101));
  pit.Hit(walrus, 9999);
  EXPECT_FALSE(Lives(walrus));
}

// The speeds are 0, .01, .02, .03, .04, .05, .06, then .05 and .06 by turns. The step that spends the budget is undone.
TEST_F(MonsterTest, AChargeCoversTwiceItsBudget) {
  Ptr<ActorMonster> ram = Puppet(1002, -3, 0);
  pit.Hero()->SetPosition(pit.At(-1, 0));
  Ptr<SkillData> charge = Skill(26, 1);
  charge->DamageType = 5;  // through the hero
  charge->ShotRange = 2.5_lf;
  charge->SkillValue3 = 10;
  charge->SkillValue4 = 50;
  CastToTheEnd(ram, charge);
  // The first seven speeds add up to .21, and .05, .06, .05, .06, .05 bring that to .48. The next
  // .06 would make .54 and is taken back; twice .48 is .96.
  EXPECT_EQ(ram->logicPosition - pit.At(-3, 0), LVector2(0.96_lf, 0));
}

TEST_F(MonsterTest, OnlyFlyersChargeOverHoles) {
  pit.Hero()->SetPosition(pit.At(-11, -1));
  for (uint32_t id : {1002, 2005}) {
    Ptr<ActorMonster> runner = Puppet(id, -4, -3);
    Ptr<SkillData> charge = MonsterPit::Row(1002);
    // Long enough to carry both of them out over the hole between them and the hero.
    charge->ShotRange = 9;
    CastToTheEnd(runner, charge);
    // Both make the same charge over the same ground, so only the Fly column decides who survives.
    EXPECT_EQ(Lives(runner), runner->actorData->cfgVo->Fly == 1) << id;
  }
}

TEST_F(MonsterTest, WhoIsCarriedOffGoesFreeWhenTheCarrierFalls) {
  Ptr<ActorMonster> porter = pit.Put(5003, -3, 0);
  ASSERT_TRUE(pit.RunUntil(200, [&] { return pit.Hero()->actorData->isForbid; }));
  porter->DamageDie();
  // Asked without a frame in between: the death itself has to let go of the hero, not some later
  // update.
  EXPECT_FALSE(pit.Hero()->actorData->isForbid);
  EXPECT_EQ(pit.HeroWounds(), 0u);
}

TEST_F(MonsterTest, NobodyIsCarriedOffByOneWhomHisBrokenSpellFells) {
  constexpr uint32_t frostEgg = 104219;  // bursts however it ends
  Ptr<ActorMonster> porter = pit.Put(5003, -3, 0);
  // Waits until the porter is well on his way with his spell running, so that the egg breaks it
  // and kills him in one stroke.
  ASSERT_TRUE(pit.RunUntil(200, [&] { return porter->logicPosition.x > pit.At(-2, 0).x && porter->skillBase; }));
  porter->actorData->currHp = 1;
  // Full mana, so that the cast can't fail for want of it.
  pit.Hero()->actorData->currMp = pit.Hero()->actorData->maxMp;
  SkillUtil::UseSkill(pit.Hero(), MonsterPit::Row(frostEgg), false);
  ASSERT_TRUE(pit.RunUntil(20, [&] { return porter->actorData->isDead; }));
  EXPECT_FALSE(pit.Hero()->actorData->isForbid);
}

// An imp's flames, the marks of a ring of posts, of roots and of an ambush, an aura and a cold light.
TEST_F(MonsterTest, WhatAnnouncesABlowGoesWithItsBrokenSpell) {
  auto looks = [] { return SceneTree::Current()->GetAll<Drawable>().size(); };
  for (auto [spell, distance] :
       {std::pair{8005u, 1}, {8008u, 5}, {7903u, 5}, {2105u, 5}, {8001u, 5}, {3902u, 5}, {9014u, 5}, {7011u, 1}}) {
    pit.Open();
    Ptr<ActorMonster> caster = Puppet(1101, -distance, 0);
    caster->targetObject = pit.Hero();
    // One frame lets whatever the caster himself brings settle, so that the count holds nothing of
    // the spell yet.
    pit.Run(1);
    size_t before = looks();
    SkillUtil::UseSkill(caster, MonsterPit::Row(spell), false);
    EXPECT_TRUE(pit.RunUntil(40, [&] { return looks() > before; })) << spell;
    caster->CancleSkill();
    // The number has to be back at once, and still be the same 20 frames later, so that nothing
    // that was only delayed shows up after all.
    EXPECT_EQ(looks(), before) << spell;
    pit.Run(20);
    EXPECT_EQ(looks(), before) << spell;
  }
}

TEST_F(MonsterTest, AMarkStandsHalfASecondUntilItsBlowFalls) {
  struct Blow {
    uint32_t spell;
    int distance;
    bool isLastDeed;
  };
  // The hero is marked if he stands within the reach of a drawn circle that has a fill.
  auto isHeroMarked = [&] {
    return std::ranges::any_of(SceneTree::Current()->GetAll<DrawnRadius>(), [&](const DrawnRadius* mark) {
      Vec2 way = mark->node->position.XY() - pit.Hero()->logicPosition.ToVector2();
      return mark->node->Child("fill") && std::hypot(way.x, way.y) <= mark->reach;
    });
  };
  for (Blow blow : {Blow{7011, 1, false},
                    {7011, 1, true},
                    {9014, 4, false},
                    {8019, 1, false},
                    {6010, 1, false},
                    {3015, 5, false},
                    {4901, 8, false}}) {
    pit.Open();
    Ptr<ActorMonster> caster = Puppet(1101, -blow.distance, 0);
    int marked = 0, unmarked = 0;  // frames
    auto isStruck = [&] {
      // The caster begins again whenever he is idle, since not every cast hits. Only the marking
      // that leads up to the wound counts.
      if (!caster->skillBase && Lives(caster)) SkillUtil::UseSkill(caster, MonsterPit::Row(blow.spell), false);
      // Gaps of one or two frames are forgiven; the third unmarked frame in a row sets the count
      // back to 0. At the wound it therefore tells how long the last mark stood.
      if (isHeroMarked()) marked++, unmarked = 0;
      else if (++unmarked > 2) marked = 0;
      // In this case the caster dies under a mark that has stood for 20 frames, and the blow still
      // has to fall.
      if (blow.isLastDeed && marked == 20) caster->DamageDie();
      return pit.HeroWounds() > 0;
    };
    EXPECT_TRUE(pit.RunUntil(3000, isStruck)) << blow.spell;
    // Fifteen frames are half a second.
    EXPECT_GE(marked, 15) << blow.spell;
  }
}

TEST_F(MonsterTest, AForemanWhoIsStunnedInHisSleepLooksAsleep) {
  constexpr uint32_t stun = 10801;
  Ptr<ActorMonster> foreman = pit.Put(7001, -4, 2);
  const Animator& figure = *foreman->view->GetInChildren<Animator>();
  foreman->AddBuff(pit.Hero(), stun, certainBuffFigure);
  // The first round finds him stunned and the second, 45 frames later, free again. In both he has
  // to look asleep.
  for (bool isStunned : {true, false}) {
    EXPECT_EQ(bool(foreman->GetBuffById(stun)), isStunned);
    EXPECT_EQ(figure.state, AnimationName::Sleep);
    pit.Run(45);
  }
}

TEST_F(MonsterTest, NoPushMovesABossWhoMayWanderIntoALevel) {
  constexpr const char* push = "20101";
  for (uint32_t id : {2101u, 4910u, 5201u, 7101u, 99110u}) {
    Ptr<ActorMonster> boss = Puppet(id, -4, 2);
    // A hit for one point that carries a push. Ten frames would be enough to show the slightest
    // shift.
    boss->ReduceHp(pit.Hero(), "0_1", 0, LVector2::right, 0, push, "");
    pit.Run(10);
    EXPECT_EQ(boss->logicPosition, pit.At(-4, 2)) << id;
  }
}

TEST_F(MonsterTest, SummonsFillUpToTheirCapAndNeverLandOutside) {
  Ptr<ActorMonster> clerk = Puppet(3009, -4, 2);
  // A cast calls two. The second finds room for only one more under the cap of three, and the
  // third for none.
  for (int pets : {2, 3, 3}) {
    CastToTheEnd(clerk, MonsterPit::Row(3006));
    EXPECT_EQ(clerk->pets.Count(), pets);
  }
  Ptr<ActorMonster> walledIn = Puppet(3009, 0, 8);
  Ptr<SkillData> call = MonsterPit::Row(3006);
  call->SkillSubType = 2;
  call->ShotRange = 0.2_lf;
  SkillUtil::UseSkill(walledIn, call, false);
  // Closed in on all sides, the pet finds no free place and appears where its caller stands.
  EXPECT_EQ(walledIn->pets[0]->logicPosition, walledIn->logicPosition);
}

TEST_F(MonsterTest, ARingThatIsCancelledLeavesItsCasterMortal) {
  Ptr<ActorMonster> caller = Puppet(3009, -4, 2);
  SkillUtil::UseSkill(caller, Skill(25, 3), false);
  // The ring protects its caster while it runs. Cancelling has to take that back, or the room
  // could never be cleared.
  EXPECT_TRUE(caller->actorData->isImmune);
  caller->CancleSkill();
  EXPECT_FALSE(caller->actorData->isImmune);
}

TEST_F(MonsterTest, NoSkillRemovesAHeroAndARemovedMonsterIsCounted) {
  // The listener is a plain function pointer and can't capture, so the counter is static and is
  // set back for each run of the test.
  static int told;
  told = 0;
  EventSubscriptions events;
  events.Add(
      EventType::KillRoomMonster, +[](const EventData&) { told++; });
  Ptr<ActorBase> ally = Ally(0, 1);
  Ptr<ActorMonster> witch = Puppet(1001, -1, 0);
  Ptr<SkillData> spell = Skill(28, 8);
  spell->DamageRange = 3;
  // With this value the spell takes the ally, who counts neither as dead nor as a killed monster.
  spell->SkillValue1 = 602;
  CastToTheEnd(witch, spell);
  EXPECT_TRUE(ally->isRemove);
  CastToTheEnd(pit.Hero(), Skill(28, 5));
  // The same spell leaves the hero in the room, but removes the monster who casts it, and only
  // that is told to the room.
  EXPECT_FALSE(pit.Hero()->isRemove);
  CastToTheEnd(witch, Skill(28, 5));
  EXPECT_TRUE(witch->isRemove && Lives(witch));
  EXPECT_EQ(told, 1);
  events.Clear();
}

TEST_F(MonsterTest, TheCharmAndThePlantTakeCommonFoesOnly) {
  for (uint32_t skill : {106218u, 106217u}) {
    pit.Open();
    Ptr<ActorMonster> common = Puppet(1003, 2, 0);
    // An elite, a boss and a boss's helper, all at the same distance from the hero as the common
    // foe, so that only their rank can spare them.
    std::vector<Ptr<ActorMonster>> spared = {Puppet(1101, 0, 2), Puppet(1910, 0, -2), Puppet(8050, -2, 0)};
    spared[2]->master = spared[1];
    SkillUtil::UseSkill(pit.Hero(), MonsterPit::Row(skill), true);
    EXPECT_TRUE(pit.RunUntil(90, [&] { return common->isRemove || !Lives(common); })) << skill;
    // Another two seconds, so that a skill which has finished with the common foe gets the chance
    // to turn to the rest.
    pit.Run(60);
    for (Ptr<ActorMonster> foe : spared) EXPECT_TRUE(!foe->isRemove && Lives(foe)) << foe->actorData->cfgId;
  }
}

TEST_F(MonsterTest, AnEnsignGuardsHisImpsUntilHeFallsOrIsTransformed) {
  constexpr uint32_t guard = 40401, charm = 106218;
  for (bool falls : {true, false}) {
    pit.Open();
    // Four cases for one aura: an imp within reach, one too far away, a neighbour of another kind
    // and the ensign himself. Only the first is guarded.
    Ptr<ActorMonster> ensign = Puppet(8007, 0, 3), imp = Puppet(8003, 2, 3), far = Puppet(8003, 9, 3),
                      other = Puppet(8005, 1, 4);
    CastToTheEnd(ensign, ensign->actorData->skills[0]);
    EXPECT_TRUE(imp->GetBuffById(guard));
    EXPECT_FALSE(far->GetBuffById(guard) || other->GetBuffById(guard) || ensign->GetBuffById(guard));
    imp->SetPosition(pit.At(9, 4));  // out of the charm's reach
    if (falls) ensign->DamageDie();
    else SkillUtil::UseSkill(pit.Hero(), MonsterPit::Row(charm), true);
    EXPECT_TRUE(pit.RunUntil(90, [&] { return ensign->isRemove; }));
    // The imp outlives his ensign either way, but the guard may not outlive him, or the imp would
    // stay protected for good.
    EXPECT_FALSE(imp->isRemove || imp->GetBuffById(guard)) << falls;
  }
}

TEST_F(MonsterTest, WhoIsGiddyGoesForHisOwnKind) {
  // The neighbour is one cell away and the hero five. As a puppet it doesn't strike back, so the
  // giddy one's own life shows whether he hurt himself.
  Ptr<ActorMonster> giddy = pit.Put(1003, 5, 0), neighbour = Puppet(1003, 6, 0);
  giddy->AddBuff(pit.Hero(), 11201, plainBuffFigure);
  EXPECT_TRUE(pit.RunUntil(90, [&] { return neighbour->actorData->currHp < neighbour->actorData->maxHp; }));
  EXPECT_EQ(giddy->actorData->currHp, giddy->actorData->maxHp);
  EXPECT_TRUE(pit.RunUntil(150, [&] { return giddy->targetObject == pit.Hero(); })) << "once his head is clear";
}

TEST_F(MonsterTest, GiddinessCostsNobodyHisLifeAtABrink) {
  Ptr<ActorPlayer> hero = pit.Hero();
  // Giddiness turns the stick round, so 80 with it and -80 without it both lead him left to the
  // brink. Only the clear-headed one may fall in.
  for (bool isGiddy : {true, false}) {
    hero->SetPosition(pit.At(-6, -1));  // the hole is on his left
    if (isGiddy) hero->AddBuff(nullptr, 11201, plainBuffFigure);
    hero->SetMoveState(true);
    hero->SetMoveDirect({isGiddy ? 80 : -80, 0});
    pit.Run(30);
    EXPECT_EQ(Lives(hero), isGiddy);
    hero->RemoveAllBuff(RemoveBuffType::Die);
  }
}

// His player holds the stick to the right all the time.
TEST_F(MonsterTest, FrightAndGiddinessEndWithTheirTime) {
  Ptr<ActorPlayer> hero = pit.Hero();
  // How far one frame has taken him.
  auto step = [&] {
    LVector2 from = hero->logicPosition;
    pit.Run(1);
    return hero->logicPosition - from;
  };
  hero->SetMoveState(true);
  hero->SetMoveDirect({80, 0});
  LVector2 atWill = step();
  hero->AddBuff(nullptr, 11201, plainBuffFigure);
  EXPECT_EQ(step(), -atWill);
  // With the frame before it that makes 96, a little over the three seconds for which he is giddy.
  pit.Run(95);
  EXPECT_EQ(step(), atWill);
  // Back to the middle, so that he has room to run in fear.
  hero->SetPosition(pit.At(0, 0));
  hero->AddBuff(nullptr, 11801, plainBuffFigure);
  int idle = 0;
  for (int frame = 0; frame < 58; frame++) {
    LVector2 way = step();
    EXPECT_LE(way.Magnitude(), atWill.x) << "he doesn't run for two";
    // Whenever he moves to the right at full pace, he also has to face right.
    EXPECT_TRUE(way.x != atWill.x || hero->logicEulerAngles.y == 0) << "he looks where he runs";
    idle += way == LVector2::zero;
  }
  EXPECT_LT(idle, 10) << "where fear leads him nowhere he obeys";
  // 63 frames in all, a little over two seconds; then the stick rules again.
  pit.Run(5);
  EXPECT_EQ(step(), atWill);
  hero->SetMoveState(false);
  EXPECT_EQ(step(), LVector2::zero);
}

TEST_F(MonsterTest, SkillsEndAlsoWithoutATargetOrWithAnUnusualCaster) {
  Ptr<ActorMonster> aimless = Puppet(1001, -4, 2);
  // The hero has no target either, but his skill finds the monster by itself.
  CastToTheEnd(pit.Hero(), Skill(29, 1));
  EXPECT_LT(aimless->actorData->currHp, aimless->actorData->maxHp);
  // That each of these ends is checked inside CastToTheEnd. The monster was never given a target,
  // so the hero may not be hurt.
  for (auto [type, subType] : {std::pair{24, 1}, {24, 2}, {44, 0}, {30401, 3}})
    CastToTheEnd(aimless, Skill(type, subType));
  EXPECT_EQ(pit.HeroWounds(), 0u);
}

TEST_F(MonsterTest, ASacrificeEndsWhenItsBallsHaveFlown) {
  Ptr<ActorMonster> priest = Puppet(1101, -4, 2), offering = Puppet(1001, -2, 2);
  SkillUtil::UseSkill(priest, MonsterPit::Row(7903), false);
  // The spell has to wait for its balls, and end once they are gone, within 20 seconds.
  EXPECT_TRUE(pit.RunUntil(600, [&] { return !priest->skillBase; }));
  EXPECT_FALSE(Lives(offering));
}

TEST_F(MonsterTest, TheNutcrackerCutsWhoStaysAndShootsWhoLeaves) {
  Ptr<ActorMonster> soldier = Puppet(6101, -5, 2);
  SkillUtil::UseSkill(soldier, MonsterPit::Row(6008), false);
  pit.Run(5);
  // The hero leaves during the wind-up, so the cut turns into the shot, which is a skill with an
  // Id of its own.
  pit.Hero()->SetPosition(pit.At(0, 4));
  pit.Run(2);
  EXPECT_EQ(soldier->skillBase->skillData->Id, 6009u);
  pit.Run(120);
  // For the shot the soldier stays where he is.
  EXPECT_EQ(soldier->logicPosition, pit.At(-5, 2));
  uint32_t shot = pit.HeroWounds();
  // This time the hero keeps still, and the soldier ends up on his cell. Only the wounds since the
  // shot are compared.
  CastToTheEnd(soldier, MonsterPit::Row(6008));
  EXPECT_EQ(soldier->logicPosition, pit.At(0, 4));
  EXPECT_EQ(pit.HeroWounds() - shot, 130u);
}

TEST_F(MonsterTest, InstantSkillsPickDifferentVictims) {
  List<Ptr<ActorBase>> foes;
  // Five in a row, so that a chain can leap from one to the next and every one is within reach.
  for (int x = -1; x >= -5; x--) foes.Add(Puppet(1005, x, 1));
  auto struckBy = [&](uint32_t subType, uint32_t most) {
    Ptr<SkillData> skill = Skill(32, subType);
    skill->ShotRange = 7;
    skill->DamageRange = 1.5_lf;
    skill->SkillValue1 = most;
    skill->SkillValue4 = 10000;
    SkillUtil::UseSkill(pit.Hero(), skill, true);
    int struck = 0;
    // Counts who has lost life and puts each back to 600, so that the next skill finds them fresh.
    for (Ptr<ActorBase> foe : foes) struck += std::exchange(foe->actorData->currHp, 600) < 600;
    return struck;
  };
  EXPECT_EQ(struckBy(7, 3), 3);  // the chain
  // Nine are allowed but only five are there, and nobody may be counted twice to fill up the
  // number.
  EXPECT_EQ(struckBy(7, 9), 5);
  EXPECT_EQ(struckBy(10, 4), 4);  // the bolts
  EXPECT_EQ(struckBy(10, 9), 5);
  struckBy(4, 9);
  // This kind sends out three bouncing shots, however many it is allowed.
  EXPECT_EQ(CountOf<Cast_Follow_Bouncy>(), 3);
}

TEST_F(MonsterTest, SkillsThatNoRowSelectsWorkAndLetTheHeroGo) {
  const ActorData& hero = *pit.Hero()->actorData;
  // These classes are made by hand and given a borrowed row. Each has to take hold of the hero
  // within five frames and, after its caster's death, be removed and have let go of him.
  auto expect = [&](Ptr<SkillBase> skill, const std::function<bool()>& grips) {
    Ptr<SkillData> row = MonsterPit::Row(8009);  // slows
    row->DamageRange = row->ShotRange = 3;
    row->Duration = row->Interval = 1;
    row->SkillValue1 = 300;
    Ptr<ActorBase> caster = Puppet(1001, -2, 0);
    skill->SetData(caster, row);
    EXPECT_TRUE(pit.RunUntil(5, grips));
    caster->DamageDie();
    pit.Run(100);
    EXPECT_TRUE(skill->isRemove && !grips());
  };
  expect(Make<Skill_Immediate_Dark>(nullptr), [&] { return hero.reduceSpeed.Contains(90003); });
  expect(Make<Skill_Immediate_DarkHalo>(nullptr), [&] { return hero.reduceSpeed.Contains(90003); });
  expect(Make<Skill_Halo>(nullptr), [&] { return bool(pit.Hero()->GetBuffById(11401)); });
  expect(Make<Skill_Immediate_ItemGrivaty>(nullptr), [&] { return hero.isForbid; });
  expect(Make<Skill_Trans>(nullptr), [&] { return bool(hero.isHidden); });
}

// Adds the spirit that slips into another monster. It is away from the field as long as it sits in
// its host.
class SpiritTest : public MonsterTest {
 protected:
  Ptr<ActorMonster> Possess(Ptr<ActorBase> host) {
    Ptr<ActorMonster> spirit = Puppet(9102, -4, 3);
    // A cast doesn't succeed every time, so it is repeated until the host is dizzy. The last one
    // is cancelled first, since it may still be running. After 50 tries the spirit is returned as
    // it is.
    for (int tries = 0; tries < 50 && !host->actorData->isDizzy; tries++) {
      spirit->CancleSkill();
      SkillUtil::UseSkill(spirit, MonsterPit::Row(9010), false);
    }
    return spirit;
  }
  bool IsAway(Ptr<ActorBase> spirit) {
    // Gives it time to go in or to come out before its place is looked at.
    pit.Run(70);
    return !MapManager::CanPath(spirit->logicPosition);
  }
};

TEST_F(SpiritTest, EachAnswersOnlyToItsOwnHost) {
  Ptr<ActorBase> first = Puppet(1005, -3, 2), second = Puppet(1005, -2, 2);
  Ptr<ActorBase> inFirst = Possess(first);
  ASSERT_TRUE(IsAway(inFirst));
  Ptr<ActorBase> inSecond = Possess(second);
  ASSERT_TRUE(IsAway(inSecond));
  first->DamageDie();
  // The first host's death brings back only the first spirit, and in its senses.
  EXPECT_FALSE(IsAway(inFirst) || inFirst->actorData->isDizzy);
  EXPECT_TRUE(IsAway(inSecond));
  // With this buff on the host, his death kills the spirit inside as well, but not the one that
  // has already left.
  second->AddBuff(pit.Hero(), 10401, certainBuffFigure);
  second->DamageDie();
  EXPECT_TRUE(Lives(inFirst));
  EXPECT_FALSE(Lives(inSecond));
}

TEST_F(SpiritTest, IsNeverLostOffTheField) {
  Ptr<ActorBase> host = Puppet(1005, -3, 2);
  host->actorData->isImmune.Set(true, this);
  Ptr<ActorBase> refused = Possess(host);
  // An immune host refuses all 50 casts, and the spirit must not be left outside the field by
  // them.
  EXPECT_FALSE(IsAway(refused) || refused->actorData->isDizzy);
  host->actorData->isImmune.Set(false, this);
  Ptr<ActorBase> spirit = Possess(host);
  ASSERT_TRUE(IsAway(spirit));
  // This host is taken away without dying, and that has to free the spirit too.
  host->Kill();
  EXPECT_FALSE(IsAway(spirit) || spirit->actorData->isDizzy);
}

TEST_F(MonsterTest, AMinionFightsAlsoBeforeItsHenCommands) {
  pit.Put(5202, 2, 0);
  EXPECT_TRUE(pit.RunUntil(300, [&] { return pit.HeroWounds() > 0; }));
}

TEST_F(MonsterTest, TheHenCommandsHerMinionsAlsoWithoutATargetAndInHerPause) {
  Ptr<MonsterCoccoChicken> hen = As<MonsterCoccoChicken>(pit.Put(5201, -4, 2));
  auto minion = As<MonsterSmallChicken>(
      ActorFactory::CreateActor(5202, pit.At(-4, 3), CampType::Monster, pit.CurrentRoom(), hen));
  // A hidden hero gives the hen no target, yet her entrance and her command must not wait for one.
  pit.Hero()->Hidding();
  pit.Run(30);
  EXPECT_TRUE(pit.Hero()->actorData->isForbid);
  ASSERT_TRUE(pit.RunUntil(300, [&] { return hen->curState == ChickenState::Stage1; }));
  hen->actorData->currHp = hen->actorData->maxHp / 2;
  // Puts her next attack eight seconds off, so that the change of stage falls into her pause.
  hen->attackInterval = GameData::gameLogicRunTime + 8;
  ASSERT_TRUE(pit.RunUntil(200, [&] { return hen->curState == ChickenState::Stage2; }));
  // She changes first and holds her minion; it is set free once it has reached the second stage
  // itself.
  EXPECT_TRUE(minion->actorData->isForbid);
  EXPECT_FALSE(pit.Hero()->actorData->isForbid);
  EXPECT_TRUE(pit.RunUntil(200, [&] { return minion->curState == ChickenState::Stage2; }));
  EXPECT_FALSE(minion->actorData->isForbid);
}

TEST_F(MonsterTest, HerMinionsGoFreeWhenTheHenDiesBeforeHerCommand) {
  Ptr<MonsterCoccoChicken> hen = As<MonsterCoccoChicken>(pit.Put(5201, -4, 2));
  Ptr<ActorBase> minion = ActorFactory::CreateActor(5202, pit.At(-4, 3), CampType::Monster, pit.CurrentRoom(), hen);
  // So much life that it can't fall before the hen does.
  minion->actorData->currHp = minion->actorData->maxHp = 100'000;
  ASSERT_TRUE(pit.RunUntil(400, [&] { return hen->curState == ChickenState::Stage1; }));
  hen->actorData->currHp = hen->actorData->maxHp / 2;
  // This hold is the hen's work, and she dies before she can lift it. Her death has to do it, for
  // the hero too.
  ASSERT_TRUE(pit.RunUntil(200, [&] { return bool(minion->actorData->isForbid); }));
  hen->DamageDie();
  EXPECT_TRUE(pit.RunUntil(90, [&] { return !minion->actorData->isForbid && !pit.Hero()->actorData->isForbid; }));
}

TEST_F(MonsterTest, TheRunnersReachTheCoopsDuringTheHensEntrance) {
  pit.EnterRoom("W5_miniboss");
  pit.Run(10);
  List<Ptr<ActorBase>> runners = pit.Foes();
  // Only those who act in the entrance are followed, not the hen or anyone else in the room.
  runners.RemoveAll([](Ptr<ActorBase> foe) { return !As<MonsterSmallChickenPerformer>(foe); });
  ASSERT_GE(runners.Count(), 4);
  pit.Run(275);
  for (Ptr<ActorBase> runner : runners) {
    // Begins above every distance in the room, so the first coop always replaces it.
    LFloat nearest = 100;
    for (auto coop : SceneTrapChikenHouse::houses)
      nearest = std::min(nearest, LVector2::Distance(coop->logicPosition, runner->logicPosition));
    EXPECT_LT(nearest, 0.15_lf);
    EXPECT_FALSE(Lives(runner));
  }
}

TEST_F(MonsterTest, TheHenCanBeBaitedIntoACoop) {
  pit.EnterRoom("W5_miniboss");
  auto isHen = [](Ptr<ActorBase> foe) { return bool(As<MonsterCoccoChicken>(foe)); };
  pit.Run(10);
  List<Ptr<ActorBase>> foes = pit.Foes();
  foes.RemoveAll(std::not_fn(isHen));
  Ptr<ActorBase> hen = foes[0];
  LVector2 coop = SceneTrapChikenHouse::houses[0]->logicPosition;
  EXPECT_FALSE(MapManager::CanPath(coop)) << "it stops heroes as it stops their shots";
  // The hero stands seven tenths of the way from the hen to the coop, so that her charge at him
  // goes on into it.
  pit.Hero()->SetPosition(LVector2::Lerp(hen->logicPosition, coop, 0.7_lf));
  ASSERT_TRUE(pit.RunUntil(450, [&] { return !hen->pets.IsEmpty(); }));
  // The coop has given way: its cell is open, while the hen is dizzy, hurt and has pets with her.
  EXPECT_TRUE(MapManager::CanPath(coop));
  EXPECT_TRUE(hen->actorData->isDizzy);
  EXPECT_LT(hen->actorData->currHp, hen->actorData->maxHp);
  hen->DamageDie();
  // Her death has to settle the pets as well, or the room would stay shut.
  EXPECT_FALSE(pit.CurrentRoom()->HasLivingMonsters());
}

// While it is hidden nothing hurts it, and its cage would never open.
TEST_F(MonsterTest, AHiddenDemonLeavesWhoeverItFindsNoWayTo) {
  pit.Hero()->SetPosition(pit.At(-8, 0));
  pit.Hero()->SetForbid(true, false, this);  // or he would step out of the wall
  // His cell is closed on the grid, so no path leads to him, and the ally far off is the only
  // other one to go for.
  MapManager::SetPathData(MapManager::GetGrid(pit.At(-8, 0)), false);
  Ally(11, 0);
  Ptr<ActorMonster> demon = pit.Put(9001, 0, 0);
  auto isHidden = [&] { return bool(demon->actorData->isHidden); };
  ASSERT_TRUE(pit.RunUntil(5, isHidden));
  // Ten seconds to show itself again, even though it can't get at the hero.
  EXPECT_TRUE(pit.RunUntil(300, std::not_fn(isHidden)));
}

TEST_F(MonsterTest, TheMageMakesOneWeatherAtATimeAndOnlyWhenWounded) {
  using Weather = MonsterMageBoss::WeatherType;
  Ptr<MonsterMageBoss> mage = As<MonsterMageBoss>(pit.Put(99900, -4, 2));
  auto hasWeather = [&] { return mage->curWeatherType != Weather::None; };
  // Unhurt, he makes no weather in 20 seconds.
  EXPECT_FALSE(pit.RunUntil(600, hasWeather));
  mage->actorData->currHp = mage->actorData->maxHp / 2;
  std::set<Weather> seen;
  for (int spell = 0; spell < 12; spell++) {
    ASSERT_TRUE(pit.RunUntil(600, hasWeather));
    Weather weather = mage->curWeatherType;
    seen.insert(weather);
    // A weather stays the same for 235 frames and is gone 15 frames later at the latest, so two
    // never overlap.
    EXPECT_FALSE(pit.RunUntil(235, [&] { return mage->curWeatherType != weather; }));
    EXPECT_TRUE(pit.RunUntil(15, std::not_fn(hasWeather)));
  }
  // Twelve spells leave room for chance, and still all three kinds have to turn up.
  EXPECT_EQ(seen.size(), 3u);
}

TEST_F(MonsterTest, TheMerchantWarnsTwiceThenFightsAndDropsHisGoods) {
  Ptr<SceneFuncBlackMarketItem> good = Make<SceneFuncBlackMarketItem>(pit.CurrentRoom());
  good->itemUseVo = &ItemUseCFG::items[203];
  SceneFuncBlackMarket::blackMarketItemList = {good};
  Ptr<MonsterBlackMarketMan> merchant = As<MonsterBlackMarketMan>(pit.Put(701, -4, 2));
  for (bool isHostile : {false, true}) {
    merchant->ReduceHp(pit.Hero(), MonsterPit::Row(101001), LVector2::right, 0);
    pit.Run(2);
    // Each blow makes him immune for a while. After the first warning he is peaceful again; after
    // the second he is hostile and his goods are off the market.
    EXPECT_TRUE(merchant->actorData->isImmune);
    pit.Run(95);
    EXPECT_EQ(merchant->isBeAttack, isHostile);
    EXPECT_EQ(good->isRemove, isHostile);
  }
  SceneFuncBlackMarket::blackMarketItemList.Clear();  // no market does that here
  pit.Hero()->SetPosition(pit.At(4, -2));
  EXPECT_TRUE(pit.RunUntil(400, [&] { return pit.HeroWounds() > 0; }));
  merchant->DamageDie();
  Ptr<DropItem> last = As<DropItem>(GameData::baseObjects.Last());
  // What he had for sale is now on the ground, as the newest object.
  ASSERT_TRUE(last);
  EXPECT_EQ(last->itemVo->Id, 203u);
}

TEST_F(MonsterTest, NoSingleSpellCostsTheMerchantsPeaceAndNoTrickOrHelperTroublesHim) {
  for (const SkillVo& row : SkillCFG::items) {
    // Rows outside this range, and those without traits, are not spells that the hero could cast
    // here.
    if (row.Id < 100000 || row.Id >= 110000 || !SkillUtil::TraitsOf(row)) continue;
    SCOPED_TRACE(row.Id);
    pit.Open(row.Id);
    auto merchant = As<MonsterBlackMarketMan>(pit.Put(701, -3, 1));
    ActorFactory::CreateActor(601, pit.At(-1, 0), CampType::Camp1, pit.CurrentRoom(), pit.Hero());
    // A trick sets itself off, so it may not even earn a warning. An ordinary spell may earn one,
    // but no more.
    bool isTrick = row.ComboType == 0, isWarning = false;
    if (isTrick) SkillUtil::TriggerSkill(pit.Hero(), row.Id);
    else SkillUtil::UseSkill(pit.Hero(), MonsterPit::Row(row.Id), false);
    pit.Run(10);
    // Stopping after ten frames keeps it to a single cast, whose effects then get 220 frames.
    pit.Hero()->StopAttack();
    pit.RunUntil(220, [&] {
      isWarning |= merchant->actorData->isImmune;
      return merchant->isBeAttack;
    });
    EXPECT_FALSE(merchant->isBeAttack || (isTrick && isWarning));
  }
}

TEST_F(MonsterTest, SpellsThatChooseTheirVictimsLeaveTheMerchantAlone) {
  pit.Open();
  pit.Put(701, 2, 2);
  Ptr<ActorBase> helper = ActorFactory::CreateActor(601, pit.At(1, 1), CampType::Camp1, pit.CurrentRoom(), pit.Hero());
  EXPECT_FALSE(pit.RunUntil(90, [&] { return bool(helper->targetObject); })) << "nor does a helper hunt him";
  for (uint32_t spell : {103124u, 103256u, 104202u})
    for (uint32_t seed = 1; seed < 8; seed++) {
      pit.Open(seed);
      auto merchant = As<MonsterBlackMarketMan>(pit.Put(701, 2, 2));
      Ptr<ActorMonster> foe = Puppet(1001, 2, 0);
      // He is held, so that he can't walk into a spell that was meant for the foe.
      merchant->SetForbid(true, false, &pit);
      SkillUtil::UseSkill(pit.Hero(), MonsterPit::Row(spell), false);
      pit.Hero()->StopAttack();
      EXPECT_FALSE(pit.RunUntil(120, [&] { return bool(merchant->actorData->isImmune); })) << spell;
      // The foe has to be hurt, or a spell that missed everybody would pass as well.
      EXPECT_LT(foe->actorData->currHp, foe->actorData->maxHp) << spell;
    }
}

TEST_F(MonsterTest, TheMerchantRoamsTheLevelAndComesForWhoeverStrikesHim) {
  MapManager::EnterRoguelikeLevel(1, 1, 2, LevelType::Battle);
  pit.Wait(3);
  // This level isn't the pit's own room, so the hero needs his great life again.
  pit.Hero()->actorData->currHp = pit.Hero()->actorData->maxHp = 1'000'000;
  auto merchant = As<MonsterBlackMarketMan>(pit.Spawn(701, pit.Hero()->logicPosition));
  merchant->isBeAttack = true;
  // Without anyone in sight the merchant wanders, and has up to 100 seconds to leave the room.
  pit.Hero()->Hidding();
  auto isAway = [&] { return merchant->actorData->mapRoom != pit.CurrentRoom(); };
  ASSERT_TRUE(pit.RunUntil(3000, isAway));
  EXPECT_TRUE(MapManager::CanPath(merchant->logicPosition));
  pit.Hero()->EndHidding();
  EXPECT_TRUE(pit.RunUntil(600, [&] {
    // Struck once in every frame wherever he is, he has to find his way back and wound the hero.
    pit.Hit(merchant, 1);
    return pit.HeroWounds() > 0;
  }));
  EXPECT_FALSE(isAway());
}

TEST_F(MonsterTest, ASoulIsForThoseWhoWereDeadWhenItAppeared) {
  auto leaveSoul = [&] { Make<GhostSoul>(pit.CurrentRoom())->SetData(pit.Hero()->logicPosition); };
  // This one appears while the hero is alive, so he can't use it, not even later as a ghost.
  leaveSoul();
  pit.Run(2);
  pit.Hero()->actorData->isDead = true;
  BattleUtil::ChangeActorToGhost(pit.Hero());
  // Each soul counts once, and the last one needed brings him back to life.
  for (uint32_t souls = 0; souls < ParameterUInt("36"); souls++) {
    EXPECT_EQ(pit.Hero()->monsterSoulNum, souls);
    leaveSoul();
    pit.Run(2);
  }
  EXPECT_FALSE(pit.Hero()->isGhost);
  // The one that is left is the first.
  EXPECT_EQ(CountOf<GhostSoul>(), 1);
}

TEST_F(MonsterTest, ABehaviourTreeKeepsItsPlaceAndRepeatsAsOftenAsAsked) {
  Ptr<ActorMonster> monster = Puppet(1001, -4, 2);
  EXPECT_FALSE(monster->behaviorTree);
  const ActionStatesVo whenLow{.Condition = "3,500"};
  const ActionVo wait{.ActTime = 100, .Type = 101};
  SequenceAction branch;
  Repeater once;
  branch.AddChild(BehaviorTree::GetCondition(monster, whenLow));
  branch.AddChild(BehaviorTree::GetAction(monster, wait));
  // The tree gets the address of a local. The branch is declared before the repeater and so
  // outlives it.
  once.AddChild(&branch);
  once.SetRepeatCount(1);
  // With full life the condition fails and the wait behind it isn't begun.
  EXPECT_EQ(branch.OnUpdate(), BeTreeTaskStatus::Failure);
  monster->actorData->currHp = 1;
  EXPECT_EQ(branch.OnUpdate(), BeTreeTaskStatus::Running);
  pit.Run(4);
  // The tree goes on from the wait it had begun instead of asking the condition anew, and after
  // its one round it fails.
  EXPECT_EQ(once.OnUpdate(), BeTreeTaskStatus::Running);
  EXPECT_EQ(once.OnUpdate(), BeTreeTaskStatus::Failure);
  EXPECT_EQ(branch.OnUpdate(), BeTreeTaskStatus::Failure);  // that condition holds only once
}

TEST_F(MonsterTest, TheLeavesOfATreeFindApproachAndStrike) {
  Ptr<ActorMonster> monster = Puppet(1001, -4, 2);
  monster->actorData->skills[0]->TargetType = 1;  // the tree reads the columns of the second skill system
  monster->actorData->skills[0]->AttackDistance = 0.25_lf;
  // The order matters: a sequence goes on to the next leaf only when the last has succeeded, and
  // to approach and strike one needs the target that the first finds.
  const ActionVo steps[] = {{.Type = 302}, {.Type = 202}, {.Type = 401}};
  SequenceAction hunt;
  for (const ActionVo& step : steps) hunt.AddChild(BehaviorTree::GetAction(monster, step));
  // The tree is asked once a frame for up to ten seconds. Success may come only after the strike
  // is over, so no skill is left running.
  for (int frame = 0; frame < 300 && hunt.OnUpdate() != BeTreeTaskStatus::Success; frame++) pit.Run(1);
  EXPECT_GT(pit.HeroWounds(), 0u);
  EXPECT_FALSE(monster->skillBase);
}
}  // namespace
