// The body of every fighter.
#pragma once
#include "actors/actor_data.h"
#include "core/base_object.h"

class SkillBase;

class ActorBase : public BaseObject {
 public:
  explicit ActorBase(Ptr<MapRoom> mapRoom_) : BaseObject(mapRoom_) {
    mapRoom = mapRoom_;
    layer = LayerType::Actor;
  }

  Ptr<ActorData> actorData;
  Ptr<SkillBase> skillBase;  // the running skill
  bool isForbid = false;     // takes no commands

  virtual void SetData(Ptr<ActorData> actorData) { this->actorData = actorData; }
  virtual void AddBuff(Ptr<ActorBase> caster, uint32_t buffId, uint32_t buffFigure) {}
  void AddBuff(Ptr<ActorBase> caster, const std::string& buff, const std::string& buffFigure) {}
  void AddHp(uint32_t value) { actorData->AddHp(value); }
  virtual void AddMp(uint32_t value, bool showEffect) {}
  virtual void ReduceHpValue(Ptr<ActorBase> caster, int damageValue) {}
  virtual void Revive() {}
  virtual void SetForbid(bool bol, bool setMoveState) { isForbid = bol; }
  void CancleSkill() {}

  void UpdateHp() {}
  virtual void UpdateHpBar() {}
  void UpdateMpBar() {}
  virtual void UpdateMp() {}
  void UpdateLevel() {}
};
