/*
 * Plays the sounds, music and passing effects of a battle. Most calls go through GuardRule to the
 * audio, skill or resource manager. Keys are turned into resource names first, and the InSight
 * forms drop a sound whose place is out of sight.
 */
#include "actors/body/battle_feedback.h"

#include "actors/hero/skill_manager.h"
#include "core/services/audio_manager.h"
#include "core/services/resource_manager.h"
#include "core/simulation/base_object.h"
#include "data/tables/home_tables.h"
#include "engine/animation/figure.h"

// An empty name or a missing audio manager means silence, so callers needn't check.
void BattleFeedback::Sound(const std::string& resName) {
  if (resName.empty()) return;
  GuardRule("sound", [&] {
    if (auto* audio = AudioManager::Instance()) audio->PlayOnce(resName);
  });
}

void BattleFeedback::SoundOfKey(const std::string& audioKey) {
  // The table lookup stands inside the guard too, not just the playing.
  GuardRule("sound", [&] { Sound(AudioCFG::items[audioKey].Value); });
}

void BattleFeedback::SoundInSight(LVector2 at, const std::string& resName) {
  if (AudioManager::IsInSight(at.ToVector2())) Sound(resName);
}

void BattleFeedback::SoundOfKeyInSight(LVector2 at, const std::string& audioKey) {
  if (AudioManager::IsInSight(at.ToVector2())) SoundOfKey(audioKey);
}

// Unlike Sound, this needs an audio manager with a music player to exist already.
void BattleFeedback::Music(const std::string& once, const std::string& thenAgainAndAgain) {
  AudioPlayer& music = *AudioManager::Instance()->musicAudioPlayer;
  music.Play(once, false);
  music.Play2(thenAgainAndAgain, true);
}

void BattleFeedback::Effect(LVector2 at, const std::string& resName, float seconds) {
  GuardRule("effect", [&] { SkillManager::ShowEffect(at.x.ToFloat(), at.y.ToFloat(), resName, seconds); });
}

void BattleFeedback::Effect(const BaseObject& on, const std::string& resName, float seconds) {
  GuardRule("effect", [&] { SkillManager::ShowEffect(on.view, resName, seconds); });
}

// Does nothing for an object without a view or without a Figure in it.
void BattleFeedback::Flinch(const BaseObject& struck) {
  if (Figure* figure = struck.view ? struck.view->GetInChildren<Figure>() : nullptr) figure->Flinch();
}

// Answers null without a carrier, a name or a loaded effect, so callers must check before using
// the node.
Node* BattleFeedback::HeldEffect(Node* carrier, const std::string& resName, Vec3 offset) {
  if (!carrier || resName.empty()) return nullptr;
  Node* effect = nullptr;
  GuardRule("effect", [&] { effect = ResourceManager::Instance()->LoadEffectInstance(resName, carrier); });
  if (effect) effect->position = offset;
  return effect;
}
