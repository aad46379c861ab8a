// Bakes assets/Sounds/*.snd: "Sounds/Interface/press" is the sound "press" of Interface.snd. Offers the kind "Sound".
#pragma once
#include "engine/bake/baker.h"

void BakeSounds(Baker& baker);
