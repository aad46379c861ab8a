// Sounds on the speaker. Without a sound device everything runs as usual, only unheard.
#pragma once
#include <memory>
#include <string>

#include "engine/node.h"

class AudioClip;

// The sound of a resource ("Sounds/Interface/press"), or none when it is missing or broken.
std::shared_ptr<AudioClip> LoadClip(const std::string& resource);

// Holds every sound where it is, or lets all go on. Held sources still count as playing.
void PauseAudio(bool paused);
void CloseAudio();

// Plays one clip at a time. Any number of sources sound together, but only one of them plays music, which is unpacked
// while it sounds: the latest.
class AudioSource : public Component {
 public:
  std::shared_ptr<AudioClip> clip;
  bool loop = false;      // counts from the next Play
  float volume = 1;       // of short sounds; counts from the next Play
  float pitchSpread = 0;  // short sounds are played up to so much higher or lower, so that none wears out

  void Play();
  void Stop();
  void FadeOut(float seconds) const;  // only music
  bool IsPlaying() const;

  void SetMute(bool muted);
  bool IsMuted() const { return muted; }
  void SetEnabled(bool enabled);  // switched off it is silent, and Play does nothing
  bool IsEnabled() const { return enabled; }

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  int channel = -1;
  bool muted = false, enabled = true;
  std::shared_ptr<AudioClip> sounding;

  bool PlaysMusic() const;
  void PlayMusic(double from) const;  // in seconds
  static void ReplaceLostDevice();
};
