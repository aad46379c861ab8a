/*
 * Folds the simulation into one 64-bit number: every object's place, angles and action timers,
 * then the shared actions' timers, then the random seed. Objects are digested independently and
 * chained by Mix, so their order in the list counts too.
 */
#include "core/state_hash.h"
#include "core/action_manager.h"
#include "core/base_object.h"
#include "core/game_data.h"
#include "core/lrandom.h"

namespace {
uint64_t Digest(const List<Ptr<BaseAction>>& actions) {
  // Starting from the count tells no action (0) from one whose timer is at zero (0x9e3779b1).
  uint64_t sum = uint64_t(actions.Count());
  for (Ptr<BaseAction> action : actions.Entries()) sum = sum * 0x9e3779b1 + uint64_t(action->m_fixElapseTime._val);
  return sum;
}

uint64_t Digest(const BaseObject& object) {
  // A factor of its own for each value, so that swapping x and y changes the sum. Unsigned
  // overflow just wraps.
  return uint64_t(object.logicPosition.x._val) * 0x9e3779b97f4a7c15 +
         uint64_t(object.logicPosition.y._val) * 0xc2b2ae3d27d4eb4f +
         uint64_t(object.logicEulerAngles.x._val) * 0x165667b19e3779f9 +
         uint64_t(object.logicEulerAngles.y._val) * 0x85ebca77c2b2ae63 +
         uint64_t(object.logicEulerAngles.z._val) * 0x27d4eb2f165667c5 + Digest(object.actions) * 0xd6e8feb86659fd93;
}

// The only step that waits for the one before, so each object costs a few nanoseconds.
void Mix(uint64_t& hash, uint64_t word) {
  hash = (hash ^ word) * 0xff51afd7ed558ccd;
  // A product carries only upwards; this brings the high bits back down for the next round.
  hash ^= hash >> 32;
}
}  // namespace

uint64_t StateHash() {
  // Not 0: a zero word mixed into a zero hash would leave it zero.
  uint64_t hash = 1;
  for (Ptr<BaseObject> object : GameData::baseObjects.Entries()) Mix(hash, Digest(*object));
  Mix(hash, Digest(ActionManager::Instance().actions));
  Mix(hash, LRandom::_i.randSeed);
  return hash;
}
