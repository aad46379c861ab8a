/*
 * Runs the life of a fire, from catching to ash. Fire sets two clocks, and UpdateLogic reads them:
 * at each interval it lights what is near and hurts units, and at the end it calls FireOver, which
 * kills the thing. Things from tiles enter burnItemPos by SetItemData and are found there by their
 * neighbours. Fire from a skill comes through SetSkillData and stays out of that table. The
 * subclasses supply effects and sounds, and change what a blow or the end brings.
 */
#include "scene/items/scene_item_burn.h"

#include "actors/hits/damage_math.h"
#include "core/services/resource_manager.h"
#include "data/tables/cells.h"
#include "data/tables/home_tables.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "map/grid/scene_manager.h"
#include "scene/traps/nests.h"

// The interval is given in thousandths: 500 makes half a second between two burns.
SceneItemBurn::SceneItemBurn(Ptr<MapRoom> room)
    : SceneItemBase(room),
      intervalTime(LFloat::Thousandths(ParameterUInt(Tuning::BurningInterval))),
      damageValue(ParameterText(Tuning::BurningDamage)) {}

const List<Ptr<SceneItemBurn>>& SceneItemBurn::At(LVector2 cell) {
  static const List<Ptr<SceneItemBurn>> none;
  const auto* items = burnItemPos.Find(MapManager::Key(cell));
  // A cell without an entry gives the shared empty list, so callers can loop without a check.
  return items ? *items : none;
}

void SceneItemBurn::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  gridPos = MapManager::GetGrid(pos);
  // A cell may hold several things, hence a list under each key.
  burnItemPos.GetOrAdd(MapManager::Key(gridPos)).Add(this);
}

void SceneItemBurn::SetSkillData(Ptr<ActorBase> caster_, LVector2 gridPos_, LFloat burnTime_,
                                 const std::string& resName, Ptr<MapRoom> room) {
  caster = caster_;
  gridPos = gridPos_;
  burnTime = burnTime_;
  mapRoom = room;
  // The place comes before LoadAsset, which puts the view there, and burnTime is set before Fire,
  // which reckons the end from it.
  SetPosition(MapManager::GetPos(gridPos));
  LoadAsset(resName);
  Fire();
}

void SceneItemBurn::LoadAsset(const std::string& resName) {
  ResourceManager::Instance()->LoadEffect(resName, [this](const Prefab* look) {
    // A look that arrives after the removal is dropped, as nobody would take it away again.
    if (!look || isRemove) return;
    view = look->Instantiate(nullptr);
    view->position = logicPosition.ToVector3();
  });
}

void SceneItemBurn::Fire() {
  // Burning neighbours call this at each interval. Without the check they would keep putting off
  // the end.
  if (isFire) return;
  isFire = true;
  PlaySound(Sounds::CatchesFire);
  PlayBurningAudio();
  destoryTime = Now() + burnTime;
  // Lit at 10 with a burnTime of 3 and an interval of 0.5, it first burns others just after 10.5
  // and is over just after 13.
  damageTime = Now() + intervalTime;
  LoadFireEffect();
}

void SceneItemBurn::DeFire() {
  if (!isFire) return;
  // Stops both clocks too, since UpdateLogic reads them only while this is set. The next Fire sets
  // them anew.
  isFire = false;
  if (fireEffect) fireEffect->Destroy();
  PlaySound(Sounds::PutOut);
  audioPlayer = nullptr;  // free for others once the hiss is over
  ShowDeFireEffect();
}

void SceneItemBurn::FireOver() {
  ShowFireOverEffect();
  Kill();
}

void SceneItemBurn::UpdateLogic() {
  SceneItemBase::UpdateLogic();
  LFloat now = Now();
  if (isFire && damageTime < now) {
    // Counted from now and not from the time that was due, so a late update brings one burn and no
    // catching up.
    damageTime = now + intervalTime;
    FireNearBurn();
    FireNearActor();
  }
  // Comes after the burn, so that one due in the same update is still dealt.
  if (isFire && destoryTime < now) FireOver();
}

void SceneItemBurn::FireNearBurn() {
  // From cell (5, 5) this reaches (4, 4) to (6, 6), corners included. Its own cell is among them,
  // where a thing that burns already ignores the call.
  for (int i = -1; i <= 1; i++)
    for (int j = -1; j <= 1; j++)
      for (Ptr<SceneItemBurn> item : At(gridPos + LVector2(i, j))) item->FireFromNeighbour();
}

void SceneItemBurn::FireNearActor() {
  const TerrainBuff& lava = SceneManager::terrainBuffs23;
  // The fire's caster is passed on, or none for things of the room. The buffs are those that
  // SceneManager keeps for terrain.
  for (Ptr<ActorBase> unit : UnitsWithin(MapManager::textSize))
    unit->ReduceHp(caster, damageValue, 1, LVector2::zero, 0, lava.buffs, lava.figures);
}

void SceneItemBurn::OnRemoved() {
  if (fireEffect) fireEffect->Destroy();
  if (audioPlayer) audioPlayer->Play("", false);  // with the loop that waits in it
  audioPlayer = nullptr;
  // A skill's fire has blocked nothing, and may burn over a hole.
  auto* items = burnItemPos.Find(MapManager::Key(gridPos));
  // Remove tells whether the thing was listed, so a second call leaves the path alone.
  if (items && items->Remove(Ptr<SceneItemBurn>(this))) MapManager::SetPathData(gridPos);
}

void SceneItemBurn::ShowFire(const std::string& resName, float height) {
  ResourceManager::Instance()->LoadEffect(resName, [this, height](const Prefab* fire) {
    if (!fire || isRemove) return;
    fireEffect = fire->Instantiate(nullptr);
    fireEffect->position = logicPosition.ToVector3() + Vec3{0, height, 0};
  });
}

AudioPlayer* SceneItemBurn::Player() {
  // One player is taken at the first sound and kept, so that a queued loop follows the sound
  // before it. DeFire and the removal give it up.
  if (!audioPlayer) audioPlayer = AudioManager::Instance()->GetAudioPlayer();
  audioPlayer->SetPlace(logicPosition.ToVector2());
  return audioPlayer;
}
void SceneItemBurn::PlaySound(const std::string& audioKey) {
  GuardRule("sound", [&] { Player()->Play(AudioCFG::items[audioKey].Value, false); });
}
void SceneItemBurn::QueueSound(const std::string& audioKey) {
  // Waits behind what is playing: Fire starts the sound of catching first, then queues this as a
  // loop.
  GuardRule("sound", [&] { Player()->Play2(AudioCFG::items[audioKey].Value, true); });
}

void SceneItemWooden::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBurn::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Obstacle);
}
void SceneItemWooden::Break() {
  // A broken thing skips FireOver, and with it the effect of burning down.
  ShowEffect(Row().ParamValue2);
  Kill();
}
void SceneItemWooden::LoadFireEffect() { ShowFire(Row().ParamValue1); }
void SceneItemWooden::ShowDeFireEffect() { ShowEffect(Row().ParamValue3); }
void SceneItemWooden::ShowFireOverEffect() { ShowEffect(Row().ParamValue4); }

void SceneItemGrass::FireOver() {
  SceneItemBurn::FireOver();
  // Only burning down springs the trap; grass that is put out keeps it hidden.
  if (grassMoveTrap) grassMoveTrap->TriggerTrap();
}
void SceneItemGrass::LoadFireEffect() { ShowFire(Row().ParamValue1); }
void SceneItemGrass::ShowDeFireEffect() { ShowEffect(Row().ParamValue3); }
void SceneItemGrass::ShowFireOverEffect() { ShowEffect(Row().ParamValue4); }

void SceneItemBomb::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBurn::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Obstacle);
}
void SceneItemBomb::Fire() {
  SceneItemBurn::Fire();
  PlayAnimation("Burn");
}
void SceneItemBomb::DeFire() {
  // Has to be asked before the base class clears isFire.
  if (isFire) PlayAnimation("Idle");
  SceneItemBurn::DeFire();
}
void SceneItemBomb::ShowDeFireEffect() { ShowEffect(Row().ParamValue3); }

// It leaves the table of burnables first, so that it cannot light itself again.
void SceneItemBomb::FireOver() {
  Kill();
  // Bombs beside it are only lit here. They go off when their own burnTime has run out, so a row
  // of them explodes one after another.
  FireNearBurn();
  ShowEffect(Row().ParamValue2);
  LFloat radius = MilliCells(ParameterUInt(Tuning::BarrelRadius));
  for (Ptr<ActorBase> unit : UnitsWithin(radius))
    if (DistanceTo(*unit) < radius)
      unit->ReduceHp(caster, ParameterText(Tuning::BarrelDamage), 0, LVector2::zero, 0, "", "");
}
