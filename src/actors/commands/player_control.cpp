#include "actors/commands/player_control.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_util.h"
#include "actors/commands/lock_step_util.h"
#include "actors/hero/actor_player.h"
#include "actors/hero/skill_manager.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/windows.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "core/simulation/measures.h"
#include "data/player/client_data.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "engine/input.h"
#include "engine/prefab.h"
#include "engine/time.h"
#include "map/level/map_manager.h"
#include "net/online/message_handler.h"

COMPONENT(PlayerControl);

namespace {
constexpr float moveFactor = 1000, aimFactor = 27, stickLength = 80;
constexpr double answerSeconds = 0.3;  // by then a command has reached the hero

int32_t Whole(float value, float factor) { return int32_t(std::nearbyint(value * factor)); }

bool IsBusy(const ActorData& hero) { return hero.isForbid || hero.isDead || hero.isFrozen || hero.isDizzy; }
bool IsGhost() { return ClientData::actorPlayer && ClientData::actorPlayer->isGhost; }
bool CanAttack() { return IsGhost() || (ClientData::actorData && !IsBusy(*ClientData::actorData)); }
bool CanMove() { return IsGhost() || (CanAttack() && !ClientData::actorData->isStay); }

void Refuse(const char* textKey) {
  LVector2 at = ClientData::actorPlayer->logicPosition;
  SkillManager::ShowEffect(at.x.ToFloat(), at.y.ToFloat(), "com_WrongSpell", 2);
  ShowToastOfKey(textKey);
}

void StartCoolDown() { PlayerControl::attackCdTime = LFloat(Time::now) + ClientData::actorData->GetMaxCdTime(); }

void CastCurrentSkill() {
  const SkillData& skill = *ClientData::actorData->currSkillData;
  StartCoolDown();
  uint32_t elements[3] = {};
  std::copy_n(ClientData::lastUseElement.Entries().begin(), std::min(ClientData::lastUseElement.Count(), 3), elements);
  LockStepUtil::Attack(skill.Id, elements[0], elements[1], elements[2]);
  EventSystem::DispatchEvent(EventType::UseMagicSuccess);
  if (GameData::isGuide) EventSystem::DispatchEvent(EventType::UseSkill_Guide, skill.ComboType);
}

// By the hand's clock and by the hero's, who began to cool down when the command reached him.
bool IsCoolingDown() {
  return LFloat(Time::now) < PlayerControl::attackCdTime || Now() < ClientData::actorData->attackCdTime;
}

void PressAttack() {
  if (IsGhost()) {
    StartCoolDown();
    return LockStepUtil::Attack(ClientData::actorPlayer->avatarSkillData->Id, 0, 0, 0);
  }
  Ptr<SkillData> skill = ClientData::actorData->currSkillData;
  bool isBare = ClientData::actorData->elements.IsEmpty();  // only before the tutorial's first element
  if (!skill) return Refuse(isBare ? Texts::TakeFireFirst : Texts::ChooseElementFirst);
  if (ClientData::actorPlayer->CheckMp(skill)) return CastCurrentSkill();
  EventSystem::DispatchEvent(EventType::UseMagicFail);
  Refuse(Texts::NotEnoughEnergy);
}
}  // namespace

void PlayerControl::TakeOver(Ptr<ActorPlayer> hero) {
  if (moveHeldSince) LockStepUtil::MoveState(false);  // or a late command would set the new body going
  controlActor = hero;
  attackCdTime = 0;
  moveHeldSince = std::nullopt;
  isStickHeld = mustMoveAgain = mustAttackAgain = moveStatus = false;
  aim = {};
}

void PlayerControl::LetGo() {
  if (moveHeldSince) Walk(false);
  isStickHeld = moveStatus = false;
  for (Key key : {Key::W, Key::S, Key::A, Key::D})
    if (Input::KeyHeld(key)) spentKeys.push_back(key);
}

// The keys go before the stick: who fights with the mouse also clicks while he walks.
void PlayerControl::MoveState(bool value) {
  isStickHeld = value;
  if (!moveStatus) Walk(value);
}

void PlayerControl::MoveDirect(float x, float y) {
  if (isStickHeld && !moveStatus) WalkTowards(x, y);
}

// A release always counts, or a hero who was frozen meanwhile would run on.
void PlayerControl::Walk(bool value) {
  moveHeldSince = value ? std::optional(Time::now) : std::nullopt;
  mustMoveAgain = value && !CanMove();
  if (mustMoveAgain) return;
  MoveX = MoveY = 0;
  LockStepUtil::MoveState(value);
  if (!value && MapManager::sceneType == SceneType::Home) MessageHandler::SendMove();
}

void PlayerControl::WalkTowards(float x, float y) {
  if (!CanMove()) {
    mustMoveAgain = true;
    return;
  }
  // A gate or his death has stopped him, and the key was never let go.
  bool isStalled = moveHeldSince && Time::now > *moveHeldSince + answerSeconds && !GameLogic::isPause &&
                   !ClientData::actorData->moveState;
  if (mustMoveAgain || isStalled) Walk(true);
  Vec2 way = BattleUtil::PastEdges(*ClientData::actorPlayer, {x, y});
  int32_t qx = Whole(way.x, moveFactor), qy = Whole(way.y, moveFactor);
  if (qx == MoveX && qy == MoveY) return;
  MoveX = qx, MoveY = qy;
  LockStepUtil::MoveDirect(qx, qy);
}

void PlayerControl::AttackDirect(float x, float y) {
  aim = {x, y};
  if (!CanAttack()) return;
  int32_t qx = Whole(x, aimFactor), qy = Whole(y, aimFactor);
  if (qx == AttackX && qy == AttackY) return;
  AttackX = qx, AttackY = qy;
  LockStepUtil::AttackDirect(qx, qy);
}

// A press that comes too early is made as soon as he can, if it is held on until then.
void PlayerControl::Attack(bool value) {
  bool wasInVain = std::exchange(mustAttackAgain, value && (!CanAttack() || IsCoolingDown()));
  if (mustAttackAgain) return;
  if (!value) {
    aim = {};
    LockStepUtil::StopAttack();
  }
  if (!CanAttack()) return;
  if (!ClientData::elements.IsEmpty()) ClientData::lastUseElement = ClientData::elements;
  AttackX = AttackY = 0;
  if (value) PressAttack();
  else if (wasInVain) Refuse(Texts::NotYet);
  if (value || wasInVain) ClientData::elements.Clear();  // what he chooses during a cast is for the next
  if (aim != Vec2{}) AttackDirect(aim.x, aim.y);         // the stick was pulled before he could
}

void PlayerControl::Update() {
  ReadMoveKeys();
  if (mustAttackAgain) Attack(true);
  // A window covers the buttons that these keys stand for, and he may be typing into it.
  auto pressed = [](Key key) { return Input::KeyDown(key) && !Windows::IsAnyOpen(); };
  if (pressed(Key::E)) EventSystem::DispatchEvent(EventType::ProcessEvent);
  constexpr Key numbers[] = {Key::Number1, Key::Number2, Key::Number3};
  for (Key key : numbers)
    if (Input::KeyUp(key)) EventSystem::DispatchEvent(EventType::KeyUp, key);
  for (Key key : numbers)
    if (pressed(key)) {
      EventSystem::DispatchEvent(EventType::KeyDown, key);
      if (!Input::KeyHeld(key)) EventSystem::DispatchEvent(EventType::KeyUp, key);  // tapped within one picture
    }
  if (pressed(Key::Q)) EventSystem::DispatchEvent(EventType::OnUseItem);
}

// While a window is open no key counts as held.
void PlayerControl::ReadMoveKeys() {
  if (!controlActor) return;
  std::erase_if(spentKeys, [](Key key) { return !Input::KeyHeld(key) || Input::KeyDown(key); });
  auto held = [isFree = !Windows::IsAnyOpen()](Key key) {
    return isFree && Input::KeyHeld(key) && std::ranges::count(spentKeys, key) == 0 ? 1 : 0;
  };
  bool isAnyHeld = held(Key::W) || held(Key::S) || held(Key::A) || held(Key::D);
  bool hasChanged = std::exchange(moveStatus, isAnyHeld) != isAnyHeld;
  if (hasChanged && (isAnyHeld || !isStickHeld)) Walk(isAnyHeld);
  if (!isAnyHeld) return;
  Vec2 way{float(held(Key::D) - held(Key::A)), float(held(Key::W) - held(Key::S))};
  float length = Length(way);
  way = BattleUtil::GetDirect(length > 0 ? way * (stickLength / length) : way);
  WalkTowards(way.x, way.y);
}
