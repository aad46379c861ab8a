// What a new player has, and a new hero.
#pragma once
#include "proto/game.pb.h"

namespace LocalData {
void NewUserData();  // doesn't save
inline uint32_t FirstDress(uint32_t actorId) { return actorId * 1000 + 1; }
GameOldProto::Weapon FirstWeapon(uint32_t actorId);
// With his first dress and five equip slots, the first one unlocked.
GameOldProto::Actor& AddActor(GameOldProto::UserData& profile, uint32_t actorId);
}  // namespace LocalData
