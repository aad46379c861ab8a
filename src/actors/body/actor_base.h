// The body of every fighter: hero, monster, boss. What he is and has stands in his record; the body holds his place,
// what he is doing, who is after whom, and his views. A dead one stays in the battle until he is killed or revived.
#pragma once
#include "actors/body/actor_bar.h"
#include "actors/body/actor_data.h"
#include "actors/body/movement.h"
#include "actors/buffs/buff_data.h"
#include "actors/hits/damages.h"
#include "core/services/animation_manager.h"
#include "core/simulation/base_object.h"

class SkillBase;
class SkillCastBase;

class ActorBase : public BaseObject {
 public:
  explicit ActorBase(Ptr<MapRoom> mapRoom_);

  bool isAI = false;
  Ptr<ActorBase> master;  // who summoned him
  Ptr<ActorData> actorData;
  Ptr<SkillBase> skillBase;          // the running skill
  Ptr<SkillCastBase> skillCastBase;  // the same in the second skill system
  Ptr<ActorBase> deadTarget;         // who killed him
  Ptr<ActorBase> targetObject;       // whom he is after
  Ptr<ActorBase> beHitObject;        // who struck or taunted him last, and when
  LFloat beHitTime;
  Handle<ActorBar> headBar;
  Handle<Component> headSkill;  // the chosen elements over the local hero
  Handle<Node> dizzyPos;
  Handle<AnimationManager> animationManager;
  Ptr<Movement> movement;
  LFloat deltaTime;  // when the figures of buffs decay next
  LVector2 diePos;   // where he last stood safely
  bool showdamage = false;
  HurtingWordType hurtingWordType = HurtingWordType::Normal;  // of the hit under way
  List<Ptr<ActorBase>> pets;
  List<int32_t> lockMoveTypes, lockMoveDirectTypes, lockAttackTypes;
  LVector2 attackOffsetPos;  // while he faces right

  void UpdateLogic() override;
  void OnRemoved() override;
  uint64_t RecordDigest() const override;
  virtual void SetData(Ptr<ActorData> actorData);
  virtual void Init() {}
  virtual void LoadAssetsComplete() {}  // his figure is there, or there will be none
  virtual void UpdateAnimation() {}
  virtual void UpdateHpBar();
  virtual void SetDizzy(bool bol, const void* holder);
  virtual void SetForbid(bool bol, bool setMoveState, const void* holder);
  void SetForbid(bool bol, const void* holder) { SetForbid(bol, false, holder); }
  virtual void CastOver() {}
  virtual void AddBuff(Ptr<ActorBase> caster, uint32_t buffId, uint32_t buffFigure);
  static constexpr bool withEffect = true;
  virtual void AddMp(uint32_t value, bool showEffect = false) {}  // only heroes have energy
  virtual void UpdateMp() {}
  virtual void ReduceHp(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 direct, LFloat addPower);
  virtual void ReduceHp(Ptr<ActorBase> caster, uint32_t damageValue, uint32_t mainElement, const std::string& buffs,
                        const std::string& buffFigures);
  virtual void ReduceHp(Ptr<ActorBase> caster, Damages& damages, uint32_t mainElement, LVector2 direct,
                        const std::string& buffs, const std::string& buffFigures, bool isMainSkill);
  virtual void ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue);
  virtual void KillActor(Ptr<ActorBase> caster);
  virtual void DropDie(LVector2 direct);
  virtual void DamageDie();
  virtual void Die();
  virtual void Revive();
  // While he is immune skills still strike him, so that everybody sees that nothing hurts him. Nobody gains by it.
  virtual bool ShrugsBlowsOff() const { return false; }
  // Nothing aims at a peaceful one or strikes him by itself.
  virtual bool IsAtPeace() const { return false; }
  // Whether a peaceful one takes this for a blow that was meant for him.
  virtual bool TakesAmiss(Ptr<ActorBase> caster, const SkillData& skill) const { return true; }
  void SayImmune();

  // Damage as tables write it: "element_amount|element_amount", more by a charge of 0 to 1.
  void ReduceHp(Ptr<ActorBase> caster, const std::string& damageValue, uint32_t mainElement, LVector2 direct,
                LFloat addPower, const std::string& buffs, const std::string& buffFigures);
  void AddHp(uint32_t value);
  void ShowDamageEffect();
  void DelayDie(LFloat durationTime);

  // Buffs, as skills and rows name them: "id|id" with "figure|figure"; no figures mean 100 each.
  void AddBuff(Ptr<ActorBase> caster, Ptr<SkillData> skillData);
  void AddBuff(Ptr<ActorBase> caster, const std::string& buff, const std::string& buffFigure = "");
  void DeleteBuff(uint32_t buffId);
  void RemoveAllBuff(uint32_t removeBuffType);
  bool HasBuffType(uint32_t buffType) const { return bool(GetBuffByType(buffType)); }
  Ptr<BuffData> GetBuffByType(uint32_t buffType) const;
  Ptr<BuffData> GetBuffById(uint32_t buffId) const;
  Ptr<BuffData> GetBuffByGroup(uint32_t group) const;

  // What behaviour trees heed before they walk or strike. It holds nobody else: SetStay, SetForbid and SetDizzy do.
  void AddLockMoveType(int32_t reason) { AddLock(lockMoveTypes, reason); }
  void RemoveLockMoveType(int32_t reason) { lockMoveTypes.Remove(reason); }
  void AddLockMoveDirectType(int32_t reason) { AddLock(lockMoveDirectTypes, reason); }
  void RemoveLockMoveDirectType(int32_t reason) { lockMoveDirectTypes.Remove(reason); }
  void AddLockAttackType(int32_t reason) { AddLock(lockAttackTypes, reason); }
  void RemoveLockAttackType(int32_t reason) { lockAttackTypes.Remove(reason); }
  bool IsLockMove() const { return !lockMoveTypes.IsEmpty(); }
  bool IsLockMoveDirect() const { return !lockMoveDirectTypes.IsEmpty(); }
  bool IsLockAttack() const { return !lockAttackTypes.IsEmpty(); }

  // One step, along walls and into holes. False when he didn't get where he wanted.
  bool UpdatePosition(LVector2 offset);
  bool HasGroundAt(LVector2 pos) const;  // no hole, something that bridges it, or wings
  LVector2 attackPos() const;
  void UpdateDirect(LVector2 value);
  void StopMove() { movement->Stop(); }

  // The strongest raise and the strongest cut count, each named by its source.
  void AddSpeed(uint32_t key, LFloat s);
  void ReduceSpeed(uint32_t key, LFloat s);
  void RemoveAddSpeed(uint32_t key);
  void RemoveReduceSpeed(uint32_t key);
  void UpdateSpeed();

  void SetScale(LFloat s) { logicScale = s; }
  void SetFrozen(bool bol, const void* holder);
  void SetStay(bool bol, const void* holder);
  void SetBlind(bool bol);
  void SetVisible(bool bol, const void* holder);
  void SetCarried(bool bol, const void* holder);  // over holes too, and then down on the nearest firm ground
  void FreeFrom(const void* holder);              // of all that this one holds
  void Hidding();
  void EndHidding();
  void ShowOwnColor();  // blue while he is cold; who hides stays as faint as he is
  void CancleSkill();
  void StopActing();  // also what goes on by itself after the button was let go, like a dash, or another form

  void PlayAnimation(const std::string& name);
  void SetAnimationSpeed(float value);
  void SetShield(uint32_t shield);
  void UpdateShield();
  void UpdateHp();
  void UpdateMpBar() {}
  void UpdateLevel();
  void ShowPower(LFloat time) {}

  bool IsLocalPlayer() const;

 private:
  void AddLock(List<int32_t>& locks, int32_t reason) {
    if (!locks.Contains(reason)) locks.Add(reason);
  }
  void DecayBuffFigures();

  bool CheckBuffFigure(Ptr<ActorBase> caster, const BuffVo& buffVo, uint32_t figureNum);
  bool IsImmuneBuff(const BuffVo& buffVo) const;
  bool HasSameIsCtrlBuff(const BuffVo& buffVo) const;
  bool CtrlBuffIsCd(const BuffVo& buffVo) const;
  bool React(const BuffVo*& buffVo);
  LFloat BuffLifeTime(Ptr<ActorBase> caster, const BuffVo& buffVo);
  void AnswerNewBuff(const BuffVo& buffVo);

  void ShowDamage(uint32_t damage);
  void AnswerHit(Ptr<ActorBase> caster, uint32_t damage);
  void AddBuffAround(const AccessoryVo& worn);
  void RewardKiller(Ptr<ActorBase> caster);
  void RescueFromFall(const AccessoryVo& rope);
  void StandUpSafely();
};
