// A tone: one oscillator with its filters and its envelope, played once. Instruments and sound effects are made of
// tones; everything that can be written in a recipe about a tone stands here.
#pragma once
#include <cstdint>
#include <vector>

constexpr int SampleRate = 32000;

// A number that may move while the tone lasts: "700>1800" slides, "300>900>200" goes there and back.
struct Slide {
  std::vector<float> points;
  bool timesPitch = false;  // "4x": four times the tone's own pitch, instead of Hz

  Slide(float value) : points{value} {}
  float Start() const { return points.front(); }
  float At(float progress) const;
};

enum class Wave { Sine, Triangle, Saw, Square, Noise, Crackle, Pluck, Voice };

struct Tone {
  Wave wave = Wave::Sine;
  Slide pitch = 1;   // Hz; in an instrument, times the pitch of the note
  float at = 0;      // ms after the start
  float length = 0;  // ms; in an instrument the note decides

  // Loudness: rises in `attack`, stays for `hold`, falls in `decay` along a curve to `sustain`, and is damped in
  // `release` once the note ends. Without sustain and release it rings on as long as it can. All in ms.
  Slide gain = 1, attack = 2, hold = 0, decay = 0, curve = 2, sustain = 0, release = 0;
  Slide tremolo = 0, tremoloRate = 5;  // part of the loudness, Hz

  Slide vibrato = 0, vibratoRate = 5.5f;  // cents, Hz
  Slide fm = 0, ratio = 1;                // how far and how fast a second sine bends the phase: bells, reeds, metal
  Slide pulse = 0.5f;                     // square: the part of a wave that is up
  Slide rate = 25;                        // crackle: cracks per second
  Slide bright = 0.5f;                    // pluck: 0 felt, 1 wire
  Slide vowel = 0, size = 1;              // voice: a e i o u, and how big the mouth is

  Slide low = 0, high = 0;                     // Hz above or below which it fades; 0: open
  Slide q = 0.8f;                              // how sharply filters ring; for noise, how much it sings
  Slide drive = 0;                             // warm distortion
  Slide wide = 0;                              // cents between the left and the right ear
  Slide pan = 0;                               // -1 left, 1 right
  Slide repeat = 1, every = 100, fade = 0.7f;  // times, ms apart, each so much softer
};

struct Stereo {
  std::vector<float> left, right;

  size_t Size() const { return left.size(); }
  void Resize(size_t samples) { left.resize(samples), right.resize(samples); }
  void Add(const Stereo& other, size_t at, float gainLeft, float gainRight);
};

// `pitch` and `length` are those of the note: 1 Hz and the tone's own length for sound effects. Equal seeds give equal
// noise.
Stereo PlayTone(const Tone& tone, float pitch, float lengthMs, uint32_t seed);
