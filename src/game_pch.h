// What nearly every file of the game includes and hardly anybody changes: the generated messages, the numbers and lists
// of the simulation. Files still include what they use.
#pragma once
#include <pch.h>

#include "core/math/lmath.h"
#include "core/services/value.h"
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"
#include "data/tables/table.h"
#include "proto/game.pb.h"
#include "proto/room.pb.h"
