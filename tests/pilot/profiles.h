// What the player owns whose hero the pilot leads.
#pragma once
#include <cstdint>

class ActorData;

enum class ProfileKind {
  New,    // as the game makes it
  Grown,  // after ten hours: hero level 21, 32 talent points, three elements, five trinkets of up to three stars
  Lived,  // as it is by now
  Drawn,  // owns everything; 70 seeds in a row wield every weapon, cast every recipe and wear every trinket
};

// Makes this hero the one in play, with what such a player would give him. `weaponId` 0 leaves that to the profile.
void PrepareProfile(ProfileKind kind, uint32_t heroId, uint32_t weaponId, uint32_t seed);
// The heroes take turns, so that each meets every weapon in time.
uint32_t HeroOfSeed(uint32_t seed);

// Called every frame, it keeps a hero alive and lets him hit harder, by `moreDamage` of the damage talent.
void Favour(ActorData& hero, uint32_t moreDamage);
