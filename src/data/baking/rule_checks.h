// What the checks of rules between rows share, and those that stand in files of their own.
#pragma once
#include "data/baking/sheets.h"
#include "data/tables/cells.h"
#include "data/tables/tables.h"

void CheckActors(Baker& baker);
void CheckBosses(Baker& baker);
void CheckHeroes(Baker& baker);
void CheckDresses(Baker& baker);
void CheckTalents(Baker& baker);

void CheckSkills(Baker& baker);
void CheckElements(Baker& baker);

// Calls rule(row, refuse) for every row; refuse(column, fault) points at the cell.
template <class CFG, class Rule>
void EachRow(Baker& baker, Rule&& rule) {
  size_t number = 0;
  for (auto& row : CFG::items) {
    auto refuse = [&](const char* column, const std::string& fault) {
      Refuse(baker, CFG::Instance().Name(), number, column, fault);
    };
    rule(row, refuse);
    number++;
  }
}

inline std::string Number(uint64_t number) { return std::to_string(number); }
inline bool IsElement(std::string_view text) { return text.size() == 1 && text[0] >= '1' && text[0] <= '6'; }
