// What bosses and mini-bosses share.
#pragma once
#include "engine/zone.h"
#include "monsters/actor_monster.h"

// A monster that makes an entrance. Heroes and a camera that it still holds when it is removed go free.
class StarMonster : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void UpdateRenderPosition(float interpolation) override;
  void Die() override;
  void OnRemoved() override;

 protected:
  // The heroes in its room stand still, the banner with the icon "UI_BossIcon_" + key comes after half a second, and
  // three seconds later they are free and the fight starts, unless it is dead by then. The camera rests on it
  // meanwhile.
  void ShowBossAppear(const std::string& key, std::function<void()> start, LFloat bannerTime = LFloat::half);
  void ShowBanner(const std::string& key);
  virtual std::string BannerName() const;

  // Whoever is in its room stands still and can't be hurt, until it lets all go. Who has been fetched away meanwhile
  // goes free.
  void ForbidActor(bool isForbid);
  // The same for so long, also for those who come in late. Their cameras go this share of the way to it in each frame;
  // in the end they return, but the heroes wait for ForbidActor(false).
  void HoldRoom(LFloat seconds, float cameraShare);

  // Its death takes the monsters of its room along, also those who are only announced.
  void DeathBlast(uint32_t damage = 1000, uint32_t mainElement = 0);
  // False for buffs that would hold it, and for unknown ones.
  static bool LeavesControl(uint32_t buffId);

 private:
  Ptr<MapRoom> Room() const { return actorData->mapRoom ? actorData->mapRoom : mapRoom; }  // it enters after its Init
  void DrawCamera(float share);
  void ReleaseCamera();
  bool holdsCamera = false;
  Handle<Zone> hidden;  // what its figure covers
};

// The boss of a world: orders may ask for his goods.
class ActorBoss : public StarMonster {
 public:
  using StarMonster::StarMonster;
  void UpdateRenderPosition(float interpolation) override;
  void Die() override;

  bool startAI = false;  // his entrance is over
  // For the eye: he glows while his wounds make him fight in another way.
  virtual bool IsRaging() const { return false; }

 protected:
  void Enter(const std::string& key) {
    ShowBossAppear(key, [this] { startAI = true; });
  }
  virtual bool LeavesGoods() const { return true; }
  LFloat HpShare() const { return LFloat(actorData->currHp) / LFloat(actorData->maxHp); }
  uint32_t OwnParameter() const;                           // the row's ParameterValue
  void DropTimers();                                       // all that he had planned
  void After(LFloat seconds, std::function<void()> step);  // unless he is dead by then
  void ShowEffect(const std::string& resName, float seconds = 2) const;
  // How he feels, for so long or until he dies: on this part of his figure.
  void ShowMood(const std::string& resName, LFloat seconds, Node* part);

  // Chooses the last skill that is ready, looking no further than to this position.
  bool FindLastReadySkill(int first);
  bool ChooseAnyOf(const List<Ptr<SkillData>>& skills);

 private:
  Handle<Node> rageGlow, mood;
};

// Nothing freezes, stuns or scares him.
class SteadfastBoss : public ActorBoss {
 public:
  using ActorBoss::ActorBoss;
  using ActorBoss::AddBuff;
  void AddBuff(Ptr<ActorBase> caster, uint32_t buffId, uint32_t buffFigure) override {
    if (LeavesControl(buffId)) ActorBoss::AddBuff(caster, buffId, buffFigure);
  }
};
