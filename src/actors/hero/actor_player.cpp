#include "actors/hero/actor_player.h"

#include "actors/body/battle_util.h"
#include "actors/buffs/buff_data.h"
#include "core/services/animation_name.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/windows.h"
#include "core/simulation/game_data.h"
#include "data/player/local_data.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_editor_item_type.h"
#include "map/rooms/map_resource_item.h"
#include "map/rooms/map_room.h"
#include "net/room.h"
#include "skills/objects/shield_wall.h"
#include "skills/skill_base.h"

namespace {
constexpr LFloat stickLength = 80;
constexpr LFloat unitsPerFrame = 0.035_lf;  // at full speed
const char* const spareBreath = "80101";    // keeps a revived hero from harm for a moment

// A changed client may send a vector of any length.
LVector2 WithinStick(LVector2 direct) {
  LFloat longest = std::max(std::max(direct.x, -direct.x), std::max(direct.y, -direct.y));
  if (longest > stickLength) direct = direct / longest * stickLength;
  return direct.Magnitude() > stickLength ? direct.Normalized() * stickLength : direct;
}

// Nothing leads him any more, and his player may have held the stick all the time.
void RunOn(ActorPlayer& hero) {
  const ActorData& record = *hero.actorData;
  if (!record.moveState) return;
  if (!record.attackState) hero.UpdateDirect(record.moveDirect);
  hero.UpdateAnimation();
}
}  // namespace

bool ActorPlayer::IsBlocked() const {
  const ActorData& hero = *actorData;
  return !isGhost && (hero.isForbid || hero.isDead || hero.isFrozen || hero.isDizzy);
}

void ActorPlayer::UpdateLogic() {
  bool wasLed = !movement->arrive;
  ActorBase::UpdateLogic();
  if (actorData->isDead) {
    if (isGhost && actorData->moveState) UpdatePosistion();
    return;
  }
  Recover();
  if (wasLed && movement->arrive) RunOn(*this);
  if (!actorData->isForbid) StepOutOfWall();
  bool isLedByFear = HasBuffType(BuffType::Scare) && !movement->arrive;
  bool obeys = !actorData->isForbid && !actorData->isFrozen && !isLedByFear;
  bool walks = actorData->moveState && obeys;
  walks ? UpdatePosistion() : FallWhereHeStands();
  if (actorData->isDead) return;
  if (LVector2 pushedOut; ShieldWall::FixPos(logicPosition, pushedOut)) UpdatePosition(pushedOut);
  if (!actorData->isDead && MapManager::CanPath(logicPosition)) diePos = logicPosition;  // also where a skill set him
}

void ActorPlayer::Recover() {
  if (!IsDue(tickCD, 1)) return;
  AddHp(actorData->recoverHp);
  AddMp(actorData->recoverMp);
}

// A skill that carried him has set him down where no step would ever get him out: onto the nearest ground. Out of a
// wall at once, out of a stone or crate when he wants to walk.
void ActorPlayer::StepOutOfWall() {
  if (MapManager::CanWalk(logicPosition)) return;
  Ptr<MapResourceItem> tile = MapManager::mapGird.Get(MapManager::Key(MapManager::GetGrid(logicPosition)));
  if (!tile) return;
  bool isWall = tile->itemType == MapEditorItemType::Wall || tile->itemType == MapEditorItemType::WallStone;
  if (!isWall && !actorData->moveState) return;
  logicPosition = actorData->mapRoom->NearestGround(logicPosition);
}

void ActorPlayer::FallWhereHeStands() {
  if (!HasGroundAt(logicPosition) && !actorData->isImmune && !actorData->isCarried) DropDie(LVector2::zero);
  if (!actorData->moveState) actorData->moveDirect = LVector2::zero;
}

// Each product is cut by itself: the order is part of the rule.
void ActorPlayer::UpdatePosistion() {
  const ActorData& hero = *actorData;
  LVector2 way = hero.moveDirect.Normalized();
  for (LFloat factor : {hero.moveDirect.Magnitude() / stickLength, unitsPerFrame, hero.moveSpeed, hero.speed,
                        hero.attackState ? hero.attackMoveSpeed : LFloat::one})
    way = way * factor;
  // Turned steering never costs him his life: giddy, he stops at a brink.
  if (!hero.isChaos || HasGroundAt(logicPosition + way)) UpdatePosition(way);
}

// Letting go always counts, or he would run on after a freeze.
void ActorPlayer::SetMoveState(bool value) {
  if (value && IsHeld()) return;
  actorData->moveState = value;
  UpdateAnimation();
}

void ActorPlayer::SetMoveDirect(LVector2 direct) {
  if (IsHeld() || !actorData->moveState) return;
  direct = WithinStick(direct);
  actorData->moveDirect = actorData->isChaos ? -direct : direct;
  if (!actorData->attackState) UpdateDirect(actorData->moveDirect);
}

void ActorPlayer::UpdateAnimation() {
  if (!actorData->isDead && animationManager) animationManager->Rest(Stance());
}

const char* ActorPlayer::Stance() const {
  bool moves = actorData->moveState || !movement->arrive, windsUp = skillBase && skillBase->ActsAtRelease();
  if (!actorData->attackState) return moves ? AnimationName::Run : AnimationName::Idle;
  if (moves) return AnimationName::HeroSkillAttackMove;
  return windsUp ? AnimationName::Skill_Attack1_Ready : AnimationName::HeroSkillAttackStand;
}

void ActorPlayer::SetForbid(bool bol, bool setMoveState, const void* holder) {
  ActorBase::SetForbid(bol, setMoveState, holder);
  if (!actorData->isForbid) return UpdateAnimation();
  if (bol && !actorData->isDead) PlayAnimation(AnimationName::Idle);
  if (bol && setMoveState) actorData->moveState = false;
}

// His record brought these buffs along. Those from the last map go on, those that have waited for a body begin.
void ActorPlayer::LoadAssetsComplete() {
  List<Ptr<BuffData>> buffs = actorData->buffValues;
  for (int i = buffs.Count() - 1; i >= 0; i--) {
    BuffData& buff = *buffs[size_t(i)];
    if (!buff.caster) buff.caster = this;
    if (buff.target) {
      buff.GoOnWith(this);
    } else {
      buff.target = this;
      buff.Add();
    }
  }
}

void ActorPlayer::Die() {
  ActorBase::Die();
  actorData->moveState = false;
  actorData->moveDirect = LVector2::zero;
  ShowBars(false);
  if (MapManager::sceneType == SceneType::MultBattle) {
    actorData->surviveTotalTime = Now();
    actorData->multChikenRank = GameData::multChikenRank--;
    BattleUtil::CheckGameResult();
    EventSystem::DispatchEvent(EventType::UpdateRoomPlayer);
  }
  // Only one phone does this, so it may fail without the others.
  if (IsLocalPlayer()) GuardRule("defeat", [&] { ShowDefeat(); });
}

void ActorPlayer::ShowDefeat() {
  constexpr int fail = 1;
  if (MapManager::sceneType == SceneType::Home) return MapManager::EnterHome(false);
  if (Room::roomMode == RoomMode::Chicken) return Windows::Open(WindowKey::BattleResultView, {false});
  if (GameData::isGameOver) return;  // the run has been booked, and its statistics are shown
  if (!GameData::isMultPlayer) LocalData::SaveGivenUp();
  Windows::Open(WindowKey::LevelResultView, {fail});
}

void ActorPlayer::Revive() {
  if (isGhost) return BattleUtil::ChangeGhostToActor(this);  // who revives him then
  ActorBase::Revive();
  actorData->isGiveup = false;
  ShowBars(true);
  if (IsLocalPlayer()) Windows::Close(WindowKey::LevelResultView);
  AddBuff(this, spareBreath);
}

void ActorPlayer::ShowBars(bool bol) {
  if (headBar) headBar->node->SetActive(bol || !IsLocalPlayer());  // a friend keeps his name
  if (headSkill) headSkill->node->SetActive(bol);
}
