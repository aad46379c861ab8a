// What a hero who stands beside it can use (ProcessActionUtil). Only objects of the simulation derive from it.
#pragma once
#include <cstdint>

class ActorBase;
class ActorData;

// Whether a hero may give one of his elements for the one that he finds, and what becomes of his.
enum class Swap { TooDear, OldDrops, OldIsGone };

class Usable {
 public:
  virtual void Use(ActorBase& hero) = 0;                              // his player has chosen it
  virtual bool IsGain(const ActorData& hero) const { return false; }  // he can take it along, and gives nothing for it
  virtual uint32_t HeldElement() const { return 0; }                  // that he would get from it
  virtual Swap SwapElement(ActorData& hero) { return Swap::OldIsGone; }
  virtual bool IsForTheLiving() const { return HeldElement() != 0; }  // a ghost has no flasks, nor buttons for them

 protected:
  ~Usable() = default;
};
