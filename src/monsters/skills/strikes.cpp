/*
 * Makes monsters hit a target, the space around them or their whole room. An AI caster's blow
 * mostly waits behind a pose or a delay, and the callback then picks the victims, so what counts
 * is who is there at that moment and not at the cast. Some skills go on after that, with
 * UpdateLogic hurting or healing at each pulse until Kill. Flags such as isLit, addHp and start
 * tell UpdateLogic and Kill how far a skill has come.
 */
#include "monsters/skills/strikes.h"

#include "actors/body/actor_factory.h"
#include "actors/body/battle_util.h"
#include "actors/body/heroes.h"
#include "bosses/world7_boss.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/action_manager.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "scene/items/drop_explosive_stone.h"
#include "skills/objects/orbiters.h"
#include "skills/objects/shield_wall.h"
#include "skills/skill_util.h"

namespace {

// Null means that the stage has no pose. In Skill_Room_Range::StartMagic strike decides more than
// the looks: without it an AI caster doesn't get to ExecuteAttack.
struct Poses {
  const char *ready = nullptr, *strike = nullptr;
};
constexpr Poses firstPoses{AnimationName::Skill_Attack1_Ready, AnimationName::Skill_Attack1};
constexpr Poses secondPoses{AnimationName::Skill_Attack2_Ready, AnimationName::Skill_Attack2};

Poses PosesOf(SkillEffectRoomType kind) {
  using enum SkillEffectRoomType;
  if (kind == DamageEnemeys || kind == PurplePotato || kind == AllRoomUnits) return firstPoses;
  if (kind == AddFriendsHp) return {nullptr, AnimationName::Skill_Loop_Attack1};
  return kind == SliencePlayer ? secondPoses : Poses{};
}
}  // namespace

void Skill_Attack::StartMagic() {
  enum : uint32_t { AtTarget = 1, InFront };
  // The direction is fixed at the start of the announcement. Normal measures its own way again
  // when the blow falls.
  if (caster->targetObject) attackDirect = caster->targetObject->logicPosition - caster->attackPos();
  Announce(AnimationName::Normal_Attack1_Ready, AnimationName::Normal_Attack1, [this] {
    // The target may have gone during the announcement, and Normal reads it unchecked, so it is
    // tested here again. KillAfter stands outside the tests, so the skill also ends when there was
    // nobody to hit.
    if (caster->targetObject && skillData->SkillSubType == AtTarget) Normal();
    if (caster->targetObject && skillData->SkillSubType == InFront) Sector();
    KillAfter(1);
  });
}

void Skill_Attack::Normal() {
  LVector2 way = caster->targetObject->logicPosition - caster->attackPos();
  // A target can step out of the blow while it is announced. The edge itself is outside: with a
  // radius of 2, one at 1.9 is struck and one at 2 is not.
  if (way.Magnitude() < ShotRadius()) Strike(caster->targetObject, way.Normalized());
}

void Skill_Attack::Sector() {
  ShowSwing();
  StrikeCone(BattleUtil::DamageList(caster, skillData, caster->attackPos(), ShotRadius()), ShotRadius(),
             caster->logicPosition);
}

void Skill_Trigger::StartMagic() {
  ShowCasting();
  AddBodyCollider();
  KillAfter(skillData->Duration);
}

void Skill_Trigger::UpdateLogic() {
  MonsterSkill::UpdateLogic();
  // The skill moves along with its caster, so that touches count where he is now and not where he
  // cast it.
  logicPosition = caster->logicPosition;
}

void Skill_Trigger::ColliderEnter(Ptr<Collider2DBase> touched) {
  // Struck gives null for a touch that doesn't count. The direction leads from the caster to the
  // victim.
  if (Ptr<ActorBase> victim = Struck(touched)) Hurt(victim, victim->logicPosition - caster->logicPosition);
}

void Skill_Self_Range::StartMagic() {
  // Only an AI caster gives a warning; for others the effect comes at once.
  if (!caster->isAI) return DoDamage();
  bool isHelp = skillData->DamageType == DamageType::Friends || skillData->DamageType == DamageType::FriendsButCaster;
  // No mark warns of a skill that helps friends. For BoomSelf the mark gets the Duration, the same
  // time that DoDamage lets the fuse burn.
  if (!isHelp) ShowMark("Fx_foe_warn", Kind() == RangeEffectType::BoomSelf ? skillData->Duration : 0);
  Announce(ReadyPose(), AttackPose(), [this] { DoDamage(); });
}

void Skill_Self_Range::UpdateLogic() {
  MonsterSkill::UpdateLogic();
  logicPosition = caster->logicPosition;
}

// BoomSelf leaves here with a lit fuse, and the other kinds act and end at once. The delay runs in
// ActionManager and its callback holds a bare this, so the skill has to stay until then. That is
// why isLit is set before the delay is asked for.
void Skill_Self_Range::DoDamage() {
  if (Kind() == RangeEffectType::BoomSelf) {
    isLit = true;
    return ActionManager::Instance().DelayDo(skillData->Duration, [this] { BoomSelf(); });
  }
  ShowEffect(caster->logicPosition, skillData->MainEffect);
  Act(Struck(caster->logicPosition, DamageRadius()));
  Kill();
}

// While the fuse burns every call is ignored, whoever makes it. BoomSelf puts isLit out and then
// calls this again.
void Skill_Self_Range::Kill() {
  if (!isLit) MonsterSkill::Kill();
}

// BoomSelf doesn't get here, as DoDamage branches off before. An unknown sub-type does nothing,
// though its effect has been shown.
void Skill_Self_Range::Act(const Actors& victims) {
  switch (Kind()) {
    case RangeEffectType::Normal:
      return HurtAll(victims);
    case RangeEffectType::Camera:
      EventSystem::DispatchEvent(EventType::ScreenShot, caster);
      return HurtAll(victims);
    case RangeEffectType::ReduceEnergy:
      for (Ptr<ActorBase> actor : Backwards(victims)) {
        actor->actorData->ReduceMp(skillData->SkillValue1);
        actor->UpdateMp();
      }
      return;
    case RangeEffectType::SuckBlood:
      // SkillValue1 names a buff here. The caster gets it once, however many are hit, and even if
      // nobody is.
      caster->AddBuff(caster, skillData->SkillValue1, plainBuffFigure);
      return HurtAll(victims);
    case RangeEffectType::Create:
      HurtAll(victims);
      return CreateStone(skillData->SkillValue1);
    case RangeEffectType::BuffToType:
      // This kind hurts nobody. The buff goes to those whose MonsterType is either of the two
      // values.
      for (Ptr<ActorBase> actor : victims) {
        uint32_t kind = actor->actorData->cfgVo->MonsterType;
        if (kind == skillData->SkillValue1 || kind == skillData->SkillValue2)
          actor->AddBuff(caster, skillData->Buff, "0");
      }
      return;
    case RangeEffectType::Sheep:
      for (Ptr<ActorBase> actor : Backwards(victims)) Transform(actor);
      return;
    default:
      return;
  }
}

void Skill_Self_Range::HurtAll(const Actors& victims) const {
  for (Ptr<ActorBase> actor : Backwards(victims)) Hurt(actor, Towards(caster->logicPosition, actor->logicPosition));
}

// A monster is gone with it, without loot or last word. A hero stays: without him the run could not end.
void Skill_Self_Range::BoomSelf() {
  // This must come before the Kill at the end, which would otherwise be ignored and leave the
  // skill running for good.
  isLit = false;
  ShowEffect(caster->logicPosition, skillData->MainEffect);
  HurtAround(caster->logicPosition, DamageRadius());
  // The caster may have been removed while the fuse burned. The blast comes all the same, but he
  // isn't killed or reported a second time.
  if (caster->isAI && !caster->isRemove) {
    caster->Kill();
    EventSystem::DispatchEvent(EventType::KillRoomMonster);
  }
  Kill();
}

// Only common foes: no hero or peddler, nobody with a boss's bar, and nobody whom a boss counts as his.
void Skill_Self_Range::Transform(Ptr<ActorBase> actor) const {
  constexpr uint32_t farewell = 38;  // the SkillType that takes back what he gave his friends
  const ActorData& record = *actor->actorData;
  uint32_t newKind = skillData->SkillValue1;
  bool isBosss = actor->master && actor->master->actorData->HasBossBar();
  // One who already is of the new kind is left alone, or he would only be replaced by his like.
  if (record.actorType != ActorType::None || isBosss || record.cfgId == newKind) return;
  const SkillVo* lastWord = SkillCFG::items.Find(record.cfgVo->DeadSkill);
  // Kill brings no last word, so the one kind that matters to his friends is cast by hand while he
  // is still there.
  if (lastWord && lastWord->SkillType == farewell)
    SkillUtil::UseSkill(actor, Make<SkillData>(*lastWord), SkillUtil::instantly);
  // The new actor takes over place, camp and room. The old one is killed last because record still
  // refers to his data.
  ActorFactory::CreateActor(newKind, actor->logicPosition, record.campType, record.mapRoom);
  actor->Kill();
}

// Looks at a square of 19 by 19 cells around the caster, up to 361, and keeps the path cells
// without a stone. Each cell drawn leaves the list, so no two stones of a cast share one, and when
// the list runs out fewer than count are laid.
void Skill_Self_Range::CreateStone(uint32_t count) {
  constexpr int reach = 9;  // cells
  List<LVector2> free;
  LVector2 middle = MapManager::GetGrid(caster->logicPosition);
  for (int x = -reach; x <= reach; x++)
    for (int y = -reach; y <= reach; y++)
      if (LVector2 cell = middle + LVector2(x, y);
          MapManager::IsPath(cell) && !DropExplosiveStone::dropStones.Contains(cell))
        free.Add(cell);
  for (; count > 0 && !free.IsEmpty(); count--) {
    auto cell = TakeAnyOf(free);
    Make<DropExplosiveStone>(CasterRoom())->SetData(caster, skillData, cell);
  }
}

void Skill_Room_Range::StartMagic() {
  if (!caster->isAI) {
    ExecuteAttack();
    return KillAfter(skillData->Duration);
  }
  Poses poses = PosesOf(Kind());
  Pose(poses.ready, skillData->ReadyTime, [this, poses] {
    if (poses.strike) Pose(poses.strike, skillData->EventTime, [this] { ExecuteAttack(); });
    // The Duration starts together with the strike pose, so EventTime is taken out of it: with an
    // EventTime of 1 and a Duration of 4, whatever ExecuteAttack sets going has 3 left.
    KillAfter(skillData->Duration);
  });
}

void Skill_Room_Range::ExecuteAttack() {
  ShowCastEffect(caster->logicPosition);
  ShowEffect(caster->logicPosition, skillData->MainEffect, skillData->Duration);
  switch (Kind()) {
    case SkillEffectRoomType::DamageEnemeys:
    case SkillEffectRoomType::GoldDamage:
      for (Ptr<ActorBase> enemy : Backwards(BattleUtil::GetEnemys(caster))) Strike(enemy, attackDirect);
      break;
    case SkillEffectRoomType::AddFriendsHp:
      // Nothing is healed yet. The flag lets UpdateLogic do it at each pulse until the skill ends.
      addHp = true;
      break;
    case SkillEffectRoomType::SliencePlayer:
      return AddBuffToPlayers();
    case SkillEffectRoomType::PurplePotato:
      return RandomDamageDie();
    case SkillEffectRoomType::AllRoomUnits:
      for (Ptr<ActorBase> actor : Backwards(BattleUtil::DamageList(caster, skillData))) Hurt(actor, attackDirect);
      break;
  }
}

// One hero, drawn from the caster's enemies, is struck, not all of them. Without a hero among them
// nothing happens.
void Skill_Room_Range::AddBuffToPlayers() {
  Actors heroes = Backwards(BattleUtil::GetEnemys(caster));
  heroes.RemoveAll([](Ptr<ActorBase> enemy) { return !IsHero(*enemy); });
  if (Ptr<ActorBase> hero = AnyOrNone(heroes)) Strike(hero, attackDirect);
}

void Skill_Room_Range::RandomDamageDie() {
  Actors all = BattleUtil::DamageList(caster, skillData);
  // The draw takes place only while a hero is on the list, but it is made over the whole list and
  // not over the heroes alone.
  if (std::none_of(all.Entries().begin(), all.Entries().end(), [](auto foe) { return IsHero(*foe); })) return;
  uint32_t share = skillData->SkillValue1;  // thousandths
  // The division rounds down: a share of 500 takes 3 of 7, and none of 1. The drawn numbers are
  // places in all and don't repeat, so nobody is drawn twice.
  for (int drawn : BattleUtil::RandomNoRepeated(all.Count(), int(all.Count() * share / 1000))) {
    ShowEffect(all[drawn]->logicPosition, skillData->HitEffect);
    // One death may cause another, so someone drawn can be dead before his turn.
    if (!all[drawn]->actorData->isDead) all[drawn]->DamageDie();
  }
}

void Skill_Room_Range::UpdateLogic() {
  MonsterSkill::UpdateLogic();
  if (!addHp || !IsPulseDue()) return;
  for (Ptr<ActorBase> ally : Backwards(BattleUtil::GetFriends(caster))) {
    ShowEffect(ally->logicPosition, skillData->HitEffect);
    ally->AddHp(skillData->SkillValue1);
  }
}

void Skill_Scrifice::StartMagic() {
  // Cleared at each cast, so that a ball eaten during an earlier one doesn't spare the boss in
  // Kill.
  if (Ptr<World7Boss> boss = As<World7Boss>(caster)) boss->hasEatScrificeBall = false;
  DelayDo(skillData->ReadyTime, [this] { Attack(); });
}

// The list is made anew at each call. Attack strengthens those who live then, and Scrifice takes
// those who live later, so a friend who joins in between dies without having had the buff.
SkillAgent::Actors Skill_Scrifice::Offerings() const {
  Actors friends = Backwards(BattleUtil::GetFriends(caster));
  friends.RemoveAll([this](Ptr<ActorBase> ally) { return ally == caster || ally->actorData->isDead; });
  return friends;
}

void Skill_Scrifice::Attack() {
  for (Ptr<ActorBase> ally : Offerings()) {
    ally->AddBuff(caster, ParameterText(Tuning::CinderCrewBuffs));
    ShowEffect(ally->logicPosition, skillData->SubEffect);
  }
  // From here on UpdateLogic hurts those around the caster; during ReadyTime it only follows him.
  start = true;
  KeepEffect(skillData->MainEffect, logicPosition);
  Pose(AnimationName::Skill_Loop_Attack1, Milli(skillData->SkillValue3), [this] { Scrifice(); });
}

void Skill_Scrifice::UpdateLogic() {
  MonsterSkill::UpdateLogic();
  logicPosition = caster->logicPosition;
  if (!start || !IsPulseDue()) return;
  for (Ptr<ActorBase> actor : Backwards(Struck(logicPosition, DamageRadius()))) Hurt(actor);
}

// Each ball is released before its ally dies, from the place where he stands. The skill then waits
// until all balls are gone. With no friends left the list is empty from the start, so the wait is
// over at the first check.
void Skill_Scrifice::Scrifice() {
  constexpr LFloat longestFlight = 10;  // seconds; a ball can miss a caster who was pushed
  for (Ptr<ActorBase> ally : Offerings()) {
    scriballs.Add(Release<ToCasterBall>(ally->logicPosition, caster->logicPosition - ally->logicPosition));
    if (!ally->actorData->isDead) ally->DamageDie();
  }
  auto haveFlown = [this] {
    scriballs.RemoveAll([](Ptr<BaseObject> ball) { return ball->isRemove; });
    return scriballs.IsEmpty();
  };
  ConditionDo(0, haveFlown, [this] { Kill(); });
  KillAfter(longestFlight);
}

// A boss who has eaten nothing pays for it.
void Skill_Scrifice::Kill() {
  // The wait for the balls and the time limit in Scrifice can both call this, and a second pass
  // would give the boss his penalty twice.
  if (isRemove) return;
  MonsterSkill::Kill();
  // Balls still in flight go with the skill, before the boss is judged below.
  for (Ptr<BaseObject> ball : scriballs)
    if (!ball->isRemove) ball->Kill();
  if (Ptr<World7Boss> boss = As<World7Boss>(caster); boss && !boss->hasEatScrificeBall)
    boss->AddBuff(boss, ParameterText(Tuning::CinderHungryBuff));
}

void Skill_Create_Circle::StartMagic() {
  Pose(AnimationName::Skill_Attack1_Ready, skillData->ReadyTime, [this] { Attack(); });
}

void Skill_Create_Circle::Attack() {
  constexpr LFloat warning = 1.5_lf;  // seconds
  if (IsCasterDead() || !caster->targetObject) return Kill();
  // The place is fixed before the warning, so the target has 1.5 seconds to walk out of the ring.
  LVector2 centre = caster->targetObject->logicPosition;
  ShowWarning(skillData->PreEffect, centre, warning);
  Pose(AnimationName::Skill_Attack1, warning, [this, centre] {
    // RaiseRing reads the target again, and he may have gone during the warning.
    if (caster->targetObject) RaiseRing(centre);
    Kill();
  });
}

// The ring stands around the old place, but its first post is turned by where the target is now,
// as seen from the caster.
void Skill_Create_Circle::RaiseRing(LVector2 centre) {
  LVector2 first = Towards(caster->logicPosition, caster->targetObject->logicPosition);
  uint32_t posts = skillData->SkillValue1;
  for (LVector2 outward : Spokes(first, posts, skillData->Angle))
    Release<ShieldWall>(centre + outward.Normalized() * DamageRadius(), outward);
}
