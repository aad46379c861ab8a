// Texts of one language, by text key.
#pragma once
#include "data/table.h"

struct LanguageVo {
  std::string Id, Content;
  COLUMNS(Id, Content)
};
class LanguageCFG : public Table<"Language", LanguageVo, &LanguageVo::Id> {};
