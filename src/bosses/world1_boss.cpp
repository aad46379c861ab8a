/*
 * Runs a digging boss and his rush. Decide turns bossState into timers: he moves to another cell,
 * raises a mound, surfaces, attacks and goes under again, until MoveOn starts the next round.
 * Breaking his shield cuts this short and dazes him. The rush moves the caster himself from cell
 * to cell, lays mud on the way and may end at a shield wall. Boss and skill both switch his
 * immunity, so their order matters.
 */
#include "bosses/world1_boss.h"

#include "actors/body/battle_codes.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "skills/objects/areas.h"
#include "skills/objects/shield_wall.h"

namespace {
constexpr LFloat moundTime = 3, lingerTime = 3, burrowTime = 3, dazeTime = 3;  // seconds
constexpr uint32_t wallStun = 10804;                                           // a buff
constexpr const char *diving = "Diving", *runAway = "RunAway";

// Where he may dig to. As a wanderer he may find the room's monster cells used up; then any cell will do.
List<LVector2> Burrows(const ActorBase& mole) {
  const MapRoom& room = *mole.actorData->mapRoom;
  List<LVector2> cells;
  for (LVector2 cell : room.mapScene->monsterPos) cells.Add(room.LevelCell(cell));
  // His own cell is left out so that he really moves. If it was the only one, a random cell of the
  // room takes its place.
  cells.Remove(MapManager::GetGrid(mole.logicPosition));
  if (cells.IsEmpty()) cells.Add(room.RandPos());
  return cells;
}
}  // namespace

void World1Boss::Init() {
  actorData->isImmune.Set(true, this);
  SetShield(OwnParameter());
  ShowBossAppear("1", [this] {
    startAI = true;
    bossState = World1BossState::Birth;
  });
  After(3, [this] { PlayAnimation(diving); });
}

void World1Boss::Decide() {
  using enum World1BossState;
  // Taking the state out leaves None, so each state acts once. From then on a timer or an attack
  // must set the next one, or he stays idle.
  switch (std::exchange(bossState, None)) {
    case None:
      break;
    case Birth:
      RandomPos();
      bossState = ReadyAttack;
      break;
    case ReadyAttack:
      ShowEffect("W1Boss_birth", moundTime.ToFloat());
      After(moundTime, [this] { Surface(); });
      break;
    case Attack1:
      After(lingerTime, [this] {
        // After the linger he is under the ground for burrowTime, and only then does MoveOn set
        // Birth.
        Dive(diving);
        After(burrowTime, [this] { MoveOn(); });
      });
      break;
    case Attack2:  // the rush has left him underground
      ShowMud(false);
      actorData->isImmune.Set(true, this);
      After(burrowTime, [this] { MoveOn(); });
      break;
  }
}

void World1Boss::Surface() {
  DoDamage();
  PlayAnimation(AnimationName::Jump);
  UpdateSpriteDir();
  // The blast comes first, while he is still immune; he can be hit 0.2 seconds after the jump
  // begins and attacks one second later.
  After(0.2_lf, [this] {
    ShowMud(true);
    actorData->isImmune.Set(false, this);
    m_collider2DBase->enable = true;
    After(1, [this] { ChooseAttack(); });
  });
}

void World1Boss::ChooseAttack() {
  Ptr<SkillData> rush = actorData->skills[1];
  // He rushes only when wounded and rested. The cooldown runs from the cast, not from the end of
  // the rush.
  bool rushes = IsWounded() && rush->cdTime < Now();
  bossState = rushes ? World1BossState::Attack2 : World1BossState::Attack1;
  Cast(rushes ? 1 : 0);
  if (rushes) rush->cdTime = Now() + rush->CD;
}

void World1Boss::Dive(const char* gesture) {
  ShowMud(false);
  DoDamage();
  PlayAnimation(gesture);
  actorData->isImmune.Set(true, this);
  m_collider2DBase->enable = false;
}

void World1Boss::MoveOn() {
  RandomPos();
  bossState = World1BossState::Birth;
}

void World1Boss::ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) {
  if (actorData->isDead || actorData->isImmune) return;
  // With a shield of 30 and a blow of 50, 30 are absorbed, the shield breaks and 20 reach his
  // health. Without a shield nothing is absorbed and he takes the full blow.
  uint32_t absorbed = std::min(damageValue, actorData->currShield);
  if (actorData->currShield > 0) {
    if (absorbed == actorData->currShield) HpDizzy();
    actorData->currShield -= absorbed;
    UpdateShield();
  }
  SteadfastBoss::ReduceHpValue(caster, damageValue - absorbed);
}

void World1Boss::HpDizzy() {
  ShowMud(false);
  CancleSkill();
  // Old timers must go before the new ones are set; a left-over one could make him dive or surface
  // in the middle of the daze.
  DropTimers();
  movement->Stop();
  bossState = World1BossState::None;
  PlayAnimation(AnimationName::Dizzy);
  ShowEffect("W1Boss_break");
  ShowMood("W1Boss_Stun", dazeTime, view);
  After(dazeTime, [this] {
    Dive(runAway);
    After(2, [this] {
      MoveOn();
      // The full shield returns 5 seconds after the break, 3 dazed and 2 under the ground, where
      // he is immune.
      SetShield(OwnParameter());
    });
  });
}

void World1Boss::Die() {
  SteadfastBoss::Die();
  SetShield(0);
  ShowMud(false);
}

void World1Boss::RandomPos() { SetPosition(MapManager::GetPos(AnyOf(Burrows(*this)))); }

void World1Boss::DoDamage() {
  Ptr<SkillData> blast = BlastRow();
  LFloat reach = Cells(blast->DamageRange);
  ShowReach(blast->MainEffect, logicPosition, reach);
  for (Ptr<ActorBase> victim : Backwards(BattleUtil::DamageList(this, blast, logicPosition, reach))) {
    BattleFeedback::Effect(victim->logicPosition, blast->HitEffect);
    victim->ReduceHp(this, blast, Towards(logicPosition, victim->logicPosition), 0);
  }
}

void World1Boss::UpdateSpriteDir() {
  // Faces the first player on the list who is still here and in his room; with nobody there, he
  // keeps his direction.
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (!player->isLeave && player->mapRoom == actorData->mapRoom)
      return UpdateDirect(player->actorBase->logicPosition - logicPosition);
}

void World1Boss::ShowMud(bool isShown) {
  // Made when first shown and then only switched, so hiding it earlier does nothing.
  if (isShown && !mudRoll) mudRoll = BattleFeedback::HeldEffect(view, "W1Boss_mudRoll");
  if (mudRoll) mudRoll->SetActive(isShown);
}

void Skill_W1Boss_Bump::StartMagic() {
  layer = LayerType::Bullet;
  AddCircle(0.2_lf);
  // The skill's circle travels with him and would otherwise touch his own body.
  m_collider2DBase->ignoreList.Add(caster);
  LoadMainEffect(logicPosition);
  StartBump();
}

// To the cell that lies most nearly in the direction of some victim.
void Skill_W1Boss_Bump::StartBump() {
  List<LVector2> cells = Burrows(*caster);
  Ptr<ActorBase> prey = AnyOrNone(BattleUtil::DamageList(caster, skillData));
  if (!prey) return Kill();
  LVector2 here = MapManager::GetGrid(caster->logicPosition), wanted = prey->logicPosition - caster->logicPosition,
           goal;
  LFloat least = LFloat::MaxValue;
  for (LVector2 cell : cells)
    if (LFloat angle = LVector2::Angle(cell - here, wanted); angle < least) least = angle, goal = cell;
  runDamage = false;
  caster->movement->MoveTo(MapManager::GetPos(goal));
}

void Skill_W1Boss_Bump::UpdateLogic() {
  // Runs even after runOver, since the end of the daze at the wall waits on these actions. It may
  // also remove the skill, hence the check after it.
  UpdateAction();
  if (runOver || isRemove) return;
  logicPosition = caster->logicPosition;
  caster->movement->arrive ? RunOver() : LayMud();
}

void Skill_W1Boss_Bump::LayMud() const {
  for (int x = -1; x <= 1; x++)
    for (int y = -1; y <= 1; y++) {
      LVector2 cell = MapManager::GetGrid(logicPosition) + LVector2(x, y);
      // Goes over the 3 by 3 cells around him at every step, so most were covered before and must
      // not get mud again.
      if (MapManager::OnMud(cell)) continue;
      Make<Mud>(CasterRoom())->SetData(cell);
      MapManager::mapMud.Add(MapManager::Key(cell));
    }
}

void Skill_W1Boss_Bump::RunOver() {
  // UpdateLogic comes here at every step while he stands at the goal. The flag lets one call
  // through, and StartBump clears it for the next rush.
  if (std::exchange(runDamage, true)) return;
  DiveAndBlast([this] {
    // The count is tested before it is lowered: a bumpCount of 2 allows two more rushes after the
    // first.
    if (bumpCount-- <= 0) return Kill();
    DelayDo(1, [this] { StartBump(); });
  });
}

// He stays out of reach until his own round brings him up again.
void Skill_W1Boss_Bump::DiveAndBlast(Step next) {
  caster->actorData->isImmune.Set(true, caster.get());
  Pose(diving, skillData->EventTime, [this, next] {
    ShowEffect(logicPosition, skillData->SubEffect);
    StrikeAround(logicPosition, DamageRadius());
    next();
  });
}

void Skill_W1Boss_Bump::ColliderEnter(Ptr<Collider2DBase> touched) {
  if (Ptr<ActorBase> actor = As<ActorBase>(touched->owner))
    Hurt(actor, Towards(caster->logicPosition, actor->logicPosition));
  else if (As<ShieldWall>(touched->owner) && !runOver) HitWall();
}

void Skill_W1Boss_Bump::HitWall() {
  // Keeps UpdateLogic from following, laying mud or arriving, and a second touch of a wall from
  // starting this again.
  runOver = true;
  StopAllAction();  // a wall that is raised between two rushes ends the next one too
  caster->movement->Stop();
  m_collider2DBase->enable = false;
  // The caster is named as the holder, as the boss does for himself, so this lifts his own
  // immunity and he can be hurt during the daze.
  caster->actorData->isImmune.Set(false, caster.get());
  caster->PlayAnimation(AnimationName::Idle);
  caster->AddBuff(nullptr, wallStun, certainBuffFigure);
  ShowEffect(logicPosition, skillData->MissEffect);
  Handle<Node> stars = KeepEffect("W1Boss_Stun", logicPosition);
  DelayDo(dazeTime, [this, stars] {
    DestroyView(stars);
    // After the daze he dives and blasts once more, then the skill ends, however many rushes were
    // left.
    DiveAndBlast([this] { Kill(); });
  });
}
