/*
 * Runs a boss who stands still and fights through the room, in stages that follow his health.
 * Nothing starts until the entrance calls Start, which sets startAI, picks the first stage and
 * makes the two fists. From then on UpdateLogic sets off the hazards on their own clocks, while
 * hits go through UpdateStatus, where bossState changes. A new stage swaps his look and the wind's
 * level and, past the first, halts the hazards while the heroes are carried back to where they
 * began. Death takes down the fists and the wind.
 */
#include "bosses/world2_boss.h"

#include "actors/body/actor_factory.h"
#include "actors/body/battle_codes.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/heroes.h"
#include "actors/hits/damage_math.h"
#include "bosses/world2_boss_hand.h"
#include "core/services/camera_manager.h"
#include "engine/graphics/sprite_renderer.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "scene/items/falling.h"
#include "scene/items/scene_terrain_water_frezon.h"

namespace {
constexpr LFloat windPeriod = 15, helperPeriod = 10, frostPeriod = 0.1_lf;  // seconds
// Level1 pushes by 4 thousandths along x and as much downwards, Level4 by 16.
constexpr int windPerLevel = 4;                                             // thousandths of a unit in a logic frame
constexpr int frostRows = 14;

// The band of frost lies over a cell for up to 14 steps, so ice already there is frozen anew and
// no second piece is laid on it.
void FreezeCell(LVector2 cell, Ptr<MapRoom> room) {
  if (!MapManager::OnWater(cell)) return;
  if (Ptr<SceneTerrainWaterFrezon> ice = SceneTerrainWaterFrezon::At(cell)) ice->Frezon();
  else Make<SceneTerrainWaterFrezon>(room)->SetData(cell);
}
}  // namespace

void World2Boss::Init() {
  ShowBossAppear("2", [this] { Start(); });
  m_collider2DBase->SetSize(0.2_lf, 0, 0);
}

void World2Boss::Start() {
  startAI = true;
  UpdateStatus();
  LVector2 arm = LVector2::right * MapManager::textSize * World2BossHand::armLength;
  world2BossHand1 = Make<World2BossHand>(actorData->mapRoom);
  constexpr bool isMainHand = true;
  world2BossHand1->SetData(this, actorData->skills[0], logicPosition - arm, isMainHand);
  world2BossHand2 = Make<World2BossHand>(actorData->mapRoom);
  world2BossHand2->SetData(this, actorData->skills[0], logicPosition + arm, !isMainHand);
  // A fist uses the other without a null check, so both links have to stand before either is
  // updated.
  world2BossHand1->otherWorld2BossHand = world2BossHand2;
  world2BossHand2->otherWorld2BossHand = world2BossHand1;
}

void World2Boss::UpdateLogic() {
  SteadfastBoss::UpdateLogic();
  // The base still runs during a stage change; the hazards and the wind's push wait.
  if (changeState || actorData->isDead || !startAI) return;
  if (IsDue(changeWindDirectTime, windPeriod)) ChangeWind();
  if (IsDue(callMonsterTime, helperPeriod)) CallMonsters();
  if (windState >= World2BossWindState::Level3) FreezeWater();
  if (IsDue(dropIceTime, actorData->skills[1]->CD)) DropIce::NearAnyVictim(this, actorData->skills[1]);
  PushHeroes();
}

// The push is worked out here alone, so after a stage change the old one lasts until the next
// wind. Level3 towards +x gives (0.012, -0.012): heroes drift down whichever side it blows from.
void World2Boss::ChangeWind() {
  using enum World2BossWindState;
  if (bossState == World2BossState::Stage2) windState = DrawChance() <= 5000 ? Level3 : Level2;
  windDirect = DrawChance() <= 5000 ? 1 : -1;
  // Puts the band back at the top, even if the last one has not yet crossed.
  frezonMapSizeY = actorData->mapRoom->mapSizeY - 1;
  int level = int(windState) + 1;
  LFloat strength = LFloat::Thousandths(windPerLevel * level);
  windMoveOffset = {strength * windDirect, -strength};
  DestroyView(windEffect);
  if (!view) return;
  std::string name = "W2BossWindLv" + std::to_string(level) + (windDirect > 0 ? "Left" : "Right");  // whence it blows
  windEffect = BattleFeedback::HeldEffect(CameraManager::Instance()->trans, name, {0, 0, 1});
}

// Each helper uses up one of the room's monster cells for good.
void World2Boss::CallMonsters() {
  Ptr<MapRoom> room = actorData->mapRoom;
  if (room->allUnits[CampType::Monster].Count() > 2) return;
  List<LVector2>& cells = room->mapScene->monsterPos;
  uint32_t helpers = actorData->skills[2]->SkillValue1;  // a group
  cells = ActorFactory::CreateMonsterGroup(helpers, cells, room);
}

// A slanted band that crosses the room once with every new wind.
void World2Boss::FreezeWater() {
  Ptr<MapRoom> room = actorData->mapRoom;
  // Towards +x the far columns of the band lie higher, so it has to sink further before it has
  // left the room. The row test comes first: a band that is through no longer asks the clock.
  if (frezonMapSizeY <= (windDirect < 0 ? -1 : -2) * room->mapSizeY || !IsDue(frezonTime, frostPeriod)) return;
  for (int x = 0; x < room->mapSizeX; x++) {
    // With frezonMapSizeY at 10 and x at 3, wind towards +x gives edge 13 and rows 14 to 27, the
    // other way edge 7 and rows 8 to 21, both cut to the room.
    int edge = frezonMapSizeY + windDirect * x;
    for (int y = std::max(0, edge + 1); y < room->mapSizeY && y <= edge + frostRows; y++)
      FreezeCell(room->LevelCell({x, y}), room);
  }
  frezonMapSizeY--;
}

void World2Boss::PushHeroes() const {
  ForEachHero([&](ActorBase& hero) {
    if (!hero.actorData->isDead) hero.UpdatePosition(windMoveOffset);
  });
}

void World2Boss::ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) {
  SteadfastBoss::ReduceHpValue(caster, damageValue);
  if (startAI) UpdateStatus();
}

World2BossState World2Boss::StageByHp() const {
  using enum World2BossState;
  // At half his health he is in Stage2, at 29 hundredths in Stage3. One heavy hit can skip the
  // stage between.
  return HpShare() < LFloat(3) / 10 ? Stage3 : HpShare() < LFloat(7) / 10 ? Stage2 : Stage1;
}

World2BossState World2BossCut::StageByHp() const {
  // Without Stage3 his wind stops at Level3.
  return HpShare() < LFloat::half ? World2BossState::Stage2 : World2BossState::Stage1;
}

void World2Boss::UpdateStatus() {
  using enum World2BossState;
  using enum World2BossWindState;
  World2BossState stage = actorData->isDead ? Dead : StageByHp();
  // The exchange stores the new stage and gives back the old, so what follows runs once for a
  // change and not at each hit.
  if (std::exchange(bossState, stage) == stage) return;
  ShowStage();
  if (stage == Dead) return;
  windState = stage == Stage1 ? Level1 : stage == Stage2 ? Level2 : Level4;
  if (stage != Stage1) ChangeState();
}

void World2Boss::ShowStage() {
  ShowPart("BossStone", false);
  ShowPart("BossKernel", bossState != World2BossState::Dead);
  ShowPart("BossDropEffect", bossState == World2BossState::Stage2 || bossState == World2BossState::Stage3);
  auto lookOf = [](int stage) { return "BossState" + std::to_string(stage); };
  Node* look = view ? view->FindDeep(lookOf(int(bossState))) : nullptr;
  // With no picture for this stage the old look stays; hiding it first would leave him blank.
  if (!look) return;
  for (int stage = 1; stage <= int(World2BossState::Dead); stage++) ShowPart(lookOf(stage), stage == int(bossState));
  SetColor(1, 1, 1, 1);  // a hit's red goes with the old look
  auto* picture = look->Get<SpriteRenderer>();
  picture->isEnabled = true;
  sprite = picture;
}

void World2Boss::ShowPart(const std::string& name, bool isShown) const {
  if (Node* part = view ? view->FindDeep(name) : nullptr) part->SetActive(isShown);
}

void World2Boss::ShieldBreak() {
  if (!actorData->isImmune) return;
  actorData->isImmune.Clear();
  ShowPart("BossStone", false);
}

void World2Boss::ChangeState() {
  changeState = true;
  DropTimers();  // a second cut-in takes the place of the first
  MoveToBirth();
  ShakeCamera();
}

void World2Boss::MoveToBirth() {
  ForbidActor(true);
  // The glide starts after 2 seconds and ends at 3, when ForbidActor is lifted; his hazards return
  // half a second later.
  DelayDo(3.5_lf, [this] { changeState = false; });
  DelayDo(2, [this] {
    auto glide = [](LFloat share) {
      ForEachHero([&](ActorBase& hero) {
        // The start is where the hero is now, not where the glide began, so shares add up fast:
        // 0.5 and then 0.75 leave an eighth of the way. Share 1 lands on originPos.
        hero.logicPosition = LVector2::Lerp(hero.logicPosition, hero.originPos, LMath::Clamp01(share));
      });
    };
    ContinueDo(1, glide, [this] { ForbidActor(false); });
  });
}

void World2Boss::ShakeCamera() const {
  if (view)
    CameraManager::Instance()->Shake(2, 0.2f, 20, [at = logicPosition] { BattleFeedback::Effect(at, "W2BossPush"); });
}

void World2Boss::DamageDie() {
  SteadfastBoss::DamageDie();
  // Dead is picked from isDead, so the base call has to come first.
  UpdateStatus();
  KillHands();
  DestroyView(windEffect);
  DeathBlast();
}

void World2Boss::KillHands() {
  // The fists are still null if he goes before Start.
  for (Ptr<World2BossHand> hand : {world2BossHand1, world2BossHand2})
    if (hand) hand->Kill();
}

void World2Boss::OnRemoved() {
  SteadfastBoss::OnRemoved();
  // The wind hangs on the camera and not on his view, so it has to be taken down here too, for a
  // removal without DamageDie.
  DestroyView(windEffect);
}
