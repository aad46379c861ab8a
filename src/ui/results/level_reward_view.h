// Three rewards by chance, each for an advert.
#pragma once
#include "ui/menus/pausing_view.h"

class LevelRewardView;
struct LevelRewardVo;

// Item and view hold handles to each other, which is why LevelRewardView is declared ahead of this
// class.
class LevelRewardItem : public Component {
 public:
  Handle<Text> rewardName, rewardNum;
  Handle<Image> rewardIcon;
  Handle<LevelRewardView> levelRewardView;
  // A plain pointer that owns nothing: it is null until set, and the table row it points to has to
  // outlive its use here. It is also left out of FIELDS.
  const LevelRewardVo* currLevelRewardVo = nullptr;

  void SetData(const LevelRewardVo& row);
  void OnClick();
  void OnGetReward(const EventData& rowId);  // no event is heard by it yet
  void GetReward();

  FIELDS(rewardName, rewardNum, rewardIcon, levelRewardView)
  OPERATIONS(OnClick)

 private:
  void GiveAccessory();
  void GiveElement(bool isNew);
};

class LevelRewardView : public PausingView {
 public:
  Handle<Text> rewardName;
  Handle<Image> rewardIcon;
  Handle<Node> result;
  // One handle for each reward offered; the single result node below the view is shared by them.
  std::vector<Handle<LevelRewardItem>> levelRewardItems;

  void UpdateData();
  void ShowResult(const std::string& nameKey, const std::string& itemIcon, const std::string& atlas);

  void OnShown() override;

  MORE_FIELDS(BaseView, rewardName, rewardIcon, result, levelRewardItems)
};
