// What the rules tell the bar over a fighter. The interface decides how it looks; a fighter without views has none.
#pragma once
#include "engine/node.h"

enum class HurtingWordType { AddHp, Normal, Critical, Immune, Absorb };

class ActorBar : public Component {
 public:
  bool showHp = false;  // whether the health may be shown as numbers

  virtual void SetTarget(Node* followTarget) = 0;  // follows its "HeadPos", or stays where it is
  virtual void SetBarVisible(bool state) = 0;
  virtual void UpdateHp(uint32_t curr, uint32_t max) = 0;
  virtual void UpdateShield(uint32_t curr, uint32_t max) = 0;
  virtual void AddHp(int value) = 0;
  virtual void ReduceHp(int value, HurtingWordType hurtingWordType) = 0;  // the damage, negated
  virtual void ShowMsg(const std::string& msg, HurtingWordType type) = 0;

  // Only a hero's bar shows these.
  virtual void UpdateEnergy(uint32_t currValue, uint32_t maxValue) {}
  virtual void ShowNoEnergy(uint32_t count) {}
  virtual void UpdateLevel(uint32_t level, uint32_t exp) {}
  // The bar of a running skill, filling or emptying.
  virtual void SetPower(bool value, float time = 0, bool isPress = false) {}
};
