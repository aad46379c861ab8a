/*
 * Sends hits through ReduceHp and checks the health lost, the word shown over the victim and the
 * number of random draws. A hit comes as text such as "3_100|4_50", pairs of element and amount,
 * as a skill, or as a plain number. The first test runs a table of cases, each with fresh fighters
 * given their buffs and accessories before the blow, because both change the sum. The others
 * follow what surrounds a hit: energy, camps, talents, shields, death and the help for beginners.
 * The foe is weak to element 2 and immune to element 1.
 */
#include "actors/body/accessory_type.h"
#include "data/tables/cells.h"
#include "tests/actors/fighter_fixture.h"

namespace {
using AT = AccessroyType;

// One hit and what is expected of it. Rows are filled by position, so a new field belongs at the
// end with a default, as word has.
struct Case {
  const char* what;
  const char* damage;
  // Decides the word as well: a weakness shows Critical if it is that of the main element, and
  // Normal if another part of the hit found it, though both cost 150.
  uint32_t mainElement;
  std::vector<uint32_t> foesBuffs, herosBuffs;
  // Strings left out of the four are empty, so {"0"} is an accessory of type 0 without parameters
  // that merely adds to the count worn.
  std::vector<std::array<std::string, 4>> foeWears, heroWears;  // type, parameters
  uint32_t lost;
  int draws;  // one of them for the sound of the hit
  HurtingWordType word = HurtingWordType::Normal;
};

class HitTest : public FighterTest {
 protected:
  HitTest() {
    // Id equals Type throughout, so a case can name a buff by its type. Rates are in thousandths:
    // 500 is a half.
    FillTable<BuffCFG>(R"(
      Id   Type  Group  RemoveType  Duration  ParamValue1  ParamValue2  ParamValue3  ParamValue4
      106  106   106    1           9000      0            0            -            -
      173  173   173    1           9000      6            0            -            -
      401  401   401    1           9000      2000         0            -            -
      402  402   402    1           9000      3000         3            -            -
      403  403   403    1           9000      30           0            -            -
      404  404   404    1           9000      250          0            -            -
      406  406   406    1           9000      500          3            -            -
      409  409   409    1           9000      40           500          100          -
      410  410   410    1           9000      30           3            0            -
      411  411   1      1           9000      500          0            -            -
      413  413   413    1           9000      70           0            -            -
      418  418   418    1           9000      1000         3            10000        -
      419  419   419    1           9000      0            0            -            -
      102  102   102    1           9000      0            0            3            500)");
  }
  static void Give(Ptr<ActorBase> actor, const std::vector<uint32_t>& buffs) {
    // The buffs come from nobody, so no caster can influence the hit.
    for (uint32_t id : buffs) actor->AddBuff(nullptr, id, UINT32_MAX);
  }
  static void Dress(Ptr<ActorBase> actor, const std::vector<std::array<std::string, 4>>& accessorys) {
    for (auto& [type, p1, p2, p3] : accessorys) Wear(actor, ToUInt(type), p1, p2, p3);
  }
};

// The lists of accessories hold strings, so the type is written out as a number, which Dress turns
// back with ToUInt.
std::string No(uint32_t type) { return std::to_string(type); }
}  // namespace

TEST_F(HitTest, EveryStepOfAHit) {
  using enum HurtingWordType;
  // How some sums arise. Weakness raised: 100 x 1.5 x 1.1 = 165. Attacker's buffs: 402 triples
  // element 3 and 401 doubles the whole, (100 x 3 + 10) x 2 = 620. Cut by the count worn: two
  // accessories select the second rate, 150, and 15 of 100 go. All of one element: buff 173
  // changes both parts to element 6, so the weakness to 2 no longer counts and 200 remain. The
  // cap: 5 are let through, then the attacker's state doubles them to 10.
  const Case cases[] = {
      {"plain", "0_100", 0, {}, {}, {}, {}, 100, 1},
      {"two elements", "3_100|4_50", 3, {}, {}, {}, {}, 150, 1},
      {"weakness, main element", "2_100", 2, {}, {}, {}, {}, 150, 1, Critical},
      {"weakness, another element", "2_100", 3, {}, {}, {}, {}, 150, 1},
      {"immunity", "1_100", 1, {}, {}, {}, {}, 0, 1, Immune},
      {"immune to half of it", "1_100|3_50", 1, {}, {}, {}, {}, 50, 1, Absorb},
      {"weakness raised", "2_100", 2, {}, {}, {}, {{No(AT::AddWeaknessAttrsDamage), "100"}}, 165, 1, Critical},
      {"refused by chance", "3_100", 3, {}, {}, {{No(AT::ImmuneDamageRate), "10000"}}, {}, 0, 2, Immune},
      {"refused element", "3_100|4_7", 3, {}, {}, {{No(AT::ImmuneAttrDamage), "3", "10000"}}, {}, 7, 2},
      {"an element that isn't there draws nothing",
       "4_7",
       3,
       {},
       {},
       {{No(AT::ImmuneAttrDamage), "3", "10000"}},
       {},
       7,
       1},
      {"cut by the count worn", "3_100", 3, {}, {}, {{No(AT::ReduceDamageByAccCount), "100", "150"}, {"0"}}, {}, 85, 1},
      {"all of one element", "2_100|4_100", 6, {}, {173}, {}, {}, 200, 1},
      {"attacker's buffs", "3_100|4_10", 3, {}, {401, 402}, {}, {}, 620, 1},
      {"raised by chance", "3_100", 3, {}, {418}, {}, {}, 200, 2},
      {"wet", "3_100|4_10", 3, {102}, {}, {}, {}, 160, 1},
      {"element halved", "3_100|4_10", 3, {406}, {}, {}, {}, 60, 1},
      {"shield against an element", "3_100|4_10", 3, {410}, {}, {}, {}, 80, 1},
      {"shield broken", "3_100", 3, {403}, {}, {}, {}, 70, 1, Absorb},
      {"shield holds", "3_20", 3, {403}, {}, {}, {}, 0, 1, Absorb},
      {"cut, then capped", "3_100", 3, {404, 419}, {}, {}, {}, 5, 1, Absorb},
      {"the cap comes before the attacker's state",
       "3_100",
       3,
       {419},
       {},
       {},
       {{No(AT::LowHPAddAttack), "1000", "1000"}},
       10,
       1},
      {"half absorbed, a tenth reflected", "3_60", 3, {409}, {}, {}, {}, 30, 2, Absorb},
      {"more taken", "3_100", 3, {411}, {}, {}, {}, 150, 1},
      {"gold and courage", "3_100", 3, {}, {}, {}, {{No(AT::LessGoldMoreDMG), "10", "500"}}, 150, 1},
      {"heals the attacker by chance", "3_100", 3, {}, {}, {}, {{No(AT::DoDamageAddHp), "100", "10000"}}, 100, 2},
      {"a factor below nothing",
       "3_100",
       3,
       {},
       {},
       {{No(AT::ReduceDamageByAccCount), "2000", "3000"}},
       {},
       0,
       1,
       Immune},
  };
  for (const Case& hit : cases) {
    // New fighters for each case, or buffs, accessories and lost health would leak into the next
    // one.
    foe = Enter(Make<ActorBase>(room), foeId, CampType::Monster, {2, 1});
    hero = Enter(Make<ActorPlayer>(room), heroId, CampType::Camp1, {1, 1});
    Give(foe, hit.foesBuffs);
    Give(hero, hit.herosBuffs);
    Dress(foe, hit.foeWears);
    Dress(hero, hit.heroWears);
    // Counted because a roll too many or too few would shift the random results that follow. A
    // chance adds one draw to that of the sound, even at 10000, which is certain.
    int draws = Draws([&] { foe->ReduceHp(hero, hit.damage, hit.mainElement, {1, 0}, 0, "", ""); });
    EXPECT_EQ(1000 - foe->actorData->currHp, hit.lost) << hit.what;
    EXPECT_EQ(draws, hit.draws) << hit.what;
    EXPECT_EQ(foe->hurtingWordType, hit.word) << hit.what;
  }
}

TEST_F(HitTest, AnEmptyBarOfEnergyDoublesAndHeroesAreSpared) {
  // Without energy the foe takes 200 instead of 100.
  hero->actorData->currMp = 0;
  foe->ReduceHp(hero, "3_100", 3, {}, 0, "", "");
  EXPECT_EQ(foe->actorData->currHp, 800u);
  auto friendOfHero = Enter(Make<ActorPlayer>(room), heroId, CampType::Camp1, {1, 2});
  // The hero's bar is still empty, but a hero of his own camp takes the plain 100.
  friendOfHero->ReduceHp(hero, "3_100", 3, {}, 0, "", "");
  EXPECT_EQ(friendOfHero->actorData->currHp, 900u);
  auto rival = Enter(Make<ActorPlayer>(room), heroId, CampType::Camp2, {1, 2});
  // Between heroes of different camps 20 get through; from the monster the same rival takes the
  // full 100, 980 - 100 = 880.
  rival->ReduceHp(hero, "3_100", 3, {}, 0, "", "");
  EXPECT_EQ(rival->actorData->currHp, 980u);
  rival->ReduceHp(foe, "3_100", 3, {}, 0, "", "");
  EXPECT_EQ(rival->actorData->currHp, 880u);
}

TEST_F(HitTest, ASkillBringsItsBonuses) {
  SkillVo row{.Id = 7,
              .Type = 1,
              .ComboType = 1,
              .SpGet = 50,
              .MianElement = 3,
              .BaseDamage = "3_100|4_10",
              .ChargeDamage = 1000};
  auto skill = Make<SkillData>(row);
  // One talent raises both parts by a tenth, the other just element 3: 100 x 1.2 = 120 and 10 x
  // 1.1 = 11.
  hero->actorData->talentData.Set(TalentTreeType::oneDamageRate, 100);
  hero->actorData->talentData.Set(TalentTreeType::earthDamageRate, 100);
  foe->ReduceHp(hero, skill, {}, 0);
  EXPECT_EQ(foe->actorData->currHp, 1000u - 120 - 11);
  foe->actorData->currHp = 1000;
  Wear(hero, AT::AllAttrDamage, "4");
  // Half a charge of 1000 adds a half: 120 becomes 180, and 11 becomes 16.5, of which 16 count.
  foe->ReduceHp(hero, skill, {}, 0.5_lf);  // half charged
  EXPECT_EQ(foe->actorData->currHp, 1000u - 180 - 16);
  hero->ReduceHp(foe, skill, {}, 1);  // only players gain by a charge
  EXPECT_EQ(hero->actorData->currHp, 890u);

  // The change to row must reach the skill built from it earlier. Naming element 3 twice breaks
  // the rule for damage text and throws.
  row.BaseDamage = "3_100|3_10";
  EXPECT_THROW(hero->ReduceHp(foe, skill, {}, 1), RuleFault);
}

TEST_F(HitTest, AnyHitWakesAndAShieldGoesWithItsBuff) {
  Give(foe, {106, 403});
  EXPECT_TRUE(foe->actorData->isDizzy);
  // A hit of nothing from nobody is enough to end the dizziness, and it leaves the shield whole.
  foe->ReduceHp(nullptr, "0_0", 0, {}, 0, "", "");
  EXPECT_FALSE(foe->actorData->isDizzy);
  EXPECT_EQ(foe->actorData->currShield, 30u);
  // Exactly the 30 the shield holds. Once it is used up the buff must go, and maxShield with it.
  foe->ReduceHp(nullptr, 30u, 0u, "", "");
  EXPECT_FALSE(foe->HasBuffType(BuffType::DefendDamage));
  EXPECT_EQ(foe->actorData->maxShield, 0u);
}

TEST_F(HitTest, DeathRewardsTheKillerAndOneHealthSurvives) {
  Wear(hero, AT::KillTargetAddBlood, "100");
  hero->actorData->currHp = 500;
  // 999 of 1000 leave him alive with one, so that the next blow of 1 is the one that kills and
  // pays the 100 health.
  foe->ReduceHp(hero, "3_999", 3, {}, 0, "", "");
  EXPECT_EQ(foe->actorData->currHp, 1u);
  EXPECT_FALSE(foe->actorData->isDead);
  foe->ReduceHp(hero, "3_1", 3, {}, 0, "", "");
  EXPECT_TRUE(foe->actorData->isDead);
  EXPECT_EQ(foe->deadTarget, hero);
  EXPECT_EQ(hero->actorData->currHp, 600u);
  // A blow to the dead returns before any roll, even the one for the sound.
  EXPECT_EQ(Draws([&] { foe->ReduceHp(hero, "3_1", 3, {}, 0, "", ""); }), 0);
}

TEST_F(HitTest, BeginnersStrikeTwiceAsHard) {
  GameData::isProtectedNewUser = true;
  // 400 count as 800.
  foe->ReduceHp(hero, "3_400", 3, {}, 0, "", "");
  EXPECT_EQ(foe->actorData->currHp, 200u);
  GameData::isProtectedNewUser = false;
}
