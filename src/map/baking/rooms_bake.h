// Bakes assets/Tiles/*.xml and assets/MapConfig/**.room, and checks that each room can do what the game asks of it.
#pragma once
#include "engine/bake/baker.h"

void ReadRooms(Baker& baker);
void CheckRoomFiles(Baker& baker);
