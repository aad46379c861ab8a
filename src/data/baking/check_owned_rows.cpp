// Saves hold ids, positions and levels. Where the tables of a later release lacked one of them, players would lose it,
// or find another thing in its place.
#include "data/baking/sheets.h"
#include "data/baking/tables_bake.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "engine/prefab.h"

namespace {
// Written by NoteOwnedRows and read by CheckOwnedRows and CheckTrinkets, with a table, an id and a
// level on a line, parted by tabs. All three must agree on that layout.
constexpr const char* listFile = "Config/OwnedRows.txt";

// Whose rows players own, by which column, and which one holds how far they may get with it.
const struct {
  // Null where a row has no levels; its highest level then stays 0.
  const char *table, *id, *level = nullptr;
} ownedTables[] = {{"Player", "Id"},
                   {"PlayerLevel", "Level"},
                   {"Dress", "Id"},
                   {"Weapon", "Id"},
                   {"WeaponAttr", "AttrType"},
                   {"Accessory", "Id", "Level"},
                   {"TalentTree", "Id", "TalentLevel"},
                   {"TalentPoint", "Id"},
                   {"SkillRecipe", "Id"},
                   {"ChestSlot", "Id"},
                   {"RewardOffer", "Id"},
                   {"Item", "Id"},
                   {"ItemUse", "Id"}};

using OwnedRow = std::pair<std::string, uint32_t>;  // table and id
using OwnedRows = std::map<OwnedRow, uint32_t>;     // to the highest level

// Rows of one id become a single entry with their highest level: a trinket with rows for levels 0,
// 1 and 2 is noted once, at 2.
OwnedRows RowsOfToday() {
  OwnedRows rows;
  for (auto& owned : ownedTables) {
    const Sheet& sheet = SheetOf(owned.table);
    for (size_t row = 0; row < sheet.rows.size(); row++) {
      // Looking the key up creates it at 0, which is also how ids without levels get in.
      uint32_t& highest = rows[{owned.table, ToUInt(sheet.Cell(row, owned.id))}];
      if (owned.level) highest = std::max(highest, ToUInt(sheet.Cell(row, owned.level)));
    }
  }
  // Languages come from the enum, not from a sheet. The lookup alone adds the entry.
  for (uint32_t language = 0; language < uint32_t(Language::Max); language++) rows[{"Language", language}];
  return rows;
}
}  // namespace

void CheckOwnedRows(Baker& baker) {
  OwnedRows rows = RowsOfToday();
  const std::string list = baker.Read(listFile);
  // Nothing to compare would look like success, so an empty list is itself reported.
  if (list.empty()) baker.Report(listFile, 1, 1, "players own rows: bring back the list of the last release");
  int number = 0;
  for (std::string_view line : Split(list, '\n')) {
    // Counted before blank lines are skipped, so that reports name the true line of the file.
    number++;
    if (line.empty()) continue;
    std::vector<std::string_view> cells = Split(line, '\t');
    uint32_t id = 0, level = 0;
    // A broken line is reported and left out, and the lines after it are still compared.
    if (cells.size() != 3 || !ParseField(std::string(cells[1]), id) || !ParseField(std::string(cells[2]), level)) {
      baker.Report(listFile, number, 1, "a table, an id and a level, with tabs between, are wanted");
      continue;
    }
    auto refuse = [&](const std::string& what) {
      baker.Report(listFile, number, 1, std::string(cells[0]) + ": " + what);
    };
    // Only losses count: a listed row must still exist and reach at least its listed level. Level
    // 3 in the list and 2 today is refused; new rows and higher levels pass.
    auto row = rows.find({std::string(cells[0]), id});
    std::string name = "the row " + std::to_string(id);
    if (row == rows.end()) refuse("players may own " + name + ": keep it, and only stop giving it");
    else if (row->second < level)
      refuse("players may have " + name + " at level " + std::to_string(level) + ": keep it");
  }
}

// Replaces the whole list with the rows of today, so whatever is missing now is no longer guarded
// afterwards. The map keeps the lines sorted, which leaves small differences between two lists.
void NoteOwnedRows(const Baker& baker) {
  std::string list;
  for (auto& [row, level] : RowsOfToday())
    list += row.first + "\t" + std::to_string(row.second) + "\t" + std::to_string(level) + "\n";
  Baker(baker.assets, baker.assets).Write(listFile, list);
}
