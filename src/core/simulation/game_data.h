// What the whole battle shares.
#pragma once
#include "core/math/lfloat.h"
#include "core/simulation/containers.h"
#include "core/simulation/lifetimes.h"
#include "core/simulation/memory.h"
#include "proto/room.pb.h"

class ActorData;
class BaseObject;
enum class LevelType;
using GameProtocol::FrameInfo;
using GameProtocol::InputInfo;

class GameData {
 public:
  static inline bool OpenNetMult = true;   // online play is offered
  static inline bool isDeveloper = false;  // started with --room: his commands and keys work
  static inline auto& isProtectedNewUser = PerBattle<bool>();
  static inline auto& isMultPlayer = PerBattle<bool>();  // logic frames wait for received ones
  static inline auto& isWorldBoss = PerBattle<bool>();
  static inline bool isGuide = false;                              // the tutorial is played
  static inline auto& isGameOver = PerBattle<bool>();              // the battle has been decided
  static inline auto& multChikenRank = PerBattle<uint32_t>();      // the next place to give away in the arena
  static inline auto& gameLogicRunTime = PerBattle<LFloat>();      // seconds since the battle started
  static inline auto& gotoNextLevelType = PerBattle<LevelType>();  // set while the players may move on
  static inline auto& worldBossAppearRate = PerBattle<LFloat>();   // of 10,000, per level
  static inline auto& isAppearBoss = PerBattle<bool>();            // a world boss appeared in this level

  static inline auto& baseObjects = PerMap<List<Ptr<BaseObject>>>();  // everything simulated, in the order it was made
  static inline auto& frameInfos = PerBattle<OrderedMap<int32_t, FrameInfo>>();  // commands by frame number
  static inline auto& actorDatas = PerBattle<List<Ptr<ActorData>>>();  // the players' records, in the room's order

  static constexpr int MpPerCell = 100;
  static inline std::function<void(const OrderedMap<int32_t, int32_t>&)> RecordMapItemState;
  static inline auto& mapItemState = PerBattle<OrderedMap<int32_t, int32_t>>();
  static inline auto& mapItemStateTemp = PerMap<OrderedMap<int32_t, int32_t>>();
};
