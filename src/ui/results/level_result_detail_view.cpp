/*
 * Fills the page at the end of a run: the outcome and level once, then the details of whichever
 * player is selected. SetParameters stores the outcome, fills the player cells and selects the
 * local player's. SelectPlayer moves the shared mark to its cell and calls ShowDetail, which draws
 * records, killer, trinkets and rewards from that player's data. The stored outcome and level must
 * therefore be set before a cell is selected.
 */
#include "ui/results/level_result_detail_view.h"

#include "actors/body/actor_base.h"
#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/tables/cells.h"
#include "data/tables/tables.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "map/level/map_manager.h"
#include "net/room.h"
#include "ui/widgets/icons.h"
#include "ui/widgets/time_util.h"

COMPONENT(LevelResultPlayerItem);
COMPONENT(WornTrinket);
COMPONENT(LevelResultDetailView);

namespace {
// A long row grows smaller: all of it stays on the paper, and no number lies under the next picture.
void FitRow(Grid& row, int count) {
  constexpr float room = 730;
  // Pictures 100 wide give a scale of 0.73 for ten of them and stay at 1 for five. An empty row
  // counts as one, which avoids a division by zero.
  float scale = std::min(1.f, room / (row.width * float(std::max(count, 1))));
  row.node->scale = {scale, scale, 1};
  row.ResetPosition();
}
}  // namespace

void LevelResultPlayerItem::SetData(Ptr<ActorData> player) {
  actorData = player;
  playerName->text = player->nickName;
  Menu::ShowFigure(avatarPos, player->dressId);
}

void LevelResultPlayerItem::SelectPlayer() {
  // One mark serves all the cells, so it is hung under the chosen one, and its position is cleared
  // to sit at that cell's origin.
  selectObj->SetParent(node, false);
  selectObj->SetIndex(1);
  selectObj->position = {};
  levelResultDetailView->ShowDetail(*actorData, index);
}

void WornTrinket::SetData(const AccessoryVo& trinket) {
  // Keeps the address and no copy, so the row has to live as long as a click may come.
  worn = &trinket;
  Menu::ShowItemIcon(itemIcon, trinket.Id);
}

void WornTrinket::OnClick() { itemTip->Show(Menu::ItemName(worn->Id), Say(worn->Desc), node->WorldPosition()); }

void LevelResultDetailView::SetParameters(const Parameters& args) {
  result = args.Get<LevelResultEnum>(0);
  currLevel = args.Get<uint32_t>(1);
  currSubLevel = args.Get<uint32_t>(2);
  gameMode = args.Get<GameOldProto::GameMode>(3);
  bool isWon = result == LevelResultEnum::Victory;
  levelValue->text = Say(Texts::Level) + " " + std::to_string(currLevel) + "-" + std::to_string(currSubLevel);
  winObj->SetActive(isWon);
  loseObj->SetActive(!isWon);
  titleTxt->ShowKey(isWon ? Texts::Victory : Texts::Defeat);
  bool isStillmasterBeaten = isWon && currLevel == LevelCFG::items.size();
  // ShowKey has to come first, because this adds a second line to the text that it set.
  if (isStillmasterBeaten) titleTxt->text += "\n" + Say(Texts::WeatherIsFree);
  BattleFeedback::Music(AudioCFG::items[isWon ? Sounds::VictoryMusic : Sounds::DefeatMusic].Value, "");
  Menu::FillFixed(levelResultPlayerItems, GameData::actorDatas.Entries(),
                  [](LevelResultPlayerItem& cell, Ptr<ActorData> player) { cell.SetData(player); });
  // The cells take their places before one is selected, because ShowDetail reads the cell's x for
  // the arrow.
  playerGrid->ResetPosition();
  for (size_t i = 0; i < size_t(GameData::actorDatas.Count()); i++)
    if (GameData::actorDatas[i]->uid == Room::uid) levelResultPlayerItems.at(i)->SelectPlayer();
}

void LevelResultDetailView::ShowDetail(const ActorData& player, int index) {
  uint32_t seconds = uint32_t(player.surviveTotalTime.ToLong());
  // The place is level times 100 plus sub-level, and one more for a win: losing in 3-2 gives 302,
  // winning it gives 303.
  ShowNewRecord(currLevel * 100 + currSubLevel + (result == LevelResultEnum::Victory), seconds);
  ShowKiller(player);
  coinValue->text = std::to_string(player.goldCoin);
  surviveTimeValue->text = TimeUtil::GetDate(seconds);
  ShowGains(player);
  arrowObj->position.x = levelResultPlayerItems[size_t(index)]->node->position.x;
}

void LevelResultDetailView::ShowKiller(const ActorData& player) {
  bool isBeaten = result == LevelResultEnum::Fail && player.isDead;
  failedValue->node->SetActive(!isBeaten);
  killObj->SetActive(isBeaten);
  if (!isBeaten) return;
  // The killer may be null, and then the picture named by the tuning table stands in.
  Ptr<ActorBase> killer = player.actorBase->deadTarget;
  LoadIconInto(*killHeadIcon, "HeadIcon",
               killer ? killer->actorData->cfgVo->KillerIcon : ParameterText(Tuning::NoKillerPicture));
}

void LevelResultDetailView::ShowGains(const ActorData& player) {
  Menu::Fill(accessorys, accessory, player.accessorys,
             [](WornTrinket& slot, Ptr<const AccessoryVo> worn) { slot.SetData(*worn); });
  FitRow(*accessoryGrid, player.accessorys.Count());

  const std::vector<uint32_t>& unplaced = player.leftBehind.Entries();
  // A multiset, because the same item may be left behind more than once. Each match below uses up
  // one entry: with two equal rewards and one left behind, the first turns pale and the second
  // doesn't.
  std::multiset<uint32_t> leftBehind(unplaced.begin(), unplaced.end());
  leftBehindTxt->node->SetActive(!leftBehind.empty());
  std::vector<Menu::Amount> rewards;
  if (player.blueCoin != 0) rewards.push_back({ItemId::ElementEnergy, player.blueCoin});
  for (const auto* found : {&player.rewardWeapons, &player.packages, &player.lockAccessorys, &player.skillRecipes})
    for (uint32_t itemId : *found) rewards.push_back({itemId, 1});
  for (auto& [itemId, count] : player.keepsakes) rewards.push_back({itemId, count});
  Menu::Fill(rewardItems, rewardItem, rewards, [&](ItemRewardItem& cell, Menu::Amount reward) {
    cell.SetData(reward.itemId, reward.count, cell.noName, cell.noEffect, &player.allLockAccessorys.Entries());
    auto lost = leftBehind.find(reward.itemId);
    cell.SetPale(lost != leftBehind.end());
    if (lost != leftBehind.end()) leftBehind.erase(lost);
  });
  FitRow(*rewardGrid, int(rewards.size()));
  noRewardTxt->node->SetActive(rewards.empty());
}

// The record is the place reached times 100000, and 99999 less the seconds it took.
void LevelResultDetailView::ShowNewRecord(uint32_t level, uint32_t time) {
  constexpr uint32_t firstPlace = 101;  // where every run begins
  bool counts = gameMode != GameOldProto::Challenge && !GameData::isMultPlayer && !GameData::isWorldBoss;
  // Place 302 in 120 seconds is stored as 30299879. Divided by 100000 that gives 302, and 99999
  // less the remainder 99879 gives 120 again. A further place thus makes a larger number, and so
  // does a quicker run to the same place.
  uint32_t bestLevel = ClientData::recordToBeat / 100000, bestTime = 99999 - ClientData::recordToBeat % 100000;
  // Falling in the very first place is no record, even for one who has none yet.
  levelNewRecordObj->SetActive(counts && level > std::max(bestLevel, firstPlace));
  // Times are compared only at an equal place, so the two marks never show together.
  timeNewRecordObj->SetActive(counts && level == bestLevel && time < bestTime);
}

void LevelResultDetailView::Close() {
  Room::LeaveRoom();
  MapManager::EnterHome(false);
}
