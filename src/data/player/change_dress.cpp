/*
 * Changes the hero's dress in the running game: first his record, then, once the avatar's prefab
 * is handed over, the figure that stands for him.
 */
#include "actors/body/actor_data.h"
#include "actors/hero/actor_player.h"
#include "core/services/camera_manager.h"
#include "core/services/resource_manager.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "map/level/map_manager.h"
#include "scene/home/npc.h"

void ClientDataUtil::ChangeDress(const DressVo& dressVo, const GameOldProto::Actor& actor) {
  ActorData& record = *ClientData::actorData;
  record.SetData(dressVo.ActorId, actor.level(), actor.exp());
  // The record keeps this pointer, so dressVo must be a row that outlives the call, such as one of
  // the table.
  record.dressVo = &dressVo;
  record.dressId = dressVo.Id;

  ActorPlayer& hero = *ClientData::actorPlayer;
  ResourceManager::Instance()->LoadAvatar(dressVo.ResName, [&](const Prefab* prefab) {
    // Without a prefab the old figure stays in place.
    if (!prefab) return;
    Node* figure = prefab->Instantiate(nullptr);
    figure->position = hero.logicPosition.ToVector3();
    // Held before TakeOverFigure gives the hero his new figure, so that the old one can still be
    // destroyed afterwards.
    Handle<Node> undressed = hero.view;
    TakeOverFigure(hero, figure);
    if (undressed) undressed->Destroy();
    constexpr bool isForcePos = true;
    CameraManager::Instance()->SetTarget(figure, isForcePos);
    hero.Revive();
    if (MapManager::sceneType == SceneType::Home) JoinCamp(*figure, dressVo.ActorId);
  });
}
