// Rows that rules and windows name by number, and what the cells that they take apart must look like.
#include "data/baking/cell_forms.h"
#include "data/baking/sheets.h"
#include "data/baking/tables_bake.h"
#include "data/tables/cells.h"
#include "data/tables/sounds.h"
#include "data/tables/tables.h"
#include "data/tables/tuning.h"

namespace {
// The list of tuning values is a macro that calls PARAMETER for its entries. Defined this way, it
// leaves only row and form; undefining it afterwards lets another place expand the same list
// differently.
const std::pair<const char*, const char*> tuningValues[] = {
#define PARAMETER(name, row, form) {row, form},
    TUNING_VALUES
#undef PARAMETER
};
constexpr const char* soundsOfTheCode[] = {
#define SOUND(name, row) row,
    SOUNDS_OF_THE_CODE
#undef SOUND
};

// Other cells with more than one value; they may be empty.
const struct {
  // Several columns with one form are joined by ",", and the form is a word for Fits.
  const char *table, *columns, *form;
} cellForms[] = {
    {"Accessory", "UpgradePrice,UpgradeMaterial", "rewards"},
    {"Accessory", "Parameter1,Parameter2,Parameter3", "number"},
    {"BlackShop", "Rate,GoodsDrop", "numbers"},
    {"Buff", "ParamValue3,ParamValue5", "number"},
    {"ChestConfig", "Count", "range"},
    {"Dress", "CostBall", "rewards"},
    {"EquipSlot", "Type,Param1,Param2", "numbers"},
    {"Gift", "Reward", "rewards"},
    {"Item", "ParamValue", "number"},
    {"ItemUse", "RandPrice", "range"},
    {"Player", "UnlockValue", "number"},
    {"RewardOffer", "Reward", "rewards"},
    {"Skill", "BuffFigure", "numbers"},
    {"SkillRecipe", "Cost", "rewards"},
};

// Rows by their first column, "4-7" for all between; where a column is named, it must hold that value.
const struct {
  // Where only table and ids are given, column and value are null, and the row merely has to
  // exist.
  const char *table, *ids, *column, *value;
} namedRows[] = {
    {"Actor", "5002 5013 1010"},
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
    {"Skill", "5011 105207"},
};

// Spaces part the entries: "401-403 411" becomes 401, 402, 403 and 411. A single id is its own
// first and last, so it goes through the same loop.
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
  // Ids are compared as text, so "07" in a sheet isn't found as "7". The first match wins.
  for (size_t row = 0; row < sheet.rows.size(); row++)
    if (sheet.rows[row].cells[0] == id) return row;
  return {};
}

// An empty form demands only that the row exists. The value is tested even when it is empty,
// whereas the cells of cellForms may be empty.
void CheckParameter(Baker& baker, const std::string& key, const char* form) {
  const Sheet& sheet = SheetOf("Parameter");
  std::optional<size_t> row = FindRow(sheet, key);
  if (!row) RefuseTable(baker, "Parameter", "the rules read " + key);
  else if (*form && !Fits(sheet.Cell(*row, "Value"), form))
    Refuse(baker, "Parameter", *row, "Value", std::string("must be ") + form);
}

void CheckForms(Baker& baker) {
  for (auto [key, form] : tuningValues) CheckParameter(baker, key, form);
  for (auto& cells : cellForms) {
    const Sheet& sheet = SheetOf(cells.table);
    // Going through the sheet rather than the loaded rows keeps the cell's text and its row at
    // hand for the report.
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
      // A missing row has no place to point to, so the table as a whole is refused; a wrong value
      // is refused at its cell.
      if (!row) RefuseTable(baker, named.table, "the rules name the row " + id);
      else if (named.column && sheet.Cell(*row, named.column) != named.value)
        Refuse(baker, named.table, *row, named.column, "of this row it must be " + std::string(named.value));
    }
  for (const char* sound : soundsOfTheCode)
    if (!AudioCFG::items.ContainsKey(sound)) RefuseTable(baker, "Audio", "the code plays " + std::string(sound));
  // Counts along with the loaded heroes to give their place in the sheet, which relies on both
  // having the same order.
  size_t row = 0;
  for (const PlayerVo& hero : PlayerCFG::items) {
    // The count goes up inside the condition, so that the continue below can't skip it and shift
    // the places of later heroes.
    if (size_t place = row++; !Fits(hero.HeroSFX, "two")) {
      Refuse(baker, "Player", place, "HeroSFX", "must be the first and the last of his greetings");
      continue;
    }
    std::vector<std::string_view> ends = Split(hero.HeroSFX, '|');
    // Both ends count: "101|103" needs the sounds 101, 102 and 103. CheckReferences looks up only
    // the two ends, so a gap between them shows up here.
    for (uint32_t id = ToUInt(ends.front()); id <= ToUInt(ends.back()); id++)
      if (!AudioCFG::items.ContainsKey(std::to_string(id)))
        RefuseTable(baker, "Audio", "hero " + std::to_string(hero.Id) + " greets with " + std::to_string(id));
  }
}
}  // namespace

// The forms of the cells and the rows that are named are checked apart; CheckNamed tests the
// HeroSFX cell itself before it reads numbers from it.
void CheckNamedRows(Baker& baker) {
  CheckForms(baker);
  CheckNamed(baker);
}
