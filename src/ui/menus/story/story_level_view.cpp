// The jar climber's window: a page for every vessel that a cork has opened, and the way into it.
#include "actors/body/actor_data.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/tables.h"
#include "data/tables/text_keys.h"
#include "map/level/map_manager.h"
#include "net/services/platform_services_manager.h"
#include "ui/menus/menu.h"
#include "ui/widgets/pop_up.h"

using namespace Menu;

namespace {
void ShowTreasureMap(Image* image, uint32_t accessoryId) {
  // The map icon is read from the row whose second key part is 0.
  ShowIcon(image, AccessoryCFG::items[TableKey(accessoryId, 0)].TreasureMapIcon);
}

// A trinket that can be found there; pale until he has it.
class StoryRewardItem : public Component {
 public:
  void SetData(uint32_t accessoryId) {
    itemId = accessoryId;
    ShowTreasureMap(rewardIcon, itemId);
    const ActorData& hero = *ClientData::actorData;
    // Being in either of the two lists counts as having it; otherwise the icon is half
    // transparent.
    rewardIcon->color.a =
        hero.allLockAccessorys.Contains(itemId) || hero.allUnlockAccessorys.Contains(itemId) ? 1 : 0.5f;
  }
  // Works from the id that SetData stored. The tip's text and icon are filled before it opens, 100
  // units above the cell.
  void ShowTip() {
    dropDesc->text = ItemName(itemId) + "\n" + ItemDescription(itemId);
    ShowTreasureMap(dropIcon, itemId);
    dropTip->ShowAt(node->WorldPosition() + Vec3{0, 100, 0});
  }
  FIELDS(rewardIcon, dropTip, dropDesc, dropIcon)
  OPERATIONS(ShowTip)

 private:
  Handle<Image> rewardIcon, dropIcon;
  Handle<PopUp> dropTip;
  Handle<Text> dropDesc;
  uint32_t itemId = 0;
};

// A line of a reward, from "item_count".
class StoryPassRewardItem : public Component {
 public:
  void SetData(const std::string& str) {
    Amount reward = AmountOf(str);
    const ItemVo& item = ItemCFG::items[reward.itemId];
    itemName->text = ItemName(item.Id);
    itemNum->text = "x" + std::to_string(reward.count);
    // Recipes are shown with their DropIcon, all other items with their ItemIcon.
    ShowIcon(itemIcon, item.Type == ItemType::SkillRecipe ? item.DropIcon : item.ItemIcon);
  }
  FIELDS(itemIcon, itemName, itemNum)

 private:
  Handle<Image> itemIcon;
  Handle<Text> itemName, itemNum;
};

// currWorldIndex and currWorldVo describe the same page and change together in ShowPage; the
// buttons and EnterGame rely on them.
class StoryLevelView : public MenuView {
 public:
  void OnShown() override {
    // ShowPage assigns the pointer only when it finds a world. Cleared here, it cannot carry a
    // world over from an earlier opening into an empty list.
    currWorldVo = nullptr;
    ShowPage(0);
    constexpr const char* difficulties[] = {Texts::Gentle, Texts::Brisk, Texts::Wild};
    // Values from 2 upwards all read as the last entry, so the index stays within the three names.
    diffcultTxt->ShowKey(difficulties[std::min(Profile().leveldifficulty(), 2u)]);
  }
  void PreWorld() {
    if (currWorldIndex > 0) ShowPage(currWorldIndex - 1);
  }
  void NextWorld() {
    if (HasNext()) ShowPage(currWorldIndex + 1);
  }
  void EnterGame() {
    Close();
    // The new battle data must exist before the setters below write world, level and sublevel into
    // it. currWorldVo must be set by now, as it is read without a test.
    LocalData::NewBattleData(GameOldProto::Challenge);
    LocalData::battleData->set_world(currWorldVo->Id);
    LocalData::battleData->set_level(1);
    LocalData::battleData->set_sublevel(1);
    MapManager::currWorld = currWorldVo->Id;
    PlatformServicesManager::LogEvent("StartBattle_EnterUI");
    MapManager::EnterRoguelike(true);
  }
  MORE_FIELDS(BaseView, title, page, maskObj, storyIcon, preBtn, nextBtn, dropGrid, dropPrefab, diffcultTxt)
  MORE_OPERATIONS(BaseView, PreWorld, NextWorld, EnterGame)

 private:
  // With three corks, index 1 gives 2 < 3 and there is a next page; index 2 gives 3 < 3 and there
  // is none. An empty list gives 1 < 0, also false.
  bool HasNext() const { return currWorldIndex + 1 < Profile().usedworldkeys_size(); }

  // Without any world there is only the hint how to open one.
  void ShowPage(int index) {
    currWorldIndex = index;
    // The size is tested before the key is read, since OnShown asks for page 0 even when no cork
    // was used. The first world with a matching key wins.
    for (const WorldVo& world : WorldCFG::items)
      if (index < Profile().usedworldkeys_size() && world.DropKey == Profile().usedworldkeys(index)) {
        currWorldVo = &world;
        break;
      }
    page->SetActive(currWorldVo);
    maskObj->SetActive(!currWorldVo);
    preBtn->SetActive(index > 0);
    nextBtn->SetActive(HasNext());
    title->text = Say(currWorldVo ? currWorldVo->WorldName : Texts::Challenge);
    // Everything below reads the world, so the page without one must end here, after the hint and
    // the buttons are set.
    if (!currWorldVo) return;
    storyIcon->node->SetActive(false);  // so that it pops up anew
    ShowBigIcon(storyIcon, currWorldVo->WorldIcon);
    // ShowDrop holds accessory ids separated by '|', and each becomes a cell.
    Fill(dropItemList, dropPrefab, NumbersOf(currWorldVo->ShowDrop, '|'),
         [](StoryRewardItem& cell, uint32_t accessoryId) { cell.SetData(accessoryId); });
    dropGrid->ResetPosition();
  }

  Handle<Text> title, diffcultTxt;
  Handle<Node> page, maskObj, preBtn, nextBtn, dropPrefab;
  Handle<Image> storyIcon;
  Handle<Grid> dropGrid;
  std::vector<Handle<StoryRewardItem>> dropItemList;
  int currWorldIndex = 0;  // among the corks, in the order of their use
  const WorldVo* currWorldVo = nullptr;
};
}  // namespace

COMPONENT(StoryRewardItem);
COMPONENT(StoryPassRewardItem);
COMPONENT(StoryLevelView);
