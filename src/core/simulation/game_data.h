// What the whole battle shares.
#pragma once
#include "core/math/lfloat.h"
#include "core/simulation/containers.h"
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
  static inline bool isProtectedNewUser = false;
  static inline bool isMultPlayer = false;  // logic frames wait for received ones
  static inline bool isWorldBoss = false;
  static inline bool isGuide = false;           // the tutorial is played
  static inline bool isGameOver = false;        // the battle has been decided
  static inline uint32_t multChikenRank = 0;    // the next place to give away in the last-survivor battle
  static inline LFloat gameLogicRunTime;        // seconds since the battle started
  static inline LevelType gotoNextLevelType{};  // set while the players may move on
  static inline LFloat worldBossAppearRate;     // of 10,000, per level
  static inline bool isAppearBoss = false;      // a world boss appeared in this level

  static inline List<Ptr<BaseObject>> baseObjects;          // everything simulated, in the order it was made
  static inline OrderedMap<int32_t, FrameInfo> frameInfos;  // commands by frame number
  static inline List<Ptr<ActorData>> actorDatas;            // the players' records, in the room's order

  static constexpr int MpPerCell = 100;
  static inline std::function<void(const OrderedMap<int32_t, int32_t>&)> RecordMapItemState;
  static inline OrderedMap<int32_t, int32_t> mapItemState, mapItemStateTemp;
};
