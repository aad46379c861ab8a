// The list of all tables, in the order in which they are read.
#pragma once
#include "data/table.h"

struct CfgFiles {
  static inline std::vector<BaseCFG*> files;

  static void Init();
  // Reads every table but the texts from the resources. Throws with the table's name when one is broken.
  static void ReadAll();
};
