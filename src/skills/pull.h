// Those whom a skill's circle holds with its gravity: enemies, but neither bosses nor fixtures.
#pragma once
#include "actors/body/battle_util.h"
#include "skills/skill_agent.h"

struct Pull {
  List<Ptr<ActorBase>> actors;  // in the order in which they came

  // Who has come in, if he is caught.
  Ptr<ActorBase> Enter(Ptr<ActorBase> caster, Ptr<Collider2DBase> touched) {
    Ptr<ActorBase> actor = As<ActorBase>(touched->owner);
    if (!actor || !BattleUtil::CanDamageByGravity(actor) || BattleUtil::IsFriend(caster, actor)) return nullptr;
    actors.Add(actor);
    return actor;
  }
  void Exit(Ptr<Collider2DBase> touched) { actors.Remove(As<ActorBase>(touched->owner)); }

  static bool CanMove(const ActorBase& actor) { return !actor.actorData->isDead && !actor.isRemove; }
  void DrawTowards(LVector2 centre, LFloat step) const {
    for (Ptr<ActorBase> actor : actors)
      if (CanMove(*actor)) actor->UpdatePosition(Towards(actor->logicPosition, centre) * step);
  }
};
