// How the pilot's wishes become sticks and buttons.
#include "actors/body/actor_data.h"
#include "actors/run/game_util.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "tests/pilot/pilot.h"

namespace {
constexpr uint32_t fire = 1, water = 2, cold = 5;
constexpr float moveStick = 80'000, aimStick = 2160;  // all the way, as the commands carry it
constexpr float diagonal = 0.7071f;
constexpr Vec2 compass[] = {{1, 0},  {diagonal, diagonal},   {0, 1},  {-diagonal, diagonal},
                            {-1, 0}, {-diagonal, -diagonal}, {0, -1}, {diagonal, -diagonal}};

int FramesOf(LFloat seconds) { return (seconds * 30).ToInt(); }

int HoldFrames(const SkillData& skill) {
  constexpr int tap = 10, longest = 60;
  bool isStream = List<uint32_t>{2, 3, 4, 5, 10}.Contains(skill.SkillType);
  return isStream ? std::min(FramesOf(skill.Duration), longest) : std::max(FramesOf(skill.ChargeTime) + 1, tap);
}

// Looks at three points along the way. His own cell is never an obstacle, or he could not leave
// bad ground. Ground that hurts is allowed if he already stands on such, and a brink only if he is
// at one.
bool IsFree(Vec2 from, Vec2 way) {
  Cell own = Cell::Under(from);
  for (float along : {0.08f, 0.16f, 0.24f}) {
    Cell cell = Cell::Under(from + way * along);
    if (cell != own && (!cell.IsFirm() || cell.IsOverHole() || (cell.Hurts() && !own.Hurts()))) return false;
  }
  return own.IsAtBrink() || !Cell::Under(from + way * 0.16f).IsAtBrink();
}

// A dash with a hole in reach.
bool MayEndInHole(const SkillData& skill, Cell from) {
  constexpr uint32_t dash = 12;  // a type of skill
  constexpr int reach = 7;
  if (skill.SkillType != dash) return false;
  // Searches a square of 15 by 15 cells whatever the direction of the dash, so it refuses some
  // that would have ended well.
  for (int x = -reach; x <= reach; x++)
    for (int y = -reach; y <= reach; y++)
      if (Cell{from.x + x, from.y + y}.IsOverHole()) return true;
  return false;
}
}  // namespace

// False when there is no way. He keeps a way for a while, and the knowledge that there is none.
bool Pilot::Approach(const void* goal, const std::function<bool(Cell)>& suits) {
  // The way is kept with its next cell at the back. It is sought anew when the goal changes, its
  // time is up, or he has been pushed more than 0.45 from that cell.
  Cell own = Cell::Under(here);
  if (hopeless[goal] > now) return false;
  if (goal != wayGoal || now >= wayUntil || way.empty() || Length(way.back().Centre() - here) > 0.45f) {
    std::vector<Cell> found = ways.Find(own, CanFreeze(), suits);
    if (found.empty()) {
      // For 15 frames no new search is made for this goal.
      hopeless[goal] = now + 15;
      return false;
    }
    way = std::move(found);
    wayGoal = goal;
    // A longer way is kept longer: 3 cells give 10 frames, 20 give 40, and 50 give 60.
    wayUntil = now + std::clamp(int(way.size()) * 2, 10, 60);
    if (way.size() > 1) way.pop_back();
  }
  while (way.size() > 1 && (way.back() == own && Length(own.Centre() - here) < 0.07f)) way.pop_back();
  Cell next = way.back();
  if (next.IsFirm()) {
    if (Length(next.Centre() - here) > 0.04f) wanted = Unit(next.Centre() - here);
    return true;
  }
  // The next cell can't be walked on yet. He stands still, since wanted is not set, and works on
  // it with a skill; the answer is still true, because there is a way.
  aim = next.Centre();
  if (next.IsOverHole()) Attack({water, cold});
  else if (record->elements.Contains(fire) && OneIn(2)) Attack({fire});
  else Attack({record->elements[chance() % uint32_t(record->elements.Count())]});
  return true;
}

bool Pilot::CanFreeze() const { return record->elements.Contains(water) && record->elements.Contains(cold); }

Vec2 Pilot::AwayFrom(Vec2 place) const {
  Vec2 away = Unit(here - place), best;
  // Directions of length 1 differ by 2 at most, so 3 lets in every way, while 1.6 shuts out those
  // more than about 106 degrees off. With nothing free the result is zero.
  float least = Length(here - place) < 0.15f ? 3 : 1.6f;  // he slips past a foe, and runs through one who is upon him
  for (Vec2 way : compass)
    if (Length(way - away) < least && IsFree(here, way)) least = Length(way - away), best = way;
  return best;
}

// When what never goes away has long kept him from walking on, he goes through it.
bool Pilot::Dares() {
  constexpr int patience = 300, daring = 150;  // frames
  bool isOnHisWay = !prey || prey->actorData->mapRoom != record->mapRoom;
  // While he dares, the waiting starts over again and again, so the next 300 frames count from the
  // end of the daring.
  if (!isOnHisWay || Length(here - keptAt) > 1.5f || now < daresUntil) keptAt = here, keptSince = now;
  if (now >= keptSince + patience && now >= daresUntil) daresUntil = now + daring;
  return now < daresUntil;
}

// Turns the wish into a stick in rising order of urgency: a detour when stuck, then holes, bad
// ground underfoot, and dangers. Later steps may overrule earlier ones.
void Pilot::Steer() {
  // Standing still by choice or under a spell is not being stuck. Otherwise more than 45 frames
  // within 0.15 of one place bring 12 frames in a random direction.
  if (wanted == Vec2{} || record->isForbid || Length(here - stuckAt) > 0.15f) stuckAt = here, stuckSince = now;
  if (now - stuckSince > 45) {
    detour = compass[chance() % std::size(compass)];
    detourUntil = (stuckSince = now) + 12;
  }
  Vec2 best = now < detourUntil ? detour : wanted;
  for (float along : {0.035f, 0.07f, 0.1f})
    if (Vec2 ahead = here + best * along; Cell::Under(ahead).IsOverHole() && !Cell::Bears(ahead)) {
      best = Unit(Cell::Under(here).Centre() - here);
      break;
    }
  if (best == Vec2{} && (Cell::Under(here).IsOverHole() || Cell::Under(here).Hurts())) best = AwayFrom(aim);

  constexpr float ahead = 0.25f;
  // Dares has to be asked first, even with no danger about, because each call keeps its clock
  // going.
  if (dangers.Look(*hero); !Dares() && dangers.IsAny()) {
    float least = dangers.At(here + best * ahead);
    for (Vec2 way : compass) {
      // Turning away from the wish costs up to 0.4, for the opposite way. The present course pays
      // nothing for it, so he leaves it only for a clear gain.
      float badness = dangers.At(here + way * ahead) + 0.2f * Length(way - wanted);
      if (badness < least && IsFree(here, way)) least = badness, best = way;
    }
  }

  // While left is right he soon pulls the stick the other way.
  constexpr int reaction = 12;  // frames
  if (!record->isChaos) clearAt = now;
  float stick = now - clearAt > reaction ? -moveStick : moveStick;

  bool moves = best != Vec2{};
  // The state in the game may lag behind a command just given, so an unchanged wish is repeated
  // only in every fifth frame.
  if (moves != record->moveState && (moves != (steered != Vec2{}) || now % 5 == 0))
    Command(InputCode::MoveState, {moves});
  // A small turn is not sent, and steered keeps the last direction sent. Slow turns therefore add
  // up until they pass 0.05.
  if (moves && (Length(best - steered) > 0.05f || now % 5 == 0))
    Command(InputCode::MoveDirect, {int(best.x * stick), int(best.y * stick)});
  else if (moves) best = steered;
  steered = best;
}

// Mostly he saves his energy for the largest skill that he can make.
List<uint32_t> Pilot::ChooseElements(const ActorData& foe) {
  if (GameData::gameLogicRunTime < record->attackCdTime || record->elements.IsEmpty()) return {};
  List<uint32_t> chosen = record->elements;
  uint32_t energy = record->currMp / GameData::MpPerCell;
  // With three elements and 5 cells of energy he takes all three, or two in one case of three.
  // With 2 to 4 cells he takes two in one case of four, otherwise one.
  int count = energy >= 5 ? chosen.Count() - OneIn(3) : energy >= 2 && OneIn(4) ? 2 : 1;
  // Immunity matters to him only when a single element is to be cast, and the last one stays even
  // if the foe is immune to it.
  if (count <= 1 && chosen.Count() > 1)
    for (uint32_t element : foe.immuneAttrs)
      if (chosen.Count() > 1) chosen.Remove(element);
  while (chosen.Count() > std::max(count, 1)) chosen.RemoveAt(chance() % uint32_t(chosen.Count()));
  return chosen;
}

std::optional<SkillData> Pilot::SkillOf(const List<uint32_t>& elements) const {
  uint32_t id = elements.IsEmpty() ? 0 : record->SkillOfElements(elements);
  return id ? std::optional<SkillData>(SkillCFG::items[id]) : std::nullopt;
}

float Pilot::ReachOf(const List<uint32_t>& elements) const {
  std::optional<SkillData> skill = SkillOf(elements);
  LFloat cells = !skill ? LFloat(0) : skill->ShotRange > 0 ? skill->ShotRange : skill->DamageRange;
  // A cell is 0.2 wide: a range of 6 gives 1.2, while a range of 1, or no skill at all, gives 0.4.
  return std::max(cells.ToFloat() * 0.2f, 0.4f);
}

void Pilot::Attack(const List<uint32_t>& elements) {
  // A releaseAt other than 0 also means that the button is held, so a second attack waits until
  // HoldAttack has let go.
  if (releaseAt || GameData::gameLogicRunTime < record->attackCdTime) return;
  std::optional<SkillData> skill = SkillOf(elements);
  if (!skill || MayEndInHole(*skill, Cell::Under(here))) return;
  auto element = [&](int i) { return i < elements.Count() ? int(elements[size_t(i)]) : 0; };
  Command(InputCode::Attack, {int(skill->Id), element(0), element(1), element(2)});
  releaseAt = now + HoldFrames(*skill);
  heldReach = ReachOf(elements);
}

void Pilot::HoldAttack() {
  if (!releaseAt) return;
  if (now >= releaseAt) {
    releaseAt = 0;
    return Command(InputCode::StopAttack);
  }
  // Aims when 1, 4, 7 and so on frames are left, so the last correction comes just before the
  // release.
  if ((releaseAt - now) % 3 != 1) return;
  // The stick follows the distance: a target 1.5 away gives 1500, and one 3 away is cut to 2160.
  Vec2 way = Unit(aim - here) * std::min(Length(aim - here) * 1000, aimStick);
  Command(InputCode::AttackDirect, {int(way.x), int(way.y)});
}

void Pilot::DrinkInNeed() {
  constexpr uint32_t syrup = ItemId::HeartSyrup;
  // The third is in whole numbers: with 400 HP at most he drinks at 132 or less. Asking only in
  // every 15th frame gives the last drink time to work.
  if (GameData::isMultPlayer || record->currHp >= record->maxHp / 3 || now % 15 != 0) return;
  if (record->itemCD.Get(syrup) > GameData::gameLogicRunTime) return;
  if (syrupsDrunk >= std::min(ClientDataUtil::GetItemNum(syrup), GameUtil::mostSyrups)) return;
  syrupsDrunk++;
  Command(InputCode::UseItem, {syrup});
}

// Now and then his item, or an element that he holds down.
void Pilot::HelpHimself() {
  constexpr uint32_t changeOfShape = 20;  // a type of skill
  if (record->itemId != 0 && record->itemNum != 0 && OneIn(200)) Command(InputCode::UseItem, {int(record->itemId)});
  if (record->elements.IsEmpty() || !OneIn(250)) return;
  uint32_t element = record->elements[chance() % uint32_t(record->elements.Count())];
  // Only rows whose command is this one element match: element 5 finds "5", but no combination
  // with it.
  for (const SkillComboVo& row : SkillComboCFG::items)
    if (row.ComboType == 0 && row.Career == record->cfgId && row.Command == std::to_string(element)) {
      if (SkillCFG::items[row.SkillId].SkillType == changeOfShape) {
        // The battle screen lets go of the button then. He does it first, to play alike with and without a screen.
        Command(InputCode::StopAttack);
        // Keeps Attack from pressing again for three frames, after which HoldAttack clears it.
        releaseAt = now + 3;
      }
      return Command(InputCode::PressSkill, {int(row.SkillId), int(element)});
    }
}
