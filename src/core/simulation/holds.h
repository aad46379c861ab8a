// Who keeps a fighter from something, or the clock from running: skills, buffs, bosses, gates, windows, or he himself.
// It lasts until the last of them lets go, and nobody lets go for another. A holder who is removed lets go too, or it
// would last for good.
#pragma once
#include "core/simulation/containers.h"

class Holds {
 public:
  operator bool() const { return !holders.IsEmpty(); }
  bool IsHeldBy(const void* holder) const { return holders.Contains(holder); }
  void Set(bool isHeld, const void* holder) {
    if (!isHeld) holders.Remove(holder);
    else if (!IsHeldBy(holder)) holders.Add(holder);
  }
  void Clear() { holders.Clear(); }

 private:
  List<const void*> holders;
};
