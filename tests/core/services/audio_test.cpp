/*
 * Music and sound effects are played through SDL's mixer with silent files that the fixture writes
 * itself. The speaker runs in real time, while AudioManager and its players move on only when
 * SceneTree::Update is called, so the tests alternate short waits with updates. Several tests take
 * hold of the device itself: they lock it, close it or choose another driver by environment
 * variable.
 */
#include <SDL.h>
#include <SDL_mixer.h>

#include "core/services/audio_manager.h"
#include "engine/graphics/world_camera.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/storage/resources.h"
#include "engine/synth/sound_file.h"
#include "tests/expect_error.h"
#include "tests/folder.h"

namespace {
// Two sounds of a moment and a few seconds, and a song, on a speaker that nobody hears.
class AudioTest : public testing::Test {
 protected:
  TestFolder folder;
  // Read when the fixture is constructed, before SetUp points the resources at the test folder, so
  // that TearDown can put it back.
  std::string oldResources = ResourceFolder();
  AudioManager* audio = nullptr;

  void SetUp() override {
    SetResourceFolder(folder.path);
    Write("short", 400, WaveFile);
    Write("long", 3000, WaveFile);
    Write("song", 3000, VorbisFile);
    // The switches for sound are preferences; one left over from another test would mute the
    // players here. Folder, files and preferences are all in place before the manager is asked
    // for.
    Preferences::DeleteAll();
    audio = AudioManager::Instance();
  }
  void TearDown() override {
    SceneTree::Clear();
    SetResourceFolder(oldResources);
  }

  // The writer is passed as a function, so the same silence can become a wave or a Vorbis file.
  // The length is widened to size_t before it is multiplied by the rate.
  void Write(const std::string& name, int ms, std::string (&file)(const Stereo&, const std::string&)) {
    Stereo silence;
    silence.Resize(size_t(ms) * SampleRate / 1000);
    std::filesystem::create_directories(folder.path + "/Sounds");
    std::ofstream(folder.path + "/Sounds/" + name, std::ios::binary) << file(silence, "test");
  }
  static void Frames(int ms) {
    for (int i = 0; i < ms; i += 10) SDL_Delay(10), SceneTree::Update();
  }
  // The speaker runs in real time, of which a busy machine gives it little.
  static bool Eventually(const std::function<bool()>& isTrue) {
    // At least 10 ms pass with each try, so it gives up after some 5 seconds at the earliest, and
    // returns as soon as the condition holds.
    for (int tries = 0; tries < 500 && !isTrue(); tries++) Frames(10);
    return isTrue();
  }
};

TEST_F(AudioTest, LoopFollowsItsIntroButNotAPause) {
  AudioPlayer* music = audio->musicAudioPlayer;
  Frames(10);  // the mixer forgets a pause in the clock's very first millisecond
  music->Play("short", false);
  music->Play2("long", true);
  PauseAudio(true);
  // The pause outlasts the 400 ms of the intro. If it were taken for the intro's end, the loop
  // would be started now and its waiting name would be gone.
  Frames(500);
  EXPECT_EQ(music->audioResName, "long");
  PauseAudio(false);
  for (int tries = 0; tries < 300 && !music->audioResName.empty(); tries++) Frames(10);
  EXPECT_EQ(music->audioResName, "");
  EXPECT_TRUE(music->audioSource->IsPlaying());
  EXPECT_TRUE(music->audioSource->loop);

  music->Play2("short", false);
  // An empty name stops the intro and also drops what was to follow it.
  music->Play("", false);
  Frames(20);
  EXPECT_FALSE(music->audioSource->IsPlaying());
}

TEST_F(AudioTest, MusicFadesAndNothingFollows) {
  audio->musicAudioPlayer->Play("song", true);
  audio->musicAudioPlayer->Play2("long", true);
  // With the device locked the fade can't advance, so the check right after FadeOut doesn't depend
  // on the machine's speed.
  SDL_LockAudioDevice(2);  // no time passes for the speaker
  audio->musicAudioPlayer->FadeOut(0.2f);
  EXPECT_TRUE(audio->musicAudioPlayer->audioSource->IsPlaying());
  SDL_UnlockAudioDevice(2);
  EXPECT_TRUE(Eventually([&] { return !audio->musicAudioPlayer->audioSource->IsPlaying(); }));
  // Time for the waiting "long" to start, had the fade left it in line.
  Frames(50);
  EXPECT_FALSE(audio->musicAudioPlayer->audioSource->IsPlaying());
}

TEST_F(AudioTest, ALostDeviceIsReplacedAtTheNextSoundAndTheMusicGoesOn) {
  audio->musicAudioPlayer->Play("song", true);
  // The second round shows that the replacement can be lost and replaced as well.
  for (int loss = 0; loss < 2; loss++) {
    EXPECT_TRUE(Eventually([] { return Mix_GetMusicPosition(nullptr) > 0; }));
    SDL_CloseAudioDevice(2);  // the first that a program opens
    // The event of a removed device is pushed by hand, as no real one has been unplugged.
    SDL_Event gone{.adevice = {.type = SDL_AUDIODEVICEREMOVED, .which = 2}};
    SDL_PushEvent(&gone);
    // Without a device the music must hold its place, and it must go on from there, not from the
    // beginning, once the next sound is played.
    double place = Mix_GetMusicPosition(nullptr);
    EXPECT_GT(place, 0);
    Frames(100);
    EXPECT_EQ(Mix_GetMusicPosition(nullptr), place);
    audio->Play("short");
    EXPECT_TRUE(Eventually([&] { return Mix_GetMusicPosition(nullptr) > place; }));
    EXPECT_TRUE(Eventually([&] { return !audio->audioPlayers[0]->audioSource->IsPlaying(); })) << "it takes its time";
  }
}

TEST_F(AudioTest, PoolGrowsWithABurstAndIsUsedAgain) {
  ExpectError("Sounds/missing");
  // Each sound lasts 3 seconds, so none is over before the last begins and each needs a player of
  // its own. The empty name takes none.
  for (int i = 0; i < 40; i++) audio->Play("long");
  audio->Play("");
  EXPECT_EQ(audio->audioPlayers.size(), 40u);
  AudioPlayer* burning = audio->audioPlayers[7];
  // A player switched off in the middle of its sound counts as free, and the pool has to enable it
  // again when handing it out.
  burning->SetActive(false);
  EXPECT_EQ(audio->GetAudioPlayer(), burning);
  EXPECT_TRUE(burning->audioSource->IsEnabled());
  audio->Play("long");
  EXPECT_EQ(audio->audioPlayers.size(), 40u);
  // All forty are busy again, so the missing sound gets a new player at the back, which stays
  // silent.
  audio->Play("missing");
  EXPECT_FALSE(audio->audioPlayers.back()->audioSource->IsPlaying());
}

TEST_F(AudioTest, SwitchesMuteWhatIsPlaying) {
  audio->Play("long");
  // The value 1 mutes the effects. The music has its own switch, which is unset, and stays
  // audible.
  Preferences::SetInt("isSoundEffect", 1);
  AudioSourceType::ProcessSoundEffect();
  AudioSourceType::ProcessBackGroundMusic();
  EXPECT_TRUE(audio->audioPlayers[0]->audioSource->IsMuted());
  EXPECT_FALSE(audio->musicAudioPlayer->audioSource->IsMuted());
  // The first player is still busy, so this is another one, handed out after the switch was set;
  // it has to be muted from the start.
  EXPECT_TRUE(audio->GetAudioPlayer()->audioSource->IsMuted());
}

TEST_F(AudioTest, WhatSoundsInThePlacesOfOthersIsHeardOnceTheyAreSeen) {
  Node* camera = Node::Create("camera");
  camera->Add<WorldCamera>();
  AudioPlayer* beam = audio->GetAudioPlayer();
  // The place is 50 away from the camera at the origin, so the beam starts muted. It is heard when
  // the camera comes within 1 of it.
  beam->SetPlace(Vec2{50, 0});
  beam->Play("long", true);
  EXPECT_TRUE(beam->audioSource->IsMuted());
  camera->position = {49, 0, 0};
  Frames(10);
  EXPECT_FALSE(beam->audioSource->IsMuted());
  camera->position = {};
  Frames(10);
  // Stopped while out of sight, the player must not carry its muting over to the next sound that
  // gets it.
  beam->Stop();
  EXPECT_EQ(audio->GetAudioPlayer(), beam);
  EXPECT_FALSE(beam->audioSource->IsMuted());
}

TEST_F(AudioTest, WithoutADeviceSoundsTakeTheirTimeUntilThereIsOne) {
  // The device opened by SetUp has to go first, since the driver is chosen when audio is opened.
  SceneTree::Clear();
  CloseAudio();
  SDL_setenv("SDL_AUDIODRIVER", "none of this name", 1);
  audio = AudioManager::Instance();
  EXPECT_STREQ(SDL_GetCurrentAudioDriver(), "dummy");
  audio->Play("long");
  EXPECT_TRUE(audio->audioPlayers[0]->audioSource->IsPlaying());
  SDL_setenv("SDL_AUDIODRIVER", "disk", 1);  // the sound server has started
  SDL_setenv("SDL_DISKAUDIOFILE", (folder.path + "/heard").c_str(), 1);
  // Each round plays a sound, which gives the manager an occasion to try for a real device; the
  // loop allows at least 10 seconds for it.
  for (int tries = 0; tries < 100 && SDL_GetCurrentAudioDriver() != std::string("disk"); tries++) {
    Frames(100);
    audio->Play("short");
  }
  EXPECT_STREQ(SDL_GetCurrentAudioDriver(), "disk");
  // The disk driver writes into the test folder, so the device is closed before that folder goes
  // away with the fixture.
  CloseAudio();
}
}  // namespace
