/*
 * Turns the text of table cells into column values, and the text of a COLUMNS list into column
 * names.
 */
#include "data/tables/table.h"

#include "data/tables/cells.h"

// An empty cell counts as 0 and doesn't reach the number parser.
void ParseCell(uint32_t& value, std::string_view text) { value = text.empty() ? 0 : ToUInt(text); }
void ParseCell(int32_t& value, std::string_view text) { value = text.empty() ? 0 : ToInt(text); }
void ParseCell(std::string& value, std::string_view text) { value = text; }

std::vector<std::string> SplitColumnNames(std::string_view names) {
  std::vector<std::string> columns;
  // The names are the macro's arguments as text: "Id, Name" splits into "Id" and " Name", and the
  // blank has to go. A piece of nothing but blanks makes substr throw.
  for (std::string_view name : Split(names, ',')) columns.emplace_back(name.substr(name.find_first_not_of(' ')));
  return columns;
}
