// What the skills of monsters share.
#pragma once
#include "map/grid/map_grid.h"
#include "skills/skill_base.h"

class MonsterSkill : public SkillBase {
 public:
  using SkillBase::SkillBase;
  void OnRemoved() override;

 protected:
  using Step = std::function<void()>;

  bool IsCasterDead() const { return caster->actorData->isDead; }
  // The caster takes the pose, none keeping his present one; the step follows.
  void Pose(const char* pose, LFloat seconds, Step next);
  void ShowCasting() const;  // for attacks without a wind-up: a monster at least shows that it was he
  // On the ground, as wide as the blow to come, and full when it falls: after the wind-up, and a fuse if it has one.
  // The skill's next view takes its place.
  void ShowMark(const std::string& resName, LFloat fuse = 0);
  void KillAfter(LFloat seconds);
  void GoOnWith(uint32_t skillId) const;  // it takes this one's place

  // Both last until the skill ends at the latest.
  void SetCasterImmune(bool isImmune);
  void SetCasterPace(float animationSpeed);

  void AddBodyCollider();  // as large as the caster's own
  // A random walkable point within ShotRange, or the centre.
  LVector2 PlaceNear(LVector2 centre) const { return MapManager::FindPosByRange(centre, ShotRadius(), centre); }
  static Ptr<ActorBase> AnyOrNone(const Actors& actors);  // none, and no draw, of nobody
  static Ptr<ActorBase> TakeAny(Actors& actors);

  // A blow along the aim, within Angle. What stands between `eye` and a victim shields him.
  void ShowSwing() const { ShowAlong(skillData->MainEffect, caster->attackPos(), attackDirect); }
  void StrikeCone(const Actors& candidates, LFloat reach, LVector2 eye);

 private:
  bool setPace = false;
};
