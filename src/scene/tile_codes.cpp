// Which class runs the object of a tile code. Lasting ice is no object of this kind: the room lays it as a sheet.
#include "scene/items/drop_explosive_stone.h"
#include "scene/items/ice_items.h"
#include "scene/shops/scene_func_altar.h"
#include "scene/shops/scene_func_black_market.h"
#include "scene/traps/element_traps.h"
#include "scene/traps/grounds.h"
#include "scene/traps/movers.h"
#include "scene/traps/nests.h"
#include "scene/traps/plates.h"
#include "scene/traps/timed_traps.h"
#include "scene/traps/triggered_traps.h"

namespace {
// Wraps construction in a function, because the address of a constructor cannot be taken. Every
// instance has the same signature whatever T is, and that lets the table below hold plain function
// pointers. T must derive from SceneItemBase and be constructible from a room, or its entry does
// not compile.
template <class T>
Ptr<SceneItemBase> MakeSceneItem(Ptr<MapRoom> room) {
  // The object gets nothing but its room here. Its row and position come through SetItemData,
  // which is a separate step after creation.
  return Make<T>(room);
}

using TileCode = MapEditorItemType;
// For SceneFuncAltar, for example, the lookup yields MakeSceneItem<SceneFuncAltar>, and calling
// that with a room makes the object. A code whose object needs no behaviour of its own maps to
// SceneItemBase, as the decoration, the hot ground and the food do. Each code may stand here once:
// a map keeps a single entry per key, so a second one would be lost without an error. The table is
// filled during static initialization, so initializers of globals in other source files must not
// count on it.
const std::map<TileCode, Ptr<SceneItemBase> (*)(Ptr<MapRoom>)> sceneItemClasses = {
    {TileCode::SceneItemStone, MakeSceneItem<SceneItemStone>},
    {TileCode::SceneItemWooden, MakeSceneItem<SceneItemWooden>},
    {TileCode::SceneItemGrass, MakeSceneItem<SceneItemGrass>},
    {TileCode::SceneItemBomb, MakeSceneItem<SceneItemBomb>},
    {TileCode::SceneItemDeco, MakeSceneItem<SceneItemBase>},
    {TileCode::SceneItemStoneIce, MakeSceneItem<SceneItemStoneIce>},
    {TileCode::SceneItemGrassIce, MakeSceneItem<SceneItemGrassIce>},
    {TileCode::SceneItemBreakItem, MakeSceneItem<SceneItemBreakItem>},
    {TileCode::SceneItemBombIce, MakeSceneItem<SceneItemBombIce>},
    {TileCode::SceneItemDropStone, MakeSceneItem<DropStone>},
    {TileCode::SceneItemDropExplosiveStone, MakeSceneItem<DropExplosiveStone>},  // from a tile it only lies there
    {TileCode::SceneTrapPoisonGrass, MakeSceneItem<SceneTrapPoisonGrass>},
    {TileCode::SceneTrapFireGround, MakeSceneItem<SceneTrapFireGround>},
    {TileCode::SceneTrapHotGround, MakeSceneItem<SceneItemBase>},
    {TileCode::SceneTrapDamageCacti, MakeSceneItem<SceneTrapDamageCacti>},
    {TileCode::SceneTrapDrop, MakeSceneItem<SceneTrapDrop>},
    {TileCode::SceneTrapMoveSand, MakeSceneItem<SceneTrapMoveSand>},
    {TileCode::SceneTrapSnake, MakeSceneItem<SceneTrapSnake>},
    {TileCode::SceneTrapSediment, MakeSceneItem<SceneTrapSediment>},
    {TileCode::SceneTrapDinas, MakeSceneItem<SceneTrapDinas>},
    {TileCode::SceneTrapMoveGrass, MakeSceneItem<SceneTrapMoveGrass>},
    {TileCode::SceneTrapMoveSnag, MakeSceneItem<SceneTrapMoveSnag>},
    {TileCode::SceneTrapSpore, MakeSceneItem<SceneTrapSpore>},
    {TileCode::SceneTrapBouncyBall, MakeSceneItem<SceneTrapBouncyBall>},
    {TileCode::SceneTrapBubbleMachine, MakeSceneItem<SceneTrapBubbleMachine>},
    {TileCode::SceneTrapMonsterBall, MakeSceneItem<SceneTrapMonsterBall>},
    {TileCode::SceneTrapSkill, MakeSceneItem<SceneTrapSkill>},
    {TileCode::SceneTrapFragileFloor, MakeSceneItem<SceneTrapFragileFloor>},
    {TileCode::SceneTrapRiptide, MakeSceneItem<SceneTrapRiptide>},
    {TileCode::SceneTrapBlow, MakeSceneItem<SceneTrapBlow>},
    {TileCode::SceneTrapBlowControl, MakeSceneItem<SceneTrapBlowControl>},
    {TileCode::SceneTrapSwitch, MakeSceneItem<SceneTrapSwitch>},
    {TileCode::SceneTrapLurker, MakeSceneItem<SceneTrapLurker>},
    {TileCode::SceneTrapMoveGround, MakeSceneItem<SceneTrapMoveGround>},
    {TileCode::SceneTrapChikenHouse, MakeSceneItem<SceneTrapChikenHouse>},
    {TileCode::SceneTrapTriggerBlock, MakeSceneItem<SceneTrapTriggerBlock>},
    {TileCode::SceneTrapTriggerBlockController, MakeSceneItem<SceneTrapTriggerBlockController>},
    {TileCode::SceneFuncAltar, MakeSceneItem<SceneFuncAltar>},
    {TileCode::SceneFuncAltarStory, MakeSceneItem<SceneFuncAltarStory>},
    {TileCode::SceneFuncBlackMarket, MakeSceneItem<SceneFuncBlackMarket>},
    {TileCode::SceneFuncBlackMarketCharge, MakeSceneItem<SceneFuncBlackMarketCharge>},
    {TileCode::SceneFuncBlackMarketStory, MakeSceneItem<SceneFuncBlackMarketStory>},
    {TileCode::SceneFuncFood, MakeSceneItem<SceneItemBase>},
    {TileCode::SceneTrapTriggerLurkerItem, MakeSceneItem<SceneTrapTriggerLurkerItem>},
    {TileCode::SceneTrapTriggerCactusItem, MakeSceneItem<SceneTrapTriggerCactusItem>},
    {TileCode::SceneTrapTriggerEarthShakeItem, MakeSceneItem<SceneTrapTriggerEarthShakeItem>},
    {TileCode::SceneTrapTriggerIcePitonItem, MakeSceneItem<SceneTrapTriggerIcePitonItem>},
    {TileCode::SceneTrapTriggerLavaItem, MakeSceneItem<SceneTrapTriggerLavaItem>},
    {TileCode::SceneTrapPoisonBucket, MakeSceneItem<SceneTrapPoisonBucket>},
    {TileCode::SceneTrapPoisonBucketController, MakeSceneItem<SceneTrapPoisonBucketController>},
    {TileCode::SceneTrapReleaseSkill, MakeSceneItem<SceneTrapReleaseSkill>},
    {TileCode::SceneTrapElectric, MakeSceneItem<SceneTrapElectric>},
};
}  // namespace

// Throws std::out_of_range for a code that is not in the table. SceneItemIceGround is such a code
// although HasSceneItemClass accepts it, so a caller has to branch off the ice before it comes
// here.
Ptr<SceneItemBase> CreateSceneItem(MapEditorItemType code, Ptr<MapRoom> room) {
  return sceneItemClasses.at(code)(room);
}
bool HasSceneItemClass(MapEditorItemType code) {
  // Ice ground is named separately because it has no entry to be found. The answer therefore means
  // that the code is known, not that CreateSceneItem can make an object for it.
  return code == TileCode::SceneItemIceGround || sceneItemClasses.contains(code);
}
