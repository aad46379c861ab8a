#include "core/simulation/game_logic.h"
#include "actors/body/actor_base.h"
#include "actors/commands/lock_step_util.h"
#include "core/contacts/collider2d.h"
#include "core/math/lrandom.h"
#include "core/services/handlers_may_fail.h"
#include "core/simulation/action_manager.h"
#include "core/simulation/base_object.h"
#include "core/simulation/game_data.h"
#include "core/simulation/state_hash.h"
#include "engine/time.h"
#include "map/grid/scene_manager.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "net/online/message_handler.h"

namespace {
// In a shared battle the clock keeps close to the arrival of the frames. Time that was waited in vain is forgotten, or
// the views would stand that far ahead for good; while frames wait for the clock it gains a little, or every hitch
// would leave the hero slower to obey.
void FollowRelay() {
  constexpr double gain = 0.02, mostAhead = GameLogic::frameLen / 2;
  double& clock = GameLogic::totalRunTime;
  if (GameData::frameInfos.Contains(GameLogic::gameLogicFrame)) clock += gain * Time::unscaledDelta;
  clock = std::min(clock, GameLogic::nextFrameTime + mostAhead);
}
}  // namespace

void GameLogic::StartBattle(uint32_t seed) {
  // One that has had no frame has replaced nothing yet. What it made, and what it still reads, goes over to this one.
  if (gameLogicFrame > 1) BattleMemory::StartBattle();
  BeginAnew(Lifetime::Battle);
  ActionManager::Instance().Clear();
  randSeed = seed;
  LRandom::SetSeed(seed);
}

void GameLogic::UpdateLogic() {
  if (isPause || isStartPause) return;
  totalRunTime += Time::delta;
  while (totalRunTime > nextFrameTime) {
    if (GameData::isMultPlayer && !GameData::frameInfos.Contains(gameLogicFrame)) break;
    if (isPause || isStartPause) break;
    FrameLockLogic();
    gameLogicFrame++;
    GameData::gameLogicRunTime += gameLogicFrameLen;
    currFrameTime = totalRunTime;
    nextFrameTime += frameLen;
  }
  if (GameData::isMultPlayer) FollowRelay();
  // A battle that has just been decided shows its result at normal speed.
  bool catchesUp = GameData::isMultPlayer && !isPause && gameLogicFrame + 1 < gameLogicMaxFrame;
  Time::scale = !catchesUp ? 1 : gameLogicFrame + 10 < gameLogicMaxFrame ? 32 : 2;

  // Counted from when the last frame was due, not from when it ran: pictures then show equal steps.
  interpolation = float((totalRunTime - nextFrameTime + frameLen) / frameLen);
  for (Ptr<BaseObject> object : GameData::baseObjects)
    GuardRule("view of", typeid(*object), [&] { object->UpdateRenderPosition(interpolation); });
}

void GameLogic::FrameLockLogic() {
  HandlersMayFail duringFrame;
  ApplyCommands();
  areCommandsApplied = true;
  for (Ptr<BaseObject> object : GameData::baseObjects)
    GuardRule("last place of", typeid(*object), [&] { object->RecordLastPos(); });
  for (Ptr<BaseObject> object : GameData::baseObjects)
    GuardRule("update of", typeid(*object), [&] { object->UpdateLogic(); });
  for (Ptr<MapRoom> room : MapManager::allRoomList) UpdateRoom(*room);
  GuardRule("terrain", SceneManager::UpdateLogic);
  ActionManager::Instance().UpdateLogic();
  GuardRule("contacts", Collider2DManager::UpdateLogic);
  stateHash = StateHash();
  if (afterLogicFrame) afterLogicFrame();
  DropUsedFrames();
  BattleMemory::FreeOld();
  areCommandsApplied = false;
}

void GameLogic::ApplyCommands() {
  for (int i = 0;; i++) {
    const FrameInfo* frame = GameData::frameInfos.Find(gameLogicFrame);
    if (!frame || i >= frame->input_infos_size()) return;
    InputInfo command = frame->input_infos(i);
    GuardRule("command", [&] { LockStepUtil::CheckLockStepInfo(command); });
  }
}

// Its list keeps what was killed.
void GameLogic::UpdateRoom(MapRoom& room) {
  const List<Ptr<BaseObject>>& objects = room.baseObjects;
  for (int i = objects.Count() - 1; i >= 0; i--)
    GuardRule("last place of", typeid(*objects[i]), [&] { objects[i]->RecordLastPos(); });
  for (int i = objects.Count() - 1; i >= 0; i--)
    if (!objects[i]->isRemove) GuardRule("update of", typeid(*objects[i]), [&] { objects[i]->UpdateLogic(); });
  if (room.qTree) GuardRule("contacts in a room", [&] { room.qTree->UpdateLogic(); });
}

void GameLogic::DropUsedFrames() {
  auto& frames = GameData::frameInfos;
  for (int i = frames.Count() - 1; i >= 0; i--)
    if (frames.Entry(i).key <= gameLogicFrame) frames.Remove(frames.Entry(i).key);
}

void GameLogic::NetSendReport() {
  constexpr int firstReport = 300;
  if (!GameData::isMultPlayer || gameLogicFrame < firstReport) return;
  List<int32_t> values;
  for (Ptr<ActorData> player : GameData::actorDatas) {
    LVector2 position = player->actorBase->logicPosition;
    for (int64_t value : {int64_t(player->currHp), int64_t(player->currMp), position.x._val, position.y._val})
      values.Add(int32_t(value));
  }
  values.Add(LRandom::Range(0, 1000000));
  MessageHandler::SendFrameCheckReport(gameLogicFrame, values);
}
