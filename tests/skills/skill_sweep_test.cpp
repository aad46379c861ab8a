// Every row of the table of skills that has a class, cast to its end and cut short in every way.
#include <gtest/gtest.h>

#include "core/simulation/action_manager.h"
#include "data/tables/cells.h"
#include "scene/items/scene_item_burn.h"
#include "skills/objects/areas.h"
#include "skills/objects/mines.h"
#include "skills/objects/orbiters.h"
#include "skills/objects/shield_wall.h"
#include "tests/skills/yard.h"

namespace {
enum class Mishap { None, Killed, Stunned, NextMap };

struct Trial {
  const SkillVo* row;
  uint32_t monsterId;  // 0: the hero casts it
  Mishap mishap;
  int mishapFrame;
};

// Those that reach into their own monster, or only hold numbers for him; his tests cast them.
bool NeedsItsOwner(const SkillVo& row) {
  uint32_t type = row.SkillType, subType = row.SkillSubType;
  return row.Id == 2903 || row.Id == 2913 || type == 101 || type == 901 || (type == 28 && subType == 6) ||
         (type == 20202 && subType > 1);
}
bool HasHeroClass(const SkillVo& row) { return row.SkillType <= 22 || row.SkillType == 31 || row.SkillType == 42; }

uint32_t OwnerOf(const SkillVo& row) {
  for (const ActorVo& actor : ActorCFG::items)
    for (std::string_view id : Split(actor.Skills, ','))
      if (actor.Id > 1000 && id == std::to_string(row.Id)) return actor.Id;
  return Yard::plainMonster;
}

// Each mishap comes once while the button is held or the monster winds up, and once just after that.
constexpr int heldFrames = 12;
std::vector<Trial> TrialsOf(const SkillVo& row) {
  std::vector<uint32_t> casters;
  if (Yard::IsOfHeroes(row) || HasHeroClass(row)) casters.push_back(0);
  if (!Yard::IsOfHeroes(row) || HasHeroClass(row)) casters.push_back(OwnerOf(row));
  std::vector<Trial> trials;
  for (uint32_t caster : casters) {
    if (!caster && row.SkillType == 9 && row.SkillSubType == 4) continue;  // only monsters have a halo
    int acting = (caster ? int(row.ReadyTime + row.EventTime) / 33 : heldFrames) + 3;
    trials.push_back({&row, caster, Mishap::None, -1});
    for (Mishap mishap : {Mishap::Killed, Mishap::Stunned, Mishap::NextMap})
      for (int frame : {2, acting}) trials.push_back({&row, caster, mishap, frame});
  }
  return trials;
}

class SkillSweep : public testing::TestWithParam<int> {
 public:
  static constexpr int shares = 8;

 protected:
  std::vector<Trial> Trials() const {
    std::vector<Trial> trials;
    int index = 0;
    for (const SkillVo& row : SkillCFG::items)
      if (index++ % shares == GetParam() && SkillUtil::HasClass(row) && !NeedsItsOwner(row))
        for (const Trial& trial : TrialsOf(row)) trials.push_back(trial);
    return trials;
  }
};

int WalkableCells(const Yard& yard) {
  int count = 0;
  for (int x = -12; x <= 20; x++)
    for (int y = -12; y <= 12; y++) count += MapManager::CanPath(yard.At(x, y));
  return count;
}

// An abyss stays as long as its lord, and a soul that misses flies on.
std::string Leftovers() {
  std::string names;
  for (Ptr<SkillAgent> agent : Yard::All<SkillAgent>())
    if (!As<Abyss>(agent) && !As<ToCasterBall>(agent)) names += TypeName(typeid(*agent)) + " ";
  for (Ptr<SceneItemBurn> fire : Yard::All<SceneItemBurn>())
    if (fire->isFire) names += "fire ";
  return names;
}

void Befall(Yard& yard, Ptr<ActorBase> caster, Mishap mishap) {
  if (mishap == Mishap::NextMap) {
    MapManager::EnterTestRoom("Yard");
    yard.Run(1);
  } else if (mishap == Mishap::Stunned) {
    caster->SetDizzy(true, &yard);
    ActionManager::Instance().DelayDo(1, [&yard, caster] { caster->SetDizzy(false, &yard); });
  } else if (!caster->actorData->isDead) {
    caster->KillActor(nullptr);
  }
}

void ExpectFree(const ActorBase& actor) {
  const ActorData& record = *actor.actorData;
  EXPECT_FALSE(actor.skillBase);
  if (record.isDead || actor.isRemove) return;
  EXPECT_FALSE(record.isForbid);
  EXPECT_FALSE(record.isImmune && !actor.HasBuffType(BuffType::Immune));
  EXPECT_FALSE(record.isHidden);
  EXPECT_TRUE(!actor.view || actor.view->IsActive());
}

// Takes the clips that were started since the last call.
void Listen(std::set<std::shared_ptr<AudioClip>>& heard) {
  if (AudioManager* audio = AudioManager::Instance())
    for (AudioPlayer* player : audio->audioPlayers) heard.insert(std::exchange(player->audioSource->clip, nullptr));
}

void Play(Yard& yard, const Trial& trial) {
  constexpr int longestFrames = 40 * 30;
  yard.Open();
  int walkable = WalkableCells(yard);
  Ptr<ActorMonster> monster = yard.Dummy(trial.monsterId ? 2 : 4, 0, trial.monsterId ? trial.monsterId : 1002);
  Ptr<ActorMonster> bystander = yard.Dummy(4, 2);
  Ptr<ActorBase> caster = trial.monsterId ? Ptr<ActorBase>(monster) : yard.Hero();
  monster->targetObject = yard.Hero();
  std::set<std::shared_ptr<AudioClip>> heard;
  Listen(heard);
  heard.clear();
  if (trial.monsterId) SkillUtil::UseSkill(monster, Yard::Row(trial.row->Id), false);
  else yard.Press(Yard::Row(trial.row->Id));

  auto isOver = [] { return Leftovers().empty() && ActionManager::Instance().actions.IsEmpty(); };
  for (int frame = 0; frame < longestFrames && (frame <= heldFrames || !isOver()); frame++) {
    Listen(heard);
    if (frame == heldFrames) yard.Hero()->StopAttack();
    if (frame == trial.mishapFrame) Befall(yard, caster, trial.mishap);
    yard.Run(1);
    for (Ptr<ActorBase> summoned : Yard::All<ActorBase>())  // they would cast too
      if (summoned != yard.Hero() && summoned != monster && summoned != bystander) summoned->Kill();
  }

  Listen(heard);
  if (Prefab::HasViews() && trial.mishap == Mishap::None) {
    EXPECT_TRUE(heard.contains(LoadClip("Sounds/" + trial.row->MusicStart))) << "it is not heard";
  }
  EXPECT_EQ(Leftovers(), "");
  for (Ptr<ActorBase> actor : {Ptr<ActorBase>(yard.Hero()), Ptr<ActorBase>(monster), Ptr<ActorBase>(bystander)})
    ExpectFree(*actor);
  EXPECT_EQ(yard.Hero()->actorData->attackMoveSpeed, 1);
  EXPECT_TRUE(ShieldWall::shieldWalls.IsEmpty() && Mine::allMineList.IsEmpty());
  if (trial.row->Display.empty()) {
    EXPECT_EQ(WalkableCells(yard), walkable);
  }
}

std::string NameOf(const Trial& trial) {
  const char* mishaps[] = {"undisturbed", "killed", "stunned", "taken to the next map"};
  return "skill " + std::to_string(trial.row->Id) + " of " +
         (trial.monsterId ? std::to_string(trial.monsterId) : "a hero") + ", " + mishaps[int(trial.mishap)] +
         " in frame " + std::to_string(trial.mishapFrame);
}

int LoopingSounds() {
  int count = 0;
  for (AudioPlayer* player : AudioManager::Instance()->audioPlayers)
    count += !player->audioResName.empty() || (player->audioSource->loop && player->audioSource->IsPlaying());
  return count;
}
}  // namespace

TEST_P(SkillSweep, EveryCastEndsAndFreesEverybody) {
  Yard yard(Views::None);
  for (const Trial& trial : Trials()) {
    SCOPED_TRACE(NameOf(trial));
    Play(yard, trial);
  }
}

// Only the casters for whom a row was written: others lack its effects and gestures.
TEST_P(SkillSweep, ViewsChangeNothingAndDoNotStay) {
  auto isShown = [](const Trial& trial) {
    bool isCutShort = trial.mishap == Mishap::Stunned && trial.mishapFrame > 2;
    return Yard::IsOfHeroes(*trial.row) == !trial.monsterId && (trial.mishap == Mishap::None || isCutShort);
  };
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
      if (views == Views::None || !Yard::All<SkillAgent>().IsEmpty()) continue;
      for (int seconds = 0; seconds < 12 && yard.LooseEffects() > 0; seconds++) yard.Wait(1);
      EXPECT_EQ(yard.LooseEffects(), 0);
      EXPECT_EQ(LoopingSounds(), 0);
    }
  }
}

INSTANTIATE_TEST_SUITE_P(Rows, SkillSweep, testing::Range(0, SkillSweep::shares));
