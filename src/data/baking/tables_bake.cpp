#include "data/baking/tables_bake.h"

#include "data/baking/sheets.h"
#include "data/tables/cfg_files.h"
#include "data/tables/language_manager.h"

namespace {
bool allRowsRead;
}

void BakeTables(Baker& baker) {
  size_t problemsBefore = baker.Problems().size();
  ReadSheets(baker);
  allRowsRead = baker.Problems().size() == problemsBefore;
  for (BaseCFG* table : CfgFiles::files)
    if (table != &LanguageCFG::Instance()) baker.Write(std::string("Config/") + table->Name(), table->Write());
}

void CheckTables(Baker& baker) {
  if (!allRowsRead) return;  // a row that is missing would cause a flood of others that miss it
  CheckReferences(baker);
  CheckRules(baker);
  CheckNamedRows(baker);
  CheckSceneItems(baker);
  CheckOwnedRows(baker);
}
