/*
 * Turns a dead hero into a ghost and back, raises the level of his elements, and moves actors to
 * another place. A ghost stays dead in his record: isGhost, an immunity and a borrowed skill carry
 * him until ChangeGhostToActor takes them back and revives him. Changes to the state of the game
 * run for any hero, while windows, buttons and toasts are kept to the local player. Both teleports
 * wait 0.3 s and then share Arrive, which does the actual move.
 */
#include "actors/body/battle_util.h"

#include "actors/body/accessory_type.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/scene_event_type.h"
#include "actors/body/view_factory.h"
#include "actors/commands/process_action_util.h"
#include "actors/hero/actor_player.h"
#include "actors/hero/ghost_soul.h"
#include "actors/run/drop_util.h"
#include "core/contacts/collider2d.h"
#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/resource_manager.h"
#include "core/services/windows.h"
#include "core/simulation/action_manager.h"
#include "core/simulation/draws.h"
#include "data/tables/cells.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "data/tables/tuning.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"

namespace {
constexpr LFloat teleportTime = 0.3_lf;
constexpr bool withSkills = true;
struct Journey {};

// The skill bar stays with the player while his figure changes.
void TakeFigure(ActorPlayer& player, const std::string& resName, bool showsSkills) {
  // The callers change the rules outside this guard, so when no figure comes the old view stays
  // and the hero is still changed. LoadAvatar has to call back before it returns, as the check for
  // null follows at once.
  GuardRule("figure", [&] {
    const Prefab* figure = nullptr;
    ResourceManager::Instance()->LoadAvatar(resName, [&](const Prefab* prefab) { figure = prefab; });
    if (!figure || player.isRemove) return;
    // Taken off the old view first, or it would be destroyed along with it.
    if (player.headSkill) {
      player.headSkill->node->SetParent(nullptr, false);
      player.headSkill->node->SetActive(showsSkills);
    }
    if (player.view) player.view->Destroy();
    ViewFactory::ChangeView(&player, figure->Instantiate(nullptr));
  });
}

void SwitchSkillButtons(const ActorPlayer& player, const Value& look = {}) {
  if (player.IsLocalPlayer()) EventSystem::DispatchEvent(EventType::SwitchSkillBtn, look);
}

// One step, or Parameter2 more when the accessory's chance comes up: a Parameter2 of 1 makes 2
// steps. The chance is drawn only for a hero who wears it.
uint32_t UpgradeSteps(const ActorData& record) {
  Ptr<const AccessoryVo> lucky;
  if (!record.GetAccessoryByGroup(AccessoryGroup::LuckyUpgrade, lucky)) return 1;
  return Happens(ToInt(lucky->Parameter1)) ? ToUInt(lucky->Parameter2) + 1 : 1;
}

// Unless he was removed meanwhile.
void Arrive(Ptr<ActorBase> actor, LVector2 endPos, Ptr<MapRoom> room) {
  if (actor->isRemove) return;
  // Both are read before the move, since Forsake needs the room and the spot he has left. A
  // teleport within one room forsakes nothing.
  Ptr<MapRoom> left = actor->actorData->mapRoom;
  LVector2 from = actor->logicPosition;
  actor->diePos = endPos;
  actor->StopMove();  // his way began elsewhere, and would lead him through walls
  actor->SetPosition(endPos);
  BattleUtil::EnterRoom(actor, room);
  if (As<ActorPlayer>(actor) && left != room) left->Forsake(from);
}
}  // namespace

// He keeps isDead, so UpdateLogic takes its branch for the dead, which lets a ghost move but skips
// recovery, falling and walls. A second call returns early and draws no other body.
void BattleUtil::ChangeActorToGhost(Ptr<ActorPlayer> player) {
  if (player->isGhost) return;
  player->isGhost = true;
  List<std::string_view> avatars(Split(ParameterText(Tuning::GhostForms), '|'));
  const ActorVo& avatar = ActorCFG::items[ToUInt(AnyOf(avatars))];
  // Held in his own name: ChangeGhostToActor has to release it with the same holder.
  player->actorData->isImmune.Set(true, player.get());
  ChangeActorToAvatar(player, avatar);
  if (player->IsLocalPlayer()) Windows::Close(WindowKey::LevelResultView);
  GhostSoul::ShowWayBack(*player);
}

// Ends what the old body was doing before the new one takes over. The avatarSkillData set here is
// the one skill that MayCast allows a ghost.
void BattleUtil::ChangeActorToAvatar(Ptr<ActorPlayer> player, const ActorVo& actorVo) {
  player->CancleSkill();
  player->StopAllAction();
  player->logicScale = 1;
  // Souls are gathered by touch, so a ghost needs his collider.
  player->m_collider2DBase->enable = true;
  player->avatarSkillData = Make<SkillData>(SkillCFG::items[ToUInt(actorVo.Skills)]);
  TakeFigure(*player, actorVo.ResName, !withSkills);
  player->actorData->actionItem = nullptr;  // on every phone, or a command to use it would part them
  player->actorData->sceneEventType = SceneEventType::None;
  ProcessActionUtil::ChoiceEnded(*player->actorData);
  // The rest concerns only the buttons on his own screen. ParameterValue must hold at least two
  // parts split by '|'.
  if (!player->IsLocalPlayer()) return;
  List<std::string_view> button(Split(actorVo.ParameterValue, '|'));
  SwitchSkillButtons(*player, OtherSkill{1, std::string(button[0]), std::string(button[1])});
}

void BattleUtil::ChangeGhostToActor(Ptr<ActorPlayer> player) {
  if (!player->isGhost) return;
  // Cleared before Revive, which sends a ghost back to this method: with the flag still set the
  // two would call each other without end.
  player->isGhost = false;
  player->actorData->isImmune.Set(false, player.get());
  player->Revive();
  ChangeAvatarToActor(player);
}

void BattleUtil::ChangeAvatarToActor(Ptr<ActorPlayer> player) {
  player->avatarSkillData = nullptr;
  TakeFigure(*player, player->actorData->dressVo->ResName, withSkills);
  SwitchSkillButtons(*player);
  BattleFeedback::Effect(player->logicPosition, "Ghost_Revive", 2);
}

void BattleUtil::UpgradeElementLevel(Ptr<ActorBase> actor, uint32_t element) {
  ActorData& record = *actor->actorData;
  uint32_t highest = ParameterUInt(Tuning::HighestElementLevel);
  if (record.ElementLevel >= highest) {
    if (actor->IsLocalPlayer()) ShowToastOfKey(Texts::ElementIsGrown);
    return;
  }
  if (MapManager::sceneType == SceneType::Home) return;
  // Extra steps can't pass the top: from 4, with 2 steps and a highest level of 5, he gets 5.
  record.ElementLevel = std::min(record.ElementLevel + UpgradeSteps(record), highest);
  const ZarnithLevelVo& level = ZarnithLevelCFG::items[record.ElementLevel];
  // The rates of the new row replace those of the last level instead of adding to them.
  // UpdatePlayerAttrs has to follow both, and UpdateHp comes last to show the result.
  record.AddMaxHpByPercent = level.HpAddRate;
  record.AddAttackByPercent = level.DamageAddRate;
  record.UpdatePlayerAttrs();
  actor->UpdateHp();
  if (actor->IsLocalPlayer()) {
    EventSystem::DispatchEvent(EventType::ElementUpgrade, element);
    ShowToastOfKey(Texts::ElementGrew);
  }
  if (record.mapRoom->roomType != RoomType::Chicken)
    DropUtil::RandomDrop(ParameterUInt(Tuning::ElementUpgradeDrop), actor->logicPosition, false, actor->mapRoom);
}

// Nothing holds him during the delay, so he may still walk until Arrive stops him. If he is
// removed meanwhile, he isn't moved, but the effect at the goal still shows.
void BattleUtil::MoveTeleport(Ptr<ActorBase> actor, LVector2 startPos, LVector2 endPos, Ptr<MapRoom> room) {
  BattleFeedback::Effect(startPos, "ItemFX_teleportIn", 2);
  ActionManager::Instance().DelayDo(teleportTime, [=] {
    Arrive(actor, endPos, room);
    BattleFeedback::Effect(endPos, "ItemFX_teleportOut", 2);
  });
}

void BattleUtil::MoveTeleport2(Ptr<ActorBase> actor, LVector2 startPos, LVector2 endPos, Ptr<MapRoom> room) {
  const void* journey = Make<Journey>().get();  // one of several may be under way
  actor->actorData->isImmune.Set(true, journey);
  actor->SetForbid(true, journey);  // what he began here would be carried along
  BattleFeedback::Effect(startPos, "fire_TeleportIn", 2);
  ActionManager::Instance().DelayDo(teleportTime, [=] {
    Arrive(actor, endPos, room);
    // After Arrive, so that he can't act or be hurt before he stands at the goal.
    actor->FreeFrom(journey);
    BattleFeedback::Effect(endPos, "fire_TeleportIn", 2);
  });
}
