// The body of every fighter.
#pragma once
#include "actors/actor_data.h"
#include "core/base_object.h"
#include "core/animation_manager.h"
#include "ui/battle/head_bar.h"
#include "ui/battle/head_skill.h"

class SkillBase;

// Only SetData, SetForbid, UpdatePosition and AddHp change anything here, and three of them work
// on the shared record. Many of the rest are virtual with empty bodies, so a derived class
// overrides just what it needs.
class ActorBase : public BaseObject {
 public:
  explicit ActorBase(Ptr<MapRoom> mapRoom_) : BaseObject(mapRoom_) {
    mapRoom = mapRoom_;
    layer = LayerType::Actor;
  }

  bool isAI = false;
  Ptr<ActorBase> master;
  Ptr<ActorData> actorData;
  Ptr<SkillBase> skillBase;  // the running skill
  Handle<HeadBar> headBar;
  Handle<HeadSkill> headSkill;
  Handle<AnimationManager> animationManager;
  Handle<Node> dizzyPos;
  List<Ptr<ActorBase>> pets;

  virtual void SetData(Ptr<ActorData> actorData) { this->actorData = actorData; }
  virtual void Init() {}
  virtual void LoadAssetsComplete() {}
  virtual void UpdateAnimation() {}
  // Writes straight into the record, so SetData must have come first. The second argument has no
  // effect at this level.
  virtual void SetForbid(bool bol, bool setMoveState) { actorData->isForbid = bol; }
  virtual void CastOver() {}
  void PlayAnimation(const char* name) {}
  // Adds the offset without asking the map, so the answer is always true.
  bool UpdatePosition(LVector2 offset) { logicPosition += offset; return true; }
  void UpdateDirect(LVector2 value) {}
  virtual void DropDie(LVector2 direct) {}
  virtual void Die() {}
  Ptr<BuffData> GetBuffByType(int type) { return nullptr; }
  void DelayDie(LFloat) {}
  // A derived class that overrides this one hides the overload with strings below, unless it
  // brings that in with a using declaration.
  virtual void AddBuff(Ptr<ActorBase> caster, uint32_t buffId, uint32_t buffFigure) {}
  void AddBuff(Ptr<ActorBase> caster, const std::string& buff, const std::string& buffFigure) {}
  void AddHp(uint32_t value) { actorData->AddHp(value); }
  virtual void AddMp(uint32_t value, bool showEffect) {}
  virtual void ReduceHpValue(Ptr<ActorBase> caster, int damageValue) {}
  virtual void Revive() {}
  void CancleSkill() {}

  void UpdateHp() {}
  virtual void UpdateHpBar() {}
  void UpdateMpBar() {}
  virtual void UpdateMp() {}
  void UpdateLevel() {}
};
