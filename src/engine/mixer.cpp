#include "engine/mixer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {
constexpr double justBegun = 1000;  // samples, about a logic frame
constexpr float faintestGain = 0.01f, loudestSample = 32000;
constexpr float volumeRecovery = 0.01f;  // of what is missing, in a step: back within half a second
}  // namespace

void Mixer::Play(size_t channel, Voice voice) {
  channels[channel].voice = {};
  auto copies = std::count_if(channels.begin(), channels.end(), [&](const Channel& other) {
    return other.voice.samples == voice.samples && other.voice.place < justBegun && other.voice.IsPlaying();
  });
  if (!voice.loop) voice.gain /= float((copies + 1) * (copies + 1));
  channels[channel].voice = std::move(voice);
}

void Mixer::AddTo(std::span<int16_t> stream) {
  sum.assign(stream.begin(), stream.end());
  for (Channel& channel : channels)
    if (channel.voice.IsPlaying()) Add(channel);
  for (size_t i = 0; i < stream.size(); i++) stream[i] = int16_t(Limited(sum[i]));
}

void Mixer::Add(Channel& channel) {
  Voice& voice = channel.voice;
  const Samples& samples = *voice.samples;
  const double length = double(samples.size());
  if (channel.isMuted || voice.gain < faintestGain) {
    voice.place += double(sum.size() / 2) * voice.pitch;
    if (voice.loop) voice.place = std::fmod(voice.place, length);
    return;
  }
  for (size_t i = 0; i + 1 < sum.size() && voice.place < length; i += 2) {
    size_t first = size_t(voice.place), second = std::min(first + 1, samples.size() - 1);
    float part = float(voice.place - double(first));
    float sample = voice.gain * (float(samples[first]) * (1 - part) + float(samples[second]) * part);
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
