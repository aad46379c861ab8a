/*
 * Decides whether the text of a cell has the shape that a word such as "range" or "buff|number"
 * asks for. Fits looks a single word up in a map of tests, and takes a joined form apart to call
 * itself for its parts. The tests build on IsNumber: lists are split at a mark and tested part by
 * part, and tests for ids then look the number up in a table. Those answers depend on what the
 * tables hold at the time of the call.
 */
#include "data/baking/cell_forms.h"

#include "data/tables/cells.h"
#include "data/tables/tables.h"

namespace {
// At most nine digits, so the value stays below 2^32; 4294967295 has ten and is refused too. An
// empty text or one with a sign is no number, while leading zeros pass.
bool IsNumber(std::string_view text) {
  return !text.empty() && text.size() < 10 &&
         std::all_of(text.begin(), text.end(), [](char c) { return c >= '0' && c <= '9'; });
}

// Whether every part of a text, split at a mark, passes.
bool All(std::string_view text, char mark, auto passes) {
  std::vector<std::string_view> parts = Split(text, mark);
  return std::all_of(parts.begin(), parts.end(), passes);
}

template <class CFG>
bool IsIn(std::string_view id) {
  // IsNumber comes first, so that ToUInt gets nothing but digits.
  return IsNumber(id) && CFG::items.ContainsKey(ToUInt(id));
}

bool AreNumbers(std::string_view text) {
  // The first mark found splits the whole text, so marks can't be mixed: "1,2,3" passes, but
  // "1,2|3" is split at "," and "2|3" is no number. Without a mark the text is tested as one
  // number.
  size_t mark = text.find_first_of("|,_");
  return All(text, mark == text.npos ? '|' : text[mark], IsNumber);
}

// The count is taken at "|" alone: "1,2" is a single part here and fails for two.
bool AreNumbers(std::string_view text, size_t count) { return Split(text, '|').size() == count && AreNumbers(text); }

bool IsOffset(std::string_view cell) {
  return Split(cell, '_').size() == 2 &&
         All(cell, '_', [](std::string_view part) { return IsNumber(part.starts_with('-') ? part.substr(1) : part); });
}

bool IsRange(std::string_view text) {
  // "2_5" and "3_3" pass, "5_2" doesn't. Both ends are known to be numbers before they are
  // compared.
  std::vector<std::string_view> ends = Split(text, '_');
  return ends.size() == 2 && AreNumbers(text) && ToUInt(ends[0]) <= ToUInt(ends[1]);
}

bool IsReward(std::string_view text) {
  std::vector<std::string_view> parts = Split(text, '_');
  return parts.size() == 2 && IsIn<ItemCFG>(parts[0]) && IsNumber(parts[1]) && parts[1] != "0";
}

bool IsShare(std::string_view text) {
  // Without a point the whole text is the part before it. "0.25" is tested as "0" and "25"; "1."
  // fails for its empty end, and "1.2.3" because "2.3" is no number.
  size_t point = std::min(text.find('.'), text.size());
  return IsNumber(text.substr(0, point)) && (point == text.size() || IsNumber(text.substr(point + 1)));
}

// Trinkets are keyed by id and level, and the row of level 0 stands for the whole trinket.
bool IsTrinket(std::string_view id) { return IsNumber(id) && AccessoryCFG::items.ContainsKey(TableKey(ToUInt(id), 0)); }

using Test = bool (*)(std::string_view);
const std::map<std::string_view, Test> tests = {
    {"number", IsNumber},
    {"numbers", AreNumbers},
    {"two", [](std::string_view text) { return AreNumbers(text, 2); }},
    {"six", [](std::string_view text) { return AreNumbers(text, 6); }},
    {"seven", [](std::string_view text) { return AreNumbers(text, 7); }},
    {"share", IsShare},
    {"range", IsRange},
    {"damage", [](std::string_view text) { return Split(text, '_').size() == 2 && AreNumbers(text); }},
    {"cells", [](std::string_view text) { return All(text, '|', IsOffset); }},
    {"buff", IsIn<BuffCFG>},
    {"buffs", [](std::string_view text) { return All(text, '|', IsIn<BuffCFG>); }},
    {"skill", IsIn<SkillCFG>},
    {"skills", [](std::string_view text) { return All(text, '_', IsIn<SkillCFG>); }},
    {"group", IsIn<MonsterGroupCFG>},
    {"row", IsIn<SceneItemParameterCFG>},
    {"item", IsIn<ItemCFG>},
    {"drop", IsIn<DropCFG>},
    {"world", IsIn<WorldCFG>},
    {"actors", [](std::string_view text) { return All(text, '|', IsIn<ActorCFG>); }},
    {"trinkets", [](std::string_view text) { return All(text, '|', IsTrinket); }},
    {"chests", [](std::string_view text) { return All(text, '|', IsIn<ChestConfigCFG>); }},
    {"rewards", [](std::string_view text) { return All(text, '|', IsReward); }},
};
}  // namespace

// A joined form wants as many parts as it has words: for "buff|number", "900|3" is tested as "900"
// and "3", while "900" alone fails. As "|" splits the value here, a list inside a joined form
// can't use that mark itself.
bool Fits(std::string_view value, std::string_view form) {
  std::vector<std::string_view> forms = Split(form, '|');
  if (forms.size() == 1) {
    auto test = tests.find(form);
    // An unknown word is a mistake in the caller's form, not in the cell, so it throws instead of
    // failing the value.
    if (test == tests.end()) throw std::invalid_argument("no form of cells is called " + std::string(form));
    return test->second(value);
  }
  std::vector<std::string_view> parts = Split(value, '|');
  // With unequal counts no part is tested, and the last line returns false.
  for (size_t i = 0; parts.size() == forms.size() && i < parts.size(); i++)
    if (!Fits(parts[i], forms[i])) return false;
  return parts.size() == forms.size();
}
