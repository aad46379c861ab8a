// What a run has come to, won or lost, for each of its players. Parameters: result, level, sub-level, game mode.
#pragma once
#include "actors/body/battle_util.h"
#include "ui/menus/menu.h"
#include "ui/widgets/item_reward_item.h"

struct AccessoryVo;
class LevelResultDetailView;

// SetData has to come before SelectPlayer, which hands the stored player on to the detail view.
class LevelResultPlayerItem : public Component {
 public:
  Handle<Text> playerName;
  Handle<Node> selectObj;  // shared by all
  Handle<Node> avatarPos;
  Handle<LevelResultDetailView> levelResultDetailView;
  // Must be the cell's own place in levelResultPlayerItems, since ShowDetail uses it to find the
  // cell that the arrow points at.
  int index = 0;

  void SetData(Ptr<ActorData> actorData);
  void SelectPlayer();
  // SetData puts a figure under avatarPos, and it is cleared away here when the cell is hidden.
  void OnHidden() override { avatarPos->DestroyChildren(); }

  FIELDS(playerName, selectObj, avatarPos, levelResultDetailView, index)
  OPERATIONS(SelectPlayer)

 private:
  Ptr<ActorData> actorData;
};

// A trinket that he carried to the end.
class WornTrinket : public Component {
 public:
  void SetData(const AccessoryVo& trinket);
  void OnClick();

  FIELDS(itemIcon, itemTip)
  OPERATIONS(OnClick)

 private:
  Handle<Image> itemIcon;
  Handle<ItemTip> itemTip;
  // Borrowed from the player's trinkets and null until SetData, so OnClick may come only after
  // that.
  const AccessoryVo* worn = nullptr;
};

class LevelResultDetailView : public BaseView {
 public:
  Handle<Text> titleTxt, noRewardTxt, leftBehindTxt, surviveTimeValue, levelValue, coinValue, failedValue;
  Handle<Image> killHeadIcon;
  Handle<Node> timeNewRecordObj, levelNewRecordObj, winObj, loseObj, killObj, arrowObj;
  Handle<Grid> playerGrid, accessoryGrid, rewardGrid;
  std::vector<Handle<LevelResultPlayerItem>> levelResultPlayerItems;
  Handle<Node> accessory, rewardItem;  // patterns
  // This list and the next are filled from the patterns as the page is shown, which is why they
  // aren't among the fields below.
  std::vector<Handle<WornTrinket>> accessorys;
  std::vector<Handle<ItemRewardItem>> rewardItems;

  void SetParameters(const Parameters& args) override;
  void ShowDetail(const ActorData& actorData, int index);
  // The level is the combined place, such as 302 for 3-2, and the time is in whole seconds.
  void ShowNewRecord(uint32_t level, uint32_t time);
  void Close() override;

  MORE_FIELDS(BaseView, titleTxt, noRewardTxt, leftBehindTxt, surviveTimeValue, levelValue, coinValue, failedValue,
              killHeadIcon, timeNewRecordObj, levelNewRecordObj, winObj, loseObj, killObj, arrowObj, playerGrid,
              accessoryGrid, rewardGrid, levelResultPlayerItems, accessory, rewardItem)

 private:
  void ShowKiller(const ActorData& actorData);
  void ShowGains(const ActorData& actorData);

  // Kept from SetParameters, because ShowDetail needs them again each time another player is
  // selected.
  LevelResultEnum result = LevelResultEnum::Fail;
  uint32_t currLevel = 0, currSubLevel = 0;
  GameOldProto::GameMode gameMode = GameOldProto::Pass;
};
