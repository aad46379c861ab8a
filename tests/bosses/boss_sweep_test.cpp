// Every boss of the real tables in his real room, against one hero and against four.
#include "map/doors/next_world_door.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "tests/bosses/boss_ring.h"
#include "tests/pilot/flight.h"

namespace {
// Takes the bosses of the table through whole fights and sudden deaths, with one hero and with
// four, and checks that each battle ends with nothing left over. FightThrough supplies the long
// fights and records the skills seen, while ExpectCleanEnd supplies the shared ending. Further
// tests compare the hashes of fights with and without views, look for places a boss can't reach,
// and let the pilot fly to the bosses with an exit.
constexpr int second = BossRing::second;

// Whoever falls, however he is protected at the moment.
void StrikeAllDown(BossRing& ring) {
  for (Ptr<ActorBase> foe : ring.Foes())
    if (!foe->actorData->isDead) foe->KillActor(ring.Hero());
}

// The blow is repeated each frame, because foes may be called up or rise again while the others
// fall. After the last one the heroes must be free and no skill object may remain.
void ExpectCleanEnd(BossRing& ring, const Bout& bout) {
  EXPECT_TRUE(ring.Until(30 * second,
                         [&] {
                           StrikeAllDown(ring);
                           return ring.Foes().IsEmpty() && ring.AreHeroesFree() && ring.All<SkillAgent>().IsEmpty();
                         }))
      << ring.Foes().Count() << " foes, " << ring.All<SkillAgent>().Count() << " skills";
  // Time for whatever comes late, such as the door, of which there must be one and not two.
  ring.Play(3 * second);
  EXPECT_TRUE(ring.AreHeroesFree());
  EXPECT_EQ(ring.All<NextWorldDoor>().Count(), bout.HasExit() ? 1 : 0);
}

// The heroes run round a square while he loses his health step by step. Answers with the skills that were seen.
std::set<uint32_t> FightThrough(BossRing& ring, const Bout& bout, int heroes, int secondsEach) {
  ring.Begin(bout.boss, heroes);
  std::set<uint32_t> seen;
  int frame = 0;
  ring.afterFrame = [&] {
    constexpr LVector2 ways[] = {LVector2::left, LVector2::up, LVector2::right, LVector2::down};
    for (int i = 0; i < heroes; i++)
      if (Ptr<ActorData> hero = GameData::actorDatas[i]; !hero->isForbid && !hero->isDead)
        hero->actorBase->UpdatePosition(ways[(frame / 20 + i) % 4] * 0.02_lf);
    frame++;
    // A skill counts as seen by an object it left, by a running cooldown or by being the chosen
    // one, as not every skill shows in all three ways.
    for (Ptr<SkillAgent> skill : ring.All<SkillAgent>())
      if (skill->skillData) seen.insert(skill->skillData->Id);
    for (Ptr<SkillData> skill : ring.boss->actorData->skills)
      if (skill->cdTime != 0) seen.insert(skill->Id);
    if (Ptr<SkillData> chosen = ring.boss->actorData->currSkillData) seen.insert(chosen->Id);
  };
  for (int percent : {100, 60, 25, 20}) {  // twice at the end, where he draws from the most skills
    EXPECT_TRUE(ring.Wound(percent)) << percent;
    ring.Play(secondsEach * second);
  }
  // The hook refers to locals of this function and must not outlive them.
  ring.afterFrame = nullptr;
  return seen;
}

// Rows that are only read, that answer a hit or a stay, or that come with the entrance.
const std::set<uint32_t> notSeenCast = {1903, 1912, 2102, 2103, 2902, 2903, 2912,
                                        2913, 7107, 7108, 8901, 8902, 8903, 8910};

// The parameter is the number of heroes.
class BossSweep : public testing::TestWithParam<int> {};
}  // namespace

TEST_P(BossSweep, EachShowsAllHisSkills) {
  BossRing ring(Views::None);
  for (const Bout& bout : bouts) {
    SCOPED_TRACE(bout.boss);
    std::set<uint32_t> seen = FightThrough(ring, bout, GetParam(), 70);
    // World 99 is excused from showing every skill, but not from the checks that follow.
    for (Ptr<SkillData> skill : ring.boss->actorData->skills)
      EXPECT_TRUE(seen.contains(skill->Id) || notSeenCast.contains(skill->Id) || bout.world == 99) << skill->Id;
    EXPECT_GT(ring.Wounds(), 0u);
    EXPECT_TRUE(MapManager::CanWalk(ring.boss->logicPosition));
    ExpectCleanEnd(ring, bout);
  }
}

TEST_P(BossSweep, EachMayDieAtAnyMoment) {
  BossRing ring(Views::None);
  for (const Bout& bout : bouts) {
    // Counted from the moment he is spoken to, without waiting for the heroes to be free, so that
    // deaths during an entrance are covered.
    for (int frames : {0, 50, 95, 150}) {
      SCOPED_TRACE(std::to_string(bout.boss) + " after " + std::to_string(frames));
      ring.Open(bout.boss, GetParam());
      ring.Speak();
      ring.Play(frames);
      ExpectCleanEnd(ring, bout);
    }
    // Here the entrance is over and he is down to a quarter of his health before the count starts.
    for (int frames : {0, 25, 200, 480}) {
      SCOPED_TRACE(std::to_string(bout.boss) + " wounded, after " + std::to_string(frames));
      ring.Begin(bout.boss, GetParam());
      ring.Wound(25);
      ring.Play(frames);
      ExpectCleanEnd(ring, bout);
    }
  }
}

TEST_P(BossSweep, TheRegentMayDieWhileHidden) {
  BossRing ring(Views::None);
  for (const Bout& bout : bouts) {
    if (bout.world != 3) continue;
    ring.Begin(bout.boss, GetParam());
    ASSERT_TRUE(ring.Until(40 * second, [&] { return ring.boss->actorData->isHidden; }));
    ExpectCleanEnd(ring, bout);
    // Death has to undo the hiding as well.
    EXPECT_FALSE(ring.boss->actorData->isHidden);
  }
}

TEST_P(BossSweep, EachFightsAlikeWithAndWithoutViews) {
  auto hashes = [&](Views views) {
    BossRing ring(views);
    std::map<uint32_t, uint64_t> found;
    for (const Bout& bout : bouts) {
      SCOPED_TRACE(bout.boss);
      // Four seconds at each of the four steps of his health; both runs take exactly the same path
      // through the ring.
      FightThrough(ring, bout, GetParam(), 4);
      StrikeAllDown(ring);
      ring.Play(second);  // later the cork's window holds a hero who is alone
      found[bout.boss] = ring.hash;
    }
    return found;
  };
  auto unseen = hashes(Views::Unseen);
  for (auto [boss, hash] : hashes(Views::None)) EXPECT_EQ(hash, unseen[boss]) << boss;
}

// Whole, and again where his wounds make him fight in another way.
TEST(BossReach, NobodyIsSafeInHisRoomWhereverHeStands) {
  BossRing ring(Views::None);
  for (const Bout& bout : bouts) {
    ring.Begin(bout.boss);
    // The reference holds for the whole search, as the room isn't entered again between the two
    // rounds.
    const MapRoom& room = *ring.CurrentRoom();
    for (int percent : {100, 40}) {
      if (percent < 100) ring.Wound(percent);
      // Every third cell in both directions, starting at 1; places where nobody can walk are
      // skipped.
      for (int x = 1; x < room.mapSizeX; x += 3)
        for (int y = 1; y < room.mapSizeY; y += 3) {
          LVector2 place = MapManager::GetPos(room.LevelCell({x, y}));
          if (!MapManager::CanPath(place)) continue;
          // Blows that push can't move him off the place under test.
          ring.afterFrame = [&] { ring.Hero()->SetPosition(place); };
          // Taken anew for each place, so wounds from earlier places don't count.
          uint32_t wounds = ring.Wounds();
          EXPECT_TRUE(ring.Until(180 * second, [&] { return ring.Wounds() > wounds; }))
              << bout.boss << " at " << percent << " % doesn't reach " << x << " " << y;
          ring.afterFrame = nullptr;
        }
    }
  }
}

INSTANTIATE_TEST_SUITE_P(Heroes, BossSweep, testing::Values(1, 4));

TEST(BossFlights, ThePilotBeatsEach) {
  for (const Bout& bout : bouts) {
    if (!bout.HasExit()) continue;
    bool isMet = false;
    // The flight's room follows from its seed, so up to 19 seeds are flown until one leads to this
    // boss.
    for (uint32_t seed = 1; seed < 20 && !isMet; seed++) {
      RealGame game(Views::None);
      auto isHisRoom = [&] {
        // An empty list means that no map is loaded yet, and the flight goes on. As soon as
        // another room is loaded, the answer is false and the flight is given up.
        return MapManager::allRoomList.IsEmpty() || MapManager::allRoomList[0]->mapResName == bout.room;
      };
      FlightReport report =
          Fly(game, {.seed = seed, .world = bout.world, .isBossOnly = true, .afterPicture = isHisRoom});
      isMet = report.end != FlightReport::End::Stopped;
      // Flights that were given up must be sound too; only a defeat counts against one that went
      // on.
      EXPECT_TRUE(report.IsSound() && report.end != FlightReport::End::Defeat) << report.Line();
    }
    EXPECT_TRUE(isMet) << bout.room;
  }
}
