// The game's sounds: one player for the music, and as many for everything else as sound at the same time. Nothing in
// the simulation waits for a sound.
#pragma once
#include <optional>
#include <unordered_map>

#include "engine/audio.h"
#include "engine/singleton.h"

enum class AudioType { SoundEffect = 0, BackgroundMusic = 1 };

// Plays one sound, and can hold another one that follows when the source falls silent: music after its intro, the hum
// of a beam after its crack.
class AudioPlayer : public Component {
 public:
  Handle<AudioSource> audioSource;
  bool loading = false;
  bool loopType = false;     // of the sound that follows
  std::string audioResName;  // the sound that follows; empty: none

  void Play(const std::string& resName, bool loop);   // now; an empty name ends what sounds
  void Play2(const std::string& resName, bool loop);  // as soon as the source is silent
  void Play3(std::shared_ptr<AudioClip> clip, bool loop);
  void Stop();
  void FadeOut(float seconds);  // and nothing follows
  void Resume();
  void SetActive(bool active);
  void SetPlace(std::optional<Vec2> at);  // heard only while the player sees it; none: wherever he is
  void Update() override;

 private:
  void LoadAsset(const std::string& resName, bool loop);
  void Listen();

  std::optional<Vec2> place;
};

// Tells what kind of sound a source plays, and mutes it as the player has set.
class AudioSourceType : public Component {
 public:
  static inline std::vector<AudioSourceType*> audioSourceTypes;

  Handle<AudioSource> audioSource;
  AudioType audioType = AudioType::SoundEffect;

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnDestroyed() override;

  void ObeySwitch();
  static void ProcessSoundEffect();
  static void ProcessBackGroundMusic();
};

class AudioManager : public Singleton<AudioManager> {
 public:
  Handle<AudioPlayer> musicAudioPlayer;
  std::vector<AudioPlayer*> audioPlayers;
  int lastSoundFrame = -1;  // the picture in which Play was last asked for one

  void Play(const std::string& resName, float volume = 1);
  // Not if the same sound has only just begun: fifty foes that are hit together cry out once.
  void PlayOnce(const std::string& resName, float volume = 1);
  AudioPlayer* GetAudioPlayer();   // an idle one, switched on
  static bool IsInSight(Vec2 at);  // or just beyond the edge of the screen

  void OnCreated() override;

 private:
  AudioPlayer* AddPlayer(AudioType type);

  std::unordered_map<std::string, double> quietUntil;  // real seconds, by sound
};
