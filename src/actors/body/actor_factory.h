// Where fighters come into being. Everything here runs inside a logic frame: its random draws belong to the battle.
#pragma once
#include <functional>

#include "actors/body/actor_base.h"

class ActorPlayer;
class Node;

struct ActorFactory {
  // The hero brings his record along and keeps his health.
  static Ptr<ActorPlayer> CreatePlayer(Ptr<ActorData> actorData, LVector2 pos, int32_t campType, Ptr<MapRoom> mapRoom,
                                       const std::function<void(Node*)>& actionCallback = {});

  // Anybody else, now. A duration other than 0 is all the time he has.
  static Ptr<ActorBase> CreateActor(uint32_t cfgId, LVector2 pos, int32_t campType, Ptr<MapRoom> mapRoom,
                                    Ptr<ActorBase> master = nullptr, LFloat durationTime = 0);
  // The same some logic seconds later; a mark on the ground warns for one more.
  static void CreateActor(uint32_t cfgId, LVector2 pos, int32_t campType, Ptr<MapRoom> mapRoom, Ptr<ActorBase> master,
                          LFloat delayTime, bool showBirthEffect);

  // As many of a group's monsters as there are cells for them, each on its own one. The first one may be a boss
  // instead. Answers with the cells that are left.
  static List<LVector2> CreateMonsterGroup(uint32_t groupId, List<LVector2> monsterGridPos, Ptr<MapRoom> mapRoom,
                                           uint32_t worldBossId = 0, LFloat delayTime = 0, bool showBirthEffect = true);

  static Ptr<ActorBase> CreateMonster(Ptr<MapRoom>, uint32_t, LVector2, int32_t) { return nullptr; }
  static Ptr<ActorBase> GetActorBase(const ActorVo& actorVo, Ptr<MapRoom> mapRoom);
};
