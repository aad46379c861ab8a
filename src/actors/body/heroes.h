// The heroes among the fighters.
#pragma once
#include "actors/body/actor_base.h"
#include "core/simulation/game_data.h"

// By the row of his body.
inline bool IsHero(const ActorBase& actor) { return ActorType(actor.actorData->cfgVo->Type) == ActorType::Player; }

// The bodies of all players who are still in the battle, in their order.
template <class Act>
void ForEachHero(Act act) {
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (!player->isLeave && player->actorBase) act(*player->actorBase);
}
