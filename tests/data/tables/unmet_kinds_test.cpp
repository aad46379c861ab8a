// Kinds that a rule knows and no row uses, so that no player ever meets them. Each has its reason here, or wants a row.
#include <gtest/gtest.h>

#include "actors/body/accessory_type.h"
#include "actors/buffs/buff_rules.h"
#include "data/tables/cells.h"
#include "data/tables/tables.h"
#include "monsters/monster_kinds.h"
#include "scene/npc_event_type.h"
#include "skills/skill_util.h"
#include "tests/real_game.h"

namespace {
// What is left out, and why.
constexpr struct {
  // The kinds of one family, parted by single blanks. Each is put behind its family, so "29/3
  // 29/4" of "skill" gives "skill 29/3" and "skill 29/4". It has to be spelled just like the names
  // built below, or it fails as an entry nobody needs.
  const char *family, *kinds, *reason;
} leftOut[] = {
    {"skill", "6/1", "a wall without a sting is Clay Rampart made worse"},
    {"skill", "29/3 29/4 29/5", "they strike whoever is in the room, and nobody could get out of their way"},
    {"skill", "39", "it only shows an effect, and every death has one"},
    {"skill", "40/1", "it goes off at once; 40/2 waits until somebody is near, who can run"},
    {"skill", "47/2", "it ends bad buffs, which end by themselves before anybody has put it down"},
    {"buff", "109 124", "113 and 111 do the same"},
    {"buff", "152 303 304 305", "104 freezes as well, and thaws into chill"},
    {"buff", "153 174 175 186", "health that goes without a blow looks like a fault"},
    {"buff", "155 185 421 423", "they only call another buff, which the spell can name itself"},
    {"buff", "156 173 178 204 402 412 418 425", "trinkets do the same, and tell so"},
    {"buff", "169 180 508 509 511", "energy and health come from berries, hits and syrups, where one sees them"},
    {"buff", "170", "how big a foe is drawn says how far he reaches"},
    {"buff", "405 407 408 409 410 413 414 415 416",
     "403 shields too, and nobody can tell one shield from another in a fight"},
    {"buff", "419 420 422 424", "nothing shows why a blow does less, or more, than the last one"},
    {"buff", "501 502 505 512", "they belong to heroes who live by one element; all of ours combine theirs"},
    {"buff", "602", "111 poisons, and 601 dims the sight"},
    {"trinket", "10", "74 and 75 give that and more"},
    {"trinket", "23", "whoever holds elements for nothing wins every fight"},
    {"trinket", "42 46 47 48", "nobody should want to strike his friends"},
    {"trinket", "43", "nobody should want to die"},
    {"trinket", "54", "a charm that keeps a bad buff away is worth more than a good one on top"},
    {"trinket", "72", "Oven Mitt gives enough without energy"},
    {"character", "2 4 6 8 9 12 14 16 17 20 22 23 25 26 30", "speaking to them does nothing"},
    {"character", "28", "his window has nothing to offer that parcels don't"},
};

using Kinds = std::set<std::string>;

// The column is a pointer to a member, so one function serves tables with different rows. Rows
// that share a kind leave one name.
template <class CFG, class Member>
Kinds Used(const std::string& what, Member column) {
  Kinds used;
  for (const auto& row : CFG::items) used.insert(what + std::to_string(row.*column));
  return used;
}

// Those of a family that a rule knows and no row uses.
template <class Knows>
void AddUnmet(Kinds& unmet, const std::string& what, uint32_t last, const Kinds& used, Knows knows) {
  // Counting starts at 1, so a kind 0 is never reported, while last itself is still asked.
  for (uint32_t kind = 1; kind <= last; kind++)
    if (std::string name = what + std::to_string(kind); knows(kind) && !used.contains(name)) unmet.insert(name);
}

// Skills have two levels. A type whose traits hold for whatever subtype is reported as a whole,
// like "skill 39", and by its subtypes too; for a type without such traits each subtype is asked
// by itself. Balls are a family of their own, numbered by the subtype of the skills that launch
// them.
void AddUnmetSkills(Kinds& unmet) {
  Kinds used;
  for (const SkillVo& row : SkillCFG::items) {
    const SkillTraits* traits = SkillUtil::TraitsOf(row);
    std::string type = std::to_string(row.SkillType), subType = std::to_string(row.SkillSubType);
    // A row of type 6 and subtype 1 uses both "skill 6" and "skill 6/1".
    used.insert({"skill " + type, "skill " + type + "/" + subType});
    if (traits && traits->launches) used.insert("ball " + subType);
  }
  AddUnmet(unmet, "ball ", 100, used, SkillUtil::HasBall);
  for (uint32_t type = 1; type < 40000; type++) {
    // Far above the 20 subtypes asked below, so traits found with it don't hang on one of those.
    constexpr uint32_t anyOther = 1000;
    const SkillTraits* traits = SkillUtil::TraitsOf({.SkillType = type, .SkillSubType = anyOther});
    // Of the numbers up to type the lambda knows the last one alone, so this adds one name at
    // most.
    if (traits) AddUnmet(unmet, "skill ", type, used, [&](uint32_t kind) { return kind == type; });
    // With traits->kinds at 3, subtypes 1 to 3 are known and 4 to 20 are not.
    AddUnmet(unmet, "skill " + std::to_string(type) + "/", 20, used, [&](uint32_t kind) {
      return traits ? kind <= traits->kinds : SkillUtil::TraitsOf({.SkillType = type, .SkillSubType = kind}) != nullptr;
    });
  }
}
}  // namespace

TEST(UnmetKinds, HaveTheirReasons) {
  RealGame game(Views::None);
  // For parcels and characters no rule is asked, so each number in their range wants a row or a
  // reason.
  auto isAny = [](uint32_t) { return true; };
  Kinds unmet;
  AddUnmetSkills(unmet);
  // Both prefixes must agree, blank included, or kinds in use would look unmet.
  AddUnmet(unmet, "buff ", 1000, Used<BuffCFG>("buff ", &BuffVo::Type), HasBuffRule);
  AddUnmet(unmet, "trinket ", 100, Used<AccessoryCFG>("trinket ", &AccessoryVo::Type), AccessroyType::IsKnown);
  AddUnmet(unmet, "parcel ", 2, Used<ChestConfigCFG>("parcel ", &ChestConfigVo::Type), isAny);
  AddUnmet(unmet, "foe ", 10000, Used<ActorCFG>("foe ", &ActorVo::MonsterType), HasMonsterKind);
  AddUnmet(unmet, "character ", uint32_t(NpcEventType::RewardTrans), Used<NpcCFG>("character ", &NpcVo::EventType),
           isAny);
  Kinds met;
  // erase returns 0 for a name that wasn't unmet: a row uses it, the rule doesn't know it, or it
  // is listed twice and was taken out the first time. What stays in unmet has neither row nor
  // reason.
  for (auto& [family, kinds, reason] : leftOut)
    for (std::string_view kind : Split(kinds, ' '))
      if (std::string name = std::string(family) + " " + std::string(kind); unmet.erase(name) == 0) met.insert(name);
  EXPECT_EQ(unmet, Kinds()) << "give them a row, or say above why nobody meets them";
  EXPECT_EQ(met, Kinds()) << "they have a row by now, and need no reason";
}
