// One buff on an actor: what it does when it starts, while it lasts and when it ends. What buffs do to a hit stands
// with the hit.
#pragma once
#include "actors/buffs/buff_type.h"
#include "core/math/lvector.h"
#include "core/simulation/memory.h"
#include "data/tables/buff_tables.h"
#include "engine/node.h"

class ActorBase;

// How much of a buff one blow brings, where it must gather before it takes.
constexpr uint32_t plainBuffFigure = 100, certainBuffFigure = UINT32_MAX;

// This monster panics when it is chilled or pushed.
constexpr uint32_t escaper = 5013;

struct BuffRule;

class BuffData {
 public:
  // One without a target waits for its hero's body.
  BuffData(const BuffVo& row, Ptr<ActorBase> target, Ptr<ActorBase> caster);

  Ptr<const BuffVo> buffVo;
  Ptr<ActorBase> target;
  Ptr<ActorBase> caster;      // who gave it last; may be none
  LFloat cdTime;              // until then it doesn't answer another hit
  LFloat lifeTime;            // left, in seconds
  LFloat damageTime;          // of the next tick
  LFloat accessoryAddDamage;  // share added to what it burns, by the caster's accessories
  LVector2 rootLastPos;       // of the last wet footprint
  Handle<Node> effect1, effect2, screenEffect;

  bool Is(uint32_t type) const { return buffVo->Type == type; }

  void Add();
  void Remove();
  void UpdateLogic();
  void GoOnWith(Ptr<ActorBase> body);  // a hero's record lives through the run, his body only for one map
  void ExcuteBuff();
  void DisBuff();

  void ShowDisplay();
  void RemoveDisplay();
  void NearSight(bool bol);  // the local player sees less
  void ShowSecondEffect(const std::string& resName);
  void ShowFootprint(LVector2 direct);

 private:
  const BuffRule& rule;
};
