// How the pilot finds his way through a whole level, and what he keeps away from.
#pragma once
#include <functional>
#include <unordered_map>
#include <vector>

#include "actors/body/actor_base.h"

struct Cell {
  int x = 0, y = 0;
  bool operator==(const Cell&) const = default;

  static Cell Under(Vec2 place);
  static bool Bears(Vec2 place);  // for places over a hole, where a platform may be that covers no whole cell
  Vec2 Centre() const;
  bool IsFirm() const;  // he can stand on it now
  bool Hurts() const;
  bool IsAtBrink() const;   // over a hole or beside one
  bool IsOverHole() const;  // whether something bears him there or not
};
inline Vec2 PlaceOf(const BaseObject& object) { return object.logicPosition.ToVector3().XY(); }
inline Vec2 Unit(Vec2 way) { return Length(way) > 1e-4f ? way * (1 / Length(way)) : Vec2{}; }

class Ways {
 public:
  // The cheapest way to the first cell that suits him, from that cell back to his own; empty when there is none. It may
  // lead through things that can be broken, and over deep water if he can freeze it.
  std::vector<Cell> Find(Cell from, bool canFreeze, const std::function<bool(Cell)>& suits);

  static bool IsInSight(Vec2 from, Vec2 to);

 private:
  void Survey();
  int CostOf(Cell cell, bool canFreeze) const;  // 0: no way through
  int IndexOf(Cell cell) const;                 // -1 outside the level

  struct Mark {
    int cost = 0, from = -1;
    enum { Nothing, Trap, Breakable } thing = Nothing;
  };
  Cell corner, size;
  std::vector<Mark> marks;
};

// Flames, pendulums, shots, marks on the ground and foes about to strike near a hero. An attack takes a moment to
// notice.
class Dangers {
 public:
  void Look(const ActorBase& hero);  // once a logic frame
  bool IsAny() const { return !zones.empty(); }
  float At(Vec2 place) const;  // 0 where it is safe

 private:
  struct Zone {
    Vec2 from, to;  // where it is, and where it will soon be
    float radius;
  };
  std::vector<Zone> zones;
  std::unordered_map<Ptr<BaseObject>, int> framesSeen;  // of the attacks that are under way
};
