// What the traps do to those who come, with their real rows.
#include "actors/body/battle_codes.h"
#include "actors/body/battle_util.h"
#include "core/contacts/collider2d.h"
#include "core/simulation/game_logic.h"
#include "data/baking/tables_bake.h"
#include "data/tables/cells.h"
#include "map/baking/room_objects.h"
#include "map/drops/drops.h"
#include "map/grid/map_grid.h"
#include "map/rooms/room_file.h"
#include "scene/items/drop_explosive_stone.h"
#include "scene/traps/element_traps.h"
#include "scene/traps/movers.h"
#include "scene/traps/nests.h"
#include "scene/traps/timed_traps.h"
#include "skills/objects/trap_skills.h"
#include "skills/skill_util.h"
#include "tests/scene/trap_room.h"

namespace {
// Plays the traps against a hero, and often a dummy foe, in a bare room, and checks wounds, buffs,
// positions and which cells bear or block. A test puts tiles by name, moves the hero onto or near
// them and runs a counted number of frames; a check just before and one just after the expected
// moment pin the timing. Enter begins a new room where one test goes through several cases. A few
// tests at the end turn to sounds, the falling rock's view and the faults that the room checks
// report.
constexpr uint32_t darkness = 11602;  // the buff of a dark bubble

// Both bases have a member called Run, so the using line below is needed for a plain Run(frames)
// to compile. The TrapRoom constructor has already entered a room when a test begins.
class Traps : public testing::Test, public TrapRoom {
 protected:
  using TrapRoom::Run;
  // The list of monsters may not exist before the first one comes, which counts as zero.
  int Foes() const {
    auto* foes = CurrentRoom()->allUnits.Find(CampType::Monster);
    return foes ? foes->Count() : 0;
  }
  bool Has(uint32_t buffId) const { return bool(Hero()->GetBuffById(buffId)); }
  Ptr<ActorBase> Dummy(uint32_t actorId, int x, int y) {
    Ptr<ActorBase> foe = Spawn(actorId, Place(x, y));
    foe->SetDizzy(true, this);
    return foe;
  }
  static bool IsHurt(Ptr<ActorBase> actor) { return actor->actorData->currHp < actor->actorData->maxHp; }
};
}  // namespace

TEST_F(Traps, ThoseThatLieInWaitLeaveTimeToFleeAndStrikeHeroAndFoeOnce) {
  struct Case {
    const char* tile;
    int harmlessFrames;
  };
  // The frames run on from the one frame of the step. For the stinger, 1 + 26 = 27 frames must
  // pass without a wound, and by frame 31 both hero and foe must be hurt.
  for (auto [tile, harmlessFrames] : {Case{"blades", 11}, {"stinger", 26}, {"rockfall", 35}, {"lavaSpout", 29}}) {
    SCOPED_TRACE(tile);
    Enter();
    Put(tile);
    StepOn(0, 0, 1);
    Ptr<ActorBase> foe = Dummy(1005, 0, 0);
    Run(harmlessFrames);
    EXPECT_EQ(Wounds(), 0u);
    Run(4);
    uint32_t first = Wounds();
    EXPECT_GT(first, 0u);
    EXPECT_TRUE(IsHurt(foe));
    // Both victims are still in place, so a second strike within these frames would raise the
    // total.
    Run(10);
    EXPECT_EQ(Wounds(), first);
  }
}

TEST_F(Traps, ThoseWithoutWoundsLeaveTheirBuff) {
  struct Case {
    const char *tile, *wokenBy;
    uint32_t buffId;
    int frames;
  };
  for (auto c : {Case{"icicles", "", 10401, 35},
                 {"snakeHole", "", 11101, 3},
                 {"sparkCoil", "", 10701, 35},
                 {"frostPod", "", 10301, 50},
                 {"darkBubbleLamp", "", darkness, 3},
                 {"sourGrass", "2", 11101, 3},
                 {"dryMud", "2", 11301, 3}}) {
    SCOPED_TRACE(c.tile);
    Enter();
    Put(c.tile);
    StandOn(0, 0);
    // Sour grass and dry mud get fire first and must give no buff, then water, which must. The
    // others have an empty wokenBy and work on the hero who stands there.
    if (*c.wokenBy) {
      Strike("1");
      Run(c.frames);
      EXPECT_FALSE(Has(c.buffId)) << "fire doesn't wake it";
      Strike(c.wokenBy);
    }
    Run(c.frames);
    EXPECT_TRUE(Has(c.buffId));
  }

  Enter();
  Put("darkBubbleLamp");
  StandOn(0, 0);
  // The hero is a ghost before the first frame runs, so no bubble can have burst on him while he
  // lived.
  Hero()->Die();
  BattleUtil::ChangeActorToGhost(Hero());
  Run(3);
  EXPECT_FALSE(All<SceneItemBubble>().IsEmpty()) << "a ghost bursts none";
}

TEST_F(Traps, AClearBubbleEndsWhatADarkOneDid) {
  for (const char* lamp : {"darkBubbleLamp", "clearBubbleLamp"}) {
    Put(lamp);
    StandOn(0, 0);
    Run(3);
    EXPECT_EQ(Has(darkness), lamp[0] == 'd');
    Enter();
    // Prepares the second pass: the hero is dark again in the new room, so that the clear bubble
    // has something to end.
    Hero()->AddBuff(nullptr, darkness, 100);
  }
}

TEST_F(Traps, NothingButADarkBubbleNarrowsAHerosSight) {
  for (const SkillVo& skill : SkillCFG::items)
    for (std::string_view id : Split(skill.Buff, '|')) {
      // A skill without buffs yields an empty id, and an id may have no row; both give null and
      // are passed over.
      const BuffVo* buff = id.empty() ? nullptr : BuffCFG::items.Find(ToUInt(id));
      EXPECT_FALSE(buff && buff->Type == BuffType::Blind && !buff->ScrDisplay.empty()) << skill.Id;
    }
  // Without this the loop above would also pass if no buff at all had a ScrDisplay.
  EXPECT_NE(BuffCFG::items[darkness].ScrDisplay, "");
}

TEST_F(Traps, SpikesStabOnceAVisitAndAPendulumOnceASecond) {
  Put("spikes3");
  StepOn(0, 0, 25);
  uint32_t stab = Wounds();
  EXPECT_GT(stab, 0u);
  StepOn(0, 3);
  StepOn(0, 0);
  // The 25 frames of the first visit cost one stab, and so does the short second visit, so the
  // total is exactly twice the first.
  EXPECT_EQ(Wounds(), 2 * stab);
  StepOn(0, 3, 15);
  StepOn(0, 0, 30);
  EXPECT_EQ(Wounds(), 2 * stab) << "they have sunk";

  Enter();
  Ptr<BaseObject> pendulum = Put("pendulumRight6");
  // Keeps each different total above zero. Wounds only add up here, so three totals mean three
  // separate hits in 70 frames, although the hero is on the pendulum in each of them.
  std::set<uint32_t> wounds;
  for (int frame = 0; frame < 70; frame++) {
    Hero()->SetPosition(pendulum->logicPosition);
    Run(1);
    if (Wounds() > 0) wounds.insert(Wounds());
  }
  EXPECT_EQ(wounds.size(), 3u);
}

TEST_F(Traps, ADiscCarriesAHeroOverTheHoleThereAndBack) {
  for (int x = 0; x <= 4; x++) Dig(x, 0);
  Put("discRight4");
  StepOn(0, 0, 90);
  EXPECT_EQ(MapManager::GetGrid(Hero()->logicPosition), Cell(4, 0));
  // The disc took its footing along, so the hole where it started is open again.
  EXPECT_FALSE(MapManager::CanStandHole(Place(0, 0)));
  // These 810 frames are five full rounds, after which the disc is back at the far end. An error
  // of a fraction of a step per round would add up and drop the hero.
  Run(162 * 5);
  EXPECT_EQ(MapManager::GetGrid(Hero()->logicPosition), Cell(4, 0));
  EXPECT_FALSE(Record().isDead) << "he doesn't drift off over many rounds";
}

TEST_F(Traps, WaysAndBeamsTurnWithTheRoomAndNestsSwap) {
  struct Case {
    MirrorType mirrorType;
    LVector2 right, up, nest;
  };
  // Ways and beams turn by a quarter, so that right becomes (0, -1), while a nest's cells swap x
  // and y, so that (2, 0) becomes (0, 2) and not (0, -2).
  for (auto c : {Case{MirrorType::None, {1, 0}, {0, 1}, {2, 0}},
                 {MirrorType::Turned, {0, -1}, {1, 0}, {0, 2}},
                 {MirrorType::LeftRight, {-1, 0}, {0, 1}, {-2, 0}},
                 {MirrorType::TopBottom, {1, 0}, {0, -1}, {2, 0}}}) {
    SCOPED_TRACE(int(c.mirrorType));
    Enter();
    // The room must be turned before anything is put, since the ray's direction is read straight
    // after placing.
    CurrentRoom()->mirrorType = c.mirrorType;
    Ptr<BaseObject> disc = Put("discRight4");
    EXPECT_EQ(Put<SceneTrapReleaseSkill>("rayUp", 6, 0)->dir, c.up);
    EXPECT_EQ(Put<SceneTrapNest>("switchFoes1", -6, 0)->ListedCells()[0], Cell(-6, 0) + c.nest);
    Run(90);
    // Follows the disc over its four cells: in the turned room it ends at (0, -4) from the middle.
    EXPECT_EQ(MapManager::GetGrid(disc->logicPosition), Cell(0, 0) + 4 * c.right);
  }
}

TEST_F(Traps, WhoLiesInWaitStandsUpBesideWhatWokeHim) {
  for (const char* tile : {"switchFoes1", "switchFoes5"}) {
    SCOPED_TRACE(tile);
    Enter();
    // The cells are read before the step that wakes the nest.
    List<LVector2> cells = Put<SceneTrapNest>(tile)->ListedCells();
    StepOn(0, 0);
    // Without a foe the loop below would check nothing.
    ASSERT_GT(Foes(), 0);
    for (Ptr<ActorBase> foe : CurrentRoom()->allUnits.Get(CampType::Monster))
      EXPECT_TRUE(cells.Contains(MapManager::GetGrid(foe->logicPosition)));
  }
}

TEST_F(Traps, SandAndCurrentsMoveHeroesByTheirOwnSteps) {
  Put("sandLeft");
  Put("currentUp", 3, 0);
  StepOn(0, 0, 5);
  EXPECT_EQ(Hero()->logicPosition, Place(0, 0) + LVector2(-0.03_lf, 0));
  Record().AddAccessory(44501);
  // StepOn sets him back to the middle of the tile, so the drift of the first five frames doesn't
  // count here.
  StepOn(0, 0, 5);
  EXPECT_EQ(Hero()->logicPosition, Place(0, 0)) << "sand shoes";
  StepOn(3, 0, 30);
  EXPECT_EQ(Hero()->logicPosition, Place(3, 0) + LVector2(0, 0.1_lf)) << "its upper edge is outside";
  EXPECT_TRUE(MapManager::OnWater(Cell(3, 0)));
}

TEST_F(Traps, AFloeBreaksASecondAfterAStepAndFormsAgain) {
  Put("floe");
  StepOn(0, 0);
  // With the two frames of the step this makes 27, when the floe still bears; ten more and it is
  // gone.
  StepOn(0, 3, 25);
  EXPECT_TRUE(MapManager::CanStandHole(Place(0, 0)));
  Run(10);
  EXPECT_FALSE(MapManager::CanStandHole(Place(0, 0)));
  Run(62);
  // That he lives through these 28 frames shows that the floe has formed again, and his death
  // within the next eight that this second step broke it too.
  StepOn(0, 0, 28);
  EXPECT_FALSE(Record().isDead);
  Run(8);
  EXPECT_TRUE(Record().isDead);
}

TEST_F(Traps, LastingIceBearsUntilFireMeltsIt) {
  Put("ice");
  // Far longer than a floe would last under him.
  StepOn(0, 0, 400);
  EXPECT_FALSE(Record().isDead);
  Strike("1");
  Run(10);
  EXPECT_TRUE(Record().isDead);
}

TEST_F(Traps, AQuakeDropsRocksWakesMinersAndBreaksBrittleFloors) {
  constexpr uint32_t sleep = 10601;
  int quakesWithRocks = 0;
  // Whether rocks fall depends on the seed, so one quake in six with two or more stones is enough;
  // the miner and the floor are checked for every seed.
  for (uint32_t seed = 1; seed <= 6; seed++) {
    Enter(seed);
    Put("rockfall");
    Put("brittleFloor", 5, 0);
    Ptr<ActorBase> miner = Spawn(7001, Place(10, 5));
    StepOn(0, 0);
    StepOn(-10, -5, 65);
    EXPECT_TRUE(miner->GetBuffById(sleep));
    // The quake comes between frames 67 and 79 after the step. The floor outlasts it for a moment
    // and has gone 48 frames later.
    Run(12);
    EXPECT_FALSE(miner->GetBuffById(sleep));
    EXPECT_TRUE(MapManager::CanStandHole(Place(5, 0)));
    quakesWithRocks += DropStone::dropStones.Count() >= 2;
    Run(48);
    EXPECT_FALSE(MapManager::CanStandHole(Place(5, 0)));
  }
  EXPECT_GT(quakesWithRocks, 0);
}

TEST_F(Traps, ABossRockStrikesWhoStandsBelowOrExplodesLater) {
  Ptr<ActorBase> thrower = Dummy(1005, 8, 0);
  Ptr<SkillData> skill = Make<SkillData>(SkillCFG::items[7902]);
  Make<DropExplosiveStone>(CurrentRoom())->SetData(thrower, skill, Cell(0, 0));
  Make<DropExplosiveStone>(CurrentRoom())->SetData(thrower, skill, Cell(-5, 0));
  StepOn(0, 0, 95);
  uint32_t struck = Wounds();
  EXPECT_GT(struck, 0u);
  // The list holds cells, not stones. The rock that struck the hero has left it, and the one that
  // hit nobody still lies there and blocks its cell.
  EXPECT_EQ(DropExplosiveStone::dropStones, List<LVector2>{Cell(-5, 0)});
  EXPECT_FALSE(MapManager::IsPath(Cell(-5, 0)));
  // He waits one cell from the remaining rock, close enough for its explosion to add at least
  // SkillValue3.
  StepOn(-4, 0, 80);
  EXPECT_GE(Wounds(), struck + skill->SkillValue3);
  EXPECT_TRUE(DropExplosiveStone::dropStones.IsEmpty() && MapManager::IsPath(Cell(-5, 0)));
}

TEST_F(Traps, ABurningFloorLastsUntilWaterComesAndCatchesAgain) {
  auto floor = Put<SceneItemBurn>("fireFloor");
  Run(150);
  EXPECT_TRUE(floor->isFire && !floor->isRemove);
  Strike("2");
  // He stands on the doused floor for 110 frames unhurt. Wounds within the next 20 mean that it
  // burns again.
  StepOn(0, 0, 110);
  EXPECT_EQ(Wounds(), 0u);
  Run(20);
  EXPECT_GT(Wounds(), 0u);
}

TEST_F(Traps, WaterPutsOutABurningPatchAndItsNeighboursDoNotLightItAgain) {
  constexpr uint32_t pool = 105202;
  std::vector<Ptr<SceneItemBurn>> patch;
  for (int x = -1; x <= 1; x++)
    for (int y = -1; y <= 1; y++) patch.push_back(Put<SceneItemBurn>("fireFloor", x, y));
  auto burning = [&] { return std::count_if(patch.begin(), patch.end(), [](auto floor) { return floor->isFire; }); };
  Run(1);
  EXPECT_EQ(burning(), 9);
  StandOn(0, 0);
  SkillUtil::UseSkill(Hero(), Row(pool), true);
  // Three frames leave time for a neighbour that still burned to light a doused floor again, so
  // zero means that the whole patch went out for good.
  Run(3);
  EXPECT_EQ(burning(), 0);
}

TEST_F(Traps, ACactusWiltsWithItsThornsAndAWetBushStandsShots) {
  auto cactus = Put<SceneItemBase>("cactus");
  Run(1);
  StepOn(0, 0, 50);
  uint32_t prick = Wounds();
  EXPECT_GT(prick, 0u);
  for (auto [x, y] : {std::pair(-3, 0), {3, 0}, {0, -3}, {0, 3}}) {
    StepOn(x, y, 50);
    Hero()->SetMoveState(true);
    // Points from his place to the cactus: from (-3, 0) the direction is (81, 0).
    Hero()->SetMoveDirect(LVector2(-x, -y) * 27);
    Run(50);
    Hero()->SetMoveState(false);
    // exchange returns the total before this side and stores the new one, so each side must hurt
    // by itself. After the loop prick holds the total that the burnt cactus must not raise.
    EXPECT_GT(Wounds(), std::exchange(prick, Wounds())) << "walking against it from " << x << ", " << y;
  }
  StandOn(0, 4);
  Strike("1");
  Run(58);
  EXPECT_FALSE(cactus->isRemove);
  Run(6);
  StepOn(0, 0);
  EXPECT_TRUE(cactus->isRemove && MapManager::IsPath(Cell(0, 0)));
  EXPECT_EQ(Wounds(), prick);

  auto bush = Put<SceneItemBase>("bush", 3, 0);
  Strike("2", 3, 0);
  bush->Break();
  // Fire doesn't dry the bush at once: the next Break must still fail, and only after 32 more
  // frames does one succeed.
  Strike("1", 3, 0);
  bush->Break();
  EXPECT_FALSE(bush->isRemove);
  Run(32);
  bush->Break();
  EXPECT_TRUE(bush->isRemove);
}

TEST_F(Traps, APedalSwitchesTheBellowsOfItsNumberOnAndOff) {
  Put("pedal1");
  Put("bellows1", 3, 0);
  Put("bellows2", -8, 0);
  Run(32);
  Ptr<ActorBase> foe = Dummy(1005, 3, 2);
  StepOn(0, 0, 100);
  // Both blows belong to bellows1; the bellows with the other number must add none.
  EXPECT_EQ(All<RotateBlow>().Count(), 2);
  EXPECT_TRUE(IsHurt(foe));
  // The pedal switches when it is stepped on, so he has to leave it before he can work it again.
  StepOn(0, 5);
  StepOn(0, 0);
  EXPECT_TRUE(All<RotateBlow>().IsEmpty());
}

TEST_F(Traps, ARayStrikesAlongItsSideOnly) {
  Put("rayRight");
  // Three cells to the side of the beam, to show that its length does not spread sideways.
  Ptr<ActorBase> beside = Dummy(1005, 0, 3);
  Hero()->SetPosition(Place(5, 0) - LVector2(0, 0.05_lf));  // his body is above his feet
  Run(45);
  EXPECT_EQ(Wounds(), 0u) << "it warns first";
  Run(30);
  EXPECT_GT(Wounds(), 0u);
  EXPECT_FALSE(IsHurt(beside));
}

TEST_F(Traps, PlatesRaiseBlocksAndOpenBarrelsForAWhileAndABrokenBlockStaysAway) {
  Put("blockPlate1");
  Put("block1", 2, 0);
  auto broken = Put<SceneItemBase>("block1", 3, 0);
  Run(20);
  StepOn(0, 0);
  // Neither cell may be walkable, so both blocks must have risen.
  EXPECT_FALSE(MapManager::IsPath(Cell(2, 0)) || MapManager::IsPath(Cell(3, 0)));
  broken->Break();
  // The block sinks by itself while nobody is on the plate.
  StepOn(0, 3, 185);
  EXPECT_TRUE(MapManager::IsPath(Cell(2, 0)));
  StepOn(0, 0);
  EXPECT_TRUE(!MapManager::IsPath(Cell(2, 0)) && MapManager::IsPath(Cell(3, 0)));

  Put("fumePlate1", -5, 0);
  Put("fumeBarrel1", -5, 2);
  // Next to the barrel for 100 frames without a buff: only the plate opens it.
  StepOn(-6, 2, 100);
  EXPECT_FALSE(Has(11101));
  StepOn(-5, 0, 70);
  EXPECT_TRUE(Has(11101));
}

TEST_F(Traps, ATuftSpringsOnceWhetherTouchedOrBurntOut) {
  for (bool isTouched : {true, false}) {
    Enter();
    Ptr<BaseObject> tuft = Put("tuft1");
    Put("grass", 1, 0);
    Run(2);
    if (isTouched) Hero()->SetPosition(tuft->logicPosition);
    Run(2);
    StandOn(-10, -5);
    // Fire comes in both rounds. A tuft that was touched burns as well and must not bring out a
    // second three.
    Strike("1");
    Strike("1", 1, 0);
    Run(100);
    EXPECT_TRUE(tuft->isRemove);
    EXPECT_EQ(Foes(), 3);
  }
}

TEST_F(Traps, NestsBringOutTheirFoesOrChestsOnce) {
  struct Case {
    const char* tile;
    int things;
  };
  for (auto [tile, things] : {Case{"switchChest", 1}, {"switchFoes1", 4}, {"gamblePlate6", 4}}) {
    SCOPED_TRACE(tile);
    Enter();
    Put(tile);
    // Treads on the tile twice and steps off in between, so a nest that worked again would exceed
    // the number.
    for (int y : {0, 5, 0, 5}) StepOn(0, y, 13);
    // The gamble may bring a chest among its four things or none, so foes and chests are added up.
    EXPECT_EQ(Foes() + All<DropBox>().Count(), things);
    EXPECT_LE(All<DropBox>().Count(), 1);
  }
  Enter();
  Put<SceneItemBase>("bulb1")->Break();
  Run(2);
  EXPECT_EQ(Foes(), 3);
}

TEST_F(Traps, ADousedCrateDoesNotSilenceAnotherFireWhenItBreaks) {
  auto doused = Put<SceneItemBurn>("crate"), burning = Put<SceneItemBurn>("crate", 5, 0);
  const auto& players = AudioManager::Instance()->audioPlayers;
  doused->Fire();
  doused->DeFire();
  // Frees the players, so that the second crate's crackle can get one that the first crate used.
  // Breaking the first must then leave it alone.
  for (AudioPlayer* player : players) player->Stop();  // the hiss is over
  burning->Fire();
  auto crackles = [&] {
    return std::ranges::any_of(players, [](AudioPlayer* player) {
      return player->audioSource->IsPlaying() && !player->audioResName.empty() && player->loopType;
    });
  };
  doused->Kill();
  EXPECT_TRUE(crackles());
  burning->Kill();
  EXPECT_TRUE(std::ranges::all_of(players, [](AudioPlayer* player) { return player->audioResName.empty(); }));
}

TEST_F(Traps, ATileWithoutItsRowIsRefusedByTheBakerAndAFaultInTheBattle) {
  EXPECT_TRUE(SuitsTileCode(70080, 7008) && SuitsTileCode(802344, 8023) && SuitsTileCode(0, 7001));
  // Row 0 suits code 7001 but not 7008, and 70089 is refused although it begins with the right
  // code, so matching digits are not enough.
  for (uint32_t row : {0, 70089, 70020}) EXPECT_FALSE(SuitsTileCode(row, 7008)) << row;
  Ptr<SceneItemBase> pot = Put<SceneItemBase>("pot");
  // A missing row must end in a RuleFault when the pot needs it, not in a read through null.
  pot->sceneItemParameterVo = nullptr;
  EXPECT_THROW(pot->Break(), RuleFault);
}

TEST(FallingRock, IsSeenToLandWhenItDoesAndTakesItsViewAlong) {
  TrapRoom room(Views::Unseen);
  EXPECT_TRUE(room.Put("fallenRock", 4, 0)->m_collider2DBase->enable);
  Ptr<BaseObject> rock = room.Put("fallingRock");
  // Waits until the sprite shows, for at most 90 frames, so that a rock without a view ends in the
  // check below and not in an endless loop.
  for (int i = 0; i < 90 && !(rock->view && rock->view->Child("Sprite")->IsActive()); i++) room.Run(1);
  ASSERT_TRUE(rock->view);
  Handle<Node> stone = rock->view->Child("Sprite");
  GameLogic::isPause.Set(true, &room);
  room.Wait(1);
  GameLogic::isPause.Set(false, &room);
  EXPECT_GT(stone->position.y, 0.5f) << "it waits with the battle";
  room.Run(17);
  EXPECT_EQ(stone->position.y, 0);
  EXPECT_FALSE(MapManager::IsPath(TrapRoom::Cell(0, 0)));
  room.Run(160);
  // The handle turns empty once its node is destroyed, which shows that the view went with the
  // rock.
  EXPECT_TRUE(!stone && MapManager::IsPath(TrapRoom::Cell(0, 0)));
}

TEST_F(Traps, TheBakerNamesCellsThatANestNeedsAndBlocksWithoutAPlate) {
  const char* text = R"(tiles World1
legend
  S floor switchChest
  p floor blockPlate1
  1 floor block1
  2 floor block2
map
  ######
  #S..2#
  #.p.1#
  ######)";
  std::string faults;
  // Reading and checking report into the same text, so a room that can't be read would also spoil
  // the comparison.
  auto report = [&](int, int, const std::string& fault) { faults += fault + ";"; };
  for (const RoomFault& fault : CheckSurroundings(ReadRoom(text, &TileSet::Get, report).asset))
    report(0, 0, fault.text);
  EXPECT_EQ(faults, "switchChest needs this cell free;switchChest needs this cell free;no plate works block2;");
}
