/*
 * Plays music and effects through AudioPlayers on the manager's own node. AudioManager::Play takes
 * an idle player from the pool or adds one, and the player loads the clip and starts it on
 * arrival. Its Update starts the queued sound once the source is silent, and mutes a placed sound
 * while it is out of sight. The AudioSourceType added with each source applies the switches of
 * LocalManager to it.
 */
#include "core/services/audio_manager.h"

#include "core/services/local_manager.h"
#include "core/services/resource_manager.h"
#include "engine/graphics/world_camera.h"
#include "engine/time.h"

namespace {
constexpr float EffectPitchSpread = 0.05f;
}

void AudioPlayer::Play(const std::string& resName, bool loop) {
  audioResName.clear();
  if (resName.empty()) {
    audioSource->Stop();
    loading = false;
    return;
  }
  LoadAsset(resName, loop);
}

// Goes after Play, which drops what is queued: Play(intro, false), then Play2(theme, true).
void AudioPlayer::Play2(const std::string& resName, bool loop) {
  audioResName = resName;
  loopType = loop;
}

void AudioPlayer::Play3(std::shared_ptr<AudioClip> clip, bool loop) {
  audioSource->clip = std::move(clip);
  audioSource->loop = loop;
  audioSource->Play();
}

void AudioPlayer::LoadAsset(const std::string& resName, bool loop) {
  loading = true;
  ResourceManager::Instance()->LoadSound(resName, [&](std::shared_ptr<AudioClip> clip) {
    Play3(std::move(clip), loop);
    loading = false;
  });
}

void AudioPlayer::Stop() {
  audioSource->Stop();
  audioSource->loop = false;
}

void AudioPlayer::FadeOut(float seconds) {
  audioResName.clear();
  audioSource->FadeOut(seconds);
}

void AudioPlayer::Resume() { audioSource->Play(); }
void AudioPlayer::SetActive(bool active) { audioSource->SetEnabled(active); }

void AudioPlayer::SetPlace(std::optional<Vec2> at) {
  // Going from a place to none must still reach Listen, since Update no longer calls it then and
  // the source could stay muted.
  if (!at && !place) return;
  place = at;
  Listen();
}

void AudioPlayer::Listen() {
  bool isMute = !LocalManager::isSoundEffect() || (place && !AudioManager::IsInSight(*place));
  if (isMute != audioSource->IsMuted()) audioSource->SetMute(isMute);
}

void AudioPlayer::Update() {
  if (place) Listen();
  // While a clip loads the source may be silent too, so without loading the queued sound would
  // start ahead of it.
  if (loading || audioResName.empty() || audioSource->IsPlaying()) return;
  LoadAsset(std::exchange(audioResName, ""), loopType);
}

void AudioSourceType::OnCreated() { audioSourceTypes.push_back(this); }
void AudioSourceType::OnFirstFrame() { ObeySwitch(); }
void AudioSourceType::OnDestroyed() { std::erase(audioSourceTypes, this); }

void AudioSourceType::ObeySwitch() {
  bool isOn = audioType == AudioType::SoundEffect ? LocalManager::isSoundEffect() : LocalManager::isBackgroundMusic();
  if (audioSource) audioSource->SetMute(!isOn);
}

void AudioSourceType::ProcessSoundEffect() {
  for (AudioSourceType* tag : audioSourceTypes)
    if (tag->audioType == AudioType::SoundEffect) tag->ObeySwitch();
}

void AudioSourceType::ProcessBackGroundMusic() {
  for (AudioSourceType* tag : audioSourceTypes)
    if (tag->audioType == AudioType::BackgroundMusic) tag->ObeySwitch();
}

void AudioManager::OnCreated() { musicAudioPlayer = AddPlayer(AudioType::BackgroundMusic); }

AudioPlayer* AudioManager::AddPlayer(AudioType type) {
  auto* player = node->Add<AudioPlayer>();
  player->audioSource = node->Add<AudioSource>();
  if (type == AudioType::SoundEffect) player->audioSource->pitchSpread = EffectPitchSpread;
  auto* tag = node->Add<AudioSourceType>();
  tag->audioSource = player->audioSource;
  tag->audioType = type;
  // Only now does the tag have its source and type; until then it counts as a sound effect without
  // a source.
  tag->ObeySwitch();
  return player;
}

void AudioManager::Play(const std::string& resName, float volume) {
  if (resName.empty()) return;
  lastSoundFrame = Time::frameCount;
  AudioPlayer* player = GetAudioPlayer();
  // After GetAudioPlayer, which sets a reused player back to 1.
  player->audioSource->volume = volume;
  player->Play(resName, false);
}

void AudioManager::PlayOnce(const std::string& resName, float volume) {
  constexpr double pause = 0.08;
  // A new name starts at 0. A sound begun at 10.00 is quiet until 10.08: a call at 10.05 is
  // dropped and does not prolong the pause, one at 10.10 plays.
  double& until = quietUntil[resName];
  if (Time::realNow < until) return;
  until = Time::realNow + pause;
  Play(resName, volume);
}

AudioPlayer* AudioManager::GetAudioPlayer() {
  for (AudioPlayer* player : audioPlayers)
    if (!player->audioSource->IsPlaying() && player->audioResName.empty()) {
      player->SetActive(true);
      player->SetPlace({});
      player->audioSource->volume = 1;
      return player;
    }
  return audioPlayers.emplace_back(AddPlayer(AudioType::SoundEffect));
}

bool AudioManager::IsInSight(Vec2 at) {
  constexpr float margin = 0.4f;
  const WorldCamera* camera = WorldCamera::Current();
  if (!camera) return false;
  Rect seen = camera->Visible();
  // With x 0 and width 10 this reaches from -0.4 to 10.4, so it is 10.8 wide.
  return Rect{seen.x - margin, seen.y - margin, seen.width + 2 * margin, seen.height + 2 * margin}.Contains(at);
}
