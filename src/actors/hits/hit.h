// One hit on an actor, from what the attack was worth to what is left of it. Every phone takes the same steps and draws
// in the same order.
#pragma once
#include "actors/body/actor_base.h"
#include "actors/hits/damage_math.h"

class Hit {
 public:
  Hit(ActorBase& target, Ptr<ActorBase> caster, Damages& damages, uint32_t mainElement, LVector2 direct);

  void Resolve(const std::string& buffs, const std::string& buffFigures, bool isMainSkill);

 private:
  // What the attack is worth, element by element.
  void ScaleByCaster();
  void MeetWeaknessAndImmunity();
  void TriggerDress();
  void ShakeNeighbours(uint32_t skillId);
  void MeetAccessorys();
  void AddCastersAccessorys();
  void AddCastersBuffs();
  void BurnWithCrowd(const BuffVo& buffVo);
  void MeetImpactBuffs(const std::string& buffs);
  void KnockBack(const BuffVo& buffVo);
  void MeetBuffsByElement();
  void MeetBuff(BuffData& buff);
  void MeetElementShield(BuffData& buff);
  void StirEightClaws(BuffData& buff);

  // What is left as one amount.
  void MeetShields();
  void MeetShield(BuffData& buff);
  void Absorb(BuffData& buff);
  void Reflect(BuffData& buff);
  void ScaleByCastersState();
  void AddRage();
  void SpareHeroesAndFriends();
  void RewardCaster();

  bool Has(uint32_t element) const { return damages.Contains(element); }
  void Scale(uint32_t element, LFloat factor);  // nothing when the hit has none of it
  void ScaleAll(LFloat factor);
  void AddShare(LFloat share) { amount = Raised(amount, Scaled(amount, share)); }
  void Say(HurtingWordType word) { target.hurtingWordType = word; }

  ActorBase& target;
  Ptr<ActorBase> caster;
  Damages& damages;
  uint32_t mainElement;
  LVector2 direct;
  uint32_t amount = 0;
};
