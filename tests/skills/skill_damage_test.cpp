// What each skill of the heroes does to one foe and to a crowd, beside its budget. DAMAGE=1 prints the table.
#include <gtest/gtest.h>

#include "data/tables/language_manager.h"
#include "tests/skills/yard.h"

namespace {
struct Budget {
  int one, each;  // on one foe, or on each of a crowd
};

Budget BudgetOf(const SkillVo& row) {
  const Budget byComboType[] = {{}, {100, 100}, {300, 200}, {640, 420}, {120, 120}};  // singles: a second
  if (row.Id == 107206) return {300, 300};                      // the star is five seconds in coming
  if (row.Id == 102045) return {600, 400};                      // those who walk on are seldom under the hail
  if (row.Id == 102013 || row.Id == 102025) return {450, 300};  // few stay in a cone to its end
  if (row.Id == 103236) return {1280, 420};                     // friends hop after those who walk on
  if (row.Id == 104204) return {320, 210};                      // what it takes counts twice: its caster has it
  if (row.Id == 104216 || row.Id == 103246) return {400, 260};  // moons and ink do more in a crowd that moves
  return byComboType[row.ComboType];
}

// They shield, heal, hinder or call friends instead.
const std::set<uint32_t> harmless = {105202, 105203, 105205, 107207};
const std::set<uint32_t> healing = {102026, 102034, 103124, 103234, 103256, 104202, 104204, 105202, 107207};

constexpr uint32_t halfHealth = Yard::health / 2;  // the caster's at first

// Uncharged, with a full bar of energy, the mean of some battles; burns and poison count. The foes stand firm.
int DamageToEach(Yard& yard, const SkillVo& row, int foeCount) {
  constexpr int seeds = 3, singleFrames = 91, restFrames = 300;
  bool isHeld = Yard::IsHeld(row), isSingle = row.ComboType == ComboType::OneElement;
  uint32_t sum = 0;
  for (uint32_t seed = 1; seed <= seeds; seed++) {
    yard.Open(seed);
    yard.Hero()->actorData->currHp = halfHealth;
    List<Ptr<ActorMonster>> foes = {yard.Dummy(Yard::DistanceFor(row), 0)};
    for (LVector2 side : Ring(uint32_t(foeCount - 1)))
      foes.Add(yard.Dummy(Yard::DistanceFor(row) + side.x * 1.3_lf, side.y * 1.3_lf));
    auto run = [&](int frames) {
      for (int i = 0; i < frames; i++) {
        yard.Hero()->actorData->currMp = yard.Hero()->actorData->maxMp;
        for (Ptr<ActorMonster> foe : foes) foe->SetPosition(foe->originPos);
        yard.Run(1);
      }
    };
    for (int cast = 0; cast < (isSingle && !isHeld ? 5 : 1); cast++) {  // as often as the pause between attacks allows
      yard.Press(Yard::Row(row.Id));
      run(isHeld ? singleFrames : 1);
      yard.Hero()->StopAttack();
      run(17);
    }
    run(restFrames);
    for (Ptr<ActorMonster> foe : foes) sum += Yard::Wounds(foe);
  }
  return int(sum) / seeds / foeCount / (isSingle ? 3 : 1);
}
}  // namespace

TEST(SkillDamage, EachHeroSkillIsNearItsBudget) {
  constexpr int crowd = 6;
  bool prints = std::getenv("DAMAGE");
  Yard yard(Views::None);
  if (prints) std::printf("%-28s %12s %18s\n", "", "one / budget", "each of 6 / budget");
  for (const SkillVo& row : SkillCFG::items) {
    if (!Yard::IsOfHeroes(row) || !row.ComboType || !SkillUtil::TraitsOf(row)) continue;
    int one = DamageToEach(yard, row, 1), each = DamageToEach(yard, row, crowd);
    Budget budget = BudgetOf(row);
    int percent = std::max(100 * one / budget.one, 100 * each / budget.each);  // by what it is best at
    std::string name = std::to_string(row.Id) + " " + LanguageManager::GetText(row.Name);
    if (prints)
      std::printf("%-28s %6d / %3d %12d / %3d %6d%%\n", name.c_str(), one, budget.one, each, budget.each, percent);
    uint32_t healthAfter = yard.Hero()->actorData->currHp;
    EXPECT_TRUE(healing.contains(row.Id) ? healthAfter > halfHealth : healthAfter == halfHealth)
        << name << " leaves its caster at " << healthAfter;
    EXPECT_TRUE(percent <= 200 && (percent >= 50 || harmless.contains(row.Id))) << name << ": " << percent << " %";
  }
}
