/*
 * Checks a room's objects against their surroundings and returns the faults found. The object
 * tiles are first gathered from the layers with their cells. For each one, the cells it will use
 * must be walkable, and a trap that is worked by plates must share a number with at least one
 * plate in the room. Both rules read their details from the object's table row.
 */
#include "map/baking/room_objects.h"

#include "data/tables/world_tables.h"
#include "map/grid/cell_table.h"
#include "map/rooms/map_editor_item_type.h"
#include "scene/traps/trap_words.h"

namespace {
struct PlacedObject {
  LVector2 cell;
  Ptr<MapResourceItem> tile;
  const SceneItemParameterVo& Row() const { return SceneItemParameterCFG::items[tile->sceneItemValue]; }
};

std::vector<PlacedObject> ObjectsOf(const MapSceneAsset& asset) {
  std::vector<PlacedObject> objects;
  for (const MapLayerItem& layer : asset.layerItems)
    for (int i = 0; i < layer.posList.Count(); ++i) {
      Ptr<MapResourceItem> tile = layer.items[i];
      // A tile that names a row the table lacks is left out, so that Row() is not asked for it.
      bool lacksRow = tile->sceneItemValue && !SceneItemParameterCFG::items.ContainsKey(tile->sceneItemValue);
      if (tile->isObjectTile && !lacksRow)
        objects.push_back({{layer.posList[i] / cellsPerColumn, layer.posList[i] % cellsPerColumn}, tile});
    }
  return objects;
}

// Where it puts monsters, chests or goods.
List<LVector2> CellsInUse(const PlacedObject& object) {
  using enum MapEditorItemType;
  switch (object.tile->itemType) {
    case SceneTrapMonsterBall:
    case SceneTrapSwitch:
      return Trap::Offsets(object.Row().ParamValue3);
    case SceneTrapSkill:
      return Trap::Offsets(object.Row().ParamValue4);
    case SceneFuncAltar:
    case SceneFuncAltarStory:
    case SceneFuncBlackMarketStory:
      return {{-2, 0}, {2, 0}};
    case SceneFuncBlackMarket:
      return {{-2, -2}, {0, -2}, {2, -2}};
    default:
      return {};
  }
}

// One kind of plate and the kind it works. Their numbers stand in columns that differ from pair to
// pair, so the columns are kept as pointers to members, with the mark between two numbers.
struct PlatePair {
  MapEditorItemType plate, worked;
  std::string SceneItemParameterVo::*plateNumbers, SceneItemParameterVo::*workedNumbers;
  char mark;
};
const PlatePair platePairs[] = {
    {MapEditorItemType::SceneTrapBlowControl, MapEditorItemType::SceneTrapBlow, &SceneItemParameterVo::ParamValue1,
     &SceneItemParameterVo::ParamValue3, '_'},
    {MapEditorItemType::SceneTrapPoisonBucketController, MapEditorItemType::SceneTrapPoisonBucket,
     &SceneItemParameterVo::ParamValue3, &SceneItemParameterVo::ParamValue4, '|'},
    {MapEditorItemType::SceneTrapTriggerBlockController, MapEditorItemType::SceneTrapTriggerBlock,
     &SceneItemParameterVo::ParamValue2, &SceneItemParameterVo::ParamValue2, '|'}};

// Objects that no pair lists as worked need no plate. For the others one common number is enough:
// a trap with 3 and 7 is content with a plate for 7. One without numbers matches nothing and
// counts as lacking.
bool LacksPlate(const PlacedObject& object, const std::vector<PlacedObject>& all) {
  const PlatePair* pair = std::ranges::find(platePairs, object.tile->itemType, &PlatePair::worked);
  if (pair == std::end(platePairs)) return false;
  List<uint32_t> numbers = Trap::Numbers(object.Row().*pair->workedNumbers, pair->mark);
  // The whole room is searched, since a plate may lie in another layer than what it works.
  for (const PlacedObject& other : all)
    if (other.tile->itemType == pair->plate)
      for (uint32_t number : Trap::Numbers(other.Row().*pair->plateNumbers, pair->mark))
        if (numbers.Contains(number)) return false;
  return true;
}
}  // namespace

std::vector<RoomFault> CheckSurroundings(const MapSceneAsset& asset) {
  std::vector<RoomFault> faults;
  std::vector<PlacedObject> objects = ObjectsOf(asset);
  for (const PlacedObject& object : objects) {
    for (LVector2 offset : CellsInUse(object))
      if (!asset.walkableList.Contains(object.cell + offset))
        faults.push_back({object.cell + offset, object.tile->name + " needs this cell free"});
    if (LacksPlate(object, objects)) faults.push_back({object.cell, "no plate works " + object.tile->name});
  }
  return faults;
}
