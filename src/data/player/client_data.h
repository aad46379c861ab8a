// The local player's hero as the battle sees him, built from the profile and the run.
#pragma once
#include "core/simulation/containers.h"
#include "core/simulation/lifetimes.h"
#include "core/simulation/memory.h"
#include "proto/game.pb.h"

class ActorData;
class ActorPlayer;
class MapRoom;
struct DressVo;

struct ClientData {
  static inline auto& elements = PerMap<List<uint32_t>>();           // chosen for the next cast
  static inline auto& lastUseElement = PerBattle<List<uint32_t>>();  // of the last cast
  static inline Ptr<ActorData> actorData;                            // replaced by every Init
  static inline auto& actorPlayer = PerMap<Ptr<ActorPlayer>>();
  static inline auto& recordToBeat = PerBattle<uint32_t>();  // the profile's, before this run raised it
  // What happens in a room is shown only to who is in it.
  static bool IsIn(Ptr<MapRoom> room);

  // A run under way goes on with what it had gathered, unless it is new.
  static void Init(bool UpdateNew);
  // Init for the hero that stands there already, after a change of his gear or talents.
  static void UpdateActorData();
  // After an upgrade.
  static void UpdateAccessoryLevel();
  static void UpdateRecipes();

  static Ptr<GameOldProto::Actor> GetActor(uint32_t actorId);
  static Ptr<GameOldProto::Weapon> GetWeapon(uint32_t actorId);
  static const DressVo& DressOf(uint32_t actorId);  // his first one until he is owned

  // What the others of a room learn of the local player, and the record they build from it.
  static GameOldProto::PlayerInfo GetPlayerInfo();
  static Ptr<ActorData> CreateActorData(uint64_t uid, const GameOldProto::PlayerInfo& playerInfo);
  // Whether this game can build a battle with a player who wants to join.
  static bool IsPlayable(const GameOldProto::PlayerInfo& playerInfo);
};
