// Rules skip a missing child or animation state in silence, so the baker looks for them.
#pragma once
#include "engine/bake/baker.h"

void CheckFigures(Baker& baker);
