// Fills a table from a few lines: column names, then rows. Cells are separated by spaces, "-" is an empty one.
//
//   FillTable<BuffCFG>(R"(
//     Id     Type  Duration
//     10101  101   4000)");
#pragma once
#include <sstream>

#include "data/tables/cfg_files.h"

inline void FillTable(BaseCFG& table, const std::string& text) {
  table.Clear();
  std::istringstream lines(text);
  std::vector<size_t> columns;
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    std::vector<std::string> row;
    for (std::string word; words >> word;) row.push_back(word == "-" ? "" : word);
    if (row.empty()) continue;
    if (!columns.empty()) {
      table.AddRow(columns, {row.begin(), row.end()});
      continue;
    }
    std::vector<std::string> names = table.ColumnNames();
    for (const std::string& name : row) {
      auto found = std::find(names.begin(), names.end(), name);
      if (found == names.end()) throw std::invalid_argument(std::string(table.Name()) + " has no column " + name);
      columns.push_back(size_t(found - names.begin()));
    }
  }
}

template <class CFG>
void FillTable(const std::string& text) {
  FillTable(CfgFiles::Named(CFG::Name()), text);
}
