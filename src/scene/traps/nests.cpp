/*
 * Puts monsters or chests on cells listed around a trap. Hatch is the shared way to a monster
 * group, while the coop makes its hens one by one. Nests keep their offsets in offsetPosList,
 * which is read from the row, then turned by Mirror, and made into map cells by ListedCells when
 * needed. Buttons split the work: the base decides who sets them off and when, and the derived
 * classes what appears.
 */
#include "scene/traps/nests.h"

#include "actors/body/actor_factory.h"
#include "actors/body/battle_codes.h"
#include "actors/body/battle_feedback.h"
#include "actors/run/drop_util.h"
#include "core/contacts/collider2d.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "scene/items/scene_item_burn.h"
#include "scene/traps/trap_words.h"

using namespace Trap;

namespace {
constexpr bool showBirthEffect = false;  // of whoever breaks out

// The list is taken by value, so the caller's offsets stay as they are.
List<LVector2> CellsAround(LVector2 cell, List<LVector2> offsets) {
  for (LVector2& offset : offsets) offset += cell;
  return offsets;
}

// The factory counts cells from the room's corner.
void Hatch(const std::string& group, const List<LVector2>& cells, Ptr<MapRoom> room) {
  // In a room at offset (10, 20) the cell (12, 23) goes in as (2, 3).
  ActorFactory::CreateMonsterGroup(ToUInt(group), CellsAround({-room->offsetX, -room->offsetY}, cells), room, 0, 0,
                                   showBirthEffect);
}
}  // namespace

void SceneTrapMonsterBall::Break() {
  Kill();
  Hatch(Row().ParamValue2, CellsAround(Cell(), Offsets(Row().ParamValue3)), mapRoom);
}

void SceneTrapChikenHouse::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  SetRoundCollider(LayerType::Obstacle, 0.15_lf);
  houses.Add(this);
}

void SceneTrapChikenHouse::BreakOut(Ptr<ActorBase> caster, uint32_t id) {
  // A dead caster leaves the coop whole, so a later charge can still open it; once damaged, it
  // lets out no more.
  if (damaged || IsDead(*caster)) return;
  damaged = true;
  m_collider2DBase->enable = false;
  MapManager::SetPathData(Cell());
  ShowEffect("MadChick_HomeBreak");
  List<uint32_t> hens = Numbers(ParameterText(Tuning::HensPerCoop), '|');
  // The + 1 lets the upper number be drawn too: 2|4 gives two to four hens.
  for (uint32_t left = LRandom::Range(hens[0], hens[1] + 1); left > 0; left--)
    ActorFactory::CreateActor(id, logicPosition, CampType::Monster, mapRoom, caster, 0, showBirthEffect);
  SwapChild("New", "Broken");
}

// In a turned room x and y only change places, which suits no list that isn't symmetric.
void SceneTrapNest::Mirror() {
  for (LVector2& offset : offsetPosList)
    offset = mapRoom->mirrorType == MirrorType::Turned ? LVector2(offset.y, offset.x) : Turned(offset, *mapRoom);
}

// The trap's own cell is added at the call, so one that has hopped acts around its new place.
List<LVector2> SceneTrapNest::ListedCells() const { return CellsAround(Cell(), offsetPosList); }

void SceneTrapMoveGrass::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneTrapNest::SetItemData(room, sceneValueId, pos);
  offsetPosList = Offsets(Row().ParamValue1);
  interval = Milli(Row().ParamValue3);
  // Something burnable must already stand on the cell when this runs. Without it the trap never
  // hops, though a hero can still spring it.
  isReady = !SceneItemBurn::At(Cell()).IsEmpty();
  if (!isReady) LogError("草移动陷阱配置出错");
  SetCollider(LayerType::Skill);
  Mirror();
}

// Each side is tried once, from wherever the hops before have led.
void SceneTrapMoveGrass::UpdateLogic() {
  SceneTrapNest::UpdateLogic();
  if (!isReady || (grassItem && grassItem->isFire) || !IsDue(pauseTime, interval)) return;
  // If up and right succeed, down finds no grass and left succeeds, it ends one cell above its
  // start; four successes bring it back.
  for (List<LVector2> sides{LVector2::up, LVector2::down, LVector2::left, LVector2::right}; !sides.IsEmpty();)
    Hop(TakeAnyOf(sides));
}

void SceneTrapMoveGrass::Hop(LVector2 side) {
  for (Ptr<SceneItemBurn> burnable : SceneItemBurn::At(Cell() + side)) {
    Ptr<SceneItemGrass> grass = As<SceneItemGrass>(burnable);
    if (!grass) continue;
    MoveInto(grass);
    SetPosition(grass->logicPosition);
    return PlayAnimation("Move");
  }
}

void SceneTrapMoveGrass::MoveInto(Ptr<SceneItemGrass> grass) {
  // Another trap may have moved into this grass since, and its link must stay.
  if (grassItem && grassItem->grassMoveTrap == this) grassItem->grassMoveTrap = nullptr;
  grassItem = grass;
  if (grass) grass->grassMoveTrap = this;
}

void SceneTrapMoveGrass::ActorEnter(ActorBase& actor) {
  if (IsHero(actor)) TriggerTrap();
}

void SceneTrapMoveGrass::TriggerTrap() {
  for (LVector2 cell : ListedCells()) BattleFeedback::Effect(MapManager::GetPos(cell), Row().ParamValue4);
  Hatch(Row().ParamValue2, ListedCells(), mapRoom);
  Kill();
}

void SceneTrapButton::SetButton(const std::string& offsets) {
  offsetPosList = Offsets(offsets);
  SetCollider(LayerType::Skill, 0.14_lf);
  Mirror();
}

void SceneTrapButton::ActorEnter(ActorBase& actor) {
  // The flag is set by heroes alone and never cleared, so a monster can't spend the button and its
  // content comes once.
  if (!IsHero(actor) || std::exchange(isTrigger, true)) return;
  BattleFeedback::SoundOfKeyInSight(logicPosition, Sounds::Switch);
  EnterShow();
  BattleFeedback::SoundOfKeyInSight(logicPosition, Sounds::Appears);
  ShowContent();
}

void SceneTrapButton::ActorExit(ActorBase& actor) {
  if (IsHero(actor)) ExitShow();
}

void SceneTrapSwitch::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneTrapButton::SetItemData(room, sceneValueId, pos);
  SetButton(Row().ParamValue3);
}

void SceneTrapSwitch::ShowContent() {
  List<LVector2> cells = ListedCells();
  auto type = SwitchTrapType(ToInt(Row().ParamValue1));
  const std::string& content = Row().ParamValue2;
  // The same text is a gift number for type 1 and a monster group for other types.
  if (type != SwitchTrapType::Gift) return Hatch(content, cells, mapRoom);
  uint32_t chest = MapManager::GetGiftId(ToInt(content));
  DropUtil::CreateDropBox(chest, AnyOf(cells), mapRoom);
}

void SceneTrapSkill::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneTrapButton::SetItemData(room, sceneValueId, pos);
  SetButton(Row().ParamValue4);
}

void SceneTrapSkill::ShowContent() {
  for (LVector2 cell : ListedCells()) BattleFeedback::Effect(MapManager::GetPos(cell), "W7_Env_QuakeSum");
  DelayDo(Milli(ParameterText(Tuning::GambleTime)), [this] { Spawn(); });
}

void SceneTrapSkill::Spawn() {
  const std::string &monsterGroup = Row().ParamValue1, &boxChance = Row().ParamValue3;
  List<uint32_t> boxes = Numbers(Row().ParamValue2, '|');
  uint32_t boxType = boxes[0], boxesLeft = boxes[1];
  for (LVector2 cell : ListedCells()) {
    // boxesLeft is a ceiling, not a promise: with 3|2 and five cells at most two get a chest of
    // type 3, and at least three get monsters.
    if (boxesLeft > 0 && Happens(ToInt(boxChance))) {
      DropUtil::CreateDropBox(MapManager::GetGiftId(int(boxType)), cell, mapRoom);
      boxesLeft--;
    } else {
      Hatch(monsterGroup, {cell}, mapRoom);
    }
  }
}
