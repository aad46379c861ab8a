// No content uses this yet.
// What a release of the second skill system puts into a room. It waits for its delay, is placed and aimed, moves by one
// of five ways, and ends with its time. Its kinds change single steps of that.
#pragma once
#include "core/simulation/base_object.h"
#include "skills/second/skill_util_new.h"

class SkillBaseNew : public BaseObject {
 public:
  SkillBaseNew() : BaseObject(nullptr) {}

  Ptr<BaseObject> caster;    // a fighter or a map item
  Ptr<SkillData> skillData;  // the caster's own: it sees his aim, and the end of his cast
  LVector2 startPos, targetPos, direct;
  LFloat angle;             // degrees by which it starts turned; on an orbit, where it is
  LFloat offsetX, offsetY;  // cells along and across its direction
  LFloat damageAdd;
  bool isStart = false;
  LFloat killTime;
  LFloat moveSpeed;
  Ptr<ActorBase> followTarget;
  LFloat changeSpeed;             // a frame
  LFloat flyRaduis, flyAddValue;  // of an orbit, and its growth a frame
  bool isBack = false;            // a boomerang has turned
  Handle<Node> shadow, followEffect, rangeEffect;

  void UpdateLogic() override;
  void UpdateRenderPosition(float interpolation) override;
  void Kill() override;
  void OnRemoved() override;

  virtual void SetData(Ptr<BaseObject> caster, Ptr<SkillData> skillData, LVector2 targetPos, LVector2 direct,
                       LFloat angle, LFloat offsetX, LFloat offsetY, LFloat delayTime);
  virtual void DelayStart();
  virtual void UpdatePos(LVector2 dir);
  virtual void UpdateDirect();
  virtual void StartLogic();
  virtual void LoadAssets();
  void SetSurroundPos();

 protected:
  Ptr<FeatureData> Feature(int32_t id) const { return skillData->featureDatas.Get(id); }
  void AimAtEnemy();
  // Hurts all in its range, shows that, and releases the follow-up if that is its moment.
  void Impact(LFloat factor, int32_t moment);
  void ReleaseFollowUp(int32_t moment);

 private:
  void StartArc();
  void Home(const FeatureData& homing);
  void FlyBoomerang();
};

// One of the ten kinds, by a row's SkillType.
struct SkillKind {
  Ptr<SkillBaseNew> (*create)(const List<int32_t>& entry);
  bool isSingle = false;  // one object, whatever the entries say
  bool hasAngle = false;

  static const SkillKind* Of(uint32_t skillType);
};

// Files its owner in his room's quadtree.
void AddMovingCircle(BaseObject& owner, int layer, LFloat radius);
