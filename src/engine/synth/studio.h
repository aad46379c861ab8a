// Turns recipes into samples.
#pragma once
#include "engine/synth/recipe.h"

// Sets how loud instruments are, so that a gain means the same for all of them.
void Calibrate(Instruments& instruments);

Stereo RenderEffect(const SoundEffect& effect, const Instruments& instruments);
Stereo RenderTrack(const Song& song, const SongTrack& track, const Instruments& instruments);
