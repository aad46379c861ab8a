#include "net/protocol.h"

#include "core/commands/lock_step_util.h"

bool IsPlayersCommand(const InputInfo& inputInfo) {
  int32_t code = inputInfo.type();
  return code != InputCode::PlayerLeave && (code < InputCode::GMKillMonster || code > InputCode::GMDropBox);
}
