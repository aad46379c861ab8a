// The player's profile and the run he is in, and their two files. Loading, a new profile or run and a snapshot put a
// new message in place of the old one: reach them through LocalData each time.
#pragma once
#include "core/simulation/memory.h"
#include "proto/game.pb.h"

struct LocalData {
  static inline Ptr<GameOldProto::UserData> userData;
  static inline Ptr<GameOldProto::BattleData> battleData;

  static void Init() { LoadData(); }
  static void LoadData();
  // By one from the cloud, once a hero could be made of it.
  static void ReplaceProfile(const GameOldProto::UserData& profile);
  // Every save and preference of the game, and nothing else that may lie in their folder.
  static void DeleteAll();

  // These don't save.
  static void SetUserData(const GameOldProto::UserData& profile);
  static void SetBattleData(const GameOldProto::BattleData& run);
  static void NewUserData();
  static void NewBattleData(GameOldProto::GameMode gameMode);
  static uint32_t Diamond() { return userData->diamond(); }
  static void SetDiamond(uint32_t value) { userData->set_diamond(value); }
  static uint32_t ElementEnergy() { return userData->elementenergy(); }
  static void SetElementEnergy(uint32_t value) { userData->set_elementenergy(value); }

  // The level map stands where the run does.
  static void PlaceRun();
  // A new hero with his first dress and five equip slots, the first one unlocked.
  static uint32_t FirstDress(uint32_t actorId) { return actorId * 1000 + 1; }
  static GameOldProto::Actor& AddActor(GameOldProto::UserData& profile, uint32_t actorId);

  static void SaveUserData();
  static void SaveBattleData();
  // The run as it stands now, between two of its levels.
  static void SynBattleData();
  static GameOldProto::BattleData RunningBattle();
  // At the offer to revive. Who closes the game there has given up: the next start books what this saves.
  static void SaveDefeat();
  static void SaveRevival();
  // Level and experience of the hero in play.
  static void SaveActorLevel();
  // At home, once a day: true when the day's counters began anew.
  static bool CheckNewDay();
};

inline GameOldProto::UserData& Profile() { return *LocalData::userData; }
