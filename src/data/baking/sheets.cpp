/*
 * Fills the tables from their tab-separated files and keeps every accepted row beside them as
 * text, with its file, line and the place of each cell. A sheet's rows stand in the order of the
 * table's items, so a check that finds a bad item can point at its cell by the row number alone.
 * ReadSheets must run before SheetOf, Refuse, Await and RefuseTable, which look sheets up by table
 * name. A faulty row is reported and left out, and reading goes on.
 */
#include "data/baking/sheets.h"

#include "data/tables/cells.h"
#include "data/tables/cfg_files.h"

namespace {
std::map<std::string, Sheet> sheets;

// "Config/Skill/World01.tsv" and "Config/Skill.tsv" belong to Skill.
std::string TableOfFile(const std::string& file) {
  // Drops the seven characters of "Config/". "Config/Skill/World01.tsv" leaves
  // "Skill/World01.tsv", cut at the slash; "Config/Skill.tsv" is cut at the dot.
  std::string name = file.substr(7);
  return name.substr(0, name.find_first_of("/."));
}

// Language is passed over, so a file of that name under Config is reported like an unknown table.
BaseCFG* FindTable(const std::string& name) {
  for (BaseCFG* table : CfgFiles::files)
    if (table->Name() == name && name != "Language") return table;
  return nullptr;
}

// One file of a table: a line with column names, then a row a line. A column whose name begins with # is a note.
class SheetFile {
 public:
  SheetFile(Baker& baker, const std::string& file, BaseCFG& table, Sheet& sheet)
      : baker(baker), file(file), table(table), sheet(sheet) {}

  void Read() {
    std::string text = baker.Read(file);
    for (std::string_view line : Split(text, '\n')) {
      number++;
      // With Windows line ends the carriage return would otherwise belong to the last cell or to
      // the last column's name.
      if (line.ends_with('\r')) line.remove_suffix(1);
      if (line.empty()) continue;
      // The first line that isn't empty is the header. ReadHeader adds an entry for each of its
      // cells, so columns is filled from then on.
      if (columns.empty()) ReadHeader(SplitLine(line));
      else ReadRow(SplitLine(line));
    }
  }

 private:
  // Marks a column of the file whose cells are skipped: a note, an unknown name or a repeated one.
  // It keeps its entry, so the cells after it still meet their own columns.
  static constexpr size_t note = SIZE_MAX;

  void ReadHeader(const SplitLine& header) {
    for (size_t i = 0; i < header.cells.size(); i++) {
      size_t column = header.cells[i].starts_with('#') ? note : sheet.Column(header.cells[i]);
      if (column == sheet.columns.size()) {
        baker.Report(file, number, header.places[i],
                     std::string(table.Name()) + " has no column \"" + std::string(header.cells[i]) + "\"");
        column = note;
      } else if (column != note && std::count(columns.begin(), columns.end(), column)) {
        baker.Report(file, number, header.places[i], "this column is there twice");
        column = note;
      }
      columns.push_back(column);
    }
  }

  void ReadRow(const SplitLine& line) {
    // Fewer cells than columns are allowed: those left off stay empty in the sheet and aren't
    // handed to AddRow.
    if (line.cells.size() > columns.size())
      return baker.Report(file, number, line.places[columns.size()], "more cells than columns");
    SheetRow row{file, number, std::vector<std::string>(sheet.columns.size()),
                 std::vector<int>(sheet.columns.size(), 1)};
    std::vector<size_t> numbers;
    std::vector<std::string_view> cells;
    std::vector<int> places;
    for (size_t i = 0; i < line.cells.size(); i++) {
      if (columns[i] == note) continue;
      // These three lists leave notes out and run in step, so the index in a CellError finds its
      // place. With the columns Id, #note and Type, the Type cell is 2 in the line but 1 here.
      numbers.push_back(columns[i]);
      cells.push_back(line.cells[i]);
      places.push_back(line.places[i]);
      row.cells[columns[i]] = line.cells[i];
      row.places[columns[i]] = line.places[i];
    }
    // Cell 0 is the table's first column wherever the file puts it, so this also catches a file
    // that doesn't name it.
    if (row.cells[0].empty())
      return baker.Report(file, number, row.places[0], sheet.columns[0] + " is empty, and the row goes by it");
    try {
      // The sheet gets its row only after the table has taken it; otherwise the two would fall out
      // of step and Refuse would point at a wrong line.
      table.AddRow(numbers, cells);
      sheet.rows.push_back(std::move(row));
    } catch (const CellError& error) {
      baker.Report(file, number, places[error.cell], error.what());
    } catch (const std::exception& error) {
      baker.Report(file, number, 1, error.what());
    }
  }

  Baker& baker;
  const std::string& file;
  BaseCFG& table;
  Sheet& sheet;
  int number = 0;
  std::vector<size_t> columns;  // of the file, as numbers of the table's
};
}  // namespace

SplitLine::SplitLine(std::string_view line) : cells(Split(line, '\t')) {
  int place = 1;
  for (std::string_view cell : cells) {
    places.push_back(place);
    // Places count bytes from 1, and the tab takes one: the cells "12" and "ab" begin at 1 and 4.
    place += int(cell.size()) + 1;
  }
}

// Gives columns.size() for an unknown name. ReadHeader compares with that; in Refuse and Await it
// makes at() throw.
size_t Sheet::Column(std::string_view name) const {
  return size_t(std::find(columns.begin(), columns.end(), name) - columns.begin());
}

void ReadSheets(Baker& baker) {
  CfgFiles::Init();
  sheets.clear();
  for (BaseCFG* table : CfgFiles::files) {
    table->Clear();
    // Each table gets a sheet even when it has no file, so SheetOf finds an empty one instead of
    // throwing.
    sheets[table->Name()].columns = table->ColumnNames();
  }
  for (const std::string& file : baker.Files("Config", ".tsv")) {
    BaseCFG* table = FindTable(TableOfFile(file));
    if (table) SheetFile(baker, file, *table, sheets[table->Name()]).Read();
    else baker.Report(file, 1, 1, "there is no table of this name");
  }
}

const Sheet& SheetOf(const std::string& table) { return sheets.at(table); }

void Refuse(Baker& baker, const std::string& table, size_t row, std::string_view column, const std::string& fault) {
  const Sheet& sheet = SheetOf(table);
  const SheetRow& place = sheet.rows.at(row);
  baker.Report(place.file, place.line, place.places.at(sheet.Column(column)), std::string(column) + ": " + fault);
}

void Await(Baker& baker, const std::string& table, size_t row, std::string_view column, const std::string& fault) {
  const Sheet& sheet = SheetOf(table);
  const SheetRow& place = sheet.rows.at(row);
  baker.Await(place.file, place.line, place.places.at(sheet.Column(column)), std::string(column) + ": " + fault);
}

void RefuseTable(Baker& baker, const std::string& table, const std::string& fault) {
  const Sheet& sheet = SheetOf(table);
  baker.Report(sheet.rows.empty() ? "Config/" + table + ".tsv" : sheet.rows.back().file,
               sheet.rows.empty() ? 1 : sheet.rows.back().line, 1, fault);
}
