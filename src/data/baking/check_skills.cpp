// The rules of skills, of elements and of the buffs between them.
#include "actors/buffs/buff_rules.h"
#include "core/services/animation_name.h"
#include "data/baking/rule_checks.h"
#include "data/tables/tuning.h"
#include "skills/skill_util.h"

namespace {
// element_amount_amount, each element once.
void CheckDamage(const std::string& damage, auto refuse) {
  // No damage at all is allowed. Otherwise "0_5_2|0_3_1" fails on its second entry, because "0"
  // counts as an element here and may also stand only once.
  if (damage.empty()) return;
  std::set<std::string_view> elements;
  for (std::string_view entry : Split(damage, '|')) {
    std::vector<std::string_view> parts = Split(entry, '_');
    if (parts.size() != 3 || !(IsElement(parts[0]) || parts[0] == "0"))
      refuse("BaseDamage", "\"" + std::string(entry) + "\" must be element_amount_amount");
    else if (!elements.insert(parts[0]).second)
      refuse("BaseDamage", "element " + std::string(parts[0]) + " is there twice");
  }
}

// The string_view makes this a comparison of text, not of pointers.
bool IsPose(std::string_view name) { return std::ranges::find(AnimationName::all, name) != AnimationName::all.end(); }
}  // namespace

void CheckSkills(Baker& baker) {
  // Collects the skills that a held combo or a dress sets off. It must be full before the rows are
  // walked, since each skill is looked up in it.
  std::set<uint32_t> atOnce;
  for (const SkillComboVo& combo : SkillComboCFG::items)
    if (combo.ComboType == ComboType::Held) atOnce.insert(combo.SkillId);
  for (const DressVo& dress : DressCFG::items) atOnce.insert(dress.TriggerSkillId);
  EachRow<SkillCFG>(baker, [&](const SkillVo& skill, auto refuse) {
    CheckDamage(skill.BaseDamage, refuse);
    size_t buffs = Split(skill.Buff, '|').size(), figures = Split(skill.BuffFigure, '|').size();
    // An empty BuffFigure passes with up to 8 buffs. Once it is filled, each buff needs its
    // figure: three buffs with "10|20" fail as 2 < 3, while spare figures pass.
    if (skill.BuffFigure.empty() ? buffs > 8 : figures < buffs) refuse("BuffFigure", "a figure for every buff");
    // Damage and buffs are checked above this return so that rows of type 0 get those checks too.
    if (skill.SkillType == 0) return;  // nobody casts it: things in rooms strike with its damage
    if (skill.DamageType < DamageType::All || skill.DamageType > DamageType::FriendsButCaster)
      refuse("DamageType", "1 to 5 say whom it hurts");
    const SkillTraits* traits = SkillUtil::TraitsOf(skill);
    // Leaving here keeps the checks below from reading through a null traits.
    if (!traits) return refuse("SkillType", "no class runs this SkillType and SkillSubType");
    if (traits->launches && !SkillUtil::HasBall(skill.SkillSubType)) refuse("SkillSubType", "nothing would fly");
    // When kinds is 0 the subtype has no range to keep. With kinds = 3, subtypes 1 to 3 pass and 0
    // or 4 is refused.
    if (traits->kinds && (skill.SkillSubType < 1 || skill.SkillSubType > traits->kinds))
      refuse("SkillSubType", "1 to " + Number(traits->kinds) + " say what it does");
    // Equal values pass: a foe may cast from exactly ShotRange.
    if (traits->aims && skill.Distance > skill.ShotRange)
      refuse("Distance", "foes would cast it from farther away than they can aim, ShotRange");
    if (atOnce.contains(skill.Id) && !traits->isInstant)
      refuse("SkillType", "this skill is cast without a release, which its type waits for");
  });
  EachRow<SkillLookCFG>(baker, [](const SkillLookVo& look, auto refuse) {
    // A pose needs two known animations, its own name and the same name with "_Ready"; an empty
    // Pose asks for neither.
    if (!look.Pose.empty() && !(IsPose(look.Pose) && IsPose(look.Pose + "_Ready")))
      refuse("Pose", "figures don't know " + look.Pose + " and " + look.Pose + "_Ready");
  });
}

void CheckElements(Baker& baker) {
  for (uint32_t element = 1; element <= 6; element++)
    for (uint32_t type : {AttributeConflictType::Weakness, AttributeConflictType::Immunity}) {
      // A missing pair has no row to blame, so it is reported against the table, once for each
      // element and type.
      bool found = false;
      for (const AttributeConflictVo& row : AttributeConflictCFG::items)
        found |= row.Atribute1 == element && row.Type == type;
      if (!found)
        RefuseTable(baker, "AttributeConflict", "element " + Number(element) + " has no row of type " + Number(type));
    }
  // The buff rows fill this map and the conflict rows read it, so the two passes can't change
  // places. When several buffs share a type, emplace keeps the group of the first.
  std::map<uint32_t, uint32_t> groupOfType;
  EachRow<BuffCFG>(baker, [&](const BuffVo& buff, auto refuse) {
    if (buff.Group == 0) refuse("Group", "0 would push out every other buff of group 0");
    if (!HasBuffRule(buff.Type)) refuse("Type", "no rule knows this type of buff");
    if (buff.RemoveType > RemoveBuffType::Awayls) refuse("RemoveType", "1 to 3 say when it ends");
    groupOfType.emplace(buff.Type, buff.Group);
  });
  EachRow<BuffConflictCFG>(baker, [&](const BuffConflictVo& row, auto refuse) {
    for (auto [column, type] : {std::pair{"BuffType1", row.BuffType1}, std::pair{"BuffType2", row.BuffType2}})
      if (!groupOfType.contains(type)) return refuse(column, "no buff is of this type");
    // Both types are known to be in the map by now, because the loop above leaves the lambda
    // otherwise; operator[] therefore never adds a made-up group 0.
    if (groupOfType[row.BuffType1] == groupOfType[row.BuffType2])
      refuse("BuffType2", "buffs that react can't share a group");
    // BuffId may stay 0 as long as the reaction replaces nothing.
    if (row.AreReplaced() && row.BuffId == 0) refuse("BuffId", "what do they become?");
  });
  // The highest level itself is included, and each gap is reported separately.
  for (uint32_t level = 1; level <= ParameterUInt(Tuning::HighestElementLevel); level++)
    if (!ZarnithLevelCFG::items.ContainsKey(level))
      RefuseTable(baker, "ZarnithLevel", "level " + Number(level) + " is missing");
}
