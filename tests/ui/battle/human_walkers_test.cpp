// People on their way beside holes and through doorways: they steer by what they saw a moment ago, turn late and are
// some degrees off.
#include <random>

#include "actors/body/actor_data.h"
#include "actors/commands/player_control.h"
#include "tests/pilot/ways.h"
#include "tests/skills/yard.h"
#include "ui/battle/main_ui.h"

namespace {
// Sends a person's input through the real controls, by keys or by thumb. The generator starts from
// the same seed in each Walker, so a run can be repeated.
class Walker : public Yard {
 public:
  explicit Walker(bool usesKeys) : Yard(Views::Unseen), usesKeys(usesKeys) {}

  // One way after another, each along a hole. Returns how many end in it.
  int Falls(int ways) {
    int falls = 0;
    for (int i = 0; i < ways; i++) {
      // The room is entered anew only at the start and after a death; otherwise the next way
      // begins in the same room, from a place of its own.
      if (i == 0 || Hero()->actorData->isDead) EnterRoom("Pit");
      std::vector<Vec2> way = AnyWayAlongHole();
      Hero()->SetPosition({LFloat(way[0].x), LFloat(way[0].y)});
      falls += FallsOn(way);
    }
    return falls;
  }

 private:
  // Both ends are included: Between(7, 18) has 12 possible results.
  int Between(int least, int most) { return least + int(chance() % uint32_t(most - least + 1)); }

  // Draws pairs of cells until the path between them has at least four places at a brink. It would
  // not end in a room that has no such path.
  std::vector<Vec2> AnyWayAlongHole() {
    auto anyCell = [this] { return CurrentRoom()->LevelCell({Between(0, 31), Between(0, 17)}); };
    while (true) {
      LVector2 from = anyCell(), to = anyCell();
      if (!MapManager::IsPath(from) || !MapManager::IsPath(to)) continue;
      std::vector<Vec2> way{MapManager::GetPos(from).ToVector2()};
      // If no path is found, the way keeps just its starting point and fails the count below, so
      // another pair is drawn.
      for (LVector2 place : MapManager::FindPath(from, to).value_or(List<LVector2>())) way.push_back(place.ToVector2());
      auto isAtBrink = [](Vec2 place) { return Cell::Under(place).IsAtBrink(); };
      if (std::ranges::count_if(way, isAtBrink) >= 4) return way;
    }
  }

  bool FallsOn(const std::vector<Vec2>& way) {
    constexpr int reaction = 9;  // pictures
    // The queue starts with nine empty wishes, and each picture adds one at the back and steers by
    // the front one. A wish therefore takes effect nine pictures after it was made, and he stands
    // still for the first nine.
    std::deque<Vec2> wishes(reaction);
    Vec2 wish, before = way[0];
    size_t reached = 0;
    for (int picture = 0, looksAt = 0; picture < 900 && reached + 1 < way.size() && !Hero()->actorData->isDead;
         picture++) {
      // He allows for his own delay by prolonging his last step: after a step of 0.05 to the right
      // he reckons from a place 0.45 further on.
      Vec2 here = PlaceOf(*Hero()), expected = here + (here - before) * reaction;
      before = here;
      // Moves on to the next point once it is at least as near as the present one, and never back.
      // Points that coincide are passed at once.
      while (reached + 1 < way.size() && Length(way[reached + 1] - expected) <= Length(way[reached] - expected))
        reached++;
      if (picture >= looksAt) {
        // Until the next look, 7 to 18 pictures later, the same wish is repeated even if he has
        // already gone past the bend.
        looksAt = picture + Between(7, 18);
        // The loop above may just have reached the last point, so the index is held within the
        // way.
        Vec2 ahead = way[std::min(reached + 1, way.size() - 1)] - expected;
        wish = Turned(LVector2(LFloat(ahead.x), LFloat(ahead.y)), Between(-12, 12)).ToVector2();
      }
      wishes.push_back(wish);
      Steer(wishes.front());
      wishes.pop_front();
    }
    // Lets go of the keys or the stick, or the next way would begin with them still held.
    Steer({});
    return Hero()->actorData->isDead;
  }

  // For keys the direction falls into one of eight. At 30 degrees the parts are 0.87 and 0.5, so D
  // and W are both held; at 10 degrees the upward part is 0.17 and only D is.
  void Steer(Vec2 way) {
    constexpr float slant = 0.38f;  // the sine of 22.5 degrees
    way = Unit(way);
    std::string deeds;
    auto hold = [&](const char* key, bool isHeld) {
      deeds += std::string("1 key ") + key + (isHeld ? " down\n" : " up\n");
    };
    if (usesKeys) {
      hold("W", way.y > slant), hold("S", way.y < -slant);
      hold("D", way.x > slant), hold("A", way.x < -slant);
    } else {
      // The thumb goes 70 units from where the stick is now, so its place is read again for each
      // picture.
      Vec2 stick = MainUI::Instance->moveJoystick->joystick->WorldPosition().XY(), thumb = stick + way * 70;
      auto at = [](Vec2 place) { return std::to_string(place.x) + " " + std::to_string(place.y) + "\n"; };
      if (way == Vec2{}) deeds = "1 up 1";
      else deeds = "1 down 1 " + at(stick) + "0 down 1 " + at(stick) + "1 move 1 " + at(thumb);
    }
    Picture(deeds);
  }

  bool usesKeys;
  std::mt19937 chance{1};
};

class Runner : public Yard {
 public:
  Runner() : Yard(Views::Unseen) {}

  // Columns of cells, three rows high or more.
  void Fill(CellList& kind, int left, int right, int low = 0) const {
    // A cell is both closed to paths and entered in the list of its kind. The columns run from
    // left to right - 1 and the rows from low to 2.
    for (int x = left; x < right; x++)
      for (int y = low; y < 3; y++) {
        LVector2 cell = MapManager::GetGrid(At(x, y));
        MapManager::SetPathData(cell, false);
        kind.Add(MapManager::Key(cell));
      }
  }

  // Runs for two seconds at this place of the lowest row's lower edge. Returns how far he comes.
  LFloat RunAt(LFloat cell, LFloat degrees) {
    // Cells have their middle at whole numbers, so 1.5 along the edge is At(1, -0.5). He starts
    // half a unit before that point, against his direction.
    LVector2 way = Turned(LVector2::right, degrees), start = At(cell - LFloat::half, -LFloat::half) - way * 0.5_lf;
    Hero()->SetPosition(start);
    PlayerControl::MoveState(true);
    for (int picture = 0; picture < 120; picture++) {
      PlayerControl::MoveDirect(way.x.ToFloat() * 80, way.y.ToFloat() * 80);
      Picture();
    }
    PlayerControl::MoveState(false);
    // This is the straight distance from the start, so sliding back and forth would not add up.
    return LVector2::Distance(Hero()->logicPosition, start);
  }
};
}  // namespace

TEST(HumanWalkers, HardlyEverFallIntoTheHoleTheyPass) {
  // At most 25 of the 300 ways may end in the hole.
  constexpr int ways = 300;
  for (bool usesKeys : {true, false})
    EXPECT_LE(Walker(usesKeys).Falls(ways), ways / 12) << (usesKeys ? "keys" : "thumb");
}

// Each runs at the lower edge of a hole, and of a wall.
TEST(HumanWalkers, PassWhatTheyOnlyGraze) {
  // Straight up, he gets past 0.3 from either corner but not in the middle. At 72.5 degrees a wall
  // lets him slide along while a hole still stops him; at 50 both let him by.
  struct {
    float degrees, cell;  // where it goes, and where it meets the edge, which is three cells long
    bool passesHole, passesWall;
  } runs[] = {{90, 0.3f, true, true},     {90, 2.7f, true, true}, {90, 1.5f, false, false},
              {72.5f, 1.5f, false, true}, {50, 1.5f, true, true}, {157.5f, 1.5f, true, true}};
  Runner runner;
  for (auto& run : runs)
    for (bool isHole : {true, false}) {
      // Fill only adds cells, so each run needs the yard opened anew before it.
      runner.Open();
      runner.Fill(isHole ? MapManager::mapHole : MapManager::mapObstacles, 0, 3);
      LFloat way = runner.RunAt(LFloat(run.cell), LFloat(run.degrees));
      // Whoever is stopped at the edge has come about half a unit, so more than 1 means that he
      // got past.
      EXPECT_EQ(way > 1, isHole ? run.passesHole : run.passesWall) << isHole << " " << run.degrees << " " << run.cell;
    }
}

TEST(HumanWalkers, StopWhereAWallEndsTheWayAlongAHole) {
  Runner runner;
  runner.Open();
  runner.Fill(MapManager::mapHole, 0, 3);
  // The wall takes the three columns right of the hole and reaches three rows below it, so it
  // closes the way along the hole's lower edge. Pressed into that corner, he must not be pushed
  // over the brink.
  runner.Fill(MapManager::mapObstacles, 3, 6, -3);
  runner.RunAt(1, 50);
  EXPECT_FALSE(runner.Hero()->actorData->isDead);
}
