// What floats above a fighter: health, shield, and the numbers that hits and heals throw up. It only shows.
#pragma once
#include <deque>

#include "engine/ui/text.h"
#include "ui/battle/hp_bar.h"
#include "ui/battle/shield_bar.h"

enum class HurtingWordType { AddHp, Normal, Critical, Immune, Absorb };

class HeadBar : public Component {
 public:
  Handle<ShieldBar> shieldBar;
  Handle<HpBar> hpBar;
  Handle<Node> MsgTxt1, MsgTxt2, MsgTxt3, MsgTxt4;  // labels to copy: hit, critical hit, refused hit, heal
  Handle<Text> hpTxt;
  bool showHp = false;  // whether the health may be shown as numbers
  Handle<Node> target;

  void SetTarget(Node* followTarget);  // follows its "HeadPos", or stays where it is
  void UpdateShield(uint32_t curr, uint32_t max) { shieldBar->SetDate(max ? float(curr) / float(max) : 0); }
  void AddHp(int value);
  void ReduceHp(int value, HurtingWordType hurtingWordType);  // the damage, negated
  void ShowMsg(const std::string& msg, HurtingWordType type);
  void ShowHpTxt() { hpTxt->node->SetActive(true); }

  void Update() override { ShowMsg(); }
  void LateUpdate() override;
  virtual void UpdateHp(uint32_t curr, uint32_t max);
  virtual void UpdateEnergy(uint32_t currValue, uint32_t maxValue) {}
  virtual void ShowNoEnergy(uint32_t count) {}
  virtual void UpdateSkillEnergy(uint32_t currValue, uint32_t maxSpValue) {}
  virtual void SetBarVisible(bool state);

  void OnCreated() override;
  FIELDS(shieldBar, hpBar, MsgTxt1, MsgTxt2, MsgTxt3, MsgTxt4, hpTxt)

 private:
  struct MsgTxt {
    std::string msg;
    HurtingWordType type;
  };
  void ShowMsg();  // the next text that waits, when it is due

  std::deque<MsgTxt> masList;
  double showTime = 0;  // when the next text may start
};
