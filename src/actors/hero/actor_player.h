// A player's hero, moved by his commands alone. A dead player among friends may go on as a ghost, which nothing stops.
#pragma once
#include "actors/body/actor_base.h"
#include "core/simulation/constants.h"

class MapRoomDoor;

class ActorPlayer : public ActorBase {
 public:
  using ActorBase::ActorBase;

  bool isGhost = false;
  uint32_t monsterSoulNum = 0;     // gathered as a ghost
  Ptr<SkillData> avatarSkillData;  // a ghost's attack
  LFloat tickCD;                   // when HP and MP recover next
  Ptr<MapRoomDoor> mapRoomDoor;    // the door he stands at

  // His commands.
  void SetMoveState(bool value);
  void SetMoveDirect(LVector2 direct);  // 80 is all the way of the stick
  void StartAttack(uint32_t skillId, uint32_t element1, uint32_t element2, uint32_t element3);
  void AttackDirect(LVector2 direct);
  void StopAttack();
  void PressSkill(uint32_t skillId, uint32_t element);

  // Whether his energy is enough for a skill, under the rules of his accessories; costMp also takes it.
  bool CheckMp(Ptr<SkillData> skillData, bool costMp = false);

  void PickUpGoldCoin(uint32_t num);
  void PickUpBlueCoin(uint32_t num);
  void PickUpExp(uint32_t num);
  // A ghost with enough souls is himself again.
  void CheckGhost();

  void UpdateLogic() override;
  void LoadAssetsComplete() override;
  void UpdateAnimation() override;
  using ActorBase::SetForbid;
  void SetForbid(bool bol, bool setMoveState, const void* holder) override;
  void CastOver() override;
  void AddMp(uint32_t value, bool showEffect = false) override;
  void UpdateMp() override;
  void Die() override;
  void Revive() override;

 private:
  bool IsBlocked() const;
  const char* Stance() const;
  bool IsHeld() const { return IsBlocked() || (!isGhost && actorData->isStay); }
  bool MayCast(uint32_t skillId) const;
  bool MayPress(uint32_t skillId, uint32_t element) const;
  uint32_t SkillCost(const SkillData& skillData) const;

  void Recover();
  void UpdatePosistion();
  void FallWhereHeStands();
  void StepOutOfWall();
  void ShowCharge(const SkillData& skillData);
  void TriggerDressSkill(uint32_t triggerType, uint32_t skillId);
  void GainEnergyByCast(const SkillData& skillData);
  void ShowGain(const char* effect, uint32_t num, ShowMsgColorType color);
  void RaiseLevel();
  void ShowDefeat();
  void ShowBars(bool bol);
};
