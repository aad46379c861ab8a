// The models of the camp's folk. Each one makes the logic object of its kind and takes it along when it goes.
#pragma once
#include "engine/prefab.h"
#include "scene/home/npc_base.h"

class ActorPlayer;
struct PlayerVo;

class Npc : public Component {
 public:
  uint32_t npcId = 0;       // a row of the table Npc; without one he is only seen
  float offsetY = 0;        // of the talk marker
  float actionSize = 0.2f;  // world units
  Maybe<Node> effect;       // over the smith, while he has a weapon to give away
  Ptr<const NpcVo> npcVo;
  Ptr<Npc_Base> npc_Base;

  void SetData(uint32_t id, LVector2 pos);
  void OnCreated() override;
  void OnDestroyed() override;

  FIELDS(npcId, offsetY, actionSize, effect)

 private:
  LVector2 Place() const;
  void SetUp(Ptr<Npc_Base> logic, LVector2 pos);
  void ShowWeaponEffect();
  void OnUpdateNpc();
};

// Where a hero stands at the camp fire.
LVector2 HomePlaceOf(const PlayerVo& hero);
// Lets the zones of a home scene notice a hero's figure.
void AddBody(Node& figure);
// Makes a hero's figure one of the camp's folk, with a body.
void JoinCamp(Node& figure, uint32_t actorId);
// The player's actor goes on in another figure, with all that he carried on the last one.
void TakeOverFigure(ActorPlayer& hero, Node* figure);
