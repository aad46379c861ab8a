// What floats above a fighter: health, shield, and the numbers that hits and heals throw up. It only shows.
#pragma once
#include <deque>

#include "actors/body/actor_bar.h"
#include "engine/ui/text.h"
#include "ui/battle/hp_bar.h"
#include "ui/world/shield_bar.h"

class HeadBar : public ActorBar {
 public:
  Handle<ShieldBar> shieldBar;
  Handle<HpBar> hpBar;
  Handle<Node> MsgTxt1, MsgTxt2, MsgTxt3, MsgTxt4;  // labels to copy: hit, critical hit, refused hit, heal
  Handle<Text> hpTxt;
  Handle<Node> target;

  void SetTarget(Node* followTarget) override;
  void UpdateShield(uint32_t curr, uint32_t max) override { shieldBar->SetDate(max ? float(curr) / float(max) : 0); }
  void AddHp(int value) override;
  void ReduceHp(int value, HurtingWordType hurtingWordType) override;
  void ShowMsg(const std::string& msg, HurtingWordType type) override;
  void ShowHpTxt() { hpTxt->node->SetActive(true); }  // nothing calls it yet

  void Update() override { ShowMsg(); }
  void LateUpdate() override;
  void UpdateHp(uint32_t curr, uint32_t max) override;
  void SetBarVisible(bool state) override;

  void OnCreated() override;
  FIELDS(shieldBar, hpBar, MsgTxt1, MsgTxt2, MsgTxt3, MsgTxt4, hpTxt)

 protected:
  // Where a text starts, from the bar; units.
  virtual Vec2 TextOffset(HurtingWordType type, float halfWidth) const;

 private:
  struct MsgTxt {
    std::string msg;
    HurtingWordType type;
  };
  void ShowMsg();  // the next text that waits, when it is due
  Vec3 TextStart(Vec2 offset) const;

  std::deque<MsgTxt> masList;
  double showTime = 0;  // when the next text may start
  float textSide = 1;   // of the latest one: -1 left, 1 right
};
