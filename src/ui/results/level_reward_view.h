// Three rewards by chance, each for an advert. The battle stands still meanwhile.
#pragma once
#include "ui/menus/menu.h"

class LevelRewardView;
struct LevelRewardVo;

class LevelRewardItem : public Component {
 public:
  Handle<Text> rewardName, rewardNum;
  Handle<Image> rewardIcon;
  Handle<LevelRewardView> levelRewardView;
  const LevelRewardVo* currLevelRewardVo = nullptr;

  void SetData(const LevelRewardVo& row);
  void OnClick();
  void OnGetReward(const EventData& rowId);
  void GetReward();

  FIELDS(rewardName, rewardNum, rewardIcon, levelRewardView)
  OPERATIONS(OnClick)

 private:
  void GiveAccessory();
  void GiveElement(bool isNew);
};

class LevelRewardView : public MenuView {
 public:
  Handle<Text> rewardName;
  Handle<Image> rewardIcon;
  Handle<Node> result;
  std::vector<Handle<LevelRewardItem>> levelRewardItems;

  void UpdateData();
  void ShowResult(const std::string& nameKey, const std::string& itemIcon, const std::string& atlas);

  void OnShown() override;
  void OnHidden() override;
  void Update() override;

  MORE_FIELDS(BaseView, rewardName, rewardIcon, result, levelRewardItems)
};
