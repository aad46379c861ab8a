#include "core/state_hash.h"
#include "core/action_manager.h"
#include "core/base_object.h"
#include "core/game_data.h"
#include "core/lrandom.h"

namespace {
struct Mixer {
  uint64_t hash = 0x9e3779b97f4a7c15;

  void Add(uint64_t word) {
    hash = (hash ^ word) * 0xff51afd7ed558ccd;
    hash ^= hash >> 32;
  }
  void Add(const List<Ptr<BaseAction>>& actions) {
    for (Ptr<BaseAction> action : actions) Add(uint64_t(action->Elapsed()._val) + action->enable);
  }
};

// Two words at once where one of them is small: angles keep well below 32 bits.
uint64_t Pack(LVector3 angles) {
  return uint64_t(angles.x._val) ^ uint64_t(angles.y._val) << 20 ^ uint64_t(angles.z._val) << 34;
}
}  // namespace

uint64_t StateHash() {
  Mixer mixer;
  for (Ptr<BaseObject> object : GameData::baseObjects) {
    mixer.Add(uint64_t(object->logicPosition.x._val) ^ uint64_t(object->logicPosition.y._val) << 32);
    mixer.Add(Pack(object->logicEulerAngles) + uint64_t(object->actions.Count()));
    mixer.Add(object->actions);
  }
  mixer.Add(ActionManager::Instance().actions);
  mixer.Add(LRandom::_i.randSeed);
  return mixer.hash;
}
