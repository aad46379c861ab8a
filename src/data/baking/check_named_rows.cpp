// Rows that rules and windows name by number, and what the cells that they take apart must look like.
#include "data/baking/cell_forms.h"
#include "data/baking/sheets.h"
#include "data/baking/tables_bake.h"
#include "data/tables/cells.h"
#include "data/tables/tables.h"

namespace {
// Tuning values that are more than a number.
const std::pair<const char*, const char*> parameterForms[] = {
    {"2", "numbers"},
    {"3 18 19 107", "damage"},
    {"5 6 7 8 9 10", "skill"},
    {"23 24 25 135", "buff|number"},
    {"60 70", "actors"},
    {"61 62 68 109 164 181 201 226 227", "buff"},
    {"82 165 233", "numbers"},
    {"88", "trinkets"},
    {"127", "item"},
    {"128 191", "drop"},
    {"159", "share"},
    {"163", "buff|buff"},
    {"166 192 193", "number|number|number"},
    {"175 176", "number|number"},
    {"180", "world"},
    {"259", "rewards"},
};
constexpr std::string_view plainParameters =
    "0 4 12 14 15 16 17 20 21 22 28 29 31 36 64 65 66 67 71 72 74 75 76 77 78 79 83 85 108 114 115 120 121 122 123 124 "
    "125 126 130 138 156 161 162 168 170 171 177 179 184 185 190 196 204 220 223 224 225 228 229 230 231 232 234 235 "
    "236 237 240 241 242 243 245 246 247 251 253 254 256 260";

// Other cells with more than one value; they may be empty.
const struct {
  const char *table, *columns, *form;
} cellForms[] = {
    {"Accessory", "UpgradePrice,UpgradeMaterial", "rewards"},
    {"ChestConfig", "Count", "range"},
    {"Dress", "CostBall", "rewards"},
    {"EquipSlot", "Type,Param1,Param2", "numbers"},
    {"Gift", "Reward", "rewards"},
    {"ItemUse", "RandPrice", "range"},
    {"RewardOffer", "Reward", "rewards"},
    {"SkillRecipe", "Cost", "rewards"},
};

// Rows by their first column, "4-7" for all between; where a column is named, it must hold that value.
const struct {
  const char *table, *ids, *column, *value;
} namedRows[] = {
    {"Actor", "5002 5013 1010"},
    {"Audio", "1002-1004 2001-2010 2012 2014-2016 2018 2020 2023-2028 2111-2116 2119 2128 2129 3009-3012"},
    {"Buff", "900 10804 20101 80101"},
    {"ChestSlot", "0-2", "ParaValue", "0"},
    {"Drop", "2009"},
    {"Item", "1 2 13", "Type", "1"},
    {"Item", "4", "Type", "11"},
    {"Item", "7", "Type", "14"},
    {"Item", "8 10"},
    {"Item", "11 12", "Type", "24"},
    {"Item", "101-104", "Type", "5"},
    {"Item", "401-403 411", "Type", "17"},
    {"Item", "20001-20006", "Type", "2"},
    {"Item", "50001-50009", "Type", "6"},
    {"Accessory", "40101 40201 40401-40405 42201"},
    {"Level", "1", "LevelNum", "4"},  // what a new player's first world has in any case
    {"Npc", "2009", "EventType", "10"},
    {"Npc", "2010 2017"},
    {"Shop", "2014 2015"},
    {"Skill", "5011 104206 104209 105207"},
};

std::vector<std::string> IdsIn(std::string_view text) {
  std::vector<std::string> ids;
  for (std::string_view part : Split(text, ' ')) {
    std::vector<std::string_view> ends = Split(part, '-');
    for (uint32_t id = ToUInt(ends.front()); id <= ToUInt(ends.back()); id++) ids.push_back(std::to_string(id));
  }
  return ids;
}

// The row's place in its sheet, or none.
std::optional<size_t> FindRow(const Sheet& sheet, const std::string& id) {
  for (size_t row = 0; row < sheet.rows.size(); row++)
    if (sheet.rows[row].cells[0] == id) return row;
  return {};
}

void CheckParameter(Baker& baker, const std::string& key, const char* form) {
  const Sheet& sheet = SheetOf("Parameter");
  std::optional<size_t> row = FindRow(sheet, key);
  if (!row) RefuseTable(baker, "Parameter", "the rules read " + key);
  else if (!Fits(sheet.Cell(*row, "Value"), form))
    Refuse(baker, "Parameter", *row, "Value", std::string("must be ") + form);
}

void CheckForms(Baker& baker) {
  for (auto [keys, form] : parameterForms)
    for (const std::string& key : IdsIn(keys)) CheckParameter(baker, key, form);
  for (const std::string& key : IdsIn(plainParameters)) CheckParameter(baker, key, "number");
  for (auto& cells : cellForms) {
    const Sheet& sheet = SheetOf(cells.table);
    for (std::string_view column : Split(cells.columns, ','))
      for (size_t row = 0; row < sheet.rows.size(); row++)
        if (const std::string& cell = sheet.Cell(row, column); !cell.empty() && !Fits(cell, cells.form))
          Refuse(baker, cells.table, row, column, std::string("must be ") + cells.form);
  }
}

void CheckNamed(Baker& baker) {
  for (auto& named : namedRows)
    for (const std::string& id : IdsIn(named.ids)) {
      const Sheet& sheet = SheetOf(named.table);
      std::optional<size_t> row = FindRow(sheet, id);
      if (!row) RefuseTable(baker, named.table, "the rules name the row " + id);
      else if (named.column && sheet.Cell(*row, named.column) != named.value)
        Refuse(baker, named.table, *row, named.column, "of this row it must be " + std::string(named.value));
    }
  for (const PlayerVo& hero : PlayerCFG::items) {
    std::vector<std::string_view> ends = Split(hero.HeroSFX, '|');
    for (uint32_t id = ToUInt(ends.front()); id <= ToUInt(ends.back()); id++)
      if (!AudioCFG::items.ContainsKey(std::to_string(id)))
        RefuseTable(baker, "Audio", "hero " + std::to_string(hero.Id) + " greets with " + std::to_string(id));
  }
}
}  // namespace

void CheckNamedRows(Baker& baker) {
  CheckForms(baker);
  CheckNamed(baker);
}
