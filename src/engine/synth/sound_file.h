// Sounds as files: short ones as plain samples, music packed. Both carry a mark that tells what they were made from.
#pragma once
#include <string>

#include "engine/synth/tone.h"

std::string WaveFile(const Stereo& sound, const std::string& mark);  // one channel
std::string VorbisFile(const Stereo& sound, const std::string& mark);
