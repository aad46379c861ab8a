// The bar over a hero: also his name, level and experience, his energy, and how far a skill is charged.
#pragma once
#include "ui/world/head_bar.h"

class ActorData;

class PlayerHeadBar : public HeadBar {
 public:
  float width = 100;  // of the bars, in units
  Handle<Text> playerName, playerLevel;
  Handle<Image> playerExpProgress;
  Handle<Node> playerBg;                       // behind name and level
  std::vector<Handle<Node>> hpSteps, spSteps;  // ticks; the first one is copied as needed
  Handle<Image> power;
  Handle<Node> peril;                                // throbs around the bars while health is low
  Handle<Image> energyBar1, energyBar2, energyBar3;  // all energy, its whole points, what a refused skill needed

  void SetData(const ActorData& actorData);
  // Small, behind the player's own, and with nothing but his health; his name shows while nobody fights, and over his
  // body and his ghost.
  void BecomeFriends();
  void UpdateLevel(uint32_t level, uint32_t exp) override;
  void SetPower(bool value, float time = 0, bool isPress = false) override;

  void Update() override;
  void UpdateHp(uint32_t curr, uint32_t max) override;
  void UpdateEnergy(uint32_t currValue, uint32_t maxValue) override;
  void ShowNoEnergy(uint32_t count) override;
  void SetBarVisible(bool state) override;

  void OnCreated() override;
  MORE_FIELDS(HeadBar, width, playerName, playerLevel, playerExpProgress, playerBg, hpSteps, spSteps, power, peril,
              energyBar1, energyBar2, energyBar3)

 protected:
  Vec2 TextOffset(HurtingWordType type, float halfWidth) const override;

 private:
  void ShowFriend(bool hasFallen);

  uint32_t maxSpValue = 0;
  Ptr<const ActorData> record;
  bool hasName = false, isInPeril = false, isFriends = false;
  float maxTime = 0;
  double totalTime = 0;  // when the power bar is done
  bool isFull = false, isPress = false;
};

// The name over another player in the home camp.
class PlayerHeadBarMuilt : public Component {
 public:
  Handle<Text> playerName, playerLevel;
  bool isDestroy = false;
  Handle<Node> target;

  void SetData(const std::string& name) { playerName->text = name; }
  void SetTarget(Node* followTarget) { target = followTarget->FindDeep("HeadPos"); }
  void LateUpdate() override;
  void OnDestroyed() override { isDestroy = true; }

  FIELDS(playerName, playerLevel)
};
