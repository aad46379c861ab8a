// The room in which everything sounds: eight echoes that feed each other and grow dull on the way.
#pragma once
#include <array>
#include <vector>

#include "engine/synth/tone.h"

// What comes back of `in`, with `seconds` until it has died away; longer than `in` by that time.
Stereo Reverb(const Stereo& in, float seconds);
