// Prefabs and scenes: read as they are, checked by building each of them once.
#pragma once
#include "engine/bake/baker.h"

void ReadPrefabs(Baker& baker);
void CheckPrefabs(Baker& baker);
