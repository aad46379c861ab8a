/*
 * Renders effects and tracks by laying tones into stereo buffers and then finishing the sum.
 * Calibrate sets the `even` that PlayInstrument applies, so it belongs before both renderers. A
 * track plays equal notes once, puts copies where they stand, and sends a share of them through
 * one common reverb. The finishing steps depend on their order: loops are closed before levels are
 * set, and silence is cut last.
 */
#include "engine/synth/studio.h"

#include <cmath>

#include "engine/synth/reverb.h"

namespace {
constexpr float Ceiling = 0.5f;  // -6 dB
// What follows an intro is started by the next picture and heard with the next buffer: so much later, in seconds.
constexpr float FollowDelay = 0.025f;

// Tones take consecutive seeds, so that their noises differ; the renderers step by 10 between
// calls.
Stereo PlayInstrument(const Instrument& instrument, float hz, float lengthMs, uint32_t seed) {
  Stereo sound;
  for (const Tone& tone : instrument.tones)
    sound.Add(PlayTone(tone, hz, lengthMs, seed++), 0, instrument.even, instrument.even);
  return sound;
}

// The loudest twentieth of a second, with deep tones counting less, as they do to ears.
float Loudness(const Stereo& sound) {
  float loudest = 0, deep = 0;
  for (size_t i = 0; i < sound.Size();) {
    float sum = 0;
    size_t end = std::min(sound.Size(), i + SampleRate / 20);
    for (; i < end; i++) {
      float sample = (sound.left[i] + sound.right[i]) / 2;
      // `deep` follows the sound slowly, so taking it off leaves mostly what lies above some 200
      // Hz.
      deep += (sample - deep) * 0.04f;
      sum += (sample - deep) * (sample - deep);
    }
    // A last, shorter piece is still divided by the full 1600 samples, so a brief remnant does not
    // seem loud.
    loudest = std::max(loudest, std::sqrt(sum / (SampleRate / 20)));
  }
  return loudest;
}

float Peak(const Stereo& sound) {
  float peak = 0;
  for (size_t i = 0; i < sound.Size(); i++)
    peak = std::max({peak, std::fabs(sound.left[i]), std::fabs(sound.right[i])});
  return peak;
}

void Scale(Stereo& sound, float factor) {
  for (float& sample : sound.left) sample *= factor;
  for (float& sample : sound.right) sample *= factor;
}

float Decibel(float dB) { return std::pow(10.0f, dB / 20); }

// Bends the rare highest peaks under the ceiling; below, nothing changes.
float Limit(float sample) {
  // Slope and height agree at the knee, so the bend has no edge: 0.3 stays, and 0.8 becomes 0.3 +
  // 0.2 * tanh(2.5), about 0.497.
  constexpr float knee = 0.3f;
  float size = std::fabs(sample);
  if (size <= knee) return sample;
  return std::copysign(knee + (Ceiling - knee) * std::tanh((size - knee) / (Ceiling - knee)), sample);
}

void FadeOut(Stereo& sound, size_t samples) {
  samples = std::min(samples, sound.Size());
  for (size_t i = 0; i < samples; i++) {
    float gain = float(i) / float(samples);
    sound.left[sound.Size() - 1 - i] *= gain, sound.right[sound.Size() - 1 - i] *= gain;
  }
}

void CutSilence(Stereo& sound) {
  // At least one sample stays. The cut can leave a small jump, which the fade over 5 ms smooths.
  size_t end = sound.Size();
  while (end > 1 && std::fabs(sound.left[end - 1]) + std::fabs(sound.right[end - 1]) < 0.0006f) end--;
  sound.Resize(end);
  FadeOut(sound, SampleRate / 200);
}

// What rings on after the end sounds in the next round's beginning.
void FoldTail(Stereo& sound, size_t length) {
  for (size_t i = length; i < sound.Size(); i++) {
    // The remainder lets a tail longer than the loop go round several times.
    sound.left[i % length] += sound.left[i];
    sound.right[i % length] += sound.right[i];
  }
  sound.Resize(length);
}

// Goes over from the end into the beginning at equal loudness, for steady sounds.
void CrossFade(Stereo& sound, size_t length) {
  if (sound.Size() < length) sound.Resize(length);
  size_t fade = std::min(sound.Size() - length, length / 2);
  // The first sample becomes the one that followed the loop's last, so the seam is continuous. The
  // squares of sine and cosine add up to 1, which holds the power steady.
  for (size_t i = 0; i < fade; i++) {
    float turn = float(i) / float(fade) * 1.5707963f;
    sound.left[i] = sound.left[i] * std::sin(turn) + sound.left[length + i] * std::cos(turn);
    sound.right[i] = sound.right[i] * std::sin(turn) + sound.right[length + i] * std::cos(turn);
  }
  sound.Resize(length);
}

// Equal notes are played once and put down wherever they stand.
using Takes = std::map<std::tuple<const BandPart*, float, int>, std::vector<const BandNote*>>;

Takes SortTakes(const std::vector<BandNote>& notes) {
  Takes takes;
  // Lengths within the same 4 ms share a take, so 0.5 s has the key 125; the take is then played
  // at its first note's length.
  for (const BandNote& note : notes) takes[{note.part, note.hz, int(note.length * 250)}].push_back(&note);
  return takes;
}
}  // namespace

void Calibrate(Instruments& instruments) {
  for (auto& [name, instrument] : instruments) {
    if (instrument.tones.empty()) continue;
    bool drum = instrument.tones[0].pitch.Start() >= 20;
    // PlayInstrument multiplies by `even`, so it has to be 1 while measuring, or a second call
    // would build on the first.
    instrument.even = 1;
    float loudness = Loudness(PlayInstrument(instrument, drum ? 1 : 330, 400, 1));
    float wanted = drum ? 0.17f : 0.1f;  // a stroke is over before ears have measured it
    instrument.even = loudness > 0 ? wanted / loudness : 1;
  }
}

Stereo RenderEffect(const SoundEffect& effect, const Instruments& instruments) {
  Stereo sound;
  uint32_t seed = 1;
  for (const auto& [tone, name] : effect.strokes) {
    seed += 10;
    // PlayTone applies the tone's own time and gain; for an instrument, the stroke's are applied
    // here, and its pitch becomes the note.
    if (name.empty()) sound.Add(PlayTone(tone, 1, tone.length, seed), 0, 1, 1);
    else
      sound.Add(PlayInstrument(instruments.at(name), tone.pitch.Start(), tone.length, seed),
                size_t(tone.at * SampleRate / 1000), tone.gain.Start() * 4, tone.gain.Start() * 4);
  }
  if (effect.room > 0) sound.Add(Reverb(sound, 0.7f), 0, effect.room, effect.room);
  if (effect.loop > 0) CrossFade(sound, size_t(effect.loop * SampleRate / 1000));
  // Follows the cross-fade, which can change the peak, and precedes CutSilence, whose threshold
  // then meets the final level. The floor of 1e-6 keeps silence from dividing by zero.
  Scale(sound, Decibel(effect.level) / std::max(Peak(sound), 1e-6f));
  if (effect.loop == 0) CutSilence(sound);
  return sound;
}

Stereo RenderTrack(const Song& song, const SongTrack& track, const Instruments& instruments) {
  SongPerformance performance = Perform(song, track);
  Stereo dry, room;
  uint32_t seed = 1;
  for (auto& [take, notes] : SortTakes(performance.notes)) {
    auto& [part, hz, length] = take;
    Stereo sound = PlayInstrument(instruments.at(part->instrument), hz, float(notes[0]->length * 1000), seed += 10);
    for (const BandNote* note : notes) {
      float gain = part->gain * note->force;
      // Pan 0.5 multiplies left by 0.5 and right by 1: the far ear falls, the near one does not
      // rise.
      float left = gain * std::min(1 - part->pan, 1.0f), right = gain * std::min(1 + part->pan, 1.0f);
      size_t at = size_t(note->start * SampleRate);
      dry.Add(sound, at, left, right);
      if (part->room > 0) room.Add(sound, at, left * part->room, right * part->room);
    }
  }
  // One run serves all notes, since the echo of a sum is the sum of the echoes.
  dry.Add(Reverb(room, song.hall), 0, 1, 1);
  size_t length = size_t(performance.length * SampleRate);
  // Folding can raise the beginning, so it comes before Limit.
  if (track.kind == SongTrack::Loop) FoldTail(dry, length);
  if (track.kind == SongTrack::Intro) dry.Resize(length - size_t(FollowDelay * SampleRate));
  Scale(dry, Decibel(song.level));
  for (float& sample : dry.left) sample = Limit(sample);
  for (float& sample : dry.right) sample = Limit(sample);
  if (track.kind == SongTrack::Intro) FadeOut(dry, SampleRate / 100);
  if (track.kind == SongTrack::Once) CutSilence(dry);
  return dry;
}
