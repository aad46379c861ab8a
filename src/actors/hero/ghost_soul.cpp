/*
 * Lets dead players gather souls to live again, and tells them how they can return. SetData notes
 * who is dead when the soul appears, and from then on that list limits both who sees it and who
 * may take it. A ghost's touch adds one to his count, and CheckGhost then either brings him back
 * or tells him the way that remains.
 */
#include "actors/hero/ghost_soul.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/view_factory.h"
#include "actors/hero/actor_player.h"
#include "core/contacts/collider2d.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/constants.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "data/tables/world_tables.h"
#include "map/level/map_manager.h"
#include "net/room.h"

bool GhostSoul::HasStandingFriend(const ActorPlayer& hero) {
  // Players who have left or fallen don't count, so a hero playing alone gets false.
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (player != hero.actorData && !player->isLeave && !player->HasFallen()) return true;
  return false;
}

// A boss has no foes about him whose souls would do, and neither from the last one nor from a hunt does a gate lead on.
std::string GhostSoul::WayBack(const ActorPlayer& hero) {
  if (!HasStandingFriend(hero)) return "";
  bool isBoss = MapManager::sceneType == SceneType::Boss;
  if (Room::roomMode != RoomMode::Story || (isBoss && MapManager::currLevel == LevelCFG::items.size()))
    return hero.isGhost ? "" : Say(Texts::GiveUpToStayAGhost);
  if (isBoss) return Say(hero.isGhost ? Texts::BackAtTheNextGate : Texts::GiveUpUntilTheNextGate);
  // With 5 souls needed and 2 gathered it says 3. CheckGhost resets the count once the goal is
  // reached, which keeps this unsigned difference from wrapping.
  return Say(hero.isGhost ? Texts::SoulsToGo : Texts::GiveUpForSouls,
             {ParameterUInt(Tuning::SoulsToReturn) - hero.monsterSoulNum});
}

void GhostSoul::ShowWayBack(const ActorPlayer& ghost) {
  std::string way = WayBack(ghost);
  if (ghost.IsLocalPlayer() && !way.empty()) EventSystem::DispatchEvent(EventType::GhostTip, way);
}

void GhostSoul::SetData(LVector2 pos) {
  SetPosition(pos);
  DelayDo(ParameterInt(Tuning::SoulStays), [this] { Kill(); });  // whole seconds
  ViewFactory::CreateDropItem2(this, "Ghost_Soul", pos);
  layer = LayerType::Skill;
  m_collider2DBase = Make<Collider2DBase>(ColliderType::Circle, this);
  m_collider2DBase->SetSize(0.05_lf, 0, 0);
  // Whoever dies later isn't on the list, and can neither see this soul nor take it.
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (player->isDead) users.Add(player->uid);
}

void GhostSoul::UpdateRenderPosition(float interpolation) {
  BaseObject::UpdateRenderPosition(interpolation);
  // For drawing alone: each phone asks about its own player, so nothing that all phones must agree
  // on may depend on it.
  if (view) view->SetActive(ClientData::actorData->isDead && users.Contains(ClientData::actorData->uid));
}

void GhostSoul::ColliderEnter(Ptr<Collider2DBase> other) {
  Ptr<ActorPlayer> ghost = As<ActorPlayer>(other->owner);
  // A dead hero who isn't a ghost gets nothing from it, and a soul already removed isn't counted
  // again.
  if (isRemove || !ghost || !ghost->isGhost || !users.Contains(ghost->actorData->uid)) return;
  BattleFeedback::Effect(logicPosition, "Ghost_SoulGain");
  ghost->monsterSoulNum++;
  ghost->CheckGhost();
  Kill();
}
