// The rules of actors: what their kinds and bosses expect of their skills, and what belongs to a hero.
#include <pugixml.hpp>

#include "actors/body/actor_data.h"
#include "data/baking/cell_forms.h"
#include "data/baking/rule_checks.h"
#include "monsters/monster_kinds.h"
#include "scene/npc_event_type.h"

namespace {
// What bosses expect of the skills at some positions.
struct BossDemand {
  std::set<uint32_t> monsterTypes;
  // Counted from 0 in the actor's Skills.
  std::set<size_t> positions;
  bool (*holds)(const SkillVo&);
  // Ends a sentence that CheckBosses begins with "skill" and its id, so it must start with a verb.
  const char* otherwise;
};
// What skills are, by their SkillType.
constexpr uint32_t plainAttack = 24, ambush = 302, secondAmbush = 303, fuse = 304, slimeJump = 20301, queensIce = 20402;
bool NeedsNoTarget(const SkillVo& skill) { return skill.SkillType != plainAttack; }
// One type of monster may stand in several entries, and all of them hold for it: 1020 has one
// demand on position 1 and another on position 2.
const BossDemand bossDemands[] = {
    {{1010}, {0, 1}, NeedsNoTarget, "is cast without a target"},
    {{1011, 1030, 1032, 1081}, {0}, NeedsNoTarget, "is cast without a target"},
    {{1080}, {0, 1, 2}, NeedsNoTarget, "is cast without a target"},
    {{1020, 1021, 9020},
     {1},
     [](const SkillVo& ice) { return ice.CD > 0 && ice.Duration > 2000; },
     "is the falling ice: it needs a CD, and lands after 2000 ms of its Duration"},
    {{1020, 1021},
     {2},
     [](const SkillVo& call) { return !call.SkillValue1 || MonsterGroupCFG::items.ContainsKey(call.SkillValue1); },
     "must name a monster group in SkillValue1"},
    {{1030, 1032},
     {1, 2},
     [](const SkillVo& strike) {
       return (strike.SkillType == ambush || strike.SkillType == secondAmbush) && strike.EventTime <= 990;
     },
     "must make him visible again and strike in time: type 302 or 303, EventTime up to 990"},
    {{1031}, {0}, [](const SkillVo& skill) { return skill.SkillType == fuse; }, "must be the fuse, type 304"},
};

// "1" to "4,5,6": every choice of up to three elements.
std::vector<std::string> ElementSets() {
  // Elements within a set rise, so "1,2" is made and "2,1" is not. That gives 6 single elements,
  // 15 pairs and 20 triples, 41 sets in all. Commands in SkillCombo must be written in the same
  // order to be found.
  std::vector<std::string> sets;
  for (char a = '1'; a <= '6'; a++) {
    sets.push_back({a});
    for (char b = char(a + 1); b <= '6'; b++) {
      sets.push_back({a, ',', b});
      for (char c = char(b + 1); c <= '6'; c++) sets.push_back({a, ',', b, ',', c});
    }
  }
  return sets;
}

// The places of the talents stand in their window.
size_t PlacesForTalents(const Baker& baker) {
  // The document must live until the parts are counted, since they are views into its text.
  pugi::xml_document window;
  window.load_string(baker.Read("Prefabs/GUI/SkillTreeView.xml").c_str());
  return Split(window.document_element().attribute("places").value(), '|').size();
}
}  // namespace

void CheckActors(Baker& baker) {
  EachRow<ActorCFG>(baker, [](const ActorVo& actor, auto refuse) {
    if (actor.Type > uint32_t(ActorType::MiniBoss)) refuse("Type", "0 to 7 say what he is");
    // Empty parts are passed over, so an empty cell means no element; "1,7" is refused for its 7.
    for (auto [column, elements] : {std::pair{"WeaknessAttribute", &actor.WeaknessAttribute},
                                    std::pair{"ImmuneAttribute", &actor.ImmuneAttribute}})
      for (std::string_view element : Split(*elements, ','))
        if (!element.empty() && !IsElement(element)) refuse(column, "elements are 1 to 6");
    if (actor.ResName.empty()) refuse("ResName", "without a figure nobody sees it");
    if (actor.MaxHp == 0) refuse("MaxHp", "without health it dies at once");
    if (actor.ColliderSize == 0) refuse("ColliderSize", "without a size nothing touches it");
    if (actor.MoveSpeed >= 4000) refuse("MoveSpeed", "from 4000 on it would run past every corner");
    if (!HasMonsterKind(actor.MonsterType)) refuse("MonsterType", "no class is named for this type of monster");
    const KindNeeds& needs = NeedsOfKind(actor.MonsterType);
    // An empty cell has to count as no skill, so it isn't left to Split.
    size_t skills = actor.Skills.empty() ? 0 : Split(actor.Skills, ',').size();
    if (skills < needs.skills)
      refuse("Skills", "monsters of this type use " + Number(needs.skills) + " skills by position");
    // Here the whole cell must be one element, where the loop above accepts a list.
    if (needs.oneWeakness && !IsElement(actor.WeaknessAttribute))
      refuse("WeaknessAttribute", "monsters of this type need exactly one");
    // A kind without a parameter form demands nothing; otherwise the form is a word that Fits
    // knows.
    if (needs.parameter && !Fits(actor.ParameterValue, needs.parameter))
      refuse("ParameterValue", "for monsters of this type it must be " + std::string(needs.parameter));
  });
}

void CheckBosses(Baker& baker) {
  EachRow<ActorCFG>(baker, [](const ActorVo& actor, auto refuse) {
    std::vector<std::string_view> skills = Split(actor.Skills, ',');
    for (const BossDemand& demand : bossDemands)
      for (size_t position : demand.positions) {
        // A list too short for the position is passed over, as CheckActors compares its length
        // with what the kind needs.
        if (!demand.monsterTypes.contains(actor.MonsterType) || position >= skills.size()) continue;
        // An id without a row in Skill is left to CheckReferences, which looks up all of an
        // actor's Skills.
        if (const SkillVo* skill = SkillCFG::items.Find(ToUInt(skills[position])); skill && !demand.holds(*skill))
          refuse("Skills", "skill " + Number(skill->Id) + " " + demand.otherwise);
      }
    // Boss and orb are tied by their ids alone: a boss in row 100 needs the orb in row 101, so
    // neither can be renumbered by itself.
    const ActorVo* next = ActorCFG::items.Find(actor.Id + 1);
    if (actor.MonsterType == MonsterType::World3Boss && (!next || next->MonsterType != MonsterType::World3BossBomb))
      refuse("Id", "the next id must be his orb, of the MonsterType 1031");
    if (ActorType type = ActorType(actor.Type);
        actor.MonsterType == MonsterType::World6Boss && type != ActorType::Boss && type != ActorType::Boss2)
      refuse("Type", "a twin is of type 2 or 6");
  });
  EachRow<SkillCFG>(baker, [](const SkillVo& skill, auto refuse) {
    // The two kinds keep the id of the following skill in different columns, and the jump needs
    // one only with SkillSubType 2. A 0 isn't taken for "none" here, unlike in the demand on the
    // skill that calls a monster group.
    if (skill.SkillType == queensIce && !SkillCFG::items.ContainsKey(skill.SkillValue1))
      refuse("SkillValue1", "the skill that follows");
    if (skill.SkillType == slimeJump && skill.SkillSubType == 2 && !SkillCFG::items.ContainsKey(skill.SkillValue2))
      refuse("SkillValue2", "the skill that follows");
  });
}

// A hero's id leads to rows in several tables: hero 3 needs row 3 in Actor and EquipSlot, dress
// 3001 and Npc 1003. A new hero therefore needs all of them at once.
void CheckHeroes(Baker& baker) {
  EachRow<PlayerCFG>(baker, [](const PlayerVo& hero, auto refuse) {
    if (!ActorCFG::items.ContainsKey(hero.Id)) refuse("Id", "a hero needs a row in Actor");
    if (!EquipSlotCFG::items.ContainsKey(hero.Id)) refuse("Id", "a hero needs a row in EquipSlot");
    if (!DressCFG::items.ContainsKey(hero.Id * 1000 + 1))
      refuse("Id", "a hero needs the dress " + Number(hero.Id * 1000 + 1));
    // EventValue is compared as text, so for hero 3 it must be exactly "3".
    const NpcVo* npc = NpcCFG::items.Find(hero.Id + 1000);
    if (!npc || NpcEventType(npc->EventType) != NpcEventType::UnLockAvatar || npc->EventValue != Number(hero.Id))
      refuse("Id", "a hero needs the row " + Number(hero.Id + 1000) + " in Npc, with EventType 1 and the hero's id");
    if (hero.UnlockType > HeroPrice::ElementEnergy) refuse("UnlockType", "heroes in packs can't be sold");
    // Commands for holding an element and for casting are gathered apart. A combo of another type
    // than Held counts only if its Switch is set.
    std::set<std::string> held, cast;
    for (const SkillComboVo& combo : SkillComboCFG::items)
      if (combo.Career == hero.Id && (combo.ComboType == ComboType::Held || combo.Switch))
        (combo.ComboType == ComboType::Held ? held : cast).insert(combo.Command);
    // A single element needs both a held and a cast skill, pairs and triples only a cast one: 6
    // commands for holding and 41 for casting.
    for (const std::string& set : ElementSets()) {
      if (set.size() == 1 && !held.contains(set)) refuse("Id", "no skill in SkillCombo for holding element " + set);
      if (!cast.contains(set)) refuse("Id", "no skill in SkillCombo for the elements " + set);
    }
  });
  EachRow<EquipSlotCFG>(baker, [](const EquipSlotVo& slots, auto refuse) {
    for (auto [column, cell] :
         {std::pair{"Type", &slots.Type}, std::pair{"Param1", &slots.Param1}, std::pair{"Param2", &slots.Param2}})
      if (Split(*cell, '|').size() != 5) refuse(column, "five entries, one per slot");
  });
}

void CheckDresses(Baker& baker) {
  EachRow<DressCFG>(baker, [](const DressVo& dress, auto refuse) {
    if (dress.Element > 6) refuse("Element", "elements are 1 to 6, 0 is none");
    // Without an element the trigger isn't looked at, so the dress may leave it at whatever value
    // it has.
    if (dress.Element &&
        (dress.TriggerSkillType < DressTrigger::VictimAtHit || dress.TriggerSkillType > DressTrigger::HeroAtHit))
      refuse("TriggerSkillType", "1 or 4 at a hit, 2 at an attack, 3 when its element is held");
  });
}

void CheckTalents(Baker& baker) {
  // Fewer talents than places are fine; one more would have no place in the window.
  if (size_t places = PlacesForTalents(baker); TalentNodeCFG::items.size() > places)
    RefuseTable(baker, "TalentNode", "SkillTreeView has places for " + Number(places) + " talents");
  // Lives outside of the row check to count across rows. Ids 1, 2, 4 are refused at the third row,
  // which should have been 3.
  uint32_t position = 0;
  EachRow<TalentNodeCFG>(baker, [&](const TalentNodeVo& node, auto refuse) {
    if (node.Id != ++position) refuse("Id", "this is row " + Number(position) + ", so its id must be that");
    // A talent with MaxLevel 3 needs levels 1, 2 and 3 in TalentTree; there is no demand for a
    // level 0.
    for (uint32_t level = 1; level <= node.MaxLevel; level++)
      if (!TalentTreeCFG::items.ContainsKey(TableKey(node.Id, level)))
        refuse("MaxLevel", "TalentTree lacks level " + Number(level));
  });
  // With as many rows as points, finding each number from 1 to the count proves that there are no
  // gaps: rows 1, 2, 4 make three, and 3 is missing.
  for (uint32_t point = 1; point <= TalentPointCFG::items.size(); point++)
    if (!TalentPointCFG::items.ContainsKey(point))
      RefuseTable(baker, "TalentPoint", "point " + Number(point) + " is missing");
  uint32_t heroLevel = 0;
  EachRow<PlayerLevelCFG>(baker, [&](const PlayerLevelVo& row, auto refuse) {
    if (row.Level != ++heroLevel) refuse("Level", "this is row " + Number(heroLevel) + ", and rows count as levels");
    if (row.Exp == 0) refuse("Exp", "a level that costs nothing would never end");
  });
}
