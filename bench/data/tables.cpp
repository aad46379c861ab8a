// Reading all tables and one language at the start, which should take less than 50 ms on a phone, and finding rows.
#include <benchmark/benchmark.h>

#include "data/tables/cfg_files.h"
#include "data/tables/language_manager.h"
#include "data/tables/tables.h"

namespace {
void ReadEverything() {
  CfgFiles::Init();
  for (BaseCFG* table : CfgFiles::files) table->Clear();
  CfgFiles::ReadAll();
  NewLanguageCFG::language = Language::Max;
  NewLanguageCFG::Load(Language::TAI);
}

void ReadTablesAndTexts(benchmark::State& state) {
  for (auto _ : state) ReadEverything();
}
BENCHMARK(ReadTablesAndTexts)->Unit(benchmark::kMillisecond);

void FindRows(benchmark::State& state) {
  ReadEverything();
  for (auto _ : state) {
    benchmark::DoNotOptimize(&SkillCFG::items[101001]);
    benchmark::DoNotOptimize(&ParameterCFG::items["190"]);
    benchmark::DoNotOptimize(&AccessoryCFG::items[TableKey(40101, 3)]);
  }
}
BENCHMARK(FindRows);
}  // namespace

BENCHMARK_MAIN();
