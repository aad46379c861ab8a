// Rewarded adverts.
#pragma once
#include "engine/singleton.h"

class AdsManager : public Singleton<AdsManager> {
 public:
  void Init() {}
};
