#pragma once
#include "actors/body/accessory_type.h"
#include "actors/body/actor_base.h"
#include "data/tables/cells.h"

// The actor's accessories from the last to the first: the order in which most rules ask them.
template <class Visit>
void ForAccessorys(const ActorBase& actor, Visit visit) {
  auto& accessorys = actor.actorData->accessorys;
  for (int i = accessorys.Count() - 1; i >= 0; i--)
    if (i < accessorys.Count()) visit(*accessorys[size_t(i)]);
}
