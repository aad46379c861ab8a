// The travelling merchant trades, warns twice when he is struck, and then packs up his market and fights. He follows
// his enemy from room to room, and drops his goods when he falls.
#pragma once
#include "core/services/event_system.h"
#include "monsters/actor_monster.h"

struct NpcVo;

class MonsterBlackMarketMan : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  using ActorMonster::ReduceHp;

  bool isBeAttack = false;  // he has turned hostile
  Ptr<const NpcVo> npcVo;   // how he looks and what he says

  void Init() override;
  void UpdateLogic() override;
  void Die() override;
  void Kill() override;
  void OnRemoved() override;
  bool IsAtPeace() const override { return !isBeAttack; }
  bool TakesAmiss(Ptr<ActorBase> caster, const SkillData& skill) const override;
  void ReduceHp(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 direct, LFloat addPower) override;
  void ReduceHp(Ptr<ActorBase> caster, Damages& damages, uint32_t mainElement, LVector2 direct,
                const std::string& buffs, const std::string& buffFigures, bool isMainSkill) override;

 private:
  void ShowBlackTitle(const EventData& event);
  void ShowTitle(bool hasGuest);
  void Warn();
  void TurnHostile();
  void Fight();
  void Vanish(LVector2 destination, Ptr<MapRoom> room);

  Values sceneActionParaValues;
  Handle<Node> titleRender;
  bool isStruck = false;  // and hasn't yet said what he thinks of it
  int hitCount = 0;       // warnings that are over
  LFloat forgivenUntil;   // logic time; what was cast before is no second blow
  LFloat randRoomTime, intervalTime;
  List<uint32_t> marketItems;
};
