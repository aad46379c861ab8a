#pragma once
#include "proto/game.pb.h"

// With all that this release gives everybody, and that earlier ones didn't.
GameOldProto::UserData BroughtUpToDate(GameOldProto::UserData profile);
