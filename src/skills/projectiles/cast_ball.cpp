/*
 * Turns the number SkillSubType into a flying projectile. CastBall packs its arguments into a Shot
 * and looks the number up in a table of functions, each of which creates its class in the caster's
 * room and hands it the data. HasBall asks the same table, so the two cannot disagree about which
 * numbers exist. A new projectile needs one line in the table, and a function of its own only if
 * its setup differs from launch.
 */
#include "actors/body/battle_util.h"
#include "skills/projectiles/homing.h"
#include "skills/projectiles/special.h"
#include "skills/projectiles/splitting.h"
#include "skills/projectiles/straight.h"
#include "skills/skill_util.h"

namespace {
// One bundle of all arguments, so that each entry of the table can have the same plain function
// type.
struct Shot {
  Ptr<ActorBase> caster;
  Ptr<SkillData> skill;
  LVector2 pos, direct;
  LFloat power;

  template <class Ball>
  Ptr<Ball> New() const {
    return Make<Ball>(caster->actorData->mapRoom);
  }
};

template <class Ball>
void launch(const Shot& shot) {
  shot.New<Ball>()->SetData(shot.caster, shot.skill, shot.pos, shot.direct, shot.power);
}

// The flag is a template argument because a plain function pointer in the table has no room for an
// extra value: 23 shows the PreEffect at the landing point, 31 does not.
template <bool isMarked>
void lob(const Shot& shot) {
  shot.New<Cast_Jump_Random_Bomb>()->SetData2(shot.caster, shot.skill, shot.pos, shot.direct, shot.power, isMarked);
}

// One projectile for each enemy in range, all from the same place and each with the full power. If
// nobody is in range, nothing flies.
void launchOneForEach(const Shot& shot) {
  for (Ptr<ActorBase> victim :
       BattleUtil::DamageList(shot.caster, shot.skill, shot.pos, Cells(shot.skill->ShotRange))) {
    if (victim->IsAtPeace()) continue;
    Ptr<Cast_Follow_Delay> ball = shot.New<Cast_Follow_Delay>();
    // Set before SetData, because this class never looks for a target by itself and ends as soon
    // as it has none.
    ball->followTarget = victim;
    ball->SetData(shot.caster, shot.skill, shot.pos, shot.direct, shot.power);
  }
}

// What flies, by the launcher's SkillSubType.
constexpr std::pair<uint32_t, void (*)(const Shot&)> ballClasses[] = {
    {1, launch<Cast_Base>},
    {2, launch<Cast_Line_Split>},
    {3, launch<Cast_Line_Multi>},
    {4, launch<Cast_Line_Big>},
    {5, launch<Cast_Line_Sprite>},
    {6, launch<Cast_Line_ElectricBall>},
    {7, launch<Cast_Line_Phoenix>},
    {9, launch<Cast_Line_PondArea>},
    {11, launch<Cast_Follow_Normal>},
    {12, launch<Cast_Follow_Bouncy>},
    {13, launch<Cast_Follow_Multi>},
    {14, launch<Cast_Line_Fog>},
    {15, launch<Cast_Line_Split_Jump>},
    {16, launch<Cast_Line_BombStone>},
    {17, launch<Cast_Jump_Bomb>},
    {18, launch<Cast_Line_PingPang>},
    {19, launch<Cast_Line_Split_Wave>},
    {20, launch<Cast_Follow_Split>},
    {21, launch<Cast_Line_Split_CrossBomb>},
    {22, launch<Cast_Line_Split_Follow_Wave>},
    {23, lob<true>},
    {24, launch<Cast_Line_Back>},
    {25, launchOneForEach},
    {26, launch<Cast_Jump_Random_Pond>},
    {27, launch<Cast_LizardCage>},
    {28, launch<Cast_Line_PingPong_Phoenix>},
    {29, launch<Cast_Normal_ReduceMp>},
    {30, launch<Cast_Line_RadiusByCFG>},
    {31, lob<false>},
};
}  // namespace

bool SkillUtil::HasBall(uint32_t skillSubType) {
  return std::ranges::any_of(ballClasses, [&](auto& line) { return line.first == skillSubType; });
}

void SkillUtil::CastBall(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 pos, LVector2 direct, LFloat power) {
  // The numbers in the table are unique, so at most one entry fires. A number without an entry,
  // such as 8 or 10, launches nothing.
  for (auto [subType, shoot] : ballClasses)
    if (subType == skillData->SkillSubType) shoot({caster, skillData, pos, direct, power});
}
