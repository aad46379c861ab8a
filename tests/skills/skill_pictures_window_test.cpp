// Skills of the heroes as they are seen: held, let go, at work and fading; those of foes as they come, strike and fade.
// SKILLS='1031|104' leaves the pictures of all whose id begins so in build/skills; AIM=150 casts them in that
// direction.
#include <gtest/gtest.h>

#include <regex>

#include "core/services/camera_manager.h"
#include "engine/graphics/line_renderer.h"
#include "tests/skills/yard.h"
#include "ui/battle/main_ui.h"

namespace {
// A thin line around what the row hurts.
void MarkRadius(LVector2 centre, LFloat radius) {
  auto* line = Node::Create("reach")->Add<LineRenderer>();
  line->layer = SortingLayer::SceneUp;
  line->width = 0.008f;
  // The spokes stand ten degrees apart, so 36 steps make the full 360 and the 37th point falls on
  // the first, which closes the ring.
  for (LVector2 side : Spokes(LVector2::up, 37, 10)) line->points.push_back((centre + side * radius).ToVector2());
}

void SavePicture(Yard& yard, const SkillVo& row, int number) {
  yard.SavePicture("build/skills/" + std::to_string(row.Id) + "_" + std::to_string(number) + ".png");
}

void PortrayFoe(Yard& yard, const SkillVo& row) {
  yard.Open();
  MainUI::Instance->node->alpha = 0;
  Ptr<ActorMonster> foe = yard.Dummy(2, 0, Yard::OwnerOf(row));
  CameraManager::Instance()->mainCamera->size = 1.1f;
  CameraManager::Instance()->SetTarget(Node::Create("middle", foe->logicPosition.ToVector3()), true);
  MarkRadius(foe->logicPosition, MilliCells(row.DamageRange));
  SkillUtil::UseSkill(foe, Yard::Row(row.Id), false);
  // A frame lasts 33 ms, so 700 ms up to the blow make 21 frames. The pictures are then taken
  // after 10, 20, 24, 28 and 36 frames: two before the blow, the second just one frame ahead of
  // it, and three after.
  int number = 0, blow = int(row.ReadyTime + row.EventTime) / 33;
  for (int frames : {blow / 2, blow - blow / 2 - 1, 4, 4, 8}) {
    yard.Run(frames);
    SavePicture(yard, row, number++);
  }
}
}  // namespace

TEST(SkillPictures, EachShowsSomething) {
  const char *wanted = std::getenv("SKILLS"), *degrees = std::getenv("AIM");
  // The brackets make the tail count for each alternative: '1031|104' becomes (1031|104).*, which
  // regex_match needs because it compares the whole id.
  std::regex chosen(std::string("(") + (wanted ? wanted : "101004|102013|103123") + ").*");
  LVector2 aim = Turned(LVector2::right, degrees ? std::atoi(degrees) : 0);
  Yard yard(Views::Drawn, 440, 320);
  for (const SkillVo& row : SkillCFG::items) {
    if (!std::regex_match(std::to_string(row.Id), chosen) || !SkillUtil::TraitsOf(row)) continue;
    if (!Yard::IsOfHeroes(row)) {
      PortrayFoe(yard, row);
      continue;
    }
    yard.Open();
    MainUI::Instance->node->alpha = 0;
    LVector2 foe = aim * Yard::DistanceFor(row);
    yard.Dummy(foe.x, foe.y);
    for (int side : {-50, 50}) {
      LVector2 other = foe + Turned(aim, side) * 1.8_lf;
      yard.Dummy(other.x, other.y);
    }
    CameraManager::Instance()->mainCamera->size = 0.85f;
    CameraManager::Instance()->SetTarget(
        Node::Create("middle", yard.At(foe.x * 0.6_lf, foe.y * 0.6_lf + 0.5_lf).ToVector3()), true);
    bool isAtCaster = Yard::DistanceFor(row) < 2;
    if (row.DamageRange) MarkRadius(isAtCaster ? yard.At(0, 0) : yard.At(foe.x, foe.y), Cells(Milli(row.DamageRange)));

    int marks = yard.LooseEffects();
    yard.Press(Yard::Row(row.Id));
    int taken = 0, effects = 0;
    for (int frames : {8, 4, 7, 12, 24}) {
      yard.Run(frames);
      // Effects come and fade between the samples, so the greatest number counts, less those that
      // were loose before the press.
      effects = std::max(effects, yard.LooseEffects() - marks);
      if (wanted) SavePicture(yard, row, taken);
      // A held skill is let go after the fourth slice, 8 + 4 + 7 + 12 = 31 frames, any other after
      // the first 8. The last slice thus shows a held one after its release.
      if (++taken == (Yard::IsHeld(row) ? 4 : 1)) yard.Hero()->StopAttack();
    }
    EXPECT_GT(effects, 0) << row.Id;
  }
}
