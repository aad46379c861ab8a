// The idea of each fight.
#include "actors/body/actor_factory.h"
#include "actors/body/battle_util.h"
#include "actors/body/scene_event_type.h"
#include "bosses/fire_slime_boss.h"
#include "bosses/world1_boss.h"
#include "bosses/world2_boss.h"
#include "bosses/world2_boss_hand.h"
#include "bosses/world3_boss.h"
#include "bosses/world3_skills.h"
#include "bosses/world4_boss.h"
#include "bosses/world5_boss.h"
#include "bosses/world6_boss.h"
#include "bosses/world7_boss.h"
#include "bosses/world8_boss.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/item_tables.h"
#include "engine/graphics/particle_system.h"
#include "map/doors/next_level_door.h"
#include "map/drops/drops.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_scene.h"
#include "monsters/skills/strikes.h"
#include "scene/items/drop_explosive_stone.h"
#include "scene/items/scene_terrain_water_frezon.h"
#include "skills/objects/shield_wall.h"
#include "skills/skill_util.h"
#include "tests/bosses/boss_ring.h"

namespace {
// Checks what is special about each boss's fight by bringing him into a certain state and watching
// what he does next. Most tests open the battle with Begin, hurt him with Hit or Wound, which act
// without an attacker, and wait with Comes, which counts in seconds where Until counts in frames.
// Limits are often tested from both sides: a state must still hold after one span and be gone
// after a slightly longer one. Open takes the place of Begin where the entrance itself matters.
class BossTest : public testing::Test, public BossRing {
 protected:
  BossTest() : BossRing(Views::None) {}
  ActorData& Record() const { return *boss->actorData; }
  bool Comes(int seconds, const std::function<bool()>& holds) { return Until(seconds * second, holds); }
};
}  // namespace

// While it lives, only this skill does damage, and none brings a buff that could.
class OnlyOneHurts {
 public:
  // Buffs are blanked on every row, the chosen one included, so only direct damage is left to be
  // measured. Rows without a damage entry keep it empty.
  explicit OnlyOneHurts(uint32_t id) {
    for (const SkillVo& row : SkillCFG::items) {
      // The copy is taken before the row is changed in place, since the destructor restores from
      // it.
      kept.push_back(row);
      auto& changed = const_cast<SkillVo&>(row);
      changed.Buff = "";
      if (row.Id != id && !row.BaseDamage.empty()) changed.BaseDamage = "0_0_0";
    }
  }
  // Runs at the end of the scope, also when a test is left early, so the next test reads the real
  // table again.
  ~OnlyOneHurts() {
    for (const SkillVo& row : kept) const_cast<SkillVo&>(SkillCFG::items[row.Id]) = row;
  }

 private:
  std::vector<SkillVo> kept;
};

// His other blows would hide one that has lost its effect.
TEST_F(BossTest, EachBlowWoundsByItself) {
  // Those answer a hit, come with a death or a stay that is broken, or fly past who stands still.
  const std::set<uint32_t> hardToMeet = {4905, 4915, 7107, 7108, 7902, 8901, 8902, 8903, 9905, 99004, 99009};
  // At once by half the skill's damage: the room may burn him too.
  auto isHurt = [&](uint32_t bossId, const SkillVo& skill, int percent, LFloat distance) {
    Begin(bossId);
    Wound(percent);
    bool isStruck = false;
    // A blow of 40 gives 20, which the small steps of a burning floor are not meant to reach.
    uint32_t before = Wounds(), least = uint32_t(BattleUtil::GetDamage(skill.BaseDamage, 0)) / 2;
    return Comes(60, [&] {
      // A distance of zero leaves the hero wherever he stands; otherwise he is put below the boss
      // again each frame, unless that place can't be walked on.
      LVector2 place = boss->logicPosition + LVector2::down * distance;
      if (distance > 0 && MapManager::CanPath(place)) Hero()->SetPosition(place);
      // Compares with the frame before, not with the start. With least 20, a burn from 100 to 105
      // isn't enough, while a blow from 105 to 145 is. The flag keeps the result because Until
      // asks twice, and the second time nothing has changed.
      return isStruck |= Wounds() >= std::exchange(before, Wounds()) + least;
    });
  };
  for (const Bout& bout : bouts) {
    // This first battle only serves to read which skills he has.
    Begin(bout.boss);
    std::vector<const SkillVo*> blows;
    for (Ptr<SkillData> skill : Record().skills)
      if (BattleUtil::GetDamage(skill->BaseDamage, 0) > 0 && !hardToMeet.contains(skill->Id))
        blows.push_back(skill->skillVo.get());
    // Each blow gets up to three fresh battles: at full health, at 60 percent with the hero near,
    // and at 25 percent with him farther off. The first success ends the search.
    for (const SkillVo* skill : blows) {
      OnlyOneHurts alone(skill->Id);
      EXPECT_TRUE(isHurt(bout.boss, *skill, 100, 0) || isHurt(bout.boss, *skill, 60, 0.3_lf) ||
                  isHurt(bout.boss, *skill, 25, 0.7_lf))
          << skill->Id;
    }
  }
}

TEST_F(BossTest, TheEntranceHoldsAllHeroesAndOnlySomeBossesCanBeFrozen) {
  constexpr uint32_t frozen = 10401;
  for (auto [id, freezes] : {std::pair{4900u, false}, {6900u, false}, {9900u, true}, {8900u, true}}) {
    SCOPED_TRACE(id);
    Ptr<ActorBoss> star = Open<ActorBoss>(id, 4);
    // The heroes are let go between frame 103 and frame 108 after Open, and the boss's own mind
    // starts with them.
    Play(103);
    for (Ptr<ActorData> hero : GameData::actorDatas) EXPECT_TRUE(hero->isForbid);
    EXPECT_FALSE(star->startAI);
    Play(5);
    EXPECT_TRUE(AreHeroesFree() && star->startAI);
    star->AddBuff(Hero(), frozen, certainBuffFigure);
    // The freezing buff is given to all four; only for two of them may it lock the boss.
    EXPECT_EQ(star->IsLock(), freezes);
  }
}

// They would fight on.
TEST_F(BossTest, NoBossIsEverScared) {
  constexpr uint32_t fright = 11801;
  for (const Bout& bout : bouts) {
    Begin(bout.boss)->AddBuff(Hero(), fright, certainBuffFigure);
    EXPECT_FALSE(boss->HasBuffType(BuffType::Scare)) << bout.boss;
  }
}

TEST_F(BossTest, WhoeverIsAnnouncedBeforeHisDeathGoesWithHim) {
  constexpr uint32_t helper = 2001, hen = 5201;
  for (uint32_t id : {2900u, 2910u, hen}) {
    Begin(id);
    Ptr<MapRoom> room = CurrentRoom();
    ActorFactory::CreateActor(helper, boss->logicPosition, CampType::Monster, room, boss, 0, id != hen);
    // He may be immune at this moment, and then the deadly hit would be lost.
    Record().isImmune.Clear();
    Hit(boss, Record().maxHp);
    Play(2 * second);
    // Two seconds after his death the helper must be gone too, though nobody struck it.
    EXPECT_FALSE(room->HasLivingMonsters()) << id;
  }
}

// Nothing of a battle reaches the next one, or friends who have played different ones before would part.
TEST_F(BossTest, EachFightIsTheSameWhateverWasPlayedBefore) {
  std::map<uint32_t, uint64_t> hashes;
  // Each boss comes twice, with different fights before him: 1900 first follows 7900 and later
  // 2900.
  for (uint32_t id : {7900, 1900, 3900, 2900, 1900, 7900, 2900, 3900}) {
    Begin(id, id == 7900 ? 4 : 1);
    Play(10 * second);
    // On the first visit this stores the hash; on the second it leaves the stored one alone and
    // returns it for the comparison.
    auto [first, isNew] = hashes.try_emplace(id, hash);
    EXPECT_EQ(first->second, hash) << id;
  }
}

constexpr uint32_t emberDart = 101001, sledCharge = 103356, snowroller = 102035;

TEST_F(BossTest, WhoIsInTheMiddleOfACastStandsStillAtAnEntranceToo) {
  Begin(1900, 2);
  // One hero is still holding his cast while the other has let go and is on his way, the two cases
  // that an entrance has to stop.
  SkillUtil::UseSkill(GameData::actorDatas[0]->actorBase, Row(emberDart), false);
  SkillUtil::UseSkill(GameData::actorDatas[1]->actorBase, Row(sledCharge), false);
  GameData::actorDatas[1]->actorBase->CastOver();  // and he dashes
  Play(1);
  // A second boss in the same room brings a new entrance in the middle of the fight.
  Spawn(2900, boss->logicPosition);
  // Checked after every frame, as being free for even a single one would be a failure.
  afterFrame = [&] {
    for (Ptr<ActorData> hero : GameData::actorDatas) EXPECT_TRUE(hero->isForbid && !hero->actorBase->skillBase);
  };
  Play(100);
  afterFrame = nullptr;
}

// His friend is still outside.
TEST_F(BossTest, WhoeverHasTakenAGateStaysInIt) {
  constexpr uint32_t spareBreath = 80101;
  // Zero stands for no cast at all, which gives four cases, each with the button held or let go
  // before the gate.
  for (uint32_t skill : {0u, emberDart, sledCharge, snowroller})
    for (bool isLetGoBefore : {false, true}) {
      SCOPED_TRACE(std::to_string(skill) + (isLetGoBefore ? " let go" : " held"));
      Begin(1900, 2);
      Ptr<ActorPlayer> hero = Hero();
      hero->AddBuff(hero, spareBreath, certainBuffFigure);
      if (skill) SkillUtil::UseSkill(hero, Row(skill), false);
      if (isLetGoBefore) hero->StopAttack();
      Ptr<NextLevelDoor> gate = Make<NextLevelDoor>(CurrentRoom());
      gate->SetData(LevelType::Battle, hero->logicPosition);
      // The touch is reported by hand, so it falls in exactly this frame, without a walk to the
      // gate.
      gate->ColliderEnter(hero->m_collider2DBase);
      // Letting go of the button once he is inside must not start anything that brings him out.
      hero->StopAttack();
      LVector2 place = hero->logicPosition;
      Play(4 * second);
      EXPECT_TRUE(hero->actorData->isForbid && hero->actorData->isHidden && hero->actorData->isImmune);
      EXPECT_EQ(hero->logicPosition, place);
    }
}

TEST_F(BossTest, GrubmawsShieldBreaksIntoADazeAndComesBackWhole) {
  Begin(1900);
  uint32_t shield = Record().maxShield, hp = Record().currHp;
  Hit(boss, 100);
  EXPECT_EQ(Record().currShield, shield) << "underground";
  ASSERT_TRUE(Comes(5, [&] { return !Record().isImmune; }));
  // The shield takes its full amount and the 30 left over go to his health.
  Hit(boss, shield + 30);
  EXPECT_EQ(Record().currHp, hp - 30);
  // For 88 frames he neither casts nor becomes immune; within the next three seconds he must be
  // immune again behind a full shield.
  EXPECT_FALSE(Until(88, [&] { return boss->skillBase || Record().isImmune; }));
  EXPECT_TRUE(Comes(3, [&] { return Record().isImmune && Record().currShield == shield; }));
}

TEST_F(BossTest, GrubmawRushesFourTimesThroughMudAlsoWithoutMonsterCells) {
  Begin(1910);
  // He has to find his ways without the cells that the map sets aside for monsters.
  CurrentRoom()->mapScene->monsterPos.Clear();
  ASSERT_TRUE(Comes(6, [&] { return bool(boss->skillBase); }));
  int rushes = 0;
  bool wasRunning = false, wasMuddy = false;
  ASSERT_TRUE(Comes(40, [&] {
    // Counts only the change from standing to running: the exchange yields the old state, and the
    // right side then reads the new one. Asking twice in one frame adds nothing.
    rushes += !std::exchange(wasRunning, !boss->movement->arrive) && wasRunning;
    wasMuddy |= MapManager::OnMud(MapManager::GetGrid(boss->logicPosition));
    return !boss->skillBase;
  }));
  EXPECT_EQ(rushes, 4);
  EXPECT_TRUE(wasMuddy && Record().isImmune);
}

TEST_F(BossTest, AShieldWallEndsGrubmawsRushAndLeavesHimOpen) {
  Begin(1910);
  // With more than five points left, the fourth still lies ahead of him, so the wall can be put
  // there.
  ASSERT_TRUE(Comes(20, [&] { return boss->movement->paths.Count() > 5; }));
  auto row = std::find_if(SkillCFG::items.begin(), SkillCFG::items.end(), [](auto& r) { return r.SkillType == 6; });
  Make<ShieldWall>(CurrentRoom())->SetData(Hero(), Make<SkillData>(*row), boss->movement->paths[3], LVector2::up, 0);
  ASSERT_TRUE(Comes(2, [&] { return boss->movement->arrive; }));
  // He lies open and still for 88 frames, and within the second after that he is immune again.
  EXPECT_FALSE(Until(88, [&] { return Record().isImmune || !boss->movement->arrive; }));
  EXPECT_TRUE(Comes(1, [&] { return Record().isImmune && !boss->skillBase; }));
}

TEST_F(BossTest, TheBellfounderBlowsTheHeroesBackAtEachStageAndThenFreezesTheWater) {
  using enum World2BossState;
  Ptr<World2Boss> founder = Begin<World2Boss>(2900, 4);
  // Round figures put the limits at 70 and 30 percent: 7000 is still the first stage and 6999 the
  // second, 3000 still the second and 2999 the third.
  Record().currHp = Record().maxHp = 10'000;
  for (auto [hp, stage] : {std::pair{7000u, Stage1}, {6999u, Stage2}, {3000u, Stage2}, {2999u, Stage3}}) {
    Play(2 * second);
    bool isNew = founder->bossState != stage;
    Hit(boss, Record().currHp - hp);
    EXPECT_EQ(founder->bossState, stage) << hp;
    // Only a hit that brings a new stage may hold the heroes; one that stops right at the limit
    // must leave them free.
    ASSERT_EQ(AreHeroesFree(), !isNew) << hp;
    if (!isNew) continue;
    // Once they are free again, each must stand where he began.
    EXPECT_TRUE(Until(95, AreHeroesFree));
    for (Ptr<ActorData> hero : GameData::actorDatas)
      EXPECT_LT(LVector2::Distance(hero->actorBase->logicPosition, hero->actorBase->originPos), 0.02_lf);
  }
  EXPECT_TRUE(Comes(20, [] { return !SceneTerrainWaterFrezon::waterFrezons.IsEmpty(); }));
  EXPECT_GT(Foes().Count(), 1);
  Hit(boss, 10'000);
  // His death reaches the others as well: each is dead or has lost at least 1000.
  for (Ptr<ActorBase> foe : Foes())
    EXPECT_TRUE(foe->actorData->isDead || foe->actorData->currHp + 1000 <= foe->actorData->maxHp);
  EXPECT_TRUE(All<World2BossHand>().IsEmpty());
}

TEST_F(BossTest, TheBellfoundersLastCutInFreesTheHeroes) {
  Begin(2900);
  // Forty percent leaves him 60, in the second stage. The same again 45 frames later leaves 20, so
  // the third stage begins while the first cut-in still holds the heroes.
  Hit(boss, Record().maxHp * 4 / 10);
  Play(45);
  Hit(boss, Record().maxHp * 4 / 10);
  // Counted from the second cut-in: the end of the first must not free them early, and the second
  // must do so between frames 85 and 95.
  EXPECT_FALSE(Until(85, AreHeroesFree));
  EXPECT_TRUE(Until(10, AreHeroesFree));
}

TEST_F(BossTest, TheFistsKeepSweepingWhereverTheHeroStands) {
  for (uint32_t id : {2900, 2910})
    for (int rows : {4, 0, -3, -10}) {
      SCOPED_TRACE(std::to_string(id) + " " + std::to_string(rows));
      Ptr<World2Boss> founder = Begin<World2Boss>(id);
      // Two cells to his right and so many rows above him, or below where the number is negative.
      afterFrame = [&] { Hero()->SetPosition(boss->logicPosition + LVector2(2, rows) * MapManager::textSize); };
      // Farthest below, two sweeps are enough; elsewhere it takes four.
      for (int sweep = 0; sweep < (rows < -8 ? 2 : 4); sweep++)
        for (auto status : {World2BossHandStatus::Attack, World2BossHandStatus::Move})
          ASSERT_TRUE(Comes(8, [&] { return founder->world2BossHand1->bossHandStatus == status; }));
      afterFrame = nullptr;
    }
}

TEST_F(BossTest, TheRegentsKernelTakesAllHitsUntilItIsShatteredAtHisRest) {
  Ptr<World3Boss> regent = Begin<World3Boss>(3900);
  ASSERT_TRUE(Wound(40));
  ASSERT_TRUE(Comes(10, [&] { return regent->HoldsElement(); }));
  EXPECT_TRUE(Comes(4, [&] { return regent->pets.Count() == 4; }));

  uint32_t hp = Record().currHp;
  Ptr<ActorBase> orb = regent->pets[0];
  Play(1);
  // The orb is brought to him because its burst has to reach him to heal him.
  orb->SetPosition(boss->logicPosition);
  Hit(orb, 10'000);
  EXPECT_TRUE(orb->isRemove);
  EXPECT_GT(Record().currHp, hp) << "the burst heals him";

  // The end of his immunity marks the rest, in which the kernel can be struck.
  ASSERT_TRUE(Comes(60, [&] { return !Record().isImmune; }));
  EXPECT_EQ(regent->world3BossStateSkill, World3BossStateSkill::Skill0);
  Play(4 * second);
  // Read again, since the orbs may have healed him in the meantime.
  hp = Record().currHp;
  EXPECT_EQ(Record().currShield, Record().maxShield) << "the bar shows his kernel";
  // One point less than the kernel holds, so the bar must show 1 and the element must still be
  // there.
  Hit(boss, uint32_t(regent->kernelHp - 1));
  EXPECT_EQ(Record().currShield, 1u);
  EXPECT_TRUE(regent->HoldsElement());
  // The last point breaks the kernel and none of it reaches his health.
  Hit(boss, 1);
  EXPECT_EQ(Record().currHp, hp);
  // Although four seconds of the rest are already gone, the break leaves him open for nine more,
  // and then he takes up an element within five.
  EXPECT_FALSE(Comes(9, [&] { return Record().isImmune; })) << "a late break too is worth its while";
  EXPECT_TRUE(Comes(5, [&] { return regent->HoldsElement(); }));
}

TEST_F(BossTest, TheRegentsWhirlNeverHangsAtATurn) {
  Begin(3900);
  for (int round = 0; round < 4; round++) {
    ASSERT_TRUE(Comes(60, [&] { return bool(As<Skill_W3Boss_Wind>(boss->skillBase)); }));
    Play(75);  // up to full speed
    for (int i = 0; i < 6 && boss->skillBase; i++) {
      LVector2 before = boss->logicPosition;
      // Six times in a row he must get more than 0.15 away from where he was within 14 frames; a
      // halt at a turn would take longer.
      EXPECT_TRUE(Until(14, [&] { return LVector2::Distance(boss->logicPosition, before) > 0.15_lf; }));
    }
    // Waits for the whirl to end, so the next round meets a new one and not the rest of this.
    Comes(10, [&] { return !boss->skillBase; });
  }
}

TEST_F(BossTest, StonesThatRiseUnderTheRegentDoNotBackHisWhirlThroughTheWall) {
  // Does nothing but stand in the way as an obstacle.
  struct Stones : SkillAgent {
    using SkillAgent::SkillAgent;
    void Rise(LVector2 place) {
      layer = LayerType::Obstacle;
      SetPosition(place);
      AddCircle(1);
    }
  };
  Begin(3900);
  ASSERT_TRUE(Comes(60, [&] { return bool(As<Skill_W3Boss_Wind>(boss->skillBase)); }));
  // Goes down from the hero cell by cell to the last one that can be walked on, so the wall lies
  // right below the boss.
  LVector2 place = Hero()->logicPosition, step = LVector2::down * MapManager::textSize;
  while (MapManager::CanWalk(place + step)) place += step;
  boss->SetPosition(place);
  Make<Stones>(CurrentRoom())->Rise(place);
  // The stones rise exactly where he stands and have to push him somewhere; for ten seconds that
  // may not be into the wall.
  EXPECT_FALSE(Until(10 * second, [&] { return !MapManager::CanWalk(boss->logicPosition); }));
}

TEST_F(BossTest, BrackleNapsWithoutHerSkinAndCastsNothingWhenKilledInAHop) {
  Ptr<World4Boss> toad = Begin<World4Boss>(4900);
  constexpr uint32_t skin = 40402, cracked = 41101;
  EXPECT_TRUE(toad->GetBuffById(skin));
  ASSERT_TRUE(Comes(30, [&] { return bool(toad->GetBuffById(cracked)); }));
  // The nap shows in three things at once: the weak state, the missing skin and no skill under
  // way.
  EXPECT_TRUE(toad->currStatus == World4Boss::BossStatus::Weak && !toad->GetBuffById(skin) && !toad->skillBase);
  ASSERT_TRUE(Comes(6, [&] { return bool(toad->GetBuffById(skin)); }));

  Play(second);
  // Emptied before the deadly hit, so anything found here afterwards was chosen after his death.
  Record().currSkillData = nullptr;
  Hit(boss, 100'000);
  Play(45);
  EXPECT_FALSE(Record().currSkillData);
}

TEST_F(BossTest, QuillWaitsToBeSpokenTo) {
  Ptr<World5Boss> quill = Open<World5Boss>(5900);
  // Near enough that a ball cast upwards meets him.
  Hero()->SetPosition(boss->logicPosition + LVector2::down * 0.3_lf);
  SkillUtil::CastBall(Hero(), Row(101001), Hero()->logicPosition, LVector2::up, 0);
  Play(10 * second);
  // Ten seconds without a word: he stays immune, hurts nobody and holds nobody.
  EXPECT_TRUE(Record().isImmune && AreHeroesFree() && Wounds() == 0);
  EXPECT_EQ(quill->hurtingWordType, HurtingWordType::Immune) << "he tells so";
  EXPECT_EQ(Record().currHp, Record().maxHp);
  EXPECT_EQ(Hero()->actorData->sceneEventType, SceneEventType::TalkBoss);
  Speak();
  Play(5 * second);
  EXPECT_NE(Hero()->actorData->sceneEventType, SceneEventType::TalkBoss);
  // Five seconds after the word the entrance is still going on.
  EXPECT_TRUE(Record().isImmune && !AreHeroesFree());
  // Wound waits until his immunity ends, so it also proves that the fight does begin.
  ASSERT_TRUE(Wound(40));
  EXPECT_TRUE(quill->GetBuffById(40101));
}

TEST_F(BossTest, NobodyGainsByStrikingQuillBeforeHeIsSpokenTo) {
  Ptr<World5Boss> quill = Open<World5Boss>(5900);
  ActorData& hero = *Hero()->actorData;
  // Without recovery, any mana the hero has at the end can only have come from the strike.
  hero.recoverMp = 0;
  for (uint32_t spell : {101001, 102034, 103124, 103234, 103256, 104202}) {
    SCOPED_TRACE(spell);
    // Reset for each spell, or the word from the one before would pass for this one's.
    quill->hurtingWordType = HurtingWordType::Normal;
    Hero()->SetPosition(boss->logicPosition + LVector2::down * 0.3_lf);
    // At half his health a spell that heals its caster by what it hits would show.
    hero.currHp = hero.maxHp / 2;
    hero.currMp = hero.maxMp;
    SkillUtil::UseSkill(Hero(), Row(spell), false);
    Hero()->skillBase->UpdateDirect(LVector2::up * 0.3_lf);
    Play(second / 2);
    // Emptied in the middle of the cast, after the spell has been paid for, so the final zero
    // means that nothing was given back.
    hero.currMp = 0;
    Hero()->StopAttack();
    Play(6 * second);
    EXPECT_EQ(quill->hurtingWordType, HurtingWordType::Immune);
    EXPECT_EQ(hero.currHp, hero.maxHp / 2);
    EXPECT_EQ(hero.currMp, 0u);
  }
}

TEST_F(BossTest, QuillsQuillsHurtALoneHero) {
  Begin(5900);
  // The first three skills are kept waiting far longer than the test lasts, so the wound has to
  // come from something else.
  for (int i = 0; i < 3; i++) Record().skills[i]->cdTime = 10'000;
  EXPECT_TRUE(Comes(60, [] { return Wounds() > 0; }));
}

TEST_F(BossTest, QuillSpeaksOnlyOfBlowsThatFallOnHim) {
  Ptr<World5Boss> quill = Open<World5Boss>(5900);
  for (uint32_t spell : {101004, 101006, 102013, 103245, 104210})
    for (bool isMeant : {false, true}) {
      quill->hurtingWordType = HurtingWordType::Normal;
      Hero()->SetPosition(boss->logicPosition + LVector2::down * 0.3_lf);
      Hero()->actorData->currMp = Hero()->actorData->maxMp;
      SkillUtil::UseSkill(Hero(), Row(spell), false);
      // The same spell from the same place, once up at him and once down and away; only the first
      // may make him speak.
      Hero()->skillBase->UpdateDirect(isMeant ? LVector2::up : LVector2::down);
      Play(second / 2);
      Hero()->StopAttack();
      Play(3 * second);
      EXPECT_EQ(quill->hurtingWordType == HurtingWordType::Immune, isMeant) << spell;
    }
}

TEST_F(BossTest, TheTwinsDieOnlyWhenBothLieDown) {
  Ptr<World6Boss> tick = Begin<World6Boss>(6900), tock = tick->relationBoss;
  // Far more than his health, and yet he only lies down as long as the other stands.
  Hit(tock, 100'000);
  EXPECT_TRUE(tock->weak && !tock->actorData->isDead);
  // The parameter is in milliseconds, so 10000 would give 10 seconds.
  const int secondsDown = int(ParameterUInt("130") / 1000);
  ASSERT_TRUE(Comes(secondsDown + 1, [&] { return !tock->weak; }));
  // He gets up with 40 percent; the tolerance of one covers rounding.
  EXPECT_NEAR(tock->actorData->currHp, tock->actorData->maxHp * 0.4, 1);

  Hit(tick, 100'000);
  // One second before the first twin would rise, the second falls, and now both must die at once.
  Play((secondsDown - 1) * second);
  Hit(tock, 100'000);
  EXPECT_TRUE(Record().isDead && tock->actorData->isDead);
  // Runs past the moment when he would have risen, which must no longer give him any health.
  Play(55);
  EXPECT_EQ(Record().currHp, 0u) << "his time to get up has come";
}

TEST_F(BossTest, CindersRocksGoWithHim) {
  Ptr<World7Boss> cinder = Begin<World7Boss>(7900);
  // At full health he has no rocks for 40 seconds; they belong to the later part of the fight.
  EXPECT_FALSE(Comes(40, [&] { return !cinder->w7BossStones.IsEmpty(); }));
  Record().currHp = Record().maxHp / 10;
  ASSERT_TRUE(Comes(90, [&] { return !cinder->w7BossStones.IsEmpty() && !Record().isImmune; }));
  Ptr<BaseObject> first = cinder->w7BossStones[0];
  // A rock that is used up must also leave his list, not just the room.
  EXPECT_TRUE(Comes(6, [&] { return first->isRemove && !cinder->w7BossStones.Contains(first); }));
  // Waits for new rocks and for the end of his immunity, so the deadly hit finds both.
  ASSERT_TRUE(Comes(90, [&] { return !cinder->w7BossStones.IsEmpty() && !Record().isImmune; }));
  Hit(boss, 100'000);
  EXPECT_TRUE(All<DropExplosiveStone>().IsEmpty());
}

TEST_F(BossTest, CinderStaysWhereTheMarkOfHisBlowIsDrawn) {
  Begin(7900);
  int blows = 0;
  for (int i = 0; i < 120 * second; i++) {
    Hero()->SetPosition(boss->logicPosition + LVector2::down * 0.3_lf);
    LVector2 place = boss->logicPosition;
    // Read before the frame is played, so the comparison covers the frame that starts in this
    // skill, the one that ends it included.
    bool isWindingUp = bool(As<Skill_Self_Range>(boss->skillBase));
    Play(1);
    if (!isWindingUp) continue;
    blows++;
    ASSERT_EQ(boss->logicPosition, place);
  }
  // Without this the test would pass even if he never struck a blow.
  EXPECT_GT(blows, 100);
}

TEST_F(BossTest, CinderEatsHisCrewAndCracksWhenThereIsNone) {
  Ptr<World7Boss> cinder = Begin<World7Boss>(7900);
  Wound(60);
  uint32_t left = Record().currHp;
  auto isEating = [&] { return bool(As<Skill_Scrifice>(boss->skillBase)); };
  ASSERT_TRUE(Comes(90, [&] { return cinder->hasEatScrificeBall; })) << "his crew must live until he eats it";
  ASSERT_TRUE(Comes(10, [&] { return !isEating(); }));
  // Eating the crew must have healed him above the health he was wounded to.
  EXPECT_GT(Record().currHp, left);
  EXPECT_FALSE(boss->GetBuffById(41102));

  ASSERT_TRUE(Comes(60, isEating));
  // The loop walks a list of its own, as the dead leave boss->pets.
  for (Ptr<ActorBase> hand : List(boss->pets)) Hit(hand, 100'000);
  ASSERT_TRUE(Comes(6, [&] { return !isEating(); }));
  // With nobody left to eat, the same skill ends in the buff that he was spared the first time.
  EXPECT_TRUE(boss->GetBuffById(41102));
}

TEST_F(BossTest, EachOrderedBossLeavesHisGoodsOnce) {
  auto goodsAfter = [&](uint32_t bossId, const RewardOfferVo& order) {
    Begin(bossId);
    // The order is set after Begin, so it belongs to the battle that is now running.
    LocalData::userData->set_rewardoffertaskid(order.Id);
    LocalData::userData->set_rewardoffertaskrate(order.BaseRate);
    for (Ptr<ActorBase> foe : Foes())
      if (!foe->actorData->isDead) foe->KillActor(Hero());
    int goods = 0;
    for (Ptr<DropItem> drop : All<DropItem>()) goods += drop->itemVo->Id == order.ItemId;
    return goods;
  };
  for (uint32_t id = 201; id <= 209; id++) {
    const RewardOfferVo& order = RewardOfferCFG::items[id];
    EXPECT_EQ(goodsAfter(order.TaskValueId, order), 1) << id;
  }
  // The order of another boss must not make this one leave its goods.
  EXPECT_EQ(goodsAfter(2900, RewardOfferCFG::items[201]), 0);
}

TEST_F(BossTest, WhoIsMetAgainAndAgainLeavesLessThanOnAWholeRun) {
  constexpr uint32_t keepsake = 322;
  auto keepsakesIn = [&](GameOldProto::GameMode mode) {
    Begin(2900);
    // Set between the entrance and the death, so the two runs differ only in the mode that the
    // drops are drawn for.
    LocalData::battleData->set_gamemode(mode);
    boss->KillActor(Hero());
    int count = 0;
    for (Ptr<DropItem> drop : All<DropItem>()) count += drop->itemVo->Id == keepsake;
    return count;
  };
  EXPECT_GE(keepsakesIn(GameOldProto::Pass), 2);
  EXPECT_LE(keepsakesIn(GameOldProto::Challenge), 1);
}

TEST_F(BossTest, ThornwickIsWardedAndAnswersUntilHerWardensAreCut) {
  Begin(8900);
  ASSERT_EQ(boss->pets.Count(), 4);
  Hit(boss, 50);
  Hit(boss, 100);
  // Of 150 damage in two hits only 40 may come through while the wardens live.
  EXPECT_EQ(Record().maxHp - Record().currHp, 40u);

  auto answers = [&] {
    int before = All<SkillAgent>().Count();
    // These hits name an attacker and a skill, unlike Hit, so there is somebody to answer. No
    // frame passes in between, so a new skill object can only come from the hits.
    for (int i = 0; i < 6; i++) boss->ReduceHp(Hero(), Make<SkillData>(SkillCFG::items[5901]), LVector2::zero, 0);
    return All<SkillAgent>().Count() > before;
  };
  EXPECT_FALSE(answers());
  // Above this health the hits went unanswered; from here on they are answered as long as a warden
  // lives.
  Wound(45);
  EXPECT_TRUE(answers());
  for (Ptr<ActorBase> warden : List(boss->pets)) Hit(warden, 100'000);
  ASSERT_TRUE(Comes(3, [&] { return boss->pets.IsEmpty(); }));
  EXPECT_FALSE(answers());
  EXPECT_TRUE(boss->GetBuffById(41102));
  // The wardens come back, all four, so the open time is limited.
  EXPECT_TRUE(Comes(18, [&] { return boss->pets.Count() == 4; }));
}

TEST_F(BossTest, TallowHealsOnlyUpToHisThreshold) {
  Begin(9900);
  Wound(38);
  // From 38 percent he must climb to 40 within 40 seconds, but in the next 40 he may not get as
  // far as 42.
  EXPECT_TRUE(Comes(40, [&] { return boss->CurrHp(0.4_lf, 1); }));
  EXPECT_FALSE(Comes(40, [&] { return boss->CurrHp(0.42_lf, 1); }));
}

TEST_F(BossTest, TheLadleBoilsOverWhenHisStayIsBroken) {
  using enum FireSlimeBossStatus;
  Ptr<FireSlimeBoss> ladle = Begin<FireSlimeBoss>(7101);
  ASSERT_TRUE(Comes(60, [&] { return ladle->currStatus == Stay1; }));
  // The hits add up to 5, 7, 13 and 21 percent of his health. The first and the last leave the
  // status as it was, but the last one breaks the stay.
  for (auto [permille, status] : {std::pair{50u, Stay1}, {20u, Stay2}, {60u, Stay3}, {80u, Stay3}}) {
    // The skill that answers a broken stay must not have been used before any of the four hits.
    EXPECT_EQ(Record().skills[7]->cdTime, 0);
    Hit(boss, Record().maxHp * permille / 1000);
    Play(25);
    EXPECT_EQ(ladle->currStatus, status);
  }
  EXPECT_NE(Record().skills[7]->cdTime, 0);
  Wound(50);
  EXPECT_TRUE(Comes(12, [&] { return ladle->currStatus == Stage2; }));
}

TEST_F(BossTest, TheLadleLeapsAsFarAsHeCanAtATargetStraightBelow) {
  Ptr<FireSlimeBoss> ladle = Begin<FireSlimeBoss>(7101);
  // His own mind is switched off and what he was doing is ended, so the leap below is the only
  // thing that moves him.
  ladle->startAI = false;
  ladle->CancleSkill();
  ladle->StopMove();
  LVector2 from = boss->logicPosition;
  Hero()->SetPosition(from + LVector2::down * 0.8_lf);
  Ptr<SkillData> leap = Record().skills[0];
  leap->ShotRange = 2;
  SkillUtil::UseSkill(boss, leap, false);
  // He is immune while he is in the air, so the end of it marks the landing.
  EXPECT_TRUE(Comes(1, [&] { return Record().isImmune; }));
  ASSERT_TRUE(Comes(2, [&] { return !Record().isImmune; }));
  // The target is 0.8 away and his reach ends at 0.4, so he must come down halfway, straight below
  // where he started.
  EXPECT_LT(LVector2::Distance(boss->logicPosition, from + LVector2::down * 0.4_lf), 0.01_lf);
}

TEST_F(BossTest, EachFriendWhoStandsGetsHisShareOfAHuntedBossAlsoWhenOneLeavesAtOnce) {
  for (const Bout& bout : bouts) {
    if (!bout.HasExit()) continue;
    using Leave = std::function<void()>;
    // Three ways to go: staying four seconds first, one hero through the door at once, or all
    // together at once.
    Leave later = [&] { Play(4 * second); }, byExit = [&] { BattleUtil::DoorEnterNext(Hero(), LevelType::None); };
    for (const Leave& leave : {later, byExit, Leave(BattleUtil::LeaveTogether)}) {
      SCOPED_TRACE(bout.boss);
      Begin(bout.boss, 4);
      // Set after Begin, because gathering four heroes sets the mode to Story.
      Room::roomMode = RoomMode::BattleBoss;
      auto& friends = GameData::actorDatas;
      // He is dead before the boss falls and must get nothing.
      friends[3]->actorBase->Die();
      friends[0]->actorBase->SetPosition(boss->logicPosition);
      uint32_t sum = 0;
      for (Ptr<ActorData> hero : friends) hero->blueCoin = 0;
      boss->Die();
      leave();
      for (Ptr<ActorData> hero : friends) sum += hero->blueCoin;
      // More than a sixth of the whole for each of the three who stand, half of an even third.
      // With a sum of 300 that is at least 51.
      for (int i = 0; i < 3; i++) EXPECT_GT(friends[i]->blueCoin * 3, sum / 2) << "friend " << i;
      EXPECT_EQ(friends[3]->blueCoin, 0u);
    }
  }
}

TEST(BossLooks, NobodySnoresOnAfterHisDeath) {
  // The particles hang on his view, so this ring needs views even though nobody looks at them.
  BossRing ring(Views::Unseen);
  Ptr<World4Boss> toad = ring.Begin<World4Boss>(4900);
  auto particles = [&] { return toad->view->GetAll<ParticleSystem>().size(); };
  // Counted while he is awake; more than this later means that he naps and snores.
  size_t awake = particles();
  ASSERT_TRUE(ring.Until(40 * BossRing::second, [&] { return particles() > awake; }));
  toad->KillActor(ring.Hero());
  // A single frame after his death has to be enough to stop them.
  ring.Play(1);
  EXPECT_LE(particles(), awake);
}
