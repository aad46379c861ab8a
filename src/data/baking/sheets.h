// The tables as people write them, kept while baking so that a check can point at a cell.
#pragma once
#include "data/tables/table.h"
#include "engine/bake/baker.h"

struct SheetRow {
  std::string file;
  int line = 0;
  std::vector<std::string> cells;  // by the table's columns; what the file doesn't name is empty
  std::vector<int> places;         // where each cell begins in its line
};

struct Sheet {
  std::vector<std::string> columns;
  std::vector<SheetRow> rows;  // in the order of the table's items

  size_t Column(std::string_view name) const;
  const std::string& Cell(size_t row, std::string_view column) const { return rows[row].cells[Column(column)]; }
};

// Reads assets/Config into the tables and their sheets.
void ReadSheets(Baker& baker);
const Sheet& SheetOf(const std::string& table);

// Cells split at tabs, with the place of each in its line.
struct SplitLine {
  std::vector<std::string_view> cells;
  std::vector<int> places;
  explicit SplitLine(std::string_view line);
};

// Points at a cell and says what is wrong with it.
void Refuse(Baker& baker, const std::string& table, size_t row, std::string_view column, const std::string& fault);
void Await(Baker& baker, const std::string& table, size_t row, std::string_view column, const std::string& fault);
// For faults of a whole table.
void RefuseTable(Baker& baker, const std::string& table, const std::string& fault);
