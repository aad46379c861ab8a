// The one list of asset kinds that the baker knows, in the order in which they are read.
#pragma once
#include "engine/bake/baker.h"

const std::vector<BakeStep>& BakeSteps();
