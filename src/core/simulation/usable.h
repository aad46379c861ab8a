// What a hero who stands beside it can use (ProcessActionUtil). Only objects of the simulation derive from it.
#pragma once
#include <cstdint>

class ActorBase;
class ActorData;

class Usable {
 public:
  virtual void Use(ActorBase& hero) = 0;                              // his player has chosen it
  virtual bool IsGain(const ActorData& hero) const { return false; }  // he can take it along, and lays nothing down
  virtual uint32_t HeldElement() const { return 0; }                  // that he would get from it
  virtual bool SwapElement(ActorData& hero) { return true; }          // for one of his; false when he can't pay
  virtual bool IsForTheLiving() const { return HeldElement() != 0; }  // a ghost has no flasks, nor buttons for them

 protected:
  ~Usable() = default;
};
