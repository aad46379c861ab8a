#include "engine/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <atomic>
#include <mutex>

#include "engine/log.h"
#include "engine/mixer.h"
#include "engine/random.h"
#include "engine/storage/resources.h"

namespace {
constexpr int MixRate = 32000;                 // that of the baked sounds
constexpr const char* silentDriver = "dummy";  // sounds still take their time there, so that what follows them comes

bool isOpen = false;
std::string driver;                      // of the latest device that could be heard
std::atomic<bool> isDeviceLost = false;  // with its sound server or the headphones, or there never was one
std::atomic<bool> isPaused = false;
std::vector<int> freeChannels;
const AudioSource* musician = nullptr;  // whose clip the one music stream plays

// The mixer, kept from the device's thread until the end of the statement.
class LockedMixer {
 public:
  Mixer* operator->() const { return &mixer; }

 private:
  static inline std::mutex mutex;
  static inline Mixer& mixer = *new Mixer;  // never taken down: the device may play until the process ends
  std::lock_guard<std::mutex> lock{mutex};
};

void AddShortSounds(void*, Uint8* stream, int bytes) {
  if (!isPaused) LockedMixer()->AddTo({reinterpret_cast<int16_t*>(stream), size_t(bytes) / 2});
}

// None unless it is a wave file as the baker writes them.
std::shared_ptr<Mixer::Samples> ReadWave(const std::string& bytes) {
  SDL_AudioSpec kind;
  Uint8* data = nullptr;
  Uint32 size = 0;
  if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1, &kind, &data, &size)) return nullptr;
  std::unique_ptr<Uint8, void (*)(Uint8*)> owner(data, SDL_FreeWAV);
  if (kind.freq != MixRate || kind.channels != 1 || kind.format != AUDIO_S16SYS) {
    SDL_SetError("not one channel of 16 bits at %d Hz", MixRate);
    return nullptr;
  }
  auto* first = reinterpret_cast<const int16_t*>(data);
  return std::make_shared<Mixer::Samples>(first, first + size / 2);
}

int WatchDevices(void*, SDL_Event* event) {
  if (event->type != SDL_AUDIODEVICEREMOVED || event->adevice.iscapture || event->adevice.which == 0) return 0;
  LogWarning("the sound device is gone");
  isDeviceLost = true;
  return 0;
}

// By the driver of that name; without a name by whichever works.
bool OpenDevice(const std::string& name) {
  constexpr int samplesAtATime = 1024;  // 32 ms; the fewer, the more often the processor wakes up
  if (!name.empty()) SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, name.c_str(), SDL_HINT_OVERRIDE);
  bool hasDriver = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  if (!name.empty()) SDL_ResetHint(SDL_HINT_AUDIODRIVER);
  if (!hasDriver) return false;
  // A sound server that has nothing to play on would end the game.
  const bool hasDevice = SDL_GetNumAudioDevices(0) != 0;
  if (hasDevice && Mix_OpenAudioDevice(MixRate, AUDIO_S16SYS, 2, samplesAtATime, nullptr, 0) == 0) {
    Mix_AllocateChannels(0);
    Mix_SetPostMix(AddShortSounds, nullptr);
    SDL_AddEventWatch(WatchDevices, nullptr);
    return true;
  }
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  return false;
}

// While there is no speaker, sounds take their time unheard.
bool OpenSpeaker() {
  const bool wasLost = isDeviceLost.exchange(!OpenDevice(driver));
  if (isDeviceLost) {
    if (!wasLost) LogWarning("no sound: " + std::string(SDL_GetError()));
    return OpenDevice(silentDriver);
  }
  driver = SDL_GetCurrentAudioDriver();
  return true;
}

std::filesystem::file_time_type WhenCardsChanged() {
  std::error_code none;
  return std::filesystem::last_write_time("/dev/snd", none);
}

void CloseDevice() {
  SDL_DelEventWatch(WatchDevices, nullptr);
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool OpenAudio() { return isOpen = isOpen || OpenSpeaker(); }

int TakeChannel() {
  if (!OpenAudio()) return -1;
  if (freeChannels.empty()) {
    LockedMixer mixer;
    mixer->channels.emplace_back();
    return int(mixer->channels.size()) - 1;
  }
  int channel = freeChannels.back();
  freeChannels.pop_back();
  return channel;
}
}  // namespace

class AudioClip {
 public:
  std::string bytes;  // packed music, read while it plays
  Mix_Music* music = nullptr;
  std::shared_ptr<const Mixer::Samples> samples;  // of a short sound

  explicit AudioClip(std::string data) {
    if (!data.starts_with("OggS")) {
      samples = ReadWave(data);
      return;
    }
    bytes = std::move(data);
    music = Mix_LoadMUS_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1);
  }
  ~AudioClip() {
    if (isOpen && music) Mix_FreeMusic(music);
  }
  AudioClip(const AudioClip&) = delete;
};

std::shared_ptr<AudioClip> LoadClip(const std::string& resource) {
  static auto& shortOnes = *new std::map<std::string, std::shared_ptr<AudioClip>>;
  if (auto known = shortOnes.find(resource); known != shortOnes.end()) return known->second;
  auto bytes = ReadResource(resource);
  if (!bytes) ReportMissing(resource);
  if (!bytes || bytes->empty() || !OpenAudio()) return nullptr;
  auto clip = std::make_shared<AudioClip>(std::move(*bytes));
  if (!clip->music && !clip->samples) {
    LogError(resource + " is no sound: " + Mix_GetError());
    return nullptr;
  }
  if (clip->samples) shortOnes[resource] = clip;
  return clip;
}

void PauseAudio(bool paused) {
  isPaused = paused;
  if (!isOpen) return;
  if (paused) Mix_PauseMusic();
  else Mix_ResumeMusic();
}

void CloseAudio() {
  if (!isOpen) return;
  Mix_HaltMusic();
  for (LockedMixer mixer; Mixer::Channel & channel : mixer->channels) channel.voice = {};
  isOpen = isDeviceLost = false;
  driver.clear();
  CloseDevice();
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
  ReplaceLostDevice();
  sounding = clip;
  if (clip->music) return PlayMusic(0);
  const bool isTune = clip->samples->size() > MixRate;  // a second, and out of tune at another pitch
  const float pitch = loop || isTune ? 1 : 1 + pitchSpread * RandomFloat(-1, 1);
  LockedMixer mixer;
  mixer->channels[size_t(channel)].isMuted = muted;
  mixer->Play(size_t(channel), {clip->samples, loop, pitch, volume});
}

void AudioSource::PlayMusic(double from) const {
  musician = this;
  Mix_VolumeMusic(muted ? 0 : MIX_MAX_VOLUME);
  Mix_FadeInMusicPos(sounding->music, loop ? -1 : 1, 0, from);
  if (isPaused) PauseAudio(true);
}

// Asking for a device holds up the picture. One that worked may be back in a moment; where there never was one, the
// game asks ever more rarely, and when a card is plugged in.
void AudioSource::ReplaceLostDevice() {
  constexpr Uint64 shortestPause = 2000;
  static Uint64 pause = shortestPause, nextTry = isDeviceLost ? SDL_GetTicks64() + pause : 0;
  static auto cardsSince = WhenCardsChanged();
  if (!isDeviceLost) return;
  if (auto changed = WhenCardsChanged(); changed != cardsSince) cardsSince = changed, pause = nextTry = 0;
  if (SDL_GetTicks64() < nextTry) return;
  const double place = Mix_GetMusicPosition(nullptr);  // below 0 when none plays
  CloseDevice();
  isOpen = OpenSpeaker();
  pause = driver.empty() ? std::max(2 * pause, shortestPause) : shortestPause;
  nextTry = isDeviceLost ? SDL_GetTicks64() + pause : 0;
  if (isOpen && musician && place >= 0) musician->PlayMusic(place);
}

void AudioSource::FadeOut(float seconds) const {
  if (isOpen && PlaysMusic()) Mix_FadeOutMusic(int(seconds * 1000));
}

void AudioSource::Stop() {
  if (!isOpen) return;
  if (PlaysMusic()) {
    Mix_HaltMusic();
    LockedMixer()->MusicHasStopped();
    musician = nullptr;
  }
  if (channel >= 0) LockedMixer()->Stop(size_t(channel));
  sounding = nullptr;
}

bool AudioSource::IsPlaying() const {
  if (!isOpen || !enabled) return false;
  if (PlaysMusic()) return Mix_PlayingMusic();
  return channel >= 0 && LockedMixer()->channels[size_t(channel)].voice.IsPlaying();
}

void AudioSource::SetMute(bool mute) {
  muted = mute;
  if (!isOpen || channel < 0) return;
  LockedMixer()->channels[size_t(channel)].isMuted = muted;
  if (PlaysMusic()) Mix_VolumeMusic(muted ? 0 : MIX_MAX_VOLUME);
}

void AudioSource::SetEnabled(bool enable) {
  if (!enable) Stop();
  enabled = enable;
}
