/*
 * Runs the fight of a hen in two stages, and her chicks. Her curState gates Decide: she takes no
 * turns before Stage1 or during the change to Stage2, and chained DelayDo calls move her on.
 * Chicks read the stage of their master when they appear and can be switched later by
 * ChangeToStage2. The performers don't fight; they run to a coop and die there.
 */
#include "monsters/kinds/chickens.h"

#include "actors/hits/damage_math.h"
#include "core/services/animation_name.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "scene/traps/nests.h"
#include "skills/skill_math.h"

void MonsterCoccoChicken::Init() {
  DelayDo(0.5_lf, [this] { Appear(); });
}

// The camera watches her chicks run home before she shows her temper.
void MonsterCoccoChicken::Appear() {
  HoldRoom(8.5_lf, 1);
  DelayDo(6, [this] {
    PlayAnimation(AnimationName::Anger);
    ShowBanner("Cucco");
    // Her first turn comes 0.5 + 6 + 3 = 9.5 seconds after Init.
    DelayDo(3, [this] { BeginStage(ChickenState::Stage1); });
  });
}

void MonsterCoccoChicken::BeginStage(ChickenState stage) {
  // Both are needed before she acts: a forbidden actor counts as busy and doesn't reach Decide.
  ForbidActor(false);
  curState = stage;
}

void MonsterCoccoChicken::Decide() {
  if (curState == ChickenState::Origin) return;
  if (curState == ChickenState::Stage1 && CurrHp(0, Milli(ParameterUInt(Tuning::DuchessSecondStage)))) Stage1ToStage2();
  // Must follow the line above, which may have begun the change in this very turn.
  if (curState == ChickenState::Stage1ToStage2) return;
  constexpr Tactics::Step stand = &ActorMonster::Daze;
  owesCommand ? Command() : Hunt({.withoutTarget = stand, .withoutSkill = stand, .outOfReach = stand});
}

void MonsterCoccoChicken::Stage1ToStage2() {
  // Set at once, so that the next turn doesn't begin the change again.
  curState = ChickenState::Stage1ToStage2;
  HoldRoom(4.5_lf, 0.1f);
  // Held in her name; ChangeToStage2 of the chick frees it from the same holder.
  for (Ptr<ActorBase> pet : pets) pet->SetForbid(true, this);
  movement->MoveTo(originPos);
  DelayDo(3, [this] {
    if (!actorData->isDead) PlayAnimation(AnimationName::Anger);
    DelayDo(2, [this] {
      BeginStage(ChickenState::Stage2);
      owesCommand = true;
    });
  });
}

void MonsterCoccoChicken::Command() {
  // The command stays owed until skill 0 is ready, so she tries again every turn. It needs neither
  // target nor reach, as it goes past Hunt.
  if (!SelectSkill(0)) return Daze();
  owesCommand = false;
  Attack();
}

void MonsterCoccoChicken::SetDizzy(bool bol, const void* holder) {
  StarMonster::SetDizzy(bol, holder);
  if (bol) PlayAnimation(AnimationName::Dizzy);
}

void MonsterCoccoChicken::DamageDie() {
  StarMonster::DamageDie();
  DeathBlast();
}

void MonsterSmallChicken::Init() {
  List<std::string_view> range(Split(ParameterText(Tuning::HenChargeSpeed), '|'));
  // A range of "800|1200" gives a factor between 0.8 and 1.2.
  speedPar = LRandom::Range(Milli(ToUInt(range[0])), Milli(ToUInt(range[1])));
  Ptr<MonsterCoccoChicken> hen = As<MonsterCoccoChicken>(master);
  // A chick called during the second stage starts in it. With another master, or none, it keeps
  // its own state.
  if (hen && hen->curState == ChickenState::Stage2) curState = ChickenState::Stage2;
}

bool MonsterSmallChicken::FindSkill() {
  if (Now() < attackInterval) return false;
  // Chosen anew at each call, so a change of stage takes effect at once. Unlike SelectSkill it
  // doesn't look at cdTime.
  actorData->currSkillData = actorData->skills[curState == ChickenState::Stage2 ? 0 : 1];
  return true;
}

void MonsterSmallChicken::Decide() {
  constexpr Tactics::Step stand = &ActorMonster::Daze;
  Hunt({.withoutTarget = stand, .withoutSkill = stand, .outOfReach = stand});
}

void MonsterSmallChicken::ChangeToStage2() {
  CancleSkill();
  curState = ChickenState::Stage2;
  FreeFrom(master.get());
}

void MonsterSmallChickenPerformer::Init() {
  if (Happens(5000)) Daze();
  else DelayDo(LRandom::Range(0, 1), [this] { PlayAnimation(AnimationName::Jump); });
  DelayDo(2, [this] { RunHome(); });
}

// Up to a coop, and in. Without one it has arrived already.
void MonsterSmallChickenPerformer::RunHome() {
  // Set before the coops are looked for, so that UpdateLogic can end the run even where there are
  // none.
  running = true;
  const auto& coops = SceneTrapChikenHouse::houses;
  if (coops.IsEmpty()) return;
  LVector2 home = AnyOf(coops)->logicPosition;
  movement->MoveTo(actorData->mapRoom->NearestGround(home + Towards(home, logicPosition) * MapManager::textSize));
  // The course leads to ground beside the coop; the coop itself is added by hand as the last
  // point, since UpdateLogic takes a place without a path for the inside.
  movement->paths.Add(home);
}

void MonsterSmallChickenPerformer::UpdateLogic() {
  ActorMonster::UpdateLogic();
  bool isInside = !MapManager::CanPath(logicPosition);
  // `running` keeps it alive before it sets off, and isDead keeps it from dying twice.
  if (running && (isInside || movement->arrive) && !actorData->isDead) DamageDie();
}
