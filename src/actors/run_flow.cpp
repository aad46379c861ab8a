/*
 * Draws the order of worlds for a run and pays gold to an actor.
 */
#include "actors/actor_base.h"
#include "actors/battle_util.h"
#include "core/event_system.h"
#include "core/lrandom.h"
#include "data/world_tables.h"

List<uint32_t> BattleUtil::GetRandWorlds() {
  List<uint32_t> worlds{1}, others;
  for (uint32_t world = 2; world < WorldCFG::items.size(); world++) others.Add(world);
  for (size_t level = 2; level < LevelCFG::items.size() && !others.IsEmpty(); level++) {
    size_t drawn = size_t(LRandom::Range(0, others.Count()));
    worlds.Add(others[drawn]);
    // Taking the drawn world out keeps it from coming twice.
    others.RemoveAt(drawn);
  }
  return worlds;
}

void BattleUtil::AddGoldCoin(Ptr<ActorBase> actor, uint32_t num) {
  actor->actorData->goldCoin += num;
  // Everybody's gold is counted, but only the local player's change is announced.
  if (actor->IsLocalPlayer()) EventSystem::DispatchEvent(EventType::UpdateMoney);
}
