// Heroes in other bodies, and in other places at once.
#pragma once
#include "core/math/lvector.h"
#include "core/simulation/memory.h"

class ActorBase;
class ActorPlayer;
class MapRoom;
struct ActorVo;

namespace BattleUtil {
// A dead player who gives up goes on as a ghost in a borrowed body.
void ChangeActorToGhost(Ptr<ActorPlayer> player);
void ChangeActorToAvatar(Ptr<ActorPlayer> player, const ActorVo& actorVo);
void ChangeGhostToActor(Ptr<ActorPlayer> player);
void ChangeAvatarToActor(Ptr<ActorPlayer> player);

void UpgradeElementLevel(Ptr<ActorBase> actor, uint32_t element);
// Away at once, there 0.3 s later; the second one can't be hurt meanwhile.
void MoveTeleport(Ptr<ActorBase> actor, LVector2 startPos, LVector2 endPos, Ptr<MapRoom> room);
void MoveTeleport2(Ptr<ActorBase> actor, LVector2 startPos, LVector2 endPos, Ptr<MapRoom> room);
}  // namespace BattleUtil
