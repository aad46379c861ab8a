#include "engine/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/log.h"
#include "engine/random.h"
#include "engine/storage/resources.h"

namespace {
constexpr int MixRate = 32000;  // that of the baked sounds

bool isOpen = false, isPaused = false;
std::vector<int> freeChannels;
const AudioSource* musician = nullptr;  // whose clip the one music stream plays

bool OpenDevice() {
  return SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudioDevice(MixRate, AUDIO_S16SYS, 2, 512, nullptr, 0) == 0;
}

int WatchDevices(void*, SDL_Event* event) {
  if (event->type == SDL_AUDIODEVICEREMOVED && !event->adevice.iscapture) LogWarning("a sound device is gone");
  return 0;
}

bool OpenAudio() {
  if (isOpen) return true;
  if (!OpenDevice()) {
    LogWarning("no sound: " + std::string(SDL_GetError()));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);  // sounds still take their time, so that what follows them comes
    if (!OpenDevice()) return false;
  }
  Mix_AllocateChannels(0);
  SDL_AddEventWatch(WatchDevices, nullptr);
  return isOpen = true;
}

int TakeChannel() {
  if (!OpenAudio()) return -1;
  if (freeChannels.empty()) return Mix_AllocateChannels(Mix_AllocateChannels(-1) + 1) - 1;
  int channel = freeChannels.back();
  freeChannels.pop_back();
  return channel;
}
}  // namespace

class AudioClip {
 public:
  std::string bytes;  // packed music, read while it plays
  Mix_Music* music = nullptr;
  Mix_Chunk* chunk = nullptr;

  explicit AudioClip(std::string data) : bytes(std::move(data)) {
    SDL_RWops* reader = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
    if (bytes.starts_with("OggS")) music = Mix_LoadMUS_RW(reader, 1);
    else chunk = Mix_LoadWAV_RW(reader, 1), bytes.clear();
  }
  ~AudioClip() {
    if (!isOpen) return;
    if (music) Mix_FreeMusic(music);
    if (chunk) Mix_FreeChunk(chunk);
  }
  AudioClip(const AudioClip&) = delete;

  // The same sound played faster (above 1) or slower.
  AudioClip(const AudioClip& clip, float factor) {
    auto* in = reinterpret_cast<const int16_t*>(clip.chunk->abuf);
    size_t frames = clip.chunk->alen / 4, count = size_t(float(frames) / factor);
    samples.resize(count * 2);
    for (size_t i = 0; i < count; i++) {
      float place = float(i) * factor;
      size_t first = std::min(size_t(place), frames - 1), second = std::min(first + 1, frames - 1);
      float part = place - float(first);
      for (size_t ear = 0; ear < 2; ear++)
        samples[i * 2 + ear] = int16_t(float(in[first * 2 + ear]) * (1 - part) + float(in[second * 2 + ear]) * part);
    }
    chunk = Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(samples.data()), Uint32(samples.size() * 2));
  }

  // One of a few pitches around its own. Each is made once: a crowd plays many sounds in a frame.
  std::shared_ptr<AudioClip> Detuned(float spread) {
    constexpr float steps[] = {-1, 0.2f, 1};
    float factor = 1 + spread * steps[std::min(2, int(RandomFloat(0, 3)))];
    std::shared_ptr<AudioClip>& made = pitches[factor];
    if (!made) made = std::make_shared<AudioClip>(*this, factor);
    return made;
  }

 private:
  std::map<float, std::shared_ptr<AudioClip>> pitches;
  std::vector<int16_t> samples;
};

std::shared_ptr<AudioClip> LoadClip(const std::string& resource) {
  static auto& shortOnes = *new std::map<std::string, std::shared_ptr<AudioClip>>;
  if (auto known = shortOnes.find(resource); known != shortOnes.end()) return known->second;
  auto bytes = ReadResource(resource);
  if (!bytes) ReportMissing(resource);
  if (!bytes || bytes->empty() || !OpenAudio()) return nullptr;
  auto clip = std::make_shared<AudioClip>(std::move(*bytes));
  if (!clip->music && !clip->chunk) {
    LogError(resource + " is no sound: " + Mix_GetError());
    return nullptr;
  }
  if (clip->chunk) shortOnes[resource] = clip;
  return clip;
}

void PauseAudio(bool paused) {
  isPaused = paused;
  if (!isOpen) return;
  if (paused) Mix_Pause(-1), Mix_PauseMusic();
  else Mix_Resume(-1), Mix_ResumeMusic();
}

void CloseAudio() {
  if (!isOpen) return;
  Mix_HaltMusic();
  Mix_HaltChannel(-1);
  SDL_DelEventWatch(WatchDevices, nullptr);
  isOpen = false;
  freeChannels.clear();
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void AudioSource::OnCreated() { channel = TakeChannel(); }

void AudioSource::OnDestroyed() {
  Stop();
  if (channel >= 0) freeChannels.push_back(channel);
  channel = -1;
}

bool AudioSource::PlaysMusic() const { return musician == this; }

void AudioSource::Play() {
  Stop();
  if (!clip || !enabled || channel < 0 || !isOpen) return;
  sounding = clip;
  if (clip->music) {
    musician = this;
    Mix_VolumeMusic(muted ? 0 : MIX_MAX_VOLUME);
    Mix_PlayMusic(clip->music, loop ? -1 : 1);
  } else {
    if (!loop && pitchSpread > 0) sounding = clip->Detuned(pitchSpread);
    Mix_Volume(channel, muted ? 0 : MIX_MAX_VOLUME);
    Mix_PlayChannel(channel, sounding->chunk, loop ? -1 : 0);
  }
  if (isPaused) PauseAudio(true);
}

void AudioSource::Stop() {
  if (!isOpen) return;
  if (PlaysMusic()) Mix_HaltMusic(), musician = nullptr;
  if (channel >= 0) Mix_HaltChannel(channel);
  sounding = nullptr;
}

bool AudioSource::IsPlaying() const {
  if (!isOpen || !enabled) return false;
  return PlaysMusic() ? Mix_PlayingMusic() : channel >= 0 && Mix_Playing(channel);
}

void AudioSource::SetMute(bool mute) {
  muted = mute;
  if (!isOpen || channel < 0) return;
  Mix_Volume(channel, muted ? 0 : MIX_MAX_VOLUME);
  if (PlaysMusic()) Mix_VolumeMusic(muted ? 0 : MIX_MAX_VOLUME);
}

void AudioSource::SetEnabled(bool enable) {
  if (!enable) Stop();
  enabled = enable;
}
