// The player's profile and the run he is in. Loading, a new profile or run and a snapshot put a new message in place of
// the old one: reach them through LocalData each time.
#pragma once
#include "core/simulation/memory.h"
#include "data/player/save_files.h"
#include "proto/game.pb.h"

namespace LocalData {
inline Ptr<GameOldProto::UserData> userData;
inline Ptr<GameOldProto::BattleData> battleData;

void LoadData();
inline void Init() { LoadData(); }
// By one from the cloud, once a hero could be made of it.
void ReplaceProfile(const GameOldProto::UserData& profile);
// Every save and preference of the game, and nothing else that may lie in their folder.
void DeleteAll();

// These don't save.
void NewUserData();
void NewBattleData(GameOldProto::GameMode gameMode);
void SetUserData(const GameOldProto::UserData& profile);
void SetBattleData(const GameOldProto::BattleData& run);
inline uint32_t Diamond() { return userData->diamond(); }
inline void SetDiamond(uint32_t value) { userData->set_diamond(value); }
inline uint32_t ElementEnergy() { return userData->elementenergy(); }
inline void SetElementEnergy(uint32_t value) { userData->set_elementenergy(value); }

// Between two gates this waits for the next one: whoever closes the game finds himself at the last one, and what he
// has used, paid or found since then would be lost for nothing, or found twice.
void SaveUserData();
void SaveBattleData();  // with the profile, so that neither is ever newer than the other
// With the first save that the player causes: for what a start or the calendar alone changes. His other computer may
// hold newer saves.
void SaveLater();
// The run as it stands now, between two of its levels.
void SynBattleData();
// The next start books the run as it stands now: for who closes the game at the offer to revive, or in a run that
// can't go on later.
void SaveGivenUp();
// The run goes on from the last gate after all, with one revival less.
void SaveRevival();
GameOldProto::UserData& ProfileAtGate();  // as it was last saved; a revival is paid from this one too

// What the disk hasn't taken yet. Every few seconds, and when the game is put away.
void SaveAgain();
SaveNotice Trouble();  // why nothing is saved now; none while all is well

// Level and experience of the hero in play.
void SaveActorLevel();

void PlaceRun();                           // the level map stands where the run does
GameOldProto::BattleData RunningBattle();  // the run in its saved form

// What a new hero has: his first dress, and five equip slots, the first one unlocked.
GameOldProto::Actor& AddActor(GameOldProto::UserData& profile, uint32_t actorId);
inline uint32_t FirstDress(uint32_t actorId) { return actorId * 1000 + 1; }
GameOldProto::Weapon FirstWeapon(uint32_t actorId);

// At home, once a day: true when the day's counters began anew.
bool CheckNewDay();
}  // namespace LocalData

constexpr uint32_t mostOfAnything = 99'999'999;  // that the menus can show
// What somebody has after a gain.
inline uint32_t Gained(uint32_t had, uint32_t more) {
  return uint32_t(std::min<uint64_t>(uint64_t(had) + more, mostOfAnything));
}

inline GameOldProto::UserData& Profile() { return *LocalData::userData; }
