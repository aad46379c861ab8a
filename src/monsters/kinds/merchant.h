// The travelling merchant trades, warns twice when he is struck, and then packs up his market and fights. He follows
// his enemy from room to room, and drops his goods when he falls.
#pragma once
#include "core/services/event_system.h"
#include "monsters/actor_monster.h"

struct NpcVo;

class MonsterBlackMarketMan : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;

  bool isBeAttack = false;  // he has turned hostile
  Ptr<const NpcVo> npcVo;   // how he looks and what he says

  void Init() override;
  void UpdateLogic() override;
  void Die() override;
  void Kill() override;
  void OnRemoved() override;

 private:
  void ShowBlackTitle(const EventData& event);
  void Warn();
  void TurnHostile();
  void Fight();
  void Vanish(LVector2 destination, Ptr<MapRoom> room, bool isShow);

  Values sceneActionParaValues;
  Handle<Node> titleRender;
  int hitCount = 0;  // warnings that are over
  LFloat randRoomTime, intervalTime;
  List<uint32_t> marketItems;
};
