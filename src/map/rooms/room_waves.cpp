// Appointed guests and gifts, and cages, which open again when the last wave is beaten.
#include "actors/body/accessory_type.h"
#include "actors/body/actor_factory.h"
#include "actors/body/battle_codes.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "actors/commands/player_control.h"
#include "actors/hero/actor_player.h"
#include "actors/run/drop_util.h"
#include "core/math/lrandom.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/windows.h"
#include "core/simulation/action_manager.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "data/tables/world_tables.h"
#include "map/doors/map_room_door.h"
#include "map/grid/map_grid.h"
#include "map/level/level_state.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"

void MapRoom::CreateAppoint() {
  constexpr bool showBirthEffect = false;
  List<AppointItem>&monsters = mapScene->appointMonsters, &gifts = mapScene->appointGifts;
  while (!monsters.IsEmpty()) {
    AppointItem first = monsters[0];
    ActorFactory::CreateMonsterGroup(uint32_t(first.id), {first.pos}, this, 0, 0, showBirthEffect);
    monsters.RemoveAt(0);
  }
  if (!gifts.IsEmpty() && ClientData::IsIn(this)) BattleFeedback::SoundOfKey(Sounds::Appears);
  if (MapManager::sceneType == SceneType::MultBattle) return;
  while (!gifts.IsEmpty()) {
    AppointItem first = gifts[0];
    uint32_t box = first.id == GiftType::Package ? uint32_t(first.id) : MapManager::GetGiftId(first.id);
    DropUtil::CreateDropBox(box, LevelCell(first.pos), this);
    gifts.RemoveAt(0);
  }
}

namespace {
void TakeHeart(ActorPlayer& hero) {
  for (Ptr<const AccessoryVo> worn : hero.actorData->accessorys) {
    switch (worn->Type) {
      case AccessroyType::EnterCageRoomAddBuff:
        hero.AddBuff(&hero, ToUInt(worn->Parameter1), plainBuffFigure);
        break;
      case AccessroyType::EnterCageRoomAddMp:
        hero.AddMp(ToUInt(worn->Parameter1));
        break;
      case AccessroyType::EnterCageRoomAddHP:
        hero.AddHp(ToUInt(worn->Parameter1));
        break;
      default:
        continue;
    }
    BattleFeedback::Effect(hero.logicPosition, worn->FxRes, 1);
  }
}

// A random free cell beside him; his own one when he is walled in.
LVector2 CellBeside(Ptr<ActorBase> actor, int range) {
  LVector2 drawn = MapManager::FindGridByRange(actor->logicPosition, range);
  return MapManager::IsPath(drawn) ? drawn : MapManager::GetGrid(actor->logicPosition);
}

// For one who has left, the next in line: his own place may lie on an earlier map.
Ptr<ActorBase> DrawHero() {
  const auto& players = GameData::actorDatas;
  int drawn = LRandom::Range(0, players.Count());
  for (int tries = 1; players[drawn]->isLeave && tries < players.Count(); tries++)
    drawn = (drawn + 1) % players.Count();
  return players[drawn]->actorBase;
}

// Outside, or between the bars, where no step leads anywhere.
bool IsLockedOut(const ActorBase& actor, const MapRoom& cage) {
  LVector2 cell = MapManager::GetGrid(actor.logicPosition);
  for (Ptr<MapRoomDoor> door : cage.mapRoomDoor)
    if (door->HasBarsOn(cell)) return true;
  return !cage.Covers(actor.logicPosition);
}

// One who was in a doorway when the bars fell may be left outside, where nobody can get at him.
bool IsWaveBeaten(const MapRoom& cage) {
  for (Ptr<ActorBase> monster : cage.allUnits.Get(CampType::Monster))
    if (!monster->actorData->isDead && !IsLockedOut(*monster, cage)) return false;
  return cage.comingMonsters == 0;
}

bool IsShutIn(const ActorData& player) {
  return player.mapRoom->IsShut() && !IsLockedOut(*player.actorBase, *player.mapRoom);
}

void Call(Ptr<ActorBase> actor, LVector2 place, Ptr<MapRoom> cage) {
  actor->StopActing();
  As<ActorPlayer>(actor)->SetMoveState(false);
  if (actor->IsLocalPlayer()) PlayerControl::LetGo();
  BattleUtil::MoveTeleport(actor, actor->logicPosition, place, cage);
}

// The notice would cover the seconds that a fallen hero has left on his card.
void TellOfCall(const ActorPlayer& called, const ActorData& caller) {
  if (!called.IsLocalPlayer()) return;
  Windows::CloseDialogs();
  if (!called.actorData->isDead || called.isGhost) ShowToastFor(5, Say(Texts::FriendIsInACage, {caller.nickName}));
}

// A hero whom a skill has carried into or through the bars could never finish the fight.
void CallBackStrays(Ptr<MapRoom> cage) {
  for (Ptr<ActorData> player : GameData::actorDatas) {
    if (player->isLeave || player->isDead || player->isForbid || !IsLockedOut(*player->actorBase, *cage)) continue;
    if (IsShutIn(*player)) continue;
    Call(player->actorBase, MapManager::GetPos(cage->LevelCell(cage->mapSceneAsset.monsterPos[0])), cage);
  }
}
}  // namespace

bool MapRoom::IsShut() const { return roomType == RoomType::Cage && !mapRoomDoor.IsEmpty() && !mapRoomDoor[0]->isOpen; }

bool MapRoom::IsAnyShut() {
  for (auto& [id, room] : roomDic)
    if (room->IsShut()) return true;
  return false;
}

// Everybody is called to the one who came in first. When friends set off two cages at once, all fight in the first one,
// and are called to the second when it is over.
void MapRoom::LockCage(Ptr<ActorBase> actor) {
  bool isFirst = !IsAnyShut();
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (!player->isLeave) TakeHeart(*As<ActorPlayer>(player->actorBase));
  BattleFeedback::SoundOfKey(Sounds::Cage);
  for (Ptr<MapRoomDoor> door : mapRoomDoor) door->CreateCageLock();
  for (Ptr<ActorData> player : GameData::actorDatas) {
    if (player->isLeave) continue;
    LVector2 place = MapManager::GetPos(CellBeside(actor, 1));
    if (player->actorBase == actor) actor->CancleSkill();
    if (player->actorBase == actor || !isFirst) continue;
    Call(player->actorBase, place, this);
    TellOfCall(*As<ActorPlayer>(player->actorBase), *actor->actorData);
  }
}

void MapRoom::CageStart() {
  if (cageMonsterGroup.IsEmpty()) return CageOver();
  ActorFactory::CreateMonsterGroup(ToUInt(cageMonsterGroup[0]), mapSceneAsset.monsterPos, this);
  cageMonsterGroup.RemoveAt(0);
  // By then the wave has come out of the ground.
  ActionManager::Instance().DelayDo(3, [this] {
    ActionManager::Instance().ConditionDo(
        LFloat::half,
        [this] {
          CallBackStrays(this);
          return IsWaveBeaten(*this);
        },
        [this] {
          if (cageMonsterGroup.IsEmpty()) CageOver();
          else ActionManager::Instance().DelayDo(1, [this] { CageStart(); });
        });
  });
}

bool MapRoom::HasLivingMonsters() const {
  for (Ptr<ActorBase> monster : allUnits.Get(CampType::Monster))
    if (!monster->actorData->isDead) return true;
  return comingMonsters > 0;
}

void MapRoom::CageOver() {
  const WorldLevelVo& row = *MapManager::currWorldLevelVo;
  uint32_t box = MapManager::currLevelType == LevelType::Elite ? row.ChestNormal : row.ChestPoor;
  DropUtil::CreateDropBox(box, CellBeside(DrawHero(), 2), this);
  EventSystem::DispatchEvent(EventType::CageOver, Ptr<MapRoom>(this));
}
