// Takes the fonts that the game writes with from this system along, so that it looks the same on every other one.
#pragma once
#include "engine/bake/baker.h"

void BakeFonts(Baker& baker);
