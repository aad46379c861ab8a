/*
 * Keeps one list of the table singletons and fills them from the resources under Config/. Init
 * must run first, because Named and ReadAll walk the list it builds. ReadAll passes the tables to
 * Read one by one, and the first failure ends the loop with an exception that carries the table's
 * path.
 */
#include "data/tables/cfg_files.h"

#include "data/tables/tables.h"
#include "engine/storage/resources.h"

void CfgFiles::Init() {
  files = {
      &AccessoryCFG::Instance(),
      &ActionCFG::Instance(),
      &ActionStatesCFG::Instance(),
      &ActivityCFG::Instance(),
      &ActorCFG::Instance(),
      &AltarCFG::Instance(),
      &AttributeConflictCFG::Instance(),
      &AttrNameCFG::Instance(),
      &AudioCFG::Instance(),
      &BlackShopCFG::Instance(),
      &BlessBuffCFG::Instance(),
      &BuffCFG::Instance(),
      &BuffAttributeCFG::Instance(),
      &BuffConflictCFG::Instance(),
      &CardRewardCFG::Instance(),
      &ChargeCFG::Instance(),
      &ChestConfigCFG::Instance(),
      &ChestSlotCFG::Instance(),
      &DailySignCFG::Instance(),
      &DressCFG::Instance(),
      &DropCFG::Instance(),
      &DropBossCFG::Instance(),
      &ZarnithLevelCFG::Instance(),
      &ElementSortCFG::Instance(),
      &EnvironmentCFG::Instance(),
      &EquipSlotCFG::Instance(),
      &GiftCFG::Instance(),
      &HeroNameCFG::Instance(),
      &ItemCFG::Instance(),
      &ItemUseCFG::Instance(),
      &LanguageCFG::Instance(),
      &LevelCFG::Instance(),
      &LevelRewardCFG::Instance(),
      &MapItemCFG::Instance(),
      &MapItemStateCFG::Instance(),
      &MonsterBookCFG::Instance(),
      &MonsterGroupCFG::Instance(),
      &MutiModeConfigCFG::Instance(),
      &NotificationCFG::Instance(),
      &NpcCFG::Instance(),
      &ParameterCFG::Instance(),
      &PassiveSkillCFG::Instance(),
      &PlayerCFG::Instance(),
      &PlayerLevelCFG::Instance(),
      &RankRewardCFG::Instance(),
      &RewardOfferCFG::Instance(),
      &SceneCFG::Instance(),
      &SceneItemParameterCFG::Instance(),
      &ShopCFG::Instance(),
      &SkillCFG::Instance(),
      &SkillComboCFG::Instance(),
      &SkillFeatureCFG::Instance(),
      &SkillRecipeCFG::Instance(),
      &TalentNodeCFG::Instance(),
      &TalentPointCFG::Instance(),
      &TalentTreeCFG::Instance(),
      &WeaponCFG::Instance(),
      &WeaponAttrCFG::Instance(),
      &WorldCFG::Instance(),
      &WorldBossCFG::Instance(),
      &WorldLevelCFG::Instance(),
      &WorldMapResCFG::Instance(),
      &SkillLookCFG::Instance(),
      &DropHuntCFG::Instance(),
  };
}

// Compares names one after another. Before Init the list is empty, so every name throws.
BaseCFG& CfgFiles::Named(std::string_view name) {
  for (BaseCFG* table : files)
    if (table->Name() == name) return *table;
  throw std::out_of_range("there is no table " + std::string(name));
}

void CfgFiles::Read(BaseCFG& table) {
  std::string path = std::string("Config/") + table.Name();
  std::optional<std::string> bytes = ReadResource(path);
  // Checked before Clear, so a missing file leaves the table's rows as they were.
  if (!bytes) throw std::runtime_error(path + " is missing");
  try {
    // The reader only views the bytes, which therefore have to stay alive until the table has been
    // read.
    BinaryReader reader(*bytes);
    table.Clear();
    table.Read(reader);
  } catch (const std::exception& error) {
    // Puts the path before the reader's message, which doesn't know the table: "Config/Buff: the
    // file is cut short".
    throw std::runtime_error(path + ": " + error.what());
  }
}

void CfgFiles::ReadAll() {
  // The texts have one file per language, which NewLanguageCFG::Load reads. LanguageCFG is still
  // in the list, so Named finds it.
  for (BaseCFG* table : files)
    if (table != &LanguageCFG::Instance()) Read(*table);
}
