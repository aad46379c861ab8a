// The list of all tables, in the order in which they are read.
#pragma once
#include "data/tables/table.h"

struct CfgFiles {
  static inline std::vector<BaseCFG*> files;

  static void Init();
  static BaseCFG& Named(std::string_view name);
  static void Read(BaseCFG& table);  // in place of the rows it has
  // Reads every table but the texts from the resources. Throws with the table's name when one is broken.
  static void ReadAll();
};
