// Adds the short sounds to the music. However many of them sound together, the sum never leaves the speaker's range.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

class Mixer {
 public:
  using Samples = std::vector<int16_t>;  // for both ears

  struct Voice {
    std::shared_ptr<const Samples> samples;
    bool loop = false;
    float pitch = 1;  // above 1 it is played faster
    float gain = 1;
    double place = 0;  // in its samples
    float heard = -1;  // the gain that it had at the end of the last stream; below 0: it has not begun

    bool IsPlaying() const { return samples && place < double(samples->size()); }
  };
  struct Channel {
    Voice voice;
    bool isMuted = false;  // its voice goes on unheard
  };

  std::vector<Channel> channels;

  // Each copy of a sound that has only just begun is fainter than the one before: they would add up to one bang.
  // So is each copy of a loop, as long as the others last: a burning meadow is not thirty times one fire.
  void Play(size_t channel, Voice voice);
  // Where a sound is cut off, its wave sinks to rest within milliseconds; a jump would be heard as a click.
  void Stop(size_t channel);
  void MusicHasStopped();
  // Left and right in turn. What comes back is late by four milliseconds, in which loud places are seen coming.
  void AddTo(std::span<int16_t> stream);

 private:
  static constexpr size_t step = 128;  // samples over which the volume moves

  float GainOf(const Channel& channel) const;
  void Add(Channel& channel);
  float Limited(float sample);

  std::vector<float> sum;
  std::array<float, 2> lastOfMusic{}, sinking{};  // for each ear
  std::array<float, 2 * step> delayed{};
  size_t next = 0;  // to leave
  float volume = 1, volumeAim = 1;
};
