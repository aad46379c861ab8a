/*
 * Finds the cheapest way over the level's grid and rates how dangerous a place is. Find first has
 * Survey lay one grid around all rooms and mark the scene items in it, then runs a cheapest-first
 * search that asks CostOf the price of entering a cell. The marks hold both the items and the
 * search's own costs and back links, so each search starts from a fresh survey. Dangers works
 * apart from this: Look rebuilds a list of zones from the live objects, and At weighs a place
 * against that list until the next Look.
 */
#include "tests/pilot/ways.h"

#include <queue>

#include "core/simulation/game_data.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "scene/items/scene_item_burn.h"
#include "scene/items/scene_item_stone.h"
#include "scene/traps/movers.h"
#include "skills/objects/orbiters.h"
#include "skills/skill_base.h"

namespace {
constexpr float cellWidth = 0.2f;
constexpr int plainStep = 10, wetStep = 20, trapStep = 80, hurtingStep = 200, breakingStep = 300, freezingStep = 400;

float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }

// A thing that can burn counts only while it is on fire; of the rest, only a SceneTrapMoveSnag
// counts.
bool IsPlainTrap(Ptr<BaseObject> thing) {
  Ptr<SceneItemBurn> burns = As<SceneItemBurn>(thing);
  return burns ? burns->isFire : bool(As<SceneTrapMoveSnag>(thing));
}
}  // namespace

// The division is cut off, not rounded: with cells 0.2 wide, x = 0.75 gives 3.75 and so cell 3,
// whose centre is at 0.7.
Cell Cell::Under(Vec2 place) { return {int(place.x / cellWidth), int(place.y / cellWidth)}; }
bool Cell::Bears(Vec2 place) { return MapManager::CanStandHole({LFloat(place.x), LFloat(place.y)}); }
Vec2 Cell::Centre() const { return Vec2{float(x) + 0.5f, float(y) + 0.5f} * cellWidth; }

// Over a hole the answer depends on whether something bears him there at this moment, so it can
// change from one frame to the next.
bool Cell::IsFirm() const {
  LVector2 centre = MapManager::GetPos({x, y});
  return MapManager::IsHole(centre) ? MapManager::CanStandHole(centre) : MapManager::IsPath({x, y});
}

bool Cell::Hurts() const { return MapManager::OnLava({x, y}) || MapManager::OnPoisonWater({x, y}); }
// Deep water counts as a hole here, but not in IsAtBrink, which asks for holes alone.
bool Cell::IsOverHole() const {
  return MapManager::IsHole(MapManager::GetPos({x, y})) || MapManager::mapDeepWater.Contains(MapManager::Key({x, y}));
}

bool Cell::IsAtBrink() const {
  for (int dx : {-1, 0, 1})
    for (int dy : {-1, 0, 1})
      if (MapManager::IsHole(MapManager::GetPos({x + dx, y + dy}))) return true;
  return false;
}

// Cells are numbered column by column. With corner (10, 20) and size.y = 50, cell (12, 25) becomes
// 2 * 50 + 5 = 105; cellOf in Find turns 105 back by division and remainder, so both must keep the
// same order.
int Ways::IndexOf(Cell cell) const {
  int x = cell.x - corner.x, y = cell.y - corner.y;
  return x >= 0 && y >= 0 && x < size.x && y < size.y ? x * size.y + y : -1;
}

void Ways::Survey() {
  Cell far;
  // Starts high so that every room can pull it down, while far starts at 0 and is pushed up.
  corner = {cellsPerColumn, cellsPerColumn};
  for (Ptr<MapRoom> room : MapManager::allRoomList) {
    corner = {std::min(corner.x, room->offsetX), std::min(corner.y, room->offsetY)};
    far = {std::max(far.x, room->offsetX + room->mapSizeX), std::max(far.y, room->offsetY + room->mapSizeY)};
  }
  size = {far.x - corner.x, far.y - corner.y};
  // Also wipes the costs and back links of the search before.
  marks.assign(size_t(size.x * size.y), {});
  for (Ptr<BaseObject> object : GameData::baseObjects) {
    if (!As<SceneItemBase>(object)) continue;
    int index = IndexOf(Cell::Under(PlaceOf(*object)));
    Ptr<SceneItemBurn> burns = As<SceneItemBurn>(object);
    bool breaks = (burns && !burns->isFire) || As<SceneItemBreakItem>(object);
    // A cell keeps one mark, so of several items in it the last one in the list counts.
    if (index >= 0) marks[size_t(index)].thing = breaks ? Mark::Breakable : Mark::Trap;
  }
}

// The order of the tests decides: ground that hurts costs 200 even if a trap lies on it, and a
// trap on mud costs 80, not 20. A breakable thing raises the price only where the cell isn't firm.
int Ways::CostOf(Cell cell, bool canFreeze) const {
  int index = IndexOf(cell);
  if (index < 0) return 0;
  LVector2 grid(cell.x, cell.y);
  auto thing = marks[size_t(index)].thing;
  if (!cell.IsFirm()) {
    if (thing == Mark::Breakable) return breakingStep;
    return canFreeze && MapManager::mapDeepWater.Contains(MapManager::Key(grid)) ? freezingStep : 0;
  }
  if (cell.Hurts()) return hurtingStep;
  if (thing == Mark::Trap || cell.IsOverHole()) return trapStep;
  return MapManager::OnWater(grid) || MapManager::OnMud(grid) || cell.IsAtBrink() ? wetStep : plainStep;
}

std::vector<Cell> Ways::Find(Cell from, bool canFreeze, const std::function<bool(Cell)>& suits) {
  Survey();
  if (IndexOf(from) < 0) return {};
  auto cellOf = [this](int index) { return Cell{corner.x + index / size.y, corner.y + index % size.y}; };
  std::priority_queue<std::pair<int, int>, std::vector<std::pair<int, int>>, std::greater<>> open;
  // The start costs 1 because 0 means "not reached yet". No later way can be cheaper, so its back
  // link stays -1 and ends the trace below.
  open.emplace(marks[size_t(IndexOf(from))].cost = 1, IndexOf(from));
  while (!open.empty()) {
    auto [cost, index] = open.top();
    open.pop();
    // A cell is queued again when a cheaper way to it turns up; the dearer entry stays in the
    // queue and is dropped here.
    if (cost > marks[size_t(index)].cost) continue;
    Cell cell = cellOf(index);
    // Tested when a cell is taken out, not when it is found, since only then is its cost final. A
    // way may cross a hole on a platform, but may not end there.
    if (suits(cell) && cell.IsFirm() && !cell.IsOverHole()) {
      std::vector<Cell> way;
      for (; index >= 0; index = marks[size_t(index)].from) way.push_back(cellOf(index));
      return way;
    }
    for (Cell step : {Cell{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}}) {
      Cell next{cell.x + step.x, cell.y + step.y};
      int price = CostOf(next, canFreeze);
      if (price == 0) continue;
      if (step.x && step.y) {  // never round a corner
        if (price + CostOf({cell.x, next.y}, false) + CostOf({next.x, cell.y}, false) != 3 * plainStep) continue;
        // A diagonal is about 1.4 times as long, so a plain step costs 14 instead of 10.
        price = price * 14 / 10;
      }
      Mark& mark = marks[size_t(IndexOf(next))];
      if (mark.cost != 0 && mark.cost <= cost + price) continue;
      mark.from = index;
      open.emplace(mark.cost = cost + price, IndexOf(next));
    }
  }
  return {};
}

// The last cell may be the foe's own, whatever he stands in.
bool Ways::IsInSight(Vec2 from, Vec2 to) {
  float length = Length(to - from);
  // Samples lie a third of a cell apart. Up to a length of 0.3 there are none, so near places see
  // each other, and a length of 0 is never divided by.
  for (float along = cellWidth / 2; along < length - cellWidth; along += cellWidth / 3) {
    Cell cell = Cell::Under(from + (to - from) * (along / length));
    if (!MapManager::CanWalk(MapManager::GetPos({cell.x, cell.y}))) return false;
  }
  return true;
}

void Dangers::Look(const ActorBase& hero) {
  constexpr uint32_t blow = 24;    // a type of skill
  constexpr uint32_t friends = 4;  // the first DamageType that spares everybody else
  constexpr int framesToNotice = 7;
  constexpr float heeded = 1.6f, trapsHeeded = 0.6f, framesAhead = 14, body = 0.14f, largest = 0.9f;
  zones.clear();
  std::erase_if(framesSeen, [](auto& seen) { return seen.first->isRemove; });
  for (Ptr<BaseObject> object : GameData::baseObjects) {
    // The move since the last position, taken as the speed per frame: 0.05 a frame puts the far
    // end of the zone 0.7 ahead.
    Vec2 place = PlaceOf(*object), step = place - object->lastPosition.ToVector3().XY();
    if (object->layer != LayerType::Skill) {
      if (Length(place - PlaceOf(hero)) < trapsHeeded && IsPlainTrap(object))
        zones.push_back({place, place + step * framesAhead, body + 0.06f});
      continue;
    }
    Ptr<SkillAgent> skill = As<SkillAgent>(object);
    if (!skill || !skill->skillData || As<ToCasterBall>(skill)) continue;
    if (skill->caster && skill->caster->actorData->campType == hero.actorData->campType) continue;
    if (skill->skillData->DamageType >= friends) continue;
    // Counted before the distance is checked, so an attack seen from afar is already noticed when
    // it comes near. The seventh look is the first that counts.
    if (++framesSeen[object] < framesToNotice) continue;
    LFloat cells = skill->skillData->DamageRange;
    // Such an attack threatens the surroundings of its caster, so the zone stands still around him
    // and reaches as far as the shot range.
    if (skill->skillData->SkillType == blow && As<SkillBase>(skill))
      place = PlaceOf(*skill->caster), step = {}, cells = skill->skillData->ShotRange;
    if (Length(place - PlaceOf(hero)) > heeded) continue;
    float radius = std::min(cells.ToFloat() * cellWidth, largest);
    // What moves is as wide as its body, not as its damage range: a ColliderSize of 200 gives 0.2,
    // and 0.34 with the hero's own body added.
    if (Length(step) > 0)
      radius = As<SkillBase>(skill) ? float(skill->caster->actorData->cfgVo->ColliderSize) / 1000 : 0;
    zones.push_back({place, place + step * framesAhead, radius + body});
  }
}

// Each zone that covers the place adds 2 on its middle line, falling to 1 at the rim, so zones
// that overlap add up. At 0.1 from the line of a zone with radius 0.4 it is 1.75.
float Dangers::At(Vec2 place) const {
  float sum = 0;
  for (const Zone& zone : zones) {
    Vec2 way = zone.to - zone.from;
    // The nearest point of the line, held between its ends; a zone that stands still has no line
    // to divide by.
    float along = Dot(way, way) > 0 ? std::clamp(Dot(place - zone.from, way) / Dot(way, way), 0.f, 1.f) : 0;
    float distance = Length(place - (zone.from + way * along));
    if (distance < zone.radius) sum += 2 - distance / zone.radius;
  }
  return sum;
}
