// Rigs are read once, so that a mistake in them has a line, and kept as they are.
#pragma once
#include "engine/bake/baker.h"

void BakeRigs(Baker& baker);
