// Every row of the table of skills that has a class, cast to its end and cut short in every way.
#include <gtest/gtest.h>
#include <random>

#include "core/simulation/action_manager.h"
#include "data/tables/cells.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "skills/objects/mines.h"
#include "skills/objects/shield_wall.h"
#include "skills/objects/waves.h"
#include "tests/skills/yard.h"

namespace {
// NameOf picks its words by the number of the value here, so a new mishap needs its words at the
// same place there and a branch in Befall; without one it would kill the caster, as the last
// branch does.
enum class Mishap { None, Killed, Stunned, HeldToo, NextMap };

struct Trial {
  // Points into SkillCFG::items, so a trial is good only as long as that table stays loaded.
  const SkillVo* row;
  uint32_t monsterId;  // 0: the hero casts it
  Mishap mishap;
  // The mishap strikes before this frame is run. With -1 it matches no frame, and nothing befalls
  // him.
  int mishapFrame;
};

// Those that reach into their own monster, or only hold numbers for him; his tests cast them.
bool NeedsItsOwner(const SkillVo& row) {
  uint32_t type = row.SkillType, subType = row.SkillSubType;
  return row.Id == 2903 || row.Id == 2913 || type == 101 || type == 901 || (type == 28 && subType == 6) ||
         (type == 20202 && subType > 1);
}
// Rows of these types are tried with a hero and with a monster as the caster, whichever of them
// the row belongs to.
bool HasHeroClass(const SkillVo& row) { return row.SkillType <= 22 || row.SkillType == 31 || row.SkillType == 42; }

// Each mishap comes once while the button is held or the monster winds up, and once just after that.
constexpr int heldFrames = 12;
// Each caster gets nine trials: one undisturbed, and four mishaps in two frames each. A row that
// both a hero and a monster can cast has eighteen.
std::vector<Trial> TrialsOf(const SkillVo& row) {
  std::vector<uint32_t> casters;
  if (Yard::IsOfHeroes(row) || HasHeroClass(row)) casters.push_back(0);
  // OwnerOf falls back on a plain monster when nobody lists the row, so this never adds a second
  // 0.
  if (!Yard::IsOfHeroes(row) || HasHeroClass(row)) casters.push_back(Yard::OwnerOf(row));
  std::vector<Trial> trials;
  for (uint32_t caster : casters) {
    if (!caster && row.SkillType == 9 && row.SkillSubType == 4) continue;  // only monsters have a halo
    // The frame just after the cast has begun to act. A hero lets go in frame 12, so it is 15 for
    // him; a monster whose ReadyTime and EventTime add up to 660 gets 660 / 33 + 3 = 23. It is at
    // least 3, so it never falls together with frame 2.
    int acting = (caster ? int(row.ReadyTime + row.EventTime) / 33 : heldFrames) + 3;
    trials.push_back({&row, caster, Mishap::None, -1});
    for (Mishap mishap : {Mishap::Killed, Mishap::Stunned, Mishap::HeldToo, Mishap::NextMap})
      for (int frame : {2, acting}) trials.push_back({&row, caster, mishap, frame});
  }
  return trials;
}

class SkillSweep : public testing::TestWithParam<int> {
 public:
  // The rows are dealt out in turn: share 0 takes rows 0, 8, 16 and so on. Each share is a test of
  // its own and can run apart from the others.
  static constexpr int shares = 8;

 protected:
  std::vector<Trial> Trials() const {
    std::vector<Trial> trials;
    // Counts the rows that are left out as well, so the share of a row depends on its place in the
    // table alone.
    int index = 0;
    for (const SkillVo& row : SkillCFG::items)
      if (index++ % shares == GetParam() && SkillUtil::TraitsOf(row) && !NeedsItsOwner(row))
        for (const Trial& trial : TrialsOf(row)) trials.push_back(trial);
    return trials;
  }
};

// Looks at 33 by 25 cells around the hero's first place. Play compares the count before and after
// a cast: an obstacle that stays behind lowers it, and one that the cast took away raises it.
int WalkableCells(const Yard& yard) {
  int count = 0;
  for (int x = -12; x <= 20; x++)
    for (int y = -12; y <= 12; y++) count += MapManager::CanPath(yard.At(x, y));
  return count;
}

// Called between two frames, before the frame of the mishap is run. The caster may already be dead
// by then, so only a living one is killed.
void Befall(Yard& yard, Ptr<ActorBase> caster, Mishap mishap) {
  if (mishap == Mishap::NextMap) {
    MapManager::EnterTestRoom("Yard");
    yard.Run(1);
  } else if (mishap == Mishap::Stunned) {
    caster->SetDizzy(true, &yard);
    // The action holds the yard by reference, so the yard must outlive it. Play goes on while
    // ActionManager has actions left, which gives this one the time to end the stun.
    ActionManager::Instance().DelayDo(1, [&yard, caster] { caster->SetDizzy(false, &yard); });
  } else if (mishap == Mishap::HeldToo) {
    // Stands for a second holder, with the yard as the source. Nothing here takes it back: Play
    // first checks that the end of the skill has left it alone, then lets go with FreeFrom.
    caster->SetForbid(true, false, &yard);
    caster->SetVisible(false, &yard);
    caster->actorData->isImmune.Set(true, &yard);
  } else if (!caster->actorData->isDead) {
    caster->KillActor(nullptr);
  }
}

// Takes the clips that were started since the last call.
void Listen(std::set<std::shared_ptr<AudioClip>>& heard) {
  // Taking the clip out of the player is what marks it as heard, so the same clip is noticed again
  // when it is started again.
  if (AudioManager* audio = AudioManager::Instance())
    for (AudioPlayer* player : audio->audioPlayers) heard.insert(std::exchange(player->audioSource->clip, nullptr));
}

// Whether the row acts on all within its DamageRange. Others use it for a cone, a chain, a row of waves, a trap's body,
// or not at all.
bool ActsAround(const SkillVo& row) {
  static const std::set<uint32_t> others = {5, 20, 24, 33, 46, 47, 302, 401};
  static const std::set<uint32_t> otherBalls = {5, 6, 19, 21, 22};
  static const std::set<std::pair<uint32_t, uint32_t>> otherKinds = {{13, 2}, {17, 2}, {26, 1}, {26, 2}, {32, 7}};
  // The subtypes in otherBalls count only for rows that launch something; elsewhere the same
  // number means nothing here. The row must have traits, which Trials sees to.
  bool launches = SkillUtil::TraitsOf(row)->launches;
  return row.DamageRange && !others.contains(row.SkillType) && !(launches && otherBalls.contains(row.SkillSubType)) &&
         !otherKinds.contains({row.SkillType, row.SkillSubType});
}

// A drawn circle counts when its radius, scaled by its node, is less than a tenth off. For a reach
// of 3, a circle of 2.8 will do and one of 2.6 will not. A reach of 0 is never seen.
bool IsReachSeen(const SkillVo& row) {
  constexpr uint32_t wave = 8;
  float reach = (row.SkillType == wave ? Wave::ReachOf(*Yard::Row(row.Id)) : MilliCells(row.DamageRange)).ToFloat();
  for (const DrawnRadius* drawn : SceneTree::Current()->GetAll<DrawnRadius>())
    if (std::abs(drawn->radius * drawn->node->scale.x - reach) < reach / 10) return true;
  return false;
}

// Casts one row in a newly opened yard, lets the mishap strike on its frame, runs until nothing is
// left, then checks that everybody is free and the ground is as before. When a hero casts, a plain
// monster stands in front of him as the foe; otherwise that monster is the caster and the hero its
// target.
void Play(Yard& yard, const Trial& trial) {
  // Forty seconds. A cast that is not over by then ends the loop all the same, and the check of
  // the leftovers reports it.
  constexpr int longestFrames = 40 * 30;
  yard.Open();
  int walkable = WalkableCells(yard);
  Ptr<ActorMonster> monster = yard.Dummy(trial.monsterId ? 2 : 3, 0, trial.monsterId ? trial.monsterId : 1002);
  Ptr<ActorMonster> bystander = yard.Dummy(4, 2);
  Ptr<ActorBase> caster = trial.monsterId ? Ptr<ActorBase>(monster) : yard.Hero();
  monster->targetObject = yard.Hero();
  std::set<std::shared_ptr<AudioClip>> heard;
  // Sounds from opening the yard are taken and dropped, so that only those of the cast count.
  Listen(heard);
  heard.clear();
  if (trial.monsterId) SkillUtil::UseSkill(monster, Yard::Row(trial.row->Id), false);
  else yard.Press(Yard::Row(trial.row->Id));

  bool isReachSeen = false;
  // Being over counts only after the button is let go and the mishap has struck. Otherwise a short
  // cast would end the loop before its mishap came.
  auto isOver = [] { return Yard::Leftovers().empty() && ActionManager::Instance().actions.IsEmpty(); };
  for (int frame = 0; frame < longestFrames && (frame <= std::max(heldFrames, trial.mishapFrame) || !isOver());
       frame++) {
    Listen(heard);
    if (frame == heldFrames) yard.Hero()->StopAttack();
    if (frame == trial.mishapFrame) Befall(yard, caster, trial.mishap);
    yard.Run(1);
    isReachSeen = isReachSeen || IsReachSeen(*trial.row);
    for (Ptr<ActorBase> summoned : Yard::All<ActorBase>())  // they would cast too
      if (summoned != yard.Hero() && summoned != monster && summoned != bystander) summoned->Kill();
  }

  // The loop listens before each frame, so what the last frame started is still to be taken.
  Listen(heard);
  // Sounds and circles are asked for only where there are views, and only when the cast could run
  // its whole course.
  if (Prefab::HasViews() && trial.mishap == Mishap::None) {
    EXPECT_TRUE(heard.contains(LoadClip("Sounds/" + trial.row->MusicStart))) << "it is not heard";
    EXPECT_TRUE(isReachSeen || !ActsAround(*trial.row)) << "nothing shows how far it reaches";
  }
  EXPECT_EQ(Yard::Leftovers(), "");
  if (caster == yard.Hero() && trial.mishap == Mishap::None) {
    EXPECT_EQ(Yard::Wounds(caster), 0u) << "it hurts its caster";
  }
  // He was held by somebody else as well, and the end of his own skill may undo only its own hold.
  // FreeFrom has to come before ExpectFree, which fails for anybody still forbidden or hidden.
  if (trial.mishap == Mishap::HeldToo) {
    const ActorData& held = *caster->actorData;
    EXPECT_TRUE(held.isDead || (held.isForbid && held.isHidden && held.isImmune)) << "its end has freed him";
    caster->FreeFrom(&yard);
  }
  // For the dead and the removed, ExpectFree checks only that no skill is left in their hands.
  for (Ptr<ActorBase> actor : {Ptr<ActorBase>(yard.Hero()), Ptr<ActorBase>(monster), Ptr<ActorBase>(bystander)})
    Yard::ExpectFree(*actor);
  EXPECT_EQ(yard.Hero()->actorData->attackMoveSpeed, 1);
  EXPECT_TRUE(ShieldWall::shieldWalls.IsEmpty() && Mine::allMineList.IsEmpty());
  if (trial.row->Display.empty()) {
    EXPECT_EQ(WalkableCells(yard), walkable);
  }
}

// Reads like "skill 102012 of a hero, stunned in frame 15". An undisturbed trial shows frame -1.
std::string NameOf(const Trial& trial) {
  const char* mishaps[] = {"undisturbed", "killed", "stunned", "held by another too", "taken to the next map"};
  return "skill " + std::to_string(trial.row->Id) + " of " +
         (trial.monsterId ? std::to_string(trial.monsterId) : "a hero") + ", " + mishaps[int(trial.mishap)] +
         " in frame " + std::to_string(trial.mishapFrame);
}

// A player counts while it still has the name of a sound, even a silent one, or while its source
// plays in a loop. This needs an AudioManager, so it is asked only in a yard with views.
int LoopingSounds() {
  int count = 0;
  for (AudioPlayer* player : AudioManager::Instance()->audioPlayers)
    count += !player->audioResName.empty() || (player->audioSource->loop && player->audioSource->IsPlaying());
  return count;
}
}  // namespace

// One yard serves all trials, since Play opens it anew for each.
TEST_P(SkillSweep, EveryCastEndsAndFreesEverybody) {
  Yard yard(Views::None);
  for (const Trial& trial : Trials()) {
    SCOPED_TRACE(NameOf(trial));
    Play(yard, trial);
  }
}

// What a hero does, what a foe does to him, and what befalls him meanwhile, at random.
TEST_P(SkillSweep, WhateverMeetsOnAHeroFreesHimInTheEnd) {
  constexpr uint32_t controls[] = {10301, 10401, 10501, 10801, 80101};  // chilled, frozen, stone, stunned, protected
  Yard yard(Views::None);
  // Seeded by the share, so each share plays the same sixty meetings in every run. The numbers are
  // drawn in a fixed order, and one more draw in between would change all that follow.
  std::mt19937 random(uint32_t(GetParam() + 1));
  // The count must be above 0. A plain remainder gives the same draws with every standard library,
  // which its distributions do not promise.
  auto draw = [&](int count) { return int(random() % unsigned(count)); };
  std::vector<const SkillVo*> ofHeroes, ofFoes;
  for (const SkillVo& row : SkillCFG::items)
    if (SkillUtil::TraitsOf(row) && !NeedsItsOwner(row)) (Yard::IsOfHeroes(row) ? ofHeroes : ofFoes).push_back(&row);
  for (int trial = 0; trial < 60; trial++) {
    const SkillVo &his = *ofHeroes[size_t(draw(int(ofHeroes.size())))],
                  &theirs = *ofFoes[size_t(draw(int(ofFoes.size())))];
    uint32_t control = controls[draw(5)];
    // He lets go in frames 5 to 34 and the buff comes in 0 to 49. Only a death drawn below 100
    // happens, so about five in eight trials have one.
    int letGo = 5 + draw(30), befalls = draw(50), dies = draw(160);
    SCOPED_TRACE(std::to_string(his.Id) + " against " + std::to_string(theirs.Id) + ", let go in frame " +
                 std::to_string(letGo) + ", buff " + std::to_string(control) + " in " + std::to_string(befalls) +
                 ", death in " + std::to_string(dies));
    yard.Open(uint32_t(trial));
    Ptr<ActorMonster> foe = yard.Dummy(2, 0, Yard::OwnerOf(theirs));
    foe->targetObject = yard.Hero();
    yard.Press(Yard::Row(his.Id));
    // Runs at least 160 frames, so that whatever was drawn has its turn, and then until nothing is
    // left.
    for (int frame = 0; frame < 40 * 30 && (frame < 160 || !Yard::Leftovers().empty()); frame++) {
      // The earliest release is in frame 5, so the foe begins while the hero still holds the
      // button.
      if (frame == 3) SkillUtil::UseSkill(foe, Yard::Row(theirs.Id), false);
      if (frame == letGo) yard.Hero()->StopAttack();
      if (frame == befalls) yard.Hero()->AddBuff(foe, control, certainBuffFigure);
      if (frame == dies && dies < 100 && !yard.Hero()->actorData->isDead) yard.Hero()->KillActor(foe);
      // With a death in frame 20 he is revived in frame 31, when things cast before it may still
      // be under way.
      if (yard.Hero()->actorData->isDead && frame > dies + 10) yard.Hero()->Revive();
      yard.Run(1);
      for (Ptr<ActorBase> summoned : Yard::All<ActorBase>())
        if (summoned != yard.Hero() && summoned != foe) summoned->Kill();
    }
    EXPECT_TRUE(Yard::Leftovers().empty()) << Yard::Leftovers();
    yard.Run(10 * 30);  // buffs run out
    for (Ptr<ActorBase> actor : {Ptr<ActorBase>(yard.Hero()), Ptr<ActorBase>(foe)}) Yard::ExpectFree(*actor);
  }
}

// Only the casters for whom a row was written: others lack its effects and gestures.
TEST_P(SkillSweep, ViewsChangeNothingAndDoNotStay) {
  auto isShown = [](const Trial& trial) {
    // Of the two stuns only the later one, after the cast has begun to act; the early one is
    // always in frame 2.
    bool isCutShort = trial.mishap == Mishap::Stunned && trial.mishapFrame > 2;
    return Yard::IsOfHeroes(*trial.row) == !trial.monsterId && (trial.mishap == Mishap::None || isCutShort);
  };
  // Filled in the round without views and read in the one with them, so that round has to come
  // first. Both skip the same trials, which keeps the index in step.
  std::vector<uint64_t> hashes;
  for (Views views : {Views::None, Views::Unseen}) {
    Yard yard(views);
    size_t index = 0;
    for (const Trial& trial : Trials()) {
      if (!isShown(trial)) continue;
      SCOPED_TRACE(NameOf(trial));
      Play(yard, trial);
      if (views == Views::None) hashes.push_back(yard.hash);
      else EXPECT_EQ(yard.hash, hashes[index++]);
      // Leftovers overlooks an abyss and a soul that flies on, and these may still have something
      // to show. Loose effects are counted only when no agent is left at all.
      if (views == Views::None || !Yard::All<SkillAgent>().IsEmpty()) continue;
      // Effects may take up to twelve waits to fade before they count as left behind.
      for (int seconds = 0; seconds < 12 && yard.LooseEffects() > 0; seconds++) yard.Wait(1);
      EXPECT_EQ(yard.LooseEffects(), 0);
      EXPECT_EQ(LoopingSounds(), 0);
    }
  }
}

// The range leaves out its end, so the shares are 0 to 7, just the remainders that Trials compares
// with.
INSTANTIATE_TEST_SUITE_P(Rows, SkillSweep, testing::Range(0, SkillSweep::shares));
