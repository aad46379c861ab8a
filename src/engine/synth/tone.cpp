/*
 * Computes one tone as samples, once for each ear if they differ. PlayEar runs the chain:
 * Oscillator makes the raw wave, the low and high filters shape it, the drive bends it and
 * Envelope sets its level. Slides are looked at once per block of 32 samples, and the oscillator
 * and filters are retuned there, before the samples that use them. PlayTone pairs the ears, then
 * lays down the repeats.
 */
#include "engine/synth/tone.h"

#include <array>
#include <cmath>

namespace {
constexpr float Pi = 3.14159265f;
constexpr int Block = 32;  // samples between two looks at the slides: 1 ms

// Sine of a phase counted in turns.
float Sine(float turns) {
  // A parabola per half turn, then pulled toward a sine: an eighth of a turn gives y = 0.75 and
  // returns about 0.708, where the true value is 0.707.
  float x = turns - std::floor(turns + 0.5f);
  float y = 16 * x * (0.5f - std::fabs(x));
  return y * (0.775f + 0.225f * std::fabs(y));
}

struct Noise {
  uint32_t state;
  float Next() {  // -1 to 1
    state ^= state << 13, state ^= state >> 17, state ^= state << 5;
    return float(int32_t(state)) / 2147483648.0f;
  }
};

struct Filter {
  float g = 0, k = 1, a = 0, s1 = 0, s2 = 0, low = 0, band = 0, high = 0;

  void Tune(float hz, float q) {
    // The tangent runs off toward half the sample rate, so Hz is held to 14400 at most.
    g = std::tan(Pi * std::clamp(hz, 15.0f, SampleRate * 0.45f) / SampleRate);
    k = 1 / std::max(q, 0.1f);
    a = 1 / (1 + g * (g + k));
  }
  void Step(float in) {
    // One step yields all three outputs. s1 and s2 are the filter's memory, and band needs high as
    // low needs band, so the order is fixed.
    high = (in - (k + g) * s1 - s2) * a;
    band = g * high + s1, s1 = band + g * high;
    low = g * band + s2, s2 = low + g * band;
  }
};

// Rounds the corner of a jumping wave, which would otherwise whistle.
float Corner(float phase, float step) {
  // A saw subtracts this. Right after the jump it is -1 and right before it 1, so both sides of
  // the wave meet at 0 and the jump spreads over about two samples.
  if (phase < step) return phase /= step, phase + phase - phase * phase - 1;
  if (phase > 1 - step) return phase = (phase - 1) / step, phase * phase + phase + phase + 1;
  return 0;
}

constexpr std::array<std::array<float, 3>, 5> formants = {
    {{800, 1150, 2900}, {420, 1750, 2600}, {290, 2200, 3000}, {450, 820, 2800}, {330, 650, 2600}}};

float Formant(float vowel, int number) {
  // Stops at 3 so that row `first + 1` exists; vowel 4 is then all of the last row. Vowel 1.5 with
  // number 0 lies midway between 420 and 290, at 355.
  int first = std::clamp(int(vowel), 0, 3);
  float part = std::clamp(vowel - float(first), 0.0f, 1.0f);
  return formants[size_t(first)][size_t(number)] * (1 - part) + formants[size_t(first) + 1][size_t(number)] * part;
}

// What swings: everything about a tone before its filters.
class Oscillator {
 public:
  // The odd factor scatters neighbouring seeds. The lowest bit is set because a Noise that starts
  // at 0 would stay there.
  Oscillator(const Tone& tone, float hz, uint32_t seed) : tone(tone), noise{seed * 2654435761u | 1} {
    if (tone.wave == Wave::Pluck) Pick(hz);
  }

  void Tune(float hz, float x) {
    step = hz / SampleRate;
    // `fm` counts in radians but phases in turns, hence the division.
    depth = tone.fm.At(x) / (2 * Pi), bendStep = step * tone.ratio.At(x), pulse = tone.pulse.At(x);
    if (tone.wave == Wave::Noise) {
      float q = tone.q.At(x);
      filters[0].Tune(hz, q);
      even = 6 * std::sqrt(SampleRate * q / std::max(hz, 30.0f)) / 20;  // narrow noise would be faint
    }
    if (tone.wave == Wave::Crackle) cracks = tone.rate.At(x) / SampleRate, crackHz = hz, crackQ = tone.q.At(x);
    if (tone.wave == Wave::Voice)
      for (int i = 0; i < 3; i++) filters[size_t(i)].Tune(Formant(tone.vowel.At(x), i) / tone.size.At(x), 5 + 2 * i);
  }

  float Next() {
    phase += step, phase -= std::floor(phase);
    float p = phase;
    if (depth != 0) {
      bend += bendStep, bend -= std::floor(bend);
      p += depth * Sine(bend), p -= std::floor(p);
    }
    switch (tone.wave) {
      case Wave::Sine:
        return Sine(p);
      case Wave::Triangle:
        return 4 * std::fabs(p - 0.5f) - 1;
      case Wave::Saw:
        return 2 * p - 1 - Corner(p, step);
      case Wave::Square:
        return Pulse(p);
      case Wave::Noise:
        return filters[0].Step(noise.Next()), filters[0].band * filters[0].k * even;
      case Wave::Crackle:
        return Crack();
      case Wave::Pluck:
        return String();
      case Wave::Voice:
        return Throat(2 * p - 1 - Corner(p, step));
    }
    return 0;
  }

 private:
  const Tone& tone;
  Noise noise;
  std::array<Filter, 3> filters;
  float phase = 0, step = 0, bend = 0, bendStep = 0, depth = 0, pulse = 0.5f;
  float even = 1, cracks = 0, crackHz = 0, crackQ = 1;
  std::vector<float> string;
  size_t place = 0;
  float damping = 0, part = 0, last = 0, lastIn = 0, lastOut = 0;

  float Pulse(float p) {
    // `other` is the phase counted from the downward jump, which needs its own rounding. The last
    // term below removes the mean: a pulse of 0.25 swings between 1.5 and -0.5.
    float other = p + 1 - pulse;
    other -= std::floor(other);
    return (p < pulse ? 1.0f : -1.0f) + Corner(p, step) - Corner(other, step) - (2 * pulse - 1);
  }

  float Crack() {
    float kick = 0;
    if (std::fabs(noise.Next()) < cracks) {
      float size = std::fabs(noise.Next());
      filters[0].Tune(crackHz * (1 + 0.6f * noise.Next()), crackQ);
      // The cube makes most cracks small and few big. Dividing by g makes up for the weaker answer
      // of a filter tuned low.
      kick = (0.15f + size * size * size) / filters[0].g;
    }
    filters[0].Step(kick);
    return filters[0].band;
  }

  float Throat(float in) {
    in += 0.15f * noise.Next();
    float out = 0, share = 1;
    for (Filter& filter : filters) filter.Step(in), out += filter.band * filter.k * share, share *= 0.55f;
    return out * 2.2f;
  }

  // A string is a wave that runs round a line and loses its edges on the way.
  void Pick(float hz) {
    float bright = tone.bright.Start();
    damping = 0.5f - 0.42f * bright;
    // One round must last SampleRate / hz samples, shared by the line, the damping and an all-pass
    // that takes the fraction. At 440 Hz and bright 0.5: 72.73 = 71 in the line + 0.29 for damping
    // + 1.44 in the all-pass.
    float length = SampleRate / std::max(hz, 30.0f) - damping - 0.5f;
    string.resize(std::max<size_t>(2, size_t(length)));
    float rest = length - float(string.size()) + 0.5f;
    part = (1 - rest) / (1 + rest);
    float smooth = 0;
    for (float& sample : string) sample = smooth += (noise.Next() - smooth) * (0.15f + 0.8f * bright);
    // A copy, because the loop below overwrites samples that it reads again near the end.
    std::vector<float> plucked = string;
    size_t finger = string.size() / 5;  // a string plucked at a fifth misses its fifth overtone
    for (size_t i = 0; i < string.size(); i++) string[i] = (plucked[i] - plucked[(i + finger) % string.size()]) * 1.6f;
  }
  float String() {
    float in = string[place];
    // Mixing in the sample before takes some of the highs in each round, so a pluck grows duller
    // as it rings.
    float out = in * (1 - damping) + last * damping;
    last = in;
    float tuned = part * out + lastIn - part * lastOut;
    lastIn = out, lastOut = tuned;
    string[place] = tuned * 0.9985f;
    place = (place + 1) % string.size();
    return tuned;
  }
};

struct Envelope {
  float attack, hold, decay, curve, sustain, release, length;
  bool damped;

  Envelope(const Tone& t, float length)
      : attack(t.attack.Start()),
        hold(t.hold.Start()),
        decay(t.decay.Start()),
        curve(t.curve.Start()),
        sustain(t.sustain.Start()),
        release(t.release.Start()),
        length(length) {
    // Without a decay of its own, a tone falls over what is left of the note. The minimum also
    // keeps At from dividing by zero.
    if (decay == 0) decay = std::max(length - attack - hold, 5.0f);
    damped = sustain > 0 || release > 0;
    release = std::max(release, 8.0f);
  }
  // An undamped tone ignores when the note ends. With sustain it lasts until the release is over;
  // with a release alone, whichever end comes first.
  float End() const {
    float natural = attack + hold + decay;
    if (!damped) return natural;
    return sustain > 0 ? length + release : std::min(natural, length + release);
  }
  float At(float ms) const {
    float level = 1;
    if (ms < attack) level = 0.5f - 0.5f * std::cos(Pi * ms / attack);
    float fallen = std::clamp((ms - attack - hold) / decay, 0.0f, 1.0f);
    level *= sustain + (1 - sustain) * std::pow(1 - fallen, curve);
    if (damped && ms > length) level *= std::pow(std::clamp(1 - (ms - length) / release, 0.0f, 1.0f), 2.0f);
    return level;
  }
};

float Cents(float cents) { return std::exp2(cents / 1200); }

float Cutoff(const Slide& slide, float x, float hz) { return slide.At(x) * (slide.timesPitch ? hz : 1); }

std::vector<float> PlayEar(const Tone& tone, float pitch, float length, uint32_t seed, float cents) {
  Envelope envelope(tone, length);
  float end = envelope.End();
  // Whole blocks and one more: 302 ms are 9664 samples and get 9696, which leaves room for the
  // last ramp down.
  std::vector<float> out(size_t(end * SampleRate / 1000) / Block * Block + Block);
  Oscillator oscillator(tone, tone.pitch.Start() * pitch * Cents(cents), seed);
  Filter low, high;
  float level = 0, time = 0;
  // The stretch over which slides run: the tone's fixed length if it has one, else the note's, but
  // no longer than the tone sounds.
  float span = tone.length > 0 ? tone.length : std::min(end, std::max(length, 1.0f));
  for (size_t i = 0; i < out.size(); i += Block, time += Block * 1000.0f / SampleRate) {
    float x = std::min(time / span, 1.0f), seconds = time / 1000;
    float hz = tone.pitch.At(x) * pitch * Cents(cents);
    float sway = tone.vibrato.At(x);
    if (sway != 0) hz *= Cents(sway * std::min(seconds * 4, 1.0f) * Sine(seconds * tone.vibratoRate.At(x)));
    oscillator.Tune(hz, x);
    float lowAt = Cutoff(tone.low, x, hz), highAt = Cutoff(tone.high, x, hz), q = tone.q.At(x);
    if (lowAt > 0) low.Tune(lowAt, q);
    if (highAt > 0) high.Tune(highAt, q);
    float drive = tone.drive.At(x);
    // The level at the end of the block, which the samples climb to evenly; one step per block
    // would be heard as a buzz.
    float next = envelope.At(time + Block * 1000.0f / SampleRate) * tone.gain.At(x);
    if (float depth = tone.tremolo.At(x); depth > 0)
      next *= 1 - depth * (0.5f + 0.5f * Sine(seconds * tone.tremoloRate.At(x)));
    float slope = (next - level) / Block;
    for (size_t j = i; j < i + Block; j++) {
      float sample = oscillator.Next();
      if (lowAt > 0) low.Step(sample), sample = low.low;
      if (highAt > 0) high.Step(sample), sample = high.high;
      // The divisor keeps a sample of 1 at 1, however strong the drive.
      if (drive > 0) sample = std::tanh(sample * (1 + drive)) / std::tanh(1 + drive);
      out[j] = sample * (level += slope);
    }
    level = next;
  }
  return out;
}
}  // namespace

float Slide::At(float progress) const {
  if (points.size() == 1) return points[0];
  float place = std::clamp(progress, 0.0f, 1.0f) * float(points.size() - 1);
  // Of 3 points, progress 0.75 gives place 1.5: the second stretch, half way. The limit keeps
  // progress 1 from reading past the last point.
  size_t first = std::min(size_t(place), points.size() - 2);
  float a = points[first], b = points[first + 1], part = place - float(first);
  // Between positive values the ratio is even, as ears hear pitch: 700>1800 is at about 1122 half
  // way, not 1250. With a zero or negative value there is no such ratio, so the line is straight.
  return a > 0 && b > 0 ? a * std::pow(b / a, part) : a + (b - a) * part;
}

void Stereo::Add(const Stereo& other, size_t at, float gainLeft, float gainRight) {
  if (Size() < at + other.Size()) Resize(at + other.Size());
  for (size_t i = 0; i < other.Size(); i++) {
    left[at + i] += other.left[i] * gainLeft;
    right[at + i] += other.right[i] * gainRight;
  }
}

Stereo PlayTone(const Tone& tone, float pitch, float lengthMs, uint32_t seed) {
  float wide = tone.wide.Start(), pan = tone.pan.Start();
  Stereo once;
  once.left = PlayEar(tone, pitch, lengthMs, seed, -wide / 2);
  // Each ear is detuned by half of `wide`, and the other seed gives it its own noise. At 0 one run
  // serves both.
  once.right = wide == 0 ? once.left : PlayEar(tone, pitch, lengthMs, seed + 77, wide / 2);
  Stereo all;
  float gain = 1;
  // Repeats are copies of one rendering, each softer than the last: a fade of 0.7 gives 1, 0.7,
  // 0.49.
  for (int i = 0; i < int(tone.repeat.Start()); i++, gain *= tone.fade.Start()) {
    float start = tone.at + float(i) * tone.every.Start();
    all.Add(once, size_t(start * SampleRate / 1000), gain * std::min(1 - pan, 1.0f), gain * std::min(1 + pan, 1.0f));
  }
  return all;
}
