// No content uses this yet.
#include "scene/states/scene_base.h"

#include "actors/body/battle_codes.h"
#include "actors/hero/actor_player.h"
#include "core/contacts/qtree.h"
#include "core/services/resource_manager.h"
#include "data/tables/cells.h"
#include "engine/animation/animator.h"
#include "map/grid/path.h"
#include "skills/second/skill_base_new.h"
#include "skills/skill_math.h"
#include "skills/skill_views.h"

namespace {
// A lasting record goes before a temporary one. Null means that neither map knows the item.
const int32_t* RecordedState(int32_t itemId) {
  const int32_t* lasting = GameData::mapItemState.Find(itemId);
  return lasting ? lasting : GameData::mapItemStateTemp.Find(itemId);
}
}  // namespace

// The attributes are parsed first, since maxHp is read from them. CurrHp then overwrites whatever
// the row gave for it, so the item starts at full health with field and attribute equal.
SceneData::SceneData(int32_t mapItemId) : mapItemVo(&MapItemCFG::items[mapItemId]) {
  AddAttr(mapItemVo->BaseAttr, baseAttribute);
  maxHp = currHp = GetBaseAttr(AttrType::MaxHp);
  baseAttribute.Set(AttrType::CurrHp, currHp);
}

void SceneData::AddAttr(const std::string& attrStr, Attributes& attrs) {
  for (const List<int32_t>& pair : NumberRowsOf(attrStr)) attrs.GetOrAdd(pair[0]) += pair[1];
}

void SceneData::AddHp(int32_t value) {
  int32_t heal = std::min(value, maxHp - currHp);
  baseAttribute[AttrType::CurrHp] += heal;
  currHp += heal;
}

// The loss is cut to what is left, 20 for a blow of 50 at 20, and both the field and the attribute
// lose it, so they stay equal.
void SceneData::ReduceHp(int32_t value) {
  int32_t loss = std::min(value, currHp);
  currHp -= loss;
  ReduceAttr(AttrType::CurrHp, loss);
}

void SceneData::ReduceAttr(int32_t type, int32_t value) {
  baseAttribute[type] = std::max(baseAttribute[type] - value, 0);
}

SceneState::SceneState(Ptr<SceneBase> sceneBase, const MapItemStateVo& row, int32_t level)
    : mapItemStateVo(&row),
      sceneBase(sceneBase),
      level(level),
      effectOffsetPos(Cells(row.OffsetX) / 1000, Cells(row.OffsetY) / 1000) {}

void SceneState::Enter() {
  const MapItemStateVo& row = *mapItemStateVo;
  SceneBase& item = *sceneBase;
  isEnter = true;
  enterCount++;
  effect = CreateEffect(row.EffectName, item.logicPosition + effectOffsetPos);
  if (row.skill != 0)
    skillBases = SkillUtilNew::ReleaseSkill(sceneBase, SkillUtilNew::CreateSkillData(uint32_t(row.skill)),
                                            item.logicPosition, LVector2(row.DirectX, row.DirectY).Normalized(), 0);
  item.PlayAnimation(row.Anime);
  // ActTime counts thousandths: at logic time 10, 1500 gives 11.5. Without it, the 0 tells
  // UpdateLogic that the state does not end by time.
  stateTime = row.ActTime > 0 ? Now() + LFloat::Thousandths(row.ActTime) : 0;
  item.canAttack = row.BeAttack == 1;
  // The footprint grows from the lower left cell: an item of 2 by 1 at (4, 7) marks (4, 7) and (5,
  // 7).
  for (int x = 0; x < item.sceneData->mapItemVo->SizeX; x++)
    for (int y = 0; y < item.sceneData->mapItemVo->SizeY; y++)
      MarkCell(Path::GetGrid(item.logicPosition) + LVector2(x, y));
  Record();
}

void SceneState::MarkCell(LVector2 cell) const {
  Path::SetPath(cell.x.ToInt(), cell.y.ToInt(), mapItemStateVo->IsPass == 1);
}

// With IsRecord 1 the state goes into the lasting map, which is then handed to the hook if one is
// set; with 2 it goes into the temporary map. SetData finds either again through RecordedState.
void SceneState::Record() const {
  const MapItemVo& item = *sceneBase->sceneData->mapItemVo;
  if (item.IsRecord == 2) GameData::mapItemStateTemp.Set(item.Id, mapItemStateVo->Id);
  if (item.IsRecord != 1) return;
  GameData::mapItemState.Set(item.Id, mapItemStateVo->Id);
  if (GameData::RecordMapItemState) GameData::RecordMapItemState(GameData::mapItemState);
}

void SceneState::Exit() {
  isEnter = false;
  // The list is emptied before the first Kill, so an Exit that comes again finds no skill to kill
  // twice.
  for (Ptr<SkillBaseNew> skill : std::exchange(skillBases, {})) skill->Kill();
  DestroyView(effect);
}

// RepeatTimes of 0 sets no limit. Health is compared strictly: with a ConditionValue of 250 and a
// maxHp of 100, 24 passes and 25 does not. Type4 yields false here, because such a state waits for
// a hit and AnswersTo.
bool SceneState::CheckCondition() const {
  const MapItemStateVo& row = *mapItemStateVo;
  const SceneData& record = *sceneBase->sceneData;
  if (row.RepeatTimes >= 1 && enterCount >= row.RepeatTimes) return false;
  if (row.ConditionType == ConditionType::Type3) return sceneBase->isStand;
  if (row.ConditionType == ConditionType::Type2) return AreItemsInTheirStates();
  return row.ConditionType == ConditionType::Type1 &&
         LFloat(record.currHp) / record.maxHp < LFloat::Thousandths(ToInt(row.ConditionValue));
}

// Another item of which nothing is recorded stands in nobody's way.
bool SceneState::AreItemsInTheirStates() const {
  for (const List<int32_t>& wanted : NumberRowsOf(mapItemStateVo->ConditionValue)) {
    const int32_t* state = RecordedState(wanted[0]);
    if (!state && wanted[0] == sceneBase->sceneData->mapItemVo->Id)
      state = &sceneBase->currentState->mapItemStateVo->Id;
    if (state && *state != wanted[1]) return false;
  }
  return true;
}

// Every Prestate pair must match, where id 0 means this item itself. Unlike in
// AreItemsInTheirStates, another item without a lasting record fails the test. After that, one
// buff of the right ConflictType is enough.
bool SceneState::AnswersTo(const List<int32_t>& buffIds) const {
  if (mapItemStateVo->ConditionType != ConditionType::Type4) return false;
  for (const List<int32_t>& wanted : NumberRowsOf(mapItemStateVo->Prestate)) {
    const int32_t* state =
        wanted[0] == 0 ? &sceneBase->currentState->mapItemStateVo->Id : GameData::mapItemState.Find(wanted[0]);
    if (!state || *state != wanted[1]) return false;
  }
  for (int32_t buffId : buffIds)
    if (int64_t(BuffCFG::items[uint32_t(buffId)].ConflictType) == ToInt(mapItemStateVo->ConditionValue)) return true;
  return false;
}

void SceneState::UpdateLogic() {
  if (stateTime > 0 && stateTime < Now()) sceneBase->ChangeState(mapItemStateVo->NextAct);
  PlaceView(effect, sceneBase->logicPosition + effectOffsetPos);
}

// The order matters: Enter reads the item's row and position, so both are set before ChangeState.
// The view comes last, and the animation that Enter asked for waits in currAnimation until
// LoadAssets plays it.
void SceneBase::SetData(Ptr<MapRoom> room, int32_t mapItemId, LVector2 pos, const std::string& resName) {
  sceneData = Make<SceneData>(mapItemId);
  sceneData->mapRoom = mapRoom = room;
  SetPosition(pos);
  grid = Path::GetGrid(pos);
  AddCollider();
  for (const List<int32_t>& state : NumberRowsOf(sceneData->mapItemVo->State))
    AddState(MapItemStateCFG::items[state[0]], state[1]);
  const int32_t* recorded = RecordedState(mapItemId);
  ChangeState(recorded ? *recorded : sceneData->mapItemVo->DefaultState);
  LoadAssets(resName);
}

void SceneBase::AddCollider() {
  const MapItemVo& row = *sceneData->mapItemVo;
  collider = Make<Collider>();
  collider->baseObject = this;
  collider->colliderShape = ColliderShape::Rect;
  collider->colliderLayer = ColliderLayer::Item;
  collider->isActiveCollider = row.IsMove == 1;
  // The last two values shift the centre by half of the size minus one: an item 3 cells wide moves
  // it by 1 cell, a single cell not at all.
  collider->SetColliderSize(Cells(row.SizeX), Cells(row.SizeY), Cells(row.SizeX - 1) / 2, Cells(row.SizeY - 1) / 2);
}

void SceneBase::AddState(const MapItemStateVo& row, int32_t level) {
  if (!sceneStates.contains(row.Id)) sceneStates[row.Id] = Make<SceneState>(this, row, level);
}

// An unknown id leaves the current state running. Otherwise the old state exits first, so that its
// skills and effect are gone before the new one makes its own.
void SceneBase::ChangeState(int32_t id) {
  auto next = sceneStates.find(id);
  if (next == sceneStates.end()) return;
  if (currentState) currentState->Exit();
  currentState = next->second;
  currentState->Enter();
}

void SceneBase::LoadAssets(const std::string& resName) {
  if (resName.empty()) return;
  GuardRule("view", [&] { view = Prefab::Instantiate("Prefabs/Map/" + resName, nullptr); });
  if (!view) return;
  PlaceView(view, logicPosition);
  animator = view->GetInChildren<Animator>();
  PlayAnimation(currAnimation);
}

void SceneBase::PlayAnimation(const std::string& name) {
  if (name.empty()) return;
  if (animator) animator->Play(name);
  else currAnimation = name;
}

// Without a state it just stands there.
void SceneBase::UpdateLogic() {
  BaseObject::UpdateLogic();
  if (!currentState) return;
  if (currentState->mapItemStateVo->Id != sceneData->mapItemVo->EndState) FollowConditions();
  currentState->UpdateLogic();
  // Contacts must set it again before the next update, or a player who has left would still count.
  isStand = false;
  SkillUtilNew::FileActors(mapRoom);
}

void SceneBase::FollowConditions() {
  // Ids are tried in ascending order and the first state that passes wins, so one call makes at
  // most one change.
  for (auto [id, state] : sceneStates)
    if (state->level >= currentState->level && state != currentState && state->CheckCondition()) return ChangeState(id);
}

void SceneBase::ReduceHpBySkill(Ptr<BaseObject>, Ptr<SkillData> skillData, LVector2 direct, LFloat addDamage) {
  // The state changes first, so the push below is judged by the state the hit has led to.
  TriggerLogic(skillData);
  sceneData->ReduceHp(DamageOf(*skillData, addDamage));
  MoveItem(skillData, direct);
}

// Of each "element_least_amount" of the skill's row the amount counts.
int32_t SceneBase::DamageOf(const SkillData& skill, LFloat addDamage) const {
  if (skill.BaseDamage.empty()) return 0;
  OrderedMap<int32_t, int32_t> byElement;
  for (std::string_view entry : Split(skill.BaseDamage, '|')) {
    List<std::string_view> parts(Split(entry, '_'));
    byElement.GetOrAdd(ToInt(parts[0])) += LMath::Round(ToInt(parts[2]) * addDamage).ToInt();
  }
  int32_t damage = 0;
  // Amounts are summed per element beforehand, so flat protection comes off once for each. With
  // 100 of element 1, 200 under id 201 and 5 under 101, this adds 800 * 100 / 1000 - 5 = 75.
  for (auto& [element, sum] : byElement)
    damage += (1000 - sceneData->GetBaseAttr(element + 200)) * sum / 1000 - sceneData->GetBaseAttr(element + 100);
  return std::max(damage, 0);
}

// One hit may lead through several states.
void SceneBase::TriggerLogic(Ptr<SkillData> skillData) {
  List<int32_t> buffIds = WholeNumbersOf(skillData->Buff);
  // Ids ascend and currentState moves along, so a state whose Prestate names the one just entered
  // can answer the same hit if its id is higher.
  for (auto [id, state] : sceneStates)
    if (state != currentState && state->AnswersTo(buffIds)) ChangeState(id);
}

void SceneBase::MoveItem(Ptr<SkillData> skillData, LVector2 direct) {
  const MapItemStateVo& row = *currentState->mapItemStateVo;
  if (direct == LVector2::zero || isMove || row.MoveCondition == 0) return;
  if (!WholeNumbersOf(skillData->Buff).Contains(row.MoveCondition)) return;
  LVector2 way = direct.Normalized();
  // A push goes along one axis: (0.8, 0.6) becomes (1, 0), and an exact tie goes to y. The longer
  // part of a unit vector is at least about 0.7, so it rounds to a full cell.
  way = LMath::Abs(way.x) > LMath::Abs(way.y) ? LVector2(LMath::Round(way.x), 0) : LVector2(0, LMath::Round(way.y));
  LVector2Int next = ToLVector2Int(grid + way.Normalized());
  if (!Path::CanPathByGrid(next.x, next.y)) return;
  isMove = true;
  // A blocking item takes the next cell and frees its old one before it slides, so path checks
  // during the half second already find it at its goal.
  if (row.IsPass == 0) {
    Path::SetPath(grid.x.ToInt(), grid.y.ToInt(), true);
    Path::SetPath(next.x, next.y, false);
  }
  LVector2 from = logicPosition, to = Path::GetPos(next.x, next.y);
  ContinueDo(
      0.5_lf, [=, this](LFloat t) { logicPosition = LVector2::Lerp(from, to, t); },
      [=, this] {
        SetPosition(to);
        grid = Path::GetGrid(to);
        // The state may have changed during the slide, so the cell is marked anew by what the
        // current one says.
        currentState->MarkCell(grid);
        isMove = false;
      });
}

void SceneBase::ColliderStay(Ptr<Collider> other) {
  if (As<ActorPlayer>(other->baseObject)) isStand = Path::GetGrid(other->baseObject->logicPosition) == grid;
}

void SceneBase::Kill() {
  BaseObject::Kill();
  if (currentState) currentState->Exit();
}

void SceneBase::OnRemoved() {
  canAttack = false;  // a quadtree that has split cannot find a resting collider again to take it out
  if (collider) collider->Remove();
  if (currentState) DestroyView(currentState->effect);
}
