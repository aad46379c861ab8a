// What bosses and mini-bosses share.
#pragma once
#include "monsters/actor_monster.h"

// A monster that makes an entrance. Heroes and a camera that it still holds when it is removed go free.
class StarMonster : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void OnRemoved() override;

 protected:
  // The heroes stand still, the banner with the icon "UI_BossIcon_" + key comes after half a second, and three seconds
  // later they are free and the fight starts.
  void ShowBossAppear(const std::string& key, std::function<void()> start);
  void ShowBanner(const std::string& key);
  void ForbidActor(bool isForbid);

  // The camera leaves the hero and goes this share of the way to the monster.
  void DrawCamera(float share);
  void ReleaseCamera();

  // Its death takes the monsters of its room along.
  void DeathBlast(uint32_t damage = 1000, uint32_t mainElement = 0);
  // False for buffs that would hold it, and for unknown ones.
  static bool LeavesControl(uint32_t buffId);

 private:
  bool holdsHeroes = false, holdsCamera = false;
};

// The boss of a world: orders may ask for his goods.
class ActorBoss : public StarMonster {
 public:
  using StarMonster::StarMonster;
  void Die() override;
  virtual void DelayCallBone() {}  // the last tree that guarded him is gone
};
