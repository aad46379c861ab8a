/*
 * Decides when a shared battle goes on, is lost or is won, and books what was found into the
 * player's profile. CheckGameResult chooses by room mode; EndTogether brings in flying heaps,
 * closes the windows, stops the clocks and hands over to ShowResult, while LeaveTogether books
 * without a result view. GameData::isGameOver is the latch they share, so that one battle is
 * booked only once. BookRun changes the profile in memory, and its callers save right after it.
 * Small counters for coins and kills stand at the end.
 */
#include "actors/body/battle_util.h"

#include "actors/body/actor_base.h"
#include "actors/body/actor_data.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/windows.h"
#include "core/simulation/constants.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "core/simulation/measures.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/local_data.h"
#include "data/player/profile_checks.h"
#include "data/player/profile_lists.h"
#include "data/tables/cells.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "data/tables/tuning.h"
#include "map/drops/drops.h"
#include "map/level/map_manager.h"
#include "net/room.h"

using namespace GameOldProto;

namespace {
bool IsInPlay(const ActorData& record) { return !record.isLeave && !record.HasFallen() && !record.isGiveup; }
bool IsAnyInPlay() {
  for (Ptr<ActorData> record : GameData::actorDatas)
    if (IsInPlay(*record)) return true;
  return false;
}

// One player who is still there but not ready holds up the others; those who have left are not
// waited for.
void GoOnTogether() {
  for (Ptr<ActorData> record : GameData::actorDatas)
    if (!record->isReadyToNext && !record->isLeave) return;
  // The flags are lowered before the level is entered; otherwise the next check would find
  // everybody ready and go on at once.
  for (Ptr<ActorData> record : GameData::actorDatas) record->isReadyToNext = false;
  // currLevelType has to take the chosen type before the choice is cleared.
  MapManager::currLevelType = GameData::gotoNextLevelType;
  GameData::gotoNextLevelType = LevelType::None;
  MapManager::EnterRoguelikeNextLevel();
}

// The last survivor has won; the others got their places when they died.
void EndSurvival() {
  int alive = 0;
  for (Ptr<ActorData> record : GameData::actorDatas) alive += !record->isLeave && !record->HasFallen();
  // A count of 0 ends it as well, when the last ones fall together.
  if (alive > 1) return;
  for (Ptr<ActorData> record : GameData::actorDatas) {
    // Rank 0 means no place yet. Whoever has one keeps it, together with his time.
    if (record->multChikenRank != 0) continue;
    record->surviveTotalTime = Now();
    record->multChikenRank = 1;
  }
  GameLogic::isPause.Set(true, &GameData::isGameOver);  // until the next map
  GameData::isGameOver = true;
  Room::LeaveRoom();
  if (ClientData::actorData->multChikenRank == 1) Windows::Open(WindowKey::BattleResultView, {true});
}

// An id is added only if it is in none of the three lists. As lockitems grows during the loop, an
// id that the run names twice is still added once.
void KeepLockedAccessorys(UserData& profile, const BattleData& run) {
  for (uint32_t itemId : run.lockitems())
    if (!Contains(profile.lockitems(), itemId) && !Contains(profile.unlockitems(), itemId) &&
        !Find(profile.unlockingitems(), &UnlockItem::itemid, itemId))
      profile.add_lockitems(itemId);
}

void KeepWeapons(UserData& profile, const BattleData& run, List<uint32_t>& leftBehind) {
  // The size is asked again for each weapon because the drawer fills up on the way: with 10 places
  // and 9 taken, the first of two goes in and the second is left behind.
  for (uint32_t weaponId : run.rewardweapons())
    if (profile.weapons_size() < ParameterInt(Tuning::WeaponDrawerSize))
      *profile.add_weapons() = ClientDataUtil::GetRandomWeapon(weaponId);
    else leftBehind.Add(weaponId);
  if (!leftBehind.IsEmpty()) ShowToastOfKey(Texts::DrawerIsFull);
}

void KeepPackages(UserData& profile, const BattleData& run, List<uint32_t>& leftBehind) {
  // A place is free when it is open and holds item 0. Filling it makes the next search pass it by,
  // so the parcels take the free places from the front.
  auto isFree = [](const PackageSlot& slot) { return slot.isopen() && slot.itemid() == 0; };
  for (uint32_t itemId : run.packages()) {
    auto slot = std::find_if(profile.mutable_packagelist()->begin(), profile.mutable_packagelist()->end(), isFree);
    if (slot != profile.mutable_packagelist()->end()) slot->set_itemid(itemId);
    else leftBehind.Add(itemId);
  }
}

void KeepRecipes(UserData& profile, const BattleData& run) {
  for (uint32_t recipeId : run.skillrecipes()) {
    // A recipe that is already there is left alone, and so is its isnew mark.
    if (Find(profile.skillrecipes(), &SkillRecipe::id, recipeId)) continue;
    SkillRecipe* recipe = profile.add_skillrecipes();
    recipe->set_id(recipeId);
    recipe->set_isnew(true);
  }
}

// It rests on in the profile. The version that knows a weapon draws its elements; a parcel needs a free place here too.
void KeepUnknown(UserData& profile, const BattleData& unknown) {
  UserData& resting = *profile.mutable_resting();
  KeepLockedAccessorys(resting, unknown);
  KeepRecipes(resting, unknown);
  for (uint32_t weaponId : unknown.rewardweapons()) resting.add_weapons()->set_weaponid(weaponId);
  List<uint32_t> leftBehind;
  // These parcels take places in the profile itself, not in resting, so LetUnknownParcelsRest can
  // only come after them.
  KeepPackages(profile, unknown, leftBehind);
  LetUnknownParcelsRest(profile);
}

// What still flies to somebody when his battle ends is his.
void LandHeaps() {
  // Goes through a copy of the list, so that the loop holds even if ReachOwner takes things out of
  // the original. It has to run before BookRun, or the heaps would arrive too late to be booked.
  for (Ptr<BaseObject> object : List(GameData::baseObjects))
    if (Ptr<DropChip> heap = As<DropChip>(object); heap && heap->ownerPlayer) heap->ReachOwner();
}
}  // namespace

void BattleUtil::CheckGameResult() {
  if (!Room::IsFighting()) return;
  if (Room::roomMode == RoomMode::Story) {
    // While somebody is still in play the story can't be lost, so the only question is whether all
    // are ready for the next level.
    if (IsAnyInPlay()) return GoOnTogether();
    EndTogether(LevelResultEnum::Fail, MapManager::currLevel, MapManager::currSubLevel);
  } else if (Room::roomMode == RoomMode::Chicken) {
    EndSurvival();
  } else if (Room::roomMode == RoomMode::BattleBoss && !IsAnyInPlay()) {
    EndTogether(LevelResultEnum::Fail, 1, 1);
  }
}

void BattleUtil::EndTogether(LevelResultEnum result, uint32_t level, uint32_t sublevel) {
  if (GameData::isGameOver) return;  // a second friend at the exit would close the results
  LandHeaps();
  // Has to come before ShowResult, which pushes the result view; the other way round that view
  // would be closed again.
  Windows::CloseAll();
  CountSurviveTime();
  ShowResult(result, level, sublevel);
}

void BattleUtil::CountSurviveTime() {
  for (Ptr<ActorData> record : GameData::actorDatas) {
    // Adds the time since the last count and starts anew: from 100 to 160 adds 60, and a second
    // call at 160 adds 0.
    record->surviveTotalTime += Now() - record->surviveStartTime;
    record->surviveStartTime = Now();
  }
}

List<uint32_t> BattleUtil::BookRun(const BattleData& run) {
  UserData& profile = *LocalData::userData;
  List<uint32_t> leftBehind;
  profile.set_elementenergy(Gained(profile.elementenergy(), run.elementenergy()));
  KeepLockedAccessorys(profile, run);
  KeepWeapons(profile, run, leftBehind);
  KeepPackages(profile, run, leftBehind);
  KeepRecipes(profile, run);
  // Comes after KeepPackages above, so the known parcels get the free places first.
  KeepUnknown(profile, run.resting());
  profile.set_isdead(false);
  // Stays behind everything that reads run, because the callers pass the running battle and a new
  // one begins here.
  LocalData::NewBattleData(Pass);
  return leftBehind;
}

void BattleUtil::LeaveTogether() {
  // The exchange comes first in the condition, so the flag is set in the arena too, though nothing
  // is booked there. After this neither EndTogether nor ShowResult does anything more.
  if (std::exchange(GameData::isGameOver, true) || Room::roomMode == RoomMode::Chicken) return;
  LandHeaps();
  BookRun(LocalData::RunningBattle());
  LocalData::SaveBattleData();
}

void BattleUtil::ShowResult(LevelResultEnum result, uint32_t level, uint32_t sublevel) {
  if (GameData::isGameOver) return;
  GameData::isGameOver = true;
  // Read before BookRun, which starts new battle data.
  GameMode gameMode = LocalData::battleData->gamemode();
  // What found no place is kept in the player's record, since the profile doesn't hold it.
  ClientData::actorData->leftBehind = BookRun(LocalData::RunningBattle());
  LocalData::SaveBattleData();
  Windows::Push(WindowKey::LevelResultDetailView, {result, level, sublevel, gameMode});
  GameData::gotoNextLevelType = LevelType::None;
}

// The coins count for any actor, but only the local player's gain is announced on this phone.
void BattleUtil::AddGoldCoin(Ptr<ActorBase> actor, uint32_t num) {
  actor->actorData->goldCoin += num;
  if (actor->IsLocalPlayer()) EventSystem::DispatchEvent(EventType::UpdateMoney);
}

void BattleUtil::AddBlueCoin(Ptr<ActorBase> actor, uint32_t num) {
  actor->actorData->blueCoin += num;
  if (actor->IsLocalPlayer()) EventSystem::DispatchEvent(EventType::UpdateMoney);
}

uint32_t BattleUtil::GetMonsterKillCount(const ActorData& actorData) {
  uint32_t sum = 0;
  for (const MonsterKill& kill : actorData.monsterKills) sum += kill.killnum();
  return sum;
}
