// The text of assets/Sounds/*.snd: instruments, sound effects and songs. How to write it: assets/Sounds/README.md.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/synth/score.h"
#include "engine/synth/tone.h"

struct Instrument {
  std::vector<Tone> tones;
  float even = 1;  // makes all instruments equally loud
};
using Instruments = std::map<std::string, Instrument>;

// One line of a sound effect: a tone, or a note of an instrument (then only the tone's times, pitch, gain and pan
// count).
struct Stroke {
  Tone tone;
  std::string instrument;
};

struct SoundEffect {
  std::string name;
  std::vector<Stroke> strokes;
  float level = -6;  // dB of the loudest moment
  float loop = 0;    // ms; 0: plays once
  float room = 0;    // how much it echoes, 0 to 1
};

struct SoundBook {
  std::vector<SoundEffect> sounds;
  Song song;
};

using ReportProblem = std::function<void(int line, int column, const std::string& text)>;

// Instruments that the text defines are added to the given ones, which it may play.
SoundBook ReadSoundBook(const std::string& text, Instruments& instruments, const ReportProblem& report);
