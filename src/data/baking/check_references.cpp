/*
 * Looks up the things that cells name: rows of other tables, texts, pictures, prefabs, rooms and
 * sounds. The list of references tells which columns name what, and CheckReference goes through it
 * entry by entry: NamesOf takes the names out of a cell, and each is sought in the first column of
 * another sheet or asked of the Baker. A missing asset goes to Await, a missing row or text to
 * Refuse. Pictures of items and shop goods are checked apart, because their folder depends on the
 * row.
 */
#include "data/baking/tables_bake.h"

#include "data/baking/sheets.h"
#include "data/tables/cells.h"

namespace {
// A column whose cells name something that must exist: rows of another table, or a kind that bake steps offer.
struct Reference {
  // One entry covers several columns of a table if they share both marks and target.
  const char* table;
  const char* columns;
  const char* marks;   // between entries, then between an entry's name and its count; "" for a single name
  const char* target;  // a table, or kind:folder
};

// The text behind the colon is put before the name as it stands, so it may end within a name: with
// "Sprite:MainTexture2/MultMode", a ModeId of 2 asks for "MainTexture2/MultMode2". Where an Id
// column is listed, rows of two tables share their ids, as dresses do with items.
const Reference references[] = {
    {"Accessory", "MapName,Desc", "", "Text"},
    {"Accessory", "TreasureMapIcon", "", "Sprite:ItemIcon/"},
    {"Accessory", "FxRes", "", "Prefab:Prefabs/Effects/"},
    {"Accessory", "UpgradePrice,UpgradeMaterial", "|_", "Item"},
    {"Actor", "Name", "", "Text"},
    {"Actor", "GetHitAudio,DieAudio,FallAudio", "", "Sound"},
    {"Actor", "KillerIcon", "", "Sprite:HeadIcon/"},
    {"Actor", "ResName", "", "Prefab:Prefabs/Avatar/"},
    {"Actor", "Skills", ",", "Skill"},
    {"Actor", "DeadSkill", "", "Skill"},
    {"Actor", "Drop", "|", "Drop"},
    {"Actor", "ImmuneBuff", "|", "Buff"},
    {"AttrName", "Desc", "", "Text"},
    {"Audio", "Value", "", "Sound"},
    {"BlackShop", "World", "", "World"},
    {"BlackShop", "GoodsDrop", ",", "Drop"},
    {"Buff", "Display1,Display2,Display3,ScrDisplay", "", "Prefab:Prefabs/Effects/"},
    {"BuffAttribute", "BuffId", ",", "Buff"},
    {"BuffConflict", "BuffId", "", "Buff"},
    {"ChestConfig", "ItemID", "|", "Item"},
    {"Dress", "Id", "", "Item"},
    {"Dress", "ActorId", "", "Actor"},
    {"Dress", "CostBall", "|_", "Item"},
    {"Dress", "UnlockDesc", "", "Text"},
    {"Dress", "TriggerSkillId", "", "Skill"},
    {"Dress", "ResName", "", "Prefab:Prefabs/Avatar/"},
    {"Dress", "BigIcon,TalkIcon,ShowIcon", "", "BigIcon"},
    {"Drop", "Reward", ",", "Item"},
    {"Drop", "ResName", "", "Prefab:Prefabs/Item/"},
    {"Drop", "BoxOpenEffect", "", "Prefab:Prefabs/Effects/"},
    {"DropBoss", "ActorId", "", "Actor"},
    {"DropBoss", "Reward", "|", "Drop"},
    {"DropHunt", "ActorId", "", "Actor"},
    {"DropHunt", "Reward", "|", "Drop"},
    {"Gift", "Reward", "|_", "Item"},
    {"Item", "Name,Description", "", "Text"},
    {"Item", "ItemRecources", "", "Prefab:Prefabs/Item/"},
    {"ItemUse", "Id", "", "Item"},
    {"LevelReward", "Name", "", "Text"},
    {"LevelReward", "Icon", "", "Sprite:ItemIcon/"},
    {"MonsterGroup", "Monsters", ",", "Actor"},
    {"MutiModeConfig", "Title,Desc", "", "Text"},
    {"MutiModeConfig", "ModeId", "", "Sprite:MainTexture2/MultMode"},
    {"Npc", "Icon", "", "BigIcon"},
    {"Npc", "DialogBg", "", "Sprite:MainTexture/"},
    {"Npc", "Bubble,Dialogue", "", "Text"},
    {"Player", "Dialogue", "", "Text"},
    {"Player", "HeroSFX", "|", "Audio"},
    {"RankReward", "RewardId", "", "Item"},
    {"RewardOffer", "ItemId", "", "Item"},
    {"RewardOffer", "Reward", "|_", "Item"},
    {"RewardOffer", "Desc", "", "Text"},
    {"Scene", "SceneResName", "", "Room:Multi/"},
    {"Scene", "StartMusic,LoopMusic", "", "Sound"},
    {"Shop", "LabelDesc,ShopName", "", "Text"},
    {"Skill", "Name,Description", "", "Text"},
    {"Skill", "SelfBuff,Buff", "|", "Buff"},
    {"Skill", "AimEffect,PreEffect,CastEffect,HitEffect,MissEffect,MainEffect,SubEffect,BombEffect", "",
     "Prefab:Prefabs/Effects/"},
    {"Skill", "MusicStart,MusicLoop,MusicOver,MusicHit", "", "Sound"},
    {"SkillCombo", "SkillId", "", "Skill"},
    {"SkillCombo", "Career", "", "Player"},
    {"SkillLook", "Id", "", "Skill"},
    {"SkillRecipe", "Id", "", "Item"},
    {"SkillRecipe", "Command", "", "ElementSort"},
    {"SkillRecipe", "Loot2", "", "Text"},
    {"SkillRecipe", "SkillId", "", "Skill"},
    {"SkillRecipe", "Cost", "|_", "Item"},
    {"TalentNode", "Name,Desc", "", "Text"},
    {"TalentNode", "Icon,IconDisable", "", "Sprite:ItemIcon/"},
    {"TalentNode", "PreUnlockIds", ",", "TalentNode"},
    {"TalentTree", "Id", "", "TalentNode"},
    {"Weapon", "Id", "", "Item"},
    {"WeaponAttr", "AttrType", "", "AttrName"},
    {"World", "StartMusic,LoopMusic,LoopPuzzle,BossStartMusic,BossLoopMusic", "", "Sound"},
    {"World", "DropKey", "", "Item"},
    {"World", "WorldName", "", "Text"},
    {"World", "WorldIcon", "", "BigIcon"},
    {"World", "ShowDrop", "|", "Accessory"},
    {"WorldBoss", "Id", "", "MonsterGroup"},
    {"WorldBoss", "WorldId", "", "World"},
    {"WorldLevel", "WorldId", "", "World"},
    {"WorldLevel", "Desc", "", "Text"},
    {"WorldLevel", "ChestPoor,ChestNormal,ChestRare", "", "Drop"},
    {"WorldLevel", "BattleRoom,EliteRoom", ",", "MonsterGroup"},
    {"WorldLevel", "BattleCage,EliteCage", "|,", "MonsterGroup"},
    {"WorldMapRes", "World", "", "World"},
    {"WorldMapRes", "ResName", "", "Room:"},
};

// The first column of a table, which is what others call its rows by.
std::set<std::string, std::less<>> NamesIn(const std::string& table) {
  // The comparison by std::less<> lets a string_view be looked up without a string being made for
  // it.
  std::set<std::string, std::less<>> names;
  for (const SheetRow& row : SheetOf(table).rows) names.insert(row.cells[0]);
  return names;
}

// What a cell names. A second mark splits further, except "_", behind which stands a count.
std::vector<std::string_view> NamesOf(std::string_view cell, const std::string& marks) {
  // Without marks the whole cell is one name, even if it holds a "," or "|".
  if (marks.empty()) return {cell};
  std::vector<std::string_view> names;
  for (std::string_view entry : Split(cell, marks[0])) {
    // With "|_", "1_50|4_2" names 1 and 4, and the counts are dropped. With "|,", "7,8|9" names 7,
    // 8 and 9. With a single mark each entry is a name.
    if (marks.size() == 1) names.push_back(entry);
    else if (marks[1] == '_') names.push_back(Split(entry, '_')[0]);
    else
      for (std::string_view part : Split(entry, marks[1])) names.push_back(part);
  }
  return names;
}

void CheckReference(Baker& baker, const Reference& reference) {
  const Sheet& sheet = SheetOf(reference.table);
  std::string target = reference.target, folder;
  // "Sprite:ItemIcon/" becomes the target "Sprite" and the folder "ItemIcon/". The folder must be
  // copied out before the target is cut short at the colon.
  if (size_t colon = target.find(':'); colon != target.npos) {
    folder = target.substr(colon + 1);
    target.resize(colon);
  }
  // A new kind of asset in the references has to be added here too; otherwise its name would be
  // taken for that of a sheet.
  bool isAsset =
      target == "Prefab" || target == "Sprite" || target == "BigIcon" || target == "Room" || target == "Sound";
  // Whatever is neither an asset nor a text is a table, ElementSort included.
  bool isTable = !isAsset && target != "Text";
  // Gathered once for the entry, before its cells are gone through.
  auto rows = isTable ? NamesIn(target) : std::set<std::string, std::less<>>();
  std::set<std::string> told;  // each missing name once
  for (std::string_view column : Split(reference.columns, ','))
    for (size_t row = 0; row < sheet.rows.size(); row++)
      for (std::string_view name : NamesOf(sheet.Cell(row, column), reference.marks)) {
        // Both an empty name and "0" mean that nothing is named, for assets as well as for rows.
        if (name.empty() || name == "0") continue;
        std::string path = folder + std::string(name);
        // Texts have no folder, so the Baker is asked for them by the bare name.
        if (isTable ? rows.contains(name) : baker.Has(target, path)) continue;
        // Only the first cell with a missing name is reported, over all columns of the entry.
        // Await and Refuse take the same arguments, which is why the choice between them can stand
        // in place of the function's name.
        if (!told.insert(path).second) continue;
        (isAsset ? Await : Refuse)(baker, reference.table, row, column, "there is no " + target + " " + path);
      }
}

// An item's pictures: heads of heroes have an atlas of their own.
void CheckItemIcons(Baker& baker) {
  const Sheet& items = SheetOf("Item");
  for (size_t row = 0; row < items.rows.size(); row++)
    for (const char* column : {"ItemIcon", "DropIcon"}) {
      // The type is compared as the text of the cell. Empty cells aren't passed over as in
      // CheckReference, so an item needs both pictures.
      std::string path = (items.Cell(row, "Type") == "9" ? "HeadIcon/" : "ItemIcon/") + items.Cell(row, column);
      if (!baker.Has("Sprite", path)) Await(baker, "Item", row, column, "there is no Sprite " + path);
    }
}

// Two goods have pictures outside of the atlas.
void CheckShopPictures(Baker& baker) {
  const Sheet& shop = SheetOf("Shop");
  for (size_t row = 0; row < shop.rows.size(); row++) {
    const std::string &id = shop.Cell(row, "ShopId"), &image = shop.Cell(row, "Image");
    // CheckNamedRows demands the same two ids in Shop, so a change of them concerns both places.
    bool isLoose = id == "2014" || id == "2015";
    // A picture may be in either of two places, and is awaited only if neither has it. The head
    // icons are tried for all goods, whatever they sell.
    if (!baker.Has("Sprite", (isLoose ? "Icons/" : "ItemIcon/") + image) && !baker.Has("Sprite", "HeadIcon/" + image))
      Await(baker, "Shop", row, "Image", "there is no Sprite " + image);
  }
}
}  // namespace

void CheckReferences(Baker& baker) {
  for (const Reference& reference : references) CheckReference(baker, reference);
  CheckItemIcons(baker);
  CheckShopPictures(baker);
}
