// Every monster of the real tables against a hero. MONSTERS=1 prints what each of them does to him in a minute.
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/tables/cells.h"
#include "map/grid/map_grid.h"
#include "tests/monsters/monster_pit.h"

namespace {
// Puts each monster of the tables into a fresh room with a hero who hardly can die, and lets them
// fight under several regimes: standing, running, provoking, frightening, killing early. Most
// tests go through Duel, which steps the pit frame by frame and notes the skills it sees running.
// The monster's id is also the seed of its room, so a duel takes the same course each time and a
// failure can be repeated.
constexpr int second = 30;  // logic frames, nearly

// One monster's fight, to be driven in stages by the test. The pit is only borrowed and its room
// is reopened by the constructor, so a new Duel ends the one before. ExpectToClearTheRoom belongs
// last, as it kills the monster that the other stages need.
class Duel {
 public:
  Duel(MonsterPit& pit, uint32_t actorId) : pit(pit) {
    pit.Open(actorId);
    monster = pit.Put(actorId, -5, 3);
    if (monster->actorData->cfgVo->MonsterType == 3050) pit.Put(1001, -3, 3);  // a host
  }

  void Stand(int frames) {
    Play(frames, [](int) {});
  }

  // Round and round a square.
  void RunAround(int frames) {
    constexpr LVector2 ways[] = {LVector2::left, LVector2::up, LVector2::right, LVector2::down};
    // Twenty frames for each side at 0.03 a frame make 0.6, and after 80 frames he is back where
    // he began.
    Play(frames, [&](int frame) { pit.Hero()->UpdatePosition(ways[frame / 20 % 4] * 0.03_lf); });
  }

  // What some kinds wait for: a quake, cold, light hits, and at last a deep wound.
  void Provoke() {
    EventSystem::DispatchEvent(EventType::World7Shake, pit.Hero()->mapRoom);
    // In 450 frames that is 90 hits of a single point and eight doses of cold.
    Play(15 * second, [&](int frame) {
      if (frame % 5 == 0) pit.Hit(monster, 1);
      if (frame % 60 == 0) monster->AddBuff(pit.Hero(), 10301, certainBuffFigure);
    });
    // Three quarters of the life it still has, not of its full life: 100 becomes 25. It survives,
    // and then has 25 seconds to answer.
    pit.Hit(monster, monster->actorData->currHp * 3 / 4);
    Stand(25 * second);
  }

  // He goes to each foe whom he can get to, and strikes him down.
  void ExpectToClearTheRoom() {
    // New foes may appear while others fall, so the list is fetched afresh in each frame, for 900
    // frames at most.
    for (int frame = 0; frame < 30 * second && !pit.Foes().IsEmpty(); frame++) {
      for (Ptr<ActorBase> foe : pit.Foes()) {
        // One who is out of reach just now is passed over, but still counts: he has to come back
        // within the time or the check below fails.
        if (foe->actorData->isDead || !IsNearGround(foe->logicPosition)) continue;
        if (foe->actorData->isImmune && MapManager::CanPath(foe->logicPosition))
          pit.Hero()->SetPosition(foe->logicPosition);
        pit.Hit(foe, 100'000);
      }
      Stand(1);
    }
    EXPECT_EQ(pit.Foes().Count(), 0);
    const ActorData& hero = *pit.Hero()->actorData;
    // The last foe's death isn't enough. Skill objects and a hold on the hero may outlast it for a
    // while, but not for ever, and the message names what stayed.
    EXPECT_TRUE(pit.RunUntil(20 * second, [&] { return !hero.isForbid && Leftover().empty(); }))
        << (hero.isForbid ? "the hero is held " : "") << Leftover();
  }

  void ExpectAllSkillsUsed() const {
    const ActorData& record = *monster->actorData;
    if (record.cfgVo->MonsterType == 2010) {  // he draws from twelve
      EXPECT_GE(used.size(), 5u);
      return;
    }
    if (record.cfgVo->MonsterType == 2021) return;  // its second one needs the big chicken
    // A stamped cooldown counts as well as a sighting, for Play looks only between frames and can
    // miss a skill that is over within one.
    for (Ptr<SkillData> skill : record.skills)
      EXPECT_TRUE(used.contains(skill->Id) || skill->cdTime != 0 || IsOverAtOnce(*skill)) << "skill " << skill->Id;
  }

 private:
  void Play(int frames, const std::function<void(int)>& hero) {
    for (int frame = 0; frame < frames; frame++) {
      if (pit.Hero()->actorData->isDead) pit.Hero()->Revive();  // out of a hole
      hero(frame);
      pit.Run(1);
      // The skill is noted after the step, while it is still running; this is the only place that
      // fills the set.
      if (monster->skillBase) used.insert(monster->skillBase->skillData->Id);
    }
  }

  // Replies leave no stamp, and these no running skill either.
  bool IsOverAtOnce(const SkillData& skill) const {
    bool isReply = skill.ComboType == ComboType::OnlyWhenAskedFor || monster->actorData->cfgVo->MonsterType == 23;
    return isReply && (skill.SkillType == 32 || skill.SkillType == 37);
  }

  // Walkable ground under him or one textSize away on any of four sides is enough, so a foe just
  // inside an obstacle can still be struck.
  static bool IsNearGround(LVector2 pos) {
    for (LVector2 side : {LVector2::zero, LVector2::up, LVector2::down, LVector2::left, LVector2::right})
      if (MapManager::CanWalk(pos + side * MapManager::textSize)) return true;
    return false;
  }

  static std::string Leftover() {
    for (Ptr<BaseObject> object : GameData::baseObjects)
      if (BaseObject* left = object.get(); As<SkillAgent>(object)) return TypeName(typeid(*left));
    return "";
  }

  MonsterPit& pit;
  Ptr<ActorMonster> monster;
  std::set<uint32_t> used;
};

// The entries are parted by '|', and the last part of each after '_' is its amount: "0_0|1_50"
// does damage, "0_0" does none.
bool DoesDamage(const SkillVo& skill) {
  for (std::string_view entry : Split(skill.BaseDamage, '|'))
    if (Split(entry, '_').back() != "0") return true;
  return false;
}

// Both kinds of run visit the same ids in the same order with the same seeds, so a difference in a
// hash comes from the views.
std::map<uint32_t, uint64_t> ShortDuels(Views views) {
  MonsterPit pit(views);
  std::map<uint32_t, uint64_t> hashes;
  for (uint32_t id : MonsterPit::Monsters()) {
    SCOPED_TRACE(id);
    Duel duel(pit, id);
    duel.RunAround((ActorCFG::items[id].Type == 7 ? 13 : 5) * second);  // some make an entrance first
    duel.ExpectToClearTheRoom();
    hashes[id] = pit.hash;
  }
  return hashes;
}
}  // namespace

TEST(MonsterSweep, EachUsesAllItsSkillsAndCanBeBeaten) {
  MonsterPit pit(Views::None);
  for (uint32_t id : MonsterPit::Monsters()) {
    SCOPED_TRACE(id);
    Duel duel(pit, id);
    duel.Stand(30 * second);
    uint32_t standing = pit.HeroWounds();
    // The wounds add up over both halves, so the printed figure for running is the total less what
    // standing cost.
    duel.RunAround(30 * second);
    if (std::getenv("MONSTERS")) std::printf("%6u stands %5u runs %5u\n", id, standing, pit.HeroWounds() - standing);
    duel.Provoke();
    duel.ExpectAllSkillsUsed();
    duel.ExpectToClearTheRoom();
  }
}

// Now and then he strikes back: some skills are answers, or the work of one who was woken or made angry.
TEST(MonsterSweep, WithEachOfItsSkillsEachHitsOneWhoStandsStill) {
  constexpr uint32_t cold = 10301;
  const std::set<uint32_t> strikeWhereTheyStand = {14, 27};
  const std::set<uint32_t> hitByChance = {23, 2021, 3050};  // one burst in their lives, when called, or their hosts
  MonsterPit pit(Views::None);
  for (uint32_t id : MonsterPit::Monsters()) {
    const ActorVo& row = ActorCFG::items[id];
    if (hitByChance.contains(row.MonsterType) || row.Skills.empty()) continue;
    // Those who don't come nearer begin two cells away, the others four.
    int distance = row.MoveSpeed == 0 || strikeWhereTheyStand.contains(row.MonsterType) ? 2 : 4;
    for (std::string_view skillId : Split(row.Skills, ',')) {
      const SkillVo& skill = SkillCFG::items[ToUInt(skillId)];
      bool laysMines = skill.SkillType == 32 && skill.SkillSubType == 9;
      if (!DoesDamage(skill) || skill.ComboType == ComboType::OnlyWhenAskedFor || laysMines) continue;
      for (LVector2Int side : {LVector2Int::left, LVector2Int::right, LVector2Int::up, LVector2Int::down}) {
        pit.Open(id);
        Ptr<ActorMonster> foe = pit.Put(id, side.x * distance, side.y * distance);
        // A long cooldown on its other skills leaves it only the one under test.
        for (Ptr<SkillData> own : foe->actorData->skills)
          if (own->Id != skill.Id) own->cdTime = 10'000;
        // Thirty answers of 300 cost 9,000, so it lives through them all.
        foe->actorData->currHp = foe->actorData->maxHp = 10'000;
        auto strikeBack = [&](int times) {
          EventSystem::DispatchEvent(EventType::World7Shake, pit.Hero()->mapRoom);
          if (times > 15) foe->AddBuff(pit.Hero(), cold, certainBuffFigure);
          pit.Hit(foe, 300);
        };
        // Each turn gives it two seconds and then one answer; the loop ends at the first wound.
        // Cold joins in from the sixteenth answer on.
        for (int i = 0; i < 30 && pit.HeroWounds() == 0; strikeBack(++i)) pit.Run(2 * second);
        bool hasRunIntoThePit = MapManager::IsHole(foe->logicPosition);
        EXPECT_TRUE(pit.HeroWounds() || hasRunIntoThePit) << id << " with " << skillId << " from " << side;
      }
    }
  }
}

TEST(MonsterSweep, WhoeverLooksScaredBeginsNoBlow) {
  constexpr uint32_t fright = 11801;
  MonsterPit pit(Views::None);
  for (uint32_t id : MonsterPit::Monsters()) {
    pit.Open(id);
    Ptr<ActorMonster> foe = pit.Put(id, -3, 0);
    int blows = 0;
    for (int frame = 0; frame < 30 * second && !foe->isRemove; frame++) {
      // The fright is renewed before every frame, so it can't run out during the test.
      foe->AddBuff(pit.Hero(), fright, certainBuffFigure);
      bool isIdle = !foe->skillBase;
      pit.Run(1);
      // Only a skill that begins in this very frame counts, and only if the fright still holds
      // after it.
      blows += isIdle && foe->skillBase && foe->HasBuffType(BuffType::Scare);
    }
    EXPECT_EQ(blows, 0) << id;
  }
}

TEST(MonsterSweep, EachMayDieAtAnyMoment) {
  MonsterPit pit(Views::None);
  for (uint32_t id : MonsterPit::Monsters())
    for (int frames : {1, 18, 28, 40, 60, 95, 130}) {
      SCOPED_TRACE(std::to_string(id) + " after " + std::to_string(frames));
      Duel duel(pit, id);
      duel.Stand(frames);
      duel.ExpectToClearTheRoom();
    }
}

TEST(MonsterSweep, EachFightsAlikeWithAndWithoutViews) {
  auto unseen = ShortDuels(Views::Unseen);
  // An id that is missing from the other map reads as 0 there and fails too.
  for (auto [id, hash] : ShortDuels(Views::None)) EXPECT_EQ(hash, unseen[id]) << id;
}
