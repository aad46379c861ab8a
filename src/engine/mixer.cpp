#include "engine/mixer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {
constexpr double justBegun = 2560;  // samples: 80 ms, more than two buffers or logic frames
constexpr float faintestGain = 0.01f, loudestSample = 32000;
constexpr float volumeRecovery = 0.01f;  // of what is missing, in a step: back within half a second
constexpr float sinkingShare = 0.992f;   // that is left after a sample: a half after three milliseconds

float ShareOfCopy(ptrdiff_t copiesBefore) { return 1 / float((copiesBefore + 1) * (copiesBefore + 1)); }
}  // namespace

void Mixer::Play(size_t channel, Voice voice) {
  Stop(channel);
  auto copies = std::count_if(channels.begin(), channels.end(), [&](const Channel& other) {
    return other.voice.samples == voice.samples && other.voice.place < justBegun && other.voice.IsPlaying();
  });
  if (!voice.loop) voice.gain *= ShareOfCopy(copies);
  channels[channel].voice = std::move(voice);
}

void Mixer::Stop(size_t channel) {
  Voice voice = std::exchange(channels[channel].voice, {});
  if (!voice.IsPlaying() || voice.heard <= 0) return;
  for (float& ear : sinking) ear += voice.heard * float((*voice.samples)[size_t(voice.place)]);
}

void Mixer::MusicHasStopped() {
  for (size_t ear = 0; ear < 2; ear++) sinking[ear] += std::exchange(lastOfMusic[ear], 0);
}

void Mixer::AddTo(std::span<int16_t> stream) {
  sum.assign(stream.begin(), stream.end());
  if (sum.size() >= 2) lastOfMusic = {sum[sum.size() - 2], sum.back()};
  for (Channel& channel : channels)
    if (channel.voice.IsPlaying()) Add(channel);
  for (size_t i = 0; i < stream.size(); i++) stream[i] = int16_t(Limited(sum[i] + (sinking[i % 2] *= sinkingShare)));
  for (float& ear : sinking)
    if (std::abs(ear) < 1) ear = 0;
}

float Mixer::GainOf(const Channel& channel) const {
  const Voice& voice = channel.voice;
  if (channel.isMuted) return 0;
  if (!voice.loop) return voice.gain;
  return voice.gain * ShareOfCopy(std::count_if(channels.data(), &channel, [&](const Channel& other) {
           return other.voice.loop && other.voice.samples == voice.samples;
         }));
}

// A change of gain is spread over the stream. A loop has no beginning of its own, and so it rises from nothing.
void Mixer::Add(Channel& channel) {
  Voice& voice = channel.voice;
  const Samples& samples = *voice.samples;
  const double length = double(samples.size());
  const float aim = GainOf(channel);
  float gain = voice.heard >= 0 ? voice.heard : voice.loop ? 0 : aim;
  const float slope = (aim - gain) / float(sum.size() / 2);
  voice.heard = aim;
  if (std::max(gain, aim) < faintestGain) {
    voice.place += double(sum.size() / 2) * voice.pitch;
    if (voice.loop) voice.place = std::fmod(voice.place, length);
    return;
  }
  for (size_t i = 0; i + 1 < sum.size() && voice.place < length; i += 2, gain += slope) {
    size_t first = size_t(voice.place), second = std::min(first + 1, samples.size() - 1);
    float part = float(voice.place - double(first));
    float sample = gain * (float(samples[first]) * (1 - part) + float(samples[second]) * part);
    sum[i] += sample;
    sum[i + 1] += sample;
    voice.place += voice.pitch;
    if (voice.loop && voice.place >= length) voice.place -= length;
  }
}

// While a step leaves, the volume glides to a value that suits both it and the next one, which has come in already.
float Mixer::Limited(float sample) {
  size_t inStep = next % step;
  if (inStep == 0) {
    float peak = loudestSample;
    for (float waiting : delayed) peak = std::max(peak, std::abs(waiting));
    volume = volumeAim;
    volumeAim = std::min(volume + (1 - volume) * volumeRecovery, loudestSample / peak);
  }
  float leaving = std::exchange(delayed[next], sample);
  next = (next + 1) % delayed.size();
  return leaving * (volume + (volumeAim - volume) * float(inStep) / step);
}
