#include "scene/room_things.h"

#include "map/rooms/map_editor_item_type.h"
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
template <class T>
Ptr<SceneItemBase> makeThing(Ptr<MapRoom> room) {
  return Make<T>(room);
}

// clang-format off
#define GROUND(code, inTheWay) {MapEditorItemType::code, #code, InTheWay::inTheWay, nullptr, {}}
#define THING_OF_CLASS(Class, code, inTheWay, ...) \
  {MapEditorItemType::code, #code, InTheWay::inTheWay, makeThing<Class>, {__VA_ARGS__}}
#define THING(code, ...) THING_OF_CLASS(code, code, __VA_ARGS__)  // most codes are named after their class

// How each lies in the way, and what its row reads.
const std::vector<RoomThing> roomThings = {
    GROUND(Wall, Harmless),
    GROUND(WallStone, Harmless),
    GROUND(Edge, Harmless),
    GROUND(Water, Harmless),
    GROUND(DeepWater, Abyss),
    GROUND(PoisonWater, BadGround),
    GROUND(Hole, Abyss),
    GROUND(Lava, BadGround),
    GROUND(Mud, Harmless),
    GROUND(Deco, Harmless),
    GROUND(Floor, Harmless),
    THING(SceneItemStone, Harmless),
    THING(SceneItemWooden, Harmless, {"effect effect effect effect"}),  // crate: burns, breaks, put out, burnt
    THING(SceneItemGrass, Harmless, {"effect - effect effect"}),  // grass
    THING(SceneItemBomb, Harmless, {"- effect effect"}),  // barrel
    THING_OF_CLASS(SceneItemBase, SceneItemDeco, Harmless),
    THING(SceneItemStoneIce, Harmless, {"effect"}),  // ice block
    THING(SceneItemGrassIce, Trap, {"effect buff effect effect"}),  // frosted grass
    THING(SceneItemBreakItem, Harmless, {"effect"}),  // pot
    THING(SceneItemBombIce, Harmless, {"effect damage number buffs"}),  // frost keg: blast, damage, 1/1000 cell
    GROUND(SceneItemIceGround, Frail),
    THING_OF_CLASS(DropStone, SceneItemDropStone, Trap),
    THING_OF_CLASS(DropExplosiveStone, SceneItemDropExplosiveStone, Harmless),
    THING(SceneTrapPoisonGrass, Trap, {"buffs buffs"}),  // sour grass
    THING(SceneTrapFireGround, BadGround, {"effect number"}),  // burning floor: ms until it is lit again
    THING_OF_CLASS(SceneItemBase, SceneTrapHotGround, Trap),
    THING(SceneTrapDamageCacti, Trap, {"effect damage effect number"}),  // cactus
    THING(SceneTrapDrop, Floe, {"effect effect"}),  // cracking floe
    THING(SceneTrapMoveSand, Trap, {"number number"}),  // sand: side, 1/1000 unit a frame
    THING(SceneTrapSnake, Trap, {"effect effect number buffs buffs"}),  // snake hole: ms of rest
    THING(SceneTrapSediment, Trap, {"number buffs"}),  // mud: ms it stays moist
    THING(SceneTrapDinas, Trap, {"effect"}),  // barrel bush
    THING(SceneTrapMoveGrass, Trap, {"cells group number effect"}),  // hopping tuft: ms between hops
    THING(SceneTrapMoveSnag, MovingTrap, {"cells number number"}),  // pendulum: way, speed, ms at each end
    THING(SceneTrapSpore, ReachingTrap,  // pods: kind, burst, ms, reach, then by kind
          {"number effect number number number", 1}, {"number effect number - effect", 2},
          {"number effect number number number buff|damage", 3}, {"number effect number number number buff", 4}),
    THING(SceneTrapBouncyBall, MovingTrap, {"cells number number buffs damage"}),  // toadstool
    THING(SceneTrapBubbleMachine, Trap,  // bubble lamp: ms, its bubbles; bubble: kind, look, speed, ms, burst
          {"- number row"}, {"number effect number number effect buff", 5}),
    THING(SceneTrapMonsterBall, Trap, {"effect group cells"}),  // hatching bulb
    THING(SceneTrapSkill, Trap,  // gamble plate: kind and most of boxes, chance
          {"group number|number number cells"}),
    THING(SceneTrapFragileFloor, Frail, {"number"}),  // brittle floor: ms
    THING(SceneTrapRiptide, Trap, {"number number"}),  // current: side, speed
    THING(SceneTrapBlow, Trap, {"numbers skills numbers number"}),  // bellows: elements, their skills, pedals, ms
    THING(SceneTrapBlowControl, Trap, {"numbers"}),  // pedal
    THING(SceneTrapSwitch, Trap, {"number number cells"}),  // switch
    THING(SceneTrapLurker, Trap, {"number number number number"}),  // spikes: first state, ms of each
    THING(SceneTrapMoveGround, Platform, {"number number cells"}),  // disc: speed, ms at each end, way
    THING(SceneTrapChikenHouse, Trap),
    THING(SceneTrapTriggerBlock, Trap, {"effect numbers"}),  // pop-up block
    THING(SceneTrapTriggerBlockController, Trap, {"number numbers"}),  // its plate: ms
    THING(SceneFuncAltar, Counter),
    THING(SceneFuncAltarStory, Counter),
    THING(SceneFuncBlackMarket, Counter),
    THING(SceneFuncBlackMarketCharge, Counter),
    THING(SceneFuncBlackMarketStory, Counter),
    THING_OF_CLASS(SceneItemBase, SceneFuncFood, Harmless),
    // Traps that lie in wait: flying ones too, ms until it acts, ms until it is ready, damage, element, size.
    THING(SceneTrapTriggerLurkerItem, Trap, {"six numbers|numbers"}),  // blades
    THING(SceneTrapTriggerCactusItem, ReachingTrap, {"six numbers|numbers number"}),  // stinger: reach
    THING(SceneTrapTriggerEarthShakeItem, ReachingTrap, {"six numbers|numbers number"}),  // rockfall
    THING(SceneTrapTriggerIcePitonItem, ReachingTrap, {"six numbers|numbers number buff"}),  // icicles
    THING(SceneTrapTriggerLavaItem, ReachingTrap,  // lava spout: ms between burns; reaches of its two stages
          {"seven numbers|numbers two buff|number"}),
    THING(SceneTrapPoisonBucket, ReachingTrap, {"numbers number number numbers buff|number"}),  // fume barrel
    THING(SceneTrapPoisonBucketController, Trap, {"number numbers numbers number"}),  // its plate
    THING(SceneTrapReleaseSkill, Ray,  // light ray: side, ms of pause, ms before the first
          {"skill number number number"}),
    THING(SceneTrapElectric, ReachingTrap, {"number number effect number buffs"}),  // spark coil: ms, ms, look, reach
};
// clang-format on
#undef GROUND
#undef THING_OF_CLASS
#undef THING
}  // namespace

const RoomThing* RoomThingNamed(const std::string& name) {
  auto thing = std::ranges::find(roomThings, name, &RoomThing::name);
  return thing == roomThings.end() ? nullptr : &*thing;
}
const RoomThing* RoomThingOf(MapEditorItemType code) {
  auto thing = std::ranges::find(roomThings, code, &RoomThing::code);
  return thing == roomThings.end() ? nullptr : &*thing;
}

Ptr<SceneItemBase> CreateSceneItem(MapEditorItemType code, Ptr<MapRoom> room) { return RoomThingOf(code)->make(room); }
