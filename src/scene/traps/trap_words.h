// What all traps say: how they read their rows, whom they notice, and when it is time again.
#pragma once
#include "actors/body/heroes.h"
#include "actors/hits/damage_math.h"
#include "data/tables/cells.h"
#include "skills/skill_math.h"

namespace Trap {
inline LFloat Milli(std::string_view number) { return ::Milli(ToUInt(number)); }     // seconds, or world units
inline LFloat Reach(std::string_view number) { return MilliCells(ToUInt(number)); }  // written in 1/1000 cell
List<uint32_t> Numbers(std::string_view text, char mark);
List<LVector2> Offsets(std::string_view text);  // cells: "1_0|-1_2"
LVector2 Direction(std::string_view side);      // by the number of a Side; any other: none

// An offset or direction in a room that was turned or mirrored.
LVector2 Turned(LVector2 offset, const MapRoom& room);

inline bool Flies(const ActorBase& actor) { return actor.actorData->cfgVo->Fly == 1; }
inline bool IsDead(const ActorBase& actor) { return actor.actorData->isDead; }
inline bool IsOneOf(const ActorBase& actor, const List<uint32_t>& types) {
  return types.Contains(actor.actorData->cfgVo->Type);
}

}  // namespace Trap
