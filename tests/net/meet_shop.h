// A shop that a test puts before a player who has never been so rich.
#pragma once
#include "actors/body/actor_base.h"
#include "core/simulation/game_data.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "map/rooms/tile_set.h"
#include "scene/shops/shop_offer.h"

constexpr uint32_t fullPurse = 5000;

// An altar or a market, with an offer at his feet.
inline void MeetShop(const std::string& tile, ActorData& player) {
  LVector2 place = player.actorBase->logicPosition, cell = MapManager::GetGrid(place);
  int first = GameData::baseObjects.Count();
  player.mapRoom->mapScene->PlaceObject(cell.x.ToInt(), cell.y.ToInt() + 4, &TileSet::Get("Objects").Find(tile)->item);
  while (!As<ShopOffer>(GameData::baseObjects[first])) first++;
  GameData::baseObjects[first]->SetPosition(place);
  player.goldCoin = fullPurse;
}
