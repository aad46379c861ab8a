#include "core/simulation/state_hash.h"
#include "core/math/lrandom.h"
#include "core/simulation/action_manager.h"
#include "core/simulation/base_object.h"
#include "core/simulation/game_data.h"

namespace {
uint64_t Digest(const List<Ptr<BaseAction>>& actions) {
  uint64_t sum = uint64_t(actions.Count());
  for (Ptr<BaseAction> action : actions.Entries()) sum = sum * 0x9e3779b1 + uint64_t(action->m_fixElapseTime._val);
  return sum;
}

// Places and angles keep well below 32 bits, so several share a word.
uint64_t Digest(const BaseObject& object) {
  const LVector2& place = object.logicPosition;
  const LVector3& angles = object.logicEulerAngles;
  uint64_t turned = uint64_t(angles.x._val) ^ uint64_t(angles.y._val) << 20 ^ std::rotl(uint64_t(angles.z._val), 40);
  uint64_t digest = (uint64_t(place.x._val) ^ std::rotl(uint64_t(place.y._val), 32)) * 0x9e3779b97f4a7c15 + turned;
  digest += object.RecordDigest() * 0xc2b2ae3d27d4eb4f;
  return object.actions.IsEmpty() ? digest : digest + Digest(object.actions) * 0xd6e8feb86659fd93;
}

// The only step that waits for the one before, so each object costs a few nanoseconds.
void Mix(uint64_t& hash, uint64_t word) {
  hash = (hash ^ word) * 0xff51afd7ed558ccd;
  hash ^= hash >> 32;
}
}  // namespace

uint64_t StateHash() {
  uint64_t hash = 1;
  for (Ptr<BaseObject> object : GameData::baseObjects.Entries()) Mix(hash, Digest(*object));
  Mix(hash, Digest(ActionManager::Instance().actions));
  Mix(hash, LRandom::_i.randSeed);
  return hash;
}
